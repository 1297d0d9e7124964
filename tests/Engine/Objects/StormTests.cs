/*
 * Makes random changes to a set of scene objects, both from the test loop and from inside the
 * hooks those changes set off, and records each hook that comes out of turn. The loop calls Act
 * and then runs a frame; Leaf.Step notes a hook and calls Act again, so changes nest. The static
 * random, all, faults and depth are shared by the test and its leaves, and are set afresh for each
 * seed.
 */
namespace Harbour.Engine.Tests;

/// <summary>Objects whose hooks do anything to each other at any time, and still live by the rules.</summary>
public sealed class StormTests : IDisposable
{
    private const int MostObjects = 60;

    private static Random random = new(1);
    private static List<SceneObject> all = [];
    private static List<string> faults = [];
    private static int depth;

    private readonly Host host = new();

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    [InlineData(4)]
    public void Hooks_come_in_pairs_and_in_order_whatever_they_do(int seed)
    {
        (random, all, faults, depth) = (new Random(seed), [], [], 0);
        for (var frame = 0; frame < 3000 && faults.Count == 0; frame++)
        {
            Act(12);
            host.Frame();
            // Between frames no hook is running, so what the hooks last told a leaf must agree
            // with what the engine says of it now.
            foreach (var leaf in World.FindComponents<Leaf>(withInactive: true))
                leaf.Check(leaf.IsOn == leaf.IsActiveAndEnabled && !leaf.IsGone, $"after frame {frame}");
        }

        Assert.Empty(faults);
    }

    /// <summary>Does one thing to some object, or nothing.</summary>
    private static void Act(int choices)
    {
        // Changes run hooks that call Act again; depths 0, 1 and 2 may act and a fourth nested
        // call returns, which ends the chain.
        if (depth > 2)
            return;
        depth++;
        var (one, other) = (Any(), Any());
        var leaf = one.GetComponent<Leaf>();
        var isFull = all.Count >= MostObjects;
        // Of 12 choices, 10 and 11 add a leaf and a twig, one in six; of the 40 a hook passes, 10
        // to 39 do, three in four. A case whose condition fails does nothing.
        switch (random.Next(choices))
        {
            case 0: one.Active = !one.Active; break;
            case 1 when leaf != null: leaf.Enabled = !leaf.Enabled; break;
            case 2: one.Destroy(); break;
            case 3: one.DestroyNow(); break;
            case 4 when !other.IsBelow(one): one.SetParent(other); break;
            case 5: one.SetParent(null); break;
            case 6 when leaf != null: leaf.Destroy(); break;
            case 7 when leaf != null: leaf.DestroyNow(); break;
            case 8 when leaf != null: leaf.CallLater(leaf.Fall, 0.05f); break;
            case 9 when !isFull && one.GetComponentsBelow<Leaf>(withInactive: true).Count < 10: all.Add(one.Copy(other)); break;
            case > 9 when !isFull: one.AddComponent<Leaf>(); all.Add(new SceneObject("twig", one)); break;
        }

        depth--;
    }

    private static SceneObject Any()
    {
        // Destroyed objects compare equal to null, so they leave the list before one is picked.
        all.RemoveAll(static o => o == null);
        if (all.Count < 5)
            all.Add(new SceneObject("branch"));
        return all[random.Next(all.Count)];
    }

    private sealed class Leaf : Component
    {
        private bool wasCreated, wasStarted;

        public bool IsOn { get; private set; }

        public bool IsGone { get; private set; }

        public void Check(bool holds, string when)
        {
            if (!holds)
                faults.Add($"{when}: created {wasCreated}, on {IsOn}, started {wasStarted}, gone {IsGone}");
        }

        public void Fall()
        {
            Check(!IsGone, "call");
            Act(12);
        }

        protected internal override void OnCreated() => Step(!wasCreated, "created", () => wasCreated = true);

        protected internal override void OnEnabled() => Step(wasCreated && !IsOn, "enabled", () => IsOn = true);

        protected internal override void OnStarted() => Step(IsOn && !wasStarted, "started", () => wasStarted = true);

        protected internal override void OnFrame() => Step(IsOn && wasStarted, "frame", static () => { });

        protected internal override void OnDisabled() => Step(IsOn, "disabled", () => IsOn = false);

        protected internal override void OnDestroyed() => Step(wasCreated && !IsOn, "destroyed", () => IsGone = true);

        private void Step(bool holds, string hook, Action then)
        {
            // The flag changes after the check but before Act, because Act may set off the next
            // hook of this same leaf, which must see the new state.
            Check(holds && !IsGone, hook);
            then();
            Act(40);
        }
    }
}
