using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How one sees a guest's end. A blow is seen from the side or comes down from above, in turns from level to level. Whom the player has outwitted to his end isn't struck once more: one sees what has become of him,
/// with what it took, and he says so.
/// </summary>
internal sealed record FallShot
{
    /// <summary>From the side, straight at him.</summary>
    public static readonly FallShot Thrust = new();

    /// <summary>From above, down on his head.</summary>
    private static readonly FallShot Chop = new() { IsChop = true };

    private static readonly FallShot[] Blows = [Thrust, Chop];

    private static readonly Gesture Leans = new("lean", 0.2f, 1), Laughs = new("laugh", 0.1f, 1.14f, 0.16f), Waves = new("wave", 0.1f, 0.86f, 0.22f);

    /// <summary>Whom the player has outwitted, by level.</summary>
    private static readonly Dictionary<int, FallShot> Jokes = new()
    {
        // 1-1: all that he has served lies in his own tea
        [101] = new()
        {
            Joke = (Laughs, new("spent", 0.2f, 2.28f, 0.72f)),
            Things = [new("sugar_lump", 0.9f, new(-0.16f, 0.1f, -0.2f), Bone.Hips), new("sugar_lump", 0.9f, new(0.2f, 0.13f, -0.15f), Bone.Hips), new("sugar_lump", 1.3f, new(0, 0.28f, -0.2f), Bone.Hips)],
            Says = "LumpsFour",
        },
        // 1-2: he has his sunshine
        [103] = new() { Joke = (Waves, new("basks", 0.4f, 2.9f, 0.5f)), Things = [new("sun_patch", 1.5f, new(0, 0.08f, 0))], Says = "SunFallen" },
        // 1-3: his cake flies up, and he catches it
        [105] = new() { Catches = new("enters", 0.95f, 2.4f), Says = "CarriedFallen" },
        // 1-6: he sleeps, and somebody looks whether he really does
        [111] = new() { Joke = (Leans, new("sleeps", 2, 3, 1.1f)), Things = [new("mop_bucket", 1.3f, new(0.55f, 0, 0.2f))], Says = "HourFallen" },
        // 1-9: nobody has beaten him, and both wave
        [117] = new() { Joke = (Waves, new("farewell", 0.2f, 1.65f, 0.45f)) },
        // 2-1: out he is, and everybody has held on to him
        [201] = new() { Joke = (Laughs, new("spent", 0.2f, 2.28f, 0.72f)), Says = "AnchorFallen" },
        // 2-2: he has met all his pins, and has lost count
        [203] = new()
        {
            Joke = (Laughs, new("spent", 0.2f, 2.28f, 0.72f)),
            Things = [new(Bowls.Pin, 0.65f, new(0.1f, 0.06f, 0), Bone.Head)],
            Says = "BowlsFallen",
        },
        // 2-4: she is in her pool
        [207] = new() { Joke = (Waves, new("laugh", 0.1f, 1, 0.16f)), Things = [new("paddling_pool", 1.6f), new("pool_water", 1.6f)], Holds = 1.2f, Says = "PoolFallen" },
        // 2-5: it came from behind, round the world
        [209] = new() { Joke = (Laughs, new("spent", 0.2f, 0.72f)), Says = "ParadeBehind" },
        // 2-6: that is all that is left of him
        [211] = new() { Joke = (Leans, new("spent", 0.2f, 2.28f, 0.72f)), EndsByShot = true, Says = "SizeFallen" },
        // 2-8: all that he has held is out
        [215] = new() { Joke = (Leans, new("spent", 0.2f, 2.28f, 0.72f)), Says = "SneezeFallen" },
        // 2-9: he flies, and doesn't let go
        [217] = new() { IsHeld = true, Says = "LinkFallen" },
        // 3-3: somebody had a minute for him
        [305] = new() { Joke = (Waves, new("laugh", 0.1f, 1, 0.16f)), Company = "gw_031", Says = "MinuteFallen" },
    };

    /// <summary>2-10: his fuse is lit, and what he is loaded with are friends. He salutes them.</summary>
    private static readonly FallShot Fired = new() { IsSalute = true, Joke = (Leans, new("enters", 0.34f, 2.4f)), Says = "BoomFired" };

    /// <summary>The first night: he is a doormat now, and says what one says to who comes in.</summary>
    private static readonly FallShot Doormat = new() { IsFlat = true, Joke = (Laughs, new("idle", 0, 3, 0)), Says = "DoorIsWiped" };

    public bool IsChop { get; init; }

    /// <summary>He lies there, and one looks down at him.</summary>
    public bool IsFlat { get; private init; }

    /// <summary>A chain runs from his hand to the hero's, wherever he flies.</summary>
    public bool IsHeld { get; private init; }

    /// <summary>Whoever looks out of him flies out (<see cref="Salute"/>).</summary>
    public bool IsSalute { get; private init; }

    /// <summary>He has his back to whoever strikes.</summary>
    public bool IsFromBehind { get; init; }

    /// <summary>His cake flies off, and comes down on him again: so he holds it up then.</summary>
    public Gesture? Catches { get; private init; }

    /// <summary>What both do in place of a blow.</summary>
    public (Gesture Hero, Gesture Guest)? Joke { get; init; }

    /// <summary>It was a blow that has ended it: who shoots is seen to do so, in place of the joke.</summary>
    public bool EndsByShot { get; private init; }

    /// <summary>What it took lies there with him.</summary>
    public Prop[] Things { get; private init; } = [];

    /// <summary>Those of this model who stand behind him stay in the picture.</summary>
    public string? Company { get; private init; }

    /// <summary>So many times larger it stays for the talk and the victory: there is room for everybody in it.</summary>
    public float Holds { get; private init; }

    /// <summary>The key of his last words: nothing that he has said before. Without them he ends what he was saying.</summary>
    private string? Says { get; init; }

    public string? Words => Says is { } key ? TI18N.GetLang(key) : null;

    public static FallShot Of(CharacterState guest)
    {
        var level = GameLibrary.dungeonId;
        if (Global.isFightGuide && guest.GetComponent<Boss_AI>() is { TimesOutwitted: > 0 })
            return Doormat;
        if (!StoryRules.IsStory)
            return Thrust;
        if (Salute.IsDue(guest))
            return Fired;
        return guest.GetComponent<Boss_AI>() is { TimesOutwitted: > 0 } && Jokes.TryGetValue(level, out var joke) ? joke : Blows[level / 2 % Blows.Length];
    }

    /// <summary>A clip from its moment on until it rests, or begins again from a time.</summary>
    internal sealed record Gesture(string Clip, float Lands, float Rests, float? Again = null)
    {
        public float At(float since)
        {
            var time = Math.Max(0, Lands + since);
            return time <= Rests ? time : Again is { } again ? again + (time - Rests) % (Rests - again) : Rests;
        }
    }

    /// <summary>A thing where he stands, or on one of his bones; so high for its size.</summary>
    internal sealed record Prop(string Model, float Size, Vector3 At = default, Bone? On = null);
}
