using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How one sees a guest's end. A blow is seen in three ways, one after the other from level to level; whoever was outwitted and has a joke of his own ends with that, and nobody strikes him.
/// </summary>
internal sealed record FallShot
{
    /// <summary>From the side, straight at him.</summary>
    public static readonly FallShot Thrust = new();

    /// <summary>From above, down on his head.</summary>
    private static readonly FallShot Chop = new() { IsChop = true, Height = 2 };

    /// <summary>The hero is past him already, and proud of it; behind them he notices.</summary>
    private static readonly FallShot Past = new() { Hero = new("photo", 1, 2), HeroAside = 10, Beside = 0.85f, Nearer = 1.4f, Height = 5, IsRight = true };

    private static readonly FallShot[] Blows = [Past, Thrust, Chop];

    /// <summary>By level.</summary>
    private static readonly Dictionary<int, FallShot> Jokes = new()
    {
        // 1-2: the umbrella basks, and at last somebody sits in its shade for the sun
        [103] = new() { Hero = new("photo", 3, 5, 4), Guest = new("basks", 0, 2), IsRight = true, HeroAside = 15, Nearer = 0.9f, Beside = 0.6f },
        // 1-3: he has tasted it
        [105] = new() { Hero = new("laugh", 0.16f, 1, 0.3f), Guest = new("outwitted", 0, 2), IsRight = true, HeroAside = 35 },
        // 1-5: applause for the one whose hat it is
        [109] = new() { Hero = new("claps", 0.2f, 1.49f, 0.2f), Guest = new("wave", 0, 0.86f, 0.22f), IsRight = true, HeroAside = 25 },
        // 1-6: he sleeps, and somebody looks whether he really does
        [111] = new() { Hero = new("lean", 0.2f, 1), Guest = new("sleeps", 0.2f, 2, 0.2f), IsRight = true, HeroAside = 50 },
        // 1-7: anybody in?
        [113] = new() { Hero = new("pat", 0.26f, 0.94f, 0.26f), Guest = new("laugh", 0, 1, 0.16f), IsRight = true, HeroAside = 50 },
        // 1-8: there is a slice for whoever comes last
        [115] = new() { Hero = new("claps", 0.2f, 1.49f, 0.2f), Guest = new("enters", 0, 1.5f), IsRight = true, HeroAside = 35 },
        // 1-9: same time tomorrow
        [117] = new() { Hero = new("wave", 0.22f, 0.86f, 0.22f), Guest = new("wave", 0, 1, 0.2f), IsRight = true, HeroAside = 15, Nearer = 0.9f },
        // 1-10: not one is broken, and he has to sit down
        [119] = new() { Hero = new("claps", 0.2f, 1.49f, 0.2f), Guest = new("outwitted", 0.1f, 2), IsRight = true, HeroAside = 25 },
        // 2-1: letting go is fun
        [201] = new() { Hero = new("hurray", 0.4f, 0.95f), Guest = new("victory", 0, 1), IsRight = true, HeroAside = 15, Nearer = 0.6f },
        // 2-3: boo
        [205] = new() { Hero = new("shout", 0.34f, 1.05f), Guest = new("frightened", 0, 2), IsRight = true, HeroAside = 55 },
        // 2-4: she is in the water
        [207] = new() { Hero = new("photo", 2, 2), Guest = new("victory", 0, 2), IsRight = true, HeroAside = 5, Nearer = 1.2f, Beside = 0.85f },
        // 2-5: whoever never looks back is tapped on the shoulder
        [209] = new() { Hero = new("pat", 0.26f, 0.94f, 0.26f), Guest = new("startle", 0, 0.4f), IsRight = true, Nearer = 0.1f, HeroAside = 45, GuestAside = -10 },
        // 2-6: at last somebody whom he can hug
        [211] = new() { Hero = new("laugh", 0.16f, 1, 0.3f), Guest = new("enters", 1.05f, 2.4f), IsRight = true, HeroAside = 25, Nearer = -0.1f, Beside = 0.5f, Height = 12 },
        // 2-7: it is warm beside him, too
        [213] = new() { Hero = new("photo", 5, 5), Guest = new("laugh", 0, 1, 0.16f), IsRight = true, HeroAside = 20, Nearer = 1.2f, Beside = 0.55f },
        // 2-8: he had to sneeze
        [215] = new() { Hero = new("flops", 0.56f, 1.85f), Guest = new("kicks", 0, 2), IsRight = true, HeroAside = 40 },
        // 2-9: where all hold hands one dances
        [217] = new() { Hero = new("jig", 0.16f, 1.6f, 0.16f), Guest = new("jig", 0, 1.6f, 0.16f), IsRight = true, HeroAside = 10, GuestAside = 10, Nearer = 0.8f },
    };

    /// <summary>What the hero does; without it they strike at him.</summary>
    public Gesture? Hero { get; init; }

    /// <summary>What he does; without it he is struck, and sits down.</summary>
    public Gesture? Guest { get; init; }

    /// <summary>Degrees beside the player at which they look, towards each other; below 0 it is away from each other.</summary>
    public float HeroAside { get; init; } = 66;

    public float GuestAside { get; init; } = 20;

    /// <summary>How far beside him the hero stands, as a share of the room that both take.</summary>
    public float Beside { get; init; } = 1;

    /// <summary>So much nearer to the player the hero stands.</summary>
    public float Nearer { get; init; } = 0.35f;

    public bool IsRight { get; init; }

    public bool IsChop { get; init; }

    /// <summary>From so many degrees above them one looks at it.</summary>
    public float Height { get; init; } = 6;

    public static FallShot Of(CharacterState guest)
    {
        var level = GameLibrary.dungeonId;
        if (!StoryRules.IsStory)
            return Thrust;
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
}
