/*
 * Answers the stage's requests for dialogue, sound, camera and screen effects without showing any
 * of them. AddPresentation ties each serial to a type of one of two kinds. Those built on
 * WaitingAction hold the graph for a number of ticks and then finish; those built on IdleAction
 * finish at once and ignore their parameters.
 */
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

public partial class TriggerActionFactory
{
    partial void AddPresentation()
    {
        Add<TC_DisplyDialogue>(TRIGGER_ACTION_SERIAL.T_A_S_DisplyDialogue);
        Add<TC_FadeInDarkUI>(TRIGGER_ACTION_SERIAL.T_A_S_FadeInDarkUI);
        Add<TC_FadeOutDarkUI>(TRIGGER_ACTION_SERIAL.T_A_S_FadeOutDarkUI);
        Add<TC_Play2DSound>(TRIGGER_ACTION_SERIAL.T_A_S_Play2DSound);
        Add<TC_Play3DSound>(TRIGGER_ACTION_SERIAL.T_A_S_Play3DSound);
        Add<TC_PlayEffect>(TRIGGER_ACTION_SERIAL.T_A_S_PlayEffect);
        Add<TC_PlayCameraEffect>(TRIGGER_ACTION_SERIAL.T_A_S_PlayCameraEffect);
        Add<TC_PlayCameraPath>(TRIGGER_ACTION_SERIAL.T_A_S_PlayCameraPath);
        Add<TC_SwitchCamera>(TRIGGER_ACTION_SERIAL.T_A_S_SwitchCamera);
        Add<TC_SaveCameraState>(TRIGGER_ACTION_SERIAL.T_A_S_SaveCameraState);
        Add<TC_RevertCameraState>(TRIGGER_ACTION_SERIAL.T_A_S_RevertCameraState);
        Add<TC_ShowCameraBluerEffect>(TRIGGER_ACTION_SERIAL.T_A_S_ShowCameraBluerEffect);
        Add<TC_ShowBattleUI>(TRIGGER_ACTION_SERIAL.T_A_S_ShowBattleUI);
        Add<TC_ShowBloodUI>(TRIGGER_ACTION_SERIAL.T_A_S_ShowBloodUI);
        Add<TC_ShowBossCinemaEffect>(TRIGGER_ACTION_SERIAL.T_A_S_ShowBossCinemaEffect);
        Add<TC_ShowBossEffect>(TRIGGER_ACTION_SERIAL.T_A_S_ShowBossEffect);
        Add<TC_ShowChatBubble>(TRIGGER_ACTION_SERIAL.T_A_S_ShowChatBubble);
        Add<TC_ShowCombatTip>(TRIGGER_ACTION_SERIAL.T_A_S_ShowCombatTip);
        Add<TC_ShowDarkUI>(TRIGGER_ACTION_SERIAL.T_A_S_ShowDarkUI);
        Add<TC_ShowEffectOnScreen>(TRIGGER_ACTION_SERIAL.T_A_S_ShowEffectOnScreen);
        Add<TC_ShowSkipCinemaOption>(TRIGGER_ACTION_SERIAL.T_A_S_ShowSkipCinemaOption);
        Add<TC_ShowStageStarDesUI>(TRIGGER_ACTION_SERIAL.T_A_S_ShowStageStarDesUI);
        Add<TC_DisplayCinemaWords>(TRIGGER_ACTION_SERIAL.T_A_S_DisplayCinemaWords);
    }
}

/// <summary>Shows nothing itself; the graph waits as long as what it stands for would take.</summary>
public abstract class WaitingAction : ITriggerAction
{
    /// <summary>
    /// Tells how long to hold the graph; 0 or less means no wait. It is asked once for each run,
    /// before any timer is set.
    /// </summary>
    protected abstract int Ticks(TriggerHandlerCellInfo info);

    /// <summary>
    /// Sealed, so that subclasses choose only the length and can't forget Finish, without which the
    /// graph would wait for good.
    /// </summary>
    protected sealed override void _implAction(TriggerHandlerCellInfo info, long triggerManID)
    {
        var ticks = Ticks(info);
        // Only a positive count gets a timer, whose callback then finishes the action. Otherwise
        // Finish is called before this method returns.
        if (ticks > 0)
            StageBase.AddTimer(ticks, 1, false, (_, _) => Finish());
        else
            Finish();
    }
}

public sealed class TC_DisplyDialogue : WaitingAction
{
    /// <summary>
    /// Fixed at two ticks whatever the parameters say, so a long text holds the graph no longer
    /// than a short one.
    /// </summary>
    protected override int Ticks(TriggerHandlerCellInfo info) => 2;
}

/// <summary>The first parameter tells how many seconds the screen takes to darken.</summary>
public sealed class TC_FadeInDarkUI : WaitingAction
{
    /// <summary>
    /// A missing parameter reads as 0 seconds, and the graph then goes on without a fade's delay.
    /// </summary>
    protected override int Ticks(TriggerHandlerCellInfo info) => GameTime.RealTimeToTick(FloatOf(info, 0));
}

/// <summary>The first parameter tells how many seconds the screen takes to light up.</summary>
public sealed class TC_FadeOutDarkUI : WaitingAction
{
    protected override int Ticks(TriggerHandlerCellInfo info) => GameTime.RealTimeToTick(FloatOf(info, 0));
}

/// <summary>
/// From here on the actions are idle. They take no time, so whatever follows a sound or an effect
/// in the graph runs right after it.
/// </summary>
public sealed class TC_Play2DSound : IdleAction;

public sealed class TC_Play3DSound : IdleAction;

public sealed class TC_PlayEffect : IdleAction;

public sealed class TC_PlayCameraEffect : IdleAction;

public sealed class TC_PlayCameraPath : IdleAction;

public sealed class TC_SwitchCamera : IdleAction;

/// <summary>
/// Stores nothing, and TC_RevertCameraState restores nothing, so the two need not come in pairs.
/// </summary>
public sealed class TC_SaveCameraState : IdleAction;

public sealed class TC_RevertCameraState : IdleAction;

public sealed class TC_ShowCameraBluerEffect : IdleAction;

public sealed class TC_ShowBattleUI : IdleAction;

public sealed class TC_ShowBloodUI : IdleAction;

public sealed class TC_ShowBossCinemaEffect : IdleAction;

public sealed class TC_ShowBossEffect : IdleAction;

public sealed class TC_ShowChatBubble : IdleAction;

public sealed class TC_ShowCombatTip : IdleAction;

/// <summary>
/// Takes no time, unlike TC_FadeInDarkUI, which delays the graph by its first parameter.
/// </summary>
public sealed class TC_ShowDarkUI : IdleAction;

public sealed class TC_ShowEffectOnScreen : IdleAction;

public sealed class TC_ShowSkipCinemaOption : IdleAction;

public sealed class TC_ShowStageStarDesUI : IdleAction;

/// <summary>
/// Doesn't hold the graph, whereas TC_DisplyDialogue does so for two ticks.
/// </summary>
public sealed class TC_DisplayCinemaWords : IdleAction;
