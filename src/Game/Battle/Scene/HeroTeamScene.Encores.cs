using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// From 1-4 to 2-10 one step off red ground isn't the end of it: whoever has missed, or somebody beside them, picks up what they have, and throws it after whoever steers. One, two: who walks on is gone by then.
public abstract partial class HeroTeamScene
{
    /// <summary>One sees it lifted for so long at least; then the ground is red where one stands. The first of a fight, and whoever has already paid for one, has longer.</summary>
    private const float Lifts = 0.55f, FirstLands = 1.3f, Lands = 0.7f;

    /// <summary>So wide the ground is red, and the thing itself; what it costs of all health. Below this share of it nobody is hurried.</summary>
    private const float EncoreWide = 1.2f, EncoreThing = 0.6f, EncoreCosts = 0.25f, Hurried = 0.8f;

    /// <summary>Nobody throws further, or waits for longer until they may, and after one they all look for the next thing.</summary>
    private const float ThrowsFar = 9, WaitsToThrow = 5, BetweenEncores = 3, SaysEncore = 1.2f, Looks = 0.1f;

    private int encores;
    private float encoreAt = float.MinValue;

    /// <summary>Whoever steers has stepped off this, and it has come down on nobody.</summary>
    internal void ThrowAfter(EffectBossWarn missed)
    {
        if (!StoryRules.HasEncores || Time.Seconds < encoreAt + BetweenEncores)
            return;
        encoreAt = Time.Seconds + WaitsToThrow;
        LookForChance(missed.Makers, missed.IsOfBoss, encoreAt);
    }

    /// <summary>Whoever lies there after it has to get up first, and where an order sends the player nothing comes down.</summary>
    private void LookForChance(IReadOnlyList<CharacterState> makers, bool isOfBoss, float until)
    {
        if (Time.Seconds > until || !StoryRules.HasEncores || isFinish)
            encoreAt = Time.Seconds;
        else if (Steered is { isDie: false } hero && EffectBossWarn.IsFreeToAim && ThrowerOf(makers, isOfBoss, hero) is { } thrower)
            Lift(thrower, until);
        else
            CallLater(() => LookForChance(makers, isOfBoss, until), Looks);
    }

    private void Lift(CharacterState thrower, float until)
    {
        var (name, size) = thrower.GetComponent<ModelRenderer>() is { } looks && Spill.ThingOf(looks, EncoreThing) is var (own, fits) ? (own.Name, fits) : ("plain_rock", EncoreThing);
        var lifted = new SceneObject("Lifted", thrower.Object.Parent) { Position = OverHead(thrower) }.LookLike(name);
        GrowTween.Begin(lifted, Vector3.Zero, new Vector3(size), Lifts / 2);
        Rolling.Startle(thrower);
        if (FirstTimes.IsNew(nameof(ThrowAfter)))
            FightWords.Say(thrower.Object, TI18N.GetLang("Encore"), SaysEncore);
        CallLater(ThrowIt, Lifts);

        void ThrowIt()
        {
            if (Steered is { isDie: false } hero && MayThrow(thrower) && EffectBossWarn.IsFreeToAim && !HasOwnGame)
                Throw(thrower, hero, name, size);
            else if (Time.Seconds < until && MayThrow(thrower))
            {
                lifted.Position = OverHead(thrower);
                CallLater(ThrowIt, Looks);
                return;
            }

            encoreAt = Time.Seconds;
            lifted.Destroy();
        }
    }

    private void Throw(CharacterState thrower, CharacterState hero, string thing, float size)
    {
        var (here, seconds) = (hero.Object.Position, encores++ > 0 && hero.hpPercent > Hurried ? Lands : FirstLands);
        thrower.GetComponent<ModelRenderer>().Alive()?.Act("attack1", isQuick: true);
        Falling.Begin(Object, thing, size, here, hangs: seconds - Falling.Seconds, liesFor: 1, from: OverHead(thrower));
        var mark = new SceneObject("Marks", EffectManager.EffectNip).AddComponent<EffectBossWarn>();
        mark.Outlives = true;
        mark.Init(AISkillHandler.GetNode(Boss_AI.Circle)!, thrower, here, seconds, lands: red =>
        {
            if (hero == Steered && !hero.isDie && red.Meets(hero) && !GuestHasAllHeWants)
                MeetWithEncore(hero, thrower);
            CallLater(() => red.Object.Alive()?.Destroy(), 1);
        }, size: new Vector2(EncoreWide), foretold: Lifts);
    }

    private void MeetWithEncore(CharacterState hero, CharacterState thrower)
    {
        FightSounds.Tell("bowled", hero);
        hero.Hp((int)MathF.Min(EncoreCosts * DearerForWhoStands() * hero.maxHp, MostFrom(hero, LeftByMarks)), HUDType.DamageEnemy, true, thrower, false);
        if (thrower.GetComponent<Boss_AI>() is { } guest)
            NoteHit(guest);
        if (hero.isDie)
            return;
        hero.BowlOver(BattleUtil.Flat(hero.Object.Position - thrower.Object.Position));
        if (FirstTimes.IsNew($"{nameof(ThrowAfter)} {GameLibrary.dungeonId}"))
            CallLater(() => FightWords.Say(hero.Object, TI18N.GetLang("EncoreMet"), SaysSo), FeltFirst);
    }

    private static Vector3 OverHead(CharacterState one) => one.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(one.Object);

    /// <summary>Who has missed, and else the nearest who has their hands free.</summary>
    private CharacterState? ThrowerOf(IReadOnlyList<CharacterState> makers, bool isOfBoss, CharacterState hero) => HasOwnGame ? null
        : makers.Concat(isOfBoss ? [] : enemy.OrderBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position)))
            .FirstOrDefault(one => MayThrow(one) && BattleUtil.ReachPos(one.Object.Position, hero.Object.Position, ThrowsFar));

    /// <summary>Whoever goes about so many times as fast as in a fight does so on their own legs: nobody carries them, or makes them tiptoe.</summary>
    private const float SlowLegs = 1, QuickLegs = 1.2f;

    /// <summary>One has to keep an eye on something else there, has no legs of one's own, or there is nothing left to do.</summary>
    private bool HasOwnGame => GuestsWatched.Any() || HeroesPace is < SlowLegs or > QuickLegs || GuestHoldsHero || GuestHasAllHeWants;

    /// <summary>They stand there, where one sees them, and it isn't the moment to strike them.</summary>
    private static bool MayThrow(CharacterState one) => one.Alive() != null && !EffectBossWarn.HasLeft(one) && !one.IsOpen && !HomeBell.IsDance && BattleUtil.IsInView(one.Object.Position);
}
