using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A button: grows under the finger, and tells clicks and presses while its state allows them.</summary>
public class GUISingleButton : GUIPictured
{
    private const float PressedGrowth = 0.1f;

    public VoidSingleButtonClick? onItemClick;
    public VoidSingleButton? onClick;
    public VoidSingleButtonPress? onButtonPress;

    private Widget? _widget;

    /// <summary>Scale before the press, while it lasts.</summary>
    private Vector3? _pos;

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
        // A button that only stands for another one leaves the pause to that.
        if (IsDead || ((onItemClick != null || onClick != null) && !GUIManager.Instance.CheckButtonOnClick(ClickPause)))
            return;
        if (playerData.GetInstance().guideData.uId != 0)
            GUIManager.Touched(Object);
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
