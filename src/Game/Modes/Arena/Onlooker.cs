using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Where nobody is steered, the picture goes along with the fight: everybody who stands is in it, between both rows of portraits.
/// </summary>
public sealed class Onlooker : Component
{
    /// <summary>Half of what one sees from the place's own distance, in paces: to the side, and into the picture.</summary>
    private const float Wide = 4.4f, Deep = 3.4f;

    /// <summary>So much room is left around whoever stands outermost.</summary>
    private const float Room = 0.8f;

    /// <summary>What is near lies low in the picture, where words stand.</summary>
    private const float Low = 0.5f;

    /// <summary>Shares of the place's own distance.</summary>
    private const float Nearest = 0.72f, Farthest = 1.15f;

    private const float Seconds = 0.9f;

    internal IReadOnlyList<CharacterState> fighters = [];

    private float distance, away, awayPace;
    private Vector3 pace;

    protected override void OnStarted()
    {
        if (ThirdCamera.instance.Alive() is not { } camera)
            return;
        ThirdCamera.Foes = null; // everybody counts alike
        distance = away = camera._distanceToPlayer;
        camera._MainPlayer = Object;
        if (SceneUIManager.instance.Alive()?.Object.Find("ArenaDragCam") is { } hand)
            Notices.Of(hand).Drag += (_, _) => Leave(camera);
    }

    /// <summary>Whoever looks about by hand keeps the picture.</summary>
    private void Leave(ThirdCamera camera)
    {
        if (camera != null && camera._MainPlayer == Object)
            camera._MainPlayer = null;
    }

    protected override void OnFrame()
    {
        if (ThirdCamera.instance.Alive() is not { } camera || camera._MainPlayer != Object)
            return;
        var into = camera.IntoPicture;
        var side = Maths.RightOf(into);
        var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        for (var i = 0; i < fighters.Count; i++)
        {
            if (fighters[i] == null || fighters[i].isDie)
                continue;
            var place = new Vector2(Vector3.Dot(fighters[i].Object.Position, side),
                Vector3.Dot(fighters[i].Object.Position, into));
            (low, high) = (Vector2.Min(low, place), Vector2.Max(high, place));
        }

        if (low.X > high.X)
            return;
        low.Y -= Low;
        var (middle, half) = ((low + high) / 2, (high - low) / 2 + new Vector2(Room));
        var share = Math.Clamp(Math.Max(half.X / Wide, half.Y / Deep), Nearest, Farthest);
        Object.Position = Maths.SmoothDamp(Object.Position, side * middle.X + into * middle.Y, ref pace, Seconds, Time.Delta);
        camera._distanceToPlayer = away = Maths.SmoothDamp(away, distance * share, ref awayPace, Seconds, Time.Delta);
    }
}
