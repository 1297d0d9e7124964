using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// The ground of the place on the same object, endless at its height: what rays from above and taps meet. Nothing overlaps it.
/// </summary>
public sealed class GroundCollider : Collider
{
    internal override bool Meets(Ray ray, out float distance, out Vector3 normal)
    {
        (distance, normal) = (float.PositiveInfinity, Vector3.UnitY);
        var place = Object.GetComponent<PlaceRenderer>() is { } renderer ? renderer.Place : null;
        if (place == null)
            return false;
        // In the place's own space each floor is a plane that counts within its outline.
        var from = Object.ToLocal(ray.Origin);
        var way = Object.ToLocal(ray.Origin + ray.Direction) - from;
        foreach (var floor in place.Floors)
        {
            if (FloorMath.Meet(floor, from, way, out var along, out var up) && along < distance
                && OnTop(place, from + way * along) == floor)
                (distance, normal) = (along, Object.ToWorldDirection(up));
        }

        if (Physics.MeetPlane(new Ray(from, way), Vector3.Zero, Vector3.UnitY, out var meeting) && OnTop(place, meeting) is null)
        {
            var level = Vector3.Distance(meeting, from) / way.Length();
            if (level < distance)
                (distance, normal) = (level, Object.Up);
        }

        return distance < float.PositiveInfinity;
    }

    /// <summary>Far below everything, so that nothing overlaps it.</summary>
    private protected override Solid Make() => Solid.Sphere(new Vector3(0, -1e6f, 0), 0);

    private static Floor? OnTop(Place place, Vector3 point)
    {
        foreach (var floor in place.Floors)
        {
            if (FloorMath.IsOn(floor, new Vector2(point.X, point.Z)))
                return floor;
        }

        return null;
    }
}
