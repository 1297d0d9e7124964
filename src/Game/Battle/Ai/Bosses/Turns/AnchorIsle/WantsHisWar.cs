using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He has missed his war, and wants one: he shoots from the top of a heap of barrels, and the sailors lend the player their cannon. It points away from whoever stands at it, so one aims by walking, and each blow fires a sailor.
/// An old gunner can't see a bad shot without helping. Each good one costs him a storey, and he rolls elsewhere; the last barrel goes off under him.
/// </summary>
internal sealed class WantsHisWar(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Storeys = 4;

    /// <summary>How high a barrel is. He rolls round the cannon, so far to both sides of it and beyond it, and stops beside it, where the picture has room for his heap, and for his face above that. In degrees, from straight beyond it, and a second.</summary>
    private const float Storey = 0.36f, Aside = 2.5f, Behind = 1.5f, Beside = 84, Rolls = 170;

    /// <summary>On the last two barrels he goes to and fro there, so far and so fast; on the last one he gallops: so much faster, and so high.</summary>
    private const float ToAndFro = 34, Ambles = 38, Gallop = 1.5f, HopsHigh = 0.4f, HopsPace = 9, Drops = 2.4f;

    /// <summary>Where the cannon stands, how far it comes from there to whoever is to aim it, from how near one does, and how fast it turns, in degrees.</summary>
    private const float Nearer = 0.5f, ComesTo = 2.2f, Reach = 5, Turns = 320;

    /// <summary>Friends look on from beyond it.</summary>
    private const float LookOn = 3.6f, Apart = 1.3f;

    /// <summary>So many degrees beside him are a hit, and after each miss so many more. The soles lie behind it where it is one, and whoever sets a foot on them has aimed.</summary>
    private const float Hits = 16, Kinder = 8, Stands = 1.2f, OnSoles = 0.9f;

    /// <summary>What shows where it points: so many, so far apart, from its muzzle on.</summary>
    private const int Dots = 5;
    private const float DotsFrom = 1.1f;
    private const float DotSize = 0.7f, TargetSize = 2.6f, OverGround = 0.06f;

    /// <summary>The next one climbs in, flies, and bounces off him; or flies on, and tells what he sees.</summary>
    private const float LoadSeconds = 0.55f, LoadHigh = 1.6f, FlySeconds = 0.5f, FlyHigh = 0.7f, BounceHigh = 3, BounceSeconds = 1.1f, BounceFar = 9, Misses = 11, MissHigh = 2.4f, MissSeconds = 1.3f, Somersaults = 2, Sailor = 1.1f, LooksOut = 0.2f;

    /// <summary>He shoots where one stands, so often, and a moment later while he looks right into the cannon, or once he has come round to its other side. Whoever hits nothing for so long is asked again, and aims more easily; asked so often, he climbs down without a war.</summary>
    private const float First = 2.6f, Period = 4.6f, Stares = 2.4f, Settles = 1.8f, Patience = 11;
    private const int AsksFor = 3;

    /// <summary>What a hit costs him, of all health.</summary>
    private const float Felt = 0.06f;

    /// <summary>The last barrel takes him up, and towards whoever looks on. He stays black for so long.</summary>
    private const float BlownSeconds = 1.3f, Sky = 2.2f, Towards = 1.2f, Tumbles = 2, BlackSeconds = 6, WordsSeconds = 1.8f;

    /// <summary>Whoever has shot him off his last barrel finds him good for nothing for so long. So much of his health he keeps for what follows.</summary>
    private const float DizzySeconds = 4, Keeps = 0.5f;

    private static readonly Colour Soot = new(0.3f, 0.28f, 0.32f), RedCrew = new(1.2f, 0.4f, 0.32f), BlueCrew = new(0.3f, 0.55f, 1.15f);

    private readonly List<SceneObject> heap = [];
    private readonly SceneObject[] dots = new SceneObject[Dots + 1];
    private SailorCannon cannon = null!;
    private SceneObject goal = null!;
    private SceneObject? sailor;
    private Vector3 right, flownFrom;
    private float at, side, sways = ToAndFro, drops, nextMark = First, loadedAt, blownUpAt, askedAt, besideHimSince;
    private int shots, misses, asked;
    private bool isOn;

    /// <summary>What would have hit him as one pressed the key does, though he has rolled on since.</summary>
    private const float Pressed = 0.35f, BarrelHigh = 0.7f;
    private float onAt = float.MinValue;

    protected override float Waits => float.MaxValue;

    protected override bool IsDone => asked == AsksFor || blownUpAt > 0 && Time.Seconds > blownUpAt + BlownSeconds;

    public override bool IsAnswered => heap.Count == 0;

    protected override string Tip => "TurnWantsHisWar";

    /// <summary>Nobody is quick enough while he rolls past, but on his last barrels he does nothing else.</summary>
    protected override string? Cry => IsLoaded && Time.Seconds < onAt + Pressed && IsBeside ? "TurnWarFire" : null;

    /// <summary>It is the cannon that they strike: nothing lies over it.</summary>
    public override Vector3? BlowsAt(CharacterState hero) => blownUpAt == 0 && Between(hero.Object.Position, cannon.Place) < Reach ? cannon.Place + Vector3.UnitY * BarrelHigh : null;

    public override (float Done, int All) Progress => (Storeys - heap.Count, Storeys);

    public override bool IsUp => true;

    public override bool ComesDownToDance => blownUpAt == 0;

    public override float LeftInDance => Keeps;

    public override bool IsFelt => true;

    public override float? HeroesPace => 1; // who runs aims past him

    public override bool TakesBlows => blownUpAt == 0;

    public override SceneObject? StrikesAt => blownUpAt == 0 && isOn && IsLoaded ? sailor : null;

    public override SceneObject? Beckons => blownUpAt == 0 && goal.Active ? goal : null;

    private Vector3 Foot => cannon.Place + right * (Aside * MathF.Sin(at * Maths.Radians)) + IntoPicture * (Behind * MathF.Cos(at * Maths.Radians));

    private bool IsOnTheMove => heap.Count <= 2;

    /// <summary>He isn't on his way to the other side.</summary>
    private bool IsBeside => at * side >= Beside - ToAndFro;

    private bool IsLoaded => sailor != null && Time.Seconds > loadedAt + LoadSeconds;

    public override void Begin()
    {
        base.Begin();
        right = Maths.RightOf(IntoPicture);
        var place = Beyond(Nearer);
        if (CharacterManager.Steered is { } gunner)
            place = Ground(Maths.MoveTowards(place, gunner.Object.Position + IntoPicture * Stands, ComesTo), 1, place);
        cannon = SailorCannon.Begin(Show("sailor_cannon", place), IntoPicture);
        side = CharacterManager.Steered is { } hero && Vector3.Dot(hero.Object.Position - cannon.Place, right) < 0 ? -1 : 1; // never where it points at first
        at = side * Beside;
        for (var n = 0; n < Storeys; n++)
            heap.Add(Show("powder_heap", Foot + Vector3.UnitY * (n * Storey)));
        heap.ForEach(static barrels => barrels.LocalScale = new Vector3(1, 0.5f, 1));
        Rolling.Dust(cannon.Place);
        goal = ShowRing(cannon.Place);
        for (var n = 0; n <= Dots; n++)
        {
            dots[n] = Show("ring_help", cannon.Place);
            dots[n].LocalScale = new Vector3(n < Dots ? DotSize : TargetSize);
        }

        Mind.PutUp(Top);
        Load();
        if (CharacterManager.Steered is { } near && Between(near.Object.Position, cannon.Place) < Stands)
            HopTo(near, Ground(cannon.Place - IntoPicture * Stands, 1, cannon.Place)); // it has come down where they stood
        var apart = Apart;
        foreach (var friend in Friends)
            HopTo(friend, Beyond(LookOn, apart = -apart)); // nobody stands where one has to
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (blownUpAt > 0)
        {
            Fling(flownFrom, Lands, Sky, Tumbles, Math.Min(1, (Time.Seconds - blownUpAt) / BlownSeconds));
            return;
        }

        BlowBack(hero);
        if (Strikes(hero) && Between(hero.Object.Position, cannon.Place) < Reach)
            hero.Object.FaceTo(cannon.Place); // it is the cannon that they strike
        Roll();
        Aim(hero);
        var apart = Apart;
        foreach (var friend in Friends)
            Await(friend, Beyond(LookOn, apart = -apart), "hurray");
        if (StrikesAnew(hero) && IsLoaded && Between(hero.Object.Position, cannon.Place) < Reach && (isOn || FightTouch.HeldFor < Since))
            Fire(hero); // a key still held from before he climbed up there is no shot at nothing
        if (Since > askedAt + Patience)
        {
            (askedAt, misses, asked) = (Since, misses + 1, asked + 1);
            Say("BoomWaits", WordsSeconds);
        }

        if (Since < nextMark || isOn && Since < nextMark + Stares)
            return;
        nextMark = Since + Period;
        Mind.LayMarks(Act);
    }

    public override void End()
    {
        base.End();
        heap.ForEach(static barrels => barrels.Destroy());
        Array.ForEach(dots, static dot => dot.Destroy());
        goal.Destroy();
        sailor.Alive()?.Destroy();
        if (blownUpAt == 0)
        {
            Rolling.Dust(cannon.Place);
            cannon.Object.Destroy();
        }

        ComeBack();
        Mind.Move(Lands);
        Rolling.Dust(Lands);
        Mind.CallLater(() => Blacken(Colour.White), BlackSeconds);
        if (Guest.isDie || !IsAnswered)
            return;
        Say("BoomWasMe", WordsSeconds);
        Mind.LieLow("outwitted", DizzySeconds, Vector3.UnitZ, 0, sharesUp: true, Keeps);
    }

    /// <summary>Before his barrels, not on top of them, out of everybody's reach.</summary>
    public override void BeginDance()
    {
        Mind.PutUp(Ground(Foot - IntoPicture * Stands, 1, cannon.Place));
        goal.Active = false;
        Array.ForEach(dots, static dot => dot.Active = false);
    }

    public override void GoOnAfterDance()
    {
        Mind.PutUp(Top);
        Array.ForEach(dots, static dot => dot.Active = true);
    }

    /// <summary>At his barrels nothing is to be done: he blows whoever gets there back to the cannon.</summary>
    private void BlowBack(CharacterState hero)
    {
        const float near = 1.1f, after = 0.5f;
        if (Between(hero.Object.Position, Foot) > near)
            besideHimSince = Since;
        if (Since < besideHimSince + after)
            return;
        besideHimSince = Since;
        HopTo(hero, Ground(cannon.Place - IntoPicture * Stands, 1, cannon.Place));
        FightSounds.Tell("spring", Guest);
    }

    private Vector3 Lands => Mind.MiddleOfFloor - IntoPicture * Towards;

    private Vector3 Top => Foot + Vector3.UnitY * (heap.Count * Storey);

    /// <summary>His heap goes with him.</summary>
    private void Roll()
    {
        var to = side * (IsOnTheMove ? Beside + sways : Beside);
        at = Maths.MoveTowards(at, to, (!IsBeside || !IsOnTheMove ? Rolls : heap.Count == 1 ? Gallop * Ambles : Ambles) * Time.Delta);
        if (at == to)
            sways = -sways;
        drops = Maths.MoveTowards(drops, 0, Drops * Time.Delta);
        var hop = Vector3.UnitY * (drops + (heap.Count == 1 ? HopsHigh * MathF.Abs(MathF.Sin(Since * HopsPace / 2)) : 0));
        foreach (var (n, barrels) in heap.Index())
            barrels.Position = Foot + Vector3.UnitY * (n * Storey) + hop;
        Guest.Object.Position = Top + hop;
        FaceUs();
        if (Guest.mCurSkillStatus is < SkillStatus.attack1 or > SkillStatus.skill4)
            Repeat(Guest.Object, "rides");
    }

    /// <summary>Away from whoever stands at it, and on him if that is nearly where it points.</summary>
    private void Aim(CharacterState hero)
    {
        var (way, him) = (BattleUtil.Flat(cannon.Place - hero.Object.Position), BattleUtil.Flat(Foot - cannon.Place));
        goal.Position = Ground(cannon.Place - Vector3.Normalize(him) * Stands, 1, cannon.Place) + Vector3.UnitY * OverGround;
        if (way.Length() is > 0.3f and < Reach)
        {
            var (now, wanted, his) = (Maths.Bearing(cannon.Way), Maths.Bearing(way), Maths.Bearing(him));
            isOn = Math.Abs(Maths.DeltaAngle(wanted, his)) < Hits + Kinder * Math.Min(3, misses) || Between(hero.Object.Position, goal.Position) < OnSoles;
            if (isOn)
            {
                if (misses > 0 && Time.Seconds > onAt + Pressed)
                    Mind.Hush(); // what he called after the last miss isn't true any more
                onAt = Time.Seconds;
            }

            var turned = now + Math.Clamp(Maths.DeltaAngle(now, isOn ? his : wanted), -Turns * Time.Delta, Turns * Time.Delta);
            cannon.Way = Maths.Towards(turned);
        }

        goal.Active = !isOn && !EffectBossWarn.IsMarkedFor(hero, goal.Position); // nobody is sent onto red ground
        var from = cannon.Place + cannon.Way * (DotsFrom * cannon.Reach.Far);
        var long_ = him.Length() - DotsFrom * cannon.Reach.Far;
        foreach (var (n, dot) in dots.Index())
            dot.Position = from + cannon.Way * (long_ * n / Dots) + Vector3.UnitY * OverGround;

        if (sailor != null && IsLoaded)
            (sailor.Position, sailor.Angles) = (Inside, new Vector3(0, Maths.Bearing(-IntoPicture), 0));
    }

    private Vector3 Inside => cannon.Muzzle - Vector3.UnitY * LooksOut;

    private void Load()
    {
        var next = Show("gw_052", cannon.Place - right * 2, Sailor);
        next.GetComponent<ModelRenderer>()!.Tint = shots % 2 == 0 ? RedCrew : BlueCrew;
        (sailor, loadedAt) = (next, Time.Seconds);
        Tossed.Begin(next, () => Inside, LoadHigh, LoadSeconds);
    }

    private void Fire(CharacterState hero)
    {
        var (flies, way) = (sailor!, cannon.Way);
        cannon.Bang(hero, 2);
        shots++;
        flies.Position = cannon.Muzzle;
        Load();
        if (Time.Seconds < onAt + Pressed)
        {
            Tossed.Begin(flies, () => Guest.Object.Position + Vector3.UnitY, FlyHigh, FlySeconds, 1, () =>
            {
                Tossed.Begin(flies, () => flies.Position, 0, 0);
                Hit(hero, flies, way);
            });
            return;
        }

        misses++;
        FightWords.Say(flies, TI18N.GetLang("Flies" + (1 + shots % 3)), MissSeconds);
        Tossed.Begin(flies, () => cannon.Place + way * Misses, MissHigh, MissSeconds, Somersaults, () => flies.Destroy());
        var past = Vector3.Dot(Vector3.Normalize(BattleUtil.Flat(Foot - cannon.Place)) - way, right);
        Say(past < 0 ? "BoomRight" : "BoomLeft", WordsSeconds);
    }

    private void Hit(CharacterState hero, SceneObject flies, Vector3 way)
    {
        Tossed.Begin(flies, () => Guest.Object.Position + way * BounceFar, BounceHigh, BounceSeconds, Somersaults, () => flies.Destroy());
        if (blownUpAt > 0 || IsOver)
            return;
        (askedAt, misses, asked, nextMark) = (Since, 0, 0, Math.Max(nextMark, Since + Settles));
        var shot = heap[0];
        heap.RemoveAt(0);
        drops = Storey; // it is gone from below him, and all others come down
        Rolling.Dust(shot.Position);
        Rolling.Startle(Guest);
        Tossed.Begin(shot, () => Foot + way * Misses, MissHigh, MissSeconds, Somersaults, () => shot.Destroy());
        Mind.Lose(Felt, hero);
        FightSounds.Tell("critical", hero);
        if (heap.Count == 0)
        {
            BlowUp();
            return;
        }

        Say(heap.Count switch { 3 => "BoomHitOnce", 2 => "BoomHitTwice", _ => "BoomHitThrice" }, WordsSeconds);
        side = -side;
    }

    private void Blacken(Colour tint)
    {
        foreach (var skin in Guest.GetSkins())
            skin.Alive()?.Tint = tint;
    }

    private void BlowUp()
    {
        (blownUpAt, flownFrom) = (Time.Seconds, Guest.Object.Position);
        Mind.Fizzle(); // nobody looks at their feet now
        Array.ForEach(dots, static dot => dot.Active = false);
        heap.ForEach(static barrels => barrels.Active = false);
        goal.Active = false;
        cannon.FlyOff(cannon.Place - right * (Math.Sign(at) * Misses), Sky, BlownSeconds); // to the other side, so that nothing stands where he comes down
        sailor.Alive()?.Destroy();
        Blacken(Soot);
        EffectPool.Instance.Show("Effect/Prefabs/monster/gw_042/die", Foot, 2);
        FightSounds.Say("big-one");
        ThirdCamera.Shake(5);
    }
}
