using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A cart drives to the end of its way, and the team sees to it that it arrives. It waits while somebody stands in its way; who that is
/// comes as it reaches a wall.
/// </summary>
public partial class NewSceneEscort : HeroTeamScene
{
    private const float ArrivalFactor = 0.3f;

    public static new NewSceneEscort? instance;

    /// <summary>The cart; null when the level's row names none.</summary>
    public CharacterState? cartCs;

    /// <summary>Purses that were picked up.</summary>
    public int GlodCount;

    private BullockCarts? drive;

    public override void CreateScenePrefab(SceneObject sceneCtrl)
    {
        base.CreateScenePrefab(sceneCtrl);
        if (sceneCtrl.Find("BullockCarts")?.Children is [.., var goal])
            Resource.CreatPrefabs("UI_YinDao_GuangQuan_01", goal, System.Numerics.Vector3.Zero, "Effect/Prefabs/UI/");
    }

    public override void InitScene()
    {
        instance = this;
        (sceneType, Global.isFB) = (SceneType.KV, true);
        ReadTask(0);
        CreateTeam();
        CreateCart();
        foreach (var wall in Object.GetComponentsBelow<EffectBlock>())
        {
            wall.LoadSpawnMonster();
            wall.OnCanMoveCarts += Meet;
            effectList.Add(wall);
        }

        foreach (var place in Object.GetComponentsBelow<SpawnMonster>())
        {
            place.isKM = false;
            place.distance = 0; // they come when the cart does
            spwanList.Add(place);
        }

        TimingBrush();
        CreateBoxMonster();
        base.InitScene();
    }

    public override void CollectItems(int count)
    {
        Glod += count;
        GlodCount += count;
        SceneUIManager.instance.Alive()?.RefreshACTCounter(GlodCount);
    }

    public override int GetCollectionCount() => GlodCount;

    /// <summary>The cart drives on once nobody is left.</summary>
    public override void RemoveCs(CharacterState cs)
    {
        base.RemoveCs(cs);
        if (enemy.Count == 0 && drive != null)
            drive.isMove = true;
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    /// <summary>The wall itself is only a place: who stood behind it has come.</summary>
    private void Meet(bool isMove, EffectBlock wall)
    {
        if (drive != null)
            drive.isMove = isMove;
        wall.Enabled = false;
        if (wall.GetComponent<BoxCollider>() is { } body)
            body.Enabled = false;
    }

    private void CreateCart()
    {
        if (curlevelConfig is not [{ npcID: > 0 } row, ..] || Object.Find("BullockCarts") is not { } start)
        {
            GameDebug.LogError("huoche id not found.", DebugLevel.None);
            return;
        }

        SceneObject[] way = [.. start.Children];
        var data = new MonsterData(row.npcID, (int)row.npclvl)
        {
            groupIndex = CharacterManager.playerGroupIndex, lvlRate = row.npclvl, state = Modestatus.NpcPlayer,
        };
        if (CreateBattleMonster(data, start, false) is not { pm: { } motion } cart)
        {
            GameDebug.LogError("Cart is null.", DebugLevel.None);
            return;
        }

        cart.Object.Tag = "Cart";
        motion.isAutoMode = true;
        cartCs = escortNPC = cart;
        cart.OnDead += _ => WinCondition(false, false);
        drive = cart.Object.GetOrAddComponent<BullockCarts>();
        drive.Way = way;
        drive.OnArrDes += Arrive;
    }

    private void Arrive()
    {
        Time.Factor = ArrivalFactor;
        CDTimer.GetInstance().AddCD(1, (_, _) =>
        {
            Time.Factor = 1;
            if (this != null)
                DungeonOverHandle(null);
        });
    }
}
