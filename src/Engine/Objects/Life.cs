/*
 * Moves components through created, enabled, disabled and destroyed, with flags on each component
 * recording how far it has come, so that repeated or nested calls do no harm. Refresh compares
 * those flags with the tree and runs the hooks that are due, adding running components to the
 * world's stages and removing stopped ones. Destroy only queues its target in the world's doomed
 * list, and EndDoomed later runs the last hooks, marks the targets destroyed and empties them.
 * DestroyNow queues too, but runs the last hooks at once.
 */
namespace Harbour.Engine;

/// <summary>Runs the hooks of components in their order when objects appear, show, hide and go.</summary>
internal static class Life
{
    /// <summary>Runs one hook. What it throws ends that hook alone.</summary>
    public static void Run(Component component, Action<Component> hook)
    {
        try
        {
            hook(component);
        }
        catch (Exception exception)
        {
            Log.Exception(exception);
        }
    }

    /// <summary>Brings everything here and below in line with its active and enabled flags.</summary>
    public static void Refresh(SceneObject at)
    {
        if (at.ActiveInTree)
        {
            // The whole tree is created before anything in it is enabled, so an enabled hook finds
            // the components below it already created.
            Create(at);
            Enable(at);
        }
        else
        {
            Disable(at);
        }
    }

    public static void Refresh(Component component)
    {
        if (!component.Object.ActiveInTree)
        {
            Disable(component);
            return;
        }

        // Creation depends on the object alone: a component with Enabled false still gets its
        // created hook. That hook may flip the switch, so the state is read afterwards.
        Create(component);
        if (component.IsActiveAndEnabled)
            Enable(component);
        else
            Disable(component);
    }

    public static void Destroy(SceneObject at)
    {
        if (at.Doomed || at.IsEnding)
            return;
        at.Leave();
        at.Doomed = true;
        World.Current.Doomed.Add(at);
    }

    public static void Destroy(Component component)
    {
        if (component.Doomed || component.IsEnding)
            return;
        // Object must stay set after Detach, because Disable reads it when the component ends.
        component.Object.Detach(component);
        component.Doomed = true;
        World.Current.Doomed.Add(component);
    }

    public static void DestroyNow(EngineObject doomed)
    {
        if (doomed.Destroyed)
            return;
        if (doomed is SceneObject at)
        {
            Destroy(at);
            // The entry that Destroy queued stays in the list. EndDoomed meets it again, End then
            // runs no hook twice, and Empty is called there.
            End(at);
        }
        else if (doomed is Component component)
        {
            Destroy(component);
            End(component);
        }
    }

    private static void Create(SceneObject at)
    {
        // Hooks may add, remove or hide things during the walk, hence the snapshot and the fresh
        // check before each step.
        foreach (var component in at.Components.ToArray())
        {
            if (at.ActiveInTree)
                Create(component);
        }

        foreach (var child in at.Children.ToArray())
        {
            if (child.ActiveInTree)
                Create(child);
        }
    }

    private static void Create(Component component)
    {
        if (component.WasCreated || component.Doomed || component.IsEnding)
            return;
        // Set before the hook, so a refresh from inside it can't run it again; a hook that throws
        // still counts as run.
        component.WasCreated = true;
        Run(component, static c => c.OnCreated());
    }

    private static void Enable(SceneObject at)
    {
        foreach (var component in at.Components.ToArray())
        {
            if (component.IsActiveAndEnabled)
                Enable(component);
        }

        foreach (var child in at.Children.ToArray())
        {
            if (child.ActiveInTree)
                Enable(child);
        }
    }

    private static void Enable(Component component)
    {
        if (component.IsRunning || !component.WasCreated || component.IsEnding)
            return;
        // Flag and stages come before the hook: if OnEnabled sets Enabled to false, the nested
        // Disable finds a running component and stops it properly.
        component.IsRunning = true;
        World.Current.Stages.Add(component);
        Run(component, static c => c.OnEnabled());
    }

    /// <summary>All but what a hook meanwhile has shown again, or moved to where it is shown.</summary>
    private static void Disable(SceneObject at)
    {
        foreach (var component in at.Components.ToArray())
        {
            if (!component.IsActiveAndEnabled)
                Disable(component);
        }

        foreach (var child in at.Children.ToArray())
        {
            if (!child.ActiveInTree)
                Disable(child);
        }
    }

    private static void Disable(Component component)
    {
        if (component.IsRunning)
        {
            component.IsRunning = false;
            World.Current.Stages.Remove(component);
            Run(component, static c => c.OnDisabled());
        }

        // Switching off the component alone leaves its routines running; only an inactive object
        // stops them here.
        if (!component.Object.ActiveInTree)
            Routines.StopAll(component);
    }

    private static void End(SceneObject at)
    {
        if (at.IsEnding)
            return;
        at.IsEnding = true;
        Disable(at);
        SayGoodbye(at);
        // Marked last, so that during the hooks above references to the tree don't yet compare
        // equal to null.
        MarkDestroyed(at);
    }

    private static void End(Component component)
    {
        SayGoodbye(component);
        component.Destroyed = true;
    }

    /// <summary>Runs the hooks of all that was destroyed during the frame, and of what those hooks destroy.</summary>
    public static void EndDoomed(List<EngineObject> doomed)
    {
        // Counts by index because hooks may append to this list; a foreach would throw.
        for (var i = 0; i < doomed.Count; i++)
        {
            if (doomed[i] is SceneObject at)
                End(at);
            else if (doomed[i] is Component component)
                End(component);
        }

        // Emptying waits for the last hook, since hooks may still read other doomed objects.
        foreach (var gone in doomed)
            gone.Empty();
        doomed.Clear();
    }

    private static void SayGoodbye(Component component)
    {
        if (component.IsEnding)
            return;
        // Makes IsActiveAndEnabled false and bars Enable, so no hook can start the component
        // again.
        component.IsEnding = true;
        Disable(component);
        if (component.WasCreated)
            Run(component, static c => c.OnDestroyed());
        // After the hooks, to catch routines and calls they have just started.
        Routines.StopAll(component);
        DelayedCalls.Cancel(component, null);
    }

    /// <summary>Object by object: until its turn comes, a hook can save what lies below.</summary>
    private static void SayGoodbye(SceneObject at)
    {
        at.IsEnding = true;
        foreach (var component in at.Components.ToArray())
            SayGoodbye(component);
        foreach (var child in at.Children.ToArray())
        {
            // Skips a child that an earlier hook moved away, and one that is doomed or ending by
            // itself.
            if (ReferenceEquals(child.Parent, at) && !child.Doomed && !child.IsEnding)
                SayGoodbye(child);
        }
    }

    private static void MarkDestroyed(SceneObject at)
    {
        at.Destroyed = true;
        foreach (var component in at.Components)
            (component.Destroyed, component.IsEnding) = (true, true);
        foreach (var child in at.Children.ToArray())
        {
            if (child.IsEnding)
                MarkDestroyed(child);
            else
                End(child); // a hook has put it there late
        }
    }
}
