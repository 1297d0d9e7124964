using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Tells listeners what the player does with an object. The same notices reach every component of the object by name:
/// OnClick(), OnDoubleClick(), OnPress(bool), OnHover(bool), OnSelect(bool), OnDragStart(), OnDrag(Vector2), OnDragEnd(),
/// OnDrop(SceneObject), OnScroll(float), OnLongPress(bool), OnKey(Key). Handlers can be added, removed and replaced.
/// </summary>
public sealed class Notices : Component
{
    [NotContent] public Action<SceneObject>? Click;
    [NotContent] public Action<SceneObject>? DoubleClick;
    [NotContent] public Action<SceneObject, bool>? Press;
    [NotContent] public Action<SceneObject, bool>? Hover;
    [NotContent] public Action<SceneObject, bool>? Select;
    [NotContent] public Action<SceneObject>? DragStart;
    [NotContent] public Action<SceneObject, Vector2>? Drag;
    [NotContent] public Action<SceneObject>? DragEnd;
    [NotContent] public Action<SceneObject, SceneObject>? Drop;
    [NotContent] public Action<SceneObject, float>? Scroll;

    /// <summary>Every frame while held, with true; then once with false.</summary>
    [NotContent] public Action<SceneObject, bool>? LongPress;
    [NotContent] public Action<SceneObject, Key>? Key;

    /// <summary>The listeners of an object, with a hit area when it has none.</summary>
    public static Notices Of(SceneObject target)
    {
        target.GetOrAddComponent<HitArea>();
        return target.GetOrAddComponent<Notices>();
    }

    private void OnClick() => Click?.Invoke(Object);

    private void OnDoubleClick() => DoubleClick?.Invoke(Object);

    private void OnPress(bool down) => Press?.Invoke(Object, down);

    private void OnHover(bool over) => Hover?.Invoke(Object, over);

    private void OnSelect(bool selected) => Select?.Invoke(Object, selected);

    private void OnDragStart() => DragStart?.Invoke(Object);

    private void OnDrag(Vector2 delta) => Drag?.Invoke(Object, delta);

    private void OnDragEnd() => DragEnd?.Invoke(Object);

    private void OnDrop(SceneObject dragged) => Drop?.Invoke(Object, dragged);

    private void OnScroll(float delta) => Scroll?.Invoke(Object, delta);

    private void OnLongPress(bool held) => LongPress?.Invoke(Object, held);

    private void OnKey(Key key) => Key?.Invoke(Object, key);
}

/// <summary>When the release of a touch still counts as a click.</summary>
public enum ClickRule { Always, Near, Never }

/// <summary>The touch that is being handled: what notices can ask about.</summary>
public sealed class TouchRecord
{
    public int Id { get; internal set; }

    public Vector2 Position { get; internal set; }

    public Vector2 Delta { get; internal set; }

    /// <summary>The way from the press to here.</summary>
    public Vector2 TotalDelta { get; internal set; }

    public SceneObject? Pressed { get; internal set; }

    public SceneObject? Dragged { get; internal set; }

    /// <summary>What lies under the pointer now.</summary>
    public SceneObject? Current { get; internal set; }

    /// <summary>A scroll view sets it to near, so that a drag doesn't end in a click.</summary>
    public ClickRule ClickRule { get; set; }
}
