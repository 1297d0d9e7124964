using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She writes on her board, and looks round whenever she hears something. Who moves then goes back to their seat; who gets close behind her gives her the fright of
/// her life. The second time she does it herself: PlaysARock.
/// </summary>
internal sealed class TurnsHerBack(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>Where she stands and the board, and where the class sits, from the middle of her floor. She stands beside the board, so that one sees what she is at.</summary>
    private const float ToBoard = 1.2f, Board = 1.7f, ToSeat = 3, BesideBoard = 0.8f, BoardAside = 1.5f, BoardSize = 1.15f;

    /// <summary>She listens before she looks: that is when one stops. Each time she writes a little shorter, but not for whoever she has caught. Nobody frightens her before she has turned away again.</summary>
    private const float Writes = 1.9f, Sooner = 0.25f, Shortest = 1.2f, Listens = 0.75f, Looks = 1.1f, TurnsAway = 0.3f;

    /// <summary>Faster than this one is seen to move; so close behind her one has won.</summary>
    private const float Still = 0.4f, Behind = 1.35f;

    /// <summary>She looks after whoever has moved until they sit, and for so long nobody is caught again.</summary>
    private const float Glares = 0.9f;

    /// <summary>What it costs to be caught, of what one has left.</summary>
    private const float Costs = 0.12f;

    private const float Tiptoe = 0.42f, SlideSeconds = 0.45f, WordsSeconds = 1.8f, Lies = 5;

    /// <summary>A fright throws her so high and so far, and over on her back.</summary>
    private const float Shrieks = 0.5f, LeapSeconds = 0.8f, Leaps = 1, Falls = 0.3f, OnHerBack = 1.1f;

    private const float BehindHero = 0.6f, BesideHero = 0.85f, InPlace = 0.25f;

    private SceneObject board = null!;
    private Vector3 ahead, seen, seat, from;
    private float phaseEnds, slidesUntil, sparesUntil, turnedAway;
    private Phase phase = Phase.Looks;
    private int looks, caught;
    private float frightenedAt;

    private enum Phase
    {
        Writes,
        Listens,
        Looks,
    }

    /// <summary>Whoever she has just caught may move: nothing is said then.</summary>
    protected override string? Tip => phase == Phase.Writes || frightenedAt > 0 ? null : Time.Seconds < sparesUntil ? "" : "TurnStandStill";

    public override bool LooksAway => true;

    protected override float Waits => 17;

    protected override float Glance => 6.5f;

    protected override bool IsDone => frightenedAt > 0 && Time.Seconds >= frightenedAt + LeapSeconds;

    public override float? HeroesPace => Tiptoe;

    public override bool IsWatching => phase != Phase.Writes || Time.Seconds < slidesUntil;

    public override SceneObject? Beckons => phase == Phase.Writes ? Guest.Object : null;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        ahead = IntoPicture;
        seat = Middle - ahead * ToSeat;
        var right = Maths.RightOf(ahead);
        Mind.PutUp(Middle + ahead * ToBoard + right * BesideBoard);
        board = Show("lesson_board", Middle + ahead * Board - right * BoardAside, BoardSize);
        board.LookAt(board.Position - ahead);
        SendBack();
        Begin(Phase.Writes);
        SayOnceSeen();
    }

    public override void Play()
    {
        if (frightenedAt > 0)
        {
            Fling(from, from + ahead * Falls, Leaps, OnHerBack, Math.Min(1, (Time.Seconds - frightenedAt) / LeapSeconds));
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Creep(hero);
        var here = hero.Object.Position;
        if (Time.Seconds < slidesUntil)
        {
            hero.pm!.FastMove(BattleUtil.Flat(seat - here) * Math.Min(1, Time.Delta / Math.Max(slidesUntil - Time.Seconds, Time.Delta)), false);
            seen = hero.Object.Position;
            return;
        }

        var pace = BattleUtil.Flat(here - seen).Length() / Time.Delta;
        seen = here;
        if (phase == Phase.Looks && pace > Still && Time.Seconds >= sparesUntil && Time.Seconds < phaseEnds - Time.Delta)
            Catch(hero);
        else if (phase == Phase.Writes && Time.Seconds >= turnedAway && BattleUtil.ReachPos(here, Guest.Object.Position, Behind))
            Frighten(hero);
        else if (Time.Seconds >= phaseEnds)
            Begin(phase == Phase.Looks ? Phase.Writes : phase + 1);
    }

    public override void End()
    {
        base.End();
        foreach (var friend in Friends)
            Rest(friend, false);
        board.Destroy();
        Mind.Move(Guest.Object.Position);
        if (frightenedAt == 0)
        {
            Boast("ClassIsOver", WordsSeconds);
            return;
        }

        Rolling.Dust(Guest.Object.Position);
        Mind.Outwit("frightened", Lies, ahead, OnHerBack);
    }

    /// <summary>Out of her skin, and down on her back.</summary>
    private void Frighten(CharacterState hero)
    {
        (frightenedAt, from) = (Time.Seconds, Guest.Object.Position);
        Guest.Object.LookAt(from - ahead);
        Mind.Hush();
        FightWords.Say(hero.Object, TI18N.GetLang("Boo"), Shrieks);
        Mind.CallLater(() => Say("SheShrieks", 2 * WordsSeconds), Shrieks);
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(2);
        Pose("frightened");
    }

    private void Begin(Phase next)
    {
        phase = next;
        phaseEnds = Time.Seconds + next switch
        {
            Phase.Writes => Math.Max(Shortest, Writes - Math.Max(0, looks - 2 * caught) * Sooner),
            Phase.Listens => Listens,
            _ => Looks,
        };
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing();
        switch (next)
        {
            case Phase.Writes:
                turnedAway = Time.Seconds + TurnsAway;
                Guest.Object.LookAt(Guest.Object.Position + ahead);
                Pose("writes");
                break;
            case Phase.Listens:
                Say("SheHears" + Math.Min(++looks, 3), WordsSeconds);
                Guest.GetComponent<ModelRenderer>().Alive()?.Act("listens", isQuick: true);
                break;
            default:
                Guest.Object.LookAt(Guest.Object.Position - ahead);
                Guest.GetComponent<ModelRenderer>().Alive()?.Act("glares", isQuick: true);
                FightSounds.Tell("held", Guest);
                foreach (var friend in Friends)
                    friend.GetComponent<ModelRenderer>().Alive()?.Act("sky"); // nobody has done anything
                break;
        }
    }

    /// <summary>Friends creep along behind, one on each side.</summary>
    private void Creep(CharacterState hero)
    {
        var side = 1;
        foreach (var friend in Friends)
        {
            Rest(friend, true);
            if (friend.GetComponent<BasePlayerAI>().Alive()?.aiSkillHandler is not { } legs)
                continue;
            var place = hero.Object.Position - ahead * BehindHero + Maths.RightOf(ahead) * (side * BesideHero);
            side = -side;
            if (phase == Phase.Writes && !BattleUtil.ReachPos(friend.Object.Position, place, InPlace))
                legs.WalkTo(place);
            else
                legs.Stand(true);
        }
    }

    private void Catch(CharacterState hero)
    {
        caught++;
        Say(caught == 1 ? "BackToYourSeat" : "BackAgain", WordsSeconds);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.instance.Alive()?.DoShake(1);
        SendBack();
        phaseEnds = sparesUntil = Time.Seconds + Glares;
    }

    private void SendBack()
    {
        slidesUntil = Time.Seconds + SlideSeconds;
        if (CharacterManager.Steered is { } hero)
            Rolling.Dust(hero.Object.Position);
    }
}
