using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>What the picture shows of a steered fight: how large the hero is and where they stand in it, and who of their foes can't be seen.</summary>
internal sealed class SightCount
{
    /// <summary>The edges of what can be seen: above the buttons, and below a boss's name.</summary>
    private const float Buttons = 0.11f, Name = 0.9f;

    /// <summary>Who is within these paces fights with the hero.</summary>
    private const float Near = 5.5f, BossNear = 7.5f;

    /// <summary>The middle half of the picture, and from where on somebody stands at its far edge.</summary>
    private const float Middle = 0.25f, FarEdge = 0.66f;

    /// <summary>A hero's height without hat and hair.</summary>
    private const float Body = 0.8f;

    private readonly List<float> heights = [], guests = [];
    private int targets, unseenTargets, foes, unseenFoes, bosses, cutBosses, aside, farOff;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        if (Camera.Main is not { } camera || scene.isFinish || UIFubenTaskDialogue.IsOpen)
            return;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false } boss && Vector3.Distance(ThirdCamera.FootOf(boss.Object), hero.Object.Position) < BossNear)
        {
            var (low, high, _) = CrowdCount.BoxOf(boss, camera);
            guests.Add(high.Y - low.Y);
            bosses++;
            cutBosses += low.X < 0 || high.X > 1 || low.Y < Buttons || high.Y > Name ? 1 : 0;
        }

        if (hero.attackTarget.Alive() is { isDie: false } target)
        {
            targets++;
            unseenTargets += IsSeen(target, camera) ? 0 : 1;
        }

        var near = scene.agents.FindAll(unit => unit != null && unit.state != Modestatus.Boss && BattleUtil.IsTargeted(hero, unit, Near));
        if (near.Count == 0)
            return;
        foes += near.Count;
        unseenFoes += near.Count(unit => !IsSeen(unit, camera));
        var (foot, head, _) = CrowdCount.BoxOf(hero, camera);
        var middle = (foot + head) / 2;
        heights.Add(Body / (2 * MathF.Tan(camera.FieldOfView * Maths.Radians / 2) * Vector3.Dot(ThirdCamera.FootOf(hero.Object) - camera.Object.Position, camera.Object.Forward)));
        aside += middle.X is < Middle or > 1 - Middle || middle.Y is < Middle or > 1 - Middle ? 1 : 0;
        farOff += middle.Y > FarEdge ? 1 : 0;
    }

    public override string ToString()
    {
        heights.Sort();
        return $"whom the hero aims at out of sight or under the buttons: {Of(unseenTargets, targets):P0}, all near foes {Of(unseenFoes, foes):P0}, a boss or his head {Of(cutBosses, bosses):P1}, he is {guests.DefaultIfEmpty().Average():P0} of its height, less than a fifth {Of(guests.Count(static high => high < 0.2f), guests.Count):P0}"
            + $"; hero's height in the picture {heights.DefaultIfEmpty().Average():P1}, at least {heights.ElementAtOrDefault(heights.Count / 20):P1}, outside its middle half {Of(aside, heights.Count):P0}, at its far edge {Of(farOff, heights.Count):P0}";
    }

    private static bool IsSeen(CharacterState unit, Camera camera) => camera.ToViewport(ThirdCamera.FootOf(unit.Object)) is { X: >= 0 and <= 1, Y: >= Buttons and <= 1 };

    private static float Of(int some, int all) => (float)some / Math.Max(all, 1);
}
