using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Waiters, each with plates on the head, and none may fall: whoever is struck throws them to one who has more, and flies off without them. In the end one of them has all, and that is too much: the tower comes down
/// on whoever has built it, unless they take a step aside.
/// </summary>
internal sealed class PassesPlates : CrowdAct
{
    private const int Each = 2;
    private const float Larger = 1.35f;

    /// <summary>They hurry past each other in two rows.</summary>
    private const float Gap = 0.8f, Hurry = 1.1f, HurryPace = 1.1f, Rows = 0.6f;

    private const float Thick = 0.085f, Wobbles = 0.01f, WobblePace = 4;
    private const float FliesHigh = 0.8f, FliesSeconds = 0.45f, Between = 0.04f, Falls = 2.4f, LiesSeconds = 2;

    /// <summary>From so far above the ground each of them clatters down, on its rim.</summary>
    private const float ClattersFrom = 0.35f, Tilted = 1.07f;

    /// <summary>The tower sways, leans more and more, and comes down so wide, and a little beyond whom it is for.</summary>
    private const float SwaysMore = 1.5f, Leans = 0.09f, Wide = 0.75f, Further = 1.3f, Furthest = 5;

    private const float SaysEvery = 6, SaysFor = 1.8f, Stares = 1.2f;

    private readonly Dictionary<CharacterState, List<SceneObject>> hands = [];
    private Vector3 middle, way, falls;
    private EffectBossWarn? red;
    private float busyUntil, far;
    private int passed, blows;

    protected override SceneObject? Goal => Beside(Nearest(hands.Keys.Where(one => one != Laden)));

    protected override string Tip => "StrikeTheWaiters";

    public override (float Done, int All) Progress => (passed, blows);

    /// <summary>Who has most of them.</summary>
    private CharacterState? Laden => hands.Keys.Where(static one => one.IsStanding()).MaxBy(one => hands[one].Count);

    protected override void Begin()
    {
        middle = Nearer;
        way = Maths.RightOf(Ahead);
        Grow(Crowd, Larger);
        foreach (var one in Crowd)
            hands[one] = [.. Enumerable.Range(0, Each).Select(_ => Show("dinner_plate", one.Object.Position, Larger))];
        blows = hands.Count - 1;
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], PlaceOf(n, n % 2 == 0 ? 1 : -1));
    }

    protected override void Play(CharacterState hero)
    {
        Carry(Wobbles);
        if (passed == 0 && Speaks(SaysEvery))
            Say(Laden, "PlatesAreCounted", SaysFor);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Time.Seconds < busyUntil || !hands.ContainsKey(one))
            return;
        busyUntil = Time.Seconds + FliesSeconds;
        var next = one == Laden || Laden == null ? Nearest(hands.Keys, one) : Laden;
        if (next == null)
            return;
        Throw(one, next, hero);
        if (hands.Count > 1)
        {
            Say(next, "CatchesPlates" + Math.Min(1, passed++), 1.2f);
            return;
        }

        passed = blows;
        Decide(FliesSeconds + RedFor);
        Say(next, "CatchesPlates2", RedFor);
    }

    /// <summary>There they all are, and lean further and further towards whoever wanted it so.</summary>
    protected override void GoOn(CharacterState hero)
    {
        if (red == null && Gone > FliesSeconds && Laden is { } one && EffectBossWarn.MayAim)
        {
            falls = Way(one.Object.Position, hero.Object.Position, -Ahead);
            far = Math.Min(Furthest, BattleUtil.V3ToV2Dis(one.Object.Position, hero.Object.Position) + Further);
            red = AimAt(hero, one, one.Object.Position, RedFor, _ => Crash(one, hero), new Vector2(Wide, far), Maths.Bearing(falls));
            red.Outlives = true; // plates fall, whoever has held them
        }

        Carry(red == null ? Wobbles * SwaysMore : Wobbles / SwaysMore);
    }

    protected override void Finish(CharacterState hero)
    {
        if (Laden is { } one && red.Alive() == null)
            Crash(one, hero);
        else if (hands.Count == 0)
            EndAndGoHome(hero);
    }

    protected override void OnEnd() => DropAll();

    private void DropAll()
    {
        foreach (var plate in hands.Values.SelectMany(static plates => plates))
            Drop(plate);
        hands.Clear();
    }

    private Vector3 PlaceOf(int n, int row) =>
        middle + way * ((n - (hands.Count - 1) / 2f) * Gap + row * Hurry * MathF.Sin(Time.Seconds * HurryPace)) + Vector3.Cross(Vector3.UnitY, way) * (row * Rows);

    private void Carry(float wobbles)
    {
        var n = 0;
        foreach (var (one, plates) in hands)
        {
            if (!one.IsStanding())
                continue;
            Station(one, red == null ? PlaceOf(n, n % 2 == 0 ? 1 : -1) : one.Object.Position);
            var head = ThirdCamera.FootOf(one.Object) + Vector3.UnitY * ThirdCamera.HeightOf(one.Object);
            for (var i = 0; i < plates.Count; i++)
                plates[i].Position = head + Vector3.UnitY * (i * Thick) + way * (wobbles * i * i / 2 * MathF.Sin(Time.Seconds * WobblePace + n)) + falls * (Leans * i * Gone * Gone / RedFor);
            n++;
        }
    }

    private void Throw(CharacterState one, CharacterState next, CharacterState hero)
    {
        hands.Remove(one, out var plates);
        for (var i = 0; i < plates!.Count; i++)
        {
            var plate = plates[i];
            Tossed.Begin(plate, () => next == null ? plate.Position : ThirdCamera.FootOf(next.Object) + Vector3.UnitY * ThirdCamera.HeightOf(next.Object), FliesHigh, FliesSeconds + i * Between, 1, () => Catch(next, plate));
        }

        SendOff(one, hero, Way(hero.Object.Position, one.Object.Position, Ahead));
    }

    private void Catch(CharacterState next, SceneObject plate)
    {
        if (!IsOver && next != null && hands.TryGetValue(next, out var plates))
            plates.Add(plate);
        else if (!IsOver && Laden is { } other)
            hands[other].Add(plate);
        else
            Drop(plate);
    }

    /// <summary>One after the other, all along the way that was red.</summary>
    private void Crash(CharacterState one, CharacterState hero)
    {
        if (!hands.Remove(one, out var plates))
            return;
        foreach (var (n, plate) in plates.Index())
        {
            var to = one.Object.Position + falls * (far * (n + 1) / plates.Count) + way * Looks.Range(-Wide / 2, Wide / 2) + Vector3.UnitY * ClattersFrom;
            Tossed.Begin(plate, () => to, FliesHigh / 2, FliesSeconds / 2 + n * Between / 2, Tilted, () =>
            {
                Rolling.Dust(to);
                plate.Destroy(); // the last bit it falls as what it is made of does, and stays there
            });
        }

        ThirdCamera.Shake(2);
        FightSounds.Tell("shield-breaks", one);
        Say(one, "PlatesAreDown", 2.5f);
        Decide(Stares);
    }

    private void Drop(SceneObject plate)
    {
        var place = plate.Position with { Y = SceneBaseManager.instance.Alive() is null ? 0 : plate.Position.Y };
        var to = place + new Vector3(Looks.Range(-Falls, Falls), 0, Looks.Range(-Falls, Falls));
        to = Navigation.Nearest(to, out var ground, Falls) ? ground : place;
        Tossed.Begin(plate, () => to, Falls / 2, FliesSeconds, 1);
        Leave(plate, LiesSeconds);
    }
}
