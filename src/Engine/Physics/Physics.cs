/*
 * Answers ray and overlap questions about the colliders that are on, tells triggers and units when
 * they meet, and turns the pointer into hover, press and tap notices. Colliders enter and leave
 * the current world's set through their enabled and disabled hooks, and Physics passes its queries
 * on to that set. PhysicsRoom casts one ray from the main camera as a frame begins, and has the
 * triggers compared with the units after each fixed step. Shapes are read on demand, so a query
 * sees a body where it stands at that moment. Triggers are found by rays and overlaps just as
 * other bodies are.
 */
using System.Numerics;

namespace Harbour.Engine;

/// <summary>What a ray met.</summary>
public readonly record struct RayHit(Collider Collider, Vector3 Point, Vector3 Normal, float Distance)
{
    public SceneObject Object => Collider.Object;
}

/// <summary>
/// Asks which bodies lie somewhere, as they stand now. Masks have one bit for each layer. Results come in the order in which
/// the bodies appeared, each object once; the caller's list is emptied first.
/// </summary>
public static class Physics
{
    /// <summary>
    /// All 32 bits set, so the layer test passes whatever the shift.
    /// </summary>
    public const int AllLayers = -1;

    public static int OverlapSphere(Vector3 centre, float radius, int mask, List<Collider> found) =>
        Bodies.Current.Overlap(Solid.Sphere(centre, radius), mask, found);

    /// <param name="halfSize">From the middle to a corner, before the turn.</param>
    public static int OverlapBox(Vector3 centre, Vector3 halfSize, Quaternion turn, int mask, List<Collider> found) =>
        Bodies.Current.Overlap(Solid.Box(centre, halfSize, turn), mask, found);

    public static bool CheckSphere(Vector3 centre, float radius, int mask) =>
        Bodies.Current.Overlap(Solid.Sphere(centre, radius), mask, null) > 0;

    /// <summary>The nearest body on a ray.</summary>
    public static bool Ray(Ray ray, out RayHit hit, float length = float.PositiveInfinity, int mask = AllLayers) =>
        Bodies.Current.Ray(ray, length, mask, out hit);

    /// <summary>True when a body lies between two points.</summary>
    public static bool Line(Vector3 from, Vector3 to, out RayHit hit, int mask = AllLayers)
    {
        // Dividing by the length gives a unit direction, so that the hit's distance and the limit
        // are both in world units. Two equal points give no direction, and the answer is false
        // with an empty hit.
        var way = to - from;
        var length = way.Length();
        hit = default;
        return length > 0 && Ray(new Ray(from, way / length), out hit, length, mask);
    }

    /// <summary>Where a ray meets a plane that has no end.</summary>
    public static bool MeetPlane(Ray ray, Vector3 point, Vector3 normal, out Vector3 meeting)
    {
        // Distance counts in lengths of the direction, which need not be 1: from height 10 with
        // direction (0, -2, 0) to a plane at height 0 it is -10 / -2 = 5. A ray along the plane
        // gets -1 and so counts as a miss, as does a plane behind the origin; the meeting is then
        // the origin itself.
        var towards = Vector3.Dot(ray.Direction, normal);
        var distance = MathF.Abs(towards) < 1e-9f ? -1 : Vector3.Dot(point - ray.Origin, normal) / towards;
        meeting = ray.Origin + ray.Direction * MathF.Max(0, distance);
        return distance >= 0;
    }
}

/// <summary>All bodies and triggers of one world that are on.</summary>
internal sealed class Bodies
{
    private static Bodies current = new(World.Current);

    private readonly World world;
    /// <summary>
    /// In order of switching on. A null marks a body that has gone since the last step.
    /// </summary>
    private readonly List<Collider?> all = [];
    private readonly List<Collider> triggers = [];
    private readonly List<Collider> units = [];
    /// <summary>
    /// Pairs of this step and the last, kept twice: the lists give the order of telling, the sets a
    /// quick lookup. Both are swapped each step, so their memory is used again.
    /// </summary>
    private List<Meeting> meetings = [];
    private List<Meeting> before = [];
    private HashSet<Meeting> present = [];
    private HashSet<Meeting> past = [];
    private bool hasGaps;

    private Bodies(World world) => this.world = world;

    /// <summary>
    /// Made anew once the world has been replaced, so bodies of an earlier world are not found.
    /// </summary>
    public static Bodies Current => ReferenceEquals(current.world, World.Current) ? current : current = new Bodies(World.Current);

    public void Add(Collider collider) => all.Add(collider);

    public void Remove(Collider collider)
    {
        // Only a gap is left, because a listener may switch bodies off while a loop runs over the
        // list, and removal would shift the indices.
        var index = all.IndexOf(collider);
        if (index >= 0)
            (all[index], hasGaps) = (null, true);
    }

    public int Overlap(in Solid solid, int mask, List<Collider>? found)
    {
        found?.Clear();
        var count = 0;
        for (var i = 0; i < all.Count; i++)
        {
            var collider = all[i];
            // Shifting comes before the bit test: mask 5 (binary 101) lets layers 0 and 2 through,
            // but not 1.
            if (collider == null || (mask >> collider.Object.Layer & 1) == 0 || !collider.Solid.Overlaps(solid))
                continue;
            // Without a list only yes or no is wanted, so the first match ends the search.
            if (found is null)
                return 1;
            if (IsIn(found, collider.Object))
                continue;
            found.Add(collider);
            count++;
        }

        return count;
    }

    public bool Ray(Ray ray, float length, int mask, out RayHit hit)
    {
        hit = default;
        var isHit = false;
        for (var i = 0; i < all.Count; i++)
        {
            var collider = all[i];
            if (collider == null || (mask >> collider.Object.Layer & 1) == 0
                || !collider.Meets(ray, out var distance, out var normal) || distance > length)
                continue;
            // At equal distance the body that was switched on earlier stays the hit.
            if (isHit && distance >= hit.Distance)
                continue;
            (hit, isHit) = (new RayHit(collider, ray.Origin + ray.Direction * distance, normal, distance), true);
        }

        return isHit;
    }

    /// <summary>Finds who is in which trigger and tells what changed.</summary>
    public void Step()
    {
        // Must come before the pairing, which relies on lists without gaps and on the present
        // trigger flags.
        Sort();
        (before, meetings, past, present) = (meetings, before, present, past);
        // After the swap these hold the pairs of two steps ago.
        meetings.Clear();
        present.Clear();
        foreach (var trigger in triggers)
        {
            foreach (var unit in units)
            {
                if (!trigger.Solid.Overlaps(unit.Solid) || ReferenceEquals(trigger.Object, unit.Object))
                    continue;
                meetings.Add(new Meeting(trigger, unit));
                present.Add(meetings[^1]);
            }
        }

        // All pairs are settled before anyone is told, so what a listener moves counts from the
        // next step. Exits go out before enters and stays, and each pair is checked again just
        // before its turn, since an earlier listener may have switched a side off.
        foreach (var meeting in before)
        {
            if (!present.Contains(meeting) && meeting.IsOn)
                Tell(meeting, static (listener, other) => listener.OnTriggerExit(other));
        }

        for (var i = 0; i < meetings.Count; i++)
        {
            var meeting = meetings[i];
            if (!meeting.IsOn)
                continue;
            if (past.Contains(meeting))
                Tell(meeting, static (listener, other) => listener.OnTriggerStay(other));
            else
                Tell(meeting, static (listener, other) => listener.OnTriggerEnter(other));
        }
    }

    private static bool IsIn(List<Collider> found, SceneObject target)
    {
        foreach (var collider in found)
        {
            if (ReferenceEquals(collider.Object, target))
                return true;
        }

        return false;
    }

    private static void Tell(Meeting meeting, Action<ITriggerListener, Collider> notice)
    {
        Tell(meeting.Trigger.Object, meeting.Unit, notice);
        Tell(meeting.Unit.Object, meeting.Trigger, notice);
    }

    private static void Tell(SceneObject target, Collider other, Action<ITriggerListener, Collider> notice)
    {
        // Walked by index with the count read each time, so that a listener may change the
        // components meanwhile. A listener that throws is logged and the rest still hear.
        for (var i = 0; i < target.Components.Count; i++)
        {
            if (target.Components[i] is not ITriggerListener listener)
                continue;
            try
            {
                notice(listener, other);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    private void Sort()
    {
        if (hasGaps)
            all.RemoveAll(static collider => collider == null);
        hasGaps = false;
        triggers.Clear();
        units.Clear();
        foreach (var collider in all)
        {
            // The flag is asked first: a capsule that is a trigger is no unit, so two triggers
            // never meet each other.
            if (collider!.IsTrigger)
                triggers.Add(collider);
            else if (collider is CapsuleCollider)
                units.Add(collider);
        }
    }

    /// <summary>
    /// Equal when both colliders are, which is what lets the sets recognise a pair from the step
    /// before.
    /// </summary>
    private readonly record struct Meeting(Collider Trigger, Collider Unit)
    {
        /// <summary>Nobody hears of a side that was switched off or destroyed.</summary>
        public bool IsOn => Trigger.IsActiveAndEnabled && Unit.IsActiveAndEnabled;
    }
}

/// <summary>
/// Runs the triggers after each fixed step, and tells bodies in the world what the pointer does: OnHover(bool) and OnPress(bool),
/// also under widgets, and OnTap() or OnTap(Vector3) after a press and release on the same one with no widget under the pointer.
/// </summary>
public sealed class PhysicsRoom : EngineRoom
{
    private SceneObject? hovered;
    private SceneObject? pressed;
    private bool isTap;

    /// <summary>
    /// Press is handled before release, so a tap that begins and ends within one frame still
    /// counts. The release goes to the pressed body even if the pointer has left it; a tap also
    /// needs the same body under the pointer and no widget at either end, and carries the point of
    /// release.
    /// </summary>
    public override void BeginFrame()
    {
        var under = UnderPointer(out var point);
        if (under != hovered)
        {
            Tell(hovered, "OnHover", false);
            Tell(hovered = under, "OnHover", true);
        }

        if (Input.PointerWentDown)
        {
            (pressed, isTap) = (under, !TouchRouter.IsOverWidget);
            Tell(pressed, "OnPress", true);
        }

        if (!Input.PointerWentUp)
            return;
        Tell(pressed, "OnPress", false);
        if (isTap && pressed == under && !TouchRouter.IsOverWidget)
            Tell(pressed, "OnTap", point);
        pressed = null;
    }

    public override void AfterFixedStep() => Bodies.Current.Step();

    private static void Tell(SceneObject? body, string notice, object argument)
    {
        if (body != null)
            body.Send(notice, argument);
    }

    private static SceneObject? UnderPointer(out Vector3 point)
    {
        point = default;
        // Only layers in the camera's mask can be pointed at. Without a main camera or a hit
        // nothing is under the pointer, which ends any hover.
        if (Camera.Main is not { } camera || !Physics.Ray(camera.RayAt(Input.Pointer), out var hit, mask: camera.LayerMask))
            return null;
        point = hit.Point;
        return hit.Object;
    }
}
