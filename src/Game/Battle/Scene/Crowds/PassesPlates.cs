using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Waiters, each with plates on the head, and none may fall: whoever is struck throws them to the next. The last one has them all, and one more blow is too much.</summary>
internal sealed class PassesPlates : CrowdAct
{
    private const int Each = 2;
    private const float Larger = 1.35f;

    /// <summary>They hurry past each other in two rows.</summary>
    private const float Gap = 0.8f, Hurry = 1.1f, HurryPace = 1.1f, Rows = 0.6f;

    private const float Thick = 0.085f, Wobbles = 0.01f, WobblePace = 4;
    private const float FliesHigh = 0.8f, FliesSeconds = 0.45f, Between = 0.04f, Share = 0.25f, Falls = 2.4f, LiesSeconds = 2, Reach = 3.2f;

    private readonly Dictionary<CharacterState, List<SceneObject>> hands = [];
    private Vector3 middle, way;
    private float busyUntil;
    private int passed, waiters;

    protected override SceneObject? Goal => Beside(Nearest(hands.Keys));

    protected override string Tip => "StrikeTheWaiters";

    /// <summary>Who has no plates any more; the last one drops them all.</summary>
    public override (float Done, int All) Progress => (waiters - hands.Count, waiters);

    /// <summary>Who has most of them.</summary>
    private CharacterState? Laden => hands.Keys.Where(static one => one != null && !one.isDie).MaxBy(one => hands[one].Count);

    protected override void Begin()
    {
        middle = Middle;
        way = Maths.RightOf(Ahead);
        Grow(Crowd, Larger);
        foreach (var one in Crowd)
            hands[one] = [.. Enumerable.Range(0, Each).Select(_ => Show("dinner_plate", one.Object.Position, Larger))];
        waiters = hands.Count;
    }

    protected override void Play(CharacterState hero)
    {
        var ahead = Vector3.Cross(Vector3.UnitY, way);
        var n = 0;
        foreach (var (one, plates) in hands)
        {
            if (one == null || one.isDie)
                continue;
            var row = n % 2 == 0 ? 1 : -1;
            Station(one, middle + way * ((n - (hands.Count - 1) / 2f) * Gap + row * Hurry * MathF.Sin(Time.Seconds * HurryPace)) + ahead * (row * Rows));
            var head = ThirdCamera.FootOf(one.Object) + Vector3.UnitY * ThirdCamera.HeightOf(one.Object);
            for (var i = 0; i < plates.Count; i++)
                plates[i].Position = head + Vector3.UnitY * (i * Thick) + way * (Wobbles * i * i / 2 * MathF.Sin(Time.Seconds * WobblePace + n));
            n++;
        }
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Time.Seconds < busyUntil || !hands.TryGetValue(one, out var plates))
            return;
        busyUntil = Time.Seconds + FliesSeconds;
        var next = Nearest(hands.Keys, one);
        if (next == null)
        {
            Crash(one, hero);
            return;
        }

        hands.Remove(one);
        for (var i = 0; i < plates.Count; i++)
        {
            var plate = plates[i];
            Tossed.Begin(plate, () => next == null ? plate.Position : ThirdCamera.FootOf(next.Object) + Vector3.UnitY * ThirdCamera.HeightOf(next.Object), FliesHigh, FliesSeconds + i * Between, 1, () => Catch(next, plate));
        }

        LetGo(one);
        Hurt(one, hero, Share);
        Say(next, "CatchesPlates" + Math.Min(2, passed++ / 2), 1.4f);
    }

    protected override void OnEnd()
    {
        foreach (var plate in hands.Values.SelectMany(static plates => plates))
            Drop(plate);
        hands.Clear();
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

    private void Crash(CharacterState one, CharacterState hero)
    {
        var place = one.Object.Position;
        End();
        ThirdCamera.instance.Alive()?.DoShake(2);
        FightSounds.Tell("shield-breaks", one);
        foreach (var other in BattleUtil.FoesNear(place, Reach).ToArray())
            Rolling.Strike(other, hero, Rolling.Bowled, place - way);
        Say(one, "PlatesAreDown", 2.5f);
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
