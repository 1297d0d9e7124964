/*
 * Holds the state that the gear view binds to, and hands its clicks on. The click methods decide
 * nothing themselves: they call a delegate that other code has set, with this context as the
 * argument. Until that delegate is set, the click does nothing.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the view for putting gear on and taking it off binds to.</summary>
public sealed class ReloadingContext : DataContext
{
    /// <summary>
    /// The delegates are plain fields: assigning with = drops handlers added before, while += keeps
    /// them.
    /// </summary>
    public OnBtnClickedDelegate? m_OnFilterBtnClicked;
    public OnBtnClickedDelegate? m_GoodsGetEquipSiteWayClicked;
    public OnBtnClickedDelegate? m_OnGoodsGetEquipWayClicked;
    public OnBtnClickedDelegate? m_OnShareEquipSiteClicked;
    public OnBtnClickedDelegate? m_OnShareEquipClicked;
    public OnBtnClickedDelegate? m_OnEquipIngClicked;
    public OnBtnClickedDelegate? m_OnEquipDischargeClicked;
    public Action? m_InitEquipmentSite;

    public DataProperty<bool> RecommendEquipIsShowProperty { get; } = new();

    public DataProperty<bool> NoRecommendEquipIsShowProperty { get; } = new();

    public DataProperty<bool> PreinstallListIsShowProperty { get; } = new();

    /// <summary>The hero's places.</summary>
    public DataList<EquipmentSiteItemContext> Items { get; } = [];

    /// <summary>Stays empty: a wrapping list shows what could be worn.</summary>
    public DataList<ChangeEquipItemContext> changeEquipItems { get; } = [];

    /// <summary>
    /// Keeps no copy of its own: reads and writes go to the property's Value, so code and bindings
    /// share one flag. ReloadingModel.InitEquipListData reads it after Recommend() to decide
    /// whether the recommended piece leaves the list.
    /// </summary>
    public bool RecommendEquipIsShow { get => RecommendEquipIsShowProperty.Value; set => RecommendEquipIsShowProperty.Value = value; }

    public bool NoRecommendEquipIsShow { get => NoRecommendEquipIsShowProperty.Value; set => NoRecommendEquipIsShowProperty.Value = value; }

    public bool PreinstallListIsShow { get => PreinstallListIsShowProperty.Value; set => PreinstallListIsShowProperty.Value = value; }

    public void OnFilterBtnClicked() => m_OnFilterBtnClicked?.Invoke(this);

    public void OnGoodsGetEquipSiteWayBtnClicked() => m_GoodsGetEquipSiteWayClicked?.Invoke(this);

    public void OnGoodsGetEquipWayBtnClicked() => m_OnGoodsGetEquipWayClicked?.Invoke(this);

    public void OnShareEquipSiteBtnClicked() => m_OnShareEquipSiteClicked?.Invoke(this);

    public void OnShareEquipBtnClicked() => m_OnShareEquipClicked?.Invoke(this);

    public void OnEquipIngBtnClicked() => m_OnEquipIngClicked?.Invoke(this);

    public void OnEquipDischargeBtnClicked() => m_OnEquipDischargeClicked?.Invoke(this);

    /// <summary>
    /// Unlike the clicks this passes no context, so a handler that needs one must already hold it.
    /// </summary>
    public void InitEquipmentSite() => m_InitEquipmentSite?.Invoke();
}
