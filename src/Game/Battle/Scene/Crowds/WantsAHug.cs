using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One of the barrels is lit and wants a hug. The others huddle together before it, right in its way: whoever strikes it sends it into their midst.
/// They don't want it, and throw it back: off the red, and then it is sent to them once more. There it goes off.</summary>
internal sealed class WantsAHug : CrowdAct
{
    /// <summary>They stand in rows of so many, so close together.</summary>
    private const int Row = 3;

    private const float Tall = 1.3f, Gap = 0.95f, Half = 1.5f, Closer = 1;

    /// <summary>It comes from so far away, on the hero's side, and after so long it is there and goes off by itself.</summary>
    private const float Before = 2, Burns = 9, Hug = 1.3f;

    /// <summary>It is so much larger than they are, swells, and flies like that.</summary>
    private const float Swollen = 1.3f, Swells = 0.3f, FliesHigh = 0.9f, FliesSeconds = 0.4f, Turns = 1;

    /// <summary>So far a bang reaches, and so little is left of whom it meets.</summary>
    private const float Reach = 3, Left = 0.12f;

    /// <summary>They throw it back within so long, as wide as it is; then it has so long until it goes off where it is, and is after the hero.</summary>
    private const float ThrowSeconds = 1.6f, BackHigh = 2.6f, BackFlies = 1.1f, BackWide = 1.05f, BurnsOn = 6;

    private const float Spark = 0.6f, Grows = 0.4f, FlickerPace = 18, Shivers = 0.02f, HurtsHero = 0.08f, BlastSeconds = 2, SaysEvery = 2.6f;
    private static readonly Vector3 Hot = new(1, 0.75f, 0.1f);

    /// <summary>Where a barrel's fuse ends, seen from its chest.</summary>
    internal static readonly Vector3 Fuse = new(-0.14f, 0.46f, 0.03f);

    private CharacterState lit = null!;
    private SceneObject spark = null!;
    private Vector3 middle, ahead;
    private float size;
    private float backAt = float.MaxValue;
    private bool hasKnocked, isThrown;

    protected override SceneObject? Goal => Time.Seconds < backAt && isThrown ? null : Beside(lit);

    public override CharacterState? Named => Beckons == null ? null : lit;

    protected override string Tip => !isThrown ? "KnockTheLitOne" : Time.Seconds < backAt ? "BarrelComesBack" : "KnockItOnceMore";

    protected override float Longest => 25;

    /// <summary>They throw the lit one.</summary>
    protected override bool Throws => false;

    protected override bool IsAnswered => hasKnocked;

    private IEnumerable<CharacterState> Others => Crowd.Where(one => one != lit);

    protected override void Begin()
    {
        (ahead, lit) = (Ahead, Crowd[0]);
        (middle, _) = RowAt(Half, isNear: true, Closer);
        Grow(Crowd, Tall);
        foreach (var (n, one) in Others.Index())
            Put(one, middle + (Maths.RightOf(ahead) * (n % Row - (Row - 1) / 2f) + ahead * (n / Row)) * Gap);
        Put(lit, middle - ahead * Before);
        size = lit.Object.LocalScale.X;
        spark = Show("lit_spark", lit.Object.Position);
        Stuck.On(lit, Bone.Chest, spark, Fuse);
    }

    protected override void Play(CharacterState hero)
    {
        if (!lit.IsStanding())
        {
            End();
            return;
        }

        var burnt = Math.Clamp(isThrown ? (Time.Seconds - backAt) / BurnsOn : Since / Burns, 0, 1);
        Glow(burnt);
        if (!isThrown)
            Station(lit, middle - ahead * Maths.Lerp(Before, Hug, burnt));
        else if (Time.Seconds > backAt)
            Station(lit, hero.Object.Position);
        lit.pm?.RotateTo(isThrown ? hero.Object.Position : middle);
        foreach (var one in Others)
        {
            one.pm?.RotateTo(lit.Object.Position);
            one.Lean(ahead, Shivers * (1 + MathF.Sin(Time.Seconds * FlickerPace + one.Object.Position.X * 9)));
        }

        if (burnt == 1 && Insists)
            ThrowAt(hero);
        else if (burnt == 1)
            GoOff(hero);
        else if (Speaks(SaysEvery))
            Say(Spoken % 2 == 0 ? lit : Others.First(), Spoken % 2 == 0 ? "HugMe" + Spoken / 2 % 2 : "NotYou");
    }

    /// <summary>From wherever it is struck, that is where it wants to go.</summary>
    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (one != lit || isThrown && Time.Seconds < backAt)
            return;
        hasKnocked = isThrown;
        Decide(FliesSeconds + Time.Delta); // once it has landed
        FightSounds.Tell("spring", lit);
        Lofted.Begin(lit, middle - lit.Object.Position, FliesHigh, FliesSeconds, Turns);
    }

    protected override void GoOn(CharacterState hero) => Glow(1);

    protected override void Finish(CharacterState hero)
    {
        if (isThrown)
            GoOff(hero);
        else
            ThrowAt(hero);
    }

    /// <summary>Nobody else wants it.</summary>
    private void ThrowAt(CharacterState hero)
    {
        if (!lit.IsStanding() || Nearest(Others, lit) is not { } thrower)
        {
            GoOff(hero);
            return;
        }

        Repeat();
        (isThrown, backAt) = (true, Time.Seconds + ThrowSeconds);
        Say(thrower, "TakeItBack", ThrowSeconds);
        Rolling.Startle(thrower);
        var here = hero.Object.Position;
        Station(lit, lit.Object.Position);
        AimAt(hero, lit, here, ThrowSeconds, _ => { }, new Vector2(BackWide)).Flies = BackFlies;
        lit.CallLater(() =>
        {
            if (!IsOver && lit.IsStanding())
                Lofted.Begin(lit, here - lit.Object.Position, BackHigh, BackFlies, Turns);
        }, ThrowSeconds - BackFlies);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            one.Lean(ahead, 0);
    }

    private void Glow(float burnt)
    {
        if (!lit.IsStanding())
            return;
        var flicker = MathF.Sin(Time.Seconds * FlickerPace);
        lit.Object.LocalScale = new Vector3(size * (Swollen + Swells * burnt));
        spark.LocalScale = new Vector3(Spark + burnt * Grows + 0.1f * flicker);
        lit.Dye(Hot, 0.55f + 0.2f * flicker);
        foreach (var skin in lit.GetSkins())
            skin.Alive()?.Stone = 0; // one still sees which one is lit, whatever has met them all
    }

    private void GoOff(CharacterState hero)
    {
        DeedLine.End(this, hasKnocked);
        End();
        if (lit.IsStanding())
            Burst(lit, hero, Reach, hasKnocked ? 0 : HurtsHero, Left); // that was right, and costs nothing
    }

    /// <summary>It goes off where it is, and all who stand near fly.</summary>
    /// <param name="costs">What it takes from the player's hero, if that stands near, as a share of all health.</param>
    /// <param name="keeps">So much is left to the others at least.</param>
    internal static void Burst(CharacterState one, CharacterState hero, float reach, float costs = HurtsHero, float keeps = 0)
    {
        var place = one.Object.Position;
        EffectPool.Instance.Show("Effect/Prefabs/monster/gw_042/skill1", place, BlastSeconds);
        ThirdCamera.Shake(2);
        foreach (var other in BattleUtil.FoesNear(place, reach).Where(other => other != one).ToArray())
        {
            other.Keeps = keeps;
            Rolling.Strike(other, hero, Rolling.Bowled, place);
        }

        if (BattleUtil.ReachPos(hero.Object.Position, place, reach / 2))
            hero.Hp((int)(hero.maxHp * costs), HUDType.DamageEnemy, true, one, false);
        (one.Keeps, one.Braced, one.Paced) = (0, 1, 1);
        one.Hp(one.maxHp, HUDType.DamagePlayer, true, hero, false);
    }
}
