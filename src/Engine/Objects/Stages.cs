/*
 * Keeps running components sorted by the frame hooks their type has, and calls those hooks stage
 * by stage. Add and Remove offer a component to four Stage lists, each of which takes only types
 * that have its hook. New components also wait in a queue until RunStarts calls their start hook,
 * and the stage passes skip them until then. Hooks may add or remove components while a pass is
 * running.
 */
namespace Harbour.Engine;

/// <summary>Keeps, per stage of a frame, the running components that have a hook for it, in their order.</summary>
internal sealed class Stages
{
    private readonly Stage fixedStep = new(ComponentHooks.FixedStep, static c => c.OnFixedStep());
    private readonly Stage frame = new(ComponentHooks.Frame, static c => c.OnFrame());
    private readonly Stage lateFrame = new(ComponentHooks.LateFrame, static c => c.OnLateFrame());
    private readonly Stage gui = new(ComponentHooks.Gui, static c => c.OnGui());
    /// <summary>
    /// May hold a component twice, if it is removed and added again before its start; RunStarts
    /// sorts that out.
    /// </summary>
    private readonly Queue<Component> unstarted = new();

    public void Add(Component component)
    {
        if (!component.WasStarted)
            unstarted.Enqueue(component);
        var type = ContentType.Of(component.GetType());
        fixedStep.Add(component, type);
        frame.Add(component, type);
        lateFrame.Add(component, type);
        gui.Add(component, type);
        if ((type.Hooks & ComponentHooks.Sight) != 0)
            Scenery.Current.Watched.Add(component, false);
    }

    public void Remove(Component component)
    {
        var type = ContentType.Of(component.GetType());
        fixedStep.Remove(component, type);
        frame.Remove(component, type);
        lateFrame.Remove(component, type);
        gui.Remove(component, type);
        if ((type.Hooks & ComponentHooks.Sight) != 0)
            Scenery.Current.Watched.Remove(component);
    }

    /// <summary>Runs the start hooks that are due, and those of what they bring to life.</summary>
    public void RunStarts()
    {
        while (unstarted.TryDequeue(out var component))
        {
            // One that stopped running is dropped here, still unstarted, so the next Add queues it
            // again.
            if (component.WasStarted || !component.IsRunning)
                continue;
            // Set before the hook runs, so a second entry in the queue can't start it twice.
            component.WasStarted = true;
            Life.Run(component, static c => c.OnStarted());
        }
    }

    public void RunFixedStep() => fixedStep.Run();

    public void RunFrame() => frame.Run();

    public void RunLateFrame() => lateFrame.Run();

    public void RunGui() => gui.Run();

    private sealed class Stage(ComponentHooks hook, Action<Component> call)
    {
        /// <summary>
        /// Lower orders run first, and within a group the order of adding counts. Emptied groups
        /// stay, so Run can find its key again.
        /// </summary>
        private readonly SortedList<int, List<Component?>> groups = [];

        public void Add(Component component, ContentType type)
        {
            if ((type.Hooks & hook) == 0)
                return;
            if (!groups.TryGetValue(type.StageOrder, out var group))
                groups.Add(type.StageOrder, group = []);
            group.Add(component);
        }

        /// <summary>Leaves a gap, so that a running pass keeps its place.</summary>
        public void Remove(Component component, ContentType type)
        {
            if ((type.Hooks & hook) == 0 || !groups.TryGetValue(type.StageOrder, out var group))
                return;
            var index = group.IndexOf(component);
            if (index >= 0)
                group[index] = null;
        }

        public void Run()
        {
            for (var g = 0; g < groups.Count; g++)
            {
                var (order, group) = (groups.GetKeyAtIndex(g), groups.GetValueAtIndex(g));
                // Fixed before the loop: what hooks add to this group waits for the next pass.
                var count = group.Count;
                var gaps = false;
                for (var i = 0; i < count; i++)
                {
                    if (group[i] is not { } component)
                        gaps = true;
                    else if (component.WasStarted)
                        Life.Run(component, call);
                }

                // Only now may indexes shift. A gap made behind the loop's position can stay until
                // a later pass.
                if (gaps)
                    group.RemoveAll(static c => c is null);
                // A hook may have brought the first component of an earlier group.
                while (groups.GetKeyAtIndex(g) != order)
                    g++;
            }
        }
    }
}
