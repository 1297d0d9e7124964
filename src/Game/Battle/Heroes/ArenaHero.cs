namespace Harbour.Game;

/// <summary>A player of the arena with the line-up that fights for them.</summary>
public sealed class ArenaHero
{
    public int pid;
    public string nm = "";
    public int rk;
    public int lvl;
    public int fc;
    public int heroState;
    public HeroData?[] herolist = new HeroData?[7];
    public long formation_type;
}
