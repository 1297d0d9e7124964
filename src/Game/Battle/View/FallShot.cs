using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How one sees a guest's end. A blow is seen from the side or comes down from above, in turns from level to level; whom nobody would strike once he is outwitted ends with his own joke.
/// </summary>
internal sealed record FallShot
{
    /// <summary>From the side, straight at him.</summary>
    public static readonly FallShot Thrust = new();

    /// <summary>From above, down on his head.</summary>
    private static readonly FallShot Chop = new() { IsChop = true, Height = 2 };

    private static readonly FallShot[] Blows = [Thrust, Chop];

    /// <summary>Whom nobody would strike, by level.</summary>
    private static readonly Dictionary<int, FallShot> Jokes = new()
    {
        // 1-6: he sleeps, and somebody looks whether he really does
        [111] = new() { Hero = new("lean", 0.2f, 1), Guest = new("sleeps", 0.2f, 2, 0.2f), IsRight = true, HeroAside = 50 },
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
