using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A widget with a caption on it or below.</summary>
public abstract class GUICaptioned : GUIComponentBase
{
    private Label? _label;

    /// <summary>The caption, if there is one.</summary>
    public Label? Label
    {
        get
        {
            if (_label == null)
                _label = FindCaption();
            return _label;
        }
    }

    public string text
    {
        get => Label is { } label ? label.Text : "";
        set
        {
            if (Label is { } label)
                label.Text = value;
        }
    }

    protected virtual Label? FindCaption() => FindLabel();
}

/// <summary>A picture that can be touched and held, with a caption.</summary>
public abstract class GUIPictured : GUICaptioned
{
    private protected readonly HoldTimer hold = new();

    private Sprite? _sprite;
    private ButtonState _mButtonState;

    public Sprite Sprite
    {
        get
        {
            if (_sprite == null)
                _sprite = Object.GetComponent<Sprite>();
            if (_sprite == null)
            {
                _sprite = Object.AddComponent<Sprite>();
                _sprite.Resize(0, 0); // or lists would leave room for a picture that isn't there
            }

            return _sprite;
        }
    }

    public string spriteName
    {
        get => Sprite.SpriteName;
        set => Sprite.SpriteName = value;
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

    public virtual void SetState(ButtonState state)
    {
        if (_mButtonState == state)
            return;
        _mButtonState = state;
        if (!ButtonLook.Show(Sprite, state))
            Tint(Sprite, state);
    }
}
