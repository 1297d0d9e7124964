using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>One of the barrels is lit and wants a hug, and all the others run away from it. Whoever strikes it knocks it into them, and there it goes off.</summary>
internal sealed class WantsAHug : CrowdAct
{
    /// <summary>After a bang the next one is lit so much later, and after so long it goes off by itself.</summary>
    private const float Pause = 1.6f, Burns = 6.5f;

    /// <summary>So near they are afraid of it, and run so far; a hug takes this; and so far a bang reaches.</summary>
    private const float Afraid = 2.4f, RunsFor = 2.2f, Hug = 0.85f, Reach = 2.3f;

    /// <summary>It flies for so long, and towards those who stand about there.</summary>
    private const float FliesSeconds = 0.3f, Aim = 0.5f, AimsAt = 4.5f;

    /// <summary>It swells until it goes off: one sees which one it is.</summary>
    private const float Swollen = 1.35f, Swells = 0.4f;

    private const float Spark = 1.2f, Grows = 1, FlickerPace = 18, HurtsHero = 0.08f, BlastSeconds = 2;
    private static readonly Vector3 Hot = new(1, 0.75f, 0.1f);

    private CharacterState? lit;
    private SceneObject? spark;
    private float litAt, burstsAt = float.MaxValue, nextAt;
    private int bangs;
    private float size;
    private bool hasKnocked;

    protected override SceneObject? Goal => burstsAt == float.MaxValue ? lit.Alive()?.Object : null;

    protected override string Tip => "KnockTheLitOne";

    protected override bool IsAnswered => hasKnocked;

    protected override void Play(CharacterState hero)
    {
        if (!IsSeen)
            return;
        if (lit == null || lit.isDie)
        {
            if (spark != null)
                PutOut();
            if (Time.Seconds > nextAt)
                Light(hero);
            return;
        }

        var flicker = MathF.Sin(Time.Seconds * FlickerPace);
        lit.Object.LocalScale = new Vector3(size * (Swollen + Swells * (Time.Seconds - litAt) / Burns));
        spark!.LocalScale = new Vector3(Spark + (Time.Seconds - litAt) / Burns * Grows + 0.1f * flicker);
        spark.Position = lit.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(lit.Object) + 0.15f);
        foreach (var skin in lit.GetSkins())
            skin.Alive()?.Dye(Hot, 0.55f + 0.2f * flicker);
        var others = Crowd.Where(one => one != lit).ToList();
        if (Time.Seconds > burstsAt || Time.Seconds > litAt + Burns)
        {
            Burst(hero);
            return;
        }

        if (burstsAt < float.MaxValue)
            return;
        if (Nearest(others, lit) is { } friend)
        {
            Station(lit, friend.Object.Position);
            if (BattleUtil.ReachPos(lit, friend, Hug) && Time.Seconds > litAt + Burns / 2)
                burstsAt = Time.Seconds + FliesSeconds;
        }

        foreach (var one in others)
        {
            var off = BattleUtil.Flat(one.Object.Position - lit.Object.Position);
            if (off.Length() is > 0.01f and < Afraid and var near)
                Station(one, one.Object.Position + off / near * RunsFor);
            else
                Free(one);
        }
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (one != lit || burstsAt < float.MaxValue)
            return;
        hasKnocked = true;
        var away = Way(hero.Object.Position, one.Object.Position, hero.Object.Forward);
        var to = Crowd.Where(other => other != one && BattleUtil.ReachPos(other, one, AimsAt)).Select(other => Vector3.Normalize(BattleUtil.Flat(other.Object.Position - one.Object.Position) + away * 0.01f))
            .Where(there => Vector3.Dot(there, away) > Aim).DefaultIfEmpty(away).MaxBy(there => Vector3.Dot(there, away));
        Tumble.From(one.Object.Position - to, one, hero);
        burstsAt = Time.Seconds + FliesSeconds;
    }

    private void Light(CharacterState hero)
    {
        lit = Nearest(Crowd, hero)!;
        (litAt, burstsAt, size) = (Time.Seconds, float.MaxValue, lit.Object.LocalScale.X);
        spark = Show("lit_spark", lit.Object.Position);
        Say(lit, "HugMe" + bangs % 3, 2);
        if (Crowd.FirstOrDefault(one => one != lit) is { } other && bangs == 0)
            Say(other, "NotYou", 2);
    }

    private void PutOut()
    {
        spark.Alive()?.Destroy();
        (spark, lit, nextAt) = (null, null, Time.Seconds + Pause);
    }

    /// <summary>It goes off where it is, and all who stand near fly.</summary>
    /// <param name="costs">What it takes from the player's hero, if that stands near, as a share of all health.</param>
    /// <param name="keeps">So much is left to the others at least.</param>
    internal static void Burst(CharacterState one, CharacterState hero, float reach, float costs = HurtsHero, float keeps = 0)
    {
        var place = one.Object.Position;
        EffectPool.Instance.Show("Effect/Prefabs/monster/gw_042/skill1", place, BlastSeconds);
        ThirdCamera.instance.Alive()?.DoShake(2);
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

    private void Burst(CharacterState hero)
    {
        var one = lit!;
        bangs++;
        PutOut();
        LetGo(one);
        Burst(one, hero, Reach * Math.Max(1, one.Object.LocalScale.X));
    }
}
