/*
 * Runs the gear page's places: it shows what the hero wears, lets the player choose a place and a
 * piece, and asks the server to put it on or take it off. OnLoad finds the scene objects, Init
 * wires the buttons and the context's callbacks, and a refresh fills one row per place. The
 * methods share selectItem, the chosen place, and EquipItemData, the chosen piece. A request
 * changes nothing here by itself; the rows follow when RefreshEquipmentSite is called with the
 * changed place, and after putting on, the next place is chosen.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Puts gear on the hero of the gear page and takes it off.</summary>
public sealed partial class ReloadingModel : GUIBase
{
    private const string Plus = "jiahaoshan";
    private const string NoHero = "英雄ID错误";

    /// <summary>So many gains fit on one line.</summary>
    private const int MostGains = 3;

    /// <summary>Tasks whose guide goes on here, when the view shows.</summary>
    private static readonly int[] GuideTasks = [12602, 12702, 12802, 12902, 13002, 13102];

    /// <summary>
    /// Null until OnLoad has run; then it holds the view that was loaded last.
    /// </summary>
    public static ReloadingModel? instance;

    public RootContext View;

    /// <summary>The list of what could be worn, and its row.</summary>
    public CommonWrapLoopList cwl;
    public SceneObject preItem;

    /// <summary>The back of the recommendation's button.</summary>
    public Sprite btnSprite;

    public GUISingleButton preinstallBtn;
    public GUISingleButton bgBoxBtn;
    public GUISingleButton approachOfAchievingBtn;
    public GUISingleLabel titleLabel;

    /// <summary>What is shown, as the player has chosen.</summary>
    public EquipScreenType[] selectArr = [.. Enum.GetValues<EquipScreenType>().Skip(1)];

    /// <summary>The chosen place; none at first.</summary>
    public EquipmentSiteItemContext? selectItem;

    /// <summary>The chosen piece, and from where it was chosen.</summary>
    public EquipBagItemData? EquipItemData;
    public PutOnType putOnType;

    private GUISingleButton EquipTipEquipBtn, EquipSiteAndEquipTipEquipBtn;
    private SceneObject notSelectEquipSite, equipListObj, equipTip, equipSiteAndEquipTip, equipSiteTip;

    public ReloadingContext m_Context { get; } = new();

    /// <summary>
    /// Read anew at each use, so it follows the global choice and may be null; callers check before
    /// they use it.
    /// </summary>
    private static HeroData? Hero => Global.equipSelectHero;

    /// <summary>
    /// This view has no key of its own, so asking for one is an error.
    /// </summary>
    public override UIPanelID GetUIKey() => throw new NotSupportedException("a part of the gear page");

    /// <summary>Begins anew with the hero: nothing is chosen, and everything is listed.</summary>
    public void RefreshEquipmentSite()
    {
        // The old row must lose its mark before the reference is dropped, or it would stay marked
        // with nothing chosen.
        if (selectItem != null)
            selectItem.SelectIconIsShow = false;
        (selectItem, mindex) = (null, -1);
        HideTips();
        m_Context.PreinstallListIsShow = false;
        UIReloadingSettingModel.Instance.InitData();
        // A copy of its own, taken after InitData, so that replacing entries here leaves the
        // settings' array alone.
        selectArr = [.. UIReloadingSettingModel.Instance.selectArr];
        if (playerData.GetInstance().GetHeroDataByID(Hero?.id ?? 0) is { equipSite.Count: > 0 } hero)
        {
            // Places are keyed from 1 without gaps, and Fill relies on this rising order. With six
            // places, keys 1 to 6 fill rows 0 to 5.
            for (var site = 1; site <= hero.equipSite.Count; site++)
                Fill(site, hero.equipSite[site]);
            if (EquipModel.instance.Alive()?.MTableindex == 0 && GuideTasks.Contains(SublineTaskManager.Instance.currTaskId))
                SublineTaskManager.Instance.GoOn(2);
        }

        // Runs without a hero, too, so the list is renewed in either case.
        InitEquipListData();
    }

    /// <summary>The server has put something on, or taken it off.</summary>
    public void RefreshEquipmentSite(EquipData? site, bool isPutOn)
    {
        HideTips();
        Mark(-1);
        AudioController.Instance.PlayUISound(isPutOn ? "equip" : "unequip", false, true);
        // A place without a row yet is passed over; the list below is still refreshed.
        if (site != null && site.Site <= m_Context.Items.Count)
        {
            Fill(site.Site, site);
            if (isPutOn)
                m_Context.Items[site.Site - 1].Shine();
        }

        // Comes after the row is filled, because this may move the choice on to the next place.
        RefreshEquuipListData(isPutOn);
    }

    /// <summary>Tells what a new piece brings over the one before.</summary>
    internal static void TellGain(long before, long now)
    {
        var (names, former) = (HeroAttributeData.Instance, before == 0 ? null : new ItemData(before).Node.propertylist);
        // The index in the list is the attribute's number, and what the former piece lacks counts
        // as 0. From [10, 5] to [12, 5, 3] it tells +2 for attribute 0 and +3 for attribute 2. The
        // first three gains by index are taken, not the largest.
        var gains = (new ItemData(now).Node.propertylist ?? []).Select((value, i) => (Index: i, Gain: value - (former?.ElementAtOrDefault(i) ?? 0)))
            .Where(static entry => entry.Gain > 0).Take(MostGains)
            .Select(entry => $"{names.GetHeroAttribute(entry.Index)} [7BE07A]+{names.AttributeShowHandle(entry.Gain, (AttrType)entry.Index)}[-]").ToArray();
        if (gains.Length > 0)
            Control.Tip(string.Join("   ", gains));
    }

    /// <summary>
    /// Passes true to the base whatever the caller asked for.
    /// </summary>
    protected override void InitComponent(bool isFindChild) => base.InitComponent(true);

    protected override void OnLoad()
    {
        base.OnLoad();
        View.SetContext(m_Context);
        instance = this;
        EquipTipEquipBtn = Object.Find<GUISingleButton>("EquipTip/EquipBtn");
        EquipSiteAndEquipTipEquipBtn = Object.Find<GUISingleButton>("EquipSiteAndEquipTip/EquipBtn");
        // Found by name under this object, so renaming one in the scene breaks the lookup.
        notSelectEquipSite = Object.Find("NotSelectEquipSite")!;
        equipListObj = Object.Find("EquipList")!;
        equipTip = Object.Find("EquipTip")!;
        equipSiteAndEquipTip = Object.Find("EquipSiteAndEquipTip")!;
        equipSiteTip = Object.Find("EquipSiteTip")!;
    }

    protected override void Init()
    {
        base.Init();
        titleLabel.text = TI18N.GetLang(101491);
        EquipTipEquipBtn.onClick = OnEquipIngClicked;
        EquipSiteAndEquipTipEquipBtn.onClick = OnEquipIngClicked;
        preinstallBtn.onClick = static () => Control.Tip(101492);
        bgBoxBtn.onClick = HideTips;
        approachOfAchievingBtn.onClick = OnApproachOfAchievingBtnClick;
        m_Context.m_InitEquipmentSite = RefreshEquipmentSite;
        m_Context.m_OnFilterBtnClicked = _ => OnFilterBtnClicked();
        m_Context.m_GoodsGetEquipSiteWayClicked = _ => GoodsGetEquipSiteWay();
        m_Context.m_OnGoodsGetEquipWayClicked = _ => GoodsGetEquipWay();
        m_Context.m_OnShareEquipSiteClicked = static _ => Control.Tip(101501);
        m_Context.m_OnShareEquipClicked = static _ => Control.Tip(101502);
        m_Context.m_OnEquipDischargeClicked = _ => OnEquipDischargeClicked();
        cwl.setItemUIData = SetItemUIData;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        m_Context.InitEquipmentSite();
    }

    /// <summary>All attributes of the hero on the gear page.</summary>
    internal static void OnApproachOfAchievingBtnClick()
    {
        GameDebug.Log("前往详细属性界面", DebugLevel.None);
        if (Hero is { id: not 0 } hero)
            Control.ShowGUI(UIPanelID.HeroAttribute, [hero.id]);
        else
            GameDebug.LogError(NoHero, DebugLevel.None);
    }

    internal void HideTips()
    {
        (equipTip.Active, equipSiteAndEquipTip.Active, equipSiteTip.Active) = (false, false, false);
        // The presets' view has a place tip of its own, which has to close along with these three.
        if (PreinstallUseModel.instance.Alive() is { } presets)
            presets.m_Context.EquipSiteTipIsShow = false;
    }

    /// <summary>Shows a place, in the row that it has or in a new one.</summary>
    private void Fill(int site, EquipData place)
    {
        // Adds one row at most, so places must come in order: with two rows, place 3 adds the
        // third, but place 5 would add one and then fail on index 4.
        if (site > m_Context.Items.Count)
            m_Context.Items.Add(new EquipmentSiteItemContext { EquipSiteDes = " ", OnEquipSiteItemClicked = OnItemClicked });
        var row = m_Context.Items[site - 1];
        (row.PlusIcon, row.Data) = (Plus, place);
    }

    private void OnItemClicked(object? slot)
    {
        // Pressing the chosen row again skips this block: the list stays as it is, and only the
        // tip is opened anew.
        if (slot is EquipmentSiteItemContext chosen && chosen != selectItem)
        {
            if (selectItem != null)
                selectItem.SelectIconIsShow = false;
            (selectItem, chosen.SelectIconIsShow, notSelectEquipSite.Active) = (chosen, true, false);
            if (EquipModel.instance.Alive() is { } page && chosen.Data is { } place)
                page.equipSiteSlect = place.Site;
            Mark(-1);
            InitEquipListData();
        }

        HideTips();
        // An empty place has EquipId 0 and gets no tip.
        if (selectItem?.Data is not { EquipId: not 0 } worn)
            return;
        equipSiteTip.Active = true;
        if (EquipSiteTipModel.instance.Alive() is { } tip)
            tip.m_Context.Data = worn;
    }

    /// <summary>After something was put on, the next place is chosen.</summary>
    private void RefreshEquuipListData(bool isPutOn)
    {
        equipList.Clear();
        // After taking something off, or with no place chosen or no hero, the choice stays where
        // it is and the list is simply rebuilt.
        if (!isPutOn || selectItem?.Data is not { } place || Hero is not { equipSite.Count: > 0 } hero)
        {
            InitEquipListData();
            return;
        }

        // Goes round: of six places, 2 leads to 2 % 6 + 1 = 3, and 6 leads to 6 % 6 + 1 = 1.
        var next = place.Site % hero.equipSite.Count + 1;
        // The row gets the hero's present data first, since the press below reads it for the tip.
        m_Context.Items[next - 1].Data = hero.equipSite[next];
        OnItemClicked(m_Context.Items[next - 1]);
    }

    private void OnEquipIngClicked()
    {
        if (Hero is not { } hero || EquipItemData is not { } piece)
            return;
        var row = piece.Node;
        // An equal level is enough: a hero of level 20 may wear a level 20 piece, while a level 21
        // piece only brings the tip.
        if (hero.lvl < row.props_lv)
        {
            Control.Tip($"{TI18N.GetLang(101493)}{row.props_lv}{TI18N.GetLang(101494)}");
            return;
        }

        var worn = selectItem?.Data?.EquipId ?? 0;
        // A free piece, or one of this hero's own, may already be in place; then the tips close
        // and nothing is sent. A piece worn by another hero skips these checks, and its wearer's
        // id goes into the request.
        if (piece.heroId == 0 || piece.heroId == hero.id)
        {
            if (!hero.equipSite.TryGetValue(row.place, out var place))
                return;
            if (piece.Id == worn || piece.Id == place.EquipId)
            {
                (equipTip.Active, equipSiteAndEquipTip.Active) = (false, false);
                return;
            }
        }

        Send(GearFinds.ToWear(row, hero, worn, piece.heroId));
    }

    private void OnEquipDischargeClicked()
    {
        // Sent only for a chosen place that holds something, since the request names the worn
        // piece by its id.
        if (Hero is { } hero && selectItem?.Data is { EquipId: not 0 } place)
            Send(new JsonMap { ["posId"] = place.Site, ["equipId"] = place.EquipId, ["heroId"] = (int)hero.id, ["types"] = 0 });
    }

    /// <summary>
    /// Putting on and taking off share this message; the values alone tell them apart.
    /// </summary>
    private static void Send(JsonMap values) =>
        MessageController.Instance.Send(MessageID.new_equip_take_on_or_off_req, values, C2SMessageType.ActiveWait);

    private void GoodsGetEquipSiteWay()
    {
        // Asks about what is worn at the chosen place, whereas GoodsGetEquipWay asks about the
        // chosen piece.
        if (selectItem?.Data is { EquipId: not 0 } place)
            CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, place.EquipId);
    }

    private void GoodsGetEquipWay()
    {
        if (EquipItemData is { } piece)
            CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel, piece.Id, UIPanelID.EquipSystemModel, Array.Empty<object?>());
    }

    private void OnFilterBtnClicked()
    {
        // While the filter's panel is there, another press does nothing, so it isn't built twice.
        if (UIReloadingSettingModel.Instance.objPanle == null)
            UIReloadingSettingModel.Instance.InitUI(FilterBtnClickedHandle);
    }

    private void FilterBtnClickedHandle(EquipScreenType[] chosen)
    {
        // Holds until RefreshEquipmentSite begins anew and takes the selection from the settings
        // again.
        selectArr = chosen;
        InitEquipListData();
    }
}
