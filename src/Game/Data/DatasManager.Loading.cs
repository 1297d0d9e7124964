namespace Harbour.Game;

/// <summary>Reads all tables of the game, beside the game itself.</summary>
public partial class DatasManager
{
    /// <summary>All tables are read.</summary>
    public bool JsonDataIsLoadOver { get; set; } = true;
}
