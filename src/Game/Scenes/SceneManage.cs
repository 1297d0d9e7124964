/*
 * Carries a change of scene through its two halves. A request (isChange false) reaches Leave
 * through the SceneChanged event; Leave stores the target and the callbacks in shared state and
 * loads the loading scene. Once the target has loaded, StartLoadData calls ChangeScene again with
 * isChange true, and Arrive opens the scene's panels and asks the server for its lists if that is
 * still due. isLoadingDone links the halves: it is set by Leave and cleared by Arrive. ChangeScene
 * also places the gates to other maps.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Told twice: when a change to a scene is asked for, and when that scene has been entered.</summary>
public delegate void SceneChangedHandler(EnumSceneID newScene, bool isChange, float loadTime, Action? callBack,
    Action? completed);

/// <summary>Knows all scenes, and changes from one to the next by way of the loading scene.</summary>
public sealed partial class SceneManage
{
    /// <summary>
    /// True from the moment Leave starts a load until Arrive, so it means that a change is under
    /// way. Meanwhile further requests don't start another load.
    /// </summary>
    private bool isLoadingDone;
    private EnumSceneID wantLoad = EnumSceneID.Null;

    /// <summary>
    /// Subscribed first, so this handler runs before those added later: on arrival the scene's
    /// panels are shown before StartLoadData's handler does its part.
    /// </summary>
    public SceneManage() => SceneChanged += SceneChangedHadle;

    public event SceneChangedHandler? SceneChanged;

    /// <summary>Asks for a change of scene, or confirms that the scene has been entered.</summary>
    public partial void ChangeScene(EnumSceneID newScene, float loadTime, bool isChange, Action? callBack, Action? completed)
    {
        GameDebug.Log($"当前场景{SceneID} 要去的场景{newScene}  是否已经切换{isChange}", DebugLevel.Message);
        GameLibrary.isBossChuChang = false;
        // A request is passed on for any scene, but a confirmation counts only when it names the
        // scene that is current. A late or mistaken one raises no event and leaves isLoadingDone
        // as it is.
        if (!isChange)
        {
            LastScene = World.Current.SceneName;
            SceneChanged?.Invoke(newScene, false, loadTime, callBack, completed);
        }
        else if (newScene != EnumSceneID.Null && newScene == SceneID)
        {
            SceneChanged?.Invoke(newScene, true, loadTime, callBack, completed);
        }

        // Runs after requests and confirmations alike; CreateMen itself checks whether there is
        // anything to place.
        CreateMen();
    }

    /// <summary>Asks for the lists that fill the main city's screens: once after each login.</summary>
    public partial void CallLoad()
    {
        Ask(MessageID.common_player_hero_list_req, C2SMessageType.Active);
        Ask(MessageID.pet_query_list_req, C2SMessageType.Active, ("arg1", 2));
        Ask(MessageID.pet_query_list_req, C2SMessageType.Active, ("arg1", 1));
        Ask(MessageID.common_player_friend_list_req, C2SMessageType.ActiveWait);
        Ask(MessageID.common_follow_list_req, C2SMessageType.ActiveWait);
        Ask(MessageID.player_function_unlock_task_list_req, C2SMessageType.ActiveWait);
        Ask(MessageID.common_mission_complete_list_req, C2SMessageType.Active);
        Ask(MessageID.red_flag_list_req, C2SMessageType.ActiveWait);
        Ask(MessageID.common_ask_offer_reward_mission_req, C2SMessageType.Active);
        Ask(MessageID.common_ask_daily_mission_req, C2SMessageType.Active);
        Ask(MessageID.common_backpack_list_req, C2SMessageType.Active);
        // Members are asked for only when the player belongs to a society.
        if (SocietyManager.Single().isJoinSociety)
            CSocietySend.Ask(MessageID.union_query_all_member_req, kind: C2SMessageType.Active);
    }

    /// <summary>Places the ways to other maps, once for each arrival.</summary>
    public void CreateMen()
    {
        // The parent object doubles as the mark that the gates are placed: while it can be found,
        // further calls do nothing.
        const string all = "Transfer_Parent";
        const float reach = 1, nameHeight = 0.6f, nameSight = 16;
        if (SceneID is not (EnumSceneID.Shiguangsenlin_YW or EnumSceneID.LGhuangyuan or EnumSceneID.UI_MajorCity01)
            || GetSceneInfo(SceneID)?.FileName != World.Current.SceneName || World.Find(all) != null)
            return;
        // Transfer rows name maps by key, not by scene name, so the name is translated first. It
        // is null when no map row has this name.
        var here = Tables.Rows<MapInfoNode>()
            .FirstOrDefault(static map => map.MapName == World.Current.SceneName)?.key;
        var parent = new SceneObject(all);
        foreach (var row in Tables.Rows<TransferTableNode>())
        {
            if (row.scene != here)
                continue;
            // Without a model a bare object takes its place, so the gate still gets its caption
            // and its trigger.
            var way = EffectPool.Instance.Spawn("Effect/Prefabs/Build/" + row.model) ?? new SceneObject(row.model);
            way.SetParent(parent, Keep.Local);
            (way.Name, way.Position, way.Angles, way.Active) =
                ($"Transfer{row.toscence}", CreatePeople.OnGround(row.pos), new(0, row.rotateY, 0), true);
            var name = way.GetOrAddComponent<HeadName>();
            name.Sight = nameSight;
            name.Show(row.caption, nameHeight);
            var sphere = new SceneObject("Sphere", way);
            var room = sphere.AddComponent<SphereCollider>();
            (room.Radius, room.IsTrigger) = (reach, true);
            // The gate component sits on the same object as the trigger collider and carries both
            // ends of the way, from this map to the row's target.
            var gate = sphere.AddComponent<FtpFieldMap>();
            (gate.scene, gate.toscene) = (row.scene, row.toscence);
        }
    }

    /// <summary>
    /// Puts the named values into a fresh map for the message; without values, an empty map is
    /// sent.
    /// </summary>
    private static void Ask(uint id, C2SMessageType kind, params ReadOnlySpan<(string Key, object Value)> values)
    {
        var map = new JsonMap();
        foreach (var (key, value) in values)
            map[key] = value;
        ClientSendDataMgr.GetSingle().GetMessageSend().SendAllMessage(id, map, kind);
    }

    private void SceneChangedHadle(EnumSceneID newScene, bool isChange, float loadTime, Action? callBack, Action? completed)
    {
        if (isChange)
            Arrive();
        else if (!isLoadingDone)
            Leave(newScene, callBack, completed);
    }

    private void Leave(EnumSceneID newScene, Action? callBack, Action? completed)
    {
        GameDebug.Log("新场景" + newScene, DebugLevel.Message);
        Control.HideGUI(UIPanelID.UIWaitForSever);
        wantLoad = newScene;
        // An unregistered scene has no file name, so the previous target's name stays.
        // StartLoadData later compares this name with the scene it has entered.
        LoadScenceName = GetSceneInfo(wantLoad)?.FileName ?? LoadScenceName;
        // Always 1 on this path, whatever loadTime the caller passed.
        Global.LoadTime = 1;
        Global.callBack = callBack;
        Global.completed = completed;
        // The same name that OtherFileNames gives for UILoading. StartLoadData recognises the
        // loading scene by it and doesn't treat it as an arrival.
        Engine.Scenes.Load("Loding");
        isLoadingDone = true;
    }

    private void Arrive()
    {
        // Scenes registered with no panels, or with a parameter of another kind, open nothing
        // here.
        if (GetSceneInfo(SceneID)?.Parameter is UIPanelID[] panels)
        {
            foreach (var panel in panels)
                Control.ShowGUI(panel);
        }

        // Needs the city, a ready server and a clientInitRet that is still false. The flag is set
        // inside, so later returns to the city skip the block until something clears it.
        if (!GameLibrary.clientInitRet && SceneID == EnumSceneID.UI_MajorCity01 && GameLibrary.serverInit)
        {
            CallLoad();
            GameLibrary.clientInitRet = true;
            ClientSendDataMgr.GetSingle().GetWalkSend().ping = true;
            ShowTipMgr.Instance.Init();
        }

        // From here on the next request is accepted.
        isLoadingDone = false;
    }
}
