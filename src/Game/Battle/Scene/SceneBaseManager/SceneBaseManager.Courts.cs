using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What courts of two sides place: towers that shoot, homes that heal, where the company sets out, where the other side's heroes begin.
public partial class SceneBaseManager
{
    private const int Blue = 1;

    /// <summary>What the company of a side is tinted with, and whatever else belongs to it.</summary>
    private static readonly Colour BlueTint = new(0.55f, 0.8f, 1.25f), RedTint = new(1.25f, 0.6f, 0.5f);

    /// <summary>A side is told by its colour.</summary>
    protected static void Dye(SceneObject thing, uint side)
    {
        foreach (var skin in thing.GetComponentsBelow<ModelRenderer>())
            skin.Tint = side == Blue ? BlueTint : RedTint;
    }

    /// <summary>The ropes that hold a side back at first.</summary>
    protected SceneObject? CreateRopes(Vector3 place, float turn)
    {
        var ropes = Resource.CreatPrefabs("chushengzudang", Object, place, "Prefab/Character/");
        if (ropes != null)
            ropes.LocalAngles = new Vector3(0, turn, 0);
        return ropes;
    }

    protected static void LowerRopes(params ReadOnlySpan<SceneObject?> all)
    {
        foreach (var ropes in all)
        {
            if (ropes != null)
                ropes.Active = false;
        }
    }

    /// <summary>Lets a building that stands there fight.</summary>
    protected void InitTowerInfo(CharacterState towerCS, MonsterData towerData)
    {
        towerData.state = Modestatus.Tower;
        towerCS.InitData(towerData);
        AddCs(towerCS);
        towerCS.GetComponent<Tower_AI>()!.InitTowerAI();
        towerCS.AddHpBar(false);
    }

    /// <summary>The same by its row.</summary>
    protected void InitTower(CharacterState towerCS, LevelConfigBase config) => InitTowerInfo(towerCS, new MonsterData(config.modelID, (int)config.modellvl)
    {
        groupIndex = (uint)config.groupIndex, lvlRate = config.modellvl,
    });

    /// <summary>Where a side recovers; its row tells the radius.</summary>
    protected static SceneObject CreateHome(LevelConfigBase config, SceneObject parent)
    {
        var home = CreateGO(config.groupIndex == Blue ? "BlueHome" : "RedHome", config.modelPos, 0, parent);
        home.AddComponent<SphereCollider>().Radius = config.modelRot;
        home.AddComponent<BaseHome>().groupIndex = config.groupIndex;
        return home;
    }

    /// <summary>The small map shows what lies in this circle.</summary>
    protected void CreateMap(Vector3 one, Vector3 other)
    {
        const float edge = 4;
        var place = World.Find("Map").Alive() ?? CreateGO("Map", Vector3.Zero, 0, Object);
        place.Position = (one + other) / 2;
        var map = place.GetOrAddComponent<SphereCollider>();
        (map.Radius, map.IsTrigger) = (Vector3.Distance(one, other) / 2 + edge, true);
    }

    /// <summary>Where somebody of the other side begins; null when the row names nobody.</summary>
    protected static SceneObject? CreateEnemyPos(LevelConfigBase? config, SceneObject parent) =>
        config is { modelID: not 0 } ? CreateGO("EnemyBornPos", config.modelPos, config.modelRot, parent) : null;

    /// <summary>The places from which each side's company sets out, one by one and without end.</summary>
    protected SpawnMonster[] CreateSpawn(SceneObject parent) => [.. monsterConfig.Select(row =>
    {
        var name = row.groupIndex == Blue ? "Spawn_Blue" : "Spawn_Red";
        var place = CreateSpawn(
            row.modelPos, row.modelRot, row.modelID, row.modellvl, 0, 0, parent, name, row.startTime, row.intervals).GetComponent<SpawnMonster>()!;
        (place.groupIndex, place.isTP) = ((uint)row.groupIndex, true);
        return place;
    })];
}
