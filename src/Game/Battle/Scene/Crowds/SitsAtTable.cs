using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Guests sit at a laid table and have waited for an hour. At its near end stands the tea trolley: whoever runs into that sends it right through the table, and as it passes they fly off to both sides, for good. Only those at its far end are knocked off their chairs, and want a word with the waiter.</summary>
internal sealed class SitsAtTable : CrowdAct
{
    private const float Larger = 1.35f, Gap = 0.85f, Aside = 0.66f, FromTrolley = 1.1f, Length = 3.9f, Wide = 0.75f, TrolleyWide = 1.05f, SaysEvery = 4;

    /// <summary>Whoever comes so close to the trolley, and runs towards it, has run into it: who only brushes past hasn't.</summary>
    private const float Touches = 1.3f, Towards = 0.6f;

    /// <summary>The trolley has been pushed, and shoots off at that pace. So far before its middle it meets the table, and those who sit there.</summary>
    private const float Moved = 0.05f, Fast = 7, Nose = 0.45f;

    /// <summary>The table turns over in the air, and comes down so far beyond where it stood.</summary>
    private const float TableHigh = 1.5f, TableSeconds = 1, TableFar = 1.4f;

    /// <summary>They are thrown off high, and rather aside than along: one sees each of them go.</summary>
    private const float FliesHigh = 2.1f, Onwards = 0.4f;

    /// <summary>So many of them stay, and come down beside the table.</summary>
    private const int Stay = 3;
    private const float HopsHigh = 1.1f, HopsFar = 0.9f, HopSeconds = 0.7f;

    /// <summary>How much further ahead than aside it goes, if there is room.</summary>
    private static readonly float[] Flights = [4, 2.2f, 1.3f, 0.9f];

    private CharacterState[] seated = [];
    private SceneObject table = null!;
    private SceneObject? trolley;
    private Vector3 from, way;
    private float gone;
    private int thrown;
    private bool hasHit;

    protected override SceneObject? Goal => trolley.Alive() ?? base.Goal;

    protected override string Tip => "DinnerLeaves";

    /// <summary>Nobody runs into it by holding a key: one has read what it is for.</summary>
    protected override bool TakesFeet => true;

    /// <summary>They have waited for an hour.</summary>
    protected override float Patience => 7;

    public override float RoomAbove => base.RoomAbove + (IsDecided ? FliesHigh : 0);

    protected override int Least => 3;

    protected override void Begin()
    {
        trolley = Toy?.Object;
        (from, way) = Across();
        trolley.Alive()?.Position = from;
        trolley.Alive()?.LookAt(from + way);
        table = Show("low_table", from + way * (FromTrolley + Length / 2));
        table.LookAt(table.Position + way);
        Grow(Crowd, Larger);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], Seat(n));
    }

    protected override void Play(CharacterState hero)
    {
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], Seat(n));
            Crowd[n].pm?.RotateTo(from + way * Along(n));
        }

        var isTouched = Since > Reads && SteeringKeys.Way != Vector2.Zero && BattleUtil.ReachPos(hero.Object.Position, from, Touches) && Vector3.Dot(hero.Object.Forward, Way(hero.Object.Position, from, way)) > Towards;
        if (trolley != null && (isTouched || !BattleUtil.ReachPos(trolley.Position, from, Moved)))
            SetOff();
        else if (Speaks(SaysEvery))
            Say(Crowd[^1], "WaiterPlease");
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        // Whoever is struck has finished; the others eat on.
        LetGo(one);
        Toppled.Begin(one, Way(hero.Object.Position, one.Object.Position, way), 1.5f);
        if (Speaks(1.5f))
            Say(one, "HeroInMySoup", 2.5f);
    }

    protected override void GoOn(CharacterState hero)
    {
        if (thrown == seated.Length)
            return;
        var step = Fast * Time.Delta;
        gone += step;
        trolley.Alive()?.Position = from + way * gone;
        if (!hasHit && gone + Nose > FromTrolley)
            Hit();
        while (thrown < seated.Length && gone + Nose > Along(thrown))
            Throw(thrown++, hero);
        if (thrown == seated.Length)
            Decide(TableSeconds + HopSeconds);
    }

    /// <summary>The table leaps out of its way.</summary>
    private void Hit()
    {
        hasHit = true;
        Bang.At(table.Position - way * (Length / 2), 5);
        FightSounds.Say("big-one");
        var to = table.Position + way * TableFar;
        Tossed.Begin(table, () => to, TableHigh, TableSeconds, 1, () => Rolling.Dust(to));
    }

    private void Throw(int n, CharacterState hero)
    {
        var one = seated[n];
        if (!one.IsStanding())
            return;
        FightSounds.Tell("bump", one);
        if (n == 0)
            Say(one, "SeparateBills", 2.5f);
        var aside = Maths.RightOf(way) * (n % 2 == 0 ? 1 : -1);
        if (n < seated.Length - Stay)
            SendOff(one, hero, aside + way * Onwards, FliesHigh);
        else
            Lofted.Begin(one, aside * HopsFar, HopsHigh, HopSeconds, 1, () => Daze(one, hero));
    }

    /// <summary>Nobody walks over a laid table.</summary>
    protected override void StandInTheWay(CharacterState hero)
    {
        var along = Vector3.Dot(hero.Object.Position - table.Position, way);
        if (!IsDecided)
            hero.pm!.GoRound(table.Position + way * Math.Clamp(along, -Length / 2, Length / 2), Wide);
        else if (trolley.Alive() is { } cart)
            hero.pm!.GoRound(cart.Position, TrolleyWide);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
        {
            Lofted.SetOutOfReach(one, false);
            one.Lean(way, 0);
        }
    }

    private static float Along(int n) => FromTrolley + (n / 2 + 0.5f) * Gap;

    private static bool HasRoom(Vector3 place, Vector3 way, float far) => !Navigation.Ray(place, place + way * far, out _, Navigation.WalkMask);

    private Vector3 Seat(int n) => from + way * Along(n) + Maths.RightOf(way) * (n % 2 == 0 ? Aside : -Aside);

    /// <summary>Where the trolley stands and where the table has room to leave: nothing rolls back at whoever pushes it.</summary>
    private (Vector3 From, Vector3 Way) Across()
    {
        var (middle, ahead) = (Middle, Ahead);
        var right = Maths.RightOf(ahead);
        foreach (var slant in Flights)
        {
            foreach (var side in new[] { right, -right })
            {
                var away = Vector3.Normalize(side + ahead * slant);
                if (Navigation.Nearest(middle - away * (FromTrolley + Length / 2), out var place, Moved) && HasRoom(place, away, FromTrolley + Length + TableFar / 2))
                    return (place, away);
            }
        }

        // Before a shut gate they sit so much nearer: it is to leave in any case.
        const float step = 0.5f;
        var near = Enumerable.Range(0, 9).Select(n => middle - ahead * (FromTrolley + Length / 2 + n * step)).ToArray();
        return (near.FirstOrDefault(place => Navigation.Nearest(place, out _, Moved) && HasRoom(place, ahead, FromTrolley + Length + TableFar / 2), near[0]), ahead);
    }

    private void SetOff()
    {
        Decide(float.MaxValue);
        seated = [.. Crowd];
        trolley!.GetComponent<Plaything>()?.Finish(); // from here on it rolls by itself
        trolley.LookAt(trolley.Position + way);
        FightSounds.Tell("rush", Crowd[0]);
        FightSounds.Tell("bump", Crowd[0]);
        Rolling.Dust(from);
        ThirdCamera.Shake(1);
        foreach (var one in Crowd)
            Lofted.SetOutOfReach(one, true);
    }
}
