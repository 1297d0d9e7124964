using System.Diagnostics.CodeAnalysis;
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// The server's notices by their number, and the functions that their texts call: each makes words of a number, or nothing where
/// its row is missing.
/// </summary>
public static partial class SystemNotifyUtil
{
    private const int ByLevel = 1;

    /// <summary>Those that a text for everybody may call.</summary>
    private static readonly Func<long, string>[] Functions =
    [
        GetItemSuitName, GetItemGradeStrByGrady, GetItemName, GetItemCount, GetMapName, GetSceneName, GetASByGrade, GetWorldName,
    ];

    public static bool GetCommonNotifyNodeData(int codeId, [NotNullWhen(true)] out SystemCommonNotifyNode? node) =>
        (node = Tables.Row<SystemCommonNotifyNode>(codeId)) != null;

    /// <summary>The notice's text with the message's values in it.</summary>
    public static string Fill(SystemCommonNotifyNode node, JsonMap message)
    {
        var text = new StringEnricher { calculator = name =>
            Json.TryNumber<double>(message.GetValueOrDefault(name), out var number) ? number : 0 };
        text.RegisterStringGetter(name => message.GetValueOrDefault(name) is var told && told is int or long
            ? FerrowUtil.Amount(Convert.ToInt64(told, CultureInfo.InvariantCulture)) : ChatText.Name(Json.TextOf(told)));
        foreach (var function in Functions)
            text.RegisterFunction(function);
        return text.EnrichString(node.chat_describe);
    }

    /// <summary>An item or a hero in the colour of their grade.</summary>
    public static string GetItemName(long itemId)
    {
        var items = GameLibrary.Instance().ItemStateList;
        if (items.TryGetValue(itemId, out var item))
            return $"{FerrowUtil.Get16BitColorByGrade(item.grade)}{item.name}[-]";
        if (DatasManager.Instance.GetData<HeroPbData>(itemId) is not { } hero)
            return "";
        if (items.TryGetValue(hero.soulGem, out var token))
            return $"{FerrowUtil.Get16BitColorByGrade(token.grade)}{FerrowUtil.GetLanguageConfigValue(hero.name)}[-]";
        GameDebug.LogError($"道具数据表异常{hero.soulGem}", DebugLevel.Exception);
        return "";
    }

    public static string GetItemCount(long count) => count < 2 ? "" : string.Create(CultureInfo.InvariantCulture, $"X{count}");

    /// <summary>A colour from 1 to 21 as a mark in a text.</summary>
    public static string GetColor(long colour) => colour is >= 1 and <= 21 ? TI18N.GetLang(102180 + (int)colour) : "";

    /// <summary>The name of an item's grade; that of the first for a grade that there isn't.</summary>
    public static string GetItemSuitName(long itemId) =>
        GameLibrary.Instance().ItemStateList.GetValueOrDefault(itemId)?.suit_name ?? "";

    public static string GetMapName(long mapId) => Tables.Row<MapNode>((int)mapId)?.MapName ?? "";

    public static string GetSceneName(long mapId) => Tables.Row<SceneNode>((int)mapId)?.SceneName ?? "";

    public static string GetWorldName(long bossId) =>
        Tables.Row<MonsterAttrNode>((int)bossId)?.name ?? "";

    /// <summary>The level that opens a function; nothing for one that opens otherwise.</summary>
    public static string GetUnlockNeedLevel(int id) =>
        Tables.Row<UnLockFunctionNode>(id) is { unlock_system_type: ByLevel } row
            ? row.condition_parameter.ToString(CultureInfo.InvariantCulture)
            : "";
}
