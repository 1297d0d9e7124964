using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// What its buttons do: fights, sweeps, and what is bought for them.
public sealed partial class UISceneEntry
{
    private const int SweepFunction = 23;
    private const int SweepsFunction = 26;
    private const int AllStars = 3;
    private const int SweepsOfStory = 10;
    private const float Pause = 0.5f;

    /// <summary>Replies after which the dialog does something.</summary>
    private static readonly uint[] Awaited =
        [
            MessageID.pve_reset_elite_dungeon_ret, MessageID.common_buy_someone_ret, MessageID.player_enter_scene_ret, MessageID.common_upgrade_hero_level_ret,
            MessageID.common_upgrade_hero_star_ret, MessageID.common_break_through_hero_ret, MessageID.common_player_hero_fight_capacity_ret,
        ];

    private int cleanoutCount;
    private int SweepVoucher;
    private int BtnCleanout5Number = SweepsOfStory;

    /// <summary>How many the last sweep asked for.</summary>
    public int CleanoutCount => cleanoutCount;

    /// <summary>The roads to supplies are closed once the day's runs are made; in the story one can buy what is missing.</summary>
    public bool CanSweepAgain => IsStory || RunsLeft > 0;

    private static CBattleSend Server => ClientSendDataMgr.GetSingle().GetBattleSend();

    private bool IsElite => scene is { Type: 2 };

    /// <summary>Tries left today, tries bought, the day. A level without a record has none left.</summary>
    private int[]? EliteRecord => scene != null && IsElite ? GameLibrary.mapElite.GetValueOrDefault(scene.SceneId) : null;

    /// <summary>Runs left today on this way to supplies.</summary>
    private int RunsLeft => GameLibrary.eventdList.GetValueOrDefault(Way);

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        switch (messageID)
        {
            // Also comes after a lost connection: only who was let in goes.
            case MessageID.player_enter_scene_ret when Global.isLevelGranted:
                Global.isLevelGranted = false;
                if (SceneManage.Instance.GetSceneID(GameLibrary.chooseFB) is var level and not EnumSceneID.Null)
                    SceneManage.Instance.ChangeScene(level, 3, false, null, null);
                break;
            // Somebody has grown while the dialog lay below their page.
            case MessageID.common_upgrade_hero_level_ret or MessageID.common_upgrade_hero_star_ret or MessageID.common_break_through_hero_ret
                or MessageID.common_player_hero_fight_capacity_ret when HasBegun && !isGrowing:
                ShowTeam();
                break;
            case MessageID.common_buy_someone_ret:
                BuySweepVoucher();
                break;
            case MessageID.pve_reset_elite_dungeon_ret:
                if (EliteRecord is { Length: >= 2 } record)
                    (record[0], record[1], cleanoutCount) = (EliteTries.OfDay, record[1] + 1, EliteTries.OfDay);
                ShowTimes(scene!);
                break;
        }
    }

    /// <summary>Counts the vouchers in the bag anew.</summary>
    public void BuySweepVoucher()
    {
        SweepVoucher = GoodsDataOperation.Instance.GetItemCountById(Voucher);
        LaCleanoutTokenNum.Text = Text(SweepVoucher);
    }

    /// <summary>Asks for so many sweeps. False when something is missing for them; the player is told.</summary>
    public bool CleanoutDungeons(int count)
    {
        if (scene is not { } level || count < 1 || !IsStrengthEnough(count, false))
            return false;
        cleanoutCount = Global.autoScenceCount = count;
        if (IsStory)
            Server.SendFlashDungeonFight(level.bigmap_id, level.SceneId, level.Type, count);
        else
            Server.SendEventFlashDungeonFight(level.bigmap_id, level.SceneId, count, Team);
        Global.isSaoDang = true;
        return true;
    }

    /// <summary>Sweeps have brought something.</summary>
    public void OnCleanoutResult(JsonMap[] item, JsonMap[]? other)
    {
        CityWays.OpenBeside(UIPanelID.UIRaids, item, other, scene);
        if (EliteRecord is { } record)
            record[0] = Math.Max(0, record[0] - Math.Max(1, item.Length));
        ShowTimes(scene!);
    }

    /// <summary>Offers the vouchers that the last sweep lacked.</summary>
    public void ShowBuySweepVoucherPopup()
    {
        var (count, price) = (Math.Max(1, cleanoutCount), PriceOf(Voucher));
        Ask(TI18N.GetLang(101164) + count * price + TI18N.GetLang(101165) + count + TI18N.GetLang(101166), count * price, 101170,
            () => Server.SendBuySomeone(Voucher, count));
    }

    private static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);

    private static int PriceOf(long thing) => GameLibrary.Instance().ItemStateList.GetValueOrDefault(thing)?.cprice?.ElementAtOrDefault(1) ?? 0;

    private static void Ask(string question, int diamonds, int tooFew, Action buy) =>
        UIPopUp.Instance.InitUI(question, UIPopupType.EnSureAndCancel, TI18N.GetLang(101168), TI18N.GetLang(101169), () =>
        {
            if (Player.GetMyMoneyByType(MoneyType.Diamond) >= diamonds)
                buy();
            else
                Tell(TI18N.GetLang(tooFew));
        }, null, -1);

    private static void Tell(string tip) => Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [tip]);

    private void OnBattleBtnClick()
    {
        if (GrowFirst())
            return;
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.Level_EmbattleCli, true);
        if (Global.isRoomTold || !HasPlusIconActive() || SublineTaskManager.Instance.isSublineGuide)
        {
            OnBattleEnterEvent();
            return;
        }

        Global.isRoomTold = true;
        UIPopUp.Instance.InitUI(TI18N.GetLang(101155), UIPopupType.EnSureAndCancel, TI18N.GetLang(101156), TI18N.GetLang(101157), OnLineupBtnClick, OnBattleEnterEvent, -1);
    }

    private void OnBattleEnterEvent()
    {
        SublineTaskManager.Instance.Leave();
        Player.UnlockSystem = null;
        if (scene is not { } level || !IsStrengthEnough(1, true))
            return;
        if (TaskAutoTraceManager._instance.Alive() is { } guide)
            guide.StopTaskAutoFindWay();
        if (level.Type == 1)
            GameLibrary.DungeonStarDic = new() { [level.SceneId] = GameLibrary.LevelStar(level.SceneId) };
        if (!IsStory && RunsLeft < 1)
        {
            Tell(TI18N.GetLang(101160));
            return;
        }

        HeroArrivals.Meet();
        var team = Team;
        if (!IsThere(team.FirstOrDefault()))
        {
            OnLineupBtnClick();
            return;
        }

        SetScenceData(level);
        seenPower.First = seenPower.Last;
        UnsettledFight.SettleFirst();
        if (IsStory)
            Server.SendIntoDungeon(level.bigmap_id, level.SceneId, level.Type, team);
        else
            Server.SendIntoEventDungeon(level.SceneId, team);
        SDKMgr.Instance.Alive()?.StartLevel(IsElite ? level.SceneName + TI18N.GetLang(101158) : level.SceneName);
        BattleBtnEnabele();
        Global.isSaoDang = false;
    }

    /// <summary>The level that is being entered, for everybody who has to know.</summary>
    private void SetScenceData(SceneNode level)
    {
        Global.isFB = true;
        Global.heroFightType = level.playerCount switch
        {
            3 => DungeonHeroFightType.Three,
            1 => DungeonHeroFightType.Single,
            _ => Global.heroFightType,
        };
        (GameLibrary.mapId, GameLibrary.dungeonId, GameLibrary.dungeonType, GameLibrary.chooseFB) =
            (level.bigmap_id, level.SceneId, level.Type, level.MapName);
        if (IsPlain && !GameLibrary.LevelIsPass(level.SceneId))
            CharacterManager.GetOrCreate().SwitchAutoMode(false); // each of them is a new game: what was left to auto was the last one
        if (CharacterManager.player.Alive() is { } unit)
            Player.selfData.SetPos(unit.LocalPosition);
    }

    private void BattleBtnEnabele()
    {
        BtnBattle.SetState(ButtonState.CanClickDisabled);
        CDTimer.GetInstance().AddCD(Pause, (_, _) =>
        {
            if (BtnBattle != null)
                ShowWhetherToFight();
        });
    }

    /// <summary>Without fights left the button only says so.</summary>
    private void ShowWhetherToFight() => BtnBattle.SetState(CanSweepAgain ? ButtonState.Normal : ButtonState.CanClickDisabled);

    /// <summary>Sees whether energy, tries and vouchers are there; if not, offers what is missing.</summary>
    private bool IsStrengthEnough(int count, bool isBattle)
    {
        CheckSystemTime();
        if (Player.baginfo.strength < count * scene!.power_cost)
        {
            CityWays.OpenBeside(UIPanelID.UIBuyEnergyVitality, ActionPointType.Energy);
            return false;
        }

        if (IsElite && (EliteRecord?[0] ?? 0) <= 0)
        {
            OfferReset(EliteRecord?[1] ?? 0);
            return false;
        }

        if (isBattle || SweepVoucher >= count)
            return true;
        cleanoutCount = count;
        ShowBuySweepVoucherPopup();
        return false;
    }

    private void OfferReset(int bought)
    {
        var prices = QvDataNodeTable<ResetLaterNode>.GetSingleton().FindDataByType(1)?.resetStage ?? [];
        if (prices.Length == 0 || bought >= (GameLibrary.GetCurVipNode()?.reset_elite ?? 0))
        {
            Control.ShowGUI(UIPanelID.UIPromptBox, EnumOpenUIType.HalfOrChild, false, [FerrowUtil.GetLanguageConfigValue("LT_cd_18002")]);
            return;
        }

        var price = prices[Math.Min(bought, prices.Length - 1)];
        Ask(TI18N.GetLang(101161) + price + TI18N.GetLang(101162) + EliteTries.OfDay + TI18N.GetLang(101163), price, 101171,
            () => Server.SendResetEliteDungeon(scene!.bigmap_id, scene.SceneId));
    }

    /// <summary>A new day begins with all tries.</summary>
    private void CheckSystemTime()
    {
        if (EliteRecord is { Length: >= 3 } record && record[2] < EliteTries.Today)
            (record[0], record[1], record[2]) = (EliteTries.OfDay, 0, EliteTries.Today);
    }

    private void OnCleanoutBtnClick() => Sweep(SweepFunction, 1);

    private void OnCleanout5BtnClick() => Sweep(SweepsFunction, BtnCleanout5Number);

    private void Sweep(int function, int count)
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.Level_EmbattleCli, true);
        if (DataDefine.isSkipFunction || CityWays.Enter(function))
            CleanoutDungeons(Math.Max(1, count));
    }

    /// <summary>How often one can still fight here today, and so how many sweeps the second button makes.</summary>
    private void ShowTimes(SceneNode level)
    {
        CheckSystemTime();
        BtnCleanout5Number = level.Type == 1 ? SweepsOfStory : IsElite ? Math.Max(0, EliteRecord?[0] ?? 0) : RunsLeft;
        ShowWhetherToFight();
        BtnCleanout5.text = With("UILevelBtnCleanout5", BtnCleanout5Number);
        LaRemainTimes.Text = level.Type == 1 ? HasAllStars(level) ? TI18N.GetLang(101167) : TI18N.GetLang("SweepWithStars")
            : With("UILevelLaRemainTimes", BtnCleanout5Number, IsElite ? EliteTries.OfDay : UIActivtityModel.TimesInfo((ActivityIndex)Way).TotalTimes);
        ShowSweepButtons(level);
    }

    private bool HasAllStars(SceneNode level) => Global.GetStar(StarsOf(level) ?? []) >= AllStars;

    private static string With(string text, params object[] numbers) =>
        string.Format(CultureInfo.InvariantCulture, FerrowUtil.GetLanguageConfigValue(text), numbers);

    /// <summary>Who has won all stars can win again without a fight.</summary>
    private void ShowSweepButtons(SceneNode level)
    {
        var canSweep = HasAllStars(level) && CanSweepAgain;
        Show(BtnCleanout, SweepFunction);
        Show(BtnCleanout5, SweepsFunction);
        // Several sweeps are no choice where one or none is left.
        if (BtnCleanout5Number < 2)
            BtnCleanout5.Object.Active = false;
        Object.Find("Ticket")!.Active = LaCleanoutTokenNum.Object.Active = LaRemainTimes.Object.Active = BtnCleanout.Object.Active;

        // Until sweeps are open, the button says when they will be.
        void Show(GUISingleButton button, int function)
        {
            button.SetState(ButtonState.Normal);
            BrevikUtil.SetBtnState(button.Object, canSweep);
            if (canSweep && !DataDefine.isSkipFunction && !CityWays.IsOpen(function))
                button.SetState(ButtonState.CanClickDisabled);

            // Who is new hears of sweeps when there is something to sweep.
            button.Object.Active = !UI_Setting.IsQuiet || canSweep && CityWays.IsOpen(function);
        }
    }
}
