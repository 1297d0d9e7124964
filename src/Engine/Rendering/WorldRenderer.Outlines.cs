using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <content>Lets one see whoever must be seen, also behind others.</content>
public sealed partial class WorldRenderer
{
    internal const int NotBehind = 0x0203, Behind = 0x0204;
    private const int Always = 0x0207; // as the graphics library numbers its tests

    /// <summary>In pixels of a screen 720 high.</summary>
    private const float OutlineWidth = 3.6f, ContourWidth = 2.6f;

    /// <summary>
    /// Where nothing hides whoever must be seen, the line around them is thin and nearly white: it sets them off and leaves them
    /// their colours.
    /// </summary>
    private const float FreeWidth = 2, Paleness = 0.85f;

    /// <summary>
    /// Who stands less than a hand before an outline hides nothing of it. A contour lies behind its own body, by this share of
    /// its size.
    /// </summary>
    private const float Before = 0.1f, BehindBody = -0.3f;

    private const float Diagonal = 0.75f, Glass = 0.22f;

    private Outliner? outliner, openOutliner;

    /// <summary>
    /// Makes room for whoever must be seen: a line around them on all that hides them, and within it nothing is in front any
    /// more. Their own body comes afterwards.
    /// </summary>
    /// <param name="isLast">Everything else has been drawn: a whole line would lie over those who stand before them, too.</param>
    private void CutOut(DrawItem item, in Picture picture, bool isLast = false)
    {
        var view = picture.View;
        (outliner ??= new Outliner()).Begin(viewRows, view.Position, item.Outline);
        SetDepthTest(Behind);
        Rlgl.DisableDepthMask();
        outliner.Draw(item, item.Mesh, Wide(OutlineWidth, Before, view));
        Rlgl.EnableDepthMask();
        SetDepthTest(Always);
        if (item.StandsOut && !isLast)
        {
            outliner.Begin(viewRows, view.Position, Colour.Lerp(item.Outline, Colour.White, Paleness));
            outliner.Draw(item, item.Mesh, Wide(FreeWidth, Before, view));
        }

        Rlgl.ColorMask(false, false, false, false);
        outliner.Draw(item, item.Mesh, Vector4.Zero);
        Rlgl.ColorMask(true, true, true, true);
        SetDepthTest(NotBehind);
    }

    /// <summary>What stands in the windows of solid bodies is there as glass: one still sees whose they are. Marks on the ground lie over it.</summary>
    /// <param name="solid">So many of those seen are solid.</param>
    /// <returns>Whether there is any.</returns>
    private bool DrawGlass(int solid, in Picture picture, List<Lamp> lamps)
    {
        var isAny = false;
        for (var i = 0; i < solid; i++)
        {
            if (!seen[i].IsOpen)
                continue;
            var tint = seen[i].Tint;
            Rlgl.DisableDepthMask();
            seen[i].Tint = tint.WithAlpha(Glass);
            Draw(seen[i], picture, lamps);
            seen[i].Tint = tint;
            Rlgl.EnableDepthMask();
            isAny = true;
        }

        return isAny;
    }

    /// <summary>A line around a body that has just been drawn.</summary>
    private void DrawContour(DrawItem item, Mesh body, View view)
    {
        var outliner = item.IsOpen ? openOutliner ??= new Outliner("MOVING OPEN") : this.outliner ??= new Outliner();
        outliner.Begin(viewRows, view.Position, item.Contour.WithAlpha(1));
        var wide = Wide(ContourWidth * item.Contour.A, BehindBody * item.Radius, view);
        if (item.Contour.A <= 1)
        {
            outliner.Draw(item, body, wide);
            return;
        }

        // A wide line would have gaps at the body's edges: four moved copies have none.
        for (var side = 0; side < 4; side++)
            outliner.Draw(item, body, (wide
                * new Vector4(side < 2 ? Diagonal : -Diagonal, side % 2 == 0 ? Diagonal : -Diagonal, 1, 0)) with { W = 1 });
    }

    private static Vector4 Wide(float pixels, float nearer, View view) =>
        new Vector4(pixels / view.Aspect, pixels, 0, 0) * (2f / 720 / Margin) + new Vector4(0, 0, nearer, 0);

    /// <summary>The thing reaches into the line from the eye to the point that must be seen.</summary>
    private static bool MayHide(DrawItem item, View view)
    {
        if (view.Clearing.W <= 0)
            return false;
        var way = new Vector3(view.Clearing.X, view.Clearing.Y, view.Clearing.Z) - view.Position;
        var along = Math.Clamp(Vector3.Dot(item.Middle - view.Position, way) / way.LengthSquared(), 0, 1);
        return Vector3.Distance(item.Middle, view.Position + way * along) < item.Radius + 1;
    }

    [LibraryImport("libGL.so.1", EntryPoint = "glDepthFunc")]
    internal static partial void SetDepthTest(int kind);

    /// <summary>Draws units in outline.</summary>
    private sealed class Outliner
    {
        private readonly Shader hidden;
        private readonly int view, eye, edge, wide, mesh, bones, windows;

        public Outliner(string look = "MOVING")
        {
            hidden = new Shader("hidden", look);
            (view, eye, edge, wide, mesh, bones, windows) =
                (hidden.Find("view"), hidden.Find("eye"), hidden.Find("edge"), hidden.Find("wide"), hidden.Find("mesh"),
                    hidden.Find("bones"), hidden.Find("windows"));
        }

        public void Begin(ReadOnlySpan<Vector4> viewRows, Vector3 from, Colour colour)
        {
            hidden.Use();
            Shader.Set(view, viewRows);
            Shader.Set(eye, from);
            Shader.Set(edge, colour.ToVector());
        }

        public void Draw(DrawItem item, Mesh body, Vector4 width)
        {
            Shader.Set(wide, width);
            Shader.Set(bones, item.Rows);
            if (windows >= 0)
                Shader.Set(windows, item.Windows);
            Draw(body);
            Draw(item.Trim);
            foreach (var worn in item.Worn)
                Draw(worn);

            void Draw(Mesh? shape)
            {
                if (shape is null)
                    return;
                Shader.Set(mesh, new Vector4(shape.Origin, shape.Grain));
                item.Draw(shape, []);
            }
        }

        public void Free() => hidden.Free();
    }
}
