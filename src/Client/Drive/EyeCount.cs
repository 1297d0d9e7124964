using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>How a steered fight is composed: whether one sees what the game is talking about, and how calmly the eye moves. How large the hero is, and where, says <see cref="SightCount"/>.</summary>
internal sealed class EyeCount
{
    /// <summary>A crowd reaches so far around its middle.</summary>
    private const float AllOfThem = 5;

    /// <summary>Whoever has stood for so long is around the middle of the picture, within these shares of half of it.</summary>
    private const float Stands = 0.4f, Step = 0.3f, Aside = 0.3f, Deep = 0.5f;

    /// <summary>A picture that has gone so many paces one way and, within so many seconds, as many back has swung.</summary>
    private const float Swing = 0.7f, SwingSeconds = 1;

    /// <summary>Whoever has stood for so many seconds sees the ground stand, too: it slides from so many paces a second on.</summary>
    private const float Settled = 0.25f, Slides = 0.4f;

    /// <summary>Beside a guest the hero is within these shares of half of the picture, to both sides, up and down.</summary>
    private const float InnerAside = 0.65f, InnerHigh = 0.6f;

    private readonly List<float> speeds = [], jerks = [];
    private readonly List<string> swings = [];
    private readonly List<(float At, Vector3 Place)> track = [];
    private (float Pace, float At) fastest;
    private float walkedAt, stood, stoodOff, swungAt, ranAt, still, slid, beside, atRim;
    private readonly SortedDictionary<string, (int Out, int Of)> named = [];
    private readonly Dictionary<string, (float Way, float Seconds)> wandered = [];
    private Vector3 eyeAt, pace, stoodAt, walkedTo, ranTo;
    private Vector2 seenAt;
    private float size;
    private float lookedAt;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang)
        {
            lookedAt = 0;
            return;
        }

        Wander(camera, hero);
        Track(camera, hero);
        Move(camera);
        if (scene.Beckons.Alive() is { } goal)
            Note("goal", camera.ToViewport(goal.Position) is var at && SightCount.IsFree(new(at.X, at.Y)));
        foreach (var foe in World.FindComponents<CharacterState>())
        {
            if (foe.GetComponent<FliesOff>().Alive() != null)
                Note("flight", IsMiddleSeen(foe, camera));
        }

        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss)
            Note("guest", IsWhole(boss, camera));
        else if (scene.TogetherAt is { } place && scene.enemy.FindAll(foe => foe.IsStanding() && BattleUtil.ReachPos(foe.Object.Position, place, AllOfThem)) is { Count: > 0 } crowd)
            Note("crowd", crowd.Count(foe => IsWhole(foe, camera)) * 4 >= crowd.Count * 3);
        else if (hero.attackTarget.Alive() is { isDie: false } target)
            Note("target", IsWhole(target, camera));
    }

    /// <summary>
    /// How far the hero's place in the picture goes, as shares of its height, and how much larger or smaller they get. Whoever walks goes through a picture that stands, or stays in one that comes along: what is
    /// neither of these is the eye's own doing.
    /// </summary>
    private void Wander(Camera camera, CharacterState hero)
    {
        var (foot, high) = (ThirdCamera.FootOf(hero.Object), SightCount.HeightOf(hero, camera));
        var (here, ground, seconds) = (Seen(foot), Seen(stoodAt), Time.RealSeconds - lookedAt);
        if (lookedAt > 0 && seconds > 0)
        {
            var (own, slid) = ((here - seenAt).Length(), (ground - seenAt).Length());
            Add("place", own);
            Add("for nothing", Math.Min(own, slid));
            Add("size", Math.Abs(MathF.Log(high / size)));
            if (EffectBossWarn.IsMarkedFor(hero, hero.Object.Position))
                Add("ground on red", slid);
        }

        (seenAt, stoodAt, size) = (here, foot, high);

        Vector2 Seen(Vector3 place) => camera.ToViewport(place) is var at ? new Vector2(at.X * Input.ScreenWidth / Input.ScreenHeight, at.Y) : default;

        void Add(string what, float way)
        {
            var (before, of) = wandered.GetValueOrDefault(what);
            wandered[what] = (before + way, of + seconds);
        }
    }

    /// <summary>Over which ground it goes: how fast at most, how often it turns back at once, and for how long whoever has stopped isn't in its middle.</summary>
    private void Track(Camera camera, CharacterState hero)
    {
        var (now, eye, ahead) = (Time.Seconds, camera.Object.Position, camera.Object.Forward);
        if (lookedAt == 0)
        {
            track.Clear();
            walkedAt = now;
            return;
        }

        track.RemoveAll(one => one.At < now - SwingSeconds);
        track.Add((now, eye + ahead * ((eye.Y - hero.Object.Position.Y) / -ahead.Y)));
        var (last, before) = (track[^1].Place, track.Find(one => one.At >= now - 0.25f));
        if (now > before.At + 0.15f && (last - before.Place).Length() / (now - before.At) is var pace && pace > fastest.Pace)
            fastest = (pace, before.At);
        if ((hero.Object.Position - ranTo).Length() > Slides * Settled)
            (ranAt, ranTo) = (now, hero.Object.Position);
        if (now > ranAt + Settled && track.Count > 1)
        {
            still++;
            slid += (last - track[^2].Place).Length() > Slides * (now - track[^2].At) ? 1 : 0;
        }

        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false })
        {
            var seen = camera.ToViewport(ThirdCamera.FootOf(hero.Object));
            beside++;
            atRim += MathF.Abs(seen.X - 0.5f) * 2 > InnerAside || MathF.Abs(seen.Y - 0.5f) * 2 > InnerHigh ? 1 : 0;
        }

        if (now > swungAt + SwingSeconds && track.Exists(turn => Vector3.Dot(turn.Place - track[0].Place, turn.Place - last) > 0
            && Math.Min((turn.Place - track[0].Place).Length(), Vector3.Dot(Vector3.Normalize(turn.Place - track[0].Place), turn.Place - last)) > Swing))
        {
            swungAt = now;
            swings.Add($"{now * 100:000000}");
        }

        if ((hero.Object.Position - walkedTo).Length() > Step || GameLibrary.bossBlood.Alive()?.Boss.Alive() != null)
            (walkedAt, walkedTo) = (now, hero.Object.Position);
        if (now < walkedAt + Stands)
            return;
        var at = camera.ToViewport(hero.Object.Position);
        stood++;
        stoodOff += MathF.Abs(at.X - 0.5f) * 2 > Aside || MathF.Abs(at.Y - 0.5f) * 2 > Deep ? 1 : 0;
    }

    private void Move(Camera camera)
    {
        var (here, seconds) = (camera.Object.Position, Time.RealSeconds - lookedAt);
        if (lookedAt > 0 && seconds > 0)
        {
            var now = (here - eyeAt) / seconds;
            speeds.Add(now.Length());
            jerks.Add((now - pace).Length() / seconds);
            pace = now;
        }
        else
        {
            pace = default;
        }

        (eyeAt, lookedAt) = (here, Time.RealSeconds);
    }

    private void Note(string what, bool isSeen)
    {
        var (missed, of) = named.GetValueOrDefault(what);
        named[what] = (missed + (isSeen ? 0 : 1), of + 1);
    }

    private static bool IsMiddleSeen(CharacterState unit, Camera camera) => CrowdCount.BoxOf(unit, camera) is var (low, high, _) && SightCount.IsFree((low + high) / 2);

    private static bool IsWhole(CharacterState unit, Camera camera) => CrowdCount.BoxOf(unit, camera) is var (low, high, _) && SightCount.IsFree(low) && SightCount.IsFree(high);

    public override string ToString() =>
        $"the hero wanders in the picture, a second: {string.Join(", ", wandered.Select(static one => $"{one.Key} {one.Value.Way / one.Value.Seconds:P0}"))}; not in its free part: {string.Join(", ", named.Select(static one => $"{one.Key} {(float)one.Value.Out / one.Value.Of:P0}"))}; the eye goes {speeds.DefaultIfEmpty().Average():0.0} paces a second, and changes that by {jerks.DefaultIfEmpty().Average():0.0}, at most {jerks.Order().ElementAtOrDefault(jerks.Count * 19 / 20):0}, goes {fastest.Pace:0.0} at {fastest.At * 100:000000}, swings {swings.Count} times ({string.Join(", ", swings)}), slides under who stands {slid / Math.Max(still, 1):P0}, has the hero at its rim beside a guest {atRim / Math.Max(beside, 1):P0}, whoever stands before the guest comes off its middle {stoodOff / Math.Max(stood, 1):P0}";
}
