using BattleCore;
using ProtoBuf;

namespace PB_StageDatas;

/// <summary>An effect is shown in the world. Sent as <see cref="MsgDef.Msg_ShowEffect"/>.</summary>
[ProtoContract]
public class PB_ShowEffectEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EffectId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
    [ProtoMember(3)] public PB_Vector3? Position { get; set; }
    [ProtoMember(4, IsRequired = true)] public int EffectTargetType { get; set; }
    [ProtoMember(5, IsRequired = true)] public float Accelerate { get; set; }
}

/// <summary>A hit-point bar is shown or hidden. Sent as <see cref="MsgDef.Msg_DisplayBloodUI"/>.</summary>
[ProtoContract]
public class PB_MessageDisplayBloodInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int TargetEntity { get; set; }
    [ProtoMember(2, IsRequired = true)] public int UIColor { get; set; }
    [ProtoMember(3)] public int Visible { get; set; }
}

/// <summary>An effect is shown over the whole screen. Sent as <see cref="MsgDef.Msg_ShowEffectOnScreen"/>.</summary>
[ProtoContract]
public class PB_MessageShowEffectOnScreenInfo : Extensible
{
    [ProtoMember(1)] public string? EffectPanelName { get; set; }
    [ProtoMember(4, IsRequired = true)] public float lifetime { get; set; }
}

/// <summary>A new wave of monsters comes. Sent as <see cref="MsgDef.Msg_MonsterWave"/>.</summary>
[ProtoContract]
public class PB_MessageMonsterWave : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int MonsterWave { get; set; }
    [ProtoMember(2, IsRequired = true)] public int MaxWave { get; set; }
}

/// <summary>Another camera takes over. Sent as <see cref="MsgDef.Msg_SwitchCamera"/>.</summary>
[ProtoContract]
public class PB_MessageSwitchCamera : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int CameraId { get; set; }
}

/// <summary>The resources of a trigger are to be loaded ahead. Sent as <see cref="MsgDef.Msg_CacheTriggerRes"/>.</summary>
[ProtoContract]
public class PB_MessageCacheTriggerRes : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int TriggerId { get; set; }
    [ProtoMember(2)] public List<int> ActionIds { get; } = [];
}

/// <summary>The picture blurs. Sent as <see cref="MsgDef.Msg_ShowCameraBluerEffect"/>.</summary>
[ProtoContract]
public class PB_MessageShowCameraBluerEffect : Extensible;

/// <summary>The player is led to a group. Sent as <see cref="MsgDef.Msg_DirectToGroup"/>.</summary>
[ProtoContract]
public class PB_MessageDirectToGroup : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Index { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Group { get; set; }
    [ProtoMember(3)] public List<int> MemberEditorIds { get; } = [];
    [ProtoMember(4, IsRequired = true)] public int TargetType { get; set; }
}

/// <summary>The player is no longer led to a group. Sent as <see cref="MsgDef.Msg_CancleDirectToGroup"/>.</summary>
[ProtoContract]
public class PB_MessageCancleDirectToGroup : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Index { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Group { get; set; }
    [ProtoMember(3, IsRequired = true)] public int TargetType { get; set; }
}

/// <summary>A sound plays. Sent as <see cref="MsgDef.Msg_PlaySound"/>.</summary>
[ProtoContract]
public class PB_PlaySoundEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int SoundType { get; set; } // a SOUND_TYPE
    [ProtoMember(2, IsRequired = true)] public int SoundId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int SoundVolume { get; set; }
    [ProtoMember(4, IsRequired = true)] public bool Loop { get; set; }
    [ProtoMember(5, IsRequired = true)] public int SoundFadeType { get; set; }
    [ProtoMember(6, IsRequired = true)] public int EntityId { get; set; }
    [ProtoMember(7)] public PB_Vector3? Position { get; set; }
}

/// <summary>A camera effect plays, such as a shake. Sent as <see cref="MsgDef.Msg_PlayCameraEffect"/>.</summary>
[ProtoContract]
public class PB_PlayCameraEffectEvent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EffectId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EntityID { get; set; }
}

/// <summary>A film scene plays. Sent as <see cref="MsgDef.Msg_PlayCinema"/>.</summary>
[ProtoContract]
public class PB_PlayCinema : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Id { get; set; }
}

/// <summary>A monster group appears or is gone. Sent as <see cref="MsgDef.Msg_MonsterGroupStateChange"/>.</summary>
[ProtoContract]
public class PB_MessageMonsterGroupExistStateChange : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Group { get; set; }
    [ProtoMember(2, IsRequired = true)] public int State { get; set; }
}

/// <summary>A timer of the stage starts. Sent as <see cref="MsgDef.Msg_TimmerStart"/>.</summary>
[ProtoContract]
public class PB_MessageTimmerStart : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EditorID { get; set; }
}

/// <summary>A timer of the stage stops. Sent as <see cref="MsgDef.Msg_TimmerStop"/>.</summary>
[ProtoContract]
public class PB_MessageTimmerStop : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EditorID { get; set; }
}

/// <summary>A tip is shown. Sent as <see cref="MsgDef.Msg_ShowCombatTip"/>.</summary>
[ProtoContract]
public class PB_MessageShowCombatTip : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int wordsID { get; set; }
}

/// <summary>A dialogue is shown. Sent as <see cref="MsgDef.Msg_DisplayDialogue"/>.</summary>
[ProtoContract]
public class PB_MessageDisplayDialogue : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Id { get; set; }
}

/// <summary>An object is shown or hidden. Sent as <see cref="MsgDef.Msg_ChangeObjectVisibleState"/>.</summary>
[ProtoContract]
public class PB_MessageChangeObjectVisibleState : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Id { get; set; }
    [ProtoMember(2, IsRequired = true)] public int State { get; set; } // an ObjectVisibleState
}

/// <summary>All objects are shown or hidden. Sent as <see cref="MsgDef.Msg_ChangeAllObjectVisibleState"/>.</summary>
[ProtoContract]
public class PB_MessageChangeAllObjectVisibleState : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int State { get; set; } // an ObjectVisibleState
}

/// <summary>A unit says something in a bubble. Sent as <see cref="MsgDef.Msg_ShowChatBubble"/>.</summary>
[ProtoContract]
public class PB_MessageShowChatBubble : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EntityId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int BubbleId { get; set; }
}

/// <summary>
/// The button that skips a film scene is shown or hidden. Sent as <see cref="MsgDef.Msg_ShowSkipCinemaOption"/>.
/// </summary>
[ProtoContract]
public class PB_MessageShowSkipCinemaOption : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int State { get; set; }
}

/// <summary>The battle screen is shown or hidden. Sent as <see cref="MsgDef.Msg_ShowBattleUI"/>.</summary>
[ProtoContract]
public class PB_MessageShowBattleUI : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int State { get; set; }
    [ProtoMember(2, IsRequired = true)] public int HudState { get; set; }
}

/// <summary>The words of a film scene are shown. Sent as <see cref="MsgDef.Msg_DisplayCinemaWords"/>.</summary>
[ProtoContract]
public class PB_DisplayCinemaWords : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Id { get; set; }
}

/// <summary>The camera remembers how it stands. Sent as <see cref="MsgDef.Msg_SaveCameraState"/>.</summary>
[ProtoContract]
public class PB_SaveCameraState : Extensible;

/// <summary>The camera goes back to how it stood. Sent as <see cref="MsgDef.Msg_RevertCameraState"/>.</summary>
[ProtoContract]
public class PB_RevertCameraState : Extensible;

/// <summary>The screen darkens for a while. Sent as <see cref="MsgDef.Msg_ShowDarkUI"/>.</summary>
[ProtoContract]
public class PB_ShowDarkUI : Extensible
{
    [ProtoMember(1, IsRequired = true)] public float FadeIn { get; set; }
    [ProtoMember(2, IsRequired = true)] public float ContinueTime { get; set; }
    [ProtoMember(3, IsRequired = true)] public float FadeOut { get; set; }
}

/// <summary>The battle pauses or goes on. Sent as <see cref="MsgDef.Msg_SimulatorTickSwitch"/>.</summary>
[ProtoContract]
public class PB_MessageSimulatorTickSwitch : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int State { get; set; }
}

/// <summary>The player takes over control. Sent as <see cref="MsgDef.Msg_SwitchControlStateToManual"/>.</summary>
[ProtoContract]
public class PB_MessageSwitchControlStateToManual : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int State { get; set; }
}

/// <summary>The entrance of a boss is shown. Sent as <see cref="MsgDef.Msg_ShowBossEffect"/>.</summary>
[ProtoContract]
public class PB_MessageShowBossEffect : Extensible
{
    [ProtoMember(1, IsRequired = true)] public bool IsBoos { get; set; }
    [ProtoMember(2)] public string? EntityId { get; set; }
    [ProtoMember(3, IsRequired = true)] public float Height { get; set; }
    [ProtoMember(4, IsRequired = true)] public float BeginParam { get; set; }
    [ProtoMember(5, IsRequired = true)] public float EndParam { get; set; }
    [ProtoMember(6, IsRequired = true)] public float XOffset { get; set; }
}

/// <summary>The film scene of a boss is shown. Sent as <see cref="MsgDef.Msg_ShowBossCinemaEffect"/>.</summary>
[ProtoContract]
public class PB_MessageShowBossCinemaEffect : Extensible
{
    [ProtoMember(1, IsRequired = true)] public bool IsBoos { get; set; }
    [ProtoMember(2, IsRequired = true)] public int EditorId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int BossSerial { get; set; }
}

/// <summary>The mark of a target is shown or hidden. Sent as <see cref="MsgDef.Msg_OptTargetHUD"/>.</summary>
[ProtoContract]
public class PB_MessageOptTargetHUD : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int EditorId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int Opt { get; set; }
}

/// <summary>The screen goes dark. Sent as <see cref="MsgDef.Msg_FadeInDarkUI"/>.</summary>
[ProtoContract]
public class PB_FadeInDarkUI : Extensible
{
    [ProtoMember(1, IsRequired = true)] public float FadeIn { get; set; }
}

/// <summary>The screen grows light again. Sent as <see cref="MsgDef.Msg_FadeOutDarkUI"/>.</summary>
[ProtoContract]
public class PB_FadeOutDarkUI : Extensible
{
    [ProtoMember(1, IsRequired = true)] public float FadeOut { get; set; }
}

/// <summary>Time runs faster or slower for a while. Sent as <see cref="MsgDef.Msg_ChangeTimeSpeed"/>.</summary>
[ProtoContract]
public class PB_MessageChangeTimeSpeed : Extensible
{
    [ProtoMember(1, IsRequired = true)] public float Speed { get; set; }
    [ProtoMember(2, IsRequired = true)] public float Time { get; set; }
    [ProtoMember(3)] public bool FadeInOut { get; set; }
}

/// <summary>A target enters an area of the introduction. Sent as <see cref="MsgDef.Msg_Intro_TargetEnterArea"/>.</summary>
[ProtoContract]
public class PB_MessageTragetEnterAreaEffect : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int TargetEditorId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int AreaEditorId { get; set; }
}

/// <summary>A text of the introduction is shown. Sent as <see cref="MsgDef.Msg_Intro_StringContent"/>.</summary>
[ProtoContract]
public class PB_MessageStringContent : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int Content { get; set; }
}

/// <summary>A node of a trigger begins. Sent as <see cref="MsgDef.Msg_TriggerNodeExecBegin"/>.</summary>
[ProtoContract]
public class PB_MessageTriggerNodeExecBegin : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int TriggerId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int NodeId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int CallerNodeId { get; set; }
}

/// <summary>A node of a trigger has finished. Sent as <see cref="MsgDef.Msg_TriggerNodeExecFinish"/>.</summary>
[ProtoContract]
public class PB_MessageTriggerNodeExecFinish : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int TriggerId { get; set; }
    [ProtoMember(2, IsRequired = true)] public int NodeId { get; set; }
    [ProtoMember(3, IsRequired = true)] public int CallerNodeId { get; set; }
}
