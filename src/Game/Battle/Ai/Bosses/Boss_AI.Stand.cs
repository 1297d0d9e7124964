using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// His last stand: at a third of his bar he gives all he has. Nobody gets past that by striking, and whoever gets away from it ends him with one blow.
public partial class Boss_AI
{
    /// <summary>He has risen for the last time, in whatever way is his.</summary>
    public bool IsAtHisStand => Turn is TakesHisStand;

    /// <summary>What he has marked comes from where he stands: until it is down, or he runs along it, no blow drives him away from there.</summary>
    internal bool HoldsHisGround => leap != null || IsAtHisStand && IsMarking;

    /// <summary>It is still to come, or he is at it.</summary>
    internal bool AwaitsStand => CharacterManager.IsSteered && !HasGivenAll && (IsAtHisStand || acts.Any(act => act.turn == BossTurnKind.TakesHisStand && IsMeant(act)));

    /// <summary>Nothing of his is left: the next blow of the player's takes all of his bar, and is the greatest of the fight.</summary>
    internal bool HasGivenAll { get; private set; }

    /// <summary>His last joke has been told: what is left of his fight is the blow behind it.</summary>
    public bool HasShownAll => HasGivenAll || Turn == null && !HasMissed && !GoesOn && !ToCome.Any(static act => act.turn != BossTurnKind.None);

    /// <param name="looks">The clip that shows it.</param>
    internal void GiveAll(string looks, float seconds)
    {
        HasGivenAll = true;
        Rolling.Startle(thisCs);
        FightSounds.Tell("shield-breaks", thisCs);
        EndRest();
        BeginRest(looks, seconds);
    }

    /// <summary>That blow throws him back, to where he comes from next: no further than a pace past the rim of his floor, and not below the buttons: one sees him.</summary>
    internal void ThrowBack(CharacterState hero)
    {
        const float far = 2.4f, near = 1, buttons = 0.22f;
        Land(); // what he was about to set out for is over
        EndRest();
        Crash(ActShake);
        var (from, way) = (Object.Position, BattleUtil.Flat(Object.Position - hero.Object.Position));
        if (way == default)
            return;
        way = Vector3.Normalize(way);
        var to = from + way * far; // the same way leads him back
        for (var length = far; length > near && !(IsOnStage(to) && IsOverButtons(to)); length -= Back)
            to = from + way * length;
        if (Navigation.Ray(from, to, out var edge, Navigation.WalkMask))
            to = edge.Position - way * BeforeEdge;
        if (Navigation.Nearest(to, out var place, near))
            Move(place);

        static bool IsOverButtons(Vector3 place) => Camera.Main == null || Camera.Main.ToViewport(place).Y > buttons;
    }

    /// <summary>What comes along the ground needs some before and beyond the hero, or the edge would cut its lane off: where he hasn't any he leaps to the nearest place that has.</summary>
    /// <param name="rolls">He needs a run-up, too: one wants to see him roll.</param>
    /// <returns>He has leapt.</returns>
    internal bool TakesRoom(CharacterState hero, bool rolls)
    {
        const float runUp = 1.8f, hides = 0.6f, wide = 1.2f, narrow = 0.5f;
        const int directions = 12;
        var far = rolls ? 3.4f : 2.6f;
        var here = hero.Object.Position;
        if (HasRoom(Object.Position, wide, wide))
            return false;
        var around = Enumerable.Range(0, directions).Select(n => here + Maths.Towards(n * 360f / directions, far)).OrderBy(place => Vector3.Distance(place, Object.Position)).ToArray();
        var to = around.FirstOrDefault(place => HasRoom(place, wide, wide), around.FirstOrDefault(place => HasRoom(place, narrow, -PastHero), Object.Position)); // with the edge behind one the lane ends there
        if (to == Object.Position)
            return false;
        Move(to);
        return true;

        bool HasRoom(Vector3 from, float half, float beyond)
        {
            var way = BattleUtil.Flat(here - from);
            if (way == default || rolls && (way.Length() < runUp || Math.Abs(Vector3.Dot(Vector3.Normalize(way), ThirdCamera.Into)) > hides))
                return false; // nor does he wait between the hero and the eye, or roll out of the picture below
            var (whole, aside) = (way + Vector3.Normalize(way) * (PastHero + beyond), Vector3.Normalize(Maths.RightOf(way)) * half);
            return new[] { -aside, aside }.All(side => !Navigation.Ray(here, from + side, out _, Navigation.WalkMask) && !Navigation.Ray(from + side, from + side + whole, out _, Navigation.WalkMask));
        }
    }

    /// <summary>Who has run past somebody at the rim of his floor may stand behind anything: he leaps back to where one sees him.</summary>
    internal void LeapBack()
    {
        var (middle, far) = StandsAround;
        if (!IsOnStage(Object.Position) && Navigation.Nearest(middle + Vector3.Normalize(BattleUtil.Flat(Object.Position - middle)) * (far / 2), out var place, far))
            Move(place); // between the middle and whom he is after: the picture needn't follow him far
    }

    /// <summary>Also where something is guarded: by then it is out of it.</summary>
    private (Vector3 Middle, float Far) StandsAround => Floor ?? (MiddleOfFloor, Follows);

    /// <summary>On his floor, or no further than a pace past its rim.</summary>
    private bool IsOnStage(Vector3 place)
    {
        const float outside = 1;
        return IsChasing || BattleUtil.ReachPos(place, StandsAround.Middle, StandsAround.Far + outside);
    }

    /// <summary>So long his marks still come down.</summary>
    internal float MarksFor => marksEnd - Time.Seconds;

    /// <summary>None of them does any more.</summary>
    internal void EndMarks() => marksEnd = Time.Seconds;

    /// <summary>What his fight was about is in it, too.</summary>
    private TakesHisStand Stand(BossActNode act) => trick switch
    {
        BossTurnKind.Bowls => new BowlsOnceMore(this, thisCs, act),
        BossTurnKind.Chases => new Pelts(this, thisCs, act, "cake_piece"),
        BossTurnKind.Confiscates => new InspectsOnceMore(this, thisCs, act),
        BossTurnKind.DigsIn => new DigsInOnceMore(this, thisCs, act),
        BossTurnKind.HasToSneeze => new SneezesOnceMore(this, thisCs, act),
        BossTurnKind.Hides => new GuessesOnceMore(this, thisCs, act),
        BossTurnKind.HoldsOn => new HoldsOnOnceMore(this, thisCs, act),
        BossTurnKind.Mops => new SlidesOnceMore(this, thisCs, act),
        BossTurnKind.RunsDry => new ShowersOnceMore(this, thisCs, act),
        BossTurnKind.RunsOutOfThread => new RunsRoundOnceMore(this, thisCs, act),
        BossTurnKind.Toasts => new Pelts(this, thisCs, act, Toasts.Slice),
        BossTurnKind.TurnsHerBack => new TestsOnceMore(this, thisCs, act),
        BossTurnKind.WantsTheLight => new SeesALight(this, thisCs, act),
        _ => new TakesHisStand(this, thisCs, act),
    };
}
