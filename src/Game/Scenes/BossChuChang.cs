using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The entrance of a boss.</summary>
public abstract partial class BossChuChang : Component
{
    public void TriggerBoss() => NotYet.Built("BossChuChang.TriggerBoss");
}
