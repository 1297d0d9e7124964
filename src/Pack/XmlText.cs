using System.Xml;
using System.Xml.Linq;

namespace Harbour.Pack;

/// <summary>Reads XML sources. What is broken in one is told with its line.</summary>
internal static class XmlText
{
    public static XElement Read(string file, string text)
    {
        try
        {
            return XDocument.Parse(text, LoadOptions.SetLineInfo).Root!;
        }
        catch (XmlException fault)
        {
            throw new SourceException(file, fault.LineNumber, fault.Message.ReplaceLineEndings(" "));
        }
    }
}
