using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Nobody may touch the second cake, and he himself has never tasted any. Whoever takes it has a thief's supper: a quarter with each press, if they dare to stand still for it, and he runs after what is left. Whom he
/// catches has a piece on their head, and he puts the rest back.
/// </summary>
internal sealed class Chases(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Quarters = 4;

    /// <summary>At first he can't believe it, and with each bite he can't believe it again. Then he is fast, and pounces on whom he gets near: nobody eats all of it where they took it. Whoever has got further away than this soon hears him at their heels again.</summary>
    private const float Aghast = 0.6f, Gasps = 0.05f, Breath = 0.3f, Fast = 1.5f, Heels = 2.3f, Sprints = 2.7f;

    /// <summary>One has to swallow before the next one, and gets rounder with each, for a while.</summary>
    private const float Chews = 0.9f, Rounder = 0.13f, Digests = 3, Swallows = 0.25f;

    /// <summary>For so long the cake comes down over the eater's head, by so much, and their feet stand still.</summary>
    private const float Bites = 0.4f, Sinks = 0.42f;

    /// <summary>After who only strikes he throws some of it, so often.</summary>
    private const float Patience = 3;

    private const string Crumbs = "Effect/Prefabs/Gear/crumbs";

    private const float Back = 1.5f, LeapsHigh = 1, Before = 0.3f, Large = 1.15f, Takes = 0.95f, Aside = 2, Begins = 0.8f, Near = 1.9f;

    /// <summary>Whoever is caught wears it, cream side down.</summary>
    private const float WornSeconds = 2;
    private static readonly Vector3 OnCrown = new(0, 0.5f, 0), UpsideDown = new(172, 45, 0);

    /// <summary>How he looks with his cake, and without.</summary>
    private const string Full = "gw_073", Bare = "bare_keeper";

    private const float OverHead = 0.55f, RingSize = 2.6f, OverGround = 0.06f, Costs = 0.1f, WordsSeconds = 1.9f, Lies = 6.5f, FirstLies = 3.5f;

    /// <summary>What he says: at the first bite, at the last but one, and when all is gone.</summary>
    private const int First = 0, Cherry = 1, Gone = 2;

    private readonly string[] words = TI18N.GetLang("CakeWords").Split('|');
    private readonly List<SceneObject> left = [];
    private SceneObject ring = null!;
    private CharacterState? eater;
    private float runsAt, bitAt, pressedAt, waits, throwsAt = Patience;
    private int eaten;
    private bool isTouched, hasHandsFull, isInCake;

    public override SceneObject? Beckons => eater == null ? ring.Alive() : null;

    public override SceneObject? ToStrike => Beckons;

    /// <summary>Before one has his cake they ring on him.</summary>
    public override bool TakesBlows => eater != null;

    public override bool? WantsBlow => eater != null && Since > bitAt + Chews;

    public override Vector3? GoesTo => eater != null && Since > runsAt ? eater.Object.Position : null;

    /// <summary>He is after his cake, and looks at it wherever it goes.</summary>
    public override bool LooksAway => GoesTo != null;

    public override (float Done, int All) Progress => (eaten, Quarters);

    /// <summary>Each bite hurts him this much, as a share of all his health.</summary>
    private const float ItHurts = 0.03f;

    public override bool IsFelt => true;

    /// <summary>They would love a piece, too.</summary>
    public override string[] Along => ["shout", "laugh", "claps", "hurray"];

    /// <summary>Whoever doesn't care for cake needn't look at it for long.</summary>
    protected override float Waits => isTouched ? 20 : 10;

    protected override string? Tip => eater == null ? null : "TurnEats";

    protected override float Glance => 12;

    protected override bool IsDone => eaten == Quarters && Since > bitAt + Chews;

    /// <summary>There is only one cake: either he has it, or somebody else.</summary>
    internal static void ShowCake(CharacterState keeper, bool isHis)
    {
        if (keeper.GetComponent<ModelRenderer>().Alive() is { } body && Resources.Load<Model>("models/" + (isHis ? Full : Bare)) is { } looks)
            body.Model = looks;
    }

    /// <summary>He has none, and nobody has brought him another one yet.</summary>
    internal static bool HasNone(CharacterState keeper) => keeper.GetComponent<ModelRenderer>().Alive()?.Model == Resources.Load<Model>("models/" + Bare);

    public override void Begin()
    {
        base.Begin();
        ShowCake(Guest, false);
        Guest.OnDead += static calm => ShowCake(calm, true); // calm again he is the one whom everybody knows
        Middle = Mind.MiddleOfFloor;
        foreach (var other in SceneBaseManager.instance.Alive()?.Object.GetComponentsBelow<Plaything>() ?? [])
            other.Object.Active = false; // his people have carried it off: there is one cake to take
        ring = Show(Signs.Thing, Middle, RingSize);
        PutDown();
        Mind.LeapTo(Beyond(Back), LeapsHigh);
        Guest.Haste = Fast;
    }

    public override void Play()
    {
        Hold(hasCake: true, Since < bitAt + Bites);
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (Since < waits || eaten == Quarters)
            return;
        if (eater != null && eater != hero)
        {
            PutDown(); // somebody else plays now
            return;
        }

        if (eater == null)
        {
            if (Between(hero.Object.Position, ring.Position) < Takes)
                Take(hero);
            else if (Since > throwsAt)
                Throw(hero);
            return;
        }

        Guest.Haste = Between(Guest.Object.Position, hero.Object.Position) > Heels ? Sprints : Fast;
        if (HasCaught(hero, Heels, Breath))
            Catch(hero);
        else if (FightTouch.PressedAt != pressedAt && Since > bitAt + Chews)
            Bite(hero);
    }

    public override void End()
    {
        base.End();
        Hold(hasCake: false, isBiting: false);
        Guest.Haste = 1;
        ring.Destroy();
        if (!IsDone)
        {
            PutAway();
            ShowCake(Guest, true);
            Boast("CakeNone", WordsSeconds);
            return;
        }

        if (eater.Alive() is { } round)
            GrowTween.Begin(round.Object, round.Object.LocalScale, round.mOriginLocalScale, Digests);
        if (CharacterManager.Steered is { } full && Between(Guest.Object.Position, full.Object.Position) > Near)
            Mind.Move(Ground(full.Object.Position + Way(full.Object.Position, Middle, IntoPicture) * Near, 1, Guest.Object.Position)); // he comes and looks at the plate
        Mind.Speak(words[Gone], WordsSeconds * 1.5f);
        Mind.Outwit("outwitted", Mind.HasEncore ? FirstLies : Lies);
    }

    /// <summary>Once he dances they strike him.</summary>
    public override void BeginDance() => Hold(hasCake: false, isBiting: false);

    /// <summary>Whoever carries the cake eats with the key that strikes, and stands still for it.</summary>
    private void Hold(bool hasCake, bool isBiting)
    {
        if (eater.Alive() is not { pm: { } motion } hero)
            return;
        Count(ref hasHandsFull, hasCake, ref motion.canAttackSwitch);
        Count(ref isInCake, isBiting && eaten > 0 && !EffectBossWarn.IsMarkedFor(hero, hero.Object.Position), ref motion.canMoveSwitch); // nobody is nailed to red ground
        var deep = isInCake ? Sinks * MathF.Sin(MathF.PI * (Since - bitAt) / Bites) : 0;
        foreach (var piece in left)
            piece.GetComponent<Stuck>()!.Lower = deep;

        static void Count(ref bool was, bool isSo, ref int held)
        {
            held += (isSo ? 1 : 0) - (was ? 1 : 0);
            was = isSo;
        }
    }

    private void PutDown()
    {
        PutAway();
        // Never before somebody's feet: one goes and gets it.
        var from = CharacterManager.Steered?.Object.Position ?? Middle;
        var place = ((float[])[0, Aside, -Aside]).Select(right => Beyond(Before, right)).MaxBy(place => Math.Min(Between(place, from), Aside));
        ring.Position = place + Vector3.UnitY * OverGround;
        ring.Active = true;
        foreach (var (piece, turn) in Cut(place))
            piece.Angles = new Vector3(0, turn, 0);
    }

    /// <summary>What is left of the cake, there.</summary>
    private IEnumerable<(SceneObject Piece, float Turn)> Cut(Vector3 place)
    {
        for (var n = 0; n < Quarters - eaten; n++)
        {
            left.Add(Show("cake_piece", place, Large));
            yield return (left[n], 45 + n * 90);
        }
    }

    private void PutAway()
    {
        EndReach();
        Hold(hasCake: false, isBiting: false);
        if (eater.Alive() is { } round)
            round.Object.LocalScale = round.mOriginLocalScale;
        foreach (var piece in left)
            piece.Alive()?.Destroy();
        left.Clear();
        eater = null;
    }

    private void Throw(CharacterState idle)
    {
        throwsAt = Since + ComesBackIn + Patience;
        Pose("exclaim");
        ComeBackAt(idle, idle.maxHp * Costs, "cake_piece");
    }

    private void Take(CharacterState hero)
    {
        PutAway();
        (eater, isTouched, ring.Active, runsAt, bitAt, pressedAt) = (hero, true, false, Since + Aghast, Since - Chews, FightTouch.PressedAt);
        foreach (var (piece, turn) in Cut(hero.Object.Position))
            Stuck.On(hero, Bone.Head, piece, new Vector3(0, OverHead, 0), new Vector3(0, turn, 0));
        Pose("startle");
        FightSounds.Tell("item", hero);
        ThirdCamera.Shake(1);
    }

    private void Bite(CharacterState hero)
    {
        var piece = left[^1];
        left.RemoveAt(left.Count - 1);
        piece.GetComponent<Stuck>()!.Lower = Sinks;
        GrowTween.Begin(piece, piece.LocalScale, Vector3.Zero, Swallows);
        hero.GetComponent<ModelRenderer>().Alive()?.Act("bites", isQuick: true);
        EffectPool.Instance.Show(Crumbs, hero.Object.Position, 1);
        piece.Destroy(Swallows);
        (eaten, bitAt, runsAt, pressedAt) = (eaten + 1, Since, MathF.Max(runsAt, Since + Gasps), FightTouch.PressedAt);
        var wide = 1 + Rounder * eaten;
        hero.Object.LocalScale = hero.mOriginLocalScale * new Vector3(wide, 1, wide);
        CostPlainly(ItHurts);
        if (eaten == Quarters)
            EndReach();
        FightSounds.Tell("munches", hero);
        Pose("startle");
        if (eaten is First + 1 or Quarters - 1)
            Mind.Speak(words[eaten == 1 ? First : Cherry], WordsSeconds);
    }

    /// <summary>It is his again, or what is left of it.</summary>
    private void Catch(CharacterState hero)
    {
        waits = Since + Begins;
        Mind.LeapTo(Beyond(Back), LeapsHigh);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", Guest);
        Rolling.Dust(hero.Object.Position);
        var piece = Show("cake_piece", hero.Object.Position, Large);
        Stuck.On(hero, Bone.Head, piece, OnCrown, UpsideDown);
        piece.Destroy(WornSeconds);
        Say("CakeCaught", WordsSeconds);
        PutDown();
    }
}
