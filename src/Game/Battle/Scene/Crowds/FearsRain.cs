using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Umbrellas hate to get wet. There is one cloud, and they all squeeze under a sunshade: whoever strikes one of them has it fly off, and they stand in the rain.</summary>
internal sealed class FearsRain : CrowdAct
{
    /// <summary>One sees them squeeze for a moment before anything happens.</summary>
    private const float Reads = 1;

    /// <summary>So far from the pole they stand, push each other to and fro, and go round it.</summary>
    private const float Room = 0.75f, Push = 0.28f, PushPace = 3.2f, Round = 0.25f;

    /// <summary>The cloud hangs a little behind the shade: one looks from above.</summary>
    private const float Above = 0.4f, Behind = 0.45f, CloudSize = 1.2f, ShadeSize = 1.1f, Bob = 0.07f, BobPace = 2;

    private const float DropsApart = 0.5f, FallPace = 4, OnShade = 0.25f, ShadeShare = 0.85f;
    private const float Far = 5, FliesHigh = 1, FliesSeconds = 1.1f, Turns = 1.5f, Shower = 4, Soaked = 0.45f, SaysEvery = 4;

    private static readonly Vector3 Wet = new(0.25f, 0.5f, 1);

    private SceneObject shade = null!, cloud = null!, rain = null!;
    private Vector3 middle;
    private float high;
    private float wetAt = float.MaxValue, saidAt;
    private bool isTold;

    public override SceneObject? Beckons => IsSeen && !IsDecided ? Beside(Nearest(Crowd)) : null;

    protected override bool IsDecided => wetAt < float.MaxValue;

    protected override string Tip => "SendOffTheShade";

    protected override void Begin()
    {
        middle = Middle;
        var scene = SceneBaseManager.instance!.Object;
        (shade, cloud, rain) = (Show("sunshade", scene, middle, ShadeSize), Show("rain_cloud", scene, middle, CloudSize), Show("rain_drops", scene, middle));
        high = ThirdCamera.HeightOf(shade);
    }

    protected override void Play(CharacterState hero)
    {
        cloud.Position = middle + (ThirdCamera.instance.Alive()?.IntoPicture ?? Vector3.UnitZ) * (IsDecided ? 0 : Behind) + Vector3.UnitY * (high + Above + Bob * MathF.Sin(Time.Seconds * BobPace));
        var fallen = Time.Seconds * FallPace % DropsApart;
        // On the shade it stops; without it, it reaches the ground.
        rain.LocalScale = new Vector3(1, IsDecided ? 1 : OnShade, 1);
        rain.Position = middle + Vector3.UnitY * ((IsDecided ? 0 : high * ShadeShare) - fallen * rain.LocalScale.Y);
        if (IsDecided)
        {
            foreach (var skin in Crowd.SelectMany(static one => one.GetSkins()))
                skin.Alive()?.Dye(Wet, Soaked);
            if (Time.Seconds > wetAt + Shower)
                End();
            return;
        }

        for (var n = 0; n < Crowd.Count; n++)
        {
            var turn = 2 * MathF.PI * n / Crowd.Count + Time.Seconds * Round;
            var off = Room + Push * MathF.Sin(Time.Seconds * PushPace + n * 2);
            Station(Crowd[n], middle + new Vector3(MathF.Sin(turn), 0, MathF.Cos(turn)) * off);
            Crowd[n].pm?.RotateTo(middle);
        }

        if (!IsSeen || Time.Seconds < saidAt + SaysEvery)
            return;
        saidAt = Time.Seconds;
        Say(Nearest(Crowd), isTold ? "SqueezeUp" : "IsItACloud");
        isTold = true;
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (!IsDecided && Since > Reads)
            SendOff(one, hero);
    }

    protected override void OnEnd()
    {
        foreach (var thing in new[] { shade, cloud, rain })
            thing.Alive()?.Destroy();
    }

    private void SendOff(CharacterState one, CharacterState hero)
    {
        wetAt = Time.Seconds;
        var away = middle + Ahead * Far + Vector3.UnitY * FliesHigh;
        Tossed.Begin(shade, () => away, FliesHigh, FliesSeconds, Turns, () => shade.Destroy());
        FightSounds.Tell("spring", one);
        ThirdCamera.instance.Alive()?.DoShake(1);
        foreach (var other in Crowd.ToArray())
            Daze(other, hero);

        Say(one, "GotWet", 2.5f);
    }
}
