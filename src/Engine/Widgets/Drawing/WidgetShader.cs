/*
 * Draws the quads of interface panels with one GLSL source compiled twice, with and without
 * clipping. WidgetRenderer calls Begin once a frame, Use before the batches of each panel it draws
 * and End after the last. Use picks the program by the panel's clip areas and binds it only when
 * it differs from the one used before. The fragment stage puts out premultiplied colour, which
 * fits the blend mode that Begin sets.
 */
using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// The shader of the interface: places, tints, greys and clips quads. Most panels are never clipped, and drawn by one that
/// doesn't ask.
/// </summary>
internal sealed unsafe class WidgetShader
{
    /// <summary>
    /// The four locations must match the attributes set in PanelBuffer.Point. World x runs to 16/9
    /// at the right edge, so it is scaled by 9/16 before both axes become pixels. Snapping rounds a
    /// corner to the nearest pixel, 10.4 to 10 and 10.5 to 11, and needs both the panel's wish and
    /// that of the quad.
    /// </summary>
    private const string Vertex = """
        layout(location = 0) in vec3 position;
        layout(location = 1) in vec2 uv;
        layout(location = 2) in vec4 colour;
        layout(location = 3) in vec4 look;
        uniform mat4 toWorld;
        uniform vec2 pixels;
        uniform float snaps;
        uniform float alpha;
        out vec2 texturePoint;
        out vec4 tint;
        flat out vec3 how;
        #ifdef CLIPPED
        uniform vec3 across[3];
        uniform vec3 up[3];
        uniform vec2 sharpness[3];
        out vec4 area[3]; // how far inside, and how far that is at most
        #endif

        void main()
        {
            vec4 world = toWorld * vec4(position, 1.0);
        #ifdef CLIPPED
            vec3 point = vec3(world.xy, 1.0);
            for (int i = 0; i < 3; i++)
                area[i] = vec4(vec2(dot(point, across[i]), dot(point, up[i])) * sharpness[i], sharpness[i]);
        #endif

            vec2 pixel = (vec2(world.x * 9.0 / 16.0, world.y) * 0.5 + 0.5) * pixels;
            if (snaps * look.w > 0.5)
                pixel = floor(pixel + 0.51);
            gl_Position = vec4(pixel / pixels * 2.0 - 1.0, clamp(world.z * 0.01, -0.99, 0.99), 1.0);
            texturePoint = uv;
            tint = vec4(colour.rgb, colour.a * alpha); // in software a number for all is dear for each pixel
            how = look.xyz;
        }
        """;

    /// <summary>
    /// The level is the logarithm of a step's length in texels, halved because the length is
    /// squared: a step of 4 gives 16 and level 2, and steps under one texel stay at level 0. A
    /// texel becomes its red value in all four channels, or is multiplied by its alpha, or is taken
    /// as premultiplied already. Tint and clipping then scale colour and alpha alike.
    /// </summary>
    private const string Fragment = """
        in vec2 texturePoint;
        in vec4 tint;
        flat in vec3 how;
        uniform sampler2D picture;
        #ifdef CLIPPED
        in vec4 area[3];
        #endif
        out vec4 result;

        void main()
        {
            // The middle of a sliced sprite may be squeezed along one axis: the other one tells how fine the picture must be.
            vec2 size = vec2(textureSize(picture, 0));
            vec2 right = dFdx(texturePoint) * size;
            vec2 above = dFdy(texturePoint) * size;
            vec4 texel = textureLod(picture, texturePoint, 0.5 * log2(max(min(dot(right, right), dot(above, above)), 1.0)));
            if (how.y > 0.5)
                texel = vec4(texel.r);
            else if (how.z > 0.5)
                texel.rgb *= texel.a;
            float share = tint.a;
        #ifdef CLIPPED
            for (int i = 0; i < 3; i++)
            {
                vec2 inside = clamp(area[i].zw - abs(area[i].xy), 0.0, 1.0);
                share *= inside.x * inside.y;
            }
        #endif

            vec4 shown = vec4(texel.rgb * tint.rgb, texel.a) * share;
            if (how.x > 0.5)
                shown.rgb = dot(shown.rgb, vec3(0.299, 0.587, 0.114)) * vec3(0.94, 0.97, 1.08);
            result = shown;
        }
        """;

    private readonly Kind open = new("");
    private readonly Kind clipped = new("#define CLIPPED\n");
    /// <summary>
    /// Null after Begin, so the first panel of a frame binds its program again, whatever was bound
    /// since the last one.
    /// </summary>
    private Kind? used;
    private Vector2 view;

    /// <summary>Takes over the graphics card for the interface, on a picture of so many pixels.</summary>
    public void Begin(Vector2 size)
    {
        (view, used) = (size, null);
        // Sends what raylib has gathered so far, which would otherwise be drawn with the states
        // set below.
        Rlgl.DrawRenderBatchActive();
        // A mirrored panel turns the winding of its quads, and culling would drop them.
        Rlgl.DisableBackfaceCulling();
        Rlgl.DisableDepthTest();
        Rlgl.EnableColorBlend();
        Rlgl.SetBlendMode(BlendMode.AlphaPremultiply);
    }

    public void Use(PanelDrawing panel)
    {
        // A single clip area in use is enough to need the clipping program.
        var kind = Array.TrueForAll(panel.Clips, static clip => clip == ClipArea.None) ? open : clipped;
        // The picture size belongs to each program, so it is handed over at every switch.
        if (kind != used)
            kind.Begin(view);
        used = kind;
        kind.Use(panel);
    }

    /// <summary>Leaves the graphics card as the drawing library expects it.</summary>
    public void End()
    {
        // Without this, what raylib draws next would be blended as if premultiplied.
        Rlgl.DisableShader();
        Rlgl.SetBlendMode(BlendMode.Alpha);
        Rlgl.EnableBackfaceCulling();
    }

    public void Free()
    {
        open.Free();
        clipped.Free();
    }

    /// <summary>Neither turned nor scaled: letters then keep to whole pixels.</summary>
    private static bool IsUpright(in Matrix4x4 matrix)
    {
        // The screen is 2 high in the world, so this is one interface unit there: 2 / 720 at a
        // height of 720. The first axis may be mirrored, the second may not; the other two entries
        // must be nearly zero against the unit.
        var unit = 2 / UiRoot.CurrentHeight;
        return MathF.Abs(MathF.Abs(matrix.M11) / unit - 1) < 1e-3f && MathF.Abs(matrix.M22 / unit - 1) < 1e-3f
            && MathF.Abs(matrix.M12) < unit * 1e-3f && MathF.Abs(matrix.M21) < unit * 1e-3f;
    }

    /// <summary>One of both shaders, and where its values live.</summary>
    private sealed class Kind
    {
        private readonly uint program;
        /// <summary>
        /// OpenGL gives -1 for a uniform the program lacks, as with the three clip values in the
        /// open one.
        /// </summary>
        private readonly int toWorld, pixels, snaps, across, up, sharpness, alpha;

        public Kind(string words)
        {
            // GLSL wants the version before all else, so the define can only follow it.
            words = "#version 330\n" + words;
            // The native side reads up to a zero byte, which GetBytes doesn't add by itself.
            fixed (byte* vertex = Encoding.UTF8.GetBytes(words + Vertex + '\0'),
                fragment = Encoding.UTF8.GetBytes(words + Fragment + '\0'))
                program = Rlgl.LoadShaderCode((sbyte*)vertex, (sbyte*)fragment);
            (toWorld, pixels, snaps, alpha) = (Find("toWorld"), Find("pixels"), Find("snaps"), Find("alpha"));
            (across, up, sharpness) = (Find("across"), Find("up"), Find("sharpness"));
        }

        public void Begin(Vector2 size)
        {
            // Uniforms go to the bound program, so this comes before any of them is set.
            Rlgl.EnableShader(program);
            Rlgl.SetUniform(pixels, &size, (int)ShaderUniformDataType.Vec2, 1);
        }

        public void Use(PanelDrawing panel)
        {
            // System.Numerics keeps the translation in the fourth row, raylib's matrix in the
            // fourth column.
            Rlgl.SetUniformMatrix(toWorld, Matrix4x4.Transpose(panel.Matrix));
            Set(alpha, panel.Alpha);
            Set(snaps, IsUpright(panel.Matrix) ? 1 : 0);
            // The open program has no clip values to fill.
            if (across < 0)
                return;
            // The shader's arrays and loops have a fixed length of three, so MostClips must agree
            // with them.
            var first = stackalloc Vector3[PanelDrawing.MostClips];
            var second = stackalloc Vector3[PanelDrawing.MostClips];
            var edges = stackalloc Vector2[PanelDrawing.MostClips];
            for (var i = 0; i < PanelDrawing.MostClips; i++)
                (first[i], second[i], edges[i]) = (panel.Clips[i].Across, panel.Clips[i].Up, panel.Clips[i].Sharpness);
            Rlgl.SetUniform(across, first, (int)ShaderUniformDataType.Vec3, PanelDrawing.MostClips);
            Rlgl.SetUniform(up, second, (int)ShaderUniformDataType.Vec3, PanelDrawing.MostClips);
            Rlgl.SetUniform(sharpness, edges, (int)ShaderUniformDataType.Vec2, PanelDrawing.MostClips);
        }

        public void Free() => Rlgl.UnloadShaderProgram(program);

        private static void Set(int place, float value) => Rlgl.SetUniform(place, &value, (int)ShaderUniformDataType.Float, 1);

        private int Find(string name)
        {
            fixed (byte* text = Encoding.UTF8.GetBytes(name + '\0'))
                return Rlgl.GetLocationUniform(program, (sbyte*)text);
        }
    }
}
