/*
 * Checks how copies of a template are handed out, taken back and finally destroyed. A
 * GameObjectListCache tracks the copies it has out in ContainerSpawn, and RecycleList returns them
 * to a pool whose total size the static ObjectCache reports.
 */
using Harbour.Engine;
using ZLib;

namespace Harbour.Game.Tests;

public sealed class ObjectCacheTests : IDisposable
{
    private readonly Screen screen = new();
    private readonly SceneObject template = SceneObject.NewTemplate("Item");

    public void Dispose() => screen.Dispose();

    [Fact]
    public void When_too_many_are_out_the_oldest_comes_back()
    {
        var cache = new GameObjectListCache(template) { MaxCacheValue = 3 };
        var first = cache.Spawn();
        for (var i = 0; i < 3; i++)
            cache.Spawn();
        // The fourth copy exceeds the limit of 3, so the oldest is reused and moves to the end as
        // the newest.
        Assert.Equal(3, cache.ContainerSpawn!.Count);
        Assert.Same(first, cache.ContainerSpawn[2]);
        // This form adds a fourth copy despite the limit, and gives null for a component that the
        // template lacks.
        cache.Spawn<Widget>(out var widget);
        Assert.Equal((4, null), (cache.ContainerSpawn.Count, widget));
    }

    [Fact]
    public void Caches_of_one_template_keep_their_copies_apart_and_pass_over_dead_ones()
    {
        var (one, other) = (new GameObjectListCache(template), new GameObjectListCache(template));
        var (dead, living) = (one.Spawn(), one.Spawn());
        one.RecycleList();
        Assert.NotSame(dead, other.Spawn());
        // Destroyed while it lies in the pool, so the next Spawn has to skip it and return the
        // living one.
        dead.DestroyNow();
        Assert.Same(living, one.Spawn());
    }

    [Fact]
    public void What_nobody_wants_for_long_or_is_too_much_is_destroyed()
    {
        // The limit of 300 keeps Spawn from reusing any of the 201 copies. The pool keeps 200, so
        // one is destroyed, and a destroyed object compares equal to null.
        var cache = new GameObjectListCache(template) { MaxCacheValue = 300 };
        var copies = Enumerable.Range(0, 201).Select(_ => cache.Spawn()).ToList();
        cache.RecycleList();
        screen.Host.Frame();
        Assert.Equal((200, 1), (ObjectCache<GameObjectCacheInfo>.GetSize(), copies.Count(c => c == null)));
        screen.Host.Run(31);
        // Repeated calls leave room for a clean-up that removes only some of the copies each time.
        for (var i = 0; i < 30; i++)
            ObjectCache<GameObjectCacheInfo>.Update();
        Assert.Equal(0, ObjectCache<GameObjectCacheInfo>.GetSize());
    }
}
