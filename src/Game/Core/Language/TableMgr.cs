using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The files that say where labels stand in each language.</summary>
public enum XMLType
{
    ScriptLanguage, UILanguage, LabelConfigLanguage, ELabelConfigLanguage, YLabelConfigLanguage, ALabelConfigLanguage, PLabelConfigLanguage,
}

/// <summary>Reads the files of <see cref="XMLType"/>.</summary>
public sealed class TableMgr : Singleton<TableMgr>
{
    public void LoadLanguageConfigXML(XMLType type) => NotYet.Built("TableMgr.LoadLanguageConfigXML");
}
