using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Strike as it closes: one ring lies where that is, the other draws in around it, and when they meet it is time.</summary>
internal sealed class ClosingRing
{
    private const float From = 5.5f, To = 2.7f;

    private readonly SceneObject spot, ring;

    public ClosingRing(SceneObject hall, Vector3 place) => (spot, ring) = (Signs.Stand(hall, place, To), Signs.Closing(hall, place, From));

    /// <summary>Where one is to be; null once it has gone.</summary>
    public SceneObject? Place => spot.Alive();

    public bool IsSeen { set => spot.Active = ring.Active = value; }

    public void GoTo(Vector3 place) => spot.Position = ring.Position = place;

    /// <param name="share">How much of the way it has drawn in.</param>
    public void Close(float share) => ring.Alive()?.LocalScale = new Vector3(Maths.Lerp(From, To, Math.Clamp(share, 0, 1)));

    /// <summary>Somebody has struck too soon: it stays as it was, and one sees by how much.</summary>
    public void Stay() => End(Signs.ShowsTooSoon);

    public void End(float after = 0)
    {
        spot.Alive()?.Destroy(after);
        ring.Alive()?.Destroy(after);
    }
}
