using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In a duel and a match towers also sling a sack of sand at the hero at whom they aim. It comes down where the hero stood: whoever looks steps aside.
// A sack that meets nobody leaves the tower off its guard for a moment, as its row says. Heroes who fight by themselves don't look.
public sealed partial class Tower_AI
{
    private const long Sack = 302900102;
    private const float SlingEvery = 6, LookSeconds = 2;
    private const string Landing = "Effect/Prefabs/monster/boss_038/skill1_hit";

    private EffectBossWarn? mark;
    private float slingsAt;

    /// <summary>A sack of its own is in the air: it slings no other until that has landed.</summary>
    public bool IsSlinging => mark.Alive() is { IsFree: false };

    /// <summary>True when it does so now, in place of a shot. It shoots again when the sack has landed.</summary>
    private bool Slings(CharacterState target)
    {
        if (!BattleKind.Running.TowersSling || IsSlinging || Time.Seconds < slingsAt || !BattleUtil.IsHeroTarget(target) || AISkillHandler.GetNode(Sack) is not { } row)
            return false;
        (slingsAt, timer) = (Time.Seconds + SlingEvery, row.warn_time);
        SlingAt(target.Object.Position);
        return true;
    }

    /// <param name="only">Whom alone it can hurt.</param>
    /// <param name="lands">What else comes of it.</param>
    public void SlingAt(Vector3 place, CharacterState? only = null, Action<EffectBossWarn>? lands = null)
    {
        if (AISkillHandler.GetNode(Sack) is not { } row)
            return;
        mark = mark.Alive() ?? Object.AddComponent<EffectBossWarn>();
        mark.Init(row, cs, place, lands: fallen =>
        {
            Land(row, fallen, only);
            lands?.Invoke(fallen);
        });
    }

    private void Land(SkillNode row, EffectBossWarn fallen, CharacterState? only)
    {
        EffectPool.Instance.Show(Landing, fallen.Middle.From, LookSeconds);
        Sound("defense_tower");
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, cs);
        worth!.skill_Damage = row.GetSkillBattleValue(cs.CharData!);
        var struck = (SceneBaseManager.instance.Alive()?.agents ?? []).FindAll(hero => (only == null || hero == only)
            && !hero.isDie && hero.groupIndex != cs.groupIndex && BattleUtil.IsHeroTarget(hero) && fallen.Covers(hero.Object.Position));
        foreach (var hero in struck)
            hero.HitBy(row, cs, worth, false, true);

        // Nothing that strikes a tower leaves a state on it: it gives itself this one.
        if (struck.Count == 0)
            SkillBuffManager.GetInst().AddBuffs(row.GetBuffBattleValue(0, cs.CharData!), row.add_state![0], row.buff_add_time![0], cs, cs, row, 1, false);
    }
}
