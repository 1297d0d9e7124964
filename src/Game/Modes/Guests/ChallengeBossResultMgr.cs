/*
 * Reports the end of a fight with a town guest to the server and shows what the answer brings.
 * SendInfo posts the outcome; BossLevelEndResultHandle turns the reply into a new cbResultData,
 * updates the heroes who fought and calls Show, unless the player gave up. Show keeps one
 * UIChallengeBossResultCall in a static field and fills it. The confirm button leads to
 * OnSureClick, which resets the dungeon state, closes the page and returns to the lobby.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a fight with a guest has brought.</summary>
public sealed class CbResultData
{
    public long diamond, gold, zhanduiExp, zhanduiLvl;

    /// <summary>What the player did in this fight and in all of today, and the neighbours; the guest's health.</summary>
    public long damage, today, others, left, most;

    /// <summary>The player's place among today's helpers.</summary>
    public int rank;
    public List<ItemData> rewardItem = [];

    /// <summary>Those who were there.</summary>
    public List<HeroData> heroItem = [];
}

/// <summary>Settles the fight with a guest of the town, and shows what it has brought.</summary>
[PerAccount]
public sealed class ChallengeBossResultMgr : CHandleBase
{
    private const int Guests = 48;

    public static CbResultData cbResultData = new();

    private static ChallengeBossResultMgr? instance;
    private static UIChallengeBossResultCall? view;

    /// <summary>
    /// The newest object made becomes the shared one, so Instance() builds its own, without a
    /// manager, only when none exists yet.
    /// </summary>
    public ChallengeBossResultMgr(CHandleMgr? mgr) : base(mgr) => instance = this;

    public static ChallengeBossResultMgr Instance() => instance ??= new ChallengeBossResultMgr(null);

    public override void RegistAllHandle() => RegistHandle(MessageID.pve_worldboss_settlement_ret, BossLevelEndResultHandle);

    /// <param name="isWin">0 for who gave up.</param>
    /// <param name="hero">The line-up; none for who gave up.</param>
    public void SendInfo(int targetId, int isWin, float damage, object? hero)
    {
        var told = new JsonMap { ["arg1"] = targetId, ["arg2"] = isWin, ["arg3"] = damage, ["arg4"] = hero };
        // Time, highest damage and hero are added only while a battle scene is alive; otherwise
        // the message carries just the four arguments.
        if (SceneBaseManager.instance.Alive() is { } battle)
            (told["passTime"], told["damageMax"], told["heroId"]) =
                (battle.battleTime, battle.currentBattleMaxDamage, battle.maxbattleHeroid);
        MessageController.Instance.Send(MessageID.pve_worldboss_settlement_req, told, C2SMessageType.ActiveWait);
    }

    /// <summary>Back to the lobby, to see how the guest is now.</summary>
    public static void OnSureClick()
    {
        (GameLibrary.dungeonId, GameLibrary.isPVP3, Global.isFB, GameLibrary.mapId, GameLibrary.dungeonType,
            GameLibrary.chooseFB) = (0, false, false, 0, 1, "");
        // Only the ids are zeroed, and the array keeps its length. The heroes in
        // worldBossFightTeam stay.
        Array.Clear(Global.worldBossFightHero);
        view?.CloseUI();
        view = null;
        // With isSkipFunction set, Enter is not called at all. Otherwise the guest's state is
        // asked for only if Enter returns true.
        if (DataDefine.isSkipFunction || CityWays.Enter(Guests))
            UIChallengeBossPanelMgr.Instance().SendInfo();
    }

    private static bool BossLevelEndResultHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
        {
            // Nobody stays behind in a fight that is over.
            SceneBaseManager.GoHome();
            return false;
        }

        var told = packet.data!;
        // A whole new object drops the rewards and heroes of the last fight. The highest health is
        // kept at 1 or more because ShowHelp divides by it.
        cbResultData = new CbResultData
        {
            diamond = AscertainUtil.TryGetLong(told, "diamond", 0), gold = AscertainUtil.TryGetLong(told, "gold", 0),
            zhanduiExp = AscertainUtil.TryGetInt(told, "aep", 0), zhanduiLvl = AscertainUtil.TryGetInt(told, "level", 0),
            damage = AscertainUtil.TryGetLong(told, "damage", 0), today = AscertainUtil.TryGetLong(told, "today", 0),
            others = AscertainUtil.TryGetLong(told, "others", 0), left = AscertainUtil.TryGetInt(told, "hp", 0),
            most = Math.Max(1, AscertainUtil.TryGetInt(told, "max_hp", 1)), rank = AscertainUtil.TryGetInt(told, "rank", 0),
        };
        foreach (var thing in Maps(told, "item"))
        {
            if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(AscertainUtil.TryGetInt(thing, "id", 0),
                AscertainUtil.TryGetInt(thing, "at", 0), "") is { } item)
                cbResultData.rewardItem.Add(item);
        }

        foreach (var one in Maps(told, "hero"))
        {
            var id = AscertainUtil.TryGetLong(one, "heroId", 0);
            // Heroes are matched by id against the line-up, and unknown ones are passed over. The
            // match is the line-up's own object, so its new level and experience show there too.
            if (Array.Find(Global.worldBossFightTeam, hero => hero is not null && hero.id == id) is not { } known)
                continue;
            known.lvl = AscertainUtil.TryGetInt(one, "level", known.lvl);
            known.SetExps(AscertainUtil.TryGetInt(one, "aep", known.exps));
            cbResultData.heroItem.Add(known);
        }

        // For a player who gave up, the results are stored all the same; only the page is left
        // out.
        if (SceneChalangeBoss.instance.Alive() is { IsGivenUp: false } scene)
            Show(scene);
        return true;
    }

    private static IEnumerable<JsonMap> Maps(JsonMap data, string key) =>
        (data.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? [];

    private static void Show(SceneChalangeBoss scene)
    {
        // A page still standing is not opened twice, but one whose object has been destroyed no
        // longer counts.
        if (UiRoot.Current == null || view is not null && view.gameObject != null)
            return;
        SceneUIManager.instance.Alive()?.HideUI();
        view = new UIChallengeBossResultCall(UiRoot.Current.Object);
        view.Fill(cbResultData, scene);
    }
}

/// <summary>The page after a fight with a guest: what was left behind, and who did what.</summary>
public sealed class UIChallengeBossResultCall
{
    private const string Panels = "Prefab/UIPanel/";

    public readonly SceneObject gameObject;

    public UIChallengeBossResultCall(SceneObject root)
    {
        gameObject = ResourceManager.Instance.LoadPrefab(Panels + "ChallengeBossResultPanel")!.Copy(root);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
        GUIManager.Instance.Set2Top(gameObject);
        // The result is read at the click, so the button shows the heroes of the latest answer.
        gameObject.Find<GUISingleButton>("CBRewardPanel/damageInfoBtn").onClick = static () =>
            CityWays.OpenBeside(UIPanelID.UIDamageInfoPanel, ChallengeBossResultMgr.cbResultData.heroItem,
                PlayerDamagePanelType.WorldBoss);
        gameObject.Find<GUISingleButton>("CBRewardPanel/SureBtn").onClick = ChallengeBossResultMgr.OnSureClick;
    }

    public void Fill(CbResultData result, GuestScene scene)
    {
        if (result.left > 0)
            gameObject.Find<Label>("UI_Wins_BOSS/UI_Wins_002/UI_Celebrate_Words").Text = TI18N.GetLang("GuestStillAwake");
        // This needs the dungeonId of the fight, which OnSureClick sets to 0. An unknown level
        // gives an empty name.
        ShowHelp(result, Tables.Row<SceneNode>(GameLibrary.dungeonId)?.SceneName ?? "");
        var grid = gameObject.Find<Grid>("CBRewardPanel/Things/ItemGrid");
        var pattern = ResourceManager.Instance.LoadPrefab(Panels + "GoodGeneralItem")!;
        // Each row is named after its index, starting at 0.
        foreach (var (at, thing) in result.rewardItem.Index())
        {
            var row = pattern.Copy(grid.Object);
            (row.Name, row.Active) = ($"{at}", true);
            GuestGoods.Show(row, thing);
        }

        grid.LayOut();
        // All three parts of the gold line appear or vanish together.
        var hasGold = result.gold > 0;
        foreach (var part in (ReadOnlySpan<string>)["GoldBack", "Sprite (5)", "PlayerAddGold"])
            gameObject.Find("CBRewardPanel/" + part)!.Active = hasGold;
        gameObject.Find<Label>("CBRewardPanel/PlayerAddGold").Text = "+" + FerrowUtil.Amount(result.gold);
        var hint = gameObject.Find("Advice")!;
        hint.Active = scene.Advice.Length > 0;
        hint.Find<Label>("Label").Text = scene.Advice;
    }

    /// <summary>How the guest is, and whose doing that is, as the ranking counts it.</summary>
    private void ShowHelp(CbResultData result, string guest)
    {
        var sheet = gameObject.Find("Help")!;
        // The cast comes before the division, or whole numbers would give 0 for a wounded guest.
        // With 300 left of 1000 and 200 damage, After shows 0.3 and Before 0.5. With 900 left the
        // sum would be 1.1, so Before is capped at 1.
        var rest = (float)result.left / result.most;
        sheet.Find<GUISingleProgressBar>("Before").InValue(Math.Min(1, rest + (float)result.damage / result.most), 1);
        sheet.Find<GUISingleProgressBar>("After").InValue(rest, 1);
        foreach (var (name, text) in (ReadOnlySpan<(string, string)>)
        [
            ("BossName", guest), ("Left", UIChallengeBossPanelMgr.GetBloodPercentText(rest)), ("Damage", Number(result.damage)),
            ("Today", Number(result.today)), ("Others", Number(result.others)),
            ("Rank", result.rank.ToString(CultureInfo.InvariantCulture)),
        ])
            sheet.Find<Label>(name).Text = text;
    }

    /// <summary>
    /// Groups digits the same way in every language: 1234567 becomes 1,234,567.
    /// </summary>
    private static string Number(long damage) => damage.ToString("N0", CultureInfo.InvariantCulture);

    public void CloseUI()
    {
        // The object may already be gone, for instance with its scene.
        if (gameObject != null)
            gameObject.Destroy();
    }
}
