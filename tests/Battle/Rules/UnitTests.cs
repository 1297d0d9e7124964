/*
 * Loads each hero and monster prefab in the pack, copies it into the world and checks that its
 * animator has a state and has posed it. Logged errors gather over the whole loop and are judged
 * once at the end.
 */
using Harbour.Engine;

namespace Harbour.Battle.Tests;

/// <summary>Everyone who fights stands ready in the pack.</summary>
public sealed class UnitTests : IDisposable
{
    private readonly Host host = TestGame.Start(new AnimationRoom());
    private readonly LogLines log = new();

    public void Dispose()
    {
        log.Dispose();
        host.Dispose();
    }

    [Theory]
    [InlineData("Heros/yx_")]
    [InlineData("Monster/gw_")]
    public void Every_unit_comes_into_the_world_and_moves(string kind)
    {
        var start = Resources.KeyOf("Prefab/Character/" + kind);
        var paths = new PackIndex(TestPack.Folder).Paths.Where(path => path.StartsWith(start, StringComparison.Ordinal)).ToList();
        // Without this an empty selection would skip the loop and pass.
        Assert.NotEmpty(paths);
        foreach (var path in paths)
        {
            var unit = Resources.Load<SceneObject>(path)!.Copy();
            host.Run(0.1f);
            var animator = unit.GetComponent<Animator>();
            Assert.True(animator != null && animator.Current().State != null && animator.PoseVersion > 0, $"{path} stands still");
            // Each unit leaves before the next comes, so they do not gather in the world.
            unit.Destroy();
        }

        Assert.True(log.Errors.Count == 0, string.Join('\n', log.Errors.Distinct()));
    }
}
