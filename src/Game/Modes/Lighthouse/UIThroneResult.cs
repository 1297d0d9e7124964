/*
 * Shows how a lighthouse fight ended and leads the player out of it. SetUI takes the outcome, and
 * RefreshUI, called once the panel is shown, picks the winning or losing half. After a victory it
 * also reads the rewards from the battle scene and starts a countdown. The ways out all end in
 * OnDareBtn, which leaves the scene; they differ in what they put into Global.backPanelParameter
 * beforehand.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How a fight in the lighthouse ended: one floor higher, or ways to grow stronger.</summary>
public sealed class UIThroneResult : GUIBase
{
    private const string Cell = "Prefab/UIPanel/AccountItem", Back = "101848";
    private const int Won = 101849, Lost = 101850;
    private const int SecondsToStay = 16;
    private const float BesideDiamonds = 84.2f, MoneyHeight = 25;

    public SceneObject winPanel, losePanel, maskGo;
    public Grid mGrid;
    public Label mDiamond, mGold;
    public GUISingleButton wBackBtn, wDareBtn, heroBtn, equipBtn, shopBtn, altarBtn;

    private bool isWin;
    private CDTimer.CD? cd;

    public override UIPanelID GetUIKey() => UIPanelID.UIThroneResult;

    /// <summary>Whether the fight was won.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // Only a first parameter that is the bool true means victory; null, an empty array or
        // anything else counts as a defeat.
        isWin = uiParams is [true, ..];
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        (wBackBtn.onClick, wDareBtn.onClick) = (OnBackBtn, OnDareBtn);
        heroBtn.onClick = () => SetBackName(UIPanelID.UIHeroList);
        equipBtn.onClick = () => SetBackName(UIPanelID.EquipDevelop);
        shopBtn.onClick = () => SetBackName(UIPanelID.InscriptionAssemblePanel);
        altarBtn.onClick = () => SetBackName(UIPanelID.UILottery);
        Notices.Of(maskGo).Click = _ => OnBackBtn();
    }

    protected override void OnLoadData()
    {
        Show();
        RefreshUI();
    }

    protected override void OnDoDestroy()
    {
        // RemoveCD may get null here, since only a victory starts a countdown, or one that
        // OnDareBtn has already removed.
        CDTimer.GetInstance().RemoveCD(cd);
        base.OnDoDestroy();
    }

    private void RefreshUI()
    {
        (winPanel.Active, losePanel.Active) = (isWin, !isWin);
        (SceneBaseManager.instance.Alive() as TeamFightScene)?.TellDeed((isWin ? winPanel : losePanel).Find("Outcome")!);
        // A defeat has no rewards to show and no countdown, so the panel stays until the player
        // taps.
        if (!isWin)
            return;

        // Without an arena scene, or with data that is no map, an empty map stands in: no items,
        // and gold and diamonds of 0, which hides both labels.
        var told = SceneBaseManager.instance.Alive() is SceneArena battle ? battle.GetData() as JsonMap ?? [] : [];
        SetThroneReward(told);
        SetGoldAndDiamond(AscertainUtil.TryGetInt(told, "gold", 0), AscertainUtil.TryGetInt(told, "diamond", 0));
        BtnTiming(wBackBtn);
    }

    private void SetThroneReward(JsonMap told)
    {
        // Adds up equal ids and keeps the order of their first appearance: 7 twice, 9 once, then 7
        // three times gives one cell for 7 with 5, then one for 9 with 1.
        var reward = new OrderedDictionary<long, int>();
        foreach (var thing in (told.GetValueOrDefault("item") as Array ?? Array.Empty<object>()).OfType<JsonMap>())
        {
            var id = AscertainUtil.TryGetLong(thing, "id", 0);
            reward[id] = reward.GetValueOrDefault(id) + AscertainUtil.TryGetInt(thing, "at", 0);
        }

        // Without the cell's prefab only the items are left out; the caller still shows money and
        // starts the countdown.
        if (ResourceManager.Instance.LoadPrefab(Cell) is not { } pattern)
            return;
        foreach (var (id, count) in reward)
        {
            var cell = pattern.Copy();
            FerrowUtil.SetParent(cell, mGrid.Object);
            cell.GetComponent<AccountItem>()!.RefreshUIItem(id, count);
        }

        mGrid.LayOutLater();
    }

    private void SetGoldAndDiamond(int gold, int diamonds)
    {
        mGold.Object.Active = gold != 0;
        mDiamond.Object.Active = diamonds != 0;
        (mGold.Text, mDiamond.Text) = ("+" + FerrowUtil.Amount(gold), "+" + FerrowUtil.Amount(diamonds));
        mDiamond.Object.LocalPosition = mDiamond.Object.LocalPosition with { Y = MoneyHeight };
        // Gold makes room when diamonds are shown, and otherwise moves to x 0.
        mGold.Object.LocalPosition = new Vector3(diamonds != 0 ? BesideDiamonds : 0, MoneyHeight, 0);
    }

    /// <summary>Whoever does nothing goes back after a while.</summary>
    private void BtnTiming(GUISingleButton button) => cd = CDTimer.GetInstance().AddCD(1, (left, _) =>
    {
        // Only the closing bracket is added here, so the opening one has to come with the
        // translated text.
        button.text = $"{TI18N.GetLang(Back)}{left})";
        if (left == 0)
            OnBackBtn();
    }, SecondsToStay, true);

    /// <summary>To the city, and nothing opens there.</summary>
    private void OnBackBtn()
    {
        Global.backPanelParameter = null;
        OnDareBtn();
    }

    /// <summary>To the city, where the lighthouse opens again.</summary>
    private void OnDareBtn()
    {
        // The countdown goes first, so that it can't call OnBackBtn again while the scene is being
        // left.
        CDTimer.GetInstance().RemoveCD(cd);
        Control.HideGUI(false);
        TeamFightScene.Leave();
        // The report to the platform comes last, because without a platform the method ends here
        // and the player must have left by then.
        if (SDKMgr.Instance.Alive() is not { } platform)
            return;
        if (isWin)
            platform.FinishLevel(TI18N.GetLang(Won));
        else
            platform.FailLevel(TI18N.GetLang(Lost));
    }

    private void SetBackName(UIPanelID panel)
    {
        // Set before OnDareBtn, which leaves this parameter as it finds it.
        Global.backPanelParameter = [panel];
        OnDareBtn();
    }
}
