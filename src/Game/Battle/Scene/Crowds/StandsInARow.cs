using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They stand one behind another, look straight ahead and sing. Whoever pushes one has them all fall over like dominoes, to both sides of her, and on whoever stands before the first.
/// They get up and march at whoever it was, one behind another; who steps aside sees them go straight on, into the sea. Once they have had their go one push is enough again: each takes the next one along.</summary>
internal sealed class StandsInARow : CrowdAct
{
    /// <summary>Between two of them, and between two who march side by side: more than two would be a wall.</summary>
    private const float Gap = 1.1f, Abreast = 1.25f;
    private const int MostAbreast = 2;

    /// <summary>Each knocks over the next after so long: one sees her meet that one. So far she is pushed on, for so long, and so long they lie.</summary>
    private const float Next = 0.2f, Pushed = 0.4f, PushSeconds = 0.3f, Lies = 1.7f;

    /// <summary>What the fall takes from each of them.</summary>
    private const float Costs = 0.4f;

    private const float Tall = 1.5f, Front = 1.5f, HerosRoom = 0.85f, Touches = 0.15f, SingsEvery = 3.2f;

    /// <summary>They form up so fast, for so long, so far from the hero; then one sees for so long where they will march, and off they go.</summary>
    private const float FormPace = 7, FormSeconds = 0.9f, Off = 3, AimSeconds = 1.3f, Pace = 6.5f, Wide = 0.75f, Long = 9, Plunge = 0.5f, Stops = 0.5f, Reluctant = 0.7f;

    /// <summary>So far past whoever has stepped aside one still sees them: there they jump, wherever the ground ends.</summary>
    private const float Past = 0.7f;

    /// <summary>From where they come, in degrees from where they are: there all of them have room.</summary>
    private static readonly float[] Turns = [0, 30, -30, 60, -60, 90, -90, 130, -130, 180];

    /// <summary>Where each stood, which way she falls, and when.</summary>
    private readonly Dictionary<CharacterState, (Vector3 From, Vector3 Way, float After)> falls = [];
    private SceneObject goal = null!;
    private Vector3 way, head, aimedAt;
    private float formsUntil, marchesAt;
    private int abreast = 1;

    /// <summary>So much of the room between them is left where the ground is short.</summary>
    private float closer = 1;
    private bool hasMet, isCounted;

    protected override SceneObject? Goal => AreBack ? null : goal;

    public override CharacterState? Named => Beckons == null ? null : Crowd.FirstOrDefault();

    protected override float Reads => 1.2f;

    protected override string Tip => AreBack ? "TurnStepAside" : "PushOne";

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
        foreach (var one in Crowd)
            one.StaysPut = true; // a push goes from one to the next, and throws nobody out of the row
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + way * ((n - (Crowd.Count - 1) / 2f) * Gap));

        goal = Mark(middle);
    }

    protected override void Play(CharacterState hero)
    {
        goal.Position = Navigation.Nearest(Crowd[0].Object.Position - way * Gap, out var behind, Gap) ? behind : Crowd[0].Object.Position;
        foreach (var one in Crowd)
            one.pm?.RotateTo(one.Object.Position + way);
        if (Nearest(Crowd, hero) is { } next && IsWalkedInto(hero, next.Object.Position, HerosRoom + Touches) && Since > Reads)
            Struck(next, hero);
        else if (Speaks(SingsEvery))
            Say(Crowd[^1], "StraightOn");
    }

    /// <summary>Each into the next one, from whoever it was to both ends: nobody is left standing.</summary>
    protected override void Struck(CharacterState one, CharacterState hero)
    {
        hero.Does("pushes", one.Object);
        var first = Crowd.ToList().IndexOf(one);
        foreach (var (n, lady) in Crowd.Index())
        {
            var to = n < first ? -way : way;
            falls[lady] = (lady.Object.Position, to, Math.Abs(n - first) * Next);
            lady.CallLater(() => Toppled.Begin(lady, to, Lies, () => Land(lady, hero, to)), falls[lady].After);
        }

        Decide(falls.Values.Max(static fall => fall.After) + Lies);
    }

    /// <summary>Whichever way the blow would have thrown her.</summary>
    protected override void GoOn(CharacterState hero)
    {
        foreach (var (lady, (from, to, after)) in falls)
        {
            var share = (Gone - after) / PushSeconds;
            if (share < 1 && lady.IsStanding())
                Put(lady, from + to * (Pushed * Math.Max(0, share)));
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
        ComeBack();
        foreach (var one in Crowd)
            (one.Keeps, one.StaysPut) = (Costs, false);
        Form(hero);
    }

    private static IEnumerable<Vector3> Ways(Vector3 first) => Turns.Select(turn => Vector3.Transform(first, Maths.Turn(turn, Vector3.UnitY)));

    /// <summary>There they would stand between the hero and whoever looks on.</summary>
    private static bool IsBefore(Vector3 to) => Vector3.Dot(to, ThirdCamera.Into) < -0.4f;

    /// <summary>From one to the next who marches that way.</summary>
    private static float Behind(Vector3 to) => Gap * Bodies.DeeperAlong(to);

    /// <summary>So much of the row has room there.</summary>
    private float Free(Vector3 here, Vector3 to)
    {
        var all = Off + (Crowd.Count - 1) * Behind(to);
        return Navigation.Ray(here, here + to * all, out var edge) ? BattleUtil.V3ToV2Dis(edge.Position, here) : all;
    }

    /// <summary>One behind another, and the first looks at whoever it was. Where the ground is too short for all of them they march two by two, and close up.</summary>
    private void Form(CharacterState hero)
    {
        var (here, ahead) = (hero.Object.Position, Way(Middle, hero.Object.Position, Ahead));
        var from = Ways(-ahead).MaxBy(to => Free(here, to) * (IsBefore(to) ? Reluctant : 1));
        var room = MathF.Max(1, (Free(here, from) - Off) / Behind(from) + 0.01f);
        (way, abreast) = (-from, Math.Min(MostAbreast, (int)MathF.Ceiling(Crowd.Count / (1 + MathF.Floor(room)))));
        closer = MathF.Min(1, room / MathF.Max(1, (Crowd.Count - 1) / abreast));
        head = Navigation.Nearest(here - way * Off, out var ground, 1) ? ground : Middle;
        (formsUntil, marchesAt, hasMet) = (Time.Seconds + FormSeconds, float.MaxValue, false);
    }

    protected override void StruckAgain(CharacterState one, CharacterState hero)
    {
        if (!IsNewBlow())
            return;
        var to = Way(hero.Object.Position, one.Object.Position, way);
        foreach (var (n, other) in Crowd.OrderBy(other => BattleUtil.V3ToV2Dis(other.Object.Position, one.Object.Position)).ToArray().Index())
        {
            other.CallLater(() =>
            {
                if (!IsOver && Crowd.Contains(other))
                    SendOff(other, hero, Knack.Of(other).Scatter(to));
            }, n * Next / 2);
        }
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
                Put(one, Maths.MoveTowards(before, PlaceOf(n++), FormPace * Time.Delta));
                continue;
            }

            Put(one, before + way * (Pace * Time.Delta));
            if (Vector3.Dot(one.Object.Position - aimedAt, way) < Past && BattleUtil.V3ToV2Dis(before, one.Object.Position) > Pace * Stops * Time.Delta)
                isDone = false;
            else if (!hasMet)
                GoOverboard(one, hero);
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
            AimAt(hero, Crowd[0], head, AimSeconds, isMet => hasMet = isMet, new Vector2(Wide + (abreast - 1) * Abreast / 2, Long), Maths.Bearing(way)).Together = [.. Crowd];
        }
    }

    /// <summary>With the first of them all are done for, by one step aside: that is what one reads.</summary>
    private void GoOverboard(CharacterState one, CharacterState hero)
    {
        foreach (var other in isCounted ? [] : Crowd)
            OneStep.Note(other, one);
        isCounted = true;
        SendOff(one, hero, Knack.Of(one).Scatter(way), Plunge, isStraight: true);
    }

    private Vector3 PlaceOf(int n) => head - way * (n / abreast * Behind(way) * closer) + Maths.RightOf(way) * ((n % abreast - (abreast - 1) / 2f) * Abreast);

    private static bool HasRoom(Vector3 place) => Navigation.Nearest(place, out var ground, Gap) && BattleUtil.ReachPos(ground, place, Gap / 4);

    private void Land(CharacterState one, CharacterState hero, Vector3 to)
    {
        Hurt(one, hero, Costs);
        if (one != Crowd[^1])
            return;
        ThirdCamera.Shake(1);
        Say(one, "NeverLookBack", 2.5f);
        foreach (var other in BattleUtil.FoesNear(one.Object.Position + to * Gap, Front).Except(falls.Keys).ToArray())
            Rolling.Strike(other, hero, Rolling.Bowled, one.Object.Position);
    }
}
