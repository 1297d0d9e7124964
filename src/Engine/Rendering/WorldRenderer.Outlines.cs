using System.Numerics;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <content>Lets one see whoever must be seen, also behind others.</content>
public sealed partial class WorldRenderer
{
    internal const int NotBehind = 0x0203, Behind = 0x0204;

    /// <summary>In pixels of a screen 720 high.</summary>
    private const float OutlineWidth = 2.6f, ContourWidth = 2.6f;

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

    /// <summary>Somebody shows through who stands at least so far before them: what they wear and carry doesn't.</summary>
    private const float Through = 0.3f;

    private const float Diagonal = 0.75f;

    /// <summary>Whoever is behind somebody is seen on them as a thin smooth rim, and as a breath of its colour within, paler than the line itself.</summary>
    private const float RimWidth = 2.2f, Rim = 0.9f, Tone = 0.22f, Pale = 0.5f;

    private Outliner? outliner;

    /// <summary>
    /// Whoever must be seen shows through all bodies so far, which stay whole, and keep their faces: a rim, and an even tone in it. A blade or
    /// a shield behind somebody doesn't hide its bearer, and isn't shown. Their own bodies come afterwards.
    /// </summary>
    private void ShowThrough(int first, View view)
    {
        Rlgl.DisableDepthMask();
        for (var i = first; i < seenCount && seen[i].Outline.A > 0 && seen[i].Tint.A >= 1; i++)
        {
            if (MayBeHidden(seen[i], first, view))
                ShowHidden(seen[i], view);
        }

        Rlgl.EnableDepthMask();
    }

    /// <summary>
    /// A body's triangles lie over each other, and the tone would be deeper there. So they only write into the picture's alpha how much is to be left of
    /// what is there, and then all of it is coloured at once; alpha is whole again after that.
    /// </summary>
    private void ShowHidden(DrawItem item, View view)
    {
        SetDepthTest(Behind);
        Rlgl.ColorMask(false, false, false, true);
        Silhouette(item, Colour.Clear.WithAlpha(1 - Rim), RimWidth, Through, view, isBare: true);
        Silhouette(item, Colour.Clear.WithAlpha(1 - Tone), 0, Through, view, isBare: true);
        Rlgl.ColorMask(true, true, true, true);
        SetDepthTest(NotBehind);

        const int zero = 0, one = 1, left = 0x0304, gone = 0x0305, add = 0x8006;
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendFactorsSeparate(gone, left, one, zero, add, add);
        Rlgl.SetBlendMode(BlendMode.CustomSeparate);
        outliner!.Fill(item, Colour.Lerp(item.Outline, Colour.White, Pale), view, viewRows);
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.DisableColorBlend();
        Rlgl.EnableDepthTest();
    }

    /// <summary>One of the first bodies reaches into the line from the eye to it.</summary>
    private bool MayBeHidden(DrawItem item, int first, View view)
    {
        var way = item.Middle - view.Position;
        for (var i = 0; i < first; i++)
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

    private void Silhouette(DrawItem item, Colour colour, float wider, float nearer, View view, bool isBare = false)
    {
        (outliner ??= new Outliner()).Begin(viewRows, view.Position, colour);
        outliner.Draw(item, item.Mesh, Wide(wider, nearer, view), isBare);
    }

    /// <summary>A line around a body that has just been drawn.</summary>
    private void DrawContour(DrawItem item, Mesh body, View view)
    {
        outliner ??= new Outliner();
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

    [LibraryImport("libGL.so.1", EntryPoint = "glDepthFunc")]
    internal static partial void SetDepthTest(int kind);

    /// <summary>Draws units in outline.</summary>
    private sealed class Outliner
    {
        private readonly Shader hidden = new("hidden", "MOVING"), whole = new("filled");
        private readonly int view, eye, edge, wide, mesh, bones;
        private readonly uint nothing = Rlgl.LoadVertexArray();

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

        public void Draw(DrawItem item, Mesh body, Vector4 width, bool isBare = false)
        {
            Shader.Set(wide, width);
            Shader.Set(bones, item.Rows);
            Draw(body);
            Draw(item.Trim);
            if (isBare)
                return;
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

        /// <summary>Colours the part of the picture in which somebody is.</summary>
        public void Fill(DrawItem item, Colour colour, View from, ReadOnlySpan<Vector4> rows)
        {
            const float around = 1.5f;
            whole.Use();
            Shader.Set(whole.Find("view"), rows);
            Shader.Set(whole.Find("middle"), item.Middle);
            Shader.Set(whole.Find("right"), from.Right * item.Radius * around);
            Shader.Set(whole.Find("up"), from.Up * item.Radius * around);
            Shader.Set(whole.Find("colour"), colour.ToVector());
            Rlgl.DisableBackfaceCulling();
            Rlgl.EnableVertexArray(nothing);
            Rlgl.DrawVertexArray(0, 3);
            Rlgl.EnableBackfaceCulling();
        }

        public void Free()
        {
            hidden.Free();
            whole.Free();
            Rlgl.UnloadVertexArray(nothing);
        }
    }
}
