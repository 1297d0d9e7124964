namespace Harbour.Game;

/// <summary>
/// What a piece of gear from a tray does in the player's hands (<see cref="GearDeeds"/>). Each has a line ("GearTailwind"), a
/// picture and a sound of its name.
/// </summary>
public enum GearDeed
{
    None, Tailwind, Hobnails, Feather, Lifebuoy, Alarm, Kettle, Drum, Baton, Kite, Hook,
    Soup, Band, Bee, Teacup, Umbrella, Boat, Thread, Hourglass, Horseshoe, Pearls,

    // What guests leave.
    Cake, Soap, Tide, Anchor, Still, Domino, Lamp, Link,
    Ring, Key, Cracker, Boxing, Cymbals, Frog, Horn, Ball, Cape, Hammer, Shell, Boomerang,
}
