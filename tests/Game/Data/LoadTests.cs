/*
 * Runs JsonDataLoadManager on bundles that exist only in memory. The test class is itself the
 * resource source: Bundle writes an asset bundle into files, and Find hands it out when the loader
 * asks for its key. Bundles have to be in place before Load, which runs frames until the loader
 * reports its end. The rows land in shared tables, so the constructor and Dispose reset static
 * state that would carry over between tests.
 */
using Harbour.Engine;
using Oremond;
using PB_Datas;

namespace Harbour.Game.Tests;

/// <summary>Loads small bundles through the whole flow.</summary>
public sealed class LoadTests : IDisposable, IResourceSource
{
    private readonly Host host = new();
    private readonly LogLines log = new();
    private readonly Dictionary<string, byte[]> files = [];

    public LoadTests()
    {
        Resources.Use(this);
        Global.languageConfigDic = null;
        Game.recordNodeDic.Clear();
    }

    public void Dispose()
    {
        Global.languageConfigDic = null;
        ChangeLanguage.isInit = false;
        log.Dispose();
        host.Dispose();
    }

    /// <summary>
    /// Null means that there is no such bundle. Otherwise the bytes come through a function, to be
    /// fetched when it is called.
    /// </summary>
    public Func<byte[]>? Find(string key) => files.TryGetValue(key, out var file) ? () => file : null;

    [Fact]
    public void What_is_missing_or_broken_is_logged_and_the_rest_loads()
    {
        // 0xFF begins a number that never ends, so HeroPbData can't be read. The other table holds
        // one row of six bytes: 8, 7 is ID 7, and 0x12, 2 announces the two letters of Key.
        Bundle("pbdatum.vorrel", ("HeroPbData", [0xFF]), ("BattleConfigData", [0x12, 6, 8, 7, 0x12, 2, .. "ab"u8]));
        // Row 2 lacks its value and must be logged and left out while row 1 stays.
        Bundle("jsondatum.vorrel", ("parameter", [.. "{\"1\":{\"parameter_value\":5},\"2\":{}}"u8]), ("nobody", []));
        var events = 0;
        EventManager.Instance.AddListener<EventLoadDatumFinish>(_ => events++);

        Load();

        Assert.Equal("ab", DatasManager.Instance.GetData<BattleConfigData>(7)!.Key);
        Assert.Null(DatasManager.Instance.GetDatas<HeroPbData>());
        Assert.Equal([1], QvDataNodeTable<ParameterNode>.GetSingleton().DataNodeList!.Keys);
        Assert.Contains(log.Errors, line => line.Contains("HeroPbData\" can't be read"));
        Assert.Contains(log.Errors, line => line.Contains("no table \"SkinData\""));
        Assert.Contains(log.Errors, line => line.Contains("no table \"hero\""));
        Assert.Contains(log.Errors, line => line.Contains("ParameterNode") && line.Contains("row 2"));
        // The finish is announced once, whatever failed on the way.
        Assert.Equal(1, events);
    }

    [Fact]
    public void Without_bundles_the_load_still_ends()
    {
        // With files empty, Find returns null for whatever is asked.
        Load();
        Assert.Equal(2, log.Errors.Count);
        Assert.True(DatasManager.Instance.JsonDataIsLoadOver);
    }

    [Fact]
    public void The_first_record_of_a_request_holds()
    {
        Bundle("jsondatum.vorrel", ("Record", [.. """{"1":{"messaID_req":9,"desc_req":"a"},"2":{"messaID_req":9,"desc_req":"b"}}"""u8]));
        Load();
        // Both records have request number 9 and the first one stays, whereas DatasManager lets
        // the later row win.
        Assert.Equal("a", Game.recordNodeDic[9].desc_req);
    }

    [Fact]
    public void A_load_that_is_asked_for_during_another_follows_it()
    {
        Bundle("jsondatum.vorrel", ("parameter", [.. "{\"1\":{\"parameter_value\":5}}"u8]));
        var ends = 0;
        JsonDataLoadManager.Instance.StartLoadDatas(null);
        host.Frame();
        // Set while the first load is under way, and put back to false by Dispose.
        ChangeLanguage.isInit = true;
        DatasManager.Instance.JsonDataIsLoadOver = false;
        // The first load was given no callback, yet ends has to reach 2, so this callback must be
        // called twice. The second load must not double the rows.
        JsonDataLoadManager.Instance.StartLoadDatas(() => ends++);
        Assert.True(host.RunUntil(() => ends == 2));
        Assert.Single(QvDataNodeTable<ParameterNode>.GetSingleton().DataNodeList!);
    }

    private void Load()
    {
        JsonDataLoadManager.Instance.StartLoadDatas(null);
        Assert.True(host.RunUntil(() => JsonDataLoadManager.Instance.LoadFinish));
    }

    private void Bundle(string name, params (string Name, byte[] Bytes)[] assets) =>
        files[name] = AssetBundle.Write(assets.Select(asset => KeyValuePair.Create(asset.Name, asset.Bytes)));
}
