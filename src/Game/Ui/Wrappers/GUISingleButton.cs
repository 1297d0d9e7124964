using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A button: grows under the finger, and tells clicks and presses while its state allows them.</summary>
public class GUISingleButton : GUIComponentBase
{
    private const float PressedGrowth = 0.1f;

    private static readonly Colour DeadCaption = Colour.FromBytes(0xAE, 0xBD, 0xEB);

    public VoidSingleButtonClick? onItemClick;
    public VoidSingleButton? onClick;
    public VoidSingleButtonPress? onButtonPress;

    private readonly HoldTimer hold = new();
    private Label? _label;
    private Sprite? _sprite;
    private Widget? _widget;

    /// <summary>Scale before the press, while it lasts.</summary>
    private Vector3? _pos;

    private ButtonState _mButtonState;
    private Colour? captionColour;

    /// <summary>Gets the button's index.</summary>
    public delegate void VoidSingleButtonClick(int index);

    public delegate void VoidSingleButton();

    public delegate void VoidSingleButtonPress(bool state);

    public string text
    {
        get => Label is { } label ? label.Text : "";
        set
        {
            if (Label is { } label)
                label.Text = value;
        }
    }

    /// <summary>The caption, if there is one.</summary>
    public Label? Label
    {
        get
        {
            if (_label == null)
                _label = FindLabel();
            return _label;
        }
    }

    public Sprite Sprite
    {
        get
        {
            if (_sprite == null)
                _sprite = Object.GetOrAddComponent<Sprite>();
            return _sprite;
        }
    }

    public Widget? Widget
    {
        get
        {
            if (_widget == null)
                _widget = GetComponent<Widget>();
            return _widget;
        }
    }

    public string spriteName
    {
        get => Sprite.SpriteName;
        set => Sprite.SpriteName = value;
    }

    public Atlas? AtlasName
    {
        get => Sprite.Atlas;
        set => Sprite.Atlas = value;
    }

    public int width
    {
        get => (int)Sprite.Width;
        set => Sprite.Width = value;
    }

    public int height
    {
        get => (int)Sprite.Height;
        set => Sprite.Height = value;
    }

    public ButtonState state
    {
        get => _mButtonState;
        set => SetState(value);
    }

    public bool isEnabled
    {
        get => Enabled;
        set => Enabled = value;
    }

    /// <summary>What <see cref="onItemClick"/> tells.</summary>
    public int index { get; set; }

    /// <summary>A press is told only after so many seconds.</summary>
    public float PressDownDelayTime
    {
        get => hold.DownDelay;
        set => hold.DownDelay = value;
    }

    /// <summary>A release is told only after a press of so many seconds.</summary>
    public float PressUpDelayTime
    {
        get => hold.UpDelay;
        set => hold.UpDelay = value;
    }

    public void Setatlas(Atlas? atlas) => AtlasName = atlas;

    public void SetState(ButtonState state)
    {
        if (_mButtonState == state)
            return;
        _mButtonState = state;
        Tint(Sprite, state);

        // On dark greys the caption must stay readable.
        if (Label is not { } label)
            return;
        captionColour ??= label.Colour;
        label.Colour = state is ButtonState.Disabled or ButtonState.CanClickDisabled ? DeadCaption : captionColour.Value;
    }

    /// <summary>Sounds a clip on each click.</summary>
    public void Sound(string clip) => Object.GetOrAddComponent<ClickSound>().Clip = clip;

    public void InitUI() => Init();

    protected override void Init()
    {
        onComponentClick = OnButtonClick;
        onComponentPress -= OnPressed;
        onComponentPress += OnPressed;
        if (GetComponent<HitArea>() == null)
            AddBoxCollider(false);
    }

    protected override void OnFrame()
    {
        if (hold.Hold())
            onButtonPress?.Invoke(true);
    }

    protected override void OnDisabled() => Shrink();

    private bool IsDead => !Enabled || _mButtonState is ButtonState.Disabled or ButtonState.Gray || Input.Touches.Count > 1;

    private void OnButtonClick()
    {
        if (IsDead || !GUIManager.Instance.CheckButtonOnClick(ClickPause))
            return;
        if (playerData.GetInstance().guideData.uId != 0)
            GuideManager.Single().SetObject(Object);
        onItemClick?.Invoke(index);
        onClick?.Invoke();
    }

    private void OnPressed(bool isPress)
    {
        if (!isPress)
            Shrink();
        if (IsDead)
            return;
        if (isPress)
            Grow();
        if (isPress ? hold.Press() : hold.Release())
            onButtonPress?.Invoke(isPress);
    }

    private void Grow()
    {
        if (Object.LocalScale.X >= 1 + PressedGrowth)
            Object.LocalScale = Vector3.One;
        var scale = Object.LocalScale;
        _pos = scale;
        Object.LocalScale = new Vector3(scale.X + PressedGrowth, scale.Y + PressedGrowth, 0);
    }

    /// <summary>Back to the old size, also when the button died or was hidden under the finger.</summary>
    private void Shrink()
    {
        if (_pos is { } scale)
            Object.LocalScale = scale;
        _pos = null;
    }
}
