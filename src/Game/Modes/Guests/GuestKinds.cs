using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A fight with one large guest.</summary>
public abstract class GuestKind : TeamKind
{
    public override void Complete(SceneUIManager screen) => screen.AddPanel("PlayerToBossDamage");
}

/// <summary>With one of the whole town's.</summary>
public sealed class TownGuestKind : GuestKind
{
    public override HeroData?[] LineUp => Global.worldBossFightTeam;

    public override string? GoalOf(SceneNode? level) => level is null ? null : level.star_describe.FirstOrDefault() ?? "";
}

/// <summary>With the guild's.</summary>
public sealed class GuildGuestKind : GuestKind
{
    public override HeroData?[] LineUp => Global.societyBossFightTeam;

    /// <summary>A visit hardly tires her: what comes next comes with the time.</summary>
    public override float Ahead(CharacterState guest) =>
        SceneBaseManager.instance.Alive() is SceneSocietyBoss { ShareOfTime: var left } ? Math.Min(guest.hpPercent, left)
        : guest.hpPercent;

    public override string? Sign => "gjboss";
}

/// <summary>With a team's.</summary>
public sealed class TeamGuestKind : GuestKind
{
    public override HeroData?[] LineUp => Global.teamBossFightTeam;

    public override string? Sign => "gjboss";

    public override void Leave(UITheBattle result) => result.GoTo(UIPanelID.TeamBgPanel);

    /// <summary>The same team waits.</summary>
    public override void Repeat(UITheBattle result) => Leave(result);
}
