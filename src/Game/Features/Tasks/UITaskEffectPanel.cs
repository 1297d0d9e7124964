using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Says over the screen that a task was taken or done, and that the hero walks by themselves.</summary>
public sealed class UITaskEffectPanel : GUIBase
{
    public static UITaskEffectPanel? instance;

    private SceneObject? zdxlTrs;
    private bool isXunlu;

    public override UIPanelID GetUIKey() => UIPanelID.UITaskEffectPanel;

    /// <summary>Once a task is done its reward follows.</summary>
    public void ShowTaskEffect(TaskEffectType type)
    {
        if (TaskEffectManager.NameOf(type) is not { } name)
            return;
        if (Object.Find(name) is { } news)
        {
            news.Active = false;
            news.Active = true;
        }

        AudioController.Instance.PlayUISound(type == TaskEffectType.SucceedTask ? "task-done" : "toast", false, false);
        TaskEffectManager.GetOrCreate().ShowTaskEffect(type);
    }

    /// <summary>Shows or hides that the hero walks by themselves.</summary>
    public void SetZDXLEffect(bool isXunlu)
    {
        this.isXunlu = isXunlu;
        if (zdxlTrs != null && zdxlTrs.Active != isXunlu)
            zdxlTrs.Active = isXunlu;
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
        zdxlTrs = Object.Find("zidongxunlu");
        SetZDXLEffect(isXunlu);
    }
}
