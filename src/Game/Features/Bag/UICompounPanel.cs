/*
 * Lets the player choose how many whole things to make from a stack of fragments, and asks the
 * server for them. ShowItem turns the number of fragments into a number of wholes and preselects
 * it, and Confirm sends what is chosen by then.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Makes things out of their fragments, as many as there are fragments for.</summary>
public sealed class UICompounPanel : ItemCountPanel
{
    private static readonly (string Label, string Key)[] Captions =
    [
        ("GoodsName5", "UI_ZB_HC_001"), ("MaxCountBtn/Label1", "UISalePanelLCLabel1"), ("SureBtn/Label5", "CW_CW_023"),
        ("CancelBtn/Label4", "CW_CW_027"), ("Empty/Label2", "UI_ZB_HC_003"),
    ];

    public GUISingleButton maxCountBtn;

    public override UIPanelID GetUIKey() => UIPanelID.UICompounPanel;

    public void InitLanguaga()
    {
        foreach (var (path, key) in Captions)
        {
            if (Object.Find(path)?.GetComponent<Label>() is { } label)
                label.Text = TI18N.GetLang(key);
        }
    }

    protected override void Init()
    {
        base.Init();
        InitLanguaga();
        maxCountBtn.onClick = OnMaxCountBtnClick;
    }

    protected override void ShowItem(ItemData item)
    {
        var row = item.Node;
        // Without a row for the whole thing the icon isn't touched here.
        if (GameLibrary.Instance().ItemStateList.TryGetValue(row.target_id, out var whole))
            (icon.uiAtlas, icon.spriteName) =
                (ResourceManager.Instance.GetUIAtlas(whole.icon_atlas ?? ""), whole.icon_name ?? "");
        if (debris != null)
            ItemData.ShowCorner(debris, "materialdebris");
        goodsName.SetLabelConfig(120021);
        goodsCount.text = $"{maxCount}/{row.Synthetic_quantity}";
        goodsCount.SetLabelConfig(120034);
        // Until here maxCount counts fragments, from here on wholes, so the text above must be
        // made first: 25 fragments at 10 each show 25/10 and give 2. A needed quantity of 0 gives
        // 0 instead of a division by zero.
        maxCount = row.Synthetic_quantity > 0 ? maxCount / row.Synthetic_quantity : 0;
        Choose(maxCount);
    }

    /// <summary>
    /// The id is that of the fragment, the count that of whole things.
    /// </summary>
    protected override void Confirm(ItemData item) => MessageController.Instance.Send(
        MessageID.debris_compose_req, new JsonMap { ["debrisId"] = item.Id, ["count"] = currentCount },
        C2SMessageType.ActiveWait);
}
