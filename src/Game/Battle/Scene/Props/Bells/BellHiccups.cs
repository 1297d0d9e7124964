/*
 * Works out the hiccup pose afresh from the elapsed time, while Act deals the costs by the same
 * Each and From, so both keep one rhythm.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The fourth bell: all of them have the hiccups. Each one throws them up, and each landing costs them something.</summary>
internal sealed class BellHiccups : BellDeed
{
    private const float Each = 0.8f, Late = 0.13f, Flies = 0.34f, High = 0.5f, Costs = 0.05f, GuestsCosts = 0.01f, WordsSeconds = 0.6f;

    /// <summary>
    /// Place 4 starts at 0.82 seconds, place 5 at 0.3 again.
    /// </summary>
    private float From => 0.3f + Place % 5 * Late;

    protected override Matrix4x4 Draw(float since)
    {
        // Until its first hiccup it holds a cycle's end, where the wobble has faded below 2%.
        var at = since < From ? Each : (since - From) % Each;
        if (at < Flies)
            return Put(0.88f, 1.18f, High * 4 * at / Flies * (1 - at / Flies), middle: 0);
        var lands = MathF.Exp((Flies - at) * 9) * MathF.Cos((at - Flies) * 20);
        return Put(1 + 0.2f * lands, 1 - 0.3f * lands, middle: 0);
    }

    protected override void Act(CharacterState foe, float since)
    {
        if (!IsEach(Each, From))
            return;
        Hurt(Costs, GuestsCosts);
        FightSounds.Tell("hiccup", foe);
        // They take turns: place 1 speaks at hiccups 1, 4 and 7, counted from 0.
        if ((int)((since - From) / Each) % 3 == Place % 3)
            FightWords.Say(foe.Object, TI18N.GetLang("BellHiccup"), WordsSeconds);
    }
}
