using System.Numerics;

namespace Harbour.Engine;

/// <summary>Whose doing an effect is, as whoever watches sees it.</summary>
public enum EffectSide
{
    /// <summary>A foe's, or nobody's: as it is described.</summary>
    Any,

    /// <summary>The player's own.</summary>
    Own,

    /// <summary>Of those who fight beside the player.</summary>
    Friend,
}

/// <summary>Tells an effect where everybody is, at any second of its clock up to now.</summary>
public interface IEffectStage
{
    /// <summary>A place in the world.</summary>
    Vector3 At(EffectAnchor anchor, float time);

    /// <summary>Both ends of the weapon.</summary>
    (Vector3 Low, Vector3 High) BladeAt(float time);

    /// <summary>The level way from who casts to who is struck.</summary>
    Vector3 Ahead { get; }

    /// <summary>Height of the ground: nothing falls below it.</summary>
    float Floor { get; }

    /// <summary>The game moves what flies, and ends it; else it arrives after the time that the effect gives.</summary>
    bool IsCarried { get; }

    /// <summary>A page: all around one middle, seen straight on. One unit is half the height of what it decorates.</summary>
    bool IsFlat { get; }

    /// <summary>Multiplies all lengths; at 1 a hero is 0.8 high.</summary>
    float Size { get; }

    /// <summary>
    /// How far before whoever is struck a burst on them is drawn: below 0 it is behind them, and they stand out from it.
    /// </summary>
    float Before => 0.55f;

    /// <summary>Multiplies what lies on the ground, across and along. Its lines stay as thin as they are.</summary>
    Vector2 Spread => Vector2.One;

    /// <summary>
    /// Whose doing it is: what friends paint on the ground never looks like a threat, and is seen less than they are.
    /// </summary>
    EffectSide Side => EffectSide.Any;

    /// <summary>How clearly all of it is seen.</summary>
    float Strength => 1;

    /// <summary>The share of what counts the time that is left.</summary>
    float Left => 1;

    /// <summary>Takes the place of the effect's own colours; its alpha fades all of it.</summary>
    Colour? Tint => null;
}
