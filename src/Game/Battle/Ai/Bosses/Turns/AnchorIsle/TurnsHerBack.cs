using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// School, from the first lesson to the report. She writes on her board, and looks round whenever she hears something: who moves then stands in the corner with homework on their head, and who gets close
/// behind her and strikes shouts BOO, and gives her the fright of her life. In the second lesson she only thinks that she has heard something, now and then. The third one is a rock: TurnsHerBack.Rock.cs.
/// </summary>
internal sealed partial class TurnsHerBack(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    /// <summary>So many times one has to frighten her, and so many blows a rock bears.</summary>
    private const int Frights = 2, Blows = 2;

    /// <summary>Where she stands and the board, and where the class sits, from the middle of her floor. She stands beside the board, so that one sees what she is at, and on its other side the second time.</summary>
    private const float ToBoard = 1.2f, Board = 1.7f, ToSeat = 3, BesideBoard = 0.8f, BoardAside = 1.5f, BoardSize = 1.15f, OffFloor = 4.5f;

    /// <summary>The corner lies so far aside of the seats. One stands there for so long, and the class has its fun.</summary>
    private const float Corner = 2.1f, CornersRow = 0.6f, CornerSeconds = 1.7f, HatHigh = 0.3f, HatSize = 0.6f;

    /// <summary>She listens before she looks: that is when one stops, and she takes longer over it for whoever she has caught. Each time she writes a little shorter, but not for whoever she has caught. Nobody frightens her before she has turned away again.</summary>
    private const float Writes = 1.9f, Sooner = 0.25f, Shortest = 1.2f, Listens = 0.9f, Longer = 0.3f, LongestListens = 1.8f, Looks = 1, TurnsAway = 0.3f;

    /// <summary>Faster than this one is seen to move, once she has looked for so long; so close behind her one has won, and from so far with a blow that takes one there.</summary>
    private const float Still = 0.4f, Focuses = 0.3f, Behind = 1.5f, Pounces = 2.2f;

    private const float Tiptoe = 0.6f, SlideSeconds = 0.45f, WordsSeconds = 1.8f;

    /// <summary>A fright throws her so high and so far, and over on her back, where she lies for so long and one's own blows take up to so much of her health.</summary>
    private const float Shrieks = 0.7f, LeapSeconds = 0.8f, Leaps = 1, Falls = 0.3f, OnHerBack = 1.1f, Lies = 3.2f, WhileSheLies = 0.18f, Reels = 0.03f, ReelPace = 5;

    /// <summary>The ring around her that one has to be in, for each pace to its edge.</summary>
    private const float RimSize = 2.27f;

    private const float BehindHero = 0.6f, BesideHero = 0.85f, InPlace = 0.25f;

    /// <summary>The friend whom she will catch hasn't heard her, and walks on so far beyond the hero.</summary>
    private const float WalksOn = 0.7f;

    /// <summary>So soon after she has given up she reels, and so long one hears one's report.</summary>
    private const float GivesUp = 0.3f, ReportSeconds = 2.4f;

    private const string Freezes = "freezes";

    private readonly string[] nothing = TI18N.GetLang("SheHearsNothing").Split('|');
    private SceneObject? board, hat, friendsHat, rim;
    private Vector3 ahead, seen, goesTo, from;
    private float phaseEnds, slidesUntil, cornerUntil, turnedAway, stirredAt, frightenedAt, reportAt;
    private Phase phase = Phase.Looks;
    private int looks, frights, deaf;
    private bool hasLain, isThrown;

    /// <summary>They are at a blow that began before she had looked round: it counts, wherever she looks by then.</summary>
    private bool isPouncing;

    /// <summary>She has danced, and hasn't looked round since: whoever stands behind her needs no key.</summary>
    private bool isAhead;

    private enum Phase
    {
        Writes,
        Listens,
        Looks,
    }

    private bool IsRock => frights == Frights && frightenedAt == 0;

    /// <summary>The first time she turns it is a friend whom she catches: so one sees what happens.</summary>
    private bool IsFriendsTurn => looks == 1 && frights == 0 && phase != Phase.Writes && Friends.Any();

    private bool IsInCorner => Time.Seconds < cornerUntil;

    /// <summary>Now one key is missing, and she doesn't look round before it comes.</summary>
    private bool IsBehindHer => (phase != Phase.Looks || isPouncing) && !IsRock && frightenedAt == 0 && !isThrown && !IsInCorner && Time.Seconds >= Math.Max(turnedAway, slidesUntil)
        && CharacterManager.Steered is { isDie: false } hero && BattleUtil.ReachPos(hero.Object.Position, Guest.Object.Position, isPouncing ? Pounces : Behind);

    protected override string? Tip => Guest.IsOpen ? "TurnNowYou" : reportAt > 0 || frightenedAt > 0 || isThrown || hat != null ? "" : IsRock ? "TurnHitTheRock" : IsBehindHer ? "TurnShoutBoo" : !IsWatching ? "TurnCreepUp" : looks == 0 ? "" : "TurnStandStill";

    public override SceneObject? StrikesAt => IsBehindHer ? Guest.Object : null;

    public override (float Done, int All) Progress => (frights + blows, Frights + Blows);

    public override bool IsThere => IsRock && !isHidden && blows < Blows;

    public override bool LooksAway => true;

    /// <summary>While the rocks come down, and from too far, a skill would be for nobody.</summary>
    public override bool TakesSkills => IsBehindHer || isHidden && meant != null;

    protected override bool IsDone => reportAt > 0 && Time.Seconds > reportAt + GivesUp;

    public override float? HeroesPace => IsRock || frightenedAt > 0 || isThrown ? null : Tiptoe;

    public override bool IsWatching => !IsRock && !isThrown && !IsBehindHer && (phase != Phase.Writes || IsInCorner || Time.Seconds < Math.Max(turnedAway, slidesUntil) || frightenedAt > 0 && !Guest.IsOpen);

    public override bool IsCreptUpOn => HeroesPace != null && !IsWatching;

    /// <summary>Whoever has to find her among rocks isn't led to her (IsGuess).</summary>
    public override SceneObject? Beckons => isHidden ? !hasLanded || CharacterManager.Steered is { } seeker && Between(seeker.Object.Position, place) > AtRock - 0.3f ? Guest.Object : null
        : !IsWatching && !IsRock && frightenedAt == 0 && !IsBehindHer ? Guest.Object : null;

    protected override float ForBlows => GuestHealth.BeforeStand;

    /// <summary>She can't look round as she dances: whoever stands right behind her when she goes back to her board has won.</summary>
    public override string? InDance => HeroesPace == null ? null : "BellCreepUp";

    public override void GoOnAfterDance()
    {
        if (HeroesPace == null || IsInCorner || CharacterManager.Steered is not { } hero)
            return;
        seen = hero.Object.Position;
        slidesUntil = 0;
        Begin(Phase.Writes);
        isAhead = true;
    }

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        GiveLesson();
        SayOnceSeen();
    }

    public override void Play()
    {
        ShowRim();
        if (reportAt > 0)
            return;

        if (frightenedAt > 0)
        {
            if (Mind.IsGettingUp)
                return;
            Fling(from, from + ahead * Falls, Leaps, OnHerBack, Math.Min(1, (Time.Seconds - frightenedAt) / LeapSeconds));
            if (Guest.IsOpen)
                Mind.Roll(ahead, OnHerBack + Reels * MathF.Sin(Since * ReelPace));
            if (Guest.IsOpen || Time.Seconds < frightenedAt + LeapSeconds)
                return;
            if (hasLain)
                GiveLesson();
            else
                LieThere();
            return;
        }

        if (IsRock)
        {
            PlayRock();
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Creep(hero);
        var here = hero.Object.Position;
        var strikes = StrikesAnew(hero);
        if (Time.Seconds < slidesUntil || IsInCorner)
        {
            hero.pm!.FastMove(BattleUtil.Flat(goesTo - here) * Math.Min(1, Time.Delta / Math.Max(slidesUntil - Time.Seconds, Time.Delta)), false);
            seen = hero.Object.Position;
            return;
        }

        if (hat != null)
            LeaveCorner();
        var pace = BattleUtil.Flat(here - seen).Length() / Time.Delta;
        seen = here;
        if (isThrown)
            return;
        if (pace > Still || strikes)
        {
            stirredAt = Time.Seconds;
        }
        else if (phase == Phase.Writes && Time.Seconds > stirredAt + Patience)
        {
            stirredAt = Time.Seconds;
            Surprise(hero);
        }

        var isSeen = phase == Phase.Looks && Time.Seconds > phaseEnds - Looks + Focuses;
        isPouncing = Strikes(hero) && (strikes ? !isSeen : isPouncing);
        if ((isPouncing || isAhead) && IsBehindHer)
            Frighten(hero);
        else if (isSeen && !isPouncing && (pace > Still || Strikes(hero)) && Time.Seconds < phaseEnds - Time.Delta)
            Catch(hero);
        else if (Time.Seconds >= phaseEnds && !IsBehindHer)
            Begin(phase == Phase.Looks ? Phase.Writes : phase + 1);
    }

    public override void End()
    {
        (Guest.StaysPut, Guest.Invincible, Guest.Invisible) = (false, false, false);
        if (isHidden)
            Guest.Object.Position = place;
        isHidden = false;
        ClearRocks();
        board.Alive()?.Destroy();
        hat.Alive()?.Destroy();
        friendsHat.Alive()?.Destroy();
        rim.Alive()?.Destroy();
        Mind.Move(Guest.Object.Position);
        base.End();
    }

    /// <summary>How near is near enough one sees, for as long as one may go there.</summary>
    private void ShowRim()
    {
        rim = rim.Alive() ?? Show(Signs.Thing, Guest.Object.Position, Behind * RimSize);
        rim.Active = !Guest.IsOpen && Beckons == Guest.Object && !isHidden && Tip == "TurnCreepUp";
        rim.Position = Guest.Object.Position with { Y = Middle.Y };
    }

    /// <summary>Everybody sits down, and she turns to her board; or there is no board any more, and nobody but a rock.</summary>
    private void GiveLesson()
    {
        frightenedAt = 0;
        Mind.Roll(Vector3.UnitZ, 0);
        friendsHat.Alive()?.Destroy();
        if (frights == Frights)
        {
            Flung.Begin(board!, board!.Position + ahead * OffFloor, BoardSize / 2); // friends look on from there
            BecomeRock();
            return;
        }

        board.Alive()?.Destroy();
        ahead = IntoPicture;
        var right = Maths.RightOf(ahead) * (frights == 0 ? 1 : -1);
        Mind.PutUp(Middle + ahead * ToBoard + right * BesideBoard);
        board = Show("lesson_board", Middle + ahead * Board - right * BoardAside, BoardSize);
        board.LookAt(board.Position - ahead);
        (looks, deaf, stirredAt) = (0, Chance.Range(0, 2), Time.Seconds); // no lesson is like the one before
        Send(0);
        if (frights > 0)
        {
            foreach (var (friend, place) in Seats(goesTo))
            {
                friend.pm!.Stop(true);
                HopTo(friend, place);
            }
        }

        Begin(Phase.Writes);
        if (frights > 0)
            Say("LessonTwo", WordsSeconds);
    }

    /// <summary>Out of her skin, and down on her back.</summary>
    private void Frighten(CharacterState hero)
    {
        (frightenedAt, from, hasLain) = (Time.Seconds, Guest.Object.Position, false);
        Gain(Frights + Blows - frights++);
        Guest.Object.LookAt(from - ahead);
        Mind.Hush();
        hero.pm!.Stop(true);
        hero.GetComponent<ModelRenderer>().Alive()?.Act("boo", isQuick: true);
        FightWords.Say(hero.Object, TI18N.GetLang("Boo"), Shrieks, isLoud: true);
        Mind.CallLater(() => Say(frights == 1 ? "SheShrieks" : "SheShrieksAgain", LeapSeconds + Lies), Shrieks);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(2);
        Bang.HoldFrame();
        Pose("frightened");
    }

    private void LieThere()
    {
        hasLain = true;
        Mind.Crash(2);
        ComeBack();
        LieOpen(Lies, WhileSheLies, "frightened");
    }

    private void Begin(Phase next)
    {
        (phase, isAhead) = (next, false);
        phaseEnds = Time.Seconds + next switch
        {
            Phase.Writes => Math.Max(Shortest, Writes - Math.Max(0, looks - 2 * Slips) * Sooner),
            Phase.Listens => Math.Min(LongestListens, Listens + Slips * Longer),
            _ => Looks,
        };
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing();
        switch (next)
        {
            case Phase.Writes:
                turnedAway = Time.Seconds + TurnsAway;
                foreach (var friend in Friends)
                    friend.GetComponent<ModelRenderer>().Alive()?.StopActing(Freezes);
                Guest.Object.LookAt(Guest.Object.Position + ahead);
                Pose("writes");
                break;
            case Phase.Listens:
                Say("SheHears" + Math.Min(++looks, 3), WordsSeconds);
                Pose("listens", isQuick: true);
                break;
            case Phase.Looks when frights > 0 && looks % 2 == deaf: // it was nothing; she goes on, and one has stood still in vain
                Mind.Speak(nothing[looks / 2 % nothing.Length], WordsSeconds);
                Begin(Phase.Writes);
                break;
            default:
                Guest.Object.LookAt(Guest.Object.Position - ahead);
                Pose("glares", isQuick: true);
                FightSounds.Tell("held", Guest);
                if (IsFriendsTurn)
                    CatchFriend(Friends.First());
                break;
        }
    }

    /// <summary>Friends creep along behind, one on each side.</summary>
    private IEnumerable<(CharacterState Friend, Vector3 Place)> Seats(Vector3 hero) =>
        Friends.Select((friend, n) => (friend, hero - ahead * BehindHero + Maths.RightOf(ahead) * (n % 2 == 0 ? BesideHero : -BesideHero)));

    /// <summary>They stop in mid-step as soon as she listens. When somebody stands in the corner they have seen nothing.</summary>
    private void Creep(CharacterState hero)
    {
        var isDeaf = IsFriendsTurn; // the first of them
        foreach (var (friend, seat) in Seats(hero.Object.Position))
        {
            Rest(friend, true);
            if (friend.GetComponent<BasePlayerAI>().Alive()?.aiSkillHandler is not { } legs || friend.GetComponent<ModelRenderer>() is not { } body)
                continue;
            var place = isDeaf ? seat + ahead * (BehindHero + WalksOn) : seat;
            var walks = phase == Phase.Writes || isDeaf && friendsHat == null;
            if (walks && !IsInCorner && !BattleUtil.ReachPos(friend.Object.Position, place, InPlace))
                legs.WalkTo(place);
            else
                legs.Stand(true);
            if (IsInCorner && !body.IsActing)
                body.Act("laugh");
            else if (!walks && !isDeaf && !body.IsActing)
                body.Act(Freezes, hold: LongestListens + CornerSeconds);
            isDeaf = false;
        }
    }

    private void CatchFriend(CharacterState friend)
    {
        Say("SheCatchesFriend", WordsSeconds);
        friend.pm!.Stop(true);
        HopTo(friend, Middle - ahead * ToSeat * CornersRow + Maths.RightOf(ahead) * Corner);
        friendsHat = PutHat(friend);
        FightSounds.Tell("bowled", friend);
    }

    private SceneObject PutHat(CharacterState hero)
    {
        var made = Show("homework", hero.Object.Position, HatSize);
        Stuck.On(hero, Bone.Head, made, new Vector3(0, HatHigh, 0));
        return made;
    }

    /// <summary>All their homework comes down on them, and then they stand in the corner with some of it on their head, where everybody sees it.</summary>
    private void Catch(CharacterState hero)
    {
        isThrown = true;
        hero.Haste = 1; // nobody tiptoes off that
        SlipMarked(hero, "homework", HatSize, _ =>
        {
            isThrown = false;
            if (IsOver || hero != CharacterManager.Steered)
                return;
            FightSounds.Tell("bowled", hero);
            Send(Corner);
            cornerUntil = phaseEnds = Time.Seconds + CornerSeconds;
            hat = PutHat(hero);
        }, reachesHim: true);
        Say(Slips == 1 ? "BackToYourSeat" : "BackAgain", WordsSeconds);
    }

    private void LeaveCorner()
    {
        hat.Alive()?.Destroy();
        hat = null;
        Begin(Phase.Writes);
        turnedAway = Time.Seconds; // she hasn't looked at anybody meanwhile
    }

    private void Send(float aside)
    {
        slidesUntil = Time.Seconds + SlideSeconds;
        goesTo = Middle - ahead * ToSeat * (aside > 0 ? CornersRow : 1) - Maths.RightOf(ahead) * aside;
        if (CharacterManager.Steered is not { } hero)
            return;
        Rolling.Dust(hero.Object.Position);
        if (aside > 0 || frights == 0)
            return;
        slidesUntil = 0; // one is seen to leap back to one's seat
        HopTo(hero, goesTo);
    }

    /// <summary>What one has learned here.</summary>
    private void Report()
    {
        if (Guest.isDie || Mind.IsAtHisStand)
            return; // her test has begun
        var marks = TI18N.GetLang("SchoolReport").Split('|');
        Mind.Speak(marks[Math.Min(Slips, marks.Length - 1)], ReportSeconds);
        FightSounds.Say("big-one");
    }
}
