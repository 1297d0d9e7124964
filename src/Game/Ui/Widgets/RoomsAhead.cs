using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Has the rooms behind the pages drawn while the player looks about in town, so that none waits for its picture: a point of each
/// shows for a moment.
/// </summary>
public sealed class RoomsAhead : Component
{
    private const float FirstPause = 2, Pause = 0.7f;

    /// <summary>Those that are opened first come first.</summary>
    public Texture[] rooms = [];

    private Picture point;
    private int shown = -1;
    private float wait = FirstPause;

    protected override void OnCreated() => point = GetComponent<Picture>()!;

    protected override void OnFrame()
    {
        wait -= Time.RealDelta;
        if (wait > 0 || point.Texture is UnitSheet { Waiting: > 0 })
            return;
        wait = Pause;
        shown++;
        point.Texture = shown < rooms.Length ? rooms[shown] : null;
        Enabled = shown < rooms.Length;
    }
}
