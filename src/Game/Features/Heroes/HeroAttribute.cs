/*
 * Fills a hero's attribute sheet from a table of label paths and formatters, then closes the gaps
 * that empty attributes leave. SetUI takes the hero's id, OnLoadData looks the hero up and, for
 * one the player owns, asks the server for the attributes; the answer shows the sheet again.
 * SetUpgradeProperty does all the writing: title, lines, skills, and last MoveUp, which judges by
 * the finished texts what to hide. MoveUp shifts things from their remembered first places, so the
 * sheet can be written any number of times.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The sheet with all that a hero's attributes come to.</summary>
public sealed class HeroAttribute : GUIBase
{
    private const int TitleLayout = 100113;

    /// <summary>Which label shows what; the second attribute adds a bonus.</summary>
    private static readonly (string Label, AttrType Type, Func<HeroData, AttrType, AttrType, string> Text,
        AttrType Bonus)[] Lines =
    [
        ("jichu/hp", AttrType.hp, Whole, 0),
        ("jichu/attack", AttrType.attack, Whole, 0),
        ("jichu/magic", AttrType.magic, Whole, 0),
        ("jichu/armor", AttrType.armor, Whole, 0),
        ("jichu/magic_resist", AttrType.magic_resist, Whole, 0),
        ("jichu/armorrate", AttrType.armor, Rate, 0),
        ("jichu/magic_resistrate", AttrType.magic_resist, Rate, 0),
        ("gongji/armor_penetration", AttrType.armor_penetration, Whole, 0),
        ("gongji/magic_penetration", AttrType.magic_penetration, Whole, 0),
        ("gongji/speed_addition", AttrType.speed_addition, Percent, 0),
        ("gongji/physical_critical_effect", AttrType.critical_effect, Percent, 0),
        ("gongji/reduce_cd", AttrType.reduce_cd, Percent, 0),
        ("gongji/armor_penetrationrate", AttrType.armor_penetration, Rate, AttrType.armor_penetration_rate),
        ("gongji/magic_penetrationrate", AttrType.magic_penetration, Rate, AttrType.magic_penetration_rate),
        ("gongji/physical_critical_rate", AttrType.critical_rate, Percent, 0),
        ("gongji/hit_ratiorate", AttrType.hit_ratio, Percent, 0),
        ("gongji/suck_bloodrate", AttrType.physical_sucking_rate, Percent, 0),
        ("gongji/magic_suck_bloodrate", AttrType.magic_sucking_rate, Percent, 0),
        ("gongji/magic_critical_rate", AttrType.magic_critical_rate, Percent, 0),
        ("gongji/magic_critical_effect", AttrType.magic_critical_effect, Percent, 0),
        ("gongji/attack_hurt", AttrType.attack_hurt, Percent, 0),
        ("gongji/skill_hurt", AttrType.skill_hurt, Percent, 0),
        ("gongji/hurt_addition", AttrType.hurt_addition, Percent, 0),
        ("fangyu/physical_protection", AttrType.physical_protection, Percent, 0),
        ("fangyu/magic_protection", AttrType.magic_protection, Percent, 0),
        ("fangyu/physical_rebound", AttrType.physical_rebound, Percent, 0),
        ("fangyu/magic_rebound", AttrType.magic_rebound, Percent, 0),
        ("fangyu/regain_effect", AttrType.regain_effect, Percent, 0),
        ("fangyu/hp_regain", AttrType.hp_regain, Percent, 0),
        ("fangyu/move_speed", AttrType.movement_speedadd, Percent, 0),
        ("fangyu/tenacity_rate", AttrType.tenacity_rate, Percent, 0),
        ("fangyu/dodge_rate", AttrType.dodge_rate, Percent, 0),
        ("fangyu/hurt_remission", AttrType.hurt_remission, Percent, 0),
    ];

    public GUISingleButton backBtn;
    public long heroID;
    /// <summary>
    /// Set by OnLoadData, or by SetUpgradeProperty if it is still null then.
    /// </summary>
    public HeroData? hd;

    /// <summary>Two attributes share a line.</summary>
    private const int Columns = 2, ColumnWidth = 476, LineHeight = 36;

    /// <summary>Where everything stands that moves up over attributes of 0.</summary>
    private readonly Dictionary<SceneObject, Vector3> places = [];

    private Label title;
    private SceneObject container;

    protected override uint[] HearsOf => [MessageID.common_query_hero_attrib_ret];

    public override UIPanelID GetUIKey() => UIPanelID.HeroAttribute;

    public override void ReceiveData(uint messageID) => Show();

    /// <summary>Writes the sheet anew.</summary>
    public void InitUI() => SetUpgradeProperty();

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        // The id may come as any type, so it goes through its text. Without a first argument the
        // former id stays.
        if (uiParams is [{ } id, ..])
            heroID = FerrowUtil.StringToLong(id.ToString());
    }

    protected override void Init()
    {
        title = Object.Find<Label>("title");
        container = Object.Find("Scroll View/Container")!;
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void ShowHandler() => SetUpgradeProperty();

    protected override void OnLoadData()
    {
        hd = playerData.GetInstance().FindOrNewHeroDataById(heroID);
        // Only for a hero the player owns is the server asked; others are shown from what is here.
        if (hd.isHas)
            MessageController.Instance.Send(MessageID.common_query_hero_attrib_req, new JsonMap { ["arg1"] = heroID },
                C2SMessageType.ActiveWait);
    }

    private static string Text(double value) => value.ToString(CultureInfo.InvariantCulture);

    /// <summary>A share in percent, with one digit after the point if it has any.</summary>
    private static string Share(double value) => Text(Math.Round((double)(float)value * 100, 1));

    /// <summary>
    /// Rounds down, so a part of a point isn't shown. The bonus goes unused here and in Percent; it
    /// is there because all formatters in Lines share one signature.
    /// </summary>
    private static string Whole(HeroData hero, AttrType type, AttrType bonus) =>
        FerrowUtil.Amount(Math.Floor(Formula.GetSingleAttribute(hero, type)));

    /// <summary>
    /// The attribute is a fraction of 1: 0.256 becomes 25.6%.
    /// </summary>
    private static string Percent(HeroData hero, AttrType type, AttrType bonus) =>
        Share(Formula.GetSingleAttribute(hero, type)) + "%";

    /// <summary>How much of the damage a value takes off, or lets through, against somebody of the hero's level.</summary>
    private static string Rate(HeroData hero, AttrType type, AttrType bonus)
    {
        // The share is value / (value + 400 * level + 400), so the same value counts for less as
        // the level rises. At level 9 a value of 1000 gives 1000 / (1000 + 3600 + 400) = 0.2,
        // written as (20%).
        const int step = 400;
        var value = Formula.GetSingleAttribute(hero, type);
        var rate = Share(value / (value + step * hero.lvl + step));
        // A bonus of 0 means that the line has none, not the attribute with that number.
        var more = bonus == 0 ? 0 : Formula.GetSingleAttribute(hero, bonus);
        // The colour code contains digits above 0, which MoveUp would take for a value. It is
        // written only when the bonus is above 0, and then the line has to stay anyway.
        return more > 0 ? $"({rate}%  +[2dd740]{Share(more)}%[-])" : $"({rate}%)";
    }

    private void SetUpgradeProperty()
    {
        // The hero found or made here is kept for later calls. One whose id has no row leaves the
        // sheet as it was.
        hd ??= playerData.GetInstance().GetHeroDataFromAllByID(heroID) ?? new HeroData(heroID);
        if (hd.node is not { } row)
            return;
        title.Text = FerrowUtil.MoreStringFormat(GoodsDataOperation.Instance.GetHeroNameColorByGrade(hd.grade), row.name(),
            "[-]");
        FerrowUtil.SetLabelConfig(title, TitleLayout);
        // For a hero the player doesn't own the flag is off while lines and skills are read. It is
        // put back afterwards because the object may belong to the player's data and be read
        // elsewhere.
        var isTold = hd.useServerAttr;
        if (!hd.isHas)
        {
            hd.RefreshAttr();
            hd.useServerAttr = false;
        }

        foreach (var (label, type, text, bonus) in Lines)
            Set(label, text(hd, type, bonus));
        // Has to come before the flag is put back, as the skills' values are worked out from the
        // same hero, and before MoveUp, which reads these texts too.
        ShowSkills(hd, row);
        hd.useServerAttr = isTold;
        MoveUp();
    }

    /// <summary>An attribute of 0 tells nothing: the others take its place.</summary>
    private void MoveUp()
    {
        // The height saved so far, by which each following section moves up as a whole.
        var up = 0;
        foreach (var section in container.Children)
        {
            Place(section, 0, up);
            var cells = new List<List<SceneObject>>();
            foreach (var part in section.Children)
            {
                // The order of the children matters: one whose name ends in "Name" begins a cell,
                // and the labels after it belong to that cell. Labels before the first such child
                // are in no cell and stay where they are.
                if (part.Name.EndsWith("Name", StringComparison.Ordinal))
                    cells.Add([]);
                if (part.GetComponent<Label>() != null && cells.Count > 0)
                    cells[^1].Add(part);
            }

            var shown = 0;
            for (var i = 0; i < cells.Count; i++)
            {
                // Any digit above 0 in any label of the cell counts, so "0.5%" stays while "0%"
                // and "(0%)" go. The cell's caption is read as well.
                var hasValue = cells[i].Exists(static part =>
                    part.GetComponent<Label>()!.Text.Any(static sign => char.IsDigit(sign) && char.GetNumericValue(sign) > 0));
                foreach (var part in cells[i])
                {
                    part.Active = hasValue;
                    // Moves a cell from place i to place shown, counted row by row. With i = 2 and
                    // shown = 1 it goes from the left of the second line to the right of the
                    // first: 476 to the right and 36 up.
                    Place(part, (shown % Columns - i % Columns) * ColumnWidth, (i / Columns - shown / Columns) * LineHeight);
                }

                // Counted only after the cell's parts are placed, since until then shown is the
                // cell's own new place.
                shown += hasValue ? 1 : 0;
            }

            // Rounds up, so a single cell still takes a line.
            var lines = (shown + 1) / Columns;
            // Bands lie behind every second line and bear its number: Band0, Band2 and so on. The
            // search ends at the first number missing. With three lines Band0 and Band2 show and
            // Band4 doesn't.
            for (var line = 0; section.Find($"Band{line}") is { } band; line += 2)
                band.Active = line < lines;
            // Five cells take three lines; if two of them are shown one line is left, and the next
            // section moves up by 2 * 36 = 72.
            up += ((cells.Count + 1) / Columns - lines) * LineHeight;
        }
    }

    private void Place(SceneObject part, float right, float up)
    {
        // The first call for a part records where it stood, and every move starts from there.
        // Starting from the present position would add the shifts up each time the sheet is
        // written.
        if (!places.TryGetValue(part, out var home))
            places[part] = home = part.LocalPosition;
        part.LocalPosition = home + new Vector3(right, up, 0);
    }

    /// <summary>What each blow of the held key does, one after the other, and which kind of damage.</summary>
    private void ShowSkills(HeroData hero, HeroPbData row)
    {
        // Ids without a row are dropped, and a hero without skill ids gives an empty list and so
        // an empty text.
        var skills = (row.skillId?.value ?? []).Select(static id => Tables.Row<SkillNode>(id))
            .OfType<SkillNode>().Where(static skill => (int)skill.attack_type == 1).ToList();
        Set("jichu/attackdamage", string.Join("/",
            skills.Select(skill => FerrowUtil.Amount(Math.Floor(skill.GetSkillBattleValue(hero))))));
        // The last of the blows decides the kind. Kinds 1 to 3 put text 100114 to 100116 between
        // the two fixed ones; any other leaves the middle out.
        var kind = skills.Count == 0 ? 0 : (int)skills[^1].types;
        Set("jichu/attackdamageLabel",
            TI18N.GetLang(100117) + (kind is >= 1 and <= 3 ? TI18N.GetLang(100113 + kind) : "") + TI18N.GetLang(100118));
    }

    /// <summary>
    /// Paths are relative to the container, so the part before the slash names the section.
    /// </summary>
    private void Set(string label, string text) => container.Find<Label>(label).Text = text;
}
