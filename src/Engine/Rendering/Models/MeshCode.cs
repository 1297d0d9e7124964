/*
 * Packs a mesh's vertices and triangle indices into a byte stream and unpacks them again, with
 * vertex order and triangle order kept. The stream holds the vertex and corner counts, back
 * references, three lists of coordinates, the remaining vertex bytes column by column, and last
 * the indices. Nothing in it marks where a section begins, so both directions must go through the
 * sections in the same order and change together. All differences wrap round at the width of their
 * type, and adding them up wraps back to the exact value.
 */
using System.Runtime.InteropServices;

namespace Harbour.Engine;

/// <summary>
/// Orders a mesh's numbers so that they compress well: like stands beside like, each as the step from the one before, and a
/// corner that several vertices share is told once.
/// </summary>
internal static class MeshCode
{
    /// <summary>Bytes of a vertex behind its place.</summary>
    private const int Place = 6, Rest = 10;

    public static void Write(BinaryWriter to, MeshVertex[] vertices, ushort[] triangles)
    {
        var corners = new Dictionary<(ushort, ushort, ushort), int>();
        var (x, y, z) = (new List<ushort>(), new List<ushort>(), new List<ushort>());
        // Stays 0 for a corner seen for the first time; otherwise it is the distance back from the
        // end of the corner list, which is at least 1 as the known corner is already in it.
        var back = new ushort[vertices.Length];
        for (var i = 0; i < vertices.Length; i++)
        {
            var corner = (vertices[i].X, vertices[i].Y, vertices[i].Z);
            if (corners.TryGetValue(corner, out var known))
            {
                back[i] = (ushort)(x.Count - known);
                continue;
            }

            corners.Add(corner, x.Count);
            x.Add(corner.X);
            y.Add(corner.Y);
            z.Add(corner.Z);
        }

        to.Write(vertices.Length);
        to.Write(x.Count);
        WriteHalves(to, back);
        foreach (var way in (ReadOnlySpan<List<ushort>>)[x, y, z])
            WriteHalves(to, Steps(CollectionsMarshal.AsSpan(way)));

        var bytes = MemoryMarshal.AsBytes<MeshVertex>(vertices);
        var steps = new byte[vertices.Length];
        // Goes through bytes 6 to 15 of each vertex, one column at a time. This relies on a
        // MeshVertex being 16 bytes long with its coordinates in the first six.
        for (var part = Place; part < Place + Rest; part++)
        {
            byte last = 0;
            for (var i = 0; i < steps.Length; i++)
            {
                var value = bytes[i * (Place + Rest) + part];
                steps[i] = (byte)(value - last);
                last = value;
            }

            to.Write(steps);
        }

        // Triangles mostly name vertices in the order in which those come.
        var next = 0;
        var names = new ushort[triangles.Length];
        for (var i = 0; i < names.Length; i++)
        {
            // A vertex named for the first time in order gives 0. Indices 0, 1, 2, 2, 1, 3 give
            // the differences 0, 0, 0, 1, 2, 0, which fold to 0, 0, 0, 2, 4, 0.
            names[i] = Fold((ushort)(next - triangles[i]));
            next = Math.Max(next, triangles[i] + 1);
        }

        to.Write(names.Length);
        WriteHalves(to, names);
    }

    public static (MeshVertex[] Vertices, ushort[] Triangles) Read(ref DataReader from)
    {
        var count = from.Count(Rest);
        var corners = from.Count(Place);
        var back = ReadHalves(ref from, count);
        // The tuple is evaluated from left to right, so the lists are read as x, y, z, just as
        // they were written.
        var (x, y, z) = (Values(ReadHalves(ref from, corners)), Values(ReadHalves(ref from, corners)),
            Values(ReadHalves(ref from, corners)));
        var vertices = new MeshVertex[count];
        for (int i = 0, known = 0; i < count; i++)
        {
            // Here known counts the corners met so far, as the length of the list did in writing.
            var corner = back[i] == 0 ? known++ : known - back[i];
            // As an unsigned number a negative corner becomes huge, so one comparison catches both
            // ends.
            if ((uint)corner >= (uint)corners)
                throw new InvalidDataException("the file is damaged");
            (vertices[i].X, vertices[i].Y, vertices[i].Z) = (x[corner], y[corner], z[corner]);
        }

        var bytes = MemoryMarshal.AsBytes(vertices.AsSpan());
        for (var part = Place; part < Place + Rest; part++)
        {
            var steps = from.Bytes(count);
            byte last = 0;
            for (int i = 0, at = part; i < steps.Length; i++, at += Place + Rest)
                bytes[at] = last += steps[i];
        }

        var triangles = ReadHalves(ref from, from.Count(2));
        var next = 0;
        for (var i = 0; i < triangles.Length; i++)
        {
            triangles[i] = (ushort)(next - Unfold(triangles[i]));
            // Keeps out an index that has no vertex.
            if (triangles[i] >= count)
                throw new InvalidDataException("the file is damaged");
            next = Math.Max(next, triangles[i] + 1);
        }

        return (vertices, triangles);
    }

    private static ushort[] Steps(ReadOnlySpan<ushort> values)
    {
        var steps = new ushort[values.Length];
        for (var i = 0; i < steps.Length; i++)
            steps[i] = Fold((ushort)(values[i] - (i == 0 ? 0 : values[i - 1])));
        return steps;
    }

    /// <summary>
    /// Undoes Steps by a running sum, and overwrites the array it is given.
    /// </summary>
    private static ushort[] Values(ushort[] steps)
    {
        ushort last = 0;
        for (var i = 0; i < steps.Length; i++)
            steps[i] = last += Unfold(steps[i]);
        return steps;
    }

    /// <summary>Makes small steps small numbers, whichever way they go.</summary>
    private static ushort Fold(ushort step) => (ushort)((step << 1) ^ ((short)step >> 15));

    /// <summary>
    /// Undoes Fold, which turns 0, -1, 1, -2 into 0, 1, 2, 3: the lowest bit tells the direction.
    /// </summary>
    private static ushort Unfold(ushort folded) => (ushort)((folded >> 1) ^ -(folded & 1));

    /// <summary>All lower halves, then all upper ones, which are mostly 0.</summary>
    private static void WriteHalves(BinaryWriter to, ushort[] values)
    {
        // The values 1 and 258 become the bytes 1, 2, 0, 1.
        var halves = new byte[values.Length * 2];
        for (var i = 0; i < values.Length; i++)
            (halves[i], halves[values.Length + i]) = ((byte)values[i], (byte)(values[i] >> 8));
        to.Write(halves);
    }

    private static ushort[] ReadHalves(ref DataReader from, int count)
    {
        var low = from.Bytes(count);
        var high = from.Bytes(count);
        var values = new ushort[count];
        for (var i = 0; i < values.Length; i++)
            values[i] = (ushort)(low[i] | (high[i] << 8));
        return values;
    }
}
