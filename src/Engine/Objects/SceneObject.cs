namespace Harbour.Engine;

/// <summary>
/// A named thing in a tree, with a place in the world and components that make it do something. Hidden objects keep their
/// components, but nothing of them runs.
/// </summary>
public sealed partial class SceneObject : EngineObject
{
    private readonly List<SceneObject> children = [];
    private readonly List<Component> components = [];
    private bool active = true;
    private int layer;

    /// <summary>Makes an object that lives at once, at the top of the active scene or below a parent.</summary>
    public SceneObject(string name = "Object", SceneObject? parent = null) : this(name, loose: true)
    {
        Join(parent);
        if (Parent is not null)
            layer = Parent.layer;
    }

    private SceneObject(string name, bool loose)
    {
        (Name, IsLoose) = (name, loose);
    }

    public string Name { get; set; }

    public string Tag { get; set; } = "";

    /// <summary>Number of the layer that cameras and physics sort by, 0 to 31; others are refused.</summary>
    public int Layer
    {
        get => layer;
        set => layer = value is >= 0 and < 32 ? value : layer;
    }

    /// <summary>Above this object, or null. Stays readable in the hooks that run while it is destroyed.</summary>
    public SceneObject? Parent { get; private set; }

    public SceneObject Root => Parent is null ? this : Parent.Root;

    /// <summary>In order; without those about to be destroyed.</summary>
    public Members<SceneObject> Children => new(children);

    public int ChildCount => children.Count;

    /// <summary>All components but those about to be destroyed, in the order of adding.</summary>
    public Members<Component> Components => new(components);

    /// <summary>The object's own switch. Changing it runs the hooks of everything below at once.</summary>
    public bool Active
    {
        get => active;
        set
        {
            if (active == value || Destroyed)
                return;
            active = value;
            World.Current.TreeVersion++;
            Life.Refresh(this);
        }
    }

    /// <summary>Active, in the world, and everything above it too. False as soon as the last hooks run.</summary>
    public bool ActiveInTree => active && !IsEnding && (Parent is null ? !IsLoose : Parent.ActiveInTree);

    /// <summary>
    /// The root of a tree outside the world: a loaded template, or an instance before its first hook. Nothing in it runs.
    /// </summary>
    internal bool IsLoose { get; set; }

    /// <summary>Destruction has been asked for, its hooks haven't run yet.</summary>
    internal bool Doomed { get; set; }

    /// <summary>Place among its siblings. Setting it past the end puts the object last.</summary>
    public int SiblingIndex
    {
        get => Siblings.IndexOf(this);
        set
        {
            var siblings = Siblings;
            if (!siblings.Remove(this))
                return;
            siblings.Insert(Math.Clamp(value, 0, siblings.Count), this);
            World.Current.TreeVersion++;
        }
    }

    private int Level => Parent is null ? 0 : Parent.Level + 1;

    private List<SceneObject> Siblings => Parent is null ? World.Current.RootsBeside(this) : Parent.children;

    /// <summary>The root of a tree that is built to be copied: nothing in it runs.</summary>
    public static SceneObject NewTemplate(string name) => new(name, loose: true);

    public SceneObject GetChild(int index) => children[index];

    /// <summary>
    /// Moves the object with all below it under another, or to the top of the scene. Under the same parent it keeps its place
    /// among its siblings.
    /// </summary>
    public void SetParent(SceneObject? parent, Keep keep = Keep.World)
    {
        if (Doomed || IsEnding)
            return;
        parent = parent.Alive();
        if (parent is not null && parent.IsBelow(this))
        {
            Log.Error($"{Name} can't be put under itself");
            return;
        }

        Settle();
        var (position, rotation, scale) = keep == Keep.World ? (Position, Rotation, WorldScale) : default;
        if (IsLoose || !ReferenceEquals(parent, Parent))
        {
            Leave();
            BecomeRoot();
            Join(parent);
        }

        if (keep == Keep.World)
            (Position, Rotation, WorldScale) = (position, rotation, scale);
        else if (keep == Keep.Nothing)
            ResetPlace();
        Life.Refresh(this);
    }

    /// <summary>Sets the layer of this object and of everything below it.</summary>
    public void SetLayerOfTree(int value)
    {
        Layer = value;
        foreach (var child in children)
            child.SetLayerOfTree(value);
    }

    /// <summary>Adds a component; its created and enabled hooks run inside this call when the object is active.</summary>
    public T AddComponent<T>() where T : Component => (T)AddComponent(typeof(T));

    public Component AddComponent(Type type)
    {
        var component = ContentType.Of(type).MakeComponent();
        Attach(component);
        Life.Refresh(component);
        return component;
    }

    public T GetOrAddComponent<T>() where T : Component => GetComponent<T>() ?? AddComponent<T>();

    /// <summary>The first component of a type, a base type or an interface; null when there is none.</summary>
    public T? GetComponent<T>() where T : class
    {
        foreach (var component in components)
        {
            if (component is T wanted)
                return wanted;
        }

        return null;
    }

    public Component? GetComponent(Type type) => components.Find(type.IsInstanceOfType);

    public List<T> GetComponents<T>() where T : class => components.OfType<T>().ToList();

    /// <summary>The nearest component of a type, here or above.</summary>
    public T? GetComponentAbove<T>() where T : class
    {
        for (var at = this; at is not null; at = at.Parent)
        {
            if (at.GetComponent<T>() is { } found)
                return found;
        }

        return null;
    }

    /// <summary>The first component of a type, here or below, depth first.</summary>
    public T? GetComponentBelow<T>(bool withInactive = false) where T : class
    {
        if (!withInactive && !active)
            return null;
        if (GetComponent<T>() is { } own)
            return own;
        foreach (var child in children)
        {
            if (child.GetComponentBelow<T>(withInactive) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>All components of a type, here and below, depth first.</summary>
    public List<T> GetComponentsBelow<T>(bool withInactive = false) where T : class
    {
        var found = new List<T>();
        Collect(found, withInactive);
        return found;
    }

    /// <summary>The same for whoever asks often: fills a list that is kept.</summary>
    public void GetComponentsBelow<T>(List<T> into, bool withInactive = false) where T : class
    {
        into.Clear();
        Collect(into, withInactive);
    }

    /// <summary>A child by its path ("Box/Icon"), inactive ones included. Names are exact and case-sensitive.</summary>
    public SceneObject? Find(string path)
    {
        foreach (var child in children)
        {
            if (child.Name == path)
                return child;
        }

        for (var slash = path.IndexOf('/'); slash >= 0; slash = path.IndexOf('/', slash + 1))
        {
            foreach (var child in children)
            {
                if (path.AsSpan(0, slash).SequenceEqual(child.Name) && child.Find(path[(slash + 1)..]) is { } found)
                    return found;
            }
        }

        return null;
    }

    /// <summary>What a child carries that its template is sure to have: <c>Find&lt;Label&gt;("Box/Name")</c>.</summary>
    public T Find<T>(string path) where T : class =>
        (Find(path) ?? throw new InvalidOperationException($"{Name} has no \"{path}\"")).GetComponent<T>()!;

    /// <summary>The first object of that name anywhere below: each child's subtree before the next child.</summary>
    public SceneObject? FindDeep(string name)
    {
        foreach (var child in children)
        {
            if (child.Name == name)
                return child;
            if (child.FindDeep(name) is { } found)
                return found;
        }

        return null;
    }

    /// <summary>True for the other object itself and for all below it.</summary>
    public bool IsBelow(SceneObject other)
    {
        for (var at = this; at is not null; at = at.Parent)
        {
            if (ReferenceEquals(at, other))
                return true;
        }

        return false;
    }

    /// <summary>True when the tree's order has this object after another; what lies below an object comes after it.</summary>
    public bool ComesAfter(SceneObject other)
    {
        var (own, its) = (this, other);
        var (depth, otherDepth) = (Level, other.Level);
        for (; depth > otherDepth; depth--)
            own = own.Parent!;
        for (; otherDepth > depth; otherDepth--)
            its = its.Parent!;
        if (ReferenceEquals(own, its))
            return Level > other.Level;
        while (!ReferenceEquals(own.Parent, its.Parent))
            (own, its) = (own.Parent!, its.Parent!);
        return own.SiblingIndex > its.SiblingIndex;
    }

    /// <summary>Calls an operation of that name on every component of this object. No receiver is no error.</summary>
    public void Send(string operation, object? argument = null) => Operations.Send(this, operation, argument);

    public void SendUpwards(string operation, object? argument = null)
    {
        for (var at = this; at is not null; at = at.Parent)
            Operations.Send(at, operation, argument);
    }

    public void SendDownwards(string operation, object? argument = null)
    {
        Operations.Send(this, operation, argument);
        foreach (var child in children.ToArray())
            child.SendDownwards(operation, argument);
    }

    /// <summary>Destroys the object with all below it: gone from searches at once, its hooks run at the frame's end.</summary>
    public void Destroy() => Life.Destroy(this);

    /// <summary>Destroys the object after some game time.</summary>
    public void Destroy(float afterSeconds) => DelayedCalls.Add(this, Destroy, nameof(Destroy), afterSeconds);

    /// <summary>Destroys the object inside this call, hooks included.</summary>
    public void DestroyNow() => Life.DestroyNow(this);

    /// <summary>Destroys everything below, last first.</summary>
    public void DestroyChildren()
    {
        for (var i = children.Count - 1; i >= 0; i--)
            children[i].Destroy();
    }

    /// <summary>The tree that holds this object survives scene changes.</summary>
    public void KeepAcrossScenes() => World.Current.Keep(Root);

    public override string ToString() => Parent is null ? Name : $"{Parent}/{Name}";

    internal void Attach(Component component)
    {
        component.Object = this;
        components.Add(component);
        World.Current.TreeVersion++;
    }

    internal void Detach(Component component)
    {
        components.Remove(component);
        World.Current.TreeVersion++;
    }

    /// <summary>Takes its place below a living parent, or at the top of the scene.</summary>
    internal void Join(SceneObject? parent)
    {
        if (parent == null)
            World.Current.Adopt(this);
        else
            parent.AddChild(this);
    }

    internal void AddChild(SceneObject child)
    {
        child.Parent = this;
        child.IsLoose = false;
        children.Add(child);
        child.MarkMoved();
        World.Current.TreeVersion++;
    }

    /// <summary>Takes the object out of its parent's list; the reference upwards stays for its last hooks.</summary>
    internal void Leave()
    {
        if (Parent is null)
            World.Current.Forget(this);
        else
            Parent.children.Remove(this);
        World.Current.TreeVersion++;
    }

    internal override void Empty()
    {
        foreach (var component in components)
            component.Empty();
        foreach (var child in children)
            child.Empty();
        children.Clear();
        children.TrimExcess();
    }

    internal void BecomeRoot()
    {
        Parent = null;
        MarkMoved();
    }

    internal void Collect<T>(List<T> found, bool withInactive) where T : class
    {
        if (!withInactive && !active)
            return;
        foreach (var component in components)
        {
            if (component is T wanted)
                found.Add(wanted);
        }

        foreach (var child in children)
            child.Collect(found, withInactive);
    }
}

/// <summary>What stays when an object gets another parent: its pose in the world, its local pose, or nothing.</summary>
public enum Keep { World, Local, Nothing }
