using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A service of which each game has one. It is made when first asked for, from whatever thread. One whose class is marked
/// <see cref="PerAccountAttribute"/> is dropped at log-out; if it is disposable, it is told so.
/// </summary>
public abstract class Singleton<T> where T : class, new()
{
    private static readonly Lock oSync = new();
    private static volatile T? instance;

    static Singleton()
    {
        Statics.AtReset(static () => instance = null);
        if (typeof(T).IsDefined(typeof(PerAccountAttribute), inherit: true))
            Statics.AtAccountReset(Drop);
    }

    public static T Instance
    {
        get
        {
            if (instance is { } made)
                return made;
            lock (oSync)
                return instance ??= new T();
        }
    }

    private static void Drop()
    {
        var old = instance;
        instance = null;
        (old as IDisposable)?.Dispose();
    }
}
