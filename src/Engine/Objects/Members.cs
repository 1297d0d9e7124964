using System.Collections;

namespace Harbour.Engine;

/// <summary>
/// What belongs to an object, in order, to be read. Walking through it makes nothing, unlike a list behind an interface.
/// </summary>
public readonly struct Members<T> : IReadOnlyList<T>
{
    private readonly List<T> all;

    public Members(List<T> all) => this.all = all;

    public int Count => all.Count;

    public T this[int index] => all[index];

    public T[] ToArray() => all.ToArray();

    public List<T>.Enumerator GetEnumerator() => all.GetEnumerator();

    IEnumerator<T> IEnumerable<T>.GetEnumerator() => all.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => all.GetEnumerator();
}
