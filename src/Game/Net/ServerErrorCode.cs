using System.Globalization;
using System.Text.RegularExpressions;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Tells the player why the server refused something.</summary>
public static partial class ServerErrorCode
{
    /// <summary>Marks a text that is shown as a tip.</summary>
    private const int TipChannel = 5;
    private const int UnknownCode = 101987;

    /// <summary>Nothing can be stored until the player has made room.</summary>
    public const int DiskFull = 10025;

    /// <summary>Shows the text of the code. Values go where the text names them as param0, param1 and so on.</summary>
    public static void ShowServerErrorTip(int errorCode, params object?[]? parmes)
    {
        if (errorCode == 0)
        {
            GameDebug.LogError("回复不应该为0", DebugLevel.Exception);
            return;
        }

        if (Find(errorCode) is not { } row)
        {
            Show(GetText(errorCode));
        }
        else if (row.chat_type1 == TipChannel && row.chat_type2 == TipChannel)
        {
            Show(GetText(errorCode, parmes));
        }
    }

    /// <summary>Shows the text of the body's "code", with the body's values in it.</summary>
    public static void ShowServerErrorTip(JsonMap? data)
    {
        if (Find(AscertainUtil.TryGetInt(data, "code", 0)) is not { } row)
            return;
        var text = new StringEnricher();
        text.RegisterStringGetter(name => Json.TextOf(data?.GetValueOrDefault(name)));
        Show(text.EnrichString(row.chat_describe));
    }

    /// <summary>What the code means, for the player to read. There always is a text.</summary>
    public static string GetText(int errorCode, params object?[]? parmes) =>
        Find(errorCode) is { } row ? GetErrorTipNodeDes(row.chat_describe, parmes) : TI18N.GetLang(UnknownCode) + errorCode;

    /// <summary>The text with the values in it. What was filled in is never read as a placeholder itself.</summary>
    public static string GetErrorTipNodeDes(string chat_describe, params object?[]? parmes) =>
        Placeholder().Replace(chat_describe, match =>
        {
            if (!int.TryParse(match.Groups["at"].ValueSpan, CultureInfo.InvariantCulture, out var at)
                || at >= (parmes?.Length ?? 0))
                return match.Value;
            var value = Json.TextOf(parmes![at]);
            return match.Groups["function"].Value switch
            {
                "" => value,
                "GetItemName" => GetItemName(FerrowUtil.StringToLong(value)),
                "GetMapName" => GetMapName(FerrowUtil.StringToInt(value)),
                "GetSceneName" => GetSceneName(FerrowUtil.StringToInt(value)),
                "GetAchieveName" => GetAchieveName(FerrowUtil.StringToInt(value)),
                "GetJJCStageName" => GetJJCStageName(FerrowUtil.StringToInt(value)),
                "GetASByGrade" => SystemNotifyUtil.GetASByGrade(FerrowUtil.StringToInt(value)),
                "GetItemGradeStrByGrady" => SystemNotifyUtil.GetItemGradeStrByGrady(FerrowUtil.StringToInt(value)),
                _ => match.Value,
            };
        });

    /// <summary>The coloured name of a hero or an item.</summary>
    public static string GetItemName(long id)
    {
        if (DatasManager.Instance.GetData<HeroPbData>(id) is { } hero)
            return $"[C89BFF]{FerrowUtil.GetLanguageConfigValue(hero.name)}[-]";
        return GameLibrary.Instance().ItemStateList.TryGetValue(id, out var item)
            ? $"{FerrowUtil.Get16BitColorByGrade(item.grade)}{item.name}[-]"
            : "";
    }

    public static string GetMapName(int mapId) => Tables.Row<MapNode>(mapId)?.MapName ?? "";

    public static string GetSceneName(int sceneId) => Tables.Row<SceneNode>(sceneId)?.SceneName ?? "";

    public static string GetAchieveName(int id) =>
        Tables.Row<AchieveAllNode>(id)?.achievements_name ?? "";

    public static string GetJJCStageName(int id) => Tables.Row<GrandNode>(id)?.levelname ?? "";

    public static string GetASByGrade(int grade) => grade switch { 2 => "S", 3 => "S+", 4 => "SS", 5 => "SSS", _ => "A" };

    [GeneratedRegex(@"\[@(?:\$param(?<at>\d+)|(?<function>\w+)\(param(?<at>\d+)\))\]")]
    private static partial Regex Placeholder();

    private static SystemCommonNotifyNode? Find(int code) => Tables.Row<SystemCommonNotifyNode>(code);

    private static void Show(string text) => PlayerScreen.Current?.Tip(text);
}

// What notices and refusals both call a grade.
public static partial class SystemNotifyUtil
{
    public static string GetItemGradeStrByGrady(long arg) =>
        FerrowUtil.GetStringNameByGrade(arg is >= 1 and <= 19 ? (int)arg : 1);

    public static string GetASByGrade(long grade) => grade switch { 2 => "S", 3 => "SS", 4 => "SSS", 5 => "XS", _ => "A" };
}
