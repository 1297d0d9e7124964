namespace Harbour.Engine;

/// <summary>Loads scenes: templates at "Scenes/NAME", which take the place of the running scene.</summary>
public static class Scenes
{
    public const string Folder = "Scenes/";

    /// <summary>
    /// The ground, walls and trees of most scenes lie there, under the scene's name: by far their largest part.
    /// </summary>
    public const string PlaceFolder = "places/";

    /// <summary>
    /// Loads a scene beside the running one. It takes over at the beginning of the frame after it is ready and its activation
    /// is allowed. A missing scene is logged, and an empty one of its name takes over, so that nobody waits for ever.
    /// </summary>
    public static SceneLoad Load(string name)
    {
        var load = new SceneLoad(name);
        if (Resources.Exists(PlaceFolder + name))
            Resources.LoadLater<Place>(PlaceFolder + name, _ => LoadTemplate());
        else
            LoadTemplate();
        return load;

        void LoadTemplate() => Resources.LoadLater<SceneObject>(Folder + name, load.BecomeReady);
    }
}

/// <summary>A scene on its way.</summary>
public sealed class SceneLoad : Progress
{
    private SceneObject? template;
    private bool isReady;
    private bool mayActivate = true;
    private bool isDone;

    internal SceneLoad(string name) => Name = name;

    public string Name { get; }

    /// <summary>Off: the loaded scene waits.</summary>
    public bool MayActivate
    {
        get => mayActivate;
        set
        {
            mayActivate = value;
            ActivateSoon();
        }
    }

    /// <summary>The load is over and found no such scene: only an empty one could take over.</summary>
    public bool IsMissing => isReady && template == null;

    /// <summary>The scene has taken over.</summary>
    public override bool IsDone => isDone;

    /// <summary>Stays at 0.9 while the loaded scene waits.</summary>
    public override float Share => isDone ? 1 : isReady ? 0.9f : 0;

    internal void BecomeReady(SceneObject? loaded)
    {
        (template, isReady) = (loaded, true);
        ActivateSoon();
    }

    private void ActivateSoon()
    {
        if (isReady && mayActivate && !isDone)
            Jobs.OnMainThread(Activate);
    }

    private void Activate()
    {
        if (isDone || !mayActivate)
            return;
        isDone = true;
        Host.Current?.BeginScene();
        World.Current.ChangeScene(Name, template);
        Resources.BeginScene();
    }
}
