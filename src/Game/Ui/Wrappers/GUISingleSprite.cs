using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A picture of a panel. It can be clicked and held, alone or as one of a group.</summary>
public class GUISingleSprite : GUIPictured
{
    public VoidSingleSprite? onClick;
    public VoidSingleGroupSpriteOnClick? groupSpriteOnClick;
    public VoidSingleGroupSprite? groupOnClick;
    public VoidSingleGameObjSprite? onPress;

    private Sprite? _childSprite;

    public delegate void VoidSingleSprite();

    public delegate void VoidSingleGroupSpriteOnClick(SceneObject go, int groupIndex);

    public delegate void VoidSingleGroupSprite(int groupIndex);

    public delegate void VoidSingleGameObjSprite(SceneObject go, bool state);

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

    /// <summary>Place in its group.</summary>
    public int index { get; set; }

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
        if (state == ButtonState.Disabled || Input.Touches.Count > 1 || !GUIManager.Instance.CheckButtonOnClick(ClickPause))
            return;
        onClick?.Invoke();
        groupOnClick?.Invoke(index);
        groupSpriteOnClick?.Invoke(Object, index);
    }

    private void OnPressed(bool isPress)
    {
        if (state != ButtonState.Disabled && (isPress ? hold.Press() : hold.Release()))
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
