/*
 * Shows how a run ended and leads back to the city. Show gathers the rewards and the team into
 * EndlessTrialResultData, builds a UIEndlessTrialResultCall and fills it from the scene, then puts
 * the fight's own display away. The page hands its clicks back through IUIEndlessTrialResultCall,
 * and all ways out go through Leave, which notes the panel to open at home. Close must run before
 * Show can open another result while the old page still exists.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a run has brought, and who was there.</summary>
public sealed class EndlessTrialResultData
{
    public long diamond, gold, zhanduiExp, zhanduiLvl;
    public List<ItemData> rewardItem = [];

    /// <summary>Everybody; those who fought from the start; those who came when called.</summary>
    public List<HeroData> heroItem = [], main_heroItem = [], assis_HeroListItem = [];

    /// <summary>The things that the server has given.</summary>
    public static List<ItemData> Read(JsonMap told) =>
        [.. (told.GetValueOrDefault("item") as Array ?? Array.Empty<object>()).OfType<JsonMap>()
        .Select(static thing =>
            GoodsDataOperation.Instance.SetItemDataByIdAndCount(AscertainUtil.TryGetInt(thing, "id", 0),
                AscertainUtil.TryGetInt(thing, "at", 0), "")).OfType<ItemData>()];
}

/// <summary>What the player does with the result of a run.</summary>
public interface IUIEndlessTrialResultCall
{
    void OnClickBack(SceneObject? go);

    void OnHeroBtn();

    void OnEquipBtn();

    void OnShopBtn();

    void OnAltarBtn();

    void OnDamageInfoBtn();
}

/// <summary>Shows what a run on the breakwater has brought, and leads home from there.</summary>
[PerAccount]
public sealed class UIEndlessTrialResultMgr() : CHandleBase(null), IUIEndlessTrialResultCall
{
    /// <summary>
    /// Places 0 to 2 of the team fight from the start; higher ones are those called in.
    /// </summary>
    private const int MainPlaces = 3;

    private static UIEndlessTrialResultMgr? instance;

    /// <summary>
    /// Replaced as a whole by each Show that opens a page; the damage panel reads its heroes from
    /// here.
    /// </summary>
    public EndlessTrialResultData resultData = new();
    private UIEndlessTrialResultCall? view;

    /// <summary>
    /// Made at the first use, and without a CHandleMgr, unlike the manager of the mode's own page.
    /// </summary>
    public static UIEndlessTrialResultMgr Instance => instance ??= new UIEndlessTrialResultMgr();

    /// <summary>Opens the result, once.</summary>
    public void Show(List<ItemData> itemDataList)
    {
        // A second call is ignored while the page stands. If the prefab couldn't be loaded
        // gameObject is null, and a later call tries again.
        if (view?.gameObject != null)
            return;
        resultData = new EndlessTrialResultData { rewardItem = itemDataList };
        // The index counts empty places too, so it is the place in the team and not the number of
        // the hero. With heroes in places 0, 2 and 3, the first two are main heroes and the third
        // was called in.
        foreach (var (place, hero) in Global.endlessTrialFightTeam.Index())
        {
            if (hero == null)
                continue;
            resultData.heroItem.Add(hero);
            (place < MainPlaces ? resultData.main_heroItem : resultData.assis_HeroListItem).Add(hero);
        }

        view = new UIEndlessTrialResultCall(this);
        // Without a living scene the run counts as lost.
        view.OpenDamageAndRewardPanel(resultData.rewardItem, SceneEndlessTrial.instance.Alive()?.isEndWaveFinished == true);
        // If the scene is gone, the waves held before the run stand in: nextWave 38 gives 37.
        view.ShowReached(SceneEndlessTrial.instance.Alive()?.Held ?? UIEndlessTrialMgr.nextWave - 1,
            SceneEndlessTrial.instance.Alive()?.Strongest);
        // The fight's display goes only after the page has read the scene.
        SceneUIManager.instance.Alive()?.HideUI();
        UIEndlessTrialBattleMgr.Instance.Exit();
    }

    /// <summary>Home, where the breakwater's page opens again.</summary>
    public void OnClickBack(SceneObject? go) => Leave(UIPanelID.UIEndlessTrial);

    public void OnHeroBtn() => Leave(UIPanelID.UIHeroList);

    public void OnEquipBtn() => Leave(UIPanelID.EquipDevelop);

    public void OnShopBtn() => Leave(UIPanelID.InscriptionAssemblePanel);

    public void OnAltarBtn() => Leave(UIPanelID.UILottery);

    /// <summary>
    /// Takes heroItem, so main heroes and those called in are listed together.
    /// </summary>
    public void OnDamageInfoBtn() =>
        CityWays.OpenBeside(UIPanelID.UIDamageInfoPanel, resultData.heroItem, PlayerDamagePanelType.EndlessTrial);

    /// <summary>The scene is gone.</summary>
    public void Close()
    {
        view?.Close();
        // Lets the next Show open a page again.
        view = null;
    }

    private static void Leave(UIPanelID panel)
    {
        // Noted before the way home begins, so that it is there when the city looks for it.
        Global.backPanelParameter = [panel];
        SceneBaseManager.GoHome();
    }
}

/// <summary>The result's page.</summary>
public sealed class UIEndlessTrialResultCall
{
    /// <summary>
    /// The buttons under Ways lie in ResultPanel, which is shown only after a lost run.
    /// </summary>
    private const string Panels = "Prefab/UIPanel/", Ways = "ResultPanel/FailedPanel/Grid/";

    /// <summary>
    /// Null if there is no UI root or the prefab can't be loaded. The constructor then binds
    /// nothing, and the public methods return at once.
    /// </summary>
    public readonly SceneObject? gameObject;

    public UIEndlessTrialResultCall(IUIEndlessTrialResultCall calls)
    {
        if (Game.UiRoot is not { } root || ResourceManager.Instance.LoadPrefab(Panels + "EndlessTrialResultPanel")
            is not { } template)
            return;
        gameObject = template.Copy();
        FerrowUtil.SetParent(gameObject, root);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
        GUIManager.Instance.Set2Top(gameObject);
        // OnClickBack doesn't use its argument, so null will do.
        Bind("CBRewardPanel/Back", () => calls.OnClickBack(null));
        Bind(Ways + "HeroBtn", calls.OnHeroBtn);
        Bind(Ways + "EquipBtn", calls.OnEquipBtn);
        Bind(Ways + "ShopBtn", calls.OnShopBtn);
        Bind(Ways + "AltarBtn", calls.OnAltarBtn);
        Bind("damageInfoBtn", calls.OnDamageInfoBtn);
    }

    public void OpenDamageAndRewardPanel(List<ItemData> things, bool isWon)
    {
        if (gameObject == null)
            return;
        (gameObject.Find("UI_Wins")!.Active, gameObject.Find("UI_Lose")!.Active) = (isWon, !isWon);
        gameObject.Find("ResultPanel")!.Active = !isWon; // nobody gets further than to the last wave
        gameObject.Find("CBRewardPanel/Nothing")!.Active = things.Count == 0;
        var grid = gameObject.Find("CBRewardPanel/Things/ItemGrid")!;
        // The signs of victory and defeat are already set here, so a missing cell prefab costs
        // only the list of things.
        if (ResourceManager.Instance.LoadPrefab(Panels + "GoodGeneralItem") is not { } pattern)
            return;
        foreach (var (number, item) in things.Index())
        {
            var cell = pattern.Copy();
            FerrowUtil.SetParent(cell, grid);
            cell.Name = number.ToString(CultureInfo.InvariantCulture);
            GuestGoods.Show(cell, item);
        }

        // Asked for once, after all cells are in the grid.
        grid.GetComponent<Grid>()!.LayOutLater();
    }

    /// <summary>How many waves were held today, and what that is worth beside the best run.</summary>
    /// <param name="last">Who was too much.</param>
    public void ShowReached(int held, CharacterState? last)
    {
        if (gameObject == null)
            return;
        Say("Held", "breakwater_held", held);
        // Without a record the larger number is shown: 12 held with a best of 37 gives 37. The
        // best thus never reads lower than the run above it.
        if (UIEndlessTrialBattleMgr.IsRecord(held))
            Say("Record", "breakwater_record", held);
        else
            Say("Record", "breakwater_best", Math.Max(held, UIEndlessTrialMgr.highWave));
        // The cast cuts decimals off: 0.256 of the health reads 25, and 0.004 would read 0 but is
        // raised to 1.
        if (last != null)
            gameObject.Find<Label>("ResultPanel/FailedPanel/Hint").Text =
                string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("breakwater_near"),
                last.CharData?.attrNode?.name ?? "", Math.Max(1, (int)(100 * last.hpPercent)));
    }

    public void Close()
    {
        if (gameObject != null)
            gameObject.Destroy();
    }

    /// <summary>
    /// The label is a child of Reached, and the number goes into the placeholder of the translated
    /// text.
    /// </summary>
    private void Say(string label, string text, int number) => gameObject!.Find<Label>("Reached/" + label).Text =
        string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(text), number);

    private void Bind(string path, Action press)
    {
        // The path must exist in the prefab, as the result is used unchecked. A child with its own
        // button component gets the action there; any other gets it through Notices.
        var button = gameObject!.Find(path)!;
        if (button.GetComponent<GUISingleButton>() is { } known)
            known.onClick = () => press();
        else
            Notices.Of(button).Click = _ => press();
    }
}
