/*
 * Checks cameras, bone followers, places and the news of becoming visible in a running scene. Each
 * test makes its own Host first, builds scene objects, and steps time with Frame or Run before it
 * looks at positions or counts. Reach and Statue are small helpers: the first is a poser whose
 * hand can be moved from outside, the second counts how often it is told that it came into the
 * picture.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>Cameras and units without a window.</summary>
public class SceneTests
{
    [Fact]
    public void A_tap_on_a_thing_goes_back_through_it()
    {
        using var host = new Host();
        var eye = new SceneObject("Camera") { Tag = Camera.MainTag, Position = new Vector3(3, 4, -4), Angles = new Vector3(45, 0, 0) };
        var camera = eye.AddComponent<Camera>();
        camera.Viewport = new Vector4(0.5f, 0, 1, 1); // runs over the screen's edge
        var thing = new Vector3(3.5f, 0.2f, 0.3f);

        var screen = Camera.Main!.ToScreen(thing);
        var ray = camera.RayAt(new Vector2(screen.X, screen.Y));

        // Of the viewport, which would run from 640 to 1920, just the part up to 1280 is on the
        // screen, and its middle is 960. The thing lies half a unit to the right of the camera, so
        // it must land between 960 and 1280. Were the viewport not cut, its middle would be at
        // 1280 and the thing beyond it.
        Assert.InRange(screen.X, 960, 1280);
        // The cross product vanishes when the thing lies on the line of the ray, so this measures
        // how far the ray misses it.
        Assert.True(Vector3.Cross(ray.Direction, thing - ray.Origin).Length() < 1e-3f);
        camera.Object.Active = false;
        Assert.Null(Camera.Main);
    }

    [Fact]
    public void What_a_hand_holds_follows_the_movement_and_the_unit()
    {
        using var host = new Host();
        var stand = new SceneObject("Unit") { Position = new Vector3(10, 0, 0), Angles = new Vector3(0, 90, 0) };
        var unit = stand.AddComponent<ModelRenderer>();
        unit.Model = Samples.Unit();
        var follower = new SceneObject("Sword", unit.Object).AddComponent<BoneFollower>();
        follower.Bone = Bone.HandR;
        host.Frame();
        var before = follower.Object.Position;

        // The clip is stopped first, so that the hand written into the pose next is the one that
        // gets shown.
        unit.StopClip();
        unit.Pose[Track.HandR] = new Vector3(0, 0, 0.9f);
        host.Frame();

        Assert.True(before.Y < 0.8f, $"{before}");
        // The unit is turned by 90 degrees, so its forward +z is +x in the world. From x = 10 an
        // arm of 0.48, nearly stretched, reaches just beyond 10.4.
        Assert.True(follower.Object.Position.X > 10.4f, $"forward is +x now: {follower.Object.Position}");
    }

    [Fact]
    public void Who_follows_a_bone_stays_where_the_last_frame_left_it_however_late_one_asks()
    {
        using var host = new Host();
        var unit = new SceneObject("Unit") { Position = new Vector3(10, 0, 0) }.AddComponent<ModelRenderer>();
        unit.Model = Samples.Unit();
        var poser = new Reach();
        unit.Poser = poser;
        // Early is asked for its position before the pose changes, Late not until afterwards. Both
        // must give the same answer, so the time of asking must not matter.
        var (early, late) = (Follow("Early"), Follow("Late"));
        // Hangs below a follower instead of following a bone itself, so it shows that children are
        // moved along with their parent.
        var carried = new SceneObject("Carried", Follow("Hand")) { LocalPosition = new Vector3(0, 0, 0.1f) };
        poser.Point(0.2f);
        host.Frame();
        var before = early.Position;
        var held = carried.Position;

        poser.Point(0.9f);
        // This works out the new pose in the middle of the frame. Followers must still stand where
        // the last frame left them, and move at the next Frame.
        _ = unit.PlaceOf(Bone.HandR); // somebody needs the new pose before the frame's end
        Assert.Equal(before, late.Position);
        host.Frame();

        Assert.True(late.Position.Z > before.Z + 0.1f, $"{before} {late.Position}");
        Assert.Equal(late.Position, early.Position);
        Assert.True(carried.Position.Z > held.Z + 0.1f, $"{held} {carried.Position}");
        Assert.True(Vector3.Distance(late.Position, unit.PlaceOf(Bone.HandR).Translation) < 1e-4f);

        SceneObject Follow(string name)
        {
            var follower = new SceneObject(name, unit.Object).AddComponent<BoneFollower>();
            follower.Bone = Bone.HandR;
            return follower.Object;
        }
    }

    [Fact]
    public void A_place_brings_its_light_and_takes_its_things_along()
    {
        using var host = new Host();
        var place = new Place { Meshes = [Samples.Triangle], Light = new() { FogFrom = 9 } };
        var shown = new SceneObject("Place").AddComponent<PlaceRenderer>();
        shown.Place = place;

        // No frame has run yet: setting the place is enough to bring its light and its one mesh
        // into the scenery.
        Assert.Equal(9, Scenery.Current.Light.FogFrom);
        Assert.Single(Scenery.Current.Items);
        shown.Object.DestroyNow();
        Assert.Empty(Scenery.Current.Items);
    }

    [Fact]
    public void Who_comes_into_the_picture_hears_of_it()
    {
        using var host = new Host(null, new SceneRenderer());
        var camera = new SceneObject("Camera").AddComponent<Camera>();
        var statue = new SceneObject("Statue") { Position = new Vector3(0, 0, -9) }.AddComponent<Statue>();
        host.Run(0.1f);
        // The camera looks along +z from the origin, so at z = -9 the statue is behind it.
        Assert.Equal(0, statue.Times);
        statue.Object.Position = new Vector3(0, 0, 9);
        host.Run(0.1f);
        // Several frames have shown the statue by now, but it hears of the change from unseen to
        // seen, not of each frame.
        Assert.Equal(1, statue.Times);
        // A mask of 0 shows no layer and -1, with every bit set, shows all. One frame out of the
        // picture is enough for a second call.
        camera.LayerMask = 0;
        host.Frame();
        camera.LayerMask = -1;
        host.Frame();
        Assert.Equal(2, statue.Times);
    }

    private sealed class Reach : IPoser
    {
        private float forwards;

        public int PoseVersion { get; private set; }

        /// <summary>
        /// The version rises with each new reach, even an equal one, so that a reader of
        /// PoseVersion can tell that Write has something new.
        /// </summary>
        public void Point(float way) => (forwards, PoseVersion) = (way, PoseVersion + 1);

        public void Write(Pose pose) => pose[Track.HandR] = new Vector3(0, 0, forwards);
    }

    private sealed class Statue : Component
    {
        public int Times { get; private set; }

        protected internal override void OnBecameVisible() => Times++;
    }
}
