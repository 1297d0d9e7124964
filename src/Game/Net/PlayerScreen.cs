namespace Harbour.Game;

/// <summary>
/// What the connection and the publisher want the player to see. The interface, which is built on them, shows it.
/// </summary>
public interface IPlayerScreen
{
    /// <summary>A line that passes by itself.</summary>
    void Tip(string text);

    /// <summary>A text that stays until the player has read it.</summary>
    void Prompt(string text);

    /// <summary>Takes the touches for a while, until the server or the publisher has answered.</summary>
    void Wait();

    void EndWait();

    void ShowLogin();

    void HideLogin();

    /// <summary>The operators' news.</summary>
    void ShowNews();
}

/// <summary>The screen of the running game; none before it has begun.</summary>
public static class PlayerScreen
{
    public static IPlayerScreen? Current { get; set; }
}
