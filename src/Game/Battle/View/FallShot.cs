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
    private static readonly FallShot Chop = new() { IsChop = true };

    private static readonly FallShot[] Blows = [Thrust, Chop];

    /// <summary>Whom nobody would strike, by level.</summary>
    private static readonly Dictionary<int, FallShot> Jokes = new()
    {
        // 1-6: he sleeps, and somebody looks whether he really does
        [111] = new() { Joke = (new("lean", 0.2f, 1), new("sleeps", 0.2f, 2, 0.2f)) },
        // 1-9: nobody has beaten him, and both wave
        [117] = new() { Joke = (new("wave", 0.1f, 0.86f, 0.22f), new("farewell", 0.2f, 1.65f, 0.45f)) },
    };

    public bool IsChop { get; private init; }

    /// <summary>What both do in place of a blow.</summary>
    public (Gesture Hero, Gesture Guest)? Joke { get; private init; }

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
