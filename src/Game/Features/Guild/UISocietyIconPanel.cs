/*
 * Shows the guild emblems in a grid and hands the touched one to whichever guild form is open,
 * then closes itself.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>All emblems that a guild can choose from.</summary>
public sealed class UISocietyIconPanel : GUIBase
{
    private const int InARow = 4;

    public override UIPanelID GetUIKey() => UIPanelID.UISocietyIconPanel;

    protected override void Init()
    {
        base.Init();
        Notices.Of(Object.Find("Mask")!).Click = _ => Control.HideGUI(GetUIKey());
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var list = Object.Find<GUISingleMultList>("SocietyIconScrollView/SocietyIconMultList");
        list.InSize(SocietyForm.iconNameArr.Length, InARow);
        list.Info([.. SocietyForm.iconNameArr]);
    }
}

/// <summary>An emblem. A touch gives it to the guild that is being founded or changed.</summary>
public sealed class SocietyIconItem : GUISingleItemList
{
    public GUISingleButton icon;

    public override void Info(object? obj)
    {
        // The sprite name is both the picture and the value that a touch passes on; other objects
        // leave the item unchanged.
        if (obj is string name)
            icon.spriteName = name;
    }

    protected override void InitItem() => icon.onClick = () =>
    {
        // The founding and the setup form share this picker. Only a form that exists and is
        // visible takes the emblem, so a hidden one keeps its own choice; with neither open, the
        // touch does nothing.
        foreach (var form in new SocietyForm?[] { UICreateSocietyPanel.Instance, UISocietySetup.Instance })
        {
            if (form == null || !form.Object.ActiveInTree)
                continue;
            form.RefreshSocietyIcon(icon.spriteName);
            Control.HideGUI(UIPanelID.UISocietyIconPanel);
        }
    };
}
