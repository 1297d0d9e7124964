/*
 * Keeps corners and a fixed index pattern on the graphics card so that subclasses can draw runs of
 * quads. Send uploads from the start of the buffer, with Grow making room first, and DrawQuads
 * draws a range in batches, calling the subclass's Point before each. Send has to come first,
 * since only Grow creates the objects on the card.
 */
using System.Runtime.CompilerServices;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>Corners of quads on the graphics card, in any layout. It grows with what is sent.</summary>
internal abstract unsafe class QuadBuffer(int stride)
{
    /// <summary>Indices are two bytes long, so one call draws at most so many quads.</summary>
    private const int MostQuads = 65536 / 4;

    private uint array;
    private uint corners;
    private uint indices;
    /// <summary>
    /// Counted in corners of stride bytes, so each element given to Send must have that size.
    /// </summary>
    private int room;
    private long onCard;

    public void Free()
    {
        // Zero means nothing is loaded, so the first Grow passes through and a repeated call
        // doesn't subtract onCard twice.
        if (array == 0)
            return;
        Rlgl.UnloadVertexArray(array);
        Rlgl.UnloadVertexBuffer(corners);
        Rlgl.UnloadVertexBuffer(indices);
        CardMemory.Add(-onCard);
        array = 0;
    }

    protected void Send<T>(ReadOnlySpan<T> data) where T : unmanaged
    {
        if (data.Length > room)
            Grow(data.Length);
        fixed (T* start = data)
            Rlgl.UpdateVertexBuffer(corners, start, data.Length * Unsafe.SizeOf<T>(), 0);
    }

    protected void DrawQuads(int first, int count)
    {
        Rlgl.EnableVertexArray(array);
        // Attribute pointers refer to the buffer bound when they are set, so this precedes Point.
        Rlgl.EnableVertexBuffer(corners);
        for (var done = 0; done < count; done += MostQuads)
        {
            // Indices start at 0 in each batch, so the attributes move instead: 20000 quads draw
            // as 16384, then 3616 from corner (first + 16384) * 4.
            Point((first + done) * 4 * stride);
            Rlgl.DrawVertexArrayElements(0, Math.Min(MostQuads, count - done) * 6, null);
        }

        Rlgl.DisableVertexArray();
    }

    /// <summary>Lets the attributes begin at a byte of the buffer, each by <see cref="Attribute"/>.</summary>
    protected abstract void Point(int from);

    protected void Attribute(uint place, int size, int type, bool isShare, int offset)
    {
        Rlgl.SetVertexAttribute(place, size, type, isShare, stride, offset);
        Rlgl.EnableVertexAttribute(place);
    }

    private void Grow(int needed)
    {
        Free();
        // At least doubling keeps reallocations rare: with room for 256, a need of 300 gives 512.
        room = Math.Max(needed, Math.Max(256, room * 2));
        array = Rlgl.LoadVertexArray();
        Rlgl.EnableVertexArray(array);
        corners = Rlgl.LoadVertexBuffer(null, room * stride, true);
        var quads = Math.Min(MostQuads, room / 4);
        var order = new ushort[quads * 6];
        for (var i = 0; i < quads; i++)
        {
            // Two triangles share corners 0 and 2; quad 1 becomes 4, 5, 6, 4, 6, 7.
            ReadOnlySpan<int> corner = [0, 1, 2, 0, 2, 3];
            for (var c = 0; c < 6; c++)
                order[i * 6 + c] = (ushort)(i * 4 + corner[c]);
        }

        // Loaded while the vertex array is bound, which remembers it for DrawQuads.
        fixed (ushort* start = order)
            indices = Rlgl.LoadVertexBufferElement(start, order.Length * sizeof(ushort), false);
        Rlgl.DisableVertexArray();
        onCard = (long)room * stride + order.Length * sizeof(ushort);
        CardMemory.Add(onCard);
    }
}
