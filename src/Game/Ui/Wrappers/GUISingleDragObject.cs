/*
 * Lets a slot's picture be dragged and dropped on another object that has this component. A child
 * clone with the same look follows the finger, while the slot's own sprite stays in place:
 * OnDragStart refreshes and shows the clone, OnDrag moves it, and OnDragEnd hides it and takes it
 * home. OnDrop runs on the receiving slot and pulls the picture out of the dragged one.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A slot whose picture can be dragged to another slot.</summary>
public class GUISingleDragObject : Component
{
    private const string CloneName = "_Clone";
    private const int CloneDepth = 100;

    private Sprite _sprite;

    /// <summary>The picture under the finger.</summary>
    private Sprite? _spriteClone;

    /// <summary>The picture stays in its old slot too.</summary>
    public bool isReserve { get; set; }

    public bool isDrag
    {
        set
        {
            if (value)
                AllowDrag();
            else if (GetComponent<HitArea>() is { } area)
                area.Enabled = false;
        }
    }

    protected override void OnCreated()
    {
        _sprite = Object.GetOrAddComponent<Sprite>();
        isDrag = true;
        isReserve = false;
    }

    private void AllowDrag()
    {
        // The clone is made once, with the size the sprite has then. Switching dragging off keeps
        // it, so switching on again only enables the hit area.
        if (_spriteClone == null)
        {
            var clone = new SceneObject(CloneName, Object) { Active = false };
            _spriteClone = clone.AddComponent<Sprite>();
            _spriteClone.Kind = _sprite.Kind;
            _spriteClone.Resize(_sprite.Width, _sprite.Height);
            ShowPicture(_spriteClone, _sprite);
        }

        Object.GetOrAddComponent<HitArea>().Enabled = true;
    }

    private void OnDragStart()
    {
        if (_spriteClone == null)
            return;
        ShowPicture(_spriteClone, _sprite);
        _spriteClone.Depth = CloneDepth;
        _spriteClone.Object.Active = true;
    }

    private void OnDrag(Vector2 delta)
    {
        if (_spriteClone != null)
            _spriteClone.Object.LocalPosition += new Vector3(delta, 0);
    }

    private void OnDragEnd()
    {
        if (_spriteClone == null)
            return;
        _spriteClone.Object.Active = false;
        // OnDrag only adds up deltas, so the next drag has to begin at the slot's own place.
        _spriteClone.Object.LocalPosition = Vector3.Zero;
    }

    private void OnDrop(SceneObject dragged)
    {
        // A drop on the slot itself must end here, or a slot without isReserve would clear its own
        // picture below.
        if (dragged == Object || dragged.GetComponent<GUISingleDragObject>() is not { } from)
            return;
        ShowPicture(_sprite, from._sprite);
        if (!from.isReserve)
            from._sprite.Atlas = null;
    }

    private static void ShowPicture(Sprite on, Sprite of) => (on.Atlas, on.SpriteName) = (of.Atlas, of.SpriteName);
}
