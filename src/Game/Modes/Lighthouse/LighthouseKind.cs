namespace Harbour.Game;

/// <summary>A floor of the lighthouse.</summary>
public sealed class LighthouseKind : TeamFightKind
{
    public override HeroData?[] LineUp => Global.throneTeam;
}
