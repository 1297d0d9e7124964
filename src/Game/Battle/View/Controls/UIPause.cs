/*
 * Pauses time while the panel is enabled, except on the two field scenes, and lets the player go
 * on or leave. Both buttons hide the panel, and disabling it gives the pause back. Leaving also
 * reports a loss in a moba outside isFB, ends the battle or goes home, and then resets the global
 * mode flags.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The battle rests until the player goes on, or gives up. On the open maps others are about, and nothing rests.</summary>
public sealed class UIPause : GUIBase
{
    private const int LeaveField = 100401, GiveUp = 100402;
    private const int Lost = 2;

    public GUISingleButton quitBattleBtn, continueBattleBtn;

    private IDisposable? rest;

    private static bool IsField => World.Current.SceneName is GameLibrary.LGhuangyuan or GameLibrary.Shiguangsenlin_YW;

    public override UIPanelID GetUIKey() => UIPanelID.UIPause;

    protected override void Init()
    {
        quitBattleBtn.text = TI18N.GetLang(IsField ? LeaveField : GiveUp);
        quitBattleBtn.onClick = OnQuitBattleBtnClick;
        continueBattleBtn.onClick = OnContinueBattleBtnClick;
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        // A pause already held is kept, so a second enabling takes no other that would go
        // undisposed.
        if (!IsField)
            rest ??= Time.Pause();
    }

    /// <summary>However the panel goes, time goes on.</summary>
    protected override void OnDisabled()
    {
        base.OnDisabled();
        rest?.Dispose();
        rest = null;
        if (FightTouch._instance.Alive() is { } controls)
            controls.GameStop = false;
    }

    private void OnContinueBattleBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.Level_PauseCli, true);
        Control.HideGUI(GetUIKey());
    }

    /// <summary>The battle is lost, and the player goes home.</summary>
    private void OnQuitBattleBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.Level_PauseCli, true);
        // Time runs again before the battle is ended below; with the field null, OnDisabled has
        // nothing left to dispose.
        rest?.Dispose();
        rest = null;
        Control.HideGUI(GetUIKey());
        if (GameLibrary.isMoba && !Global.isFB)
        {
            ClientSendDataMgr.GetSingle().GetMobaSend().SendMobaResult(Lost);
            (GameLibrary.isMobaFinish, Global.backPanelParameter) = (true, [UIPanelID.UIArenaModePanel]);
        }

        // Set after the moba branch, so a level's card replaces the arena panel chosen there.
        if (BattleKind.CardOfLevel is { } card)
            Global.backPanelParameter = card;
        // Reads isMoba before the last line clears it.
        if (!GameLibrary.isMoba && SceneBaseManager.instance.Alive() is { } battle)
            battle.WinCondition(false, true);
        else
            SceneBaseManager.GoHome();
        (Global.isFB, GameLibrary.isMoba, GameLibrary.isPVP3, GameLibrary.dungeonId) = (false, false, false, 0);
    }
}
