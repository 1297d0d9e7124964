using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He leaps at whoever steers, says what hurts him, and goes to pieces; most of them run about. Whoever strikes them counts, aloud; when all are there he puts himself together. While somebody steers they are theirs alone, whomever a blow or a skill meets is counted, one after the other,
/// and one has to run after them. Every so often the furthest comes by itself: whoever steps off the red has it lie before them, and whoever only holds the key is met. Once half of them are counted
/// the others leap into a heap, and one blow counts them all.
/// </summary>
internal sealed class FallsApart(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    /// <summary>What each piece bears, and what it is of him, as shares of his health; to whoever steers it is worth more.</summary>
    private const float Bears = 0.018f, Share = 0.014f, OwnShare = 0.045f;
    private const float Near = 1.3f, RoundSeconds = 14, WordSeconds = 1.2f;

    /// <summary>While somebody steers one sees him whole for so long, and hears why, before he bursts.</summary>
    private const float IsWholeFor = 1.5f;
    private const int FlyFirst = 3, BurstShake = 3;

    /// <summary>Before he is himself again one hears that this was the last; whoever steers has heard them counted while they ran together.</summary>
    private const float LastWord = 0.8f, JustCounted = 0.3f;

    /// <summary>While somebody steers one sees them run together and stand on each other, one after another, before that is him.</summary>
    private const float GatherSeconds = 1.7f, RunSeconds = 0.75f, Next = 0.09f, HopHigh = 1.1f, OnEachOther = 0.5f, ComesFrom = 2.6f;

    /// <summary>Put together in such a hurry he is dizzy for so long, and blows take him down to this share of his health.</summary>
    private const float DizzySeconds = 3.5f, LeftDizzy = 0.61f;

    /// <summary>So far from whoever struck the last one he puts himself together, in one of these ways, in degrees from the one into the picture.</summary>
    private const float FarOff = 2.8f;
    private static readonly float[] Aside = [40, -40, 65, -65, 90, -90];

    /// <summary>Whoever has to chase them has so much time for it.</summary>
    private const float ChaseSeconds = 26;

    /// <summary>Whoever steers has all of them in sight.</summary>
    private static float Further => CharacterManager.IsSteered ? 1.9f : 2.3f;

    /// <summary>So often one leaps at whoever chases them, for the first time after so long. Who has missed lies on its rim for a while.</summary>
    private const float LeapsEvery = 2.6f, LeapsFirst = 2, LeapHigh = 1.6f, LeapSeconds = 0.6f, LiesSeconds = 2.5f, OnItsRim = 0.5f;

    /// <summary>Whoever has just struck one has a moment without red, and whoever sees the others in a heap a longer one.</summary>
    private const float Quiet = 1, QuietHeap = 4;

    /// <summary>They leap together so far from whoever strikes them. Whom one blow meets is counted one after the other.</summary>
    private const float HeapFar = 2.2f, OneByOne = 0.45f;

    /// <summary>What it costs to be met, as a share of all health.</summary>
    private const float LeapCosts = 0.08f;

    /// <summary>Where those who run are bound for. While somebody steers the others only stand there: none strikes but who leaps, and one sees that coming.</summary>
    private readonly List<(float Turn, SceneObject Goal, CharacterState One)> runs = [];
    private readonly List<SceneObject> tower = [];
    private CharacterState? leaps;
    private EffectBossWarn? red;
    private readonly string[] numbers = TI18N.GetLang("CupsCounted").Split('|');
    private Vector3 stands;
    private int counted;
    private string cups = "";
    private float cupSize;
    private float struckAt = float.MinValue, gathersAt, countsAt = float.MinValue, leapsAt = LeapsFirst, liesUntil;
    private bool areMine, isWhole;

    /// <summary>Where those who are left stand close together.</summary>
    private Vector3? heap;

    private static bool AreDancing => HomeBell.IsDance;

    protected override bool IsDone => counted == InAll && Since > (tower.Count > 0 ? MathF.Max(gathersAt + GatherSeconds, struckAt + JustCounted) : struckAt + LastWord);

    /// <summary>Each has been met, though some are still being counted.</summary>
    private bool AreAllMet => others.Count == InAll && others.TrueForAll(static one => !one.IsStanding() || one.Heeds == null);

    /// <summary>One looks at where he comes from.</summary>
    public override IEnumerable<SceneObject> Company => tower;

    /// <summary>One has a look at him first.</summary>
    public override float Calm => tower.Count > 0 ? 1.2f : 0;

    public override bool IsSeenAsThing => tower.Count > 0;

    protected override float Longest => CharacterManager.IsSteered ? ChaseSeconds : base.Longest;

    public override bool IsTrick => true;

    public override bool IsFelt => true;

    /// <summary>They dance, too, and each blow is one of them: one goes on counting.</summary>
    public override string InDance => "";

    public override (float Done, int All) Progress => (counted, InAll);

    public override bool Works => !isWhole;

    public override void Begin()
    {
        base.Begin();
        if (CharacterManager.Steered is not { } hero)
        {
            GameLibrary.SetCsInvisible(Guest, true);
            Call(Bears, PlaceOf);
            return;
        }

        isWhole = areMine = true;
        Middle = BesideOf(hero.Object.Position);
        Mind.LeapTo(Middle, HopHigh);
    }

    private Vector3 PlaceOf(int n) => Around(TurnOf(n), n % 2 == 0 ? Near : Further);

    public override void Play()
    {
        if (isWhole)
        {
            if (leapsAt == LeapsFirst && Since > IsWholeFor)
            {
                leapsAt += IsWholeFor;
                Call(Bears, _ => Middle, Next);
            }

            return;
        }

        if (AreAllMet && tower.Count == 0 && CharacterManager.Steered is { } last)
        {
            red.Alive()?.Cancel(); // won is won
            Gather(BesideOf(last.Object.Position));
        }

        if (CharacterManager.Steered is { } hero)
        {
            areMine = true;
            StandBack();
            LetOneLeap(hero);
            LetThemHeap(hero);
        }
        else if (areMine)
        {
            areMine = false;
            ComeBack();
        }

        foreach (var (turn, goal, one) in runs.Where(run => heap == null && !float.IsNaN(run.Turn)))
            goal.Position = one == leaps ? one.Alive()?.Object.Position ?? goal.Position : Around(turn + Since * 360 / RoundSeconds, Further);
    }

    /// <summary>The first of them have flown off, and nothing holds the others.</summary>
    private void Burst()
    {
        isWhole = false;
        GameLibrary.SetCsInvisible(Guest, true);
        Bang.At(Middle, BurstShake);
    }

    private void LetThemHeap(CharacterState hero)
    {
        if (heap == null)
        {
            if (counted < InAll / 2 || leaps != null && liesUntil == 0 || AreDancing)
                return;
            var place = BesideOf(hero.Object.Position, HeapFar);
            (heap, leapsAt, liesUntil) = (place, Since + QuietHeap, Math.Min(liesUntil, Since));
            foreach (var one in others.Where(static one => one.IsStanding()))
                Lofted.Begin(one, place - one.Object.Position, HopHigh, RunSeconds, 1);
        }

        foreach (var (_, goal, one) in runs)
            goal.Position = one == leaps ? one.Alive()?.Object.Position ?? goal.Position : heap.Value;
    }

    private void LetOneLeap(CharacterState hero)
    {
        if (leaps.IsStanding() && liesUntil > 0)
            leaps.Pose(leaps.Object.Forward, OnItsRim, 0);
        if (liesUntil > 0 && Since > liesUntil || !leaps.IsStanding())
        {
            leaps.Alive()?.Lean(Vector3.UnitZ, 0);
            (leaps, liesUntil) = (null, 0);
        }

        if (leaps != null || Since < leapsAt || AreDancing || !EffectBossWarn.MayAim || runs.Where(static run => !float.IsNaN(run.Turn) && run.One.IsStanding() && (Camera.Main == null || BattleUtil.IsInView(run.One.Object.Position))).Select(static run => run.One).MaxBy(one => Between(one.Object.Position, hero.Object.Position)) is not { } next)
            return;
        (leaps, leapsAt) = (next, Since + LeapsEvery);
        var place = hero.Object.Position;
        red = ComeBackAt(hero, LeapCosts * hero.maxHp, ends: isMet =>
        {
            if (!IsOver)
                liesUntil = Since + (isMet ? 0.1f : LiesSeconds);
        });
        red.Together = [next]; // its own, not his who is hidden meanwhile
        next.CallLater(() =>
        {
            if (!IsOver && next.IsStanding())
                Lofted.Begin(next, place - next.Object.Position, LeapHigh, LeapSeconds, 1);
        }, ComesBackIn - LeapSeconds);
    }

    public override void End()
    {
        base.End();
        foreach (var (_, goal, _) in runs)
            goal.Destroy();
        others.ForEach(Free);
        if (areMine)
            ComeBack();
        GameLibrary.SetCsInvisible(Guest, false);
        if (tower.Count > 0)
            Mind.Move(stands);
        else if (CharacterManager.Steered is { } hero)
            Mind.Move(BesideOf(hero.Object.Position));
        tower.ForEach(static cup => cup.Destroy());
        Mind.Rise();
        if (tower.Count > 0)
            Mind.LieOpen("stagger", DizzySeconds, LeftDizzy);
    }

    /// <summary>The last cup was anywhere: he comes back beyond and beside whoever struck it, and hides neither them nor what is red. The picture goes there with him, and the cups before him.</summary>
    private void Gather(Vector3 place)
    {
        (stands, gathersAt) = (Guest.Object.Position = place, Since);
        var high = 0f;
        foreach (var (n, one) in others.Index())
        {
            var from = Ground(place + Maths.Towards(TurnOf(n), ComesFrom), 1, place);
            if (one != null)
            {
                from = Between(one.Object.Position, place) < 2 * ComesFrom ? one.Object.Position with { Y = place.Y } : from;
                GameLibrary.SetCsInvisible(one, true);
            }

            var cup = Show(cups, from, cupSize);
            tower.Add(cup);
            var top = place + Vector3.UnitY * high;
            high += ThirdCamera.HeightOf(cup) * OnEachOther;
            Mind.CallLater(() =>
            {
                if (cup.Alive() != null)
                    Tossed.Begin(cup, () => top, HopHigh, RunSeconds, 1, () => FightSounds.Tell("bump", Guest));
            }, n * Next);
        }
    }

    /// <summary>Of the places that lie on his floor the one nearest to its middle.</summary>
    private Vector3 BesideOf(Vector3 hero, float far = FarOff) => Aside.Select(turn => hero + Vector3.Transform(IntoPicture, Maths.Turn(turn, Vector3.UnitY)) * far)
        .Where(place => Between(Ground(place, 0.5f, hero), hero) > far / 2).DefaultIfEmpty(Ground(Beyond(FarOff / 2), 1, Middle)).MinBy(place => Between(place, Middle));

    /// <summary>Friends leave them to whoever steers.</summary>
    private static bool Counts(CharacterState? attacker) => CharacterManager.Steered is not { } hero || attacker == hero;

    /// <summary>Whoever is met has been counted, however light the blow.</summary>
    private void Take(CharacterState one, CharacterState attacker)
    {
        if (attacker != CharacterManager.Steered || one.Heeds == null)
            return;
        leapsAt = Math.Max(leapsAt, Since + Quiet);
        foreach (var met in heap == null ? [one] : others.Where(static other => other.IsStanding() && other.Heeds != null).OrderBy(other => other != one).ToArray())
        {
            Free(met);
            struckAt = countsAt = Math.Max(Since, countsAt + OneByOne);
            if (countsAt > Since)
                met.CallLater(() => Count(met, attacker), countsAt - Since);
            else
                Count(met, attacker);
        }
    }

    private static void Count(CharacterState one, CharacterState attacker)
    {
        if (!one.IsStanding())
            return;
        (one.Braced, one.Paced, one.Keeps) = (1, 1, 0);
        one.Hp((int)one.maxHp, HUDType.DamagePlayer, false, attacker, false);
    }

    private static void Free(CharacterState one)
    {
        if (one != null)
            one.Heeds = null;
    }

    protected override void Join(CharacterState one)
    {
        one.Heeds = Counts;
        (cups, cupSize) = (one.GetMobaName(), one.Object.LocalScale.X);
        one.OnBeAttack += attacker => Take(one, attacker);
        if (isWhole && others.Count == FlyFirst)
            Burst();
        var place = one.Object.Position;
        if (Between(place, Middle) < Near / 2)
        {
            place = PlaceOf(others.Count - 1);
            Lofted.Begin(one, place - Middle, HopHigh, RunSeconds, 1);
        }

        var stands = others.Count % 2 != 0;
        if (stands && !CharacterManager.IsSteered || one.GetComponent<Monster_AI>() is not { } legs)
            return;
        var goal = Goal(place);
        runs.Add((stands ? float.NaN : TurnOf(others.Count - 1) + 360 / RoundSeconds, goal, one));
        legs.StartEscape(goal);
    }

    protected override void Lose(CharacterState one)
    {
        if (CharacterManager.Steered is { } hero && counted < numbers.Length)
            FightWords.Say(hero.Object, numbers[counted], WordSeconds);
        counted++;
        Guest.SetCurrentHp(Math.Max(1, Guest.currentHp - (int)((areMine ? OwnShare : Share) * Guest.maxHp)));
        Mind.Hush();
    }

    private float TurnOf(int n) => n * 360f / InAll;
}
