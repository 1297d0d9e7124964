using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A whole number, a text or a fraction that is to be saved.</summary>
public struct DataPool
{
    private const int None = -99999;

    public int intData;
    public string stringData;
    public float floatData;

    public DataPool(int value) => (intData, stringData, floatData) = (value, "", None);

    public DataPool(string value) => (intData, stringData, floatData) = (None, value, None);

    public DataPool(float value) => (intData, stringData, floatData) = (None, "", value);

    public void Clear() => (intData, stringData, floatData) = (0, "", 0);
}

/// <summary>Which values are to be forgotten: some, or all that the game ever saved.</summary>
public enum ClearState { Random, All }

/// <summary>Collects values by key and saves them together.</summary>
public sealed class DataPoolUtil
{
    private static DataPoolUtil? instance;

    public OrderedDictionary<string, DataPool> dic { get; } = [];

    public static DataPoolUtil Instance() => instance ??= new DataPoolUtil();

    public void SetData(string key, DataPool value) => dic[key] = value;

    public DataPool? GetData(string key) => dic.TryGetValue(key, out var value) ? value : null;

    /// <summary>Forgets values here and in what was saved.</summary>
    public void Clear(ClearState state, params string[] keys)
    {
        if (state == ClearState.All)
        {
            dic.Clear();
            Settings.DeleteAll();
            return;
        }

        foreach (var key in keys)
        {
            dic.Remove(key);
            Settings.Delete(key);
        }
    }

    /// <summary>Saves every value as what it was given as; numbers only above 0.</summary>
    public void Save()
    {
        foreach (var (key, value) in dic)
        {
            if (value.intData >= 1)
                Settings.Set(key, value.intData);
            else if (!string.IsNullOrEmpty(value.stringData))
                Settings.Set(key, value.stringData);
            else if (value.floatData > 0)
                Settings.Set(key, value.floatData);
        }
    }
}
