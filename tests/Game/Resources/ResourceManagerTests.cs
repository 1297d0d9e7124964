/*
 * Checks when the callbacks of asynchronous loads run. Requests wait in a queue that the frames of
 * the host work off, while an asset that is already loaded is reported before LoadAsync returns.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public sealed class ResourceManagerTests : IDisposable
{
    private readonly Screen screen = new();

    public void Dispose() => screen.Dispose();

    [Fact]
    public void Who_asks_for_the_same_thing_gets_it_together_and_the_next_at_once()
    {
        screen.Add("Prefab/Lamp", "Panel");
        var heard = new List<string>();
        var manager = ResourceManager.Instance;
        manager.LoadAsync<SceneObject>("Prefab/Lamp", asset => heard.Add("first " + ((SceneObject?)asset)?.Name));
        manager.LoadAsync<SceneObject>("Prefab/Lamp", asset => heard.Add("second " + ((SceneObject?)asset)?.Name));
        // Asking for no path still gets an answer, which is null.
        manager.LoadAsync<SceneObject>(null, asset => heard.Add("nothing " + (asset == null)));
        Assert.Empty(heard);
        screen.Host.Run(0.5f);
        // Sorted before comparing, as the order between different paths is not promised.
        Assert.Equal(["first Lamp", "nothing True", "second Lamp"], heard.Order(StringComparer.Ordinal));
        manager.LoadAsync<SceneObject>("Prefab/Lamp", _ => heard.Add("at once"));
        Assert.Equal("at once", heard[^1]);
        // Asking for a loaded path as the wrong type gives null and doesn't throw.
        Assert.Null(manager.Load<TextAsset>("Prefab/Lamp"));
    }

    [Fact]
    public void A_long_queue_is_worked_off_a_few_at_a_time()
    {
        var done = 0;
        for (var i = 0; i < 40; i++)
        {
            screen.Add($"Prefab/Lamp{i}", "Panel");
            ResourceManager.Instance.LoadAsync<SceneObject>($"Prefab/Lamp{i}", _ => done++);
        }

        screen.Host.Frame();
        // Of 40 requests at most 11 may finish in one frame, which spreads the work. A second of
        // frames is enough for the rest.
        Assert.InRange(done, 0, 11);
        screen.Host.Run(1);
        Assert.Equal(40, done);
    }
}
