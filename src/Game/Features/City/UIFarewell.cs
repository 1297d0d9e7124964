using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whoever closes the game hears a word of somebody who will be there tomorrow.</summary>
public sealed class UIFarewell : GUIBase
{
    private const string Place = "UI_MajorCity01", Words = "farewell_";
    private const float Density = 1.5f;

    /// <summary>How long it stays: nobody is held up.</summary>
    public const float Seconds = 1.8f;

    /// <summary>In the first evenings it is the Doorman, who asked for one's name; then he, the harbour master, the keeper of the List and the mayor take turns.</summary>
    private static readonly int[] People = [141, 101, 102, 128];
    private const int FirstEvenings = 14;

    public Label name, line;
    public Picture picture;

    private UnitSheet? sheet;

    public override UIPanelID GetUIKey() => UIPanelID.UIFarewell;

    /// <summary>Says it, if the player is in town. Returns for how long.</summary>
    public static float Say()
    {
        if (!GameLibrary.IsMajorScene())
            return 0;
        Control.ShowGUI(UIPanelID.UIFarewell);
        return Seconds;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SetDepthToTop();
        var who = playerData.GetInstance().selfData.level < FirstEvenings ? 0 : DateOnly.FromDateTime(Time.Now).DayNumber % People.Length;
        var (width, height) = ((int)(picture.Width * Density), (int)(picture.Height * Density));
        picture.Texture = sheet = new UnitSheet(width, height, [new UnitShot($"person-{People[who]}", ShotKind.AtHome, 0, 0, width, height, Place)]);
        name.Text = Speaker.Of(Speaker.Person, People[who])?.Name ?? "";
        line.Text = TI18N.GetLang($"{Words}{who}");
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        sheet.Alive()?.Rest();
    }
}
