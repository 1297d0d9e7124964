namespace Harbour.Game;

public sealed partial class playerData
{
    /// <summary>Running notices by kind.</summary>
    public readonly OrderedDictionary<int, List<MarqueeData>> marqueeListDic = [];
}

/// <summary>A line that runs over the screen.</summary>
public sealed class MarqueeData
{
    public int opt1;

    /// <summary>The kind of message that brought it.</summary>
    public int opt2;

    /// <summary>In which queue it waits: lower ones come first. In the first, people speak.</summary>
    public int opt3;

    public string user1 = "";

    /// <summary>Who speaks.</summary>
    public string user2 = "";
    public string user3 = "";
}
