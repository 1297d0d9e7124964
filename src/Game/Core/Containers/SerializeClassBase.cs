namespace Harbour.Game;

/// <summary>What a saved file held, by key; none when it couldn't be read.</summary>
public delegate void LocalDataReadDelegate(JsonMap? data);

/// <summary>
/// Base of savers of small local files. Reading and writing happen inside the call; what callbacks ask for meanwhile waits
/// its turn, reads before writes.
/// </summary>
public abstract class SerializeClassBase<T, S> where T : class where S : SerializeClassBase<T, S>, new()
{
    private static S? m_instance;

    private readonly Queue<(string Arg, LocalDataReadDelegate Done)> m_readThreadQueue = new();
    private readonly Queue<T> m_writeThreadQueue = new();

    static SerializeClassBase() => Engine.Statics.AtReset(static () => m_instance = null);

    public static S Instance => m_instance ??= new S();

    public void SaveData(T data)
    {
        m_writeThreadQueue.Enqueue(data);
        ThreadAsync();
    }

    public void GetData(string arg, LocalDataReadDelegate del)
    {
        m_readThreadQueue.Enqueue((arg, del));
        ThreadAsync();
    }

    /// <summary>Does all that waits.</summary>
    public void ThreadAsync()
    {
        while (m_readThreadQueue.TryDequeue(out var read))
            read.Done(ReadFile(read.Arg));
        while (m_writeThreadQueue.TryDequeue(out var data))
            WriteFile(data);
    }

    protected abstract void WriteFile(T data);

    protected abstract JsonMap? ReadFile(string arg);
}
