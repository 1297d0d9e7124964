namespace Harbour.Game;

/// <summary>Something that there is to do, for as long as it can be done.</summary>
public interface IDeed
{
    /// <summary>In a few words; nothing while one should only look.</summary>
    string? Asks { get; }

    /// <summary>Whoever does it now gets what it promises. It is said for exactly as long as that is so: whatever has to load, to come or to be in reach first belongs here.</summary>
    bool Works => true;

    /// <summary>Without it nothing else is worth much: only red ground goes before it.</summary>
    bool ComesFirst => false;

    /// <summary>All stays as it is until it is done, and nothing is lost by trying: whoever plays may find out (<see cref="FindsOut"/>).</summary>
    bool IsPatient => false;

    /// <summary>A pink arrow stands over whom to strike, for a short while: only who doesn't take it at its word is told.</summary>
    bool IsSigned => false;

    /// <summary>They were at it then, where one doesn't see that in <see cref="Progress"/>.</summary>
    float DoneAt => float.MinValue;

    /// <summary>How far the player is with it, and how often it takes that: 1 for what goes on and on, 0 where one sees it anyway. It only ever fills: what is left of a short chance is seen over whom it is about.</summary>
    (float Done, int All) Progress => default;

    /// <summary>It says itself what to do about red ground, or is done there.</summary>
    bool IsAboutRed => false;

    /// <summary>The key of what calls them off it, where they aren't on their own feet.</summary>
    string? OffRed => null;

    /// <summary>It asks to leave red ground: it stands there for exactly as long as the hero does, and whoever leaves it unhurt has done it.</summary>
    bool NeedsRed => false;

    /// <summary>What counts at this very moment, in a word or two: it is called out at the hero (<see cref="MomentCall"/>).</summary>
    string? CallsOut => null;

    /// <summary>Nobody ends it: it has passed by itself.</summary>
    bool HasPassed => false;

    /// <summary>The player has done all of it.</summary>
    bool IsDone => Progress is { All: > 0 } whole && whole.Done >= whole.All;
}
