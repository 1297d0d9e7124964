/*
 * Lists the sentences that scripts in stage texts may use, each with the game's value behind it.
 * StageScript hands News to StagePhrase.Find for what stands after "when", Tests for a condition
 * and Deeds for a step, and gets back the entry and what was said at its open places. Patterns are
 * split at spaces and matched word by word, so signs such as "=" and "%" stand alone. Where
 * several entries read alike and none fits the kinds of the named things, the first one is taken,
 * and its kinds appear in the mistake.
 */
using Harbour.Game;
using static Harbour.Game.EventTypeID;
using static Harbour.Game.OperatorTargetType;
using static Harbour.Game.OperatorType;
using static Harbour.Game.TRIGGER_ACTION_SERIAL;

namespace Harbour.Pack;

/// <summary>What a trigger waits for.</summary>
internal sealed record StageNews(string Pattern, EventTypeID Event) : StagePhrase(Pattern);

/// <summary>Something that a trigger does. The places are the action's parameters; a constant may follow them.</summary>
internal sealed record StageDeed(string Pattern, TRIGGER_ACTION_SERIAL Action, int? Last = null) : StagePhrase(Pattern);

/// <summary>
/// A condition. The first name is what it looks at, in phrases with "it" whoever set the trigger off; what comes next is
/// compared with, else the constant.
/// </summary>
internal sealed record StageTest(string Pattern, OperatorTargetType What, OperatorType Compare, int Constant = 0) : StagePhrase(Pattern);

/// <summary>All sentences of the scripts in stage texts. <c>docs/stages.md</c> tells them to authors.</summary>
internal static class StageLanguage
{
    /// <summary>
    /// An open place here comes first and names a thing, because StageScript tries the sentence
    /// once for each subject and takes a target from it: "a or b rings" is read as "a rings" and "b
    /// rings". "x fights" reads like two entries; whether x is a group or a unit picks the event.
    /// </summary>
    public static readonly StageNews[] News =
    [
        new("the stage stands", RTTI_EditorEvent_InitStage),
        new("the stage begins", RTTI_EditorEvent_StageStart),
        new("{timer} rings", RTTI_EditorEvent_TimmerTriggered),
        new("{zone} is entered", RTTI_EditorEvent_EntityEnterArea),
        new("{zone} is left", RTTI_EditorEvent_EntityLeaveArea),
        new("{value} changes", RTTI_EditorEvent_ValueChanged),
        new("{number} changes", RTTI_EditorEvent_FloatValueChanged),
        new("{group} comes", RTTI_EditorEvent_MonsterGroupBorned),
        new("{group} fights", RTTI_EditorEvent_MonsterGroupEnterBattle),
        new("{group} is beaten", RTTI_EditorEvent_MonsterGroupDestroyed),
        new("{unit} fights", RTTI_EditorEvent_EnterBattleState),
        new("{unit} is healed", RTTI_EditorEvent_EntityHPRise),
        new("{unit} is hurt", RTTI_EditorEvent_EntityHPDrop),
        new("{unit} weakens", RTTI_EditorEvent_HpDrop5At100Event),
        new("{unit} dies", RTTI_EditorEvent_EnityDied),
    ];

    /// <summary>
    /// Places become parameters in the order of the pattern, counted from 0, and Last follows them:
    /// "close gate" passes the door at 0 and the number 1 at 1. The four sentences that place
    /// something at a point share one action, for which StageScript wraps a single group or point
    /// in an array.
    /// </summary>
    public static readonly StageDeed[] Deeds =
    [
        new("wait {#}", T_A_S_WaitForSections),
        new("place {group}", T_A_S_PlaceMonster),
        new("place {group} at {point}", T_A_S_PlaceRandomMonsterAtRandomPlace),
        new("place {group} at any of {points}", T_A_S_PlaceRandomMonsterAtRandomPlace),
        new("place any of {groups} at {point}", T_A_S_PlaceRandomMonsterAtRandomPlace),
        new("place any of {groups} at any of {points}", T_A_S_PlaceRandomMonsterAtRandomPlace),
        new("start {timer}", T_A_S_CreateTimmer),
        new("end {timer}", T_A_S_DestroyTimmer),
        new("call {trigger}", T_A_S_CallTrigger),
        new("wake {trigger}", T_A_S_StartTrigger),
        new("silence {trigger}", T_A_S_StopTrigger),
        new("watch {zone}", T_A_S_CreateSurveyedArea),
        new("leave {zone}", T_A_S_DestroySurveyedArea),
        new("put {obstacle}", T_A_S_CreateObstacle),
        new("close {door}", T_A_S_SetDoorStateAction, 1),
        new("open {door}", T_A_S_SetDoorStateAction, 0),
        new("tick off {path} {point}", T_A_S_FinishPathPoint),
        new("{value} + {#}", T_A_S_IntValueAdd),
        new("{value} - {#}", T_A_S_IntValueSub),
        new("{value} = {#}", T_A_S_IntValueSet),
        new("{value} = {#} to {#}", T_A_S_RandomRange),
        new("star {#}", T_A_S_EnableStageStar),
        new("no star {#}", T_A_S_DisableStageStar),
        new("win", T_A_S_StageSucess),
        new("lose {text}", T_A_S_StageFail),
        new("log {text}", T_A_S_PrintLog),
    ];

    /// <summary>
    /// At most one place may follow the subject, because StageScript compares only with a single
    /// word left over; with none left, Constant counts. Numbers are cut to whole ones: "boss is
    /// below 12.5 %" compares with 12. "x lives" reads like two entries: a group is tested for
    /// existing, a unit for being alive.
    /// </summary>
    public static readonly StageTest[] Tests =
    [
        new("{value} = {#}", OTT_StageIntValueOpt, EqualToValue),
        new("{value} < {#}", OTT_StageIntValueOpt, LessThanValue),
        new("{value} > {#}", OTT_StageIntValueOpt, BiggerThanValue),
        new("{group} lives", OTT_ExistStateOpt, Is, (int)ExistInfoType.EXT_Exist),
        new("{group} is gone", OTT_ExistStateOpt, Is, (int)ExistInfoType.EXT_NotExist),
        new("{unit} lives", OTT_AliveStateOpt, Is, (int)LiveStateInfoType.LS_Alive),
        new("{unit} is dead", OTT_AliveStateOpt, Is, (int)LiveStateInfoType.LS_Dead),
        new("{unit} is below {#} %", OTT_HPOpt, LessThanPercent),
        new("{unit} is above {#} %", OTT_HPOpt, BiggerThanPercent),
        new("it is {unit}", OTT_TriggerManOpt, Is),
        new("it is not {unit}", OTT_TriggerManOpt, Not),
        new("it is in {zone}", OTT_SurveyedAreaTrapedStateOpt, Is),
        new("it is not in {zone}", OTT_SurveyedAreaTrapedStateOpt, Not),
        new("{timer} runs", OTT_TimmerStateOpt, Is, (int)TimmerRunningStateInfoType.TRS_Running),
        new("{trigger} listens", OTT_TriggerStateOpt, Is, (int)TriggerRunningStateInfoType.Enabled),
    ];
}
