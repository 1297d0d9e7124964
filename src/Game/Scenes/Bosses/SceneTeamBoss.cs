/*
 * Passes each call to NotYet.Built under the called method's own name, without touching the shared
 * instance or any other state.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Runs a team's fight against its boss.</summary>
public abstract partial class SceneTeamBoss : Component
{
    public static SceneTeamBoss? instance;

    public void Refresh() => NotYet.Built("SceneTeamBoss.Refresh");

    public void BossEndNotify() => NotYet.Built("SceneTeamBoss.BossEndNotify");

    public void SomeOneExit() => NotYet.Built("SceneTeamBoss.SomeOneExit");
}
