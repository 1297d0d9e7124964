using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Each stands on an hour of a great clock and calls it, because its hand has stopped. Whoever strikes one of them has the hand go off: it runs round and sweeps up all hours, one after another.</summary>
internal sealed class StandsOnTheHours : CrowdAct
{
    /// <summary>How far they stand from its middle, so much further it reaches, and how far above the ground it and its hand lie.</summary>
    private const float Wide = 2.1f, Rim = 1.25f, OverGround = 0.05f, HandOver = 0.09f;

    private const float Tall = 1.55f, CallsEvery = 1.1f, HopSeconds = 0.4f, Hops = 0.45f, Trembles = 5, TremblePace = 31;

    /// <summary>The hand goes round once in that time, and on for a while: it has been waiting for so long.</summary>
    private const float Round = 2, Rounds = 2.2f, Ends = 1.4f, FliesHigh = 2, Onwards = 0.8f;

    private readonly List<CharacterState> hours = [];
    private SceneObject hand = null!;
    private Vector3 middle;
    private float top, hopsAt = float.MinValue;
    private int next;

    public override Vector3 Place => middle;

    public override float RoomAbove => 2.2f;

    protected override string Tip => "SetTheClockGoing";

    protected override int Least => 3;

    /// <summary>Which hour it is to be is for whoever plays to choose.</summary>
    protected override bool TakesFeet => true;

    /// <summary>Between two of them, in degrees.</summary>
    private float Apart => 360f / hours.Count;

    protected override void Begin()
    {
        (middle, top) = (Nearer, Maths.Bearing(Ahead));
        hours.AddRange(Crowd);
        Grow(hours, Tall);
        for (var n = 0; n < hours.Count; n++)
            Put(hours[n], middle + Out(n) * Wide);
        var clock = Show("clock_face", middle + Vector3.UnitY * OverGround);
        hand = Show("hour_hand", middle + Vector3.UnitY * HandOver);
        clock.Angles = new Vector3(0, top, 0);
        clock.LocalScale = hand.LocalScale = new Vector3(Wide * Rim / (clock.GetComponent<ModelRenderer>()?.Model.Alive()?.Plain.High.X ?? 1));
    }

    protected override void Play(CharacterState hero)
    {
        Point(MathF.Sin(Time.Seconds * TremblePace) * Trembles);
        if (Speaks(CallsEvery))
        {
            hopsAt = Time.Seconds;
            FightWords.Say(Caller.Object, string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("HourCalled"), Spoken % hours.Count + 1), CallsEvery, () => !IsDecided);
        }

        foreach (var one in Crowd)
        {
            one.pm?.RotateTo(hero.Object.Position);
            one.Lean(Vector3.UnitZ, 0, one == Caller ? Hops * MathF.Sin(Math.Clamp((Time.Seconds - hopsAt) / HopSeconds, 0, 1) * MathF.PI) : 0);
        }
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        Decide(Round + Ends);
        ThirdCamera.Shake(2);
        FightSounds.Tell("bells", one);
        Say(hours[^1], "ClockGoes", Round);
    }

    protected override void GoOn(CharacterState hero)
    {
        var turned = Math.Min(Gone / Round, Rounds) * 360;
        Point(turned);
        for (; next < hours.Count && turned > next * Apart; next++)
        {
            if (hours[next].IsStanding())
                SendOff(hours[next], hero, Out(next) + Maths.RightOf(Out(next)) * Onwards, FliesHigh);
        }
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            one.Lean(Vector3.UnitZ, 0);
    }

    private CharacterState Caller => hours[Math.Max(0, Spoken) % hours.Count];

    /// <summary>It begins just before the first.</summary>
    private void Point(float turned) => hand.Angles = new Vector3(0, top + turned - Apart / 2, 0);

    private Vector3 Out(int n) => Around((top + n * Apart) * Maths.Radians);
}
