using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where somebody stands to talk: at the other's side as the player sees them, so that both are in the picture and nothing hides them.</summary>
internal static class TalkPlace
{
    private const float Step = 1.05f, Slack = 0.15f;

    /// <summary>So much of the way to somebody's side one turns, and at most so far, in radians.</summary>
    private const float Turned = 0.57f, MostTurned = 0.95f;

    /// <summary>Whoever stands nearer than this is in one's arms; so far before somebody things and people hide them.</summary>
    public const float Crowded = 0.7f;
    private const float Hiding = 1.6f;

    /// <summary>A way longer than this leads around a counter or a house.</summary>
    private const float Detour = 4;

    private const float InArms = 4, Hidden = 2, PerDegree = 0.02f, PerPace = 0.5f;

    private static readonly float[] Turns = [0, 25, -25, 50, -50];

    /// <summary>The best place beside a person for whoever comes from somewhere; null where there is none.</summary>
    public static Vector3? Beside(Vector3 person, Vector3 from, IReadOnlyCollection<Vector3> others)
    {
        var into = ThirdCamera.Into;
        var (best, least, path) = ((Vector3?)null, float.MaxValue, new NavigationPath());
        foreach (var side in (ReadOnlySpan<float>)[1, -1])
        {
            foreach (var turn in Turns)
            {
                var way = Vector3.Transform(Maths.RightOf(into) * side, Maths.Turn(turn, Vector3.UnitY));
                if (!Navigation.Nearest(person + way * Step, out var place, Slack))
                    continue;
                var cost = Math.Abs(turn) * PerDegree + Vector3.Distance(from, place) * PerPace;
                if (Navigation.Ray(place, place - into * Hiding, out _))
                    cost += Hidden;
                foreach (var other in others)
                {
                    var there = (other - place) with { Y = 0 };
                    var near = -Vector3.Dot(there, into);
                    cost += there.Length() < Crowded ? InArms : near is > 0 and < Hiding && (there + into * near).Length() < Crowded / 2 ? Hidden : 0;
                }

                if (cost < least && IsNear(from, place, path))
                    (best, least) = (place, cost);
            }
        }

        return best;
    }

    /// <summary>Who talks to somebody turns towards the player, as on a stage: one sees their face, wherever the other stands.</summary>
    public static Vector3 Open(Vector3 way)
    {
        if (way.Length() < 0.01f || ThirdCamera.instance.Alive() is not { } camera)
            return way;
        var (here, into) = (-camera.IntoPicture, camera.IntoPicture);
        var aside = MathF.Atan2(Vector3.Dot(way, Maths.RightOf(into)), Vector3.Dot(way, here));
        var turn = Math.Clamp(aside * Turned, -MostTurned, MostTurned);
        return here * MathF.Cos(turn) + Maths.RightOf(into) * MathF.Sin(turn);
    }

    /// <summary>The turn of somebody who looks at a place.</summary>
    public static Quaternion Towards(Vector3 from, Vector3 to) =>
        Maths.LookRotation((to - from) with { Y = 0 } is var way && way.Length() > 0.01f ? way : Vector3.UnitZ, Vector3.UnitY);

    private static bool IsNear(Vector3 from, Vector3 place, NavigationPath path)
    {
        if (!Navigation.FindPath(from, place, Navigation.WalkMask, path) || path.State != PathState.Complete)
            return false;
        var length = 0f;
        for (var i = 1; i < path.Corners.Count; i++)
            length += Vector3.Distance(path.Corners[i - 1], path.Corners[i]);
        return length < Vector3.Distance(from, place) * 1.5f + Detour;
    }
}
