using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A picture of small stones has come apart. Its four pieces lie in the corners and are dragged back to where they belong.
/// </summary>
public sealed class UIPintuPanelEntry : GUIBase
{
    private const string Whole = "pintudiF";
    private const float Snap = 50;

    private static readonly string[] Pieces = ["A", "B", "C", "D"];

    /// <summary>Where each piece belongs, from the middle of the picture.</summary>
    private static readonly Vector3[] Spots = [new(-84, 76, 0), new(154, 70, 0), new(-142, -4, 0), new(61, -64, 0)];

    private Picture bg = null!;
    private SceneObject centre_grid_parent = null!;
    private int left = Pieces.Length;

    public override UIPanelID GetUIKey() => UIPanelID.UIPintuPanel;

    /// <summary>Where a piece that isn't in its place belongs, in the world; null when it lies there.</summary>
    public Vector3? PlaceOf(DragItem piece) => piece.IsFixed ? null : centre_grid_parent.ToWorld(Spots[piece.pos]);

    /// <summary>Lets go of a piece: near its own place it stays, from anywhere else it goes back.</summary>
    internal void Place(DragItem piece)
    {
        piece.Object.SetParent(centre_grid_parent, Keep.World);
        var away = piece.Object.LocalPosition - Spots[piece.pos];
        if (MathF.Abs(away.X) > Snap || MathF.Abs(away.Y) > Snap)
        {
            piece.GoBack();
            return;
        }

        piece.Object.LocalPosition = Spots[piece.pos];
        piece.Fix();
        AudioController.Instance.PlayUISound("equip", false, false);
        Control.CreatPrefab(UIPanelID.pintu_ef, piece.Object, null)?.Destroy(1.5f);
        if (--left == 0)
            Finish();
    }

    protected override void Init()
    {
        bg = Object.Find<Picture>("BG");
        centre_grid_parent = Object.Find("centre/centre_Grid/parent")!;
        Notices.Of(Object.Find("Mask")!).Click = _ => Control.HideGUI(GetUIKey());
        var dealt = Enumerable.Range(0, Pieces.Length).ToList();
        foreach (var corner in (ReadOnlySpan<string>)["leftTop", "rightTop", "leftBottom", "rightBottom"])
        {
            var piece = Object.Find<DragItem>(corner + "/Grid/Texture");
            piece.pos = dealt[Looks.Range(0, dealt.Count)];
            dealt.Remove(piece.pos);
            Show(piece.GetComponent<Picture>()!, Pieces[piece.pos]);
        }
    }

    private static void Show(Picture on, string name)
    {
        if (ResourceManager.Instance.GetTexture2D(name) is not { } texture)
            return;
        on.Texture = texture;
        on.Resize(texture.Width, texture.Height);
    }

    /// <summary>The picture is whole: a touch anywhere tells of it.</summary>
    private void Finish()
    {
        Object.Find("centre")!.Active = false;
        Object.Find("BG/Label")!.Active = false;
        Show(bg, Whole);
        AudioController.Instance.PlayUISound("task-done", false, false);
        Control.CreatPrefab(UIPanelID.pintuwancheng_ef, bg.Object, null);
        Notices.Of(Object.Find("Mask")!).Click = _ => Tell();
        Notices.Of(bg.Object).Click = _ => Tell();
    }

    private void Tell()
    {
        Control.HideGUI(GetUIKey());
        if (TaskManager.taskdata?.taskItem?.tasknode is { requiretype: TaskKind.Jigsaw, pinTuId: [var place, ..] })
            TaskManager.Single().AddTaskUse(place, 1);
        else
            GameDebug.LogError("DragItem  拼图获取的任务类型不是13", DebugLevel.Task);
    }
}

/// <summary>A piece of the picture, under the player's finger or in its corner.</summary>
public sealed class DragItem : Component
{
    private const int Lifted = 100;

    /// <summary>Which piece it is.</summary>
    public int pos;

    private SceneObject? startParent;

    public bool IsFixed { get; private set; }

    internal void GoBack()
    {
        Object.SetParent(startParent, Keep.Local);
        Object.LocalPosition = Vector3.Zero;
    }

    internal void Fix()
    {
        IsFixed = true;
        GetComponent<HitArea>()!.Enabled = false;
    }

    protected override void OnStarted() => startParent = Object.Parent;

    private void OnDragStart() => GetComponent<Picture>()!.Depth += Lifted;

    private void OnDrag(Vector2 delta)
    {
        if (!IsFixed)
            Object.LocalPosition += new Vector3(delta, 0);
    }

    private void OnDragEnd()
    {
        GetComponent<Picture>()!.Depth -= Lifted;
        if (!IsFixed)
            Object.GetComponentAbove<UIPintuPanelEntry>()!.Place(this);
    }
}
