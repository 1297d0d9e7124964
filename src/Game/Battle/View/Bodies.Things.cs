using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nobody is seen standing in a thing, whichever it is: what crowds, guests and the place put there stands as solidly as they do.
public sealed partial class Bodies
{
    /// <summary>One sees it when somebody stands in a thing that is as high as this and as wide, and no higher over the ground. What is as wide as a pool needn't be as high.</summary>
    private const float Knee = 0.45f, Shin = 0.25f, Pool = 0.6f, LeastThing = 0.1f, MostThing = 1.6f, OverGround = 0.3f;

    /// <summary>So far around the player's hero they are looked for; what rushes past isn't stood beside (Bodies.Wary.cs).</summary>
    private const float ThingsNear = 8;

    private readonly List<ModelRenderer> things = [];

    /// <summary>Where they were last.</summary>
    private readonly Dictionary<ModelRenderer, Vector3> thingsAt = [];

    /// <summary>Somebody who is up, or a thing that stands on the ground beside them. What casts no shadow is rain, light or water.</summary>
    public static bool IsSolid(ModelRenderer body)
    {
        if (!body.IsActiveAndEnabled || body.IsLoose || body.Model.Alive() is not { } looks || body.Presence < 1 || !body.CastsShadow)
            return false;
        if (body.GetComponent<CharacterState>().Alive() is { } unit)
            return !unit.isDie && !unit.Invisible;
        return looks.Plain.High.Y * body.Object.LocalScale.Y > (GirthOf(body) > Pool ? Shin : Knee) && GirthOf(body) is > LeastThing and < MostThing && StandsAlone(body.Object)
            && body.Foot.Y - (Navigation.Surface?.HeightAt(body.Foot) ?? body.Foot.Y) is > -OverGround and < OverGround;

        static bool StandsAlone(SceneObject thing)
        {
            if (thing.GetComponent<Stuck>() != null)
                return false;
            for (var above = thing.Parent; above != null; above = above.Parent)
            {
                if (above.GetComponent<ModelRenderer>() != null)
                    return false;
            }

            return true;
        }
    }

    /// <summary>What stands still around the player's hero.</summary>
    private void FindThings()
    {
        things.Clear();
        if (friends.Count == 0)
            return;
        ModelRenderer.FindNear(friends[0].Foot, ThingsNear, things);
        things.RemoveAll(static thing => thing.GetComponent<CharacterState>() != null || !IsSolid(thing));
        var passing = things.FindAll(thing => !thingsAt.TryGetValue(thing, out var before) || Vector3.Distance(before, thing.Foot) > Rushes * Time.Delta + Touch);
        thingsAt.Clear();
        foreach (var thing in things)
            thingsAt[thing] = thing.Foot;
        things.RemoveAll(passing.Contains);
    }

    /// <summary>How far from a thing's middle somebody is seen at least who comes from there: a frame or a bench is longer than deep.</summary>
    private static float RoomAt(ModelRenderer thing, ModelRenderer unit, Vector3 from)
    {
        var way = Vector3.Transform(BattleUtil.Flat(from - thing.Foot), Quaternion.Inverse(thing.Object.Rotation));
        var halves = thing.Model!.Halves * thing.Object.LocalScale.X;
        var far = new Vector2(way.X, way.Z) is var flat && flat.Length() > Touch ? 1 / (Vector2.Normalize(flat) / halves).Length() : GirthOf(thing);
        return far + GirthOf(unit);
    }

    /// <summary>Whoever goes there straight on comes up against a thing.</summary>
    public bool HasThingOnWay(Vector3 here, Vector3 place)
    {
        var way = BattleUtil.Flat(place - here);
        return friends.Count > 0 && things.Exists(thing => thing.Alive() != null && Vector3.Dot(BattleUtil.Flat(thing.Foot - here), way) / way.LengthSquared() is > 0 and var along
            && here + way * Math.Min(1, along) is var nearest && BattleUtil.ReachPos(nearest, thing.Foot, RoomAt(thing, friends[0], nearest)));
    }

    /// <summary>Who is on a thing isn't seen beside it.</summary>
    private bool StandsBesideThings(ModelRenderer unit) => friends.Contains(unit) && !SceneBaseManager.IsCarried(unit.Object);

    /// <summary>Heroes are seen beside things, also near marked ground: only who would be seen on the wrong side of its edge isn't.</summary>
    private Vector3 BesideThings(ModelRenderer unit, Vector3 place)
    {
        if (!StandsBesideThings(unit))
            return place;
        var aside = place;
        foreach (var thing in things)
            aside = Clear(aside, thing.Foot, RoomAt(thing, unit, aside), -ThirdCamera.Into);
        return aside == place || unit == friends[0] && CharacterManager.playerCS.Alive() is { } hero && EffectBossWarn.IsMarkedFor(hero, place) != EffectBossWarn.IsMarkedFor(hero, aside) ? place : aside;
    }
}
