using System.Numerics;

namespace Harbour.Game;

/// <summary>Berit looks after the others: her last blow hauls in whoever is a few paces off, and lands them at her feet.</summary>
internal sealed class HauledIn(CharacterState hero) : HeroWay(hero)
{
    private const float Reach = 3.2f, Feet = 0.8f, Seconds = 0.28f, High = 0.5f, Share = 0.6f, ShowSeconds = 1;
    private const int Most = 3;

    public override void OnLastStroke(SkillNode blow)
    {
        var caught = BattleUtil.FoesNear(Here, Reach).Where(foe => foe != Hero.attackTarget && !BattleUtil.IsBoss(foe.CharData) && DistanceTo(foe) > Feet)
            .OrderBy(foe => Vector3.Distance(foe.Object.Position, Here)).Take(Most).ToArray();
        if (caught.Length == 0)
            return;
        Show("Ways/haul", Here, ShowSeconds);
        FightSounds.Tell("haul", Hero);
        foreach (var foe in caught)
        {
            var way = BattleUtil.Flat(Here - foe.Object.Position);
            Carried.Begin(foe, Vector3.Normalize(way) * (way.Length() - Feet - GameLibrary.GetExtendDis(foe)), Seconds, High);
        }

        Spread(blow, caught, Share);
    }
}
