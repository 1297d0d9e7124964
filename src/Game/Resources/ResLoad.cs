using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Knows where updates are kept, and reads tables out of the resources.</summary>
public sealed class ResLoad : Component
{
    public static ResLoad? instance;

    /// <summary>
    /// The folder of what updates have brought; empty when the game saves nothing. The player's own files lie elsewhere, so that
    /// no update can touch them.
    /// </summary>
    public static string LOCAL_RES_PATH => Global.pathDir.Length > 0 ? Global.pathDir + "update/" : "";

    public static string GetSavePath() => LOCAL_RES_PATH;

    /// <summary>The text of a table; null when there is none.</summary>
    public static string? LoadJsonResBlock(string name) => ResourceManager.Instance.Load<TextAsset>("jsondata/" + name)?.Text;

    protected override void OnCreated()
    {
        if (instance == null)
            instance = this;
    }
}
