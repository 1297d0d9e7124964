/*
 * Builds flat shapes out of quads, mostly in a plane given by two axes, with angles counted in
 * turns from the second axis towards the first. DrawRing goes through DrawDisc, which settles
 * plane, arc and dashes and passes them to DrawBand or, for a soft sector, to DrawLight; DrawRunes
 * calls DrawBand directly, while DrawLane and DrawCracks lay their own quads. The axes are fields
 * shared with the rest of the class, such as aside, ahead and lift, so they must be set before a
 * shape is drawn.
 */
using System.Numerics;
using static System.MathF;

namespace Harbour.Engine;

/// <summary>What lies on the ground: rims, discs, ways, circles of spells, cracks.</summary>
public sealed partial class EffectBrush
{
    /// <summary>Band of a circle in any plane; angles are turns, 0 is ahead.</summary>
    private void DrawBand(Vector3 at, Vector3 x, Vector3 y, float from, float to, Vector4 inner, Vector4 outer, float start = 0,
        float share = 1, int sides = 40)
    {
        // Sides counts a whole turn, so an arc gets its share of them: 40 sides and a share of
        // 0.25 make 10 parts. The minimum of one keeps Way from dividing by zero.
        var parts = Math.Max(1, (int)Ceiling(sides * Abs(share)));
        var last = Way(0);
        for (var i = 1; i <= parts; i++)
        {
            var next = Way(i);
            Quad(at + last * from, at + next * from, at + next * to, at + last * to, inner, outer);
            last = next;
        }

        Vector3 Way(int i)
        {
            var (sin, cos) = SinCos((start + share * i / parts) * Tau);
            return x * sin + y * cos;
        }
    }

    /// <summary>
    /// Upright wins where a layer has both traits.
    /// </summary>
    private (Vector3 X, Vector3 Y) PlaneOf(EffectLayer layer) => layer.Is(EffectTrait.Upright) ? (right, up)
        : layer.Is(EffectTrait.Across) ? (aside, Vector3.UnitY) : (aside, ahead);

    private void DrawDisc(EffectLayer layer, Vector3 at, float from, float to, Vector4 inner, Vector4 outer, float now)
    {
        var (x, y) = PlaneOf(layer);
        var share = layer.Number(EffectKey.Share, 1);
        // Turn is in degrees and marks the middle of the arc, hence the half share taken off: Turn
        // 90 with a share of 0.5 runs from 0 to 0.5 turns. Spin adds turns per unit of now.
        var start = layer.Number(EffectKey.Turn) / 360 + layer.Number(EffectKey.Spin) * now - share / 2;
        var dashes = (int)layer.Number(EffectKey.Dash);
        var sides = (int)layer.Number(EffectKey.Sides, 40);
        // Soft sides need an undashed sector that starts at the very centre. Cover selects them by
        // its presence; its value isn't read here.
        if (dashes == 0 && from == 0 && share < 1 && layer.Has(EffectKey.Cover))
            DrawLight(at, x, y, to, inner, outer, start, share);
        else if (dashes == 0)
            DrawBand(at, x, y, from, to, inner, outer, start, share, sides);
        // A dash fills 0.6 of its slot: four on a full circle start 0.25 turns apart and are 0.15
        // long, which leaves gaps of 0.1.
        for (var i = 0; i < dashes; i++)
            DrawBand(at, x, y, from, to, inner, outer, start + share * i / dashes, share * 0.6f / dashes, sides);
    }

    /// <summary>Light of a lamp on the ground, or a shadow in it: neither has an edge at its sides.</summary>
    private void DrawLight(Vector3 at, Vector3 x, Vector3 y, float radius, Vector4 inner, Vector4 outer, float start, float share)
    {
        const int parts = 12;
        for (var i = 0; i < parts; i++)
        {
            // Strength runs from 0 at one side over 1 at i = 6 back to 0, and neighbouring quads
            // share the value at their common edge, so no seam shows.
            float near = Near(i), next = Near(i + 1);
            Quad(at, at, at + Way(i + 1), at + Way(i), inner with { W = inner.W * near }, inner with { W = inner.W * next },
                outer with { W = outer.W * next }, outer with { W = outer.W * near });
        }

        static float Near(int i) => Sin(PI * i / parts);

        Vector3 Way(int i)
        {
            var (sin, cos) = SinCos((start + share * i / parts) * Tau);
            return (x * sin + y * cos) * radius;
        }
    }

    private void DrawRing(EffectLayer layer, Vector3 at, float radius, float wide, Vector3 colour, float alpha, float now)
    {
        // Just the rings for which PlaneOf gives the flat plane are raised.
        if (!layer.Is(EffectTrait.Upright) && !layer.Is(EffectTrait.Across))
            at += lift * step;
        var (ink, edge) = (Ink(colour, alpha), Hot(colour, alpha));
        // With radius 2 and wide 0.2 the inner glow spans 1.3 to 1.8, the band 1.8 to 2 and the
        // bright edge 2 to 2.06.
        DrawDisc(layer, at, Max(0, radius - wide * 3.5f), radius - wide, Ink(colour, 0), Ink(colour, alpha * 0.4f), now);
        DrawDisc(layer, at, Max(0, radius - wide), radius, ink, ink, now);
        DrawDisc(layer, at, radius, radius + wide * 0.3f, edge, edge, now);
    }

    private void DrawLane(EffectLayer layer, Vector3 at, float half, float length, Vector3 colour, float alpha)
    {
        var (sin, cos) = SinCos(layer.Number(EffectKey.Turn) * Maths.Radians);
        // From a half width of 0.35 on the rim stays 0.07; below that it shrinks along, so that
        // the two sides never meet.
        var rim = Min(0.07f, half * 0.2f);
        var ink = Ink(colour, alpha);
        Quad(P(-half, 0), P(half, 0), P(half, length), P(-half, length), Ink(colour, alpha * layer.Number(EffectKey.Heart, 0.2f)),
            Ink(colour, alpha * layer.Number(EffectKey.Rim, 0.5f)));

        for (var side = -1; side <= 1; side += 2)
            Quad(P(side * half, 0), P(side * (half - rim), 0), P(side * (half - rim), length), P(side * half, length), ink, ink);
        Quad(P(-half, length), P(half, length), P(half, length - rim), P(-half, length - rim), ink, ink);
        if (!layer.Is(EffectTrait.Arrows))
            return;
        var faint = Ink(colour, alpha * 0.7f);
        // An arrow's tip lies 0.25 beyond z, so the limit keeps it inside the lane. A length of 2
        // gets arrows at 0.5 and 1.6.
        for (var z = 0.5f; z < length - 0.3f; z += 1.1f)
        {
            for (var side = -1; side <= 1; side += 2)
                Quad(P(0, z + 0.25f), P(0, z + 0.1f), P(side * half * 0.5f, z - 0.15f), P(side * half * 0.5f, z), faint, faint);
        }

        Vector3 P(float x, float z) => at + aside * (x * cos + z * sin) + ahead * (z * cos - x * sin);
    }

    /// <summary>Circle of a spell: two rings and a turning star of lines, "points" corners joined over "skip".</summary>
    private void DrawRunes(EffectLayer layer, Vector3 at, float radius, Vector3 colour, float alpha, float now)
    {
        var (x, y) = PlaneOf(layer);
        int points = (int)layer.Number(EffectKey.Points, 8), skip = (int)layer.Number(EffectKey.Skip, 3);
        float spin = layer.Number(EffectKey.Spin, 0.12f) * now, thick = 0.022f * Sqrt(radius);
        var ink = Ink(colour, alpha);
        DrawBand(at, x, y, radius * 0.55f, radius, Ink(colour, 0), Ink(colour, alpha * 0.35f));
        DrawBand(at, x, y, radius * 0.95f, radius, ink, Hot(colour, alpha, 0.4f));
        DrawBand(at, x, y, radius * 0.66f, radius * 0.69f, ink, ink);
        for (var i = 0; i < points; i++)
        {
            // Corners past the last wrap round with the angle. Eight points with skip 3 give one
            // closed line through all of them, skip 2 gives two squares; a skip that is a multiple
            // of points would leave the line without a direction.
            Vector3 from = P(i, 0.95f), to = P(i + skip, 0.95f);
            var side = Vector3.Normalize(Vector3.Cross(to - from, Vector3.Cross(x, y))) * thick;
            Quad(from - side, from + side, to + side, to - side, ink, ink);
            Quad(P(i + 0.42f, 0.74f), P(i + 0.58f, 0.74f), P(i + 0.55f, 0.88f), P(i + 0.45f, 0.88f), ink, ink);
        }

        Vector3 P(float corner, float far)
        {
            var (sin, cos) = SinCos((corner / points + spin) * Tau);
            return at + (x * sin + y * cos) * (radius * far);
        }
    }

    /// <summary>Jagged cracks that run outwards: dark lips, and a coloured heart that cools first.</summary>
    private void DrawCracks(EffectLayer layer, Vector3 at, float radius, Vector3 colour, float alpha, float heat)
    {
        const int parts = 4;
        var cracks = (int)(layer.Number(EffectKey.Count, 7) * layer.Many);
        var wide = layer.Number(EffectKey.Wide, 0.1f) * Sqrt(Sqrt(layer.Grow)); // large ones get longer, and more
        var lips = new Vector4(0.13f, 0.08f, 0.16f, alpha * 0.5f);
        for (var i = 0; i < cracks; i++)
        {
            var angle = (i + 0.7f * layer.Chance(i, 1)) / cracks * Tau;
            var length = radius * (0.6f + 0.4f * layer.Chance(i, 2));
            var last = at;
            for (var part = 1; part <= parts; part++)
            {
                // Each joint strays from the crack's own angle, not from the last joint, so bends
                // don't add up.
                var (sin, cos) = SinCos(angle + (layer.Chance(i * 9 + part, 3) - 0.5f) * 0.7f);
                var next = at + (aside * sin + ahead * cos) * (length * part / parts);
                var side = Vector3.Normalize(Vector3.Cross(next - last, lift));
                // Width falls from 1.25 to 0.25 over the four parts, and each begins as wide as
                // the one before ended.
                Vector3 thin = side * (wide * (1.25f - part / 4f)), thick = side * (wide * (1.25f - (part - 1) / 4f));
                Quad(last - thick * 1.5f, last + thick * 1.5f, next + thin * 1.5f, next - thin * 1.5f, lips, lips);
                // Heat dims the heart alone; the lips, laid first and wider, follow alpha.
                Quad(last - thick * 0.8f, last + thick * 0.8f, next + thin * 0.8f, next - thin * 0.8f,
                    Hot(colour, alpha * heat, 0.4f), Ink(colour, alpha * heat));
                last = next;
            }
        }
    }
}
