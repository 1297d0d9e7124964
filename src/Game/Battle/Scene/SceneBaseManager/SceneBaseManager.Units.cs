using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The units of the battle: how they are made, and who is there.
public partial class SceneBaseManager
{
    private const string OwnGuests = "Prefab/Character/Monster/";
    internal const int Uncounted = 7;
    protected const string DirectionArrow = "jiaobiao";

    /// <summary>Who must not be pushed aside: heroes and bosses.</summary>
    private const int FirmStand = 59;
    private const float Stop = 0.2f;
    private const int TeamSize = 3;

    /// <summary>The pet that came along.</summary>
    public Pet_AI? petAi;

    /// <summary>Everybody who fights, in the order in which they came; of them the player's heroes, their side and the others.</summary>
    public List<CharacterState> agents = [], players = [], friendly = [], enemy = [];

    /// <summary>Who fights beside the player's hero, and stands.</summary>
    internal static IEnumerable<CharacterState> Friends => (instance.Alive()?.players ?? []).Where(static hero => hero.IsStanding() && hero != CharacterManager.Steered);

    /// <summary>Camps that belong to nobody, in battles of lanes.</summary>
    public List<CharacterState> wildMonster = [], wildMonsterRed = [];

    /// <summary>Models and effects that were loaded ahead, by name.</summary>
    [NotContent] public Dictionary<string, SceneObject> enemyModel = [];

    public List<EffectBlock> effectList = [];
    public List<SpawnMonster> spwanList = [];

    /// <summary>Deaths by row.</summary>
    [NotContent] public Dictionary<long, int> killDic = [];
    public int playerDeadNum;
    private int joined;
    public BossChuChang? bossChuChang;

    /// <summary>Where a guest will come in a moment, at the height of a face: whoever stands there looks that way. Only the picture knows of it.</summary>
    public Vector3? Awaited { get; set; }

    /// <summary>He comes as soon as the player's last blow has ended: nobody begins another at those who lie there.</summary>
    internal bool IsGuestAtDoor { get; set; }

    /// <summary>Whoever steers sees nobody but friends, and there is nothing to go for.</summary>
    public bool IsRoadEmpty => !HasGuestCome && !GameLibrary.isBossChuChang && !UIFubenTaskDialogue.IsOpen && !isFinish && Beckons.Alive() == null && ToStrike.Alive() == null
        && !enemy.Exists(static foe => foe.Alive() is { isDie: false, Invisible: false } && BattleUtil.IsInView(foe.Object.Position))
        && !(World.FindByTag(CrowdAct.GuestInCrowd) is { } guest && BattleUtil.IsInView(guest.Position));

    /// <summary>The battle's goal is met. Stars ask how everybody stands at this moment: afterwards they rest, and the fallen get up.</summary>
    public bool isFinish
    {
        get => isMet;
        set
        {
            if (value && !isMet)
                leastHealth = LeastHealth();
            isMet = value;
        }
    }

    private bool isMet;

    /// <summary>Its heroes fight as a team, with minds that know of each other.</summary>
    protected virtual bool HasTeam => Kind is TeamKind;

    /// <summary>The hero whom the player controls.</summary>
    public CharacterState? player => CharacterManager.playerCS.Alive();

    /// <summary>Makes the hero whom the player begins with.</summary>
    public CharacterState? CreateMainHero(HeroData? hd, SceneObject? parent, bool isSetMainHero)
    {
        var hub = CharacterManager.GetOrCreate();
        hd ??= hub.DefaultMainHeroData();
        if (CreateBattleHero(hd, parent != null ? parent : hub.Object) is not { } unit)
            return null;
        unit.heroId = hd!.id;
        if (isSetMainHero)
        {
            hub.SetMainHero(unit);
            AddDirectionArrow(unit.Object);
            if (petAi == null && !GameLibrary.CheckSceneArena() && !Kind.IsMatch)
                petAi = unit.CreatePet(PetModel.Instance.mainPetID, PetModel.Instance.mainPetName);
        }

        if (!HasTeam)
            AddHeroAIBySceneType(unit).autoPoints = hub.autos;
        unit.OnDead += static dead => dead.HidePet();
        return unit;
    }

    /// <summary>Gives a hero the mind that suits this kind of battle.</summary>
    public BasePlayerAI AddHeroAIBySceneType(CharacterState cs) => Minds.OfHero(cs, sceneType);

    /// <summary>Makes a hero of any side.</summary>
    public CharacterState? CreateBattleHero(CharacterData? hd, SceneObject? parent)
    {
        if (hd is null)
            return null;
        var model = hd is HeroData hero
            ? Resource.CreatePlayerCharacter(hero, parent)
            : Resource.CreateCharacter(hd.attrNode, parent, Vector3.Zero, -99);
        hd.useServerAttr = sceneType != SceneType.Dungeons_MB1 && GameLibrary.isNetworkVersion && !Global.isFightGuide;
        if (BattleUtil.AddMoveComponents(model, BattleUtil.GetModelNode(hd), true) is not { } unit)
        {
            GameDebug.LogError($"go is null , roleID : {hd.id}", DebugLevel.None);
            return null;
        }

        unit.Object.Tag = "Player";
        Stand(unit, isFirm: true);
        unit.InitData(hd);
        unit.OnDead += static dead =>
        {
            SkillBuffManager.GetInst().ClearBuffsFrom(dead);
            dead.ClearBattleData();
        };
        AddCs(unit);
        return unit;
    }

    /// <summary>Makes the player's heroes from the line-up: -1 for all, of whom the first is steered, else the one of a place.</summary>
    public List<CharacterState> CreateMainHeros(int index)
    {
        var made = new List<CharacterState>();
        var lineUp = Global.Heros(0);
        for (var i = 0; i < Math.Min(TeamSize, lineUp.Length); i++)
        {
            if (index != -1 && index != i || lineUp[i] is not { id: > 0 } hero)
                continue;
            if (CreateTeamHero(hero, null, index == -1 && made.Count == 0) is { } unit)
                made.Add(unit);
        }

        return made;
    }

    /// <summary>Makes one of several heroes who fight for the player.</summary>
    protected CharacterState? CreateTeamHero(HeroData hero, SceneObject? place, bool isSteered)
    {
        (hero.state, hero.groupIndex) = (Modestatus.Player, CharacterManager.playerGroupIndex);
        if (CreateMainHero(hero, place, isSteered) is not { } unit)
            return null;
        unit.AddHpBar(false);
        unit.IsPlayer = true;
        CharacterManager.GetOrCreate().SetAssembleOrderState(hero.id, false);
        unit.OnDead += _ => allHeroDeadCount++;
        players.Add(unit);
        return unit;
    }

    /// <summary>Makes a monster that is ready to fight; null when it has no model.</summary>
    /// <param name="useLow">The simpler model will do.</param>
    public virtual CharacterState? CreateBattleMonster(MonsterData md, SceneObject parent, bool useLow) =>
        ReadyMonster(md, MakeMonster(md, parent, useLow), unit => unit.InitData(md));

    /// <summary>The same for guests whose health the server keeps.</summary>
    public virtual CharacterState? CreateBattleMonster(MonsterData md, SceneObject parent, long maxhp, long curhp) =>
        ReadyMonster(md, MakeMonster(md, parent, false), unit => unit.InitData(md, maxhp, curhp));

    /// <summary>Makes one whom a unit calls as strong as that unit, times what its own row says.</summary>
    public static void ChangePlayerMonsterProp(CharacterData player, CharacterData monster)
    {
        for (var type = AttrType.hp; type <= AttrType.magic_addition; type++)
            Formula.SetAttrTo(ref monster.battleInitAttrs, type, Formula.GetSingleAttribute(player, type) * Formula.GetSingleAttribute(monster, type));
    }

    /// <summary>The player has picked something up. Modes in which that matters count it.</summary>
    public virtual void CollectItems(int count) { }

    /// <summary>Where one only runs on, seen from beside; none elsewhere.</summary>
    public virtual Vector3? RunsTo => null;

    /// <summary>How high the last find rings.</summary>
    public virtual float PitchOfFind => 1;

    /// <summary>A unit joins the battle, until it dies. Those of some rows are only counted.</summary>
    public virtual void AddCs(CharacterState cs)
    {
        if (cs.CharData?.attrNode?.types == Uncounted)
        {
            cs.OnDead += CountKill;
            return;
        }

        if (!agents.Contains(cs))
        {
            agents.Add(cs);
            cs.Nth = joined++;
            cs.OnDead += RemoveCs;
        }

        if (cs.groupIndex == CharacterManager.playerGroupIndex)
        {
            if (!friendly.Contains(cs))
                friendly.Add(cs);
            return;
        }

        if (enemy.Contains(cs))
            return;
        enemy.Add(cs);
        cs.OnDead += CountKill;
        if (BattleUtil.IsBoss(cs.CharData))
            cs.OnDead += _ => isFinish = true;
    }

    public virtual void RemoveCs(CharacterState cs)
    {
        enemy.Remove(cs);
        friendly.Remove(cs);
        agents.Remove(cs);
        wildMonster.Remove(cs);
        wildMonsterRed.Remove(cs);
    }

    /// <summary>The ring around the player's hero lies above all that is painted on the ground.</summary>
    private const float OverPaint = 0.1f;

    private static readonly Vector3 BeforeHero = new(0, OverPaint, 0.3f);

    /// <summary>Points where the player's hero looks.</summary>
    protected static void AddDirectionArrow(SceneObject hero)
    {
        if (Resource.CreatPrefabs(DirectionArrow, hero, BeforeHero, "Prefab/Character/") is not { } arrow)
            return;
        (arrow.LocalAngles, arrow.LocalScale) = (new Vector3(90, 0, 0), new Vector3(0.3f));
    }

    /// <summary>It is at the feet of whoever is steered now, also where they weren't before, and of nobody else.</summary>
    protected static void ShowDirectionArrow(CharacterState hero, bool isSteered)
    {
        if (hero == null)
            return;
        if (hero.Object.Find(DirectionArrow) is { } arrow)
            arrow.Active = isSteered;
        else if (isSteered)
            AddDirectionArrow(hero.Object);
    }

    /// <summary>As long as the player is led somewhere the ring's point leads there, too: two arrows would tell two things.</summary>
    /// <param name="hero">Whom the player steers.</param>
    /// <param name="way">Where to; null when nobody leads them any more.</param>
    internal static void TurnDirectionArrow(SceneObject hero, Vector3? way)
    {
        if (hero.Find(DirectionArrow) is not { } arrow)
            return;
        var turn = way is { } there && there != Vector3.Zero ? Quaternion.Inverse(hero.Rotation) * Maths.LookRotation(there, Vector3.UnitY) : Quaternion.Identity;
        (arrow.LocalPosition, arrow.LocalRotation) = (Vector3.Transform(BeforeHero, turn), turn * Maths.Turn(90, Vector3.UnitX));
    }

    private static void Stand(CharacterState unit, bool isFirm)
    {
        var agent = unit.pm!.nav;
        agent.Avoidance = isFirm ? Avoidance.None : Avoidance.Low;
        agent.StoppingDistance = Stop;
        if (isFirm)
            agent.Priority = FirmStand;
    }

    private SceneObject? MakeMonster(MonsterData md, SceneObject parent, bool useLow)
    {
        if (BattleUtil.GetModelNode(md) is not { } model)
        {
            GameDebug.LogError($"Model table not found id : {md.attrNode?.model}", DebugLevel.None);
            return null;
        }

        var name = useLow && !model.modelPath.EndsWith("_low", StringComparison.Ordinal) ? model.modelPath + "_low" : model.modelPath;
        if (enemyModel.TryGetValue(name, out var loaded))
            return loaded.Copy(parent);
        return Resource.CreateCharacter(name, model.modelRoot ?? OwnGuests, parent);
    }

    private CharacterState? ReadyMonster(MonsterData md, SceneObject? model, Action<CharacterState> init)
    {
        if (BattleUtil.AddMoveComponents(model, BattleUtil.GetModelNode(md), true) is not { } unit)
            return null;
        unit.Object.Tag = "Monster";
        Stand(unit, BattleUtil.IsBoss(md));
        init(unit);
        if (md.state != Modestatus.Boss)
            unit.AddHpBar(false);
        unit.Object.Position = BattleUtil.GetNearestNavPos(unit.Object, 1);
        AddCs(unit);
        return unit;
    }

    private void CountKill(CharacterState dead)
    {
        if (dead.CharData?.attrNode is { } row)
            killDic[row.id] = killDic.GetValueOrDefault(row.id) + 1;
    }
}
