using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Beside the story's way nothing lies over the square but one door. It opens a drawer with everything else that is open to the player, and brings along what they
/// own and what the town says. It closes as soon as they turn to something else on the square; who comes back from a page finds it as it was.
/// </summary>
public sealed class TownDrawer : Component
{
    /// <summary>Columns for up to so many ways.</summary>
    private static readonly (int Ways, int Columns)[] Widths = [(10, 5), (12, 6), (int.MaxValue, 7)];

    private const float CellWidth = 96, CellHeight = 92, Edge = 12, HeaderHeight = 80, HeaderWidth = 224, HeaderEdge = 22, BesideIcon = 62;

    /// <summary>From the plate's edges to the middle of the first and of the last line, which has its captions below.</summary>
    private const float AboveFirst = 52, BelowLast = 72;

    /// <summary>What comes from other parts of the screen is drawn over the drawer's plate.</summary>
    private const int OverPlate = 300;

    private const string Closing = "close";

    public GUISingleButton door;

    /// <summary>Something shines behind the door.</summary>
    public SceneObject waits;

    public MoveTween sheet;
    public Sprite plate;
    public Grid ways;

    /// <summary>What opens next, and how far the player is in the chapter: above the ways.</summary>
    public SceneObject next, chapter;

    /// <summary>Ways that belong to other parts of the screen.</summary>
    public List<SceneObject> guests = [];

    /// <summary>Comes and goes with the drawer while the square is quiet.</summary>
    public List<MoveTween> company = [];

    private static TownDrawer? instance;

    private Sprite doorIcon;
    private string doorSign = "";

    /// <summary>What was laid out, a bit for each way and one for what stands above them.</summary>
    private long shown = -1;
    private bool isOpen, isAccompanied;

    /// <summary>Its plate lies over the square.</summary>
    public static bool IsOpen => instance.Alive() is { isOpen: true };

    /// <summary>What can't be touched because the drawer is closed.</summary>
    public static bool Hides(SceneObject thing) => instance.Alive() is { } drawer
        && (!drawer.isOpen && thing.IsBelow(drawer.sheet.Object) || !drawer.isAccompanied && drawer.company.Exists(part => thing.IsBelow(part.Object)));

    /// <summary>Where one sees that something comes to a thing: at the thing itself, or at the door behind which it lies.</summary>
    public static SceneObject PlaceOf(SceneObject thing) => Hides(thing) ? instance!.door.Object : thing;

    /// <summary>Opens the drawer if that thing lies in it.</summary>
    public static void Reveal(SceneObject thing)
    {
        if (Hides(thing))
            instance!.Turn(true);
    }

    protected override void OnCreated()
    {
        instance = this;
        foreach (var guest in guests.Append(chapter))
        {
            guest.SetParent(guest == chapter ? sheet.Object : ways.Object, Keep.Local);
            foreach (var part in guest.GetComponentsBelow<Widget>(withInactive: true))
                part.Depth += OverPlate;
            foreach (var area in guest.GetComponentsBelow<HitArea>(withInactive: true))
                area.Depth += OverPlate;
        }
    }

    protected override void OnStarted()
    {
        doorIcon = door.Object.Find<Sprite>("Icon");
        doorSign = doorIcon.SpriteName;
        door.onClick = () => Turn(!isOpen);
        sheet.ResetToStart();
        isAccompanied = !UI_Setting.IsQuiet;
        if (!isAccompanied)
            company.ForEach(static part => part.ResetToStart());
    }

    protected override void OnFrame()
    {
        if (isOpen && CheckSubline.IsClear && (PlayerMotion.IsSteered || IsTouchedBeside()))
            Turn(false);
        Accompany(isOpen || !UI_Setting.IsQuiet);
        LayOut();
        // On the way to the next fight its card brings what is worth a press.
        waits.Active = !isOpen && !(StoryWay.IsOn && UI_Setting.IsQuiet) && ways.Object.GetComponentsBelow<RedPoint>().Any(static dot => dot.GetComponent<Widget>() is { Alpha: > 0 });
    }

    private void Turn(bool opens)
    {
        isOpen = opens;
        AudioController.Instance.PlayUISound(opens ? "UI_menu_open" : "UI_menu_closed", false, true);
        sheet.Play(backwards: !opens);
        doorIcon.SpriteName = opens ? Closing : doorSign;
    }

    private void Accompany(bool comes)
    {
        if (comes == isAccompanied)
            return;
        isAccompanied = comes;
        foreach (var part in company)
            part.Play(backwards: !comes);
    }

    /// <summary>The player turns to the town, or to what else lies over it. A hand that points into the drawer keeps it open.</summary>
    private bool IsTouchedBeside()
    {
        if (UIMallScreenMask.instance.Alive() != null || Input.Touches is not [{ Phase: TouchPhase.Began } touch, ..])
            return false;
        var touched = TouchRouter.Find(touch.Position);
        return touched == null || !touched.IsBelow(sheet.Object) && !touched.IsBelow(door.Object) && !company.Exists(part => touched.IsBelow(part.Object));
    }

    /// <summary>As large as what is open to the player needs.</summary>
    private void LayOut()
    {
        var hasHeader = next.Active || chapter.Active;
        var there = (next.Active ? 2L : 0) | (chapter.Active ? 1L : 0);
        var headers = BitOperations.PopCount((ulong)there);
        foreach (var way in ways.Object.Children)
            there = there << 1 | (way.Active ? 1L : 0);
        if (there == shown)
            return;
        shown = there;
        var count = BitOperations.PopCount((ulong)there) - headers;
        door.Object.Active = count > 0;
        ways.Line = Array.Find(Widths, width => count <= width.Ways).Columns;
        var lines = (count + ways.Line - 1) / ways.Line;
        var (width, height) = (ways.Line * CellWidth + 2 * Edge, AboveFirst + Math.Max(0, lines - 1) * CellHeight + BelowLast);
        ways.Object.LocalPosition = new Vector3(Edge + CellWidth / 2 - width, height - AboveFirst, 0);
        ways.LayOut();
        plate.Resize(width, height + (hasHeader ? HeaderHeight : 0));
        var (high, room) = (height + HeaderHeight / 2 - HeaderEdge, chapter.Active ? HeaderWidth : width - 2 * HeaderEdge);
        (next.LocalPosition, chapter.LocalPosition) = (new Vector3(-HeaderEdge - room, high, 0), new Vector3(HeaderEdge + HeaderWidth / 2 - width, high, 0));
        next.GetComponent<Widget>()!.Width = room;
        foreach (var words in next.Children.Select(static part => part.GetComponent<Label>()).OfType<Label>())
            words.Width = room - BesideIcon;
    }
}
