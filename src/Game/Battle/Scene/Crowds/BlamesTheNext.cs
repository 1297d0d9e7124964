using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A class sits in rows before its board, with its back to whoever comes. Whoever is struck from behind knows at once who that was: the one beside him. So all of them fight each other.
/// Then they know better, and throw their homework at whoever it was: where that lands on themselves they are done with school. Where it has met the hero it is handed in.</summary>
internal sealed class BlamesTheNext : CrowdAct
{
    private const int Row = 3;

    private const float Gap = 1.1f, Tall = 1.55f, BoardAhead = 1.5f, BoardSize = 0.95f, SaysEvery = 2.4f;

    /// <summary>First everybody turns round, then they are one cloud, and then they fly out of it.</summary>
    private const float Turns = 0.7f, Fights = 1.9f, Lies = 2.4f;

    private const float Wild = 0.75f, WildPace = 17, Rush = 6, PuffEvery = 0.09f, PuffWide = 0.7f, Costs = 0.4f;

    /// <summary>They come so fast and so near, one throws every so often, and it is in the air for so long. Whoever is so near to it has it.</summary>
    private const float Comes = 2.4f, Near = 1.5f, ThrowsEvery = 1.6f, ThrowSeconds = 1.15f, Wide = 0.95f, Meets = 1.75f, HomeworkSize = 0.7f;

    private readonly List<CharacterState> pupils = [];
    private SceneObject board = null!;
    private Vector3 middle, ahead;
    private float puffAt, throwsAt;
    private bool hasBurst, hasBlamed;

    protected override string Tip => AreBack ? "HomeworkForThem" : "PokeOneInTheBack";

    protected override bool ComesBack => true;

    protected override int Least => Row;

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
        Say(one, "WhoWasThat", 1.6f);
        FightSounds.Tell("bump", one);
    }

    protected override void GoOn(CharacterState hero)
    {
        if (Gone < Turns)
        {
            foreach (var (n, one) in Crowd.Index())
                one.pm?.RotateTo(Crowd[(n ^ 1) < Crowd.Count ? n ^ 1 : 0].Object.Position);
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
        throwsAt = Time.Seconds + Turns;
        foreach (var one in Crowd)
            one.Keeps = Costs;
        if (Crowd.Count > 0)
            Say(Crowd[0], "ThrowHomework", ThrowsEvery);
    }

    protected override void ComeFor(CharacterState hero)
    {
        if (Crowd.Count == 0)
        {
            Decide(Turns);
            return;
        }

        var here = hero.Object.Position;
        foreach (var (n, one) in Crowd.Index())
        {
            Put(one, Maths.MoveTowards(one.Object.Position, here + Around(n * MathF.Tau / Crowd.Count) * Near, Comes * Time.Delta));
            one.pm?.RotateTo(here);
        }

        if (Time.Seconds < throwsAt)
            return;
        throwsAt = Time.Seconds + ThrowsEvery;
        Falling.Begin(SceneBaseManager.instance!.Object, "homework", HomeworkSize, here, hangs: ThrowSeconds - Falling.Seconds);
        AimAt(hero, Crowd[0], here, ThrowSeconds, isMet =>
        {
            if (isMet)
            {
                Say(Crowd.FirstOrDefault(), "HandedIn", 1.4f);
                return;
            }

            foreach (var one in Crowd.Where(one => BattleUtil.V3ToV2Dis(one.Object.Position, here) < Meets).ToArray())
                Send(one, hero, here);
        }, new Vector2(Wide));
    }

    protected override void StruckAgain(CharacterState one, CharacterState hero)
    {
        if (IsNewBlow())
            Send(one, hero, hero.Object.Position);
    }

    private void Send(CharacterState one, CharacterState hero, Vector3 from)
    {
        if (Speaks(SaysEvery))
            Say(one, "HomeworkLands", 1.4f);
        SendOff(one, hero, Way(from, one.Object.Position, ahead));
    }

    /// <summary>One doesn't see who hits whom, and neither do they.</summary>
    private void Fight()
    {
        foreach (var (n, one) in Crowd.Index())
        {
            var turn = Time.Seconds * WildPace / 3 + n * 2.4f;
            var place = middle + Around(turn) * (Wild * (0.5f + 0.5f * MathF.Sin(Time.Seconds * WildPace + n)));
            Put(one, Maths.MoveTowards(one.Object.Position, place, Rush * Time.Delta)); // also who is held or stunned
            one.pm?.RotateTo(middle);
        }

        if (Time.Seconds < puffAt + PuffEvery)
            return;
        puffAt = Time.Seconds;
        Rolling.Dust(middle + new Vector3(Looks.Range(-PuffWide, PuffWide), Looks.Range(0, PuffWide), Looks.Range(-PuffWide, PuffWide)));
        FightSounds.Tell("bump", Crowd[0]);
        if (hasBlamed)
            return;
        hasBlamed = true;
        Say(Crowd[^1], "HeStartedIt", 1.6f);
    }

    private void Burst(CharacterState hero)
    {
        hasBurst = true;
        ThirdCamera.Shake(2);
        Say(Crowd[0], "WasItYou", 2.5f);
        foreach (var one in Crowd.ToArray())
        {
            Daze(one, hero, Costs);
            Toppled.Begin(one, Way(middle, one.Object.Position, ahead), Lies);
        }
    }
}
