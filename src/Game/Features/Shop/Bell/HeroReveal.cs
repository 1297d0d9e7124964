namespace Harbour.Game;

/// <summary>What is revealed.</summary>
public enum HeroOrSoul { None, Hero, Soul, Skin }

/// <summary>Who lets it be revealed.</summary>
public enum ShowHeroEffectType { None, Lottry, Othter }
