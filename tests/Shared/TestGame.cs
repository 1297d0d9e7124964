using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Tests;

/// <summary>A fresh game on the content pack, as far as a test needs it.</summary>
internal static class TestGame
{
    /// <summary>The game's classes and content, and nothing running yet.</summary>
    public static Host Start(params EngineRoom[] rooms) => Start(null, rooms);

    public static Host Start(HostOptions? options, params EngineRoom[] rooms)
    {
        var game = typeof(Game.Game).Assembly;
        Statics.Cover(game);
        ComponentTypes.Add(game);
        var host = new Host(options, rooms);
        Resources.Use(new PackIndex(TestPack.Folder));
        return host;
    }

    /// <summary>What stays from scene to scene. The tables begin to load.</summary>
    public static void AddFlow()
    {
        var flow = new SceneObject("StartLoadData");
        flow.KeepAcrossScenes();
        flow.AddComponent<Game.Game>();
        flow.AddComponent<StartLoadData>();
        JsonDataLoadManager.Instance.StartLoadDatas(null);
    }
}
