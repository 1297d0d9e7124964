/*
 * Finishes the choice of heroes: it stores the line-up, sends the request that some battles need,
 * and closes the panel. Confirming requires CanGo, then runs Store before the switch on
 * sourceType; the Moba searches leave the panel open, everything else goes on to Close. Going back
 * stores too where a saved line-up exists, but starts no battle. When a search succeeds,
 * ShowMatchSuccessPanel takes over and starts the match after a short delay.
 */
using Harbour.Engine;

namespace Harbour.Game;

// What comes after the choice: it is kept, and some battles begin at once.
public sealed partial class UIEmbattle
{
    /// <summary>So long the swords cross before the match begins.</summary>
    private const float FoundSeconds = 1;

    private static ClientSendDataMgr Senders => ClientSendDataMgr.GetSingle();

    /// <summary>An opponent was found.</summary>
    public void ShowMatchSuccessPanel()
    {
        Control.HideGUI(UIPanelID.UIMobaMatchTimePanel);
        CityWays.OpenBeside(UIPanelID.UIMobaMatchSuccess);
        // Other sources, Moba5V5 among them, only see the success panel; no match is started from
        // here.
        if (sourceType is not (OpenSourceType.Moba or OpenSourceType.Moba3V3))
            return;
        // Worked out before the timer starts, so a later change of sourceType can't alter the size
        // of the match.
        var aSide = sourceType == OpenSourceType.Moba ? 1 : 3;
        CDTimer.GetInstance().AddCD(FoundSeconds, (_, _) => MobaModule.Begin(aSide));
    }

    private void OnConfirmBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.EmbattleCli, true);
        if (!CanGo())
            return;
        if (TaskAutoTraceManager._instance.Alive() is { } guide)
            guide.StopTaskAutoFindWay();
        // Comes before the requests, because they read the teams kept in Global: for TeamBoss, the
        // array that LineUpUse names as its Team is the one sent below.
        Store();
        UnsettledFight.SettleFirst();
        switch (sourceType)
        {
            case OpenSourceType.Moba:
                Search(1);
                // Returns instead of breaking, as Close would end the panel while the search still
                // runs.
                return;
            case OpenSourceType.Moba3V3:
                Search(2);
                return;
            case OpenSourceType.Moba5V5:
                Search(3);
                return;
            case OpenSourceType.throneTeam:
                Ask(MessageID.pve_init_throne_fight_req, new()
                {
                    ["arg1"] = Player.throneData.layer + 1,
                    ["arg2"] = playerData.GetHeroFormationIds(Global.throneTeam, sourceType),
                });
                break;
            case OpenSourceType.friendTeam:
                Ask(MessageID.common_init_friend_fight_req, new()
                {
                    ["arg1"] = mFirendId, ["arg2"] = playerData.GetHeroFormationIds(Global.friendTeam, sourceType),
                });
                break;
            case OpenSourceType.TeamBoss:
                Ask(MessageID.team_prepare_formation_request,
                    new() { ["hero"] = playerData.GetHeroList(Global.teamBossFightTeam) });
                break;
        }

        Close(isConfirmed: true);
        SublineTaskManager.Instance.GoOn(6);
    }

    /// <summary>
    /// Going back keeps the line-up, too, as long as one could go with it. During a search it only asks whether to end that.
    /// </summary>
    private void OnBackBtnClick()
    {
        if (Control.GetUI<UIMoBaMatchTimePanel>(UIPanelID.UIMobaMatchTimePanel) is { } search)
        {
            search.CloseBtnOnClick();
            return;
        }

        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.EmbattleCli, true);
        SublineTaskManager.Instance.Leave();
        // Without a saved line-up nothing is stored on the way back, and so the battle's own team
        // array stays untouched as well.
        if (CanGo() && use.Saved != null)
            Store();
        Close(isConfirmed: false);
    }

    /// <summary>
    /// Changes heroPlayList itself before copying it. Only one hero moves: from empty, empty, A, B
    /// it becomes A, empty, empty, B. Rows are left as they are.
    /// </summary>
    private void Store()
    {
        // The first place leads: whoever is next takes it when it was left free.
        if (kind != LineUpKind.Rows && heroPlayList[0] == null
            && Array.FindIndex(heroPlayList, static hero => hero != null) is >= 0 and var next)
            (heroPlayList[0], heroPlayList[next]) = (heroPlayList[next], null);
        // Copied after the swap, so the battle gets the same leader as the server; the array must
        // hold at least as many places as heroPlayList.
        if (use.Team?.Invoke() is { } team)
            heroPlayList.CopyTo(team, 0);
        // Does nothing when the use has no saved line-up.
        LineUps.Save(use, heroPlayList, kind, GetIsThreeState);
    }

    private void Close(bool isConfirmed)
    {
        // Told of going back as well, with false, and while the panel is still open.
        OnConfirm?.Invoke(isConfirmed);
        Control.HideGUI(GetUIKey());
        if (Control.GetUI<UISceneEntry>(UIPanelID.SceneEntry) is { } dialog)
            dialog.RefreshUI();
    }

    private static void Ask(uint request, JsonMap values) =>
        Senders.GetHeroSend().PackNormalKvpAndSend(request, values, C2SMessageType.ActiveWait);

    /// <summary>The panel stays until an opponent is found.</summary>
    private static void Search(int match)
    {
        // While this panel is open, the back button takes it as the sign of a running search;
        // ShowMatchSuccessPanel hides it.
        CityWays.OpenBeside(UIPanelID.UIMobaMatchTimePanel);
        Ask(MessageID.pve_search_moba_list_req,
            new() { ["arg1"] = match, ["arg2"] = playerData.GetHeroFormationIds(sourceType) });
    }
}
