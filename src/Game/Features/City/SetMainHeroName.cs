using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The names over the player's unit in town.</summary>
public sealed partial class SetMainHeroName : Component
{
    public static SetMainHeroName? Instance;

    /// <summary>Shows the guild's and the player's name anew.</summary>
    public void RefreshSocietyName() => NotYet.Built("SetMainHeroName.RefreshSocietyName");
}
