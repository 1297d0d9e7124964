using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>Where a guest goes through the picture faster than an eye follows, and what he is about then. The times are those in the names of a film's pictures.</summary>
internal sealed class SwiftCount
{
    /// <summary>Who covers such a share of the picture's height within so many seconds is lost for a moment.</summary>
    private const float Far = 0.27f, Within = 0.25f;

    /// <summary>A picture after so long is another one.</summary>
    private const float Long = 0.1f;

    private const int Told = 12;

    private readonly List<(float At, Vector2 Place)> track = [];
    private readonly List<(float Way, float At, string Does)> lost = [];
    private bool isLost;

    /// <summary>A picture has passed.</summary>
    public void Look()
    {
        var now = Time.RealSeconds;
        if (track.Count > 0 && (now - track[^1].At > Long || ThirdCamera.instance.Alive() is { IsCut: true }))
            track.Clear();
        if (Camera.Main is not { } camera || GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { } guest || guest.GetComponent<ModelRenderer>() is not { IsActiveAndEnabled: true, IsSeen: true } body)
            return;
        var at = camera.ToViewport(body.DrawnAt(Bone.Chest).Translation);
        track.Add((now, new Vector2(at.X * Input.ScreenWidth / Input.ScreenHeight, at.Y)));
        track.RemoveAll(one => one.At < now - Within - 0.001f);
        var way = (track[^1].Place - track[0].Place).Length();
        var isOneMore = way > Far && !isLost;
        isLost = way > Far;
        if (isOneMore)
            lost.Add((way, track[0].At, $"{(guest.isDie ? "his fall" : guest.GetComponent<Boss_AI>().Alive()?.Does)}{(body.IsHopping ? ", leaps" : "")}"));
        else if (isLost)
            lost[^1] = lost[^1] with { Way = Math.Max(way, lost[^1].Way) };
    }

    public override string ToString() => $"the guest faster than the eye {lost.Count} times ({string.Join(", ", lost.OrderByDescending(static one => one.Way).Take(Told).Select(static one => $"{one.Does} {one.Way / Within:0.0} at {one.At * 100:000000}"))})";
}
