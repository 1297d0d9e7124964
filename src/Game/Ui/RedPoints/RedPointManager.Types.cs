using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Told that the red points of a kind have changed.</summary>
public delegate void FreshRedPointState();

/// <summary>The dot on a main button, and the kind of news that lights it.</summary>
public readonly record struct RPointData(EnumRedPoint type, SceneObject obj);

// What the game finds out by itself: flags of a kind, which the lists of heroes and buttons ask for, and the things of a kind
// that wait, any of which lights the main button.
public sealed partial class RedPointManager
{
    /// <summary>Tells the list of heroes that flags have changed.</summary>
    private const uint FlagsChanged = 1297;

    private readonly OrderedDictionary<int, List<int>?> redList = [];

    /// <summary>What waits, by kind. A kind lights its button as soon as it is in here.</summary>
    public OrderedDictionary<EnumRedPoint, List<int>?> RedPointList { get; } = [];

    public List<RPointData> AllRedPointObjs { get; } = [];

    /// <summary>The function that must be open before flags of a kind are kept; -1 for none.</summary>
    public static int GetunlockFunction(int key) => (EnumRedPoint)key switch
    {
        EnumRedPoint.RP_EVENT_DUNGEON => 13,
        EnumRedPoint.RP_DRAW => 33,
        EnumRedPoint.RD_FRIEND => 12,
        EnumRedPoint.RD_Level => 1,
        EnumRedPoint.RD_UIPVP => 8,
        EnumRedPoint.RD_Guild => 20,
        EnumRedPoint.RD_Collect => 39,
        EnumRedPoint.RD_ACTIVITY => 37,
        _ => -1,
    };

    // ---- Flags ----

    public OrderedDictionary<int, List<int>?> GetRedList() => redList;

    public void Add(EnumRedPoint key, List<int>? rd)
    {
        var function = GetunlockFunction((int)key);
        if (function == -1 || DataDefine.isSkipFunction || FunctionOpenMng.GetInstance().GetFunctionOpen(function))
        {
            if (rd != null || !redList.ContainsKey((int)key))
                redList[(int)key] = rd;
        }

        NotifyChange();
    }

    public void AddChildFlag(EnumRedPoint key, int childFlag)
    {
        if (redList.GetValueOrDefault((int)key) is not { } flags)
            Add(key, [childFlag]);
        else if (!flags.Contains(childFlag))
            flags.Add(childFlag);
    }

    public void DeletType(EnumRedPoint key)
    {
        if (redList.Remove((int)key))
            NotifyChange();
    }

    public void DeletChildFlag(EnumRedPoint key, int childFlag)
    {
        if (!redList.TryGetValue((int)key, out var flags))
            return;
        flags?.Remove(childFlag);
        if (flags is not { Count: > 0 })
            DeletType(key);
    }

    /// <summary>Which of the flags are set; null when the kind has none.</summary>
    public List<bool>? GetChildList(EnumRedPoint key, int[] ChildKey) =>
        ChildKey.Length == 0 || redList.GetValueOrDefault((int)key) is not { } flags ? null
        : [.. ChildKey.Select(flags.Contains)];

    public bool GetChildList(EnumRedPoint key, int childKey) => redList.GetValueOrDefault((int)key)?.Contains(childKey) ?? false;

    public void Clear() => redList.Clear();

    public void NotifyChange()
    {
        ShowFlags();
        TellHeroList();
    }

    // ---- What waits ----

    public void AddRPointToDic(EnumRedPoint rPointType, List<int>? rPointDataID, FreshRedPointState? callBack)
    {
        if (rPointDataID is { Count: > 0 } || !RedPointList.ContainsKey(rPointType))
            RedPointList[rPointType] = rPointDataID;
        callBack?.Invoke();
    }

    public void AddChildRedIdToDic(EnumRedPoint rPointType, int childId, FreshRedPointState? callBack)
    {
        if (RedPointList.GetValueOrDefault(rPointType) is not { } ids)
            RedPointList[rPointType] = [childId];
        else if (!ids.Contains(childId))
            ids.Add(childId);
        callBack?.Invoke();
    }

    /// <summary>Tells only when it was the last one.</summary>
    public void RemoveChildIdOfDic(EnumRedPoint rPointType, int childId, FreshRedPointState? callBack)
    {
        if (RedPointList.GetValueOrDefault(rPointType) is { } ids && ids.Remove(childId) && ids.Count == 0)
            RemKeyByRPointType(rPointType, callBack);
    }

    public void RemKeyByRPointType(EnumRedPoint rPointType, FreshRedPointState? callBack)
    {
        RedPointList.Remove(rPointType);
        callBack?.Invoke();
    }

    public bool GetRPointStateByKey(EnumRedPoint rPointType, int childId) =>
        GetChildObjListByKey(rPointType)?.Contains(childId) ?? false;

    public List<int>? GetChildObjListByKey(EnumRedPoint rPointType) => RedPointList.GetValueOrDefault(rPointType);

    public bool JudgeSysIsExistInDic(EnumRedPoint rPointType) => RedPointList.ContainsKey(rPointType);

    /// <summary>Notes that something waits, or no longer, and shows it on its own dot.</summary>
    public void CheckSysRPointShow(EnumRedPoint type, SceneObject? obj, int id, bool isShow, FreshRedPointState? callback)
    {
        if (obj != null && obj.Active == isShow && GetRPointStateByKey(type, id) == isShow)
            return;
        if (isShow)
            AddChildRedIdToDic(type, id, callback);
        else
            RemoveChildIdOfDic(type, id, callback);
        if (obj != null)
            obj.Active = isShow;
    }

    // ---- Main buttons ----

    public void AddSysRedPointObj(List<RPointData>? list)
    {
        foreach (var point in list ?? [])
        {
            if (!AllRedPointObjs.Contains(point))
                AllRedPointObjs.Add(point);
        }
    }

    public bool RPointObjListIsNullOrEmpty(List<RPointData>? list) => list?.Exists(static p => p.obj != null) != true;

    public bool RedObjsIsNullOrEmpty()
    {
        if (RPointObjListIsNullOrEmpty(AllRedPointObjs))
            AddAllRPointObjToList();
        return AllRedPointObjs.Count == 0;
    }

    public void AddAllRPointObjToList() => TellHeroList();

    public void FreshPerObjRPointState(EnumRedPoint type)
    {
        if (!RedObjsIsNullOrEmpty() && AllRedPointObjs.FindIndex(p => p.type == type && p.obj != null) is >= 0 and var index)
            SetPerSysRPointState(type, index);
    }

    public void SetPerSysRPointState(EnumRedPoint type, int index) =>
        AllRedPointObjs[index].obj.Active = JudgeSysIsExistInDic(type);

    public void FreshRedPointListObjState()
    {
        foreach (var (type, obj) in AllRedPointObjs)
        {
            if (obj != null)
                obj.Active = JudgeSysIsExistInDic(type);
        }
    }

    public void FreshChildRedPointState(SceneObject? obj, EnumRedPoint type, int id)
    {
        if (obj != null)
            obj.Active = GetRPointStateByKey(type, id);
    }

    /// <summary>Shows flags on the buttons of the main screen.</summary>
    partial void ShowFlags();

    private static void TellHeroList()
    {
        if (Control.GetUI<GUIBase>(UIPanelID.UIHeroList) is { } heroes)
            heroes.ReceiveData(FlagsChanged);
    }
}
