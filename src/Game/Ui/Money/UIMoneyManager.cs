/*
 * Spreads a list of currencies over four fixed places, each a sprite, a label and a button. SetUI
 * or ResetAllUIMoneyData stores the list, Init builds a module for each place and matches modules
 * to the list by index, and the first ShowHandler writes the amounts. After that the player's
 * events bring changes to the place whose moneyType fits. Energy takes its own path, as a count
 * with a maximum.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The currencies at the end of a page's header, up to four. The page makes the bar with
/// <see cref="Control.CreatPrefab(UIPanelID, SceneObject, object[])"/> and names them in their order; amounts keep themselves up
/// to date.
/// </summary>
public sealed class UIMoneyManager : GUIBase
{
    /// <summary>The function of the daily presents.</summary>
    private const int Presents = 68;

    public SceneObject firstObj, secondObj, thirdObj, forthObj;
    /// <summary>
    /// The base class binds public fields to widgets by name, so renaming one cuts it off from the
    /// template.
    /// </summary>
    public GUISingleSprite firstSprite, secondSprite, thirdSprite, forthSprite;
    public GUISingleLabel firstLabel, secondLabel, thirdLabel, forthLabel;
    public GUISingleButton firstBtn, secondBtn, thirdBtn, forthBtn;

    private List<MoneyUIDataModule> MoneyObjectList = [];
    /// <summary>
    /// Entry i belongs to place i. A fifth entry has no place, and looking it up gives null.
    /// </summary>
    private List<MoneyType> moneyTypeList = [];
    private SceneObject[] places = [];
    private playerData? player;
    private bool init;

    public override UIPanelID GetUIKey() => UIPanelID.UIMoney;

    /// <summary>Shows another currency in one of the places; one that is there already changes nothing.</summary>
    public void SetMoneyUIDataByIndexAndType(int index, MoneyType type)
    {
        // Only a place in use can change: with two currencies shown, Math.Min(4, 2) turns index 2
        // away. Before Init there are no modules, so every index is refused.
        if (moneyTypeList.Contains(type) || index < 0 || index >= Math.Min(MoneyObjectList.Count, moneyTypeList.Count))
            return;
        moneyTypeList[index] = type;
        // This comes before Fill, which finds the place by its moneyType.
        MoneyObjectList[index].SetMoneyUIEntrance(type, true, true);
        Fill(type);
    }

    public void ResetAllUIMoneyData(object?[]? types)
    {
        if (types is null)
            return;
        // Null keeps the old list, while an empty one leaves all places unused. Before Init the
        // list is just kept, and Init applies it.
        moneyTypeList = WorthShowing(types);
        SetAllMoneyUI();
        SetAllMoneyData();
    }

    public void SetMoneyValueData(MoneyType type) =>
        GetMoneyUIByType(type)?.SetMoneyLabelValue(GoodsDataOperation.Instance.GetMoneyCount(type));

    public bool IsEnergyType(MoneyType type) => type == MoneyType.Energy;

    public MoneyUIDataModule? GetMoneyUIByType(MoneyType type) => MoneyObjectList.Find(m => m.moneyType == type);

    protected override void SetUI(object?[]? uiParams)
    {
        // The base call sets the state to Loading, without which OnLoadData wouldn't be called a
        // frame later.
        base.SetUI([]);
        if (uiParams is not null)
            moneyTypeList = WorthShowing(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        player = playerData.GetInstance();
        // Same order as MoneyObjectList: Swell finds an index there and uses it here.
        places = [firstObj, secondObj, thirdObj, forthObj];
        MoneyObjectList =
        [
            new(firstSprite, firstLabel, firstBtn), new(secondSprite, secondLabel, secondBtn),
            new(thirdSprite, thirdLabel, thirdBtn), new(forthSprite, forthLabel, forthBtn),
        ];
        SetAllMoneyUI();
        player.ChangeMoneyEvent += OnMoney;
        player.ChangeActionPoint += OnActionPoint;
        player.ChangeActionPointCeiling += OnCeiling;
        foreach (var tween in places.Select(static p => p.GetComponent<GrowTween>()).OfType<GrowTween>())
        {
            tween.ResetToStart();
            // Turns back only while Share is above 0, so a tween that is back at its start rests.
            tween.Finished = () =>
            {
                if (tween.Share > 0)
                    tween.PlayReverse();
            };
        }
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // ShowHandler runs at each showing, but the amounts are read once; the events stay
        // registered while the bar is hidden.
        if (init)
            return;
        init = true;
        SetAllMoneyData();
    }

    protected override void OnLoadData() => Show();

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        // A bar destroyed before its first frame never ran Init and has nothing to take back.
        if (player is null)
            return;
        player.ChangeMoneyEvent -= OnMoney;
        player.ChangeActionPoint -= OnActionPoint;
        player.ChangeActionPointCeiling -= OnCeiling;
    }

    /// <summary>A newcomer has more energy than they can spend: it is shown from when there are presents that bring some.</summary>
    private static List<MoneyType> WorthShowing(object?[] types) =>
        [.. types.OfType<MoneyType>().Where(static type => type != MoneyType.Energy || CityWays.IsOpen(Presents))];

    private void SetAllMoneyUI()
    {
        // Walks the places, not the list, so that those left over from a longer list are reset to
        // None.
        for (var i = 0; i < MoneyObjectList.Count; i++)
        {
            var isUsed = i < moneyTypeList.Count;
            MoneyObjectList[i].SetMoneyUIEntrance(isUsed ? moneyTypeList[i] : MoneyType.None, isUsed, isUsed);
            MoneyObjectList[i].IsOnPressMoneyIcon(MoneyObjectList[i].moneyType);
        }

        if (firstObj.Parent?.GetComponent<Layout>() is { } row)
            row.LayOutLater();
    }

    private void SetAllMoneyData()
    {
        foreach (var type in moneyTypeList)
            Fill(type);
        player?.ChangeActionPointCeilingHandler();
    }

    private void Fill(MoneyType type)
    {
        // Energy needs the table row of the player's level for its maximum; without that row its
        // place stays as it was.
        if (!IsEnergyType(type))
            GetMoneyUIByType(type)?.SetMoneyDataEntrance(GoodsDataOperation.Instance.GetMoneyCount(type),
                GoodsDataOperation.Instance.GetMoneyIconNameByType(type));
        else if (player is not null && Tables.Row<PlayerLevelUpNode>(player.selfData.level) is { } level)
            ShowEnergy(player.baginfo.strength, level.maxPower);
    }

    private void ShowEnergy(int count, int most) =>
        GetMoneyUIByType(MoneyType.Energy)?.SetEnergyValue(GoodsDataOperation.Instance.GetMoneyIconNameByType(MoneyType.Energy),
            count, most);

    private void OnMoney(MoneyType type, long value)
    {
        if (GetMoneyUIByType(type) is not { } place)
            return;
        place.SetMoneyLabelValue(value);
        // Goes by the order of the enum: a type declared with a value above ThroneCoin gets its
        // new amount without swelling.
        if (type <= MoneyType.ThroneCoin)
            Swell(type);
    }

    private void OnActionPoint(ActionPointType type, int count)
    {
        if (player is null)
            return;
        // Vitality has its countdown updated even though the bar doesn't show it here: with a
        // maximum of 100, a count of 100 does so and 101 doesn't.
        if (type == ActionPointType.Vitality && player.actionData.maxVitalityCount >= count)
            player.UpdateCountdownTime(type);
        if (type != ActionPointType.Energy)
            return;
        ShowEnergy(count, player.actionData.maxEnergyCount);
        Swell(MoneyType.Energy);
    }

    private void OnCeiling()
    {
        if (player is not null)
            ShowEnergy(player.baginfo.strength, player.actionData.maxEnergyCount);
    }

    /// <summary>Lets the place of a currency grow for a moment.</summary>
    private void Swell(MoneyType type)
    {
        // FindIndex gives -1 for a currency that isn't shown, and the pattern stops that before it
        // reaches places.
        if (MoneyObjectList.FindIndex(m => m.moneyType == type) is >= 0 and var index
            && places[index].GetComponent<GrowTween>() is { } tween)
            tween.PlayForward();
    }
}
