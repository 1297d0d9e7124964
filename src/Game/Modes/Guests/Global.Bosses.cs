namespace Harbour.Game;

// Line-ups against the bosses of the world, of the guild and of a team, as ids and as heroes.
public static partial class Global
{
    public static int[] worldBossFightHero = new int[6];
    public static int[] societyBossFightHero = new int[6];
    public static int[] teamBossFightHero = new int[6];
    public static HeroData?[] worldBossFightTeam = new HeroData?[6];
    public static HeroData?[] societyBossFightTeam = new HeroData?[6];
    public static HeroData?[] teamBossFightTeam = new HeroData?[6];
}
