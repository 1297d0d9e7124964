extern alias game;

using Harbour.Engine;

namespace Harbour.Pack;

/// <summary>Looks for components in packed templates that neither the engine nor the game has: they would be missing without a word.</summary>
public static class ComponentNames
{
    /// <summary>Says each template that asks for one.</summary>
    /// <returns>How many there are.</returns>
    public static int Check(PackIndex pack, Action<string> say)
    {
        ComponentTypes.Add(typeof(game::Harbour.Game.Game).Assembly);
        var faults = (from path in pack.Paths.AsParallel().AsOrdered()
                      let file = pack.FileOf(path)!
                      where file.EndsWith(".tree", StringComparison.Ordinal)
                      from name in NamesIn(TreeFile.Read(File.ReadAllBytes(file))).Distinct()
                      where ComponentTypes.Find(name) is null
                      select $"{path}: there is no component {name}").ToList();
        faults.ForEach(say);
        return faults.Count;
    }

    private static IEnumerable<string> NamesIn(TreeNode node) =>
        node.Parts.Select(static part => part.Class).Concat(node.Children.SelectMany(NamesIn));
}
