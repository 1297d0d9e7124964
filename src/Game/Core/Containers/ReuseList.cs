namespace Harbour.Game;

/// <summary>A small thing that is used again instead of being made anew.</summary>
public abstract class ReuseItem
{
    private bool _isFree = true;

    public bool IsFree
    {
        get => _isFree;
        set => _isFree = value;
    }

    public virtual void OnInit() => _isFree = false;

    public virtual void OnRecycle() => _isFree = true;
}

/// <summary>Holds reusable items, free ones and those in use. Doubles when none is free; halves when most are.</summary>
public sealed class ReuseList<T> where T : ReuseItem, new()
{
    private const int Least = 4;

    private readonly List<T> _list = [];
    private int _freeCount;

    /// <summary>All items, free or in use.</summary>
    public int Count => _list.Count;

    public T this[int index]
    {
        get => _list[index];
        set => _list[index] = value;
    }

    public T GetFreeItem()
    {
        var item = _list.Find(static i => i.IsFree) ?? Grow();
        item.OnInit();
        _freeCount--;
        return item;
    }

    /// <summary>Frees an item of this list; others, and free ones, are left alone.</summary>
    public void Recycle(T? t)
    {
        if (t is null || t.IsFree || !_list.Contains(t))
            return;
        t.OnRecycle();
        _freeCount++;
        if (_freeCount >= 0.75f * _list.Count && _list.Count > Least)
            Shrink(_list.Count / 2);
    }

    public void RecycleAt(int i) => Recycle(_list[i]);

    /// <summary>Adds free items and returns the first of them.</summary>
    private T Grow()
    {
        var first = _list.Count;
        var more = first == 0 ? Least : first;
        for (var i = 0; i < more; i++)
            _list.Add(new T());
        _freeCount += more;
        return _list[first];
    }

    private void Shrink(int most)
    {
        for (var i = _list.Count - 1; i >= 0 && most > 0; i--)
        {
            if (!_list[i].IsFree)
                continue;
            _list.RemoveAt(i);
            _freeCount--;
            most--;
        }
    }
}
