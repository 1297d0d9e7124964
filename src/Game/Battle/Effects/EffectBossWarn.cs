using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The shape in which a foe's blow is foretold on the ground; rows have its number.</summary>
public enum BossWarnAoeType
{
    None = 0,
    CircleAoe = 1,
    RectAoe = 2,
    SectorAOe1 = 3,
    SectorAoe2 = 4,
    LadderAoe = 5,
    SprayIceAoe = 6,
    RoundOffAoe = 7,
    ThrowCircleAoe = 8,

    /// <summary>Round, with a free middle.</summary>
    RingAoe = 9,

    /// <summary>A piece of floor around its place: a lane without arrows.</summary>
    FieldAoe = 10,
}

/// <summary>
/// Shows on the ground where a foe's blow will land, and when. It is wider by the player's hero: who stands outside isn't hit.
/// </summary>
public sealed class EffectBossWarn : EffectBase
{
    private const string mEffectResource = "Effect/Prefabs/Monsters/";
    private const int OnTarget = 1;

    /// <summary>Half of the widest cone that warns, and how far it reaches, of its size. A lane is twice as long, and half as wide to each side.</summary>
    private const float HalfCone = 30, LaneLength = 2, LaneSide = 0.5f;

    /// <summary>One sees what lands within so many seconds, or else what a foe lets go next, with what comes down together with it.</summary>
    private const float Soon = 1.75f, AtOnce = 0.3f;

    /// <summary>So near to its edge whoever the player steers is off it: more than half of the ring around them lies outside, as one sees it. More would be red that does not hurt.</summary>
    internal const float Foot = 0.26f;

    /// <summary>So long one needs to see it, and so much is to spare after the way out.</summary>
    private const float Sees = 0.45f, Spare = 0.15f;

    /// <summary>After the blow its mark is still seen to flash.</summary>
    private const float FlashSeconds = 0.2f;

    /// <summary>Those that lie on the ground now.</summary>
    private static List<EffectBossWarn> shown = [];

    private static readonly string[] Shapes =
        ["", "quan_1", "chang_1", "shan30", "shan60", "tixing_01", "shan30_penbing", "shan30_saowei", "quan_1", "huan_1", "fang_1"];

    private CharacterState? attackerCs;
    private SkillNode? mCurSkillNode;
    private SceneObject? mCurPrefab;

    /// <summary>It belongs to somebody's game, which stands still while everybody has to dance (<see cref="Trick"/>): so does it. They had danced for so long when it was laid.</summary>
    private bool waits;
    private float landsAt, danced, pace, fullAt;

    /// <summary>A skill has got whoever steers off it.</summary>
    private bool hasSaved;

    private static float Danced => HomeBell.Current?.Danced ?? 0;
    private float DancedSince => Danced - danced;

    /// <summary>When it came down, and whether on whoever steers.</summary>
    private float landedAt = float.MinValue;
    private bool hasMet;

    /// <summary>When it last came down.</summary>
    public float LandedAt => landedAt;

    /// <summary>Whoever steers stood on it then.</summary>
    public bool HasMet => hasMet;

    /// <summary>Whoever leaves it so shortly before it comes down has done so at the last moment.</summary>
    private const float LastMoment = 0.45f;

    /// <summary>When it would last have met whoever steers.</summary>
    private float metLast;

    /// <summary>Whoever has been off it for so long means it.</summary>
    private const float Left = 0.2f;

    /// <summary>What happens there as it comes down.</summary>
    private Action<EffectBossWarn>? then;

    /// <summary>Whoever steers was on it, and isn't any more.</summary>
    public bool HasBeenLeft => !IsFree && IsSeen && metLast > begun && Time.Seconds > metLast + Left;

    /// <summary>Where the blow comes down, whoever has left that place.</summary>
    private Vector3? landing;

    /// <summary>When the warning began, and whether its caster was stunned before the blow went off: nobody sees it any more, minds still heed it.</summary>
    private float begun;
    private bool isBrokenOff, wasSeen;

    /// <summary>The blow falls on a place: it goes to where the warning lies, whoever has left that place.</summary>
    private bool ComesDown => mCurSkillNode!.alerted_position == OnTarget
        || mCurSkillNode.skill_type is SkillCastType.ThrowBoom or SkillCastType.JumpChopSkill;

    private BossWarnAoeType aoeType => (BossWarnAoeType)mCurSkillNode!.alertedType;

    public static Members<EffectBossWarn> Shown => new(shown);

    /// <summary>No other blow of this foe lands well before this one.</summary>
    private bool IsNext
    {
        get
        {
            foreach (var other in shown)
            {
                if (other.attackerCs == attackerCs && other.Lands < Lands - AtOnce)
                    return false;
            }

            return true;
        }
    }

    /// <summary>When there was last some red ground to see.</summary>
    internal static float SeenAt { get; private set; } = float.MinValue;

    /// <summary>Whoever plays sees it. Minds know of it as soon as it is there.</summary>
    public bool IsSeen { get; private set; }

    /// <summary>Counts the foe's warnings: one that has been seen is known by it.</summary>
    public int Number { get; private set; }

    /// <summary>When the blow lands, in <see cref="Time.Seconds"/>.</summary>
    public float Lands => waits ? MathF.Max(landsAt + DancedSince, HomeBell.Current?.SeenBy ?? 0) : landsAt;

    /// <summary>What its maker was up to as it was laid: who knows that knows what comes.</summary>
    public string Trick { get; private set; } = "";

    /// <summary>What has been let go comes down, whether or not whoever did so still stands.</summary>
    public bool Outlives { get; set; }

    /// <summary>Who comes down there, if it isn't only whose warning it is.</summary>
    public IReadOnlyList<CharacterState>? Together { get; set; }

    /// <summary>They come down there with their whole body, and are on their way for so long before.</summary>
    public float Flies { get; set; }

    /// <summary>For so long one has seen it coming before the ground was red.</summary>
    public float Foretold { get; private set; }

    /// <summary>Until then one sees them gather for it.</summary>
    public float SetsOff => Lands - Flies;

    /// <summary>How much of its time has gone, from 0 to 1.</summary>
    public float Full => Math.Clamp(1 - (Lands - Time.Seconds) / MathF.Max(Lands - begun, 0.01f), 0, 1);

    /// <summary>Whose red it is.</summary>
    public IReadOnlyList<CharacterState> Makers => Together ?? (attackerCs == null ? [] : maker ??= [attackerCs]);
    private CharacterState[]? maker;

    /// <summary>All whose red it is fly off or run home: no blow comes from nobody. Only what they have thrown is on its way all the same.</summary>
    private bool HasNobodyLeft => (!Outlives || Flies > 0 || Together != null) && Makers.Count > 0 && Makers.All(HasLeft);

    /// <summary>Nobody is there any more who could come down on it.</summary>
    private bool IsNobodys => !attackerCs.IsStanding() && !Outlives && Together == null || HasNobodyLeft;

    /// <summary>They have fallen, fly off or run home, and take their red along.</summary>
    public static bool HasLeft(CharacterState one) => !one.IsStanding() || one.GetComponent<FliesOff>() != null || one.GetComponent<GoesHome>() is { Enabled: true };

    /// <summary>Whose warning it is.</summary>
    public bool IsBy(CharacterState unit) => attackerCs == unit;

    /// <summary>The blow is for this unit's side. While everybody dances to the player's bell it threatens nobody, and holds nobody back from striking them.</summary>
    public bool Threatens(CharacterState unit) => attackerCs != null && attackerCs.groupIndex != unit.groupIndex && !HomeBell.IsDance;

    public bool IsOfBoss => attackerCs.Alive() is { state: Modestatus.Boss };

    /// <summary>Some blow for this unit's side will land there, or so close to it.</summary>
    /// <param name="isSeen">Only those that whoever plays sees.</param>
    public static bool IsMarkedFor(CharacterState unit, Vector3 place, float margin = 0, bool isSeen = false)
    {
        foreach (var mark in shown)
        {
            if (mark.Threatens(unit) && mark.Covers(place, margin) && (!isSeen || mark.IsSeen))
                return true;
        }

        return false;
    }

    /// <summary>This hero stands on red ground that one sees: they are called off it until their middle is outside, and blows already spare whoever has a foot there. So nobody is hit whom no word has warned.</summary>
    public static bool Awaits(CharacterState hero) => Under(hero) != null;

    /// <summary>What they stand on then.</summary>
    public static EffectBossWarn? Under(CharacterState hero)
    {
        foreach (var mark in shown)
        {
            if (mark.IsSeen && mark.Threatens(hero) && mark.Covers(hero.Object.Position))
                return mark;
        }

        return null;
    }

    /// <summary>Two blows, for somebody who needs a moment to see that they may strike. Nobody aims at whoever steers so near to where an order sends them.</summary>
    internal const float Breath = 1.4f;
    private const float Wanted = 1.5f, Stays = 6;
    private static float busyAt = float.MinValue;

    /// <summary>Whoever steers has stood on free ground, and on their feet, for a moment: time for a blow or two. Before that nobody aims at them again.</summary>
    internal static bool HasBreath
    {
        get
        {
            NoteBusy();
            return !StoryRules.IsPlayed || Time.Seconds > busyAt + Breath;
        }
    }

    /// <summary>The same, and they aren't where they are wanted, nor have to keep an eye on something else. Whoever only stands there has no peace by it for long.</summary>
    internal static bool MayAim => HasBreath && !IsWantedElsewhere && !SceneBaseManager.GuestsWatched.Any();

    /// <summary>Something else covers the fight, or one still sees more of that than of the fight.</summary>
    private static bool IsCovered => GameLibrary.isBossChuChang || UIFubenTaskDialogue.IsOpen || Scenery.Current.ShowsLast;

    /// <summary>For what takes no more than a step to leave, nobody needs that breath: they stand on their feet, on free ground.</summary>
    internal static bool IsFreeToAim => !IsWantedElsewhere && !IsCovered && CharacterManager.Steered is { isDie: false } hero && !hero.IsThrownOff && !IsMarkedFor(hero, hero.Object.Position, Wanted) && GameLibrary.CanControlSwitch(hero.pm);

    private static bool IsWantedElsewhere => (StoryRules.IsPlayed && CharacterManager.Steered is { } hero
        && Time.Seconds < CharacterManager.SteppedAt + Stays && SceneBaseManager.instance.Alive()?.Errand.Alive() is { } goal && BattleUtil.ReachPos(goal.Position, hero.Object.Position, Wanted));

    /// <summary>For so long nobody aims at whoever steers.</summary>
    internal static void GiveTime(float seconds) => busyAt = MathF.Max(busyAt, Time.Seconds + seconds - Breath);

    private static void NoteBusy()
    {
        if (CharacterManager.Steered is { } hero && (Awaits(hero) || IsCovered || !GameLibrary.CanControlSwitch(hero.pm)))
            busyAt = Time.Seconds;
    }

    /// <summary>What runs, rolls or leaps along red ground strikes them: it does so to nobody beside it.</summary>
    public static bool Exposes(CharacterState hero)
    {
        foreach (var mark in shown)
        {
            if (mark.Threatens(hero) && mark.Meets(hero))
                return true;
        }

        return false;
    }

    /// <summary>The fight is over: nobody sees any mark again.</summary>
    public static void HideAll()
    {
        foreach (var mark in shown)
            mark.mCurPrefab.Alive()?.GetComponent<EffectPlayer>()?.Clear();
    }

    /// <summary>Where one is safe on it.</summary>
    public Func<Vector3, bool>? Spares { get; set; }

    /// <summary>The blow will strike there, or so close to it.</summary>
    public bool Covers(Vector3 place, float margin = 0) => Lies(place, margin) && Spares?.Invoke(place) != true;

    /// <summary>It comes down on this hero. Whoever the player steers is spared once they have set a foot outside: nobody sees which pace of them the rules go by.</summary>
    public bool Meets(CharacterState hero) => Covers(hero.Object.Position, hero == CharacterManager.Steered ? -Foot : 0);

    /// <summary>It is golden: here one is safe.</summary>
    public void Gild()
    {
        Spares = static _ => true;
        if (mCurPrefab.Alive()?.GetComponent<EffectPlayer>() is { } looks)
            looks.Tint = Colour.White;
    }

    /// <summary>How far it is from there to its edge.</summary>
    public float DepthAt(Vector3 place)
    {
        const float step = 0.1f, most = 5;
        var deep = 0f;
        while (deep < most && Lies(place, -deep - step))
            deep += step;
        return deep;
    }

    /// <summary>So far it is from its middle to where nothing is red, by the shortest way.</summary>
    public float WayOut => mCurPrefab == null ? 0 : WayOutOf(mCurPrefab.LocalScale);

    private float WayOutOf(Vector3 size) => aoeType switch
    {
        BossWarnAoeType.CircleAoe or BossWarnAoeType.ThrowCircleAoe => size.X,
        BossWarnAoeType.RingAoe => (size.X - size.Z) / 2,
        BossWarnAoeType.RectAoe or BossWarnAoeType.FieldAoe => MathF.Min(size.X * LaneSide, size.Z * LaneLength / 2),
        BossWarnAoeType.LadderAoe => 0,
        _ => size.X * MathF.Tan(HalfCone * Maths.Radians) / 2,
    };

    /// <summary>No skill carries anybody off what is as wide as this.</summary>
    private const float Vast = 5;

    internal bool IsVast => mCurPrefab != null && mCurPrefab.LocalScale.X > Vast;

    internal bool IsRing => aoeType == BossWarnAoeType.RingAoe;

    /// <summary>It comes down on one place, and doesn't go along the ground.</summary>
    internal bool IsRound => aoeType is BossWarnAoeType.CircleAoe or BossWarnAoeType.ThrowCircleAoe;

    /// <summary>They stand on some, and a skill can get them off it.</summary>
    public static bool CanBeLeft(CharacterState hero)
    {
        var isOnIt = false;
        foreach (var mark in shown)
        {
            if (!mark.Threatens(hero) || !mark.Covers(hero.Object.Position))
                continue;
            isOnIt = true;
            if (mark.IsVast)
                return false;
        }

        return isOnIt;
    }

    /// <summary>This blow comes down beside the hero. Or it has come down already, and the hero wasn't on its mark or has paid for it: what still follows of it, with nothing red on the ground, is only to be seen.</summary>
    internal static bool IsPast(CharacterState caster, SkillNode blow, CharacterState hero)
    {
        const float asItLands = 0.3f;
        var isPast = false;
        foreach (var mark in caster.Object.GetComponents<EffectBossWarn>())
        {
            if (mark.mCurSkillNode != blow || mark.IsFree && mark.landedAt < mark.begun)
                continue;
            if (mark.IsFree ? mark.hasMet && hero.MarkedAt < mark.landedAt - asItLands : mark.Meets(hero))
                return false;
            isPast = true;
        }

        return isPast;
    }

    /// <summary>The player has pressed what gets them off it: nothing that lies under them now meets them any more, however late that was, and wherever they get to.</summary>
    public static void Save(CharacterState hero)
    {
        const float late = 0.4f, near = 0.2f;
        if (!CanBeLeft(hero))
            return;
        foreach (var mark in shown)
        {
            if (!mark.Threatens(hero) || !mark.Covers(hero.Object.Position))
                continue;
            var spares = mark.Spares;
            mark.hasSaved = true;
            mark.Spares = place => spares?.Invoke(place) == true || BattleUtil.ReachPos(place, hero.Object.Position, near);
            hero.SavedUntil = MathF.Max(hero.SavedUntil, mark.Lands + late);
        }
    }

    /// <summary>The place lies on the marked ground, or so close to it.</summary>
    public bool Lies(Vector3 place, float margin = 0)
    {
        if (mCurPrefab == null)
            return false;
        var way = Vector3.Transform(place - mCurPrefab.Position, Quaternion.Conjugate(mCurPrefab.Rotation));
        var size = mCurPrefab.LocalScale;
        var (aside, ahead) = (MathF.Abs(way.X), way.Z);
        return aoeType switch
        {
            BossWarnAoeType.CircleAoe or BossWarnAoeType.ThrowCircleAoe => size.X + margin > 0 && aside * aside + ahead * ahead < (size.X + margin) * (size.X + margin),
            BossWarnAoeType.RingAoe => MathF.Sqrt(aside * aside + ahead * ahead) is var away && away < size.X + margin && away > size.Z - margin,
            BossWarnAoeType.RectAoe or BossWarnAoeType.FieldAoe => aside < size.X * LaneSide + margin && ahead > -margin && ahead < size.Z * LaneLength + margin,
            BossWarnAoeType.LadderAoe => false,
            _ => ahead > -margin && ahead < size.Z + margin && aside - margin < (ahead + margin) * MathF.Tan(HalfCone * Maths.Radians) * size.X / size.Z,
        };
    }

    /// <summary>Some ground belongs to both, by more than a hair.</summary>
    public bool Overlaps(EffectBossWarn other)
    {
        const float step = 0.4f, inside = -0.2f, near = 6;
        if (mCurPrefab == null || other.mCurPrefab == null || CharacterManager.Steered is not { } hero)
            return false;
        for (var x = -near; x <= near; x += step)
        {
            for (var z = -near; z <= near; z += step)
            {
                var place = hero.Object.Position + new Vector3(x, 0, z);
                if (Lies(place, inside) && other.Lies(place, inside))
                    return true;
            }
        }

        return false;
    }

    /// <summary>Something round that goes ahead: it also hits those just behind where it begins, and just beyond its end.</summary>
    private bool IsWave => aoeType == BossWarnAoeType.RectAoe && !IsBar;

    /// <summary>What strikes there is on its way along it for a moment: for whomever it meets the ground stays red until it has reached them.</summary>
    private bool GoesAlong => IsWave && !waits && mCurSkillNode!.flight_speed > 0;

    private bool IsBar => attackerCs!.GetMobaName() == "boss_029" && mCurSkillNode!.site == 1;

    /// <summary>Where it lies, and the middle line of what is marked from there: as long as a lane, none for a circle.</summary>
    public (Vector3 From, Vector3 Way) Middle => mCurPrefab == null ? default
        : (mCurPrefab.Position, aoeType is BossWarnAoeType.RectAoe or BossWarnAoeType.FieldAoe ? mCurPrefab.Forward * (mCurPrefab.LocalScale.Z * LaneLength) : Vector3.Zero);

    /// <summary>Half of how wide a circle is; of nothing else.</summary>
    public float Half => mCurPrefab != null && aoeType is BossWarnAoeType.CircleAoe or BossWarnAoeType.ThrowCircleAoe ? mCurPrefab!.LocalScale.X : 0;

    /// <summary>Nothing is marked by it now.</summary>
    public bool IsFree => mCurPrefab == null;

    /// <summary>Begins the warning of a skill. One that still shows belongs to a blow that is over, or won't come.</summary>
    /// <param name="place">Where it lands, if its caster has decided that already.</param>
    /// <param name="seconds">Until it lands, if that isn't what its row says.</param>
    /// <param name="yaw">Which way it lies, if not the way its caster looks.</param>
    /// <param name="lands">What happens there then, if no cast sees to that.</param>
    /// <param name="size">Half of its width and its length, if not those of its row; of a ring half of its free middle.</param>
    /// <param name="foretold">For so long before one has seen that it would come.</param>
    public void Init(SkillNode skillNode, CharacterState caster, Vector3? place = null, float? seconds = null, float? yaw = null,
        Action<EffectBossWarn>? lands = null, Vector2? size = null, float foretold = 0)
    {
        TakeAway();
        (mCurSkillNode, attackerCs, Spares) = (skillNode, caster, null);
        (maker, Together, Flies, Foretold) = (null, null, 0, foretold);
        Trick = HeroTeamScene.TrickOf(caster.GetComponent<Boss_AI>(), skillNode);
        var time = seconds ?? skillNode.warn_time;
        if (skillNode.alertedType <= 0 || skillNode.alertedType >= Shapes.Length)
            return;
        var sail = EffectTrackBase.SailOf(caster, skillNode);
        landing = place ?? sail?.Begin ?? (ComesDown ? LandingOf(skillNode, caster) : null);
        caster.ThrowBossWarn = landing ?? Vector3.Zero;
        mCurPrefab = BattleUtil.AddEffectTo(mEffectResource + Shapes[skillNode.alertedType], caster.Object, "", null, null);
        if (mCurPrefab == null)
            return;
        mCurPrefab.SetParent(EffectManager.EffectNip);
        mCurPrefab.LocalScale = size is { } own ? ScaleOf(lands == null ? own : Fair(own, time + foretold)) : SizeOf(skillNode);
        if (skillNode.skill_type == SkillCastType.JumpBack)
            mCurPrefab.Rotate(new Vector3(0, 180, 0));
        if (sail is { } across)
            LieAcross(across.Yaw, across.Length);
        else if (IsWave && skillNode.skill_type == SkillCastType.JumpBack && StoryRules.IsPlayed && CharacterManager.IsSteered)
            mCurPrefab.LocalScale -= Vector3.UnitZ * (mCurPrefab.LocalScale.X * LaneSide / LaneLength); // he leaps away from whoever stands before him
        else if (IsWave)
            mCurPrefab.Position -= mCurPrefab.Forward * (mCurPrefab.LocalScale.X * LaneSide);
        if (yaw is { } turn)
            mCurPrefab.Angles = new Vector3(0, turn, 0);
        Place();
        mCurPrefab.Active = true;
        (Number, landsAt, begun, isBrokenOff, IsSeen) = (Number + 1, Time.Seconds + time, Time.Seconds, false, false);
        (waits, danced, wasSeen, fullAt, hasSaved) = (seconds != null, Danced, false, float.MaxValue, false);
        var isFirst = !shown.Exists(other => other.attackerCs == caster && other.Lands == Lands);
        shown.Add(this);
        if (mCurPrefab.GetComponent<EffectPlayer>() is { } looks)
        {
            looks.Foretell(mCurPrefab.LocalScale, time);
            looks.Tint = null;
            looks.Strength = 0; // until all that is marked in this frame is there
            pace = looks.Speed;
        }

        if (IsFightOver)
            HideAll();
        then = lands;
        if (GoesAlong)
            FillIn(time);
        LandAfter(time);
        // Several that land at once are heard as one.
        if (isFirst)
            FightSounds.Tell("warn" + skillNode.alertedType, caster);
    }

    private void LandAfter(float time)
    {
        const float moment = 0.02f;
        var mine = Number;
        WaitFixedUpdate(time, () =>
        {
            if (mCurPrefab == null || Number != mine)
                return; // it is over, or another has taken its place
            if (Lands - Time.Seconds is > moment and var left)
            {
                LandAfter(left);
                return;
            }

            if (IsNobodys)
                Cancel(); // they have fallen in this very frame
            else
                Land();
        });
    }

    /// <summary>It comes down now, also before its time.</summary>
    public void Land()
    {
        var health = CharacterManager.Steered?.currentHp ?? 0;
        LooseThings.Feel(this);
        then?.Invoke(this);
        (landedAt, hasMet) = (Time.Seconds, CharacterManager.Steered is { } hero && Meets(hero));
        if (!hasMet && IsSeen && Lands < metLast + LastMoment && CharacterManager.SteppedAt >= metLast - LastMoment && StoryRules.IsPlayed)
            FightTouch._instance.Alive()?.WakeSkills(health);
        if (hasSaved && !hasMet && StoryRules.IsPlayed)
            FightTouch._instance.Alive()?.ReturnDodge();
        if (!hasMet && metLast > begun && Foretold == 0)
            (SceneBaseManager.instance.Alive() as HeroTeamScene)?.ThrowAfter(this);
        var coming = hasMet && GoesAlong && attackerCs.Alive() is { } caster
            ? MathF.Max(0, BattleUtil.V3ToV2Dis(caster.Object.Position, CharacterManager.Steered!.Object.Position) - mCurSkillNode!.aoe_long) / mCurSkillNode.flight_speed : 0;
        if (coming > 0 && mCurPrefab.Alive()?.GetComponent<EffectPlayer>() is { } looks)
            WaitFixedUpdate(coming, () => looks.Alive()?.Land());
        else
            LetFlash();
        TakeAway(coming + FlashSeconds);
    }

    /// <summary>What is green for a moment, and until when: never beside something red.</summary>
    private static (EffectPlayer? Looks, float Until) freed;

    /// <summary>Nothing comes down there. Whoever steers and stands on it sees that: for a moment it is green, as the step beside it that is safe, and the first time one reads that it was their blow. What was hardly red just goes.</summary>
    public void Cancel()
    {
        const float seconds = 0.5f, noticed = 0.4f;
        if (!IsSeen || Time.Seconds < begun + noticed || mCurPrefab == null || CharacterManager.Steered is not { isDie: false } hero || !Threatens(hero) || !Meets(hero) || shown.Exists(other => other != this && other.IsSeen))
        {
            TakeAway();
            return;
        }

        Spares = static _ => true;
        freed = (mCurPrefab.GetComponent<EffectPlayer>(), Time.Seconds + seconds);
        freed.Looks.Alive()?.Tint = EffectPlayer.Free;
        TakeAway(seconds);
        if (attackerCs.Alive()?.LastAttackBy == hero && FirstTimes.IsNew("RedIsStopped"))
            MomentCall.Shout(TI18N.GetLang("RedIsStopped"), 2 * seconds, static () => true, DeedLine.Green);
    }

    /// <summary>It doesn't land once: whoever is there is hit from then on. So it is full by then, and stays so.</summary>
    public void FillIn(float seconds)
    {
        const float nearly = 0.96f; // what is over is gone
        pace *= nearly * (landsAt - begun) / seconds;
        fullAt = begun + seconds;
    }

    /// <summary>Who rolls along a lane leaves nothing red behind: there he strikes nobody any more.</summary>
    public void EndBehind(Vector3 place)
    {
        const float least = 0.1f;
        if (mCurPrefab == null || aoeType != BossWarnAoeType.RectAoe)
            return;
        var gone = Math.Min(Vector3.Dot(place - mCurPrefab.Position, mCurPrefab.Forward), (mCurPrefab.LocalScale.Z - least) * LaneLength);
        if (gone <= 0)
            return;
        landing = mCurPrefab.Position + mCurPrefab.Forward * gone;
        mCurPrefab.LocalScale -= Vector3.UnitZ * (gone / LaneLength);
    }

    /// <summary>What was to come down later does so by so many seconds sooner.</summary>
    public void Hasten(float seconds)
    {
        landsAt -= seconds;
        LandAfter(Lands - Time.Seconds);
    }

    /// <summary>Until it lands it lies there.</summary>
    public void GoTo(Vector3 place) => landing = place;

    public override void LogicUpdate()
    {
        if (mCurPrefab == null)
            return;
        if (IsNobodys)
            Cancel();
        else
            Place();
        if (mCurPrefab == null)
            return;
        if (!isBrokenOff && IsStunnedInTime())
            BreakOff(attackerCs!);
        Show();
    }

    private void Show()
    {
        wasSeen = !isBrokenOff && (wasSeen || IsNext || Lands < Time.Seconds + Soon);
        IsSeen = wasSeen && !HomeBell.IsDance; // nobody can be hurt then; whatever still lies there afterwards is seen again
        if (mCurPrefab.Alive()?.GetComponent<EffectPlayer>() is { } mark)
            (mark.Strength, mark.Speed) = (IsSeen ? 1 : 0, Time.Seconds > fullAt + (waits ? DancedSince : 0) || waits && HomeBell.IsDance ? 0 : pace);
        if (!IsSeen)
            return;
        if (Time.Seconds < freed.Until)
            freed.Looks.Alive()?.Strength = 0;
        freed = default;
        SeenAt = Time.Seconds;
        NoteBusy();
        if (CharacterManager.Steered is { } hero && Threatens(hero) && Meets(hero))
            metLast = Time.Seconds;
    }

    /// <summary>Whoever is stunned while they wind up doesn't strike. Marks of a guest's acts come down by themselves.</summary>
    private bool IsStunnedInTime() => attackerCs.Alive() is { } caster && caster.Object == Object && !GameLibrary.CanControlSwitch(caster.pm)
        && !(caster.LastCast.Skill == mCurSkillNode && caster.LastCast.At >= begun);

    private void BreakOff(CharacterState caster)
    {
        isBrokenOff = true;
        if (caster.LastAttackBy == CharacterManager.Steered)
            FightSounds.Tell("broken-off", caster);
    }

    public override void OnDestroyThis() => TakeAway();

    private void LetFlash() => mCurPrefab.Alive()?.GetComponent<EffectPlayer>()?.Land();

    /// <param name="seen">For so long one still sees it.</param>
    private void TakeAway(float seen = 0)
    {
        shown.Remove(this);
        if (seen > 0)
            EffectPool.Instance.Despawn(mCurPrefab, seen, true);
        else
            EffectPool.Instance.Despawn(mCurPrefab, true);
        mCurPrefab = null;
    }

    /// <summary>Whoever steers has time to see it and to walk out of its middle. What comes down too soon for that is smaller, by half at most.</summary>
    private Vector2 Fair(Vector2 size, float seconds)
    {
        if (!StoryRules.IsPlayed || CharacterManager.Steered is not { } hero || !Threatens(hero)
            || aoeType is not (BossWarnAoeType.CircleAoe or BossWarnAoeType.ThrowCircleAoe or BossWarnAoeType.RectAoe or BossWarnAoeType.FieldAoe))
            return size;
        return size with { X = Math.Clamp((seconds - Sees - Spare) * hero.moveSpeed * hero.Haste, size.X / 2, size.X) };
    }

    private Vector3 ScaleOf(Vector2 size) => aoeType switch
    {
        BossWarnAoeType.RectAoe or BossWarnAoeType.FieldAoe => new Vector3(size.X / LaneSide, 1, size.Y / LaneLength),
        BossWarnAoeType.RingAoe => new Vector3(size.X, 1, size.Y),
        _ => new Vector3(size.X),
    };

    /// <summary>Width, height and length, in paces.</summary>
    private Vector3 SizeOf(SkillNode row)
    {
        // Areas reach the edge of their target's body, and whoever is there is hit at the edge of their own.
        var body = 2 * GameLibrary.GetExtendDis(CharacterManager.playerCS.Alive() ?? attackerCs!.attackTarget.Alive());
        return aoeType switch
        {
            BossWarnAoeType.CircleAoe or BossWarnAoeType.ThrowCircleAoe => new Vector3(row.aoe_long + body),
            BossWarnAoeType.RectAoe when IsBar => new Vector3(row.aoe_wide, 1, (row.max_fly + body) / LaneLength),
            BossWarnAoeType.RectAoe => new Vector3((row.aoe_long + body) * 2, 1, row.aoe_long + body + row.max_fly / LaneLength),
            BossWarnAoeType.SectorAoe2 when row.skill_type == SkillCastType.FlyEffect => new Vector3(row.max_fly + body),
            BossWarnAoeType.SectorAoe2 => new Vector3(2, 1, row.aoe_long),
            _ => Vector3.One,
        };
    }

    /// <summary>Nobody marks ground from higher up, or from further beside it.</summary>
    private const float OffGround = 2;

    /// <summary>It lies where the blow will land: on its place, or around the foe and what he has cast.</summary>
    private void Place()
    {
        if (landing is { } place)
            mCurPrefab!.Position = aoeType == BossWarnAoeType.FieldAoe ? place - mCurPrefab.Forward * (mCurPrefab.LocalScale.Z * LaneLength / 2) : place;
        else if (aoeType is BossWarnAoeType.CircleAoe or BossWarnAoeType.SprayIceAoe or BossWarnAoeType.RoundOffAoe
            && attackerCs!.emission.Alive()?.et.Alive() is { } cast && cast.pos != null)
            mCurPrefab!.Position = cast.pos.Position;
        if (Navigation.Nearest(mCurPrefab!.Position, out var ground, OffGround))
            mCurPrefab.Position = mCurPrefab.Position with { Y = ground.Y }; // whoever flies marks it, too: at his height the red would lie over all who stand there
    }

    /// <summary>One boss strikes across the whole court, from one edge to the other.</summary>
    private void LieAcross(float yaw, float length)
    {
        mCurPrefab!.Angles = new Vector3(0, yaw, 0);
        mCurPrefab.LocalScale = mCurPrefab.LocalScale with { Z = length / LaneLength };
    }

    /// <summary>At the target's feet, or as far ahead as it goes. Who leaps lands beside whom he wants; one cannoneer can't throw straight.</summary>
    private static Vector3 LandingOf(SkillNode row, CharacterState caster)
    {
        const float scatter = 2;
        var place = caster.Object.Position;
        if (caster.attackTarget.Alive() is not { } target)
            return place + caster.Object.Forward * row.dist;
        var way = target.Object.Position - place;
        var length = way.Length();
        if (row.skill_type == SkillCastType.JumpChopSkill && length > 0)
            way *= MathF.Max(0, 1 - (target.GetComponent<NavigationAgent>()?.Height ?? 0) / length);
        if (row.skill_type == SkillCastType.ThrowBoom && caster.GetMobaName() == "boss_038")
            way += new Vector3(Chance.Range(-scatter, scatter), 0, Chance.Range(-scatter, scatter));
        return place + way;
    }
}
