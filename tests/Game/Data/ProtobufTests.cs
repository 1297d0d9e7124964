/*
 * Checks, byte by byte, how table and stage messages are read and written through ProtobufProxy.
 * The hex strings are protobuf's wire format: a field starts with a tag, its number times 8 plus a
 * wire type, so 08 is field 1 as a plain number. Decode and Encode go from hex to message and
 * back. The last test finds the message types by reflection and lets Filled give them values, so a
 * new message in that assembly is covered without a new case.
 */
using System.Collections;
using PB_Datas;
using PB_StageDatas;
using ProtoBuf;

namespace Harbour.Game.Tests;

public class ProtobufTests
{
    /// <summary>
    /// In the fourth row, 1A04 is field 3 holding 1 and 2, and EA01 is the tag of field 29, given
    /// once with a 7 and once empty. The last row uses field 127 with three wire types.
    /// </summary>
    [Theory]
    [InlineData("0800", "only an id: nothing else is written")]
    [InlineData("08FFFFFFFFFFFFFFFFFF01", "a negative number takes ten bytes")]
    [InlineData("08051A00", "an empty array stays present")]
    [InlineData("08051A0408010802EA01020807EA0100", "arrays and lists of arrays keep their order")]
    [InlineData("0805F80701FA0703616263F80702FD0700000000", "fields from a newer table are kept, in order")]
    public void What_is_read_is_written_again(string bytes, string because) =>
        Assert.True(bytes == Encode(Decode<HeroPbData>(bytes)), because);

    /// <summary>
    /// An array that is missing stays null, which tells it from the empty one written as 1A00.
    /// </summary>
    [Fact]
    public void A_new_row_has_empty_texts_and_lists_and_no_arrays()
    {
        var hero = Decode<HeroPbData>("");
        Assert.Equal((0, "", 0), (hero.ID, hero.name, hero.rarity));
        Assert.Null(hero.skinId);
        Assert.Empty(hero.skill1Id);
    }

    [Fact]
    public void Lists_are_read_packed_and_unpacked_and_split_arrays_are_joined()
    {
        // Field 6 comes first packed, two values behind one tag, and then as two single values.
        // Both kinds go into one list, and it is written unpacked.
        var formation = Decode<FormationData>("32020304" + "30053006");
        Assert.Equal([3, 4, 5, 6], formation.Useage);
        Assert.Equal("0800" + "3003300430053006", Encode(formation));

        // Field 3 is given twice, and the second array is added to the first instead of replacing
        // it.
        Assert.Equal([1, 2], Decode<HeroPbData>("1A0208011A020802").describe!.value);
    }

    /// <summary>
    /// Each row promises more bytes than follow: a text of 5 with two letters, texts of 5 with none
    /// inside an item, and an item of 2,147,483,647 bytes.
    /// </summary>
    [Theory]
    [InlineData("0A056162")]
    [InlineData("120408011205")]
    [InlineData("12020A05")]
    [InlineData("12FFFFFFFF07")]
    public void Malformed_tables_raise_an_error(string bytes) => Assert.ThrowsAny<Exception>(() => Decode<SkinDatatable>(bytes));

    /// <summary>
    /// Whether a default value is written depends on the field. PB_Vector3 writes its three zeros
    /// while Replay_Vector3 writes nothing, and PointInfo writes name and weight once they are set,
    /// even to "" or 0. The expected strings are split by field or group of fields.
    /// </summary>
    public static TheoryData<object, string> Written => new()
    {
        { new PointInfo(), "0800" },
        { new PointInfo { name = "", weight = 0 }, "0800" + "1200" + "3800" },
        { new DoorInfo { modelName = "" }, "0800" + "1000" + "3000" },
        { new MonsterPlaceInfo { keepOnGround = false }, "08001000" + "3000" + "3D00000000" + "400048005000" + "A80100" },
        { new CameraPathData(), "" },
        { new CameraPathData { tiltList = new() }, "5200" },
        { new PB_Vector3(), "0D00000000" + "1500000000" + "1D00000000" },
        { new Replay_Vector3(), "" },
        { new PB_BattleOptChanged(), "" },
        { new PB_BattleOptChanged { Opt = 2, Camp = 1 }, "08021001" },
        { new OperatorMessage { OptType = OperatorMessage.OperatorType.START_WAR, Position = new() }, "0800101018002200" },
        { new PB_DoorCreateEvent { door = "" }, "080010001800" + "3A00" },
        { new PB_MessageArmyPlaced { UnitIds = { 7, 8 } }, "0800" + "1007" + "1008" },
        { new PB_StageEnd { FailInfo = "x" }, "0800" + "220178" },
        { new MapData(), "0800" },
    };

    [Theory]
    [MemberData(nameof(Written))]
    public void Fields_are_written_by_their_own_rules(object message, string bytes) => Assert.Equal(bytes, Encode(message));

    /// <summary>
    /// Operation 99, hex 63, has to come back as the same number.
    /// </summary>
    [Fact]
    public void Unknown_operations_survive() => Assert.Equal("080010631800", Encode(Decode<OperatorMessage>("080010631800")));

    /// <summary>Every message is filled field by field: a number given twice or a field without one would lose a value.</summary>
    [Fact]
    public void Every_field_of_every_message_survives()
    {
        var messages = typeof(ConfigRow).Assembly.GetTypes().Where(t => t.IsDefined(typeof(ProtoContractAttribute), false));
        Assert.NotEmpty(messages);
        foreach (var type in messages)
        {
            var message = Filled(type, 2);
            var again = ProtobufProxy.Instance.serializer.Deserialize(new MemoryStream(Bytes(message)), null, type);
            // The strict comparison also fails when one side has members that the other lacks.
            Assert.Equivalent(message, again, strict: true);
        }
    }

    /// <summary>
    /// Creates a message and fills its properties, going down at most depth levels. The limit ends
    /// messages that contain themselves.
    /// </summary>
    private static object Filled(Type type, int depth)
    {
        var message = Activator.CreateInstance(type)!;
        var seed = 0;
        foreach (var field in type.GetProperties())
        {
            // Numbers and texts follow the position of the property, 101 and "text 1" for the
            // first, so mixed-up fields do not compare equal.
            seed++;
            // Lists exist as soon as the message is created, so they get an element instead of
            // being replaced. At the depth limit a list of messages stays empty.
            if (field.GetValue(message) is IList list)
            {
                if (Value(field.PropertyType.GetGenericArguments()[0]) is { } element)
                    list.Add(element);
            }
            else
                field.SetValue(message, Value(field.PropertyType));
        }
        return message;

        // Reads seed at the time of the call, so it gives the value for the property now being
        // filled. An enum takes its first defined value, since a made-up number might have no
        // name.
        object? Value(Type of) =>
            of == typeof(string) ? $"text {seed}"
            : of == typeof(bool) ? true
            : of.IsEnum ? Enum.GetValues(of).GetValue(0)
            : of.IsValueType ? Convert.ChangeType(seed + 100, of, null)
            : depth > 0 ? Filled(of, depth - 1)
            : null;
    }

    private static T Decode<T>(string hex) =>
        ProtobufProxy.Instance.Deserialize<T>(new MemoryStream(Convert.FromHexString(hex)))!;

    private static string Encode(object message) => Convert.ToHexString(Bytes(message));

    private static byte[] Bytes(object message)
    {
        using var stream = new MemoryStream();
        ProtobufProxy.Instance.serializer.Serialize(stream, message);
        return stream.ToArray();
    }
}
