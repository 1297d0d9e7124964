namespace Harbour.Game;

/// <summary>What the operators of the web services give to a build. Empty: not in use.</summary>
public static class ServiceKeys
{
    /// <summary>Shows hidden servers to testers.</summary>
    public static string TesterCode = "";

    /// <summary>Lets analytics points in.</summary>
    public static string Analytics = "";

    /// <summary>Sent with logins of publishers whose players have no password of their own.</summary>
    public static string PublisherLogin = "";
}
