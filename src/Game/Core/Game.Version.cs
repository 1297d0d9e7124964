using System.Collections;
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Whether this version may still play.
public partial class Game
{
    /// <summary>The list of versions doesn't name this one, or hasn't been read.</summary>
    public static bool isoldversion = true;

    /// <summary>Asks which versions may play, and whether there is something newer.</summary>
    public IEnumerator VersionLoad()
    {
        var reply = Web.Get(Global.inserverip + "version.txt");
        yield return reply;
        if (reply.Error != null)
        {
            Log.Warning("The list of versions can't be read: " + reply.Error);
            Control.Tip(102164);
            yield break;
        }

        var site = Global.MainSiteUrl;
        var channel = Global.GetChannelMC((int)DataDefine.platformType).ToString(CultureInfo.InvariantCulture);
        if (Jsontext.ReadeData(reply.Text) is JsonMap channels && channels.GetValueOrDefault(channel) is JsonMap versions)
        {
            site = Json.TextOf(versions.GetValueOrDefault("download")) ?? "";
            foreach (var line in versions.GetValueOrDefault("ver") as IEnumerable ?? Array.Empty<string>())
                ReadVersion(Json.TextOf(line) ?? "");
        }

        if (isoldversion && DataDefine.platformType == PLATFOEMTYPE.OFFICIAL)
            HintBox.Instance.InitUI(TI18N.GetLang(101927), () => Browser.Open(site), Host.Quit, "确认", "取消");
    }

    /// <summary>
    /// A line has a name, a version, and for this version how new its resources are: above 1 there are newer ones.
    /// </summary>
    private static void ReadVersion(string line)
    {
        var fields = line.Split('\t');
        if (fields.Length < 2 || fields[1] != DataDefine.ClientVersion)
            return;
        isoldversion = false;
        if (fields.Length > 2 && double.TryParse(fields[2], CultureInfo.InvariantCulture, out var newest))
            DataDefine.isUpdate = newest > 1;
    }
}
