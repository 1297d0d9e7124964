using Harbour.Engine;

namespace Harbour.Game;

// What a task tells within a battle.
public partial class SceneBaseManager
{
    /// <summary>Somebody talks: the battle waits.</summary>
    public bool isTaskDialoging;

    /// <summary>The boss, once it has come.</summary>
    public CharacterState? bossCs;

    /// <summary>Reads the task that belongs to the level; 0 for the one that the player has.</summary>
    public void ReadTask(int taskid)
    {
        if (taskid != 0)
            NotYet.Built("tasks in battles");
    }

    public void EnterDungensTask()
    {
    }

    /// <summary>The battle's goal is met: what is still to be said is said, then it is won.</summary>
    public void DungeonOverHandle(CharacterState? bCs)
    {
        isFinish = true;
        WinCondition(true, false);
    }

    /// <summary>Keeps the boss in mind as it comes.</summary>
    protected void NoteBoss(SceneObject go, CharacterData data)
    {
        if (BattleUtil.IsBoss(data))
            bossCs = go.GetComponent<CharacterState>();
    }
}
