using Harbour.Engine;

namespace Harbour.Game;

// Third stars ask for something that only a player's hand does. One sees how it goes, and it pays at once.
public abstract partial class HeroTeamScene
{
    /// <summary>Kinds of stars, as rows number them.</summary>
    private const int NobodyDown = 3, ByFeat = 10, BySlips = 11;

    /// <summary>A tender spot lasts so long: whoever strikes it twice has used it once.</summary>
    private const float SpotSeconds = 3;

    /// <summary>Marks that come down together are one blow.</summary>
    private const float OneBlow = 0.3f;

    /// <summary>The picture has to come first.</summary>
    private const float UntilShown = 1, TrickLook = 0.2f;

    /// <summary>Nobody has read yet what they should take care of: what meets them so soon costs no star.</summary>
    private const float UntilRead = 3;

    private const string StarBurst = "Effect/Prefabs/Team/together";
    private const float BurstSeconds = 1;

    private const string Missed = "[bbbbbb]";

    private readonly Dictionary<Feats, int> feats = [];

    /// <summary>The star is still to be won by what has met the guest too seldom, or missed them: one is led there again.</summary>
    private protected bool triesAgain;

    private bool hasFallen, isAtTrick, isStarTold, isStarLost;
    private float spotAt = float.MinValue, markedAt = float.MinValue, toldAt = float.MaxValue;

    protected override (int Done, int Wanted) Feat => StarOf(ByFeat) is >= 0 and var star && ConditionOf(star) is [_, var feat, var count, ..]
        ? (Math.Min(feats.GetValueOrDefault((Feats)feat), (int)count), (int)count) : (0, 0);

    internal override bool WantsSpot => Wants(Feats.Spot);

    /// <summary>The star is still to be won by that.</summary>
    private protected bool Wants(Feats feat) => Asked == feat && !Condition10();

    /// <summary>The star wants something to roll to the guest: nobody spends it before there is somebody to meet.</summary>
    internal bool AwaitsVisit => Wants(Feats.Visit);

    /// <summary>What the star asks for.</summary>
    private Feats Asked => StarOf(ByFeat) is >= 0 and var star ? (Feats)ConditionOf(star)[1] : 0;

    private bool IsAboutTrick => Asked is Feats.Hat or Feats.ShotDown;

    /// <summary>How often something may go wrong, and whether with what the player guards or with the hero; nothing where the star asks for something else.</summary>
    private (int Star, int Allowed, bool AreGuarded)? Slips => StarOf(BySlips) is >= 0 and var star ? (star, (int)ConditionOf(star)[1], ConditionOf(star).Count > 2) : null;

    /// <summary>The picture of what the player guards, where the star is about that.</summary>
    internal string? GuardedIcon => Slips is { AreGuarded: true } ? sceneNode?.star_icon : null;

    public override bool Condition10() => Feat is { Wanted: > 0 } feat && feat.Done >= feat.Wanted;

    /// <summary>What the player has done that only a hand does, and what has gone wrong.</summary>
    public string Told => string.Join(", ", feats.OrderBy(static feat => feat.Key).Select(static feat => $"{feat.Key} {feat.Value}").Append($"slips {playerbeAtt11}"));

    public override void InitScene()
    {
        base.InitScene();
        if (!StoryRules.IsStory)
            return;
        CallLater(AwaitStar, UntilShown);
        if (IsAboutTrick)
            CallEvery(LookForTrick, UntilShown, TrickLook);
    }

    /// <summary>The player has done something clever. What is done to many at once counts as often as it went best.</summary>
    internal override void Note(Feats feat, int count = 1)
    {
        if (isFinish || !CharacterManager.IsSteered || feat == Feats.Spot && Time.Seconds < spotAt + SpotSeconds)
            return;
        if (feat == Feats.Spot)
            spotAt = Time.Seconds;
        var before = Feat;
        var last = feats.GetValueOrDefault(feat);
        feats[feat] = feat is Feats.Feast or Feats.Bowled ? Math.Max(last, count) : last + count;
        if (feat != Asked || Feat == before)
            return;
        ShowStar();
        triesAgain |= feat == Feats.Visit;
        if (Condition10())
            Celebrate();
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
    /// <param name="isGuarded">It has met what the player guards: that counts for other stars than what meets the hero.</param>
    protected internal void NoteSlip(bool isGuarded = false)
    {
        if (isGuarded != Slips is { AreGuarded: true })
            return;
        playerbeAtt11++;
        if (playerbeAtt11 <= Slips?.Allowed + 1) // what is lost is told once
            ShowStar();
    }

    /// <summary>Something that rolls has gone past the guest. Where the star wants them to meet, one may try again.</summary>
    internal void NotePast()
    {
        if (!CharacterManager.IsSteered || !Wants(Feats.Visit) || GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false, Invisible: false })
            return;
        triesAgain = true;
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("PastGuest"), () => Wants(Feats.Visit));
    }

    /// <summary>What is only about the guest at the end is told once they are there, and what is about a thing of the place beside it; what is about a trick of theirs each time that it begins.</summary>
    private void AwaitStar()
    {
        if (Asked == Feats.Robber || IsAboutTrick)
            return; // told when it happens
        if ((Slips is not null || Asked is Feats.Spot or Feats.Visit) && sceneType is SceneType.KM or SceneType.ES && !enemy.Exists(static foe => foe != null && BattleUtil.IsBoss(foe.CharData))
            || Asked == Feats.Feast && CharacterManager.playerCS.Alive() is { } hero && ThingFor(hero.Object.Position) == null)
            CallLater(AwaitStar, UntilShown);
        else if (Asked is Feats.Feast or Feats.Bowled && !HasThingNear)
            CallLater(AwaitStar, UntilShown);
        else
            BeginStar();
    }

    /// <summary>There is something to do for the star now.</summary>
    internal void BeginStar()
    {
        (isStarTold, toldAt) = (true, MathF.Min(toldAt, Time.Seconds));
        ShowStar();
    }

    private void LookForTrick()
    {
        var (was, guest) = (isAtTrick, GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>());
        isAtTrick = guest.Alive() is { IsAway: true };
        if (isAtTrick == was || isStarLost || Condition10())
            return;
        if (!isAtTrick)
        {
            isStarLost = guest.Alive() is { HasErred: true };
            if (guest.Alive() is { HasEncore: true, HasErred: false })
                return; // it may still be won
            Show(Missed + TI18N.GetLang("StarMarksLost"), $"{Feat.Done}/{Feat.Wanted}", isTheirs: false);
        }
        else
        {
            SceneUIManager.instance.Alive()?.TellCountAgain();
            BeginStar();
        }
    }

    /// <summary>The player sees the thing of the place with which the star is won.</summary>
    private protected virtual bool HasThingNear => true;

    /// <summary>What the third star asks for, and how the player is doing, where that is counted. The star shines while it is theirs.</summary>
    private void ShowStar()
    {
        if (!isStarTold)
            return;
        if (Slips is var (star, allowed, _))
        {
            // A heart for each slip, and the last one costs the star.
            var isTheirs = playerbeAtt11 <= allowed;
            Show(isTheirs ? sceneNode!.star_describe[star] : Missed + TI18N.GetLang("StarMarksLost"), "", isTheirs, (allowed + 1 - playerbeAtt11, allowed + 1));
        }
        else if (Feat is { Wanted: > 0 } feat)
        {
            Show(sceneNode!.star_describe[StarOf(ByFeat)], $"{feat.Done}/{feat.Wanted}", feat.Done >= feat.Wanted);
        }
    }

    /// <summary>One sees at once that the star is won, and has something of it: all skills are ready again.</summary>
    private void Celebrate()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        FightSounds.Say("star-lands");
        EffectPool.Instance.Show(StarBurst, hero.Object.Position, BurstSeconds);
        for (var site = 1; site <= FightTouch.Skills; site++)
            FightTouch._instance.Alive()?.GetSkillBtn(site).Alive()?.ResetCD(0);
        SceneUIManager.instance.Alive()?.gamePrompt.Alive()?.ShowStar();
    }

    /// <summary>One of the player's heroes went down: where that costs a star, it is told once.</summary>
    protected void NoteFall()
    {
        if (hasFallen || isFinish || StarOf(NobodyDown) < 0)
            return;
        hasFallen = true;
        Show(Missed + TI18N.GetLang("StarDownLost"), "", isTheirs: false);
    }

    private void Show(string words, string count, bool isTheirs, (int Left, int All) hearts = default) =>
        SceneUIManager.instance.Alive()?.ShowCount(words, count, isTheirs ? "star" : "star-empty", sceneNode?.star_icon, hearts);
}
