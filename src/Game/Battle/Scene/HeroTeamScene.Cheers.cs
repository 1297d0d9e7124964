using Harbour.Engine;

namespace Harbour.Game;

// What a clever stroke of the player sets off: everybody strikes harder for a while. Auto gets nothing for it.
public abstract partial class HeroTeamScene
{
    private float cheeredUntil;

    /// <summary>The team strikes harder after a great skill at a tender spot.</summary>
    protected virtual bool IsCheeredOn => true;

    /// <summary>
    /// So many foes whom one great skill meets within so many seconds are a crowd: that cheers, too, in the whole story. In its first two chapters
    /// two are enough, whatever the skill.
    /// </summary>
    private const int Crowd = 3, EarlyCrowd = 2;
    private const float AtOnce = 1.5f;

    /// <summary>What a skill's stroke leaves of a shield on auto.</summary>
    private const float Loosened = 0.75f;

    /// <summary>Patches others up, so far around it.</summary>
    private const string Healer = "gw_047";
    private const float HealerReach = 8;

    /// <summary>Wears all the coats that it has found, and buttons them up.</summary>
    private const string CoatStand = "gw_005";

    /// <summary>How long one whose coat was opened minds it.</summary>
    private const float MindsIt = 2;
    private int coatsOpened;

    private readonly HashSet<CharacterState> crowd = [];
    private int crowdSite;
    private float crowdSince;

    /// <summary>The row with the wind that they then have behind them.</summary>
    internal const long Rush = 306000026;

    /// <summary>Whoever has gone past the others to calm their healer finds them at a loss.</summary>
    private void LeaveUnhealed(CharacterState healer)
    {
        foreach (var other in enemy.Where(other => other != null && other != healer && !other.isDie && BattleUtil.ReachPos(other.Object.Position, healer.Object.Position, HealerReach)))
            Rolling.Startle(other);
    }

    /// <summary>
    /// In the first two chapters a skill in the player's hand opens whatever a foe has buttoned up, as the level's page says: plain blows have to wear it down.
    /// On auto each stroke of a skill loosens it. Whoever stands there with an open coat is at a loss for a moment.
    /// </summary>
    private void OpenShield(CharacterState foe, CharacterState attacker)
    {
        if (!StoryRules.IsEarly || foe.LastBlow is not { site: > 0 })
            return;
        if (foe.MagicShields > 0 && !CharacterManager.IsSteered)
            foe.MagicShields *= Loosened;
        if (CharacterManager.Steered is not { } hero || hero != attacker || foe.MagicShields <= 0)
            return;
        if (foe.GetMobaName() == CoatStand)
            OpenCoat(foe);
        else
            Unbutton(foe);
    }

    /// <summary>A coat stand's coat is open, and it is at a loss.</summary>
    internal void OpenCoat(CharacterState stand)
    {
        Unbutton(stand);
        Rolling.Startle(stand);
        FightWords.Say(stand.Object, TI18N.GetLang($"CoatOpened{coatsOpened++ % 2 + 1}"), MindsIt);
    }

    /// <summary>Nothing is left of their shield.</summary>
    internal static void Unbutton(CharacterState foe)
    {
        foe.OnShieldOff?.Invoke(foe);
        foe.MagicShields = 0;
        FightSounds.Tell("shield-breaks", foe);
    }

    private void LookForChance(CharacterState foe, CharacterState? attacker)
    {
        var isBoss = BattleUtil.IsBoss(foe.CharData);
        var isNew = Time.Seconds >= cheeredUntil;
        if (isBoss ? !IsCheeredOn || !Cheer.IsEarned(foe, attacker) : !StoryRules.IsStory || !Cheer.IsSkill(foe, attacker, StoryRules.IsEarly ? 1 : Cheer.FirstGreatSkill) || !IsInCrowd(foe) && !(isNew && HasTeamwork && foe.IsTender))
            return;
        var friends = mCurHero.Where(static friend => !friend.isDie).ToArray();
        cheeredUntil = Cheer.Give(attacker!, friends);
        if (isBoss || crowd.Count > 1)
            Note(isBoss ? Feats.Spot : Feats.Crowd);
        if (isNew && HasTeamwork)
            FallIn(foe);
        if (isBoss)
        {
            FirstTimes.Learn("OffGuardSkills");
            return;
        }

        Deeds.OnCrowd(attacker!);
        RushOn(attacker!);
    }

    /// <summary>In the first two chapters whoever has done something clever runs on with the wind behind them, and friends keep up.</summary>
    protected void RushOn(CharacterState hero)
    {
        if (!StoryRules.IsEarly)
            return;
        FightSounds.Tell("rush", hero);
        foreach (var friend in mCurHero.Where(static friend => !friend.isDie))
            friend.AddStatesOf(Rush, hero);
    }

    /// <summary>The same skill has just met others, too.</summary>
    private bool IsInCrowd(CharacterState foe)
    {
        if (foe.LastBlow!.site != crowdSite || Time.Seconds > crowdSince + AtOnce)
        {
            (crowdSite, crowdSince) = (foe.LastBlow.site, Time.Seconds);
            crowd.Clear();
        }

        return crowd.Add(foe) && crowd.Count == (StoryRules.IsEarly ? EarlyCrowd : Crowd);
    }

    /// <summary>Who takes over has heard the cheers, too.</summary>
    private void CheerOn(CharacterState next)
    {
        if (cheeredUntil > Time.Seconds)
            Cheer.Give(next, [next], cheeredUntil - Time.Seconds);
    }
}
