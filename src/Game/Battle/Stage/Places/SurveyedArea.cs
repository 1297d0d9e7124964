using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>
/// A zone of the ground, round or with four corners. It looks once each fixed step and tells, under its editor id, of every unit
/// that has come in and then of every one that has left.
/// </summary>
public sealed class SurveyedArea : Entity, ITrigger
{
    private const float Thickness = 0.001f;

    private readonly List<Character> m_last_entities = [];
    private readonly List<Character> m_vTrapedEns = [];
    private TrapComponent? m_pTrapCom;
    private SMath.Polygon? m_polygon;

    /// <summary>The square's reach along both axes: most units are out of it.</summary>
    private Vector2 low, high;
    private bool m_bEnabled;

    /// <summary>Makes the zone where the stage's data puts it; it watches from the next step on.</summary>
    public static SurveyedArea Create(SurveyedAreaInfo info)
    {
        var at = new SceneObject($"zone {info.id}") { Position = info.position.ToVector3() };
        var zone = at.AddComponent<SurveyedArea>();
        zone.SetData(zone.GetID(), info.id, EntityType.ET_SurveyedArea, EDITOR_OBJECT_TYPE.EOT_SurveyedArea);
        zone.StartSurvey(info);
        return zone;
    }

    public long UUID() => GetID();

    public void SetEnable() => m_bEnabled = true;

    /// <summary>Who stays inside meanwhile isn't told of again afterwards.</summary>
    public void SetDisable() => m_bEnabled = false;

    public bool GetEnabled() => m_bEnabled;

    /// <summary>The unit was inside at the last look.</summary>
    public bool ContainsEntity(long enId)
    {
        foreach (var unit in m_last_entities)
        {
            if (unit.GetID() == enId)
                return true;
        }

        return false;
    }

    public override ACTOR_TYPE GetCfgActorType() => ACTOR_TYPE.Actor_Trap;

    public override void Tick()
    {
        if (!m_bEnabled)
            return;
        if (m_polygon is null)
            m_pTrapCom?.TickTrap();
        else
            LookIntoSquare(m_polygon);
    }

    /// <summary>Falls silent at once and leaves the world.</summary>
    public override void Dispose()
    {
        m_bEnabled = false;
        Object.Destroy();
    }

    private void StartSurvey(SurveyedAreaInfo info)
    {
        if (info.type == (int)SURVEYED_AREA_TYPE.SAT_Square)
        {
            Vector2[] corners = [Flat(info.pointLeftTop), Flat(info.pointRightTop), Flat(info.pointRightBottom),
                Flat(info.pointLeftBottom)];
            (low, high) = (corners.Aggregate(Vector2.Min), corners.Aggregate(Vector2.Max));
            m_polygon = new SMath.Polygon([.. corners.Select(static c => new SMath.Vector3(c.X, 0, c.Y))]);
        }
        else
        {
            m_pTrapCom = new TrapComponent(this);
            m_pTrapCom.AddTrap(info.radius, OnTrapCall);
        }

        m_bEnabled = true;
    }

    private void LookIntoSquare(SMath.Polygon square)
    {
        m_vTrapedEns.Clear();
        foreach (var unit in EntityManager.Instance.GetCharacters())
        {
            var at = unit.Object.Position;
            if (at.X >= low.X && at.X <= high.X && at.Z >= low.Y && at.Z <= high.Y
                && square.Contains(new SMath.Vector3(at.X, 0, at.Z), Thickness))
                m_vTrapedEns.Add(unit);
        }

        OnTrapCall(0, m_vTrapedEns);
    }

    /// <summary>Triggers run at once: one that switches the zone off spares it the rest of the news.</summary>
    private void OnTrapCall(long trapId, List<Character> entities)
    {
        if (entities.SequenceEqual(m_last_entities))
            return;
        foreach (var unit in entities)
        {
            if (m_bEnabled && !m_last_entities.Contains(unit))
                EditorEvent_EntityEnterArea.GetPtr().Set(unit.EditorID, unit.GetID()).Raise(EditorID);
        }

        foreach (var unit in m_last_entities)
        {
            if (m_bEnabled && !entities.Contains(unit))
                EditorEvent_EntityLeaveArea.GetPtr().Set(unit.EditorID, unit.GetID()).Raise(EditorID);
        }

        m_last_entities.Clear();
        m_last_entities.AddRange(entities);
    }

    private static Vector2 Flat(MP_Vector3? corner) => new(corner?.x ?? 0, corner?.z ?? 0);
}
