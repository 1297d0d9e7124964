using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <content>Lets one see whoever must be seen, also behind others.</content>
public sealed partial class WorldRenderer
{
    internal const int NotBehind = 0x0203, Behind = 0x0204;

    /// <summary>In pixels of a screen 720 high.</summary>
    private const float ContourWidth = 2.6f;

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

    /// <summary>The line is only drawn on whoever stands at least so far before them.</summary>
    private const float Through = 0.3f;

    /// <summary>Whoever is set off and has a contour has a light line within it: that shows on any ground, and before any body.</summary>
    private const float LightWidth = 3.4f;

    /// <summary>How wide and how pale that line is.</summary>
    private const float RimWidth = 3, Pale = 0.5f;

    /// <summary>The gap is a little wider than who is drawn in it, and a little deeper.</summary>
    private const float Around = 0.5f, BehindItself = -0.05f;

    /// <summary>The line around an opening is so wide, in paces, and it lies so deep that the ground is seen in it.</summary>
    private const float RimOfOpening = 0.04f, BelowGround = 0.1f;

    private static readonly Colour RimTone = new(0.9f, 1, 0.93f);
    private readonly Shader opening = new("blob", "OPENING");
    private Outliner? outliner;

    /// <summary>Whoever has been drawn so far and stands before that piece of ground gets a round gap there, with a line around it: what comes next is seen in it, ground, marks and people.</summary>
    private void OpenUp(View view)
    {
        var wide = view.Opening.W;
        opening.Use();
        Shader.Set(opening.Find("view"), viewRows);
        Shader.Set(opening.Find("edge"), RimTone.ToVector());
        Rlgl.EnableVertexArray(nothing);
        Rlgl.DisableBackfaceCulling();
        SetDepthTest(Behind);
        Rlgl.DisableDepthMask();
        Round(wide + RimOfOpening);
        Rlgl.EnableDepthMask();
        Rlgl.ColorMask(false, false, false, false);
        Round(wide);
        Rlgl.ColorMask(true, true, true, true);
        SetDepthTest(NotBehind);
        Rlgl.EnableBackfaceCulling();

        void Round(float radius)
        {
            Shader.Set(opening.Find("spot"), view.Opening with { Y = view.Opening.Y - BelowGround, W = radius });
            Rlgl.DrawVertexArray(0, 6);
        }
    }

    /// <summary>
    /// Nobody hides whoever must be seen: bodies that are nearer to the eye have a gap there, with a line around it. In that they are drawn next, whole
    /// and in their own colours. What comes after them may hide them.
    /// </summary>
    private void MakeWay(DrawItem item, View view)
    {
        SetDepthTest(Behind);
        Rlgl.DisableDepthMask();
        Silhouette(item, Colour.Lerp(item.Outline, Colour.White, Pale), RimWidth, Through, view);
        Rlgl.EnableDepthMask();
        Rlgl.ColorMask(false, false, false, false);
        Silhouette(item, Colour.White, Around, BehindItself, view);
        Rlgl.ColorMask(true, true, true, true);
        SetDepthTest(NotBehind);
    }

    /// <summary>One of the bodies drawn so far reaches into the line from the eye to it.</summary>
    private bool MayBeHidden(DrawItem item, int drawn, View view)
    {
        var way = item.Middle - view.Position;
        for (var i = 0; i < drawn; i++)
        {
            var along = Math.Clamp(Vector3.Dot(seen[i].Middle - view.Position, way) / way.LengthSquared(), 0, 1);
            if (Vector3.Distance(seen[i].Middle, view.Position + way * along) < seen[i].Radius + item.Radius)
                return true;
        }

        return false;
    }

    /// <summary>A thin line around somebody whose body comes next.</summary>
    private void SetOff(DrawItem item, View view)
    {
        Rlgl.DisableDepthMask();
        Silhouette(item, Colour.Lerp(item.Outline, Colour.White, Paleness), FreeWidth, Before, view);
        Rlgl.EnableDepthMask();
    }

    private void Silhouette(DrawItem item, Colour colour, float wider, float nearer, View view)
    {
        (outliner ??= new Outliner()).Begin(viewRows, view.Position, colour);
        outliner.Draw(item, item.Mesh, Wide(wider, nearer, view));
    }

    /// <summary>A line around a body that has just been drawn.</summary>
    private void DrawContour(DrawItem item, Mesh body, View view)
    {
        outliner ??= new Outliner();
        var (wide, behind) = (ContourWidth * item.Contour.A, BehindBody * item.Radius);
        if (item.StandsOut)
        {
            Line(Colour.Lerp(item.Outline, Colour.White, Paleness), LightWidth, behind);
            (wide, behind) = (wide + LightWidth, 2 * behind);
        }

        Line(item.Contour.WithAlpha(1), wide, behind);

        void Line(Colour colour, float pixels, float nearer)
        {
            outliner.Begin(viewRows, view.Position, colour);
            outliner.Draw(item, body, Wide(pixels, nearer, view));
        }
    }

    private static Vector3 Wide(float pixels, float nearer, View view) =>
        new(new Vector2(pixels / view.Aspect, pixels) * (2f / 720 / Margin), nearer);

    [LibraryImport("libGL.so.1", EntryPoint = "glDepthFunc")]
    internal static partial void SetDepthTest(int kind);

    /// <summary>Draws units in outline.</summary>
    private sealed class Outliner
    {
        private readonly Shader hidden = new("hidden", "MOVING");
        private readonly int view, eye, edge, wide, mesh, bones;

        public Outliner() =>
            (view, eye, edge, wide, mesh, bones) =
                (hidden.Find("view"), hidden.Find("eye"), hidden.Find("edge"), hidden.Find("wide"), hidden.Find("mesh"), hidden.Find("bones"));

        public void Begin(ReadOnlySpan<Vector4> viewRows, Vector3 from, Colour colour)
        {
            hidden.Use();
            Shader.Set(view, viewRows);
            Shader.Set(eye, from);
            Shader.Set(edge, colour.ToVector());
        }

        public void Draw(DrawItem item, Mesh body, Vector3 width)
        {
            Shader.Set(wide, width);
            Shader.Set(bones, item.Rows);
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
