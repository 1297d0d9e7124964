using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Lets drags and the wheel on its object scroll a view: the one that it is bound to, else the nearest above. Rows scroll
/// without one; it binds an object elsewhere to a view, or, switched off, keeps a row from scrolling.
/// </summary>
public class DragForwarder : Component
{
    private ScrollView? held;

    public ScrollView? scrollView;

    private ScrollView? View => !IsActiveAndEnabled ? null : scrollView != null ? scrollView : ScrollView.Above(Object);

    protected internal override void OnDisabled()
    {
        // A wrapping list hides and shows its rows while they are dragged.
        if (held != null && held.Object.GetComponentBelow<WrapList>() == null)
            Release();
    }

    protected internal override void OnDestroyed() => Release();

    private void OnPress(bool down)
    {
        if (!down)
        {
            Release();
            return;
        }

        held = View;
        if (held != null)
            held.Press(true);
    }

    private void OnDrag(Vector2 delta)
    {
        if (held != null)
            held.Drag();
    }

    private void OnScroll(float delta)
    {
        if (View is { } view)
            view.Scroll(delta);
    }

    private void Release()
    {
        if (held != null)
            held.Press(false);
        held = null;
    }
}
