namespace Harbour.Engine;

/// <summary>
/// Runs a game: steps its clock and calls everything in its order. One host lives at a time; making one starts a fresh game.
/// Without a window nothing waits for real time, and the same seed gives the same game.
/// </summary>
public sealed class Host : IDisposable
{
    private readonly Clock clock;
    private readonly List<EngineRoom> rooms;
    private double fixedTime;
    private bool hasCut;

    public Host(HostOptions? options = null, params EngineRoom[] rooms)
    {
        Options = options ?? new HostOptions();
        this.rooms = [.. rooms];
        clock = new Clock { Start = Options.Start ?? Clock.DefaultStart };
        Time.Use(clock);
        Chance.Seed(Options.Seed);
        Jobs.Forget();
        (Jobs.OnThreads, Jobs.Lag) = (Options.HasWindow, Options.Lag);
        Settings.Open(Options.Home);
        Credentials.Open(Options.Home, Options.HasWindow);
        World.Begin();
        Statics.ResetAll();
        Input.Show(new InputFrame()); // whoever held a key in the last game doesn't walk in this one
        Current = this;
        foreach (var room in rooms)
            room.Begin(this);
    }

    public static Host? Current { get; private set; }

    public HostOptions Options { get; }

    /// <summary>Frames are drawn. Where only some pictures are wanted, the others cost nothing.</summary>
    public bool IsDrawing { get; set; } = true;

    /// <summary>
    /// How far the picture that is drawn is on its way from the last step to this one; 1 shows this one. Who keeps a window going sets it: see
    /// <see cref="Between"/>.
    /// </summary>
    public float Share
    {
        get => hasCut ? 1 : field;
        set;
    } = 1;

    /// <summary>The game asked to end.</summary>
    public bool IsQuitting { get; private set; }

    public static void Quit()
    {
        if (Current is not null)
            Current.IsQuitting = true;
    }

    /// <summary>
    /// Real time that a slow machine had no frames for: clocks and time limits stay right, the game's own time waits.
    /// </summary>
    public void Miss(double seconds) => clock.RealTicks += (long)Math.Round(seconds * Time.TicksPerSecond);

    /// <summary>
    /// A scene takes over. However long it has loaded, it begins at a round moment and with dice of its own: the same seed gives
    /// the same fight.
    /// </summary>
    internal void BeginScene()
    {
        clock.RoundUp();
        fixedTime = clock.GameTicks;
        Chance.BeginScene();
        Scenery.Current.BeginScene();
    }

    /// <summary>Moves the game on by one logic frame: 1/30 s.</summary>
    public void Frame()
    {
        clock.Frame++;
        hasCut = false;
        clock.RealTicks += Time.FrameTicks;
        clock.RealDelta = Time.FrameTicks / (float)Time.TicksPerSecond;
        var passed = Time.FrameTicks * (double)Time.Scale;
        clock.Delta = (float)(passed / Time.TicksPerSecond);
        Each("begin", static room => room.BeginFrame());
        using (FrameCost.Of("jobs"))
            Jobs.Pump();

        var frameEnd = clock.GameTicks + passed;
        var world = World.Current;
        using (FrameCost.Of("fixed steps"))
        {
            while (fixedTime + Time.FixedTicks <= frameEnd + 1e-6)
                FixedStep(world);
        }

        clock.GameTicks = frameEnd;

        using (FrameCost.Of("frame hooks"))
        {
            world.Stages.RunStarts();
            world.Stages.RunFrame();
            Routines.Run(RoutinePhase.Frame);
            DelayedCalls.Run();
        }

        Each("animate", static room => room.Animate());
        using (FrameCost.Of("late hooks"))
        {
            world.Stages.RunLateFrame();
            world.Stages.RunGui();
        }

        using (FrameCost.Of("bodies"))
            Scenery.Current.ShowBodies();

        if (IsDrawing || Window.Current is { IsToBeKept: true })
            Draw();

        using (FrameCost.Of("frame end"))
        {
            Routines.Run(RoutinePhase.FrameEnd);
            World.Current.EndDoomed();
        }
    }

    /// <summary>Draws what there is to see now.</summary>
    public void Draw()
    {
        using var cost = FrameCost.Aside("draw");
        Each("paint", static room => room.Paint());
        Each("draw", static room => room.Draw());
        Window.Current?.DrawKept();
    }

    /// <summary>The last picture can be drawn again from another moment: all that it showed is still there.</summary>
    public bool MayDrawAgain => rooms.TrueForAll(static room => room.MayDrawAgain);

    /// <summary>Draws another moment between the last two steps. Nothing of the game runs.</summary>
    public void DrawAgain()
    {
        Each("draw", static room => room.DrawAgain());
        Window.Current?.DrawKept();
    }

    /// <summary>The eye looks at another picture: nothing comes gliding from the last one.</summary>
    internal void Cut() => hasCut = true;

    /// <summary>Lets game time pass, frame by frame.</summary>
    public void Run(float seconds)
    {
        for (var frames = (int)MathF.Ceiling(seconds * 30 - 0.001f); frames > 0 && !IsQuitting; frames--)
            Frame();
    }

    /// <summary>Goes on until the condition holds. False when it doesn't within the time.</summary>
    public bool RunUntil(Func<bool> condition, float seconds = 10)
    {
        for (var frames = (int)MathF.Ceiling(seconds * 30); frames > 0 && !IsQuitting; frames--)
        {
            if (condition())
                return true;
            Frame();
        }

        return condition();
    }

    /// <summary>Ends the game: its objects get their last hooks.</summary>
    public void Dispose()
    {
        if (!ReferenceEquals(Current, this))
            return;
        Tell(static c => c.OnQuit());
        World.Begin();
        for (var i = rooms.Count - 1; i >= 0; i--)
            rooms[i].End();
        Current = null;
    }

    /// <summary>Tells that the player turns to another window, or comes back.</summary>
    public void ChangeFocus(bool focused) => Tell(c => c.OnFocus(focused));

    /// <summary>Tells that nobody can see the game any more, or that it is back.</summary>
    public void ChangePaused(bool paused) => Tell(c => c.OnPaused(paused));

    /// <summary>Tells that memory runs out, so that whoever can do without something lets go of it.</summary>
    public void WarnOfLowMemory() => Tell(static c => c.OnLowMemory());

    private static void Tell(Action<Component> hook)
    {
        foreach (var component in World.FindComponents<Component>())
            Life.Run(component, hook);
    }

    /// <summary>What a room throws ends its part of the frame alone: the game goes on.</summary>
    private void Each(string name, Action<EngineRoom> step)
    {
        foreach (var room in rooms)
        {
            using var cost = FrameCost.Of(name, room.GetType().Name);
            try
            {
                step(room);
            }
            catch (Exception exception)
            {
                Log.Exception(exception);
            }
        }
    }

    private void FixedStep(World world)
    {
        fixedTime += Time.FixedTicks;
        clock.GameTicks = fixedTime;
        clock.InFixedStep = true;
        world.Stages.RunStarts();
        world.Stages.RunFixedStep();
        Each("fixed steps", static room => room.AfterFixedStep());
        Routines.Run(RoutinePhase.FixedStep);
        clock.InFixedStep = false;
    }
}

/// <summary>How a host runs its game.</summary>
public sealed record HostOptions
{
    /// <summary>A window shows the game and real time drives it.</summary>
    public bool HasWindow { get; init; }

    public int Seed { get; init; } = 1;

    /// <summary>The calendar at the start; a fixed day when not given, so that runs are alike.</summary>
    public DateTime? Start { get; init; }

    /// <summary>When a game begins that isn't told the time.</summary>
    public static DateTime UsualStart => Clock.DefaultStart;

    /// <summary>
    /// Without a window: how many frames the next thing takes to load, as on a slow disk. None: everything is there at once.
    /// </summary>
    public Func<int>? Lag { get; init; }

    /// <summary>Folder of saves and settings. None: they live in memory only.</summary>
    public string? Home { get; init; }
}

/// <summary>A part of the engine that the host drives: input, physics, animation, widgets, drawing.</summary>
public abstract class EngineRoom
{
    /// <summary>What a world needs in which units walk, meet and move: new ones for each host.</summary>
    public static EngineRoom[] ForUnits => [new PhysicsRoom(), new NavigationRoom(), new AnimationRoom()];

    public virtual void Begin(Host host) { }

    /// <summary>Before anything else in a frame: input.</summary>
    public virtual void BeginFrame() { }

    /// <summary>After the fixed step's hooks: triggers.</summary>
    public virtual void AfterFixedStep() { }

    /// <summary>After frame hooks and delayed calls, before late frame: animation, particles, tweens.</summary>
    public virtual void Animate() { }

    /// <summary>
    /// Draws what goes into textures of its own, before the scene: whoever shows a fresh texture waits, in software, for all that
    /// was drawn until then.
    /// </summary>
    public virtual void Paint() { }

    public virtual void Draw() { }

    /// <summary>See <see cref="Host.MayDrawAgain"/>.</summary>
    public virtual bool MayDrawAgain => true;

    /// <summary>Draws what it drew last, at another <see cref="Host.Share"/> of the way.</summary>
    public virtual void DrawAgain() { }

    public virtual void End() { }
}
