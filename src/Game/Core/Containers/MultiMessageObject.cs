using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The kind of a message's argument.</summary>
public enum MultiMessageVariableType { None, Float, String, Bool, Integer }

/// <summary>Who gets a message: the target, the target and all above it, or the target and all below it.</summary>
public enum MultiMessageType { SendMessage, SendMessageUpwards, BroadCast }

/// <summary>A named call that an animation can make.</summary>
[Content]
public sealed class MultiMessageObject
{
    public string Name = "";
    public string Function = "";
    public SceneObject? Target;
    public string Variable = "";
    public MultiMessageVariableType VariableType;
    public MultiMessageType Type;
}
