using BattleCore;
using PB_StageDatas;

namespace Harbour.Game;

/// <summary>A door of the stage: it stands in the way while its state is 1.</summary>
public sealed class EntityDoor : Entity
{
    private const int Shown = 1;

    private int m_curState;

    /// <summary>The state that the stage's data gave the door.</summary>
    public int GetDoorState() => m_curState;

    public void SetDoorState(int state) => Object.Active = state == Shown;

    public void Init(DoorInfo info, long gid)
    {
        SetData(gid, info.id, EntityType.ET_Door, EDITOR_OBJECT_TYPE.EOT_Door);
        m_curState = info.state;
        SetDoorState(info.state);
    }

    public override void Dispose() => Object.Destroy();
}
