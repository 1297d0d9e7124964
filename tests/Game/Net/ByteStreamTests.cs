/*
 * Checks ByteOutStream and ByteInStream against each other over a ByteBuffer. Values have no tags
 * in these tests, so a reader has to ask for the same types in the order in which they were
 * written. The other tests cover reads past the end and the growth of the buffer.
 */
namespace Harbour.Game.Tests;

public class ByteStreamTests
{
    [Fact]
    public void What_was_written_is_read_in_the_same_order()
    {
        // A capacity of 0 makes the first write grow the buffer.
        var written = new ByteOutStream(new ByteBuffer(0));
        written.Write(true);
        written.Write((short)-2);
        written.Write(3_000_000_000u);
        written.Write(0.1);
        written.Write("霜");
        written.Write(new byte[] { 1, 2 });
        written.Write(new ByteBuffer([7, 8, 9]));

        var read = new ByteInStream(written.GetBuffer());
        var last = new ByteBuffer(0);
        read.Read(out bool flag);
        read.Read(out short small);
        read.Read(out uint big);
        read.Read(out double part);
        read.Read(out string text);
        read.Read(out byte[] bytes);
        read.Read(last);
        Assert.Equal((true, (short)-2, 3_000_000_000u, 0.1, "霜"), (flag, small, big, part, text));
        Assert.Equal([1, 2], bytes);
        // The array can be longer than its content, so it is cut at length before comparing.
        Assert.Equal([7, 8, 9], last.buffer[..last.length]);
        Assert.Equal(0, read.ByteLeft);
    }

    [Fact]
    public void A_read_past_the_end_fails_and_stays_where_it_was()
    {
        // The first four bytes are a length of 5, lowest byte first, but just three bytes follow.
        // Both reads fail after seeing the length, and Offset 0 shows that they give it back.
        var read = new ByteInStream(new ByteBuffer([5, 0, 0, 0, 65, 66, 67]));
        Assert.Equal(6, Assert.Throws<ByteStreamException>(() => read.Read(out string _)).width);
        Assert.Equal(5, Assert.Throws<ByteStreamException>(() => read.Read(out byte[] _)).width);
        Assert.Equal(0, read.Offset);
        // Past the length, three bytes are left where an int needs four.
        read.Skip(4);
        Assert.Equal(4, Assert.Throws<ByteStreamException>(() => read.Read(out int _)).width);
        Assert.Throws<ByteStreamException>(() => new ByteInStream(new ByteBuffer([255, 255, 255, 255])).Read(out byte[] _));
    }

    /// <summary>
    /// Writing an int at 4 ends at 8, which fills the 8 bytes exactly and already doubles them to
    /// 16. Starting at 3 it ends at 7 and the capacity stays 8.
    /// </summary>
    [Theory]
    [InlineData(6, 16)]
    [InlineData(4, 16)]
    [InlineData(3, 8)]
    public void A_buffer_doubles_once_it_is_full(int at, int capacity)
    {
        var written = new ByteOutStream(new ByteBuffer(8));
        written.Seek(at);
        written.Write(1);
        Assert.Equal((capacity, at + 4), (written.GetBuffer().capcity, written.GetBuffer().length));
    }
}
