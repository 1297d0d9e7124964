/*
 * Wraps a label and a sprite as one panel component and passes its clicks on. Both parts are
 * looked up on first use and then kept, so the properties don't depend on Init having run. Without
 * a label, text reads as "", color as white, and writes do nothing.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A text of a panel. It can be clicked too.</summary>
public class GUISingleLabel : GUIComponentBase
{
    public VoidSingleLabel? onClick;

    private Sprite? _sprite;
    private Label? _label;

    public delegate void VoidSingleLabel();

    public string text
    {
        get => Label is { } label ? label.Text : "";
        set
        {
            if (Label is { } label)
                label.Text = value;
        }
    }

    public Colour color
    {
        get => Label is { } label ? label.Colour : Colour.White;
        set
        {
            if (Label is { } label)
                label.Colour = value;
        }
    }

    public Label? Label
    {
        get
        {
            // Only a label that was found is kept; after a miss the next call looks again.
            if (_label == null)
                _label = GetComponent<Label>();
            return _label;
        }
    }

    /// <summary>A sprite that goes with the text.</summary>
    public Sprite Sprite
    {
        // Even reading spriteName can change the object: when there is no sprite to be found, one
        // is added to it.
        get
        {
            if (_sprite == null)
                _sprite = Object.GetComponentBelow<Sprite>() ?? Object.AddComponent<Sprite>();
            return _sprite;
        }
    }

    public string spriteName
    {
        get => Sprite.SpriteName;
        set => Sprite.SpriteName = value;
    }

    /// <summary>Lays the label out as the player's language wants it.</summary>
    public void SetLabelConfig(string key)
    {
        if (Label is { } label)
            FerrowUtil.SetLabelConfig(label, key);
        else
            GameDebug.LogError("未能找到UILabel " + Name, DebugLevel.None);
    }

    public void SetLabelConfig(int key) => SetLabelConfig(key.ToString(CultureInfo.InvariantCulture));

    /// <summary>
    /// onClick is read at the click, so it may be set after Init. It is called only if
    /// CheckButtonOnClick agrees.
    /// </summary>
    protected override void Init() => onComponentClick = () =>
    {
        if (GUIManager.Instance.CheckButtonOnClick(ClickPause))
            onClick?.Invoke();
    };
}
