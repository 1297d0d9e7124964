using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the bars of downloads say.</summary>
internal static class ProgressWords
{
    public const string Downloading = "正在下载资源:";
    public const string Unpacking = "正在解压资源:";
    public const string Reading = "正在读取资源:";
    public const string Comparing = "正在比对资源:";

    /// <summary>Sprites of a running figure, before their number.</summary>
    public const string RunningFigure = "UI_loading_pao_";

    /// <summary>Above this many kilobytes, megabytes are told.</summary>
    private const float Kilobytes = 1024;

    public static string Count(int number, int all) => $"({number}/{all}）";

    /// <summary>Both sizes in the unit that suits the larger.</summary>
    public static string SizeAlike(float done, float all) =>
        all > Kilobytes ? Size($"{NumberText.Of(done / Kilobytes)}mb", Of(all)) : Size($"{NumberText.Of(done)}kb", Of(all));

    /// <summary>Each size in its own unit.</summary>
    public static string SizeOwn(float done, float all) => Size(Of(done), Of(all));

    private static string Of(float kilobytes) =>
        kilobytes > Kilobytes ? $"{NumberText.Of(kilobytes / Kilobytes)}mb" : $"{NumberText.Of(kilobytes)}kb";

    private static string Size(string done, string all) => $"下载进度：{done}/{all}";
}
