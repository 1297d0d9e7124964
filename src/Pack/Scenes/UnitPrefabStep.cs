using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Makes the templates of units, at the paths that the game's model rows name: the model, what moves it, and the named points
/// where spells begin and hit. Weak devices ask for a "_low" twin and the showcase for a "_show" one, which are the same here.
/// </summary>
public sealed class UnitPrefabStep : PackStep
{
    private const string Units = "units";

    /// <summary>The beginning of a unit's name tells the folder in which the game looks for it.</summary>
    private static readonly (string Start, string Folder, string Kind)[] Folders =
    [
        ("yx_", "Heros", "Fighter"), ("gw_", "Monster", "Fighter"), ("boss_", "Monster", "Fighter"), ("cw_", "Pet", "Companion"),
        ("zq_", "Mount", "Companion"), ("person-", "NPC", "Person"),
    ];

    private static readonly (string Name, Bone Bone)[] Points =
    [
        ("EmissionPoint", Bone.HandR), ("EmissionPoint1", Bone.HandR), ("EmissionPoint2", Bone.HandL), ("EmissionPoint3", Bone.Chest),
        ("Hit", Bone.Chest), ("Headbuff", Bone.Head), ("Bip001", Bone.Hips), ("Bip001 R Hand", Bone.HandR), ("Bip001 Prop1", Bone.HandR),
        ("Bip001 Prop2", Bone.HandR), ("Bip001 Head", Bone.Head),
    ];

    /// <summary>The one unit whose head the game looks for joint by joint.</summary>
    private const string WindsUp = "boss_010";

    /// <summary>The one boss who is filmed by a camera of its own.</summary>
    private const string BringsCamera = "boss_036";
    private static readonly string[] WayToHead = ["Bip001 Pelvis", "Bip001 Spine", "Bip001 Spine1", "Bip001 Neck", "Bip001 Head"];

    public override string Name => "UnitPrefabs";

    public override IReadOnlyList<string> Code => ["Scenes"];

    public override IReadOnlyList<string> After => ["Models"];

    public override IEnumerable<PackItem> Items(PackSources sources) => sources.Files(Units, "*.txt")
        .Select(f => Path.GetFileNameWithoutExtension(f)).Where(n => FolderOf(n) is not null).Select(n => new PackItem(n));

    public override void Build(PackItem item, PackBench bench)
    {
        var model = new TreePart(nameof(ModelRenderer));
        model.Set("Model", "models/" + item.Name);
        var animator = new TreePart("UnitAnimator");
        animator.Set("Kind", Folders.First(f => item.Name.StartsWith(f.Start, StringComparison.Ordinal)).Kind);
        var root = new TreeNode { Name = item.Name, Layer = "Unit", Parts = { model, animator } };
        var effects = new TreeNode { Name = "effects&" + item.Name, Layer = "Unit" };
        if (FolderOf(item.Name) is "Heros" or "Monster")
        {
            root.Parts.Add(new TreePart("LogicAnimatorSystem"));
            effects.Parts.Add(new TreePart("EffectEmission"));
            effects.Parts.Add(new TreePart("Effect_Quartz"));
        }

        foreach (var (name, bone) in Points)
            root.Children.Add(Following(name, bone));
        if (RowOf(item.Name) is var (kind, row))
        {
            var motion = new TreePart("MountAndPetMotion");
            motion.Set("mCwType", kind);
            motion.Set("nodeId", row);
            root.Parts.Add(motion);
        }

        if (item.Name.StartsWith("zq_", StringComparison.Ordinal))
            root.Children.Add(Following("Center", Bone.Cape)); // the saddle
        if (item.Name == WindsUp)
        {
            var joint = root.Children.First(child => child.Name == "Bip001");
            foreach (var name in WayToHead)
            {
                var next = Following(name, name == WayToHead[^1] ? Bone.Head : Bone.Chest);
                joint.Children.Add(next);
                joint = next;
            }
        }

        if (item.Name == BringsCamera)
            root.Children.AddRange(Entrance(item.Name));

        // What the unit casts begins here; behind the sign stands the folder of its effects.
        root.Children.Add(effects);

        var path = $"Prefab/Character/{FolderOf(item.Name)}/{item.Name}";
        bench.Write(path, ".tree", TreeFile.Write(root));
        bench.Name(path + "_low", path);
        bench.Name(path + "_show", path);
    }

    /// <summary>The camera that films a boss as it enters, and what comes up around it. Both wait until then.</summary>
    private static TreeNode[] Entrance(string boss)
    {
        var camera = new TreePart(nameof(Camera));
        camera.Set("Depth", "1");
        camera.Set("LayerMask", NumberText.Of(Layers.Mask("Default", "Ground", "BossShow")));
        var dust = new TreePart(nameof(EffectPlayer));
        dust.Set("Effect", "Effect/Prefabs/Monster/Boss/" + boss);
        return
        [
            new TreeNode
            {
                Name = "BossShowCamera", Active = false, Position = new Vector3(0, 1.35f, 4.1f), Angles = new Vector3(0, 180, 0), Parts = { camera },
            },
            new TreeNode { Name = "Enter", Active = false, Parts = { dust } },
        ];
    }

    private static TreeNode Following(string name, Bone bone)
    {
        var follower = new TreePart(nameof(BoneFollower));
        follower.Set("Bone", bone.ToString());
        return new TreeNode { Name = name, Layer = "Unit", Parts = { follower } };
    }

    /// <summary>Pets and mounts know their rows: 7010NNN00 and 6010NNN00.</summary>
    private static (string Kind, string Row)? RowOf(string unit) => unit.Split('_') switch
    {
        ["cw", var number] => ("Pet", $"7010{number}00"),
        ["zq", var number] => ("Mount", $"6010{number}00"),
        _ => null,
    };

    private static string? FolderOf(string unit) => Folders.FirstOrDefault(f => unit.StartsWith(f.Start, StringComparison.Ordinal)).Folder;
}
