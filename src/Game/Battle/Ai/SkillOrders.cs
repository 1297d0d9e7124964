namespace Harbour.Game;

/// <summary>Skills without a range first, then the far-reaching ones.</summary>
public class SkillDistComparer : IComparer<SkillNode>
{
    public static SkillDistComparer Instance { get; } = new();

    public virtual int Compare(SkillNode? nodeA, SkillNode? nodeB) =>
        nodeA!.dist == nodeB!.dist ? 0 : nodeA.dist == 0 ? -1 : nodeB.dist == 0 ? 1 : nodeB.dist.CompareTo(nodeA.dist);
}

/// <summary>The great skills first.</summary>
public sealed class SkillSiteComparer : IComparer<SkillNode>
{
    public static SkillSiteComparer Instance { get; } = new();

    public int Compare(SkillNode? nodeA, SkillNode? nodeB) => nodeB!.site.CompareTo(nodeA!.site);
}

/// <summary>In the order that suits the hero.</summary>
public sealed class SkillOrderComparer : IComparer<SkillNode>
{
    public static SkillOrderComparer Instance { get; } = new();

    public int Compare(SkillNode? nodeA, SkillNode? nodeB) => nodeB!.castOrder.CompareTo(nodeA!.castOrder);
}

/// <summary>By range; of those that reach equally far the great ones first.</summary>
public sealed class SkillDistAndSiteComparer : SkillDistComparer
{
    public static new SkillDistAndSiteComparer Instance { get; } = new();

    public override int Compare(SkillNode? nodeA, SkillNode? nodeB) =>
        base.Compare(nodeA, nodeB) is not 0 and var byRange ? byRange : SkillSiteComparer.Instance.Compare(nodeA, nodeB);
}

/// <summary>For a hunter: by range; of those that reach equally far first what brings it near or holds the prey.</summary>
public sealed class SkillChaseComparer : SkillDistComparer
{
    public static new SkillChaseComparer Instance { get; } = new();

    public static int GetPriority(SkillNode skill) =>
        skill.IsTransfer() ? 3 : skill.IsControl() ? 2 : skill.IsRestore() ? 0 : 1;

    public override int Compare(SkillNode? nodeA, SkillNode? nodeB) =>
        base.Compare(nodeA, nodeB) is not 0 and var byRange ? byRange : GetPriority(nodeB!).CompareTo(GetPriority(nodeA!));
}

/// <summary>For who is hard pressed: what carries it away, heals, shields or slows the others.</summary>
public sealed class SkillDefendComparer : IComparer<SkillNode>
{
    public static SkillDefendComparer Instance { get; } = new();

    public static int GetPriority(SkillNode skill) =>
        skill.IsTransfer() ? 3
        : skill.IsRestore() || skill.IsProtect() ? 2
        : skill.IsControl() || skill.IsMoveSpeed() ? 1
        : skill.IsDebuff() ? 0 : -1;

    public int Compare(SkillNode? nodeA, SkillNode? nodeB) => GetPriority(nodeB!).CompareTo(GetPriority(nodeA!));
}
