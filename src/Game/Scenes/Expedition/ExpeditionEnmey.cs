namespace Harbour.Game;

/// <summary>A gate of the expedition, and who holds it.</summary>
public sealed partial class ExpeditionEnmey
{
    public int pid;
    public int skinId;
    public string enemyIcon = "";
    public string enemyName = "";
    public int enemyLevel;
    public int enemyPower;
    public int enemyIndex;
    public int defenseType; // the opponent's formation
    public int type; // 1 enemy, 2 treasure, 3 help of a friend
    public int grade;

    /// <summary>By place, the fallen too.</summary>
    public HeroData?[] herolist = new HeroData?[7];
}
