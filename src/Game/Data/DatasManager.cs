using System.Collections.Concurrent;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Holds the game-design tables that come as protobuf messages and finds their rows by id. Callers get the table's own rows
/// and never change them.
/// </summary>
public partial class DatasManager : Singleton<DatasManager>
{
    /// <summary>
    /// For each type of row its <see cref="OrderedDictionary{TKey,TValue}"/> by id. A worker adds tables while others read.
    /// </summary>
    private readonly ConcurrentDictionary<Type, object> datas = new();

    /// <summary>The row with this id; null when there is none, or no such table.</summary>
    public T? GetData<T>(long id) where T : ConfigRow => Rows<T>() is { } rows && rows.TryGetValue(id, out var row) ? row : null;

    /// <summary>All rows in the order of the table, in a list of the caller's own; null when there is no such table.</summary>
    public List<T>? GetDatas<T>() where T : ConfigRow => Rows<T>() is { } rows ? [.. rows.Values] : null;

    public bool Contains<T>(long id) where T : ConfigRow => Rows<T>()?.ContainsKey(id) ?? false;

    /// <summary>Puts a table in place of the one stored before. Of two rows with one id the later stays.</summary>
    public void Store<T>(ConfigTable<T> table) where T : ConfigRow
    {
        var rows = new OrderedDictionary<long, T>(table.tlist.Count);
        foreach (var row in table.tlist)
            rows[row.ID] = row;
        datas[typeof(T)] = rows;
    }

    public void ClearDatum() => datas.Clear();

    public T? Deserialize<T>(MemoryStream stream) => ProtobufProxy.Instance.Deserialize<T>(stream);

    private OrderedDictionary<long, T>? Rows<T>() =>
        datas.TryGetValue(typeof(T), out var rows) ? (OrderedDictionary<long, T>)rows : null;
}
