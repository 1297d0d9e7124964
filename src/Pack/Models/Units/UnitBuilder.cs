using System.Numerics;
using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>
/// Makes a unit from its description: "body" stretches the common skeleton, "joint" moves joints, "tones" name colours, "wear"
/// puts on pieces of the kit, "crown" is where hats sit, "charm" what hangs at a hip, "fine" and "rare" what a better weapon adds, "like" begins with all of another unit, every other line is a shape on a bone.
/// </summary>
internal sealed class UnitBuilder
{
    private const float PlainDetail = 0.6f, FarDetail = 0.35f;
    private const string Head = "head";
    private const float Reach = 0.45f;
    private const int Rays = 24;

    /// <summary>Lines that dress up another weapon. Heroes without them take those of this piece's name.</summary>
    private static readonly string[] Trims = Model.Weapons[1..];
    private const string Fine = "fine", CommonTrim = "-weapon", Heroes = "yx_";

    /// <summary>"crown at x,y,z turn x,y,z grow n": where a hat sits on this head.</summary>
    private const string Crown = "crown";

    /// <summary>"charm at x,y,z": the same for what hangs at a hip: higher up it would hide the head from the eye, which looks down at their back.</summary>
    private const string Charm = "charm";

    /// <summary>What all things are made of, and nobody's body.</summary>
    private const string ThingTones = "tones things";

    /// <summary>Where they are for whoever doesn't say it.</summary>
    private static readonly DescriptionLine[] UsualPlaces = [new($"{Crown} at 0,.5,-.03 grow .7"), new($"{Charm} at -.37,-.42,-.1 grow .72")];

    /// <summary>"smile at x,y,z turn n": so far from where it would be whoever made peace smiles, and by so many degrees further up; "smile none": not with a mouth.</summary>
    private const string Smile = "smile";

    /// <summary>"brows at x,y,z turn x,y,0": how far the left brow goes then, and how it leans there.</summary>
    private const string Brows = "brows";

    private static readonly string[] Foes = ["gw_", "boss_"];

    /// <summary>What a unit is in the end, whose clips are its own: who lives in town is like somebody at home, who is like a guest.</summary>
    private static string RootOf(DescriptionBook book, string name) => BaseOf(book, name) is { } like ? RootOf(book, like) : name;

    private static readonly string[] BoneNames =
        [.. Enum.GetNames<Bone>().Take(Skeleton.BoneCount).Select(name => name.ToLowerInvariant())];

    private readonly DescriptionBook book;
    private readonly IReadOnlyList<DescriptionLine> lines;
    private readonly Palette palette;

    /// <summary>For what they put on.</summary>
    private readonly Palette tailored;

    private readonly float size;
    private readonly float top;

    /// <summary>Half the length of a bow's string, 0 without one.</summary>
    private readonly float bow;

    /// <summary>In the description's space: z forward, x to the unit's left.</summary>
    private readonly Vector3[] joints = new Vector3[Skeleton.BoneCount];

    private readonly Vector3[] scales = [.. Enumerable.Repeat(Vector3.One, Skeleton.BoneCount)];

    private UnitBuilder(DescriptionBook book, string name)
    {
        this.book = book;
        lines = LinesOf(book, name);
        var common = new Palette(Palette.Common(book));
        if (book.Has(ThingTones))
            common.Read(book.Get(ThingTones));
        palette = new Palette(common);
        palette.Read(lines.Where(line => line.Kind == "tones"));
        var body = lines.LastOrDefault(static line => line.Kind == "body") ?? new DescriptionLine("body");
        size = body.Number("size", 1);
        bow = body.Number("bow");
        PlaceJoints(body);
        foreach (var line in lines.Where(line => line.Kind == "joint"))
        {
            foreach (var bone in BonesOf(line.Word(1), line))
                joints[bone] = line.Vector("at") * Outwards(bone);
        }

        tailored = new Palette(common);
        if (lines.FirstOrDefault(static line => line.Kind == "tones") is { } tones && name.StartsWith(Heroes, StringComparison.Ordinal))
            tailored.Add("trim", palette.Get("main", tones));
        top = joints[(int)Bone.Head].Y + 0.5f * body.Number("head", 1);
    }

    /// <summary>1 for whoever is built like us.</summary>
    private float Stature
    {
        get
        {
            const float legs = 0.445f;
            var stride = Vector3.Distance(joints[(int)Bone.LegL], joints[(int)Bone.FootL]);
            return Math.Clamp(legs * joints[(int)Bone.Head].Y / MathF.Max(stride, 0.01f), 1, 6);
        }
    }

    /// <summary>
    /// How somebody is built: "hands" stands on two legs and moved no joints of them, "paws" carries the head far ahead.
    /// </summary>
    private string Kin
    {
        get
        {
            const float ahead = 0.4f;
            if (Parts(PlainDetail).Exists(part => (Bone)part.Bone is Bone.LegR or Bone.FootR)
                && !lines.Any(line => line.Kind == "joint" && line.Word(1) is "arm*" or "hand*" or "leg*"))
                return "hands";
            var head = joints[(int)Bone.Head];
            return head.Z - joints[(int)Bone.Hips].Z > ahead * head.Y ? "paws" : "beast";
        }
    }

    /// <summary>What the left hand holds is broad: raised before the chest it hides the face.</summary>
    private bool HasShield
    {
        get
        {
            const float broad = 0.42f;
            var (low, high) = (new Vector3(9), new Vector3(-9));
            foreach (var part in Parts(PlainDetail).Where(static part => (Bone)part.Bone == Bone.HandL))
            {
                foreach (var point in part.Shape.Points)
                {
                    var at = Vector3.Transform(point, part.Place);
                    (low, high) = (Vector3.Min(low, at), Vector3.Max(high, at));
                }
            }

            var size = high - low;
            return size.Y > broad && MathF.Max(size.X, size.Z) > broad;
        }
    }

    public static Model Build(DescriptionBook book, string name)
    {
        var unit = new UnitBuilder(book, name);
        var toGame = Matrix4x4.CreateScale(new Vector3(-1, 1, 1) * (unit.size / Sculptor.Pace));
        var parts = unit.Parts(1);
        var face = Features.Free(parts);
        var kind = face is not null && Foes.Any(foe => RootOf(book, name).StartsWith(foe, StringComparison.Ordinal)) ? unit.MakePeace(parts, face) : [];
        var smile = KindFace.BoxOf(kind, Countenance.Speaks) is var (low, high) ? (low + high) / 2 : default;
        var brows = unit.lines.LastOrDefault(static line => line.Kind == Brows);
        var skeleton = new Skeleton(Array.ConvertAll(unit.joints, joint => Vector3.Transform(joint, toGame)), unit.bow > 0, face is null ? null
            : new Countenance(face.On, Vector3.Transform(face.RightEye, toGame), Vector3.Transform(face.LeftEye, toGame), Vector3.Transform(face.Mouth, toGame))
                {
                    Brow = Vector3.Transform(face.Brow, toGame), Scowl = face.Scowl, IsFriendly = face.IsFriendly, Smile = Vector3.Transform(smile, toGame),
                    Lift = Vector3.Transform(brows?.Vector("at") ?? default, toGame), Lean = brows?.Vector("turn") ?? default,
                });
        var clips = new UnitClips(new PoseBook(book) { Stature = unit.Stature }, RootOf(book, name), unit.lines, unit.Kin, unit.HasShield);

        // Corners are shaded in the pose in which the unit mostly stands.
        var bones = new Matrix4x4[Skeleton.BoneCount];
        skeleton.Solve(clips.Stance, bones);
        Matrix4x4.Invert(toGame, out var fromGame);
        for (var i = 0; i < bones.Length; i++)
            bones[i] = toGame * bones[i] * fromGame;

        var (fine, plain) = (Sculpt(1), Sculpt(PlainDetail));
        plain.Far = Sculpt(FarDetail);
        if (unit.Kin == "hands")
        {
            Skirt.Cut(fine, skeleton);
            Skirt.Cut(plain, skeleton);
            Skirt.Cut(plain.Far, skeleton);
            Cape.Cut(fine, skeleton);
            Cape.Cut(plain, skeleton);
            Cape.Cut(plain.Far, skeleton);
        }

        var model = new Model(skeleton, clips.Stance, fine, plain, clips.Make());
        var trims = Trims.Select(trim => unit.TrimOf(trim, name, model.IsLeftHanded)).Concat(Model.Things.Select(thing => unit.Worn(thing, name)))
            .TakeWhile(static parts => parts.Count > 0).Select(Shape);
        return new Model(skeleton, clips.Stance, fine, plain, model.Clips.Values) { Trims = [.. trims], KindFace = kind.Count > 0 ? Shape(kind) : null };

        Mesh Sculpt(float detail)
        {
            var parts = unit.Parts(detail);
            if (face is not null)
                Features.Free(parts, face.On);
            if (unit.Kin == "hands")
                unit.SewCape(parts);
            return Shape(parts);
        }

        Mesh Shape(List<PlacedShape> parts)
        {
            var meshes = Sculptor.Build(parts, bones, Reach, Rays, toGame);
            return meshes.Count == 1
                ? meshes[0]
                : throw new SourceException("", 0, meshes.Count == 0
                    ? $"unit {name} has no shape" : $"unit {name} has too many triangles");
        }
    }

    /// <summary>The unit that another one is "like", or null.</summary>
    public static string? BaseOf(DescriptionBook book, string name) =>
        book.Get("unit " + name).FirstOrDefault(line => line.Kind == "like")?.Word(1);

    /// <summary>What a unit is like comes first: its own tones then take the place of those. Shapes in tones that it is "without" are left out.</summary>
    private static IReadOnlyList<DescriptionLine> LinesOf(DescriptionBook book, string name)
    {
        var own = book.Get("unit " + name);
        if (BaseOf(book, name) is not { } like)
            return own;
        var without = own.Where(static line => line.Kind == "without").SelectMany(static line => line.Words.Skip(1)).ToHashSet();
        return [.. LinesOf(book, like).Where(line => line.Words.Count < 3 || !without.Contains(line.Word(2).TrimEnd('+', '-'))), .. own.Where(static line => line.Kind is not ("like" or "without"))];
    }

    private static Vector3 Outwards(int bone) =>
        new((Bone)bone is (>= Bone.ArmR and <= Bone.HandR) or (>= Bone.LegR and <= Bone.FootR) ? -1 : 1, 1, 1);

    /// <summary>"hand*" stands for both hands.</summary>
    private static int[] BonesOf(string name, DescriptionLine asker)
    {
        var bones = name.EndsWith('*')
            ? [Array.IndexOf(BoneNames, name[..^1] + "r"), Array.IndexOf(BoneNames, name[..^1] + "l")]
            : new[] { Array.IndexOf(BoneNames, name) };
        return bones.Contains(-1) ? throw asker.Mistake($"there is no bone \"{name}\"") : bones;
    }

    /// <summary>Stretches the common skeleton: "body legs 1 torso 1 arms 1 bulk 1 wide 1 head 1 size 1".</summary>
    private void PlaceJoints(DescriptionLine body)
    {
        float legs = body.Number("legs", 1), torso = body.Number("torso", 1), arms = body.Number("arms", 1);
        float bulk = body.Number("bulk", 1), wide = body.Number("wide", 1) * bulk, head = body.Number("head", 1);
        float hips = 0.08f + 0.56f * legs, chest = hips + 0.13f * torso, neck = chest + 0.42f * torso;
        Set(Bone.Hips, 0, hips, 0, new(bulk, torso, bulk));
        Set(Bone.Chest, 0, chest, 0, new(wide, torso, bulk));
        Set(Bone.Head, 0, neck, 0.02f, new(head));
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
        {
            var (arm, leg) = side > 0 ? (Bone.ArmL, Bone.LegL) : (Bone.ArmR, Bone.LegR);
            float armX = side * 0.27f * wide, legX = side * 0.125f * bulk, shoulder = chest + 0.32f * torso;
            Set(arm, armX, shoulder, 0, new(bulk, arms, bulk));
            Set(arm + 1, armX, shoulder - 0.24f * arms, 0, new(bulk, arms, bulk));
            Set(arm + 2, armX, shoulder - 0.47f * arms, 0, new(0.5f + 0.5f * bulk));
            Set(leg, legX, hips - 0.03f, 0, new(bulk, legs, bulk));
            Set(leg + 1, legX, hips - 0.03f - 0.27f * legs, 0, new(bulk, legs, bulk));
            Set(leg + 2, legX, 0.08f, 0, new(0.4f + 0.6f * bulk));
        }

        Set(Bone.Cape, 0, chest + 0.38f * torso, -0.15f * bulk, new(wide, legs, 1));
        Set(Bone.Cape2, 0, chest + 0.38f * torso - 0.5f * legs, -0.15f * bulk, new(wide, legs, 1));
        Set(Bone.Hair, 0, neck + 0.36f * head, -0.2f * head, new(head));
        Set(Bone.Tail, 0, hips, -0.12f * bulk, new(bulk));
        Set(Bone.Pet, 0.75f, 1.3f, 0.1f, Vector3.One);

        if (bow > 0)
        {
            const float behind = -0.1f;
            Set(Bone.Cape2, 0, bow, behind, Vector3.One);
            Set(Bone.Tail, 0, -bow, behind, Vector3.One);
        }

        void Set(Bone bone, float x, float y, float z, Vector3 scale) =>
            (joints[(int)bone], scales[(int)bone]) = (new(x, y, z), scale);
    }

    private List<PlacedShape> Parts(float detail)
    {
        var parts = new List<PlacedShape>();
        foreach (var line in lines)
        {
            if (line.Kind == "wear")
                Wear(parts, line, detail);
            else if (line.Kind is not ("body" or "joint" or "stance" or "tones" or "blows" or "clip" or Crown or Charm or Smile or Brows) && !Trims.Contains(line.Kind))
                Add(parts, line, detail, Matrix4x4.Identity, [], null);
        }

        return parts;
    }

    /// <summary>A cape is one cloth, although it is drawn on two bones. The second one may be a bow's string.</summary>
    private void SewCape(List<PlacedShape> parts)
    {
        foreach (var part in parts.Where(part => bow <= 0 && (Bone)part.Bone == Bone.Cape2))
        {
            part.Bone = (int)Bone.Cape;
            part.Place *= Matrix4x4.CreateTranslation(joints[(int)Bone.Cape2] - joints[(int)Bone.Cape]);
        }
    }

    /// <summary>The second face of whoever one fights.</summary>
    private List<PlacedShape> MakePeace(List<PlacedShape> parts, Countenance face)
    {
        var own = lines.LastOrDefault(static line => line.Kind == Smile) ?? new DescriptionLine(Smile);
        return KindFace.Of(parts, face, joints, tone => palette.Get(tone, own), own.Vector("at"), own.Number("turn"), face.HasMouth || own.Says("none"));
    }

    private List<PlacedShape> TrimOf(string trim, string name, bool isLeftHanded)
    {
        var parts = new List<PlacedShape>();
        foreach (var line in lines.Where(line => line.Kind == trim))
            Wear(parts, line, PlainDetail);
        if (parts.Count > 0 || !name.StartsWith(Heroes, StringComparison.Ordinal))
            return parts;
        if (book.Has("piece " + trim + CommonTrim))
            Wear(parts, new DescriptionLine($"{trim} {trim}{CommonTrim} {(isLeftHanded ? "handl" : "handr")}"), PlainDetail);
        return parts.Count > 0 || trim == Fine ? parts : TrimOf(Fine, name, isLeftHanded);
    }

    /// <summary>One of the <see cref="Model.Things"/>, in the same colours whoever wears it, but for its trim: that is in their own.</summary>
    private List<PlacedShape> Worn(string thing, string name)
    {
        var parts = new List<PlacedShape>();
        if (!name.StartsWith(Heroes, StringComparison.Ordinal))
            return parts;
        var place = UsualPlaces.FirstOrDefault(usual => thing.EndsWith(usual.Kind == Crown ? "-hat" : "-" + usual.Kind, StringComparison.Ordinal));
        Wear(parts, lines.LastOrDefault(line => line.Kind == place?.Kind) ?? place ?? new DescriptionLine("wear"), PlainDetail, thing);
        if (HasShield)
            StayBehindShield([.. parts.Where(static part => (Bone)part.Bone == Bone.HandL)]);
        return parts;
    }

    /// <summary>A glove on the hand that holds a shield is flatter, and nothing of it comes out at the front.</summary>
    private static void StayBehindShield(PlacedShape[] glove)
    {
        const float flat = 0.6f, behind = 0.06f;
        var front = glove.SelectMany(static part => part.Shape.Points.Select(point => Vector3.Transform(point, part.Place).Z)).DefaultIfEmpty().Max() * flat;
        foreach (var part in glove)
            part.Place *= Matrix4x4.CreateScale(1, 1, flat) * Matrix4x4.CreateTranslation(0, 0, MathF.Min(0, behind - front));
    }

    /// <summary>"wear PIECE [tone:other ...] [BONE] [grow n] [at v] [turn v]".</summary>
    private void Wear(List<PlacedShape> parts, DescriptionLine line, float detail, string? piece = null)
    {
        var fit = Matrix4x4.CreateScale(line.Vector("grow", Vector3.One)) * ShapeLines.Turn(line.Vector("turn"))
            * Matrix4x4.CreateTranslation(line.Vector("at"));
        var bone = line.Words.Skip(2).FirstOrDefault(word => !word.Contains(':'));
        foreach (var shape in book.Get("piece " + (piece ?? line.Word(1)), line))
        {
            if (shape.Kind == "wear")
                Wear(parts, shape, detail);
            else
                Add(parts, shape, detail, fit, line.Swaps(), bone, piece == null ? palette : tailored);
        }
    }

    private void Add(List<PlacedShape> parts, DescriptionLine line, float detail, Matrix4x4 fit, Dictionary<string, string> swaps,
        string? on, Palette? tones = null)
    {
        var shape = ShapeLines.Read(line, (on ?? line.Kind) == Head ? OfHead(detail) : detail, isFar: detail < PlainDetail, bends: (on ?? line.Kind) is "cape" or "cape2" or "hair");
        var name = line.Word(2);
        var plain = name.TrimEnd('+', '-');
        if (swaps.TryGetValue(plain, out var other))
            name = other + name[plain.Length..];
        foreach (var bone in BonesOf(on ?? line.Kind, line))
        {
            foreach (var (place, light) in ShapeLines.PlacesOf(line))
            {
                parts.Add(new PlacedShape
                {
                    Shape = shape, Tone = (tones ?? palette).Get(name, line, light), Bone = bone, Top = top, IsMouth = plain == Features.MouthTone, IsHair = plain == Features.HairTone, IsBrow = line.Says("brow"), IsFrown = line.Says("frown"),
                    Place = place * fit * Matrix4x4.CreateScale(scales[bone] * Outwards(bone)),
                    Fade = line.Number("fade", 1), Shade = line.Number("shade", 1),
                });
                if (on is null && (Bone)bone is Bone.HandR or Bone.HandL)
                    AddFist(parts, parts[^1]);
            }
        }
    }

    /// <summary>One looks at faces: they are cut a step finer than the body below them.</summary>
    private static float OfHead(float detail) => detail < PlainDetail ? PlainDetail : 1;

    /// <summary>A hand that lets go is gone with all it held ("empty", "grow -1"): what is left then is this fist, which sits in it on the forearm.</summary>
    private void AddFist(List<PlacedShape> parts, PlacedShape hand)
    {
        const float small = 0.17f, inside = 0.88f;
        if (hand.Shape.Points.Any(point => Vector3.Transform(point, hand.Place).Length() > small))
            return; // it is what they hold
        parts.Add(new PlacedShape
        {
            Shape = hand.Shape, Tone = hand.Tone, Bone = hand.Bone - 1, Top = hand.Top, Fade = hand.Fade, Shade = 0,
            Place = hand.Place * Matrix4x4.CreateScale(inside) * Matrix4x4.CreateTranslation(joints[hand.Bone] - joints[hand.Bone - 1]),
        });
    }
}
