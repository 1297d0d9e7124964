using Oremond;

namespace Harbour.Game;

/// <summary>
/// The rows of the game's tables, each kind with a class of its own: <c>Tables.Row&lt;SceneNode&gt;(101)</c> is the first level.
/// </summary>
public static class Tables
{
    /// <summary>A row by its id; null when there is none.</summary>
    public static T? Row<T>(long id) where T : QvDataNodeBase, new() => QvDataNodeTable<T>.GetSingleton().FindDataByType(id);

    /// <summary>All rows in the order of the table; none until it is read.</summary>
    public static IEnumerable<T> Rows<T>() where T : QvDataNodeBase, new() =>
        QvDataNodeTable<T>.GetSingleton().DataNodeList?.Values ?? Enumerable.Empty<T>();
}
