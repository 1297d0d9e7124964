/*
 * Stiffens the boss for the whole turn while helpers attack in her place: Begin calls them into a
 * ring around the middle, Play lays marks from one standing helper per Period, and End lifts the
 * stiffness.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>She stands stiff and listens, while others sing for her from all sides: what they sing goes straight across the hall, until they are silent.</summary>
internal sealed class Listens(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const float Bears = 0.014f, OnAuto = 0.028f, Far = 3.2f, Period = 2.3f, Stiff = 0.8f;

    private float nextAt = 1.5f;
    private int verse;

    protected override bool IsDone => AreCalm;

    protected override string Tip => "TurnListens";

    public override void Begin()
    {
        base.Begin();
        Stiffen(Stiff);
        // The places are spread evenly: with InAll at 3, neighbours stand 120 degrees apart.
        Call(CharacterManager.IsSteered ? Bears : OnAuto, n => Around(n * 360f / InAll + 60, Far));
    }

    public override void Play()
    {
        // With nobody standing nextAt stays put, so whoever stands next sings at once.
        if (Since < nextAt || others.FindAll(static one => one.IsStanding()) is not { Count: > 0 } singers)
            return;
        nextAt = Since + Period;
        // The remainder counts only those standing now: verse 4 picks index 1 of three, but index
        // 0 of two.
        Mind.LayMarks(Act, singers[verse++ % singers.Count].Object.Position);
    }

    public override void End()
    {
        base.End();
        Stiffen(0);
        Rolling.Startle(Guest);
    }

    protected override void Join(CharacterState one) => one.GetComponent<Monster_AI>()?.StartEscape(one.Object);

    private void Stiffen(float share) => Guest.GetComponent<ModelRenderer>().Alive()?.Stone = share;
}
