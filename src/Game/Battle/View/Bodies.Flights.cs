using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever leaps, flies, is flung or thrown up by a blow is funny as long as one sees his face: a guest is drawn no higher than the picture has room.
public sealed partial class Bodies
{
    /// <summary>Heads stay below these heights of the picture: under his bar, and beside it, which lies between these places.</summary>
    private const float UnderBar = 0.88f, BesideBar = 0.97f, BarFrom = 0.32f, BarTo = 0.69f, Blends = 0.06f;

    /// <summary>What is lowered for a moment, and how it would be drawn otherwise.</summary>
    private (ModelRenderer? Body, Vector3 Own, Vector3 Lowered) flight;

    /// <summary>So much lower than he is a guest is drawn just now.</summary>
    internal static float Lowered { get; private set; }

    /// <summary>All others find their places beside where he is.</summary>
    private void EndFlight()
    {
        if (flight.Body.Alive() is { } body && body.Aside == flight.Lowered)
            body.Aside = flight.Own;
        (flight, Lowered) = (default, 0);
    }

    private void KeepBelowEdge()
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } boss || boss.GetComponent<ModelRenderer>() is not { } body || CharacterManager.playerCS.Alive() is not { } hero
            || Camera.Main is not { } camera || cheering.ContainsKey(boss.Object) || boss.GetComponent<Boss_AI>().Alive()?.Carries(boss.Object) == true)
            return;
        var high = body.High + Math.Max(body.Thrown.Y, 0);
        var up = body.Foot.Y + high - hero.Object.Position.Y;
        if (up <= 0)
            return;
        var head = body.Foot + Vector3.UnitY * (high + ThirdCamera.HeightOf(boss.Object));
        var (seen, lower) = (camera.ToViewport(head), camera.ToViewport(head - Vector3.UnitY));
        var aside = Math.Clamp(Math.Max(BarFrom - seen.X, seen.X - BarTo) / Blends, 0, 1);
        var down = Math.Min(up, (seen.Y - Maths.Lerp(UnderBar, BesideBar, aside)) / Math.Max(seen.Y - lower.Y, 0.01f));
        if (seen.Z <= 0 || down <= 0)
            return;
        (flight, Lowered) = ((body, body.Aside, body.Aside - Vector3.UnitY * down), down);
        body.Aside = flight.Lowered;
    }
}
