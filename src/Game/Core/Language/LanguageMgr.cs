using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The game's texts in the player's language, by key. They are read when the first is asked for, from whatever thread, and
/// again after a change of language.
/// </summary>
public sealed class LanguageMgr : Singleton<LanguageMgr>
{
    private static readonly Lock Reading = new();

    private Atlas? englishAtlas, arabicAtlas, polishAtlas, battleTextEnglish, battleTextArabic, battleTextPolish;

    public LanguageMgr() => Init();

    // Pictures that carry text. Each is there from the first time that its language is in use.
    public Atlas? EnglishAtlas => Find(ref englishAtlas, LanguageType.english, "Atlas/English/EnglishAtlas");

    public Atlas? ArabicAtlas => Find(ref arabicAtlas, LanguageType.arabic, "Atlas/Arabic/ArabicAtals");

    public Atlas? PolishAtlas => Find(ref polishAtlas, LanguageType.polish, "Atlas/Polish/PolishAtals");

    public Atlas? BattleTextEnglish => Find(ref battleTextEnglish, LanguageType.english, "Atlas/English/BattleTextEnglish");

    public Atlas? BattleTextArabic => Find(ref battleTextArabic, LanguageType.arabic, "Atlas/Arabic/BattleTextArabic");

    public Atlas? BattleTextPolish => Find(ref battleTextPolish, LanguageType.polish, "Atlas/Polish/BattleTextPolish");

    public Atlas? CnVipAtlas => Load("Atlas/UIVIP/UIVIP");

    private static Dictionary<string, string> Texts => Global.languageConfigDic ?? Read();

    /// <summary>Takes over the current language: always where its labels stand, the texts only if they were dropped.</summary>
    public void Init()
    {
        Global.labelConfigDic = [];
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

    /// <summary>How a label is laid out in the current language, or null where it stays as its template has it.</summary>
    public LabelConfig? GetLabelConfig(string key) => Global.labelConfigDic?.GetValueOrDefault(key);

    internal static void RegisterLabelConfigValue(string key, LabelConfig layout)
    {
        if (Global.labelConfigDic?.TryAdd(key, layout) == false)
            Log.Error("有相同键,键名为:" + key);
    }

    /// <summary>The text of a key as it is stored, or null.</summary>
    internal static string? Find(string? key) => key == null ? null : Texts.GetValueOrDefault(key);

    private static Atlas? Find(ref Atlas? kept, LanguageType language, string path)
    {
        if (kept == null && DataDefine.languageType == language)
            kept = Load(path);
        return kept;
    }

    private static Atlas? Load(string path) => Resources.Exists(path) ? Resources.Load<Atlas>(path) : null;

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
