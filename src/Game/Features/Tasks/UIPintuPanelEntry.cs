/*
 * Runs a jigsaw of four pieces. Init deals the pieces to shuffled corners and binds their DragItem
 * components through Begin; until then the drag handlers do nothing. A piece let go near its place
 * snaps there and reports to Place, which counts down left. At zero, Finish shows the whole
 * picture and turns a touch on the Mask from leaving into Report, which closes the page and books
 * the task.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A torn picture: four pieces lie in the corners and are dragged to where they belong. A touch beside it leaves it.</summary>
public sealed class UIPintuPanelEntry : GUIBase
{
    private const string Board = "centre/centre_Grid/parent", Fits = "Prefab/UIPanel/pintu_ef", Whole = "Prefab/UIPanel/pintuwancheng_ef";
    private const float FitsSeconds = 1;
    private const float WholeWidth = 1024, WholeHeight = 584;

    private static readonly string[] Corners = ["leftTop", "rightTop", "leftBottom", "rightBottom"];
    private static readonly string[] Pieces = ["A", "B", "C", "D"];

    private Picture bg = null!;
    private SceneObject centre_grid_parent = null!;
    /// <summary>
    /// Pieces still out of place. Deal sets it to 4 and Place takes one off for each piece, which
    /// reports only once.
    /// </summary>
    private int left;

    public override UIPanelID GetUIKey() => UIPanelID.UIPintuPanel;

    /// <summary>A piece lies where it belongs. With the last one the picture is whole.</summary>
    internal void Place(DragItem piece)
    {
        if (ResourceManager.Instance.LoadPrefab(Fits) is { } light)
        {
            // The copy hangs under the board, where the piece hangs too since its drag began, so
            // the local position can be taken over unchanged.
            var shown = light.Copy(centre_grid_parent);
            shown.LocalPosition = piece.Object.LocalPosition;
            CallLater(() => shown.Destroy(), FitsSeconds);
        }

        if (--left == 0)
            Finish();
    }

    protected override void Init()
    {
        Notices.Of(Object.Find("Mask")!).Click = _ => Control.HideGUI(GetUIKey());
        bg = Object.Find("BG")!.GetComponent<Picture>()!;
        centre_grid_parent = Object.Find(Board)!;
        Deal();
    }

    /// <summary>Each piece goes to a corner of its own.</summary>
    private void Deal()
    {
        var corners = Corners.ToList();
        left = Pieces.Length;
        for (var i = 0; i < Pieces.Length; i++)
        {
            // Drawn from the corners still free, first four, at last one. The one taken is removed
            // below, so no two pieces share a corner.
            var at = Looks.Range(0, corners.Count);
            var slot = Object.Find(corners[at] + "/Grid/Texture")!;
            corners.RemoveAt(at);
            var picture = slot.GetComponent<Picture>()!;
            picture.Texture = ResourceManager.Instance.GetTexture2D(Pieces[i]);
            picture.UseNaturalSize();
            // The piece is known by i, not by its corner: Pieces and Places share their order, so
            // "A" belongs at (-84, 76).
            slot.GetComponent<DragItem>()!.Begin(this, centre_grid_parent, i);
        }
    }

    private void Finish()
    {
        Object.Find("centre")!.Active = false;
        Object.Find("BG/Label")!.Active = false;
        bg.Texture = ResourceManager.Instance.GetTexture2D("pintudiF");
        bg.Resize(WholeWidth, WholeHeight);
        if (ResourceManager.Instance.LoadPrefab(Whole) is { } light)
            light.Copy(Object);
        GameDebug.Log("拼图完成---------", DebugLevel.Task);
        Notices.Of(Object.Find("Mask")!).Click = _ => Report();
    }

    private void Report()
    {
        Control.HideGUI(GetUIKey());
        // Needs a jigsaw task with at least one picture id, and counts one use for the first.
        // Otherwise it only logs, with the page already closed.
        if (TaskManager.taskdata?.taskItem?.tasknode is { requiretype: TaskKind.Jigsaw, pinTuId: [var picture, ..] })
            TaskManager.Single().AddTaskUse(picture, 1);
        else
            GameDebug.LogError("DragItem  拼图获取的任务类型不是13", DebugLevel.Task);
    }
}

/// <summary>A piece of the picture. Let go near its place it stays there, anywhere else it returns to its corner.</summary>
public sealed class DragItem : Component
{
    private const float Near = 50;

    /// <summary>Where each piece belongs, from the middle of the board.</summary>
    private static readonly Vector2[] Places = [new(-84, 76), new(154, 70), new(-142, -4), new(61, -64)];

    /// <summary>Which piece it is.</summary>
    public int pos;

    private UIPintuPanelEntry? puzzle;
    private SceneObject board = null!, startParent = null!;

    /// <summary>
    /// Tests a square, not a circle, edges included. Piece 0 let go at (-40, 120) is off by 44 both
    /// ways and counts, though it lies about 62 away.
    /// </summary>
    internal static bool IsNear(int piece, Vector2 place)
    {
        var way = Vector2.Abs(place - Places[piece]);
        return way is { X: <= Near, Y: <= Near };
    }

    /// <summary>
    /// Has to run while the piece still hangs in its corner, since the parent of that moment is
    /// where a failed drag returns it.
    /// </summary>
    internal void Begin(UIPintuPanelEntry owner, SceneObject on, int piece) => (puzzle, board, startParent, pos) = (owner, on, Object.Parent!, piece);

    private void OnDragStart()
    {
        // Keeps the piece where it is seen while its parent changes. From here its local position
        // is measured from the board, as Places are.
        if (puzzle != null)
            Object.SetParent(board, Keep.World);
    }

    private void OnDrag(Vector2 delta)
    {
        if (puzzle != null)
            Object.LocalPosition += new Vector3(delta, 0);
    }

    private void OnDragEnd()
    {
        if (puzzle == null)
            return;
        if (!IsNear(pos, new Vector2(Object.LocalPosition.X, Object.LocalPosition.Y)))
        {
            Object.SetParent(startParent, Keep.Local);
            Object.LocalPosition = Vector3.Zero;
            return;
        }

        Object.LocalPosition = new Vector3(Places[pos], 0);
        var owner = puzzle;
        // Cleared before Place is called: with no puzzle the drag handlers return at once, so a
        // placed piece can't be moved or counted again.
        puzzle = null;
        if (GetComponent<HitArea>() is { } area)
            area.Enabled = false;
        owner.Place(this);
    }
}
