using System.Numerics;
using System.Text.Json;
using Harbour.Engine;
using static Harbour.Pack.Plans;

namespace Harbour.Pack;

/// <summary>
/// Who runs a court, a lane or a stage for two teams: its manager, with the places, buildings and spawners that it asks for. What has
/// the name of one of the manager's fields is put into it; an "index" makes it part of a list.
/// </summary>
internal static class Court
{
    public const string Name = "SceneCtrl";

    private static readonly string[] Kinds = ["duel", "lanes", "teams"];

    /// <summary>Found by their names or their kind, not through the manager.</summary>
    private static readonly string[] OnTheirOwn = ["Map", "Spawn"];

    /// <summary>A closed gate's width as it is made, in paces.</summary>
    private const float GateWidth = 4.9f;

    private const int PictureSize = 512;

    public static bool IsOne(JsonElement plan) => Kinds.Contains(plan.GetProperty("kind").GetString());

    public static bool Has(JsonElement plan) => IsOne(plan) && plan.TryGetProperty("manager", out _);

    /// <summary>What screens show of it: the building that one fights over there, if there is one.</summary>
    public static UnitSheet PictureOf(JsonElement plan)
    {
        var scene = plan.GetProperty("scene").GetString()!;
        var building = Has(plan) ? plan.GetProperty("kind").GetString() switch { "duel" => "Tower_Blue", "lanes" => "Camp_Red", _ => "" } : "";
        var kind = building.Length > 0 ? ShotKind.Whole : ShotKind.Scene;
        return new UnitSheet(PictureSize, PictureSize, [new UnitShot(building, kind, 0, 0, PictureSize, PictureSize, scene)]);
    }

    /// <summary>The template that brings the manager into its scene; null when it stands there from the beginning.</summary>
    public static string? TemplateOf(JsonElement plan) =>
        Has(plan) && plan.TryGetProperty("template", out var template) ? template.GetString() : null;

    public static TreeNode Make(JsonElement plan, TreeLinks links)
    {
        var manager = new TreePart(plan.GetProperty("manager").GetString()!);
        var court = new TreeNode { Name = TemplateOf(plan) ?? Name, Parts = { manager } };
        var things = plan.GetProperty("objects").EnumerateArray().Select(thing => (Thing: thing, Node: Thing(thing, links))).ToList();

        // A lane's gates are part of it; a duel's are set up by the game.
        if (plan.GetProperty("kind").GetString() == "lanes")
            things.AddRange(plan.GetProperty("doors").EnumerateArray().Select(door => (door, Gate(door, links))));
        court.Children.AddRange(things.Select(thing => thing.Node));

        foreach (var field in things.Where(thing => !OnTheirOwn.Contains(NameOf(thing.Thing))).GroupBy(thing => NameOf(thing.Thing)))
        {
            var places = field.Where(thing => thing.Thing.TryGetProperty("index", out _))
                .ToDictionary(thing => thing.Thing.GetProperty("index").GetInt32(), thing => thing.Node);
            if (places.Count == 0 || field.Key == "enemyBornPos")
                links.Set(manager, field.Key, field.First().Node);
            else // nobody stands in the gaps
                links.Set(manager, field.Key, Enumerable.Range(0, places.Keys.Max() + 1).Select(i => places.GetValueOrDefault(i, court)));
        }

        foreach (var (thing, node) in things.Where(thing => thing.Thing.TryGetProperty("goes_to", out _)))
        {
            var goal = things.First(other => NameOf(other.Thing) == thing.GetProperty("goes_to").GetString()).Node;
            links.Set(node.Parts[0], "autos", [goal]);
        }

        return court;
    }

    private static string NameOf(JsonElement thing) => thing.GetProperty("name").GetString()!;

    private static TreeNode Thing(JsonElement thing, TreeLinks links)
    {
        var name = NameOf(thing);
        var side = name.EndsWith("Blue", StringComparison.Ordinal) ? "Blue" : "Red";
        var node = name[..^side.Length] is "Tower" or "Camp" && thing.TryGetProperty("monster", out _)
            ? Buildings.Make($"{name[..^side.Length]}_{side}", links)
            : new TreeNode();
        if (thing.TryGetProperty("fight", out var worth))
            node.Parts.Find(static part => part.Class == "CharacterState")?.Set("fight", NumberText.Of(worth.GetDouble()));
        node.Name = thing.TryGetProperty("index", out var index) ? $"{name} ({index.GetInt32()})" : name;
        node.Position = Vector(thing.GetProperty("at"));
        node.Angles = new Vector3(0, Number(thing, "turn"), 0);
        if (name == "Spawn")
            node.Parts.Add(Spawner(thing));
        if (thing.TryGetProperty("radius", out var radius))
            node.Parts.Add(Buildings.Trigger(radius.GetSingle()));
        if (name.StartsWith("Home", StringComparison.Ordinal))
        {
            var home = new TreePart("BaseHome");
            home.Set("groupIndex", side == "Blue" ? "1" : "0");
            node.Parts.Add(home);
        }

        return node;
    }

    private static TreePart Spawner(JsonElement thing)
    {
        var spawner = new TreePart("SpawnMonster");
        foreach (var (field, from) in (ReadOnlySpan<(string, string)>)
            [("spawnQueue", "monster"), ("monsterCount", "count"), ("spawnTimer", "first"), ("interval", "every"), ("groupIndex", "side"), ("fight", "fight")])
            spawner.Set(field, thing.TryGetProperty(from, out var number) ? NumberText.Of(number.GetDouble()) : "0");
        spawner.Set("isTP", "true");
        return spawner;
    }

    private static TreeNode Gate(JsonElement door, TreeLinks links)
    {
        var gate = Buildings.Make("chushengzudang", links);
        gate.Name = NameOf(door);
        gate.Position = Vector(door.GetProperty("at"));
        gate.Scale = new Vector3(1, 1, Number(door, "width") / GateWidth);
        return gate;
    }
}
