using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She stands in the middle of her clock and calls hours. The hand goes there, and then all of the clock strikes but the place of that hour. When nothing is left to
/// call she doesn't know what time it is, and finds out whom she has called.
/// </summary>
internal sealed class CallsHours(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const int Hours = 12, Nearest = 2, Furthest = 3;

    /// <summary>What lies so close around the far end of her clock she hides from whoever has to go there.</summary>
    private const float Hidden = 45;
    private const float Begins = 1.6f, Period = 3.9f, HandSeconds = 0.8f, WordsSeconds = 2.4f, OverFloor = 0.12f;

    private readonly bool isSteered = CharacterManager.IsSteered;
    private SceneObject hand = null!;
    private float from, to = CharacterManager.IsSteered ? 180 : 0;
    private int called;
    private bool hasStruck = true;

    private int Calls => isSteered ? 4 : 2;

    protected override bool IsDone => called == Calls && Since > TimeOf(Calls);

    protected override string Tip => "TurnCallsHours";

    private float OfCall => Since - TimeOf(called - 1);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Middle);
        hand = Show("hour_hand", Middle + Vector3.UnitY * OverFloor);
    }

    public override void Play()
    {
        if (called < Calls && Since > TimeOf(called))
            Call();
        var share = Math.Clamp(OfCall / HandSeconds, 0, 1);
        hand.Angles = new Vector3(0, Maths.Lerp(from, to, Maths.Smooth(share)), 0);
        if (isSteered)
            Guest.Object.Angles = hand.Angles;
        if (hasStruck || share < 1)
            return;
        hasStruck = true;
        Mind.LayMarks(Act, Middle, to);
    }

    public override void End()
    {
        base.End();
        hand.Destroy();
        Mind.Move(Middle);
        Rolling.Startle(Guest);
    }

    private static float TimeOf(int call) => Begins + call * Period;

    private void Call()
    {
        var way = Chance.Range(Nearest, Furthest + 1) * (Chance.Range(0, 2) == 0 ? 1 : -1) * 360f / Hours;
        (from, to, hasStruck) = (to, isSteered && MathF.Abs(MathF.IEEERemainder(to + way, 360)) < Hidden ? to - way : to + way, false);
        called++;
        var hour = ((int)MathF.Round(to * Hours / 360) % Hours + Hours - 1) % Hours + 1;
        Mind.Speak(string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("HourCalled"), hour), WordsSeconds);
    }
}
