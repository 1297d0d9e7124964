using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Each of the first four levels teaches one skill of the hero's, two later ones an order to friends (their rows say which): once somebody is in reach and the skill
/// is ready, what it does stands where hints do, and its button glows until it was used. Who has used it before knows it.
/// </summary>
public sealed class SkillLesson : Component
{
    private const string Effects = "Effect/Prefabs/UI/";
    private const float InReach = 3.5f, LookPeriod = 0.3f, Longest = 10, ReadSeconds = 6;

    /// <summary>The first blows are for getting one's bearings.</summary>
    private const float Settled = 2.5f;

    /// <summary>What rows call the two orders to friends. Below them stand the places of skills.</summary>
    internal const int Focus = 5, Gather = 6;

    /// <summary>The skill's place, from 1, or an order.</summary>
    private int taught;
    private SceneObject? words, mark;
    private float seen;

    /// <summary>Levels before the one that explains an order go without it, until that one is won.</summary>
    internal static bool IsTaught(int order) =>
        QvDataNodeTable<SceneNode>.GetSingleton().DataNodeList?.Values.FirstOrDefault(row => row.teaches == order) is not { SceneId: var level }
        || GameLibrary.dungeonId == 0 || GameLibrary.dungeonId >= level || GameLibrary.LevelIsPass(level);

    /// <summary>Begins the lesson that belongs to a level, if there is one and the level is new.</summary>
    public static void Begin(SceneObject scene, int level)
    {
        if (QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(level)?.teaches is > 0 and var lesson && !GameLibrary.LevelIsPass(level) && !GameLibrary.autoMode)
            scene.AddComponent<SkillLesson>().taught = lesson;
    }

    private bool IsOrder => taught >= Focus;

    protected override void OnStarted()
    {
        if (FightTouch._instance.Alive() is not { } controls)
            return;
        controls.OnTouchBtn += Used;
        CallEvery(Look, LookPeriod, LookPeriod);
    }

    protected override void OnDestroyed() => End();

    private void Look()
    {
        if (SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false, isTaskDialoging: false } battle
            || CharacterManager.playerCS.Alive() is not { isDie: false } hero || GameLibrary.autoMode || GameLibrary.isBossChuChang)
            return;
        seen += battle.enemy.Exists(foe => foe != null && Vector3.Distance(foe.Object.Position, hero.Object.Position) < InReach) ? LookPeriod : 0;
        if (seen < Settled || FightTouch._instance.Alive() is not { } controls)
            return;
        if (IsOrder)
            TellOrder(controls);
        else if (controls.CanSkill(taught))
            Tell(controls);
    }

    private void TellOrder(FightTouch controls)
    {
        var (button, text) = taught == Focus ? (controls.setFireBtn, "FocusLesson") : (controls.clumpBtn, "GatherLesson");
        if (button.Alive() is not { Object.ActiveInTree: true } order)
            return;
        Show(TI18N.GetLang(text), order.Object);
    }

    private void Tell(FightTouch controls)
    {
        if (controls.GetSkillBtn(taught).Alive() is not { skillNode: { } lesson } button)
            return;
        if (CharacterManager.playerCS.Alive() is not { } hero)
            return;
        // The number is the one that will rise over those who are there.
        var left = SceneBaseManager.instance.Alive()?.enemy.Where(static foe => foe != null && !foe.isDie && !foe.Invincible && foe.CharData != null)
            .MinBy(foe => Vector3.Distance(foe.Object.Position, hero.Object.Position))?.ShareOf(lesson, hero) is > 0 and var share ? share : 1;
        var wayOut = lesson.IsWayOut ? " " + TI18N.GetLang("WayOutLesson") : "";
        Show($"[F0C878]{lesson.skill_name}:[-] {InShort(lesson.GetPlainSkillDes(hero.CharData, hero.Force.Plain * left))}{wayOut}", button.Object);
    }

    private void Show(string text, SceneObject button)
    {
        CancelCalls(Look);
        words = SceneUIManager.instance.Alive()?.ShowHint(text, ReadSeconds);
        mark = Resource.CreatPrefabs("yd_guangq", button, Vector3.Zero, Effects);
        CallLater(End, Longest);
    }

    /// <summary>In a fight one reads what a skill does, not what follows after the semicolon.</summary>
    private static string InShort(string text) => text.IndexOfAny([';', '；', '؛']) is > 0 and var end ? text[..end] + text.TrimEnd('[', '-', ']')[^1] : text;

    private void Used(TOUCH_KEY key)
    {
        if (!IsOrder && key == FightTouch.GetSkillStatusByIndex(taught))
            End();
    }

    private void End()
    {
        CancelCalls(Look);
        CancelCalls(End);
        if (FightTouch._instance.Alive() is { } controls)
            controls.OnTouchBtn -= Used;
        words.Alive()?.Destroy();
        mark.Alive()?.Destroy();
    }
}
