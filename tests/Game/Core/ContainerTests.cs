/*
 * Checks containers and object lifetimes: a list that reuses its items, a read-only view, single
 * instances with and without a scene object, and a saver that queues reading and writing. The
 * small classes at the end derive from the generic bases under test and record what those bases do
 * to them, such as Init calls, disposal or the order of file access. Each test runs within a fresh
 * Host.
 */
using Harbour.Engine;

namespace Harbour.Game.Tests;

public class ContainerTests : IDisposable
{
    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Fact]
    public void A_reuse_list_doubles_when_nothing_is_free_and_halves_when_most_is()
    {
        var list = new ReuseList<Item>();
        var taken = Enumerable.Range(0, 5).Select(_ => list.GetFreeItem()).ToList();
        Assert.Same(list[4], taken[4]);
        Assert.Equal(8, list.Count);

        // Recycles three of the five, which leaves 2 of 8 places in use and halves the list to 4.
        // The item from index 4 is still taken and must survive although its place is gone.
        foreach (var item in taken[1..4])
            list.Recycle(item);
        Assert.Equal(4, list.Count);
        Assert.False(taken[4].IsFree);

        // An item that is already free and one the list never held must both leave it as it is.
        // Once the rest are back, the list stays at 4.
        list.Recycle(taken[1]);
        list.Recycle(new Item());
        list.Recycle(taken[0]);
        list.Recycle(taken[4]);
        Assert.Equal(4, list.Count);
        Assert.All(Enumerable.Range(0, 4), i => Assert.True(list[i].IsFree));
    }

    [Fact]
    public void A_read_only_dictionary_shows_changes_but_takes_none()
    {
        var inner = new Dictionary<string, int> { ["a"] = 1 };
        IDictionary<string, int> view = new ReadOnlyDictionary<string, int>(inner);
        // Added after the view was made: the view must read through to the inner dictionary, not
        // hold a copy.
        inner["b"] = 2;
        Assert.Equal(2, view["b"]);
        Assert.True(view.IsReadOnly);
        Assert.Throws<NotSupportedException>(() => view["a"] = 3);
        Assert.Throws<NotSupportedException>(view.Clear);
    }

    [Fact]
    public void A_single_component_is_found_else_made_below_the_boot_object_and_outlives_scenes()
    {
        var placed = new SceneObject("placed").AddComponent<Service>();
        Assert.Same(placed, Service.Instance);
        // Removes the placed component so that the next access can't find it and has to make a new
        // one.
        placed.DestroySelf();

        var boot = new SceneObject("Boot");
        var made = Service.Instance;
        Assert.NotSame(placed, made);
        Assert.Equal("Service", made.Name);
        Assert.Same(boot, made.Object.Parent);
        Assert.Equal(1, made.Inits);
        Assert.Same(made, Service.Instance);

        // The frame lets the scene change take effect before the component is checked.
        World.Current.ChangeScene("next", null);
        host.Frame();
        Assert.True(made.IsActiveAndEnabled);
    }

    [Fact]
    public void What_belongs_to_an_account_is_dropped_at_log_out()
    {
        // Both instances must exist before the reset, since the test compares them with what
        // Instance returns afterwards.
        var (mine, lasting) = (OfAccount.Instance, Lasting.Instance);
        Statics.ResetAccount();
        Assert.True(mine.IsDisposed);
        Assert.NotSame(mine, OfAccount.Instance);
        Assert.Same(lasting, Lasting.Instance);
    }

    [Fact]
    public void A_saver_reads_before_it_writes_what_callbacks_ask_for()
    {
        var saver = Saver.Instance;
        saver.GetData("one", _ =>
        {
            saver.Done.Add("answered one");
            // Asks for another read while the first is still being answered. It has to come before
            // the write of "three", which is requested after GetData returns.
            saver.GetData("two", _ => saver.Done.Add("answered two"));
        });
        saver.SaveData("three");
        Assert.Equal(["read one", "answered one", "read two", "answered two", "wrote three"], saver.Done);
    }

    public sealed class Item : ReuseItem;

    public sealed class Service : MonoSingleton<Service>
    {
        public int Inits { get; private set; }

        protected override void Init() => Inits++;
    }

    /// <summary>
    /// The attribute puts the class among those that ResetAccount drops. Lasting has no such mark
    /// and keeps its instance.
    /// </summary>
    [PerAccount]
    public sealed class OfAccount : Singleton<OfAccount>, IDisposable
    {
        public bool IsDisposed { get; private set; }

        public void Dispose() => IsDisposed = true;
    }

    public sealed class Lasting : Singleton<Lasting>;

    public sealed class Saver : SerializeClassBase<string, Saver>
    {
        public List<string> Done { get; } = [];

        protected override void WriteFile(string data) => Done.Add("wrote " + data);

        /// <summary>
        /// Returns null for lack of data; the callback is still called, as the "answered" entries
        /// show.
        /// </summary>
        protected override JsonMap? ReadFile(string arg)
        {
            Done.Add("read " + arg);
            return null;
        }
    }
}
