using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Client;

/// <summary>
/// A player who steers a fight with the keys alone, neither well nor badly: walks where the arrow or the nearest foe in the picture is, strikes
/// what is near, presses one skill after another, leaves marked ground a moment after it was marked, fetches what is lost, and heals between two fights when badly hurt. A good one
/// sees marks sooner and waits beside them, goes past others to who drums or heals, presses what is ready, keeps the greatest skill for a boss's tender spot, heals earlier, and calls
/// who can be called against somebody large. Whoever reads needs a moment for all that a guest's trick asks for. A careless one plays as the middling one does, but never leaves marked ground, and goes nowhere to help. An idle one holds
/// the attack key, and touches no other. One who mashes runs to whoever is nearest, and presses it again and again, whatever there is to do.
/// One who stands still only walks up to whoever is next, and touches nothing. One who passes plays as the middling one does, but runs past guests and dodges up the picture;
/// one who is rooted stands still on red ground until it has come down, and one who is late leaves it at the last moment.
/// </summary>
public sealed partial class Steering(Driver driver, InputDevice hands, PlayStyle style = PlayStyle.Middling, bool isReading = false)
{
    private const float LookPeriod = 0.1f, SkillPeriod = 1.2f, Pace = 0.5f, Arm = 0.15f, AtPost = 1, AtCall = 0.4f, Aside = 1.5f, Relief = 8, Weary = 0.3f, Court = 2, LooksOn = 3;

    /// <summary>A good player goes for the third star, a middling one if it is this near.</summary>
    private const float Tempted = 1.8f;
    private const int Pictures = 3, Ways = 8, Paces = 8, EnoughForAll = 3, Small = 2;

    /// <summary>Patches the others up: good players calm it first, as they do drummers.</summary>
    private const string Healer = "gw_047";

    /// <summary>What a camp's choice begins with: the fight waits for it.</summary>
    internal const string CampHelp = "TowerDefencePanel/Widget2/TowerImmunity";

    private static readonly Key[] Skills = [Key.D1, Key.D2, Key.D3, Key.D4], Calls = [Key.Q, Key.E, Key.R];

    /// <summary>The keys of each way, from ahead on to the right.</summary>
    private static readonly Key[][] WayKeys = [[Key.W], [Key.W, Key.D], [Key.D], [Key.D, Key.S], [Key.S], [Key.S, Key.A], [Key.A], [Key.A, Key.W]];

    private readonly bool isGood = style == PlayStyle.Good, isIdle = style == PlayStyle.Idle, isMashing = style == PlayStyle.Mashing, isStill = style == PlayStyle.Still, isPassing = style == PlayStyle.Passing;
    private readonly float seen = style == PlayStyle.Good ? 0.25f : 0.4f, hurt = style == PlayStyle.Good ? 0.7f : 0.5f;
    private readonly NavigationPath path = new();
    private Key[] held = [];
    private Vector3? refuge, asked;
    private float readsUntil, watchedSince, drawnSince, markedSince = float.MaxValue, nextSkill, nextRelief = Relief;
    private Vector3 stoodAt;
    private float stoodSince, walkedAt, asideUntil;
    private CharacterState? awaited;
    private float awaitedSince;
    private int side = 1;
    private int skill;
    private float nextCall = float.MaxValue;
    private bool hasSeenWindUp;

    /// <summary>Leaves marked ground, and goes where something is asked for.</summary>
    private bool PaysAttention => style is PlayStyle.Middling or PlayStyle.Good or PlayStyle.Passing or PlayStyle.Rooted or PlayStyle.Late or PlayStyle.Plain;

    /// <summary>For who builds a guest's fight: each of the others is calm at the first blow.</summary>
    internal static bool HasOnlyGuests { get; set; }

    /// <summary>For who builds his end: he is outwitted and falls as soon as he has come.</summary>
    internal static bool HasOnlyFalls { get; set; }

    private const float OneFall = 5;

    /// <summary>From then on the fight is left to others.</summary>
    public Func<bool> LetsGo { get; init; } = static () => false;

    /// <summary>How crowded the picture was.</summary>
    internal CrowdCount Crowd { get; } = new();

    /// <summary>Whether red ground kept its word.</summary>
    public RedCount Red { get; } = new();

    /// <summary>Until the fight is over, or so long.</summary>
    /// <param name="isTold">How it went, wave by wave.</param>
    public void Fight(float seconds, bool isTold = true)
    {
        var (waves, sight, knots, bodies, leaps, swift, plates, open, breaths, start) = (new WaveCount(), new SightCount(), new KnotCount(), new BodyCount(), new LeapCount(), new SwiftCount(), new PlateCount(), new OpenCount(), new BreathCount(), Time.Seconds);
        for (var end = Time.RealSeconds + seconds; Time.RealSeconds < end && !LetsGo() && SceneBaseManager.instance.Alive() is { isDungeonsEnd: false } and not SceneMobaBase { IsOver: true } and var scene;)
        {
            if (CharacterManager.playerCS.Alive() is { isDie: false } hero)
            {
                if (isTold && !scene.isFinish)
                    waves.Look(scene, hero);
                if (HasOnlyGuests && GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false })
                    scene.enemy.FindAll(static unit => unit is { isDie: false, currentHp: > 1 }).ForEach(static unit => unit.SetCurrentHp(1));
                if (HasOnlyFalls && !GameLibrary.isBossChuChang && CharacterManager.IsSteered && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } guest && guest.GetComponent<Boss_AI>() is { } mind)
                {
                    if (!guest.IsOpen)
                        mind.Outwit(null, OneFall);
                    else if (Time.Factor == 1)
                        guest.HandleDieLogic(hero, false);
                }

                Crowd.Look(scene, hero);
                if (isTold)
                {
                    sight.Look(scene, hero);
                    knots.Look(scene, hero);
                    open.Look(scene, hero);
                    bodies.Look(scene, hero);
                }

                if (!isIdle && !isStill && hero.hpPercent < hurt && hero.CanAIRestore() && FightTouch._instance.Alive()?.skillRestore.Alive() is { isCD: false, IsActiveAndEnabled: true })
                    Heal();
                Press(PaysAttention && HomeBell.Current is { IsNeeded: true } ? [Key.B] : Decide(scene, hero));
            }
            else
            {
                Press([]);
            }

            for (var picture = 0; picture < Pictures; picture++)
            {
                driver.Pass(LookPeriod / Pictures);
                if (SceneBaseManager.instance.Alive() is { } seen && CharacterManager.playerCS.Alive() is { } own)
                {
                    Red.Look();
                    if (isTold)
                    {
                        breaths.Look(own);
                        leaps.Look(seen, own);
                        swift.Look();
                        plates.Look(own);
                    }

                    if (style == PlayStyle.Rooted && own.hpPercent < 1)
                        own.SetCurrentHp(own.maxHp); // who stands on all that is red would see little of the fight
                }
            }
        }

        Press([]);
        if (!isTold || Time.Seconds <= start)
            return;
        waves.End();
        waves.Lines.ForEach(Console.WriteLine);
        Console.WriteLine(Red);
        Console.WriteLine(breaths);
        if (SceneBaseManager.instance.Alive() is { } over)
            Console.WriteLine($"{(over.isDungeonsEnd ? over.isWin ? "Won" : "Lost" : over.isFinish ? "Won" : "Not over")} after {over.battleTime} s; health left: {string.Join(", ", over.players.Select(static hero => hero == null || hero.isDie ? "none" : $"{hero.hpPercent:P0}"))}{Defended(over)}; {waves.Guest}; {waves.Hurt}; {waves.Dull(start)}; {waves.Road(start)}; {waves.Vain(start)}; {sight}; {knots}; {open}; {bodies}; {leaps}; {swift}; {plates}; {Crowd}; power wanted: {PowerWanted():0.00} of the team's");
    }

    private static string Defended(SceneBaseManager scene) => scene is not SceneTowerDefence camp ? ""
        : "; camp and towers: " + string.Join(", ", new[] { camp.Camp, camp.Tower1, camp.Tower2 }.Select(static unit => unit == null || unit.isDie ? "none" : $"{unit.hpPercent:P0}"));

    /// <summary>What the level's page goes by when it tells the chances.</summary>
    private static float PowerWanted() => QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId) is { } level
        ? level.fighting_capacity / Math.Max(1f, Global.fightHero.Sum(static id => playerData.GetInstance().GetHeroDataByID(id)?.fc ?? 0)) : 0;

    private void Heal()
    {
        try
        {
            driver.Tap("FightTouch/Restore");
        }
        catch (DriveException) when (SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } || !CharacterManager.PlayerAlive || Driver.FreePoint("FightTouch/Restore") is null)
        {
            // The fight was over, the hero down, or somebody spoke, before the finger came down.
        }
    }

    /// <summary>The key, unless a guest's trick says that this is no moment for it.</summary>
    private static Key[] Blow => GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>() is { WantsBlow: false } ? [] : [Key.Space];

    private Key[] Decide(SceneBaseManager scene, CharacterState hero)
    {
        var here = hero.Object.Position;
        if (!PaysAttention || !IsMarked(hero, here))
            (markedSince, refuge) = (Time.Seconds, null);
        else if (style == PlayStyle.Rooted || style == PlayStyle.Late && IsEarly(hero, here))
            return [];
        else if (Time.Seconds - markedSince > seen && (FindRefuge(hero, here) ?? FindShelter(scene, hero)) is { } place)
            return Dodge(hero, Towards(here, place));
        if (PaysAttention && IsSheltered(hero, here))
            return [];
        if (scene is SceneTowerDefence { newSkillNode: null } && Driver.FreePoint(CampHelp) is not null)
        {
            driver.Tap(CampHelp);
            return [];
        }

        if (scene is SceneMobaBase match)
            return DecideOnCourt(match, hero, here);
        if (isIdle && (!StoryRules.IsEarlyOrdinary || EffectBossWarn.Shown.Any()))
            return [Key.Space]; // nor do they walk off red ground
        if (isIdle || isStill)
            return scene.enemy.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(foe.Object.Position, here, LooksOn)) || NextFoe(scene, here) is not { } next ? isIdle ? [Key.Space] : [] : Towards(here, next);
        if (isMashing && scene.enemy.Where(static foe => foe.IsStanding() && BattleUtil.IsInView(foe.Object.Position)).MinBy(foe => Vector3.Distance(foe.Object.Position, here)) is { } nearest)
            return Vector3.Distance(nearest.Object.Position, here) > hero.AttackRange + GameLibrary.GetExtendDis(nearest) ? Towards(here, nearest.Object.Position) : held is [Key.Space] ? [] : [Key.Space];
        if (scene is SceneTotalPoints { HomeBlue: { } home } && (hero.hpPercent < Weary || isGoingHome && hero.hpPercent < Rested))
        {
            isGoingHome = true;
            return Vector3.Distance(home.Position, here) > AtHome ? Towards(here, home.Position) : [];
        }

        isGoingHome = false;
        if (scene is SceneTotalPoints { Tower: { } post })
            return HoldPost(scene, hero, here, post.Position);
        if (scene is SceneTeamBoss { IsReliefDue: true } visit && Time.Seconds > nextRelief)
        {
            if (ChangeHero(visit))
                nextRelief = Time.Seconds + (isGood ? Relief : 2 * Relief);
            else
                return []; // a hero first ends their blow
        }

        if (PaysAttention && scene is SceneToEscape && Wanted(scene, here) is { } find && IsOnTheWay(scene, here, find))
            return Towards(here, find);
        if (PaysAttention && IsTimeToCall() && CallFriend())
            return [];
        if (PaysAttention && IsToStand())
            return [];
        if (isGood && AnswerSwing(here) is { } answer)
            return answer;

        if (isReading && IsStillReading(scene))
            return [];
        if (PaysAttention && !SceneBaseManager.GuestIsAtTrick && scene.ToStrike.Alive() is { } lever)
            return Vector3.Distance(lever.Position, here) < CharacterManager.Steps ? [Key.Space] : Towards(here, lever.Position);
        if (StepBeyond(hero, here) is { } step)
            return Towards(here, step);
        if (PaysAttention && scene.Beckons.Alive() is { } call && Vector3.Distance(call.Position with { Y = 0 }, here with { Y = 0 }) > AtCall)
            return Towards(here, call.Position);
        if (SceneBaseManager.GuestTakesBlows)
            return Blow;
        if (PaysAttention && scene.Dare.Alive() is { } dare && (isGood || Vector3.Distance(dare.Position, here) < Tempted))
            return Towards(here, dare.Position);
        if (PaysAttention && scene.LostNearby(here) is { } lost)
            return Towards(here, lost.Position);
        var foes = scene.agents.Where(unit => BattleUtil.IsTargeted(hero, unit, float.MaxValue) && BattleUtil.IsInView(unit.Object.Position)).ToList();
        if (isGood && scene is SceneDungeons && foes.Find(static unit => unit.GetComponent<Drum>() != null || unit.GetMobaName() == Healer) is { } helper)
        {
            CharacterManager.GetOrCreate().lockedTarget = helper; // a touch
            return StrikeOrFollow(hero, here, helper, isWorthAll: foes.Count >= EnoughForAll);
        }

        if (foes.MinBy(unit => Vector3.Distance(unit.Object.Position, here)) is { } foe)
            return StrikeOrFollow(hero, here, foe, BattleUtil.IsBoss(foe.CharData) ? !isGood || IsChance(foe) : foes.Count >= EnoughForAll);
        if (Wanted(scene, here) is { } thing)
            return Towards(here, thing);
        return NextFoe(scene, here) is not { } ahead ? [] : PaysAttention && IsMarked(hero, Maths.MoveTowards(here, ahead, Pace)) ? [] : Towards(here, ahead); // whoever is in the air comes down there
    }

    /// <summary>Where the nearest foe stands, or will come from.</summary>
    private static Vector3? NextFoe(SceneBaseManager scene, Vector3 here) => scene.spwanList.Where(static place => place != null && !place.spawnOver).Select(static place => place.Object.Position)
        .Concat(scene.enemy.Where(static foe => foe.IsStanding()).Select(static foe => foe.Object.Position)).OrderBy(place => Vector3.Distance(place, here)).Select(static place => (Vector3?)place).FirstOrDefault();

    /// <summary>A guest draws back: a skill breaks that off, or one steps away.</summary>
    private Key[]? AnswerSwing(Vector3 here)
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { } guest || guest.GetComponent<Boss_AI>() is not { IsThreatening: true } mind)
        {
            drawnSince = Time.Seconds;
            return null;
        }

        if (Time.Seconds - drawnSince < seen)
            return null;
        if (mind.IsDrawingBack && FindReady(guest, isWorthAll: false) is { } key)
            driver.Hold(key, LookPeriod);
        return Towards(here, here + Vector3.Normalize((here - guest.Object.Position) with { Y = 0 }) * Aside);
    }

    /// <summary>Somebody looks whether anybody moves; one needs a moment to see it.</summary>
    private bool IsToStand()
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>() is not { IsWatching: true })
            watchedSince = Time.Seconds;
        return Time.Seconds - watchedSince > seen;
    }

    /// <summary>A guest's trick has just begun, or asks to go somewhere else.</summary>
    private bool IsStillReading(SceneBaseManager scene)
    {
        const float reads = 3, looks = 0.7f, elsewhere = 1.5f;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>() is not { IsAway: true })
        {
            asked = null;
            return false;
        }

        var place = scene.Beckons.Alive()?.Position ?? asked ?? default;
        if (asked is not { } before)
            readsUntil = Time.Seconds + reads;
        else if (Vector3.Distance(before, place) > elsewhere)
            readsUntil = MathF.Max(readsUntil, Time.Seconds + looks);
        asked = place;
        return Time.Seconds < readsUntil;
    }

    /// <summary>A boss gathers strength: sooner or later one sees what is asked for.</summary>
    private bool IsTimeToCall()
    {
        const float reads = 3, knows = 1.5f, between = 1.5f;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { IsWindingUp: true })
        {
            hasSeenWindUp |= nextCall < float.MaxValue;
            nextCall = float.MaxValue;
            return false;
        }

        if (nextCall == float.MaxValue)
            nextCall = Time.Seconds + (isGood || hasSeenWindUp ? knows : reads);
        if (Time.Seconds < nextCall)
            return false;
        nextCall = Time.Seconds + between;
        return true;
    }

    private bool CallFriend()
    {
        if (FightTouch._instance.Alive() is not { } controls || ReadyCall(controls) is not { } key)
            return false;
        driver.Hold(key, LookPeriod);
        return true;
    }

    private static Key? ReadyCall(FightTouch controls)
    {
        SkillBtnCD?[] calls = [controls.summon1, controls.summon2, controls.summon3];
        var ready = Array.FindIndex(calls, static button => button.Alive() is { isCD: false, IsActiveAndEnabled: true });
        return ready < 0 ? null : Calls[ready];
    }

    /// <summary>A tender spot shows; who has seen none for a while waits no longer.</summary>
    private bool IsChance(CharacterState foe)
    {
        const float patience = 20;
        if (foe != awaited || foe.DamagePercent > 1)
            (awaited, awaitedSince) = (foe, Time.Seconds);
        return foe.DamagePercent > 1 || Time.Seconds > awaitedSince + patience;
    }

    /// <summary>Strikes without leaving the post; a good one fights whoever comes to it, and is back as soon as it can.</summary>
    private Key[] HoldPost(SceneBaseManager scene, CharacterState hero, Vector3 here, Vector3 post)
    {
        if (isGood && Vector3.Distance(post, here) is > AtPost and var away && IsMarked(hero, here + (post - here) / away * Pace))
            return [];
        var foe = scene.agents.Where(unit => BattleUtil.IsTargeted(hero, unit, Sight) && Vector3.Distance(unit.Object.Position, post) < Court)
            .OrderByDescending(static unit => unit.DamagePercent > 1).ThenBy(static unit => unit.currentHp).FirstOrDefault();
        if (isGood && foe != null && Vector3.Distance(post, here) < AtPost && Vector3.Distance(foe.Object.Position, here) < hero.AttackRange + GameLibrary.GetExtendDis(foe) + Arm)
        {
            CharacterManager.GetOrCreate().lockedTarget = foe; // a touch
            return StrikeOrFollow(hero, here, foe, isWorthAll: foe.DamagePercent > 1);
        }

        return Vector3.Distance(post, here) > AtPost ? Towards(here, post) : [Key.Space, Skills[skill++ / Paces % Skills.Length]];
    }

    /// <param name="isWorthAll">The greatest skill, too.</param>
    private Key[] StrikeOrFollow(CharacterState hero, Vector3 here, CharacterState foe, bool isWorthAll)
    {
        if (isGood && IsNearMark(hero, here, foe))
            return [];
        if (Vector3.Distance(foe.Object.Position, here) > hero.AttackRange + GameLibrary.GetExtendDis(foe) + Arm)
            return Towards(here, foe.Object.Position);
        if (style != PlayStyle.Plain && Time.Seconds >= nextSkill && (isGood ? FindReady(foe, isWorthAll) : Skills[skill++ % (isWorthAll ? Skills.Length : Skills.Length - 1)]) is { } key)
        {
            nextSkill = Time.Seconds + (isGood ? LookPeriod : SkillPeriod);
            driver.Hold(key, LookPeriod);
        }

        return Blow;
    }

    /// <summary>The next who stands takes over; false when that has to wait.</summary>
    private static bool ChangeHero(HeroTeamScene scene)
    {
        var next = Enumerable.Range(1, scene.mCurHero.Count).Select(step => (scene.mControPlayert + step) % scene.mCurHero.Count)
            .FirstOrDefault(at => !scene.mCurHero[at].isDie, scene.mControPlayert);
        if (next == scene.mControPlayert)
            return true;
        if (!scene.CanChangeControllerPlayer(next))
            return false;
        if (UIManyPeople.instance.Alive() is { } strip)
            strip.SetMainPlayer(next, true);
        else
            scene.ChangeControllerPlayer(next, true);
        return true;
    }

    /// <summary>The button that shines, the greatest first; calls are for somebody large.</summary>
    private static Key? FindReady(CharacterState foe, bool isWorthAll)
    {
        if (FightTouch._instance.Alive() is not { } controls)
            return null;
        for (var site = isWorthAll ? Skills.Length : BattleUtil.IsBoss(foe.CharData) ? Small : Skills.Length - 1; site > 0; site--)
        {
            if (controls.GetSkillBtn(site).Alive() is { isCD: false, IsEnabled: true, IsActiveAndEnabled: true })
                return Skills[site - 1];
        }

        return BattleUtil.IsBoss(foe.CharData) ? ReadyCall(controls) : null;
    }

    /// <summary>What lies ahead to be run over, the nearest first.</summary>
    private static Vector3? Wanted(SceneBaseManager scene, Vector3 here)
    {
        const float far = 4;
        if (Onwards(scene) is not { } ahead)
            return null;
        return scene.Object.GetComponentsBelow<BuffPoint>().Where(static thing => thing.Object.ActiveInTree && thing.IsWelcome).Select(static thing => thing.Object.Position)
            .Where(place => Vector3.Dot(place - here, ahead) > 0 && Vector3.Distance(place, here) < far).OrderBy(place => Vector3.Distance(place, here))
            .Select(static place => (Vector3?)place).FirstOrDefault();
    }

    /// <summary>Where the way leads, and else into the picture.</summary>
    private static Vector3? Onwards(SceneBaseManager scene) =>
        scene.RunsTo ?? (Camera.Main is { } camera ? Vector3.Normalize(Vector3.Transform(Vector3.UnitZ, camera.Object.Rotation) with { Y = 0 }) : null);

    /// <summary>Who is chased only turns aside for what lies before the next stack.</summary>
    private static bool IsOnTheWay(SceneBaseManager scene, Vector3 here, Vector3 find) => Onwards(scene) is { } ahead
        && Vector3.Dot(Vector3.Normalize(find - here), ahead) > 0.6f
        && (scene.Beckons.Alive() is not { } stack || Vector3.Distance(find, here) < Vector3.Distance(stack.Position, here));

    /// <summary>The keys that lead along the ground to a place, as the camera sees it.</summary>
    private Key[] Towards(Vector3 here, Vector3 place)
    {
        Navigation.FindPath(here, place, Navigation.WalkMask, path);
        var way = path.Corners.FirstOrDefault(corner => Vector3.Distance(corner with { Y = 0 }, here with { Y = 0 }) > Arm, place) - here;
        var turn = MathF.Atan2(way.X, way.Z) - EasyTouchMove.Up * MathF.PI / 180;
        var ahead = (int)MathF.Round(turn / MathF.Tau * Ways);
        return WayKeys[(ahead + (IsStuck(here) ? Ways / 4 * side : PastMarks(here, way)) + 2 * Ways) % Ways];
    }

    /// <summary>Who is chased sees what comes down ahead, and runs past it.</summary>
    private int PastMarks(Vector3 here, Vector3 way)
    {
        const float far = 1.6f;
        if (!PaysAttention || SceneBaseManager.instance.Alive() is not SceneToEscape || CharacterManager.playerCS.Alive() is not { } hero)
            return 0;
        way = Vector3.Normalize(way with { Y = 0 });
        return Array.Find([0, 1, -1, 2, -2], turn =>
        {
            var aside = Vector3.Transform(way, Maths.Turn(turn * 360f / Ways, Vector3.UnitY));
            return !IsMarked(hero, here + aside * (far / 2)) && !IsMarked(hero, here + aside * far) && !Navigation.Ray(here, here + aside * far, out _, Navigation.WalkMask);
        });
    }

    /// <summary>Who walks and doesn't get on goes around whatever it is, the other way if that doesn't help.</summary>
    private bool IsStuck(Vector3 here)
    {
        const float still = 0.3f, patience = 0.5f, aside = 0.7f, again = 2;
        if (Time.Seconds > walkedAt + patience)
            (stoodAt, stoodSince) = (here, Time.Seconds);
        walkedAt = Time.Seconds;
        if (Time.Seconds > stoodSince + patience)
        {
            if (Vector3.Distance(here, stoodAt) < still)
                (asideUntil, side) = (Time.Seconds + aside, Time.Seconds < asideUntil + again ? -side : side);
            (stoodAt, stoodSince) = (here, Time.Seconds);
        }

        return Time.Seconds < asideUntil;
    }

    /// <summary>There is still time to leave all that is red here.</summary>
    private static bool IsEarly(CharacterState hero, Vector3 here)
    {
        const float spare = 0.25f;
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.IsSeen && mark.Threatens(hero) && mark.Covers(here) && mark.SetsOff < Time.Seconds + spare + mark.DepthAt(here) / (hero.moveSpeed * hero.Haste))
                return false;
        }

        return true;
    }

    private static bool IsMarked(CharacterState hero, Vector3 place) => EffectBossWarn.IsMarkedFor(hero, place, isSeen: true);

    /// <summary>The way to the foe leads onto marked ground: one waits until the blow is over.</summary>
    private static bool IsNearMark(CharacterState hero, Vector3 here, CharacterState foe)
    {
        var way = foe.Object.Position - here;
        return way.Length() > hero.AttackRange + GameLibrary.GetExtendDis(foe) + Arm && IsMarked(hero, here + Vector3.Normalize(way) * Pace);
    }

    /// <summary>
    /// The nearest ground without a mark, and of equally near places the one from which one sees most: in the middle, with foes ahead. Who has set out goes on, as long as
    /// nothing is marked there: whoever looks anew at each step walks in circles.
    /// </summary>
    private Vector3? FindRefuge(CharacterState hero, Vector3 here)
    {
        if (refuge is { } chosen && !IsMarked(hero, chosen))
            return chosen;
        (walkedAt, asideUntil) = (0, 0); // who turns back isn't stuck
        refuge = null;
        for (var paces = 1; paces <= Paces && refuge is null; paces++)
        {
            var most = float.MaxValue;
            for (var way = 0; way < Ways; way++)
            {
                var (sine, cosine) = MathF.SinCos(way * MathF.Tau / Ways);
                var place = here + new Vector3(sine, 0, cosine) * (paces * Pace);
                if (FromBestView(place) is var off && off < most && !IsMarked(hero, place) && !Navigation.Ray(here, place, out _, Navigation.WalkMask))
                    (refuge, most) = (place, off);
            }
        }

        return refuge;
    }

    /// <summary>All is red but where one is wanted.</summary>
    private static Vector3? FindShelter(SceneBaseManager scene, CharacterState hero) => scene.Beckons.Alive()?.Position is { } place && !IsMarked(hero, place) ? place : null;

    /// <summary>What is red all around spares this place: one stays there.</summary>
    private static bool IsSheltered(CharacterState hero, Vector3 here)
    {
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (mark.IsSeen && mark.Threatens(hero) && mark.Lies(here) && !mark.Covers(here) && mark.Covers(mark.Middle.From))
                return true;
        }

        return false;
    }

    /// <summary>How far a place is seen from a little below the middle of the picture, in halves of its height and width.</summary>
    private float FromBestView(Vector3 place)
    {
        const float below = 0.4f;
        if (isPassing)
            return -Vector3.Dot(place, UpThePicture);
        return Camera.Main is { } camera && camera.ToViewport(place) is var at ? new Vector2(at.X * 2 - 1, at.Y * 2 - 1 + below).Length() : 0;
    }

    private void Press(Key[] keys)
    {
        foreach (var key in held.Except(keys))
            hands.Release(key);
        foreach (var key in keys.Except(held))
            hands.Press(key);
        held = keys;
    }
}
