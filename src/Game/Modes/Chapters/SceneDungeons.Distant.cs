using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Some of those who wait at the end join in from afar while the waves before them are fought: one knows what they do when they come themselves. Nobody does so on auto.
public partial class SceneDungeons
{
    /// <summary>So long after the first foe is near it begins; foes further away than this are no fight yet.</summary>
    private const float Joins = 2, InFight = 6;

    /// <summary>So much longer he waits for whoever isn't where a crowd wants them.</summary>
    private const float WaitsForHero = 4;

    private const float HeardSeconds = 2.5f;

    private List<BossActNode> distant = [];
    private BossActNode? heard;
    private float joinsAt;

    private void HearGuest()
    {
        if (distant.Count == 0)
            return;
        // Where foes are busy with it, it ends with that.
        if (isTaskDialoging || isDungeonsEnd || crowd is { IsOver: true } || CharacterManager.Steered is not { isDie: false } hero || distant.Find(row => row.wave == indexSpawn) is not { } act || AreGathered
            || BattleUtil.FoesNear(hero.Object.Position, InFight).MaxBy(static foe => foe.maxHp) is not { } foe || HasGuestCome)
        {
            joinsAt = Time.Seconds + Joins;
            return;
        }

        // Where a crowd waits for him, whoever stands where it wants them is whom he comes for.
        var isAwaited = crowd is { IsOver: false, ComesFrom: not null };
        if (Time.Seconds < joinsAt + (crowd is { AwaitsHero: true } ? WaitsForHero : 0) || !(isAwaited ? EffectBossWarn.HasBreath : EffectBossWarn.MayAim))
            return;
        joinsAt = Time.Seconds + act.every;
        var looks = Tables.Row<MonsterAttrNode>(sceneNode?.boss ?? 0)?.icon_name ?? "";
        Object.GetOrAddComponent<OpenMarks>().Lay(act, crowd is { IsOver: false, ComesFrom: { } from } ? from : InSight(hero.Object.Position, spwanList[^1].Object.Position), foe, looks);
        if (heard != act && act.sends == null)
            FightWords.Say(foe.Object, act.says, HeardSeconds);
        heard = act;
    }

    /// <summary>What comes from behind the eye is seen too late: it comes from the side then.</summary>
    private static Vector3 InSight(Vector3 hero, Vector3 from)
    {
        var (off, into) = (BattleUtil.Flat(from - hero), ThirdCamera.Into);
        var right = Maths.RightOf(into);
        return Vector3.Dot(off, into) >= 0 ? from : hero + right * (Vector3.Dot(off, right) < 0 ? -off.Length() : off.Length());
    }
}
