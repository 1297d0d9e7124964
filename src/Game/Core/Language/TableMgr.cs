/*
 * Fills Global.labelConfigDic with the label layouts of one language. LanguageMgr.Init empties
 * that dictionary, then passes in the type that ChangeLanguage picks for the language; each XML
 * element becomes a LabelConfig and goes back through LanguageMgr.RegisterLabelConfigValue.
 */
using System.Xml;
using System.Xml.Linq;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The files that say where labels stand in each language.</summary>
public enum XMLType
{
    /// <summary>
    /// The member names are file names too: english gives ELabelConfigLanguage, read from
    /// "Config/ELabelConfigLanguage". Renaming one breaks its loading.
    /// </summary>
    ScriptLanguage, UILanguage, LabelConfigLanguage, ELabelConfigLanguage, YLabelConfigLanguage, ALabelConfigLanguage,
    PLabelConfigLanguage,
}

/// <summary>Reads the files of <see cref="XMLType"/>. Labels without an entry stay as their template has them.</summary>
public sealed class TableMgr : Singleton<TableMgr>
{
    public void LoadLanguageConfigXML(XMLType type)
    {
        if (Resources.Bytes($"Config/{type}") is not { } file)
            return;
        try
        {
            // The whole document is parsed before the first entry is registered, so malformed XML
            // adds nothing. Of entries with the same key the first stays.
            foreach (var entry in XElement.Load(new MemoryStream(file)).Elements())
                LanguageMgr.RegisterLabelConfigValue(Text(entry, "key"), Read(entry));
        }
        catch (XmlException exception)
        {
            Log.Error($"\"Config/{type}\" can't be read: {exception.Message}");
        }
    }

    private static LabelConfig Read(XElement entry) => new()
    {
        posX = FerrowUtil.StringToFloat(Text(entry, "posX")),
        posY = FerrowUtil.StringToFloat(Text(entry, "posY")),
        spacingX = FerrowUtil.StringToFloat(Text(entry, "spacingX")),
        fontSize = FerrowUtil.StringToInt(Text(entry, "fontSize")),
        sizeX = FerrowUtil.StringToInt(Text(entry, "sizeX")),
        sizeY = FerrowUtil.StringToInt(Text(entry, "sizeY")),
        overflow = (Overflow)FerrowUtil.StringToInt(Text(entry, "overflow")),
        alignment = (TextAlign)FerrowUtil.StringToInt(Text(entry, "alignment")),
    };

    /// <summary>
    /// A missing attribute reads as empty text, not null.
    /// </summary>
    private static string Text(XElement entry, string name) => entry.Attribute(name)?.Value ?? "";
}
