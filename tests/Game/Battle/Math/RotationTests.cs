/*
 * Checks Quaternion, Transform and the matrix types with known cases and with random input from
 * Trials. Random rotations are mostly compared by where they take a point, because a quaternion
 * and its negative turn alike although their numbers differ. RotationTests covers conversions,
 * blends and the cases where an axis or heading is undefined, while MatrixTests covers element
 * layout, solving and inverting. No state is shared: each random test makes its own Trials with
 * the same seed, so the order of draws inside a test decides its input.
 */
using SMath;

namespace Harbour.Game.Tests;

public sealed class RotationTests
{
    [Fact]
    public void Known_rotations()
    {
        Near.Equal(new Vector3(0, 90, 0), Quaternion.Euler(0, 90, 0).eulerAngles);
        // A positive turn about x tips forward down, which fixes the handedness.
        Near.Equal(new Vector3(0, -1, 0), Quaternion.Euler(90, 0, 0) * Vector3.forward);
        Assert.Equal(Vector3.zero, Quaternion.identity.eulerAngles);
        Near.Equal(90, Quaternion.Angle(Quaternion.identity, Quaternion.Euler(0, 90, 0)));
        // Both stand for no turn at all, yet the operator compares the numbers and tells them
        // apart.
        Assert.False(Quaternion.identity == new Quaternion(0, 0, 0, -1));
        // A quaternion of zeros has no length to divide by, so identity is the expected answer, as
        // it is for a zero look direction.
        Assert.Equal(Quaternion.identity, Quaternion.Normalize(default));
        Assert.Equal(Quaternion.identity, Quaternion.LookRotation(Vector3.zero));
        Assert.Equal("Invalid Quaternion index!", Assert.Throws<IndexOutOfRangeException>(() => Quaternion.identity[4]).Message);

        // A half turn about y. The diagonal sums to -1, which makes w zero, so the conversion
        // cannot get the other parts by dividing by w.
        var m = new Matrix3x3f().SetOrthoNormalBasis(Vector3.left, Vector3.up, Vector3.back);
        Quaternion.MatrixToQuaternion(m, out var halfTurn);
        Assert.Equal(new Quaternion(0, 1, 0, 0), halfTurn);
    }

    [Fact]
    public void Radians_are_wrapped_once()
    {
        // Of the two small negative angles, -0.00005 is left as it is and -0.0002 gains a full
        // turn: 6.28319 - 0.0002 = 6.28299. The 7 loses one and becomes 0.71681.
        var angles = new Vector3(-0.00005f, -0.0002f, 7);
        Quaternion.MakePositive(ref angles);
        Assert.Equal(-0.00005f, angles.x);
        Near.Equal(new Vector3(0, 6.2829857f, 0.7168145f), angles, 0.0001f);
        // One turn is added, not as many as it takes to get above zero: -7 + 6.28319 = -0.71681.
        angles = new Vector3(-7, 0, 0);
        Quaternion.SanitizeEuler(ref angles);
        Near.Equal(-0.7168145f, angles.x);
    }

    [Fact]
    public void A_rotation_and_its_inverse_cancel_out()
    {
        var trials = new Trials();
        for (var i = 0; i < 500; i++)
        {
            var (q, r, p) = (trials.Rotation(), trials.Rotation(), trials.Point());
            Near.Equal(p, Quaternion.Inverse(q) * (q * p));
            // The right side groups as (q * r) * p, so a product of rotations applies its right
            // factor first.
            Near.Equal(q * (r * p), q * r * p);
            Near.Equal(p.magnitude, (q * p).magnitude);
        }
    }

    [Fact]
    public void Every_form_of_a_rotation_turns_alike()
    {
        var trials = new Trials();
        for (var i = 0; i < 500; i++)
        {
            var (q, p) = (trials.Rotation(), trials.Point());
            var turned = q * p;
            q.ToAngleAxis(out var angle, out var axis);
            Near.Equal(turned, Quaternion.AngleAxis(angle, axis) * p, 0.01f);

            // Where forward and up end up is enough to rebuild the whole rotation.
            Near.Equal(turned, Quaternion.LookRotation(q * Vector3.forward, q * Vector3.up) * p);

            // Within a few degrees of straight up or down, Euler angles are rounded to it.
            if (Mathf.Abs((q * Vector3.forward).y) < 0.999f)
            {
                Near.Equal(turned, Quaternion.Euler(q.eulerAngles) * p, 0.01f);
                var m = new Matrix3x3f();
                // Takes the longer way round, from quaternion to angles to matrix and back, with
                // the matrix filled in place. The result may be the negative of q, hence the
                // comparison by the turned point.
                Quaternion.EulerToMatrix(Quaternion.QuaternionToEuler(q), m);
                Quaternion.MatrixToQuaternion(m, out var back);
                Near.Equal(turned, back * p, 0.01f);
            }

            var (from, to) = (trials.Direction(), trials.Direction());
            // The target is three times too long on purpose: its length must not affect the turn.
            Near.Equal(to, Quaternion.FromToRotation(from, 3 * to) * from);
            // Opposite directions have a zero cross product, so the axis of this half turn has to
            // come from somewhere else.
            Near.Equal(-from, Quaternion.FromToRotation(from, -from) * from);
        }
    }

    /// <summary>
    /// At 90 (down) and 270 (up), heading and roll turn about the same vertical line and cannot be
    /// told apart. The whole turn is expected in y, with z at 0.
    /// </summary>
    [Theory]
    [InlineData(90, 30, 0)]
    [InlineData(270, 200, 0)]
    public void Looking_straight_up_or_down_keeps_the_heading(float x, float y, float z) =>
        Near.Equal(new Vector3(x, y, z), Quaternion.Euler(x, y, z).eulerAngles, 0.1f);

    [Fact]
    public void Blends_turn_the_short_way()
    {
        var (from, to) = (Quaternion.identity, Quaternion.Euler(0, 100, 0));
        Near.Equal(25, Quaternion.Slerp(from, to, 0.25f).eulerAngles.y, 0.01f);
        // Half way, the plain blend agrees with the spherical one by symmetry; elsewhere the two
        // would differ.
        Near.Equal(50, Quaternion.Lerp(from, to, 0.5f).eulerAngles.y, 0.01f);
        Near.Equal(150, Quaternion.SlerpUnclamped(from, to, 1.5f).eulerAngles.y, 0.01f);
        Near.Equal(30, Quaternion.RotateTowards(from, to, 30).eulerAngles.y, 0.01f);
        // 300 is more than the 100 degrees between the two, so the turn must stop at the target.
        Near.Equal(0, Quaternion.Angle(to, Quaternion.RotateTowards(from, to, 300)), 0.1f);
        // Both ends are the same rotation with opposite signs. Unless one is flipped before
        // mixing, the halves cancel to zero.
        Assert.True(to == Quaternion.Lerp(to, new Quaternion(-to.x, -to.y, -to.z, -to.w), 0.5f));
    }

    [Fact]
    public void No_turn_and_a_full_turn_have_an_axis_too()
    {
        // With no x, y or z part there is nothing to derive an axis from, so right is expected.
        // The angle still depends on w: 1 gives 0 degrees and -1 gives 360.
        foreach (var (w, turn) in new[] { (1f, 0f), (-1f, 360f) })
        {
            new Quaternion(0, 0, 0, w).ToAngleAxis(out var angle, out var axis);
            Near.Equal(turn, angle);
            Assert.Equal(Vector3.right, axis);
        }
    }

    [Fact]
    public void A_new_transform_looks_ahead()
    {
        var t = new Transform();
        Assert.Equal((Vector3.forward, Vector3.right, Vector3.one), (t.forward, t.right, t.localScale));
        Assert.Equal(Vector3.zero, t.eulerAngles);
        t.forward = Vector3.right;
        Near.Equal(new Vector3(0, 90, 0), t.eulerAngles);
        t.up = Vector3.back;
        Near.Equal(Vector3.back, t.up);
    }
}

public sealed class MatrixTests
{
    /// <summary>
    /// Each vector becomes one equation of the system. Despite the name of the call, the tests pass
    /// vectors that are neither of unit length nor at right angles.
    /// </summary>
    private static Matrix3x3f Columns(Vector3 a, Vector3 b, Vector3 c) => new Matrix3x3f().SetOrthoNormalBasis(a, b, c);

    [Fact]
    public void Rows_of_equations_are_columns_of_elements()
    {
        var m = new Matrix3x3f();
        m.SetRow(0, new Vector3(1, 2, 3));
        // Rows 3 and -1 do not exist; both calls must be ignored without an exception or a stray
        // write.
        m.SetRow(3, 9, 9, 9);
        m.SetRow(-1, 9, 9, 9);
        Assert.Equal([1, 2, 3, 0], [m.Get(0, 0), m.Get(1, 0), m.Get(2, 0), m.Get(0, 1)]);
        // The fourth value is the padding that ends the first group of four, and the fifth starts
        // the next group.
        Assert.Equal([1, 2, 3, 0, 0], new Matrix4x4f(m).GetPtr()[..5]);
        Assert.Equal(2, new Matrix3x3f(new Matrix4x4f(m)).Get(1, 0));
    }

    [Fact]
    public void Equations_are_solved_where_there_is_one_solution()
    {
        var x = Vector3.one;
        // Reads as y = 2, x = 3, z = 4. The diagonal holds zeros, so elimination that never swaps
        // rows would divide by zero.
        Assert.True(Columns(Vector3.up, Vector3.right, Vector3.forward).SolveAxb(new(2, 3, 4), ref x));
        Assert.Equal(new Vector3(3, 2, 4), x);
        // The second equation has twice the factors of the first, so there is no single solution,
        // and x must keep its earlier value.
        Assert.False(Columns(Vector3.right, 2 * Vector3.right, Vector3.forward).SolveAxb(new(2, 3, 4), ref x));
        Assert.Equal(new Vector3(3, 2, 4), x);

        var trials = new Trials();
        for (var i = 0; i < 200; i++)
        {
            var (a, b, c, wanted) = (trials.Point(), trials.Point(), trials.Point(), trials.Point());
            // This is the size of the determinant. Near zero, rounding errors grow too large for
            // the tolerance below.
            if (Mathf.Abs(Vector3.Cross(a, b).Dot(c)) < 1)
                continue;
            // The right-hand sides are worked out from the wanted answer, which the solver then
            // has to find again.
            Assert.True(Columns(a, b, c).SolveAxb(new(a.Dot(wanted), b.Dot(wanted), c.Dot(wanted)), ref x));
            Near.Equal(wanted, x, 0.01f);
        }
    }

    [Fact]
    public void A_matrix_becomes_its_inverse_or_zeros()
    {
        var m = Columns(new(2, 0, 1), new(0, 4, 0), new(0, 1, 1));
        var inverse = m.Invert();
        // Reading 0.5 from m itself shows that Invert changes the matrix it is called on. The
        // determinant is 8, which makes the element below -4 / 8 = -0.5.
        Assert.Equal(0.5f, m.Get(0, 0));
        Assert.Equal(-0.5f, inverse.Get(2, 0));
        inverse.Invert();
        Near.Equal(new Vector3(2, 0, 1), new(inverse.Get(0, 0), inverse.Get(1, 0), inverse.Get(2, 0)));

        // Two equal vectors make the determinant zero, and both the result and the matrix itself
        // then read zero.
        var flat = Columns(Vector3.one, Vector3.one, Vector3.up);
        Assert.Equal(0, flat.Invert().Get(0, 0));
        Assert.Equal(0, flat.Get(0, 0));
    }

    [Fact]
    public void Looking_along_the_up_vector_is_refused()
    {
        var m = new Matrix3x3f();
        Assert.False(Matrix3x3f.LookRotationToMatrix(Vector3.up, Vector3.up, m));
        // Although the call fails, m reads like the identity at these three places.
        Assert.Equal([1, 0, 1], [m.Get(0, 0), m.Get(1, 0), m.Get(2, 2)]);
    }
}
