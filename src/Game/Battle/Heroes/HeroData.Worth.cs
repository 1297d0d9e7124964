namespace Harbour.Game;

// What a hero's growth adds up to in a fight: levels, grades, gear and all else.
public sealed partial class HeroData
{
    private const int TopGrade = 20, LevelsOfGrade = 4;

    /// <summary>From these levels on heroes have one star more.</summary>
    private static readonly int[] StarLevels = [12, 30, 50, 70];

    /// <summary>How plain blows are marked.</summary>
    private const int Blow = 1;

    /// <summary>Made up for a level, and as far as who comes there: nobody is measured against more.</summary>
    public bool isUsual;

    /// <summary>What their plain blows do.</summary>
    public float Strength => (node?.skillId?.value ?? []).Select(static id => Tables.Row<SkillNode>(id))
        .OfType<SkillNode>().Where(static skill => (int)skill.attack_type == Blow).Sum(skill => skill.GetSkillBattleValue(this));

    /// <summary>The damage that it takes to fell them: half of it blows, half magic, from somebody of their own level.</summary>
    public float Endurance => Formula.GetSingleAttribute(this, AttrType.hp) * 2
        / (2 - Formula.GetSingleAttributeRate(this, AttrType.armor, lvl) - Formula.GetSingleAttributeRate(this, AttrType.magic_resist, lvl));

    /// <summary>The same hero as they come into a fight, with attributes of their own.</summary>
    public HeroData Apart()
    {
        var copy = (HeroData)Clone();
        (copy.useServerAttr, copy.buffAttrs, copy.finalAttrs) = (true, new float[Formula.ATTR_COUNT], [.. finalAttrs]);
        return copy;
    }

    /// <summary>Somebody who has grown with the story: stars, strengthened positions and what else a hero has by then, as the balance expects it.</summary>
    public static HeroData WhoKeepsUp(long id, int level)
    {
        var hero = new HeroData(id, level, Math.Min(TopGrade, 1 + (level - 1) / LevelsOfGrade), 1, false);
        hero.KeepUp(level);
        return hero;
    }

    public void KeepUp(int level)
    {
        star = 1 + StarLevels.Count(at => level >= at);
        SetLevelAndStarData(id, level, star);
        AddFakeEquips(level, grade);
        RefreshAttr();
        for (var type = AttrType.hp; type <= AttrType.magic_resist; type++)
            levelAndStarTotalAttrs[(int)type] += Formula.GetBProperty(this, type) * Extras(level);
        RefreshAttr();
    }

    /// <summary>What worn gear, runes, pets and titles add by then: extras in content/balance/curves.py.</summary>
    private static float Extras(int level) => 0.005f * level + Math.Min(0.08f + 0.0015f * level, 0.014f * Math.Max(0, level - 13));
}
