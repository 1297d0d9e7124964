/*
 * Copies the server's answers and notices about the player into playerData and the open panels.
 * RegistAllHandle ties each message id to one handler, which checks the packet, falls back on the
 * present value for most missing fields and returns a bool. A new player level is the longest
 * path: RoleUpdateHandle stores the values, then celebrates at once through Celebrate or leaves a
 * flag in Global for later.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about the player's name, frame, level and main hero.</summary>
public sealed class CRoleHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>
    /// The kind of hero update that carries level and experience; HeroUpdateHandle takes nothing
    /// but fc from other kinds.
    /// </summary>
    private const int LevelAndExperience = 1;
    private const float UntilPanel = 0.5f;

    private static playerData Player => playerData.GetInstance();

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.login_change_name_ret, RoleInfoHandle);
        RegistHandle(MessageID.login_change_photo_frame_ret, RoleIconHandle);
        RegistHandle(MessageID.common_hero_levelup_notify, HeroUpdateHandle);
        RegistHandle(MessageID.common_player_levelup_notify, RoleUpdateHandle);
        RegistHandle(MessageID.common_set_current_hero_ret, ChangeMainHeroHandle);
    }

    /// <summary>The player has another name.</summary>
    private static bool RoleInfoHandle(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Asked first because the fallback is 0: without the check, an answer that doesn't mention
        // diamonds would report a balance of 0.
        if (packet.data!.ContainsKey("diamond"))
            Player.RoleMoneyHadler(MoneyType.Diamond, AscertainUtil.TryGetLong(packet.data, "diamond", 0));
        var name = AscertainUtil.TryGetString(packet.data, "name", Player.selfData.playeName);
        Player.selfData.playeName = name;
        SetMainHeroName.Instance.Alive()?.RefreshSocietyName();
        if (UIRole.Instance is { } role)
            role.RoleName.Text = role.nameTxt.text = name;
        return true;
    }

    /// <summary>Portrait and frame were stored.</summary>
    private static bool RoleIconHandle(CReadPacket packet)
    {
        if (Succeeded(packet))
            return true;
        // Success needs no work here; only a refusal reaches the role panel.
        UIRole.Instance?.OpenChangeNamePanel(false);
        return false;
    }

    private static bool ChangeMainHeroHandle(CReadPacket packet)
    {
        // A missing ret counts as 0, which means success here.
        if (packet.data == null || AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
            return false;
        Player.selfData.heroId = AscertainUtil.TryGetUint(packet.data, "heroId", Player.selfData.heroId);
        // Unlike the hero id, a missing skin id becomes 0 and doesn't keep the old one, which
        // belonged to the hero before.
        Player.selfData.playerSkinId = AscertainUtil.TryGetUint(packet.data, "skinId", 0);
        return true;
    }

    /// <summary>A hero has learnt something, or become stronger.</summary>
    private static bool HeroUpdateHandle(CReadPacket packet)
    {
        if (packet.data is not { } data || Player.GetHeroDataByID(AscertainUtil.TryGetLong(data, "heroId", 0)) is not { } hero)
            return false;
        // Taken for every kind of update, even when the method then returns false.
        hero.fc = AscertainUtil.TryGetFloat(data, "fc", hero.fc);
        if (!data.ContainsKey("types") || AscertainUtil.TryGetInt(data, "types", 0) != LevelAndExperience)
            return false;
        hero.SetExps(AscertainUtil.TryGetInt(data, "exps", hero.exps));
        hero.lvl = AscertainUtil.TryGetInt(data, "values", hero.lvl);
        return true;
    }

    /// <summary>The player has reached a level. It is celebrated at once, or when they are back from what they do.</summary>
    private static bool RoleUpdateHandle(CReadPacket packet)
    {
        if (packet.data is not { } data)
            return false;
        var role = Player.selfData;
        // Has to come before the handlers below overwrite level and strength. If a rise from 9 to
        // 10 still waits when 11 arrives, the level before stays 9.
        if (!Global.isMainCityUpgrade) // two levels are celebrated together
            (Player.beforePlayerLevel, Player.beforeStrength) = (role.level, Player.baginfo.strength);
        Player.ActionPointHandler(ActionPointType.Energy, AscertainUtil.TryGetInt(data, "thew", Player.baginfo.strength));
        Player.RoleLvAndExpHandler(
            AscertainUtil.TryGetInt(data, "values", role.level), AscertainUtil.TryGetInt(data, "exps", role.exprience));
        LineUps.FillOpened();
        BuriedPointMgr.BuriedPointCall(ModuleType.Upgrade, ModuleInstructType.NONE, isUnify: true);
        // A sweep goes before the scene check: the celebration is put off wherever the player is.
        // The return hands back the value just assigned, true.
        if (Global.isSaoDang)
        {
            // The player first sees what the sweeps have brought.
            Global.isSaoDang = false;
            return Global.isMainCityUpgrade = true;
        }

        switch (SceneManage.Instance.SceneID)
        {
            case EnumSceneID.UI_MajorCity01:
                Global.isMainCityUpgrade = true;
                return false;
            case EnumSceneID.UI_Login or EnumSceneID.UILoading or EnumSceneID.LGhuangyuan or EnumSceneID.Shiguangsenlin_YW:
                // While the scene is called Loding, Celebrate isn't reached and the result is
                // false; otherwise the panel is on its way.
                return World.Current.SceneName != "Loding" && Celebrate();
            default:
                // In other scenes only this flag is left behind, apart from the one for the main
                // city.
                return Global.isDungeonsUpgrade = true;
        }
    }

    private static bool Celebrate()
    {
        // Only starts the wait of 0.5 and returns at once; UIUpgrade.Celebrate runs when it is
        // over.
        CoroutineUtil.Instance.WaitTime(UntilPanel, false, UIUpgrade.Celebrate);
        return true;
    }
}
