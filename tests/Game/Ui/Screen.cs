using System.Numerics;
using System.Reflection;
using Harbour.Engine;

namespace Harbour.Game.Tests;

/// <summary>A running game with an interface, the templates of one test, and a hand that taps as a player does.</summary>
public sealed class Screen : IResourceSource, IDisposable
{
    private readonly Dictionary<string, byte[]> templates = [];
    private readonly InputDevice hands = new();

    public Screen()
    {
        Statics.Cover(typeof(Game).Assembly);
        ComponentTypes.Add(typeof(Game).Assembly);
        ComponentTypes.Add(Assembly.GetExecutingAssembly());
        Host = new Host(null, hands, new TouchRouter());
        Resources.Use(this);
        Root = UiRoot.Make().Object;
        new SceneObject("Game").AddComponent<Game>();
        Host.Run(1);
    }

    public Host Host { get; }

    public SceneObject Root { get; }

    public Func<byte[]>? Find(string key) => templates.TryGetValue(key, out var bytes) ? () => bytes : null;

    public void Dispose() => Host.Dispose();

    /// <summary>Adds a template: a window with a component, and children.</summary>
    public void Add(string path, string component, params TreeNode[] children)
    {
        var root = Node(path[(path.LastIndexOf('/') + 1)..], "Panel", component);
        root.Parts[0].Set("Region", "0 0 400 300");
        root.Children.AddRange(children);
        templates[Resources.KeyOf(path)] = TreeFile.Write(root);
    }

    public void AddPanel(UIPanelID id, string component, params TreeNode[] children) =>
        Add(GUIManager.GetPrefabPathFromKey(id), component, children);

    public static TreeNode Node(string name, params string[] components) =>
        new() { Name = name, Parts = [.. components.Select(c => new TreePart(c))] };

    public static TreeNode At(float x, float y, TreeNode node, params TreeNode[] children)
    {
        node.Position = new Vector3(x, y, 0);
        node.Children.AddRange(children);
        return node;
    }

    /// <summary>Makes an object of the interface with its components.</summary>
    public SceneObject Make(TreeNode tree) => TemplateLoader.Build(tree, "test").Copy(Root);

    /// <summary>Taps the middle of an object, not so soon that the game would take no notice.</summary>
    public void Tap(SceneObject target, float pause = 0.4f)
    {
        Host.Run(pause);
        Press(target);
        Release();
    }

    public void Press(SceneObject target)
    {
        hands.MovePointer(ScreenSpace.FromWorld(target.Position));
        hands.Press();
        Host.Frame();
    }

    public void Release()
    {
        hands.Release();
        Host.Frame();
    }

    public void Drag(SceneObject from, SceneObject to)
    {
        Press(from);
        hands.MovePointer(ScreenSpace.FromWorld(to.Position));
        Host.Run(0.1f);
        Release();
    }

    /// <summary>Drags from an object over a way on the screen, in five steps.</summary>
    public void Swipe(SceneObject from, float x, float y)
    {
        Press(from);
        var start = ScreenSpace.FromWorld(from.Position);
        for (var i = 1; i <= 5; i++)
        {
            hands.MovePointer(start + new Vector2(x, y) * (i / 5f));
            Host.Frame();
        }

        Release();
    }
}
