/*
 * Loads JSON texts into a QvDataNodeTable, keyed by row id, and checks which rows it keeps, what
 * it logs and how later texts combine with earlier ones. xUnit makes a new instance of the class
 * for every test, so table and log start empty. ChangeLanguage.isInit is static, however, and has
 * to be put back afterwards. LoadJson fills the one DataNodeList, while LoadJsons fills a map per
 * file name in DataNodeLists.
 */
using Oremond;

namespace Harbour.Game.Tests;

public class TableTests : IDisposable
{
    private readonly LogLines log = new();
    private readonly QvDataNodeTable<PriceNode> table = new();

    public void Dispose()
    {
        log.Dispose();
        // Left at true, it would make later loads in other tests drop the rows they already have.
        ChangeLanguage.isInit = false;
    }

    [Fact]
    public void A_bad_row_is_left_out_and_the_log_names_table_row_and_column()
    {
        table.LoadJson("""{"3":{"price":30},"1":{"price":"x"},"12a":{"price":1},"5":{},"2":{"price":20}}""");

        // The rows keep the order of the text and are not sorted by id. Row 1 has a bad cell, 12a
        // is no number and row 5 lacks its price.
        Assert.Equal([3, 2], table.DataNodeList!.Keys);
        Assert.Equal(3, log.Errors.Count);
        Assert.All(["PriceNode", "row 1", "\"price\"", "\"x\""], part => Assert.Contains(part, log.Errors[0]));
        Assert.Contains("12a", log.Errors[1]);
        Assert.Contains("\"price\" is missing", log.Errors[2]);
    }

    [Fact]
    public void A_table_without_rows_has_no_map()
    {
        table.LoadJson("{}");
        table.LoadJson("");
        Assert.Null(table.DataNodeList);
        Assert.Null(table.FindDataByType(1));
        // An empty object and an empty text count as no rows, not as errors; a list in place of
        // the object is logged.
        Assert.Empty(log.Errors);

        table.LoadJson("[1]");
        Assert.Null(table.DataNodeList);
        Assert.Single(log.Errors);
    }

    [Fact]
    public void A_second_text_adds_rows_and_after_a_change_of_language_replaces_them()
    {
        table.LoadJson("""{"5":{"price":1},"7":{"price":2},"07":{"price":3}}""");
        table.LoadJson("""{"7":{"price":4}}""");
        // Row 5 survives the second text, and row 7 takes the new price.
        Assert.Equal([5, 7], table.DataNodeList!.Keys);
        Assert.Equal(4, table.FindDataByType(7)!.Price);

        ChangeLanguage.isInit = true;
        table.LoadJson("""{"7":{"price":6}}""");
        Assert.Null(table.FindDataByType(5));
        Assert.Equal(6, table.FindDataByType(7)!.Price);
    }

    [Fact]
    public void Of_several_files_the_first_reading_of_a_name_and_of_an_id_holds()
    {
        table.LoadJsons("", "none");
        table.LoadJsons("""{"7":{"price":1},"07":{"price":2},"8":{"price":"x"}}""", "one");
        table.LoadJsons("""{"9":{"price":1}}""", "one");

        Assert.Null(table.DataNodeList);
        Assert.Empty(table.DataNodeLists!["none"]);
        // "7" and "07" are the same id, and the first price stands, whereas LoadJson lets a later
        // text win. The second text under the name "one" is not taken.
        Assert.Equal(1, Assert.Single(table.DataNodeLists["one"]).Value.Price);
        Assert.Single(log.Errors);
    }

    [Fact]
    public void Lists_are_read_from_the_text_of_their_elements()
    {
        Assert.Equal([1L, 2L, 3L], table.ParseToLongArray(Json.Read("[1,\"2\",3.0]"))!);
        Assert.Equal([3, -4], table.ParseToIntArray(Json.Read("[\" 3\",\"-4\"]"))!);
        Assert.Equal([1f, 0.25f, -3f], table.ParseToFloatArray(Json.Read("[1,\"0.25\",-3]"))!);
        Assert.Equal([1.5], table.ParseToDoubleArray(Json.Read("[1.5]"))!);
        Assert.Equal([], table.ParseToIntArray(Json.Read("[]"))!);
        Assert.Null(table.ParseToIntArray("1,2,3"));
        Assert.Null(table.ParseToIntArray(3));
        // 3.0 passes as a whole number above, but 2.5 throws. A value that is no list gives null
        // instead.
        Assert.Throws<FormatException>(() => table.ParseToIntArray(Json.Read("[2.5]")));
    }

    public sealed class PriceNode : QvDataNodeBase
    {
        public int Price;

        /// <summary>
        /// Cells raises the error for a missing or unreadable price, and the table turns it into a
        /// log line and leaves the row out.
        /// </summary>
        public override void parseJson(object? jd) => Price = new Cells(jd).Int("price");
    }
}
