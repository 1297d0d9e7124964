namespace Harbour.Game;

/// <summary>What a star asks for, as the rows of levels number it. What stands beside that number says of what, and how much.</summary>
internal enum StarKind
{
    /// <summary>The level is won, or won in time; so many of one foe are seen off.</summary>
    Win, Time, Foes,

    /// <summary>None of the heroes has gone down; so many of one thing are picked up; so many towers stand.</summary>
    NobodyDown, Goods, Towers,

    /// <summary>Nobody was ever so poorly; so few blows have met whoever runs.</summary>
    Health, Hits,

    /// <summary>The player has done one of the <see cref="Feats"/>, or little has gone wrong.</summary>
    Feat = 10, Slips,

    /// <summary>So much gold is picked up; heroes went down so seldom.</summary>
    Gold, Falls,
}
