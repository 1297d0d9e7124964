using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A class sits in rows before its board, with its back to whoever comes. Whoever is struck from behind knows at once who that was: the one beside him. So all of them fight each other.</summary>
internal sealed class BlamesTheNext : CrowdAct
{
    private const int Row = 3;

    /// <summary>One sees them sit there for a moment.</summary>
    private const float Reads = 0.9f;

    private const float Gap = 1, Tall = 1.3f, BoardAhead = 1.5f, BoardSize = 0.95f, SaysEvery = 2.4f, Answers = 1;

    /// <summary>First everybody turns round, then they are one cloud, and then they fly out of it.</summary>
    private const float Turns = 0.7f, Fights = 1.9f, Lies = 2.4f;

    private const float Wild = 0.75f, WildPace = 17, Rush = 6, PuffEvery = 0.09f, PuffWide = 0.7f, Costs = 0.4f;

    private readonly List<CharacterState> pupils = [];
    private SceneObject board = null!;
    private Vector3 middle, ahead;
    private float blamedAt = float.MaxValue, saidAt, puffAt;
    private bool hasBurst, hasAnswered;
    private int said;

    public override SceneObject? Beckons => IsSeen && !IsDecided ? Beside(Nearest(Crowd)) : null;

    protected override bool IsDecided => blamedAt < float.MaxValue;

    protected override string Tip => "PokeOneInTheBack";

    protected override int Least => Row;

    protected override void Begin()
    {
        (middle, ahead) = (Middle, Ahead);
        pupils.AddRange(Crowd);
        var rows = (pupils.Count - 1) / Row;
        pupils.ForEach(static one => one.Object.LocalScale *= Tall);
        for (var n = 0; n < pupils.Count; n++)
            Put(pupils[n], middle + Maths.RightOf(ahead) * ((n % Row - (Row - 1) / 2f) * Gap) + ahead * ((n / Row - rows / 2f) * Gap));
        board = Show("lesson_board", SceneBaseManager.instance!.Object, middle + ahead * (rows * Gap / 2 + BoardAhead), BoardSize);
        board.LookAt(middle with { Y = board.Position.Y });
    }

    protected override void Play(CharacterState hero)
    {
        var gone = Time.Seconds - blamedAt;
        if (!IsDecided)
        {
            foreach (var one in Crowd)
                one.pm?.RotateTo(one.Object.Position + ahead);
            Recite();
        }
        else if (gone < Turns)
        {
            foreach (var (n, one) in Crowd.Index())
                one.pm?.RotateTo(Crowd[(n ^ 1) < Crowd.Count ? n ^ 1 : 0].Object.Position);
        }
        else if (gone < Turns + Fights)
        {
            Fight();
        }
        else if (!hasBurst)
        {
            Burst(hero);
        }
        else if (gone > Turns + Fights + Lies)
        {
            End();
        }
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (IsDecided || Since < Reads)
            return;
        blamedAt = Time.Seconds;
        Say(one, "WhoWasThat", 1.6f);
        FightSounds.Tell("bump", one);
    }

    protected override void OnEnd() => board.Alive()?.Destroy();

    private void Recite()
    {
        if (!IsSeen)
            return;
        if (Time.Seconds > saidAt + SaysEvery)
        {
            (saidAt, hasAnswered) = (Time.Seconds, false);
            Say(Crowd[0], "OneAndOne", 1.4f);
        }
        else if (!hasAnswered && Time.Seconds > saidAt + Answers)
        {
            hasAnswered = true;
            Say(Crowd[^1], "Eleven" + said++ % 2, 1.4f);
        }
    }

    /// <summary>One doesn't see who hits whom, and neither do they.</summary>
    private void Fight()
    {
        foreach (var (n, one) in Crowd.Index())
        {
            var turn = Time.Seconds * WildPace / 3 + n * 2.4f;
            var place = middle + new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * (Wild * (0.5f + 0.5f * MathF.Sin(Time.Seconds * WildPace + n)));
            Put(one, Maths.MoveTowards(one.Object.Position, place, Rush * Time.Delta)); // also who is held or stunned
            one.pm?.RotateTo(middle);
        }

        if (Time.Seconds < puffAt + PuffEvery)
            return;
        puffAt = Time.Seconds;
        Rolling.Dust(middle + new Vector3(Looks.Range(-PuffWide, PuffWide), Looks.Range(0, PuffWide), Looks.Range(-PuffWide, PuffWide)));
        FightSounds.Tell("bump", Crowd[0]);
        if (said > 0 && Crowd.Count > 1)
        {
            Say(Crowd[^1], "HeStartedIt", 1.6f);
            said = 0;
        }
    }

    private void Burst(CharacterState hero)
    {
        hasBurst = true;
        ThirdCamera.instance.Alive()?.DoShake(2);
        Say(Crowd[0], "WasItYou", 2.5f);
        foreach (var one in Crowd.ToArray())
        {
            var away = BattleUtil.Flat(one.Object.Position - middle);
            Daze(one, hero, Costs);
            Toppled.Begin(one, away.Length() < 0.1f ? ahead : Vector3.Normalize(away), Lies);
        }
    }
}
