namespace Harbour.Game;

/// <summary>What has come of a blow of the player's own hero: one sees, hears and feels which of the three it was, whoever strikes, with whatever, and in whichever fight.</summary>
public enum BlowGrade
{
    /// <summary>He shrugs it off: something else is to be done first.</summary>
    Wasted,
    Good,

    /// <summary>It was the moment for it: they lie open, or have to dance.</summary>
    Great,
}
