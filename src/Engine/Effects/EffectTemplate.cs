namespace Harbour.Engine;

/// <summary>An effect as an object that can be copied into the world or onto a page: it plays whenever it is shown.</summary>
internal static class EffectTemplate
{
    public static SceneObject Make(Effect effect, string path)
    {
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
        }

        return root;
    }
}
