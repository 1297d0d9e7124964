using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whoever leaps, flies, is flung or thrown up by a blow is funny as long as one sees it: a guest is drawn no higher than the picture has room, and a foe flies a lower and shorter way if theirs would end outside.
public sealed partial class Bodies
{
    /// <summary>Heads stay below these heights of the picture: under his bar, and beside it, which lies between these places.</summary>
    private const float UnderBar = 0.88f, BesideBar = 0.97f, BarFrom = 0.32f, BarTo = 0.69f, Blends = 0.06f;

    /// <summary>Foes in the air stay within these of the picture's edges. From half of the way to there on they go slower and slower, so that nobody hangs at an edge.</summary>
    private const float FliesLeft = 0.06f, FliesRight = 0.94f, FliesLow = 0.16f, FliesHigh = 0.92f;

    /// <summary>Where nearly no room is left above a head one still sees them fly so high, as a share of the picture.</summary>
    private const float LeastFlight = 0.05f;

    /// <summary>Who is drawn elsewhere for a moment, and where they would be otherwise.</summary>
    private readonly List<(ModelRenderer Body, Vector3 Own, Vector3 Drawn)> flights = [];

    /// <summary>So much lower than he is a guest is drawn just now.</summary>
    internal static float Lowered { get; private set; }

    /// <summary>What a blow near the hero has just sent off, where one sees it: the heads of those who fly, until they begin to go, and what rolls.</summary>
    public static IEnumerable<Vector3> SentOff(SceneObject hero)
    {
        const float near = 8;
        return World.FindComponents<FliesOff>().Where(static one => one.Leaves is > 0 and < 1).Select(static one => one.GetComponent<ModelRenderer>()!.Face)
            .Concat(World.FindComponents<Plaything>().Where(static one => one.IsRolling).Select(static one => one.Object.Position)).Where(place => BattleUtil.ReachPos(place, hero.Position, near));
    }

    /// <summary>All others find their places beside where he is.</summary>
    private void EndFlight()
    {
        foreach (var (body, own, drawn) in flights)
        {
            if (body != null && body.Aside == drawn)
                body.Aside = own;
        }

        flights.Clear();
        Lowered = 0;
    }

    private void DrawAt(ModelRenderer body, Vector3 aside)
    {
        flights.Add((body, body.Aside, aside));
        body.Aside = aside;
    }

    /// <summary>Where a blow throws somebody as one sees it: that way, or the nearest one that ends in the picture.</summary>
    internal static Vector3 WithinPicture(CharacterState unit, Vector3 way)
    {
        const float bends = 0.5f; // a quarter turn costs as much as half of the way
        if (Camera.Main is not { } camera || IsIn(way))
            return way;
        var (best, least) = (way * 0.2f, float.MaxValue);
        for (var share = 1f; share > 0.3f; share -= 0.2f)
        {
            for (var bent = -90; bent <= 90; bent += 30)
            {
                var (other, cost) = (Vector3.Transform(way * share, Maths.Turn(bent, Vector3.UnitY)), 1 - share + bends * Math.Abs(bent) / 90);
                if (cost < least && IsIn(other))
                    (best, least) = (other, cost);
            }
        }

        return best;

        bool IsIn(Vector3 way)
        {
            var place = ThirdCamera.FootOf(unit.Object) + way;
            var (foot, head) = (camera.ToViewport(place), camera.ToViewport(place + Vector3.UnitY * ThirdCamera.HeightOf(unit.Object)));
            return foot.Z > 0 && foot.X is > FliesLeft and < FliesRight && foot.Y > FliesLow && head.Y < FliesHigh;
        }
    }

    /// <summary>The end of one's best blow is seen: who flies turns, shrinks and lands within the picture.</summary>
    private void KeepFlightsInPicture()
    {
        if (CharacterManager.Steered is not { } hero || Camera.Main is not { } camera)
            return;
        var (into, ground) = (ThirdCamera.Into, hero.Object.Position.Y);
        var right = Maths.RightOf(into);
        foreach (var unit in units)
        {
            if (unit == null || unit.state != Modestatus.Monster || unit.GetComponent<ModelRenderer>() is not { Enabled: true } body
                || SceneBaseManager.IsCarried(unit.Object)) // they stay in what carries them, wherever it goes
                continue;
            var (foot, tall) = ((body.Foot + body.Thrown) with { Y = ground }, ThirdCamera.HeightOf(unit.Object));
            var up = body.Foot.Y - ground + body.High + Math.Max(body.Thrown.Y, 0);
            var shift = Vector3.Zero;
            if (unit.GetComponent<FliesOff>().Alive() is { Leaves: > 0 and var leaves })
            {
                // On the ground, from where the picture has them to where it has room for them.
                var at = camera.ToViewport(foot);
                var (aside, deep) = (camera.ToViewport(foot + right).X - at.X, camera.ToViewport(foot + into).Y - at.Y);
                var within = new Vector2(Within(at.X, FliesLeft, FliesRight), Within(at.Y, FliesLow, FliesHigh - (camera.ToViewport(foot + Vector3.UnitY * tall).Y - at.Y)));
                if (at.Z > 0 && aside > 0 && deep > 0)
                    shift = (right * ((within.X - at.X) / aside) + into * ((within.Y - at.Y) / deep)) * leaves;
            }

            if (up > 0)
            {
                var (stands, flies) = (camera.ToViewport(foot + shift + Vector3.UnitY * tall), camera.ToViewport(foot + shift + Vector3.UnitY * (tall + up)));
                var high = flies.Y - stands.Y;
                if (stands.Z > 0 && high > 0)
                    shift.Y -= up * (1 - Slower(high, Math.Max(LeastFlight, FliesHigh - stands.Y)) / high);
            }
            else if (shift != Vector3.Zero && !Navigation.IsBeyond(foot + shift))
            {
                shift.Y -= up; // it isn't water any more
            }

            if (shift != Vector3.Zero)
                DrawAt(body, body.Aside + shift);
        }

        static float Within(float at, float low, float high) => at > 0.5f ? 0.5f + Slower(at - 0.5f, Math.Max(high - 0.5f, LeastFlight)) : 0.5f - Slower(0.5f - at, 0.5f - low);

        // As it is to half of the way, and never quite at its end.
        static float Slower(float way, float most) => way < most / 2 ? way : most / 2 * (2 - MathF.Exp(1 - way / (most / 2)));
    }

    /// <summary>A tall guest whose head would be above the picture is seen nearer to the hero, as far as there is room between them, but not in his own game, where his things lie around him.</summary>
    private Vector3 Whole(ModelRenderer guest, Vector3 place)
    {
        const float most = 2.6f, between = 0.9f, withHat = 1.3f;
        if (GameLibrary.isBossChuChang || UIFubenTaskDialogue.IsOpen || SceneBaseManager.GuestIsAtTrick || CharacterManager.Steered is not { } hero || Camera.Main is not { } camera)
            return place;
        var (into, head) = (ThirdCamera.Into, place with { Y = Math.Min(place.Y, hero.Object.Position.Y) + ThirdCamera.HeightOf(guest.Object) * withHat });
        var (seen, room) = (camera.ToViewport(head), Vector3.Dot(place - friends[0].Foot, into) - between - GirthOf(guest));
        var pace = seen.Y - camera.ToViewport(head - into).Y;
        return seen.Z <= 0 || pace <= 0 ? place : place - into * Math.Clamp((seen.Y - BesideBar) / pace, 0, Math.Clamp(room, 0, most));
    }

    private void KeepBelowEdge()
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } boss || boss.GetComponent<ModelRenderer>() is not { } body || CharacterManager.playerCS.Alive() is not { } hero
            || Camera.Main is not { } camera || cheering.ContainsKey(boss.Object) || boss.GetComponent<Boss_AI>().Alive()?.Carries(boss.Object) == true)
            return;
        var high = body.High + body.HopsUp + Math.Max(body.Thrown.Y, 0);
        var up = body.Foot.Y + high - hero.Object.Position.Y;
        if (up <= 0)
            return;
        var head = body.Foot + Vector3.UnitY * (high + ThirdCamera.HeightOf(boss.Object));
        var (seen, lower) = (camera.ToViewport(head), camera.ToViewport(head - Vector3.UnitY));
        var aside = Math.Clamp(Math.Max(BarFrom - seen.X, seen.X - BarTo) / Blends, 0, 1);
        var down = Math.Min(up, (seen.Y - Maths.Lerp(UnderBar, BesideBar, aside)) / Math.Max(seen.Y - lower.Y, 0.01f));
        if (seen.Z <= 0 || down <= 0)
            return;
        Lowered = down;
        DrawAt(body, body.Aside - Vector3.UnitY * down);
    }
}
