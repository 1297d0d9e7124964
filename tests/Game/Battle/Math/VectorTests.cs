/*
 * Checks Vector2, Vector3 and Vector4: cut-offs for tiny lengths, equality, directions, angles,
 * element access and text. Most cases are small enough to work out by hand. The last two tests use
 * random vectors from Trials and check laws that must hold for any input, such as an unchanged
 * volume or the law of sines. The tests share no state and need no host.
 */
using SMath;

namespace Harbour.Game.Tests;

public sealed class VectorTests
{
    [Fact]
    public void Short_vectors_have_no_direction()
    {
        // The cut-off for having a direction lies between 0.000005 and 0.00002. Shorter vectors
        // give zero instead of a direction made of rounding noise, and so does a NaN vector.
        Assert.Equal(Vector3.zero, new Vector3(0.000005f, 0, 0).normalized);
        Assert.Equal(Vector3.right, new Vector3(0.00002f, 0, 0).normalized);
        Assert.Equal(Vector2.zero, Vector2.nan.normalized);
        var v = new Vector4(0, 3, 0, 4);
        // The length is 5, so the parts become 3 / 5 and 4 / 5; the forgiving operator absorbs the
        // rounding.
        v.Normalize();
        Assert.True(v == new Vector4(0, 0.6f, 0, 0.8f));
    }

    [Fact]
    public void The_operator_forgives_rounding_and_Equals_does_not()
    {
        var (a, b) = (new Vector3(1, 2, 3), new Vector3(1, 2, 3.000001f));
        Assert.True(a == b);
        Assert.False(a != b);
        Assert.False(a.Equals(b));
        // A difference of 0.0001 is already too much for the operator, which let 0.000001 pass.
        Assert.False(a == new Vector3(1, 2, 3.0001f));
        Assert.True(Vector3.nan.Equals(Vector3.nan));
        // 0 and -0 are equal, so their hash codes must match, or a set could hold the same vector
        // twice.
        Assert.Equal(new Vector3(0, 1, 2).GetHashCode(), new Vector3(-0f, 1, 2).GetHashCode());
    }

    [Fact]
    public void Directions()
    {
        // The result has no fixed length: (0, 2, 0) gives one of length 1 and (0, 0, 3) one of
        // length 3, so callers who need a unit vector must normalize it.
        Is(new(0, 0, 1), new Vector3(1, 0, 0).Perpendicular());
        Is(new(0, 0, 1), new Vector3(0, 2, 0).Perpendicular());
        Is(new(-3, 0, 0), new Vector3(0, 0, 3).Perpendicular());
        Is(new(0, -1, 0), new Vector3(1, 0, 0).AnotherPerpendicular());
        // Projecting onto a zero vector would divide by its squared length; zero is expected
        // instead. In the next case the length of 9 must cancel out.
        Is(new(0, 0, 0), Vector3.Project(new(1, 2, 3), Vector3.zero));
        Is(new(0, 2, 0), Vector3.Project(new(1, 2, 3), new(0, 9, 0)));
        Is(new(1, 0, 3), Vector3.ProjectOnPlane(new(1, 2, 3), new(0, 9, 0)));
        // The static Reflect bounces a vector off the surface, while the extension method below
        // mirrors it about the normal. For the same input their results are opposite: (1, 2, 0)
        // becomes (-1, 2, 0) there and would become (1, -2, 0) here.
        Is(new(1, 2, 0), Vector3.Reflect(new(1, -2, 0), Vector3.up));
        Is(new(-1, 2, 0), new Vector3(1, 2, 0).Reflect(Vector3.up));
        Is(new(3, 0, 0), Vector3.MoveTowards(Vector3.zero, new(10, 0, 0), 3));
        Is(new(10, 0, 0), Vector3.MoveTowards(Vector3.zero, new(10, 0, 0), 20));
        // A negative step moves away from the target, and a step that is too long stops at it.
        Is(new(-2, 0, 0), Vector3.MoveTowards(Vector3.zero, new(10, 0, 0), -2));
        Is(new(0, 0, 2), Vector3.ClampMagnitude(new(0, 0, 7), 2));
        Is(new(0, 0, 1), Vector3.Cross(Vector3.right, Vector3.up));
        // A share of 3 is cut to 1, so the blend ends at the target.
        Is(new(5, 5, 0), Vector3.Lerp(Vector3.zero, new(5, 5, 0), 3));
        Is(new(1, 2, 0), (Vector3)(Vector2)new Vector3(1, 2, 3));

        static void Is(Vector3 expected, Vector3 actual) => Near.Equal(expected, actual, 0.00001f);
    }

    [Fact]
    public void Angles_and_sides()
    {
        Near.Equal(90, Vector3.Angle(Vector3.right, Vector3.up));
        Near.Equal(180, Vector3.Angle(Vector3.right, new(-2, 0, 0)));
        // A zero vector has no direction, and its angle to anything is expected to be 90.
        Near.Equal(90, Vector3.Angle(Vector3.zero, Vector3.up));
        Near.Equal(45, Vector2.Angle(Vector2.right, Vector2.one));
        Assert.True(Vector2.OrientedCCW(new(0, 0), new(1, 0), new(0, 1)));
        Assert.False(Vector2.OrientedCCW(new(0, 0), new(0, 1), new(1, 0)));
        // Points on one line count as counter-clockwise too, so true means no more than not
        // clockwise.
        Assert.True(Vector2.OrientedCCW(new(0, 0), new(1, 1), new(2, 2)));
        Assert.True(Vector3.AreCollinear(Vector3.zero, Vector3.one, 2 * Vector3.one, 0.0001f));
        Assert.False(new Vector3(1, Mathf.Infinity, 3).IsFinite());
    }

    [Fact]
    public void Parts_are_read_by_number()
    {
        // The braces call the indexer's setter, so this covers writing a part as well.
        var v = new Vector3(1, 2, 3) { [1] = 5 };
        Assert.Equal([1, 5, 3], [v[0], v[1], v[2]]);
        Assert.Equal([1, 5, 3], Vector3Ex.GetPtr(v));
        Assert.Equal(4, new Vector4(1, 2, 3, 4)[3]);
        Assert.Equal("Invalid Vector2 index!", Assert.Throws<IndexOutOfRangeException>(() => Vector2.one[2]).Message);
        Assert.Equal("Invalid Vector3 index!", Assert.Throws<IndexOutOfRangeException>(() => v[3] = 1).Message);
        Assert.Equal("Invalid Vector4 index!", Assert.Throws<IndexOutOfRangeException>(() => Vector4.one[-1]).Message);
    }

    [Fact]
    public void Text_has_one_decimal_unless_told()
    {
        Assert.Equal("(1.0, 2.0)", new Vector2(1, 2).ToString());
        Assert.Equal("(1.0, 2.0, 3.0)", new Vector3(1, 2, 3).ToString());
        Assert.Equal("(1.00, 2.00, 3.00, 4.00)", new Vector4(1, 2, 3, 4).ToString("F2"));
    }

    [Fact]
    public void Orthogonal_vectors_stay_in_their_space()
    {
        var trials = new Trials();
        for (var i = 0; i < 200; i++)
        {
            var (normal, tangent, binormal) = (trials.Point(), trials.Point(), trials.Point());
            // The signed volume has to be taken first, since the next call overwrites all three
            // vectors.
            var volume = Vector3.Cross(normal, tangent).Dot(binormal);
            Vector3.OrthoNormalize(ref normal, ref tangent, ref binormal);
            Near.Equal(0, normal.Dot(tangent));
            Near.Equal(0, normal.Dot(binormal));
            Near.Equal(0, tangent.Dot(binormal));
            // Taking away the part along another vector leaves the volume as it was. Scaling to
            // unit length would make it 1 or -1, so the vectors must keep their own lengths.
            Near.Equal(volume, Vector3.Cross(normal, tangent).Dot(binormal), 0.01f);
        }
    }

    [Fact]
    public void Refraction_follows_the_law_of_sines()
    {
        var trials = new Trials();
        for (var i = 0; i < 200; i++)
        {
            var (normal, incoming) = (trials.Direction(), trials.Direction());
            // Light has to arrive against the normal, so directions from the wrong side are turned
            // round.
            if (incoming.Dot(normal) > 0)
                incoming = -incoming;
            var outgoing = incoming.Refract(normal, 1, 1.5f);
            Near.Equal(1, outgoing.magnitude);
            Assert.True(outgoing.Dot(normal) < 0);
            // For unit vectors the cross product is as long as the sine of the angle. Comparing
            // whole vectors also shows that the ray stays in its plane.
            Near.Equal(Vector3.Cross(incoming, normal), 1.5f * Vector3.Cross(outgoing, normal));
        }

        // The sine is about 0.995, and 1.5 * 0.995 = 1.49 is more than a sine can be. No ray
        // leaves the denser side, so a full reflection is expected.
        var flat = new Vector3(1, -0.1f, 0).normalized;
        Near.Equal(Vector3.Reflect(flat, Vector3.up), flat.Refract(Vector3.up, 1.5f, 1));
    }
}
