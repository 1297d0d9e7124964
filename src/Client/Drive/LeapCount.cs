using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What no body could do: be elsewhere, turned round, in another pose, there or gone from one picture to the next, or hang in the air without moving. Asked in each picture, as one sees it;
/// the times are those in the names of a film's pictures.
/// </summary>
internal sealed class LeapCount
{
    /// <summary>From this share of the picture's height on a step is seen as a leap, and from that on a limb's, if those before and after it were less than a share of it: whoever flies fast goes on flying.</summary>
    private const float Step = 0.035f, Bend = 0.05f, Goes = 0.35f;

    /// <summary>The same for who turns in one picture, in degrees.</summary>
    private const float Turn = 55;

    /// <summary>Whoever gains or loses so much of their size or colour at once is there at once, or gone.</summary>
    private const float Half = 0.5f;

    /// <summary>So high above the ground, and so slow, in shares of the picture a second, somebody hangs there, once that has lasted so long.</summary>
    private const float High = 0.3f, Slow = 0.06f, Hangs = 0.2f;

    /// <summary>Blows throw somebody so far at once.</summary>
    private const float Felt = 0.04f;

    /// <summary>An eye that goes so far in one picture shows another one, and so does one after so long.</summary>
    private const float Cut = 0.8f, Long = 0.1f;

    private const float Near = 14, Edge = 0.05f, Buttons = 0.12f;
    private const int Told = 7;
    private const string InAir = "still in the air", LostInFlight = "flies out of the picture";

    private static readonly Bone[] Limbs = [Bone.Head, Bone.HandL, Bone.HandR, Bone.FootL, Bone.FootR];

    private readonly Dictionary<ModelRenderer, Seen> bodies = [];
    private readonly Dictionary<string, (float Much, float First)> faults = [];
    private readonly List<ModelRenderer> near = [];
    private float start, lookedAt, floor;
    private Vector3 eye;

    /// <summary>A picture has passed.</summary>
    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        start = start == 0 ? Time.Seconds : start;
        floor = hero.Object.Position.Y;
        var passed = Time.Seconds - lookedAt;
        lookedAt = Time.Seconds;
        if (passed <= 0 || Camera.Main is not { } camera)
            return; // all stand still
        var isCut = passed > Long || Vector3.Distance(camera.Object.Position, eye) > Cut;
        eye = camera.Object.Position;
        if (isCut)
            bodies.Clear();
        ModelRenderer.FindNear(hero.Object.Position, Near, near);
        foreach (var gone in bodies.Where(one => one.Key == null || !near.Contains(one.Key)).ToArray())
        {
            if (gone.Value is { Shown: > Half, IsInPicture: true })
                Note("gone", gone.Value.Name, 1);
            bodies.Remove(gone.Key);
        }

        foreach (var body in near)
        {
            if (Name(body, scene, hero) is { } name)
                Judge(body, name, camera, passed, isCut);
        }
    }

    private void Judge(ModelRenderer body, string name, Camera camera, float passed, bool isCut)
    {
        var place = body.DrawnAt(Bone.Chest);
        var (at, size) = (View(camera, place.Translation), MathF.Cbrt(MathF.Abs(place.GetDeterminant())) / body.Object.WorldScale.Y);
        var now = new Seen(name, place, body.Thrown, Array.ConvertAll(Limbs, limb => body.DrawnAt(limb).Translation - place.Translation),
            body.Solid * body.Presence * Math.Min(1, size), at is { X: > Edge and < 1 - Edge, Y: > Buttons and < 1 - Edge });
        if (!bodies.TryGetValue(body, out var last))
        {
            if (!isCut && now is { Shown: > Half, IsInPicture: true })
                Note("there", name, 1);
            bodies[body] = now;
            return;
        }

        (now.Moves, now.Turns, now.Bends, now.Hung) = (last.Moves, last.Turns, last.Bends, last.Hung);
        bodies[body] = now;
        if (!now.IsInPicture && now.Shown > Half && body.High + now.Thrown.Y + body.Foot.Y - floor > High)
            Note(LostInFlight, name, passed);
        if (!now.IsInPicture || !last.IsInPicture)
            return;
        if (MathF.Abs(now.Shown - last.Shown) > Half)
            Note(now.Shown > last.Shown ? "there" : "gone", name, 1);
        var wide = new Vector2((float)Input.ScreenWidth / Input.ScreenHeight, 1);
        var moved = ((at - View(camera, last.Chest.Translation)) * wide).Length();
        var bent = Limbs.Index().Max(limb => ((View(camera, place.Translation + now.At[limb.Index]) - View(camera, place.Translation + last.At[limb.Index])) * wide).Length());
        var isBlow = Vector3.Distance(now.Thrown, last.Thrown) > Felt // is felt in one picture, and may be as fast as it likes
            || body.GetComponent<CharacterState>().Alive() is { mCurSkillStatus: >= SkillStatus.attack1 and <= SkillStatus.skill4 };
        if (now.Moves.Add(isBlow ? 0 : moved, Step))
            Note("elsewhere", last.Name, 1);
        else if (now.Turns.Add(isBlow ? 0 : Math.Max(Angle(place, last.Chest, Vector3.UnitZ), Angle(place, last.Chest, Vector3.UnitY)), Turn))
            Note("turned", last.Name, 1);
        else if (now.Bends.Add(isBlow ? 0 : bent, Bend))
            Note("in another pose", last.Name, 1);
        now.Hung = body.Hovers > High && (moved + bent) / passed < Slow ? now.Hung + passed : 0;
        if (now.Hung > Hangs)
            Note(InAir, name, now.Hung - passed > Hangs ? passed : now.Hung);
    }

    private void Note(string fault, string who, float much)
    {
        var key = $"{fault}: {who}";
        var (before, first) = faults.GetValueOrDefault(key, (0, Time.RealSeconds));
        faults[key] = (before + much, first);
    }

    private static Vector2 View(Camera camera, Vector3 place) => camera.ToViewport(place) is var at ? new Vector2(at.X, at.Y) : default;

    private static float Angle(Matrix4x4 one, Matrix4x4 other, Vector3 way) =>
        MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(Vector3.TransformNormal(way, one)), Vector3.Normalize(Vector3.TransformNormal(way, other))), -1, 1)) / Maths.Radians;

    /// <summary>Who it is, and what they are about. Null for things.</summary>
    private static string? Name(ModelRenderer body, SceneBaseManager scene, CharacterState hero)
    {
        if (body.GetComponent<CharacterState>().Alive() is not { } unit)
            return body.Object.Tag == "GuestInCrowd" ? $"guest in {scene.CrowdDoes}" : null;
        var who = unit == hero ? "hero" : unit.CharData is HeroData ? "friend" : unit.state == Modestatus.Boss ? "guest" : "foe";
        var boss = GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>().Alive();
        return $"{who}{(unit.isDie ? " fallen" : "")} in {scene.CrowdDoes ?? boss?.Does ?? (scene.isFinish ? "the end" : "waves")}";
    }

    public override string ToString()
    {
        var (hung, lost) = (SecondsOf(InAir), SecondsOf(LostInFlight));
        var leaps = faults.Values.Sum(static one => one.Much) - hung - lost;
        return $"from one picture to the next {leaps * 60 / Math.Max(Time.Seconds - start, 1):0} times a minute, still in the air {hung:0.0} s, flying out of the picture {lost:0.0} s ({string.Join(", ", faults.OrderByDescending(static one => one.Value.Much * (one.Key.StartsWith(LostInFlight, StringComparison.Ordinal) ? 100 : 1)).Take(Told).Select(static one => $"{one.Key} {one.Value.Much:0.#} from {one.Value.First * 100:000000}"))})";

        float SecondsOf(string fault) => faults.Where(one => one.Key.StartsWith(fault, StringComparison.Ordinal)).Sum(static one => one.Value.Much);
    }

    /// <summary>How somebody is seen.</summary>
    private sealed record Seen(string Name, Matrix4x4 Chest, Vector3 Thrown, Vector3[] At, float Shown, bool IsInPicture)
    {
        public float Hung { get; set; }

        public Spike Moves { get; set; } = new();

        public Spike Turns { get; set; } = new();

        public Spike Bends { get; set; } = new();
    }

    /// <summary>Finds a single great step between small ones.</summary>
    private sealed class Spike
    {
        private float before, last;

        /// <returns>The one before this was such a step.</returns>
        public bool Add(float value, float least)
        {
            var isOne = last > least && before < last * Goes && value < last * Goes;
            (before, last) = (last, value);
            return isOne;
        }
    }
}
