/*
 * Lists, each time it is shown, the bonuses for the chosen hero's type with the level each one
 * needs, green where all places stand at one common level that reaches it and grey otherwise.
 */
using System.Globalization;

namespace Harbour.Game;

/// <summary>What a hero's gear gives once all places are strengthened so far.</summary>
public sealed class IntensifyAttributePanle : GUIBase
{
    private const int AfterLevel = 101468;

    public GUISingleLabel showLabel;
    public GUISingleButton cancelBtn;

    public override UIPanelID GetUIKey() => UIPanelID.IntensifyAttributePanle;

    protected override void Init()
    {
        base.Init();
        cancelBtn.onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (Global.equipSelectHero is not { node: { } row } hero)
            return;

        // They count as long as all places have the same level.
        var reached = hero.equipSite.Values.Select(static place => place.IntensifyLevel).Distinct().ToArray() is [var level]
            ? level : 0;
        // Levels 5, 5, 5 leave one distinct value, so a bonus for level 5 is green; 5, 5, 4 leave
        // two, so reached is 0 and that bonus is grey. A value of 0.05 is written as 5%.
        showLabel.text = string.Concat((QvDataNodeTable<IntensifyResonanceNode>.GetSingleton().DataNodeList ?? []).Values
            .Where(bonus => bonus.dw == row.dwType)
            .Select(bonus => $"{(reached < bonus.equipment_lv ? "[7c868e]" : "[2dd740]")}{bonus.description}{bonus.equipment_lv}"
                + $"{TI18N.GetLang(AfterLevel)}        {bonus.property_describe}{(bonus.value * 100).ToString("0.##", CultureInfo.InvariantCulture)}%\n"));
    }
}
