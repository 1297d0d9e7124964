using System.Reflection;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Names the command word that a handler answers.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class CommandHandlerAttributeAttribute(string cmd) : Attribute
{
    public string Cmd { get; } = cmd;
}

/// <summary>Does what a developer's command asks for.</summary>
public interface ICommandHandler
{
    void HandleCommand(string cmd, string[] contnet);
}

/// <summary>Runs the commands that developers type into the chat behind ".gm ". Nothing of them reaches the server.</summary>
public static class GMCommand
{
    /// <summary>A word, then its arguments, parted by single spaces.</summary>
    public static void AddCommand(string cmdStr)
    {
        var words = cmdStr.Split(' ');
        if (CommandHandlerFactory.Instance.GetCommandHandler(words[0]) is not { } handler)
        {
            Log.Error($"There is no command \"{words[0]}\"");
            return;
        }

        try
        {
            handler.HandleCommand(words[0], words[1..]);
        }
        catch (Exception exception)
        {
            Log.Error(exception.Message);
        }
    }
}

/// <summary>Knows the handlers of all commands, and makes each once.</summary>
public sealed class CommandHandlerFactory : Singleton<CommandHandlerFactory>
{
    private readonly Dictionary<string, Type> m_msg_handlers = typeof(CommandHandlerFactory).Assembly.GetTypes()
        .Where(static t => t.IsDefined(typeof(CommandHandlerAttributeAttribute)))
        .ToDictionary(static t => t.GetCustomAttribute<CommandHandlerAttributeAttribute>()!.Cmd);

    private readonly Dictionary<string, ICommandHandler> m_msg_handler_pool = [];

    public void RegisterMessage(string cmdId, Type handler) => m_msg_handlers[cmdId] = handler;

    public ICommandHandler? GetCommandHandler(string cmdId)
    {
        if (!m_msg_handler_pool.TryGetValue(cmdId, out var handler) && m_msg_handlers.TryGetValue(cmdId, out var type))
            m_msg_handler_pool[cmdId] = handler = (ICommandHandler)Activator.CreateInstance(type)!;
        return handler;
    }
}

/// <summary>Lets the game do what it does on a device that runs out of memory.</summary>
[CommandHandlerAttribute("LowMemory")]
public sealed class Command_LowMemory : ICommandHandler
{
    public void HandleCommand(string cmd, string[] contnet)
    {
        if (Game.Instance is { } game)
            game.ClearMemory();
    }
}

/// <summary>Gives the window another size, such as "1920,1080".</summary>
[CommandHandlerAttribute("SetResolution")]
public sealed class Command_SetResolution : ICommandHandler
{
    public void HandleCommand(string cmd, string[] contnet)
    {
        if (contnet is not [{ Length: > 0 } size, ..])
            return;
        var sides = size.Split(',');
        var (width, height) = (FerrowUtil.StringToInt(sides[0]), FerrowUtil.StringToInt(sides[1]));
        if (width > 0 && height > 0)
            Window.Current?.Resize(width, height);
    }
}
