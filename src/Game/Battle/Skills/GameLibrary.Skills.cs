namespace Harbour.Game;

// Rows of skills, and what they do to others.
public partial class GameLibrary
{
    /// <summary>All skills by id.</summary>
    public static OrderedDictionary<long, SkillNode>? skillNodeList => QvDataNodeTable<SkillNode>.GetSingleton().DataNodeList;

    /// <summary>
    /// The tag of skills that hold others back, or nothing. Either the id of a skill, or with 0 the skill itself.
    /// </summary>
    public static string CheckBuffTags(long skillid, SkillNode? skill)
    {
        const int control = 1, controlName = 102495;
        if (skillid != 0)
            skill = Tables.Row<SkillNode>(skillid);
        return skill is { IsWayOut: true } ? TI18N.GetLang("WayOut") : GetSkillBuffTag(skill).Contains(control)
            ? TI18N.GetLang(controlName) : "";
    }

    /// <summary>The tags of a skill's buffs, each once.</summary>
    public static List<int> GetSkillBuffTag(SkillNode? skillnode) =>
    [
        .. (skillnode?.add_state ?? []).Select(static buff => Tables.Row<SkillBuffNode>(buff)?.skill_label ?? 0)
            .Where(static tag => tag != 0).Distinct(),
    ];
}
