using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A button: grows under the finger, and tells clicks and presses while its state allows them.</summary>
public class GUISingleButton : GUIPictured
{
    private const float PressedGrowth = 0.1f;

    private static readonly Colour DeadCaption = Colour.FromBytes(0xAE, 0xBD, 0xEB);

    public VoidSingleButtonClick? onItemClick;
    public VoidSingleButton? onClick;
    public VoidSingleButtonPress? onButtonPress;

    private Widget? _widget;

    /// <summary>Scale before the press, while it lasts.</summary>
    private Vector3? _pos;

    private Colour? captionColour;

    /// <summary>Gets the button's index.</summary>
    public delegate void VoidSingleButtonClick(int index);

    public delegate void VoidSingleButton();

    public delegate void VoidSingleButtonPress(bool state);

    public Widget? Widget
    {
        get
        {
            if (_widget == null)
                _widget = GetComponent<Widget>();
            return _widget;
        }
    }

    public Atlas? AtlasName
    {
        get => Sprite.Atlas;
        set => Sprite.Atlas = value;
    }

    public bool isEnabled
    {
        get => Enabled;
        set => Enabled = value;
    }

    /// <summary>What <see cref="onItemClick"/> tells.</summary>
    public int index { get; set; }

    public void Setatlas(Atlas? atlas) => AtlasName = atlas;

    public override void SetState(ButtonState state)
    {
        if (this.state == state)
            return;
        base.SetState(state);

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

    private bool IsDead => !Enabled || state is ButtonState.Disabled or ButtonState.Gray || Input.Touches.Count > 1;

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
