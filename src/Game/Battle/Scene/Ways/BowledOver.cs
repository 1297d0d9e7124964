/*
 * Runs when HeroWays reports a met foe: a row's last blow hurls that foe away from the hero
 * through Carried, while those behind take a share through Spread, whose IsSpreading flag keeps
 * their hits from starting it again.
 */
using System.Numerics;

namespace Harbour.Game;

/// <summary>Skerry wants them in a row: her last harpoon throws whom it meets back into those who stand behind.</summary>
internal sealed class BowledOver(CharacterState hero) : HeroWay(hero)
{
    private const float Thrown = 2.4f, Seconds = 0.3f, High = 0.3f, Wide = 0.8f, Share = 0.7f, PushSeconds = 0.3f;

    public override void OnMet(CharacterState foe, SkillNode blow)
    {
        if (!blow.IsLastOfRow || BattleUtil.IsBoss(foe.CharData))
            return;
        var way = BattleUtil.Flat(foe.Object.Position - Here);
        // Normalizing a zero vector would give NaN and spoil the throw.
        if (way.LengthSquared() < 0.01f)
            return;
        way = Vector3.Normalize(way);
        var from = foe.Object.Position;
        var behind = BattleUtil.FoesNear(from, Thrown + Wide).Where(other => other != foe && IsOnTheWay(BattleUtil.Flat(other.Object.Position - from), way)).ToArray();
        FightSounds.Tell("bowled", foe);
        Carried.Begin(foe, way * Thrown, Seconds, High);
        foreach (var other in behind.Where(static other => !BattleUtil.IsBoss(other.CharData)))
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.KnockBack, PushSeconds, other, Hero, null, 1, true);
        Spread(blow, behind, Share);
    }

    /// <summary>
    /// With way (1, 0, 0), somebody at (2, 0, 0.5) is 2 ahead and 0.5 aside, so under Wide; a
    /// negative dot means in front.
    /// </summary>
    private static bool IsOnTheWay(Vector3 off, Vector3 way) => Vector3.Dot(off, way) is > 0 and var ahead && (off - way * ahead).Length() < Wide;
}
