using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The third time it won't come out, and he asks for it himself: each blow on his back fills him further. After the last the ground around him is red, and then it is over, nothing comes of it. Nearly:
/// whoever has stepped off it, and is in no hurry to come back, sees friends be black from head to foot.
/// </summary>
internal sealed class CannotSneeze(Boss_AI mind, CharacterState guest, BossActNode act) : Sneezes(mind, guest, act)
{
    private const int Blows = 3;

    /// <summary>One counts in so many seconds, costs him so much of all health, and is heard by how full he is. The first does once one has read what he wants: whoever is striking him anyway sees what it is for.</summary>
    private const float Apart = 0.3f, EachCosts = 0.02f, Reads = 0.8f;

    /// <summary>So wide is what comes of it, so long he draws breath, and so long nothing comes of it. His shoulders have dropped, and so soon before it he knows better.</summary>
    private const float Wide = 2.3f, Draws = 1.1f, Nothing = 1.4f, Knows = 0.3f;

    /// <summary>Whoever doesn't strike sees him come to them for it, but no nearer to the crates than this from the middle, and after so long it comes by itself.</summary>
    private const float Follows = 1, Patience = 7;

    /// <summary>How full he is before the first blow, and how fast one sees him swell.</summary>
    private const float Begins = 0.25f, Pace = 3;

    /// <summary>From further away than this a key takes one to his back.</summary>
    private const float LeapsFrom = 1.6f;

    private EffectBossWarn? red;
    private int blows;
    private float held, fullAt = float.MaxValue;
    private bool hasSaidSo;

    protected override int Times => 2;

    protected override float Waits => 20;

    /// <summary>It comes until nobody stands in its way.</summary>
    public override bool ComesAgain => IsMet;

    public override bool TakesBlows => !IsFull;

    public override (float Done, int All) Progress => IsFull ? default : (blows, Blows);

    protected override string Tip => IsFull ? "" : "TurnCannotSneeze";

    public override SceneObject? ToStrike => !IsFull && CharacterManager.Steered is { } hero && Between(hero.Object.Position, Guest.Object.Position) >= LeapsFrom ? Guest.Object : null;

    public override Vector3? GoesTo => IsFull || CharacterManager.Steered is not { } hero ? null : Maths.MoveTowards(Middle, hero.Object.Position, Follows);

    private bool IsFull => fullAt < float.MaxValue;

    public override void Begin()
    {
        base.Begin();
        Middle = Ground(Mind.MiddleOfFloor, 1, Guest.Object.Position); // far from all crates
        Mind.Move(Middle);
    }

    public override void Play()
    {
        if (HasSneezed)
        {
            Fly();
            return;
        }

        var isOver = Time.Seconds > fullAt + Draws;
        held = Maths.MoveTowards(held, isOver ? 0 : Begins + (1 - Begins) * blows / Blows, Pace * Time.Delta);
        Swell(held);
        if (!IsFull)
        {
            StandBack();
            if (Since > Patience)
                Fill();
            return;
        }

        foreach (var friend in Friends)
            Await(friend, isOver ? Guest.Object.Position : Beyond(-2, 1.4f)); // they think that it is over
        if (isOver && !hasSaidSo)
        {
            hasSaidSo = true;
            Say("SneezeIsOver", Nothing);
            Mind.Break(Wreck.Sags, Nothing - Knows);
        }

        if (Time.Seconds > fullAt + Draws + Nothing)
            Sneeze(red);
    }

    public override void End()
    {
        base.End();
        red.Alive()?.Object.Destroy();
    }

    protected override bool IsHidden(Vector3 place) => Between(place, Guest.Object.Position) > Wide;

    protected override void Struck(CharacterState hero)
    {
        if (IsFull || Since < Reads || !IsNewBlow(Apart))
            return;
        blows++;
        CostPlainly(EachCosts);
        Bang.Flatten(Guest);
        ThirdCamera.Shake(blows);
        if (blows == Blows)
            Fill();
    }

    private void Fill()
    {
        const float sooner = 0.05f;
        (fullAt, blows) = (Time.Seconds, Blows);
        Middle = Guest.Object.Position;
        red = Goal(Middle).AddComponent<EffectBossWarn>();
        red.Init(AISkillHandler.GetNode(RedCircle)!, Guest, Middle, Draws + Nothing + sooner, size: new Vector2(Wide), lands: NoteMet);
        FightSounds.Tell("rush", Guest);
    }
}
