using Harbour.Engine;

namespace Harbour.Game;

// Third stars ask for something that only a player's hand does. One sees how it goes, and it pays at once.
public abstract partial class HeroTeamScene
{
    /// <summary>A tender spot lasts so long: whoever strikes it twice has used it once.</summary>
    private const float SpotSeconds = 3;

    /// <summary>Marks that come down together are one blow.</summary>
    private const float OneBlow = 0.3f;

    /// <summary>The picture has to come first, and it takes so long to read what one should take care of: what meets the hero before that costs no star.</summary>
    private const float UntilShown = 1, UntilRead = 3, StarSeconds = 3.5f, WonSeconds = 2.4f;

    /// <summary>So often one reads why all skills are ready.</summary>
    private const int TellsWhy = 6;

    private const string StarBurst = "Effect/Prefabs/Team/together";
    private const float BurstSeconds = 1;

    /// <summary>What was right may have been his end: one sees that first. With less than this share of his health he falls at the next blow.</summary>
    private const float UntilTold = 0.4f, WorthASkill = 0.1f;

    private const string Missed = "[bbbbbb]";

    private readonly Dictionary<Feats, int> feats = [];
    private bool hasFallen;

    /// <summary>What follows so soon after is the same hit.</summary>
    private const float OneHit = 2;

    private int hits;
    private float hitAt = float.MinValue;

    public override int Hits => hits;

    private float spotAt = float.MinValue, markedAt = float.MinValue, toldAt = float.MaxValue;

    protected override (int Done, int Wanted) Feat => StarOf(StarKind.Feat) is >= 0 and var star && ConditionOf(star) is [_, var feat, var count, ..]
        ? (Math.Min(feats.GetValueOrDefault((Feats)feat), (int)count), (int)count) : (0, 0);

    internal override bool WantsSpot => Wants(Feats.Spot);

    /// <summary>How one outwits the guest: the corner says so where his game has no other words.</summary>
    internal string? TrickWords => Asked == Feats.Trick ? sceneNode?.star_describe[StarOf(StarKind.Feat)] : null;

    private bool Wants(Feats feat) => Asked == feat && !Condition10();

    /// <summary>What the star asks for.</summary>
    private Feats Asked => StarOf(StarKind.Feat) is >= 0 and var star ? (Feats)ConditionOf(star)[1] : 0;

    /// <summary>How often something may go wrong; nothing where the star asks for something else.</summary>
    private (int Star, int Allowed)? Slips => StarOf(StarKind.Slips) is >= 0 and var star ? (star, (int)ConditionOf(star)[1]) : null;

    /// <summary>Before a guest with a game of his own the star asks for one thing, as <see cref="Asks"/> says: that he hits one once at most. Auto isn't hit: who has used it must have outwitted him themselves.</summary>
    public override bool Condition10() => Feat is { Wanted: > 0 } feat && (feat.Done >= feat.Wanted || Asked == Feats.Trick && HasFacedGuest && !IsHandedOver) && !IsStarLost;

    public bool IsStarLost => Asked == Feats.Trick && hits > 1;

    /// <summary>What the player has done that only a hand does, and what has gone wrong.</summary>
    public string Told => string.Join(", ", feats.OrderBy(static feat => feat.Key).Select(static feat => $"{feat.Key} {feat.Value}").Append($"slips {playerbeAtt11 + hits}"));

    public override void InitScene()
    {
        base.InitScene();
        if (StoryRules.IsStory && Asked != Feats.Trick) // that is said when it can be done
            CallLater(AwaitStar, UntilShown);
    }

    /// <summary>The player has done something clever.</summary>
    internal override void Note(Feats feat)
    {
        if (isFinish || !CharacterManager.IsSteered || feat == Feats.Spot && Time.Seconds < spotAt + SpotSeconds || feat == Feats.Trick && IsStarLost)
            return;
        if (feat == Feats.Spot)
            spotAt = Time.Seconds;
        var before = Feat;
        feats[feat] = feats.GetValueOrDefault(feat) + 1;
        if (feat != Asked || Feat == before)
            return;
        if (Feat.Done >= Feat.Wanted)
            Celebrate();
        else
            TellStar();
    }

    /// <summary>The great blows of whoever waits at the end are counted, as far as they meet the player's own hero.</summary>
    protected virtual void OnStruck(CharacterState hero, CharacterState attacker)
    {
        if (isFinish || !StoryRules.IsStory || hero != CharacterManager.playerCS || hero.LastBlow is not { alertedType: not 0 } || !BattleUtil.IsBoss(attacker.CharData) || Time.Seconds < markedAt + OneBlow || IsUnread)
            return;
        markedAt = Time.Seconds;
        NoteSlip();
    }

    private bool IsUnread => CharacterManager.IsSteered && Time.Seconds < toldAt + UntilRead;

    /// <summary>Something has gone wrong that a star may not forgive.</summary>
    protected internal void NoteSlip()
    {
        playerbeAtt11++;
        if (playerbeAtt11 == Slips?.Allowed + 1) // what is lost is told once
            TellLoss("StarMarksLost");
    }

    /// <summary>What is only about the guest at the end is told once they are there.</summary>
    private void AwaitStar()
    {
        if ((Slips is not null || Asked == Feats.Spot) && sceneType is SceneType.KM or SceneType.ES && !enemy.Exists(static foe => foe != null && BattleUtil.IsBoss(foe.CharData)))
        {
            CallLater(AwaitStar, UntilShown);
            return;
        }

        toldAt = Time.Seconds;
        TellStar();
    }

    /// <summary>What the third star asks for, and how far the player is.</summary>
    private void TellStar()
    {
        if (Slips is var (star, _))
            FightWords.Goal(sceneNode!.star_describe[star], StarSeconds, "star");
        else if (Feat is { Wanted: > 0 } feat)
            FightWords.Goal(sceneNode!.star_describe[StarOf(StarKind.Feat)] + (feat.Wanted > 1 ? $" {feat.Done}/{feat.Wanted}" : ""), StarSeconds, "star");
    }

    /// <summary>One has something of it at once: all skills are ready again. Where nothing can cost the star any more one hears that it is won.</summary>
    private void Celebrate()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        FightSounds.Say("star-lands");
        EffectPool.Instance.Show(StarBurst, hero.Object.Position, BurstSeconds);
        FightTouch._instance.Alive()?.ReadySkills();
        if (Asked != Feats.Trick)
            CallLater(TellPrize, UntilTold);
        else if (FirstTimes.IsNew("OutwittedSkills", TellsWhy))
            CallLater(() => HUDAndHPBarManager.PraiseStep(hero, TI18N.GetLang("OutwittedSkills")), UntilTold);
    }

    /// <summary>Skills are a prize only for who has still somebody to use them on.</summary>
    private void TellPrize()
    {
        if (!isFinish && Condition10() && bossCs.Alive() is not { hpPercent: < WorthASkill })
            StarNews.Tell(TI18N.GetLang("StarIsYours"), WonSeconds, isLost: false, isWon: true);
    }

    /// <summary>The guest has hit whoever steers, in his own game or on any other red ground. The first time is how one learns what that does; the second one costs the star, also if one has outwitted him by then.</summary>
    private void NoteHit(Boss_AI guest)
    {
        if (Bell.IsHeard)
            return; // nobody can be hurt then
        guest.Judge(false);
        if (isFinish || IsOnlyOnTheWay || Asked != Feats.Trick || Time.Seconds < hitAt + OneHit)
            return;
        (hitAt, hits) = (Time.Seconds, hits + 1);
        if (hits == 1)
            StarNews.Tell(TI18N.GetLang("StarFirstHit"), StarSeconds, isLost: false);
        else if (hits == 2) // of all others the last page tells
            TellLoss("StarHitsLost");
    }

    /// <summary>What whoever steers has to learn about it is the same each time: all of a guest's own game, or of what a crowd is up to; else each blow.</summary>
    internal static string TrickOf(Boss_AI? guest, SkillNode? blow) =>
        guest.Alive() is not { } mind ? SceneBaseManager.instance.Alive()?.Sight?.GetType().Name ?? ""
        : mind.Turn is { } turn ? turn.GetType().Name
        : $"{blow?.skill_id}";

    /// <summary>Nobody fights him yet: whom he meets on the way to where he will wait hasn't heard of the star.</summary>
    protected virtual bool IsOnlyOnTheWay => false;

    /// <summary>What a star of a level asks for, in the same words wherever one reads of it; before a guest with a game of his own that is to be hit by him once at most. How to outwit him the corner says in the fight.</summary>
    internal static string Asks(SceneNode level, int star) =>
        star == 2 && level.star_parameter3 is [(double)StarKind.Feat, (double)Feats.Trick, ..]
            ? TI18N.GetLang("StarOneHit")
            : level.star_describe.ElementAtOrDefault(star) ?? "";

    /// <summary>One of the player's heroes went down: where that costs a star, it is told once.</summary>
    protected void NoteFall()
    {
        if (hasFallen || isFinish || StarOf(StarKind.NobodyDown) < 0)
            return;
        hasFallen = true;
        TellLoss("StarDownLost");
    }

    /// <summary>The player's hero was down for a moment.</summary>
    internal void NoteTumble()
    {
        playerDeadNum++;
        NoteFall();
    }

    private static void TellLoss(string text) => StarNews.Tell(Missed + TI18N.GetLang(text), StarSeconds, isLost: true);
}
