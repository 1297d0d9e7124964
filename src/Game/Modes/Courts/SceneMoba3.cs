/*
 * Builds a battle of three against three from rows and ties its end to the fall of a camp.
 * InitScene keeps a strict order: the heroes' data give the level of the buildings, the homes step
 * sets the start places, and only then are heroes created at them. Hero data are numbered by
 * memberId, and that number later decides the road and the slot in the team's list. Companies
 * follow the road arrays, while wild camps have spawn places of their own and count towards
 * morale.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Three heroes against three on two roads, each with two towers before the base. The player steers one of them. Buildings, the
/// company and the camps between the roads come from rows.
/// </summary>
public class SceneMoba3 : SceneMobaBase
{
    /// <summary>Rows of camps: on either half, and those that both want.</summary>
    private const int Camps = 6, OtherCamps = 7, GuardedCamps = 8;
    private const int LeftRoad = 1, CampSize = 5;
    private const uint GuardedCamp = 101;
    /// <summary>
    /// MoraleFor picks among these: a tower gives 10, a monster of group 101 gives 10, another
    /// monster 1, and anything else 0.
    /// </summary>
    private const int ForGuard = 10, ForMonster = 1, ForTower = 10;
    private const int TowerRow = 210000100, CampRow = 210000200;
    private const string Buildings = "Prefab/Character/Monster/";
    private static readonly Vector3 CampScale = new(1.6f, 1.2f, 1.6f);

    public static new SceneMoba3? instance;

    /// <summary>The roads, as each side's company walks them.</summary>
    public SceneObject[] blueLeft = [], blueRight = [], redLeft = [], RedRight = [];

    /// <summary>Towers on the roads, the outer one first.</summary>
    [NotContent] public List<CharacterState> towersRedLeft = [], towersRedRight = [], towersBlueLeft = [], towersBlueRight = [];

    protected override (int Every, int Times) WaitGrows => (30, 10);

    protected override SceneType OwnType => SceneType.MB3;

    public override void InitScene()
    {
        instance = this;
        SortRows(RowsOf<Moba3SceneConfigNode>(static _ => true));
        // Sets matchingLevel, which PutUp gives to each tower and camp, so it has to come before
        // PlaceBuildings.
        ChooseHeroes();
        PlaceHomes();
        PlaceBuildings();
        PlaceMonsters();
        foreach (var data in herosDataBlue.Concat(herosDataRed))
            CreateHero(data);
        base.InitScene();
        InitHeroRebornThumbs();
        ShowTeam();
    }

    protected override void OnDestroyed()
    {
        // Clears the entry only if it is still its own, so a scene that took over keeps its place.
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    /// <summary>Heroes already count where they fall.</summary>
    protected override int MoraleFor(CharacterState dead) => dead.state switch
    {
        Modestatus.Tower => ForTower,
        Modestatus.Monster when dead.groupIndex == GuardedCamp => ForGuard,
        Modestatus.Monster => ForMonster,
        _ => 0,
    };

    protected override CharacterState? CreateHero(CharacterData data)
    {
        // Needs a start place for each hero, at the index that GetPos gives.
        var (isOwn, start) = (data.groupIndex == Blue, matesPos[GetPos(data)]);
        var isSteered = isOwn && data.memberId == mControPlayert;
        // The steered hero is made without a start place, which is why position and angles are set
        // afterwards for both kinds.
        if ((isSteered ? CreateMainHero(data as HeroData, null, true) : CreateBattleHero(data, start)) is not { } hero)
            return null;
        (hero.Object.Position, hero.Object.Angles) = (start.Position, start.Angles);
        hero.heroId = data.id;

        // Opponents who come back may choose the other road.
        var isOnLeft = isOwn || herosRed.Count < herosDataRed.Count ? data.memberId % 2 == 0 : Chance.Range(0, 2) == 0;
        // Members 0 and 2 go left, member 1 goes right. On the red side this holds while its list
        // is filling, at counts 0, 1 and 2 of three; from 3 on the road is drawn by chance.
        hero.atkLine = isOnLeft ? HeroAttackLine.leftLine : HeroAttackLine.RightLine;
        var side = isOwn ? herosBlue : herosRed;
        // In the first round member 1 meets a list of one and is added. When it comes back the
        // list holds three, so it replaces its old entry and the team does not grow. This relies
        // on creation in the order of memberId.
        if (data.memberId < side.Count)
            side[data.memberId] = hero;
        else
            side.Add(hero);
        PrepareHero(hero);
        // Own heroes leave here, so the enemy tag, low priority and forced auto mode below reach
        // only opponents.
        if (isOwn)
        {
            ShareRole(hero);
            return hero;
        }

        (hero.Object.Tag, hero.priority, hero.pm!.isAutoMode) = ("EnemyPlayer", MobaAIPlayerPriority.FriendHeroLow, true);
        AddHeroAIBySceneType(hero).Enabled = true;
        return hero;
    }

    private void ChooseHeroes()
    {
        (herosDataBlue, herosDataRed) = (Side(Global.moba3v3Blue, Blue), Side(Global.moba3v3Red, Red));
        // The first of the blue side is the player's own; its state replaces the NpcPlayer that
        // Side gave it. Without it the matching level is not set here.
        if (herosDataBlue is not [HeroData own, ..])
            return;
        own.state = Modestatus.Player;
        own.fakeMobaPlayerName = playerData.GetInstance().selfData.playeName;
        (matchingLevel, matchingCombat) = (own.lvl, own.fc);
    }

    private static List<CharacterData> Side(HeroData?[] heroes, uint side)
    {
        // Empty slots are dropped before the numbering, so a team of hero, gap, hero gets the
        // numbers 0 and 1, not 0 and 2.
        var chosen = heroes.OfType<CharacterData>().ToList();
        foreach (var (place, hero) in chosen.Index())
        {
            (hero.groupIndex, hero.state, hero.memberId) = (side, Modestatus.NpcPlayer, place);
            if (string.IsNullOrEmpty(hero.fakeMobaPlayerName))
                hero.fakeMobaPlayerName = UICreateRole.GetRandomName();
        }

        return chosen;
    }

    private void PlaceHomes()
    {
        foreach (var row in homeConfig)
        {
            var home = CreateHome(row, Object);
            if (row.groupIndex == Blue)
                HomeBlue = home;
            else
                HomeRed = home;
        }

        // Rows and start places are paired by order, and the shorter list ends it: with five rows
        // the sixth place keeps its position.
        foreach (var (row, start) in playerConfig.Zip(matesPos))
            (start.Position, start.Angles) = (row.modelPos, new Vector3(0, row.modelRot, 0));
    }

    /// <summary>
    /// Towers stand in their rows' order: each side's left road, then the right one, the outer before the inner.
    /// </summary>
    private void PlaceBuildings()
    {
        // Eight towers give four pairs: blue left, blue right, red left, red right. PutUp creates
        // a tower each time it runs, so ToArray keeps the result for the second reading below.
        // With another number of pairs the four lists stay as they were.
        var towers = buildingConfig.Where(static row => row.type == Tower).Select(PutUp).OfType<CharacterState>().Chunk(2)
            .ToArray();
        if (towers is [var blueOne, var blueOther, var redOne, var redOther])
            (towersBlueLeft, towersBlueRight, towersRedLeft, towersRedRight) =
                ([.. blueOne], [.. blueOther], [.. redOne], [.. redOther]);
        foreach (var row in buildingConfig.Where(static row => row.type != Tower))
        {
            if (PutUp(row) is not { } camp)
                continue;
            camp.Object.LocalScale = CampScale;
            if (row.groupIndex == Blue)
                CampBlue = camp;
            else
                CampRed = camp;
        }

        // Runs after the camps are set, because it links outer tower, inner tower and camp in a
        // chain. Both roads of a side end at the same camp. Both towers of a pair are needed.
        foreach (var road in towers)
        {
            Guard(road[1], road[0]);
            Guard(road[0].groupIndex == Blue ? CampBlue : CampRed, road[1]);
        }

        // If either camp is missing, neither fall is tied to a result.
        if (CampRed == null || CampBlue == null)
            return;
        CampRed.priority = MobaAIPlayerPriority.CampLow;
        CampRed.OnDead += _ => ShowResult(true);
        CampBlue.OnDead += _ => ShowResult(false);
    }

    /// <summary>
    /// The prefab's name comes from type and group, such as Tower_Blue or Camp_Red; a group other
    /// than Blue counts as red. Gives null if the prefab or its CharacterState is missing, and
    /// callers leave such a building out.
    /// </summary>
    private CharacterState? PutUp(LevelConfigBase row)
    {
        var name = (row.type == Tower ? "Tower_" : "Camp_") + (row.groupIndex == Blue ? "Blue" : "Red");
        if (Resource.CreatPrefabs(name, Object, row.modelPos, Buildings)?.GetComponent<CharacterState>() is not { } unit)
            return null;
        unit.Object.LocalAngles = new Vector3(0, row.modelRot, 0);
        var kind = row.type == Tower ? TowerRow : CampRow;
        InitTowerInfo(unit, new MonsterData(kind, matchingLevel) { groupIndex = (uint)row.groupIndex, fight = row.fight });
        AddTower(unit);
        return unit;
    }

    private void PlaceMonsters()
    {
        // Places and rows are matched by order alone, so CreateSpawn has to yield them in the
        // order of monsterConfig.
        foreach (var (place, row) in CreateSpawn(Object).Zip(monsterConfig.Cast<Moba3SceneConfigNode>()))
        {
            // Any route other than 1 means the right road.
            var isLeft = row.route == LeftRoad;
            (place.autos, place.fight) = (row.groupIndex == Blue ? isLeft ? blueLeft : blueRight : isLeft ? redLeft : RedRight,
                row.fight);
            place.OnCreatMonster += (made, _) => Welcome(made, place.groupIndex);
            spwanList.Add(place);
        }

        foreach (var row in levelConfig.Where(static row => row.type is Camps or OtherCamps or GuardedCamps)
            .Cast<Moba3SceneConfigNode>())
        {
            // Here the route is no road: it becomes the area id of the camp. These places get no
            // autos.
            var place = CreateSpawn(row.modelPos, row.modelRot, row.modelID, row.modellvl, 0, 0, Object, "Spawn_Wild",
                row.startTime, row.intervals)
                .GetComponent<SpawnMonster>()!;
            (place.groupIndex, place.monsterAreaId, place.fight) = ((uint)row.groupIndex, row.route, row.fight);
            (place.monsterCount, place.spawnAfterDie) = (CampSize, true);
            // Wild ones go through Settle instead of Welcome, which ties their death to morale.
            place.OnCreatMonster += (made, _) => Settle(made.GetComponent<CharacterState>()!);
            spwanList.Add(place);
        }
    }

    /// <summary>
    /// However large a guard is, it is one of many here: its health stands over its head, not over the whole match.
    /// </summary>
    private void Settle(CharacterState wild)
    {
        // Stands before the check for a boss, so that common wild monsters count as well.
        wild.OnDead += ChangeMorale;
        if (wild.state != Modestatus.Boss)
            return;
        wild.CharData!.state = Modestatus.Monster;
        wild.AddHpBar(false);
        GameLibrary.bossBlood.Alive()?.HideBlood();
    }
}
