namespace Harbour.Game;

/// <summary>Texts and marks of items and equipment.</summary>
public static class DataHelp
{
    private const int Comma = 100460;

    /// <summary>A chat message came in the last seconds: the horn waits.</summary>
    public static bool isTime;

    /// <summary>The sprite in the corner of an item of that kind; most have none.</summary>
    public static string CheckCorner(int type) => type switch
    {
        3 or 29 => "materialdebris",
        6 => "linghunshi",
        18 => "pifu",
        _ => "",
    };

    /// <summary>The name of the place where equipment is worn, 1 to 6.</summary>
    public static string CheckPlace(int index) => index is >= 1 and <= 6 ? TextOf(120000 + index) : "";

    /// <summary>Who may wear a piece of equipment: 0 to 6.</summary>
    public static string CheckLimit(int limit) => limit is >= 0 and <= 6 ? TextOf(120007 + limit) : "";

    public static string CheckLimit(IEnumerable<int>? limits) => Listed((limits ?? []).Select(CheckLimit));

    /// <summary>Names with the language's comma between them.</summary>
    public static string Listed(IEnumerable<string> names) =>
        string.Join(TextOf(Comma), names.Select(static name => name.Trim()).Where(static name => name.Length > 0));

    /// <summary>A line for each attribute that is raised. The list is in the order of <see cref="AttrType"/>.</summary>
    public static string GetEquipSiteArr(float[]? values, bool isIntensify)
    {
        var texts = HeroAttributeData.Instance;
        return string.Join('\n', (values ?? []).Index().Where(static v => v.Item > 0)
            .Select(v => $"{texts.GetHeroAttribute(v.Index)}  +{texts.AttributeShowHandle(isIntensify && v.Item >= 1 ? MathF.Round(v.Item) : v.Item, (AttrType)v.Index)}"));
    }

    private static string TextOf(int key) => FerrowUtil.GetLanguageConfigValue(key.ToString());
}
