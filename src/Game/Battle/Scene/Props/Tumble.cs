using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Somebody flies head over heels into their own, and those fall over, too. In the first two chapters a player who steers brings that about: by a hard blow on whoever is held or stuck,
/// by the last blow towards others, or by standing where a foe's great blow meets its friends once they have stepped aside. Nobody flies on auto.
/// </summary>
internal sealed class Tumble : Component
{
    /// <summary>Row with what it does to them.</summary>
    internal const long Dazed = 306000036;

    /// <summary>How far a hard blow throws somebody, how much of that is left for whom they meet, and what doesn't throw anybody any more.</summary>
    private const float Far = 3, Farthest = 4.5f, Passes = 0.75f, Least = 0.9f;

    /// <summary>So long after its great blow somebody may still be stuck.</summary>
    private const float StuckFor = 4;

    /// <summary>So wide they are on their way, so long a pace takes, and so high they fly.</summary>
    private const float Width = 0.75f, SecondsOfPace = 0.09f, Shortest = 0.25f, High = 0.35f, Raised = 0.4f;

    /// <summary>Who is thrown while others are goes so much after the last of them: one sees each fly.</summary>
    private const float Next = 0.06f;

    /// <summary>So shortly before the player has stepped aside.</summary>
    private const float JustNow = 2;

    /// <summary>What the fall costs whoever is knocked over.</summary>
    private const float Share = 0.2f;

    /// <summary>Who stands so far off the way of a thrown one, as a cosine, and so far away, is aimed at.</summary>
    private const float Aim = 0.6f, AimsAt = 3.6f;

    private const float WordsSeconds = 2;

    private CharacterState unit = null!, hero = null!;
    private HashSet<CharacterState> met = [];
    private Vector3 way;
    private CharacterState? missed;
    private float seconds, left, since;

    /// <summary>The hero for whom foes fly: only in a player's own hand, and before the guest comes. His fight has rules of its own.</summary>
    private static CharacterState? Thrower => StoryRules.IsEarlyOrdinary && SceneBaseManager.instance.Alive() is { isDungeonsEnd: false, HasHeavyHands: false, HasGuestCome: false }
        ? CharacterManager.Steered : null;

    /// <summary>A blow has met a foe. Whoever can do nothing just then flies into the others: struck hard, or by any blow if they are stuck because they have missed. Nobody does while one should see what has become of them (<see cref="CharacterState.Keeps"/>).</summary>
    public static void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        if (Thrower is not { } hero || hero != attacker || foe.Alive() is not { isDie: false, IsTender: true, Keeps: 0, LastBlow: { } blow } || !foe.IsOpen && GameLibrary.CanControlSwitch(foe.pm) || foe.GetComponent<Tumble>() is { Enabled: true })
            return;
        var isStuck = foe.LastCast is { Skill.alertedType: > 0 } cast && Time.Seconds < cast.At + StuckFor || foe.IsOpen;
        if (isStuck || blow.site > 0 || blow.IsLastOfRow)
            Throw(foe, hero, Towards(foe, BattleUtil.Flat(foe.Object.Position - hero.Object.Position)) * (isStuck ? Farthest : Far), [], isStuck ? Share : 0);
    }

    /// <summary>Something has thrown them from there. False where nobody flies.</summary>
    public static bool From(Vector3 place, CharacterState foe, CharacterState hero)
    {
        if (Thrower == null)
            return false;
        Throw(foe, hero, Along(foe.Object.Position - place, foe) * Far, [], 0);
        return true;
    }

    /// <summary>What a foe has warned of meets its own friends as well.</summary>
    public static void OnMark(CharacterState by, EffectBossWarn mark)
    {
        if (Thrower is not { } hero || by.isDie || BattleUtil.IsBoss(by.CharData) || !GameLibrary.CanControlSwitch(by.pm))
            return;
        var (from, line) = mark.Middle;
        var met = new HashSet<CharacterState> { by };
        var steppedAside = !mark.Meets(hero) && Time.Seconds - CharacterManager.SteppedAt < JustNow ? by : null;
        foreach (var foe in SceneBaseManager.instance!.enemy.Where(foe => foe.IsStanding() && foe != by && mark.Covers(foe.Object.Position)).ToArray())
        {
            var off = BattleUtil.Flat(foe.Object.Position - from);
            // A charge reaches them one after another, and throws them to its sides.
            var ahead = line == default ? 0 : Vector3.Dot(off, Vector3.Normalize(line));
            var aside = line == default ? off : off - Vector3.Normalize(line) * (ahead / 2);
            by.CallLater(() => Throw(foe, hero, Along(aside, foe) * (Far * Passes), met, Share, steppedAside), ahead * SecondsOfPace);
        }
    }

    /// <summary>A guest's own blow sweeps those off his floor who came to help him.</summary>
    public static void OnMark(IEnumerable<CharacterState> helpers, CharacterState hero, EffectBossWarn mark)
    {
        var swept = helpers.Where(helper => !helper.isDie && mark.Covers(helper.Object.Position)).ToArray();
        foreach (var helper in swept)
            Throw(helper, hero, Along(helper.Object.Position - mark.Middle.From, helper) * Far, [], 1);
    }

    /// <summary>The last blow sends somebody towards the next foe who stands about there, and into them.</summary>
    /// <param name="way">How far they would fly.</param>
    /// <returns>How far they do.</returns>
    public static Vector3 OnLastBlow(CharacterState fallen, CharacterState attacker, Vector3 way)
    {
        if (Thrower is not { } hero || hero != attacker || fallen.LastBlow is not ({ site: > 0 } or { IsLastOfRow: true }))
            return way;
        var to = Vector3.Normalize(way);
        var next = BattleUtil.FoesNear(fallen.Object.Position, AimsAt).Where(foe => foe != fallen && !BattleUtil.IsBoss(foe.CharData) && Vector3.Dot(Along(foe.Object.Position - fallen.Object.Position, foe), to) > Aim)
            .MinBy(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, fallen.Object.Position));
        if (next == null)
            return way;
        var there = BattleUtil.Flat(next.Object.Position - fallen.Object.Position);
        next.CallLater(() => Throw(next, hero, Along(there, next) * (Far * Passes), [fallen], Share), there.Length() * SecondsOfPace);
        return there.Length() > way.Length() ? there : Vector3.Normalize(there) * way.Length();
    }

    protected override void OnFrame()
    {
        if (!unit.IsStanding() || left <= 0)
        {
            unit.Alive()?.Pose(way, 0, 0);
            Enabled = false;
            unit.Alive()?.Flung = null;
            return;
        }

        if (Time.Seconds < since)
            return;
        var step = Math.Min(left, Time.Delta);
        left -= step;
        // Off rocks and railings they come back: nobody has to look for them there.
        if (FieldSight.Below <= 0 && Navigation.Ray(Object.Position, Object.Position + Vector3.Normalize(way) * Width, out var edge) && Vector3.Dot(way, edge.Normal) is < 0 and var against)
            way -= 2 * against * edge.Normal;
        unit.pm?.FastMove(way * (step / seconds), false);
        var share = 1 - left / seconds;
        var own = Knack.Of(unit);
        unit.Pose(Vector3.Transform(way, Maths.Turn(own.Aside, Vector3.UnitY)), share, Maths.Thrown(share) * High * (Raised + own.High) * way.Length() / Far);
        foreach (var other in BattleUtil.FoesNear(Object.Position, Width).ToArray())
            Throw(other, hero, Along(BattleUtil.Flat(other.Object.Position - Object.Position) + way, other) * (way.Length() * Passes), met, Share, missed);
        if (left > 0)
            return;
        Rolling.Dust(Object.Position);
        unit.Stumble(way);
        if (missed != null)
            unit.GetComponent<Monster_AI>().Alive()?.LieOpen(hero);
    }

    protected override void OnReturnedToPool()
    {
        unit.Alive()?.Pose(way, 0, 0);
        Destroy();
    }

    private static Vector3 Along(Vector3 way, CharacterState foe) => BattleUtil.Flat(way) is var flat && flat.LengthSquared() > 0.01f ? Vector3.Normalize(flat) : -foe.Object.Forward;

    /// <summary>That way, bent to whoever stands about there.</summary>
    private static Vector3 Towards(CharacterState foe, Vector3 way)
    {
        var to = Along(way, foe);
        return BattleUtil.FoesNear(foe.Object.Position, AimsAt).Where(other => other != foe).Select(other => Along(other.Object.Position - foe.Object.Position, other))
            .Where(there => Vector3.Dot(there, to) > Aim).DefaultIfEmpty(to).MaxBy(there => Vector3.Dot(there, to));
    }

    /// <param name="way">How far.</param>
    /// <param name="met">Who has fallen over already: nobody does so twice in a row.</param>
    /// <param name="costs">What it costs them.</param>
    /// <param name="missed">Who has run into them because the player's hero was a step aside.</param>
    private static void Throw(CharacterState foe, CharacterState hero, Vector3 way, HashSet<CharacterState> met, float costs, CharacterState? missed = null)
    {
        if (foe.Alive() is not { isDie: false, state: Modestatus.Monster } || way.Length() < Least || !met.Add(foe))
            return;
        FightSounds.Tell("bowled", foe);
        Opening.End(foe);
        if (missed != null)
            OneStep.Note(foe, missed);
        var last = World.FindComponents<Tumble>().Where(static one => one.Enabled).Select(static one => one.since + Next).DefaultIfEmpty().Max();
        var made = foe.Object.GetOrAddComponent<Tumble>();
        made.since = Math.Max(Time.Seconds, last);
        (made.unit, made.hero, made.met, made.way, made.missed, made.Enabled) = (foe, hero, met, way, missed, true);
        made.seconds = made.left = Math.Max(Shortest, way.Length() * SecondsOfPace);
        if (met.Count > 1)
        {
            SceneBaseManager.instance!.Toppled++;
            if (SceneBaseManager.instance.Sight is not { TellsOfFalls: true })
                Say(foe);
        }

        if (foe.Fling(way, hero))
            return;
        Drum.Silence(foe);
        foe.AddStatesOf(Dazed, hero);
        if (costs > 0)
            foe.Hp((int)(foe.maxHp * costs), HUDType.DamagePlayer, true, hero, false);
    }

    /// <summary>The first of each kind in a level has something to say to that.</summary>
    private static void Say(CharacterState foe)
    {
        var key = "Tumbles_" + foe.GetMobaName();
        if (FirstTimes.IsNew($"{key} {GameLibrary.dungeonId}") && FirstTimes.Another(key) is { Length: > 0 } words)
            FightWords.Say(foe.Object, words, WordsSeconds);
    }
}
