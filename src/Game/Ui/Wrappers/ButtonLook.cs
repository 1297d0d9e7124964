using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// One look for what a button can do: filled with colour it works now, a mere outline leads to what is missing or says why not, a
/// dark plate is dead. The letters follow. Only buttons that were once out of order carry this.
/// </summary>
public sealed class ButtonLook : Component
{
    private const string LeadsOn = "button-quiet", Dead = "button-disabled";

    private static readonly string[] Plates =
        ["button-primary", "button-secondary", LeadsOn, "button-danger", "huanganniu", "huangannui", "lananniu"];

    private static readonly Colour OnOutline = Colour.FromBytes(0xFF, 0xF6, 0xE0), OnDark = Colour.FromBytes(0xA4, 0xA9, 0xB8);

    private readonly List<(Label Label, Colour Own, Colour Now)> captions = [];

    /// <summary>The button's own plate, and the one that lies there instead.</summary>
    private string own = "", now = "";

    /// <summary>Shows the state if the sprite is a button's plate; other pictures are told by false to be tinted.</summary>
    public static bool Show(Sprite sprite, ButtonState state)
    {
        var look = sprite.GetComponent<ButtonLook>();
        if (look == null)
        {
            if (state == ButtonState.Normal || !Plates.Contains(sprite.SpriteName))
                return false;
            look = sprite.Object.AddComponent<ButtonLook>();
        }

        look.Show(state, sprite);
        return true;
    }

    private void Show(ButtonState state, Sprite sprite)
    {
        // Panels change plates and letters too: what they set meanwhile is the button's own.
        if (sprite.SpriteName == now)
            sprite.SpriteName = own;
        foreach (var (label, colour, shown) in captions)
        {
            if (label != null && label.Colour == shown)
                label.Colour = colour;
        }

        captions.Clear();
        (own, now) = (sprite.SpriteName, "");
        if (state == ButtonState.Normal)
            return;
        var leadsOn = state == ButtonState.CanClickDisabled;
        sprite.SpriteName = now = leadsOn ? LeadsOn : Dead;
        foreach (var label in Object.GetComponentsBelow<Label>(withInactive: true))
        {
            captions.Add((label, label.Colour, leadsOn ? OnOutline : OnDark));
            label.Colour = leadsOn ? OnOutline : OnDark;
        }
    }
}
