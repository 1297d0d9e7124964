using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// Much hangs from the beams here, badly tied. It comes down where the player's hero stands: who steps aside has it fall on those
// who are after them. Nobody has them under it on auto.
public partial class SceneActivityProps
{
    private const long Load = 306000005;

    /// <summary>The first wave teaches the stack; from the second on one load comes with each, and more while it lasts.</summary>
    private const int FirstWave = 2;
    private const float AfterWave = 1.2f, Under = 2.6f, Size = 3;

    /// <summary>The share of their health that it costs whoever the player steers, at least.</summary>
    private const float Hurts = 0.12f;

    /// <summary>
    /// Seconds between two loads. On auto the clever last longest, because only magic reaches them: there a hand gains enough by
    /// fewer.
    /// </summary>
    private float LoadEvery => OwnType == SceneType.ACT_INTEL ? 18 : 5;

    private EffectBossWarn? load;
    private float nextLoad;
    private int buried;
    private bool isLoadTold;

    private void SwingLoads()
    {
        if (isAwaited || isDungeonsEnd || wave < FirstWave)
            nextLoad = Time.Seconds + AfterWave;
        if (Time.Seconds < nextLoad || Steered is not { isDie: false } hero
            || enemy.MaxBy(static unit => unit.maxHp) is not { } foe || AISkillHandler.GetNode(Load) is not { } row)
            return;
        nextLoad = Time.Seconds + LoadEvery;
        load = load.Alive() ?? Object.AddComponent<EffectBossWarn>();
        load.Outlives = true;
        var place = hero.Object.Position;
        load.Init(row, foe, place, lands: mark => Land(row, foe, mark));
        CallLater(() => Falling.Begin(Object, "crate", Size, place), row.warn_time - Falling.Seconds);
        if (isLoadTold || CharacterManager.Steered is null)
            return;
        isLoadTold = true;
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("LoadComesDown"));
    }

    private void Land(SkillNode row, CharacterState by, EffectBossWarn mark)
    {
        if (isDungeonsEnd)
            return;
        AudioController.Instance.PlayMusic(0, 5, "defense_tower", Steered, true);
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, by);
        worth!.skill_Damage = row.GetSkillBattleValue(by.CharData!);
        foreach (var hero in friendly.Where(unit => !unit.isDie && mark.Covers(unit.Object.Position)).ToArray())
            hero.HitForAtLeast(hero == CharacterManager.Steered ? (int)(Hurts * hero.maxHp) : 0, row, by, worth);

        if (CharacterManager.Steered is not { } dodger || mark.Covers(dodger.Object.Position))
            return;
        var under = BattleUtil.FoesNear(mark.Middle.From, Under).ToList();
        under.ForEach(foe => Rolling.Strike(foe, dodger, Rolling.Covered));
        buried += under.Count;
    }
}
