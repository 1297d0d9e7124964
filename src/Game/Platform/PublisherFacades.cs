namespace Harbour.Game;

/// <summary>A publisher's own code. Its operations are called by name; it answers by calling the game's by name.</summary>
public interface IPublisherFacade
{
    void Call(string method, params object?[] arguments);
}

/// <summary>Where the publishers' code is found. On a desktop each of them is played by <see cref="DesktopPublisher"/>.</summary>
public static class PublisherFacades
{
    /// <summary>The application, as publishers ask for it; a desktop has nothing to hand over.</summary>
    public static readonly object? Activity = null;

    /// <summary>The facade of that class name; none for an empty name. Tests put their own here.</summary>
    public static Func<string, IPublisherFacade?> Open = static name => name.Length > 0 ? new DesktopPublisher() : null;
}
