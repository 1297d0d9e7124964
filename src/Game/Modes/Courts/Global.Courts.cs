namespace Harbour.Game;

// Both sides of the match that is being entered.
public static partial class Global
{
    public static HeroData?[] mobaMyTeam = new HeroData?[6];
    public static CharacterData?[] mobaEnemyTeam = new CharacterData?[6];
    public static HeroData?[] moba3v3MyTeam1 = new HeroData?[6];
    public static HeroData?[] moba3v3MyTeam2 = new HeroData?[6];
    public static HeroData?[] moba3v3MyTeam3 = new HeroData?[6];
    public static HeroData?[] moba3v3EnemyTeam1 = new HeroData?[6];
    public static HeroData?[] moba3v3EnemyTeam2 = new HeroData?[6];
    public static HeroData?[] moba3v3EnemyTeam3 = new HeroData?[6];

    /// <summary>Who fights in a match of three a side: each of these teams sends its first.</summary>
    public static HeroData?[] moba3v3Blue => [moba3v3MyTeam1[0], moba3v3MyTeam2[0], moba3v3MyTeam3[0]];

    public static HeroData?[] moba3v3Red => [moba3v3EnemyTeam1[0], moba3v3EnemyTeam2[0], moba3v3EnemyTeam3[0]];
}
