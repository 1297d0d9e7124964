namespace Harbour.Game;

/// <summary>What only a hand does, never auto, as the rows of third stars number it (level_story.py).</summary>
internal enum Feats
{
    /// <summary>A great skill at a guest's tender spot; a skill that meets several.</summary>
    Spot = 1, Crowd,

    /// <summary>The guest is outwitted: whoever plays has found the answer to what he is about.</summary>
    Trick,
}
