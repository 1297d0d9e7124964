using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Holds the game's tree of badges, from the start to the end. The tree grows once the tables are there.</summary>
public sealed partial class GameRedDot : Component
{
    private static GameRedDot? s_Instance;

    public RedDotManager? m_RedDotMgr;

    /// <summary>All badges; null, with an error, when nobody holds them.</summary>
    public static RedDotManager? RedDotMgr
    {
        get
        {
            if (s_Instance != null && s_Instance.m_RedDotMgr != null)
                return s_Instance.m_RedDotMgr;
            Log.Error("s_Instance==null|| s_Instance.m_RedDotMgr==null");
            return null;
        }
    }

    /// <summary>Makes the holder if there is none yet. It must be there before the tables are.</summary>
    public static void Startup()
    {
        if (s_Instance == null)
            new SceneObject(nameof(GameRedDot)).AddComponent<GameRedDot>();
    }

    /// <summary>The player has looked: puts the badge out, with all below it, and tells the server.</summary>
    public static void See(string key, string function)
    {
        if (RedDotMgr is not { IsSetUp: true } badges || badges.GetValue(key) == 0)
            return;
        PutOut(badges, key);
        ClientSendDataMgr.GetSingle().GetRedDotSend()
            .SendClearRedDotInfoRequest(int.Parse(function, CultureInfo.InvariantCulture), 0);
    }

    protected override void OnCreated()
    {
        Object.KeepAcrossScenes();
        s_Instance = this;
        if (m_RedDotMgr == null)
            m_RedDotMgr = Object.GetOrAddComponent<RedDotManager>();
        EventManager.Instance.AddListener<EventLoadDatumFinish>(LoadDatumFinishCallback);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<EventLoadDatumFinish>(LoadDatumFinishCallback);
        if (ReferenceEquals(s_Instance, this))
            s_Instance = null;
    }

    private static void PutOut(RedDotManager badges, string key)
    {
        badges.SetLeafValue(key, 0);
        foreach (var below in badges.Module!.GetDependencies(key) ?? [])
            PutOut(badges, below);
    }

    /// <summary>Tables that are read again, in another language, have the same rows.</summary>
    private void LoadDatumFinishCallback(EventLoadDatumFinish evt)
    {
        if (m_RedDotMgr != null && !m_RedDotMgr.IsSetUp)
            InitRedDotMap();
    }
}
