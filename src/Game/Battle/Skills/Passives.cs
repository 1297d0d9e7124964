namespace Harbour.Game;

/// <summary>Does what a passive skill does, once its conditions hold.</summary>
public interface PassivityMessageInterface
{
    void PassivityMessageRunFun(PassivityTriggerNode message);
}

/// <summary>A unit's passive skills: each is asked at every step whether its conditions hold.</summary>
public sealed class PassivityCharacterController(PassivityMessageInterface listener)
{
    private readonly List<Passivit_Base_root> mArrays = [];

    public void AddPassivity(Passivit_Base_root root) => mArrays.Add(root);

    public void RemovePassivity(Passivit_Base_root root) => mArrays.Remove(root);

    public void Update()
    {
        foreach (var passive in mArrays.ToArray())
        {
            if (passive.isTrigger())
                listener.PassivityMessageRunFun(passive.mDataRootNode);
        }
    }
}

/// <summary>One passive skill. It needs all of its conditions, and asks no further after the first that fails.</summary>
public sealed class Passivit_Base_root(PassivityTriggerNode row, IReadOnlyList<Passivit_Scripe_Base> conditions)
{
    public PassivityTriggerNode mDataRootNode { get; } = row;

    public bool isTrigger() => conditions.Count > 0 && conditions.All(static condition => condition.isTrigger());
}

/// <summary>A condition: some quantity beside the row's threshold.</summary>
public abstract class Passivit_Scripe_Base(PassivityTriggerItemNode row)
{
    protected PassivityTriggerItemNode mDataNode { get; } = row;

    protected int Threshold => int.TryParse(mDataNode.Passivity_Value, out var value) ? value : 0;

    public abstract bool isTrigger();

    protected bool Holds(int quantity, int threshold) => mDataNode.Passivity_Relation switch
    {
        0 => quantity == threshold,
        1 => quantity > threshold,
        2 => quantity >= threshold,
        -1 => quantity < threshold,
        -2 => quantity <= threshold,
        _ => false,
    };
}

/// <summary>How often it has held before.</summary>
public sealed class Passivity_Count(PassivityTriggerItemNode row) : Passivit_Scripe_Base(row)
{
    private int count;

    public int GetCount() => count;

    public override bool isTrigger()
    {
        if (!Holds(count, Threshold - 1))
            return false;
        count++;
        return true;
    }
}

/// <summary>The unit's health in percent: of now, or as it was at the beginning.</summary>
public sealed class Passivity_Percent(PassivityTriggerItemNode row, CharacterState state) : Passivit_Scripe_Base(row)
{
    private const int FollowsHealth = 1;

    private readonly int first = PercentOf(state);

    public override bool isTrigger() =>
        Holds(mDataNode.Passivity_Value_Type == FollowsHealth ? PercentOf(state) : first, Threshold);

    private static int PercentOf(CharacterState unit) => unit.maxHp == 0 ? 0 : (int)((long)unit.currentHp * 100 / unit.maxHp);
}

/// <summary>Makes passive skills from their rows.</summary>
public static class PassivityFactory
{
    private const int Count = 1, Percent = 4;

    public static PassivityCharacterController CreatePassivityCharacterController(
        CharacterState state, IEnumerable<PassivityTriggerNode> nodes, PassivityMessageInterface listener)
    {
        var controller = new PassivityCharacterController(listener);
        var rows = QvDataNodeTable<PassivityTriggerItemNode>.GetSingleton();
        foreach (var node in nodes)
        {
            int[] items = [node.Passivity_Item_One, node.Passivity_Item_Two, node.Passivity_Item_Three, node.Passivity_Item_Four];
            controller.AddPassivity(new Passivit_Base_root(
                node, [.. items.Select(id => CreatePassivityItem(state, id == 0 ? null : rows.FindDataByType(id)))
                    .OfType<Passivit_Scripe_Base>()]));
        }

        return controller;
    }

    /// <summary>None for kinds of condition that nobody knows.</summary>
    public static Passivit_Scripe_Base? CreatePassivityItem(CharacterState state, PassivityTriggerItemNode? item) =>
        item?.Passivity_Type switch
    {
        Count => new Passivity_Count(item),
        Percent => new Passivity_Percent(item, state),
        _ => null,
    };
}
