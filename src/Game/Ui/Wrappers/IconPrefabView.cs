/*
 * Shows items from rows of the item table as a framed icon with a count, and opens a tip when one
 * is clicked. IconPrefabView.Show finds the row by the item's id and keeps the item and the tip
 * type, which OnClick needs later to place the tip. IconShowView gets its row from the caller and
 * shares the static Draw. Sprites and count labels must be set before Show is called; only the
 * fields declared nullable may be missing.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// An item's icon in the frame of its grade, with its count and, on request, its name. A click tells what it is.
/// </summary>
public sealed class IconPrefabView : Component
{
    private const int NameLayout = 120028;

    public Sprite icon;
    public Sprite iconFrame;
    public Label count;
    public Label? nameLabel;

    /// <summary>Dims the icon.</summary>
    public SceneObject? maskObj;

    /// <summary>Marks soul stones.</summary>
    public SceneObject? soulGemObj;

    private ItemData? data;
    private bool isBtnClick = true;
    private SovereignWelfareTipPosType type;
    private Vector3 pos;

    /// <summary>Shows an item's icon from the table, and the frame of its grade.</summary>
    public static void Draw(ItemNodeState row, Sprite icon, Sprite frame)
    {
        icon.Atlas = ResourceManager.Instance.GetUIAtlas(row.icon_atlas ?? "");
        icon.SpriteName = row.icon_name ?? "";
        frame.Atlas = ResourceManager.Instance.GetUIAtlas("Prop");
        frame.SpriteName = ItemData.GetFrameByGradeType(row.grade);
    }

    public void Show(ItemData? data, bool isShowName, SovereignWelfareTipPosType type)
    {
        this.type = type;
        // This undoes an earlier ChangeActiveState, so a caller who wants the icon dimmed or deaf
        // to clicks must say so after Show.
        ChangeActiveState(false, true);
        // Without an item, or without a row for its id, the picture, the count and the kept item
        // stay as they were.
        if (data is null || GameLibrary.Instance().ItemStateList.GetValueOrDefault(data.Id) is not { } row)
            return;
        this.data = data;
        if (soulGemObj != null)
            soulGemObj.Active = row.types == (int)ItemType.SoulStone;
        count.Text = FerrowUtil.Amount(data.Count);
        // A count of zero or less hides the label.
        count.Object.Active = data.Count > 0;
        Draw(row, icon, iconFrame);
        if (nameLabel == null)
            return;
        // The label is only blanked when no name is wanted; its colour and layout are set either
        // way.
        nameLabel.Text = isShowName ? row.name ?? "" : " ";
        nameLabel.Colour = FerrowUtil.GetRGBAColorByGrade(row.grade, 0);
        FerrowUtil.SetLabelConfig(nameLabel, NameLayout);
    }

    /// <summary>Dims the icon, and lets it take clicks.</summary>
    public void ChangeActiveState(bool isActive, bool isBtnClick)
    {
        if (maskObj != null)
            maskObj.Active = isActive;
        this.isBtnClick = isBtnClick;
    }

    private void OnClick()
    {
        if (data is null || !isBtnClick)
            return;
        // None gives the zero vector, Single gives (95, -60, 0). A type not listed keeps the
        // position of the last click, which is zero at first.
        pos = type switch
        {
            SovereignWelfareTipPosType.None => default,
            SovereignWelfareTipPosType.Single => new Vector3(95, -60, 0),
            SovereignWelfareTipPosType.Month => new Vector3(70, -80, 0),
            SovereignWelfareTipPosType.Level => new Vector3(70, 22, 0),
            SovereignWelfareTipPosType.Day => new Vector3(70, 15, 0),
            SovereignWelfareTipPosType.Accumulative => new Vector3(70, 105, 0),
            _ => pos,
        };
        Control.ShowGUI(UIPanelID.UIgoodstips, [data, pos, new Vector3(70, 0, 0)]);
    }
}

/// <summary>An item's icon and a count, to look at.</summary>
public sealed class IconShowView : Component
{
    public Sprite icon;
    public Sprite iconFrame;
    public Label count;

    public void Show(ItemNodeState? data, string count)
    {
        if (data is null)
            return;
        this.count.Text = count;
        IconPrefabView.Draw(data, icon, iconFrame);
    }

    /// <summary>
    /// The label's text is the only store of the count: it is read back as a number, lowered and
    /// written again. Show must therefore have put a text there that AmountOf can read.
    /// </summary>
    public void DecCount(int decNum) =>
        count.Text = FerrowUtil.Amount(FerrowUtil.AmountOf(count.Text) - decNum);
}
