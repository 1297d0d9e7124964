/*
 * Checks what physics queries, triggers and the pointer report about colliders placed by hand.
 * Unit makes the usual target, a capsule on layer 9, which the mask Units selects. Queries fill
 * the shared list found, and Names compares their count with it, so a query must leave no results
 * of an earlier one behind. Ear writes each call it gets as a sign or word, so one string shows
 * both the order and the number of calls.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

public sealed class PhysicsTests : IDisposable
{
    private const int Units = 1 << 9;

    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly List<Collider> found = [];

    public PhysicsTests() => host = new Host(null, hands, new TouchRouter(), new PhysicsRoom());

    public void Dispose() => host.Dispose();

    [Fact]
    public void Overlaps_find_each_unit_once_where_it_stands_now_in_their_order()
    {
        var far = Unit("far", 5);
        Unit("b", 1);
        Unit("a", 0).AddComponent<CapsuleCollider>();
        Unit("other layer", 0).Layer = 10;
        // The object named a has two capsules but is found once, and the one on layer 10 is
        // outside the mask. The order is that of creation, not of distance or name.
        Assert.Equal(["b", "a"], Names(Physics.OverlapSphere(Vector3.Zero, 1, Units, found)));
        far.Position = Vector3.Zero;
        // No frame runs after the move, so the query itself must see the new position, and far
        // comes first because it was made first.
        Assert.Equal(["far", "b", "a"], Names(Physics.OverlapSphere(Vector3.Zero, 1, Units, found)));
        far.Active = false;
        Assert.Equal(["b", "a"], Names(Physics.OverlapSphere(Vector3.Zero, 1, Units, found)));
    }

    [Theory]
    [InlineData(0, 2.1f, 0, false)]
    [InlineData(45, 2.1f, 0, false)]
    [InlineData(0, 1.1f, 2.1f, true)] // beside the long side
    [InlineData(90, 2.1f, 0, true)]
    [InlineData(45, 1.5f, 1.5f, true)]
    public void Turned_boxes_meet_capsules_and_boxes(float turn, float x, float z, bool meets)
    {
        Unit("unit", x).Position = new Vector3(x, 0, z);
        // The capsule and the crate both reach 0.2 sideways. Unturned, the box ends at x = 1 and
        // misses one at 2.1; turned by 90 degrees its long half of 2.2 covers it. At 45 degrees
        // the point (1.5, 1.5) lies 2.12 along the long side, which also shows which way the box
        // turns.
        var box = (Centre: Vector3.Zero, Half: new Vector3(1, 1, 2.2f), Turn: Maths.Turn(turn, Vector3.UnitY));
        Assert.Equal(meets, Physics.OverlapBox(box.Centre, box.Half, box.Turn, Units, found) == 1);
        var crate = new SceneObject("crate") { Position = new Vector3(x, 0, z), Layer = 12 }.AddComponent<BoxCollider>();
        crate.Size = new Vector3(0.4f);
        Assert.Equal(meets, Physics.OverlapBox(box.Centre, box.Half, box.Turn, 1 << 12, found) == 1);
    }

    [Fact]
    public void Rays_tell_what_they_meet_first()
    {
        var unit = Unit("unit", 3);
        // Turned by 90 degrees, the wall has its thickness of 1 along x, so its near face stands
        // at 6 - 0.5 = 5.5.
        var wall = new SceneObject("wall") { Position = new Vector3(6, 0, 0), LocalAngles = new Vector3(0, 90, 0), Layer = 12 };
        wall.AddComponent<BoxCollider>().Size = new Vector3(4, 2, 1);
        var ray = new Ray(new Vector3(0, 0.5f, 0), Vector3.UnitX);
        Assert.True(Physics.Ray(ray, out var hit));
        Assert.Same(unit, hit.Object);
        // The unit's middle is at 3 and its radius is 0.2.
        Assert.Equal(2.8f, hit.Distance, 3);
        Assert.Equal(-1, hit.Normal.X, 3);
        Assert.True(Physics.Ray(ray, out hit, mask: 1 << 12));
        Assert.Equal(5.5f, hit.Distance, 3);
        Assert.Equal(-1, hit.Normal.X, 3);
        // The line ends at x = 5, half a unit short of the wall.
        Assert.False(Physics.Line(ray.Origin, new Vector3(5, 0.5f, 0), out _, 1 << 12));
        Assert.False(Physics.Ray(new Ray(new Vector3(0, 3, 0), Vector3.UnitX), out _));
        Assert.True(Physics.Ray(new Ray(new Vector3(3, 9, 0), -Vector3.UnitY), out hit, 10000, Units));
        Assert.Equal(0.8f, hit.Point.Y, 3);
    }

    [Fact]
    public void Triggers_tell_once_a_step_who_comes_stays_and_goes()
    {
        var trigger = new SceneObject("zone").AddComponent<SphereCollider>();
        (trigger.IsTrigger, trigger.Radius) = (true, 0);
        var ear = trigger.Object.AddComponent<Ear>();
        var unit = Unit("unit", 1);
        // Stands right in the zone, yet the strings below hold no entry for it.
        new SceneObject("crate").AddComponent<BoxCollider>();
        host.Run(0.1f);
        Assert.Equal("", ear.Heard);
        trigger.Radius = 1;
        host.Run(0.1f);
        // A tenth of a second holds five physics steps: the first tells of the arrival and the
        // other four of staying.
        Assert.Equal("+====", ear.Heard);
        unit.Position = new Vector3(9, 0, 0);
        host.Run(0.1f);
        Assert.Equal("+====-", ear.Heard);
        unit.Position = Vector3.Zero;
        host.Run(0.1f);
        trigger.Enabled = false;
        host.Run(0.1f);
        // The unit came back for five steps; switching the trigger off then adds no exit call.
        Assert.Equal("+====-+====", ear.Heard);
    }

    [Fact]
    public void The_ground_is_met_at_the_height_of_its_floors()
    {
        var place = new SceneObject("Place") { Layer = 8 };
        place.AddComponent<PlaceRenderer>().Place = new Place
        {
            Meshes = [],
            Floors = [new Floor([new(0, 4), new(4, 4), new(4, 0), new(0, 0)], 0, 2), new Floor([new(4, 0), new(8, 0), new(8, 4), new(4, 4)], 2, 2)],
        };
        place.AddComponent<GroundCollider>();
        foreach (var (x, height) in ((float, float)[])[(-3, 0), (1, 0.5f), (3, 1.5f), (6, 2), (9, 0)])
        {
            // The mask 256 is 1 << 8, the layer of the place.
            Assert.True(Physics.Ray(new Ray(new Vector3(x, 50, 2), -Vector3.UnitY), out var hit, 10000, 256));
            Assert.Equal(height, hit.Point.Y, 3);
        }
    }

    [Fact]
    public void Bodies_hear_what_the_pointer_does_and_taps_only_where_no_widget_is()
    {
        new SceneObject("Camera") { Position = new Vector3(0, 0.4f, -5) }.AddComponent<Camera>();
        var ear = Unit("unit", 0).AddComponent<Ear>();
        Tap(640, 360);
        // This tap misses the unit, so all it hears is the pointer leaving.
        Tap(100, 100);
        Assert.Equal("over down up tap away ", ear.Heard);
        var cover = new SceneObject("UI Root") { LocalScale = new Vector3(2 / 720f) };
        cover.AddComponent<HitArea>().Resize(new Vector2(200, 200));
        Tap(640, 360);
        // Under the widget the unit still hears over, down and up, but no tap.
        Assert.Equal("over down up tap away over down up ", ear.Heard);
    }

    private static SceneObject Unit(string name, float x)
    {
        var unit = new SceneObject(name) { Position = new Vector3(x, 0, 0), Layer = 9 };
        unit.AddComponent<CapsuleCollider>().Centre = new Vector3(0, 0.4f, 0);
        return unit;
    }

    private string[] Names(int count)
    {
        Assert.Equal(count, found.Count);
        return [.. found.Select(collider => collider.Name)];
    }

    private void Tap(float x, float y)
    {
        hands.MovePointer(new Vector2(x, y));
        hands.Press();
        // Press and release each get a frame of their own, so both are seen.
        host.Frame();
        hands.Release();
        host.Frame();
    }

    private sealed class Ear : Component, ITriggerListener
    {
        public string Heard { get; private set; } = "";

        public void OnTriggerEnter(Collider other) => Heard += "+";

        public void OnTriggerStay(Collider other) => Heard += "=";

        public void OnTriggerExit(Collider other) => Heard += "-";

        /// <summary>
        /// This and the two below are private and on no interface, yet the pointer test hears them:
        /// the engine finds them by name, so renaming one would silence it.
        /// </summary>
        private void OnTap() => Heard += "tap ";

        private void OnPress(bool down) => Heard += down ? "down " : "up ";

        private void OnHover(bool over) => Heard += over ? "over " : "away ";
    }
}
