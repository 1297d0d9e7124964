/*
 * Checks how a byte stream becomes messages and how messages become bytes. The abstract class
 * holds the tests, and its two sealed subclasses run them once in memory and once over sockets.
 * Most tests send frames through a Wire, which notes the handled messages as "id:n" in Handled.
 * The rest look at CWritePacket and CReadPacket directly, or at the player data that a handler
 * fills.
 */
namespace Harbour.Game.Tests;

public sealed class MemoryFrameTests() : FrameTests(false);

public sealed class SocketFrameTests() : FrameTests(true);

public abstract class FrameTests(bool overSockets)
{
    private const uint First = MessageID.common_backpack_list_ret;
    private const uint Second = MessageID.common_player_hero_list_ret;

    [Fact]
    public void Frames_arrive_whole_wherever_the_stream_is_cut()
    {
        byte[] stream = [.. Wire.Frame(First, """{"n":1,"t":"霜"}"""), .. Wire.Frame(Second, """{"n":2}"""), .. Wire.Frame(First, """{"n":3}""")];
        using var wire = new Wire(overSockets);
        wire.Listen(First, Second);
        // The cut passes through every inner position, so it falls within headers, within bodies
        // and between the three bytes of 霜. Frames must wait for their missing bytes before they
        // are read.
        for (var cut = 1; cut < stream.Length; cut++)
        {
            // Handled gathers across sends, so it has to be emptied before the next cut.
            wire.Handled.Clear();
            wire.Send(stream[..cut]);
            wire.Send(stream[cut..]);
            Assert.Equal([$"{First}:1", $"{Second}:2", $"{First}:3"], wire.Handled);
        }
    }

    [Fact]
    public void What_cannot_be_read_costs_nothing_else()
    {
        using var log = new LogLines();
        using var wire = new Wire(overSockets);
        wire.Listen(First);
        // The three bodies that give no map are still handled, with "none" for n, and the unknown
        // id leaves no entry. The single byte 0 completes the bare header before it; without it
        // the last frame would lose its first byte and be misread.
        wire.Send(
            Wire.Frame(60000, """{"n":0}"""), // nobody knows this id
            Wire.Frame(First, """{"n":"""),
            Wire.Frame(First, "[1,2]"),
            Wire.Frame(First, "")[..^1], // a bare header announces one byte more
            [0],
            Wire.Frame(First, """{"n":4}"""));
        Assert.Equal([$"{First}:none", $"{First}:none", $"{First}:none", $"{First}:4"], wire.Handled);
        Assert.StartsWith("Parse Json Error:MSG:", Assert.Single(log.Errors));
    }

    /// <summary>
    /// The length includes the 8 bytes of the header, so 0, 7 and -1 are too small to be true, and
    /// the last case is one byte above the limit.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(7)]
    [InlineData(-1)]
    [InlineData(DataDefine.MAX_PACKET_SIZE + 1)]
    public void An_impossible_length_ends_the_connection_and_spoils_no_other(int length)
    {
        using var wire = new Wire(overSockets);
        wire.Listen(First);
        // After a wrong length nobody can tell where the next frame begins, so frame 3 is lost
        // along with the connection. Frame 1 came before it and still counts.
        wire.Send(Wire.Frame(First, """{"n":1}"""), Wire.Frame(First, """{"n":2}""", length), Wire.Frame(First, """{"n":3}"""));
        Assert.False(wire.Net.IsConnect());
        // The same Net object connects again and must have dropped the leftover bytes, or frame 4
        // would be read from the wrong place.
        Assert.True(wire.Net.StartConnect("game", 1));
        wire.Send(Wire.Frame(First, """{"n":4}"""));
        Assert.Equal([$"{First}:1", $"{First}:4"], wire.Handled);
    }

    [Fact]
    public void The_largest_frame_fits_both_ways()
    {
        const int room = DataDefine.MAX_PACKET_SIZE - CPacket.HeaderSize;
        // The text has 6 characters, then room - 8 spaces and a brace, which makes room - 1 bytes.
        // The closing byte that Wire.Frame adds brings the body to room and the frame to the limit
        // exactly.
        var largest = "{\"n\":1" + new string(' ', room - 8) + "}";
        using var wire = new Wire(overSockets);
        wire.Listen(First);
        wire.Send(Wire.Frame(First, """{"n":0}"""), Wire.Frame(First, largest), Wire.Frame(First, """{"n":2}"""));
        Assert.Equal([$"{First}:0", $"{First}:1", $"{First}:2"], wire.Handled);

        var packet = new CWritePacket(1);
        // One byte too many is refused as a whole: the packet stays at length 0 and can be used
        // for the next write.
        Assert.False(packet.WriteString(new string('a', room + 1)));
        Assert.Equal(0, packet.GetPacketLen());
        Assert.True(packet.WriteString(new string('a', room)));
        Assert.Equal(DataDefine.MAX_PACKET_SIZE, packet.GetPacketByte().Length);
    }

    [Fact]
    public void A_frame_counts_bytes_and_puts_the_highest_first()
    {
        var packet = new CWritePacket(9473);
        // 47 letters and the three UTF-8 bytes of 霜 make 50, and the header adds 8: 58 is 0x3A.
        // The id 9473 is 0x2501. Counting characters would give 56 and cut the frame short.
        packet.WriteString(new string('a', 47) + "霜");
        Assert.Equal([0, 0, 0, 0x3A, 0, 0, 0x25, 1, (byte)'a'], packet.GetPacketByte()[..9]);
        Assert.Equal("|0x2501", packet.GetLogPacketID());
    }

    [Fact]
    public void The_body_may_name_another_message()
    {
        using var wire = new Wire(overSockets);
        wire.Listen(First, Second);
        // The msgid in the body wins over the id in the header, so Second is handled and First is
        // not.
        wire.Send(Wire.Frame(First, $$"""{"msgid":{{Second}},"n":1}"""));
        Assert.Equal([$"{Second}:1"], wire.Handled);
    }

    [Fact]
    public void Typed_reads_have_their_own_answers_for_missing_and_unfit_values()
    {
        var packet = new CReadPacket { data = new JsonMap { ["digits"] = "12", ["part"] = 3.5, ["words"] = "abc", ["none"] = null } };
        // Missing and unfit differ for GetInt: a missing key gives -1, while null, words and the
        // fraction 3.5 give 0. Digits in a string are still read as a number.
        Assert.Equal((12, 0, 0, 0, -1), (packet.GetInt("digits"), packet.GetInt("part"), packet.GetInt("words"), packet.GetInt("none"), packet.GetInt("x")));
        Assert.Equal((3.5f, "3.5", "", ""), (packet.GetFloat("part"), packet.GetString("part"), packet.GetString("none"), packet.GetString("x")));
        // A missing byte reads as 255, a missing uint as 0, and a packet that was given no data
        // answers like one whose key is missing.
        Assert.Equal((255, 0u, -1L), (packet.ReadByte("x"), packet.GetUint32("x"), new CReadPacket().GetLong("x")));
    }

    /// <summary>
    /// The position is the index of the first word. A word of -1 is stored as 0, and 4000000000
    /// shows that values above the int range are kept. At 1023 the second word finds no place. At
    /// the largest int nothing is stored, and at + 1 wraps to a negative index, for which
    /// ElementAtOrDefault gives 0.
    /// </summary>
    [Theory]
    [InlineData(830, "[5,-1]", 5, 0)]
    [InlineData(1023, "[7,8]", 7, 0)]
    [InlineData(10, "[1,4000000000]", 1, 4000000000)]
    [InlineData(2147483647, "[1]", 0, 0)]
    public void Info_words_are_kept_where_the_server_puts_them(int at, string info, uint word, uint next)
    {
        using var wire = new Wire(overSockets);
        CHandleMgr.GetSingle().RegistAllHandle();
        wire.Send(Wire.Frame(MessageID.c_plsyer_Fixed_info_ret, $$"""{"sPos":{{at}},"info":{{info}}}"""));
        var words = playerData.GetInstance().infodata;
        Assert.Equal((word, next), (words.ElementAtOrDefault(at), words.ElementAtOrDefault(at + 1)));
    }
}
