using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A component of which each game has one: found in the loaded scenes or made when first asked for, and kept across scenes.
/// </summary>
public abstract class MonoSingleton<T> : Component where T : MonoSingleton<T>
{
    private static T? m_instance;

    static MonoSingleton() => Statics.AtReset(static () => m_instance = null);

    public static T Instance
    {
        get
        {
            if (m_instance == null)
                m_instance = World.FindComponents<T>().FirstOrDefault();
            if (m_instance == null)
                m_instance = Make();
            return m_instance;
        }
    }

    /// <summary>Does nothing: asking for the instance makes it.</summary>
    public void Startup()
    {
    }

    public void DestroySelf()
    {
        Dispose();
        m_instance = null;
        Object.Destroy();
    }

    protected override void OnCreated()
    {
        if (m_instance == null)
            m_instance = (T)this;
        Object.KeepAcrossScenes();
        Init();
    }

    /// <summary>Runs once, when the component is created.</summary>
    protected virtual void Init()
    {
    }

    /// <summary>Runs before the component destroys itself.</summary>
    protected virtual void Dispose()
    {
    }

    private static T Make()
    {
        var made = new SceneObject(typeof(T).Name).AddComponent<T>();
        if (World.Find("Boot") is { } boot)
        {
            made.Object.SetParent(boot);
            made.Object.KeepAcrossScenes();
        }

        return made;
    }
}
