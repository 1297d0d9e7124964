/*
 * Wraps the stage's data for points, paths, point arrays and monster group arrays as editor
 * objects. Paths and point arrays hold no positions of their own: on construction they look up
 * each listed id in the current stage through FindPoints, so that stage must be set and know its
 * points by then. A path also remembers which of its points are done. Group arrays only hand out
 * ids.
 */
using System.Numerics;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>A named place of the stage.</summary>
public sealed class StagePoint(PointInfo info) : IEditorObject(info.id, EDITOR_OBJECT_TYPE.EOT_Point)
{
    /// <summary>
    /// Starts from the data and then goes its own way: SetPosition leaves the data as it was, and
    /// the angle is still read from there.
    /// </summary>
    private Vector3 m_vPosition = Stage.ToVector3(info.position);

    public string Name => info.name ?? "";

    public Vector3 GetPosition() => m_vPosition;

    public void SetPosition(Vector3 value) => m_vPosition = value;

    public Vector3 GetEulerAngle() => Stage.ToVector3(info.rotation);

    public float GetSpeed() => info.speed;

    public float GetStayTime() => info.stayTime;
}

/// <summary>A way through points that are ticked off one by one.</summary>
public sealed class StagePath(PathInfo info) : IEditorObject(info.id, EDITOR_OBJECT_TYPE.EOT_Path)
{
    private readonly List<StagePoint> m_vPoints = StagePointArray.FindPoints($"Path {info.id}", info.points);
    /// <summary>
    /// Holds indexes into m_vPoints, not editor ids. As a set it counts a point marked twice only
    /// once, so its size can be compared with the number of points.
    /// </summary>
    private readonly HashSet<int> m_vPointFinished = [];

    public int GetID() => info.id;

    public LOOP_TYPE GetLoopType() => (LOOP_TYPE)info.pathType;

    public List<StagePoint> GetPathPoints() => m_vPoints;

    public int GetPointCount() => m_vPoints.Count;

    public StagePoint GetPathPoint(int index) => m_vPoints[index];

    public bool GetIsReachBegin(int index) => index == 0;

    public bool GetIsReachEnd(int index) => index + 1 == m_vPoints.Count;

    /// <summary>Of a point that the path passes twice, the first pass counts.</summary>
    public void SetPointFinish(long pointId)
    {
        // An id that isn't on the path gives -1 and changes nothing.
        var index = m_vPoints.FindIndex(p => p.EditorID == pointId);
        if (index >= 0)
            m_vPointFinished.Add(index);
    }

    /// <summary>
    /// A path without points is done from the start, as 0 equals 0.
    /// </summary>
    public bool GetIsAllPointDone() => m_vPointFinished.Count == m_vPoints.Count;

    /// <summary>
    /// Goes by the order of the path, not of the marking: with indexes 0 and 2 done, it gives index
    /// 1. Null once all are done.
    /// </summary>
    public StagePoint? GetFirstUnfinishedPoint() => m_vPoints.Where((_, i) => !m_vPointFinished.Contains(i)).FirstOrDefault();
}

/// <summary>Points to choose from.</summary>
public sealed class StagePointArray(PointInfoArray info) : IEditorObject(info.id, EDITOR_OBJECT_TYPE.EOT_PointArray)
{
    private readonly List<StagePoint> m_vPoints = FindPoints($"Point array {info.id}", info.points);

    public List<StagePoint> GetPoints() => m_vPoints;

    public StagePoint GetPoint(int index) => m_vPoints[index];

    /// <summary>The stage's points by the ids of the entries; one that the stage lacks is logged and left out.</summary>
    internal static List<StagePoint> FindPoints(string owner, List<PointInfo> entries)
    {
        // Keeps the order and the repeats of the entries, but a missing point moves later ones up:
        // of 4, 5 and 6 without 5, point 6 gets index 1.
        var found = new List<StagePoint>();
        foreach (var entry in entries)
        {
            if (StageManager.Instance.CurStage!.GetPoint(entry.id) is { } point)
                found.Add(point);
            else
                Debug.LogError($"{owner} names the point {entry.id}, which the stage lacks");
        }

        return found;
    }
}

/// <summary>Monster groups to choose from.</summary>
public sealed class StageMonsterGroupArray(MonsterGroupArray info)
    : IEditorObject(info.id, EDITOR_OBJECT_TYPE.EOT_MonsterGroupArray)
{
    /// <summary>
    /// The index must lie below GetGroupIdSize, or the list throws.
    /// </summary>
    public int GetGroupId(int index) => info.groupIds[index];

    public int GetGroupIdSize() => info.groupIds.Count;
}
