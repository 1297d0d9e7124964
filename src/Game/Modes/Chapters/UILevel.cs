using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How the chapter map was opened.</summary>
/// <remarks><see cref="Told"/>: the player has just read of the level on the day's card. Its own card, which would say the same, only opens if there is something to decide.</remarks>
public enum OpenLevelType { NormalOpen, GwtWay, ByIDOpen, SysOpen, FightAgain, Told }

/// <summary>The map of the story's chapters. It asks how all levels stand, and shows itself once it knows.</summary>
public sealed class UILevel : GUIBase
{
    private const int ChapterStep = 100;
    private const int Locked = 102431;

    /// <summary>Where whoever wants an elite level is led, if they name none.</summary>
    private const int FirstElite = 102;

    /// <summary>Whoever goes to fight leaves the card so soon before the map.</summary>
    private const float Pause = 0.2f;

    public SceneObject TfMapContainer;

    private static UILevel? live;

    private OpenLevelType openType;
    private int mapid;
    private bool isReceiveData, isShow, isPassedBy;
    private float cardSeenAt;

    public static UILevel? instance => live.Alive();

    private static playerData Player => playerData.GetInstance();

    private UIMapContainer Page => TfMapContainer.GetComponent<UIMapContainer>()!;

    /// <summary>Header and buttons come together with the map: before, one would see the town between them.</summary>
    private Panel Frame => TfMapContainer.Find<Panel>("Frame");

    protected override uint[] HearsOf => [MessageID.pve_worldmap_list_ret, MessageID.pve_dungeon_list_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UILevel;

    public static int GetMaxLevel(int isNormal) => GameLibrary.GetMaxLevel(isNormal);

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (!isReceiveData)
            return;
        if (messageID == MessageID.pve_worldmap_list_ret)
        {
            var server = ClientSendDataMgr.GetSingle().GetBattleSend();
            server.SendQueryDungeonList(Player.worldMap, 1);
            server.SendQueryDungeonList(Player.worldMap, 2);
        }
        else if (messageID == MessageID.pve_dungeon_list_ret)
        {
            if (isShow)
                Appear();
            else
                isShow = true;
        }
    }

    protected override void OnLoad()
    {
        live = this;
        base.OnLoad();
    }

    /// <summary>How it is opened; a chapter or level to go to; where to return after a fight, and with what.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        GameLibrary.fromPanel = UIPanelID.UILevel;
        if (uiParams is [OpenLevelType or int, ..])
            openType = (OpenLevelType)Convert.ToInt32(uiParams[0], System.Globalization.CultureInfo.InvariantCulture);
        mapid = uiParams is [_, int target, ..] ? target : 0;
        if (uiParams is [_, _, UIPanelID from, ..])
            GameLibrary.fromPanel = from;
        GameLibrary.fromPanelParam = uiParams is [_, _, _, object[] parameters, ..] ? parameters : null;
        base.SetUI(uiParams);
    }

    protected override void OnLoadData()
    {
        (isReceiveData, isShow) = (true, false);
        Frame.Alpha = 0;
        ClientSendDataMgr.GetSingle().GetBattleSend().SendQueryWorldMap();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
        Control.HideGUI(UIPanelID.SceneEntry);
        EventManager.Instance.Trigger(new Evt_PanelClose(this));
    }

    private static MapNode? Chapter(int id) => Tables.Row<MapNode>(id);

    protected override void OnFrame()
    {
        base.OnFrame();
        if (!isPassedBy || UISceneEntry.Instance is { Object.ActiveInTree: true })
            cardSeenAt = Time.RealSeconds;
        else if (Control.GetUIObject(UIPanelID.SceneEntry) == null)
            ShowOrHideModel.ShowEvent?.Invoke(true); // the town lies open from now on
        if (isPassedBy && Time.RealSeconds > cardSeenAt + Pause)
            LeaveCard();
    }

    /// <summary>Whoever closes the card is back where they were led away from; another page over it is no leave.</summary>
    private void LeaveCard()
    {
        if (Control.GetUIObject(UIPanelID.SceneEntry) == null)
            Page.OnBack();
        else
            ShowMap(true);
    }

    private void ShowMap(bool isShown)
    {
        isPassedBy = !isShown;
        Frame.Alpha = isShown ? 1 : 0;
        Page.ShowPage(isShown);
        ShowOrHideModel.ShowEvent?.Invoke(!isShown); // behind a card alone lies the town
    }

    private void Appear()
    {
        (isReceiveData, isShow) = (false, false);
        if (StoryWay.IsInTheWay)
        {
            StoryWay.GiveWay();
            Control.HideGUI(GetUIKey());
            return;
        }

        Frame.Alpha = 1;
        if (openType == OpenLevelType.GwtWay)
        {
            Control.HideGUI(GetUIKey());
            CityWays.OpenBeside(UIPanelID.UIGoodsGetWayPanel);
            return;
        }

        IsFullScreenUI = true;
        ShowOrHideModel.ShowEvent?.Invoke(false);
        if (Object.Find("Mask") is { } mask)
            mask.Active = false;
        if (Player.CanEnterMap is not [.., var last])
            return;
        // Whoever is new, or led, sees where the story goes on, and not where they were last.
        var isLed = SublineTaskManager.Instance.currTaskData != null || UI_Setting.IsQuiet && openType == OpenLevelType.NormalOpen;
        if (Global.LastMapID == 0 || isLed && UIRewardHandle.times != 0)
            (Global.LastMapID, Global.LastMapType) = (last, 1);
        Page.RefreshUI(Chapter(Global.LastMapID), Global.LastMapType);
        if (UIRewardHandle.times != 0)
            UIPostcard.ShowNext();
        Page.Celebrate();
        if (openType is not (OpenLevelType.ByIDOpen or OpenLevelType.FightAgain or OpenLevelType.Told))
            return;
        if (mapid != 0 && mapid % ChapterStep == 0)
            Page.RefreshUI(Chapter(mapid), 1);
        else if (Tables.Row<SceneNode>(mapid == 0 ? FirstElite : mapid) is { } level)
            GoTo(level);
    }

    /// <summary>Whoever is led to a level sees its card, and not the map.</summary>
    private void GoTo(SceneNode level)
    {
        if (GameLibrary.LevelStar(level.SceneId) >= 0)
        {
            Page.RefreshUI(Chapter(level.bigmap_id), level.Type);
            ShowMap(false);
            Page.ShowSceneEntry(level, openType == OpenLevelType.FightAgain, openType == OpenLevelType.Told);
            return;
        }

        Control.Tip(Locked);
        Control.HideGUI(GetUIKey());
    }
}
