/*
 * Follows JSON from text to typed values. Json.Read picks a .NET type from the spelling,
 * Jsontext.ReadeData wraps it and turns empty or broken text into null, and AscertainUtil reads
 * members of a JsonMap as the type the caller wants, with a default for what does not fit. The
 * typed reads depend on the types chosen by Json.Read, above all for arrays.
 */
using System.Numerics;

namespace Harbour.Game.Tests;

/// <summary>What JSON text becomes, and what the typed readers make of it.</summary>
public class JsonTests
{
    /// <summary>
    /// A whole number takes the first of int, long and decimal that can hold it: 2147483648 is one
    /// above the largest int, 9223372036854775808 one above the largest long. A point or an
    /// exponent makes a double, even for 1.0. An array is typed when its elements share one type;
    /// [1,3000000000] mixes int and long and becomes object[], as does an empty one.
    /// </summary>
    [Theory]
    [InlineData("1", typeof(int))]
    [InlineData("2147483648", typeof(long))]
    [InlineData("9223372036854775808", typeof(decimal))]
    [InlineData("1.0", typeof(double))]
    [InlineData("1e2", typeof(double))]
    [InlineData("\"a\"", typeof(string))]
    [InlineData("[1,2]", typeof(int[]))]
    [InlineData("[3000000000,4000000000]", typeof(long[]))]
    [InlineData("[1.0,2.5]", typeof(double[]))]
    [InlineData("[\"a\"]", typeof(string[]))]
    [InlineData("[{},{}]", typeof(JsonMap[]))]
    [InlineData("[[1],[2,3]]", typeof(int[][]))]
    [InlineData("[]", typeof(object[]))]
    [InlineData("[1,2.5]", typeof(object[]))]
    [InlineData("[1,3000000000]", typeof(object[]))]
    [InlineData("[1,null]", typeof(object[]))]
    [InlineData("[[1],[]]", typeof(object[]))]
    public void A_value_has_the_type_of_its_spelling(string text, Type type) =>
        Assert.Equal(type, Json.Read(text)!.GetType());

    [Fact]
    public void Members_keep_their_order_and_what_follows_the_value_does_not_count()
    {
        // The trailing zero character is ignored, and a member that is null keeps its key.
        var map = Assert.IsType<JsonMap>(Jsontext.ReadeData("{\"b\":1,\"a\":null,\"c\":true}\0"));
        Assert.Equal(["b", "a", "c"], map.Keys);
        Assert.Null(map["a"]);
    }

    [Theory]
    [InlineData("")]
    [InlineData("\r\n")]
    public void Nothing_gives_nothing(string text) => Assert.Null(Jsontext.ReadeData(text));

    [Fact]
    public void Broken_text_gives_nothing_and_a_line()
    {
        // The log is opened before the read, otherwise the error line would be missed.
        using var log = new LogLines();
        Assert.Null(Jsontext.ReadeData("{\"a\":"));
        Assert.StartsWith("Parse Json Error:MSG:", Assert.Single(log.Errors));
    }

    [Fact]
    public void Typed_reads_take_what_fits_and_else_the_default()
    {
        var map = (JsonMap)Json.Read("""
            {"text":"42", "whole":4.0, "part":4.5, "big":3000000000, "minus":-1, "yes":"TRUE", "none":null,
             "ints":[1,2], "mixed":[0.5,2], "fractions":[0.5,2.0,1.0], "lists":[[1,2],[3],"x"], "long":[[1,2,3]], "empty":[[1,2],[]]}
            """)!;

        Assert.Equal(42, AscertainUtil.TryGetInt(map, "text", 7));
        // 4.0 loses nothing as an int and is taken. 4.5 would be cut and 3000000000 would
        // overflow, so both give the default 7.
        Assert.Equal(4, AscertainUtil.TryGetInt(map, "whole", 7));
        Assert.Equal(7, AscertainUtil.TryGetInt(map, "part", 7));
        Assert.Equal(7, AscertainUtil.TryGetInt(map, "big", 7));
        Assert.Equal(7, AscertainUtil.TryGetInt(map, "none", 7));
        Assert.Equal(7, AscertainUtil.TryGetInt(null, "text", 7));
        Assert.Equal(7u, AscertainUtil.TryGetUint(map, "minus", 7));
        Assert.Equal(4.5f, AscertainUtil.TryGetFloat(map, "part", 7));
        Assert.Equal("4", AscertainUtil.TryGetString(map, "whole", "-"));
        Assert.True(AscertainUtil.TryGetBool(map, "yes"));
        Assert.False(AscertainUtil.TryGetBool(map, "minus"));
        Assert.Equal([1L, 2L], AscertainUtil.TryGetLongArr(map, "ints", null)!);
        // 0.5 and 2 are a double and an int, so the list was read as object[] and the default
        // comes back. The "fractions" below are spelled with points throughout and pass.
        Assert.Null(AscertainUtil.TryGetDoubleArr(map, "mixed", null));
        Assert.Equal(new Vector3(0.5f, 2, 1), AscertainUtil.TryGetToVector3(map, "fractions", Vector3.One));
        Assert.Equal(Vector3.One, AscertainUtil.TryGetToVector3(map, "ints", Vector3.One));
        // A short row is filled up with zeros, and an element that is no list becomes a row of
        // zeros.
        Assert.Equal(new[,] { { 1, 2 }, { 3, 0 }, { 0, 0 } }, AscertainUtil.TryGetTwoDimensionIntArr(map, "lists", null));
        Assert.Equal([[1, 2], null], AscertainUtil.TryGetTwoIntArray(map, "empty", null)!);
        // Here the default does not help: a row of three does not fit the two columns, and a
        // member that is no list at all throws as well.
        Assert.Throws<FormatException>(() => AscertainUtil.TryGetTwoDimensionIntArr(map, "long", null));
        Assert.Throws<FormatException>(() => AscertainUtil.TryGetTwoDimensionIntArr(map, "whole", null));
    }
}
