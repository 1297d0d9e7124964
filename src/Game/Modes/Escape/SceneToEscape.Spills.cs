using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters whoever runs behind a player has their hands full, and it comes down where the player is about to be. It
// is marked: one runs round it. Not where they shoot along a lane of their own.
public partial class SceneToEscape
{
    private const long Spill = 306000005;
    private const float FromHand = 0.8f, OffGold = 1.3f;

    private static readonly Spilling Plain = new(3, 3, 3.4f, null, 3.4f, null, 2.2f);

    /// <summary>In a tale they throw the next as soon as the last is down: who holds one key runs into each. Only who has just been told to run finds nothing in their way.</summary>
    private static readonly Spilling InTale = new(2.4f, 0.3f, 1.5f, 1.3f, 2.3f, new Vector2(0.9f), 1.7f);

    /// <summary>
    /// Whoever has bumped the hero stops for so long, and is pleased with itself: then it is behind them again, not in their
    /// back.
    /// </summary>
    private const float Pleased = 1.4f;

    private EffectBossWarn? spill;
    private float nextSpill;

    private Spilling Spills => tale != null ? InTale : Plain;

    private void SpillAhead()
    {
        if (!StoryRules.IsEarly || StarBoss.Alive()?.GetComponent<CharacterState>() is not { moveSpeed: > 0 } chaser)
        {
            nextSpill = Time.Seconds + (spill == null ? Spills.First : Spills.Again);
            return;
        }

        if (Time.Seconds < Math.Max(nextSpill, caughtAt + CaughtSeconds) || tale.Alive() is { Charges: true } or { IsSliding: true }
            || !EffectBossWarn.IsFreeToAim || CharacterManager.Steered is not { isDie: false } hero || AISkillHandler.GetNode(Spill) is not { } row)
            return;
        var seconds = Spills.Seconds ?? row.warn_time;
        var place = Ahead(hero, seconds);
        if (IsBesideStack(place) || tale != null && IsOnGold(place))
            return;
        nextSpill = Time.Seconds + Spills.Every;
        if (LeftFrom(teTigger!.Object) > Vector3.Distance(place, bossSmEnd!.Object.Position))
            return;
        EffectBossWarn.GiveTime(seconds); // one thing at a time: meanwhile they don't strike
        spill = spill.Alive() ?? Object.AddComponent<EffectBossWarn>();
        spill.Init(row, chaser, place, seconds, lands: mark => Splash(row, chaser, mark), size: Spills.Wide);
        Falling.Begin(Object, tale.Alive()?.Throws ?? "crate", Spills.Size, place, hangs: seconds - Falling.Seconds,
            from: chaser.Object.Position + Vector3.UnitY * (FromHand * ThirdCamera.HeightOf(chaser.Object)));
    }

    private bool IsBesideStack(Vector3 place) => stacks.Exists(stack =>
        stack.Alive() is { IsStanding: true } near && Vector3.Distance(near.Object.Position, place) < Spills.OffStacks);

    /// <summary>Gold leads past what comes down: nobody has to choose between the two.</summary>
    private bool IsOnGold(Vector3 place) => Object.GetComponentsBelow<BuffPoint>().Any(find =>
        find.Alive() is { IsWelcome: true, Object.Active: true } && BattleUtil.ReachPos(find.Object.Position, place, OffGold));

    /// <summary>Where a hero who runs on along the way will be after so many seconds.</summary>
    private Vector3 Ahead(CharacterState hero, float seconds)
    {
        var here = hero.Object.Position;
        if (hero.mCurSkillStatus != SkillStatus.run)
            return here;
        var way = (CharacterManager.GetOrCreate().autos ?? []).Where(point => LeftFrom(point) < LeftFrom(hero.Object)).Take(2)
            .ToArray();
        return way is [var next, var then]
            ? here + Vector3.Normalize(then.Position - next.Position) * (hero.moveSpeed * seconds) : here;
    }

    /// <summary>Who is met by it is bumped.</summary>
    private void Splash(SkillNode row, CharacterState by, EffectBossWarn mark)
    {
        AudioController.Instance.PlayMusic(0, 5, "defense_tower", Steered, true);
        if (StarBoss == null || Steered is not { isDie: false } hero || !mark.Meets(hero))
            return;
        if (tale.Alive() is { Catches: true })
        {
            CountHit(by);
            return;
        }

        NoteSlip();
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, by);
        worth!.skill_Damage = row.GetSkillBattleValue(by.CharData!);
        hero.HitBy(row, by, worth, false, true);
    }

    /// <param name="First">So long after they have set out.</param>
    /// <param name="Again">So long after something has held them up.</param>
    /// <param name="Every">From one to the next.</param>
    /// <param name="Seconds">So long it is red, where that isn't what its row says.</param>
    /// <param name="OffStacks">One is wanted at a stack: nothing is marked so near to it.</param>
    private sealed record Spilling(float First, float Again, float Every, float? Seconds, float OffStacks, Vector2? Wide, float Size);
}
