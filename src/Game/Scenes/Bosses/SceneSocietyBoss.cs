using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Runs the fight against the guild's boss.</summary>
public abstract partial class SceneSocietyBoss : Component
{
    public static SceneSocietyBoss? instance;

    public void Refresh() => NotYet.Built("SceneSocietyBoss.Refresh");

    public void BossEndNotify() => NotYet.Built("SceneSocietyBoss.BossEndNotify");
}
