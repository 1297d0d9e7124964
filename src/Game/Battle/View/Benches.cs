using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who looks on from the benches around a guest's ground. They feel what happens: they lean forward, nudge each other, jump up with joy, can't look, and are moved by what is said. No two who sit
/// beside each other do the same. One only sees them.
/// </summary>
internal sealed class Benches : Component
{
    /// <summary>People of the town with little to say in a fight: nobody is seen twice, and none of <see cref="Bystanders"/>.</summary>
    private static readonly string[] Folk =
    [
        "person-117", "person-111", "person-132", "person-110", "person-109", "person-107", "person-106", "person-122", "person-141", "person-124", "person-126", "person-115",
    ];

    /// <summary>How one sits, by the seconds of the clip for photographs: at ease, an arm up, laughing, leaning forward, a hand at the mouth, at the neighbour's ear, with a hanging head.</summary>
    private const float AtEase = 3, ArmUp = 4, Laughing = 5, Forward = 6, Moved = 7, Whispers = 8, Hangs = 9;

    private static readonly Dictionary<string, float[]> Ways = new()
    {
        [""] = [Forward, AtEase, Whispers], ["glad"] = [Laughing, ArmUp, AtEase], ["sad"] = [Moved, Hangs, Forward],
    };

    /// <summary>What they feel as somebody says something; nothing else moves a bench.</summary>
    private static readonly Dictionary<string, string> Shared = new() { ["glad"] = "glad", ["warm"] = "glad", ["amazed"] = "glad", ["sad"] = "sad", ["shy"] = "sad", ["afraid"] = "sad" };

    private static readonly string[] Joys = ["hurray", "claps", "wave"];

    /// <summary>So many find room on a bench; so high are their eyes if they stand, so much of them is below the seat, and so far ahead of its middle they sit.</summary>
    private const int Seats = 3;
    private const float Eyes = 0.58f, Below = 0.15f, Ahead = 0.09f;

    /// <summary>Whoever is further away than this isn't in any picture.</summary>
    private const float Seen = 13, Large = 1;

    /// <summary>They sit far enough away to keep nearly all of their colours.</summary>
    private const float Cool = 0.12f;

    /// <summary>So long somebody takes to sit another way, and stays so, about; one after the other.</summary>
    private const float Shifts = 0.5f, Soonest = 2.2f, Latest = 5, OneByOne = 0.17f;

    /// <summary>So far and so quickly they sway in it.</summary>
    private const float Sways = 0.14f, Pace = 1.7f;

    /// <summary>How soon a face changes.</summary>
    private const float Changes = 5;

    private sealed class Sitter(ModelRenderer body, int seat)
    {
        public ModelRenderer Body => body;

        public int Seat => seat;

        public PoseClip? Sits { get; set; }

        public float Since { get; set; }

        public float Until { get; set; }
    }

    private readonly List<Sitter> all = [];
    private SceneObject? rows;
    private Vector3 middle;
    private string mood = "";
    private int turns;

    /// <summary>Something has come off, or gone wrong.</summary>
    public static void Answer(bool isRight)
    {
        if (SceneBaseManager.instance.Alive()?.GetComponent<Benches>().Alive() is { rows.Active: true } benches)
            benches.Answer(isRight ? Joys : ["winces"]);
    }

    /// <summary>Somebody is greeted: all of them wave.</summary>
    public static void Greet() => SceneBaseManager.instance.Alive()?.GetComponent<Benches>().Alive()?.Answer(["wave"]);

    /// <summary>A bench stands between two lamps of its place that don't shine.</summary>
    public static bool IsIn(Place place) => place.Lamps.Any(IsSeat);

    /// <summary>Somebody who looks on from there.</summary>
    public static bool IsOnOne(SceneObject who) => who.Parent is { } rows && rows == SceneBaseManager.instance.Alive()?.GetComponent<Benches>().Alive()?.rows;

    private static bool IsSeat(Lamp lamp) => lamp.Colour == default;

    protected override void OnStarted() => Settle();

    protected override void OnFrame()
    {
        if (rows == null || CharacterManager.playerCS.Alive() is not { } hero)
            return;
        rows.Active = BattleUtil.ReachPos(middle, hero.Object.Position, Seen);
        if (!rows.Active)
            return;
        var feels = Company.IsTalking ? Shared.GetValueOrDefault(Company.Feels, "") : SceneBaseManager.instance.Alive() is { isDungeonsEnd: true } ? "glad" : "";
        if (feels != mood)
        {
            mood = feels;
            foreach (var one in all)
                one.Until = Time.RealSeconds + one.Seat * OneByOne % 1;
        }

        var matter = (Company.Speaking.Alive() ?? SceneBaseManager.instance.Alive()?.bossCs.Alive()?.GetComponent<ModelRenderer>() ?? hero.GetComponent<ModelRenderer>())?.Face;
        var mien = Mien.Named(mood.Length > 0 ? mood : "curious");
        foreach (var one in all)
        {
            one.Body.Object.Active = Camera.Shows(one.Body.Object.Position, Large); // each body costs its bones, seen or not
            if (!one.Body.Object.Active)
                continue;
            if (one.Sits is null || Time.RealSeconds > one.Until)
                Shift(one);
            var age = Time.RealSeconds - one.Since;
            one.Body.Staged = (one.Sits!, age < Shifts ? age : Shifts + (1 - MathF.Cos((age - Shifts) * Pace)) / 2);
            (one.Body.Gaze, one.Body.Tone) = (matter, ThirdCamera.BystandersTone.WithAlpha(Cool));
            one.Body.Mien = one.Body.Mien.Towards(mien, 1 - MathF.Exp(-Changes * Time.RealDelta));
        }
    }

    /// <summary>They sit another way, and never as their neighbour does.</summary>
    private void Shift(Sitter one)
    {
        var photo = one.Body.Model!.Clip("photo")!;
        var ways = Ways[mood];
        var goal = At(ways[(one.Seat + turns) % ways.Length]);
        var sways = new Pose();
        sways.CopyFrom(goal);
        sways.Approach(At(ways[(one.Seat + turns + 1) % ways.Length]), Sways);
        var from = new Pose();
        if (one.Sits is { } sits)
            sits.Sample(one.Body.Staged?.Time ?? Shifts, from);
        else
            from.CopyFrom(goal);
        one.Sits = new PoseClip("sits", loops: false, new PoseKey(from, 0), new PoseKey(goal, Shifts), new PoseKey(sways, Shifts + 1));
        (one.Since, one.Until) = (Time.RealSeconds, Time.RealSeconds + Looks.Range(Soonest, Latest));

        Pose At(float second)
        {
            var pose = new Pose();
            photo.Sample(second, pose);
            return pose;
        }
    }

    private void Answer(string[] ways)
    {
        foreach (var one in all)
        {
            var how = ways[(one.Seat + turns) % ways.Length];
            one.Until = 0; // all sit another way then: who went on sitting would soon do as their neighbour
            if (one.Body.Object.Active)
                CallLater(() => one.Body.Alive()?.Act(how, isQuick: true), one.Seat * OneByOne % 1);
        }

        turns++;
    }

    private void Settle()
    {
        if (World.FindComponent<PlaceRenderer>().Alive()?.Place.Alive() is not { } place)
            return;
        Vector3[] ends = [.. place.Lamps.Where(IsSeat).Select(static lamp => lamp.Position)];
        if (ends.Length < 2)
            return;
        rows = new SceneObject("Benches", Object);
        var layer = Layers.Find("Ground"); // they belong to the place, and are seen with it as a guest comes in
        middle = place.Spots.Last(static spot => spot.Name == "fight").Position;
        for (var i = 0; i < ends.Length / 2 * Seats; i++)
        {
            var (from, to) = (ends[i / Seats * 2], ends[i / Seats * 2 + 1]);
            if (Resources.Load<Model>("models/" + Folk[i % Folk.Length]) is not { } looks || looks.Clip("photo") is null)
                continue;
            var body = new SceneObject("Looks on", rows) { Position = Vector3.Lerp(from, to, i % Seats / (Seats - 1f)) - Vector3.UnitY * Below }.AddComponent<ModelRenderer>();
            (body.Model, body.Object.LocalScale, body.CastsShadow, body.HasHandsFree) = (looks, new Vector3(Eyes / looks.EyeHeight), false, true);
            body.Object.Layer = layer;
            body.Object.FaceTo(middle with { Y = body.Object.Position.Y });
            body.Object.Position += body.Object.Forward * Ahead;
            all.Add(new Sitter(body, i));
        }
    }
}
