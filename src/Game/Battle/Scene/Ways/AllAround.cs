namespace Harbour.Game;

/// <summary>Rowan belongs in their midst: his last blow makes the ground jump under all who stand around him, and each of them gives him new heart, somebody large as much as
/// three.</summary>
internal sealed class AllAround(CharacterState hero) : HeroWay(hero)
{
    private const float Reach = 1.5f, Share = 0.8f, Heart = 0.006f, Seconds = 1;
    private const int Midst = 3;

    public override void OnLastStroke(SkillNode blow)
    {
        var met = BattleUtil.FoesNear(Here, Reach + 1).Where(foe => DistanceTo(foe) < Reach).ToArray();
        if (met.Length == 0)
            return;
        Show("Ways/quake", Here, Seconds);
        FightSounds.Tell("quake", Hero);
        Spread(blow, met.Where(foe => foe != Hero.attackTarget), Share);
        var many = met.Sum(static foe => BattleUtil.IsBoss(foe.CharData) ? Midst : 1);
        if (many >= Midst)
            Hero.Hp(-(int)(Hero.maxHp * Heart * many), HUDType.Cure, true, Hero, false);
    }
}
