using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>An invisible wall that nobody walks through while it is on.</summary>
public sealed class Obstacle : IEditorObject
{
    private const string Wall = "Prefab/SceneCtrls/AirWall";

    private readonly ObstacleInfo info;
    private readonly SceneObject m_model;
    private Vector3 m_vPosition;

    public Obstacle(ObstacleInfo info) : base(info.id, EDITOR_OBJECT_TYPE.EOT_Obstacle)
    {
        this.info = info;
        m_vPosition = info.pos.ToVector3();
        m_model = Resources.Load<SceneObject>(Wall) is { } template ? template.Copy() : new SceneObject($"wall {info.id}");
        m_model.Position = m_vPosition;
        m_model.LocalAngles = GetEulerAngle();
        if (info.modelSize is not null)
            m_model.LocalScale = GetModelSize();
        var blocker = m_model.GetOrAddComponent<NavigationObstacle>();
        if (info.colliderSize is not null)
            blocker.Size = GetColliderSize();
    }

    public Vector3 GetPosition() => m_vPosition;

    /// <summary>Only what the stage knows of the wall: it stays where it stands.</summary>
    public void SetPosition(Vector3 value) => m_vPosition = value;

    public Vector3 GetEulerAngle() => info.rot.ToVector3();

    public Vector3 GetModelSize() => info.modelSize.ToVector3();

    /// <summary>What the wall blocks, in its own scale.</summary>
    public Vector3 GetColliderSize() => info.colliderSize.ToVector3();

    public void SetEnable() => m_model.Active = true;

    public void SetDisable() => m_model.Active = false;

    public override void Dispose()
    {
        base.Dispose();
        m_model.Destroy();
    }
}
