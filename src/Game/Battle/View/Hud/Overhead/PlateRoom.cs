using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The one place that decides where words and bars may lie that follow somebody through a fight: never over an edge of the picture, over what stands
/// on the screen, over heroes, a boss and whom the player's hero fights, over marked ground, or over each other.
/// </summary>
internal sealed class PlateRoom : Component
{
    private const float LookPeriod = 0.25f, Gap = 6, Edge = 10;

    /// <summary>In steps of this many pixels room is sought, up to so far away: further off nobody would know whose words these are.</summary>
    private const float Step = 20, Furthest = 220;

    /// <summary>A plate stays where it is beside its owner while no place is nearer by more than this.</summary>
    private const float Patience = 70;

    /// <summary>What covers more of the picture than this is a veil or a red edge: words may lie on it.</summary>
    private const float MostOfPicture = 0.2f;

    private const float Clear = 0.01f;

    /// <summary>Half the width of somebody with their bar.</summary>
    private const float HalfBody = 46;

    /// <summary>What follows somebody itself.</summary>
    private static readonly string[] Moving = ["Panel", "TaskBubble", "ArenaDragCam", "MaskPanel"];

    /// <summary>Ways to places, the shortest first.</summary>
    private static readonly Vector2[] Ways = [.. Enumerable.Range(-11, 23).SelectMany(static x => Enumerable.Range(-11, 23).Select(y => new Vector2(x, y) * Step))
        .Where(static way => way.Length() <= Furthest).OrderBy(static way => way.LengthSquared())];

    private readonly List<Area> standing = [], bodies = [];
    private readonly List<Widget> widgets = [];
    private readonly Dictionary<SceneObject, (Area Place, Vector2 Way)> plates = [];
    private float lookedAt = float.MinValue;
    private int frame = -1;

    /// <summary>Whether something of the screen lies there.</summary>
    public bool IsTaken(Vector2 point)
    {
        LookAtScreen();
        foreach (var other in standing)
        {
            if (other.Meets(new Area(point, point), 0))
                return true;
        }

        return false;
    }

    /// <summary>Where the middle of a plate may be that would best lie somewhere; null while there is no room.</summary>
    public Vector2? Find(SceneObject plate, SceneObject owner, Vector2 best, Vector2 size)
    {
        LookAtScreen();
        LookAtBodies();
        var own = BodyOf(owner);
        foreach (var other in plates.Keys)
        {
            if (other == null || !other.ActiveInTree)
                plates.Remove(other!); // a dictionary may lose what one stands at
        }

        var isKnown = plates.Remove(plate, out var last);
        foreach (var way in Ways)
        {
            if (!IsFree(best + way))
                continue;
            var chosen = isKnown && last.Way.Length() < way.Length() + Patience && IsFree(best + last.Way) ? last.Way : way;
            plates[plate] = (At(best + chosen), chosen);
            return best + chosen;
        }

        return null;

        Area At(Vector2 middle) => new(middle - size / 2, middle + size / 2);

        bool IsFree(Vector2 middle)
        {
            var place = At(middle);
            if (place.Low.X < Edge || place.Low.Y < Edge || place.High.X > Input.ScreenWidth - Edge || place.High.Y > Input.ScreenHeight - Edge)
                return false;
            if (own.Meets(place, 0))
                return false;
            foreach (var other in standing)
            {
                if (other.Meets(place, Gap))
                    return false;
            }

            foreach (var other in bodies)
            {
                if (other.Meets(place, 0))
                    return false;
            }

            foreach (var (other, _) in plates.Values)
            {
                if (other.Meets(place, Gap))
                    return false;
            }

            return !IsMarked(place);
        }
    }

    /// <summary>Whether one would see marked ground there: by its corners and its middle.</summary>
    private static bool IsMarked(Area place)
    {
        if (CharacterManager.playerCS.Alive() is not { } hero || Camera.Main is not { } camera || EffectBossWarn.Shown.Count == 0)
            return false;
        foreach (var point in (ReadOnlySpan<Vector2>)[(place.Low + place.High) / 2, place.Low, place.High, new(place.Low.X, place.High.Y), new(place.High.X, place.Low.Y)])
        {
            var ray = camera.RayAt(point);
            if (ray.Direction.Y < 0 && EffectBossWarn.IsMarkedFor(hero, ray.Origin + ray.Direction * ((hero.Object.Position.Y - ray.Origin.Y) / ray.Direction.Y)))
                return true;
        }

        return false;
    }

    /// <summary>Whether something from one corner to the other would lie over the player's hero.</summary>
    public static bool HidesHero(Vector2 low, Vector2 high) =>
        CharacterManager.playerCS.Alive() is { isDie: false } hero && BodyOf(hero.Object).Meets(new Area(low, high), 0);

    private void LookAtBodies()
    {
        if (frame == Time.Frame)
            return;
        frame = Time.Frame;
        bodies.Clear();
        if (CharacterManager.playerCS.Alive() is not { isDie: false } hero)
            return;
        bodies.Add(BodyOf(hero.Object));
        if (hero.attackTarget.Alive() is { isDie: false } foe)
            bodies.Add(BodyOf(foe.Object));
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && boss != hero.attackTarget)
            bodies.Add(BodyOf(boss.Object));
        foreach (var friend in SceneBaseManager.instance.Alive()?.friendly ?? [])
        {
            if (friend.Alive() is { isDie: false, CharData: HeroData } && friend != hero)
                bodies.Add(BodyOf(friend.Object));
        }
    }

    private void LookAtScreen()
    {
        if (Time.RealSeconds - lookedAt < LookPeriod)
            return;
        lookedAt = Time.RealSeconds;
        standing.Clear();
        Span<Vector3> corners = stackalloc Vector3[4];
        foreach (var part in Object.Children)
        {
            if (!part.Active || Moving.Contains(part.Name))
                continue;
            part.GetComponentsBelow(widgets);
            foreach (var widget in widgets)
            {
                if (!widget.IsVisible || !widget.Object.ActiveInTree || widget is not (Sprite or Label))
                    continue;
                widget.WorldCorners(corners);
                var (low, high) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
                foreach (var corner in corners)
                    (low, high) = (Vector2.Min(low, ScreenSpace.FromWorld(corner)), Vector2.Max(high, ScreenSpace.FromWorld(corner)));
                var size = high - low;
                if (size.X * size.Y < Input.ScreenWidth * Input.ScreenHeight * MostOfPicture && !HasFaded(widget.Object, part))
                    standing.Add(new Area(low, high));
            }
        }
    }

    /// <summary>News that have passed stay where they were, wholly transparent, until the next ones come.</summary>
    private static bool HasFaded(SceneObject shown, SceneObject part)
    {
        for (var at = shown; at != null; at = at == part ? null : at.Parent)
        {
            if (at.GetComponent<Widget>() is { Alpha: < Clear } || at.GetComponent<Panel>() is { Alpha: < Clear })
                return true;
        }

        return false;
    }

    /// <summary>What somebody takes of the picture, with their bar.</summary>
    internal static Area BodyOf(SceneObject unit)
    {
        if (Camera.Main is not { } camera)
            return default;
        var body = unit.GetComponent<ModelRenderer>();
        var foot = body != null ? body.Foot : unit.Position; // where one sees them stand
        if (body != null && TaskBubbleItem.IsBoss(unit))
        {
            // They rear up, lie down and grow: all of them counts as it is now.
            var right = camera.Object.Right;
            var (least, most) = body.Fill(right, Vector3.Cross(right, Vector3.UnitY));
            var middle = Vector3.Dot(foot, right);
            return new Area(new Vector2(camera.ToScreen(foot + right * (least.X - middle)).X, camera.ToScreen(foot).Y),
                new Vector2(camera.ToScreen(foot + right * (most.X - middle)).X, camera.ToScreen(foot with { Y = most.Y }).Y));
        }

        var (feet, head) = (camera.ToScreen(foot), camera.ToScreen(foot + new Vector3(0, ThirdCamera.HeightOf(unit), 0)));
        var bar = unit.GetComponent<CharacterState>().Alive()?.hpBar.Alive() is { Object.ActiveInTree: true } shown ? ScreenSpace.FromWorld(shown.Object.Position).Y + Gap : 0;
        return new Area(new Vector2(feet.X - HalfBody, feet.Y), new Vector2(feet.X + HalfBody, Math.Max(head.Y, bar)));
    }

    internal readonly record struct Area(Vector2 Low, Vector2 High)
    {
        public bool Meets(Area other, float gap) =>
            Low.X - gap < other.High.X && High.X + gap > other.Low.X && Low.Y - gap < other.High.Y && High.Y + gap > other.Low.Y;
    }
}
