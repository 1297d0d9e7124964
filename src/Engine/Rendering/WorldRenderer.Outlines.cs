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

    /// <summary>Around a silhouette there is ink. It is paler than its line would be: the way off red ground is green, too.</summary>
    private static readonly Colour Ink = new(0.1f, 0.08f, 0.2f);
    private const float Pale = 0.4f;

    /// <summary>From one stroke of a silhouette to the next, in pixels: half of that is free.</summary>
    private const float Hatching = 6;

    private Outliner? outliner;

    /// <summary>
    /// Whoever must be seen shows through all bodies so far, which stay whole: hatched, in one tone, so that one sees a guest's face, too. Their own
    /// bodies come afterwards.
    /// </summary>
    private void ShowThrough(int first, View view)
    {
        SetDepthTest(Behind);
        Rlgl.DisableDepthMask();
        var last = first;
        while (last + 1 < seenCount && seen[last + 1].Outline.A > 0 && seen[last + 1].Tint.A >= 1)
            last++;
        for (var i = last; i >= first; i--) // a hero lies over their ring
        {
            if (!MayBeHidden(seen[i], first, view))
                continue;
            Silhouette(seen[i], Ink, OutlineWidth, Through, view, Hatching);
            Silhouette(seen[i], Colour.Lerp(seen[i].Outline, Colour.White, Pale), 0, Through, view, Hatching);
        }

        Rlgl.EnableDepthMask();
        SetDepthTest(NotBehind);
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

    private void Silhouette(DrawItem item, Colour colour, float wider, float nearer, View view, float gaps = 0)
    {
        (outliner ??= new Outliner()).Begin(viewRows, view.Position, colour, gaps);
        outliner.Draw(item, item.Mesh, Wide(wider, nearer, view));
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
        private readonly Shader hidden = new("hidden", "MOVING");
        private readonly int view, eye, edge, gaps, wide, mesh, bones;

        public Outliner() =>
            (view, eye, edge, gaps, wide, mesh, bones) =
                (hidden.Find("view"), hidden.Find("eye"), hidden.Find("edge"), hidden.Find("gaps"), hidden.Find("wide"), hidden.Find("mesh"),
                    hidden.Find("bones"));

        public void Begin(ReadOnlySpan<Vector4> viewRows, Vector3 from, Colour colour, float gaps = 0)
        {
            hidden.Use();
            Shader.Set(view, viewRows);
            Shader.Set(eye, from);
            Shader.Set(edge, colour.ToVector());
            Shader.Set(this.gaps, gaps);
        }

        public void Draw(DrawItem item, Mesh body, Vector4 width)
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
