using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A picture of a panel. It can be clicked and held, alone or as one of a group.</summary>
public class GUISingleSprite : GUIComponentBase
{
    public VoidSingleSprite? onClick;
    public VoidSingleGroupSpriteOnClick? groupSpriteOnClick;
    public VoidSingleGroupSprite? groupOnClick;
    public VoidSingleGameObjSprite? onPress;

    private readonly HoldTimer hold = new();
    private Sprite? _sprite;
    private Sprite? _childSprite;
    private Label? _label;
    private ButtonState _mButtonState;

    public delegate void VoidSingleSprite();

    public delegate void VoidSingleGroupSpriteOnClick(SceneObject go, int groupIndex);

    public delegate void VoidSingleGroupSprite(int groupIndex);

    public delegate void VoidSingleGameObjSprite(SceneObject go, bool state);

    public Sprite Sprite
    {
        get
        {
            if (_sprite == null)
                _sprite = Object.GetOrAddComponent<Sprite>();
            return _sprite;
        }
    }

    /// <summary>The picture on the first child; none without a child.</summary>
    public Sprite? ChildSprite
    {
        get
        {
            if (_childSprite == null && Object.ChildCount > 0)
                _childSprite = Object.GetChild(0).GetOrAddComponent<Sprite>();
            return _childSprite;
        }
    }

    public string spriteName
    {
        get => Sprite.SpriteName;
        set => Sprite.SpriteName = value;
    }

    public Atlas? uiAtlas
    {
        get => Sprite.Atlas;
        set => Sprite.Atlas = value;
    }

    public float fillAmount
    {
        get => Sprite.Fill;
        set => Sprite.Fill = value;
    }

    public Pivot pivot
    {
        get => Sprite.Pivot;
        set => Sprite.MovePivot(value);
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

    public string text
    {
        get => Label is { } label ? label.Text : "";
        set
        {
            if (Label is { } label)
                label.Text = value;
        }
    }

    public Label? Label
    {
        get
        {
            if (_label == null)
                _label = FindLabel();
            return _label;
        }
    }

    public ButtonState state
    {
        get => _mButtonState;
        set => SetState(value);
    }

    /// <summary>Place in its group.</summary>
    public int index { get; set; }

    public float PressDownDelayTime
    {
        get => hold.DownDelay;
        set => hold.DownDelay = value;
    }

    public float PressUpDelayTime
    {
        get => hold.UpDelay;
        set => hold.UpDelay = value;
    }

    public void SetState(ButtonState state)
    {
        if (_mButtonState == state)
            return;
        _mButtonState = state;
        Tint(Sprite, state);
    }

    public void MakePixelPerfect() => Sprite.UseNaturalSize();

    /// <summary>Makes the picture take touches.</summary>
    public void AddCollider() => AddBoxCollider(false);

    /// <summary>The normal look, or greys.</summary>
    public void ChangeColor(bool value) => ChangeColorGray.Instance.ChangeSpriteColor(Sprite, value);

    protected override void Init()
    {
        onComponentClick = OnSpriteClick;
        onComponentPress = OnPressed;
    }

    protected override void OnFrame()
    {
        if (hold.Hold())
            onPress?.Invoke(Object, true);
    }

    private void OnSpriteClick()
    {
        if (_mButtonState == ButtonState.Disabled || Input.Touches.Count > 1 || !GUIManager.Instance.CheckButtonOnClick(ClickPause))
            return;
        onClick?.Invoke();
        groupOnClick?.Invoke(index);
        groupSpriteOnClick?.Invoke(Object, index);
    }

    private void OnPressed(bool isPress)
    {
        if (_mButtonState != ButtonState.Disabled && (isPress ? hold.Press() : hold.Release()))
            onPress?.Invoke(Object, isPress);
    }
}

/// <summary>Pictures in a line of which so many are shown or changed: stars.</summary>
public class GUISingleSpriteGroup : GUIComponentBase
{
    private GUISingleSprite[]? sprites;

    /// <summary>The pictures below, hidden ones included; each knows its place.</summary>
    public GUISingleSprite[] Sprites
    {
        get
        {
            if (sprites != null)
                return sprites;
            sprites = [.. Object.GetComponentsBelow<GUISingleSprite>(withInactive: true)];
            for (var i = 0; i < sprites.Length; i++)
                sprites[i].index = i;
            return sprites;
        }
    }

    public GUISingleSprite[] GetSpriteList() => Sprites;

    /// <summary>Shows the first ones and hides the others.</summary>
    public void IsShow(int count)
    {
        foreach (var sprite in Sprites)
            sprite.Object.Active = sprite.index < count;
    }

    /// <summary>Hides the first ones and shows the others.</summary>
    public void IsHide(int count)
    {
        foreach (var sprite in Sprites)
            sprite.Object.Active = sprite.index >= count;
    }

    /// <summary>The first ones get one picture, the others another.</summary>
    public void IsShow(string bgSpriteName, string changeName, int count)
    {
        foreach (var sprite in Sprites)
            sprite.spriteName = sprite.index < count ? changeName : bgSpriteName;
    }

    /// <summary>Shows the first ones and hides the others; one of them gets a picture of its own.</summary>
    public void IsShow(string bgSpriteName, string changeName, int index, int count)
    {
        IsShow(count);
        foreach (var sprite in Sprites.Take(count))
            sprite.spriteName = sprite.index == index ? changeName : bgSpriteName;
    }
}
