namespace Harbour.Game;

/// <summary>What kind of build this is: the desktop takes the ways of the phone's.</summary>
public static class Platform
{
    public const bool IsAndroid = true;
    public const bool IsEditor = false;
    public const bool IsIOS = false;
    public const bool ISSDK = true;
}

/// <summary>How text files are written here.</summary>
public static class PlatformConfig
{
    public const string wordwrap = "\n";
}
