using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A battle that is recorded, or watched again.</summary>
public partial class ReplaySystem
{
    /// <summary>None while nothing is recorded or watched.</summary>
    public static ReplaySystem? Instance;

    public ReplayConvert convert = new();

    public ReplayRecord GetAllData = new();
}

/// <summary>What is known of a battle that can be watched again.</summary>
public partial class ReplayRecord
{
    /// <summary>The line-ups of both sides, by place.</summary>
    public (JsonMap oh, JsonMap eh) init = ([], []);
}

/// <summary>Turns records into what battles use.</summary>
public partial class ReplayConvert
{
    public HeroData?[] GetHerosDataByDict(JsonMap records, int length)
    {
        NotYet.Built("ReplayConvert.GetHerosDataByDict");
        return new HeroData?[length];
    }
}
