using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Guests sit at a laid table and have waited for an hour. At its near end stands the tea trolley: whoever runs into that sends the table off the way they run, and all of them ride along.</summary>
internal sealed class SitsAtTable : CrowdAct
{
    private const float Larger = 1.35f, Gap = 0.85f, Aside = 0.66f, FromTrolley = 1.1f, Length = 3.9f, Wide = 0.75f, TrolleyWide = 1.05f, SaysEvery = 4;

    /// <summary>Whoever comes so close to the trolley, and runs towards it, has run into it: who only brushes past hasn't.</summary>
    private const float Touches = 1.3f, Towards = 0.6f;

    /// <summary>The trolley has been pushed; the table shoots off, gathers way up to that pace, and goes so far where there is room: nobody overtakes it, and who has pushed it sees all of it.</summary>
    private const float Moved = 0.05f, Slow = 3, Fast = 6, Gathers = 5, Goes = 1.4f, Lies = 1.8f;

    private const float Bobs = 0.06f, BobPace = 18, Costs = 0.75f;

    /// <summary>They are thrown off high, to both sides, and each pair further back towards whoever has pushed: there one sees them.</summary>
    private const float FliesHigh = 2.1f, FlySeconds = 1.1f, Spreads = 1.4f, Back = 0.45f;

    /// <summary>How much further ahead than aside it goes, if there is room.</summary>
    private static readonly float[] Flights = [4, 2.2f, 1.3f, 0.9f];

    private SceneObject table = null!;
    private SceneObject? trolley;
    private Vector3 from, way;
    private float gone;
    private bool hasStopped;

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
        if (hasStopped)
            return;
        var step = way * (Math.Min(Fast, Slow + Gathers * Gone) * Time.Delta);
        if (gone > Goes || !HasRoom(from + step, way, FromTrolley + Length))
        {
            Stop(hero);
            return;
        }

        gone += step.Length();
        from += step;
        table.Position += step;
        trolley.Alive()?.Position = from;
        for (var n = 0; n < Crowd.Count; n++)
        {
            Station(Crowd[n], Crowd[n].Object.Position + step);
            Crowd[n].pm?.FastMove(step, false);
            Crowd[n].Lean(way, -0.03f, Bobs * (1 + MathF.Sin(Time.Seconds * BobPace + n)));
        }
    }

    /// <summary>Nobody walks over a laid table.</summary>
    protected override void StandInTheWay(CharacterState hero)
    {
        var along = Vector3.Dot(hero.Object.Position - table.Position, way);
        hero.pm!.GoRound(table.Position + way * Math.Clamp(along, -Length / 2, Length / 2), Wide);
        if (IsDecided && trolley.Alive() is { } cart)
            hero.pm.GoRound(cart.Position, TrolleyWide);
    }

    /// <summary>Nobody fights in the midst of a cake.</summary>
    protected override void Finish(CharacterState hero)
    {
        if (trolley.Alive() is { } left)
            PutAway(left);
        trolley = null;
        base.Finish(hero);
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
                if (Navigation.Nearest(middle - away * (FromTrolley + Length / 2), out var place, Moved) && HasRoom(place, away, FromTrolley + Length + Goes / 2))
                    return (place, away);
            }
        }

        // Before a shut gate they sit so much nearer: it is to leave in any case.
        const float step = 0.5f;
        var near = Enumerable.Range(0, 9).Select(n => middle - ahead * (FromTrolley + Length / 2 + n * step)).ToArray();
        return (near.FirstOrDefault(place => Navigation.Nearest(place, out _, Moved) && HasRoom(place, ahead, FromTrolley + Length + Goes / 2), near[0]), ahead);
    }

    private void SetOff()
    {
        Decide(float.MaxValue);
        trolley!.GetComponent<Plaything>()?.Finish(); // it stays behind the table
        trolley.LookAt(trolley.Position + way);
        FightSounds.Tell("rush", Crowd[0]);
        FightSounds.Tell("bump", Crowd[0]);
        Rolling.Dust(from);
        ThirdCamera.Shake(1);
        foreach (var one in Crowd)
            Lofted.SetOutOfReach(one, true);
    }

    /// <summary>The table halts, and nobody else does.</summary>
    private void Stop(CharacterState hero)
    {
        hasStopped = true;
        Decide(FlySeconds + Lies);
        Bang.At(table.Position + way * (Length / 2), 5);
        Bang.HoldFrame();
        FightSounds.Say("big-one");
        foreach (var (n, one) in Crowd.Index())
        {
            var side = Maths.RightOf(way) * (n % 2 == 0 ? 1 : -1);
            var flies = Knack.Of(one).Scatter(side * Spreads - way * (Back * (n / 2)));
            Lofted.Begin(one, flies, FliesHigh, FlySeconds, 1, () =>
            {
                Daze(one, hero, Costs);
                Toppled.Begin(one, Vector3.Normalize(flies), Lies);
                if (n == 0)
                    Say(one, "SeparateBills", 2.5f);
            });
        }
    }
}
