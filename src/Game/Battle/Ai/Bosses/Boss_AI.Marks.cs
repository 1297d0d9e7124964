using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The ground that a guest marks in an act: what lies where, whom it meets, what that costs, and when he is tender.
public partial class Boss_AI
{
    /// <summary>Rows of the blows that come down on marks of these shapes.</summary>
    internal const long Circle = 306000041, Lane = 306000043;

    /// <summary>Whom a mark has struck has so long to get away, counted from when they can move: beside him all lanes lie over each other.</summary>
    private const float Mercy = 1;

    /// <summary>Marks that come down within so many seconds are one blow.</summary>
    private const float Together = 0.1f;

    /// <summary>Where acts are lessons each is met, however hard one strikes: until its marks have come down he bears blows with a thick skin, for so long at most.</summary>
    private const long ThickSkin = 306000020;
    private const float Skin = 0.15f, SkinSeconds = 8;

    /// <summary>Whoever keeps so far away there has a second mark to leave, where they have gone from the first: nobody is out of it all.</summary>
    private const float KeepsAway = 2.5f;
    private static readonly BossActNode.Mark SecondMark = new(After: 1.2f, Blow: Circle, BossActNode.Around.HeroNow, Count: 1, Far: 0, Turn: 0, Wide: 0.8f);

    /// <summary>On Anchor Isle one after the other: who strikes from afar has to keep moving.</summary>
    private static readonly BossActNode.Mark[] FarOnes = [SecondMark, SecondMark with { After = 2.3f, Wide = 1.2f }];

    /// <summary>
    /// From 1-3 to the end of the second chapter his figure is only the beginning for whoever it has hit, and for whoever it hasn't reached: he is after them. Whoever has left it finds him
    /// out of breath at once. To whoever shoots he comes himself; a long figure has nothing after it, if it isn't far away.
    /// </summary>
    private static readonly BossActNode.Mark After = SecondMark with { After = 0, Wide = 1.4f };
    private const float LongFigure = 1.5f;

    /// <summary>His leap at whoever shoots: it is large, and lies there longer.</summary>
    private static readonly BossActNode.Mark OwnLeap = After with { Blow = 306000042, Wide = 2.2f, Comes = High };

    /// <summary>
    /// Between two tricks he fights in earnest, in a round: his figure goes so much faster, then he runs through where one stands, and then he leaps. Whoever is hit by that, too, finds him
    /// on his feet, and meets his figure once more: after that he has no breath left for anybody who does more than strike. Beside a ward a mark follows instead, as ever.
    /// </summary>
    private static readonly BossActNode.Mark[] Charges =
        [new(After: 0, Blow: Lane, BossActNode.Around.GuestAhead, Count: 1, Far: 0, Turn: 0, Wide: 0.9f, Long: 6, Comes: Flat), After with { Wide = 1.8f, Comes = High }];
    private const float Faster = 0.75f;

    /// <summary>What has come down on a mark is gone before the next one needs its place.</summary>
    private const float GoneSoon = 0.7f;

    /// <summary>One can strike him all the while, but what that is worth waits for his end of breath.</summary>
    private const float InEarnest = 0.5f;

    /// <summary>
    /// From 1-5 on whoever stands still on one mark after the other pays this share of all health besides for the second, and as much more for each one after it, until a row has been left.
    /// Whoever is at least on their way out pays it much later, and never more than twice.
    /// </summary>
    private const float Stubborn = 0.06f;
    private const int Patience = 3;

    /// <summary>Where one may lose the first mark or two are a lesson: whoever stands still on the next ones, too, pays so many times as much for each.</summary>
    private const float TwiceMet = 2;

    /// <summary>Whoever has gone so far since the warning is on their way out.</summary>
    private const float OnTheWay = 0.7f;

    /// <summary>A lane shows its blow once a pace; nobody in his hall is further away than this.</summary>
    private const float BetweenBlows = 1, Hall = 15;

    /// <summary>Whoever stands at a mark's edge pays this share of what it costs, so much more for each pace further in, and no more than this in the middle of the widest.</summary>
    private const float Graze = 0.6f, Deeper = 0.7f, Middle = 1.8f;

    /// <summary>What shows where to go lies on the floor of a guest's own.</summary>
    private const float OverFloor = 0.1f;

    /// <summary>What comes down on a mark is so large, as a share of it.</summary>
    private const float Fills = 0.8f;

    /// <summary>The world doesn't hold its breath at each mark of a row.</summary>
    private const float BetweenThanks = 4, BetweenWords = 0.5f;

    private readonly List<Collider> around = [];
    private readonly List<EffectBossWarn> marks = [];
    private readonly Dictionary<CharacterState, float> struck = [];
    private SceneObject? ground;
    private BossActNode? row;
    private float rowSince, marksEnd, warnsLonger, takes, metPlayerAt = float.MinValue, thankedAt = float.MinValue, gotAwayAt = float.MinValue;

    /// <summary>What he has left for whoever hasn't left his figure, one after the other, and since when he is at it.</summary>
    private Queue<BossActNode.Mark> pursuit = [];
    private float pursuesSince;

    /// <summary>The player's hero has stood on a mark of this row; he does it for the second time.</summary>
    private bool isInIt, isOnceMore;

    /// <summary>They have left a mark of this row, and haven't heard so yet.</summary>
    private bool owesThanks;

    /// <summary>How many marks have met the player since a row was left.</summary>
    private int metInRow;

    /// <summary>One of his own warnings shows: nobody has to heed two at once.</summary>
    internal bool IsWarning => Object.GetComponents<EffectBossWarn>().Exists(static warning => !warning.IsFree);

    /// <summary>The same, or some of his figure is still to come down.</summary>
    private bool IsMarking => IsWarning || Time.Seconds < marksEnd;

    /// <summary>Marks on which the player's hero stands, or has stood: whoever is off them as they come down got away.</summary>
    private readonly HashSet<EffectBossWarn> metBefore = [];

    private void LookWhoIsInIt()
    {
        if (CharacterManager.Steered is not { } hero)
            return;
        foreach (var mark in marks)
        {
            if (!mark.IsFree && mark.Covers(hero.Object.Position))
                isInIt = metBefore.Add(mark) || isInIt;
        }
    }

    /// <summary>Whoever steers does nothing but strike.</summary>
    internal static bool HasOnlyStriker => SceneBaseManager.instance.Alive() is { HasHeavyHands: true };

    /// <summary>Whoever steers has walked since then, or got away with a skill: the ground alone earns nothing.</summary>
    private static bool HasMoved(float since) => !StoryRules.MarksAreKnown || CharacterManager.SteppedAt >= since;

    /// <summary>The player has stepped off it in time: they see and hear at once that it was their doing. While he is still on guard the word waits until it is true that one can strike now.</summary>
    private void Thank(CharacterState hero)
    {
        Rolling.Dust(hero.Object.Position);
        if (Time.Seconds > marksEnd - Together)
        {
            Relax(); // "dodge first" is what they have done
            Reel(hero);
        }

        owesThanks = thisCs.IsOnGuard;
        if (owesThanks)
            return;
        if (Time.Seconds > gotAwayAt + BetweenWords)
        {
            gotAwayAt = Time.Seconds;
            hero.Hp(0, HUDType.GotAway, true, null, false);
            FightSounds.Tell("missed", hero);
        }

        if (Time.Seconds < thankedAt + BetweenThanks)
            return;
        thankedAt = Time.Seconds;
        Bang.HoldFrame();
    }

    /// <summary>He has struck with all his weight where nobody is: for a moment he reels, and nothing new is red. Whoever was quick has a blow for it.</summary>
    private void Reel(CharacterState hero)
    {
        const float seconds = 0.6f, far = 0.3f, halt = 0.04f, flat = 0.12f;
        EffectBossWarn.GiveTime(seconds);
        if (!IsAway && BattleUtil.Flat(Object.Position - hero.Object.Position) is var way && way != default)
            GetComponent<ModelRenderer>().Alive()?.Stagger(Vector3.Normalize(way) * far, halt, flat);
    }

    /// <summary>What he has marked has struck them already, by his own hand.</summary>
    internal void Spare(CharacterState hero) => struck[hero] = Time.Seconds;

    internal bool HasStruck(CharacterState hero) => struck.ContainsKey(hero);

    /// <summary>Nobody gets away in ice or while they reel: their time to leave begins when that ends.</summary>
    private void SpareTheHeld()
    {
        foreach (var (foe, since) in struck.ToList())
        {
            if (Time.Seconds >= since + Mercy)
                struck.Remove(foe);
            else if (foe != null && !GameLibrary.CanControlSwitch(foe.pm))
                struck[foe] = Time.Seconds;
        }
    }

    /// <summary>What he has let go comes to nothing, also what one doesn't see yet.</summary>
    internal void Fizzle()
    {
        fizzledAt = Time.Seconds;
        marks.ForEach(static mark => mark.Cancel());
    }

    private float fizzledAt = float.MinValue;

    /// <summary>Until an act's marks have come down he hardly minds blows; then he is tender.</summary>
    private void Brace()
    {
        thisCs.AddStatesOf(ThickSkin, thisCs);
        thisCs.Braced = Skin;
        CancelCalls(Relax);
        CallLater(Relax, SkinSeconds);
        FirstTimes.Tell("BracedNow", () => thisCs.Braced != 1);
    }

    private void Relax() => thisCs.Braced = 1;

    /// <summary>Marks the ground, some of it a little later. Meanwhile he only strikes.</summary>
    /// <param name="from">Whence, if it isn't he who does it.</param>
    /// <param name="yaw">Which way they are turned, if not anyhow.</param>
    /// <param name="longer">So many seconds more one sees them before they come down.</param>
    /// <param name="comesLater">He arrives so much later than they come down.</param>
    internal void LayMarks(BossActNode act, Vector3? from = null, float? yaw = null, float longer = 0, float comesLater = 0)
    {
        warnsLonger = longer;
        var (middle, turn, last) = (from ?? Object.Position, yaw ?? Chance.Range(0, 360), 0f);
        var (hero, ahead) = Aimed(middle);
        var isFar = Vector3.Distance(hero, middle) > KeepsAway;
        isOnceMore = act.isRound && act == row;
        (row, rowSince, pursuesSince, isInIt, owesThanks) = (act, Time.Seconds, Time.Seconds, false, false);
        var follows = IsAway || isOnceMore && !HasOnlyStriker || !CharacterManager.IsSteered ? [] : Following(act, isFar);
        pursuit = new(StoryRules.GuestsAreAfterOne ? follows : []);
        foreach (var mark in Figure(act).Concat(StoryRules.GuestsAreAfterOne ? [] : follows))
            last = MathF.Max(last, LayInTime(mark, middle, turn, (hero, ahead)));
        if (act.leaps > 0 && Figure(act).FirstOrDefault() is var first && AISkillHandler.GetNode(first.Blow) is { } own)
            ComeAlong(act.leaps, act.rolls, End(first, middle, ahead, hero), first.After + own.warn_time + longer + comesLater);
        if (act.lays is { Length: > 0 } cloth)
            Lay(cloth, middle, turn, last);
        WaitFor(last);
    }

    /// <summary>Lays a mark as soon as it is its turn.</summary>
    /// <param name="aimed">Where the player's hero stood as the row began, and the way there.</param>
    /// <returns>How soon it comes down.</returns>
    private float LayInTime(BossActNode.Mark mark, Vector3 middle, float turn, (Vector3 Place, float Yaw) aimed)
    {
        if (AISkillHandler.GetNode(mark.Blow) is not { } blow)
            return 0;
        var since = Time.Seconds;
        CallLater(() =>
        {
            if (fizzledAt >= since)
                return;
            if (mark.Comes > 0)
                middle = Object.Position;
            var (hero, ahead) = mark.Comes > 0 || mark.Around == BossActNode.Around.HeroNow ? Aimed(middle) : aimed;
            var (place, way) = mark.Around switch
            {
                BossActNode.Around.GuestAhead => (middle, ahead),
                BossActNode.Around.Hero or BossActNode.Around.HeroNow => (hero, ahead),
                BossActNode.Around.Floor => (MiddleOfFloor, 0),
                _ => (middle, turn),
            };
            if (mark.Comes > 0 && !thisCs.isDie)
                ComeAlong(mark.Comes, row?.rolls ?? 0, End(mark, middle, ahead, hero), blow.warn_time + warnsLonger);
            Lay(AsFarAsHeComes(mark, middle), blow, place, way + mark.Turn);
        }, mark.After);
        return mark.After + blow.warn_time + warnsLonger;
    }

    /// <summary>In his last stand no more of his lane is red.</summary>
    private BossActNode.Mark AsFarAsHeComes(BossActNode.Mark mark, Vector3 from) =>
        IsAtHisStand && mark.IsLane && LandsAt is { } to ? mark with { Long = Vector3.Distance(from, to) + ThirdCamera.HalfOf(Object) } : mark;

    /// <summary>Until all that he has marked has come down he only strikes.</summary>
    private void WaitFor(float last)
    {
        marksEnd = Time.Seconds + last;
        if (row == Part)
            Health.ShowPartBy(marksEnd);
        quietUntil = marksEnd + (!HasFloor ? BetweenMarks : row is { isRound: true } ? ShortBreath : IsSummit ? Maths.Lerp(ShortBreath, LongBreath, thisCs.hpPercent) : LongBreath);
        hasToStep = HasFloor;
        if (row is { isRound: true })
            thisCs.Braced = InEarnest;
        if (thisCs.Braced < 1)
        {
            CancelCalls(Relax);
            CallLater(Relax, last + 2 * Together);
        }

        // In the long breath he only strikes.
        aiSkillHandler.Hold(quietUntil - Time.Seconds);
    }

    /// <summary>True while he is after whoever hasn't left his figure, and lets them get up first.</summary>
    /// <param name="again">Asks once more.</param>
    private bool Pursues(Action again)
    {
        if (isInIt && metPlayerAt < rowSince || IsAway || !CharacterManager.IsSteered || pursuit.Count == 0)
            return false;
        if (!EffectBossWarn.MayAim)
        {
            CallLater(again, Together);
            return true;
        }

        var next = pursuit.Dequeue();
        pursuesSince = Time.Seconds;
        WaitFor(LayInTime(next, Object.Position, 0, Aimed(Object.Position)));
        return true;
    }

    /// <summary>Where he gets to who goes along with a mark.</summary>
    private static Vector3 End(BossActNode.Mark mark, Vector3 middle, float ahead, Vector3 hero) =>
        mark.Around is BossActNode.Around.GuestAhead ? middle + Maths.Towards(ahead + mark.Turn, mark.Long) : hero;

    private static IEnumerable<BossActNode.Mark> Figure(BossActNode act) => act.isRound ? act.marks.Select(static mark => mark with { After = mark.After * Faster }) : act.marks;

    /// <summary>What comes after his figure, where the player is by then.</summary>
    private IEnumerable<BossActNode.Mark> Following(BossActNode act, bool isFar)
    {
        if (!StoryRules.GuestsAreAfterOne)
            return thisCs.Toll == 0 || !isFar ? [] : StoryRules.GuestsAreBold ? FarOnes : [SecondMark];
        if (act.drops is { Length: > 0 } || act.isRound && IsSummit)
            return []; // what comes down is all there is
        if (act.isRound && !HasWard)
            return Charges.Skip(act.leaps > 0 ? 1 : 0); // who comes along with his figure only leaps after it
        if (CharacterManager.Steered is { IsShooter: true } && !HasWard && !IsSummit && act.leaps == 0)
            return [OwnLeap];
        return isFar || thisCs.Toll > 0 && act.marks.Select(static mark => mark.After).DefaultIfEmpty().Max() < LongFigure ? [After] : [];
    }

    /// <summary>Something lies there that says where to go.</summary>
    private void Lay(string thing, Vector3 place, float yaw, float seconds) =>
        new SceneObject(thing, Object.Parent) { Position = place + Vector3.UnitY * OverFloor, Angles = new Vector3(0, yaw, 0) }.LookLike(thing).Destroy(seconds);

    /// <summary>Where the player's hero stands, and the way there.</summary>
    private (Vector3 Place, float Yaw) Aimed(Vector3 from)
    {
        var place = (CharacterManager.playerCS.Alive() ?? targetCs.Alive())?.Object.Position ?? from + Object.Forward;
        return (place, MathF.Atan2(place.X - from.X, place.Z - from.Z) / Maths.Radians);
    }

    private void Lay(BossActNode.Mark mark, SkillNode blow, Vector3 middle, float turn)
    {
        if (thisCs.isDie)
            return;
        if (mark.Around == BossActNode.Around.Foes)
        {
            foreach (var foe in FindFoes())
                Warn(blow, foe.Object.Position, turn + mark.Yaw, mark);
            return;
        }

        for (var i = 0; i < mark.Count; i++)
        {
            var yaw = turn + i * 360f / mark.Count;
            Warn(blow, middle + Maths.Towards(yaw, mark.Far), yaw + mark.Yaw, mark);
        }
    }

    private void Warn(SkillNode blow, Vector3 place, float yaw, BossActNode.Mark shape)
    {
        ground = ground.Alive() ?? new SceneObject("Marks", EffectManager.EffectNip);
        var mark = marks.Find(static mark => mark.IsFree);
        if (mark == null)
            marks.Add(mark = ground.AddComponent<EffectBossWarn>());
        var (before, warnedAt) = (thisCs.ThrowBossWarn, CharacterManager.playerCS.Alive()?.Object.Position ?? place);
        mark.Init(blow, thisCs, place, blow.warn_time + warnsLonger, yaw, lands => Fall(blow, lands, warnedAt, IsAlongRed(shape.Comes)), shape.Wide > 0 ? new Vector2(shape.Wide, shape.Long) : null);
        thisCs.ThrowBossWarn = before;
        if (row?.shoots is { Length: > 0 } shot)
            Shoot(shot, mark, blow.warn_time + warnsLonger);
        if (row?.drops is { Length: > 0 } thing && shape is { Wide: > 0, Comes: 0 } && Object.Parent is { } hall)
            Falling.Begin(hall, thing, shape.Wide * Fills, place, () => FightSounds.Tell(thing, thisCs), hangs: blow.warn_time + warnsLonger - Falling.Seconds, liesFor: GoneSoon);
    }

    /// <summary>He is a cannon: with a bang it leaves his muzzle, and bursts as the red ends.</summary>
    private void Shoot(string shot, EffectBossWarn mark, float seconds)
    {
        const float flies = 0.45f, high = 1.6f, muzzle = 1.1f;
        const string flash = "Effect/Prefabs/monster/boss_038/fires";
        CallLater(() =>
        {
            if (thisCs.isDie || mark.IsFree || GetComponent<ModelRenderer>() is not { } body)
                return;
            var (from, place) = (body.Face + Object.Forward * muzzle, mark.Middle.From);
            EffectPool.Instance.ShowAtOnce(flash, from, 1);
            FightSounds.Tell("cannon", thisCs);
            ThirdCamera.Shake(1);
            var flown = new SceneObject("Shot", Object.Parent) { Position = from }.LookLike(shot);
            Tossed.Begin(flown, () => place, high, flies, 1, () =>
            {
                flown.Destroy();
                ThirdCamera.Shake(ActShake);
            });
        }, seconds - flies);
    }

    /// <summary>Old Clatter serves a saucer, a plate and a platter: each is as large as what he has marked for it.</summary>
    private const string Crockery = "boss_023";
    private const float Served = 1.5f;

    /// <summary>What one sees strike there.</summary>
    private string OnMarks => $"Effect/Prefabs/monster/{thisCs.GetMobaName()}/act";

    /// <summary>The blow strikes whoever still stands on its mark, unless another has just done so. What it costs him he pays a moment later.</summary>
    /// <param name="warnedAt">Where the player's hero stood as it was laid.</param>
    /// <param name="isTrodden">He comes along it himself, and one sees it strike where he is.</param>
    private void Fall(SkillNode blow, EffectBossWarn mark, Vector3 warnedAt, bool isTrodden)
    {
        if (HomeBell.Leads(thisCs))
            return;
        var (from, way) = mark.Middle;
        var length = way.Length();
        for (var at = length > 0 ? BetweenBlows / 2 : 0; at <= length && !isTrodden; at += BetweenBlows)
            EffectPool.Instance.Show(OnMarks, length > 0 ? from + way * (at / length) : from, LookSeconds).Alive()?.LocalScale = new Vector3(thisCs.GetMobaName() == Crockery ? MathF.Max(1, Served * mark.Half) : 1);
        // Marks that land together are one sound.
        AudioController.Instance.PlayMusic(0, UnitSound, thisCs.GetMobaName() + "/Boom", thisCs, true);
        var hasMetPlayer = false;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blow, thisCs);
        worth!.skill_Damage = blow.GetSkillBattleValue(thisCs.CharData!);
        foreach (var foe in FindFoes())
        {
            if (!mark.Meets(foe) || struck.TryGetValue(foe, out var since) && Time.Seconds < since + Mercy)
                continue;
            struck[foe] = Time.Seconds;
            hasMetPlayer |= foe == CharacterManager.Steered;
            var share = foe.IsMainHero ? LeastShare(foe, isLeaving: !BattleUtil.ReachPos(foe.Object.Position, warnedAt, OnTheWay)) : 0;
            thisCs.Dearer = foe == CharacterManager.Steered && StoryRules.MarksAreKnown ? Math.Clamp(Graze + Deeper * mark.DepthAt(foe.Object.Position), Graze, Middle) : 1;
            foe.HitForAtLeast((int)(share * thisCs.Dearer * foe.maxHp), blow, thisCs, worth);
            thisCs.Dearer = 1;
        }

        if (metBefore.Remove(mark) && !hasMetPlayer && StoryRules.IsPlayed && CharacterManager.Steered is { } free && !mark.Meets(free)
            && CharacterManager.SteppedAt > Time.Seconds - blow.warn_time && !struck.ContainsKey(free) && !EffectBossWarn.IsMarkedFor(free, free.Object.Position)) // not into the next one
            Thank(free);
        if (!hasMetPlayer && StoryRules.GuestsAreBold && CharacterManager.Steered is { } steered)
            Tumble.OnMark(sumMonster, steered, mark);
        if (hasMetPlayer)
        {
            (metPlayerAt, owesThanks) = (Time.Seconds, false);
            Wear(row?.drops);
            if (StoryRules.ActsAreLessons && !IsAway)
                metInRow++;
        }

        CallLater(() => Open(blow, worth), Together);
    }

    /// <summary>What has come down on the player's hero sits on their head for a moment, and is shaken off: there is nothing to do with it. The first time one reads what there was to do, as soon as it can be done.</summary>
    private void Wear(string? thing)
    {
        const float size = 0.5f, seconds = 1, aside = 1.4f, readSeconds = 2.5f;
        if (string.IsNullOrEmpty(thing) || CharacterManager.Steered is not { isDie: false } hero)
            return;
        var worn = new SceneObject(thing, Object.Parent) { LocalScale = new Vector3(size) }.LookLike(thing);
        Stuck.Atop(hero, worn);
        worn.GetComponent<Stuck>()?.CallLater(() =>
        {
            worn.GetComponent<Stuck>()?.Destroy();
            Flung.Begin(worn, hero.Object.Position + Maths.RightOf(ThirdCamera.Into) * aside, 0);
        }, seconds);
        if (FirstTimes.IsNew(thing))
            DeedLine.Begin(new ShortDeed(TI18N.GetLang("OffTheRed"), readSeconds, () => !IsAway && !thisCs.isDie, comes: static () => CharacterManager.Steered is { } hero && EffectBossWarn.IsMarkedFor(hero, hero.Object.Position), isAboutRed: true));
    }

    /// <summary>What a mark costs a hero at least, as a share of all health.</summary>
    private float LeastShare(CharacterState foe, bool isLeaving) => thisCs.Toll > 0 && StoryRules.HasToHold && foe == CharacterManager.Steered
        ? Stubborn * (isLeaving ? Math.Clamp(metInRow - Patience, 0, 2) : metInRow)
        : takes * (metInRow < 2 || isLeaving ? 1 : TwiceMet) * (StoryRules.MarksAreSteep ? Steep : 1);

    /// <summary>Now he is tender: where acts are lessons only when all marks of a row are down, and if the last ones haven't met the player.</summary>
    private void Open(SkillNode blow, CharacterData worth)
    {
        if (thisCs.isDie || StoryRules.ActsAreLessons && (Time.Seconds < marksEnd || Pursues(() => Open(blow, worth)) || StaysOnHisFeet))
            return;
        metInRow = 0;
        Relax();
        if (owesThanks && !IsAway && CharacterManager.Steered is { isDie: false } hero) // else it is old news
            Thank(hero);
        thisCs.AddBuffManager(blow, thisCs, worth);
    }

    /// <summary>The last of it has met the player. When he does it for the second time that helps him only against whoever does nothing but strike.</summary>
    private bool StaysOnHisFeet => (!isOnceMore || HasOnlyStriker)
        && (!HasMoved(rowSince) || Time.Seconds < metPlayerAt + 2 * Together || row is { isRound: true } && metPlayerAt > pursuesSince);

    private List<CharacterState> FindFoes()
    {
        Physics.OverlapSphere(Object.Position, Hall, GameLibrary.GetAllLayer, around);
        return [.. around.Select(static body => body.GetComponent<CharacterState>()).OfType<CharacterState>()
            .Where(unit => !unit.isDie && unit.groupIndex != thisCs.groupIndex).Distinct()];
    }
}
