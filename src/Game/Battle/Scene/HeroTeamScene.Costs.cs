using Harbour.Engine;

namespace Harbour.Game;

// What foes' blows cost beside their damage or in its place, as a share of the health.
public abstract partial class HeroTeamScene
{
    /// <summary>What red ground costs at least that one stands on before a guest: one sees it on the bar, from the first night on. From 1-4 on it costs more each time for who only stands there, and from 1-5 on for everybody: whoever never learns to leave it loses.</summary>
    internal static float Bite => !StoryRules.StandingIsDear || SceneBaseManager.instance.Alive() is not HeroTeamScene battle ? FirstBite
        : StoryRules.BitesAreDeep ? DeepBite * (1 + EachDeeper * battle.bites + StandingBites * battle.stoodThrough)
        : FirstBite * (1 + StandingBites * battle.stoodThrough);
    private const float FirstBite = 0.17f, DeepBite = 0.25f, EachDeeper = 0.3f, StandingBites = 0.5f;
    private int bites;

    /// <summary>Who takes over from somebody who has fallen hasn't stood on red ground yet: half of what it had come to cost is forgiven.</summary>
    private void ForgiveBites() => (bites, stoodThrough, metAt) = (bites / 2, 0, float.MinValue);

    /// <summary>Red ground has met whoever steers: the next costs more.</summary>
    internal void NoteBite()
    {
        bites++;
        if (bites == 2 && StoryRules.BitesAreDeep)
            CallLater(TellOfBites, FeltFirst);
        NoteStanding();
        if (bossCs.Alive()?.GetComponent<Boss_AI>().Alive() is { } guest)
            NoteHit(guest);
    }

    /// <summary>One reads what it has cost first, and then that it was more than last time.</summary>
    private const float FeltFirst = 0.9f, SaysSo = 2;

    private static void TellOfBites()
    {
        if (CharacterManager.Steered is { isDie: false } hero)
            FightWords.Say(hero.Object, FirstTimes.Another("BitesGrow"), SaysSo);
    }

    /// <summary>What red ground costs more each time in a row for who hasn't taken a step for so long, though it was seen coming, and what who has left a wave's in time gets back.</summary>
    private const float StandingCosts = 1, Warned = 1, Heart = 0.04f;
    private const int MostDearer = 4;
    private int stoodThrough;
    private float metAt = float.MinValue;

    /// <summary>Red ground has met whoever steers, and they haven't taken a step since, or stood through the last ones as well.</summary>
    internal bool HasOnlyStood => StoryRules.WavesBite && (CharacterManager.SteppedAt < metAt || stoodThrough > 1);

    private void NoteStanding()
    {
        stoodThrough = StoryRules.WavesBite && CharacterManager.SteppedAt < Time.Seconds - Warned ? Math.Min(stoodThrough + 1, MostDearer) : 0;
        metAt = Time.Seconds;
    }

    /// <summary>Red ground has met whoever steers: so many times as much it costs them.</summary>
    internal static float DearerForWhoStands()
    {
        if (SceneBaseManager.instance.Alive() is not HeroTeamScene battle)
            return 1;
        battle.NoteStanding();
        return 1 + StandingCosts * Math.Max(0, battle.stoodThrough - 1);
    }

    /// <summary>They have left a wave's red ground in time, on their own feet: they see and feel at once that it was their doing.</summary>
    internal static void Hearten(CharacterState hero)
    {
        hero.Hp(0, HUDType.GotAway, true, null, false);
        if (SceneBaseManager.instance.Alive() is HeroTeamScene battle)
            battle.stoodThrough = 0; // the next one costs them no more than the first
        if (hero.hpPercent < 1)
            hero.Hp(-(int)(Heart * hero.maxHp), HUDType.Cure, true, hero, false);
    }

    /// <summary>A share of the health for each plain blow, in the first two levels less for who does more than strike. The sturdy pay less.</summary>
    private const float BlowCosts = 0.1f, FirstBlowsCost = 0.05f, SturdyPay = 0.7f;

    /// <summary>The same for each plain blow of a guest, who draws back for it (Boss_AI.Swings): up to 1-3, and later.</summary>
    private const float FirstSwingsCost = 0.15f, SwingCosts = 0.2f;

    /// <summary>The last guests of the first two chapters strike hard enough without it: what is red on the ground is to be feared more.</summary>
    private const float SummitsSwingCosts = 0.04f;

    /// <summary>By the end of the second chapter red ground is red ground: who stands in the first one he marks learns what the next ones cost.</summary>
    private const float LastSwingsCost = 0.13f;

    /// <summary>Where something is escorted or defended nobody waits for their turn: a blow costs less, but a mark costs this share besides.</summary>
    private const float BlowCostsBesideWard = 0.015f, MarkCosts = 0.14f;

    /// <summary>What a foe's blow costs a friend beside a player who steers in the first two chapters, and one on marked ground: a sturdy one pays half, and nobody falls by it.</summary>
    private const float FriendPays = 0.02f, FriendPaysForMark = 0.12f, FriendStands = 0.3f;

    /// <summary>So much more a guest's mark costs whoever steers and knows them by now.</summary>
    private const float KnownMarks = 1.8f, KnownMarksFromAfar = 2;

    /// <summary>What one warned blow of an ordinary foe takes of the player's hero at most: the guest behind them is to be feared more. Where one can be beaten, red ground takes so much at least, whoever has marked it.</summary>
    private const float MostOfTrick = 0.16f, LeastOfTrick = 0.12f;

    /// <summary>Marks and a guest's plain blows alone bring nobody who steers below this share of their health, if they do more than strike.</summary>
    private const float LeftByMarks = 0.2f, AtLast = 0.07f;

    /// <summary>However dear red ground has become, one has time to learn from it.</summary>
    private const float MostAtOnce = 0.45f;

    /// <summary>What a guest's mark costs the player's hero, his level says (takes in bossActs), and each costs it once. Where his blows are worth their damage it is a clear bite, too.</summary>
    public override int CostOfWarned(CharacterState struck, CharacterState attacker, int damage, bool isFirst)
    {
        if (attacker == null)
            return damage;
        if (struck.IsMainHero && attacker.Toll > 0)
        {
            var costs = isFirst ? MathF.Min(MathF.Max(DearnessOfMarks(struck) * attacker.Dearer * attacker.Toll * Purse(struck), LeastOfMark(struck)), Felt(struck)) : 0;
            if (isFirst && struck == CharacterManager.Steered)
                NoteBite();
            return (int)MathF.Ceiling(costs);
        }

        if (!StoryRules.IsEarlyOrdinary || struck != CharacterManager.Steered)
            return damage;
        if (BattleUtil.IsBoss(attacker.CharData))
        {
            var least = isFirst ? (int)MathF.Min(LeastOfMark(struck), Felt(struck)) : 0;
            if (isFirst)
                NoteBite();
            return Math.Max(damage, least);
        }

        return attacker.state == Modestatus.Monster ? Math.Clamp(damage, StoryRules.NextOneFells && isFirst ? (int)(LeastOfTrick * struck.maxHp) : 0, (int)(MostOfTrick * struck.maxHp)) : damage;
    }

    private static float LeastOfMark(CharacterState hero) => StoryRules.BitesAreDeep && hero == CharacterManager.Steered ? Bite * hero.maxHp : 0;

    /// <summary>Of what it is a share: from 1-3 on the third mark costs as much as the first.</summary>
    private static float Purse(CharacterState hero) => StoryRules.GuestsAreAfterOne && hero == CharacterManager.Steered ? (1 - LeftByMarks) * hero.maxHp : hero.currentHp;

    /// <summary>What there is to lose by them.</summary>
    private float Felt(CharacterState hero) =>
        !StoryRules.GuestsAreAfterOne || hero != CharacterManager.Steered ? hero.currentHp
        : HasHeavyHands ? MostOfWhoStands(hero)
        : MostFrom(hero, LeftByMarks);

    /// <summary>
    /// What alone fells nobody takes no more of them than leaves this share. The next one does fell them: it costs all that it costs, and not only what is left, of which whoever lasts longer would always keep a part.
    /// Whoever hasn't taken a step since the last isn't left anything, but nor are they felled from more than half a bar: they, too, see it coming.
    /// </summary>
    internal static float MostFrom(CharacterState hero, float share) =>
        StoryRules.NextOneFells && hero.hpPercent < share + AtLast ? hero.maxHp
        : SceneBaseManager.instance.Alive() is HeroTeamScene { HasOnlyStood: true } ? MostOfWhoStands(hero)
        : MathF.Max(0, MathF.Min(MostAtOnce * hero.maxHp, hero.currentHp - share * hero.maxHp));

    private static float MostOfWhoStands(CharacterState hero) => (hero.hpPercent > MostAtOnce ? MostAtOnce : 1) * hero.maxHp;

    private static float DearnessOfMarks(CharacterState hero) =>
        !StoryRules.MarksAreKnown || hero != CharacterManager.Steered ? 1
        : hero.IsShooter && !StoryRules.GuestsAreAfterOne ? KnownMarksFromAfar
        : KnownMarks;

    /// <summary>The player's own hero pays for each blow, and for ordinary foes' marks beside a ward.</summary>
    private void ChargeHero(CharacterState hero, CharacterState attacker)
    {
        if (!StoryRules.IsEarlyOrdinary || hero != CharacterManager.Steered || hero.isDie || attacker.Alive() is not { } foe || hero.LastBlow is not { } blow)
            return;
        if (blow.alertedType == 0 && foe.GetComponent<Boss_AI>() is { } guest && guest.Lands())
        {
            NoteHit(guest);
            hero.Hp((int)MathF.Min((StoryRules.IsFirstSwing ? FirstSwingsCost : StoryRules.IsSecondSummit ? LastSwingsCost : StoryRules.IsSummit ? SummitsSwingCosts : SwingCosts) * hero.maxHp, Felt(hero)), HUDType.DamageEnemy, true, foe, false);
        }

        if (foe.state != Modestatus.Monster)
            return;
        var costs = (BattleKind.Running.HasWard, blow.alertedType != 0) switch
        {
            (true, var isMark) => isMark ? MarkCosts : BlowCostsBesideWard,
            (_, true) => 0,
            _ => StoryRules.NextOneFells || !isLed ? BlowCosts : FirstBlowsCost,
        };
        if (costs > 0 && StoryRules.WavesBite && FightTouch.SwungAt < metAt)
            costs *= DearerForWhoStands(); // whoever does nothing at all
        if (costs > 0)
            hero.Hp((int)((IsSturdy(hero) ? SturdyPay : 1) * costs * hero.maxHp), HUDType.DamageEnemy, true, foe, false);
    }

    /// <summary>Whoever draws foes on themselves feels it, too.</summary>
    private void ChargeFriend(CharacterState friend, CharacterState attacker)
    {
        if (!HasTeamwork || friend == Steered || friend.isDie || attacker == null || friend.hpPercent < FriendStands)
            return;
        var costs = friend.LastBlow is { alertedType: not 0 } ? FriendPaysForMark : FriendPays;
        friend.Hp((int)((IsSturdy(friend) ? costs / 2 : costs) * friend.maxHp), HUDType.DamageEnemy, false, attacker, false);
    }
}
