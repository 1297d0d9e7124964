using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the game, or a panel, is doing.</summary>
public enum EnumObjectState { None, Initial, Loading, Ready, Disabled, Closing, ReLoad, Waiting }

/// <summary>The main behaviour: start-up, the frame loop, and leaving the game.</summary>
public partial class Game : Component
{
    /// <summary>What each request is about, by its number.</summary>
    public static Dictionary<long, RecordNode> recordNodeDic = [];

    /// <summary>Appends text to the player's record file.</summary>
    public static void SaveFile(string information) => NotYet.Built("Game.SaveFile");

    /// <summary>Counts the login in the player's record of time online.</summary>
    public static void SetRecordValue() => NotYet.Built("Game.SetRecordValue");

    public EnumObjectState State { get; set; } = EnumObjectState.Initial;

    /// <summary>Logs the player out, back to the login.</summary>
    public void ReLogin() => NotYet.Built("Game.ReLogin");
}
