/*
 * Holds the bindable state behind the screens for named sets of gear: a context for a set's row,
 * for a place of a set, for a piece that could go into one, and for each of the two views.
 * Assigning Data to a row or place copies the model's values into its DataProperty objects at that
 * moment, so a later change to the model shows only after Data is assigned again or a property is
 * written directly. Clicks go the other way: the click methods call delegates filled in by the
 * views and pass the context itself, so one handler can serve all rows.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The row of a named set.</summary>
public sealed class PreinstallEquipItemContext : DataContext
{
    public Action<PreinstallEquipItemContext>? m_PreinstallEquipItemBtnClicked;
    /// <summary>
    /// PreinstallModel puts its rename handler here. PreinstallUseModel passes its choosing handler
    /// for both delegates, so there a click on the name selects the set.
    /// </summary>
    public Action<PreinstallEquipItemContext>? m_ChangeNameBtnClicked;

    public DataProperty<string?> NameLabelProperty { get; } = new();

    public DataProperty<int> LvLabelProperty { get; } = new();

    public DataProperty<string?> HeroIconProperty { get; } = new();

    public DataProperty<string?> HeroAtlasProperty { get; } = new();

    /// <summary>
    /// Not set by Data. PreinstallRows.Choose clears it on the row chosen before and then sets it
    /// on the new one, which also works when both are the same row.
    /// </summary>
    public DataProperty<bool> SeletIsShowProperty { get; } = new();

    public DataProperty<bool> IsShowProperty { get; } = new();

    /// <summary>
    /// Null is stored but leaves the labels and icons as they were. A set with heroID 0 gets IsShow
    /// false and a null atlas and icon, which wipes the face of an earlier hero.
    /// </summary>
    public EquipPreinstallItem? Data
    {
        get;
        set
        {
            field = value;
            if (value == null)
                return;
            (NameLabel, LvLabel, IsShow) = (value.name, value.level, value.heroID != 0);
            (HeroAtlas, HeroIcon) = Wearer.Of(value.heroID);
        }
    }

    public string? NameLabel { get => NameLabelProperty.Value; set => NameLabelProperty.Value = value; }

    public int LvLabel { get => LvLabelProperty.Value; set => LvLabelProperty.Value = value; }

    public string? HeroIcon { get => HeroIconProperty.Value; set => HeroIconProperty.Value = value; }

    public string? HeroAtlas { get => HeroAtlasProperty.Value; set => HeroAtlasProperty.Value = value; }

    /// <summary>It is the chosen set.</summary>
    public bool SeletIsShow { get => SeletIsShowProperty.Value; set => SeletIsShowProperty.Value = value; }

    /// <summary>It is for a hero.</summary>
    public bool IsShow { get => IsShowProperty.Value; set => IsShowProperty.Value = value; }

    public void OnPreinstallEquipItemClicked() => m_PreinstallEquipItemBtnClicked?.Invoke(this);

    public void OnChangeNameBtnClicked() => m_ChangeNameBtnClicked?.Invoke(this);
}

/// <summary>A place of a named set.</summary>
public sealed class PreinstallEquipSiteItemContext : DataContext
{
    private const string EmptyFrame = "zb_wuzhuangbei";

    /// <summary>
    /// Handed in through PreinstallRows.MakePlaces: one view only shows a tip, the other marks the
    /// place and describes its gear.
    /// </summary>
    public Action<PreinstallEquipSiteItemContext>? OnPreinstallEquipSiteItemClicked;

    public DataProperty<string?> EquipSiteDesProperty { get; } = new();

    /// <summary>
    /// Starts with the empty frame so that a place looks vacant before Data is first assigned.
    /// </summary>
    public DataProperty<string?> EquipFrameIconProperty { get; } = new(EmptyFrame);

    public DataProperty<string?> EquipIconProperty { get; } = new("");

    /// <summary>
    /// Data leaves this alone, so the mark stays on the same place when another set is chosen. The
    /// view's OnItemClicked moves it and OnCloseBtnClicked clears it.
    /// </summary>
    public DataProperty<bool> SelectIconIsShowProperty { get; } = new();

    /// <summary>
    /// The frame and icon go back to the empty look before anything is tested. Without that, a
    /// place reused for another set would keep the icon of the former piece.
    /// </summary>
    public EquipData? Data
    {
        get;
        set
        {
            field = value;
            (EquipFrameIcon, EquipIcon) = (EmptyFrame, "");
            // With null the place looks empty but keeps its former description.
            if (value == null)
                return;
            // EquipId 0 means that nothing lies in the place. An id without EquipItemData also
            // keeps the empty look, and both cases still get their description below.
            if (value.EquipId != 0 && value.EquipItemData is { } item)
                (EquipFrameIcon, EquipIcon) = (item.GradIconName, item.Node.icon_name);
            // The prefix is a colour tag; it is not closed, so it covers the whole description.
            EquipSiteDes = "[80aac9]" + value.siteDes;
        }
    }

    public string? EquipSiteDes { get => EquipSiteDesProperty.Value; set => EquipSiteDesProperty.Value = value; }

    public string? EquipFrameIcon { get => EquipFrameIconProperty.Value; set => EquipFrameIconProperty.Value = value; }

    public string? EquipIcon { get => EquipIconProperty.Value; set => EquipIconProperty.Value = value; }

    public bool SelectIconIsShow { get => SelectIconIsShowProperty.Value; set => SelectIconIsShowProperty.Value = value; }

    public void OnItemClicked() => OnPreinstallEquipSiteItemClicked?.Invoke(this);
}

/// <summary>Gear that could go into a named set.</summary>
public sealed class PreinstallBgEquipItemContext : DataContext
{
    /// <summary>
    /// Id of the language text that is joined with the row's props_lv to make the level label.
    /// </summary>
    private const int Level = 101476;

    public Action<PreinstallBgEquipItemContext>? m_OnItemBtnClicked;

    public DataProperty<string?> EquipFrameIconProperty { get; } = new();

    public DataProperty<string?> ItemIconProperty { get; } = new();

    public DataProperty<string?> ItemIconAltasProperty { get; } = new();

    public DataProperty<string?> NameLabelProperty { get; } = new();

    public DataProperty<string?> LevelLabelProperty { get; } = new();

    public DataProperty<string?> HeroIconProperty { get; } = new();

    public DataProperty<string?> HeroAtlasProperty { get; } = new();

    public DataProperty<long> CountLabelProperty { get; } = new();

    public DataProperty<bool> IsShowProperty { get; } = new();

    /// <summary>
    /// Data sets neither this nor SelectIconIsShow, so both marks outlast a change of piece until
    /// someone writes them.
    /// </summary>
    public DataProperty<bool> RecommendIconProperty { get; } = new();

    public DataProperty<bool> SelectIconIsShowProperty { get; } = new();

    /// <summary>
    /// Null is stored and the rest stays as it was. One kind of gear can have several entries:
    /// EquipPreinstallModel.Return raises the Count of the entry with heroId 0, but adds a hero's
    /// piece as its own entry with Count 1. IsShow and the face tell these apart.
    /// </summary>
    public EquipBagItemData? Data
    {
        get;
        set
        {
            field = value;
            if (value == null)
                return;
            var row = value.Node;
            (ItemIconAltas, EquipFrameIcon, ItemIcon) = (row.icon_atlas, value.GradIconName, row.icon_name);
            NameLabel = GoodsDataOperation.Instance.JointEquipNameColour(row.name, value.GradeTYPE);
            (CountLabel, LevelLabel, IsShow) =
                (value.Count, FerrowUtil.WithLevel(TI18N.GetLang(Level), row.props_lv), value.heroId != 0);
            (HeroAtlas, HeroIcon) = Wearer.Of(value.heroId);
        }
    }

    public string? EquipFrameIcon { get => EquipFrameIconProperty.Value; set => EquipFrameIconProperty.Value = value; }

    public string? ItemIcon { get => ItemIconProperty.Value; set => ItemIconProperty.Value = value; }

    public string? ItemIconAltas { get => ItemIconAltasProperty.Value; set => ItemIconAltasProperty.Value = value; }

    public string? NameLabel { get => NameLabelProperty.Value; set => NameLabelProperty.Value = value; }

    public string? LevelLabel { get => LevelLabelProperty.Value; set => LevelLabelProperty.Value = value; }

    public string? HeroIcon { get => HeroIconProperty.Value; set => HeroIconProperty.Value = value; }

    public string? HeroAtlas { get => HeroAtlasProperty.Value; set => HeroAtlasProperty.Value = value; }

    public long CountLabel { get => CountLabelProperty.Value; set => CountLabelProperty.Value = value; }

    /// <summary>A hero wears it.</summary>
    public bool IsShow { get => IsShowProperty.Value; set => IsShowProperty.Value = value; }

    public bool RecommendIcon { get => RecommendIconProperty.Value; set => RecommendIconProperty.Value = value; }

    public bool SelectIconIsShow { get => SelectIconIsShowProperty.Value; set => SelectIconIsShowProperty.Value = value; }

    public void OnItemBtnClicked() => m_OnItemBtnClicked?.Invoke(this);
}

/// <summary>What the view of the named sets binds to.</summary>
public sealed class PreinstallContext : DataContext
{
    /// <summary>
    /// PreinstallModel hooks up its handlers in OnStarted; a click before that finds null and is
    /// dropped by the ?.Invoke below.
    /// </summary>
    public OnBtnClickedDelegate? m_OnEquipIngClicked;
    public OnBtnClickedDelegate? m_OnEquipDischargeClicked;
    public OnBtnClickedDelegate? m_OnBgBoxBtnClicked;
    public OnBtnClickedDelegate? m_CloseBtnClicked;
    public OnBtnClickedDelegate? m_OnFilterBtnClicked;

    public DataProperty<string?> TitleLabelProperty { get; } = new();

    /// <summary>
    /// HideTips clears this flag together with the two below, so a new tip flag has to be added
    /// there as well.
    /// </summary>
    public DataProperty<bool> EquipTipIsShowProperty { get; } = new();

    public DataProperty<bool> EquipSiteTipIsShowProperty { get; } = new();

    public DataProperty<bool> EquipSiteAndEquipTipIsShowProperty { get; } = new();

    /// <summary>The places of the chosen set, all sets, and what could go into them.</summary>
    public DataList<PreinstallEquipSiteItemContext> Items { get; } = [];

    /// <summary>
    /// Rows stand in the order of equipPreinstallList. RefreshPreinstallName relies on it and takes
    /// the row at index - 1, so set 3 must be the third row; an index outside the list changes
    /// nothing.
    /// </summary>
    public DataList<PreinstallEquipItemContext> preinstallItems { get; } = [];

    public DataList<PreinstallBgEquipItemContext> changeEquipItems { get; } = [];

    public string? TitleLabel { get => TitleLabelProperty.Value; set => TitleLabelProperty.Value = value; }

    public bool EquipTipIsShow { get => EquipTipIsShowProperty.Value; set => EquipTipIsShowProperty.Value = value; }

    public bool EquipSiteTipIsShow { get => EquipSiteTipIsShowProperty.Value; set => EquipSiteTipIsShowProperty.Value = value; }

    public bool EquipSiteAndEquipTipIsShow { get => EquipSiteAndEquipTipIsShowProperty.Value; set =>
        EquipSiteAndEquipTipIsShowProperty.Value = value; }

    public void OnEquipIngBtnClicked() => m_OnEquipIngClicked?.Invoke(this);

    public void OnEquipDischargeBtnClicked() => m_OnEquipDischargeClicked?.Invoke(this);

    public void OnBgBoxBtnClicked() => m_OnBgBoxBtnClicked?.Invoke(this);

    public void OnCloseBtnClicked() => m_CloseBtnClicked?.Invoke(this);

    public void OnFilterBtnClicked() => m_OnFilterBtnClicked?.Invoke(this);
}

/// <summary>What the look at the named sets beside the wearing view binds to.</summary>
public sealed class PreinstallUseContext : DataContext
{
    public OnBtnClickedDelegate? m_OnUsePreinstallClicked;
    /// <summary>
    /// Leads to the tab where sets are edited, by setting MTableindex of the equipment page;
    /// nothing happens if that page is not alive.
    /// </summary>
    public OnBtnClickedDelegate? m_OnCompilePreinstallClicked;
    public OnBtnClickedDelegate? m_OnBgBoxBtnClicked;
    /// <summary>
    /// The handler unmarks and forgets the chosen place, then hides the list of sets in the wearing
    /// view.
    /// </summary>
    public OnBtnClickedDelegate? m_CloseBtnClicked;

    public DataProperty<string?> TitleLabelProperty { get; } = new();

    /// <summary>
    /// Follows the clicked place: gear in it shows the tip, EquipId 0 hides it, and a place without
    /// Data leaves it unchanged.
    /// </summary>
    public DataProperty<bool> EquipSiteTipIsShowProperty { get; } = new();

    /// <summary>
    /// Choosing a set turns this on and the use button turns it off. Since PreinstallRows.Fill
    /// chooses the first row, a list that is not empty opens with its places showing.
    /// </summary>
    public DataProperty<bool> PreinstallBgIsShowProperty { get; } = new();

    public DataList<PreinstallEquipItemContext> preinstallItems { get; } = [];

    /// <summary>
    /// Six contexts are made in OnStarted and then reused, with only their Data changing. The
    /// element at i takes equipSite[i + 1], so element 0 shows place 1 and element 5 shows place 6.
    /// </summary>
    public DataList<PreinstallEquipSiteItemContext> Items { get; } = [];

    public string? TitleLabel { get => TitleLabelProperty.Value; set => TitleLabelProperty.Value = value; }

    public bool EquipSiteTipIsShow { get => EquipSiteTipIsShowProperty.Value; set => EquipSiteTipIsShowProperty.Value = value; }

    /// <summary>The places of the chosen set show.</summary>
    public bool PreinstallBgIsShow { get => PreinstallBgIsShowProperty.Value; set => PreinstallBgIsShowProperty.Value = value; }

    public void OnUsePreinstallBtnClicked() => m_OnUsePreinstallClicked?.Invoke(this);

    public void OnCompilePreinstallBtnClicked() => m_OnCompilePreinstallClicked?.Invoke(this);

    public void OnBgBoxBtnClicked() => m_OnBgBoxBtnClicked?.Invoke(this);

    public void OnCloseBtnClicked() => m_CloseBtnClicked?.Invoke(this);
}
