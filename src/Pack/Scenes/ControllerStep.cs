/*
 * Builds one tree per controller template out of a line of the scene plans. Items picks the plans
 * and hands each line on as the recipe; Build parses it again, makes the manager at the root and
 * adds objects, doors and pick-ups below it, noting in TreeLinks which nodes the manager's fields
 * refer to. Objects and guards come from Thing, which calls itself for children, while doors are
 * read from templates made earlier. Plans give places in the scene's terms, so a node must get its
 * children through AddBelow before it is itself moved below a parent.
 */
using System.Numerics;
using System.Text.Json;
using Harbour.Engine;
using static Harbour.Pack.Plans;

namespace Harbour.Pack;

/// <summary>
/// Makes the controllers that levels bring along: a plan's manager, and below it what the manager looks for. Classes are named as the game
/// calls them; one that the game doesn't have yet is logged there and left out.
/// </summary>
public sealed class ControllerStep : PackStep
{
    private const string Folder = "Prefab/SceneCtrls/";
    private const string Entrance = "BossChuChangCollider";
    private const string Escort = "NewSceneEscort", Lesson = "SceneNewbieTeaching", Harm = "ring_harm";

    /// <summary>Who touches the ring under something has it; what harms is kinder than it looks.</summary>
    private const float EasyReach = 0.6f, Reach = 0.3f, LookSize = 1.3f;

    /// <summary>
    /// Only plans with one of these managers get a controller here. Escort and Lesson also change
    /// what AddDoor does.
    /// </summary>
    private static readonly string[] Managers = ["SceneToEscape", Escort, "SceneActivityProps", Lesson];

    /// <summary>What things of these names are, where the plan doesn't say it.</summary>
    private static readonly Dictionary<string, string> Components = new()
    {
        ["Character"] = "CharacterManager", ["Exit"] = "ToEscapeTrigger", ["Blocker"] = nameof(NavigationObstacle), ["Spawan"] = "SpawnMonster",
    };

    /// <summary>How a pick-up looks: a text in <c>content/units/pickups</c>.</summary>
    private static readonly Dictionary<string, string> Looks = new()
    {
        ["SmallPurse"] = "purse", ["BigPurse"] = "purse_full", ["ActivityExp"] = "exercise_book", ["SpeedUp"] = "fresh_socks", ["SpeedDown"] = "treacle",
        ["Dizziness"] = "spinning_top", ["AddBlood"] = "soup", ["Invincible"] = "umbrella",
    };

    /// <summary>What has no other ring helps.</summary>
    private static readonly Dictionary<string, string> Rings = new()
    {
        ["SmallPurse"] = "ring_gold", ["BigPurse"] = "ring_gold", ["SpeedDown"] = Harm, ["Dizziness"] = Harm,
    };

    public override string Name => "Controllers";

    public override IReadOnlyList<string> Code => ["Scenes"];

    /// <summary>
    /// Templates must be there first, because AddDoor reads the doors' results.
    /// </summary>
    public override IReadOnlyList<string> After => ["Templates", "Models"];

    /// <summary>
    /// A plan without a manager gives null here, which isn't in the list, so it is passed over.
    /// </summary>
    public static bool Has(JsonElement plan) => Managers.Contains(Word(plan, "manager")) && plan.TryGetProperty("template", out _);

    /// <summary>Places that are run alike share a controller.</summary>
    public override IEnumerable<PackItem> Items(PackSources sources) =>
        All(sources).Where(row => Has(row.Plan)).DistinctBy(row => Word(row.Plan, "template")).Select(row => new PackItem(Word(row.Plan, "template")!, row.Line));

    /// <summary>
    /// The recipe is the whole line of the first plan that names this template, so a change in that
    /// line makes the controller anew. What differs in later plans with the same template doesn't
    /// reach it.
    /// </summary>
    public override void Build(PackItem item, PackBench bench)
    {
        var plan = Parse(item.Recipe);
        var manager = new TreePart(Word(plan, "manager")!);
        if (plan.TryGetProperty("speeds", out var speeds))
        {
            // The plan's names for speeds go to the manager unchanged, so they have to be its
            // field names.
            foreach (var speed in speeds.EnumerateObject())
                manager.Set(speed.Name, NumberText.Of(speed.Value.GetDouble()));
        }

        // The root is given no place of its own, so what hangs directly below it keeps the plan's
        // coordinates and needs no AddBelow.
        var root = new TreeNode { Name = item.Name, Parts = { manager } };
        var links = new TreeLinks();
        foreach (var thing in List(plan, "objects"))
        {
            var node = Thing(thing);
            root.Children.Add(node);
            // The plan itself says which of the manager's fields gets this node; without "field"
            // the node is only a child.
            if (Word(thing, "field") is { } field)
                links.Set(manager, field, node);
            if (node.Name == "Character")
                AddWay(node, List(plan, "route").Select(Vector), links);
        }

        // A door that names a field is passed over; the others are set up from their templates.
        foreach (var door in List(plan, "doors").Where(static door => !door.TryGetProperty("field", out _)))
            AddDoor(root, door, manager, links, bench);
        root.Children.AddRange(List(plan, "pick_ups").Select(PickUp));
        bench.Write(Folder + item.Name, ".tree", links.Write(root));
    }

    /// <summary>
    /// Makes a node with its parts and, by calling itself, all its children. The place and turn it
    /// returns are still the scene's; the caller either keeps them below the root or converts them
    /// with AddBelow. An absent "turn" is 0 and an absent "active" means active.
    /// </summary>
    private static TreeNode Thing(JsonElement thing)
    {
        var name = Word(thing, "name")!;
        var node = new TreeNode
        {
            Name = name, Position = Vector(thing.GetProperty("at")), Angles = new Vector3(0, Number(thing, "turn"), 0), Tag = Word(thing, "tag") ?? "",
            Active = !thing.TryGetProperty("active", out var active) || active.GetBoolean(),
        };
        // A component named in the plan wins over the table. It has to be the first part, because
        // AddWay ties the route to Parts[0], and GiveSize looks for a Blocker's obstacle among the
        // parts.
        if ((Word(thing, "component") ?? Components.GetValueOrDefault(name)) is { } component)
            node.Parts.Add(new TreePart(component));
        if (thing.TryGetProperty("rises_to", out _))
            node.Parts.Add(Model("lift"));
        if (IsSpawner(thing))
            node.Parts.Add(Spawner(thing));
        if (thing.TryGetProperty("size", out var size))
            GiveSize(node, size);
        // The child has already placed its own children against its scene position when it comes
        // back, and only then is it moved. The other way round, the grandchildren would be
        // measured from a converted place.
        foreach (var child in List(thing, "children"))
            AddBelow(node, Thing(child));
        return node;
    }

    private static bool IsSpawner(JsonElement thing) => thing.TryGetProperty("monster", out _) || thing.TryGetProperty("spawn", out _);

    private static TreePart Spawner(JsonElement thing)
    {
        var spawner = new TreePart("SpawnMonster");
        // "level" fills two fields, and "distance" can come from either of two names in the plan.
        // What the plan leaves out isn't set at all.
        foreach (var (field, from) in (ReadOnlySpan<(string, string)>)
            [("spawnQueue", "monster"), ("lvlRate", "level"), ("monsterLevel", "level"), ("spawnID", "spawn"), ("distance", "distance"), ("distance", "wave")])
        {
            if (thing.TryGetProperty(from, out var number))
                spawner.Set(field, NumberText.Of(number.GetDouble()));
        }

        return spawner;
    }

    /// <summary>Something with a size either notices who steps into it, or stands in the way, or both by turns.</summary>
    private static void GiveSize(TreeNode node, JsonElement size)
    {
        var extent = string.Join(',', size.EnumerateArray().Select(static number => NumberText.Of(number.GetDouble())));
        // An Exit gets an obstacle and a trigger, a Blocker only the obstacle, anything else only
        // the trigger. A Blocker mostly has its obstacle from the table of components already, an
        // Exit gets a new one.
        if (node.Name is "Exit" or "Blocker")
        {
            var obstacle = node.Parts.Find(static part => part.Class == nameof(NavigationObstacle));
            if (obstacle is null)
                node.Parts.Add(obstacle = new TreePart(nameof(NavigationObstacle)));
            obstacle.Set("Size", extent);
            // Ropes and lamps are given as seen from the node, so they are added directly and not
            // through AddBelow.
            node.Children.Add(new TreeNode { Name = "Particle System", Children = { Ropes(size[0].GetSingle()) } });
        }

        // A gate is seen from afar.
        if (node.Name == "Exit")
            node.Children.AddRange(new[] { -1, 1 }.Select(side => Lamp(new Vector3(side * 0.42f * size[0].GetSingle(), 0, 0))));

        if (node.Name == "Blocker")
            return;
        var body = new TreePart(nameof(BoxCollider));
        body.Set("Size", extent);
        body.Set("IsTrigger", "true");
        node.Parts.Add(body);
    }

    /// <summary>The ropes of a court, turned across the way.</summary>
    private static TreeNode Ropes(float width)
    {
        // The model's length runs along its z, which the turn by 90 lays across the way; dividing
        // by the length it was made with fits it to the width. A width of 5.2 gives a scale of
        // 0.5.
        const float made = 10.4f;
        return new TreeNode { Name = "Animation", Angles = new Vector3(0, 90, 0), Scale = new Vector3(0.5f, 0.8f, width / made), Parts = { Model("chushengzudang") } };
    }

    private static TreeNode Lamp(Vector3 at) => new() { Name = "Lamp", Layer = "Unit", Position = at, Parts = { Model("lamp") } };

    private static TreePart Model(string name)
    {
        var model = new TreePart(nameof(ModelRenderer));
        model.Set("Model", "models/" + name);
        return model;
    }

    /// <summary>
    /// The hub must still have its scene position and at least one part, its manager. The points
    /// keep the route's order in "autos"; a plan without a route gives an empty list.
    /// </summary>
    private static void AddWay(TreeNode hub, IEnumerable<Vector3> route, TreeLinks links)
    {
        var points = route.Select(static at => new TreeNode { Name = "AutoPoint", Tag = "AutoPoint", Position = at }).ToList();
        points.ForEach(point => AddBelow(hub, point));
        links.Set(hub.Parts[0], "autos", points);
    }

    /// <summary>A wall has its guards below it; the large guest waits beside the entrance.</summary>
    private static void AddDoor(TreeNode root, JsonElement door, TreePart manager, TreeLinks links, PackBench bench)
    {
        var name = Word(door, "name")!;
        var path = (name == Entrance ? "Effect/Prefabs/Monster/Boss/" : Folder) + name;
        // The door's template has to be among the results by now; if it isn't, the mistake is
        // reported against the plans as a whole.
        var node = TreeFile.Read(bench.Result(path) ?? throw new SourceException(Plans.File, 0, $"There is no {path}"));
        node.Name = name;
        node.Position = Vector(door.GetProperty("at"));
        node.Angles = new Vector3(0, Number(door, "turn"), 0);
        var width = Number(door, "width");
        foreach (var part in node.Parts.Where(static part => part.Class is nameof(BoxCollider) or nameof(NavigationObstacle)))
        {
            // The template's own size is removed before the new one is set, so that only one
            // remains. A width of 4 becomes "4.4,2,0.6".
            part.Fields.RemoveAll(static field => field.Field == "Size");
            part.Set("Size", $"{NumberText.Of(width + 0.4f)},2,0.6");
        }

        root.Children.Add(node);
        var guards = List(door, "guards").Select(Thing).ToList();
        // The entrance's guests go below the root and keep their scene places. Each is tagged and
        // given to the BossChuChang part, without which First throws.
        if (name == Entrance)
        {
            links.Set(manager, "bossChuChang", node);
            if (manager.Class == Lesson)
                links.Set(manager, "airWallPos", node);
            foreach (var boss in guards)
            {
                boss.Tag = "Boss";
                root.Children.Add(boss);
                links.Set(node.Parts.First(static part => part.Class == "BossChuChang"), "bossobj", boss);
            }

            return;
        }

        // The door already has its place and turn here, which AddBelow needs to convert the
        // guards' places.
        guards.ForEach(guard => AddBelow(node, guard));
        node.Parts.First(static part => part.Class == "EffectBlock").Set("count", NumberText.Of(guards.Count));
        if (node.Children.Find(static child => child.Name == "AirWall2") is { } seen)
            seen.Scale = new Vector3(width, 1, 1);
        if (manager.Class != Escort)
            return;

        // Carts pass: the wall is only the place where those behind it come.
        node.Parts.RemoveAll(static part => part.Class == nameof(NavigationObstacle));
        // The trigger and the guards stay, so the wall still notices who comes but no longer
        // blocks or shows.
        node.Children.RemoveAll(static child => child.Name == "AirWall2");
    }

    private static TreeNode PickUp(JsonElement thing)
    {
        // The kind is the buff's result type and the key to its looks. A new kind needs an entry
        // in Looks, or the lookup throws; it needs one in Rings only if "ring_help" doesn't suit
        // it. Kinds with the harmful ring get the radius 0.3, others 0.6.
        var kind = Word(thing, "kind")!;
        var point = new TreePart("BuffPoint");
        point.Set("resultType", kind);
        if (Number(thing, "size") == 3)
            point.Set("sizeType", "Three");
        return new TreeNode
        {
            Name = kind, Position = Vector(thing.GetProperty("at")), Parts = { point, Buildings.Trigger(Rings.GetValueOrDefault(kind) == Harm ? Reach : EasyReach) },
            Children =
            {
                new TreeNode { Name = "Look", Layer = "Unit", Scale = new Vector3(LookSize), Parts = { Model(Looks[kind]) } },
                new TreeNode { Name = "Ring", Layer = "Unit", Parts = { Model(Rings.GetValueOrDefault(kind, "ring_help")) } },
            },
        };
    }

    /// <summary>Plans tell all places as seen from the scene, templates as seen from the parent.</summary>
    private static void AddBelow(TreeNode parent, TreeNode child)
    {
        // The offset is turned back by the parent's turn: below a parent at (10,0,4) turned by 180
        // degrees, a child at (11,0,6) comes to (-1,0,-2). Subtracting angles is enough as long as
        // both turn about the upright axis alone, as Thing and AddDoor have it.
        child.Position = Vector3.Transform(child.Position - parent.Position, Quaternion.Inverse(Maths.Turn(parent.Angles)));
        child.Angles -= parent.Angles;
        parent.Children.Add(child);
    }
}
