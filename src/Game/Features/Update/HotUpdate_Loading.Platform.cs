using System.Collections;
using System.Security.Cryptography;
using Harbour.Engine;

namespace Harbour.Game;

// Some platforms deliver files beside the application. They are unpacked once, in place of an update over the network.
public sealed partial class HotUpdate_Loading
{
    private const string Platform = "com.sdk.API";

    /// <summary>The platform may answer with <see cref="SetGoogleOBBPath"/>; a desktop never does.</summary>
    private void GetAndroidPlatform()
    {
        if (PublisherFacades.Open(Platform) is not { } platform)
        {
            Finish();
            return;
        }

        GetVersion();
        platform.Call("GetAndroidPlatform");
    }

    /// <summary>The platform's answer: the folder of its files, or an empty text.</summary>
    public void SetGoogleOBBPath(string path)
    {
        if (isLeaving)
            return;
        StopRoutine(update);
        if (path.Length == 0 || folder is null)
            Finish();
        else
            update = StartRoutine(CopyWithComa(path));
    }

    private void Finish()
    {
        Settings.Set(IsOk, "Ok");
        LoadScene();
    }

    private IEnumerator CopyWithComa(string path)
    {
        tipLabel.Text = TI18N.GetLang("UI_guide_010");
        IsWaitToLogin = true;
        var unpacked = Jobs.Start(() => Try(() =>
        {
            if (!Directory.GetFiles(path, "*.obb*").Order(StringComparer.Ordinal).Any(f => Try(() => UnZip(f))))
                throw new InvalidDataException("nothing could be unpacked");
        }));
        yield return unpacked;
        IsWaitToLogin = false;
        if (unpacked.Result)
            Finish();
        else
            Ask(TI18N.GetLang("UI_guide_006"), () => SetGoogleOBBPath(path));
    }

    /// <summary>All files of the archive together, or none.</summary>
    private void UnZip(string zipFile)
    {
        folder!.Forget();
        var files = AssetBundle.Read(File.ReadAllBytes(zipFile)).Where(static e => !e.Key.EndsWith('/')).ToArray();
        var list = ABundleSources.Read(string.Concat(files.Select(static f =>
            new ABundleSources(f.Key, f.Value.Length / 1024f, Convert.ToHexString(SHA256.HashData(f.Value))))));
        if (list.Count != files.Length)
            throw new InvalidDataException($"{Path.GetFileName(zipFile)} names files outside its folder");
        foreach (var (name, bytes) in files)
            folder.Keep(list[name], bytes);
        folder.Replace(list.Values);
    }
}
