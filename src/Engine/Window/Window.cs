using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// The one window. The game always sees a screen of 1280 x 720; the window shows it as large as it fits, at its own
/// resolution, with bars beside or above.
/// </summary>
public sealed partial class Window : IDisposable
{
    public const int DesignWidth = 1280;
    public const int DesignHeight = 720;

    /// <summary>In seconds.</summary>
    private const float GreetingFades = 0.4f;

    /// <summary>How much of the greeting is still seen, from 1 to 0.</summary>
    private float greeting;
    private bool isWiped;

    public Window(string title, int width = DesignWidth, int height = DesignHeight, bool visible = true)
    {
        IsVisible = visible;
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.VSyncHint | (visible ? 0 : ConfigFlags.HiddenWindow));
        Screen.Connect();
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            throw new NoScreenException("The screen can't show a window with 3D graphics.");
        Raylib.SetExitKey(KeyboardKey.Null);
        if (visible)
            FitIntoMonitor(width, height);
        Current = this;
    }

    /// <summary>The open window, or null when the game runs without one.</summary>
    public static Window? Current { get; private set; }

    /// <summary>A hidden one only draws: the desktop tells it of nothing.</summary>
    public bool IsVisible { get; }

    /// <summary>The player asked to close it.</summary>
    public bool ShouldClose => Raylib.WindowShouldClose();

    /// <summary>Size in real pixels.</summary>
    public (int Width, int Height) Size => (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());

    /// <summary>As measured over the last moments.</summary>
    public int PicturesPerSecond => Raylib.GetFPS();

    /// <summary>As many as its screen shows; where that isn't known, as most do.</summary>
    public int ScreenRate => Raylib.GetMonitorRefreshRate(Raylib.GetCurrentMonitor()) is > 0 and var rate ? rate : 60;

    /// <summary>Real pixels to one of the game's.</summary>
    public float Scale => Math.Min(Size.Width / (float)DesignWidth, Size.Height / (float)DesignHeight);

    /// <summary>The part of the window that shows the game, in real pixels from its lower left corner.</summary>
    public (int X, int Y, int Width, int Height) Viewport
    {
        get
        {
            var (scale, size) = (Scale, Size);
            var (width, height) = ((int)MathF.Round(DesignWidth * scale), (int)MathF.Round(DesignHeight * scale));
            return ((size.Width - width) / 2, (size.Height - height) / 2, width, height);
        }
    }

    /// <summary>
    /// A picture for the first moment, before anything is loaded. It stays until the game shows something, and fades then.
    /// </summary>
    public void ShowGreeting()
    {
        Raylib.BeginDrawing();
        greeting = 1;
        DrawGreeting();
        Raylib.EndDrawing();
    }

    /// <summary>Dusk blue, and a golden line with a gem.</summary>
    private void DrawGreeting()
    {
        var ((width, height), strength) = (Size, (int)(greeting * 255));
        Raylib.DrawRectangleGradientV(0, 0, width, height, new Color(0x26, 0x3A, 0x85, strength),
            new Color(0x0A, 0x10, 0x30, strength));
        var (middle, gold, clear) = (new Vector2(width / 2f, height / 2f), new Color(0xDD, 0xB2, 0x67, strength),
            new Color(0xDD, 0xB2, 0x67, 0));
        var (x, y, half) = ((int)middle.X, (int)middle.Y, (int)(160 * Scale));
        Raylib.DrawRectangleGradientH(x - half, y, half - (int)(14 * Scale), 2, clear, gold);
        Raylib.DrawRectangleGradientH(x + (int)(14 * Scale), y, half - (int)(14 * Scale), 2, gold, clear);
        Raylib.DrawPoly(middle, 4, 8 * Scale, 0, gold);
    }

    private void KeepGreeting()
    {
        if (greeting == 1 && IsBlank(Capture().Rgba))
            DrawGreeting();
        else if ((greeting -= Raylib.GetFrameTime() / GreetingFades) > 0)
            DrawGreeting();
    }

    /// <summary>Begins a picture.</summary>
    public void Begin()
    {
        Raylib.BeginDrawing();
        isWiped = false;
    }

    /// <summary>All black. Done when something is to be drawn there: software then wipes and fills part by part.</summary>
    private void Wipe()
    {
        const int colours = 0x4000, distances = 0x100, stencils = 0x400;
        Rlgl.ClearColor(0, 0, 0, 255);
        Clear(colours | distances | stencils); // without the last, software wipes distances one by one
        isWiped = true;
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glClear")]
    private static partial void Clear(int parts);

    /// <summary>Lets drawing go to the game's part of the window: after a camera drew elsewhere.</summary>
    public void UseViewport()
    {
        if (!isWiped)
            Wipe();
        var (x, y, width, height) = Viewport;
        Rlgl.Viewport(x, y, width, height);
    }

    /// <summary>Shows the picture.</summary>
    public void End()
    {
        UseViewport();
        var (width, height) = Size;
        Rlgl.Viewport(0, 0, width, height);
        if (greeting > 0)
            KeepGreeting();
        Raylib.EndDrawing();
    }

    /// <summary>The picture drawn so far: the game's part, four bytes a pixel, rows from the top.</summary>
    public unsafe (int Width, int Height, byte[] Rgba) Capture()
    {
        Rlgl.DrawRenderBatchActive();
        var (size, view) = (Size, Viewport);
        var all = Rlgl.ReadScreenPixels(size.Width, size.Height);
        var result = new byte[view.Width * view.Height * 4];
        var top = size.Height - view.Y - view.Height;
        for (var y = 0; y < view.Height; y++)
            Marshal.Copy((nint)(all + ((top + y) * size.Width + view.X) * 4), result, y * view.Width * 4, view.Width * 4);
        Raylib.MemFree(all);
        return (view.Width, view.Height, result);
    }

    /// <summary>Writes the picture drawn so far as PNG. False when it is blank: one colour all over.</summary>
    public unsafe bool Screenshot(string file)
    {
        var (width, height, rgba) = Capture();
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(file))!);
        fixed (byte* pixels = rgba)
        {
            const PixelFormat format = PixelFormat.UncompressedR8G8B8A8;
            var image = new Image { Data = pixels, Width = width, Height = height, Mipmaps = 1, Format = format };
            if (!Raylib.ExportImage(image, file))
                throw new IOException($"{file} can't be written");
        }

        return !IsBlank(rgba);
    }

    private static bool IsBlank(byte[] rgba) =>
        !MemoryMarshal.Cast<byte, int>(rgba).ContainsAnyExcept(BitConverter.ToInt32(rgba));

    /// <summary>Gives the window another size, in real pixels.</summary>
    public void Resize(int width, int height) => Raylib.SetWindowSize(width, height);

    /// <summary>From real pixels, counted from the upper left corner, to the game's, from the lower left one.</summary>
    public Vector2 ToScreen(Vector2 real)
    {
        var (view, size) = (Viewport, Size);
        return new Vector2(real.X - view.X, size.Height - real.Y - view.Y) / Scale;
    }

    /// <summary>The way back from <see cref="ToScreen"/>.</summary>
    public Vector2 ToReal(Vector2 screen)
    {
        var (view, size, point) = (Viewport, Size, screen * Scale);
        return new Vector2(point.X + view.X, size.Height - point.Y - view.Y);
    }

    /// <summary>On a small screen a window that is larger would be cut off.</summary>
    private void FitIntoMonitor(int width, int height)
    {
        var monitor = Raylib.GetCurrentMonitor();
        var (most, tallest) = (Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        if (most <= 0 || tallest <= 0 || (width <= most && height <= tallest))
            return;
        var scale = Math.Min(most / (float)width, tallest / (float)height);
        (width, height) = ((int)(width * scale), (int)(height * scale));
        Resize(width, height);
        Raylib.SetWindowPosition((most - width) / 2, (tallest - height) / 2);
    }

    public void Dispose()
    {
        if (!ReferenceEquals(Current, this))
            return;
        Current = null;
        Raylib.CloseWindow();
        CardMemory.Clear();
    }
}
