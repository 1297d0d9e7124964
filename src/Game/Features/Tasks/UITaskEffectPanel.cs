using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Says over the screen that a task was taken or done, and that the hero walks by themselves.</summary>
public sealed class UITaskEffectPanel : GUIBase
{
    public static UITaskEffectPanel? instance;

    private SceneObject? zdxlTrs;
    private bool isXunlu;
    private string usual = "";

    public override UIPanelID GetUIKey() => UIPanelID.UITaskEffectPanel;

    /// <summary>Once a task is done its reward follows.</summary>
    /// <param name="words">What is told in place of the usual words.</param>
    public void ShowTaskEffect(TaskEffectType type, string? words = null)
    {
        if (TaskEffectManager.NameOf(type) is not { } name)
            return;
        if (Object.Find(name) is { } news)
        {
            news.Active = false;
            if (type == TaskEffectType.SucceedTask)
                news.Find<Label>("Label").Text = words ?? usual;
            news.Active = type != TaskEffectType.SucceedTask || !UITaskRewardPanel.IsUnseen(TaskManager.Single().itemlist);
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

    /// <summary>Who comes home is greeted where this stands.</summary>
    protected override void OnFrame()
    {
        base.OnFrame();
        if (Control.GetUIObject(UIPanelID.UIBells) != null && Object.Find(TaskEffectManager.NameOf(TaskEffectType.SucceedTask)!) is { Active: true } news)
            news.Active = false;
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();
        zdxlTrs = Object.Find("zidongxunlu");
        usual = Object.Find<Label>("renwwctx/Label").Text;
        SetZDXLEffect(isXunlu);
    }
}
