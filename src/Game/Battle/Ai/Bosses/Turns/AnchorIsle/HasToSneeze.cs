using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is full of powder, and of a sneeze. Nobody can stop it: whoever is behind a crate in time stays clean, all others fly, and are black from head to foot. He pays the same for it either
/// way. The second time he comes to look where everybody has gone, and the third time it is over already. Nearly.
/// Friends learn from it, too: whoever was black has the player's own crate the next time, and there is room for one.
/// </summary>
internal sealed class HasToSneeze(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>So long he draws breath: each time, and how long nothing comes of it at first.</summary>
    private static readonly (float Breath, float Nothing)[] Sneezes = [(4.2f, 0), (4.4f, 0), (2.4f, 1.5f)];

    /// <summary>His shoulders have dropped, and so soon before it he knows better.</summary>
    private const float Knows = 0.3f;

    /// <summary>Crates stand on his floor, so far from its middle; one is as wide as this, and whoever is behind it stands so far from its middle.</summary>
    private const float CratesRight = 3.2f, CratesFar = 2.15f, CrateWide = 1.2f, Behind = 1.1f;

    /// <summary>Behind those nearer to whoever looks on one is at the edge of the picture: they are worth so much more of a way to the others.</summary>
    private const float AtEdge = 1.5f;

    /// <summary>The arrow stays with one, unless the hero is at another: the way there is such a share of the way to the first.</summary>
    private const float IsAtOther = 0.5f;

    /// <summary>Whoever runs for a crate and hangs on it, so near, is led round its corner, so far from its middle, so many degrees ahead and so fast.</summary>
    private const float Hangs = 1.6f, Corner = 1.35f, CornerAhead = 35, CornerPace = 3;

    /// <summary>What it costs him, of all health, and so much if nobody has hidden. Friends in its way pay that, and it leaves them so much.</summary>
    private const float Costs = 0.14f, CostsInOpen = 0.035f, Hurts = 0.16f, Leaves = 0.2f;

    /// <summary>Whoever plays pays that, more each time; from the second time on he draws breath so much longer for them.</summary>
    private const float HurtsFirst = 0.3f, Dearer = 0.5f, Patient = 1.2f;

    /// <summary>He goes up towards whoever looks on, so that he is seen larger and larger, and comes down on his head.</summary>
    private const float Sky = 2.3f, Towards = 1.2f, FlightSeconds = 1.5f, Turns = 3.5f, OnHisHead = 4.5f, OnHisHeadInOpen = 1.6f;

    /// <summary>How fast he comes to look, as a share of a hero's pace, and from when on.</summary>
    private const float Curious = 0.42f, LooksAfter = 1.2f;

    private const float Swells = 0.45f, Reddens = 0.6f, SootSeconds = 6, WordsSeconds = 1.8f, Answers = 1;
    private const string Blast = "Effect/Prefabs/Team/great-blow";

    /// <summary>Whose crate it is says so at once; and however far off the next one is, he draws breath until one can be there: so long one reads, and goes round its corner.</summary>
    private const float Minds = 0.2f, ReadsAndRuns = 1.9f;

    private static readonly Vector3 Hot = new(1, 0.15f, 0.05f);

    private readonly Vector3 size = guest.Object.LocalScale;
    private readonly int time = Math.Min(mind.TimesOutwitted, Sneezes.Length - 1);
    private readonly List<EffectBossWarn> shelters = [];
    private EffectBossWarn? floor;

    /// <summary>So far around it the ground is golden.</summary>
    private const float Shelter = 1.1f;

    /// <summary>Which crate a friend has taken.</summary>
    private readonly Dictionary<CharacterState, Vector3> taken = [];
    private SceneObject lee = null!;
    private Vector3 crate, sneezedAt;
    private float sneezesAt = float.MaxValue, reachedIn;
    private bool isMet, hasSaidSo, hasMinded;

    protected override float Waits => 12;

    /// <summary>All of his floor is red: where to go is what counts.</summary>
    public override bool IsAboutRed => true;

    protected override bool IsDone => Time.Seconds > sneezesAt + FlightSeconds;

    /// <summary>Whoever was in its way has paid for it, and only the first time is that forgiven.</summary>
    public override bool IsAnswered => IsDone && (!isMet || Mind.Missed <= 1);

    /// <summary>The last one comes until nobody stands in its way.</summary>
    public override bool ComesAgain => isMet && time == Sneezes.Length - 1;

    public override bool IsWonAtLast => true;

    public override bool IsThere => true;

    public override bool ShowsFace => !HasSneezed;

    public override bool NeedsThePlace => true;

    /// <summary>Any crate will do.</summary>
    public override SceneObject? Beckons => HasSneezed || CharacterManager.Steered is { } hero && IsSafe(hero.Object.Position) ? null : lee.Alive();

    /// <summary>Whom he goes after he looks at.</summary>
    public override bool LooksAway => GoesTo != null;

    /// <summary>The first time he is too busy to look for them, and later he has no breath left for it.</summary>
    public override Vector3? GoesTo => time == 1 && Since > LooksAfter && !HasSneezed ? CharacterManager.Steered?.Object.Position : null;

    private bool HasSneezed => sneezesAt < float.MaxValue;

    private IEnumerable<Vector3> Crates => from right in (float[])[-CratesRight, CratesRight] from far in (float[])[-CratesFar, CratesFar] select Mind.MiddleOfFloor + new Vector3(right, 0, far);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.LeaveFloor();
        Mind.Move(Middle);
        Take();
        crate = Free.MinBy(WayTo);
        lee = ShowRing(Lee(crate));
        if (CharacterManager.Steered is { } hero)
            reachedIn = ReadsAndRuns + Between(lee.Position, hero.Object.Position) / hero.moveSpeed;
        MarkFloor();
    }

    /// <summary>The second time one of them has the crate that is nearest to the player, and later the other one has another.</summary>
    private void Take()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        foreach (var friend in Friends.Reverse().Take(Math.Min(2, time)).ToArray())
            taken[friend] = taken.Count == 0 ? Free.MinBy(place => Between(place, hero.Object.Position)) : Free.MaxBy(place => Between(place, hero.Object.Position));
    }

    private IEnumerable<Vector3> Free => Crates.Where(place => !taken.ContainsValue(place));

    /// <summary>All is red but what lies behind a crate that is free.</summary>
    private void MarkFloor()
    {
        const float all = 7.5f, sooner = 0.05f, fills = 0.3f;
        var (row, seconds) = (AISkillHandler.GetNode(RedCircle)!, Breath + Sneezes[time].Nothing);
        floor = lee.AddComponent<EffectBossWarn>();
        floor.Init(row, Guest, Middle, seconds, size: new Vector2(all), lands: mark => isMet = CharacterManager.Steered is { } hero && mark.Meets(hero));
        floor.Spares = IsSafe;
        foreach (var one in Free)
        {
            var mark = lee.AddComponent<EffectBossWarn>();
            mark.Init(row, Guest, Lee(one), seconds - sooner, size: new Vector2(Shelter));
            mark.Gild();
            mark.FillIn(fills); // what is fuller lies on top: one sees from the beginning where to be
            shelters.Add(mark);
        }
    }

    private float WayTo(Vector3 place) => Between(place, CharacterManager.Steered?.Object.Position ?? Middle) + (Vector3.Dot(place - Middle, IntoPicture) < 0 ? AtEdge : 0);

    /// <summary>It is the corner of a crate that stops them, and not he.</summary>
    private void LeadRound(CharacterState hero)
    {
        var here = hero.Object.Position;
        var near = Free.MinBy(place => Between(place, here));
        if (Between(near, here) > Hangs || IsSafe(here) || EasyTouchMove.instance.Alive() is not { isPress: true, Meant: var meant } || Vector3.Dot(meant, BattleUtil.Flat(Lee(near) - here)) <= 0)
            return;
        var at = Maths.Bearing(BattleUtil.Flat(here - near));
        var left = MathF.IEEERemainder(Maths.Bearing(BattleUtil.Flat(Lee(near) - near)) - at, 360);
        var way = BattleUtil.Flat(near + Maths.Towards(at + Math.Clamp(left, -CornerAhead, CornerAhead), Corner) - here);
        if (way.Length() is > 0.01f and var far)
            hero.pm!.FastMove(way * (Math.Min(far, CornerPace * Time.Delta) / far), false);
    }

    private float Breath => MathF.Max(Sneezes[time].Breath, reachedIn) + Patient * Math.Min(2, Mind.Missed);

    public override void Play()
    {
        if (HasSneezed)
        {
            var gone = Math.Min(1, (Time.Seconds - sneezesAt) / FlightSeconds);
            var up = Maths.Thrown(gone);
            Guest.Object.Position = sneezedAt - IntoPicture * (Towards * up);
            Mind.Roll(Vector3.UnitZ, Turns * gone, Sky * up);
            return;
        }

        var (breath, nothing) = (Breath, Sneezes[time].Nothing);
        var isOver = nothing > 0 && Since > breath;
        var held = isOver ? 0.1f : Math.Min(1, Since / breath);
        Guest.Object.LocalScale = size * (1 + Swells * held * held * (1 + 0.1f * MathF.Sin(Time.Seconds * 30)));
        Dye(Hot, Reddens * held);
        if (CharacterManager.Steered is { } runner && Free.MinBy(place => Between(place, runner.Object.Position)) is var nearest && Between(nearest, runner.Object.Position) < IsAtOther * Between(crate, runner.Object.Position))
            crate = nearest;
        lee.Position = Lee(crate);
        foreach (var (n, one) in Free.Index())
            shelters[n].GoTo(Lee(one));
        if (CharacterManager.Steered is { isDie: false } hero)
        {
            Guest.Haste = Curious * hero.moveSpeed / Guest.moveSpeed;
            LeadRound(hero);
        }

        foreach (var (n, friend) in Friends.Index())
            Await(friend, PlaceOf(friend, n, isOver)); // somebody always waves
        if (!hasMinded && Since > Minds && taken.Count > 0)
        {
            hasMinded = true;
            FightWords.Say(taken.First().Key.Object, TI18N.GetLang("SneezeTaken"), WordsSeconds);
        }

        if (isOver && !hasSaidSo)
        {
            hasSaidSo = true;
            Say("SneezeIsOver", nothing);
            Mind.Break(Wreck.Sags, nothing - Knows);
        }

        if (Since > breath + nothing)
            Sneeze();
    }

    public override void End()
    {
        base.End();
        lee.Destroy();
        ComeBack();
        Guest.Haste = 1;
        Guest.Object.LocalScale = size;
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (!IsDone)
            return;
        Mind.LieLow("kicks", isMet ? OnHisHeadInOpen : OnHisHead, Vector3.UnitZ, 0.5f, sharesUp: true);
        if (!isMet)
        {
            Say("NobodyBlesses", time, 2 * WordsSeconds);
            return;
        }

        // Whoever was in its way is at least polite.
        if (CharacterManager.Steered is { isDie: false } hero)
            FightWords.Say(hero.Object, TI18N.GetLang("BlessYou"), WordsSeconds);
        Mind.CallLater(() => Say("ThanksForBlessing", WordsSeconds), Answers);
    }

    /// <summary>Behind a crate, or out in the open: the first time one of them, and in the end all who think that it is over.</summary>
    private Vector3 PlaceOf(CharacterState friend, int n, bool isOver)
    {
        const float steps = 0.55f;
        if (taken.TryGetValue(friend, out var own))
            return isOver ? Vector3.Lerp(Lee(own), Middle, steps) : Lee(own);
        return n == 0 && time == 0 ? Lee(Crates.Where(place => place != crate).MinBy(place => Between(place, friend.Object.Position))) : Beyond(-2, 1.4f);
    }

    /// <summary>Where nothing of him comes.</summary>
    private Vector3 Lee(Vector3 behind) => behind + Vector3.Normalize(BattleUtil.Flat(behind - Guest.Object.Position) + new Vector3(0, 0, 0.01f)) * Behind;

    private bool IsHidden(Vector3 place) => IsBehind(Crates, place);

    /// <summary>The same for whoever plays: where a friend is there is no more room.</summary>
    private bool IsSafe(Vector3 place) => IsBehind(Free, place) || Free.Any(one => Between(Lee(one), place) < Shelter);

    private bool IsBehind(IEnumerable<Vector3> crates, Vector3 place) => crates.Any(one =>
    {
        var (to, on) = (BattleUtil.Flat(one - Guest.Object.Position), BattleUtil.Flat(place - Guest.Object.Position));
        var far = Vector3.Dot(on, Vector3.Normalize(to));
        return far > to.Length() && (on - Vector3.Normalize(to) * far).Length() < CrateWide * far / to.Length();
    });

    private void Sneeze()
    {
        (sneezesAt, sneezedAt) = (Time.Seconds, Guest.Object.Position);
        Guest.Object.LocalScale = size;
        lee.Active = false;
        Mind.PutUp(sneezedAt);
        EffectPool.Instance.Show(Blast, sneezedAt, 2);
        EffectPool.Instance.Show($"Effect/Prefabs/monster/{Guest.GetMobaName()}/act", sneezedAt, 2);
        AudioController.Instance.PlayMusic(0, 4, Guest.GetMobaName() + "/Boom", Guest, true);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(5);
        Bang.HoldFrame();
        Say("Choo", WordsSeconds);
        foreach (var friend in Friends.Where(friend => !IsHidden(friend.Object.Position)).ToArray())
            Blacken(friend);
        if (floor.Alive() is { IsFree: false } red)
            red.Land(); // what is red now is what he meets
        CostPlainly(isMet ? CostsInOpen : Costs);
        DeedLine.End(this, !isMet);
        if (isMet)
            Blacken(CharacterManager.Steered!);
    }

    private void Blacken(CharacterState one)
    {
        one.AddStatesOf(Thrown, Guest);
        if (one == CharacterManager.Steered)
        {
            one.Hp((int)(one.maxHp * HurtsFirst * (1 + Dearer * Mind.Missed++)), HUDType.DamageEnemy, true, Guest, false);
            Battle?.NoteBite();
        }
        else
        {
            Hurt(one, Math.Clamp(one.currentHp - Leaves * one.maxHp, 0, Hurts * one.maxHp));
        }

        Soot.On(one, SootSeconds);
    }
}
