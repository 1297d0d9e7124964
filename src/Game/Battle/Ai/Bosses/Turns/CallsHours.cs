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
    private const float Begins = 1.6f, Period = 3.9f, HandSeconds = 0.8f, WordsSeconds = 2.4f, OverFloor = 0.12f;

    private readonly int calls = CharacterManager.IsSteered ? 4 : 2;
    private SceneObject hand = null!;
    private float from, to;
    private int called;
    private bool hasStruck = true;

    protected override bool IsDone => called == calls && Since > TimeOf(calls);

    protected override string Tip => "TurnCallsHours";

    private float OfCall => Since - TimeOf(called - 1);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        Mind.PutUp(Middle);
        hand = new SceneObject("Hand", Guest.Object.Parent) { Position = Middle + Vector3.UnitY * OverFloor };
        hand.AddComponent<ModelRenderer>().Model = Resources.Load<Model>("models/hour_hand");
    }

    public override void Play()
    {
        if (called < calls && Since > TimeOf(called))
            Call();
        if (called == 0)
            return;
        var share = Math.Clamp(OfCall / HandSeconds, 0, 1);
        hand.Angles = new Vector3(0, Maths.Lerp(from, to, share * share * (3 - 2 * share)), 0);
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
        var hours = Chance.Range(Nearest, Furthest + 1) * (Chance.Range(0, 2) == 0 ? 1 : -1);
        (from, to, hasStruck) = (to, to + hours * 360f / Hours, false);
        called++;
        var hour = ((int)MathF.Round(to * Hours / 360) % Hours + Hours - 1) % Hours + 1;
        Mind.Speak(string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("HourCalled"), hour), WordsSeconds);
    }
}
