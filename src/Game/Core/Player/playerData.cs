using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player who is logged in.</summary>
[PerAccount]
public sealed partial class playerData
{
    private static playerData? instance;

    public readonly Roledata selfData = new();
    public readonly BagData baginfo = new();

    /// <summary>Words of the server's, by which guides and unlocked functions know what is done.</summary>
    public readonly uint[] infodata = new uint[1024];

    public readonly ActionData actionData = new();
    public readonly PlayerInfoDataTips playerInfoDataTips = new();
    public int skillPoints = 20;

    public static playerData GetInstance() => instance ??= new playerData();

    /// <summary>Adds energy or vitality, up to as many as grow back.</summary>
    public void ChangeActionPointHandler(ActionPointType type, int count) => NotYet.Built("playerData.ChangeActionPointHandler");
}
