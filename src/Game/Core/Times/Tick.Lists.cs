using Harbour.Engine;

namespace Harbour.Game;

public static partial class Tick
{
    /// <summary>A place in a list: in use, or free to be used again.</summary>
    public abstract class TickItem : ReuseItem
    {
        /// <summary>The pass in which the item was taken or last called; it isn't called in that one again.</summary>
        private long doneIn = -1;

        public override void OnInit()
        {
            base.OnInit();
            doneIn = _tickDoFlag;
        }

        public abstract void Do();

        internal void CheckAndDo()
        {
            if (doneIn == _tickDoFlag)
                return;
            doneIn = _tickDoFlag;
            try
            {
                Do();
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    public sealed class TickActionItem : TickItem
    {
        public Action? Fun;

        public override void Do() => Fun?.Invoke();

        public override void OnRecycle()
        {
            base.OnRecycle();
            Fun = null;
        }
    }

    public sealed class TickCallBackItem : TickItem
    {
        public CallBackData? Data;

        public override void Do()
        {
            if (Data is not { } data)
                return;
            var now = data.ignoreTimeScale ? _realtimeSinceStartup : Time.Seconds;
            if (now - data.lastTime < data.interval)
                return;
            data.curRepeat++;
            data.lastTime = now;

            // The last call gives the place back first: the action may ask for it again.
            if (data.repeat != 0 && data.curRepeat >= data.repeat)
                _cbdList.Recycle(this);
            data.fun();
        }

        public override void OnRecycle()
        {
            base.OnRecycle();
            Data = null;
        }
    }

    /// <summary>A call that is due again and again.</summary>
    public sealed class CallBackData(Action fun)
    {
        private static int ID;

        public readonly int id = ID++;
        public readonly Action fun = fun;
        public float interval;

        /// <summary>Calls in all; 0 has no end.</summary>
        public uint repeat;
        public float lastTime;
        public uint curRepeat;
        public bool ignoreTimeScale = true;
    }

    /// <summary>Items that are called one after another, and may add or remove others meanwhile.</summary>
    private sealed class TickItemList<T> where T : TickItem, new()
    {
        private readonly ReuseList<T> items = new();

        public T Take() => items.GetFreeItem();

        public void Recycle(T item) => items.Recycle(item);

        public void RecycleLast(Predicate<T> wanted)
        {
            for (var i = items.Count - 1; i >= 0; i--)
            {
                if (items[i].IsFree || !wanted(items[i]))
                    continue;
                items.RecycleAt(i);
                return;
            }
        }

        public void Run()
        {
            for (var i = 0; i < items.Count; i++)
            {
                var item = items[i];
                if (item.IsFree)
                    continue;
                item.CheckAndDo();

                // The list has shrunk: places have moved. Who was called already isn't called again.
                if (i >= items.Count || items[i] != item)
                    i = -1;
            }
        }

        public bool Has(Predicate<T> wanted)
        {
            for (var i = 0; i < items.Count; i++)
            {
                if (!items[i].IsFree && wanted(items[i]))
                    return true;
            }

            return false;
        }
    }

    private static void Add(this TickItemList<TickActionItem> list, Action fun)
    {
        if (!list.Has(i => i.Fun == fun))
            list.Take().Fun = fun;
    }

    private static void Remove(this TickItemList<TickActionItem> list, Action fun) => list.RecycleLast(i => i.Fun == fun);
}
