namespace Harbour.Engine;

/// <summary>What somebody feels, as their face shows it whatever their body does meanwhile.</summary>
/// <param name="Shut">How far eyes are shut; below 0 they are wide.</param>
/// <param name="Hang">By how many degrees their outer corners hang.</param>
/// <param name="Open">How far the mouth is open.</param>
/// <param name="Smile">1 smiles, 0 is a line, -1 is turned round.</param>
/// <param name="Crooked">By how many degrees that lies aslant, and one brow higher than the other.</param>
/// <param name="Lifts">How far brows go up, as a share of their distance from the eyes.</param>
/// <param name="BrowsHang">By how many degrees their outer ends hang; below 0 they scowl.</param>
/// <param name="Share">How much of all that one sees.</param>
public readonly record struct Mien(float Shut, float Hang, float Open, float Smile, float Crooked, float Lifts, float BrowsHang, float Share = 1)
{
    /// <summary>By which share one eye is larger, and the other smaller: nobody is at home.</summary>
    public float Uneven { get; init; }

    private static readonly Dictionary<string, Mien> Known = new()
    {
        ["calm"] = new(0, 0, 0, 0.7f, 0, 0.05f, 0),
        ["glad"] = new(-0.05f, -4, 0.3f, 1.25f, 0, 0.35f, 4),
        ["warm"] = new(0.3f, 5, 0, 1.1f, 0, 0.2f, 10),
        ["sad"] = new(0.2f, 15, 0, -1, 0, 0.25f, 24),
        ["shy"] = new(0.25f, 7, 0, 0.5f, 7, 0.3f, 17),
        ["cross"] = new(0.2f, -13, 0.1f, -1, 0, -0.25f, -24),
        ["afraid"] = new(-0.25f, 9, 0.5f, -0.7f, 0, 0.6f, 22),
        ["amazed"] = new(-0.35f, 0, 0.9f, 0.8f, 0, 0.55f, 4),
        ["sly"] = new(0.38f, -7, 0, 1.1f, 13, 0.15f, -8),
        ["curious"] = new(-0.12f, 0, 0.1f, 0.5f, 5, 0.4f, 3),
        // in fights
        ["determined"] = new(0.18f, -12, 0, 0.3f, 0, -0.25f, -20),
        ["fierce"] = new(-0.12f, -15, 1, 0.9f, 0, -0.2f, -26),
        ["gritted"] = new(0.4f, -15, 0.25f, -0.6f, 0, -0.35f, -26),
        ["strained"] = new(0.55f, -10, 0, -0.5f, 0, -0.3f, -18),
        ["beaming"] = new(0.05f, 0, 0.9f, 1.4f, 0, 0.5f, 6),
        ["relieved"] = new(0.5f, 8, 0, 0.8f, 0, 0.5f, 40),
        ["dazed"] = new(-0.1f, 12, 0.3f, -0.8f, 14, 0.6f, 38) { Uneven = 1.1f },
        ["flattened"] = new(-0.4f, 0, 0.8f, -0.6f, 8, 0.9f, 34) { Uneven = 0.8f },
    };

    /// <summary>By its name; whoever feels nothing that has one is calm.</summary>
    public static Mien Named(string name) => Known.GetValueOrDefault(name, Known["calm"]);

    /// <summary>Goes a share of the way to another one.</summary>
    public Mien Towards(Mien to, float share)
    {
        if (Share == 0)
            return to with { Share = to.Share * share }; // it comes over a face that showed nothing
        if (to.Share == 0)
            return this with { Share = Share * (1 - share) };
        return new(Maths.Lerp(Shut, to.Shut, share), Maths.Lerp(Hang, to.Hang, share), Maths.Lerp(Open, to.Open, share), Maths.Lerp(Smile, to.Smile, share),
            Maths.Lerp(Crooked, to.Crooked, share), Maths.Lerp(Lifts, to.Lifts, share), Maths.Lerp(BrowsHang, to.BrowsHang, share), Maths.Lerp(Share, to.Share, share)) { Uneven = Maths.Lerp(Uneven, to.Uneven, share) };
    }
}
