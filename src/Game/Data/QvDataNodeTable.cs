using Harbour.Engine;
using Harbour.Game;

namespace Oremond;

/// <summary>One row of a table. Every table has its own kind of row, which fills itself from the row's JSON.</summary>
public abstract class QvDataNodeBase
{
    public virtual void parseJson(object? jd)
    {
    }
}

/// <summary>
/// The rows of one kind by their id, in the order of the table. Rows are shared: whoever looks one up gets the table's own.
/// </summary>
public sealed class QvDataNodeTable<T> where T : QvDataNodeBase, new()
{
    private static QvDataNodeTable<T>? mSingleton;

    private OrderedDictionary<long, T>? mDataNodeList;
    private OrderedDictionary<string, OrderedDictionary<long, T>>? mDataNodelists;

    static QvDataNodeTable() => Statics.AtReset(static () => mSingleton = null);

    /// <summary>Row by id; null until a row is stored.</summary>
    public OrderedDictionary<long, T>? DataNodeList => mDataNodeList;

    /// <summary>For tables made of several files: the rows of each by the file's name; null until a file is read.</summary>
    public OrderedDictionary<string, OrderedDictionary<long, T>>? DataNodeLists => mDataNodelists;

    public static QvDataNodeTable<T> GetSingleton()
    {
        if (mSingleton == null)
            Interlocked.CompareExchange(ref mSingleton, new QvDataNodeTable<T>(), null);
        return mSingleton;
    }

    public T? FindDataByType(long typeId) => mDataNodeList?.GetValueOrDefault(typeId);

    public void AddData(long id, T data) => (mDataNodeList ??= [])[id] = data;

    /// <summary>Adds the rows of a table's text. A row that can't be read is logged and left out.</summary>
    public void LoadJson(string? jsonString)
    {
        var table = Jsontext.ReadeData(jsonString);
        if (table == null)
        {
            GameDebug.LogError(jsonString + "表结构有问题", DebugLevel.Exception);
            return;
        }

        if (Rows(table) is not { } rows)
            return;
        if (ChangeLanguage.isInit)
            mDataNodeList = null;
        foreach (var (name, value) in rows)
        {
            if (ReadRow(name, value) is var (id, row))
                AddData(id, row);
        }
    }

    /// <summary>Reads one file of a table made of several; the first reading of a file and of an id in it holds.</summary>
    public void LoadJsons(string? jsonString, string name)
    {
        var file = new OrderedDictionary<long, T>();
        if (Jsontext.ReadeData(jsonString) is { } table)
        {
            if (Rows(table) is not { } rows)
                return;
            foreach (var (key, value) in rows)
            {
                if (ReadRow(key, value) is var (id, row))
                    file.TryAdd(id, row);
            }
        }

        (mDataNodelists ??= []).TryAdd(name, file);
    }

    public long[]? ParseToLongArray(object? config) => Json.Numbers<long>(config);

    public int[]? ParseToIntArray(object? config) => Json.Numbers<int>(config);

    public float[]? ParseToFloatArray(object? config) => Json.Numbers<float>(config);

    public double[]? ParseToDoubleArray(object? config) => Json.Numbers<double>(config);

    private static JsonMap? Rows(object table)
    {
        if (table is not JsonMap rows)
            LogFailure("the table is no JSON object");
        else
            return rows;
        return null;
    }

    private static (long Id, T Row)? ReadRow(string name, object? value)
    {
        if (!Json.TryNumber<long>(name, out var id))
        {
            LogFailure($"row \"{name}\": its id is no whole number");
            return null;
        }

        try
        {
            var row = new T();
            row.parseJson(value);
            return (id, row);
        }
        catch (Exception e)
        {
            LogFailure($"row {name}: {e.Message}");
            return null;
        }
    }

    private static void LogFailure(string message) => Log.Error($"parse json:{typeof(T).Name} ErrorMsg:\n{message}");
}
