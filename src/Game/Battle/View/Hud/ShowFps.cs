using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows developers who switched that on how many pictures a second they see, and of which version.</summary>
public sealed class ShowFps : Component
{
    /// <summary>Stands in place of the number, unless it is empty.</summary>
    public static string str = "";

    private static readonly Colour Red = new(1, 0, 0);
    private static ShowFps? m_singleton;

    private readonly ScreenText rate = new("Fps", 10, 10, 40);
    private readonly ScreenText version = new("Version", 200, 10, 40);

    public static ShowFps? GetSingolton() => m_singleton.Alive();

    protected override void OnStarted() => m_singleton = this;

    protected override void OnFrame()
    {
        rate.Show(DataDefine.showFPS ? "FPS:" + (str.Length > 0 ? str : Measured()) : "", Red);
        version.Show(DataDefine.showFPS && CharacterManager.playerCS != null ? "Version: " + DataDefine.version : "", Red);
    }

    private static string Measured() => (Window.Current?.PicturesPerSecond ?? 0).ToString(CultureInfo.InvariantCulture);
}
