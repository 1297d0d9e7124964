/*
 * Calls up a ring of hats, one of which is secretly picked as his while he himself is invisible.
 * Play swaps the hats' goals three times, then lets them be struck. Losing the picked hat ends the
 * turn as found, and losing another lays the act's marks.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// On auto he hides under one of several hats, which change places. Under each other one there is only what he does to whoever guesses wrong. Whoever steers meets
/// <see cref="HidesUnderAHat"/>.
/// </summary>
internal sealed class Hides(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    private const float Bears = 0.012f, Far = 2.1f, Begins = 1.2f, Period = 0.9f, Astonished = 7;
    private const int Changes = 3;

    private readonly List<SceneObject> places = [];
    private int his = -1, changes;
    private bool isFound;

    protected override bool IsDone => isFound || AreCalm;

    public override bool IsAnswered => isFound;

    public override bool IsTrick => true;

    /// <summary>
    /// Swaps start after 1.2, 2.1 and 3.0 seconds; from 3.9 on, the last has had its period too.
    /// </summary>
    private bool MayBeFound => changes == Changes && Since > Begins + Changes * Period;

    public override void Begin()
    {
        base.Begin();
        // An index into others, so it holds only while that list keeps its order.
        his = Chance.Range(0, InAll);
        GameLibrary.SetCsInvisible(Guest, true);
        Call(Bears, n => Around(n * 360f / InAll, Far));
    }

    public override void Play()
    {
        // The swaps below index places up to InAll, so all must have joined first.
        if (others.Count < InAll)
            return;
        if (changes < Changes && Since > Begins + changes * Period)
        {
            changes++;
            // The second draw is a step of at least 1, so both differ: of four, 3 and step 2 give
            // 1.
            var (one, other) = (Chance.Range(0, InAll), Chance.Range(1, InAll));
            other = (one + other) % InAll;
            (places[one].Position, places[other].Position) = (places[other].Position, places[one].Position);
        }

        foreach (var hat in others)
        {
            if (hat != null)
                hat.Invincible = !MayBeFound;
        }
    }

    public override void End()
    {
        base.End();
        foreach (var thing in places)
            thing.Destroy();
        GameLibrary.SetCsInvisible(Guest, false);
        Mind.Rise();
        if (!isFound)
            return;
        Rolling.Startle(Guest);
        Mind.Outwit(null, Astonished);
    }

    protected override void Join(CharacterState one)
    {
        one.Invincible = true;
        places.Add(Goal(one.Object.Position));
        one.GetComponent<Monster_AI>()?.StartEscape(places[^1]);
    }

    protected override void Lose(CharacterState one)
    {
        if (others.IndexOf(one) == his)
        {
            isFound = true;
            // Brings him to the hat before End shows him again.
            Mind.Move(one.Object.Position);
            return;
        }

        Mind.LayMarks(Act);
    }
}
