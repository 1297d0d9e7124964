using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Sends short work to other threads, and brings actions back to the main thread.</summary>
public sealed class Loom : Component
{
    private static readonly Lock Gate = new();
    private static Loom? _current;
    private static List<Item> queued = [];

    /// <summary>What runs the actions; made when first asked for, by the main thread.</summary>
    public static Loom Current
    {
        get
        {
            if (_current == null)
            {
                _current = new SceneObject(nameof(Loom)).AddComponent<Loom>();
                _current.Object.KeepAcrossScenes();
            }

            return _current;
        }
    }

    /// <summary>The action mustn't touch scene objects. What it throws is logged.</summary>
    public static void RunAsync(Action action) => Jobs.Run(action);

    /// <summary>Runs an action with the next frame, or after some game time. May be called from any thread.</summary>
    public static void QueueOnMainThread(Action<object?> action, object? param = null, float time = 0)
    {
        lock (Gate)
            queued.Add(new Item(action, param, Time.Seconds + time));
        Jobs.OnMainThread(static () => _ = Current);
    }

    protected override void OnFrame()
    {
        foreach (var item in TakeDue())
        {
            try
            {
                item.Action(item.Param);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    private static Item[] TakeDue()
    {
        lock (Gate)
        {
            if (!queued.Exists(static i => i.Due <= Time.Seconds))
                return [];
            var due = queued.FindAll(static i => i.Due <= Time.Seconds).ToArray();
            queued.RemoveAll(static i => i.Due <= Time.Seconds);
            return due;
        }
    }

    private readonly record struct Item(Action<object?> Action, object? Param, float Due);
}
