using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Greys pictures out and brings their colours back. True always means the normal look.</summary>
public sealed class ChangeColorGray
{
    private static ChangeColorGray? instance;

    public static ChangeColorGray Instance => instance ??= new ChangeColorGray();

    public void ChangeSpriteColor(Sprite sprite, bool isNormal) => sprite.SetEnabled(isNormal);

    /// <summary>Does it for everything below an object.</summary>
    public void ChangeUIToGray(SceneObject go, bool isGray)
    {
        foreach (var sprite in go.GetComponentsBelow<Sprite>(withInactive: true))
            sprite.SetEnabled(isGray);
        foreach (var texture in go.GetComponentsBelow<Picture>(withInactive: true))
            ChangeTextureColor(texture, isGray);
    }

    public void ChangeTextureColor(Picture texture, bool isGray) => texture.Grey = !isGray;
}

/// <summary>Looks of a sprite that tell what can be done with it.</summary>
public static class SpriteLooks
{
    public static void SetGray(this Sprite sprite) => sprite.Grey = true;

    /// <summary>The normal look, or greys; a button's plate is exchanged instead.</summary>
    public static void SetEnabled(this Sprite sprite, bool isEnabled) =>
        sprite.Grey = !ButtonLook.Show(sprite, isEnabled ? ButtonState.Normal : ButtonState.Disabled) && !isEnabled;

    /// <summary>Lets the sprite take touches, or not; it looks the same.</summary>
    public static void SetBtnState(this Sprite sprite, bool canClick)
    {
        if (sprite.GetComponent<HitArea>() is { } area)
            area.Enabled = canClick;
    }
}
