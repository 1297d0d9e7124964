/*
 * Brings the player into the level of the guild's guest and follows the beginning and end of her
 * visits. Enter sets Global.isFB, fills GameLibrary's fields for the level and sends the team. The
 * answer reaches EnterBossResult, which stores her health and the heroes and then changes the
 * scene. BeginBossWar stands apart from that path and reacts to the server's notice.
 * RegistAllHandle ties both handlers to their messages, so it has to run before either can be
 * heard.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The level in which the guild's guest is visited.</summary>
public sealed class SocietyBossDATA
{
    public SceneNode? sceneNode;
}

/// <summary>The way to the guild's guest: says when she receives, and brings the player to her.</summary>
[PerAccount]
public sealed class SocietyBossMgr(CHandleMgr? mgr) : CHandleBase(mgr)
{
    private const float LoadSeconds = 3;

    public static SocietyBossDATA? currentData;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.union_enter_boss_response, EnterBossResult);
        RegistHandle(MessageID.union_boss_start_notify, BeginBossWar);
    }

    /// <summary>Asks to be let in with the chosen heroes.</summary>
    public static void Enter()
    {
        // Set before the answer is known: EnterBossResult takes it back on a refusal, and on
        // success reads it to decide whether the server is told of the new scene.
        Global.isFB = true;
        if (Tables.Row<SceneNode>(SocietyManager.Single().SocietySceneId) is { } scene)
            (GameLibrary.mapId, GameLibrary.dungeonId, GameLibrary.dungeonType, GameLibrary.chooseFB) =
                (scene.bigmap_id, scene.SceneId, scene.Type, scene.MapName);
        if (CharacterManager.player.Alive() is { } unit)
            playerData.GetInstance().selfData.SetPos(unit.LocalPosition);
        var team = new JsonMap();
        // Keys count from 1 and an empty place is sent as 0, so a hero followed by a gap goes out
        // as "1": id, "2": 0.
        foreach (var (place, hero) in Global.societyBossFightTeam.Index())
            team[(place + 1).ToString(CultureInfo.InvariantCulture)] = hero?.id ?? 0L;
        MessageController.Instance.Send(MessageID.union_enter_boss_request, new JsonMap { ["hero"] = team },
            C2SMessageType.ActiveWait);
    }

    private static bool EnterBossResult(CReadPacket packet)
    {
        const int Unknown = 1;
        // An answer without "ret" counts as 1 and so as a refusal; past this block the code is 0.
        if (AscertainUtil.TryGetInt(packet.data, "ret", Unknown) is not 0 and var code)
        {
            Global.isFB = false;
            ServerErrorCode.ShowServerErrorTip(code);
            return false;
        }

        var (data, guest) = (packet.data!, SocietyManager.Single().SocietyBossData);
        guest.maxhp = AscertainUtil.TryGetDouble(data, "maxhp", guest.maxhp);
        guest.curhp = AscertainUtil.TryGetDouble(data, "curhp", guest.curhp);
        foreach (var (id, hero) in data.GetValueOrDefault("hero") as JsonMap ?? [])
            playerData.GetInstance().ReplaceHeroData(FerrowUtil.StringToLong(id), hero);

        currentData = new SocietyBossDATA();
        // Row 1 names the level, and its sence replaces the dungeonId that Enter took from
        // SocietySceneId. Without that row sceneNode stays null and the earlier dungeonId stands.
        if (Tables.Row<GuildBossNode>(1) is { } first)
        {
            GameLibrary.dungeonId = first.sence;
            currentData.sceneNode = Tables.Row<SceneNode>(first.sence);
        }

        SceneManage.Instance.SceneType = EnumSceneType.Dungeons;
        SceneManage.Instance.ChangeScene(EnumSceneID.GongHui, LoadSeconds, false, null, null);
        if (Global.isFB)
            ClientSendDataMgr.GetSingle().GetLoginSend()
                .SendChengeScene(playerData.GetInstance().selfData.mapID, ServerMaps.Battle, ServerMaps.ByChoice);
        Global.openSceenID = 0;
        return true;
    }

    /// <summary>She receives, or doesn't any more. Whoever is elsewhere sees it when they are back in town.</summary>
    private static bool BeginBossWar(CReadPacket packet)
    {
        // A notice without "start" gives -1 and changes nothing.
        var start = AscertainUtil.TryGetInt(packet.data, "start", -1);
        if (start is not (0 or 1))
            return true;
        GameLibrary.ShowSocietyBossBt = start == 1;
        if (GameLibrary.IsMajorScene())
            UIChat.Instance.Alive()?.ShowBossBt(GameLibrary.ShowSocietyBossBt);
        // Not bound to the check for town above, since the player may be in her level when the
        // visit ends.
        if (start == 0)
            SceneSocietyBoss.instance.Alive()?.BossEndNotify();
        return true;
    }
}
