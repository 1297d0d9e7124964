using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>How a steered fight is composed: how large the hero is and where, whether one sees what the game is talking about, and how calmly the eye moves.</summary>
internal sealed class EyeCount
{
    /// <summary>A hero is easily followed between these shares of the picture's height.</summary>
    private const float Small = 1 / 6f, Large = 1 / 3f;

    /// <summary>The hero belongs into the middle two thirds.</summary>
    private const float Margin = 1 / 6f;

    /// <summary>A crowd reaches so far around its middle.</summary>
    private const float AllOfThem = 5;

    private readonly List<float> speeds = [], jerks = [];
    private readonly SortedDictionary<string, (int Out, int Of)> named = [];
    private Vector3 eyeAt, pace;
    private float lookedAt;
    private int looks, small, large, aside;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen || GameLibrary.isBossChuChang)
        {
            lookedAt = 0;
            return;
        }

        Move(camera);
        looks++;
        var height = SightCount.HeightOf(hero, camera);
        small += height < Small ? 1 : 0;
        large += height > Large ? 1 : 0;
        var (foot, head, _) = CrowdCount.BoxOf(hero, camera);
        var middle = (foot + head) / 2;
        aside += middle.X is < Margin or > 1 - Margin || middle.Y is < Margin or > 1 - Margin ? 1 : 0;
        if (scene.Beckons.Alive() is { } goal)
            Note("goal", camera.ToViewport(goal.Position) is var at && SightCount.IsFree(new(at.X, at.Y)));
        var flying = scene.enemy.FindAll(static foe => foe.Alive()?.GetComponent<FliesOff>() != null);
        if (flying.Count > 0)
            Note("flight", flying.Exists(foe => IsWhole(foe, camera)));
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss)
            Note("guest", IsWhole(boss, camera));
        else if (scene.TogetherAt is { } place && scene.enemy.FindAll(foe => foe.IsStanding() && BattleUtil.ReachPos(foe.Object.Position, place, AllOfThem)) is { Count: > 0 } crowd)
            Note("crowd", crowd.Count(foe => IsWhole(foe, camera)) * 4 >= crowd.Count * 3);
        else if (hero.attackTarget.Alive() is { isDie: false } target)
            Note("target", IsWhole(target, camera));
    }

    private void Move(Camera camera)
    {
        var (here, seconds) = (camera.Object.Position, Time.Seconds - lookedAt);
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

        (eyeAt, lookedAt) = (here, Time.Seconds);
    }

    private void Note(string what, bool isSeen)
    {
        var (missed, of) = named.GetValueOrDefault(what);
        named[what] = (missed + (isSeen ? 0 : 1), of + 1);
    }

    private static bool IsWhole(CharacterState unit, Camera camera) => CrowdCount.BoxOf(unit, camera) is var (low, high, _) && SightCount.IsFree(low) && SightCount.IsFree(high);

    public override string ToString() =>
        $"the hero is under a sixth of its height {Of(small, looks):P0}, over a third {Of(large, looks):P0}, outside its middle two thirds {Of(aside, looks):P0}; not in its free part: {string.Join(", ", named.Select(static one => $"{one.Key} {Of(one.Value.Out, one.Value.Of):P0}"))}; the eye goes {speeds.DefaultIfEmpty().Average():0.0} paces a second, and changes that by {jerks.DefaultIfEmpty().Average():0.0}, at most {jerks.Order().ElementAtOrDefault(jerks.Count * 19 / 20):0}";

    private static float Of(int some, int all) => (float)some / Math.Max(all, 1);
}
