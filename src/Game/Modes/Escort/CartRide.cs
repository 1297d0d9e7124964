using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Whoever steers doesn't walk beside the cart but drives it: they hop onto its roof, the pony runs where they want to, and whoever is before it flies. Who gets at its wheels hurts it.
/// </summary>
internal sealed class CartRide
{
    /// <summary>So many times as fast as heroes fight, and as whoever is before the pony flies: for so long it is proud of each of them, less and less, with dust at its heels.</summary>
    private const float Trots = 2.1f, Gallops = 2.8f, Proud = 1.8f, DustEvery = 0.16f;

    /// <summary>So near one hops on, in so long, and up there one stands so high, as a share of the cart.</summary>
    private const float Boards = 2, HopSeconds = 0.35f, Roof = 0.86f;

    /// <summary>So far from the line through cart and pony one runs past them.</summary>
    private const float Wide = 0.85f;

    private const float Turns = 9, Sways = 0.012f, SwayPace = 13, Moves = 1.2f;

    /// <summary>Whom the pony's nose is so near touches it, claws and all; to both sides a step more is forgiven.</summary>
    private const float Touches = 0.42f, Aside = 1.2f;

    /// <summary>With each bump the pony is pressed together and thrown back so far, and whoever drives forwards.</summary>
    private const float Recoils = 0.4f, Lurches = 0.12f, Hops = 0.12f;

    /// <summary>The middle of its roof lies so far behind the pony, as a share of what is behind it.</summary>
    private const float Seat = 0.56f;

    /// <summary>Each blow on its wheels costs it such a share, and so does each on whoever drives; one in so many seconds, and the cart jolts: one sees each.</summary>
    private const float BlowCosts = 0.05f, BetweenBlows = 0.5f, Jolts = 0.12f, Halts = 0.07f;

    /// <summary>More come than on auto: one drives into a crowd.</summary>
    private const int TimesAsMany = 2;

    /// <summary>Who is so far behind it has been passed.</summary>
    private const float Behind = 3.2f;

    /// <summary>So long after a blow one still hears what helps against it.</summary>
    private const float Lately = 2, AtWheels = 3, Stands = 0.7f;

    /// <summary>Whoever has stood for so long with nobody there is told once more that they drive: no blow brings anybody.</summary>
    private const float Forgets = 4;

    /// <summary>Somebody throws a ball at it so often at most, whichever crowd they belong to.</summary>
    private const float BallEvery = 1.4f;

    private const float Between = 0.05f, Parked = 0.5f;
    private const string Rides = "drives";

    /// <summary>Whoever drives leans into a curve, so far, and forwards the faster it goes.</summary>
    private const float IntoCurve = 0.05f, IntoWind = 0.006f;

    private readonly SceneBaseManager scene;
    private readonly CharacterState cart;
    private readonly List<SpawnMonster[]> gates;
    private readonly List<CharacterState> came = [];
    private readonly HashSet<CharacterState> riders = [];
    private readonly ShortDeed hop, drive, keepOn;
    private readonly List<MeetsTheCart> passed = [];
    private MeetsTheCart? act;
    private CharacterState? rider;
    private readonly float seat, head, tail;
    private readonly Vector3 end;
    private Vector3 from, at, heading, leans;
    private float since, pace, movedAt, struckAt = float.MinValue, ballAt = float.MinValue, gallopsUntil, dustAt;
    private int gate = -1, before, met, balls;
    private bool isWatching, hasDriven, hasEnded;

    public CartRide(SceneBaseManager scene, CharacterState cart)
    {
        (this.scene, this.cart, heading) = (scene, cart, cart.Object.Forward);
        head = cart.Object.LocalScale.Z * (cart.GetComponent<ModelRenderer>()?.Model.Alive()?.Plain.High.Z ?? 0);
        tail = cart.Object.LocalScale.Z * (cart.GetComponent<ModelRenderer>()?.Model.Alive()?.Plain.Low.Z ?? 0);
        seat = -Seat * tail;
        end = cart.GetComponent<BullockCarts>()!.Way[^1].Position;
        gates = [.. scene.effectList.Select(static wall => wall.Object.GetComponentsBelow<SpawnMonster>().Where(static place => place.Name != "Boss").ToArray()).Where(static places => places.Length > 0)];
        foreach (var place in gates.SelectMany(static places => places))
            place.OnCreatMonster += (made, _) => came.Add(made.GetComponent<CharacterState>()!);

        cart.OnBeAttack += _ => Suffer();
        hop = new ShortDeed(TI18N.GetLang("HopOnTheCart"), float.MaxValue, () => rider == null && CharacterManager.IsSteered && !scene.HasGuestCome);
        drive = new ShortDeed(TI18N.GetLang("DriveTheCart"), float.MaxValue, () => rider != null && CharacterManager.IsSteered && !scene.HasGuestCome && !hasDriven);
        keepOn = new ShortDeed(TI18N.GetLang("KeepDriving"), float.MaxValue, () => rider != null && CharacterManager.IsSteered && !scene.HasGuestCome && IsHeldUp);
        CallNext();
    }

    public bool IsOn => rider != null;

    private bool IsGalloping => Time.Seconds < gallopsUntil;

    public float Pace => Maths.Lerp(Trots, Gallops, Math.Clamp((gallopsUntil - Time.Seconds) / Proud, 0, 1));

    /// <summary>Somebody still waits for it, and it hasn't met them.</summary>
    public bool IsAwaited => rider != null && gate < gates.Count && !(IsAtLast && act is { IsMet: true });

    private bool IsAtLast => gate == gates.Count - 1;

    /// <summary>It is past them, or has swept all of them off the road: it is fast, and the next have to stand there already. Nobody comes after the last.</summary>
    private bool IsPast => act is { IsPassed: true } || act is { IsSwept: true } && !IsAtLast;

    /// <summary>They are at its wheels, and have struck them.</summary>
    private bool IsStruck => Time.Seconds < struckAt + Lately;

    /// <summary>It stands, and not only because it has just met somebody, and they are still there: whoever drives on is rid of them.</summary>
    private bool IsHeldUp => IsStruck && Time.Seconds > movedAt + Stands && IsSomebodyAtWheels;

    private bool IsSomebodyAtWheels => scene.enemy.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(foe.Object.Position, cart.Object.Position, AtWheels));

    /// <summary>One ball has landed, and been seen, before the next is thrown.</summary>
    public bool MayThrow => Time.Seconds > ballAt + BallEvery;

    /// <summary>Where whoever drives is after so long, if they go straight on: nearer than the road's end.</summary>
    public Vector3 In(float seconds)
    {
        var (here, there) = (at, at + heading * (pace * seconds));
        return Navigation.Ray(here, there, out var edge) ? edge.Position : there;
    }

    /// <param name="isPassed">It is thrown after the cart.</param>
    /// <returns>What is said with it: nobody tells a joke a third time.</returns>
    public string? NoteBall(bool isPassed)
    {
        ballAt = Time.Seconds;
        return !isPassed ? null : balls++ switch { 0 => "CartForgot", 1 => "CartForgotMore", _ => null };
    }

    /// <summary>Somebody drives it, and has stopped.</summary>
    public bool HasStopped => rider != null && pace < Moves;

    /// <summary>Where the road leads, whichever way the pony runs just now.</summary>
    public Vector3 Way
    {
        get
        {
            const float further = 4;
            var (here, road) = (cart.Object.Position, cart.GetComponent<BullockCarts>()!.Way);
            var next = road.FirstOrDefault(place => BattleUtil.V3ToV2Dis(place.Position, end) < BattleUtil.V3ToV2Dis(here, end) - further)?.Position ?? end;
            return BattleUtil.Flat(next - here) is var way && way.Length() > 1 ? Vector3.Normalize(way) : heading;
        }
    }

    public CrowdAct? Sight => act is { IsOver: false } ? act : null;

    /// <summary>Nobody turns a pony round for those who are behind it.</summary>
    public SceneObject? Beckons => hasEnded ? null : rider == null ? cart.Object : Sight?.Beckons is { } goal && Vector3.Dot(goal.Position - cart.Object.Position, heading) > 0 ? goal : null;

    /// <summary>Whoever drives stands on it: neither is in the other's way, nor seen beside it.</summary>
    public bool Carries(SceneObject who) => rider != null && (who == rider.Object || who == cart.Object);

    /// <summary>Once a frame.</summary>
    public void Look()
    {
        var hero = CharacterManager.Steered;
        cart.DamagePercent = hero == null ? 1 : 0; // what Suffer takes
        if (rider != null && rider != hero)
            GetOff();
        if (CharacterManager.playerCS.Alive() is { pm.isAutoMode: true })
        {
            // Nobody will drive into them: they fight like anybody.
            act?.End();
            passed.ForEach(static one => one.End());
        }

        if (hero == null || cart.isDie || hasEnded)
            return;
        if (rider != null)
            Drive(rider);
        else if (BattleUtil.ReachPos(hero.Object.Position, cart.Object.Position, Boards))
            GetOn(hero);
        else
            DeedLine.Begin(hop);
        if (IsHeldUp)
            DeedLine.Begin(keepOn);
        foreach (var one in passed)
            one.Follow();
        if (act is { IsOver: false } && !IsPast)
            act.Follow();
        else if (gate < gates.Count)
            Await();
        if (rider != null)
            MakeRoom();
    }

    /// <summary>The guest is there, and somebody sits on the cart who wouldn't miss that: it stands at the rim of his floor, its doorstep towards them.</summary>
    public void WatchFrom(Vector3 middle)
    {
        const float aside = 4, beyond = 0.9f;
        if (isWatching)
            return;
        isWatching = true;
        var into = ThirdCamera.Into;
        var place = middle - Maths.RightOf(into) * aside + into * beyond;
        GetOff();
        cart.pm!.Stop(true);
        cart.pm.nav.Enabled = false;
        cart.Object.Position = place;
        cart.Object.LookAt(place * 2 - middle);
        cart.SetHpBarEnable(false);
        End(place);
    }

    /// <summary>The guest is there: whoever is left has seen enough of this cart, and it gets out of the way.</summary>
    public void End(Vector3 parks)
    {
        hasEnded = true; // also once he has fallen
        GetOff();
        if (!BattleUtil.ReachPos(cart.Object.Position, parks, Parked))
            cart.pm?.Move(parks, true);
        act?.End();
        passed.ForEach(static one => one.End());
        foreach (var foe in came.Where(static foe => foe != null && !foe.isDie).ToArray())
            GoesHome.Begin(foe, cart);
        came.Clear();
    }

    private void GetOff()
    {
        if (rider == null)
            return;
        rider.Lean(Vector3.UnitZ, 0);
        rider.GetComponent<ModelRenderer>().Alive()?.StopActing(Rides);
        cart.pm!.nav.Enabled = true;
        cart.SetHpBarEnable(true);
        rider = null;
    }

    /// <summary>It is before the pony, and the pony doesn't brake.</summary>
    public bool Meets(CharacterState foe)
    {
        if (rider == null || pace < Moves)
            return false;
        var there = Vector3.Transform(foe.Object.Position - cart.Object.Position, Quaternion.Inverse(cart.Object.Rotation));
        return there.Z > -Aside && there.Z < head + Touches && MathF.Abs(there.X) < Aside;
    }

    /// <summary>Somebody is at its nose: both feel it. The first of a crowd holds the picture.</summary>
    /// <param name="halt">So long they are pressed against each other.</param>
    public void Bump(CharacterState foe, float halt, bool isFirst)
    {
        const int strength = 2;
        if (!IsGalloping)
            FightSounds.Tell("rush", cart);
        gallopsUntil = Time.Seconds + Proud;
        NoteBump();
        foreach (var skin in foe.GetSkins())
        {
            skin.Alive()?.Shake(heading, halt);
            skin.Alive()?.Rim(halt);
        }

        Buck(-heading * Recoils, halt, Hops);
        leans += heading * Lurches;
        if (isFirst)
            Bang.At(Vector3.Lerp(cart.Object.Position + heading * head, foe.Object.Position, 0.5f), strength);
        else
            ThirdCamera.Shake(1);
    }

    /// <summary>The cart is thrown that way, with everybody on it: nobody stays behind in the air, or in its boards.</summary>
    private void Buck(Vector3 way, float halt, float up)
    {
        const float flat = 0.06f; // heavy as it is it slides, and hardly tips: who sits or stands on it stays there
        foreach (var body in cart.Object.GetComponentsBelow<ModelRenderer>().Concat(rider.Alive()?.GetSkins() ?? []))
            body.Alive()?.Stagger(way, halt, flat, up);
    }

    /// <summary>One sees what has become of them, as after a blow, before anybody comes in.</summary>
    public void NoteBump() => (scene.Alive() as HeroTeamScene)?.NoteFight();

    /// <summary>Those at the next gate stand there before one sees them.</summary>
    private void CallNext()
    {
        gate++;
        before = met;
        if (gate >= gates.Count)
            return;
        foreach (var place in gates[gate].Where(static place => !place.spawnOver))
        {
            (place.monsterCount, place.interval, place.isThere, place.spawnDialogid) = (TimesAsMany, Between, true, 0);
            place.StartSpawn();
        }
    }

    private void Await()
    {
        if (act != null)
        {
            if (IsPast)
                passed.Add(act);
            else if (scene.enemy.Exists(foe => foe != null && !foe.isDie && came.IndexOf(foe) >= before))
                return;
            act = null;
            CallNext();
        }
        else if (Array.TrueForAll(gates[gate], static place => place.spawnOver))
        {
            act = new MeetsTheCart(this, gate);
            act.Begin(came.Skip(before).ToArray());
            met = came.Count;
        }
    }

    /// <summary>They are behind it, and further from where the road ends: whoever only turns round has passed nobody.</summary>
    public bool HasPassed(CharacterState foe) => rider != null && Vector3.Dot(BattleUtil.Flat(foe.Object.Position - cart.Object.Position), heading) < -Behind
        && BattleUtil.V3ToV2Dis(foe.Object.Position, end) > BattleUtil.V3ToV2Dis(cart.Object.Position, end);

    private void GetOn(CharacterState hero)
    {
        (rider, since, from) = (hero, Time.Seconds, hero.Object.Position);
        DeedLine.End(hop, isDone: true);
        if (riders.Add(hero))
            hero.OnBeAttack += _ => SufferWith(hero);
        FightSounds.Tell("haul", hero);
        ThirdCamera.Shake(1);
    }

    private void Drive(CharacterState hero)
    {
        cart.SetHpBarEnable(false); // each blow shows it anew, across the hero's: how the cart is doing stands at the upper edge
        var share = Math.Min(1, (Time.Seconds - since) / HopSeconds);
        var up = Roof * ThirdCamera.HeightOf(cart.Object);
        if (share < 1)
        {
            hero.pm?.FastMove(BattleUtil.Flat(Vector3.Lerp(from, cart.Object.Position - heading * seat, share) - hero.Object.Position), false);
            at = hero.Object.Position;
            hero.Lean(hero.Object.Forward, 0, Maths.Arc(Vector3.Zero, Vector3.UnitY * up, up / 2, share).Y);
            return;
        }

        if (!hero.pm!.CanMoveState())
            KeepOn(hero);
        hasDriven &= Time.Seconds < movedAt + Forgets || IsSomebodyAtWheels;
        if (!hasDriven && pace > Moves)
        {
            hasDriven = true;
            DeedLine.End(drive, isDone: true);
        }
        else if (!hasDriven)
        {
            DeedLine.Begin(drive);
        }

        if (IsGalloping && pace > Moves && Time.Seconds > dustAt)
        {
            dustAt = Time.Seconds + DustEvery;
            Rolling.Dust(cart.Object.Position - heading);
        }

        KeepPonyOnRoad(hero);
        var step = BattleUtil.Flat(hero.Object.Position - at);
        at = hero.Object.Position;
        pace = Maths.Lerp(pace, step.Length() / Math.Max(0.001f, Time.Delta), Math.Min(1, Turns * Time.Delta));
        movedAt = pace < Moves ? movedAt : Time.Seconds;
        var curve = step.Length() > 0.01f ? Vector3.Dot(Vector3.Normalize(step), Maths.RightOf(heading)) : 0;
        leans = Vector3.Lerp(leans, Maths.RightOf(heading) * (curve * IntoCurve) + heading * (pace * IntoWind + Sways * MathF.Sin(Time.Seconds * SwayPace) * Math.Min(1, pace)), Math.Min(1, Turns * Time.Delta));
        if (step.Length() > 0.01f)
            heading = Vector3.Normalize(Vector3.Lerp(heading, Vector3.Normalize(step), Math.Min(1, Turns * Time.Delta)) + step * 0.01f);
        cart.pm!.nav.Enabled = false; // else it would be late
        cart.Object.Position = at + heading * seat;
        cart.Object.LookAt(cart.Object.Position + heading);
        hero.Lean(leans == Vector3.Zero ? heading : Vector3.Normalize(leans), leans.Length(), up);
        if (hero.pm.CanMoveState())
            hero.GetComponent<ModelRenderer>().Alive()?.Keep(Rides); // blows and falls are their own
    }

    /// <summary>Nobody stands in it, friend or foe; whoever is before the pony has been met by then.</summary>
    private void MakeRoom()
    {
        foreach (var one in scene.agents.Where(one => one.IsStanding() && one != rider && one != cart && !one.Invisible))
        {
            var along = Vector3.Dot(one.Object.Position - cart.Object.Position, heading);
            one.pm?.GoRound(cart.Object.Position + heading * MathF.Max(tail, MathF.Min(along, head - Wide)), Wide);
        }
    }

    /// <summary>Whoever drives stands far behind its head: where that would be in a wall the cart goes along it.</summary>
    private void KeepPonyOnRoad(CharacterState hero)
    {
        const float reach = 4;
        var nose = hero.Object.Position + heading * (seat + head);
        if (Navigation.Surface is { } ground && ground.Contains(hero.Object.Position) && !ground.Contains(nose) && ground.Nearest(nose, reach, Navigation.WalkMask, out var edge))
            hero.pm!.FastMove(BattleUtil.Flat(edge - nose), false);
    }

    /// <summary>No blow or skill turns the pony round: it runs where the stick leans, and stands without it.</summary>
    private void KeepOn(CharacterState hero)
    {
        var way = EasyTouchMove.instance.Alive() is { isPress: true, Meant: var meant } ? meant : Vector3.Zero;
        hero.pm!.FastMove(BattleUtil.Flat(at + way * (hero.moveSpeed * hero.Haste * Time.Delta) - hero.Object.Position), false);
    }

    private void SufferWith(CharacterState hero)
    {
        if (hero == rider)
            Suffer();
    }

    /// <summary>Something hits it, or somebody: it falls out of its gallop.</summary>
    public void Suffer(float costs = BlowCosts)
    {
        if (cart.isDie || cart.Invincible || !CharacterManager.IsSteered || costs == BlowCosts && Time.Seconds < struckAt + BetweenBlows)
            return;
        Buck(heading * Jolts, Halts, Jolts);
        (struckAt, gallopsUntil) = (Time.Seconds, 0);
        cart.DamagePercent = 1;
        cart.Hp((int)(costs * cart.maxHp), HUDType.DamageEnemy, false, null, false);
        cart.DamagePercent = 0;
    }
}
