/*
 * Shows a single item with picture, name, description and amount. SetUI takes the item and two
 * places, and ShowHandler draws either the item or, without one, the texts held in the public
 * fields. ShowItemData hands equipment to equipDesCtrl if there is one, and fills the tip itself
 * for everything else. The amount comes from Worth, which goes by GoodsType and leaves the rest to
 * Owned, which goes by id and then by the row's type. OnCreated keeps the newest tip in a static
 * field.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a thing is, and how many of it the player has. A tap anywhere closes it.</summary>
public sealed class UIgoodstips : GUIBase
{
    private const int NameLayout = 120052;
    private const long EnergyItem = 109000400;

    /// <summary>As a description: the thing is shown without a count.</summary>
    private const string Uncounted = "1";

    private static UIgoodstips? instances;

    public SceneObject tipObj;

    /// <summary>Equipment has more to tell.</summary>
    public EquipDesPanelCtrl? equipDesCtrl;

    public Atlas? Propatlas;
    public GUISingleLabel goodsName;
    public Sprite goodsImg;
    public Sprite kuang;
    public Label dec;
    public Label goodsNum;

    // What it says when it is opened without a thing.
    public string goodsname = "";
    public string decs = "";
    public string goodsimg = "";
    public string kuangs = "";

    private ItemData? itemdata;
    private SceneObject container;
    private SceneObject label;
    private Sprite debris;
    private Sprite back;

    /// <summary>Where the tip stands, and the one of equipment.</summary>
    private Vector3 position;
    private Vector3 position1;

    /// <summary>The tip that was opened last, while it is there.</summary>
    public static UIgoodstips? Instances
    {
        // Alive keeps a destroyed tip from being handed out, so the field needn't be cleared.
        get => instances.Alive();
        set => instances = value;
    }

    private static playerData Player => playerData.GetInstance();

    public override UIPanelID GetUIKey() => UIPanelID.UIgoodstips;

    public void Hided(SceneObject? sender)
    {
        itemdata = null;
        Control.HideGUI(GetUIKey());
    }

    protected override void OnCreated()
    {
        instances = this;
        base.OnCreated();
    }

    /// <summary>The stack; then on request the tip's place, and that of the tip for equipment.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // Unlike a panel that keeps old values, a missing parameter resets its field here: the
        // item to null, a place to zero. Nothing carries over from an earlier opening.
        itemdata = uiParams?.ElementAtOrDefault(0) as ItemData;
        position = uiParams?.ElementAtOrDefault(1) as Vector3? ?? default;
        position1 = uiParams?.ElementAtOrDefault(2) as Vector3? ?? default;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        container = Object.Find("Container")!;
        label = container.Find("Label")!;
        debris = container.Find<Sprite>("Debris");
        back = container.Find<Sprite>("Back");
        goodsName.SetLabelConfig(NameLayout);
        Notices.Of(Object).Click = Hided;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        if (itemdata != null)
            ShowItemData();
        else
            ShowNoItem();
    }

    private void ShowNoItem()
    {
        (goodsName.text, dec.Text, kuang.SpriteName) = (goodsname, decs, kuangs);
        // Only this sprite name brings a picture and an amount, the player's diamonds. With any
        // other the three texts above are all that is set.
        if (goodsimg != "zuanshi")
            return;
        (goodsImg.Atlas, goodsImg.SpriteName) = (Propatlas, goodsimg);
        debris.Object.Active = false;
        goodsNum.Text = FerrowUtil.ToFomatMomey(Player.baginfo.diamond);
    }

    private void ShowItemData()
    {
        if (itemdata is not { } item)
            return;
        var row = item.Node;
        // Without equipDesCtrl, equipment is shown in the ordinary tip like any other item.
        var isGear = row.types == (int)ItemType.Equip && equipDesCtrl != null;
        // Set in both directions, because the same panel may show equipment first and something
        // else afterwards.
        tipObj.Active = !isGear;
        if (isGear)
        {
            equipDesCtrl!.Show(item, 0, position1);
            return;
        }

        if (equipDesCtrl != null)
            equipDesCtrl.Object.Active = false;
        container.LocalPosition = position;
        // Worth chooses by GoodsType, so an unset one is made an ordinary item first, and the
        // count then comes from Owned. The caller's item keeps the new type.
        if (item.GoodsType == 0)
            item.GoodsType = MailGoodsType.ItemType;
        // A row without a name counts as unknown. Name and description are then taken from the
        // item, and the frame and the count are hidden.
        var isKnown = row.name != null;
        var (count, icon) = Worth(item);
        ItemLook.DrawIcon(goodsImg, item);
        // Has to follow DrawIcon, which would otherwise put the item's own sprite over this one.
        // Only rewards such as experience bring a sprite of their own.
        if (icon != null)
            goodsImg.SpriteName = icon;
        kuang.SpriteName = item.GradIconName;
        ItemData.ShowCorner(debris, DataHelp.CheckCorner(row.types));
        goodsName.text = isKnown ? ItemLook.ColouredName(row) : item.Name;
        dec.Text = isKnown ? GoodsDataOperation.Instance.ConvertGoodsDes(item) + TokenGoal.Line(row) : item.Describe;
        // The background is fitted to the description, so the text must be in place before.
        ItemLook.Fit(back, dec);
        goodsNum.Text = count;
        kuang.Enabled = isKnown;
        // The count needs both a known row and a description other than "1", which marks a thing
        // shown without one.
        label.Active = goodsNum.Object.Active = isKnown && item.Describe != Uncounted;
    }

    /// <summary>How much the reward is worth, or how many the player has; and its sprite where that isn't the item's.</summary>
    private static (string Count, string? Icon) Worth(ItemData item) => item.GoodsType switch
    {
        MailGoodsType.PowerType => (FerrowUtil.Amount(Player.GetItemCountById(EnergyItem)), null),
        MailGoodsType.HeroExp => (FerrowUtil.Amount(item.HeroExp), "exp"),
        MailGoodsType.ExE => (FerrowUtil.Amount(Player.selfData.exprience), "exp"),
        MailGoodsType.GoldType => (FerrowUtil.ToFomatMomey(Player.baginfo.gold), null),
        MailGoodsType.DiamomdType => (FerrowUtil.ToFomatMomey(Player.baginfo.diamond), null),
        MailGoodsType.XuanshangGold => (FerrowUtil.Amount(item.XuanshangGold), "xuanshangbi"),
        _ => (Owned(item), null),
    };

    /// <summary>
    /// Three ids are currencies and are read from baginfo: 114001500 gives the coupons, for
    /// example. Otherwise the row's type decides where to count. Pets and mounts are looked up by
    /// target_id, hero cards and everything else by the item's own id.
    /// </summary>
    private static string Owned(ItemData item) => item.Id switch
    {
        114000100 => FerrowUtil.ToFomatMomey(Player.baginfo.gold),
        114000200 => FerrowUtil.ToFomatMomey(Player.baginfo.diamond),
        114001500 => FerrowUtil.ToFomatMomey(Player.baginfo.coupons),
        _ => FerrowUtil.Amount((ItemType)item.Node.types switch
        {
            ItemType.Pet => MountAndPetNodeData.Instance.GetMountOrPetCount(item.Node.target_id, MountAndPet.Pet),
            ItemType.Mount => MountAndPetNodeData.Instance.GetMountOrPetCount(item.Node.target_id, MountAndPet.Mount),
            ItemType.HeroCard => MountAndPetNodeData.Instance.GetHeroCount(item.Id),
            _ => GoodsDataOperation.Instance.GetItemCountById(item.Id),
        }),
    };
}
