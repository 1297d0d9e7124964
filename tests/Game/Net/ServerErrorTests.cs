/*
 * Checks how placeholders in the text of a server error are filled from the parameters.
 */
using Harbour.Engine;
using Oremond;

namespace Harbour.Game.Tests;

public class ServerErrorTests
{
    /// <summary>
    /// The third case shows that an inserted value is not expanded again, and that unknown
    /// parameters and functions stay as written.
    /// </summary>
    [Theory]
    [InlineData("[@$param0] [@GetMapName(param1)]", "Wolf Harbour")]
    [InlineData("[@GetMapName(param0)][@GetASByGrade(param2)]", "SS")] // a name is no map
    [InlineData("[@$param3] [@$param9] [@Unknown(param0)]", "[@$param0] [@$param9] [@Unknown(param0)]")]
    public void Tips_name_what_they_are_about(string text, string shown)
    {
        Statics.Cover(typeof(ServerErrorCode).Assembly);
        using var host = new Host();
        QvDataNodeTable<MapNode>.GetSingleton().AddData(20000, new MapNode { MapName = "Harbour" });
        Assert.Equal(shown, ServerErrorCode.GetErrorTipNodeDes(text, "Wolf", 20000, 3, "[@$param0]"));
    }
}
