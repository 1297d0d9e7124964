using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters whoever runs behind a player has their hands full, and spills it where the player is about to be. It
// is marked: one runs round it. Not in a tale: there one runs into stacks, and that is enough.
public partial class SceneToEscape
{
    private const long Spill = 306000005;
    private const float FirstSpill = 3, SpillEvery = 3.4f, SpillSize = 2.2f;

    /// <summary>One is wanted at a stack: nothing is marked so near to it.</summary>
    private const float OffStacks = 3.4f;

    /// <summary>
    /// Whoever has bumped the hero stops for so long, and is pleased with itself: then it is behind them again, not in their
    /// back.
    /// </summary>
    private const float Pleased = 1.4f;

    private EffectBossWarn? spill;
    private float nextSpill;

    private void SpillAhead()
    {
        if (!StoryRules.IsEarly || StarBoss.Alive()?.GetComponent<CharacterState>() is not { moveSpeed: > 0 } chaser)
        {
            nextSpill = Time.Seconds + FirstSpill;
            return;
        }

        if (Time.Seconds < nextSpill || tale != null || CharacterManager.Steered is not { isDie: false } hero
            || AISkillHandler.GetNode(Spill) is not { } row)
            return;
        var place = Ahead(hero, row.warn_time);
        if (IsBesideStack(place))
            return;
        nextSpill = Time.Seconds + SpillEvery;
        if (LeftFrom(teTigger!.Object) > Vector3.Distance(place, bossSmEnd!.Object.Position))
            return;
        spill = spill.Alive() ?? Object.AddComponent<EffectBossWarn>();
        spill.Init(row, chaser, place, lands: mark => Splash(row, chaser, mark));
        CallLater(() => Falling.Begin(Object, "crate", SpillSize, place),
            row.warn_time - Falling.Seconds);
    }

    private bool IsBesideStack(Vector3 place) => stacks.Exists(stack =>
        stack.Alive() is { IsStanding: true } near && Vector3.Distance(near.Object.Position, place) < OffStacks);

    /// <summary>Where a hero who runs on along the way will be after so many seconds.</summary>
    private Vector3 Ahead(CharacterState hero, float seconds)
    {
        var here = hero.Object.Position;
        if (hero.mCurSkillStatus != SkillStatus.run)
            return here;
        var way = (CharacterManager.GetOrCreate().autos ?? []).Where(point => LeftFrom(point) < LeftFrom(hero.Object)).Take(2)
            .ToArray();
        return way is [var next, var then]
            ? here + Vector3.Normalize(then.Position - next.Position) * (hero.moveSpeed * hero.Haste * seconds) : here;
    }

    /// <summary>Who is met by it is bumped.</summary>
    private void Splash(SkillNode row, CharacterState by, EffectBossWarn mark)
    {
        AudioController.Instance.PlayMusic(0, 5, "defense_tower", Steered, true);
        if (StarBoss == null || Steered is not { isDie: false } hero || !mark.Meets(hero))
            return;
        NoteSlip();
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, by);
        worth!.skill_Damage = row.GetSkillBattleValue(by.CharData!);
        hero.HitBy(row, by, worth, false, true);
    }
}
