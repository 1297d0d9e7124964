namespace Harbour.Game;

/// <summary>
/// Which class each buff has. Every family lists its own beside its classes; all others only last and show themselves.
/// </summary>
internal static partial class BuffClasses
{
    private static readonly Dictionary<SkillBuffType, Maker> Makers = Gather();

    private delegate SkillBuff Maker(float baseVal, long id, float existtime);

    public static SkillBuff Make(float baseVal, long id, float existtime) =>
        Makers.TryGetValue((SkillBuffType)id, out var make) ? make(baseVal, id, existtime)
        : new SkillBuff(baseVal, id, existtime);

    private static Dictionary<SkillBuffType, Maker> Gather()
    {
        var makers = new Dictionary<SkillBuffType, Maker>();
        foreach (var (make, ids) in ((Maker, SkillBuffType[])[])[.. Attributes, .. Controls, .. Protections, .. Periodic,
            .. Carriers])
        {
            foreach (var id in ids)
                makers.Add(id, make);
        }

        return makers;
    }
}
