/*
 * Joins table rows with one hero's own state, once to describe the skills a screen lists and once
 * to turn experience into a count of levels. The two calculations are independent, and neither
 * changes the hero.
 */
using PB_Datas;

namespace Harbour.Game;

// What screens show of one hero.
public sealed partial class HeroAttributeData
{
    private const int ShownSkills = 4;
    private const int MostLevels = 10;

    /// <summary>The four skills that a hero shows.</summary>
    public List<HeroSkillData> GetSkillIconName(HeroData? hd)
    {
        if (hd?.node is null or { ID: 0 } || DatasManager.Instance.GetData<HeroPbData>(hd.id)?.skillId is not { } skills)
            return [];
        // A skill without an entry here gets level 0. The place counts from 0 within the skills
        // taken, not within the full list.
        var levels = hd.skill;
        return
        [
            .. skills.value.TakeLast(ShownSkills).Select((id, place) => Describe(hd, id, place, levels.GetValueOrDefault(id))),
        ];
    }

    /// <summary>
    /// How many of the next levels some experience buys for a hero; at most ten, and none above the player's limit.
    /// </summary>
    public int GetHeroLV(HeroData HD, long exp)
    {
        if (Tables.Row<PlayerLevelUpNode>(playerData.GetInstance().selfData.level) is not { } account)
        {
            GameDebug.LogError("数据表PlayerLevelUpNode键值错误", DebugLevel.None);
            return 1;
        }

        // The end is exclusive: at level 55 with a limit of 60, rows 55 to 59 count, so at most
        // five levels.
        var end = Math.Min(account.heroLvLimit, HD.lvl + MostLevels);
        var (needed, levels) = (0L, 0);
        foreach (var level in Tables.Rows<HeroUpGradeNode>())
        {
            if (level.id < HD.lvl || level.id >= end)
                continue;
            needed += level.exp;
            // The total must stay below the experience: with costs of 100 and 200, 300 buys one
            // level and 301 buys two.
            if (needed < exp)
                levels++;
        }

        return levels;
    }

    private static HeroSkillData Describe(HeroData hero, long id, int place, int level)
    {
        var skill = Tables.Row<SkillNode>(id);
        // One row holds the costs for a skill level, indexed by place; without a row the cost is
        // 0.
        var costs = Tables.Row<UpGradeSkillConsume>(level)?.skillsike;
        return new HeroSkillData
        {
            skillId = id,
            level = level,
            skillName = skill?.skill_name,
            iconAtlas = skill?.skill_atlas,
            iconName = skill?.skill_icon,
            cooling = skill?.cooling ?? 0,
            skilltype = (int)(skill?.types ?? 0),
            upLevelCost = (uint)(costs?[place] ?? 0),
            des = skill?.GetSkillDes(hero, hero.isHas),
        };
    }
}
