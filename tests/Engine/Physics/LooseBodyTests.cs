/*
 * Drops simple bodies into the world, lets time pass in steps of a thirtieth of a second, and
 * checks where and how they come to rest. Put makes a body from a Box or Round model and adds it
 * to LooseBodies.Current, and Pass moves the host and the bodies on together. Tests that put in
 * several rounds of bodies remove each round, since those left behind would get in the way of the
 * next.
 */
using System.Numerics;

namespace Harbour.Engine.Tests;

/// <summary>How things fall, and how they lie.</summary>
public class LooseBodyTests
{
    private readonly Host host = new();

    [Theory]
    [InlineData(0.2f, 0.2f, 0.2f)]
    [InlineData(0.2f, 0.02f, 0.2f)]
    [InlineData(0.05f, 0.5f, 0.05f)]
    [InlineData(0.6f, 0.3f, 0.3f)]
    public void It_comes_to_lie_on_a_side(float wide, float high, float deep)
    {
        foreach (var stuff in (Stuff[])[Stuff.Wood, Stuff.China, Stuff.Tin, Stuff.Soft, Stuff.Ball])
        {
            var thing = Put(Box(wide, high, deep), new Vector3(0, 2, 0), stuff, 40);
            thing.Spin = new Vector3(3, 1, 2);
            Pass(6);
            Assert.True(thing.IsStill, $"{stuff} {thing.Speed} {thing.Spin} {thing.Middle}");
            Assert.Equal(LooseBodies.Boards, thing.Middle.Y - thing.Reach(-Vector3.UnitY), 0.01f);
            // Lying on a side, a box reaches up from its middle by one of its half sizes. A cube
            // of half size 0.2 balanced on an edge would reach 0.2 × √2, about 0.28, and fail.
            Assert.Contains((float[])[wide, high, deep], half => Math.Abs(thing.Reach(Vector3.UnitY) - half) < 0.02f);
            LooseBodies.Current.Remove(thing);
        }
    }

    [Fact]
    public void A_heap_lies_beside_and_on_each_other()
    {
        var round = Round(0.17f, 0.2f);
        for (var run = 0; run < 40; run++)
        {
            // Every third body is a box, and they start half a unit apart in height, from 0.5 to
            // 4.5. The run shifts and turns them a little, so each of the 40 heaps falls
            // differently.
            LooseBody[] heap = [.. Enumerable.Range(0, 9).Select(n => Put(n % 3 == 0 ? Box(0.2f, 0.15f, 0.2f) : round, new Vector3(0.1f * (n % 3) + 0.01f * run, 0.5f + 0.5f * n, 0.05f * n), n % 2 == 0 ? Stuff.Wood : Stuff.China, 70 * n + run))];
            Pass(8);
            Assert.All(heap, thing => Assert.True(thing.IsStill, $"{run} {thing.Middle} {thing.Speed} {thing.Spin}"));
            Assert.All(heap, static thing => Assert.InRange(thing.Middle.Y - thing.Reach(-Vector3.UnitY), LooseBodies.Boards - 0.01f, 2));
            // Takes each pair both ways round, 72 in all, so Overlaps must give a small depth
            // whichever body is asked.
            foreach (var (one, other) in from one in heap from other in heap where one != other select (one, other))
                Assert.InRange(one.Overlaps(other, out _), 0, 0.03f);
            Array.ForEach(heap, LooseBodies.Current.Remove);
        }
    }

    [Fact]
    public void What_it_is_made_of_says_how_high_it_springs()
    {
        float[] highest = [.. ((Stuff[])[Stuff.Soft, Stuff.China, Stuff.Wood, Stuff.Tin, Stuff.Ball]).Select(SpringsOf)];
        // The materials are listed from dullest to springiest, so sorting the heights must change
        // nothing.
        Assert.Equal(highest.Order(), highest);
        Assert.True(highest[^1] > 5 * highest[0]);

        float SpringsOf(Stuff stuff)
        {
            var (thing, highest, hasLanded) = (Put(Box(0.2f, 0.2f, 0.2f), new Vector3(0, 1.5f, 0), stuff), 0f, false);
            for (var n = 0; n < 60; n++)
            {
                Pass(1 / 30f);
                hasLanded |= thing.Struck > 0;
                // Stays 0 until the first blow, or the height it was dropped from would count as a
                // spring.
                highest = hasLanded ? Math.Max(highest, thing.Middle.Y - thing.Reach(-Vector3.UnitY) - LooseBodies.Boards) : 0;
            }

            LooseBodies.Current.Remove(thing);
            return highest;
        }
    }

    [Fact]
    public void What_stands_on_something_goes_with_it()
    {
        // The middles are 0.4 apart, twice the half height, so the upper box just touches the
        // lower.
        var (low, high) = (Put(Box(0.2f, 0.2f, 0.2f), new Vector3(0, 0.28f, 0), Stuff.Wood), Put(Box(0.2f, 0.2f, 0.2f), new Vector3(0, 0.68f, 0), Stuff.Wood));
        low.Rest();
        high.Rest();
        Pass(1);
        Assert.Equal(0.68f, high.Middle.Y, 0.001f);

        LooseBodies.Current.Knock(low, Vector3.UnitX, 5);
        Pass(5);
        // The upper box has dropped to about the height the lower one had, and has moved sideways
        // too, so it was carried along before it fell.
        Assert.InRange(high.Middle.Y, 0.2f, 0.3f);
        Assert.True(low.Middle.X > 0.4f && high.Middle.X > 0.2f);
    }

    private static LooseBody Put(Model model, Vector3 middle, Stuff stuff, float turn = 0)
    {
        // Turns first and moves second; the other way round, the turn would swing the middle about
        // the origin.
        var thing = new LooseBody(model, Matrix4x4.CreateFromQuaternion(Maths.Turn(turn, Vector3.Normalize(new Vector3(1, 2, 3)))) * Matrix4x4.CreateTranslation(middle), stuff);
        LooseBodies.Current.Add(thing);
        return thing;
    }

    private void Pass(float seconds)
    {
        // The small margin keeps a rounding remainder from adding a step: one second gives 30.
        for (var left = seconds; left > 0.001f; left -= 1 / 30f)
        {
            host.Run(1 / 30f);
            LooseBodies.Current.Update();
        }
    }

    /// <summary>
    /// Sizes are measured from the middle, so 0.2 makes a box 0.4 wide.
    /// </summary>
    private static Model Box(float wide, float high, float deep) => Of([.. from x in (int[])[-1, 1] from y in (int[])[-1, 1] from z in (int[])[-1, 1] select new Vector3(x * wide, y * high, z * deep)]);

    private static Model Round(float wide, float high) => Of([.. from n in Enumerable.Range(0, 20) from y in (int[])[-1, 1] select new Vector3(wide * MathF.Cos(n * MathF.Tau / 20), y * high, wide * MathF.Sin(n * MathF.Tau / 20))]);

    private static Model Of(Vector3[] corners)
    {
        const float grain = 1 / 1024f;
        var (low, high) = (corners.Aggregate(Vector3.Min), corners.Aggregate(Vector3.Max));
        // Corners are stored as whole grains above the lowest corner, with fractions cut off: 0.4
        // wide is 409.6 grains, kept as 409, so a corner may lie up to one grain inside.
        var mesh = new Mesh(low, grain, [.. corners.Select(corner => (corner - low) / grain).Select(static at => new MeshVertex { X = (ushort)at.X, Y = (ushort)at.Y, Z = (ushort)at.Z, Bone = (byte)Bone.Root })], [0, 1, 2]) { Low = low, High = high };
        return new Model(Samples.Standing(), new Pose(), mesh, mesh, []);
    }
}
