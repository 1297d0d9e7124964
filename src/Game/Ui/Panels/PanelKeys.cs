using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The keyboard's way through panels: Enter touches the golden button, or goes on where a tap anywhere does; Escape touches
/// whatever leads back.
/// </summary>
public sealed class PanelKeys : Component
{
    private const string Golden = "button-primary";

    /// <summary>One button is misspelt.</summary>
    private static readonly string[] WaysBack = ["back", "close", "cancel", "cancle"];

    /// <summary>In a fight the same key rests and goes on.</summary>
    private static readonly string[] Rest = ["PauseBtn", "ContinueBattleBtn"];

    /// <summary>The same word closes what somebody won or hatched.</summary>
    private const string Thanks = "OKBtn";

    /// <summary>What lies around a box, and around a fight's result.</summary>
    private const string Around = "Mask", Anywhere = "MobaBG";

    /// <summary>What a key has just touched: whoever waits for a press takes it for one.</summary>
    internal static SceneObject? Touched { get; private set; }

    protected override void OnFrame()
    {
        Touched = null;
        if (Input.WentDown(Key.Escape))
            GoBack();
        else if (Input.WentDown(Key.Enter) && !TakesEnter(TextInput.Focused))
            GoOn();
    }

    private static void GoOn()
    {
        if (Top(static button => button.spriteName == Golden) is { } button)
            Touch(button);
        else
            TouchBeside(Anywhere);
    }

    /// <summary>Out of what lies on top. What has no button for it goes by a touch beside it.</summary>
    internal static void GoBack()
    {
        if (WayBack() is { } button)
            Touch(button);
        else if (!TouchBeside(Around, orPage: true))
            TouchBeside(Anywhere);
    }

    /// <param name="orPage">A page that goes by a touch anywhere counts, too.</param>
    private static bool TouchBeside(string name, bool orPage = false)
    {
        if (TouchRouter.Find(Vector2.One) is not { } beside || !beside.Name.StartsWith(name, StringComparison.OrdinalIgnoreCase) && !(orPage && beside.GetComponent<GUIBase>() != null))
            return false;
        if (TouchRouter.IsSpared(beside))
            return true;
        beside.Send("OnClick");
        return true;
    }

    /// <summary>The button that closes what lies on top.</summary>
    public static GUISingleButton? WayBack() => Top(LeadsBack);

    /// <summary>A field may have its own use for the key.</summary>
    private static bool TakesEnter(TextInput? field) =>
        field != null && field.GetComponent<GUISingleInput>() is { onSubmit: not null };

    /// <summary>Arrows that turn pages have the same icon as ways back, so those are known by their names.</summary>
    private static bool LeadsBack(GUISingleButton button) =>
        Array.Exists(WaysBack, word => button.Name.Contains(word, StringComparison.OrdinalIgnoreCase))
        || IsOnlyAnswer(button)
        || button.Name == Thanks
        || Rest.Contains(button.Name)
        || (button.Object.Find("Icon") is { } icon && icon.GetComponent<Sprite>() is { SpriteName: "close" });

    /// <summary>A box that only tells something is left by its "OK".</summary>
    private static bool IsOnlyAnswer(GUISingleButton button) => button.Name == "EnsureBtn"
        && button.Object.Parent is { } box && box.Find("CancelBtn") is { Active: false };

    /// <summary>Of the buttons that a finger could reach now, the one on top.</summary>
    private static GUISingleButton? Top(Predicate<GUISingleButton> isMeant) => World.FindComponents<GUISingleButton>()
        .Where(b => isMeant(b) && b.IsActiveAndEnabled && TouchRouter.CanTouch(b.Object))
        .MaxBy(static b => b.Object.GetComponentAbove<Panel>() is { } panel ? panel.Depth : 0);

    private static void Touch(GUISingleButton? button)
    {
        if (button == null || TouchRouter.IsSpared(button.Object))
            return;
        Touched = button.Object;
        button.Object.Send("OnClick");
    }
}
