using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He has rolled at everybody, and now whoever steers bowls, with him. Wherever he has missed them his pins hop into place beyond him, and their one blow rolls him through all of them.
/// The second time there are more than ever, and he flies up with them: what comes down last is he, and that is his end.
/// </summary>
internal sealed class BowlsOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>Rows of one, two, three, and at last four.</summary>
    private const int Pins = 6, AllPins = 10;

    /// <summary>The first pin stands so far beyond him, and he rolls so far beyond the last row, so fast and so often turned over.</summary>
    private const float First = 1.7f, Past = 0.5f, RollSeconds = 0.6f, Turns = 2;

    /// <summary>They leap in from so far, and fly off so far and so high, out of the picture.</summary>
    private const float Comes = 2.5f, ComesHigh = 1.3f, ComesSeconds = 0.4f, Catches = 1.5f, FliesFar = 6, FliesHigh = 3.4f, FlySeconds = 1.1f;

    /// <summary>At last they rain down around him, so near and so far, and lie there.</summary>
    private const float Rains = 1.8f, RainsFar = 0.7f, RainsHigh = 4.5f, Lie = 1.25f, StaysSeconds = 1;

    /// <summary>He comes down among them after so long, from so high and so often turned over, and has all of them hop. One sees that before anything else happens.</summary>
    private const float UpSeconds = 1.15f, UpHigh = 2, UpTurns = 2, HopHigh = 0.8f, HopSeconds = 0.4f, Looks = UpSeconds + 0.6f;

    /// <summary>Whoever stands nearer to him is reached so much sooner than the red ends: they have that time before.</summary>
    private const float Sooner = 0.35f;

    /// <summary>Whoever bowls him from the wrong side comes down so far behind him.</summary>
    private const float Behind = 1.2f;

    /// <summary>The blow itself takes so much of what it is worth, and the last pin the rest: one sees on his bar what a strike is.</summary>
    private const float ForBlow = 0.35f;

    /// <summary>Whoever goes on striking leaps after him, and lands so far before him.</summary>
    private const float Follows = 1.3f;

    /// <summary>Rather aside than up or down the picture, which is wider than it is high; over the rim of his floor or out of the picture only where there is no other way.</summary>
    private const float Aside = 1.3f, OverRim = 2, OutOfPicture = 3;
    private const int Ways = 12;

    private readonly List<SceneObject> pins = [], strewn = [];
    private Vector3 along, from, to;
    private float laidAt, rollsSince;
    private int strikes;
    private bool isBall, isLast, hasArrived, isUp;

    protected override bool EndsWithBlow => true;

    /// <summary>He has come down among all of them: one sees on his bar that it was the last one.</summary>
    internal override bool IsHisEnd => isBall && isLast && hasArrived && !isUp;

    protected override float OfBlow => ForBlow;

    protected override bool IsDone => base.IsDone && !isBall;

    public override bool ShowsFace => !isBall && base.ShowsFace;

    /// <summary>The picture is there before he is.</summary>
    public override Vector3? ReachesTo => isBall ? to : null;

    public override IEnumerable<SceneObject> Company => isBall && Time.Seconds > rollsSince + RollSeconds ? [] : pins;

    public override void Play()
    {
        if (isBall)
        {
            Roll();
            return;
        }

        base.Play();
        if (ShowsFace)
            SendOff();
    }

    protected override string Order => "TurnLetRoll";

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        Mind.LayMarks(exchange, longer: Sooner);
        laidAt = Time.Seconds;
    }

    /// <summary>As soon as they have left his lane he rolls. He strikes whom he touches, and nobody whom he has passed: they see the pins at once.</summary>
    protected override void Threaten(CharacterState hero)
    {
        var lane = EffectBossWarn.Shown.FirstOrDefault(mark => mark.IsBy(Guest));
        if (lane != null && !lane.Meets(hero))
            Mind.SetOff(lane);
        if (lane != null && Mind.IsOnTheWay)
        {
            if (Between(hero.Object.Position, Mind.OnLane) < Bowls.Hit && lane.Meets(hero))
            {
                lane.Land();
                return;
            }

            lane.EndBehind(Mind.OnLane);
        }

        if (pins.Count > 0 || !Mind.IsOnTheWay || InOwnTime(hero.MarkedAt) >= laidAt || EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
            return;
        if (lane != null)
            Mind.RollNoFurther(lane);
        if (Mind.LandsAt is { } place)
            SetUp(hero, place);
    }

    /// <summary>All of them stand beyond him, as whoever strikes him sees it, where there is room for them. If they are there already they hop over.</summary>
    private void SetUp(CharacterState hero, Vector3 here)
    {
        var away = Vector3.Normalize(BattleUtil.Flat(here - hero.Object.Position) + IntoPicture * 0.01f);
        var count = strikes == 0 ? Pins : AllPins;
        var far = First + Bowls.RowOf(count - 1) * Bowls.Gap + Past;
        along = Enumerable.Range(0, Ways).Select(static n => Maths.Towards(n * 360f / Ways)).MaxBy(way => Vector3.Dot(way, away) - Aside * Math.Abs(Vector3.Dot(way, IntoPicture))
            - (Navigation.Ray(here, here + way * far, out _, Navigation.WalkMask) ? OverRim : 0) - (IsSeenAt(here + way * far) ? 0 : OutOfPicture));
        to = Ground(here + along * far, 1, here);
        for (var n = 0; n < count; n++)
        {
            var place = Ground(here + along * First + Bowls.InRack(n, along, Maths.RightOf(along)), 1, here);
            if (n == pins.Count)
                pins.Add(Show(Bowls.Pin, place + along * Comes, Bowls.PinSize));
            pins[n].LookAt(here with { Y = pins[n].Position.Y });
            pins[n].GetComponent<Tossed>().Alive()?.Destroy();
            Tossed.Begin(pins[n], () => place, ComesHigh, ComesSeconds);
        }
    }

    /// <summary>All of him.</summary>
    private bool IsSeenAt(Vector3 place) => Camera.Main == null || BattleUtil.IsInView(place - IntoPicture) && BattleUtil.IsInView(place + Vector3.UnitY * ThirdCamera.HeightOf(Guest.Object));

    protected override void GiveWay(CharacterState hero)
    {
        var hopOver = pins.Count > 0 && !IsSeenAt(to); // the picture has gone on since they came
        if (pins.Count == 0 || hopOver)
            SetUp(hero, Guest.Object.Position);
        Mind.EndRest();
        Guest.SetOutOfReach(true);
        Mind.PutUp(Guest.Object.Position);
        (isBall, isLast, from, rollsSince) = (true, HasShownAll, Guest.Object.Position, Time.Seconds + (hopOver ? ComesSeconds / 2 : 0));
        strikes++;
        (hasArrived, isUp) = (false, isLast);
        FightSounds.Tell("rush", Guest);
        if (hero.GetComponent<ModelRenderer>() is { Foot: var stands } && Vector3.Dot(stands - from, along) > 0)
            HopTo(hero, Ground(from - along * Behind, 1, hero.Object.Position)); // over him, or he would roll through them
    }

    private void Roll()
    {
        var gone = Math.Clamp((Time.Seconds - rollsSince) / RollSeconds, 0, 1);
        Guest.Object.Position = Vector3.Lerp(from, to, gone);
        Mind.Roll(along, Turns * gone);
        foreach (var pin in pins.Where(pin => Between(pin.Position, Guest.Object.Position) < Catches).ToList())
            Fell(pin);
        if (gone == 1 && !hasArrived)
        {
            hasArrived = true;
            if (CharacterManager.Steered is { isDie: false } hero && Strikes(hero) && Between(hero.Object.Position, to) > Follows)
                HopTo(hero, Ground(to - along * Follows, 1, hero.Object.Position));
        }

        if (gone == 1)
            pins.ToList().ForEach(Fell);
        if (gone == 1 && isUp)
        {
            FlyUp(Math.Min(1, (Time.Seconds - rollsSince - RollSeconds) / UpSeconds));
        }
        else if (gone == 1)
        {
            Mind.Roll(Vector3.UnitZ, 0);
            FaceUs();
            Repeat(Guest.Object, Spent);
        }

        if (Time.Seconds < rollsSince + RollSeconds + (isLast ? Looks : 0))
            return;
        isBall = false;
        Guest.SetOutOfReach(false);
        Mind.Move(to);
    }

    /// <summary>Nothing in his fight comes down as he does.</summary>
    private void FlyUp(float gone)
    {
        Mind.Roll(along, UpTurns * gone, Maths.Thrown(gone) * UpHigh);
        if (gone < 1)
            return;
        isUp = false;
        TakeRest();
        Mind.Break(Wreck.Pressed);
        Bang.At(to, 8);
        FightSounds.Tell("quake", Guest);
        foreach (var pin in strewn.Where(static pin => pin != null))
        {
            var place = pin.Position;
            pin.GetComponent<Tossed>().Alive()?.Destroy();
            Tossed.Begin(pin, () => place, HopHigh, HopSeconds, 0, () => Rolling.Dust(place));
        }
    }

    /// <summary>What his strike is worth, as far as the blow has left it.</summary>
    private void TakeRest()
    {
        if (Guest.hpPercent > LeftAfter)
            Cost(Guest.hpPercent - LeftAfter);
    }

    private void Fell(SceneObject pin)
    {
        pins.Remove(pin);
        if (pins.Count == 0)
        {
            if (!isLast)
                TakeRest();
            Mind.Crash(4, Wreck.None);
            FightSounds.Tell("shield-breaks", Guest);
        }

        pin.GetComponent<Tossed>().Alive()?.Destroy();
        if (isLast)
        {
            var place = Ground(to + Maths.Towards(pins.Count * 360f / AllPins, Rains + pins.Count % 2 * RainsFar), 1, to);
            Tossed.Begin(pin, () => place, RainsHigh, FlySeconds, Lie, () => Rolling.Dust(place));
            strewn.Add(pin);
            pin.Destroy(FlySeconds + Looks + StaysSeconds);
        }
        else
        {
            var way = BattleUtil.Flat(pin.Position - Guest.Object.Position) + along;
            way -= 2 * IntoPicture * Math.Min(0, Vector3.Dot(way, IntoPicture)); // none of them flies into the player's eye
            var lands = pin.Position + Vector3.Normalize(way) * FliesFar;
            Tossed.Begin(pin, () => lands, FliesHigh, FlySeconds, 2, () => pin.Destroy());
        }

        Rolling.Dust(pin.Position);
        FightSounds.Tell("bump", Guest);
    }

    /// <summary>Nobody has struck: they hop off again.</summary>
    private void SendOff()
    {
        foreach (var pin in pins)
        {
            var lands = pin.Position + along * FliesFar;
            Tossed.Begin(pin, () => lands, ComesHigh, FlySeconds, 0, () => pin.Destroy());
        }

        pins.Clear();
    }

    protected override void GiveAll()
    {
        if (isLast && CharacterManager.Steered is { } hero)
            Mind.GoContent(hero);
        else
            base.GiveAll();
    }

    public override void End()
    {
        SendOff();
        base.End();
    }
}
