using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>How points are gathered before they are sent.</summary>
public static class BuriedVariable
{
    /// <summary>Seconds between two uploads.</summary>
    public const float INTERVAL = 10;

    /// <summary>So many points are sent without waiting.</summary>
    public const int DATAUPPER = 1000;
}

/// <summary>One thing that a player did, or that happened to them. The names are those under which it is sent.</summary>
public sealed class BuriedPointInfo
{
    public string imei = "";
    public string player_id = "";
    public string op_module = "";
    public string op = "";
    public string op_time = "";
    public string m_model = "";
    public string diamond = "";
    public int level;

    /// <summary>Nothing fills it, but the service expects it.</summary>
    public string? json_data;
    public string? remark;
}

/// <summary>
/// Tells the analytics service what players do: single points at once, the others together. Points from before the login wait
/// until player and server are known. Nothing waits for the service, or minds when it can't be reached.
/// </summary>
public sealed class BuriedPointMgr : MonoSingleton<BuriedPointMgr>
{
    private readonly List<BuriedPointInfo> batch = [];
    private readonly List<BuriedPointInfo> held = [];
    private bool isReady;

    /// <summary>Records a point; together with others, or at once.</summary>
    public static void BuriedPointCall(ModuleType moduleType, ModuleInstructType moduleInstructType, bool isUnify,
        string? supplement = null) =>
        Instance.Add(PointOf(moduleType, moduleInstructType, supplement), moduleInstructType == ModuleInstructType.CloseGame,
            isUnify);

    protected override void OnStarted() => CallEvery(() => Upload(batch), BuriedVariable.INTERVAL, BuriedVariable.INTERVAL);

    protected override void OnFrame()
    {
        isReady |= playerData.GetInstance().selfData.playerId != 0 && Global.SelectedServer is { areaId: not 0 };
        if (isReady)
            UploadHeld();
        if (batch.Count >= BuriedVariable.DATAUPPER)
            Upload(batch);
    }

    private static string PlayerId() => playerData.GetInstance().selfData.playerId.ToString(CultureInfo.InvariantCulture);

    private static BuriedPointInfo PointOf(ModuleType module, ModuleInstructType action, string? remark) => new()
    {
        imei = Device.Id,
        player_id = PlayerId(),
        op_module = module.ToString(),
        op = action.ToString(),
        op_time = new DateTimeOffset(Time.UtcNow).ToUnixTimeSeconds().ToString(CultureInfo.InvariantCulture),
        m_model = Device.Model,
        diamond = playerData.GetInstance().baginfo.diamond.ToString(CultureInfo.InvariantCulture),
        level = playerData.GetInstance().selfData.level,
        remark = remark,
    };

    private static void Upload(List<BuriedPointInfo> points)
    {
        if (points.Count == 0)
            return;
        Web.PostForm(Global.GetBuriedUrl(),
        [
            new("access_code", ServiceKeys.Analytics),
            new("area", (Global.SelectedServer?.areaId ?? 1).ToString(CultureInfo.InvariantCulture)),
            new("data", Jsontext.WriteData(points.ToArray()).ToString()),
        ]);
        points.Clear();
    }

    private void Add(BuriedPointInfo point, bool isLast, bool isUnify)
    {
        if (isLast)
            UploadHeld();
        if (!isLast && !isReady)
            held.Add(point);
        else if (isUnify)
            batch.Add(point);
        else
            Upload([point]);
    }

    private void UploadHeld()
    {
        foreach (var point in held)
        {
            if (point.player_id == "0")
                point.player_id = PlayerId();
        }

        Upload(held);
    }
}
