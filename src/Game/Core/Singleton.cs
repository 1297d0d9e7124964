using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A service of which each game has one. It is made when first asked for, from whatever thread.</summary>
public abstract class Singleton<T> where T : class, new()
{
    private static readonly Lock oSync = new();
    private static volatile T? instance;

    static Singleton() => Statics.AtReset(static () => instance = null);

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
}
