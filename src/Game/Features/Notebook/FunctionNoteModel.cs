using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How far the player is with a gift.</summary>
public enum AwardType { CanNotAward, CanAward, Completed }

/// <summary>A function that opens with the player's level, the tasks that lead to its gift, and how far they are.</summary>
public sealed class FunctionData(UnLockFunctionNode node)
{
    public AwardType isComplete;
    public readonly UnLockFunctionNode node = node;
    public string? task_des1, task_des2, task_des3;
    public int count1, currentCount1, count2, currentCount2, count3, currentCount3;
    public int[]? task_parameter1, task_parameter2, task_parameter3;

    /// <summary>The effect on its row in the notebook.</summary>
    public SceneObject? effect;
}

/// <summary>The functions that the notebook lists, by the level that opens them.</summary>
[PerAccount]
public sealed class FunctionNoteModel : Singleton<FunctionNoteModel>
{
    public List<FunctionData> functionList = [];
}
