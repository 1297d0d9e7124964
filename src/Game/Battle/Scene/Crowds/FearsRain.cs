using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Umbrellas hate to get wet. There is one cloud, and they all squeeze under a sunshade: whoever strikes one of them has it fly off, and they stand in the rain.</summary>
/// <param name="holdsOn">They have learned, and hold on to it: off it flies with all of them, and for once it rains umbrellas.</param>
internal sealed class FearsRain(bool holdsOn) : CrowdAct
{
    /// <summary>So far from the pole they stand at least, push each other to and fro, and go round it.</summary>
    private const float Room = 0.75f, Push = 0.28f, PushPace = 3.2f, Round = 0.25f;

    /// <summary>The cloud hangs a little behind the shade: one looks from above.</summary>
    private const float Above = -0.25f, Behind = 0.1f, CloudSize = 1.3f, ShadeSize = 1.2f, Bob = 0.07f, BobPace = 2;

    private const float DropsApart = 0.5f, FallPace = 4, OnShade = 0.25f, ShadeShare = 0.85f;
    private const float Far = 5, FliesHigh = 1, FliesSeconds = 1.1f, Turns = 1.5f, Shower = 4, Soaked = 0.45f, SaysEvery = 4, Costs = 0.75f;

    /// <summary>It rises so high in so long, drifts, and turns; then one after the other lets go, falls so far out, and lies there.</summary>
    private const float High = 0.9f, RiseSeconds = 1.1f, Drift = 0.2f, Whirls = 200, Between = 0.13f, FallSeconds = 0.5f, FallsOut = 0.9f, Lies = 2.4f;

    /// <summary>How quickly they come along with it, and how high they hold its pole.</summary>
    private const float Follows = 9, Hands = 0.25f;

    private static readonly Vector3 Wet = new(0.25f, 0.5f, 1);

    private readonly List<CharacterState> hanging = [];
    private SceneObject shade = null!, cloud = null!, rain = null!;
    private Plaything? wind;
    private Vector3 middle, drift;
    private float high, room;
    private int fallen;

    /// <summary>It was the pinwheel, and no blow.</summary>
    private bool isBlown;

    public override float RoomAbove => holdsOn && IsDecided ? 2.9f : 2.3f;

    /// <summary>Each has room for its canopy.</summary>
    public override int AtMost => 5;

    protected override SceneObject? Goal => wind.Alive()?.Object ?? base.Goal;

    /// <summary>An arrow turns a pinwheel, too.</summary>
    public override SceneObject? ToStrike => holdsOn ? Errand : null;

    protected override bool TakesFeet => holdsOn;

    protected override string Tip => holdsOn ? "GiveThemWind" : "SendOffTheShade";

    protected override bool IsAsTold => !holdsOn || isBlown;

    protected override void Begin()
    {
        middle = holdsOn ? Middle : Nearer;
        wind = holdsOn ? Toy : null;
        (shade, cloud, rain) = (Show("sunshade", middle, ShadeSize), Show("rain_cloud", middle, CloudSize), Show("rain_drops", middle));
        rain.GetComponent<ModelRenderer>()!.CastsShadow = false;
        (high, room) = (ThirdCamera.HeightOf(shade), RingOf(Room));
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + Around(2 * MathF.PI * n / Crowd.Count) * room);
    }

    protected override void Play(CharacterState hero)
    {
        Rain();
        for (var n = 0; n < Crowd.Count; n++)
        {
            var turn = 2 * MathF.PI * n / Crowd.Count + Time.Seconds * Round;
            var off = room + (holdsOn ? 0 : Push * MathF.Sin(Time.Seconds * PushPace + n * 2));
            Station(Crowd[n], middle + Around(turn) * off);
            Crowd[n].pm?.RotateTo(middle);
        }

        // The gust of the pinwheel has reached them.
        if (holdsOn && IsSeen && Crowd.Any(static one => !GameLibrary.CanControlSwitch(one.pm)) && wind.Alive() is { IsNew: false })
        {
            isBlown = true;
            TakeOff(Way(wind!.Object.Position, Middle, Ahead));
            return;
        }

        if (Speaks(SaysEvery))
            Say(Nearest(Crowd), holdsOn ? "HoldOnToIt" : Spoken > 0 ? "SqueezeUp" : "IsItACloud", over: cloud);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (holdsOn)
            TakeOff(Ahead);
        else
            SendOff(one, hero);
    }

    protected override void GoOn(CharacterState hero)
    {
        Rain();
        if (holdsOn)
        {
            Fly(hero);
            return;
        }

        foreach (var one in Crowd)
            one.Dye(Wet, Soaked);
    }

    protected override void OnEnd()
    {
        foreach (var one in hanging)
        {
            Lofted.SetOutOfReach(one, false);
            one.Lean(Vector3.UnitZ, 0);
        }
    }

    private void Rain()
    {
        cloud.Position = middle + ThirdCamera.Into * (IsDecided ? 0 : Behind) + Vector3.UnitY * (high + Above + Bob * MathF.Sin(Time.Seconds * BobPace));
        var drop = Time.Seconds * FallPace % DropsApart;
        // On the shade it stops; without it, it reaches the ground.
        rain.LocalScale = new Vector3(1, IsDecided ? 1 : OnShade, 1);
        rain.Position = middle + Vector3.UnitY * ((IsDecided ? 0 : high * ShadeShare) - drop * rain.LocalScale.Y);
    }

    private void SendOff(CharacterState one, CharacterState hero)
    {
        Decide(Shower);
        var away = middle + Ahead * Far + Vector3.UnitY * FliesHigh;
        Tossed.Begin(shade, () => away, FliesHigh, FliesSeconds, Turns, () => shade.Destroy());
        FightSounds.Tell("spring", one);
        ThirdCamera.Shake(1);
        foreach (var other in Crowd.ToArray())
            Daze(other, hero, Costs);

        Say(one, "GotWet", 2.5f);
    }

    private void TakeOff(Vector3 way)
    {
        Decide(RiseSeconds + Crowd.Count * Between + FallSeconds + Lies);
        drift = way * Drift;
        hanging.AddRange(Crowd);
        hanging.ForEach(static one => Lofted.SetOutOfReach(one, true));
        FightSounds.Tell("spring", hanging[0]);
        ThirdCamera.Shake(1);
        Say(hanging[^1], "DontLookDown", RiseSeconds);
    }

    /// <summary>All of them hang on to it, until their arms are too short.</summary>
    private void Fly(CharacterState hero)
    {
        var up = High * Maths.Smooth(Math.Min(1, Gone / RiseSeconds));
        if (shade != null)
        {
            shade.Position = middle + drift * Gone + Vector3.UnitY * up;
            shade.LocalAngles = new Vector3(0, Gone * Whirls, 0);
        }

        for (var n = 0; n < hanging.Count; n++)
        {
            var one = hanging[n];
            var turn = 2 * MathF.PI * n / Math.Max(1, hanging.Count + fallen) + Gone * Whirls * Maths.Radians;
            var place = middle + drift * Gone + Around(turn) * room;
            Station(one, place);
            one.pm?.FastMove(BattleUtil.Flat(place - one.Object.Position) * Math.Min(1, Follows * Time.Delta), false);
            one.Lean(place - middle, 0.04f, up + Hands * up / High);
        }

        if (hanging.Count > 0 && Gone > RiseSeconds + fallen * Between)
        {
            var one = hanging[^1];
            hanging.RemoveAt(hanging.Count - 1);
            var isLast = hanging.Count == 0;
            fallen++;
            Lofted.Begin(one, Way(middle, one.Object.Position, Vector3.UnitX) * FallsOut, 0.3f, FallSeconds, 1, () => Land(one, hero, isLast), up);
            if (isLast && shade != null)
            {
                // One sees it go: it is small before it is out of the picture.
                Tossed.Begin(shade, () => middle + drift * Far + Vector3.UnitY * High * 2, 0, FliesSeconds, 0, () => shade.Destroy());
                GrowTween.Begin(shade, shade.LocalScale, Vector3.Zero, FliesSeconds);
            }
        }
    }

    private void Land(CharacterState one, CharacterState hero, bool isLast)
    {
        Daze(one, hero, Costs);
        Toppled.Begin(one, Way(middle, one.Object.Position, Vector3.UnitZ), Lies);
        if (isLast)
            Say(one, "RainsUmbrellas", 2.5f);
    }
}
