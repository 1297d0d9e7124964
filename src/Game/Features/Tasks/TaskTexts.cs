using System.Globalization;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Words about tasks: their names, and what is to be done with how much of it is done.</summary>
internal static partial class TaskTexts
{
    private const int MainPrefix = 101272, SidePrefix = 101273;

    /// <summary>How the tables name colours.</summary>
    private static readonly string[] Colours = ["009944", "e4007f", "7d0022", "eb6100", "ff0000", "00a0e9"];

    /// <summary>"Main: " or "Side: ", by the row's type.</summary>
    public static string Prefix(int type) => type switch
    {
        0 => TI18N.GetLang(MainPrefix),
        >= 1 and <= 9 => TI18N.GetLang(SidePrefix),
        _ => "",
    };

    /// <summary>What is to be done, with the counts of both targets.</summary>
    public static string Goal(TaskDataNode row, int task, bool fromStart = false)
    {
        var text = row.require;
        for (var i = 0; i < Colours.Length; i++)
            text = text.Replace($"c{i + 1}", Colours[i], StringComparison.Ordinal);
        if (row.requiretype == TaskKind.Level)
            return fromStart ? text : Ahead(text);
        if (!text.Contains("%d", StringComparison.Ordinal))
            return text;
        var (first, second) = Targets(row, task);
        return text.Replace($"%d{first}", $"{(fromStart ? 0 : Done(row.requiretype, first, task))}", StringComparison.Ordinal)
            .Replace($"%d{second}", $"{(fromStart ? 0 : Done(row.requiretype, second, task))}", StringComparison.Ordinal);
    }

    /// <summary>"Win 1-1 and 1-2", without what is won already.</summary>
    private static string Ahead(string text) => SeveralLevels().Replace(text, static found =>
    {
        var (chapter, first, last) = (Number(found, 1), Number(found, 2), Number(found, 4));
        while (first < last && GameLibrary.LevelStar(chapter * 100 + first * 2 - 1) > 0)
            first++;
        return first == last ? $"{chapter}-{last}" : $"{chapter}-{first}{found.Groups[3].Value}{chapter}-{last}";
    });

    private static int Number(Match found, int group) => int.Parse(found.Groups[group].ValueSpan, CultureInfo.InvariantCulture);

    [GeneratedRegex(@"(\d+)-(\d+)(\D+)\1-(\d+)")]
    private static partial Regex SeveralLevels();

    /// <summary>Who has a task for the player, or waits to hear that one is done.</summary>
    public static string TalkTo(long who) => Tables.Row<NPCNode>(who) is { } person
        ? string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("TaskFromWhom"), person.npcname)
        : "";

    /// <summary>The level from which a task is open, and how far it is; nothing once it is reached.</summary>
    public static string FromLevel(int level) => playerData.GetInstance().selfData.level >= level ? ""
        : string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("TaskFromLevel"), level, WayTo(level));

    /// <summary>How much experience the player lacks for a level.</summary>
    public static string WayTo(int level)
    {
        var role = playerData.GetInstance().selfData;
        var levels = QvDataNodeTable<PlayerLevelUpNode>.GetSingleton();
        var missing = Enumerable.Range(role.level, Math.Max(0, level - role.level)).Sum(at => (long)(levels.FindDataByType(at)?.exp ?? 0)) - role.exprience;
        return string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("ExperienceToGo"), FerrowUtil.Amount(Math.Max(1, missing)));
    }

    /// <summary>How much of a target is done, never more than is wanted.</summary>
    public static int Done(int kind, long target, int task)
    {
        if (kind == TaskKind.Items)
            return (int)GoodsDataOperation.Instance.GetItemCountById(target);
        var done = TaskManager.Single().CountsOf(kind)?.GetValueOrDefault(target) ?? 0;
        if (TaskManager.Single().WantedOf(kind)?.GetValueOrDefault(task) is not { } wanted)
            return done;
        if (target == wanted.opt4)
            done = (int)Math.Min(done, wanted.opt5);
        return target == wanted.opt6 ? (int)Math.Min(done, wanted.opt7) : done;
    }

    /// <summary>The task's targets: as the server told them, else as the tables say.</summary>
    private static (long First, long Second) Targets(TaskDataNode row, int task)
    {
        if (TaskManager.Single().WantedOf(row.requiretype)?.GetValueOrDefault(task) is { } wanted)
            return (wanted.opt4, wanted.opt6);
        if (row.requiretype is TaskKind.Kill or TaskKind.Items)
            return (row.idAndcountDic.Keys.ElementAtOrDefault(0), row.idAndcountDic.Keys.ElementAtOrDefault(1));
        if (row.requiretype == TaskKind.Drops)
            return (ThingAt(row.opt2, 0), ThingAt(row.opt2, 1));
        var places = row.requiretype == TaskKind.Gather ? row.opt5 : row.Places.Ids;
        return (ThingAt(places?.ElementAtOrDefault(0) ?? 0, 0), ThingAt(places?.ElementAtOrDefault(1) ?? 0, 0));
    }

    private static long ThingAt(long place, int line) =>
        Tables.Row<CollectNode>(place)?.collectid is { } things && line < things.GetLength(0) ? things[line, 0] : 0;
}
