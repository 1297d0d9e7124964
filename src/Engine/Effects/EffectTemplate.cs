/*
 * Builds the template object for an effect: a flat one gets a view that loads it again by path
 * when first drawn, any other a player and a child object for each named point.
 */
using System.Numerics;

namespace Harbour.Engine;

/// <summary>An effect as an object that can be copied into the world or onto a page: it plays whenever it is shown.</summary>
internal static class EffectTemplate
{
    public static SceneObject Make(Effect effect, string path)
    {
        // Without a separator the search gives -1, so the whole path becomes the name.
        effect.Name = path[(path.LastIndexOfAny(['/', '\\']) + 1)..];
        var root = SceneObject.NewTemplate(effect.Name);
        if (effect.IsFlat)
        {
            root.Layer = UiRoot.Layer;
            var view = root.AddComponent<EffectView>();
            (view.Effect, view.Fits) = (path, true);
        }
        else
        {
            root.AddComponent<EffectPlayer>().Effect = effect;
            for (var i = 0; i < effect.Points.Length; i++)
                Add(root, effect.Points[i], i);
        }

        return root;
    }

    private static void Add(SceneObject place, EffectPoint point, int index)
    {
        // "a/b" puts b under a; steps already there are reused, so points can share parents.
        foreach (var name in point.Name.Split('/'))
        {
            if (place.Find(name) is { } known)
            {
                place = known;
                continue;
            }

            var child = SceneObject.NewTemplate(name);
            child.SetParent(place, Keep.Nothing);
            place = child;
        }

        place.LocalPosition = point.PlaceAt(0);
        place.LocalAngles = new Vector3(0, point.Turn, 0);
        // A way of one entry stays at its place for second 0; the mover looks longer ones up by
        // this index.
        if (point.Way.Length > 1)
            place.AddComponent<EffectMover>().Index = index;
    }
}
