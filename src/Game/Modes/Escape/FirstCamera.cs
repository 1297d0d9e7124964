using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Follows a hero who runs, from behind: it keeps its bearing, and turns after them.</summary>
public sealed partial class FirstCamera : Component
{
    private const float TurnShare = 0.02f;
    private const float Calming = 4;

    public static FirstCamera? instance;

    public float smooth = 1;

    /// <summary>How high above the hero it is, and how far behind.</summary>
    public Vector3 _targetOfset = new(0, 3, 3);
    public SceneObject? _MainPlayer;

    private float trembling;

    /// <summary>Something heavy has stepped down nearby.</summary>
    /// <param name="strength">Metres.</param>
    public void Tremble(float strength) => trembling = Math.Max(trembling, strength);

    protected override void OnCreated() => instance = this;

    protected override void OnStarted()
    {
        if (GameLibrary.CheckSceneArena() || CharacterManager.player is not { } hero)
            return;
        _MainPlayer = hero;
        if (QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId) is { } row)
            (smooth, _targetOfset) = (row.smoothTime, row.offsetToPlayer);
    }

    protected override void OnLateFrame()
    {
        if (_MainPlayer == null)
            return;
        var hero = _MainPlayer.Position;
        var way = (Object.Position - hero) with { Y = 0 };
        way = way.LengthSquared() > 0 ? Vector3.Normalize(way) : -Vector3.UnitZ;
        Object.Position = hero + way * _targetOfset.Z + new Vector3(0, _targetOfset.Y, 0);
        var look = Maths.LookRotation(hero - Object.Position, Vector3.UnitY);
        Object.Rotation = Quaternion.Slerp(Object.Rotation, look, Math.Clamp(smooth * TurnShare, 0, 1));
        if (trembling <= 0)
            return;
        Object.Position += Looks.InBall() * trembling;
        trembling -= trembling * Math.Min(1, Calming * Time.Delta) + 0.001f;
    }
}
