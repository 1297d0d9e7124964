using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>News about tasks that are told in passing.</summary>
public enum TaskEffectType { AcceptTask = 0, SucceedTask = 1, ArriveTarget = 2, AutoXunlu = 3 }

/// <summary>Celebrates over the hero's head that a task was taken, done or reached. What a task has brought is shown right after.</summary>
public sealed class TaskEffectManager : Component
{
    private const string Folder = "Effect/Prefabs/UI/";
    private const float OverHero = 1.1f, OverRider = 0.7f, RewardDelay = 0.1f;

    private static TaskEffectManager? instance;

    private static float doneAt = float.NegativeInfinity;

    /// <summary>A task has just brought something: it is being shown, or will be in a moment. Nobody waits for what only passes.</summary>
    public static bool IsRewarding => UITaskRewardPanel.Instance is { IsPassing: false } || Time.Seconds - doneAt is >= 0 and < 2 * RewardDelay;

    private readonly Dictionary<string, SceneObject> TaskEffcctObjDic = [];

    public static TaskEffectManager GetOrCreate() => instance.Alive() ?? new SceneObject(nameof(TaskEffectManager)).AddComponent<TaskEffectManager>();

    /// <summary>The name of an effect, on the screen as in the world; null for what isn't celebrated.</summary>
    public static string? NameOf(TaskEffectType type) => type switch
    {
        TaskEffectType.AcceptTask => "renwjstx",
        TaskEffectType.SucceedTask => "renwwctx",
        TaskEffectType.ArriveTarget => "wanctex",
        _ => null,
    };

    public void ShowTaskEffect(TaskEffectType type)
    {
        if (NameOf(type) is not { } name)
            return;
        if (GetEffectObj(name) is { } effect)
            PlayTaskEffect(effect);
        if (type != TaskEffectType.SucceedTask)
            return;
        doneAt = Time.Seconds;
        UIDialogue.instance.Alive()?.ShowTaskHidePanel();
        StartRoutine(PlayTaskReward());
    }

    protected override void OnCreated() => instance = this;

    private static void PlayTaskEffect(SceneObject effect)
    {
        if (CharacterManager.playerCS.Alive() is { } hero)
            effect.Position = hero.Object.Position + new Vector3(0, hero.pm is { isRiding: true } ? OverRider : OverHero, 0);
        effect.Active = false;
        effect.Active = true;
        TaskManager.Single().isAcceptTask = false;
    }

    private static IEnumerator PlayTaskReward()
    {
        yield return Wait.Seconds(RewardDelay);
        Control.ShowGUI(UIPanelID.UITaskRewardPanel);
    }

    private SceneObject? GetEffectObj(string name)
    {
        if (TaskEffcctObjDic.GetValueOrDefault(name).Alive() is { } known)
            return known;
        if (ResourceManager.Instance.LoadPrefab(Folder + name) is not { } template)
            return null;
        var made = template.Copy(Object);
        made.Name = name;
        return TaskEffcctObjDic[name] = made;
    }
}
