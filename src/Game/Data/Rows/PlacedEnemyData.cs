using System.Numerics;

namespace Harbour.Game;

/// <summary>A monster that a level's table places: who, how strong, where and facing where.</summary>
public abstract class PlacedEnemyData
{
    public long id;
    public int lv;
    public Vector3 eulerAngle, position;

    /// <summary>Reads "creeps", lists of [monster, level, turn], and "location", their places in the same order.</summary>
    public static List<T> Read<T>(Cells row) where T : PlacedEnemyData, new()
    {
        var enemies = new List<T>();
        if (row.Has("creeps"))
        {
            foreach (var creep in row.FullLists("creeps"))
            {
                if (creep is not [var id, var level, var turn, ..])
                    throw new BadCellException("creeps", "holds an entry that isn't [monster, level, turn]");
                enemies.Add(new T { id = id, lv = level, eulerAngle = new Vector3(0, turn, 0) });
            }
        }

        if (row.Has("location"))
        {
            foreach (var (enemy, place) in enemies.Zip(row.Values("location")))
                enemy.position = Cells.FullVector("location", place);
        }

        return enemies;
    }
}

/// <summary>A treasure monster.</summary>
public sealed class BoxEnemyData : PlacedEnemyData;

/// <summary>An enemy of an escort.</summary>
public sealed class EscortEnemyData : PlacedEnemyData;
