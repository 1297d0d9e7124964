using Harbour.Engine;

namespace Harbour.Game;

// What levels with buildings place by their rows: heroes, lines of monsters, towers, camps and homes.
public partial class SceneBaseManager
{
    private const int Heroes = 1, Monsters = 2, Tower = 3, Camp = 4, HomeBase = 5;

    /// <summary>A building wears its own colours, whoever's it is.</summary>
    private const int OwnColours = -99;

    /// <summary>All rows of such a level, and those of each kind.</summary>
    public List<LevelConfigBase> levelConfig = [], playerConfig = [], monsterConfig = [], buildingConfig = [], homeConfig = [];

    /// <summary>Sorts the rows by what they place.</summary>
    protected void SortRows(IEnumerable<LevelConfigBase> rows)
    {
        levelConfig = [.. rows];
        playerConfig = levelConfig.FindAll(static row => row.type == Heroes);
        monsterConfig = levelConfig.FindAll(static row => row.type == Monsters);
        buildingConfig = levelConfig.FindAll(static row => row.type is Tower or Camp);
        homeConfig = levelConfig.FindAll(static row => row.type == HomeBase);
    }

    /// <summary>Puts up a building; null when it has no model.</summary>
    public static SceneObject? CreateBuilding(LevelConfigBase config, SceneObject parent)
    {
        var row = Tables.Row<MonsterAttrNode>(config.modelID);
        if (Resource.CreateCharacter(row, parent, config.modelPos, OwnColours) is not { } building)
            return null;
        building.LocalAngles = new System.Numerics.Vector3(0, config.modelRot, 0);
        return building;
    }
}
