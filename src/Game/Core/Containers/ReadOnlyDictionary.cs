/*
 * Wraps a dictionary so that it can be handed out for reading. Reads go straight to the wrapped
 * dictionary, and its own rules hold for missing keys and order. Each call that would change
 * something throws the same NotSupportedException.
 */
using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Harbour.Game;

/// <summary>A view of a dictionary through which nothing can be changed; later changes of the dictionary show.</summary>
public sealed class ReadOnlyDictionary<TKey, TValue>(IDictionary<TKey, TValue> dictionary) : IDictionary<TKey, TValue>
{
    /// <summary>
    /// The reference is kept, not a copy, so whoever holds the inner dictionary can still change
    /// what is seen here.
    /// </summary>
    private readonly IDictionary<TKey, TValue> _dictionary = dictionary;

    public ICollection<TKey> Keys => _dictionary.Keys;

    public ICollection<TValue> Values => _dictionary.Values;

    public int Count => _dictionary.Count;

    public bool IsReadOnly => true;

    public TValue this[TKey key]
    {
        get => _dictionary[key];
        // Throws for a key that exists, too.
        set => throw Refusal();
    }

    public bool ContainsKey(TKey key) => _dictionary.ContainsKey(key);

    public bool TryGetValue(TKey key, [MaybeNullWhen(false)] out TValue value) => _dictionary.TryGetValue(key, out value);

    public bool Contains(KeyValuePair<TKey, TValue> item) => _dictionary.Contains(item);

    public void CopyTo(KeyValuePair<TKey, TValue>[] array, int arrayIndex) => _dictionary.CopyTo(array, arrayIndex);

    public IEnumerator<KeyValuePair<TKey, TValue>> GetEnumerator() => _dictionary.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    /// <summary>
    /// The changing methods are explicit, so they can only be called through the interface.
    /// </summary>
    void IDictionary<TKey, TValue>.Add(TKey key, TValue value) => throw Refusal();

    bool IDictionary<TKey, TValue>.Remove(TKey key) => throw Refusal();

    void ICollection<KeyValuePair<TKey, TValue>>.Add(KeyValuePair<TKey, TValue> item) => throw Refusal();

    void ICollection<KeyValuePair<TKey, TValue>>.Clear() => throw Refusal();

    bool ICollection<KeyValuePair<TKey, TValue>>.Remove(KeyValuePair<TKey, TValue> item) => throw Refusal();

    /// <summary>
    /// Returned rather than thrown here, so that members with a result can use it in a throw
    /// expression.
    /// </summary>
    private static NotSupportedException Refusal() => new("This dictionary is read-only");
}
