using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A thing of the place that only wants a push: a ball that bowls foes over, a cake that calls them together, a clock that stops. It works for whoever steers
/// a hero there, and again after a rest; on auto nobody touches it. What each does stands in the table <c>playthings</c>.
/// </summary>
internal sealed class Plaything : Component
{
    /// <summary>Foes this near make it worth a push; nobody runs for it from further away than this.</summary>
    private const float Useful = 7, Beckons = 4.5f;

    /// <summary>What calls is broad: whoever stops beside it means it, from wherever they came. Who only runs past has to run into it.</summary>
    private const float Reach = 0.8f, BroadReach = 1.4f, Rest = 9, Sway = 5, SwayPace = 6, Aim = 0.5f;

    /// <summary>An arrow goes so fast, and counts for so long.</summary>
    private const float ShotPace = 14, ShotLasts = 0.15f, Further = 2;

    private const float RingSize = 1.5f, WantedSize = 2;
    private const float CallSeconds = 4, CallReach = 8, DropReach = 2.2f;

    /// <summary>It answers at once: it swells by so much for a moment, and hums for as long as it calls. So long they need to get there.</summary>
    private const float Swells = 0.35f, SwellSeconds = 0.4f, Hums = 4, HumPace = 45, Gathers = 2;
    private const float SweepBegins = 3.5f, CrySeconds = 2.5f;

    /// <summary>What has a wheel on top (a model of its own, MODEL_wheel) turns it in the breeze, in degrees a second, and so much faster once it was pushed, until it has had its rest.</summary>
    private const float Breeze = 40, Whirls = 1100;

    /// <summary>A blow for which there is no use does no more than to shake it, by so many degrees; a wheel whirls again.</summary>
    private const float Nods = 14, NodPace = 30, NodSeconds = 0.5f;

    /// <summary>Seconds for once round, of what runs about while it calls.</summary>
    private const float Round = 2.2f;

    /// <summary>The hour that stands, or runs back, lies on the ground meanwhile: it spreads within a moment, and turns back so far.</summary>
    private const float HourSeconds = 3.5f, SpreadSeconds = 0.35f, RunsBack = -720, OverGround = 0.1f;

    /// <summary>Wind has no body: what it sends is an effect.</summary>
    private const string OnlyAir = "Effect/";

    /// <summary>What a minute ago gives back to everybody, as a share of their health.</summary>
    private const float GivesBack = 0.25f;

    private PlaythingNode row = null!;
    private SceneObject body = null!, ring = null!;
    private SceneObject? wheel;
    private bool isWanted, wasAsked;
    private float readyAt, runsUntil, turned, shakenAt = float.MinValue;
    private Rolling? rolling;

    /// <summary>Nobody has pushed it yet.</summary>
    public bool IsNew { get; private set; } = true;

    /// <summary>What the player is told of it.</summary>
    public string? Tip => row.tip;

    /// <summary>It rolls away itself; one may also play with it.</summary>
    private bool IsBall => row is { deed: PlaythingDeed.Rolls or PlaythingDeed.Sweeps, sends: null };

    /// <summary>A ball, or what everybody waits for and a blow moves as well.</summary>
    private bool TakesBlows => IsBall || SceneBaseManager.instance.Alive() is { } scene && (scene.ToStrike == Object || isWanted);

    public bool IsRolling => rolling != null;

    /// <summary>Whom it has to meet: it goes there wherever one kicks it from.</summary>
    public CharacterState? MeantFor { private get; set; }

    /// <summary>It has had its push, and nobody can give it another yet.</summary>
    public bool IsBusy => rolling != null || Time.Seconds < readyAt;

    private bool IsReady => !IsBusy && (!row.isHis || SceneBaseManager.instance.Alive()?.Dare == Object);

    /// <param name="row">What it is, and where.</param>
    public static Plaything Put(SceneObject parent, PlaythingNode row)
    {
        var made = new SceneObject("Plaything", parent) { Position = row.at }.AddComponent<Plaything>();
        (made.row, made.body, made.ring) = (row, Show(row.model!, made.Object, row.high), Show("ring_help", made.Object, 0));
        made.ring.LocalScale = new Vector3(RingSize);
        if (Resources.Exists("models/" + row.model + "_wheel"))
            made.wheel = Show(row.model + "_wheel", made.body, ThirdCamera.HeightOf(made.body));
        return made;
    }

    /// <summary>A player who looks around would go there now: it is near, no shut gate lies between, and there are foes for it.</summary>
    public bool IsWorth(CharacterState hero) => IsReady && FlatDistance(hero.Object) < Beckons && BattleUtil.FoesNear(Object.Position, Useful).Any()
        && !Navigation.Ray(hero.Object.Position, Object.Position, out _, Navigation.WalkMask);

    /// <summary>It has done what it was there for, and nobody pushes it any more.</summary>
    public void Finish()
    {
        rolling.Alive()?.Destroy();
        (rolling, readyAt) = (null, float.MaxValue);
    }

    protected override void OnFrame()
    {
        // It would stand before the faces of those who talk.
        wasAsked |= !row.isHis || SceneBaseManager.instance.Alive()?.Dare == Object;
        body.Active = wasAsked && (rolling != null || !UIFubenTaskDialogue.IsOpen);
        ring.Active = IsReady && body.Active && SceneBaseManager.instance.Alive() is { isDungeonsEnd: false };
        if (ring.Active && SceneBaseManager.instance.Alive()?.Errand == Object != isWanted)
        {
            isWanted = !isWanted;
            (ring.GetComponent<ModelRenderer>()!.Model, ring.LocalScale) = (Resources.Load<Model>("models/" + (isWanted ? Signs.Thing : "ring_help")), new Vector3(isWanted ? WantedSize : RingSize));
        }

        Turn();
        if (row is { deed: PlaythingDeed.Calls, wide: > 0 })
            RunAbout();
        else if (row.deed == PlaythingDeed.Calls)
            Hum();
        if (!IsReady)
        {
            if (!IsBall && body.Active && CharacterManager.Steered is { isDie: false } striker)
                Nod(striker);
            return;
        }

        if (row.deed != PlaythingDeed.Rolls)
            body.LocalAngles = new Vector3(0, 0, Sway * MathF.Sin(Time.Seconds * SwayPace));
        if (CharacterManager.Steered is not { isDie: false } hero || FlatDistance(hero.Object) > (row is { deed: PlaythingDeed.Calls, wide: 0 } && SteeringKeys.Way == Vector2.Zero ? BroadReach : Reach) && !IsShotBy(hero) && !IsStruckBy(hero)
            || SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false, HasToListen: false }
            || hero.GetComponent<ModelRenderer>() is { } seen && seen.Beside.Length() > BroadReach) // a skill carries them there, and one still sees them on the way
            return;
        var isUseful = BattleUtil.FoesNear(Object.Position, Useful).Any();
        if (!isUseful && !IsBall)
        {
            Nod(hero);
            return;
        }

        IsNew &= !isUseful;
        Push(hero);
    }

    /// <summary>Whoever plays has come to it, or somebody does it for them.</summary>
    internal void Push(CharacterState hero)
    {
        (readyAt, hero.MetAt) = (Time.Seconds + Rest, Time.Seconds);
        AudioController.Instance.PlayMusic(0, 5, "defense_tower", hero, true);
        Work(hero);
    }

    /// <summary>
    /// A sword that is meant for the ball kicks it, too: any blow, also of who shoots, where the ball is what everybody waits for. What stops foes stops them at any blow beside it,
    /// and all else takes a blow that can only be for it, as nobody stands nearer.
    /// </summary>
    private bool IsStruckBy(CharacterState hero)
    {
        const float arm = 1.1f, swings = 0.5f;
        var stops = row.deed == PlaythingDeed.Stops;
        if (Time.Seconds - hero.LastCast.At >= swings || FlatDistance(hero.Object) >= Reach + arm)
            return false;
        if (!TakesBlows && !stops)
            return Vector3.Dot(Object.Position - hero.Object.Position, hero.Object.Forward) > 0 && !BattleUtil.FoesNear(hero.Object.Position, FlatDistance(hero.Object)).Any();
        if (SceneBaseManager.instance.Alive()?.Beckons == Object)
        {
            if (!CharacterManager.IsFaced(hero, Object))
                return false; // it was for somebody else
            hero.Object.FaceTo(Object.Position);
            return true;
        }

        return stops || !hero.IsShooter && Vector3.Dot(Object.Position - hero.Object.Position, hero.Object.Forward) > 0;
    }

    /// <summary>A ball that everybody waits for is what the player's arrows are for, if they face it.</summary>
    internal static SceneObject? ShotAtBy(CharacterState hero) =>
        hero == CharacterManager.Steered && hero.IsShooter && SceneBaseManager.instance.Alive()?.Errand.Alive()?.GetComponent<Plaything>() is { TakesBlows: true, IsReady: true } thing && thing.FlatDistance(hero.Object) < hero.AttackRange + Further && CharacterManager.IsFaced(hero, thing.Object) ? thing.Object : null;

    /// <summary>What flies over a ball on its way takes it along: whoever shoots needn't run into it.</summary>
    private bool IsShotBy(CharacterState hero)
    {
        var way = BattleUtil.Flat(Object.Position - hero.Object.Position);
        var ahead = Vector3.Dot(way, hero.Object.Forward);
        return TakesBlows && hero.IsShooter && Time.Seconds - hero.LastCast.At - ahead / ShotPace is > 0 and < ShotLasts && ahead > 0 && ahead < hero.AttackRange + (ShotAtBy(hero) == Object ? Further : 0) && (way - hero.Object.Forward * ahead).Length() < Reach;
    }

    private static SceneObject Show(string model, SceneObject parent, float high)
    {
        if (model.StartsWith(OnlyAir, StringComparison.Ordinal) && EffectPool.Instance.Spawn(model, parent.Position, Quaternion.Identity, parent) is { } air)
            return air;
        return new SceneObject(model, parent) { LocalPosition = new Vector3(0, high, 0) }.LookLike(model);
    }

    private void Work(CharacterState hero)
    {
        if (row.deed != PlaythingDeed.Calls || FlatDistance(hero.Object) < 2 * BroadReach)
            hero.Does(IsBall ? "kicks" : "pushes", Object);
        switch (row.deed)
        {
            case PlaythingDeed.Rolls or PlaythingDeed.Sweeps when IsBall:
                body.LocalAngles = Vector3.Zero;
                rolling = Rolling.Begin(Object, body, hero, WayFrom(hero), row);
                readyAt = 0;
                break;
            case PlaythingDeed.Rolls:
                Send(hero, Object.Position);
                break;
            case PlaythingDeed.Sweeps:
                Send(hero, Object.Position - WayFrom(hero) * SweepBegins);
                break;
            case PlaythingDeed.Calls:
                Call(hero);
                break;
            case PlaythingDeed.Drops:
                Drop(hero);
                break;
            case PlaythingDeed.Stops:
                Stop(hero);
                break;
            case PlaythingDeed.TurnsBack:
                TurnBack(hero);
                break;
        }
    }

    /// <summary>It has had its push a moment ago, or nobody is there for it: one sees that it was struck, and nothing else comes of it.</summary>
    private void Nod(CharacterState hero)
    {
        if (hero.LastCast.At > shakenAt + NodSeconds && hero.LastCast.At > readyAt - Rest + NodSeconds && IsStruckBy(hero))
        {
            (shakenAt, hero.MetAt) = (Time.Seconds, Time.Seconds);
            FightSounds.Tell("bump", hero);
        }

        var share = (Time.Seconds - shakenAt) / NodSeconds;
        if (share < 1)
            body.LocalAngles = new Vector3(0, 0, Nods * (1 - share) * MathF.Sin(share * NodSeconds * NodPace));
    }

    private void Turn()
    {
        if (wheel == null)
            return;
        turned += Time.Delta * (Breeze + Whirls * Math.Clamp((MathF.Max(readyAt, shakenAt + Rest) - Time.Seconds) / Rest, 0, 1));
        wheel.LocalAngles = new Vector3(0, 0, turned);
    }

    /// <summary>While they are after it, it runs in a circle around its place.</summary>
    private void RunAbout()
    {
        var left = runsUntil - Time.Seconds;
        var way = left > 0 ? left / Round * 2 * MathF.PI : 0;
        var far = row.wide * Math.Clamp(MathF.Min(left, CallSeconds - left) * 2, 0, 1);
        body.LocalPosition = new Vector3(far * MathF.Sin(way), row.high, far * MathF.Cos(way));
        if (left > 0)
            body.LocalAngles = new Vector3(0, way / Maths.Radians - 90, 0);
    }

    private void Hum()
    {
        var left = Math.Max(0, runsUntil - Time.Seconds);
        body.LocalScale = new Vector3(1 + Swells * Math.Clamp((left - CallSeconds + SwellSeconds) / SwellSeconds, 0, 1));
        body.LocalAngles = new Vector3(0, 0, left > 0 ? Hums * MathF.Sin(left * HumPace) : 0);
    }

    /// <summary>For them it is still the same moment, until the clock goes on.</summary>
    private void Stop(CharacterState hero)
    {
        ShowHour(0);
        var near = BattleUtil.FoesNear(Object.Position, CallReach).ToList();
        Cry(near.FirstOrDefault(), row);
        foreach (var foe in near)
        {
            Drum.Silence(foe);
            foe.AddStatesOf(BattleUtil.IsBoss(foe.CharData) ? Rolling.Startled : Rolling.Stopped, hero);
            foe.GetComponent<Boss_AI>().Alive()?.Meet();
        }
    }

    private void ShowHour(float turns)
    {
        var hour = Show("standing_hour", Object.Parent!, 0);
        (hour.Position, hour.LocalScale) = (Object.Position + Vector3.UnitY * OverGround, Vector3.Zero);
        GrowTween.Begin(hour, Vector3.Zero, Vector3.One, SpreadSeconds);
        if (turns != 0)
        {
            var back = hour.AddComponent<TurnTween>();
            (back.To, back.Seconds, back.FollowsGameTime) = (new Vector3(0, turns, 0), HourSeconds, true);
        }

        hour.Destroy(HourSeconds);
    }

    /// <summary>The player's skills are as they were before they were used, and so is some of everybody's health.</summary>
    private void TurnBack(CharacterState hero)
    {
        ShowHour(RunsBack);
        FightTouch._instance.Alive()?.ReadySkills();
        foreach (var friend in (SceneBaseManager.instance.Alive() as HeroTeamScene)?.mCurHero.Where(static friend => !friend.isDie).ToArray() ?? [hero])
            friend.Hp(-(int)(friend.maxHp * GivesBack), HUDType.Cure, true, null, false);
        Cry(BattleUtil.FoesNear(Object.Position, Useful).FirstOrDefault(), row);
    }

    private void Send(CharacterState hero, Vector3 from)
    {
        var way = WayFrom(hero);
        var sent = new SceneObject("Sent", Object.Parent) { Position = from };
        body.LocalAngles = Vector3.Zero;
        if (wheel == null)
            Object.LookAt(Object.Position + way);
        Rolling.Begin(sent, Show(row.sends!, sent, row.high), hero, way, row);
    }

    /// <summary>On from the hero through the thing, bent to the foe who stands closest to that line.</summary>
    private Vector3 WayFrom(CharacterState hero)
    {
        if (MeantFor.IsStanding() && BattleUtil.Flat(MeantFor.Object.Position - Object.Position) is var meant && meant.LengthSquared() > 0.01f)
            return Vector3.Normalize(meant);
        var way = BattleUtil.Flat(Object.Position - hero.Object.Position) is var pushed && pushed.LengthSquared() > 0.01f ? Vector3.Normalize(pushed) : hero.Object.Forward;
        var best = BattleUtil.FoesNear(Object.Position, Useful).Select(foe => BattleUtil.Flat(foe.Object.Position - Object.Position))
            .Where(static to => to.LengthSquared() > 0.01f).Select(Vector3.Normalize).OrderByDescending(to => Vector3.Dot(to, way)).FirstOrDefault();
        return Free(IsBall && Vector3.Dot(best, way) < Aim || best == default ? way : best);
    }

    /// <summary>What is pushed at a wall goes along it: it would come back at once, against the push.</summary>
    private Vector3 Free(Vector3 way)
    {
        const float room = 3;
        return IsBall ? ((float[])[0, 30, -30, 55, -55, 80, -80]).Select(turn => Vector3.Transform(way, Maths.Turn(turn, Vector3.UnitY)))
            .FirstOrDefault(free => !Navigation.Ray(Object.Position, Object.Position + free * room, out _, Navigation.WalkMask), way) : way;
    }

    /// <summary>Everybody comes and stands around it, as near as they get.</summary>
    private void Call(CharacterState hero)
    {
        var came = BattleUtil.FoesNear(Object.Position, CallReach).ToList();
        foreach (var foe in came)
        {
            Drum.Silence(foe);
            foe.AddStatesOf(BattleUtil.IsBoss(foe.CharData) ? Rolling.Startled : Rolling.Rapt, hero);
            foe.GetComponent<Boss_AI>().Alive()?.Meet();
            if (!BattleUtil.IsBoss(foe.CharData) && foe.GetComponent<Monster_AI>() is { } mind)
                mind.StartEscape(body);
            if (row.sends != null)
                Draw(foe);
        }

        runsUntil = Time.Seconds + CallSeconds;
        (SceneBaseManager.instance.Alive() as HeroTeamScene)?.HoldLater(Gathers);
        Rolling.Dust(Object.Position);
        ThirdCamera.Shake(1);
        Cry(came.FirstOrDefault(), row);
        CallLater(() =>
        {
            foreach (var foe in came)
            {
                if (foe != null && foe.GetComponent<Monster_AI>() is { } mind)
                    mind.StartEscape(null);
            }
        }, CallSeconds);
    }

    /// <summary>They don't walk: it has them at once, and they stick.</summary>
    private void Draw(CharacterState foe)
    {
        const float sticks = 1.1f;
        var from = foe.Object.Position;
        var way = BattleUtil.Flat(Object.Position - from);
        foe.pm!.FastMove(way * Math.Max(0, 1 - sticks / Math.Max(way.Length(), sticks)), false);
        foe.HopFrom(from);
        FightSounds.Tell("bump", foe);
    }

    /// <summary>Something falls where most of them stand.</summary>
    private void Drop(CharacterState hero)
    {
        var foes = BattleUtil.FoesNear(Object.Position, Useful).ToList();
        var middle = foes.MaxBy(foe => foes.Count(other => Vector3.Distance(other.Object.Position, foe.Object.Position) < DropReach))!.Object.Position;
        Falling.Begin(Object.Parent!, row.sends!, 1, middle, () =>
        {
            var under = BattleUtil.FoesNear(middle, DropReach).ToList();
            under.ForEach(foe => Rolling.Strike(foe, hero, Rolling.Covered));
            Cry(under.FirstOrDefault(), row);
        }, opens: true);
    }

    internal static void Cry(CharacterState? foe, PlaythingNode row)
    {
        if (!foe.IsStanding() || row.cry is not { Length: > 0 } words || SceneBaseManager.instance.Alive()?.Said.Add(nameof(Cry)) != true)
            return;
        FightWords.Say(foe.Object, words, CrySeconds);
    }

    private float FlatDistance(SceneObject other) => BattleUtil.V3ToV2Dis(other.Position, Object.Position);
}
