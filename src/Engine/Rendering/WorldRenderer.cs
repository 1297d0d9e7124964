using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>Where a picture goes: a part of the window or of a texture, in pixels from the lower left corner.</summary>
/// <param name="Texture">None for the window.</param>
public readonly record struct PictureArea(int X, int Y, int Width, int Height, RenderTexture? Texture = null);

/// <summary>
/// Draws solid things for a camera: first into the sun's shadow map, then lit. Near things come first, see-through ones last. It
/// allocates nothing once it is warm.
/// </summary>
public sealed partial class WorldRenderer : IDisposable
{
    private const int MostLamps = 8;

    /// <summary>So much of a lamp's light falls on whoever must be told from others by their colours.</summary>
    private const float OwnColours = 0.35f;

    /// <summary>From this height in pixels on, units are drawn finely.</summary>
    private const float FineFrom = 260;

    /// <summary>Up to this height in pixels units in a place are drawn coarsely.</summary>
    private const float SmallTo = 130;

    /// <summary>
    /// What stands still is drawn coarsely from this distance on, in halves of the picture's height there, and more so from each
    /// further one twice as far.
    /// </summary>
    private const float CoarseFrom = 4.6f;

    /// <summary>Ground is drawn coarsely sooner: from here on its joints have faded into the stones (world.vert).</summary>
    private const float EvenFrom = 16;

    /// <summary>
    /// The graphics card gets a picture so much wider and higher, of which it fills the middle: what reaches over an edge isn't
    /// cut there, which is dear in software.
    /// </summary>
    private const int Margin = 3;

    /// <summary>
    /// After so many triangles the pixels so far are filled while this thread goes on: in software nothing begins before it is
    /// told to.
    /// </summary>
    private const int HandOverAfter = 12000;

    private readonly Shader sky = new("sky");
    private readonly uint nothing = Rlgl.LoadVertexArray();
    private readonly Vector4[] viewRows = new Vector4[4];
    private readonly Vector4[] sides = new Vector4[4]; // planes through the edges of the picture
    private readonly Vector4[] lampRows = new Vector4[MostLamps * 2];
    private DrawItem[] seen = new DrawItem[256];
    private ulong[] order = new ulong[256];
    private int seenCount;
    private int pictureNumber;
    private Picture last;
    private DrawItem? star;

    /// <summary>Off on slow machines: units stand on a soft round shadow instead, and nothing else throws any.</summary>
    public bool HasShadows { get; set; } = true;

    /// <summary>Of the last picture.</summary>
    public int TriangleCount { get; private set; }

    /// <summary>Draws one picture.</summary>
    /// <param name="view">The camera.</param>
    /// <param name="area">Where the picture goes.</param>
    /// <param name="light">The light of the place.</param>
    /// <param name="lamps">All lamps; only those near a thing light it.</param>
    /// <param name="items">Everything that may be seen.</param>
    public void Draw(View view, PictureArea area, LightSetup light, List<Lamp> lamps, List<DrawItem> items)
    {
        Rlgl.DrawRenderBatchActive();
        if (area.Texture != null)
            area = area with { Y = area.Texture.Height - area.Y - area.Height }; // its rows begin at the top
        view.Aspect = area.Width / (float)Math.Max(1, area.Height);
        var hasShadows = HasShadows && view.ShadowSpan > 0;
        if (hasShadows)
            DrawShadows(view, light, items);

        TurnTo(area);
        Clear(view, area, light);
        Begin(area);
        view.Rows(viewRows, area.Texture != null);
        for (var side = 0; side < sides.Length; side++)
            sides[side] = viewRows[3] + viewRows[side / 2] * (side % 2 == 0 ? 1 : -1);
        viewRows[0] /= Margin;
        viewRows[1] /= Margin;
        pictureNumber++;
        var picture = new Picture(view, area, light, hasShadows);
        (last, star) = (picture, null);

        Choose(view, items);
        Rlgl.DisableColorBlend();
        var (i, handedOver, isOpen) = (0, 0, view.Opening.W <= 0);
        for (; i < seenCount && seen[i].Tint.A >= 1; i++)
        {
            if (!seen[i].Opens && !isOpen)
            {
                if (i > 0)
                    OpenUp(view);
                isOpen = true;
            }

            if (seen[i].Outline.A > 0 && view.ShowsThrough && MayBeHidden(seen[i], i, view))
                MakeWay(seen[i], view);
            if (seen[i].StandsOut)
                SetOff(seen[i], view);
            Draw(seen[i], picture, lamps);
            if (seen[i] is { StandsOut: true, ComesFirst: true })
                star = seen[i];
            if (TriangleCount - handedOver <= HandOverAfter)
                continue;
            HandOver();
            handedOver = TriangleCount;
        }

        // Behind everything: most pictures show little of it, or none.
        if (view.Clear == ClearKind.Sky)
        {
            Aim(area, isWide: false);
            DrawSky(picture);
            Aim(area);
        }

        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
        if (!hasShadows || view.HasRoundShadows)
            DrawBlobs();
        else if (view.Calm > 0)
            DrawBlobs(AtFeet);
        for (; i < seenCount; i++)
            DrawFaint(seen[i], picture, lamps);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Array.Clear(seen, 0, seenCount);
        Aim(area, isWide: false);
        Rlgl.DisableScissorTest();
        End();
    }

    /// <summary>After all that flashes, burns and shines in that picture: whoever stands out and comes first isn't lost in it. What is solid before them stays there.</summary>
    public void DrawStar(List<Lamp> lamps)
    {
        if (star == null)
            return;
        TurnTo(last.Area);
        Begin(last.Area);
        Rlgl.DisableColorBlend();
        Draw(star, last, lamps);
        Rlgl.EnableColorBlend();
        Aim(last.Area, isWide: false);
        Rlgl.DisableScissorTest();
        End();
    }

    public void Dispose()
    {
        movingCaster.Free();
        stillCaster.Free();
        foreach (var kind in kinds)
            kind?.Free();
        outliner?.Free();
        sky.Free();
        blob.Free();
        opening.Free();
        shadows.Free();
        Rlgl.UnloadVertexArray(nothing);
    }

    private static void TurnTo(PictureArea area)
    {
        if (area.Texture == null)
            Rlgl.DisableFramebuffer();
        else
            Rlgl.EnableFramebuffer(area.Texture.Buffer);
    }

    private void Begin(PictureArea area)
    {
        Rlgl.EnableDepthTest();
        Rlgl.ActiveTextureSlot(ShadowSlot);
        Rlgl.EnableTexture(shadows.Texture);

        // The world is left-handed, and a texture is drawn upside down.
        Rlgl.SetCullFace(area.Texture == null ? 0 : 1);
        Aim(area);
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(area.X, area.Y, area.Width, area.Height);
    }

    /// <summary>Leaves the drawing library as it expects itself to be.</summary>
    private static void End()
    {
        Rlgl.DisableVertexArray();
        Rlgl.DisableShader();
        Rlgl.DisableTexture();
        Rlgl.ActiveTextureSlot(0);
        Rlgl.SetCullFace(1);
        Rlgl.DisableDepthTest();
        Rlgl.DisableFramebuffer();
    }

    private static void Aim(PictureArea area, bool isWide = true)
    {
        if (isWide)
            Rlgl.Viewport(area.X - area.Width * (Margin / 2), area.Y - area.Height * (Margin / 2), area.Width * Margin,
                area.Height * Margin);
        else
            Rlgl.Viewport(area.X, area.Y, area.Width, area.Height);
    }

    private static void Clear(View view, PictureArea area, LightSetup light)
    {
        if (view.Clear == ClearKind.Nothing)
            return;
        Rlgl.EnableDepthMask();
        Rlgl.EnableScissorTest();
        Rlgl.Scissor(area.X, area.Y, area.Width, area.Height);
        var colour = view.Clear == ClearKind.Sky ? new Colour(light.Fog.X, light.Fog.Y, light.Fog.Z) : view.Background;
        var isDepthOnly = view.Clear == ClearKind.Depth;
        if (isDepthOnly)
            Rlgl.ColorMask(false, false, false, false);
        Rlgl.ClearColor(Part(colour.R), Part(colour.G), Part(colour.B), Part(colour.A));
        Rlgl.ClearScreenBuffers();
        if (isDepthOnly)
            Rlgl.ColorMask(true, true, true, true);
        Rlgl.DisableScissorTest();

        static byte Part(float value) => (byte)Math.Clamp(value * 255 + 0.5f, 0, 255);
    }

    private void DrawSky(in Picture picture)
    {
        var (view, half) = (picture.View, picture.View.HalfHeight);
        sky.Use();
        Shader.Set(sky.Find("fog"), new Vector4(picture.Light.Fog, view.Seconds));
        Shader.Set(sky.Find("above"), picture.Light.Sky);
        Shader.Set(sky.Find("ways"), [view.Forward, view.Right * (half * view.Aspect),
            view.Up * (picture.Area.Texture != null ? -half : half)]);
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(nothing);
        Rlgl.DrawVertexArray(0, 3);
        Rlgl.EnableBackfaceCulling();
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glFlush")]
    internal static partial void HandOver();

    /// <summary>
    /// Collects what is in the picture, each kind from near to far: units with an opening, those that yield to who must be seen,
    /// they, those that may hide them, who comes first and what is on them, what stands still, the wide sheet below paving, which has no mesh for far away,
    /// water behind it, whose pixels are the dearest; faint things last.
    /// </summary>
    private void Choose(View view, List<DrawItem> items)
    {
        seenCount = 0;
        TriangleCount = 0;
        foreach (var item in items)
        {
            if ((view.Mask >> item.Layer & 1) == 0 || item.Tint.A <= 0 || item.Mesh.IsUnseen
                || !view.Sees(item.Middle, item.Radius) || IsBeside(item))
                continue;
            if (seenCount == seen.Length)
            {
                Array.Resize(ref seen, seenCount * 2);
                Array.Resize(ref order, seenCount * 2);
            }

            var far = MathF.Max(0, Vector3.Dot(item.Middle - view.Position, view.Forward) - item.Radius);
            var isFaint = item.Tint.A < 1;
            var group = isFaint ? 9UL : !item.IsMoving ? item.Mesh.IsWater ? 8UL : item.Mesh.Far is null ? 7UL : 6UL
                : item.Opens ? 0UL : item.ComesFirst ? item.Outline.A > 0 ? 4UL : 5UL : item.Outline.A > 0 ? 2UL : item.MayHide ? 3UL : 1UL;
            var bits = BitConverter.SingleToUInt32Bits(far);
            seen[seenCount] = item;
            order[seenCount++] = group << 32 | (isFaint ? uint.MaxValue - bits : bits);
        }

        Array.Sort(order, seen, 0, seenCount);
    }

    /// <summary>The box around it lies beyond an edge of the picture.</summary>
    private bool IsBeside(DrawItem item)
    {
        foreach (var side in sides)
        {
            if (Vector4.Dot(side, new Vector4(item.Middle, 1)) + Vector3.Dot(Vector3.Abs(side.AsVector3()), item.Half) < 0)
                return true;
        }

        return false;
    }

    private void Draw(DrawItem item, in Picture picture, List<Lamp> lamps)
    {
        var (view, area) = (picture.View, picture.Area);
        var mesh = item.Mesh;
        if (item.Fine is not null)
        {
            var far = view.OrthographicSize > 0 ? 1 : MathF.Max(0.01f, Vector3.Dot(item.Middle - view.Position, view.Forward));
            var pixels = item.Radius / (view.HalfHeight * far) * area.Height / 1.5f;
            if (pixels > FineFrom)
                mesh = item.Fine;
            else if (pixels < SmallTo && view.Clear == ClearKind.Sky && item.Outline.A <= 0)
                mesh = mesh.Far ?? mesh;
        }
        else if (mesh.Far is not null && item.Run is null && item.Gaps.Count == 0 && view.OrthographicSize <= 0)
        {
            var gap = Gap(view.Position, item);
            var isEven = !mesh.CastsShadow && gap * gap * view.HalfHeight > EvenFrom * (view.Position.Y - item.Foot.Y);
            for (var from = CoarseFrom; mesh.Far is not null && (isEven || gap * view.HalfHeight > from); from *= 2,
                isEven = false)
                mesh = mesh.Far;
        }

        if (mesh.Triangles.Length == 0)
            return; // nobody sees any of it from so far away
        var look = LookOf(item, mesh, picture);
        var kind = kinds[(int)look] ??= new Kind(look);
        kind.Begin(pictureNumber, picture, viewRows, shadows.Rows);
        var near = lampRows.AsSpan(0, ChooseLamps(item, lamps) * 2);
        Vector3? eye = view.OrthographicSize > 0 ? null : view.Position;
        TriangleCount += kind.Draw(item, mesh, item.IsMoving ? 1 : view.Backdrop, near, sides, eye);
        if (item.Trim is { } trim)
            TriangleCount += kind.Draw(item, trim, 1, near, sides);
        foreach (var worn in item.Worn)
            TriangleCount += kind.Draw(item, worn, 1, near, sides, isWorn: true);
        if (item.Contour.A > 0 && item.Tint.A >= 1)
            DrawContour(item, mesh, view);
    }

    /// <summary>From a point to the box around a thing.</summary>
    private static float Gap(Vector3 from, DrawItem item) =>
        Vector3.Max(Vector3.Abs(from - item.Middle) - item.Half, Vector3.Zero).Length();

    /// <summary>Draws only the nearest surface of a see-through thing: its inside doesn't show.</summary>
    private void DrawFaint(DrawItem item, in Picture picture, List<Lamp> lamps)
    {
        Rlgl.ColorMask(false, false, false, false);
        Draw(item, picture, lamps);
        Rlgl.ColorMask(true, true, true, true);
        Draw(item, picture, lamps);
    }

    private int ChooseLamps(DrawItem item, List<Lamp> lamps)
    {
        var count = 0;
        foreach (var lamp in lamps)
        {
            var reach = lamp.Reach + item.Radius;
            if (Vector3.DistanceSquared(lamp.Position, item.Middle) >= reach * reach || Gap(lamp.Position, item) >= lamp.Reach)
                continue;
            lampRows[count * 2] = new Vector4(lamp.Position, lamp.Reach);
            lampRows[count * 2 + 1] = new Vector4(item.StandsOut ? lamp.Colour * OwnColours : lamp.Colour, 0);
            if (++count == MostLamps)
                break;
        }

        return count;
    }

    /// <summary>What all things in a picture have in common.</summary>
    private readonly record struct Picture(View View, PictureArea Area, LightSetup Light, bool HasShadows);
}
