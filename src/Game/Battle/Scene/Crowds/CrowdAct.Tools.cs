using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What acts are made with: words, places, what becomes of somebody, and things that lie about until they are done.
internal abstract partial class CrowdAct
{
    /// <summary>For so long at least the ground is red before they come down on it: whoever waits for the word that calls them off it, reads it and takes a step is away in time.</summary>
    private const float Warns = 1.4f;

    /// <summary>Whom they have met has so much longer each time, up to so often: the same thing isn't as hard a third time.</summary>
    private const float WarnsLonger = 0.3f;
    private const int LongerTimes = 3;

    private const float AtPlace = 0.5f, Settles = 4, AtHand = 0.9f, DazeCosts = 0.25f, DazeKeeps = 0.2f, DazePaced = 0.6f, DazeShows = 1.6f, SomebodyAnswers = 1;

    internal const string GuestInCrowd = "GuestInCrowd";

    private static readonly Colour RedCrew = new(1.2f, 0.4f, 0.32f), BlueCrew = new(0.3f, 0.55f, 1.15f), Oak = new(0.34f, 0.2f, 0.42f);

    /// <summary>How far a row leads into the picture instead of across it: further where the way is narrow.</summary>
    protected static readonly float[] Slants = [0.45f, 1, 2, 8];
    private const float Aside = 2.4f, ComesNearer = 1.4f, FliesHigh = 1.8f;

    private readonly Dictionary<CharacterState, SceneObject> posts = [];
    private readonly List<SceneObject> things = [];
    private readonly NavigationPath path = new();
    private SceneObject? beside, amongThem;
    private EffectBossWarn? aimed;
    private Vector3 aimedFrom;
    private float rangAt, spokeAt = float.MinValue, blowAt = float.MinValue;
    private float sentAt;
    private int timesMet, sentOff;

    protected float RedFor => Warns + WarnsLonger * Math.Min(timesMet, LongerTimes);

    /// <summary>How often they have had something to say before.</summary>
    protected int Spoken { get; private set; } = -1;

    /// <summary>From whoever steers to them, along the ground.</summary>
    protected Vector3 Ahead => CharacterManager.Steered is { } hero ? Way(hero.Object.Position, Middle, Vector3.UnitZ) : Vector3.UnitZ;

    /// <summary>The thing of the place, where they have to do with it.</summary>
    protected Plaything? Toy => SceneBaseManager.instance!.Object.GetComponentsBelow<Plaything>().Where(thing => BattleUtil.ReachPos(thing.Object.Position, Middle, InSight)).MinBy(thing => BattleUtil.V3ToV2Dis(thing.Object.Position, Middle));

    protected Vector3 Middle => crowd.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Object.Position) / Math.Max(1, crowd.Count);

    /// <summary>A little towards whoever steers: there they are lower in the picture, and nothing that is written lies over them.</summary>
    protected Vector3 Nearer => Navigation.Nearest(Middle - Ahead * ComesNearer, out var ground, 0.5f) ? ground : Middle;

    /// <summary>While one sees them they have something to say every so often: now.</summary>
    protected bool Speaks(float every)
    {
        if (!IsSeen || Time.Seconds < spokeAt + every)
            return false;
        spokeAt = Time.Seconds;
        Spoken++;
        return true;
    }

    /// <summary>Something has happened: they have a word for it after so long, however often they spoke before.</summary>
    protected void SpeakSoon(float every, float after) => (Spoken, spokeAt) = (Math.Max(0, Spoken), Math.Min(spokeAt, Time.Seconds - every + after));

    /// <summary>Somebody else has a word for that, a moment later.</summary>
    protected void Answer(CharacterState one, string text, float seconds, SceneObject? over = null) => one.CallLater(() =>
    {
        if (!IsOver && !IsDecided)
            Say(one, text, seconds, over);
    }, SomebodyAnswers);

    /// <summary>What one blow brings counts once, on however many it falls.</summary>
    protected bool IsNewBlow(float apart = 0.3f)
    {
        if (Time.Seconds < blowAt + apart)
            return false;
        blowAt = Time.Seconds;
        return true;
    }

    /// <summary>It stands there and fights nobody, until it is let go.</summary>
    protected void Station(CharacterState one, Vector3 place)
    {
        if (one.GetComponent<FliesOff>() != null)
            return;
        if (!posts.TryGetValue(one, out var post))
            posts[one] = post = new SceneObject("Post", SceneBaseManager.instance!.Object);
        post.Position = Navigation.Nearest(place, out var ground, 1) ? ground : one.Object.Position;
        one.GetComponent<Monster_AI>()?.StartEscape(post);
    }

    /// <summary>One has to see from afar what they are up to: small ones are larger then, and stay so.</summary>
    protected static void Grow(IEnumerable<CharacterState> some, float times)
    {
        foreach (var one in some)
            one.Object.LocalScale *= times;
    }

    /// <summary>One tells from afar which of two crews somebody belongs to.</summary>
    protected void WearColours()
    {
        foreach (var (n, one) in Crowd.Index())
        {
            foreach (var skin in one.GetSkins())
                skin.Tint = n % 2 == 0 ? RedCrew : BlueCrew;
        }
    }

    /// <summary>Only their lady is gilded: among them one finds a fair-haired hero, and her.</summary>
    protected static void WearOak(IEnumerable<CharacterState> some)
    {
        foreach (var skin in some.SelectMany(static one => one.GetSkins()))
            skin.Tint = Oak;
    }

    /// <summary>It is there at once.</summary>
    protected void Put(CharacterState one, Vector3 place)
    {
        Station(one, place);
        if (posts.TryGetValue(one, out var post))
            one.Object.Position = post.Position;
    }

    /// <summary>Where whoever steers would stand to strike somebody.</summary>
    protected SceneObject? Beside(CharacterState? one)
    {
        if (!one.IsStanding() || CharacterManager.Steered is not { } hero)
            return null;
        if (beside == null)
            beside = new SceneObject("Beside", SceneBaseManager.instance!.Object);
        var (place, from) = (one.Object.Position, hero.Object.Position);
        // Where a gap lies between them, one comes round it.
        if (Navigation.Ray(from, place, out _, Navigation.WalkMask) && Navigation.FindPath(from, place, Navigation.WalkMask, path) && path.Corners.Count > 1)
            from = path.Corners[^2];
        beside.Position = Maths.MoveTowards(place, from, AtHand);
        return beside;
    }

    /// <summary>Who is next to whoever steers.</summary>
    protected static CharacterState? Nearest(IEnumerable<CharacterState> some) => CharacterManager.Steered is { } hero ? Nearest(some, hero) : null;

    protected static CharacterState? Nearest(IEnumerable<CharacterState> some, CharacterState to) =>
        some.Where(one => one != null && one != to && !one.isDie).MinBy(one => BattleUtil.V3ToV2Dis(one.Object.Position, to.Object.Position));

    /// <summary>On a circle, in radians.</summary>
    protected static Vector3 Around(float turn) => new(MathF.Sin(turn), 0, MathF.Cos(turn));

    /// <summary>So far from each other they stand at least: each has room for a silhouette of their own.</summary>
    protected float Elbows => crowd.Count == 0 ? 0 : crowd.Max(Bodies.ElbowRoom);

    /// <summary>So wide is a ring in which all of them have that room.</summary>
    protected float RingOf(float least) => Math.Max(least, Elbows / 2 / MathF.Sin(MathF.PI / Math.Max(3, crowd.Count)));

    /// <summary>Where each stands in ranks of so many, from the middle of all of them.</summary>
    /// <param name="gap">More if they need it.</param>
    protected Vector3 InRanks(int n, int wide, float gap, Vector3 ahead) => Math.Max(gap, Elbows) * (Maths.RightOf(ahead) * (n % wide - (wide - 1) / 2f) + ahead * (n / wide - (Crowd.Count - 1) / wide / 2f));

    /// <summary>
    /// They are after whoever steers: the ground is red there, and who stands on it as they come pays for it. Once that one has flown off or run home nothing comes, and the red goes at once;
    /// where something is on its way all the same say so (<see cref="EffectBossWarn.Outlives"/>).
    /// </summary>
    /// <param name="lands">What comes of it, and whether it has met them.</param>
    /// <param name="size">Half of its width, and how long it is if it has a way.</param>
    protected EffectBossWarn AimAt(CharacterState hero, CharacterState one, Vector3 place, float seconds, Action<bool> lands, Vector2 size, float? yaw = null, float costs = 0.2f)
    {
        const long circle = 306000041, lane = 306000043;
        var since = Engine.Time.Seconds;
        var mark = Mark(place).AddComponent<EffectBossWarn>();
        mark.Init(AISkillHandler.GetNode(yaw == null ? circle : lane)!, one, place, seconds, yaw, red =>
        {
            haveAimed = true;
            var now = CharacterManager.Steered ?? hero;
            var isMet = now == CharacterManager.Steered && !now.isDie && red.Meets(now);
            if (isMet)
            {
                timesMet++;
                now.Hp((int)(costs * HeroTeamScene.DearerForWhoStands() * now.maxHp), HUDType.DamageEnemy, true, one, false);
                now.BowlOver(BattleUtil.Flat(now.Object.Position - one.Object.Position));
            }
            else if (CharacterManager.SteppedAt > since && !red.Covers(now.Object.Position))
                HeroTeamScene.Hearten(now);
            FightSounds.Tell(isMet ? "bowled" : "missed", now);
            if (!IsOver)
                lands(isMet && now == hero); // if another has taken over they go on
        }, size);
        return mark;
    }

    /// <summary>The same, from 1-4 on, for who only looks for the next one to strike: the red reaches on to that one, and one is off it with a step aside.</summary>
    protected EffectBossWarn AimOnwards(CharacterState hero, CharacterState one, float seconds, Action<bool> lands, float wide, float costs = 0.2f)
    {
        const float slimmer = 0.85f;
        var here = aimedFrom = hero.Object.Position;
        if (!StoryRules.MustLead || Nearest(crowd.Where(other => other != one || crowd.Count == 1), hero) is not { IsOpen: false } next // the arrow leads to who lies open: no red there
            || BattleUtil.ReachPos(hero, next, hero.AttackRange + GameLibrary.GetExtendDis(next)))
            return aimed = AimAt(hero, one, here, seconds, lands, new Vector2(wide), costs: costs);
        var way = Way(here, next.Object.Position, Ahead);
        return aimed = AimAt(hero, one, here - way * wide, seconds, lands, new Vector2(wide * slimmer, wide + BattleUtil.V3ToV2Dis(here, next.Object.Position)), Maths.Bearing(way), costs);
    }

    /// <summary>Whoever was sent up comes down again on who has done that, unless nobody may aim at them now. Then it has had enough.</summary>
    protected bool ComesDownOn(CharacterState hero, CharacterState one)
    {
        const float high = 3.2f, wide = 0.95f;
        if (!EffectBossWarn.MayAim)
            return false;
        AimOnwards(hero, one, RedFor, static _ => { }, wide).Flies = RedFor;
        Lofted.Begin(one, hero.Object.Position - one.Object.Position, high, RedFor, 2, () => Calm(one, hero));
        return true;
    }

    /// <summary>Around here they stand: around whoever steers, but nobody gives way to who comes for them along red ground.</summary>
    protected Vector3 Around(CharacterState hero) => aimed.Alive() is { IsFree: false } red && red.Covers(hero.Object.Position) ? aimedFrom : hero.Object.Position;

    /// <summary>Whoever was stuck or leant there fights again.</summary>
    protected static void StandUp(IEnumerable<CharacterState> some, Vector3 way)
    {
        foreach (var one in some.Where(static one => one.IsStanding()))
        {
            one.GetComponent<Monster_AI>().Alive()?.Enabled = true;
            one.Lean(way, 0);
        }
    }

    /// <summary>It fights, and still belongs to them.</summary>
    protected void Free(CharacterState one)
    {
        if (!posts.Remove(one, out var post))
            return;
        post.Destroy();
        one.Alive()?.GetComponent<Monster_AI>()?.StartEscape(null);
    }

    /// <summary>It is a foe like any other.</summary>
    protected void LetGo(CharacterState one)
    {
        Free(one);
        if (one.IsStanding())
            (one.Keeps, one.Braced, one.Paced, one.StaysPut) = (ComesBack && !AreBack && !IsOver ? DazeKeeps : 0, 1, 1, false);
    }

    /// <summary>It lies where it is until it is let go, and is tender. Nobody falls before one has seen what has happened, and whoever was stunned would fly off with the next skill.</summary>
    /// <param name="shows">So long nobody falls.</param>
    protected void Daze(CharacterState one, CharacterState hero, float costs = DazeCosts, float shows = DazeShows)
    {
        Station(one, one.Object.Position);
        (one.Keeps, one.Braced, one.Paced) = (DazeKeeps, 1, DazePaced);
        one.CallLater(() => (one.Keeps, one.Paced) = (ComesBack && !IsOver ? DazeKeeps : 0, 1), shows);
        Rolling.Startle(one);
        one.Hp((int)(one.maxHp * costs * CharacterState.Vigour), HUDType.DamagePlayer, false, hero, false); // numbers would cover what one should see
    }

    /// <summary>That hurts, and it needs a while.</summary>
    protected static void Hurt(CharacterState one, CharacterState hero, float costs)
    {
        one.AddStatesOf(Rolling.Covered, hero);
        one.Hp((int)(one.maxHp * costs * CharacterState.Vigour), HUDType.DamagePlayer, false, hero, false);
    }

    /// <summary>It has had enough, however much it had left.</summary>
    protected static void Calm(CharacterState one, CharacterState hero)
    {
        (one.Braced, one.Paced, one.Keeps) = (1, 1, 0);
        one.Hp(one.maxHp, HUDType.DamagePlayer, false, hero, false);
    }

    /// <summary>It flies off that way, out of the fight, and was never so happy.</summary>
    protected void SendOff(CharacterState one, CharacterState hero, Vector3 way, float high = FliesHigh, float lifted = 0, float turned = 0, bool isStraight = false)
    {
        Free(one);
        Opening.End(one);
        crowd.Remove(one);
        FliesOff.Begin(one, hero, way, high, lifted, turned, isStraight);
        if (!TellsOfFalls && hero == CharacterManager.Steered)
            Count(hero);
    }

    /// <summary>One reads how many have gone at once: that was it.</summary>
    private void Count(CharacterState hero)
    {
        const int many = 3;
        const float counts = 0.3f;
        (sentOff, sentAt) = (Time.Seconds > sentAt ? 1 : sentOff + 1, Time.Seconds);
        if (sentOff != many)
            return;
        hero.CallLater(() => HUDAndHPBarManager.PraiseStep(hero, string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("AtOneBlow"), Math.Max(many, sentOff))), counts);
    }

    /// <summary>Where a row has room that reaches so far to both sides, and its way: across the picture where that goes, else further into it, or beside what stands in the middle.</summary>
    /// <param name="isNear">Rather before that place than there.</param>
    /// <param name="nearer">By so much.</param>
    protected (Vector3 Middle, Vector3 Way) RowAt(float half, bool isNear = false, float nearer = Aside)
    {
        var (ahead, middle) = (Ahead, Middle);
        var right = Maths.RightOf(ahead);
        Vector3[] places = [isNear ? middle - ahead * nearer : middle, isNear ? middle : middle - ahead * Aside, middle + ahead * Aside, middle - right * Aside, middle + right * Aside];
        foreach (var way in Slants.Select(slant => Vector3.Normalize(right + ahead * slant)))
        {
            foreach (var place in places)
            {
                if (HasRoom(place, way * half))
                    return (place, way);
            }
        }

        return (middle, ahead);

        static bool HasRoom(Vector3 place, Vector3 way) => IsGround(place) && IsGround(place - way) && IsGround(place + way) && !Navigation.Ray(place - way, place + way, out _);

        static bool IsGround(Vector3 place) => Navigation.Nearest(place, out var ground, 1) && BattleUtil.ReachPos(ground, place, 0.25f);
    }

    /// <summary>It is inside something, and nobody can meet it. Whoever comes out of it grows.</summary>
    protected static void Hide(CharacterState one, bool isHidden)
    {
        one.SetOutOfReach(isHidden);
        GameLibrary.SetCsInvisible(one, isHidden);
        foreach (var skin in isHidden ? [] : one.GetSkins())
            skin.Alive()?.Emerge();
    }

    /// <summary>What they have said before somebody did something about it is over then: now there are other words.</summary>
    /// <param name="over">What is over their heads: the words stand above that, and hide neither.</param>
    /// <param name="holds">It is true only then.</param>
    protected void Say(CharacterState? one, string text, float seconds = 2, SceneObject? over = null, Func<bool>? holds = null)
    {
        var isBefore = !IsDecided && !IsOver;
        if (one.Alive() is { isDie: false } speaker)
            FightWords.Say(over.Alive() ?? speaker.Object, Word(text), seconds, () => (!isBefore || !IsDecided) && holds?.Invoke() != false);
    }

    private string Word(string key) => TI18N.GetLang(OwnOf(key));

    private string OwnOf(string key) => LanguageMgr.Find(key + Own) == null ? key : key + Own;

    /// <summary>A thing that is there until they are done with it.</summary>
    /// <param name="parent">Who holds it; else it stands in the place.</param>
    protected SceneObject Show(string model, Vector3 at, float size = 1, SceneObject? parent = null)
    {
        var made = Mark(at, parent, model);
        made.LocalScale = new Vector3(size);
        return made.LookLike(model);
    }

    /// <summary>The guest of the level is among them, and nobody knows him yet. What he says is heard whoever else speaks.</summary>
    protected SceneObject ShowGuest(string looks, Vector3 at, float size)
    {
        var made = Show(looks, at, size);
        made.Tag = GuestInCrowd;
        return amongThem = made;
    }

    /// <summary>He is no unit yet, and nobody runs through him all the same.</summary>
    protected virtual void StandInTheWay(CharacterState hero)
    {
        const float herosRoom = 0.2f;
        if (amongThem.Alive() is { ActiveInTree: true } guest && guest.GetComponent<ModelRenderer>()?.Model.Alive() is { } looks && !Holds(hero.Object))
        {
            var room = looks.Girth * guest.LocalScale.X + herosRoom;
            hero.pm!.GoRound(guest.Position, room);
            RingOn(guest, hero, room);
        }
    }

    /// <summary>Nobody can harm him yet: whoever strikes beside him, with nobody else there, turns to him, and their weapon flies back.</summary>
    private void RingOn(SceneObject guest, CharacterState hero, float room)
    {
        const float arrives = 0.2f, flash = 0.6f, gives = 0.06f;
        if (hero.pm!.BlowAt is var blowAt && blowAt <= rangAt)
            return;
        var isThere = Engine.Time.Seconds >= blowAt + arrives;
        if (isThere)
            rangAt = blowAt;
        var here = hero.Object.Position;
        if (hero.MetAt >= blowAt || !BattleUtil.ReachPos(guest.Position, here, room + hero.AttackRange) || crowd.Exists(one => BattleUtil.IsTargeted(hero, one, hero.AttackRange + 1)))
            return;
        hero.Object.FaceTo(guest.Position);
        if (!isThere)
            return;
        if (!hero.IsShooter)
            hero.Does("rebounds");
        guest.GetComponent<ModelRenderer>()?.Shake(Way(here, guest.Position, Ahead) * gives);
        if (EffectPool.Instance.Show(CharacterState.Blocked, guest.Position, flash, guest) is { } sparks)
            EffectEmission.SetLooksOfHit(sparks, guest, hero, isGuest: true);
        FightSounds.Tell("blocked", hero);
        DeedLine.Remind();
    }

    /// <summary>A place to which the arrow can lead.</summary>
    protected SceneObject Mark(Vector3 at, SceneObject? parent = null, string name = "Goal")
    {
        var made = new SceneObject(name, parent.Alive() ?? SceneBaseManager.instance!.Object) { LocalPosition = at };
        things.Add(made);
        return made;
    }

    /// <summary>Where whoever steers is to stand: it shines while they do.</summary>
    protected SceneObject ShowStand(Vector3 at, float size)
    {
        var made = Signs.Stand(SceneBaseManager.instance!.Object, at, size);
        things.Add(made);
        return made;
    }

    /// <summary>They are done with a thing, and it lies about for a while.</summary>
    protected void Leave(SceneObject thing, float seconds)
    {
        things.Remove(thing);
        thing.Alive()?.Destroy(seconds);
    }

    /// <summary>He has been among them, and runs ahead to where he wants to be met.</summary>
    /// <param name="waits">First he says what he has to say.</param>
    protected void LetRunAhead(SceneObject guest, float waits)
    {
        things.Remove(guest);
        RunsAhead.Begin(guest, waits);
    }

    /// <summary>On its last step it takes its place exactly.</summary>
    private static void Settle(CharacterState one, Vector3 place)
    {
        if (one.IsStanding() && one.pm is { } motion && BattleUtil.ReachPos(one.Object.Position, place, AtPlace) && GameLibrary.CanControlSwitch(motion))
            motion.FastMove(BattleUtil.Flat(place - one.Object.Position) * Math.Min(1, Settles * Time.Delta), false);
    }
}
