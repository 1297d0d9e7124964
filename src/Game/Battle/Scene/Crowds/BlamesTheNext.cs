using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A class sits in rows before its board, with its back to whoever comes. Whoever is struck from behind turns round, and so do all; then they know who that was: the one beside them. So all of them chase each other.
/// Then they know better, and throw their homework at whoever it was: where that lands on themselves they are done with school. Where it has met the hero it is handed in.</summary>
internal sealed class BlamesTheNext : CrowdAct
{
    private const int Row = 2;

    private const float Gap = 1.1f, Tall = 1.55f, BoardAhead = 1.5f, BoardSize = 0.95f, SaysEvery = 2.4f;

    /// <summary>First everybody turns round, then they chase each other, and then they fall over.</summary>
    private const float Turns = 1.15f, Fights = 1, Lies = 0.9f, NextFalls = 0.06f;

    /// <summary>Whoever was struck needs so long to notice, and each further away so much longer: they duck the other way, leap, and come round to whoever stands behind them. From then on each looks at the one beside them.</summary>
    private const float Notices = 0.3f, NextTurns = 0.08f, TurnSeconds = 0.34f, WindsUp = 35, Ducks = 0.35f, LeapsHigh = 0.32f, Blames = 1.05f;

    /// <summary>They run round in a ring in which each has room, so fast, and hop in turns.</summary>
    private const float Wild = 0.9f, Chase = 4.6f, Rush = 6, HopPace = 9, HopHigh = 0.22f, PuffEvery = 0.09f, PuffWide = 0.7f, Costs = 0.4f;

    /// <summary>They come so fast and so near, and one throws so soon after the other. Whoever is so near to it has it.</summary>
    private const float Comes = 2.4f, FirstThrow = 0.6f, Near = 1.5f, BetweenThrows = 0.2f, Wide = 0.95f, Meets = 1.75f, HomeworkSize = 0.7f;

    private const float HomeworkCosts = 0.28f;

    private readonly List<CharacterState> pupils = [];
    private SceneObject board = null!;
    private CharacterState[] ring = [];
    private Vector3 middle, ahead;
    private float puffAt, throwsAt, wide, turned;
    private bool hasBurst, hasBlamed, hasThrown;

    protected override string Tip => AreBack ? "HomeworkForThem" : "PokeOneInTheBack";

    protected override bool ComesBack => true;

    protected override int Least => Row + 1;

    public override int AtMost => 2 * Row;

    protected override void Begin()
    {
        (middle, ahead) = (Middle, Ahead);
        pupils.AddRange(Crowd);
        Grow(pupils, Tall);
        for (var n = 0; n < pupils.Count; n++)
            Put(pupils[n], middle + InRanks(n, Row, Gap, ahead));
        board = Show("lesson_board", middle + ahead * ((pupils.Count - 1) / Row * Gap / 2 + BoardAhead), BoardSize);
        board.FaceTo(middle);
    }

    protected override void Play(CharacterState hero)
    {
        foreach (var one in Crowd)
            one.pm?.RotateTo(one.Object.Position + ahead);
        if (!Speaks(SaysEvery))
            return;
        Say(Crowd[0], "OneAndOne", 1.4f);
        Answer(Crowd[^1], "Eleven" + Spoken % 2, 1.4f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        Decide(Turns + Fights + Lies);
        pupils.Sort((left, right) => BattleUtil.V3ToV2Dis(left.Object.Position, one.Object.Position).CompareTo(BattleUtil.V3ToV2Dis(right.Object.Position, one.Object.Position)));
        Say(one, "WhoWasThat", 1.6f);
        FightSounds.Tell("bump", one);
    }

    protected override void GoOn(CharacterState hero)
    {
        if (Gone < Turns)
        {
            foreach (var (n, one) in pupils.Index().Where(static one => one.Item.IsStanding()))
                TurnRound(one, pupils[(n ^ 1) < pupils.Count ? n ^ 1 : 0], (Gone - Notices - n * NextTurns) / TurnSeconds);
        }
        else if (Gone < Turns + Fights)
        {
            Fight();
        }
        else if (!hasBurst)
        {
            Burst(hero);
        }
    }

    protected override void Finish(CharacterState hero)
    {
        ComeBack();
        throwsAt = Time.Seconds + FirstThrow;
        foreach (var one in Crowd)
            one.Keeps = Costs;
        if (Crowd.Count > 0)
            Say(Crowd[0], "ThrowHomework", RedFor);
    }

    protected override void ComeFor(CharacterState hero)
    {
        if (Crowd.Count == 0)
        {
            Decide(Turns);
            return;
        }

        var here = Around(hero);
        foreach (var (n, one) in Crowd.Index())
        {
            Put(one, Maths.MoveTowards(one.Object.Position, here + Around(n * MathF.Tau / Crowd.Count) * Near, Comes * Time.Delta));
            one.pm?.RotateTo(here);
        }

        if (Time.Seconds < throwsAt || !EffectBossWarn.MayAim)
            return;
        throwsAt = Time.Seconds + RedFor + BetweenThrows;
        var mark = AimOnwards(hero, Crowd[0], RedFor, isMet =>
        {
            hasThrown = true;
            if (isMet)
            {
                Say(Crowd.FirstOrDefault(), "HandedIn", 1.4f);
                return;
            }

            foreach (var one in Crowd.Where(one => BattleUtil.V3ToV2Dis(one.Object.Position, here) < Meets).ToArray())
                Send(one, hero, here);
        }, Wide, HomeworkCosts);
        Falling.Over(mark, SceneBaseManager.instance!.Object, "homework", HomeworkSize);
    }

    protected override void StruckAgain(CharacterState one, CharacterState hero)
    {
        if (Insists && !hasThrown)
            DeedLine.Remind(); // nobody is struck off before they have raised a hand
        else if (IsNewBlow())
            Send(one, hero, hero.Object.Position);
    }

    private void Send(CharacterState one, CharacterState hero, Vector3 from)
    {
        if (Speaks(SaysEvery))
            Say(one, "HomeworkLands", 1.4f);
        SendOff(one, hero, Way(from, one.Object.Position, ahead));
    }

    /// <param name="gone">0 is when it begins to turn, 1 when it has come round.</param>
    private void TurnRound(CharacterState one, CharacterState next, float gone)
    {
        if (Gone > Blames)
        {
            one.Lean(ahead, 0);
            one.pm?.RotateTo(next.Object.Position);
            return;
        }

        var share = Math.Clamp(gone, 0, 1);
        var (ducks, round) = (Math.Min(1, share / Ducks), Math.Max(0, (share - Ducks) / (1 - Ducks)));
        var turn = (-WindsUp * MathF.Sin(ducks * MathF.PI / 2) * (1 - round) + 180 * Maths.Smooth(round)) * (pupils.IndexOf(one) % 2 == 0 ? 1 : -1);
        one.pm?.RotateTo(one.Object.Position + Vector3.Transform(ahead, Maths.Turn(turn, Vector3.UnitY)));
        one.Lean(ahead, 0, LeapsHigh * MathF.Sin(round * MathF.PI));
    }

    /// <summary>Each runs after the one who has started it: that is the one before them.</summary>
    private void Fight()
    {
        if (ring.Length == 0)
        {
            ring = [.. Crowd.OrderBy(AngleOf)];
            wide = RingOf(Wild);
            turned = AngleOf(ring[0]);
        }

        turned += Chase / wide * Time.Delta;
        foreach (var (n, one) in ring.Index().Where(static one => one.Item.IsStanding()))
        {
            var turn = turned + n * MathF.Tau / ring.Length;
            Put(one, Maths.MoveTowards(one.Object.Position, middle + Around(turn) * wide, Rush * Time.Delta)); // also who is held or stunned
            one.pm?.RotateTo(one.Object.Position + Around(turn + MathF.PI / 2));
            one.Lean(ahead, 0, HopHigh * MathF.Abs(MathF.Sin(Time.Seconds * HopPace + n * MathF.PI / ring.Length)));
        }

        if (Time.Seconds < puffAt + PuffEvery)
            return;
        puffAt = Time.Seconds;
        Rolling.Dust(middle + new Vector3(Looks.Range(-PuffWide, PuffWide), Looks.Range(0, PuffWide), Looks.Range(-PuffWide, PuffWide)));
        FightSounds.Tell("bump", Crowd[0]);
        if (hasBlamed)
            return;
        hasBlamed = true;
        Say(Farthest, "HeStartedIt", 1.6f);
    }

    /// <summary>What they say lies over nobody else.</summary>
    private CharacterState? Farthest => Crowd.MaxBy(one => Vector3.Dot(one.Object.Position, ahead));

    private float AngleOf(CharacterState one) => MathF.Atan2(one.Object.Position.X - middle.X, one.Object.Position.Z - middle.Z);

    private void Burst(CharacterState hero)
    {
        hasBurst = true;
        ThirdCamera.Shake(2);
        Say(Farthest, "WasItYou", 2.5f);
        foreach (var (n, one) in ring.Index().Where(static one => one.Item.IsStanding()))
        {
            Daze(one, hero, Costs);
            one.CallLater(() => Toppled.Begin(one, Way(middle, one.Object.Position, ahead), Lies - n * NextFalls), n * NextFalls);
        }
    }
}
