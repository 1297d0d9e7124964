using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He is full of powder, and of a sneeze. Nobody can stop it: whoever is behind a crate in time stays clean. The second time he comes to look where everybody has gone,
/// and friends have learnt from it, too: whoever was black has the player's own crate, and there is room for one.
/// </summary>
internal sealed class HasToSneeze(Boss_AI mind, CharacterState guest, BossActNode act) : Sneezes(mind, guest, act)
{
    /// <summary>So long he draws breath, and so much longer for whom it has met. Whoever is safe waits no longer than this.</summary>
    private const float Draws = 4.2f, Patient = 1.2f, Crouches = 1.4f;

    /// <summary>Crates stand on his floor, so far from its middle; one is as wide as this, and whoever is behind it stands so far from its middle.</summary>
    private const float CratesRight = 3.2f, CratesFar = 2.15f, CrateWide = 1.2f, Behind = 1.1f;

    /// <summary>Behind those nearer to whoever looks on one is at the edge of the picture: they are worth so much more of a way to the others.</summary>
    private const float AtEdge = 1.5f;

    /// <summary>Whoever runs for a crate and hangs on it, so near, is led round its corner, so far from its middle, so many degrees ahead and so fast.</summary>
    private const float Hangs = 1.6f, Corner = 1.35f, CornerAhead = 35, CornerPace = 3;

    /// <summary>How fast he comes to look, as a share of a hero's pace, and from when on.</summary>
    private const float Curious = 0.42f, LooksAfter = 1.2f;

    /// <summary>Whose crate it is says so at once; and however far off the next one is, he draws breath until one can be there: so long one reads, and goes round its corner.</summary>
    private const float Minds = 0.2f, ReadsAndRuns = 1.9f;

    private readonly int time = Math.Min(mind.TimesOutwitted, 1);
    private readonly List<EffectBossWarn> shelters = [];
    private EffectBossWarn? floor;

    /// <summary>So far around it the ground is golden.</summary>
    private const float Shelter = 1.1f;

    /// <summary>Which crate a friend has taken.</summary>
    private readonly Dictionary<CharacterState, Vector3> taken = [];
    private SceneObject lee = null!;
    private Vector3 crate;
    private float reachedIn, safeSince = float.MaxValue;
    private bool hasMinded;

    protected override float Waits => 12;

    protected override int Times => time;

    /// <summary>All of his floor is red: where to go is what counts.</summary>
    public override bool IsAboutRed => true;

    public override string? OffRed => "SneezeOffRed";

    public override bool NeedsThePlace => true;

    /// <summary>Any crate will do.</summary>
    public override SceneObject? Beckons => HasSneezed || CharacterManager.Steered is { } hero && IsSafe(hero.Object.Position) ? null : lee.Alive();

    /// <summary>Whom he goes after he looks at.</summary>
    public override bool LooksAway => GoesTo != null;

    /// <summary>The first time he is too busy to look for them.</summary>
    public override Vector3? GoesTo => time == 1 && Since > LooksAfter && !HasSneezed ? CharacterManager.Steered?.Object.Position : null;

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

    /// <summary>The second time one of them has the crate that is nearest to the player.</summary>
    private void Take()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        if (time > 0 && Friends.LastOrDefault() is { } friend)
            taken[friend] = Free.MinBy(place => Between(place, hero.Object.Position));
    }

    private IEnumerable<Vector3> Free => Crates.Where(place => !taken.ContainsValue(place));

    /// <summary>All is red but what lies behind a crate that is free.</summary>
    private void MarkFloor()
    {
        const float all = 7.5f, sooner = 0.05f, fills = 0.3f;
        var (row, seconds) = (AISkillHandler.GetNode(RedCircle)!, Breath);
        floor = lee.AddComponent<EffectBossWarn>();
        floor.Init(row, Guest, Middle, seconds, size: new Vector2(all), lands: NoteMet);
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

    private float Breath => MathF.Max(Draws, reachedIn) + Patient * Math.Min(2, Mind.Missed);

    public override void Play()
    {
        if (HasSneezed)
        {
            Fly();
            return;
        }

        if (CharacterManager.Steered is { } hider && IsSafe(hider.Object.Position))
            (safeSince, crate) = (Math.Min(safeSince, Since), Free.MinBy(place => Between(place, hider.Object.Position))); // until then the soles stay where one runs to
        else
            safeSince = float.MaxValue;
        var held = Math.Min(1, MathF.Max(Since / Breath, (Since - safeSince) / Crouches));
        Swell(held);
        lee.Position = Lee(crate);
        foreach (var (n, one) in Free.Index())
            shelters[n].GoTo(Lee(one));
        if (CharacterManager.Steered is { isDie: false } hero)
        {
            Guest.Haste = Curious * hero.moveSpeed / Guest.moveSpeed;
            LeadRound(hero);
        }

        foreach (var (n, friend) in Friends.Index())
            Await(friend, PlaceOf(friend, n)); // somebody always waves
        if (!hasMinded && Since > Minds && taken.Count > 0)
        {
            hasMinded = true;
            FightWords.Say(taken.First().Key.Object, TI18N.GetLang("SneezeTaken"), WordsSeconds);
        }

        if (held < 1)
            return;
        lee.Active = false;
        shelters.ForEach(static one => one.Cancel());
        Sneeze(floor);
    }

    public override void End()
    {
        base.End();
        lee.Destroy();
        Guest.Haste = 1;
    }

    protected override bool IsHidden(Vector3 place) => IsBehind(Crates, place);

    /// <summary>Behind a crate, or out in the open: the first time one of them.</summary>
    private Vector3 PlaceOf(CharacterState friend, int n)
    {
        if (taken.TryGetValue(friend, out var own))
            return Lee(own);
        return n == 0 && time == 0 ? Lee(Crates.Where(place => place != crate).MinBy(place => Between(place, friend.Object.Position))) : Beyond(-2, 1.4f);
    }

    /// <summary>Where nothing of him comes.</summary>
    private Vector3 Lee(Vector3 behind) => behind + Vector3.Normalize(BattleUtil.Flat(behind - Guest.Object.Position) + new Vector3(0, 0, 0.01f)) * Behind;

    /// <summary>The same for whoever plays: where a friend is there is no more room.</summary>
    private bool IsSafe(Vector3 place) => IsBehind(Free, place) || Free.Any(one => Between(Lee(one), place) < Shelter);

    private bool IsBehind(IEnumerable<Vector3> crates, Vector3 place) => crates.Any(one =>
    {
        var (to, on) = (BattleUtil.Flat(one - Guest.Object.Position), BattleUtil.Flat(place - Guest.Object.Position));
        var far = Vector3.Dot(on, Vector3.Normalize(to));
        return far > to.Length() && (on - Vector3.Normalize(to) * far).Length() < CrateWide * far / to.Length();
    });
}
