using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The hero digs, mends, fishes, or lights something: a sign of it, and a bar that fills once for each time. Whom the story has
/// led here begins with a touch, or walks away.
/// </summary>
public sealed class UIWaBaoPanelEntry : GUIBase
{
    private Label label = null!;
    private Sprite icon = null!;
    private SceneObject slider = null!, plate = null!;
    private GUISingleButton beginBtn = null!;

    public override UIPanelID GetUIKey() => UIPanelID.UIWaBaoPanel;

    protected override void Init()
    {
        label = Object.Find<Label>("Label");
        icon = Object.Find<Sprite>("Icon");
        slider = Object.Find("slider")!;
        plate = Object.Find("Plate")!;
        beginBtn = Object.Find<GUISingleButton>("BeginBtn");
        beginBtn.onClick = () => Begin(true);
    }

    protected override void ShowHandler()
    {
        if (TaskWork.LookOf(TaskManager.taskdata?.taskItem?.tasknode?.requiretype ?? 0) is not var (sprite, text))
            return;
        if (ThirdCamera.instance.Alive() is { } camera)
            camera.Work = TaskWork.Place();
        TaskWork.Face();
        icon.SpriteName = sprite;
        label.Text = beginBtn.text = TI18N.GetLang(text);
        Begin(!StoryWay.IsOn);
    }

    protected override void OnFrame()
    {
        base.OnFrame();
        if (beginBtn.Object.Active && PlayerMotion.IsSteered)
            Control.HideGUI(GetUIKey());
    }

    private void Begin(bool isWorking)
    {
        beginBtn.Object.Active = !isWorking;
        plate.Active = label.Object.Active = slider.Active = isWorking;
    }
}

/// <summary>Does the work that the player's task still wants, one stroke after the other, unless they walk away.</summary>
public sealed class WaBaoTaskSlider : Component
{
    private const float StrokeSeconds = 0.66f;

    /// <summary>Seconds for each time.</summary>
    public float timeEnd = 2;

    /// <summary>One sees what has become of it before the hero goes on.</summary>
    private const float LookSeconds = 0.9f;

    private Slider slider = null!;
    private TaskItem? item;

    /// <summary>Where something is still to be done, and how often.</summary>
    private readonly record struct TaskItemTemp(long id, long num);

    protected override void OnStarted()
    {
        slider = GetComponent<Slider>()!;
        slider.Value = 0;
        item = TaskManager.taskdata?.taskItem;
        StartRoutine(startTask(StillWanted()));
    }

    protected override void OnDestroyed() => CharacterManager.playerCS.Alive()?.EndCollection();

    /// <summary>
    /// What the row asks for, less what the server has counted. Bounties have no row for this: nothing is to be done.
    /// </summary>
    private List<TaskItemTemp> StillWanted()
    {
        var tasks = TaskManager.Single();
        if (item is not { tasknode: { Places: { Ids: { } places } } row }
            || tasks.WantedOf(row.requiretype)?.GetValueOrDefault(item.missionid) is not { } wanted)
            return [];
        return
        [
            .. new[] { (wanted.opt4, wanted.opt5), (wanted.opt6, wanted.opt7) }.Zip(places,
                (goal, place) => new TaskItemTemp(place, goal.Item2 - tasks.AddTaskCountsDic.GetValueOrDefault(goal.Item1)))
                    .Where(static use => use.id != 0),
        ];
    }

    private IEnumerator startTask(List<TaskItemTemp> list)
    {
        if (list.Count > 0)
        {
            TaskWork.Face();
            CharacterManager.playerCS.Alive()?.Collection();
        }

        foreach (var (place, times) in list)
        {
            for (var done = 0; done < times; done++)
            {
                for (var (age, stroke) = (0f, 0f); age < timeEnd; age += Time.Delta)
                {
                    if (PlayerMotion.IsSteered)
                    {
                        Control.HideGUI(UIPanelID.UIWaBaoPanel);
                        yield break;
                    }

                    if (age >= stroke)
                    {
                        TaskWork.Stroke(item!.tasknode!.requiretype);
                        stroke += StrokeSeconds;
                    }

                    slider.Value = age / timeEnd;
                    yield return null;
                }

                slider.Value = 1;
                Finish(place);
            }
        }

        yield return Wait.Seconds(LookSeconds);
        Control.HideGUI(UIPanelID.UIWaBaoPanel);
    }

    private void Finish(long place)
    {
        var kind = item!.tasknode!.requiretype;
        if (item.taskindex == 0)
            TaskManager.Single().AddTaskUse(place, 1);
        TaskWork.Finish(kind, UIActivitiesManager.Instance.GetCollectItemID(place));
        if (kind == TaskKind.PutOut)
            World.Find("ZC_zhaohuofangzi_renwu(Clone)").Alive()?.Destroy();
        else if (kind == TaskKind.Fireworks)
            UI_yanhua_ef.Light();
    }
}

/// <summary>Fireworks over the whole picture, for as long as they burn.</summary>
public sealed class UI_yanhua_ef : GUIBase
{
    private const float Seconds = 3;

    public static void Light()
    {
        Control.HideGUI(UIPanelID.UI_yanhua_ef);
        Control.ShowGUI(UIPanelID.UI_yanhua_ef);
    }

    public override UIPanelID GetUIKey() => UIPanelID.UI_yanhua_ef;

    protected override void Init() => CallLater(() => Control.HideGUI(GetUIKey()), Seconds);
}
