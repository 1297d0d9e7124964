/*
 * Composes trees of nodes and parts for buildings from a name and a few sizes. Make picks the
 * form: a known kind with a suffix fights, a known kind by itself is a post, and the rest is a
 * bare model. Post and Fighting both start from Body and hang named points on it, while Fighting
 * also notes in the caller's TreeLinks which node belongs in which field. Callers may rename, move
 * or extend the root they get, since each call makes new nodes.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>What stands on courts: towers and gates that fight, the post one fights over, ropes across the way.</summary>
internal static class Buildings
{
    public const string Folder = "units/buildings";

    private const string Effects = "Effect/Prefabs/Monster/";

    /// <summary>How wide a building stands in the way, how high it is, and where its shots begin.</summary>
    private static readonly Dictionary<string, (float Wide, float High, float Muzzle)> Sizes = new()
    {
        ["Tower"] = (0.9f, 2.1f, 1.4f), ["Camp"] = (1.5f, 2, 1.4f), ["zhandian"] = (0.6f, 1.4f, 1.1f),
    };

    /// <summary>Units lie where the rows of models look for them, the rest one folder up.</summary>
    public static string PathOf(string name) => "Prefab/Character/" + (Sizes.ContainsKey(KindOf(name)) ? "Monster/" : "") + name;

    /// <summary>
    /// The part before the first underscore chooses the sizes. "Tower_Blue" has the kind "Tower"
    /// and differs from it, so it fights; "zhandian" equals its own kind and becomes a post. A kind
    /// outside of Sizes gets just its model, and "chushengzudang" an obstacle besides.
    /// </summary>
    public static TreeNode Make(string name, TreeLinks links)
    {
        if (Sizes.TryGetValue(KindOf(name), out var size))
            return KindOf(name) == name ? Post(name, size.Wide, size.High) : Fighting(name, size.Wide, size.High, size.Muzzle, links);
        var plain = new TreeNode { Name = name, Parts = { Model(name) } };
        if (name == "chushengzudang")
            plain.Parts.Add(Obstacle(new Vector3(0.4f, 2, 5.6f)));
        return plain;
    }

    /// <summary>A collider that only notices who comes.</summary>
    public static TreePart Trigger(float radius)
    {
        var trigger = new TreePart(nameof(SphereCollider));
        trigger.Set("Radius", NumberText.Of(radius));
        trigger.Set("IsTrigger", "true");
        return trigger;
    }

    /// <summary>
    /// Without an underscore the whole name is the kind, which is how Make tells a post from a
    /// fighting building.
    /// </summary>
    private static string KindOf(string name) => name.Split('_')[0];

    private static TreeNode Post(string name, float wide, float high)
    {
        var post = Body(name, wide, high);
        post.Children.Add(new TreeNode { Name = name, Layer = "Building", Parts = { Model(name) } });
        // At 85% of the height: a post 1.4 high is hit at 1.19.
        post.Children.Add(Point("Hit", high * 0.85f));
        post.Children.Add(Point("effects&" + name, 0));
        return post;
    }

    /// <summary>A tower shows that it fires, breaks and how far it reaches; behind each stands tea for its own side.</summary>
    private static TreeNode Fighting(string name, float wide, float high, float muzzle, TreeLinks links)
    {
        var building = Body(name, wide, high);
        var fight = new TreePart("Tower_AI");
        // Court finds this part by its class to set "fight" on it.
        building.Parts.Add(new TreePart("CharacterState"));
        building.Parts.Add(fight);

        var normal = new TreeNode { Name = "NormalState", Layer = "Building", Parts = { Model(name) } };
        var attack = Playing("AttackEffect", $"{Effects}{name}/attack1_shifa", muzzle, false);
        var death = Playing("DeathEffect", $"{Effects}{name}/die", high / 3, false);
        var circle = Playing("AttackCircle", "Effect/Prefabs/Hero_skillarea/quan_hero_out", 0.03f, false);
        // Scale 0 upwards presses the circle flat; at height 0.03 it lies just above the
        // building's foot.
        circle.Scale = new Vector3(1, 0, 1);
        building.Children.AddRange([normal, attack, death, circle]);
        // Each field of Tower_AI is tied to the very node added above. The three effects begin
        // inactive, the model doesn't.
        links.Set(fight, "NormalState", normal);
        links.Set(fight, "AttackEffect", attack);
        links.Set(fight, "DeathEffect", death);
        links.Set(fight, "AttackCircle", circle);

        // For a tower 2.1 high these lie at 1.26, 1.4 and 2.1.
        foreach (var (point, height) in (ReadOnlySpan<(string, float)>)[("Hit", high * 0.6f), ("EmissionPoint", muzzle), ("Headbuff", high)])
            building.Children.Add(Point(point, height));
        var effects = Point("effects&" + name, 0);
        effects.Parts.AddRange([new TreePart("EffectEmission"), new TreePart("Effect_Quartz")]);
        building.Children.Add(effects);
        // A camp fights as well, but goes without tea.
        if (KindOf(name) == "Tower")
            building.Children.Add(Tea(links));
        return building;
    }

    /// <summary>Heals whoever needs it, and takes a while to brew again.</summary>
    private static TreeNode Tea(TreeLinks links)
    {
        var heal = new TreePart("MobaAddLife");
        heal.Set("refreshTime", "30");
        var pot = new TreeNode { Name = "Tea", Active = false, Parts = { Model("tea") } };
        var spot = new TreeNode { Name = "AddHp", Position = new Vector3(0, 0, -1.15f), Parts = { Trigger(0.45f), heal }, Children = { pot } };
        // The pot begins inactive, and this field tells the healing part which node it is.
        links.Set(heal, "showEffect", pot);
        return spot;
    }

    /// <summary>
    /// The root's origin is at the foot, so the capsule's centre is raised by half the height. A
    /// tower 0.9 wide and 2.1 high gets radius 0.45 and centre 1.05. The obstacle is 0.9 by 2 by
    /// 0.9: its height stays 2 whatever the building's is.
    /// </summary>
    private static TreeNode Body(string name, float wide, float high)
    {
        var body = new TreePart(nameof(CapsuleCollider));
        body.Set("Radius", NumberText.Of(wide / 2));
        body.Set("Height", NumberText.Of(high));
        body.Set("Centre", $"0,{NumberText.Of(high / 2)},0");
        return new TreeNode { Name = name, Layer = "Building", Parts = { body, Obstacle(new Vector3(wide, 2, wide)) } };
    }

    private static TreePart Obstacle(Vector3 size)
    {
        var obstacle = new TreePart(nameof(NavigationObstacle));
        obstacle.Set("Size", $"{NumberText.Of(size.X)},{NumberText.Of(size.Y)},{NumberText.Of(size.Z)}");
        return obstacle;
    }

    private static TreePart Model(string name)
    {
        var model = new TreePart(nameof(ModelRenderer));
        model.Set("Model", "models/" + name);
        return model;
    }

    private static TreeNode Playing(string name, string effect, float height, bool isShown)
    {
        var player = new TreePart(nameof(EffectPlayer));
        player.Set("Effect", effect);
        return new TreeNode { Name = name, Active = isShown, Position = new Vector3(0, height, 0), Parts = { player } };
    }

    private static TreeNode Point(string name, float height) =>
        new() { Name = name, Layer = "Building", Position = new Vector3(0, height, 0) };
}
