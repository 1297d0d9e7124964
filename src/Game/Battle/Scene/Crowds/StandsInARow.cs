using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They stand one behind another, look straight ahead and sing. Whoever pushes the last has them all fall over like dominoes, and on whoever stands before the first.
/// They get up, in a ring now, where nobody is the last: whoever pushes one chooses which way round they fall, and the last of them falls on whoever that was. Then they march at them, one behind another; who steps aside sees them go straight on, into the sea. Whom a blow meets on the way is there sooner.</summary>
internal sealed class StandsInARow : CrowdAct
{
    /// <summary>Between two of them.</summary>
    private const float Gap = 1.1f;

    /// <summary>Each knocks over the next after so long: one sees her meet that one. So far she is pushed on, for so long, and so long they lie.</summary>
    private const float Next = 0.2f, Pushed = 0.4f, PushSeconds = 0.3f, Lies = 2.6f;

    /// <summary>Who hasn't pushed the last has only some of them fall, and they get up again.</summary>
    private const float Costs = 0.4f;

    private const float Tall = 1.5f, Front = 1.5f, HerosRoom = 0.85f, AtTheEnd = 2, SingsEvery = 3.2f;

    /// <summary>They form up so fast, for so long, so far from the hero; then one sees for so long where they will march, and off they go.</summary>
    private const float FormPace = 7, FormSeconds = 0.9f, Off = 3, AimSeconds = 1.3f, Pace = 8, Wide = 0.75f, Long = 9, Plunge = 0.5f, Stops = 0.5f, Reluctant = 0.7f;

    /// <summary>So far past whoever has stepped aside one still sees them: there they jump, wherever the ground ends.</summary>
    private const float Past = 0.7f;

    /// <summary>From where they come, in degrees from where they are: there all of them have room.</summary>
    private static readonly float[] Turns = [0, 30, -30, 60, -60, 90, -90, 130, -130, 180];

    /// <summary>In a ring they stand so far apart, one has so much room before it, and so long one sees it before a push counts. It may last until then.</summary>
    private const float RingGap = 1.25f, BeforeRing = 1.3f, RingReads = 1.2f, RingLongest = 26, RoundNext = 0.26f, RingCosts = 0.16f;

    private CharacterState[] falling = [];
    private readonly Dictionary<CharacterState, Vector3> stood = [], pushed = [];
    private SceneObject goal = null!;
    private Vector3 way, head, centre, aimedAt;
    private float formsUntil, marchesAt, ringAt, next = Next, apart = Gap;
    private bool hasMet, isRing;

    /// <summary>Whom a blow has met before one had seen the ring: she goes first.</summary>
    private CharacterState? early;

    protected override SceneObject? Goal => AreBack ? null : isRing ? base.Goal : goal;

    protected override float Longest => isRing ? RingLongest : base.Longest;

    protected override float Reads => 1.2f;

    protected override string Tip => AreBack ? "TurnStepAside" : isRing ? "PushTheRing" : "PushTheLast";

    protected override bool ComesBack => true;

    protected override int Least => 3;

    /// <summary>Nobody makes room for the player's hero: each stands where the one behind her will meet her.</summary>
    public override bool Holds(SceneObject one) => !AreBack && Crowd.Any(lady => lady.Object == one);

    protected override void Begin()
    {
        var middle = Middle;
        var ahead = Ahead;
        var half = (Crowd.Count - 1) / 2f * Gap;
        way = Slants.Select(slant => Vector3.Normalize(Maths.RightOf(ahead) + ahead * slant)).FirstOrDefault(way => HasRoom(middle - way * (half + Gap)) && HasRoom(middle + way * half), ahead);
        Grow(Crowd, Tall);
        WearOak(Crowd);
        for (var n = 0; n < Crowd.Count; n++)
        {
            Put(Crowd[n], middle + way * ((n - (Crowd.Count - 1) / 2f) * Gap));
            stood[Crowd[n]] = Crowd[n].Object.Position;
        }

        goal = Mark(middle);
    }

    protected override void Play(CharacterState hero)
    {
        if (isRing)
        {
            if (early != null && Time.Seconds >= ringAt)
            {
                PushRound(early, hero);
                return;
            }

            foreach (var (n, one) in Crowd.Index())
            {
                Put(one, Maths.MoveTowards(one.Object.Position, InRing(n), FormPace * Time.Delta));
                one.pm?.RotateTo(one.Object.Position + Onwards(n));
            }

            return;
        }

        goal.Position = Navigation.Nearest(Crowd[0].Object.Position - way * Gap, out var behind, Gap) ? behind : Crowd[0].Object.Position;
        foreach (var one in Crowd)
            one.pm?.RotateTo(one.Object.Position + way);
        if (Speaks(SingsEvery))
            Say(Crowd[^1], "StraightOn");
    }

    /// <summary>All who stand beyond that one go over. The last takes the whole row along, wherever she is struck from: there may be no room behind her.</summary>
    protected override void Struck(CharacterState one, CharacterState hero)
    {
        hero.Does("pushes", one.Object);
        if (isRing)
        {
            PushRound(one, hero);
            return;
        }

        if (BattleUtil.ReachPos(hero, Crowd[0], AtTheEnd))
            one = Crowd[0]; // whoever stands there pushes the last, whomever else the blade has met
        var (row, to) = (Crowd.ToList(), way);
        if (one != Crowd[0] && Vector3.Dot(BattleUtil.Flat(one.Object.Position - hero.Object.Position), way) < 0)
        {
            row.Reverse();
            to = -way;
        }

        falling = [.. row.Skip(row.IndexOf(one))];
        foreach (var other in row.Except(falling))
            LetGo(other);
        var calmAfter = falling.Length * Next + Lies;
        Decide(calmAfter);
        for (var n = 0; n < falling.Length; n++)
        {
            var (next, isFirst) = (falling[n], n == falling.Length - 1);
            pushed[next] = to;
            next.CallLater(() => Toppled.Begin(next, to, Lies, () => Land(next, hero, to, isFirst)), n * Next);
        }
    }

    /// <summary>Into the next one, whichever way the blow would have thrown her.</summary>
    protected override void GoOn(CharacterState hero)
    {
        for (var n = 0; n < falling.Length; n++)
        {
            var share = (Gone - n * next) / PushSeconds;
            if (share < 1 && falling[n].IsStanding())
                Put(falling[n], stood[falling[n]] + pushed[falling[n]] * (Pushed * Math.Max(0, share)));
        }
    }

    /// <summary>So the player's hero goes round them.</summary>
    protected override void StandInTheWay(CharacterState hero)
    {
        foreach (var one in AreBack || IsDecided ? [] : Crowd)
            hero.pm!.GoRound(one.Object.Position, HerosRoom);
    }

    protected override void Finish(CharacterState hero)
    {
        if (!isRing && Crowd.Count >= Least && FormRing(hero))
            return;
        ComeBack();
        foreach (var one in Crowd)
            one.Keeps = Costs;
        Form(hero);
    }

    private static IEnumerable<Vector3> Ways(Vector3 first) => Turns.Select(turn => Vector3.Transform(first, Maths.Turn(turn, Vector3.UnitY)));

    /// <summary>There they would stand between the hero and whoever looks on.</summary>
    private static bool IsBefore(Vector3 to) => Vector3.Dot(to, ThirdCamera.Into) < -0.4f;

    /// <summary>So much of the row has room there.</summary>
    private float Free(Vector3 here, Vector3 to)
    {
        var all = Off + (Crowd.Count - 1) * Gap;
        return Navigation.Ray(here, here + to * all, out var edge) ? BattleUtil.V3ToV2Dis(edge.Position, here) : all;
    }

    private Vector3 InRing(int n) => centre + Around(n * MathF.Tau / Crowd.Count) * (RingGap / 2 / MathF.Sin(MathF.PI / Crowd.Count));

    /// <summary>To the next one in the ring.</summary>
    private Vector3 Onwards(int n) => Vector3.Normalize(InRing(n + 1) - InRing(n));

    /// <summary>Beside whoever it was, where all of them have room.</summary>
    private bool FormRing(CharacterState hero)
    {
        var (here, ahead, far) = (hero.Object.Position, Way(hero.Object.Position, Middle, Ahead), BeforeRing + RingGap / 2 / MathF.Sin(MathF.PI / Crowd.Count));
        foreach (var to in Ways(ahead).OrderBy(IsBefore))
        {
            centre = here + to * far;
            if (!Enumerable.Range(0, Crowd.Count).All(n => HasRoom(InRing(n))))
                continue;
            (isRing, ringAt) = (true, Time.Seconds + RingReads);
            Repeat();
            Say(Crowd[^1], "RingHasNoLast", 2);
            return true;
        }

        return false;
    }

    /// <summary>Away from whoever pushes, all the way round, and the last falls where they stand.</summary>
    private void PushRound(CharacterState one, CharacterState hero)
    {
        if (Time.Seconds < ringAt)
        {
            early = one;
            return;
        }

        var (ring, here, first) = (Crowd.ToArray(), hero.Object.Position, Crowd.ToList().IndexOf(one));
        var turns = Vector3.Dot(BattleUtil.Flat(one.Object.Position - here), Onwards(first)) < 0 ? -1 : 1;
        falling = [.. ring.Select((_, n) => ring[(first + turns * n + ring.Length) % ring.Length])];
        next = RoundNext;
        for (var n = 0; n < falling.Length; n++)
        {
            var (lady, isLast) = (falling[n], n == falling.Length - 1);
            stood[lady] = lady.Object.Position;
            var to = pushed[lady] = Way(stood[lady], isLast ? here : falling[n + 1].Object.Position, way);
            lady.CallLater(() => Toppled.Begin(lady, to, Lies, () => Hurt(lady, hero, RingCosts)), n * next);
        }

        var lands = (falling.Length - 1) * next + PushSeconds;
        AimAt(hero, falling[^1], here, lands, _ =>
        {
            ThirdCamera.Shake(1);
            Say(one, "PushedMyself", 2);
        }, new Vector2(Wide));
        Decide(lands + Lies);
    }

    /// <summary>One behind another, and the first looks at whoever it was.</summary>
    private void Form(CharacterState hero)
    {
        var (here, ahead) = (hero.Object.Position, Way(Middle, hero.Object.Position, Ahead));
        var from = Ways(-ahead).MaxBy(to => Free(here, to) * (IsBefore(to) ? Reluctant : 1));
        (way, apart) = (-from, Math.Clamp((Free(here, from) - Off) / Math.Max(Crowd.Count - 1, 1), Gap / 2, Gap));
        head = Navigation.Nearest(here - way * Off, out var ground, 1) ? ground : Middle;
        (formsUntil, marchesAt, hasMet) = (Time.Seconds + FormSeconds, float.MaxValue, false);
    }

    protected override void StruckAgain(CharacterState one, CharacterState hero)
    {
        if (IsNewBlow())
            SendOff(one, hero, Way(hero.Object.Position, one.Object.Position, way));
    }

    protected override void ComeFor(CharacterState hero)
    {
        if (Crowd.Count == 0)
        {
            Decide(Plunge);
            return;
        }

        var (n, isDone) = (0, true);
        foreach (var one in Crowd.ToArray())
        {
            var before = one.Object.Position;
            one.pm?.RotateTo(before + way);
            if (Time.Seconds < marchesAt)
            {
                Put(one, Maths.MoveTowards(before, head - way * (n++ * apart), FormPace * Time.Delta));
                continue;
            }

            Put(one, before + way * (Pace * Time.Delta));
            if (Vector3.Dot(one.Object.Position - aimedAt, way) < Past && BattleUtil.V3ToV2Dis(before, one.Object.Position) > Pace * Stops * Time.Delta)
                isDone = false;
            else if (!hasMet)
                SendOff(one, hero, way, Plunge, isStraight: true);
        }

        if (marchesAt < Time.Seconds)
        {
            if (isDone && hasMet)
                Form(hero); // it was fun
        }
        else if (marchesAt == float.MaxValue && Time.Seconds > formsUntil)
        {
            (way, aimedAt) = (Way(head, hero.Object.Position, way), hero.Object.Position);
            marchesAt = Time.Seconds + AimSeconds;
            Say(Crowd[0], "StraightOn", AimSeconds);
            AimAt(hero, Crowd[0], head, AimSeconds, isMet => hasMet = isMet, new Vector2(Wide, Long), Maths.Bearing(way));
        }
    }

    private static bool HasRoom(Vector3 place) => Navigation.Nearest(place, out var ground, Gap) && BattleUtil.ReachPos(ground, place, Gap / 4);

    private void Land(CharacterState one, CharacterState hero, Vector3 to, bool isFirst)
    {
        Hurt(one, hero, Costs);
        if (!isFirst)
            return;
        ThirdCamera.Shake(1);
        Say(one, "NeverLookBack", 2.5f);
        foreach (var other in BattleUtil.FoesNear(one.Object.Position + to * Gap, Front).Except(falling).ToArray())
            Rolling.Strike(other, hero, Rolling.Bowled, one.Object.Position);
    }
}
