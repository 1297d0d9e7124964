namespace Harbour.Game;

/// <summary>How a request is sent, and what happens while its reply is missing.</summary>
public enum C2SMessageType
{
    /// <summary>The player waits for the reply.</summary>
    ActiveWait,
    Active,
    Ping,
    Walk,
}
