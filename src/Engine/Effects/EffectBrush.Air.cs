using System.Numerics;
using static System.MathF;

namespace Harbour.Engine;

/// <summary>What hangs in the air: stars, domes, waves, beams, the paths of weapons.</summary>
public sealed partial class EffectBrush
{
    /// <summary>
    /// Spiked star of a hit: white heart, coloured tips, and a little ink around them, so that it shows on any ground. Long and short
    /// spikes in turns make one clear shape, which thins out instead of fading.
    /// </summary>
    private void DrawStar(EffectLayer layer, Vector3 at, float size, Vector3 colour, float alpha)
    {
        var spikes = (int)layer.Number(EffectKey.Count, 9);
        var (tip, heart) = (Ink(colour, 1), Ink(Core(colour), 1));
        if (!isFlat)
        {
            var (usual, ink) = (cover, Ink(Shade(colour, -0.7f), 0.7f));
            cover = 1;
            for (var i = 0; i < spikes; i++)
            {
                var (way, side) = Spike(i);
                Quad(at + side * 1.25f, at - side * 1.25f, at + way * 1.04f, at + way * 1.04f, ink, ink);
            }

            cover = usual;
        }

        for (var i = 0; i < spikes; i++)
        {
            var (way, side) = Spike(i);
            Quad(at + side, at - side, at + way, at + way, tip, tip);
            Quad(at + side * 0.6f, at - side * 0.6f, at + way * 0.66f, at + way * 0.66f, heart, heart);
        }

        (Vector3 Way, Vector3 Side) Spike(int i)
        {
            var (sin, cos) = SinCos((i + layer.Chance(i, 1) * 0.3f) * Tau / spikes);
            return ((right * cos + up * sin) * (size * ((i % 2 == 0 ? 0.95f : 0.5f) + 0.25f * layer.Chance(i, 2))),
                (up * cos - right * sin) * (size * 0.17f * alpha));
        }
    }

    /// <summary>
    /// Where an edge has passed: a thin crescent that faces the eye, with a white heart and ink around it. It opens from one end
    /// to the other, and closes the same way. What follows the blow lies along its way.
    /// </summary>
    private void DrawCut(EffectLayer layer, Vector3 at, float size, float wide, Vector3 colour, float age)
    {
        const int parts = 10;
        var (sin, cos) = SinCos(layer.Number(EffectKey.Tilt) * Maths.Radians);
        var (along, across) = (right * cos + up * sin, up * cos - right * sin);
        if (layer.Is(EffectTrait.Follow))
            (along, across) = (ahead, Beside(at, at + ahead));
        var (begin, end) = (Math.Clamp(age * 2.4f - 1.4f, 0, 0.95f) * 2 - 1, Math.Clamp(age * 6 + 0.4f, 0, 1) * 2 - 1);
        var bow = layer.Number(EffectKey.Lean, 0.22f);
        var usual = cover;
        cover = 1;
        Draw(1.3f, Ink(Shade(colour, -0.7f), 0.7f), 1.02f);
        Draw(1, Ink(colour, 1), 1);
        Draw(0.68f, Ink(Core(colour), 1), 0.95f);
        cover = usual;

        void Draw(float share, Vector4 ink, float far)
        {
            for (var i = 0; i < parts; i++)
            {
                var (x, next) = (P(i), P(i + 1));
                var (open, nextOpen) = (Open(i) * share, Open(i + 1) * share);
                Quad(x + across * open, x - across * open, next - across * nextOpen, next + across * nextOpen, ink, ink);
            }

            Vector3 P(int i)
            {
                var x = (begin + (end - begin) * i / parts) * far;
                return at + (along * x + across * (bow * (1 - x * x))) * size;
            }
        }

        float Open(int i) => wide * size * Sin(PI * i / parts);
    }

    /// <summary>Cut glass: flat facets that show most where they turn away.</summary>
    private void DrawDome(EffectLayer layer, Vector3 at, float radius, Vector3 colour, float alpha)
    {
        const int rows = 4;
        var sides = (int)layer.Number(EffectKey.Sides, 12);
        var tall = layer.Number(EffectKey.Tall, 1);
        for (var row = 0; row < rows; row++)
        {
            for (var i = 0; i < sides; i++)
            {
                Vector3 a = P(i, row), b = P(i + 1, row), c = P(i + 1, row + 1), d = P(i, row + 1);
                var normal = Vector3.Normalize(a + b + c + d);
                var edge = 1 - Abs(Vector3.Dot(normal, Vector3.Normalize(eye - at - normal * radius)));
                var shown = alpha * (0.14f + 0.75f * edge * edge + 0.16f * layer.Chance(i, row));
                Quad(at + a * radius, at + b * radius, at + c * radius, at + d * radius, Ink(colour, shown),
                    Hot(colour, shown * 0.9f, 0.35f));
            }
        }

        Vector3 P(int i, int row)
        {
            var (high, wide) = SinCos(row * PI / 2 / rows);
            var (sin, cos) = SinCos((i + row * 0.5f) * Tau / sides);
            return new Vector3(wide * cos, high * tall, wide * sin);
        }
    }

    /// <summary>Upright band on a circle: curtains of light, or a wave with foam on top.</summary>
    private void DrawWall(EffectLayer layer, Vector3 at, float radius, Vector3 colour, float alpha, float age)
    {
        float share = layer.Number(EffectKey.Share, 1), start = layer.Number(EffectKey.Turn) / 360 - share / 2;
        float jag = layer.Number(EffectKey.Jag), lean = layer.Number(EffectKey.Lean);
        var high = layer.Curve(EffectKey.High, age, Usual.WallHeight) * Sqrt(layer.Grow);
        var isWave = layer.Is(EffectTrait.Crest);
        var parts = Math.Max(2, (int)(layer.Number(EffectKey.Sides, 32) * share));
        var (foam, top) = (Hot(colour, alpha, 0.85f), Hot(colour, alpha, 0.95f));
        for (var i = 0; i < parts; i++)
        {
            if (!isWave)
            {
                Quad(P(i, 0), P(i + 1, 0), P(i + 1, 1), P(i, 1), Curtain(i), Ink(colour, 0));
                Repaint(3, Curtain(i + 1));
                continue;
            }

            var facet = 0.8f + 0.2f * layer.Chance(i, 5);
            Quad(P(i, 0), P(i + 1, 0), P(i + 1, 1), P(i, 1), Ink(colour * facet, alpha * 0.9f),
                Hot(colour, alpha * 0.9f, 0.35f * facet));
            Quad(P(i, 0.84f), P(i + 1, 0.84f), P(i + 1, 1.12f), P(i, 1.12f), foam, top);
        }

        // Seen from the side a curtain thins out where it turns away, or it would end like a board.
        Vector4 Curtain(int i)
        {
            var (sin, cos) = SinCos((start + share * i / parts) * Tau);
            var outwards = aside * sin + ahead * cos;
            var view = Vector3.Normalize(eye - at - outwards * radius);
            return Ink(colour, alpha * 0.6f
                * Min(1, Abs(Vector3.Dot(outwards, view)) + Max(0, Vector3.Dot(lift, view) * 2 - 0.6f)));
        }

        Vector3 P(int i, float y)
        {
            var (sin, cos) = SinCos((start + share * i / parts) * Tau);
            var tall = high * (1 - jag * layer.Chance(share == 1 ? i % parts : i, 4));
            var end = share == 1 ? 1 : Sin(PI * (i + 0.3f) / (parts + 0.6f));
            return at + (aside * sin + ahead * cos) * (radius + lean * y * tall) + lift * (tall * end * y + 0.03f);
        }
    }

    private void DrawPillar(Vector3 at, float wide, float high, Vector3 colour, float alpha)
    {
        alpha *= 0.4f + 0.6f * heat;
        DrawShaft(wide, Ink(colour, alpha * 0.6f));
        DrawShaft(wide * 0.45f, Hot(colour, alpha, 0.8f));

        void DrawShaft(float half, Vector4 ink)
        {
            // It fades to its sides and to its top.
            var top = at + Vector3.UnitY * high;
            for (var side = -1; side <= 1; side += 2)
            {
                var edge = right * (side * half);
                Quad(at, at + edge, top + edge, top, ink, default);
                Repaint(3, default);
                Repaint(1, ink with { W = ink.W * 0.25f });
            }
        }
    }

    /// <summary>
    /// From the lamp to the ground, and as far at its own height: together they look like lit air. It is strongest in its middle
    /// and at the lamp.
    /// </summary>
    private void DrawShaft(EffectLayer layer, Vector3 lamp, float radius, Vector3 colour, float alpha)
    {
        const int parts = 12;
        const float upper = 0.6f;
        var share = layer.Number(EffectKey.Share, 0.1f);
        var foot = lamp with { Y = floor };
        for (var i = 0; i < parts; i++)
        {
            var near = alpha * Sin(PI * (i + 0.5f) / parts);
            Vector3 last = Way(i), next = Way(i + 1);
            Quad(lamp, lamp, foot + next, foot + last, Hot(colour, near), Ink(colour, 0));
            Quad(lamp, lamp, lamp + next, lamp + last, Hot(colour, near * upper), Ink(colour, 0));
        }

        Vector3 Way(int i)
        {
            var (sin, cos) = SinCos((i / (float)parts - 0.5f) * share * Tau);
            return (aside * sin + ahead * cos) * radius;
        }
    }

    /// <summary>A thrust: it opens from where it comes from, and ends in a point.</summary>
    private void DrawThrust(Vector3 from, Vector3 to, float wide, Vector3 colour, float alpha)
    {
        var side = Beside(from, to) * wide;
        var widest = Vector3.Lerp(from, to, 0.7f);
        var (ink, faint, none) = (Ink(colour, alpha), Ink(colour, alpha * 0.7f), Ink(colour, 0));
        for (var way = -1; way <= 1; way += 2)
            Quad(from, widest, to, widest + side * (way * 2.6f), none, faint, faint, none);
        Quad(from, widest + side, to, widest - side, Ink(colour, 0), ink, ink, ink);
        side *= 0.5f;
        var heart = Ink(Core(colour), alpha);
        Quad(from, widest + side, to, widest - side, none, heart, heart, heart);
    }

    private void DrawBeam(Vector3 from, Vector3 to, float wide, Vector3 colour, float alpha)
    {
        var side = Beside(from, to) * wide;
        var (ink, heart, faint, none) = (Ink(colour, alpha), Hot(colour, alpha, 0.9f), Ink(colour, alpha * 0.7f), Ink(colour, 0));
        Quad(from, to, to + side * 2.4f, from + side * 2.4f, faint, none);
        Quad(from, to, to - side * 2.4f, from - side * 2.4f, faint, none);
        Quad(from - side, from + side, to + side, to - side, ink, ink);
        Quad(from - side * 0.5f, from + side * 0.5f, to + side * 0.5f, to - side * 0.5f, heart, heart);
    }

    /// <summary>Lightning: a broken line that jumps to another shape sixteen times a second.</summary>
    private void DrawBolt(EffectLayer layer, Vector3 from, Vector3 to, Vector3 colour, float alpha, float now)
    {
        const int parts = 7;
        var frame = (int)(now * 16) * 31;
        var rough = layer.Number(EffectKey.Rough, 0.16f) * Vector3.Distance(from, to);
        var wide = layer.Number(EffectKey.Wide, 0.055f);
        var side = Beside(from, to);
        var last = from;
        for (var i = 0; i < parts; i++)
        {
            var next = P(i + 1);
            DrawBeam(last, next, wide, colour, alpha);
            if (i is 2 or 4)
                DrawBeam(last, last + (next - last) * 0.8f + side * (rough * (i - 3) * 0.9f), wide * 0.4f, colour, alpha * 0.8f);
            last = next;
        }

        Vector3 P(int i) => Vector3.Lerp(from, to, i / (float)parts) + (i % parts == 0 ? Vector3.Zero : rough
            * (side * (layer.Chance(i + frame, 1) - 0.5f) + Vector3.UnitY * ((layer.Chance(i + frame, 2) - 0.5f) * 0.4f)));
    }

    /// <summary>Rope, when links have no length, or links that lie flat and on edge in turn.</summary>
    private void DrawChain(EffectLayer layer, Vector3 from, Vector3 to, Vector3 colour, float alpha)
    {
        float link = layer.Number(EffectKey.Link, 0.13f), far = Vector3.Distance(from, to);
        float sag = layer.Number(EffectKey.Sag, 0.08f) * far, wave = layer.Number(EffectKey.Wave);
        var parts = Math.Max(4, (int)(far / Max(link, 0.16f)));
        var dark = Ink(Shade(colour, -0.4f), alpha);
        for (var i = 0; i < parts; i++)
        {
            Vector3 a = P(i), b = P(i + 1), side = Beside(a, b);
            if (link == 0)
            {
                Quad(a - side * 0.045f, a + side * 0.045f, b + side * 0.045f, b - side * 0.045f, dark, dark);
                Quad(a, a + side * 0.03f, b + side * 0.03f, b, Ink(colour, alpha), Hot(colour, alpha, 0.2f));
                continue;
            }

            var isFlatLink = i % 2 == 0;
            var ink = Ink(Shade(colour, isFlatLink ? 0.15f : -0.35f), alpha);
            Vector3 middle = (a + b) / 2, along = (b - a) * 0.62f, half = side * (link * (isFlatLink ? 0.5f : 0.22f));
            Quad(middle - along, middle + half, middle + along, middle - half, ink,
                ink with { X = ink.X * 0.8f, Y = ink.Y * 0.8f });
        }

        Vector3 P(int i)
        {
            var share = i / (float)parts;
            return Vector3.Lerp(from, to, share) + Vector3.UnitY * (Sin(share * 14) * wave - sag * 4 * share * (1 - share));
        }
    }

    /// <summary>How full a crescent is that lies across a blow's way, since whom it meets stands behind it; and how dark the shade beyond an edge of light.</summary>
    private const float Glass = 0.3f, Outline = 0.45f;

    /// <summary>The weapon paints its own path: an edge of light where its tip has passed, and colour that thins out towards the hand.</summary>
    private void DrawRibbon(float now, float span, Vector3 colour, float alpha)
    {
        const int parts = 2 * Steps; // most of a quick blow passes between two pictures
        var (within, outline, line) = isFlat ? (1, 1, 0.09f) : (0.8f, Outline, 0.08f);
        var edge = Ink(Core(colour), 1);
        var (low, high) = Blade(0);
        for (var i = 0; i < parts; i++)
        {
            float share = alpha * (1 - i / (float)parts), nextShare = alpha * (1 - (i + 1f) / parts);
            var (nextLow, nextHigh) = Blade(i + 1);
            float shown = Sqrt(share), nextShown = Sqrt(nextShare);
            Vector3 rim = P(high, low, 0.3f * share), nextRim = P(nextHigh, nextLow, 0.3f * nextShare);
            Quad(P(high, low, -line * share), P(nextHigh, nextLow, -line * nextShare), nextHigh, high,
                Ink(InkTone, 0), Ink(InkTone, 0), Ink(InkTone, nextShown * outline), Ink(InkTone, shown * outline));
            Quad(high, nextHigh, nextRim, rim,
                edge with { W = shown }, edge with { W = nextShown }, Ink(colour, nextShown), Ink(colour, shown));
            Quad(rim, nextRim, P(nextHigh, nextLow, nextShare), P(high, low, share),
                Ink(colour, shown * within), Ink(colour, nextShown * within), Ink(colour, 0), Ink(colour, 0));
            (low, high) = (nextLow, nextHigh);
        }

        static Vector3 P(Vector3 tip, Vector3 foot, float along) => Vector3.Lerp(tip, foot, along);

        (Vector3 Low, Vector3 High) Blade(int i)
        {
            var (from, to) = stage.BladeAt(now - span * i / parts);
            return (FromWorld(from), FromWorld(to));
        }
    }

    /// <summary>Band behind a moving anchor, tapered to both ends: cut off straight behind an arrow it would be a plank.</summary>
    private void DrawTail(EffectLayer layer, float now, Vector3 colour, float alpha)
    {
        float span = layer.Number(EffectKey.Trail, 0.16f), wide = layer.Number(EffectKey.Wide, 0.14f) * layer.Grow;
        var last = P(0);
        for (var i = 0; i < Steps; i++)
        {
            var next = P(i + 1);
            if (Vector3.DistanceSquared(last, next) < 1e-6f)
                continue;
            var side = Beside(last, next) * wide;
            float share = 1 - i / (float)Steps, nextShare = 1 - (i + 1f) / Steps;
            float half = Half(share), nextHalf = Half(nextShare);
            Quad(last - side * half, last + side * half, next + side * nextHalf, next - side * nextHalf,
                Ink(colour, alpha * share * 0.85f), Ink(colour, alpha * nextShare * 0.85f));
            Quad(last - side * (half * 0.45f), last + side * (half * 0.45f), next + side * (nextHalf * 0.4f),
                next - side * (nextHalf * 0.4f), Hot(colour, alpha * share, 0.85f), Hot(colour, alpha * nextShare, 0.4f));
            last = next;
        }

        static float Half(float share) => Math.Min(share, 4 * (1 - share));

        Vector3 P(int i)
        {
            var then = Max(layer.Start, now - span * i / Steps);
            return At(layer.Anchor, then) + Turned(layer.PathAt((then - layer.Start) / layer.Last));
        }
    }

    /// <summary>
    /// Crescent that sweeps part of a circle; its end catches up with its head. It is an edge of light, from which the colour thins
    /// out inwards and back to its end, with a strand of wind in it.
    /// </summary>
    private void DrawSlash(EffectLayer layer, Vector3 at, float radius, Vector3 colour, float alpha, float age)
    {
        const float rim = 0.2f, strand = 0.7f;
        float share = layer.Number(EffectKey.Share, 0.45f), start = layer.Number(EffectKey.Turn) / 360 - share / 2;
        var wide = layer.Number(EffectKey.Wide, 0.32f) * radius * (1 - 0.6f * age * age);
        var (body, edge) = (isFlat ? 1 : layer.Number(EffectKey.Cover, layer.Is(EffectTrait.Across) ? Glass : 0.8f), Ink(Core(colour), 1));
        var (tiltUp, tiltAside) = SinCos(layer.Number(EffectKey.Tilt) * Maths.Radians);
        var x = aside * tiltAside + Vector3.UnitY * tiltUp;
        var head = start + share * Math.Clamp(age * 2.2f + 0.25f, 0, 1);
        var end = start + share * Math.Clamp(age * 1.7f - 0.7f, 0, 1);
        var parts = Math.Clamp((int)(Abs(head - end) * 30), 8, 30);
        for (var i = 0; i < parts; i++)
        {
            float shown = Shown(i), next = Shown(i + 1);
            Quad(P(i, -0.16f), P(i + 1, -0.16f), P(i + 1, 0), P(i, 0),
                Ink(InkTone, 0), Ink(InkTone, 0), Ink(InkTone, next * Outline), Ink(InkTone, shown * Outline));
            Quad(P(i, 0), P(i + 1, 0), P(i + 1, rim), P(i, rim),
                edge with { W = shown }, edge with { W = next }, Ink(colour, next), Ink(colour, shown));
            Quad(P(i, rim), P(i + 1, rim), P(i + 1, 1.4f), P(i, 1.4f),
                Ink(colour, shown * body), Ink(colour, next * body), Ink(colour, 0), Ink(colour, 0));
            float thick = Thick(i), nextThick = Thick(i + 1);
            if (thick + nextThick > 0)
            {
                var wind = Ink(Shade(colour, 0.6f), shown * 0.6f);
                Quad(P(i, strand - thick), P(i + 1, strand - nextThick), P(i + 1, strand + nextThick), P(i, strand + thick), wind, wind);
            }
        }

        float Shown(int i) => alpha * Sqrt(i / (float)parts);

        float Thick(int i) => 0.07f * Max(0, Sin(PI * (i / (float)parts * 1.5f - 0.3f)));

        Vector3 P(int i, float inwards)
        {
            var along = i / (float)parts;
            var (sin, cos) = SinCos((end + (head - end) * along) * Tau);
            return at + (x * sin + ahead * cos) * (radius - wide * Sin(PI * along * along) * inwards);
        }
    }
}
