/*
 * Pins the fixed-point numbers of the battle, and the trigonometry, vectors, matrices, quaternions
 * and angles beside them, often down to the single bit. FixedTests covers plain numbers, roots,
 * series and tables; FixedGeometryTests builds rotations and moves in several ways and checks that
 * they agree. Raw values count 256ths, so 256 is 1 and 804 is π. Exact results are compared by raw
 * value, while longer chains of rounded steps go through Close with a tolerance. The last test
 * folds thousands of chained results into one number, so a change in rounding anywhere along that
 * chain is likely to show there.
 */
using Corvane;

namespace Harbour.Game.Tests;

public sealed class FixedTests
{
    [Fact]
    public void Numbers_have_exact_bits()
    {
        Is(384, FInt.Create(1.5));
        // 0.001953125 is half a 256th and 0.005859375 one and a half: halves go to the even
        // neighbour, so 0 and 2.
        Is(0, FInt.Create(0.001953125));
        Is(2, FInt.Create(0.005859375));
        Is(0, FInt.Create(-0.001953125));
        Is(256, FInt.Create(0.9999f));
        Is(3, FInt.Create(0.01f));
        Is(0, FInt.Create(0.0001));
        // Raw values made from a double stop at the limits of int, though RawValue itself is a
        // long; NaN becomes 0.
        Is(int.MaxValue, FInt.Create(1e10));
        Is(int.MinValue, FInt.Create(double.NegativeInfinity));
        Is(0, FInt.Create(double.NaN));
        // The flag tells whether the whole number still has to be scaled: 5 is taken as raw
        // without it and becomes 5 * 256 = 1280 with it.
        Is(5, FInt.Create(5, false));
        Is(1280, FInt.Create(5, true));
        // The second part counts thousandths and is added whatever the sign of the first: -3 and
        // 500 make -2.5, which is -640.
        Is(896, FInt.FromParts(3, 500));
        Is(-640, FInt.FromParts(-3, 500));
        Is(1600, FInt.Create(2.5) * FInt.Create(2.5));
        Is(-128, -1 * FInt.Create(0.5));
        // 256 * 256 / 768 = 85.33. Division drops the rest towards zero, so -1 / 3 gives -85 and
        // not -86.
        Is(85, (FInt)1 / 3);
        Is(-85, (FInt)(-1) / 3);
        // Dividing by zero gives 0 instead of throwing, for the quotient and for the rest.
        Is(0, (FInt)7 / 0);
        Is(0, (FInt)7 % 0);
        Is(512, (FInt)5 % 3);
        Is(-512, (FInt)(-5) % 3);
        // The smallest long divided by -1 doesn't fit into a long, and plain integer division
        // would throw; here both operators answer 0.
        Is(0, FInt.Create(long.MinValue, false) / FInt.Create(-1, false));
        Is(0, FInt.Create(long.MinValue, false) % FInt.Create(-1, false));
        Is(-512, ((FInt)2).Inverse);
        Is(512, FInt.Sqrt(4));
        Is(362, FInt.Sqrt(2));
        Is(0, FInt.Sqrt(-1));
        Is(0, FInt.Sqrt(0));
        Is(-512, FInt.Create(-1.5).Floor());
        Is(804, CorvaneRegularValue.kPi);
        Is(1608, CorvaneRegularValue.k2Pi);
        Is(402, CorvaneRegularValue.kPiOver2);
        // Built from the already rounded π: 65536 / 804 = 81.5 gives 81, and 180 * 65536 / 804
        // gives 14672, where the exact 180 / π would be near 14668.
        Is(81, CorvaneRegularValue.k1OverPi);
        Is(40, CorvaneRegularValue.k1Over2Pi);
        Is(4, CorvaneRegularValue.kPiOver180);
        Is(14672, CorvaneRegularValue.k180OverPi);

        static void Is(long raw, FInt number) => Assert.Equal(raw, number.RawValue);
    }

    [Fact]
    public void Numbers_round_down_and_print_their_raw_value()
    {
        // A negative half shows the direction: cutting off would give -1, rounding down gives -2.
        // The text is the raw value, not the number.
        var number = FInt.Create(-1.5);
        Assert.Equal((-2, -2L, -1.5f, "-384"), (number.ToInt(), number.ToLong(), number.ToFloat(), number.ToString()));
        Assert.True(number < -1 && 2 > number && number != -2);
    }

    [Fact]
    public void Roots_are_right_to_the_last_places()
    {
        // Each raw value is about a seventh larger than the one before, so a few hundred steps
        // reach 2^40. The tolerance of 0.02 is about five 256ths.
        for (var raw = 1L; raw < 1L << 40; raw += raw / 7 + 1)
            Assert.InRange(FInt.Sqrt(FInt.Create(raw, false)).ToDouble() - Math.Sqrt(raw / 256.0), -0.02, 0.02);
    }

    [Fact]
    public void Series_are_good_for_small_angles_and_end_for_all()
    {
        for (var x = -1.5; x < 1.5; x += 0.1)
        {
            Assert.InRange(FInt.sin(x) - Math.Sin(x), -0.03, 0.03);
            Assert.InRange(FInt.cos(x) - Math.Cos(x), -0.03, 0.03);
        }

        // No result is checked; the call only has to return for an angle this large.
        FInt.cos(1e9);
    }

    [Fact]
    public void Steady_angles_agree_with_the_platforms()
    {
        for (var raw = -3000; raw <= 3000; raw++)
        {
            // Up to 11.7 either way, almost two full turns. The same values times 1e5 test how
            // angles beyond a million are brought back into one turn.
            var x = raw / 256.0;
            Assert.Equal(Math.Sin(x), SteadyTrig.Sin(x), 1e-15);
            Assert.Equal(Math.Cos(x), SteadyTrig.Cos(x), 1e-15);
            Assert.Equal(Math.Sin(x * 1e5), SteadyTrig.Sin(x * 1e5), 1e-15);
            Assert.Equal(Math.Atan2(x, 0.5), SteadyTrig.Atan2(x, 0.5), 1e-15);
            // With Y fixed at -2 and X of both signs this covers the lower half, where the line
            // above keeps to positive X.
            Assert.Equal(Math.Atan2(-2, x), SteadyTrig.Atan2(-2, x), 1e-15);
            if (Math.Abs(x) <= 1)
            {
                Assert.Equal(Math.Asin(x), SteadyTrig.Asin(x), 1e-15);
                Assert.Equal(Math.Acos(x), SteadyTrig.Acos(x), 1e-15);
            }
        }

        // 0.0 and -0.0 count as equal, so a comparison of numbers would miss a wrong sign. Their
        // texts differ, and the sign decides between π and -π when X is negative.
        foreach (var y in new[] { 0.0, -0.0 })
        {
            foreach (var x in new[] { 0.0, -0.0, 1, -1 })
                Assert.Equal(Math.Atan2(y, x).ToString(), SteadyTrig.Atan2(y, x).ToString());
        }

        Assert.True(double.IsNaN(SteadyTrig.Asin(1.1)) && double.IsNaN(SteadyTrig.Sin(double.NaN)));
    }

    /// <summary>
    /// Angles are in radians and go down to the whole degree below. 0.53 is 30.4° and reads row 30;
    /// -0.53 goes down to -31 and reads row 31 without its sign; 7.0 is 401.1° and wraps to 41. π /
    /// 6 lands just under 30 and so reads row 29. 1.571, 3.142 and 4.713 lie slightly above the
    /// right angles to reach rows 90, 180 and 270.
    /// </summary>
    [Theory]
    [InlineData(0.53, 0.5f, 0.8660254f, 0.57735026f)]
    [InlineData(-0.53, 0.5150381f, 0.8571673f, 0.60086060f)]
    [InlineData(0.0174, 0, 1, 0)]
    [InlineData(7.0, 0.656059f, 0.7547096f, 0.8692867f)]
    [InlineData(Math.PI / 6, 0.4848096f, 0.8746197f, 0.55430907f)]
    [InlineData(1.571, 1, 6.123032e-17f, 1.633124e16f)]
    [InlineData(3.142, 1.2246064e-16f, -1, -1.2246469e-16f)]
    [InlineData(4.713, -1, -1.8369095e-16f, 5.4437465e15f)]
    public void Tables_have_a_row_for_each_degree(double angle, float sine, float cosine, float tangent)
    {
        var table = TriangleFunction.Clone();
        Assert.Equal((sine, cosine, tangent), ((float)table.Sin(angle), (float)table.Cos(angle), (float)table.Tan(angle)));
    }
}

public sealed class FixedGeometryTests
{
    private static FInt Half => FInt.Create(0.5f);

    [Fact]
    public void Vectors()
    {
        // This direction is 256 long, not 1, so multiplying by it also scales.
        Assert.Equal(new IVector3(0f, 0f, 256f), IVector3.forward);
        Assert.Equal(3, new IVector3(1f, 2f, 3f).GetMax());
        var v = new IVector3(2f, 4f, 6f);
        // GetHalf changes the vector it is called on as well as returning it. The tuple is filled
        // from left to right, so the second entry sees v already halved.
        Assert.Equal((new IVector3(1f, 2f, 3f), new IVector3(1f, 2f, 3f)), (v.GetHalf(), v));
        Assert.Equal(new IVector2(1f, 3f), v.XZ);
        // An index past the end means the last component, for writing here and for reading on the
        // flat vector below.
        v[7] = 9;
        Assert.Equal(9, v.Z);

        v = new IVector3(3f, 4f, 0f);
        v.Normalize(out var length);
        // 3 / 5 * 256 = 153.6 and 4 / 5 * 256 = 204.8, both cut off.
        Assert.Equal((1280, 153, 204), (length.RawValue, v.X.RawValue, v.Y.RawValue));

        var flat = new IVector2(3f, 4f);
        Assert.Equal((1280, 6400, 4), (flat.magnitudeLong, flat.sqrMagnitudeLong, flat[5]));
        Assert.Equal(new IVector2(6f, 8f), flat * 2);
        // Equals casts its argument without asking for the type first, so comparing with something
        // foreign throws.
        Assert.Throws<InvalidCastException>(() => flat.Equals("text"));
    }

    [Fact]
    public void Matrices_undo_what_they_do()
    {
        var m = new IMatrix4x3();
        // A new matrix is all zeros and can't be inverted; that yields the default value and no
        // exception.
        Assert.Equal(default, IMatrix4x3.inverse(m));
        m.identity();
        Assert.Equal(new IVector3(1f, 2f, 3f), new IVector3(1f, 2f, 3f) * m);
        // Axes are numbered 1 to 3. With 4 nothing is thrown, and m11 is 1 as the identity had it.
        m.setupReflect(4, 1);
        Assert.Equal(1, m.m11);
        m.setupReflect(1, 3);
        // Mirrored at the plane x = 3: 2 * 3 - 1 = 5.
        Assert.Equal(new IVector3(5f, 2f, 3f), new IVector3(1f, 2f, 3f) * m);
        m.setupScale(new IVector3(2f, 2f, 2f));
        Assert.Equal(Half, IMatrix4x3.inverse(m).m22);

        var trials = new Trials();
        for (var i = 0; i < 200; i++)
        {
            var (place, angles, p) = (Point(), Angles(), Point());
            var (there, back) = (new IMatrix4x3(), new IMatrix4x3());
            there.setupLocalToParent(place, angles);
            back.setupParentToLocal(place, angles);
            // Points are rows and stand on the left, so a chain of matrices applies from left to
            // right.
            Close(p, p * there * back);
            Close(p, p * (there * IMatrix4x3.inverse(there)));
            Close(place, IMatrix4x3.getPositionFromParentToLocalMatrix(back));

            // Angles, quaternions and matrices tell the same rotation.
            var q = new IQuaternion();
            q.setToRotateObjectToInertial(angles);
            var r = new IRotationMatrix();
            r.fromObjectToInertialQuaternion(q);
            // Taking the place away again leaves the rotation alone, which is what the matrix made
            // from the quaternion holds.
            Close(p * there - place, r.objectToInertial(p));

            foreach (var read in new Func<IEulerAngles>[] { FromQuaternion, FromMatrix, FromWorld })
            {
                var again = new IMatrix4x3();
                again.setupLocalToParent(place, read());
                // The moved points are compared and not the angles, because different angles can
                // mean the same rotation.
                Close(p * there, p * again);
            }

            IEulerAngles FromQuaternion()
            {
                var e = default(IEulerAngles);
                e.fromObjectToInertialQuaternion(q);
                return e;
            }

            IEulerAngles FromMatrix()
            {
                var e = default(IEulerAngles);
                e.fromObjectToWorldMatrix(there);
                return e;
            }

            IEulerAngles FromWorld()
            {
                var e = default(IEulerAngles);
                e.fromWorldToObjectMatrix(back);
                return e;
            }
        }

        IVector3 Point() => new(trials.Next(-3, 3), trials.Next(-3, 3), trials.Next(-3, 3));
        // The middle angle, the pitch, stays within 1 and so clear of π / 2, where heading and
        // bank can no longer be told apart.
        IEulerAngles Angles() =>
            new(FInt.Create(trials.Next(-3, 3)), FInt.Create(trials.Next(-1, 1)), FInt.Create(trials.Next(-3, 3)));
    }

    [Fact]
    public void Axes_of_length_1_turn_stretch_and_mirror()
    {
        var (axis, m, numbered) = (new IVector3(0f, 1f, 0f), new IMatrix4x3(), new IMatrix4x3());
        m.setupRotate(axis, 1);
        numbered.setupRotate(2, 1);
        Assert.Equal(numbered, m);
        // An axis that isn't of length 1 leaves the matrix as it was: it still equals the turn by
        // 1, not by 2.
        m.setupRotate(new IVector3(0f, 2f, 0f), 2);
        Assert.Equal(numbered, m);

        var p = new IVector3(1f, 2f, 3f);
        m.setupScaleAlongAxis(axis, 3);
        Assert.Equal(new IVector3(1f, 6f, 3f), p * m);
        m.setupProject(axis);
        Assert.Equal(new IVector3(1f, 0f, 3f), p * m);
        m.setupReflect(axis);
        Assert.Equal(new IVector3(1f, -2f, 3f), p * m);
        m.setupShear(2, 1, 2);
        // Shearing along axis 2 adds multiples of y to the others: x = 1 + 1 * 2 and z = 3 + 2 *
        // 2.
        Assert.Equal(new IVector3(3f, 2f, 7f), p * m);

        var (q, about) = (new IQuaternion(), new IQuaternion());
        q.setToRotateAboutAxis(axis, 1);
        about.setToRotateAboutY(1);
        Assert.Equal(about, q);
        m.fromQuaternion(q);
        Close(p * numbered, p * m);
    }

    [Fact]
    public void Quaternions()
    {
        var (none, turn) = (new IQuaternion(), new IQuaternion());
        none.identity();
        turn.setToRotateAboutX(1);
        Assert.Equal((0, 804, 402), (none.safeAcos(1).RawValue, none.safeAcos(-1).RawValue, none.safeAcos(0).RawValue));
        Assert.Equal(default, IQuaternion.slerp(none, none, Half));
        // The two ends return their quaternions exactly; between them only the angle is checked,
        // with room for rounding.
        Assert.Equal((none, turn), (IQuaternion.slerp(none, turn, 0), IQuaternion.slerp(none, turn, 1)));
        Assert.InRange(IQuaternion.slerp(none, turn, Half).getRotationAngle().ToFloat(), 0.45f, 0.55f);
        Assert.InRange(IQuaternion.pow(turn, 2).getRotationAngle().ToFloat(), 1.9f, 2.1f);
        Close(new IVector3(1f, 0f, 0f), turn.getRotationAxis());
        Assert.InRange((turn * IQuaternion.conjugate(turn)).w.ToFloat(), 0.98f, 1.02f);
    }

    [Fact]
    public void Angles_become_canonical()
    {
        var angles = new IEulerAngles(0, 3, 0);
        angles.canonize();
        // A pitch of 3 is raw 768, beyond π / 2 = 402. It is folded back to 804 - 768 = 36, and
        // heading and bank each turn by half a circle to make up for it.
        Assert.Equal((804, 36, 804), (angles.heading.RawValue, angles.pitch.RawValue, angles.bank.RawValue));
    }

    /// <summary>
    /// At raw 402, which is π / 2, heading and bank turn about the same axis. The readers must put
    /// the whole turn into the heading, from either kind of matrix.
    /// </summary>
    [Theory]
    [InlineData(402)]
    [InlineData(-402)]
    public void Looking_straight_up_or_down_keeps_the_heading(int pitch)
    {
        var (r, angles) = (new IRotationMatrix(), new IEulerAngles(1, FInt.Create(pitch, false), 0));
        r.setup(angles);
        var read = default(IEulerAngles);
        read.fromRotationMatrix(r);
        Assert.Equal(pitch, read.pitch.RawValue);
        Assert.InRange(read.heading.ToFloat(), 0.98f, 1.02f);

        var m = new IMatrix4x3();
        m.setupLocalToParent(IVector3.zero, r);
        read.fromObjectToWorldMatrix(m);
        Assert.InRange(read.heading.ToFloat(), 0.98f, 1.02f);
    }

    [Fact]
    public void The_same_steps_give_the_same_bits_on_every_machine()
    {
        var (q, r, m) = (new IQuaternion(), new IRotationMatrix(), new IMatrix4x3());
        var (p, bits) = (new IVector3(3f, -2f, 7f), 17L);
        for (var i = 0; i < 5000; i++)
        {
            var angles = new IEulerAngles(FInt.Create(i * 0.7f), FInt.Create(i * 0.3f), FInt.Create(i * -0.1f));
            angles.canonize();
            r.setup(angles);
            m.setupParentToLocal(p, r);
            q.setToRotateObjectToInertial(angles);
            q = IQuaternion.pow(IQuaternion.slerp(q, IQuaternion.conjugate(q), FInt.Create(0.3f)), Half);
            angles.fromObjectToInertialQuaternion(q);
            // The point goes into the next round's matrix, so a difference of one bit is carried
            // on.
            p = IMatrix4x3.getPositionFromParentToLocalMatrix(m) + new IVector3(q.x, q.y, q.z);
            foreach (var number in new[] { p.X, p.Y, p.Z, angles.heading, angles.pitch, angles.bank })
                bits = bits * 31 + number.RawValue;
        }

        Assert.Equal(-5329163226471669850, bits);
    }

    /// <summary>
    /// A wide tolerance, since every step rounds to 256ths and the errors add up over products and
    /// inverses.
    /// </summary>
    private static void Close(IVector3 expected, IVector3 actual, float tolerance = 0.4f) =>
        Near.Equal(expected.ToVector3(), actual.ToVector3(), tolerance);
}
