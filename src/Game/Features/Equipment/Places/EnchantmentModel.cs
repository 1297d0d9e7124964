/*
 * Lists a hero's places for gear, shows the enchantment of the chosen one and asks the server to
 * set another stone into it. Choosing a place runs OnItemClicked, which redraws the current stone
 * through InitEnchantUI and refills the list of fitting stones; choosing a stone shows its effect
 * and price. Confirming only sends a request: the row changes when RefreshEquipmentSite is given
 * the new EquipData. OnLoad has to run before the places are refreshed, since it finds the effect
 * object that RefreshEquipmentSite switches.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Sets enchantment stones into the places for gear of the hero on the gear page.</summary>
public sealed class EnchantmentModel : GUIBase
{
    private const int ForgeTab = 2;

    public static EnchantmentModel? instance;

    public RootContext View;

    /// <summary>The stones in the bag that fit the chosen place.</summary>
    [NotContent] public List<ItemData> da = [];

    /// <summary>The chosen place, and the chosen stone; none at first.</summary>
    [NotContent] public EquipmentSiteItemContext? selectItem;
    [NotContent] public EquipEnchantItemContext? dat;

    /// <summary>
    /// Off when the places are shown; switched off and on again after an enchantment, so that it
    /// starts anew.
    /// </summary>
    private SceneObject UI_equip_fumoIsShow;

    public EnchantmentContext m_Context { get; } = new();

    /// <summary>
    /// Looked up at each use, so it follows a change of the chosen hero. Without one the id is 0,
    /// and the callers return when the result is null.
    /// </summary>
    private static HeroData? Hero => playerData.GetInstance().GetHeroDataByID(Global.equipSelectHero?.id ?? 0);

    public override UIPanelID GetUIKey() => throw new NotSupportedException("a part of the gear page");

    /// <summary>Shows the hero's places, and the one that was chosen last.</summary>
    public void RefreshEquipmentSite()
    {
        UI_equip_fumoIsShow.Active = false;
        if (Hero is not { equipSite.Count: > 0 } hero)
            return;
        // Sites count from 1 and rows from 0, so site 3 lies in Items[2]. A row is made only for a
        // site that has none yet and is reused on later calls.
        for (var site = 1; site <= hero.equipSite.Count; site++)
        {
            if (site > m_Context.Items.Count)
                m_Context.Items.Add(new EquipmentSiteItemContext { EquipSiteDes = " ", OnEquipSiteItemClicked = OnItemClicked });
            m_Context.Items[site - 1].Data = hero.equipSite[site];
        }

        // With equipSiteSlect at 0 the index is -1, for which ElementAtOrDefault gives null, so
        // nothing is chosen.
        if (EquipModel.instance.Alive() is { } page && m_Context.Items.ElementAtOrDefault(page.equipSiteSlect - 1) is { } chosen)
            OnItemClicked(chosen);
    }

    /// <summary>The server has enchanted a place.</summary>
    public void RefreshEquipmentSite(EquipData? site)
    {
        if (site != null && m_Context.Items.ElementAtOrDefault(site.Site - 1) is { } row)
        {
            row.Data = site;
            row.Shine();
            // Takes the path of a click: it chooses the row if another one was chosen, and redraws
            // the current stone and the list in either case.
            OnItemClicked(row);
        }

        (UI_equip_fumoIsShow.Active, UI_equip_fumoIsShow.Active) = (false, true);
    }

    /// <summary>Lists what is left after an enchantment.</summary>
    public void RefreshEnchantList()
    {
        if (selectItem?.Data is not { } place)
            return;
        InitEnchantList(place);
        // Read off da, which InitEnchantList has just replaced, so the list has to come first.
        m_Context.CheckType = da.Count > 0 ? 1 : 0;
    }

    /// <summary>Chooses a place.</summary>
    public void OnItemClicked(object? oItem)
    {
        // A click on the row already chosen skips the marks but still redraws below, which the
        // refreshes rely on.
        if (oItem is EquipmentSiteItemContext chosen && chosen != selectItem)
        {
            if (selectItem != null)
                selectItem.SelectIconIsShow = false;
            (selectItem, chosen.SelectIconIsShow) = (chosen, true);
            // The page keeps the site, and IntensifyModel reads it there too, so both views come
            // up with the same place.
            if (EquipModel.instance.Alive() is { } page && chosen.Data != null)
                page.equipSiteSlect = chosen.Data.Site;
        }

        InitEnchantUI();
        GoOn(13004, 4);
    }

    /// <summary>Shows the place's stone, and those that could take its place.</summary>
    public void InitEnchantUI()
    {
        if (selectItem?.Data is not { } place)
            return;
        var hasStone = place.EnchantmentId != 0;
        (m_Context.HaveEnchantment, m_Context.NotHaveEnchantmentLeft) = (hasStone, !hasStone);
        if (hasStone && GameLibrary.Instance().ItemStateList.TryGetValue(place.EnchantmentId, out var row))
        {
            (m_Context.NowEnchantmentIcon, m_Context.NowAttributeLabel) = (row.icon_name, row.describe);
            m_Context.NowNameLabel = $"{FerrowUtil.Get16BitColorByGrade(row.grade)}{row.name}[-]";
        }

        // The refill makes new row objects, so the chosen stone is dropped first; otherwise dat
        // would point to a row that is no longer listed.
        Forget();
        InitEnchantList(place);
    }

    /// <summary>Chooses a stone.</summary>
    public void ChangeSelectEquipEnchantItem(EquipEnchantItemContext data)
    {
        if (data == dat || data.mdata is not { } stone)
            return;
        if (dat != null)
            dat.IsShow = false;
        (dat, data.IsShow) = (data, true);
        (m_Context.NotHaveEnchantmentRight, m_Context.SelectEnchantment, m_Context.ConfirmEnchantmentBtnDisable) =
            (false, true, true);
        (m_Context.NextEnchantmentIcon, m_Context.NextAttributeLabel) = (stone.Node.icon_name, stone.Node.describe);
        m_Context.NextNameLabel = GoodsDataOperation.Instance.JointEquipNameColour(stone.Node.name, stone.GradeTYPE);
        m_Context.GoldLabel = stone.Node.inlay_cost;
        GoOn(13005, 5);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        View.SetContext(m_Context);
        instance = this;
        UI_equip_fumoIsShow = Object.Find("UI_equip_fumo")!;
    }

    protected override void Init()
    {
        base.Init();
        m_Context.m_OnGoToForgeBtnClicked = OnGoToForgeBtnClick;
        m_Context.m_OnApproachOfAchievingBtnClicked = static _ => ReloadingModel.OnApproachOfAchievingBtnClick();
        m_Context.m_ConfirmEnchantmentBtnClicked = OnConfirmEnchantmentBtnClick;
        m_Context.m_InitEquipmentSite = RefreshEquipmentSite;
        m_Context.TitleLabel = TI18N.GetLang(101338);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        m_Context.InitEquipmentSite();
    }

    /// <summary>
    /// Acts only while the given task is the current one, so the same click at other times leaves
    /// the tasks alone.
    /// </summary>
    private static void GoOn(int task, int step)
    {
        if (SublineTaskManager.Instance.currTaskId == task)
            SublineTaskManager.Instance.GoOn(step);
    }

    private static void OnGoToForgeBtnClick(object? sender)
    {
        if (EquipSystemModel.instance.Alive() is { } frame)
            frame.MTableindex = ForgeTab;
    }

    /// <summary>No stone is chosen any more.</summary>
    private void Forget()
    {
        if (dat != null)
            dat.IsShow = false;
        dat = null;
        (m_Context.SelectEnchantment, m_Context.NotHaveEnchantmentRight, m_Context.ConfirmEnchantmentBtnDisable) =
            (false, true, false);
        m_Context.GoldLabel = 0;
    }

    private void InitEnchantList(EquipData place)
    {
        // Keeps the stones whose row names this site: for site 3, those with place 3. With none
        // left, the two flags below swap.
        da = GoodsDataOperation.Instance.GetItemListByItmeType(ItemType.EnchantProp)
            .FindAll(stone => stone.Node.place == place.Site);
        (m_Context.HaveEnchantmentType, m_Context.NotHaveEnchantmentType) = (da.Count > 0, da.Count == 0);
        m_Context.EnchantmentItems.Refill(da.Select(stone =>
            new EquipEnchantItemContext { Data = stone, m_OnEquipEnchantIconBtnClicked = ChangeSelectEquipEnchantItem }));
    }

    private void OnConfirmEnchantmentBtnClick(object? sender)
    {
        if (dat?.mdata is not { } stone || selectItem?.Data is not { } place || Hero is not { } hero)
            return;
        // Gold equal to the price is enough; only less stops here, before anything is sent.
        if (playerData.GetInstance().baginfo.gold < stone.Node.inlay_cost)
        {
            FerrowUtil.ShowNeedGold(HintBox.Instance);
            return;
        }

        MessageController.Instance.Send(MessageID.new_equip_pos_enchant_req,
            new JsonMap { ["heroId"] = (int)hero.id, ["posId"] = place.Site, ["stoneId"] = stone.Id }, C2SMessageType.ActiveWait);
        // Clears dat, so another press finds no stone and sends nothing until one is chosen again.
        Forget();
        if (SublineTaskManager.Instance.currTaskId == 13006)
            SublineTaskManager.Instance.Leave();
    }
}
