using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The tide is there, and he is a pier again: he wants people on him. One hops on and sails him from shore to shore, off the waves that come with the tide; and with everybody aboard he dives, comes up again with all
/// of them, has never been happier, and has nothing left to fight for.
/// </summary>
/// <param name="tide">In which he floats already.</param>
internal sealed class Ferries(Boss_AI mind, CharacterState guest, BossActNode act, Tide tide) : Riddle(mind, guest, act)
{
    /// <summary>People wait so far beyond the rim; he keeps so far within it. So near one has to come to them, which is as his boards touch their ring, or to him.</summary>
    private const float Ashore = 0.1f, Draught = 0.5f, Near = 1.8f, Boards = 1.5f;

    /// <summary>So many crabs have heard of it: one after the other they turn up once nobody waits any more, and always across the water.</summary>
    private const int Latecomers = 2;

    /// <summary>Wood swells: so large he grows, and there is room on his back. That is a share of his height; whoever sails him stands behind his face, the others behind them, so far to each side.</summary>
    private const float Swells = 1.25f, Back = 0.62f, BehindFace = 0.12f, Behind = 0.42f, Aside = 0.54f;

    /// <summary>He swims faster than heroes run in a fight, and turns slowly. A blow on the way paddles, a skill does so for ten; the water soon holds him up again.</summary>
    private const float Swims = 1.4f, Turns = 5, StraightOn = 0.85f, Paddles = 2, Surges = 6, Drag = 4;

    /// <summary>With everybody aboard: so long he still holds and makes for the middle, where it is deep, up to there; so long he is under, and so deep he goes.</summary>
    private const float HoldsSeconds = 0.5f, WhereDeep = 0.6f, DiveSeconds = 1.5f, Deep = 0.9f;

    private const string Splash = "Effect/Prefabs/Monster/overboard";

    /// <summary>So soon after somebody has come aboard a wave comes; and after such a while for whoever gets no further. It costs this share of all health.</summary>
    private const float Peace = 0.7f, Idles = 4, WaveCosts = 0.12f;

    private const float RingSize = 2.2f, RoundHim = 3.6f, OverWater = 0.3f, WordsSeconds = 2, CrabSize = 0.9f, CrabHigh = 0.1f, OnTheRim = 0.15f, Sliver = 0.05f;

    /// <summary>He stays in it until one sees his end: the world holds its breath by then.</summary>
    private const float StaysSeconds = 0.25f;

    private readonly string[] words = TI18N.GetLang("FerriesWords").Split('|');
    private readonly List<Vector3> shores = [];
    private readonly List<Fare> waiting = [];
    private readonly List<CharacterState> aboard = [];
    private readonly List<SceneObject> crabs = [];
    private Vector3 heading, from, push;
    private SceneObject? boards;
    private Wave? wave;
    private float fullAt, calmAt, yaw;
    private int late = Latecomers, all;
    private bool isMet;

    /// <summary>Who waits there: a friend, or a crab that has flown once today and wants more.</summary>
    private sealed record Fare(Vector3 Shore, SceneObject Ring, CharacterState? Friend, SceneObject Body);

    protected override string? Tip => aboard.Count == 0 ? "TurnHopOn" : "TurnFerries";

    public override bool Works => aboard.Count > 0 || Since > Tide.RisesFor;

    /// <summary>It is he who has to get out of its way.</summary>
    public override string? OffRed => aboard.Count > 0 ? "FerriesOffRed" : null;

    public override bool IsFelt => true;

    public override (float Done, int All) Progress => aboard.Count == 0 ? default : (all - Left, all);

    protected override float Waits => 40;

    internal override bool IsHisEnd => fullAt > 0;

    protected override bool IsDone => fullAt > 0 && Time.Seconds >= fullAt + HoldsSeconds + DiveSeconds;

    public override bool Carries(SceneObject who) => aboard.Count > 0 && (who == Guest.Object || aboard.Exists(one => one.Object == who));

    public override bool IsThere => aboard.Count == 0;

    /// <summary>Nobody beats him.</summary>
    public override float LeftByBlows => Sliver;

    /// <summary>Whoever strikes him hops on.</summary>
    public override bool TakesBlows => aboard.Count == 0;

    /// <summary>All who wait around the water are seen, wherever one sails.</summary>
    public override (Vector3 Middle, float Far)? Circles => (Middle, Tide.Rim);

    public override bool StaysInSight => true;

    public override float? HeroesPace => aboard.Count > 0 ? Swims : null;

    public override SceneObject? Beckons => aboard.Count == 0 ? Guest.Object : CharacterManager.Steered is { } hero ? waiting.MinBy(fare => Between(fare.Shore, hero.Object.Position))?.Ring : null;

    /// <summary>So many still want to come aboard.</summary>
    private int Left => waiting.Count + late;

    private float Height => ThirdCamera.HeightOf(Guest.Object);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        heading = HerosSide;
        yaw = Maths.Bearing(FromTheSide(heading));
        Mind.PutUp(Middle);
        Mind.Grow(Swells);
        Say("FerriesHopOn", 2 * WordsSeconds);
        calmAt = Time.Seconds + Idles;
        boards = Show(Signs.Thing, Middle + Vector3.UnitY * OverWater, RoundHim); // one sees it around him
        var friends = Friends.ToList();
        foreach (var way in (Vector3[])[-HerosSide, HerosSide, IntoPicture])
        {
            var shore = Ground(Middle + way * (Tide.Rim + Ashore), 1, Middle);
            shores.Add(shore);
            var friend = friends.MinBy(one => Between(one.Object.Position, shore)); // nobody has to cross over
            friends.Remove(friend!);
            Await(shore, friend).Ring.Active = false; // first one hops on
        }

        all = Left;
    }

    public override void Play()
    {
        tide.Rise();
        foreach (var fare in waiting)
        {
            if (fare.Friend.Alive() is { } friend)
                Await(friend, fare.Shore);
            else
                Repeat(fare.Body, "wave");
            fare.Ring.Position = fare.Body.Position + Vector3.UnitY * OverWater; // around whoever waits there
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Roll(hero);
        if (aboard.Count > 0)
        {
            if (aboard[0] != hero)
                TakeOver(hero);
            Sail(hero);
            if (waiting.Find(fare => BattleUtil.ReachPos(hero.Object.Position, fare.Body.Position, Near)) is { } reached)
                TakeOn(reached);
            return;
        }

        tide.Float(Guest);
        if (Since <= Tide.RisesFor || !isMet && !(BattleUtil.ReachPos(hero.Object.Position, Guest.Object.Position, Boards) && HopsOn))
            return;
        HopTo(hero, Guest.Object.Position);
        wave?.End(); // whoever does as they are told leaps out of its way
        boards.Alive()?.Destroy();
        waiting.ForEach(static fare => fare.Ring.Active = true);
        from = hero.Object.Position;
        aboard.Add(hero);
        Guest.Invincible = true;
        Float(true);
        Board();
    }

    public override void End()
    {
        base.End();
        ComeBack();
        Float(false);
        wave?.End();
        if (IsDone)
        {
            Bang.At(Guest.Object.Position, 2, Splash);
        }
        else
        {
            aboard.ForEach(Tide.PutAshore);
            crabs.ForEach(static crab => crab.Destroy());
        }

        boards.Alive()?.Destroy();
        foreach (var fare in waiting)
        {
            fare.Ring.Destroy();
            if (fare.Friend == null)
                fare.Body.Destroy();
        }

        Mind.Move(Guest.Object.Position);
        if (IsDone && CharacterManager.Steered is { } hero)
        {
            tide.Ebb(StaysSeconds);
            Mind.GoContent(hero);
            return;
        }

        tide.Ebb(0);
        Mind.Speak(words[^1], WordsSeconds);
        Mind.Gloat(WordsSeconds);
    }

    /// <summary>A blow or a skill at him is a leap onto his back, from wherever it comes.</summary>
    protected override void Struck(CharacterState hero) => isMet |= Since > Tide.RisesFor;

    /// <summary>His feet have nothing to stand on: he glides, and stays below those on his back.</summary>
    private void Float(bool isAfloat) => Guest.GetComponent<ModelRenderer>().Alive()?.HasWeight = !isAfloat;

    /// <summary>Nobody is taken along who only stands there: any step or press beside him will do.</summary>
    private bool HopsOn => InOwnTime(FightTouch.SwungAt) > Time.Seconds - Since || FightTouch.HeldFor > 0 || EasyTouchMove.instance.Alive() is { isPress: true };

    private Fare Await(Vector3 shore, CharacterState? friend)
    {
        waiting.Add(new Fare(shore, Show(Signs.Thing, shore + Vector3.UnitY * OverWater, RingSize), friend, friend != null ? friend.Object : Crab(shore)));
        return waiting[^1];
    }

    private SceneObject Crab(Vector3 shore) => Show("gw_001", shore + Vector3.UnitY * OnTheRim, CrabSize);

    /// <summary>Whoever plays on for somebody who has fallen leaps to the helm, and another one waits where they stood.</summary>
    private void TakeOver(CharacterState hero)
    {
        aboard.FindAll(static one => one.isDie).ForEach(Tide.PutAshore);
        aboard.RemoveAll(one => one.isDie || one == hero);
        aboard.Insert(0, hero);
        if (waiting.FindIndex(fare => fare.Friend == hero) is >= 0 and var place)
            waiting[place] = waiting[place] with { Friend = null, Body = Crab(waiting[place].Shore) };
        Rest(hero, false);
        HopTo(hero, Guest.Object.Position);
        from = hero.Object.Position;
    }

    private void Board()
    {
        CostPlainly(Guest.hpPercent / (Left + 2)); // the last of it goes with him
        calmAt = Time.Seconds + Peace;
        FightSounds.Tell("bump", Guest);
        ThirdCamera.Shake(1);
        if (Left == all || Left < 2)
            Mind.Speak(words[Left == 0 ? 2 : Left == all ? 0 : 1], WordsSeconds);
    }

    /// <summary>Whichever shore one comes to first. A crab sits where it sees best.</summary>
    private void TakeOn(Fare fare)
    {
        fare.Ring.Destroy();
        waiting.Remove(fare);
        if (fare.Friend.Alive() is { } friend)
            aboard.Add(friend);
        else
        {
            crabs.Add(fare.Body);
            Stuck.Atop(Guest, fare.Body, CrabHigh * (crabs.Count - 1));
        }

        Board();
        if (waiting.Count == 0 && late > 0)
        {
            late--;
            Await(shores.MaxBy(shore => Between(shore, Guest.Object.Position)), null);
        }

        if (waiting.Count > 0)
            return;
        (fullAt, push) = (Time.Seconds, default);
        wave?.End();
        FightSounds.Say("big-one");
    }

    /// <summary>The tide has brought its waves along: each rolls at them from where they want to go, and one sails out of its way.</summary>
    private void Roll(CharacterState hero)
    {
        if (wave is { IsOver: false })
        {
            wave.Roll();
            calmAt = MathF.Max(calmAt, Time.Seconds + Idles);
        }
        else if (fullAt == 0 && Time.Seconds > calmAt && EffectBossWarn.MayAim && Beckons is { } goal)
        {
            var here = hero.Object.Position;
            wave = new Wave(Guest, Goal(Middle), Show("last_wave", Middle), Middle, here, Way(here, goal.Position, heading), () => Hurt(hero, WaveCosts * hero.maxHp));
        }
    }

    /// <summary>He goes where the hero on his back wants to, and they stand one behind the other.</summary>
    private void Sail(CharacterState hero)
    {
        if (StrikesAnew(hero) && fullAt == 0)
            push = heading * (hero.mCurSkillStatus >= SkillStatus.skill1 ? Surges : EasyTouchMove.instance.Alive() is { isPress: true } ? Paddles : 0);
        push *= MathF.Exp(-Drag * Time.Delta);
        if (!EffectBossWarn.IsMarkedFor(hero, hero.Object.Position + push * Time.Delta))
            hero.pm!.FastMove(push * Time.Delta, false);
        var most = Maths.Lerp(Tide.Rim - Draught, WhereDeep, fullAt == 0 ? 0 : Maths.Smooth(Math.Min(1, (Time.Seconds - fullAt) / HoldsSeconds)));
        if (BattleUtil.Flat(hero.Object.Position - Middle) is var off && off.Length() is var far && far > most)
            hero.pm!.FastMove(off / far * (most - far), false);
        var here = hero.Object.Position;
        if (BattleUtil.Flat(here - from) is var way && way.Length() > 0.01f)
            heading = Vector3.Normalize(Vector3.Lerp(heading, Vector3.Normalize(way), Math.Min(1, Turns * Time.Delta)) + way * 0.01f);
        from = here;
        if (Vector3.Dot(heading, IntoPicture) < StraightOn)
            yaw += Maths.DeltaAngle(yaw, Maths.Bearing(FromTheSide(heading))) * Math.Min(1, Turns * Time.Delta); // he swims sideways and backwards, too, and one sees how he likes it
        var looks = Maths.Towards(yaw);
        Guest.Object.Position = here + looks * BehindFace;
        Guest.Object.LookAt(here + looks);
        var sinks = fullAt == 0 ? 0 : -Deep * MathF.Sin(MathF.PI * Math.Clamp((Time.Seconds - fullAt - HoldsSeconds) / DiveSeconds, 0, 1));
        tide.Float(Guest, sinks);
        for (var n = 0; n < aboard.Count; n++)
        {
            var one = aboard[n];
            if (n > 0)
                one.Object.Position = here - looks * Behind + Maths.RightOf(looks) * (n == 1 ? -Aside : Aside);
            tide.Carry(one, Height * (Back - Tide.Draught) + sinks);
            Repeat(one.Object, "span");
        }
    }
}
