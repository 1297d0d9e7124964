/*
 * Open passes a non-empty list and a title as parameters, and SetUI hides the old icons, sizes the
 * frame, creates one icon per item and lays out the grid last.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a parcel or a box holds, thing by thing. The frame is as wide as they need.</summary>
public sealed class UIMoreShowPanel : GUIBase
{
    private const int Narrowest = 400, Widest = 800, Step = 100;

    public Grid grid;
    public SceneObject iconPrefab;
    public Widget bgImage;
    public Label titleLabel;
    public GUISingleButton closeBtn;

    public override UIPanelID GetUIKey() => UIPanelID.UIMoreShowPanel;

    public static void Open(List<ItemData> things, string? title = null)
    {
        if (things.Count > 0)
            Control.ShowGUI(UIPanelID.UIMoreShowPanel, [things, title]);
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        titleLabel.Text = uiParams?.ElementAtOrDefault(1) as string
            ?? FerrowUtil.GetLanguageConfigValue("UIMoreShowPanelLCTitleLabel");
        FerrowUtil.HideItem(grid);
        var things = uiParams?.ElementAtOrDefault(0) as List<ItemData> ?? [];
        // Two steps are added to the count: one or two things give 400, three give 500, five give
        // 700. None, or more than five, take the full 800.
        bgImage.Width = things.Count is 0 or > 5 ? Widest : Math.Max(Narrowest, (things.Count + 2) * Step);
        foreach (var thing in things)
            FerrowUtil.CreateIconItem(grid, iconPrefab, thing, SovereignWelfareTipPosType.None, true);
        grid.LayOut();
    }

    protected override void Init() => closeBtn.onClick = () => Control.HideGUI(GetUIKey());
}
