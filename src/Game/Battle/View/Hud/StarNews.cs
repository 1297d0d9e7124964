using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What has become of a star is told in one place, below its button, and only while it is news: a hit goes before whatever was to be said then, and what has had to wait for too long is left to the last page.
/// The button itself is an empty star from then on if one was missed.
/// It tells, and asks for nothing: that the corner does (<see cref="DeedLine"/>).
/// </summary>
public sealed class StarNews : Component
{
    private const string Has = "star", Lost = "star-empty";

    /// <summary>While one still gets off red ground, or reads a wound, it waits for so long at most. Once it is there it stays until it has been read.</summary>
    private const float Patience = 4;

    private (string Text, float Seconds, bool IsWon, bool IsLost) news;
    private float dueAt = float.MaxValue, until;

    public Widget plate;
    public Sprite star, button;
    public Label words;

    /// <summary>Around a star that has just been won.</summary>
    public SceneObject burst;

    internal static void Tell(string text, float seconds, bool isLost, bool isWon = false)
    {
        if (FightTouch._instance.Alive()?.GetComponent<StarNews>() is not { } place)
            return;
        (place.news, place.dueAt) = ((text, seconds, isWon, isLost), Time.Seconds);
        if (isLost)
            place.button.SpriteName = Lost;
        place.plate.Object.Active = false; // what stood there is no longer so
    }

    protected override void OnLateFrame()
    {
        var isOver = SceneBaseManager.instance.Alive() is not { isFinish: false };
        var isBusy = isOver || DeedLine.IsUrgent || HUDAndHPBarManager.IsHeroStruck;
        if (plate.Object.Active && (isOver || Time.Seconds > until))
            plate.Object.Active = false;
        if (Time.Seconds > dueAt + Patience)
            dueAt = float.MaxValue;
        if (isBusy || Time.Seconds < dueAt)
            return;
        (dueAt, until) = (float.MaxValue, Time.Seconds + news.Seconds);
        (words.Text, star.SpriteName) = (news.Text, news.IsLost ? Lost : Has);
        burst.Active = news.IsWon;
        plate.Object.Active = true;
    }
}
