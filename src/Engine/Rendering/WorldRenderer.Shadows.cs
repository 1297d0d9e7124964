/*
 * Draws the shadow casters from the sun's side before the lit picture, and round blobs under
 * moving things after the solid ones. Still and moving casters go in separate passes, so that the
 * still ones are drawn only when the shadow map asks for it. Both passes share the map's rows,
 * which must be aimed first. The blobs instead read the list of seen things and the view rows, so
 * they need the picture's choice made and not yet cleared.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <content>Draws the sun's shadow map, or soft round shadows in its stead.</content>
public sealed partial class WorldRenderer
{
    private const int ShadowSlot = 10;

    /// <summary>Where the sun throws shadows, too, who fights has a soft one at their feet, at most this share of their height wide: it holds them to the ground.</summary>
    private const float AtFeet = 0.28f;

    /// <summary>Who leaps this high has none.</summary>
    private const float HighestBlob = 1.6f;

    private readonly Caster movingCaster = new("MOVING");
    private readonly Caster stillCaster = new("");
    private readonly Shader blob = new("blob");
    private readonly ShadowMap shadows = new();

    private void DrawShadows(View view, LightSetup light, List<DrawItem> items)
    {
        shadows.Aim(light.SunWay, view.ShadowCentre, view.ShadowSpan, view.ShadowTop);
        Rlgl.DisableColorBlend();
        Rlgl.SetCullFace(0); // faces away from the sun throw the shadow: no speckles on lit ones
        // Identity, version and order of the still casters make up this number: adding, dropping
        // or changing one gives another. Moving things are left out, or it would change with them.
        var version = 17;
        foreach (var item in items)
        {
            if (!item.IsMoving && IsCasting(item, view))
                version = HashCode.Combine(version, RuntimeHelpers.GetHashCode(item), item.Version);
        }

        if (shadows.BeginStill(version))
            Cast(stillCaster, false);
        shadows.BeginMoving();
        Cast(movingCaster, true);
        Rlgl.EnableColorBlend();

        void Cast(Caster caster, bool areMoving)
        {
            caster.Begin(shadows.Rows);
            foreach (var item in items)
            {
                // Tested per pass, after the version is taken, so the version also counts still
                // casters outside the map.
                if (item.IsMoving == areMoving && IsCasting(item, view) && shadows.Covers(item.Middle, item.Half))
                    caster.Draw(item);
            }
        }
    }

    /// <summary>
    /// At half opacity or less a thing casts nothing unless it has a Run; its layer's bit must also
    /// be set in the view's mask.
    /// </summary>
    private static bool IsCasting(DrawItem item, View view) =>
        item.CastsShadow && item.Mesh.CastsShadow && (item.Tint.A > 0.5f || item.Run is not null) && (view.Mask >> item.Layer & 1) != 0;

    private void DrawBlobs(float widest = float.MaxValue)
    {
        blob.Use();
        Shader.Set(blob.Find("view"), viewRows);
        // Blobs are tested against depth but write none, so they can't hide the faint things drawn
        // after them.
        Rlgl.DisableDepthMask();
        Rlgl.DisableBackfaceCulling();
        Rlgl.EnableVertexArray(nothing);
        for (var i = 0; i < seenCount; i++)
        {
            var item = seen[i];
            if (!item.IsMoving || !item.CastsShadow || item.Tint.A <= 0.5f || item.High >= HighestBlob)
                continue;
            var size = item.Mesh.High - item.Mesh.Low;
            // Shrinks evenly to nothing at HighestBlob. A mesh 1 by 2 by 1 at scale 1 gives 0.6,
            // capped to 0.56 by a widest of 0.28; at height 0.8 half of that is left.
            var radius = MathF.Min((size.X + size.Z) * 0.3f, size.Y * widest) * item.Scale * (1 - item.High / HighestBlob);
            Shader.Set(blob.Find("spot"), new Vector4(item.Foot + new Vector3(0, 0.04f, 0), radius));
            Rlgl.DrawVertexArray(0, 6);
        }

        Rlgl.EnableBackfaceCulling();
        Rlgl.EnableDepthMask();
    }

    /// <summary>Draws things with bones, or those that stand still, into the shadow map.</summary>
    private sealed class Caster
    {
        private readonly Shader shadow;
        private readonly int sun, mesh, bones;
        private readonly Vector4[] sides = new Vector4[5];

        public Caster(string word)
        {
            shadow = new Shader("shadow", word);
            (sun, mesh, bones) = (shadow.Find("sunRows"), shadow.Find("mesh"), shadow.Find("bones"));
        }

        public void Begin(ReadOnlySpan<Vector4> sunRows)
        {
            shadow.Use();
            Shader.Set(sun, sunRows);
            // The third row serves as a plane as it is, with no opposite one.
            sides[4] = sunRows[2];
            // Even sides keep a row, odd ones take one minus it: both are at least 0 just where
            // the map coordinate lies within 0 to 1.
            for (var side = 0; side < 4; side++)
                sides[side] = side % 2 == 0 ? sunRows[side / 2] : Vector4.UnitW - sunRows[side / 2];
        }

        public void Draw(DrawItem item)
        {
            // Origin and grain below must come from the same mesh that is drawn, be it the coarse
            // one or not.
            var body = item.IsMoving ? item.Mesh.Far ?? item.Mesh : item.Mesh;
            Shader.Set(mesh, new Vector4(body.Origin, body.Grain));
            Shader.Set(bones, item.Rows);
            item.Draw(body, sides);
        }

        public void Free() => shadow.Free();
    }
}
