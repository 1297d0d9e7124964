using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What all escorts share: a cart on its way, and walls at which somebody waits for it. It halts while somebody stands in its way;
/// without it the battle is lost, with its arrival won.
/// </summary>
internal sealed class Escort(SceneBaseManager scene)
{
    private const int GoldMaps = 30100, ExperienceMaps = 30200, LaterMaps = 30300;
    private const int RowsOfLevel = 1000, GrannysCart = 207000400;
    private const float PurseSize = 0.6f;

    /// <summary>In the first chapters one sees from the cart who comes for it.</summary>
    private const float Larger = 1.35f;

    /// <summary>Stands in the rows where other levels have the wave's number.</summary>
    private const int Robber = 1;

    /// <summary>Behind the cart: over it one reads the words, but not the fight.</summary>
    private static readonly Vector3 PromptPlace = new(0, 0, -0.9f);

    /// <summary>What a cart on the toll road pays with lies behind its load.</summary>
    private static readonly Vector3[] Purses = [new(-0.19f, 0.4f, -0.74f), new(0.19f, 0.4f, -0.74f), new(-0.06f, 0.4f, -0.77f), new(0.07f, 0.4f, -0.72f)];

    /// <summary>Whoever steers a hero this near pushes: the cart rolls so much faster, and a moment longer.</summary>
    private const float PushReach = 1.3f, PushPercent = 60, PushSeconds = 0.5f;

    /// <summary>In the story a hero on auto pushes, too, once nobody is left to fight: who only looks on waits less. But a hurt team needs the time.</summary>
    private const float PushReachOnAuto = 3, Rested = 0.8f;

    /// <summary>In the first chapters it trots from one fight to the next, as long as the player is near: nobody likes to walk behind a slow cart.</summary>
    private const float TrotPercent = 190;

    /// <summary>Who has driven it leaves it at the last point but so many: before the hall.</summary>
    private const int ParksBefore = 4;

    private readonly Alarm alarm = new(static _ => TI18N.GetLang("CartStruck"));
    private BullockCarts? drive;
    private SceneObject? plea;
    private Granny? granny;
    private CartRide? ride;
    private float pushedAt;
    private bool knowsRobbers, isWaiting;

    /// <summary>The cart; null when the level's rows name none.</summary>
    public CharacterState? Cart { get; private set; }

    public static SceneType KindOf(int level) => level switch
    {
        >= GoldMaps and < ExperienceMaps => SceneType.ACT_GOLD,
        >= ExperienceMaps and < LaterMaps => SceneType.ACT_EXP,
        _ => SceneType.KV,
    };

    /// <summary>Puts the cart on its way, and has everybody wait for it.</summary>
    public void Begin()
    {
        BringCart();
        foreach (var wall in scene.Object.GetComponentsBelow<EffectBlock>())
        {
            wall.LoadSpawnMonster();
            wall.OnCanMoveCarts += Meet;
            scene.effectList.Add(wall);
        }

        foreach (var place in scene.Object.GetComponentsBelow<SpawnMonster>())
        {
            if (StoryRules.IsStory && place.Name == "Boss")
                place.OnCreatMonster += (made, _) => made.GetComponent<CharacterState>().Alive()?.OnDead += FreeTheWay;
            place.isKM = false;
            if (place.distance == Robber)
                place.OnCreatMonster += (made, _) => SendToCart(made, place);
            if (StoryRules.IsEarly && place.Name != "Boss")
                place.OnCreatMonster += static (made, _) => made.LocalScale *= CharacterManager.IsSteered ? Larger : 1;
            place.distance = 0; // they come when the cart does
            scene.spwanList.Add(place);
        }
    }

    /// <summary>Somebody has come or gone. Whatever held the cart until then is over: it halts by itself before those in its way.</summary>
    public void GoOn()
    {
        if (drive != null)
            drive.isMove = !isWaiting && !StoryRules.CartIsDriven;
    }

    /// <summary>Where the hero in the player's hands could help: the cart is struck behind their back, or rolls and nobody pushes.</summary>
    public SceneObject? Calls => isWaiting ? null : ride is not null ? ride.Beckons : alarm.Calls ?? (CanPush && CharacterManager.Steered is { } hero && DistanceTo(hero, Cart!) > (Trots ? PushReachOnAuto : PushReach / 2) ? Cart!.Object : null);

    private bool CanPush => drive != null && drive.IsDriving && Cart.IsStanding();

    private bool Trots => StoryRules.IsEarly && CharacterManager.IsSteered && Cart.Alive() is { } cart && !IsFoughtFor(cart);

    public void Look()
    {
        AwaitGuest();
        if (isWaiting)
            return;
        alarm.Look(scene);
        if (ride is null)
            LendHand();
    }

    private void AwaitGuest()
    {
        if (isWaiting != (StoryRules.IsPlayed && scene.HasGuestCome))
            Wait(!isWaiting);
    }

    /// <summary>Once a frame: who steers drives the cart, where it can be driven.</summary>
    public void Drive()
    {
        if (CharacterManager.IsSteered && GameLibrary.isBossChuChang)
            AwaitGuest(); // his entrance takes no step of the fight: the cart stands at the rim before one sees the place again
        if (isWaiting || Cart.Alive() is not { isDie: false } cart)
        {
            if (granny != null && scene.bossCs.Alive()?.GetComponent<Boss_AI>() is { } guest && guest.MiddleOfFloor != default)
                ride?.WatchFrom(guest.MiddleOfFloor);
            else
                ride?.End(drive!.Way[^ParksBefore].Position);
            return;
        }

        if (ride is null && StoryRules.CartIsDriven && scene.battleTime > 0)
            ride = new CartRide(scene, cart);
        if (ride is null)
            return;
        GoOn(); // on auto it rolls by itself again
        ride.Look();
    }

    public bool Carries(SceneObject who) => ride?.Carries(who) == true;

    /// <summary>Who waits for it just now, and how fast heroes are up there.</summary>
    public CrowdAct? Sight => isWaiting ? null : ride?.Sight;

    /// <summary>Where it runs, while somebody drives it: that is where one looks.</summary>
    public Vector3? DrivesTo => !isWaiting && ride is { IsOn: true } ? ride.Way : null;

    public bool IsAwaited => !isWaiting && ride is { IsAwaited: true };

    public float? HeroesPace => ride is { IsOn: true } ? ride.Pace : null;

    /// <summary>The guest at the end is worth all of one's attention: nobody comes for the cart any more. Whoever sits on it looks on from the rim, and nothing else on the screen tells of it.</summary>
    private void Wait(bool isOn)
    {
        isWaiting = scene.IsWardSafe = isOn;
        GoOn();
        Cart.Alive()?.Invincible = isOn;
        plea.Alive()?.Active = !isOn;
        if (drive.Alive()?.Way is [.., var goal])
            goal.Active = !isOn;
        SceneUIManager.instance.Alive()?.ShowWard(!isOn && !scene.isFinish);
        foreach (var place in isOn ? scene.spawnMonsterList : [])
            place.StopCreatMonster();
    }

    /// <summary>Whoever walks beside the cart pushes it.</summary>
    private void LendHand()
    {
        var reach = Trots ? PushReachOnAuto : CharacterManager.IsSteered ? PushReach : IsCalm ? PushReachOnAuto : 0;
        if (!CanPush || Time.Seconds < pushedAt + PushSeconds || CharacterManager.playerCS.Alive() is not { isDie: false } hero || DistanceTo(hero, Cart!) > reach)
            return;
        pushedAt = Time.Seconds;
        SkillBuffManager.GetInst().AddBuffs(Trots ? TrotPercent : PushPercent, (long)SkillBuffType.Fast, 2 * PushSeconds, Cart!, hero, null, 1, true);
    }

    private bool IsCalm => scene.sceneType == SceneType.KV && scene.enemy.Count == 0 && !scene.players.Exists(static hero => hero != null && hero.hpPercent < Rested);

    /// <summary>Stragglers far behind are no fight.</summary>
    internal static bool IsFoughtFor(CharacterState cart)
    {
        const float near = 6;
        return BattleUtil.FoesNear(cart.Object.Position, near).Any();
    }

    private static float DistanceTo(CharacterState hero, CharacterState cart) => Vector3.Distance(hero.Object.Position, cart.Object.Position);

    /// <summary>The wall itself is only a place: who stood behind it has come.</summary>
    private static void Meet(bool isMove, EffectBlock wall)
    {
        wall.Enabled = false;
        if (wall.GetComponent<BoxCollider>() is { } body)
            body.Enabled = false;
    }

    /// <summary>Who came for the cart thinks of nothing else. The first time the player is told how to know them.</summary>
    private void SendToCart(SceneObject made, SpawnMonster place)
    {
        made.GetComponent<Monster_AI>()?.DestroyNow();
        var mind = made.AddComponent<CartRobber_AI>();
        (mind.DiaLogID, mind.Cart) = (place.spawnDialogid, Cart);
        if (knowsRobbers || StoryRules.CartIsDriven)
            return;
        knowsRobbers = true;
        CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang("CartRobbers"));
    }

    private void BringCart()
    {
        if (Row() is not { Monster: > 0 } row || scene.Object.Find("BullockCarts") is not { } start)
        {
            GameDebug.LogError("huoche id not found.", DebugLevel.None);
            return;
        }

        SceneObject[] way = [.. start.Children];
        if (way is [.., var goal])
            Resource.CreatPrefabs("UI_YinDao_GuangQuan_01", goal, Vector3.Zero, "Effect/Prefabs/UI/");
        var data = new MonsterData(row.Monster, (int)row.Level)
        {
            groupIndex = CharacterManager.playerGroupIndex, lvlRate = row.Level, state = Modestatus.NpcPlayer,
        };
        if (scene.CreateBattleMonster(data, start, false) is not { pm: { } motion } cart)
        {
            GameDebug.LogError("Cart is null.", DebugLevel.None);
            return;
        }

        cart.Object.Tag = "Cart";
        cart.Object.LocalScale = new Vector3(row.Scale);
        motion.isAutoMode = true;
        motion.nav.Avoidance = Avoidance.None; // it is too slow to find a way between friends who stand before it
        Cart = scene.escortNPC = cart;
        cart.OnDead += _ =>
        {
            if (StoryRules.CartIsDriven && scene is HeroTeamScene team)
                team.Explain(TI18N.GetLang("CartBroke"));
            scene.WinCondition(false, false);
        };
        foreach (var place in scene.sceneType == SceneType.KV ? [] : Purses)
            new SceneObject("Purse", cart.Object) { LocalPosition = place, LocalScale = new Vector3(PurseSize) }.LookLike("purse");
        drive = cart.Object.GetOrAddComponent<BullockCarts>();
        drive.Way = way;
        drive.OnArrDes += Arrive;
        cart.OnHit += drive.BeAttacked;
        cart.OnHit += alarm.Hear;
        if (row.Monster == GrannysCart)
            granny = Granny.Seat(cart);
        if (!StoryRules.IsStory) // there the alarm tells
            plea = HUDAndHPBarManager.instance.Alive()?.AddPrompt(new SceneObject("UIPrompt", cart.Object) { LocalPosition = PromptPlace });
        SceneUIManager.instance.Alive()?.escoiNpc.Alive()?.InitData(data.attrNode?.name ?? "", 100);
    }

    /// <summary>Which cart it is, how strong and how large.</summary>
    private (int Monster, float Level, float Scale)? Row()
    {
        if (scene.sceneType == SceneType.KV)
            return scene.curlevelConfig is [var first, ..] ? (first.npcID, first.npclvl, 1) : null;
        var row = QvDataNodeTable<LevelConfigsNode>.GetSingleton().FindDataByType((long)GameLibrary.dungeonId * RowsOfLevel);
        return row is null ? null : (row.monsterID, row.monsterlvl, row.scale);
    }

    /// <summary>Nobody is left who could stop the cart: who steers needn't watch it roll home.</summary>
    private void FreeTheWay(CharacterState guest)
    {
        if (CharacterManager.IsSteered)
            End(guest);
    }

    private void Arrive() => End(null);

    private void End(CharacterState? guest)
    {
        plea.Alive()?.Destroy();
        scene.EndWithFall(guest);
    }
}
