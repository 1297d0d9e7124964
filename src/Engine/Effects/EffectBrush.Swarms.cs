/*
 * Draws the swarms of an effect layer (sparks, bits, smoke, flames and solid pieces) as quads in
 * the brush's corner buffer. No piece is remembered between pictures: Find works out its birth and
 * age from its number and the time, Fly its place, and the drawing methods skip what Find rejects.
 * They need the fields that Draw fills beforehand: the eye, the axes, the floor and the stage from
 * Aim, then cover and step from DrawRound for the layer at hand. Places are mirrored and in the
 * lengths of the descriptions until Quad turns them back into the world's.
 */
using System.Numerics;
using static System.MathF;

namespace Harbour.Engine;

/// <summary>Small things in numbers. Each follows from its number and the clock alone.</summary>
public sealed partial class EffectBrush
{
    /// <summary>
    /// Bounds the stack memory of DrawFlames. A layer that counts more has its later numbers left
    /// out, while births are still spread over the full count.
    /// </summary>
    private const int MostFlames = 128;

    /// <summary>Half outlines, mirrored: facets folded in the middle.</summary>
    private static readonly Vector2[][] Outlines =
    [
        [new(0, -1), new(0.34f, 0), new(0, 1)], // form
        [new(0, -1), new(0.3f, 0.1f), new(0, 1)], // shard
        [new(0, -1), new(0.42f, -0.2f), new(0.3f, 0.4f), new(0, 1)], // leaf
        [new(0, -0.8f), new(0.55f, 0.2f), new(0.3f, 0.7f), new(0, 0.5f)], // petal
        [new(0, -0.9f), new(0.62f, -0.9f), new(0.62f, 0.9f), new(0, 0.9f)], // card
        [new(0, -0.8f), new(0.6f, -0.5f), new(0.8f, 0), new(0.6f, 0.5f), new(0, 0.8f)], // coin
        [new(0, -0.7f), new(0.5f, -0.4f), new(0.4f, 0.1f), new(0, 1)], // drop
        [new(0, -0.4f), new(0.6f, -0.85f), new(0.42f, -0.1f), new(1, 0.3f), new(0.28f, 0.35f), new(0, 1)], // star
        [new(0, -1), new(0.22f, -0.5f), new(0.25f, 0.5f), new(0, 1)], // feather
        [new(0, -0.9f), new(0.4f, -0.75f), new(0.3f, -0.4f), new(0.12f, -0.45f), new(0.12f, 0.6f), new(0.5f, 0.35f), new(0.1f, 1),
            new(0, 1)], // note
        [new(0, -0.9f), new(0.3f, -0.9f), new(0.3f, -0.3f), new(0.9f, -0.3f), new(0.9f, 0.3f), new(0.3f, 0.3f), new(0.3f, 0.9f),
            new(0, 0.9f)], // cross
        [new(0, -0.9f), new(0.85f, 0.1f), new(0.75f, 0.7f), new(0.35f, 0.8f), new(0, 0.45f)], // heart
        [new(0, -1), new(0.34f, -1), new(0.1f, -0.6f), new(0.1f, 0.2f), new(0.36f, 0.5f), new(0.3f, 0.9f), new(0, 1)], // key
        [new(0, -0.9f), new(0.7f, -0.6f), new(0.5f, 0), new(0.9f, 0.4f), new(0.5f, 0.5f), new(0.4f, 1), new(0, 0.5f)], // paw
        [new(0, 1), new(0.8f, 0.1f), new(0.3f, 0.1f), new(0.3f, -0.9f), new(0, -0.9f)], // arrow
    ];

    /// <summary>Half widths of a flame from its foot to its tip.</summary>
    private static readonly float[] FlameWidths = [0.25f, 0.5f, 0.36f, 0.13f, 0];

    /// <summary>What counts the time stands so far apart, by its own size.</summary>
    private const float Apart = 2, GoneSize = 0.6f;
    private static readonly Vector3 Gone = new(0.2f, 0.14f, 0.3f);

    /// <summary>
    /// Without a count, a solid layer has one piece and others eight. Round takes halves to the
    /// even number, so a count of 5 with Many at 0.5 gives 2, and the floor of 1 keeps the
    /// divisions by the count sound.
    /// </summary>
    private static int CountOf(EffectLayer layer) => layer.Has(EffectKey.Count)
        ? Math.Max(1, (int)Round(layer.Number(EffectKey.Count) * layer.Many))
        : layer.Kind == EffectKind.Solid ? 1 : 8;

    /// <summary>Seconds that each of them lives; they are born over the rest of the layer's life.</summary>
    private static float LifeOf(EffectLayer layer) => layer.Last * (1 - layer.Number(EffectKey.Over));

    /// <summary>Where one is now, how old it is as a share of its life. False before its birth and after its end.</summary>
    private bool Find(EffectLayer layer, int number, float now, out Vector3 at, out float age)
    {
        // Births are spread evenly, and the last one comes a step before the end of the birth
        // time. With Last 2, Over 0.5 and four pieces, each lives 1 second and they are born 0,
        // 0.25, 0.5 and 0.75 seconds after Start.
        var born = layer.Start + (layer.Last - LifeOf(layer)) * number / CountOf(layer);
        age = (now - born) / LifeOf(layer);
        // In a looping effect, pieces of a layer that stays are kept past their life, so callers
        // can get an age above 1.
        if (age < 0 || (age > 1 && !(isLooping && layer.Is(EffectTrait.Stay))))
        {
            at = default;
            return false;
        }

        // Without Follow the anchor is read at the moment of birth, so a piece doesn't move along
        // with an anchor that has gone on since.
        at = Fly(layer, number, Where(layer, layer.Is(EffectTrait.Follow) ? now : born), age);
        return true;
    }

    /// <summary>
    /// Depends on its arguments and the brush's fields alone, so DrawSparks can ask for an earlier
    /// age to find a tail. That age may lie below zero just after birth.
    /// </summary>
    private Vector3 Fly(EffectLayer layer, int i, Vector3 from, float age)
    {
        var seconds = age * LifeOf(layer);
        // The way covered at a starting speed of 1 that dies down exponentially. It nears 1 / 3.2,
        // about 0.31, so an Out of 4 carries a piece no more than 1.25 before Grow and Pace are
        // counted in.
        var glide = (1 - Exp(-3.2f * seconds)) / 3.2f; // the air slows what is small
        var isRound = layer.Is(EffectTrait.Round);
        var inwards = layer.Is(EffectTrait.Gather) ? 1 - age * age : 1;
        var wide = glide * Sqrt(layer.Grow);
        var count = CountOf(layer);
        // Round spaces pieces evenly on a circle. Otherwise each is 0.382 of a turn, about 137.5
        // degrees, on from the one before, which keeps neighbours apart at whatever count. Orbit
        // adds turns per second.
        var (sin, cos) = SinCos(((isRound ? i / (float)count : i * 0.382f) + layer.Number(EffectKey.Orbit) * seconds) * Tau);
        // The root spreads pieces evenly over the area instead of crowding the middle: of eight,
        // the first lies at 0.25 of the radius and the last at 0.97. Gather pulls this part in, to
        // 0.75 at half the life and to nothing at its end, but not the part from Out.
        var far = layer.Number(EffectKey.Spread, 0.1f) * layer.Grow * (isRound ? 1 : Sqrt((i + 0.5f) / count)) * inwards
            + layer.Number(EffectKey.Out) * wide * Pace(1);
        var high = layer.Number(EffectKey.Up) * wide * Pace(2)
            + layer.Number(EffectKey.High) * layer.Grow * layer.Chance(i, 3) * inwards
            - layer.Number(EffectKey.Fall) * seconds * seconds / 2;
        var at = from + Turned(layer.PathAt(age));
        // Flat stages have no depth and no floor: what goes ahead runs up the page, and neither On
        // nor the lower limit applies.
        if (isFlat)
            return at + new Vector3(sin * far, cos * far + high, 0);
        at += aside * (sin * far) + ahead * (cos * far + layer.Number(EffectKey.On) * glide * Pace(4)) + Vector3.UnitY * high;
        // Falling pieces come to rest just above the floor instead of sinking through it.
        return at with { Y = Max(at.Y, floor + 0.08f) };

        // The salt keeps the draws for out, up and on apart, so a piece quick in one way needn't
        // be quick in the others.
        float Pace(int salt) => 0.5f + 0.5f * layer.Chance(i, salt);
    }

    private void DrawSparks(EffectLayer layer, float now, Vector3 colour, float alpha)
    {
        // Trail is in seconds, but Fly takes shares of a life: 0.05 seconds of a life of 0.5 is
        // 0.1.
        var trail = layer.Number(EffectKey.Trail, 0.05f) / LifeOf(layer);
        for (int i = 0, n = CountOf(layer); i < n; i++)
        {
            if (!Find(layer, i, now, out var head, out var age))
                continue;
            // The same birth as in Find. Both must change together, or the tail would start from
            // another anchor place than the head.
            var born = layer.Start + (layer.Last - LifeOf(layer)) * i / n;
            var tail = Fly(layer, i, Where(layer, layer.Is(EffectTrait.Follow) ? now : born), age - trail);
            // A spark that hardly moves has no direction to stretch along.
            if (Vector3.DistanceSquared(head, tail) < 1e-6f)
                continue;
            var side = Beside(tail, head) * (layer.Curve(EffectKey.Size, age, Usual.SparkSize) * Sqrt(layer.Grow));
            // Giving the tail twice folds the quad into a triangle that narrows to a point. The
            // half as wide, hotter one must come second to lie on top.
            Quad(head - side, head + side, tail, tail, Ink(colour, alpha), Ink(colour, alpha * 0.3f));
            Quad(head - side * 0.5f, head + side * 0.5f, tail, tail, Hot(colour, alpha, 0.9f), Ink(colour, 0));
        }
    }

    /// <summary>Flat facets that tumble in the sun; still ones face the eye.</summary>
    private void DrawBits(EffectLayer layer, float now, Vector3 colour, float alpha)
    {
        // The shape's number is the index, so the order of Outlines must match the values of that
        // enum.
        var outline = Outlines[(int)layer.Shape];
        var (tiltSin, tiltCos) = SinCos(layer.Number(EffectKey.Turn) * Maths.Radians);
        var (all, isCount) = (CountOf(layer), layer.Is(EffectTrait.Counts));
        for (var i = 0; i < all; i++)
        {
            if (!Find(layer, i, now, out var at, out var age))
                continue;
            var size = layer.Curve(EffectKey.Size, age, Usual.BitSize) * Sqrt(layer.Grow) * (isCount ? 1 : 0.75f + 0.5f * layer.Chance(i, 7))
                * (stage.Side == EffectSide.Friend ? FlashesOfFriends : 1);
            var isGone = false;
            if (isCount)
            {
                // In a row before the eye; the last one shrinks away, and those who have gone are dark: one sees at a glance how much is left.
                var left = Math.Clamp(all * stage.Left - i, 0, 1);
                // Centres the row: five pieces stand at -2 to 2 times their spacing. This uses the
                // size before the next line shrinks it, or the gaps would be uneven. With five
                // pieces and Left at 0.5, two stay whole, the third has 0.71 of its size and two
                // are dark.
                at += right * ((i - (all - 1) / 2f) * size * Apart);
                (size, isGone) = (left > 0 ? size * Sqrt(left) : size * GoneSize, left <= 0);
            }

            Vector3 x, y;
            if (layer.Is(EffectTrait.Still))
            {
                (x, y) = (right * tiltCos - up * tiltSin, up * tiltCos + right * tiltSin);
            }
            else
            {
                // Runs on the clock and not on age, and the number is added to the angles below,
                // so pieces don't tumble in step.
                var spin = now * layer.Number(EffectKey.Spin, 1) * (0.6f + layer.Chance(i, 8)) * Tau;
                var turn = Matrix4x4.CreateFromYawPitchRoll(spin + i, spin * 0.7f + i * 2, i);
                (x, y) = (new Vector3(turn.M11, turn.M12, turn.M13), new Vector3(turn.M21, turn.M22, turn.M23));
            }

            var normal = Vector3.Cross(x, y);
            for (var side = -1; side <= 1; side += 2)
            {
                // P folds both halves back from the middle line, so each half's normal leans to
                // its own side and the two catch different light. The lean of 0.5 is stronger than
                // the 0.3 of the fold itself.
                var bent = Vector3.Normalize(normal + x * (side * 0.5f));
                // Facets are seen from both sides, so the normal is turned to the one that the eye
                // sees.
                if (Vector3.Dot(bent, eye - at) < 0)
                    bent = -bent;
                var ink = isGone ? Ink(Gone, alpha / 2) : Ink(layer.Is(EffectTrait.Bright)
                    ? Vector3.Lerp(colour, Vector3.One, side * 0.1f + 0.2f)
                    : Lit(Shade(colour, layer.Chance(i, 9) * 0.2f), bent, 0.25f), alpha);
                // A fan from the first point: five points, as for the coin, give three triangles a
                // half.
                for (var k = 1; k + 1 < outline.Length; k++)
                {
                    var last = P(outline[k + 1]);
                    Quad(P(outline[0]), P(outline[k]), last, last, ink, ink);
                }

                Vector3 P(Vector2 o) => at + (x * (o.X * side) + y * o.Y - normal * (o.X * 0.3f)) * size;
            }
        }
    }

    /// <summary>Puffs cut from one block, lit from above; they shrink away instead of hanging as fog.</summary>
    private void DrawSmoke(EffectLayer layer, float now, Vector3 colour, float alpha)
    {
        const int sides = 7;
        for (int i = 0, n = CountOf(layer); i < n; i++)
        {
            if (!Find(layer, i, now, out var at, out var age))
                continue;
            var radius = layer.Curve(EffectKey.Size, age, Usual.PuffSize) * Sqrt(layer.Grow) * (0.7f + 0.6f * layer.Chance(i, 7));
            if (layer.Is(EffectTrait.Soft))
            {
                DrawBand(at, right, up * 0.7f, 0, radius, Ink(colour, alpha * 0.55f), Ink(colour, 0), sides: 9);
                continue;
            }

            var twist = layer.Chance(i, 8) * Tau;
            // The point where the facets meet is moved up and to the left, so the puff looks like
            // a block and not like a flat wheel.
            var heart = at + (up - right * 0.6f) * (radius * 0.25f);
            var last = P(0);
            for (var k = 0; k < sides; k++)
            {
                var next = P(k + 1);
                // Lightest where the facet's middle lies about 61 degrees from right towards up,
                // darkest opposite.
                var ink = Ink(Shade(colour, 0.3f * Sin(twist + (k + 0.5f) * Tau / sides + 0.5f)), alpha * 0.92f);
                Quad(heart, last, next, next, ink, ink);
                last = next;
            }

            Vector3 P(int k)
            {
                var (sin, cos) = SinCos(twist + k * Tau / sides);
                // The remainder gives the last corner the same radius as the first, which closes
                // the outline.
                return at + (right * cos + up * sin) * (radius * (0.85f + 0.3f * layer.Chance(i * 7 + k % sides, 9)));
            }
        }
    }

    /// <summary>Leaves of fire, the farthest first, each with a light heart; they sway and shrink.</summary>
    private void DrawFlames(EffectLayer layer, float now, Vector3 colour)
    {
        Span<float> distances = stackalloc float[MostFlames];
        Span<int> order = stackalloc int[MostFlames];
        var found = 0;
        for (int i = 0, n = Math.Min(CountOf(layer), MostFlames); i < n; i++)
        {
            if (!Find(layer, i, now, out var at, out _))
                continue;
            // Negative, so that an ascending sort puts the farthest first: distances of 3 and 5
            // become -9 and -25.
            distances[found] = -Vector3.DistanceSquared(at, eye);
            order[found++] = i;
        }

        // Only the filled part is sorted; the unused slots hold no flames.
        distances[..found].Sort(order[..found]);
        var share = stage.Side switch { EffectSide.Own => FlamesOfOwn, EffectSide.Friend => FlamesOfFriends, _ => 1 };
        var tip = colour * new Vector3(0.9f, 0.55f, 0.8f);
        foreach (var i in order[..found])
        {
            // The result needs no check: the same arguments already passed in the first loop.
            Find(layer, i, now, out var at, out var age);
            var tall = layer.Curve(EffectKey.Size, age, Usual.FlameSize) * Sqrt(layer.Grow) * (0.7f + 0.5f * layer.Chance(i, 7))
                * share;
            var sway = Sin(now * 11 + i) * 0.25f + (layer.Chance(i, 8) - 0.5f) * 0.4f;
            // No alpha comes in from the layer; a flame goes out by its size curve.
            DrawLeaf(at, tall, sway, Ink(colour, 0.95f), Ink(tip, 0.1f));
            DrawLeaf(at, tall * 0.6f, sway, Ink(Core(colour, 0.75f), 1), Ink(colour, 0.3f));
        }
    }

    /// <summary>It is fullest along its middle and thins out to its sides: what burns is round, and has no edge.</summary>
    private void DrawLeaf(Vector3 foot, float tall, float sway, Vector4 middle, Vector4 rim)
    {
        var parts = FlameWidths.Length - 1;
        for (var k = 0; k < parts; k++)
        {
            // The first two corners lie on the middle line and take its ink, the other two the
            // rim's, so the order of the corners makes the fade.
            for (var side = -1; side <= 1; side += 2)
                Quad(P(0, k), P(0, k + 1), P(side, k + 1), P(side, k), middle, rim);
        }

        Vector3 P(int side, int row)
        {
            var y = row / (float)parts;
            // Squaring the height keeps the foot still while the tip swings: with a sway of 0.25,
            // the middle moves by 0.06 of the height and the tip by 0.25.
            return foot + right * (tall * (side * FlameWidths[row] * 0.36f + sway * y * y)) + Vector3.UnitY * (tall * y);
        }
    }

    /// <summary>Solid pieces, or the shade that they throw straight down.</summary>
    private void DrawSolid(EffectLayer layer, float now, bool isShade)
    {
        // Turns the depth axis of a piece to the effect's way ahead. On a flat stage both parts
        // are zero and nothing turns.
        var heading = Matrix4x4.CreateRotationY(Atan2(ahead.X, ahead.Z));
        for (int i = 0, n = CountOf(layer); i < n; i++)
        {
            if (!Find(layer, i, now, out var at, out var age))
                continue;
            var size = layer.Curve(EffectKey.Size, age, Usual.SolidSize) * Sqrt(layer.Grow)
                * (stage.Side == EffectSide.Friend ? ThingsOfFriends : 1);
            if (size <= 0)
                continue;
            // DrawRound calls this in the ground pass for the shade and in the solid pass for the
            // pieces themselves.
            if (isShade)
            {
                // Shade grows paler and wider with height: on the floor it has alpha 0.55 and its
                // plain width, 2 units up 0.275 and 1.2 times the width. From 3.2 units on it
                // stays the same.
                var near = Math.Clamp(1 - (at.Y - floor) / 4, 0.2f, 1);
                var dark = new Vector4(0.08f, 0.05f, 0.16f, 0.55f * near);
                var wide = size * layer.Number(EffectKey.Shade, 0.5f) * (1.4f - 0.4f * near);
                DrawBand(at with { Y = floor + step }, aside, ahead, 0, wide, dark, dark with { W = 0 }, sides: 12);
                continue;
            }

            var old = age * LifeOf(layer);
            // The swing builds up over the first second, so a piece starts from its resting turn
            // without a jerk.
            var degrees = layer.Vector(EffectKey.Turn) + layer.Vector(EffectKey.Spin) * old
                + layer.Vector(EffectKey.Swing) * (Sin(Tau * layer.Number(EffectKey.Wave, 1) * old) * Math.Min(old, 1));
            if (layer.Is(EffectTrait.Mixed))
                degrees += new Vector3(i * 50, i * 77, 0);
            degrees *= Maths.Radians;
            // The left matrix acts first: a piece takes its own turn, then the effect's heading,
            // then its place in the round.
            var place = Matrix4x4.CreateFromYawPitchRoll(degrees.Y, degrees.X, degrees.Z) * heading;
            if (layer.Is(EffectTrait.Round))
                place *= Matrix4x4.CreateRotationY(i * Tau / n);
            DrawFacets(layer, place, size, at, layer.Curve(EffectKey.Alpha, age, Usual.SwarmAlpha));
        }
    }

    private void DrawFacets(EffectLayer layer, Matrix4x4 turn, float size, Vector3 at, float alpha)
    {
        var isBright = layer.Is(EffectTrait.Bright);
        foreach (ref readonly var facet in layer.Facets.AsSpan())
        {
            // Only turned here; size and place are added after the normal is found, which doesn't
            // need them. The order of A, B and C decides which way the normal points.
            Vector3 a = Vector3.TransformNormal(facet.A, turn), b = Vector3.TransformNormal(facet.B, turn),
                c = Vector3.TransformNormal(facet.C, turn);
            var normal = Vector3.Normalize(Vector3.Cross(b - a, c - a));
            var ink = Ink(isBright || facet.Shine > 0 ? Shade(facet.Colour, normal.Y * 0.2f) : Lit(facet.Colour, normal, 0),
                alpha);
            c = at + c * size;
            Quad(at + a * size, at + b * size, c, c, ink, ink);
        }
    }

    /// <summary>The light of the place on a flat face.</summary>
    private Vector3 Lit(Vector3 tone, Vector3 normal, float own)
    {
        // The sun's way is mirrored as the normals are. Light starts a little past the edge, at a
        // dot product of -0.15, and is full at 0.6; the next line smooths both ends.
        var share = Math.Clamp((Vector3.Dot(normal, Mirrored(light.SunWay)) + 0.15f) / 0.75f, 0, 1);
        var sun = light.Sun * (share * share * (3 - 2 * share));
        // Squaring the tone brings it roughly to linear light, and the square root below takes it
        // back. Faces that look up get the sky's light, those that look down the ground's, upright
        // ones half of each.
        var colour = tone * tone * (sun + Vector3.Lerp(light.Ground, light.Sky, normal.Y / 2 + 0.5f) + new Vector3(own));
        colour = colour * (Vector3.One + colour * 0.12f) / (Vector3.One + colour * 0.35f);
        // Negative parts are cut off first, since their root would not be a number.
        colour = Vector3.SquareRoot(Vector3.Max(colour, Vector3.Zero));
        // as the world's own shader keeps the folds of white things
        var over = Vector3.Max(colour - new Vector3(0.75f), Vector3.Zero);
        // Above 0.75 brightness is squeezed: 1 becomes about 0.92. The squeeze alone could still
        // reach 1.28, hence the upper limit.
        return Vector3.Min(colour - over + over / (Vector3.One + 1.9f * over), Vector3.One);
    }
}
