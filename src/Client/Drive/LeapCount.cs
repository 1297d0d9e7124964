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
    /// <summary>From this share of the picture's height on a step is seen as a leap, if those before and after it were less than a share of it: whoever flies fast goes on flying.</summary>
    private const float Step = 0.035f, Goes = 0.35f;

    /// <summary>The same for who turns in one picture, in degrees.</summary>
    private const float Turn = 55;

    /// <summary>Who is smaller than this share of themselves, or see-through, isn't seen yet, or any more.</summary>
    private const float Small = 0.45f;

    /// <summary>So high above the ground, and so slow, in shares of the picture a second, somebody hangs there, once that has lasted so long.</summary>
    private const float High = 0.3f, Slow = 0.06f, Hangs = 0.2f;

    /// <summary>An eye that goes so far in one picture shows another one.</summary>
    private const float Cut = 0.8f;

    /// <summary>Blows throw somebody so far at once.</summary>
    private const float Felt = 0.04f;

    private const int Told = 7;

    private static readonly Bone[] Limbs = [Bone.Head, Bone.HandL, Bone.HandR, Bone.FootL, Bone.FootR];

    private readonly Dictionary<ModelRenderer, Seen> bodies = [];
    private readonly Dictionary<string, (float Much, int Times, float First)> faults = [];
    private readonly List<ModelRenderer> near = [];
    private float start, lookedAt, cutAt;
    private Vector3 eye;

    /// <summary>A picture has passed.</summary>
    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        start = start == 0 ? Time.Seconds : start;
        var passed = Time.Seconds - lookedAt;
        lookedAt = Time.Seconds;
        if (passed <= 0)
            return; // all stand still
        if (Camera.Main is not { } camera)
            return;
        var isCut = passed > 0.1f || Vector3.Distance(camera.Object.Position, eye) > Cut;
        eye = camera.Object.Position;
        if (isCut)
        {
            bodies.Clear();
            cutAt = Time.Seconds;
        }

        const float far = 14;
        ModelRenderer.FindNear(hero.Object.Position, far, near);
        foreach (var gone in bodies.Where(one => one.Key == null || !near.Contains(one.Key)).ToArray())
        {
            if (gone.Value.IsSeen)
                Note("gone", gone.Value.Name, 1);
            bodies.Remove(gone.Key);
        }

        foreach (var body in near)
        {
            if (Name(body, scene, hero) is not { } name)
                continue;
            var unit = body.GetComponent<Animator>().Alive() is { } anim ? $"{anim.Current().State?.Name} {anim.Current().NormalizedTime:0.00} {anim.Next().State?.Name} high {body.High:0.00}" : "";
            var isNew = !bodies.TryGetValue(body, out var seen);
            if (isNew)
                bodies[body] = seen = new Seen();
            _ = body.Eyes; // draws it
            var place = body.DrawnAt(Bone.Chest);
            var at = View(camera, place.Translation);
            var isSeen = at is { X: > 0.03f and < 0.97f, Y: > 0.1f and < 0.97f } && body.Tint.A * body.Presence > Small && place.GetDeterminant() > Small * Small * Small * MathF.Pow(body.Object.WorldScale.Y, 3);
            if (isNew ? isSeen && Time.Seconds > cutAt : isSeen && !seen!.IsSeen && seen.WasInPicture)
                Note("there", name, 1);
            else if (!isSeen && seen!.IsSeen && at is { X: > 0.06f and < 0.94f, Y: > 0.14f and < 0.94f })
                Note("gone", name, 1);
            var aspect = new Vector2((float)Input.ScreenWidth / Input.ScreenHeight, 1);
            if (!isNew && isSeen && seen!.IsSeen)
            {
                var moved = ((at - View(camera, seen.Chest.Translation)) * aspect).Length();
                var turned = Math.Max(Angle(place, seen.Chest, Vector3.UnitZ), Angle(place, seen.Chest, Vector3.UnitY));
                var bent = 0f;
                for (var n = 0; n < Limbs.Length; n++)
                {
                    var limb = body.DrawnAt(Limbs[n]).Translation - place.Translation;
                    bent = Math.Max(bent, ((View(camera, place.Translation + limb) - View(camera, place.Translation + seen.At[n])) * aspect).Length());
                }

                var isBlow = Vector3.Distance(body.Thrown, seen.Thrown) > Felt; // a blow is felt in one picture
                if (seen.Moves.Add(isBlow ? 0 : moved, Step))
                    Note($"elsewhere ({seen.Why.Place})", seen.Name, 1);
                else if (seen.Turns.Add(isBlow ? 0 : turned, Turn))
                    Note($"turned ({seen.Why.Way})", seen.Name, 1);
                else if (seen.Bends.Add(isBlow || IsStriking(body) ? 0 : bent, Step * 1.4f))
                    Note($"pose ({seen.Why.Way})", seen.Name, 1);
                var (own, aside, turn) = (Vector3.Distance(body.Object.Position, seen.Position), Vector3.Distance(body.Aside, seen.Aside), Maths.Bearing(body.Object.Forward) - seen.Bearing);
                seen.Why = ((own > aside ? "place" : "aside") + $" {own:0.00} {aside:0.00} {Vector3.Distance(place.Translation, seen.Chest.Translation):0.00} {unit}", $"{MathF.IEEERemainder(turn, 360):0} {body.Turned - seen.Turned:0} {turned:0} {unit}");
                var hangs = body.Hovers > High && (moved + bent) / passed < Slow;
                seen.Hung = hangs ? seen.Hung + passed : 0;
                if (seen.Hung > Hangs)
                    Note("hangs", name, seen.Hung - passed > Hangs ? passed : seen.Hung);
            }

            (seen!.Position, seen.Aside, seen.Thrown, seen.Bearing, seen.Turned) = (body.Object.Position, body.Aside, body.Thrown, Maths.Bearing(body.Object.Forward), body.Turned);
            (seen.Chest, seen.IsSeen, seen.Name, seen.WasInPicture) = (place, isSeen, name, at is { X: > 0.06f and < 0.94f, Y: > 0.14f and < 0.94f });
            for (var n = 0; n < Limbs.Length; n++)
                seen.At[n] = body.DrawnAt(Limbs[n]).Translation - place.Translation;
        }
    }

    private void Note(string fault, string who, float much)
    {
        Console.WriteLine($"LEAP {Time.RealSeconds * 100:000000} {fault} | {who}");
        var key = $"{fault} {who}";
        var old = faults.GetValueOrDefault(key, (0, 0, Time.RealSeconds));
        faults[key] = (old.Item1 + much, old.Item2 + 1, old.Item3);
    }

    private static Vector2 View(Camera camera, Vector3 place) => camera.ToViewport(place) is var at ? new Vector2(at.X, at.Y) : default;

    private static float Angle(Matrix4x4 one, Matrix4x4 other, Vector3 way) =>
        MathF.Acos(Math.Clamp(Vector3.Dot(Vector3.Normalize(Vector3.TransformNormal(way, one)), Vector3.Normalize(Vector3.TransformNormal(way, other))), -1, 1)) / Maths.Radians;

    /// <summary>A blow may be as fast as it likes.</summary>
    private static bool IsStriking(ModelRenderer body) => body.GetComponent<CharacterState>().Alive() is { mCurSkillStatus: >= SkillStatus.attack1 and <= SkillStatus.skill4 };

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
        var minutes = Math.Max(Time.Seconds - start, 1) / 60;
        var leaps = faults.Where(static one => !one.Key.StartsWith("hangs", StringComparison.Ordinal)).Sum(static one => one.Value.Much);
        var hangs = faults.Where(static one => one.Key.StartsWith("hangs", StringComparison.Ordinal)).Sum(static one => one.Value.Much);
        return $"from one picture to the next {leaps / minutes:0} times a minute, hanging in the air {hangs:0.0} s ({string.Join(", ", faults.OrderByDescending(static one => one.Value.Much).Take(Told).Select(static one => $"{one.Key} {one.Value.Much:0.#} from {one.Value.First * 100:000000}"))})";
    }

    /// <summary>How somebody was last seen.</summary>
    private sealed class Seen
    {
        public Matrix4x4 Chest;
        public bool IsSeen, WasInPicture;
        public string Name = "";
        public float Hung, Bearing, Turned;
        public Vector3 Position, Aside, Thrown;
        public (string Place, string Way) Why = ("", "");

        public Vector3[] At { get; } = new Vector3[Limbs.Length];

        public Spike Moves { get; } = new();

        public Spike Turns { get; } = new();

        public Spike Bends { get; } = new();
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
