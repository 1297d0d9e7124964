using Harbour.Engine;

namespace Harbour.Game;

// Labels find their texts by themselves. These panels have something more to settle when they appear.

/// <summary>The city: its way to the first top-up is called otherwise once the gift was taken.</summary>
public sealed class UIMajorCityDefaultPanleLocalizationCtrl : Component
{
    private const int GiftTaken = 2;

    public static UIMajorCityDefaultPanleLocalizationCtrl? Instance;

    public Label? firstChargeLabel;

    protected override void OnCreated()
    {
        Instance = this;
        if (playerData.GetInstance().selfData.fRecharge != GiftTaken || firstChargeLabel == null)
            return;
        FerrowUtil.ToLocalTin18(firstChargeLabel, 102233);
        FerrowUtil.SetLabelConfig(firstChargeLabel, 102233);
    }
}

/// <summary>The offer of the first top-up, by which others reach its panel.</summary>
public sealed class UIFirstChargePanelLocalizationCtrl : Component
{
    public static UIFirstChargePanelLocalizationCtrl? Instance;

    protected override void OnCreated() => Instance = this;
}

/// <summary>The bank covers the whole screen: the city rests behind it.</summary>
public sealed class UIChargePanelLocalizationCtrl : Component
{
    protected override void OnStarted() => ShowOrHideModel.ShowEvent?.Invoke(false);

    protected override void OnDestroyed() => ShowOrHideModel.ShowEvent?.Invoke(true);
}
