using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Achievements of this moment, for a few seconds each.</summary>
public sealed class AchieveIntfScrollVi : GUIBase
{
    /// <summary>The rest can be found by the badge on the button of achievements.</summary>
    private const int MostRows = 4;

    private const float LookPeriod = 0.2f;

    private const string Row = "Prefab/UIPanel/AchieveIntfItem";

    private static AchieveIntfScrollVi? instance;

    private SceneObject GridParent = null!;

    public static AchieveIntfScrollVi? Instance => instance.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UIAchieveIntf;

    /// <summary>Tells of an achievement, in a panel of its own.</summary>
    public static void Tell(int id)
    {
        if (Instance == null)
            Control.ShowGUI(UIPanelID.UIAchieveIntf);
        Instance?.GreatIteam_intf(id);
    }

    /// <summary>Tells of one more.</summary>
    public void GreatIteam_intf(int id)
    {
        if (GridParent.ChildCount >= MostRows || Tables.Row<AchieveAllNode>(id) is not { } row)
            return;
        Resources.Load<SceneObject>(Row)!.Copy(GridParent).GetComponent<Achieve_interface_A>()!.Info(row);
        GridParent.GetComponent<Grid>()!.LayOut();
        AudioController.Instance.PlayUISound("task-done", false, true);
        SetDepthToTop();
    }

    /// <summary>A row has gone.</summary>
    internal void Close(SceneObject row)
    {
        row.DestroyNow();
        if (GridParent.ChildCount == 0)
            Control.HideGUI(GetUIKey());
        else
            GridParent.GetComponent<Grid>()!.LayOut();
    }

    /// <summary>News waits while the player looks at something else than the town.</summary>
    private void Look() => GridParent.Active = PanelKeys.WayBack() == null;

    protected override void OnLoad()
    {
        instance = this;
        GridParent = Object.Find("Grid_intf")!;
        CallEvery(Look, 0, LookPeriod);
        base.OnLoad();
    }
}

/// <summary>News of one achievement. It goes by itself, or with a tap; the reward can be had here and later.</summary>
public sealed class Achieve_interface_A : Component
{
    private const float Seconds = 10;

    private AchieveAllNode data = null!;
    private float time;

    public void Info(AchieveAllNode row)
    {
        data = row;
        Object.Find<Sprite>("icon").SpriteName = row.icon_name;
        Object.Find<Label>("Title").Text = row.achievements_name;
        Object.Find<Label>("Des").Text = row.condition_illustrate;
        Object.Find<GUISingleButton>("GetBtn").onClick = OnGetBtn;
        Notices.Of(Object).Click = _ => Close();
    }

    protected override void OnFrame()
    {
        time += Time.Delta;
        if (time >= Seconds)
            Close();
    }

    private void Close() => AchieveIntfScrollVi.Instance?.Close(Object);

    private void OnGetBtn()
    {
        // It stands still until the server has answered.
        Enabled = false;
        AchieveRows.Claim(data, () =>
        {
            if (this != null)
                Close();
        }, () =>
        {
            if (this != null)
                Enabled = true;
        });
    }
}
