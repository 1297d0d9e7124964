using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>An action that stage files may name and that changes nothing: the graph goes on behind it.</summary>
public abstract class IdleAction : InstantAction
{
    protected sealed override void Do(TriggerHandlerCellInfo info, long triggerManID) { }
}
