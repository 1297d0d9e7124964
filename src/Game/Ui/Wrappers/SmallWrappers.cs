/*
 * Makes a plain object, a text field and a slider usable as panel components. The field and the
 * slider find their engine part on first use and keep it, so values can be read and set before
 * Init. Without a TextInput the field reads as "" and ignores writes, whereas a missing Slider is
 * added to the object.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Any object of a panel that takes touches.</summary>
public class GUISingleGameObject : GUIComponentBase
{
    protected override void Init()
    {
        // A hit area that is already there is kept; a collider is added only where there is none.
        if (GetComponent<HitArea>() == null)
            AddBoxCollider(false);
    }
}

/// <summary>A text field.</summary>
public class GUISingleInput : GUIComponentBase
{
    public VoidInputChange? onChange;
    public VoidInputOnSubmit? onSubmit;
    public GUISingleButton.VoidSingleButton? onClick;

    public TextInput? input { get; private set; }

    public delegate void VoidInputChange(string value);

    public delegate void VoidInputOnSubmit();

    public string text
    {
        get => Field is { } box ? box.Value : "";
        set
        {
            if (Field is { } box)
                box.Value = value;
        }
    }

    /// <summary>What the field says while it is empty.</summary>
    public string defaultText
    {
        get => Field is { } box ? box.Hint : "";
        set
        {
            if (Field is { } box)
                box.Hint = value;
        }
    }

    /// <summary>The field, also before the object was first shown.</summary>
    private TextInput? Field
    {
        get
        {
            // This getter is the one place that fills input, which stays null until Field is first
            // asked for and a TextInput is found.
            if (input == null)
                input = GetComponent<TextInput>();
            return input;
        }
    }

    protected override void Init()
    {
        if (Field is { } box)
        {
            // The handlers are read when the event comes, so they may be set or replaced after
            // Init. The submitted value is dropped; a handler of onSubmit can read it from text.
            box.Changed += value => onChange?.Invoke(value);
            box.Submitted += _ => onSubmit?.Invoke();
        }

        onComponentClick = () => onClick?.Invoke();
        AddBoxCollider(false);
    }
}

/// <summary>A slider with its caption.</summary>
public class GUISingleSlider : GUICaptioned
{
    private Slider? _slider;

    public Slider Slider
    {
        get
        {
            if (_slider == null)
                _slider = Object.GetOrAddComponent<Slider>();
            return _slider;
        }
        set => _slider = value;
    }

    public float value
    {
        get => Slider.Value;
        set => Slider.Value = value;
    }

    /// <summary>Also while the caption is hidden.</summary>
    protected override Label? FindCaption() => Object.GetComponentBelow<Label>(withInactive: true);
}
