using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class CharacterManager
{
    private const int BelowAllScreens = -10;

    private SceneObject? heads;

    /// <summary>Where names and words over heads lie on the screen: below all panels.</summary>
    public SceneObject? UIControl
    {
        get
        {
            if (heads == null && UiRoot.Current.Alive() is { } root)
            {
                heads = new SceneObject("Heads", root.Object) { Layer = UiRoot.Layer };
                heads.AddComponent<Panel>().Depth = BelowAllScreens;
            }

            return heads;
        }
    }

    /// <summary>Makes a name or a bubble that is then placed over somebody's head.</summary>
    internal static SceneObject? MakeHead(string template, string name)
    {
        if (GetOrCreate().UIControl is not { } heads || ResourceManager.Instance.LoadPrefab(template) is not { } loaded)
            return null;
        var made = loaded.Copy(heads);
        made.Name = name;
        return made;
    }

    protected override void OnDestroyed()
    {
        if (heads != null)
            heads.Destroy();
    }
}
