using Harbour.Engine;

namespace Harbour.Game;

// Some of those who wait at the end join in from afar while the waves before them are fought: one knows what they do when they come themselves. Nobody does so on auto.
public partial class SceneDungeons
{
    /// <summary>So long after the first foe is near it begins; foes further away than this are no fight yet.</summary>
    private const float Joins = 2, InFight = 6;

    private const float HeardSeconds = 2.5f;

    private List<BossActNode> distant = [];
    private BossActNode? heard;
    private float joinsAt;

    private void HearGuest()
    {
        if (distant.Count == 0)
            return;
        // Where foes are busy with it, it ends with that.
        if (isTaskDialoging || isDungeonsEnd || crowd is { IsOver: true } || CharacterManager.Steered is not { isDie: false } hero || distant.Find(row => row.wave == indexSpawn) is not { } act
            || BattleUtil.FoesNear(hero.Object.Position, InFight).MaxBy(static foe => foe.maxHp) is not { } foe || HasGuestCome)
        {
            joinsAt = Time.Seconds + Joins;
            return;
        }

        if (Time.Seconds < joinsAt || EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
            return;
        joinsAt = Time.Seconds + act.every;
        var looks = Tables.Row<MonsterAttrNode>(sceneNode?.boss ?? 0)?.icon_name ?? "";
        Object.GetOrAddComponent<OpenMarks>().Lay(act, crowd is { IsOver: false, ComesFrom: { } from } ? from : spwanList[^1].Object.Position, foe, looks);
        if (heard != act && act.sends == null)
            FightWords.Say(foe.Object, act.says, HeardSeconds);
        heard = act;
    }
}
