/*
 * Turns each plan line into a tree file: Items puts the line into an item's recipe, and Build
 * parses it back. Build hangs the place, the camera, the interface and the sounds under one root.
 * Then one of four cases decides what else there is: a Court tree in a file of its own, a Court
 * tree under the root, nothing more, or the plan's own objects. TreeLinks numbers nodes only when
 * a tree is written, so a tree must be whole before that call.
 */
using System.Numerics;
using System.Text.Json;
using Harbour.Engine;
using static Harbour.Pack.Plans;

namespace Harbour.Pack;

/// <summary>
/// Makes each scene of the plans: its place, its camera, its weather and the objects that stand in it.
/// </summary>
public sealed class SceneStep : PackStep
{
    private const string Sounds = "sounds/places.txt";
    /// <summary>
    /// Height above the start at which the camera aims. It enters the written position and both
    /// height fields of the follower, so that all three change together.
    /// </summary>
    private const float EyeHeight = 0.55f;

    public override string Name => "Scenes";

    /// <summary>A plan's line stands in its recipe, so that a change to one scene makes only that one anew.</summary>
    public override IEnumerable<PackItem> Items(PackSources sources) => All(sources).Select(static row => new PackItem(Word(row.Plan, "scene")!, row.Line));

    public override void Build(PackItem item, PackBench bench)
    {
        var plan = Parse(item.Recipe);
        var root = new TreeNode { Name = item.Name };
        root.Children.Add(Place(item.Name));
        var camera = MainCamera(plan);
        // The mood need only begin with "storm", so "stormy" counts too; without a mood the
        // comparison is null, not true, and no lightning is added.
        if (Word(plan, "mood")?.StartsWith("storm", StringComparison.Ordinal) == true)
            camera.Children.Add(Lightning());
        root.Children.Add(camera);
        root.Children.Add(Interface());
        root.Children.AddRange(Heard(plan, bench));
        // Court.Make notes its links here. The tree given to Write must hold each linked node,
        // since a node outside it has no number and the lookup throws.
        var links = new TreeLinks();
        // Make runs before Write, and Write empties the links, so the scene's own Write below
        // doesn't meet nodes that went into the template. The plan's objects are added only when
        // all three tests fail.
        if (Court.TemplateOf(plan) is { } template)
            bench.Write("Prefab/SceneCtrls/" + template, ".tree", links.Write(Court.Make(plan, links)));
        else if (Court.Has(plan))
            root.Children.Add(Court.Make(plan, links));
        else if (!ControllerStep.Has(plan))
            root.Children.AddRange(Things(plan).Where(thing => !IsCamera(thing)).Select(Thing));

        bench.Write(Harbour.Engine.Scenes.Folder + item.Name, ".tree", links.Write(root));
        if (Court.IsOne(plan))
            bench.Write("scene/" + item.Name, ".txt", Court.PictureOf(plan).Write());
    }

    private static TreeNode Place(string scene)
    {
        var renderer = new TreePart(nameof(PlaceRenderer));
        // The path comes from the scene's name, so a renamed scene also asks for another place.
        renderer.Set("Place", "places/" + scene);
        return new TreeNode { Name = "Place", Layer = "Ground", Parts = { renderer, new TreePart(nameof(GroundCollider)) } };
    }

    /// <summary>Each scene has an interface of its own, so that its panels end with it.</summary>
    private static TreeNode Interface() => new()
    {
        Name = UiRoot.ObjectName, Layer = "UI", Parts = { new TreePart(nameof(UiRoot)) },
        Children = { new TreeNode { Name = UiRoot.CameraName, Layer = "UI", Parts = { new TreePart(nameof(UiCamera)) } } },
    };

    /// <summary>Sources for what is heard in the place without anybody doing anything.</summary>
    private static List<TreeNode> Heard(JsonElement plan, PackBench bench)
    {
        var heard = new List<TreeNode>();
        // Without the sound file or a theme nothing is heard, not even from "near" rows, though
        // those match landmarks only.
        if (!bench.Exists(Sounds) || !plan.TryGetProperty("theme", out var theme))
            return heard;
        SoundText.Read(Sounds, bench.Text(Sounds), (_, words) =>
        {
            switch (words)
            {
                // A name is a single word in the row, so the theme "old mill" is compared as
                // "old-mill". A row without sounds adds nothing, and several rows for one theme
                // add up.
                case ["theme", var name, .. var sounds]:
                    if (name == Dashed(theme))
                        heard.AddRange(sounds.Select(sound => Source(sound, Vector3.Zero, "0")));
                    break;
                // The name need only begin the landmark's thing: "lamp" meets "lamp-post" as well.
                // Each match gets a source of its own.
                case ["near", var name, var sound, var reach]:
                    SoundText.Positive(reach);
                    // Once the file has a "near" row, a plan with a theme must have landmarks too,
                    // or GetProperty throws.
                    var near = plan.GetProperty("landmarks").EnumerateArray();
                    heard.AddRange(near.Where(mark => Dashed(mark.GetProperty("thing")).StartsWith(name, StringComparison.Ordinal))
                        .Select(mark => Source(sound, Vector(mark.GetProperty("at")), reach)));
                    break;
                default:
                    throw new FormatException("Here stands \"theme\" with its sounds, or \"near\" with a thing, a sound and metres");
            }
        });
        return heard;

        static string Dashed(JsonElement name) => name.GetString()!.Replace(' ', '-');

        TreeNode Source(string sound, Vector3 at, string reach)
        {
            // Reached only for rows that match this plan; an effect named for another theme isn't
            // looked up here.
            if (!bench.Exists($"sounds/effects/{sound}.sfx"))
                throw new FormatException($"There is no effect {sound}");
            var source = new TreePart(nameof(SoundSource));
            source.Set("Clip", "Sound/Effects/" + sound);
            source.Set("Loops", "yes");
            source.Set("PlaysWhenShown", "yes");
            source.Set("FadeSeconds", "1");
            source.Set("Reach", reach);
            return new TreeNode { Name = "Heard", Position = at, Parts = { source } };
        }
    }

    /// <summary>Far lightning, now and then, over whatever is in the picture.</summary>
    private static TreeNode Lightning()
    {
        TreePart lamp = new(nameof(LampLight)), flicker = new("Thunder"), thunder = new(nameof(SoundSource));
        lamp.Set("Strength", "0");
        lamp.Set("Reach", "12");
        flicker.Set("lightColor1", "8FB4FF");
        flicker.Set("lightColor2", "DCE8FF");
        flicker.Set("lightIntensity1", "0.1");
        flicker.Set("lightIntensity2", "1.8");
        flicker.Set("gapMin", "6");
        flicker.Set("gapMax", "18");
        thunder.Set("Clip", "Sound/Effects/thunder");
        thunder.Set("Volume", "0.4");
        return new TreeNode { Name = "Lightning", Position = new Vector3(0, 1, 4), Parts = { lamp, thunder, flicker } };
    }

    /// <summary>A screen's camera stands where the plan puts it; elsewhere it follows the player.</summary>
    private static TreeNode MainCamera(JsonElement plan)
    {
        var camera = new TreeNode { Name = "Main Camera", Tag = Camera.MainTag, Parts = { new TreePart(nameof(Camera)) } };
        // A plan's view replaces all three defaults together; they don't fill in for single
        // numbers.
        var (flat, pitch, distance) = plan.TryGetProperty("camera", out var view)
            ? (Number(view, "flatAngle"), Number(view, "verticalAngle"), Number(view, "disToPlayer"))
            : (270, 42, 5.6f);
        // JsonElement is a struct, so without a match FirstOrDefault gives one of kind Undefined,
        // not null; hence the test for Object. The first camera wins, and Build leaves the others
        // out of the objects too.
        if (Things(plan).FirstOrDefault(IsCamera) is { ValueKind: JsonValueKind.Object } given)
        {
            camera.Position = Vector(given.GetProperty("at"));
            camera.Angles = new Vector3(Number(given, "tilt"), Number(given, "turn"), 0);
            return camera;
        }

        var start = plan.TryGetProperty("start", out var at) ? Vector(at.GetProperty("at")) : Vector3.Zero;
        var (up, around) = (pitch * Maths.Radians, flat * Maths.Radians);
        // A direction from two angles, stretched to the distance. The defaults 270, 42 and 5.6
        // give about (0, 3.75, -4.16), so with a start at the origin the camera stands at (0,
        // 4.30, -4.16).
        var way = new Vector3(MathF.Cos(up) * MathF.Cos(around), MathF.Sin(up), MathF.Cos(up) * MathF.Sin(around)) * distance;
        camera.Position = start + new Vector3(0, EyeHeight, 0) + way;
        // Minus way points from the camera back to the spot at eye height above the start.
        camera.Angles = Maths.Angles(Maths.LookRotation(-way, Vector3.UnitY));
        // The follower gets the very numbers that made the position above, with the angles still
        // in degrees, so that the two agree.
        var follow = new TreePart("ThirdCamera");
        follow.Set("_flatAngle", NumberText.Of(flat));
        follow.Set("_angle", NumberText.Of(pitch));
        follow.Set("_distanceToPlayer", NumberText.Of(distance));
        follow.Set("offsetY", NumberText.Of(EyeHeight));
        follow.Set("_heightOfSet", NumberText.Of(EyeHeight));
        camera.Parts.Add(follow);
        return camera;
    }

    private static TreeNode Thing(JsonElement thing)
    {
        var name = thing.GetProperty("name").GetString()!;
        // A thing "crate" with index 3 is named "crate (3)"; without an index the name stands
        // alone.
        var node = new TreeNode
        {
            Name = thing.TryGetProperty("index", out var index) ? $"{name} ({index.GetInt32()})" : name,
            Position = Vector(thing.GetProperty("at")),
            Angles = new Vector3(0, Number(thing, "turn"), 0),
        };
        if (thing.TryGetProperty("component", out var component))
        {
            var part = new TreePart(component.GetString()!);
            // Without fields the default enumerator yields nothing. Values must be JSON strings,
            // numbers included, as GetString throws on a bare number.
            foreach (var field in thing.TryGetProperty("fields", out var fields) ? fields.EnumerateObject() : default)
                part.Set(field.Name, field.Value.GetString()!);
            node.Parts.Add(part);
        }

        if (thing.TryGetProperty("unit", out var unit))
        {
            var model = new TreePart(nameof(ModelRenderer));
            model.Set("Model", "models/" + unit.GetString());
            node.Parts.Add(model);
        }

        // Things nest to any depth through this call. Cameras are picked and left out at the top
        // level only, so one in here becomes an ordinary node.
        if (thing.TryGetProperty("inside", out var inside))
            node.Children.AddRange(inside.EnumerateArray().Select(Thing));
        return node;
    }

    private static IEnumerable<JsonElement> Things(JsonElement plan) => List(plan, "objects");

    /// <summary>
    /// Tests the end of the name in any case: "UICamera" is one, "Camera 2" isn't.
    /// </summary>
    private static bool IsCamera(JsonElement thing) => thing.GetProperty("name").GetString()!.EndsWith("camera", StringComparison.OrdinalIgnoreCase);
}
