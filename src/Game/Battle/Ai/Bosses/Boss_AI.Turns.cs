using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Some guests turn their fight round in its midst: for a while there is something else to do.
public partial class Boss_AI
{
    private const float GrowSeconds = 0.5f, Low = 0.3f;

    private const string Arrives = "Effect/Prefabs/Monster/Boss/";

    /// <summary>Whoever has missed his trick meets it again so soon, if his acts don't bring it back anyway.</summary>
    private const float OnceMore = 5;

    private BossTurn? turn;
    private BossTurnKind trick;
    private BossActNode? missed;
    private float gloatsUntil, missedAt;

    /// <summary>So much of his health his present trick has cost him already: that is part of what it is worth to outwit him.</summary>
    private float felt;

    /// <summary>When it last did, in the time of his tricks.</summary>
    internal float FeltAt { get; private set; } = float.MinValue;

    private bool hasTricked, isDrawnUp;

    /// <summary>What he has missed is his whole fight: it waits until somebody steers again.</summary>
    private bool waitsForHand;

    /// <summary>His size before anything has changed it.</summary>
    private Vector3 usual;

    /// <summary>Nobody can fight him now: there is something else to do.</summary>
    public bool IsAway => turn != null;

    /// <summary>He has only come, and his own trick is the first thing that he does: nobody has to think of anything else before it.</summary>
    internal bool BeginsWithTrick => HasOnlyCome && acts.FirstOrDefault(static act => IsMeant(act) && (act.turn != BossTurnKind.None || act.marks.Length > 0)) is { turn: not BossTurnKind.None };

    /// <summary>What he is about just now, for those who measure.</summary>
    public string Does => turn?.GetType().Name ?? (isResting ? "rest" : thisCs.mCurSkillStatus.ToString());

    /// <summary>That is what he is about, and he isn't calm yet.</summary>
    internal bool IsAbout(BossTurn what) => turn == what && thisCs.IsStanding();

    /// <summary>He stands on top of a heap, or flies.</summary>
    internal bool HasClimbed => turn is { IsUp: true };

    internal float RoomAbove => Math.Max(turn?.RoomAbove ?? 0, Wears);

    /// <summary>What he has on his head from now on stands so high above him, and is to be seen to his end.</summary>
    internal float Wears { get; set; }

    internal float RoomBeside => turn?.RoomBeside ?? 0;

    /// <summary>Things on his floor are to be seen.</summary>
    internal bool NeedsThePlace => turn is { NeedsThePlace: true };

    public bool Carries(SceneObject who) => turn?.Carries(who) == true;

    /// <summary>Where whoever plays is wanted meanwhile.</summary>
    public SceneObject? Beckons => turn?.Beckons;

    /// <summary>Nobody tells where that is.</summary>
    internal bool LetsGuess => turn is { IsGuess: true };

    /// <summary>So many times as fast as in a fight heroes go meanwhile, if it matters.</summary>
    internal float? HeroesPace => turn?.HeroesPace;

    /// <summary>Blows are for what he does meanwhile: whoever plays strikes where they stand, and doesn't run to him.</summary>
    internal bool TakesBlows => turn is { TakesBlows: true };

    /// <summary>Whether this is the moment for a blow, where only one is right.</summary>
    public bool? WantsBlow => turn?.WantsBlow;

    /// <summary>What one does meanwhile costs him health.</summary>
    internal bool IsFelt => turn is { IsFelt: true };

    /// <summary>What friends do meanwhile.</summary>
    internal string[]? Along => turn?.Along;

    /// <summary>Nobody must move now.</summary>
    public bool IsWatching => turn?.IsWatching == true;

    /// <summary>She hears every step: one goes on tiptoe.</summary>
    internal bool IsCreptUpOn => turn is TurnsHerBack { HeroesPace: not null, IsWatching: false };

    /// <summary>When whoever plays last did something about his trick, and whether it was right: their friends have an opinion.</summary>
    internal (float At, bool IsRight) Answer { get; private set; }

    /// <summary>What follows so soon after is the same slip.</summary>
    private const float OneSlip = 2;

    /// <summary>Who did both at once did it wrong.</summary>
    internal void Judge(bool isRight)
    {
        const float atOnce = 0.3f;
        if (!isRight && (Answer.IsRight || Time.Seconds > Answer.At + OneSlip))
            (SceneBaseManager.instance.Alive() as HeroTeamScene)?.NoteWrong();
        if (!isRight || Answer.IsRight || Time.Seconds > Answer.At + atOnce)
            Answer = (Time.Seconds, isRight);
    }

    /// <summary>He has ended what he was doing.</summary>
    private bool MayTurn => !IsWarning && thisCs.pm!.GetCurrentState() is not (>= SkillStatus.skill1 and <= SkillStatus.skill4);

    /// <summary>Whichever way he goes or looks, the player is to see his face: while nothing else matters, and as long as he is good for nothing.</summary>
    internal bool ShowsFace => turn is { ShowsFace: true } || isResting && !isFlat;

    /// <summary>Nobody is to see his face now.</summary>
    internal bool LooksAway => turn is { LooksAway: true };

    /// <summary>Something of the player's that rolls has met him.</summary>
    public void Meet() => turn?.Meet();

    internal void Speak(string words, float seconds) => Say(words, seconds);

    /// <summary>His own trick costs him this share of all health.</summary>
    /// <param name="number">How its number looks; none where one sees well enough what has become of him.</param>
    internal void Feel(float share, HUDType? number = HUDType.Crit)
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        Judge(true);
        Relax();
        var (before, isHidden) = (thisCs.hpPercent, thisCs.Invisible);
        (thisCs.Paced, thisCs.Invisible) = (1, false); // its number is to be seen
        thisCs.Hp((int)(share * thisCs.maxHp / thisCs.DamagePercent), number ?? HUDType.DamagePlayer, number != null, hero, false);
        thisCs.Invisible = isHidden;
        felt += before - thisCs.hpPercent;
        FeltAt = Time.Seconds - (HomeBell.Current?.Danced ?? 0);
    }

    /// <summary>His own game is his end, or he has what he wanted: nobody strikes him any more.</summary>
    internal void GoContent(CharacterState hero)
    {
        TimesOutwitted++;
        Lose(1, hero);
    }

    /// <summary>Goes on somewhere else.</summary>
    internal void Move(Vector3 place)
    {
        PutUp(place);
        thisCs.pm!.nav.Enabled = true;
    }

    /// <summary>Stands where nobody can walk to. He is seen to leap there.</summary>
    internal void PutUp(Vector3 place)
    {
        thisCs.pm!.nav.Enabled = false;
        var from = Object.Position;
        Object.Position = place;
        foreach (var skin in thisCs.GetSkins())
            skin.Alive()?.Hop(from);
        Rolling.Dust(place);
    }

    /// <summary>Comes out of the ground, with a bang.</summary>
    internal void Rise()
    {
        foreach (var skin in thisCs.GetSkins())
            skin.Alive()?.Stay();
        Swell(usual * Low, usual);
        EffectPool.Instance.Show(Arrives + thisCs.GetMobaName(), Object.Position, LookSeconds);
        ThirdCamera.Shake(ActShake);
    }

    /// <summary>While somebody steers no guest is smaller than this: it is his evening.</summary>
    private void DrawHimselfUp()
    {
        const float least = 1.45f, most = 1.4f;
        if (isDrawnUp || IsChasing || !StoryRules.IsFirstTwo || !CharacterManager.IsSteered)
            return;
        isDrawnUp = true;
        if (ThirdCamera.HeightOf(Object) is > 0 and < least and var tall)
            Swell(Object.LocalScale, usual *= Math.Min(least / tall, most));
    }

    private void TurnRound(BossActNode act)
    {
        turn = act.turn switch
        {
            BossTurnKind.FallsApart => new FallsApart(this, thisCs, act),
            BossTurnKind.Hides => !CharacterManager.IsSteered ? new Hides(this, thisCs, act) : TimesOutwitted > 0 ? new BecomesAHat(this, thisCs, act) : new HidesUnderAHat(this, thisCs, act),
            BossTurnKind.Listens => new Listens(this, thisCs, act),
            BossTurnKind.Climbs => CharacterManager.IsSteered ? new WantsHisWar(this, thisCs, act) : new Climbs(this, thisCs, act),
            BossTurnKind.CallsHours => new CallsHours(this, thisCs, act),
            BossTurnKind.Musters => new Musters(this, thisCs, act),
            BossTurnKind.WindsUp => new PilesUp(this, thisCs, act),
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
            BossTurnKind.Opens => new Opens(this, thisCs, act),
            BossTurnKind.HasToSneeze => new HasToSneeze(this, thisCs, act),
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
        (trick, felt) = (act.turn, 0);
        turn?.Begin();
    }

    /// <summary>He is so pleased with it that he does it again, for whoever hasn't found the answer.</summary>
    private void TryAgain()
    {
        if (missed is not { } act || Time.Seconds < missedAt + OnceMore || !MayTurn || waitsForHand && !CharacterManager.IsSteered)
            return;
        missed = null;
        if (CharacterManager.IsSteered)
            Begin(act);
    }

    private void PlayTurn()
    {
        if (turn is null)
            return;
        if (!turn.IsOver)
        {
            turn.Play();
            if (turn.GivesSkillsBack)
                FightTouch.OfferAgain();
            return;
        }

        var (last, isAnswered) = (turn, turn.IsAnswered);
        DeedLine.End(last, isAnswered);
        if (isAnswered && last.IsTrick && StoryRules.IsStory)
            SceneBaseManager.instance.Alive()?.Note(Feats.Trick); // it may be his end, too, and then nothing counts any more
        if (isOpened)
            EndRest();
        last.End();
        quietUntil = Time.Seconds + last.Calm;
        turn = null;
        Note(last, isAnswered);
        if (isAnswered && last.Then is { } next)
        {
            turn = next;
            next.Begin();
            return;
        }

        // It may have come before he was down to it: what follows doesn't wait for that.
        isNextDue |= missed is null && StoryRules.GuestsKeepTime && NextAct is { turn: BossTurnKind.None, marks.Length: > 0 };
    }

    /// <summary>Without an answer to his trick he may try it once more. Where he doesn't, the third star is lost, and one hears so.</summary>
    private void Note(BossTurn last, bool isAnswered)
    {
        var isTrick = last.IsTrick && StoryRules.IsStory;
        if (!isAnswered && (last.ComesAgain || isTrick && !hasTricked && !HasEncore))
            (missed, missedAt, waitsForHand) = (last.Act, Time.Seconds, last is WholeFight);
        else if (!isAnswered && !HasEncore && CharacterManager.IsSteered)
            (SceneBaseManager.instance.Alive() as HeroTeamScene)?.LoseTrick();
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

    /// <summary>From now on he is so many times as large as usual; calm again, he is as he was, unless he stays like that.</summary>
    internal void Grow(float times, bool stays = false)
    {
        Swell(Object.LocalScale, usual * times);
        if (!stays)
            thisCs.OnDead += Shrink;

        void Shrink(CharacterState calm)
        {
            calm.OnDead -= Shrink;
            Swell(usual, usual); // the cut to his last blow hides it, and measures him
        }
    }

    private void Swell(Vector3 from, Vector3 to)
    {
        var tween = Object.GetOrAddComponent<GrowTween>();
        (tween.From, tween.To, tween.Seconds, tween.FollowsGameTime) = (from, to, GrowSeconds, true);
        tween.ResetToStart();
        tween.PlayForward();
    }
}
