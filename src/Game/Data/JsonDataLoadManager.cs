/*
 * Runs the start-up load of the game's tables as a routine spread over frames. StartLoadDatas
 * starts LoadData, which opens two bundles in jobs, one after the other, and hands their contents
 * to DatasManager. It then waits until DatasManager has stopped loading, builds the item list and
 * tells the callback and the event listeners. The routine shares isRunning with later calls, so
 * runs follow one another.
 */
using System.Collections;
using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Loads all tables at the game's start, and again after a change of language, while the game goes on.</summary>
public sealed class JsonDataLoadManager : MonoSingleton<JsonDataLoadManager>
{
    private const string PbBundle = "pbdatum.vorrel";
    private const string JsonBundle = "jsondatum.vorrel";

    private bool isRunning;

    /// <summary>All tables are there, and the items made from them.</summary>
    public bool LoadFinish { get; private set; }

    /// <summary>
    /// Holds one callback: a later StartLoadDatas replaces it, even while an earlier run is still
    /// going.
    /// </summary>
    public Action? OnFinish { get; private set; }

    public void StartLoadDatas(Action? onFinish)
    {
        OnFinish = onFinish;
        StartRoutine(LoadData());
    }

    protected override void Dispose() => Log.Info("JsonDataLoadManager disposed !!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!!");

    protected override void OnDestroyed() => Log.Info("OnDestroy -------------------------");

    private IEnumerator LoadData()
    {
        while (isRunning)
            yield return null;
        // No yield lies between the test above and this line, so of several waiting runs just one
        // goes on.
        isRunning = true;
        var datas = DatasManager.Instance;
        datas.JsonDataIsLoadOver = false;
        LoadFinish = false;

        // Rows look up texts from several threads: those come first.
        yield return Jobs.Start(static () => LanguageMgr.Instance);
        var tables = Jobs.Start(static () => Open(PbBundle, static bytes => bytes));
        yield return tables;
        // A missing bundle gives null and is skipped; the run still reaches its end and reports
        // that it finished.
        if (tables.Result != null)
            datas.LoadAllPbDatas(tables.Result);
        var texts = Jobs.Start(static () => Open(JsonBundle, Encoding.UTF8.GetString));
        yield return texts;
        if (texts.Result != null)
            datas.LoadAllJsonDatas(texts.Result);
        while (datas.IsLoading)
            yield return Wait.FrameEnd;

        datas.JsonDataIsLoadOver = true;
        isRunning = false;
        LoadFinish = true;
        // No yield follows the flags above, so the items exist before another routine, the
        // callback or a listener gets its turn.
        Global.InitItemList();
        OnFinish?.Invoke();
        var finished = EventLoadDatumFinish.Get().reset();
        EventManager.Instance.Trigger(finished);
        finished.Recyle();
    }

    /// <summary>
    /// Runs inside a job, so read must not rely on the main thread. Two assets with one name make
    /// ToDictionary throw.
    /// </summary>
    private static Dictionary<string, T>? Open<T>(string bundle, Func<byte[], T> read)
    {
        if (Resources.Bytes(bundle) is { } file)
            return AssetBundle.Read(file).ToDictionary(asset => asset.Key, asset => read(asset.Value));
        Log.Error($"There is no \"{bundle}\"");
        return null;
    }
}
