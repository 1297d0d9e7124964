using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Whom the player's hero fights: the nearest, whom they are steered towards, or whom the player has touched.
public sealed partial class CharacterManager
{
    /// <summary>Who casts means the foes that the picture shows, though they are too far for the ring.</summary>
    private const float CommandSight = 10;

    /// <summary>The skill that the player has just been told to press, by its place: for so long those for whom it is stay, and if nobody is left it goes off all the same. 0 for none.</summary>
    internal static int Taught
    {
        get => Time.Seconds - taughtAt is >= 0 and < TaughtFor ? field : 0;
        set => (field, taughtAt) = (value, Time.Seconds);
    }

    private const float TaughtFor = 6;
    private static float taughtAt;

    /// <summary>The enemy that the player touched.</summary>
    public CharacterState? lockedTarget;

    private SceneObject? redCircle;

    /// <summary>Bosses go first, except where waves come.</summary>
    private static bool GetTargetIsBossFirst =>
        SceneBaseManager.instance.Alive()?.sceneType is not (SceneType.KM or SceneType.KV or SceneType.TD);

    /// <summary>Whom a unit turns on by itself: the nearest enemy in sight. Minds ask, too.</summary>
    public CharacterState? GetAttackTarget(float radius, CharacterState attacker)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return null;
        var bossFirst = GetTargetIsBossFirst;
        CharacterState? nearest = null;
        var least = float.MaxValue;
        foreach (var unit in scene.agents)
        {
            if (!BattleUtil.IsTargeted(attacker, unit, radius))
                continue;
            if (bossFirst && unit.state == Modestatus.Boss)
                return unit;
            var distance = Vector3.DistanceSquared(unit.Object.Position, attacker.Object.Position);
            if (distance >= least || BattleUtil.IsOffTheRoad(attacker, unit))
                continue;
            (nearest, least) = (unit, distance);
        }

        return nearest;
    }

    /// <summary>Turns the player's hero on somebody, and shows on whom.</summary>
    public void ChangePlayerAttackTargetTo(CharacterState? newTarget)
    {
        if (playerCS.Alive() is not { } hero)
            return;
        hero.SetAttackTargetTo(newTarget);
        ShowRing(newTarget != null && newTarget != hero && !newTarget.isDie && newTarget.groupIndex != hero.groupIndex ? newTarget : null);
    }

    /// <summary>The steered hero is too far from whom this is meant for.</summary>
    internal bool HasToCome(SkillNode skill) => playerCS.Alive() is { } hero && skill.dist != 0 && !(skill.site > 0 && ThingFor(hero, skill) != null) && (skill.target == TargetState.Need || IsForTheTarget(skill)) && (ShinesFor(hero, skill) ?? FoeOf(hero)) is { } target
        && Vector3.Distance(target.Object.Position, hero.Object.Position) >= skill.dist * SureOf(hero, skill) + GameLibrary.GetExtendDis(target) - (skill.site > 0 && IsTold && hero == Steered ? Rim : 0);

    /// <summary>What shines, and what one runs for, isn't cast from its very rim, but from this part of its reach: some would just miss.</summary>
    private const float Sure = 0.75f;

    /// <summary>So near to the rim of its reach a skill may just miss: a hand's width nearer it doesn't.</summary>
    private const float Rim = 0.12f;

    private static float SureOf(CharacterState hero, SkillNode skill) => ShinesFor(hero, skill) == null ? 1 : Sure;

    /// <summary>The guest lies open, and great skills shine: they are for him, whoever else is nearer, and take the hero there.</summary>
    private static CharacterState? ShinesFor(CharacterState hero, SkillNode? skill) => skill is { site: >= Cheer.FirstGreatSkill } && IsAtFoes(skill) && hero == Steered
        && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest && IsReachedOpen(guest) && guest.IsOpen && BattleUtil.IsTargeted(hero, guest, CommandSight) && (Camera.Main == null || BattleUtil.IsInView(guest.Object.Position)) ? guest : null;

    /// <summary>The line that says what to do names one of them: a blow is for that one, whoever else stands nearer.</summary>
    private static CharacterState? Named(CharacterState hero, float within) =>
        SceneBaseManager.instance.Alive()?.Named is { } one && BattleUtil.IsTargeted(hero, one, within) ? one : null;

    /// <summary>Whom a blow is for within so many paces: who lies open, whom the line names, whom its hero faces, and then whoever is nearest.</summary>
    private CharacterState? Chosen(CharacterState hero, float within) => Opening.Next(hero, within) ?? Named(hero, within) ?? FoeAhead(hero) ?? GetAttackTarget(within, hero);

    /// <summary>Nobody else is near: blows go his way, though they fall short, and not wherever the hero happens to look.</summary>
    private static CharacterState? FarGuest(CharacterState hero) =>
        IsTold && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest && BattleUtil.IsTargeted(hero, guest, CommandSight) ? guest : null;

    /// <summary>Whoever steers towards somebody a step or two away, or stands before them, means them, and not who is nearest. Who only stands there strikes whom they reach.</summary>
    private static CharacterState? FoeAhead(CharacterState hero)
    {
        const float aim = 0.6f, stays = 0.3f, justNow = 0.8f;
        var way = WayOf(hero);
        if (way == default || SceneBaseManager.instance.Alive() is not { } scene)
            return null;
        var isSteered = EasyTouchMove.instance.Alive() is { } stick && (stick.Meant != default || Time.Seconds - stick.SteppedAt < justNow);
        var (found, least, reachesOne, hasToRun) = ((CharacterState?)null, float.MaxValue, false, false);
        foreach (var unit in scene.agents)
        {
            if (!BattleUtil.IsTargeted(hero, unit, hero.TargetRange))
                continue;
            var there = BattleUtil.Flat(unit.Object.Position - hero.Object.Position);
            var far = there.Length();
            var left = far - GameLibrary.GetExtendDis(unit) - hero.AttackRange;
            reachesOne |= left < 0;
            if (Vector3.Dot(there, way) <= aim * far || left >= Steps || BattleUtil.IsOffTheRoad(hero, unit))
                continue;
            var costs = AsideOf(hero, unit) - (unit == hero.attackTarget ? stays : 0);
            if (costs < least)
                (found, least, hasToRun) = (unit, costs, left >= 0);
        }

        return hasToRun && reachesOne && !isSteered ? null : found;
    }

    /// <summary>Where the player steers their hero, or where that one looks.</summary>
    private static Vector3 WayOf(CharacterState hero) => EasyTouchMove.instance.Alive()?.Meant is { } way && way != default ? way : StoryRules.IsStory ? BattleUtil.Flat(hero.Object.Forward) : default;

    /// <summary>How far somebody stands from before the hero: what lies aside counts as further away.</summary>
    private static float AsideOf(CharacterState hero, Vector3 place)
    {
        const float aside = 4;
        var there = BattleUtil.Flat(place - hero.Object.Position);
        return there.Length() is > 0 and var far ? far + aside * (1 - Vector3.Dot(there, WayOf(hero)) / far) : 0;
    }

    private static float AsideOf(CharacterState hero, CharacterState unit)
    {
        const float openAhead = 2.5f;
        return AsideOf(hero, unit.Object.Position) - GameLibrary.GetExtendDis(unit) - (IsReachedOpen(unit) ? openAhead : 0);
    }

    /// <summary>Whom a skill that the player hasn't aimed is for, of all whom it reaches from here: whom they are to strike or who lies open, whom they have touched, the guest, whom they fight, and then the nearest.
    /// Who is in the picture goes before who isn't.</summary>
    /// <param name="further">Who stands so much further away counts, too.</param>
    internal static CharacterState? BestFor(CharacterState hero, SkillNode skill, float further = 0)
    {
        const float unseen = 1000, step = 100;
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return null;
        var reach = MathF.Max(skill.dist, skill.rangenValue?.outerRadius ?? 0) + further;
        if (ShinesFor(hero, skill) is { } open)
            return BattleUtil.ReachPos(hero, open, Sure * reach + GameLibrary.GetExtendDis(open)) ? open : null;
        var (best, least) = ((CharacterState?)null, float.MaxValue);
        foreach (var unit in scene.agents)
        {
            if (!BattleUtil.IsTargeted(hero, unit, reach + GameLibrary.GetExtendDis(unit)) || !GameLibrary.CheckHitCondition(skill, hero, unit) || BattleUtil.IsOffTheRoad(hero, unit))
                continue;
            var isGuest = unit.state == Modestatus.Boss && (!SceneBaseManager.GuestIsAtTrick || SceneBaseManager.GuestTakesBlows);
            var far = BattleUtil.V3ToV2Dis(unit.Object.Position, hero.Object.Position)
                + step * (scene.Beckons == unit.Object || unit.IsOpen ? 0 : unit == instance.Alive()?.lockedTarget ? 1 : isGuest ? 2 : unit == hero.attackTarget ? 3 : 4)
                + (Camera.Main == null || BattleUtil.IsInView(unit.Object.Position) ? 0 : unseen);
            if (far < least)
                (best, least) = (unit, far);
        }

        // In a game of his own that skills are for nobody can harm the guest, and yet it is him whom they mean, whichever way they run.
        return best.Alive() ?? (hero == Steered && skill.site > 0 && IsForFoes(skill) && SceneBaseManager.GuestTakesSkills ? GameLibrary.bossBlood.Alive()?.Boss.Alive() : null);
    }

    /// <summary>A skill of the player's that is meant for somebody goes off, and nobody whom it could reach is left.</summary>
    internal static bool MeetsNobody(CharacterState hero, SkillNode skill)
    {
        const float step = 0.5f;
        return IsTold && IsOnlyForFoes(skill) && Taught != skill.site && !SceneBaseManager.GuestTakesSkills && BestFor(hero, skill, skill.rangenValue.innerRadius + step) == null;
    }

    /// <summary>It has gone off, whoever was there, and none of them was met: all have stepped aside, or it fell short. What carries its caster off has done so, and what comes in parts still goes on.</summary>
    internal static bool HasMetNobody(CharacterState hero, SkillNode skill, float since) => IsTold && IsOnlyForFoes(skill) && !skill.IsWayOut && GameLibrary.GetMultiSegmentSkillId(hero, skill.site, SecondPart) == 0
        && !SceneBaseManager.GuestTakesSkills && !hero.HasMetSince(skill.site, since);

    private const int SecondPart = 2;

    /// <summary>It neither carries its caster anywhere nor does them good.</summary>
    public static bool IsOnlyForFoes(SkillNode skill) => IsForFoes(skill) && IsAtFoes(skill);

    /// <summary>Foes have to be near for it, whatever else it does for its caster.</summary>
    private static bool IsAtFoes(SkillNode skill) => skill.influence_type is { } kinds && Array.Exists(kinds, static kind => kind is 3 or 4) && skill.dist != 0 && !DoesGood(skill);

    /// <summary>It carries its caster off, protects or heals them, if only by what they wear: nobody runs anywhere for that.</summary>
    private static bool DoesGood(SkillNode skill) => skill.IsTransfer() || skill.IsProtect() || skill.IsRestore() || SceneBaseManager.instance.Alive()?.Shelters(skill) == true;

    /// <summary>
    /// The guest is at his own trick, in the midst of the picture, and nobody can harm him: for who looks he still stands there. So blows are for him if nobody else is near, and ring on him, and skills
    /// wait for the moment in which he can be struck.
    /// </summary>
    private static CharacterState? GuestInHisTrick(CharacterState hero, float reach) =>
        StoryRules.IsStory && hero == Steered && SceneBaseManager.GuestIsAtTrick && !SceneBaseManager.GuestLetsGuess
        && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } guest && (guest.Invincible || guest.Invisible) && guest.IsStanding() && !SceneBaseManager.IsCarried(guest.Object) && guest.GetComponent<ModelRenderer>() is { IsActiveAndEnabled: true }
        && BattleUtil.ReachPos(hero, guest, reach + PlayerMotion.Girth(guest)) && (Camera.Main == null || BattleUtil.IsInView(guest.Object.Position)) ? guest : null;

    /// <summary>Whom a blow with nobody else in reach is for, whether it rings or is the answer to his game: the hero turns to him.</summary>
    internal static CharacterState? RingsOn(CharacterState hero) => GuestInHisTrick(hero, hero.AttackRange + 1);

    /// <summary>Towards whom they turn for it: him, too, wherever he is at his trick, since there is nobody else.</summary>
    internal static CharacterState? TurnsTo(CharacterState hero) => GuestInHisTrick(hero, CommandSight);

    /// <summary>Nobody is left to strike, and one still sees somebody run home: the player's blows go after them, in vain, and not at whoever fell before.</summary>
    internal static CharacterState? WhoLeaves(CharacterState hero) => hero != Steered || hero.attackTarget.IsStanding() ? null
        : World.FindComponents<GoesHome>().Where(static one => one.Enabled).Select(static one => one.GetComponent<CharacterState>()).OfType<CharacterState>()
            .Where(static one => !one.isDie).MinBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position));

    /// <summary>To whom a friend comes whom they call: whoever steers needn't have struck anybody yet.</summary>
    internal static CharacterState? CalledFor(CharacterState caller) => caller.attackTarget.IsStanding() ? caller.attackTarget
        : caller == Steered ? GetOrCreate().FoeOf(caller) ?? GuestInHisTrick(caller, CommandSight) : null;

    /// <summary>It leaps or flies to somebody, and nobody is there. All other skills go off wherever one is, and one sees what comes of them.</summary>
    internal static bool HasNobodyToReach(SkillNode skill) => skill.target == TargetState.Need && Steered is { } hero && Taught != skill.site
        && (IsTold ? BestFor(hero, skill, Steps) == null : !hero.attackTarget.IsStanding() && GetOrCreate().MeantBy(hero) == null) && ThingFor(hero, skill) == null && GuestFor(hero) == null;

    /// <summary>Nobody can harm the guest in his own game, and yet he stands there: a skill that needs somebody is for him.</summary>
    private static CharacterState? GuestFor(CharacterState hero) => SceneBaseManager.GuestTakesSkills ? GameLibrary.bossBlood.Alive()?.Boss.Alive() : GuestInHisTrick(hero, CommandSight);

    /// <summary>Somebody is there whom it would meet, and who can be struck.</summary>
    internal static bool HasItsUse(SkillNode skill) => Steered is not { } hero || !IsOnlyForFoes(skill) || IsAtAThing(hero, skill) || BestFor(hero, skill, CommandSight) is { IsOnGuard: false };

    /// <summary>Only for them: what also does something for the caster is never in vain.</summary>
    private static bool IsForFoes(SkillNode skill) => skill.influence_type is { } kinds && Array.Exists(kinds, static kind => kind is 3 or 4) && !Array.Exists(kinds, static kind => kind < 3);

    /// <summary>What the player is to do there is about something that is nobody. A skill does to it what a blow does: nothing to a mere place.</summary>
    internal static bool IsAtAThing(CharacterState hero, SkillNode skill)
    {
        const float arm = 2;
        return (skill.site > 0 ? SceneBaseManager.GuestTakesSkills : SceneBaseManager.GuestTakesBlows)
            || (skill.site > 0 && StoryRules.IsStory ? ThingFor(hero, skill) != null : SceneBaseManager.instance.Alive()?.Beckons.Alive() is { } thing && BattleUtil.ReachPos(thing.Position, hero.Object.Position, skill.dist + arm));
    }

    /// <summary>The steered hero walks straight into whom they would strike.</summary>
    internal bool WalksIntoFoe(SkillNode blow) => playerCS.Alive() is { } hero && FoeAhead(hero) is { } foe && foe == hero.attackTarget && !HasToCome(blow) && !SceneBaseManager.GuestWantsSteps(hero);

    /// <summary>The player has pushed the stick since they wanted this blow: that is a step, wherever it leads, unless they stand before that very foe. On marked ground any step is.</summary>
    internal bool WantsAway(SkillNode blow, float since) => Steered is { } hero && EasyTouchMove.instance.Alive() is { isPress: true } stick
        && (EffectBossWarn.IsMarkedFor(hero, hero.Object.Position) || stick.PushedAt >= since && !(WalksIntoFoe(blow) && IsAgainst(hero, hero.attackTarget!, stick.Meant)));

    /// <summary>No step leads there: this foe stands in its way.</summary>
    private static bool IsAgainst(CharacterState hero, CharacterState foe, Vector3 way)
    {
        const float arm = 0.4f, straight = 0.85f;
        var there = BattleUtil.Flat(foe.Object.Position - hero.Object.Position);
        return there.Length() is var far && far < Bodies.RoomBetween(foe, hero) + arm && Vector3.Dot(there, way) >= straight * far;
    }

    /// <summary>The player steers away from whom they fight, or has steered elsewhere since they pressed a skill: nobody runs up to anybody for it. It goes off where they are.</summary>
    private bool CastsInStride(CharacterState hero) => IsTold && EasyTouchMove.instance.Alive() is { isPress: true, Meant: var way } stick && (stick.PushedAt > FightTouch._instance.Alive()?.OrderedAt
        || FoeOf(hero) is { } foe && Vector3.Dot(way, BattleUtil.Flat(foe.Object.Position - hero.Object.Position)) < 0);

    /// <summary>The ground under them is red, and the player has pushed the stick since then: that goes before any skill.</summary>
    internal static bool StepsOffMarks(CharacterState hero, float since) => Steered == hero && EasyTouchMove.instance.Alive() is { isPress: true } stick
        && stick.PushedAt >= since && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position);

    private CharacterState? FoeOf(CharacterState hero) =>
        hero.attackTarget.Alive() is { isDie: false } target ? target : GetAttackTarget(MathF.Max(CommandSight, hero.TargetRange), hero);

    /// <summary>For whom the player's skill is.</summary>
    private CharacterState? MeantBy(CharacterState hero) => Named(hero, CommandSight) ?? GetAttackTarget(MathF.Max(CommandSight, hero.TargetRange), hero);

    private static bool IsInReach(CharacterState hero, SkillNode skill) =>
        Vector3.Distance(hero.attackTarget!.Object.Position, hero.Object.Position) < GameLibrary.GetSkillDistBySkillAndTarget(hero, skill) - (1 - (skill.site > 0 && IsTold && hero == Steered ? Sure : 1)) * skill.dist;

    /// <summary>Who has fallen or left the picture isn't locked any more.</summary>
    private void DropLostLock()
    {
        if (lockedTarget != null && (lockedTarget.isDie || Camera.Main != null && !BattleUtil.IsInView(lockedTarget.Object.Position)))
            lockedTarget = null;
    }

    /// <summary>The player touched a unit: an enemy stays the target until it falls or leaves the picture.</summary>
    internal void Lock(CharacterState touched)
    {
        if (touched.groupIndex != playerGroupIndex && SceneBaseManager.instance != null && !TouchManager.InFightTouch)
            lockedTarget = touched;
    }

    /// <summary>The ring under whom the hero fights; in the story only a guest's, since all others have a line around them. Around a large foe it stays close, or it would look like a warning.</summary>
    private void ShowRing(CharacterState? target)
    {
        const float growth = 0.4f;
        if (target == null || StoryRules.IsStory && target.state == Modestatus.Monster)
        {
            if (redCircle != null)
                redCircle.Active = false;
            return;
        }

        if (redCircle == null)
            redCircle = Resource.CreatPrefabs("Effect_targetselected01", Object, Vector3.Zero, "Effect/Prefabs/Targetselected/");
        if (redCircle == null)
            return;
        redCircle.Active = true;
        var size = target.Object.LocalScale * (4 * (BattleUtil.GetModelNode(target.CharData)?.showSize ?? 0.25f));
        redCircle.LocalScale = size * (size.X > 1 ? (1 + (size.X - 1) * growth) / size.X : 1);
        redCircle.Position = target.GetComponent<ModelRenderer>() is { } body ? body.Foot + BattleUtil.Flat(body.Thrown) : target.Object.Position;
    }
}
