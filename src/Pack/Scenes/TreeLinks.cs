using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Fields that name objects of the same tree. They are set when the tree is whole, as only then each has its number.</summary>
internal sealed class TreeLinks
{
    private readonly List<(TreePart Part, string Field, TreeNode[] To, bool IsList)> links = [];

    public void Set(TreePart part, string field, TreeNode to) => links.Add((part, field, [to], false));

    public void Set(TreePart part, string field, IEnumerable<TreeNode> to) => links.Add((part, field, [.. to], true));

    public byte[] Write(TreeNode root)
    {
        var numbers = new Dictionary<TreeNode, int>();
        Count(root);
        foreach (var (part, field, to, isList) in links)
        {
            var references = to.Select(node => (TreeValue)new TreeValue.Reference(numbers[node])).ToList();
            part.Set(field, isList ? new TreeValue.List(references) : references[0]);
        }

        links.Clear();
        return TreeFile.Write(root);

        void Count(TreeNode node)
        {
            numbers.Add(node, numbers.Count);
            node.Children.ForEach(Count);
        }
    }
}
