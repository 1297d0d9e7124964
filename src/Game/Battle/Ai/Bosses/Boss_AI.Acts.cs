using Harbour.Engine;

namespace Harbour.Game;

// Guests fight in acts: rows of bossActs (content/balance/level/level_acts.py) say what comes with each, and at what share of their health it begins. Where the marks lie and what they do
// is in Boss_AI.Marks.cs.
public partial class Boss_AI
{
    /// <summary>Between his words and the first marks, and between two rows of marks. Whoever steers has a long breath then: that is when one strikes.</summary>
    private const float Breath = 1.2f, ShortWord = 0.7f, BetweenMarks = 0.6f, LongBreath = 4.5f;

    /// <summary>At the end of the first two chapters there is less and less time between two rows. Who steers pays more for each mark there, and in 1-5.</summary>
    private const float ShortBreath = 1.5f, Steep = 1.4f;

    /// <summary>One sees so much of a part before he gathers strength.</summary>
    private const float PartSeconds = 6;

    /// <summary>From one part to the next at least, and so long he is out of breath at least.</summary>
    private const float BetweenParts = 3, Gasps = 1.5f;

    /// <summary>Those whom he calls strike as others of this share of his level, and bear this share of what he does: some seconds of everybody's blows.</summary>
    private const float HelpersLevel = 0.4f, HelpersHealth = 0.025f;

    /// <summary>So long whoever steers waits at most for what is his own, however much of his health is left: from when he begins to fight, and from when a round begins.</summary>
    private const float OwnActAfter = 7, OwnActAfterRound = 15;

    private const float WordsSeconds = 3, LookSeconds = 2;
    private const int ActShake = 3, UnitSound = 4;

    /// <summary>Where no row says how he strikes until then, and nobody has struck him, he waits no longer than this.</summary>
    private const float WaitsForBlow = 3;

    private readonly List<(BossActNode Act, float Next)> rhythm = [];
    private Queue<BossActNode> acts = [];
    private float quietUntil, hurry, readyAt;

    /// <summary>His level says what he marks, and when.</summary>
    protected bool hasActs { get; private set; }

    protected void PrepareActs()
    {
        var level = BattleKind.Running.ActsOf;
        var rows = QvDataNodeTable<BossActNode>.GetSingleton().DataNodeList?.Values.Where(row => row is { wave: 0, who: null } && row.level == level) ?? [];
        acts = new(rows.OrderByDescending(static row => row.below));
        (hasActs, usual, MiddleOfFloor) = (acts.Count > 0, Object.LocalScale, Object.Position + Object.Forward * (GameLibrary.CheckSceneType(SceneType.ES) ? 0 : BehindMiddle));
        thisCs.OnDead += _ => Land();
        thisCs.OwnHealth = Health;
    }

    /// <summary>What is left of him, and what takes how much of it.</summary>
    public GuestHealth Health => field ??= new(this, thisCs);

    /// <summary>What he is at, and since when.</summary>
    internal BossActNode? Part { get; private set; }

    internal float PartSince { get; private set; }

    /// <summary>What he still has to show to whoever fights him.</summary>
    internal IEnumerable<BossActNode> ToCome => acts.Where(IsMeant);

    /// <summary>Between his words and the first marks.</summary>
    private static float AfterWords => StoryRules.GuestsAreAfterOne && CharacterManager.IsSteered ? ShortWord : Breath;

    private static bool IsSummit => StoryRules.IsSummit && CharacterManager.IsSteered;

    /// <summary>Whoever steers sees another fight in the first two chapters than auto does. What only a hand can answer is left out on auto everywhere.</summary>
    private bool IsMeant(BossActNode act) =>
        act.hands == BossActFor.Everybody ? CharacterManager.IsSteered || act.turn is not (BossTurnKind.Musters or BossTurnKind.WindsUp) : act.hands == BossActFor.Player == HasHisGame;

    /// <summary>Somebody steers, and there is room for his game.</summary>
    protected virtual bool HasHisGame => CharacterManager.IsSteered;

    /// <summary>What comes next for whoever fights him.</summary>
    internal BossActNode? NextAct
    {
        get
        {
            while (acts.TryPeek(out var next))
            {
                if (IsMeant(next))
                    return next;
                acts.Dequeue();
            }

            return null;
        }
    }

    private void PlayActs()
    {
        if (readyAt == 0)
        {
            readyAt = Time.Seconds;
            if (!Global.isFightGuide)
                DeedLine.Begin(new FightsRound(this));
        }

        if (AwaitsRound || IsDrawingBack || BeginsWithHisOwn || IsSummit && Part is { isRound: true })
            aiSkillHandler.Hold(BetweenMarks); // what he has announced comes next, and before his own trick he only strikes; on a summit what his acts mark is all there is to leave
        DrawHimselfUp();
        LookWhoIsInIt();
        SpareTheHeld();
        Health.KeepPace();
        PlayTurn();
        if (IsAway || IsResting && !IsThrough)
            return;
        if (Left.Count > 0 && !HasEncore && !thisCs.isDie)
            TidyUp();
        TryAgain();
        if (IsAway)
            return;
        // What he calls out belongs to what comes next, not to the blow that he is at.
        if (!IsSwinging && !IsDrawingBack && NextAct is { } next && Time.Seconds >= BeginsAt(next) && IsDue(next) && (next.turn == BossTurnKind.None || MayTurn && !IsChasing))
        {
            if (next.turn == BossTurnKind.TakesHisStand && IsSpeaking || GathersFor(next))
                return;
            Begin(acts.Dequeue());
        }

        if (HasStage || !MayMark || hasToStep && HasFloor || IsAway || IsDrawingBack || IsSwinging || AwaitsTurn() || !EffectBossWarn.MayAim)
            return;
        aiSkillHandler.Hurry(hurry * Time.Delta);
        for (var i = 0; i < rhythm.Count && Time.Seconds >= quietUntil; i++)
        {
            if (Time.Seconds < rhythm[i].Next || IsWarning)
                continue;
            var act = rhythm[i].Act;
            if (act.hands != BossActFor.Everybody && !IsMeant(act))
                continue;
            LayMarks(act);
            rhythm.RemoveAt(i);
            rhythm.Add((act, Time.Seconds + (IsSummit ? act.every * Maths.Lerp(0.5f, 1, thisCs.hpPercent) : act.every)));
        }
    }

    /// <summary>Nobody gets past the round with which he has just begun, however hard they have struck him before it; only whom blows can take nothing more from goes on at once.</summary>
    private bool AwaitsRound => Part is { isRound: true } && row != Part && CharacterManager.IsSteered && !Health.HasOnlyStandLeft;

    /// <summary>While somebody steers he needs no long breath before something new.</summary>
    private float BeginsAt(BossActNode next) => AwaitsRound ? PartSince + GuestHealth.LongestBreath : next.turn == BossTurnKind.WindsUp ? MathF.Max(marksEnd + Breath, PartSince + PartSeconds)
        : StoryRules.IsPlayed ? Math.Min(quietUntil, MathF.Max(marksEnd + Breath, PartSince + BetweenParts)) : quietUntil;

    /// <summary>Whoever has struck him so hard while he is out of breath that nothing more comes of it needn't wait for what he does next: no bar stands still under one's blows.
    /// What he begins with waits for no breath at all.</summary>
    private bool IsThrough => IsOutwitted
        ? Health.IsDownToIt && (Time.Seconds > restsSince + Enjoyed || Health.HasOnlyStandLeft)
        : BeginsWithTrick || StoryRules.GuestsAreAfterOne && Time.Seconds > restsSince + Gasps && NextAct is { } next && (isNextDue || IsDownTo(next));

    private bool IsDue(BossActNode next) => isNextDue || IsDownTo(next) || IsOwnActDue(next);

    private bool IsDownTo(BossActNode next) => BattleKind.Running.Ahead(thisCs) * 100 <= next.below;

    /// <summary>He calls for reinforcements (2-10) only against who has struck him so far: nobody gets there by waiting.</summary>
    private bool IsOwnActDue(BossActNode next) => StoryRules.IsFirstTwo && StoryRules.IsPlayed && !IsChasing && next.turn is not (BossTurnKind.None or BossTurnKind.WindsUp or BossTurnKind.Musters)
        && (Part is null ? Time.Seconds >= readyAt + WaitsForBlow : Part.turn == BossTurnKind.None ? Time.Seconds >= PartSince + (Part.isRound ? OwnActAfterRound : OwnActAfter)
            : next.turn == BossTurnKind.TakesHisStand && !HasMissed && Time.Seconds >= turnEndedAt + OwnActAfter);

    /// <summary>He has neither marked the ground nor tried anything: what he begins with is to be his own.</summary>
    private bool HasOnlyCome => rhythm.Count == 0 && trick == BossTurnKind.None;

    private bool BeginsWithHisOwn => StoryRules.IsPlayed && HasOnlyCome && NextAct is { turn: not (BossTurnKind.None or BossTurnKind.WindsUp) };

    /// <summary>Something else is about to come, or he begins with it: while somebody steers he only ends what he is at, and begins nothing more.</summary>
    private bool AwaitsTurn()
    {
        if (!CharacterManager.IsSteered || AwaitsRound || NextAct is not { turn: not (BossTurnKind.None or BossTurnKind.WindsUp) } next || !HasOnlyCome && !IsDue(next))
            return false;
        if (!IsMarking)
            Relax(); // nothing comes from which one would have to step aside first
        aiSkillHandler.Hold(BetweenMarks);
        return true;
    }

    /// <summary>He says so, the ground shakes, and something is different from now on.</summary>
    private void Begin(BossActNode act)
    {
        if (act.warned > 0)
            thisCs.Force = (act.plain, act.warned);
        if (act.takes > 0)
            (takes, thisCs.Toll) = act.isFair ? (0f, act.takes) : (act.takes, 0f);
        hurry += act.hurry;
        if (CharacterManager.IsSteered)
            SceneBaseManager.instance.Alive()?.HasFacedGuest = true;
        if (act.turn != BossTurnKind.None || act.marks.Length > 0)
            EndRest(); // something new comes, at once: that is worth a look
        (hasToStep, isNextDue) = (false, false);
        (Part, PartSince) = (act, Time.Seconds);
        Health.BeginPart(act);
        if (act.grows > 0)
            Grow(act.grows);
        if (act.turn != BossTurnKind.None)
            TurnRound(act);
        else
            GoOn(act);
        if (act.isRound && CharacterManager.IsSteered)
            DeedLine.Begin(new FightsRound(this));
        if (act.says.Length == 0)
            return;
        quietUntil = Time.Seconds + AfterWords;
        aiSkillHandler.Hold(AfterWords);
        FallSilent(); // what he still wanted to say as he came would come after it
        Say(act.says, WordsSeconds);
        EffectPool.Instance.Show(Arrives + thisCs.GetMobaName(), Object.Position, LookSeconds);
        ThirdCamera.Shake(ActShake);
        FightSounds.Say("big-one");
    }

    /// <summary>From now on he marks the ground like this, too, and others come to help.</summary>
    private void GoOn(BossActNode act)
    {
        foreach (var group in act.brings)
            Summon(group[0], group[1], MathF.Max(1, thisCs.CharData!.lvl * HelpersLevel), HelpersHealth);
        if (act.marks.Length == 0)
            return;
        rhythm.Insert(0, (act, Time.Seconds + AfterWords));
        if (StoryRules.ActsAreLessons && !act.isRound)
            Brace();
    }

    /// <summary>Nobody stands before a guest and wonders what they are there for, also before his first game, and between two of them.</summary>
    private sealed class FightsRound(Boss_AI mind) : IDeed
    {
        /// <summary>Some begin with their game.</summary>
        private const float Waits = 0.3f;

        private readonly string words = TI18N.GetLang("TurnKeepDodging");

        private readonly BossActNode? round = mind.Part;

        public string? Asks => Time.Seconds > mind.readyAt + Waits && SceneBaseManager.instance.Alive()?.HasGuestCome == true && !mind.IsResting && !mind.thisCs.IsOpen ? words : null;

        public float DoneAt => CharacterManager.Steered?.MetAt ?? 0;

        public bool HasPassed => mind.Alive() == null || mind.thisCs.isDie || mind.Turn != null || !CharacterManager.IsSteered || mind.Part != round && (round ?? mind.Part) is { isRound: true };
    }
}
