using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The game's texts in the player's language, by key. They are read when the first is asked for, from whatever thread, and
/// again after a change of language.
/// </summary>
public sealed class LanguageMgr : Singleton<LanguageMgr>
{
    private static readonly Lock Reading = new();

    public LanguageMgr() => Init();

    private static Dictionary<string, string> Texts => Global.languageConfigDic ?? Read();

    /// <summary>Takes over the current language: always where its labels stand, the texts only if they were dropped.</summary>
    public void Init()
    {
        TableMgr.Instance.LoadLanguageConfigXML(ChangeLanguage.GetXMLTypePath());
        _ = Texts;
    }

    /// <summary>Reads the texts of the current language in place of those there are.</summary>
    public void RegisterLanguageConfigInfos()
    {
        lock (Reading)
            Global.languageConfigDic = ParseLanguageConfigJson();
    }

    /// <summary>The text of a key, with its line breaks; empty when there is none.</summary>
    public string GetTextValue(string? key) => Find(key)?.Replace("\\n", "\n") ?? "";

    /// <summary>The text of a key as it is stored, or null.</summary>
    internal static string? Find(string? key) => key == null ? null : Texts.GetValueOrDefault(key);

    private static Dictionary<string, string> Read()
    {
        lock (Reading)
            return Global.languageConfigDic ??= ParseLanguageConfigJson();
    }

    private static Dictionary<string, string> ParseLanguageConfigJson()
    {
        var texts = new Dictionary<string, string>();
        var path = ChangeLanguage.GetLanguageconfigPath("jsondata/languageconfig");
        if (Resources.Bytes(path) is not { Length: > 0 } file)
        {
            Log.Warning($"There are no texts at \"{path}\"");
            return texts;
        }

        if (Jsontext.ReadeData(file) is not JsonMap rows)
        {
            GameDebug.LogError("不是json格式策划查看表", DebugLevel.Exception);
            return texts;
        }

        foreach (var row in rows.Values)
        {
            var key = AscertainUtil.TryGetString(row as JsonMap, "id", "");
            if (!texts.TryAdd(key, AscertainUtil.TryGetString(row as JsonMap, "value", "")))
                GameDebug.LogError("策划多语言配置表中有重复的KEY,KEY:       " + key, DebugLevel.None);
        }

        return texts;
    }
}
