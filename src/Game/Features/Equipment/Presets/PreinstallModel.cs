using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What both views of the named sets do alike: a row for each set, and the places of the chosen one.</summary>
internal static class PreinstallRows
{
    private const int Places = 6;

    public static IEnumerable<PreinstallEquipSiteItemContext> MakePlaces(Action<PreinstallEquipSiteItemContext> clicked) =>
        Enumerable.Range(0,
            Places).Select(_ => new PreinstallEquipSiteItemContext { OnPreinstallEquipSiteItemClicked = clicked });

    public static void Fill(DataList<PreinstallEquipItemContext> rows, Action<PreinstallEquipItemContext> choose,
        Action<PreinstallEquipItemContext> rename)
    {
        rows.Refill(EquipPreinstallModel.Instance.equipPreinstallList.Select(preset =>
            new PreinstallEquipItemContext { Data = preset, m_PreinstallEquipItemBtnClicked = choose,
                m_ChangeNameBtnClicked = rename }));
        if (rows.Count > 0)
            choose(rows[0]);
    }

    /// <summary>Marks the chosen set and shows what belongs to it.</summary>
    public static PreinstallEquipItemContext Choose(
        PreinstallEquipItemContext? before, PreinstallEquipItemContext chosen, DataList<PreinstallEquipSiteItemContext> places)
    {
        if (before != null)
            before.SeletIsShow = false;
        chosen.SeletIsShow = true;
        if (EquipPreinstallModel.Instance.equipPreinstallList.Find(preset => preset.index == chosen.Data?.index) is { } preset)
        {
            foreach (var (i, place) in places.Index())
                place.Data = preset.equipSite[i + 1];
        }

        return chosen;
    }
}

/// <summary>The named sets of gear. They can be looked at and named.</summary>
public sealed class PreinstallModel : ContextView<PreinstallContext>
{
    public static PreinstallModel? instance;

    /// <summary>The list of the sets, and that of the gear.</summary>
    public ScrollView scr;
    public ScrollView EquipListscr;

    [NotContent] public List<EquipBagItemData> equipList = [];
    [NotContent] public EquipScreenType[] selectArr = new EquipScreenType[7];
    [NotContent] public PreinstallEquipItemContext? selectPreinstallEquipItemModel;

    /// <summary>The server has told the sets.</summary>
    public void InitPreinstallList()
    {
        PreinstallRows.Fill(m_Context.preinstallItems, ChangePreinstallEquip, ChangeNameHandle);
        scr.ResetPosition();
    }

    /// <summary>The server has given a set its new name.</summary>
    public void RefreshPreinstallName(int index, string name)
    {
        if (m_Context.preinstallItems.ElementAtOrDefault(index - 1) is { } row)
            row.NameLabel = name;
    }

    /// <summary>A place of a set has changed.</summary>
    public void RefreshEquipmentSite(EquipData? site) => HideTips();

    /// <summary>The server has told what could go into the sets.</summary>
    public void AllEquipList()
    {
        equipList.Clear();
        m_Context.changeEquipItems.Clear();
        EquipListscr.ResetPosition();
    }

    /// <summary>Begins anew: the sets are being asked for.</summary>
    public void RefreshInitUI()
    {
        EquipPreinstallModel.Instance.isAreadyRequest = false;
        m_Context.preinstallItems.Clear();
        m_Context.changeEquipItems.Clear();
        HideTips();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }

    protected override void OnStarted()
    {
        m_Context.TitleLabel = TI18N.GetLang(101482);
        m_Context.Items.Refill(PreinstallRows.MakePlaces(static _ => Control.Tip(101488)));
        m_Context.m_OnBgBoxBtnClicked = _ => HideTips();
        m_Context.m_OnEquipIngClicked = static _ => Control.Tip(101484);
        m_Context.m_OnEquipDischargeClicked = static _ => Control.Tip(101483);
        m_Context.m_OnFilterBtnClicked = _ => OnFilterBtnClicked();

        // The server may have answered before the view was there.
        InitPreinstallList();
    }

    private static void ChangeNameHandle(PreinstallEquipItemContext row)
    {
        if (row.Data is not { index: not 0 } preset || InscriptionPageChangeName.Instance.objPanle != null)
            return;
        InscriptionPageChangeName.Instance.InitUI(preset.name,
            name => MessageController.Instance.Send(MessageID.new_equip_preset_item_req,
            new JsonMap { ["itemIdx"] = preset.index, ["newName"] = name }, C2SMessageType.ActiveWait));
    }

    private void ChangePreinstallEquip(PreinstallEquipItemContext row) =>
        selectPreinstallEquipItemModel = PreinstallRows.Choose(selectPreinstallEquipItemModel, row, m_Context.Items);

    private void HideTips() =>
        (m_Context.EquipTipIsShow, m_Context.EquipSiteAndEquipTipIsShow, m_Context.EquipSiteTipIsShow) = (false, false, false);

    private void OnFilterBtnClicked()
    {
        if (UIReloadingSettingModel.Instance.objPanle == null)
            UIReloadingSettingModel.Instance.InitUI(chosen => selectArr = chosen);
    }
}

/// <summary>A look at the named sets without leaving what the hero wears.</summary>
public sealed class PreinstallUseModel : ContextView<PreinstallUseContext>
{
    private const int PresetTab = 3;
    private const int NotYetWorn = 101490;

    public static PreinstallUseModel? instance;

    public ScrollView scr;

    /// <summary>The chosen set and its chosen place.</summary>
    [NotContent] public PreinstallEquipItemContext? selectPreinstallEquipItemModel;
    [NotContent] public PreinstallEquipSiteItemContext? selectItem;

    /// <summary>The server has told the sets.</summary>
    public void InitPreinstallList()
    {
        SetShown(true);
        PreinstallRows.Fill(m_Context.preinstallItems, ChangePreinstallEquip, ChangePreinstallEquip);
        scr.ResetPosition();
    }

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }

    protected override void OnStarted()
    {
        m_Context.TitleLabel = TI18N.GetLang(101489);
        m_Context.Items.Refill(PreinstallRows.MakePlaces(OnItemClicked));
        m_Context.m_CloseBtnClicked = _ => OnCloseBtnClicked();
        m_Context.m_OnUsePreinstallClicked = _ => OnOnUsePreinstallBtnClicked();
        m_Context.m_OnCompilePreinstallClicked = static _ => OnCompilePreinstallBtnClicked();
    }

    private static void SetShown(bool isShown)
    {
        if (ReloadingModel.instance.Alive() is { } view)
            view.m_Context.PreinstallListIsShow = isShown;
    }

    private static void OnCompilePreinstallBtnClicked()
    {
        if (EquipModel.instance.Alive() is { } page)
            page.MTableindex = PresetTab;
    }

    private void ChangePreinstallEquip(PreinstallEquipItemContext row)
    {
        selectPreinstallEquipItemModel = PreinstallRows.Choose(selectPreinstallEquipItemModel, row, m_Context.Items);
        m_Context.PreinstallBgIsShow = true;
    }

    private void OnItemClicked(PreinstallEquipSiteItemContext place)
    {
        if (selectItem != null)
            selectItem.SelectIconIsShow = false;
        (selectItem, place.SelectIconIsShow) = (place, true);
        if (place.Data is not { } data)
            return;
        m_Context.EquipSiteTipIsShow = data.EquipId != 0;
        if (data.EquipId != 0 && PreinstallUseEquipSiteTipModel.instance.Alive() is { } tip)
            tip.m_Context.Data = data;
    }

    private void OnOnUsePreinstallBtnClicked()
    {
        m_Context.PreinstallBgIsShow = false;
        Control.Tip(NotYetWorn);
    }

    private void OnCloseBtnClicked()
    {
        if (selectItem != null)
            selectItem.SelectIconIsShow = false;
        selectItem = null;
        SetShown(false);
    }
}

/// <summary>Describes a place of the set that is looked at.</summary>
public sealed class PreinstallUseEquipSiteTipModel : ContextView<PreinstallEquipSiteItemContext>
{
    public static PreinstallUseEquipSiteTipModel? instance;

    protected override void OnCreated()
    {
        base.OnCreated();
        instance = this;
    }
}

/// <summary>The row of a named set.</summary>
public sealed class PreinstallEquipItemModel : ContextView<PreinstallEquipItemContext>;

/// <summary>The row of gear that could go into a set.</summary>
public sealed class PreinstallBgEquipItemModel : ContextView<PreinstallBgEquipItemContext>;

/// <summary>Marks a place of a set.</summary>
public sealed class PreinstallEquipSiteItemModel : Component;
