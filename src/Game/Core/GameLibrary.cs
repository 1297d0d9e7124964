using PB_Datas;

namespace Harbour.Game;

/// <summary>Looks up what the whole game shares.</summary>
public partial class GameLibrary
{
    private static GameLibrary? instance;

    /// <summary>Every item by its id, whichever table it comes from.</summary>
    public OrderedDictionary<long, ItemNodeState> ItemStateList = [];

    public static GameLibrary Instance() => instance ??= new GameLibrary();

    /// <summary>What a hero wears when the player has chosen nothing; null when there is none.</summary>
    public static SkinData? GetDefaultHeroSkin(HeroPbData? heroNode) =>
        heroNode?.skinId?.value is [var first, ..] ? DatasManager.Instance.GetData<SkinData>(first) : null;
}
