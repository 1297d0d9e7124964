using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Some guests turn their fight round in its midst: for a while there is something else to do.
public partial class Boss_AI
{
    /// <summary>What he is about while nobody can fight him; none in a fight.</summary>
    internal BossTurn? Turn { get; private set; }

    private BossTurnKind trick;
    private BossActNode? missed;
    private float gloatsUntil, triesAgainAt, turnEndedAt;

    /// <summary>He is pleased with himself, and does nothing else.</summary>
    internal bool IsGloating => Time.Seconds < gloatsUntil;

    /// <summary>It waits for whoever hasn't found its answer.</summary>
    internal bool HasMissed => missed != null;

    private bool hasTricked;

    /// <summary>What he has missed is his whole fight: it waits until somebody steers again.</summary>
    private bool waitsForHand;

    /// <summary>Nobody can fight him now: there is something else to do.</summary>
    public bool IsAway => Turn != null;

    /// <summary>He has only come, and his own trick is the first thing that he does: nobody has to think of anything else before it.</summary>
    internal bool BeginsWithTrick => HasOnlyCome && acts.FirstOrDefault(act => IsMeant(act) && (act.turn != BossTurnKind.None || act.marks.Length > 0)) is { turn: not BossTurnKind.None };

    /// <summary>What he is about just now, for those who measure.</summary>
    public string Does => Turn?.GetType().Name ?? (IsResting ? "rest" : thisCs.mCurSkillStatus.ToString());

    /// <summary>Whoever plays has just won what he is about: nothing more comes of it.</summary>
    public bool HasLostGame => Turn is { IsAnswered: true };

    /// <summary>That is what he is about, and he isn't calm yet.</summary>
    internal bool IsAbout(BossTurn what) => Turn == what && thisCs.IsStanding();

    internal float RoomAbove => Math.Max(Turn?.RoomAbove ?? 0, Wears);

    /// <summary>What he has on his head from now on stands so high above him, and is to be seen to his end.</summary>
    internal float Wears { get; set; }

    public bool Carries(SceneObject who) => Turn?.Carries(who) == true;

    /// <summary>Where whoever plays is wanted meanwhile.</summary>
    public SceneObject? Beckons => Turn?.Beckons;

    /// <summary>Whether this is the moment for a blow, where only one is right.</summary>
    public bool? WantsBlow => Turn?.WantsBlow;

    /// <summary>Nobody must move now.</summary>
    public bool IsWatching => Turn?.IsWatching == true;

    /// <summary>When whoever plays last did something about his trick, and whether it was right: their friends have an opinion.</summary>
    internal (float At, bool IsRight) Answer { get; private set; }

    /// <summary>Who did both at once did it wrong.</summary>
    internal void Judge(bool isRight)
    {
        const float atOnce = 0.3f;
        if (!isRight || Answer.IsRight || Time.Seconds > Answer.At + atOnce)
            Answer = (Time.Seconds, isRight);
    }

    /// <summary>He has ended what he was doing.</summary>
    private bool MayTurn => !IsWarning && thisCs.pm!.GetCurrentState() is not (>= SkillStatus.skill1 and <= SkillStatus.skill4);

    /// <summary>Whichever way he goes or looks, the player is to see his face: while nothing else matters, and as long as he is good for nothing.</summary>
    internal bool ShowsFace => Turn is { ShowsFace: true } || IsResting && !isFlat || HasStage;

    /// <summary>Something of the player's that rolls has met him.</summary>
    public void Meet() => Turn?.Meet();

    internal void Speak(string words, float seconds, bool atOnce = false)
    {
        if (!atOnce && BrokenFor is > 0 and var left)
            CallLater(() => Say(words, seconds), left);
        else
            Say(words, seconds);
    }

    private void TurnRound(BossActNode act)
    {
        Turn = act.turn switch
        {
            BossTurnKind.FallsApart => new FallsApart(this, thisCs, act),
            BossTurnKind.Hides => !CharacterManager.IsSteered ? new Hides(this, thisCs, act) : TimesOutwitted > 0 ? new BecomesAHat(this, thisCs, act)
                : StoryRules.IsSummit ? new HidesUnderACup(this, thisCs, act) : new HidesUnderAHat(this, thisCs, act),
            BossTurnKind.Listens => new Listens(this, thisCs, act),
            BossTurnKind.Climbs => CharacterManager.IsSteered ? new WantsHisWar(this, thisCs, act) : new Climbs(this, thisCs, act),
            BossTurnKind.CallsHours => new CallsHours(this, thisCs, act),
            BossTurnKind.Musters => new Musters(this, thisCs, act),
            BossTurnKind.WindsUp => new PilesUp(this, thisCs, act),
            BossTurnKind.TakesHisStand => Stand(act),
            BossTurnKind.TurnsHerBack => new TurnsHerBack(this, thisCs, act),
            BossTurnKind.DigsIn => new DigsIn(this, thisCs, act),
            BossTurnKind.RunsOutOfThread => new RunsOutOfThread(this, thisCs, act),
            BossTurnKind.LongsForWater => new LongsForWater(this, thisCs, act),
            BossTurnKind.Serves => new Serves(this, thisCs, act),
            BossTurnKind.Shelters => TimesOutwitted > 0 ? new FliesToTheSun(this, thisCs, act) : new Shelters(this, thisCs, act),
            BossTurnKind.Chases => TimesOutwitted > 0 ? new CarriedOff(this, thisCs, act) : new Chases(this, thisCs, act),
            BossTurnKind.Confiscates => new Confiscates(this, thisCs, act),
            BossTurnKind.Mops => TimesOutwitted > 0 ? new HearsTheHour(this, thisCs, act) : new Mops(this, thisCs, act),
            BossTurnKind.RunsDry => new RunsDry(this, thisCs, act),
            BossTurnKind.Floats => new Floats(this, thisCs, act),
            BossTurnKind.Toasts => new Toasts(this, thisCs, act),
            BossTurnKind.Opens => TimesOutwitted > 0 ? new LetsThemIn(this, thisCs, act) : new Opens(this, thisCs, act),
            BossTurnKind.HasToSneeze => TimesOutwitted > 1 ? new CannotSneeze(this, thisCs, act) : new HasToSneeze(this, thisCs, act),
            BossTurnKind.HoldsOn => new HoldsOn(this, thisCs, act),
            BossTurnKind.Bowls => new Bowls(this, thisCs, act),
            BossTurnKind.LooksAhead => new LooksAhead(this, thisCs, act),
            BossTurnKind.WantsTheLight => TimesOutwitted > 0 ? new SwallowsTheLight(this, thisCs, act) : new ChasesLight(this, thisCs, act),
            BossTurnKind.StrikesThirteen => new StrikesThirteen(this, thisCs, act),
            BossTurnKind.IsAlwaysRight => new IsAlwaysRight(this, thisCs, act),
            BossTurnKind.Snoozes => new Snoozes(this, thisCs, act),
            BossTurnKind.IsOverwound => new IsOverwound(this, thisCs, act),
            BossTurnKind.IsLate => new IsLate(this, thisCs, act),
            BossTurnKind.PlaysHideAndSeek => new PlaysHideAndSeek(this, thisCs, act),
            BossTurnKind.WantsAMinute => new WantsAMinute(this, thisCs, act),
            BossTurnKind.LosesTime => new LosesTime(this, thisCs, act),
            BossTurnKind.GoesByTheSun => new GoesByTheSun(this, thisCs, act),
            _ => null,
        };
        trick = act.turn;
        Health.BeginTrick();
        Turn?.Begin();
    }

    /// <summary>He is so pleased with it that he does it again, for whoever hasn't found the answer.</summary>
    private void TryAgain()
    {
        if (missed is not { } act || Time.Seconds < triesAgainAt || !MayTurn || waitsForHand && !CharacterManager.IsSteered || GathersFor(act))
            return;
        missed = null;
        if (CharacterManager.IsSteered)
            Begin(act);
    }

    private void PlayTurn()
    {
        if (Turn is null)
            return;
        if (!Turn.IsOver)
        {
            Turn.CallBack();
            Turn.Play();
            ShowSign(Turn.StrikesAt);
            if (Turn.GivesSkillsBack)
                FightTouch.OfferAgain();
            return;
        }

        var (last, isAnswered) = (Turn, Turn.IsAnswered);
        DeedLine.End(last, isAnswered);
        ShowSign(null);
        if (isAnswered && last.IsTrick && StoryRules.IsStory && !(last.IsWonAtLast && HasEncore))
            SceneBaseManager.instance.Alive()?.Note(Feats.Trick); // it may be his end, too, and then nothing counts any more
        if (IsOpened)
            EndRest();
        last.End();
        quietUntil = Time.Seconds + last.Calm;
        turnEndedAt = Time.Seconds;
        Turn = null;
        Note(last, isAnswered);
        if (isAnswered && last.Then is { } next)
        {
            Turn = next;
            next.Begin();
            return;
        }

        // It may have come before he was down to it: what follows doesn't wait for that.
        if (!isAnswered)
            EffectBossWarn.GiveTime(EffectBossWarn.Breath); // until now no blow did anything to him
        isNextDue |= missed is null && StoryRules.IsPlayed && NextAct is { turn: BossTurnKind.None, marks.Length: > 0 };
    }

    /// <summary>Without an answer to his trick he may try it once more.</summary>
    private void Note(BossTurn last, bool isAnswered)
    {
        var isTrick = last.IsTrick && StoryRules.IsStory;
        if (!isAnswered && (last.ComesAgain || isTrick && !hasTricked && !HasEncore))
            (missed, triesAgainAt, waitsForHand) = (last.Act, Time.Seconds + last.OnceMore, last is WholeFight);
        hasTricked |= isTrick;
    }

    /// <summary>He is pleased with himself, and does nothing else.</summary>
    internal void Gloat(float seconds)
    {
        gloatsUntil = Time.Seconds + seconds;
        GetComponent<ModelRenderer>().Alive()?.Act("victory");
    }

    /// <summary>So often the player has got his trick wrong, where it comes again and again.</summary>
    internal int Missed { get; set; }

    /// <summary>What a trick has left behind for the next one. It goes once he has none to come: so nothing stays if auto takes over between two.</summary>
    internal List<SceneObject> Left { get; } = [];

    internal void TidyUp()
    {
        Left.ForEach(static thing => thing.Alive()?.Destroy());
        Left.Clear();
    }
}
