using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player who is logged in: their role, what they own, their heroes, and each feature's record of them.</summary>
[PerAccount]
public sealed partial class playerData : IDisposable
{
    private static playerData? instance;

    public readonly Roledata selfData = new();
    public readonly ActionData actionData = new();
    public readonly IconData iconData = new();
    public readonly IcnFramData iconFrameData = new();

    // Fights in the arena today and the limit, and battles of the 1v1 map allowed.
    public int CurrentArenaDare;
    public int MaxArenaDare = 5;
    public int MaxMobaDare;

    public int skillPoints = 20;

    /// <summary>Level and energy before the last change, for the panel that celebrates a new level.</summary>
    public int beforePlayerLevel;
    public int beforeStrength;

    private bool _disposed;

    public static playerData GetInstance() => instance ??= new playerData();

    /// <summary>Forgets the player; the next look finds an empty record.</summary>
    public void Dispose()
    {
        if (_disposed)
            return;
        _disposed = true;
        if (ReferenceEquals(instance, this))
            instance = null;
    }

    private static string NumberText(long number) => number.ToString(System.Globalization.CultureInfo.InvariantCulture);
}
