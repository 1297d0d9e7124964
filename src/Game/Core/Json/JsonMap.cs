/*
 * Keeps names and values alternately in one array and finds a name by its place there. PlaceOf is
 * the centre: reads, writes and removals ask it first, and it scans small maps but builds an index
 * for larger ones. Append keeps an existing index in step, while Remove drops it for the next
 * lookup to rebuild. Names stay unique because Append is called only after a lookup has failed.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Harbour.Game;

/// <summary>
/// A JSON object: its members in the order of the text; of equal names the last value counts. Messages bring thousands of small
/// ones, so that names and values lie in one array and only large objects get an index.
/// </summary>
public sealed class JsonMap : IReadOnlyDictionary<string, object?>
{
    /// <summary>Up to so many members, looking at each name is faster than an index.</summary>
    private const int Few = 12;

    /// <summary>
    /// A name lies at an even place and its value right after it. Slots from Count * 2 on are spare
    /// and null.
    /// </summary>
    private object?[] members;
    /// <summary>
    /// Gives a name's place in members, not its ordinal: the third member has 4. Null until a
    /// lookup needs it.
    /// </summary>
    private Dictionary<string, int>? places;

    public JsonMap() => members = [];

    /// <summary>
    /// The array serves only as room: Count stays 0 until members are appended.
    /// </summary>
    private JsonMap(object?[] members) => this.members = members;

    public int Count { get; private set; }

    public IEnumerable<string> Keys => this.Select(static member => member.Key);

    public IEnumerable<object?> Values => this.Select(static member => member.Value);

    public object? this[string key]
    {
        get => PlaceOf(key) is >= 0 and var place ? members[place + 1] : throw new KeyNotFoundException($"There is no \"{key}\"");
        set
        {
            // A known name keeps its position in the order; only its value changes.
            if (PlaceOf(key) is >= 0 and var place)
                members[place + 1] = value;
            else
                Append(key, value);
        }
    }

    public void Add(string key, object? value)
    {
        if (!TryAdd(key, value))
            throw new ArgumentException($"\"{key}\" is there already");
    }

    public bool TryAdd(string key, object? value)
    {
        if (ContainsKey(key))
            return false;
        Append(key, value);
        return true;
    }

    public bool Remove(string key)
    {
        var place = PlaceOf(key);
        if (place < 0)
            return false;
        Count--;
        // Count is already lowered, so this moves just the slots behind the removed pair. Of three
        // members, removing the one at 2 copies two slots from 4 to 2, and then 4 and 5 are
        // cleared.
        Array.Copy(members, place + 2, members, place, Count * 2 - place);
        Array.Clear(members, Count * 2, 2);
        // The later names have moved down by two, so their indexed places no longer hold.
        places = null;
        return true;
    }

    public bool ContainsKey(string key) => PlaceOf(key) >= 0;

    public bool TryGetValue(string key, [MaybeNullWhen(false)] out object? value)
    {
        var place = PlaceOf(key);
        value = place < 0 ? null : members[place + 1];
        return place >= 0;
    }

    public IEnumerator<KeyValuePair<string, object?>> GetEnumerator()
    {
        for (var i = 0; i < Count; i++)
            yield return KeyValuePair.Create((string)members[i * 2]!, members[i * 2 + 1]);
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>An object whose names and values follow each other.</summary>
    internal static JsonMap Of(ReadOnlySpan<object?> members)
    {
        var map = new JsonMap(new object?[members.Length]);
        // Goes through the indexer so that a repeated name overwrites: a 1, b 2, a 3 gives a 3, b
        // 2 and a Count of 2.
        for (var i = 0; i < members.Length; i += 2)
            map[(string)members[i]!] = members[i + 1];
        return map;
    }

    private void Append(string key, object? value)
    {
        // Room grows from none to 8 slots, which is four members, and then doubles.
        if (Count * 2 == members.Length)
            Array.Resize(ref members, Math.Max(8, members.Length * 2));
        (members[Count * 2], members[Count * 2 + 1]) = (key, value);
        places?.Add(key, Count * 2);
        Count++;
    }

    private int PlaceOf(string key)
    {
        if (Count > Few)
            return (places ??= Index()).GetValueOrDefault(key, -1);
        for (var i = 0; i < Count * 2; i += 2)
        {
            if ((string)members[i]! == key)
                return i;
        }

        return -1;
    }

    private Dictionary<string, int> Index()
    {
        // Sized for as many names as members has room for, so it needn't grow before the array
        // does.
        var index = new Dictionary<string, int>(members.Length / 2);
        for (var i = 0; i < Count * 2; i += 2)
            index.Add((string)members[i]!, i);
        return index;
    }
}
