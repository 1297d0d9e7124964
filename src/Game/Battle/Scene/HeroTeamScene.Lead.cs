using Harbour.Engine;

namespace Harbour.Game;

// In the story friends follow a lead: what their player does decides how much they do.
public abstract partial class HeroTeamScene
{
    /// <summary>What friends' blows count, on auto and beside a player who steers. In the ordinary levels of the first two chapters they only help, and the first hero wins.</summary>
    private static readonly (float Auto, float Steered) InFirst = (0.5f, 0.75f), InSecond = (0.75f, 1.12f), Later = (1, 1.45f);

    private const int BeforeStory = 100;

    /// <summary>The skills with which a player uses a boss's tender spot, and the row that says what it gives the team.</summary>
    private const int FirstGreatSkill = 3, Cheers = 306000004;

    /// <summary>So many foes whom one great skill meets within so many seconds are a crowd, from this level on.</summary>
    private const int Crowd = 3, FirstWithCrowds = 300;
    private const float AtOnce = 1.5f;

    private readonly HashSet<CharacterState> crowd = [];
    private int crowdSite;
    private float crowdSince;

    protected override bool IsInFight => breakoffAttack > 0;

    protected override void OnLead() => ShareForce(!CharacterManager.IsSteered);

    public override void AddCs(CharacterState cs)
    {
        base.AddCs(cs);
        if (GameLibrary.dungeonId < AfterStory && cs.groupIndex != CharacterManager.playerGroupIndex)
            cs.OnDamageBy += LookForChance;
    }

    private void ShareForce(bool isAuto)
    {
        var help = HelpIn(GameLibrary.dungeonId, isAuto);
        foreach (var hero in mCurHero)
            hero.Force = hero == Steered ? (OwnForce, OwnForce) : (help, help);
    }

    private float HelpIn(int level, bool isAuto)
    {
        if (level is <= BeforeStory or >= AfterStory)
            return 1;
        if (level >= FirstToLead && !isLed)
            return Company;
        var help = level % 2 == 0 ? Later : level switch { < 200 => InFirst, < 300 => InSecond, _ => Later };
        return isAuto ? help.Auto : help.Steered;
    }

    /// <summary>A great skill that the player has kept for a boss's tender spot, or for a crowd, cheers everybody on.</summary>
    private void LookForChance(CharacterState foe, CharacterState? attacker)
    {
        if (foe.LastBlow is not { site: >= FirstGreatSkill } blow || attacker.Alive() is not { } hero || hero != Steered || !CharacterManager.IsSteered)
            return;
        if (BattleUtil.IsBoss(foe.CharData) ? foe.DamagePercent > 1 : GameLibrary.dungeonId > FirstWithCrowds && IsInCrowd(foe, blow))
            CheerOn(hero);
    }

    /// <summary>The same skill has just met others, too.</summary>
    private bool IsInCrowd(CharacterState foe, SkillNode blow)
    {
        if (blow.site != crowdSite || Time.Seconds > crowdSince + AtOnce)
        {
            (crowdSite, crowdSince) = (blow.site, Time.Seconds);
            crowd.Clear();
        }

        return crowd.Add(foe) && crowd.Count == Crowd;
    }

    private void CheerOn(CharacterState hero)
    {
        if (AISkillHandler.GetNode(Cheers) is not { add_state: [var cheer, ..] } row)
            return;
        var (buffs, strength) = (SkillBuffManager.GetInst(), row.GetBuffBattleValue(0, hero.CharData!));
        foreach (var friend in mCurHero.Where(static friend => !friend.isDie))
        {
            if (buffs.GetSkillBuffByCsAndBuffType(friend, cheer) is { } weaker && weaker.baseValue < strength)
                buffs.RemoveBuffFrom(weaker, friend); // a pet's, which would only last longer
            buffs.AddBuffs(strength, cheer, row.buff_add_time![0], friend, null, null, 0, false);
        }
    }
}
