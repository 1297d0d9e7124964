/*
 * Compares the text that Jsontext.WriteData makes of a map with the expected JSON, kind by kind.
 */
namespace Harbour.Game.Tests;

public class JsonWriteTests
{
    private enum Side { Left }

    [Fact]
    public void Values_are_written_by_their_kind()
    {
        // The float 12.35f must not show the extra digits of a double, and NaN becomes null
        // because JSON has no such number.
        var map = new JsonMap
        {
            ["text"] = "\"<霜>\\\n'&", ["none"] = null, ["yes"] = true, ["long"] = 5_000_000_000L, ["side"] = Side.Left,
            ["float"] = 12.35f, ["exact"] = 16777216f, ["whole"] = 4.0, ["third"] = 1 / 3.0, ["nan"] = float.NaN,
            ["lists"] = new object?[] { new[] { 1, 2 }, "a", new Dictionary<int, bool> { [7] = false } },
            ["record"] = new Record { Name = "a" },
        };
        // A raw string cannot start with a quote right after its delimiter, hence the space that
        // TrimStart removes.
        Assert.Equal("""{"text":"\"\u003C\u971C>\\\n'&","none":null,"yes":true,"long":5000000000,"side":"Left","""
            + """ "float":12.35,"exact":16777216,"whole":4,"third":0.33333333333333331,"nan":null,""".TrimStart()
            + """ "lists":[[1,2],"a",{"7":false}],"record":{"Name":"a","count":3}}""".TrimStart(), Jsontext.WriteData(map).ToString());
    }

    /// <summary>
    /// Both members are written, the property before the field, although the field is declared
    /// first.
    /// </summary>
    private sealed class Record
    {
        public int count = 3;

        public string? Name { get; set; }
    }
}
