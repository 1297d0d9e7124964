namespace Harbour.Game;

/// <summary>What heroes are good at, as a choice in lists.</summary>
public enum HeroType { All, MeatShield, Warrior, Assassin, Master, Shooter, Auxiliary }
