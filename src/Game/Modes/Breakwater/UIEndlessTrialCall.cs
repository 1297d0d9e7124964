/*
 * Builds the page from a prefab and fills it with what its owner hands over: texts, rewards, the
 * team, button looks and rows of presents. Presses on the page go back through IEndlessTrialCall
 * with the pressed object, while a present's row calls UIEndlessTrialMgr itself. If the UI root or
 * the prefab is missing, the constructor stops early and gameObject stays null; the public methods
 * then do nothing, as they check it or go over an empty list. Rows are made by
 * CreateFirstRewardItem and draw themselves in InitItem from their itemData.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The breakwater's page: who comes next, how far the player is, who goes, and presents of the first time.</summary>
public sealed class UIEndlessTrialCall
{
    private const string Template = "Prefab/UIPanel/UIEndlessTrial", Rewards = "FirstRewardPanel";
    private const int FirstLocked = 3, FirstLockFunction = 83;

    /// <summary>The rows of presents, none until they are first looked at.</summary>
    public readonly List<EndlessTrialFirstRewardItem> firstRewardItemList = [];

    private readonly SceneObject? gameObject;
    private readonly FormationHeroIconItem[] itemHeroLineUps = [];

    public UIEndlessTrialCall(IEndlessTrialCall calls)
    {
        if (Game.UiRoot is not { } root || ResourceManager.Instance.LoadPrefab(Template) is not { } template)
            return;
        gameObject = template.Copy();
        FerrowUtil.SetParent(gameObject, root);
        // The order of the children in the prefab gives the place numbers that ShowTeam and the
        // locks count by, so moving a child there changes which hero and which lock it gets.
        itemHeroLineUps = [.. gameObject.Find("Embattle/Item")!.Children.Select(static place =>
            place.GetComponent<FormationHeroIconItem>()!)];
        // A press on a slot counts as one on the embattle button, only with the slot's object.
        foreach (var place in itemHeroLineUps)
            place.OnClickFormationHeroIconItem = _ => calls.OnClickEmbattle(place.Object);
        Bind("BackBtn", calls.OnClickBack);
        Bind("Embattle/EmbattleBtn", calls.OnClickEmbattle);
        Bind("Info/Up/RewardBtn", calls.OnClickReward);
        Bind("RuleBtn", calls.OnClickRule);
        Bind("Info/ChallengeBtn", calls.OnClickChallenge);
        Bind("ResetBtn", calls.OnClickReset).Active = false;
        Bind(Rewards + "/BackBtn", calls.OnClickRewardBack);
        Control.CreatPrefab(UIPanelID.UIMoney, gameObject, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        GUIManager.Instance.Set2Top(gameObject);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
    }

    public void SetUI(int bossModelId, string passedWave, string highWave, string lastTimes)
    {
        if (gameObject == null)
            return;
        // An id without a row gives an empty path instead of a failure.
        Part<ModelView>("Boss").Model = Tables.Row<ModelNode>(bossModelId)?.respath ?? "";
        Part<Label>("Info/Up/PassedLevelLabel").Text = passedWave;
        Part<Label>("Info/Up/HighLevelLabel").Text = highWave;
        Part<Label>("Info/LastTimeLabel").Text = lastTimes;
    }

    public void SetRewards(List<ItemData> things)
    {
        if (gameObject == null)
            return;
        var list = Part<GUISingleMultList>("Info/ResultMultList");
        list.InSize(things.Count, things.Count);
        list.Info([.. things]);
    }

    /// <summary>No wave comes any more.</summary>
    public void ShowAllHeld()
    {
        // Works one way: nothing in this class shows these parts again, so only a newly built page
        // has them back.
        if (gameObject.Alive()?.Find("Info") is not { } info)
            return;
        foreach (var part in (ReadOnlySpan<string>)["NextHead", "ResultMultList", "TimesCaption", "LastTimeLabel"])
            info.Find(part)!.Active = false;
        info.Find("AllHeld")!.Active = true;
    }

    /// <summary>The first three fight from the start; the others come when they are called.</summary>
    public void ShowTeam(HeroData?[] team)
    {
        foreach (var (place, slot) in itemHeroLineUps.Index())
        {
            // The team needs at least as many entries as there are slots, or the index runs past
            // its end; an empty place is a null entry.
            slot.RefreshUI(team[place], false);
            slot.ChangeSubscript(true, true, place < FirstLocked);
        }
    }

    /// <summary>Places for those who are called open one by one.</summary>
    public void SetFormationHeroIconItemLock()
    {
        foreach (var (place, slot) in itemHeroLineUps.Index())
        {
            // Place 3 gives 83 and place 4 gives 84. Places 0 to 2 would give 80 to 82, but the
            // lock below never asks for those, because the place is compared first.
            var function = FirstLockFunction + place - FirstLocked;
            slot.SetLock(place >= FirstLocked && !CityWays.IsOpen(function));
            if (slot.isShow && slot.lockLabel != null)
                slot.lockLabel.Text = CityWays.OpensAt(function);
        }
    }

    /// <summary>A grey button can still be pressed: it says what is in the way.</summary>
    public void SetEmbattleButtonState(bool isNormal) => SetLook("Embattle/EmbattleBtn", isNormal);

    public void SetChallengeButtonState(bool isNormal) => SetLook("Info/ChallengeBtn", isNormal);

    /// <summary>A present waits.</summary>
    public void SetRewardRedPoint(bool isShown)
    {
        if (gameObject != null)
            gameObject.Find("Info/Up/RewardBtn/RedPoint")!.Active = isShown;
    }

    public void SetRewardPanelState(bool isShown)
    {
        if (gameObject.Alive()?.Find(Rewards) is not { } presents)
            return;
        presents.Active = isShown;
        if (isShown)
            GUIManager.Instance.Set2Top(presents); // also above the moneys
    }

    public EndlessTrialFirstRewardItem? CreateFirstRewardItem(EndlessTrialFirstRewardItemData data)
    {
        if (gameObject.Alive()?.Find(Rewards + "/RewardScrollView/Grid") is not { } grid)
            return null;
        // The row in the prefab serves as the pattern: it stays in the grid, and each present gets
        // a copy.
        var row = grid.Find("FirstRewardItem")!.Copy(grid);
        var item = row.GetComponent<EndlessTrialFirstRewardItem>()!;
        // InitItem draws the whole row from this, so it has to be set before that runs; otherwise
        // the row would show the empty default with wave 0.
        item.itemData = data;
        row.Active = true;
        firstRewardItemList.Add(item);
        grid.GetComponent<Grid>()!.LayOutLater();
        return item;
    }

    /// <summary>
    /// A wave that has no row is passed over, as when the presents were not looked at yet.
    /// </summary>
    public void SetRewardReceiveButtonState(int waveId, EndlessTrialFirstRewardItem.ReceiveState state) =>
        firstRewardItemList.Find(row => row.itemData.waveId == waveId)?.SetReceiveState(state);

    public void Close()
    {
        if (gameObject != null)
            gameObject.Destroy();
    }

    /// <summary>
    /// Returns the button's object so that the caller can go on with it, as the constructor does to
    /// hide the reset button.
    /// </summary>
    private SceneObject Bind(string path, Action<SceneObject?> press)
    {
        var button = Part<GUISingleButton>(path);
        button.onClick = () => press(button.Object);
        return button.Object;
    }

    private void SetLook(string path, bool isNormal)
    {
        // CanClickDisabled keeps the press coming through, unlike the plain Disabled that a
        // present's row uses.
        if (gameObject != null)
            Part<GUISingleButton>(path).SetState(isNormal ? ButtonState.Normal : ButtonState.CanClickDisabled);
    }

    /// <summary>
    /// Doesn't check gameObject itself: callers do so first, or run in the constructor once it is
    /// set.
    /// </summary>
    private T Part<T>(string path) where T : Component => gameObject!.Find<T>(path);
}

/// <summary>A wave that brings a present the first time.</summary>
public sealed class EndlessTrialFirstRewardItemData
{
    public string bossIconStr = "";
    public int waveId;

    /// <summary>The player has come this far before.</summary>
    public bool isDone;
    public List<ItemData> rewardPropList = [];
    /// <summary>
    /// Left unset this is canReceive, the enum's 0, so whoever makes the data must set it for a
    /// present that can't be taken.
    /// </summary>
    public EndlessTrialFirstRewardItem.ReceiveState receiveState;
}

/// <summary>Its row.</summary>
public sealed class EndlessTrialFirstRewardItem : GUISingleItemList
{
    public enum ReceiveState { canReceive = 0, cantReceive = 1, alreadyReceived = 2 }

    private const int Before = 100638, After = 100639, Done = 100640, OfOne = 100641, Taken = 101596;

    [NotContent] public EndlessTrialFirstRewardItemData itemData = new();

    private GUISingleButton receiveButton = null!;

    /// <summary>
    /// Needs the button that InitItem finds, so it can't be called before that has run.
    /// </summary>
    public void SetReceiveState(ReceiveState state)
    {
        // Kept in the data too, so that the row and its itemData agree after a later change.
        itemData.receiveState = state;
        // Two states grey the button, and the text tells them apart: only alreadyReceived replaces
        // it, and no later state puts the old one back.
        receiveButton.SetState(state == ReceiveState.canReceive ? ButtonState.Normal : ButtonState.Disabled);
        if (state == ReceiveState.alreadyReceived)
            receiveButton.text = TI18N.GetLang(Taken);
    }

    protected override void InitItem()
    {
        receiveButton = Object.Find<GUISingleButton>("ReceiveButton");
        // The wave is read at the press, not now, so the call follows whatever itemData holds
        // then.
        receiveButton.onClick = () => UIEndlessTrialMgr.Instance.OnClickRewardReceive(itemData.waveId);
        Object.Find("ReceivedImage")!.Active = false;
        Object.Find<Label>("WaveLabel").Text = TI18N.GetLang(Before) + itemData.waveId.ToString(CultureInfo.InvariantCulture)
            + TI18N.GetLang(After);
        // The count is only ever 0 or 1, since one visit to the wave is enough.
        Object.Find<Label>("ProgressLabel").Text = TI18N.GetLang(Done) + (itemData.isDone ? "1" : "0") + TI18N.GetLang(OfOne);
        var boss = Object.Find<Sprite>("BossBg/BossIcon");
        (boss.Atlas, boss.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), itemData.bossIconStr);
        var list = Object.Find<GUISingleMultList>("ResultMultList");
        list.InSize(itemData.rewardPropList.Count, itemData.rewardPropList.Count);
        list.Info([.. itemData.rewardPropList]);
        // Comes last because it needs receiveButton from above.
        SetReceiveState(itemData.receiveState);
    }
}

/// <summary>One thing in a list of rewards.</summary>
public sealed class NewResultMultList : GUISingleItemList
{
    public override void Info(object? obj)
    {
        // Anything but an ItemData, null included, is ignored, and the icon stays as it was.
        if (obj is ItemData item)
            GetComponent<IconPrefabView>()!.Show(item, false, SovereignWelfareTipPosType.None);
    }
}
