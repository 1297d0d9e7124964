namespace Harbour.Game;

/// <summary>What heroes are good at, as a choice in lists.</summary>
public enum HeroType { All, MeatShield, Warrior, Assassin, Master, Shooter, Auxiliary }

/// <summary>
/// The classes of heroes, as tables and formations number them. The first one that a hero has is shown with them.
/// </summary>
public enum HeroDescribe { All, Tank, Warrior, Assassin, Mage, Striker, Auxiliary }
