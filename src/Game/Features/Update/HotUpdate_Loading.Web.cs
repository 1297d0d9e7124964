using System.Collections;
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Compares the files here with those of the server, and fetches what is new.
public sealed partial class HotUpdate_Loading
{
    private const string VersionName = "CurrentVersion.txt";
    private const string VERSION_FILE = UpdateFolder.List;

    /// <summary>A line this slow still gets its files, in kilobytes a second.</summary>
    private const float SlowestLine = 16;

    /// <summary>On a machine that does much else even a short answer takes a while: a fault is only told after that.</summary>
    private const float Patience = 10;

    private OrderedDictionary<string, ABundleSources> LocalResVersion = [];
    private OrderedDictionary<string, ABundleSources> ServerResVersion = [];

    /// <summary>What is still to be fetched; the first is on its way.</summary>
    private readonly List<string> NeedDownFiles = [];
    private float needDownloadServerResSize;
    private float downsize;

    /// <summary>A size as the question before a download tells it.</summary>
    public static string SizeOf(float kilobytes) => Short(kilobytes, 1) + (kilobytes <= 1024 ? "Kb." : "Mb.");

    /// <summary>What has arrived, of all.</summary>
    public static string AmountOf(float done, float all)
    {
        return Text(done) + "/" + Text(all);

        static string Text(float kilobytes) => Short(kilobytes, 2) + (kilobytes <= 1024 ? "K" : "M");
    }

    private static string Short(float kilobytes, int digits) =>
        Math.Round(kilobytes <= 1024 ? kilobytes : kilobytes / 1024.0, digits).ToString(CultureInfo.InvariantCulture);

    private static WebReply Fetch(string name, float limitSeconds) =>
        Web.Get(Global.SERVER_RES_URL + string.Join('/', name.Split('/').Select(Uri.EscapeDataString)), limitSeconds);

    private void GetVersion() => update = StartRoutine(GetWebVersion());

    private IEnumerator GetWebVersion()
    {
        tipLabel.Text = TI18N.GetLang("UI_guide_012");
        progressBar_liner.Value = 0;
        var stamp = Fetch(VersionName, Patience);
        yield return stamp;
        if (stamp.Error is null)
        {
            tipLabel.Text = TI18N.GetLang("UI_guide_011");
            progressBar_liner.Value = 1;
            if (stamp.Text == folder!.Read(VersionName))
            {
                LoadScene();
                yield break;
            }

            var list = Fetch(VERSION_FILE, Patience);
            yield return list;
            ServerResVersion = ABundleSources.Read(list.Error is null ? list.Text : "");
        }

        // A list without a file isn't one: it never empties the folder.
        if (stamp.Error != null || ServerResVersion.Count == 0)
        {
            Ask(TI18N.GetLang("UI_guide_013"), GetVersion);
            yield break;
        }

        var compared = Jobs.Start(() => Try(CompareVersion));
        yield return compared;
        if (!compared.Result)
        {
            SetCurrent();
        }
        else if (NeedDownFiles.Count == 0 && LocalResVersion.Keys.All(ServerResVersion.ContainsKey))
        {
            tipLabel.Text = TI18N.GetLang("UI_guide_005");
            LoadScene();
        }
        else if (NeedDownFiles.Count > 0 && Network.IsMobile)
        {
            Ask(TI18N.GetLang("UI_guide_007") + SizeOf(needDownloadServerResSize), DownloadBegin);
        }
        else
        {
            DownloadBegin();
        }
    }

    /// <summary>
    /// Finds what must be fetched: what is new, has changed or has gone, unless it has arrived in an earlier try.
    /// </summary>
    private void CompareVersion()
    {
        (needDownloadServerResSize, downsize) = (0, 0);
        NeedDownFiles.Clear();
        LocalResVersion = ABundleSources.Read(folder!.Read(VERSION_FILE));
        foreach (var file in Offered())
        {
            var isHere = LocalResVersion.GetValueOrDefault(file.AssetName)?.AssetHash == file.AssetHash
                && folder.Has(file.AssetName);
            if (!isHere && !folder.HasArrived(file))
                AddNeedDownFiles(file.AssetName);
        }
    }

    /// <summary>Names that end with ".zip" are other forms of files.</summary>
    private IEnumerable<ABundleSources> Offered() =>
        ServerResVersion.Values.Where(static f => !f.AssetName.EndsWith(".zip", StringComparison.Ordinal));

    private void AddNeedDownFiles(string fileName)
    {
        var name = isUseZip ? fileName + ".zip" : fileName;
        NeedDownFiles.Add(name);
        needDownloadServerResSize += ServerResVersion.GetValueOrDefault(name)?.AssetFileSize ?? 0;
    }

    private void DownloadBegin() => update = StartRoutine(DownLoadRes());

    private IEnumerator DownLoadRes()
    {
        tipLabel1.Text = TI18N.GetLang("UI_guide_004");
        tipLabel1.Object.Active = true;
        while (NeedDownFiles is [var name, ..])
        {
            var size = ServerResVersion.GetValueOrDefault(name)?.AssetFileSize ?? 0;
            var reply = Fetch(name, Patience + size / SlowestLine);
            yield return reply;
            var kept = Jobs.Start(() => reply.Error is null && ReplaceLocalRes(name, reply.Bytes));
            yield return kept;
            if (!kept.Result)
            {
                SetCurrent();
                yield break;
            }

            NeedDownFiles.RemoveAt(0);
            downsize += size;
            tipLabel.Text = AmountOf(downsize, needDownloadServerResSize);
            progressBar_liner.Value = needDownloadServerResSize > 0 ? downsize / needDownloadServerResSize : 1;
        }

        var replaced = Jobs.Start(() => Try(() => folder!.Replace([.. Offered()])));
        yield return replaced;
        if (!replaced.Result)
        {
            // What has arrived makes room, should the disk be full.
            Try(folder!.Forget);
            SetCurrent();
            yield break;
        }

        tipLabel1.Object.Active = false;
        tipLabel.Text = TI18N.GetLang("UI_guide_008");
        progressBar_liner.Value = 1;
        LoadScene();
    }

    /// <summary>A new try begins with the lists, which may have changed; what has arrived stays.</summary>
    private void SetCurrent() => Ask(TI18N.GetLang("UI_guide_006"), GetVersion);

    /// <summary>Keeps a file that has arrived. False when it isn't what was listed, or can't be kept.</summary>
    private bool ReplaceLocalRes(string fileName, byte[] body) => Try(() =>
    {
        var file = ServerResVersion[isUseZip ? fileName[..^".zip".Length] : fileName];
        if (isUseZip)
            body = Unzip(ServerResVersion.GetValueOrDefault(fileName), file, body);
        if (!file.Fits(body))
            throw new InvalidDataException($"{fileName} isn't what was listed");
        folder!.Keep(file, body);
    });

    private static byte[] Unzip(ABundleSources? zip, ABundleSources file, byte[] body)
    {
        if (zip?.Fits(body) != true)
            throw new InvalidDataException($"{file.AssetName} has no such zipped form");
        var name = Path.GetFileName(file.AssetName);
        return AssetBundle.Read(body).FirstOrDefault(e => Path.GetFileName(e.Key) == name).Value ?? [];
    }
}
