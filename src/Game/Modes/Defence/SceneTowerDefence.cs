using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Waves run against a camp and its two towers, on up to three lines; the team holds them, with a skill that the player chooses before.
/// While a tower stands, hardly anything hurts the camp. This file has the place and its end; waves and skills lie beside it.
/// </summary>
public sealed partial class SceneTowerDefence : HeroTeamScene
{
    private const int BuildingLayer = 11;
    private const int UsualTower = 206000300, UsualCamp = 206000700;
    private const float ReturnSeconds = 8;

    /// <summary>With each hit a guarded camp gets so much health back, and hardly feels the next.</summary>
    private const int GuardedHealing = 500;
    private const float GuardedDamage = 0.01f;

    /// <summary>What its towers' blows count from the third chapter on, and blows on them: they hold out, and heroes decide how soon a wave is over.</summary>
    private const float TowerForce = 0.6f, TowerHurt = 0.5f;

    /// <summary>Whoever fights on auto has said so by then.</summary>
    private const float Soon = 0.2f;
    private const float HalfHealth = 0.5f, LowHealth = 0.2f;

    public static new SceneTowerDefence? instance;

    /// <summary>What is defended. The camp's end is the battle's.</summary>
    public CharacterState? Camp, Tower1, Tower2;

    /// <summary>Where the heroes of the team stand.</summary>
    public Vector3[] heroPosList = [];

    private readonly Dictionary<CharacterState, float> towerlvl = [];

    private readonly Alarm alarm = new(NameOf) { Away = Firesides.ContainsKey(GameLibrary.dungeonId) ? FarFromFire : SeesIt, Relief = Firesides.ContainsKey(GameLibrary.dungeonId) ? ComesInTime : 0.1f };
    private int towerID, campID;
    private bool less50ShowBlood, less20ShowBlood;

    /// <summary>Before the waves the player chooses; not while somebody talks.</summary>
    private bool hasAsked;

    private IEnumerable<CharacterState> Defended => new[] { Camp, Tower1, Tower2 }.Where(static unit => unit != null).Select(static unit => unit!);

    internal List<CharacterState> Towers => [.. Defended.Where(unit => unit != Camp)];

    private static UITowerDefenceBattleMgr Screen => UITowerDefenceBattleMgr.Instance;

    public override void CreateScenePrefab(SceneObject sceneCtrl)
    {
        if (sceneCtrl == null)
            return;
        Global.isFB = true;
        var rows = RowsOf<TDLevelConfigNode>(static row => row.sceneid == GameLibrary.dungeonId);
        TakeWaves(isByHand: false);
        SortRows(rows);
        if (rows is not [var first, ..])
        {
            GameDebug.LogError($"levelConfig table did not find id {GameLibrary.dungeonId}", DebugLevel.Exception);
            return;
        }

        heroPosList = rows.Find(static row => row.type == 1)?.auto ?? [];
        CreatePlayer(first.modelPos, sceneCtrl).Object.Angles = new Vector3(0, first.modelRot, 0);
        CreateTowns();
    }

    protected override SceneType OwnType => SceneType.TD;

    public override void InitScene()
    {
        instance = this;
        ReadTask(0);
        CreateTeam();
        for (var i = 0; i < mCurHero.Count; i++)
            mCurHero[i].Object.Position = PostOf(i);
        CreateMonsterParent();
        foreach (var (tower, id) in new[] { (Tower1, towerID), (Tower2, towerID) })
            InitTower(tower, id == 0 ? UsualTower : id);
        InitTower(Camp, campID == 0 ? UsualCamp : campID);
        if (Camp != null)
        {
            Camp.OnDead += _ => WinCondition(false, false);
            Camp.OnHit += _ => ShowBloodScreen();
        }

        Screen.OnChooseSkillOver = TakeSkill;
        base.InitScene();
    }

    protected override IEnumerable<SceneObject> Subjects => Defended.Where(unit => unit != Camp).Select(static unit => unit.Object);

    /// <summary>What is in danger; in a small camp also who comes, and the fire while nobody does. Where a guest's game asks for blows nothing else matters.</summary>
    public override SceneObject? Beckons => GuestCalls ?? (GuestTakesBlows ? null : alarm.Calls ?? (campers != null ? LeadsTo : null));

    internal override CharacterState? Named => base.Named ?? (campers == null || GuestTakesBlows ? null : LeadsTo.Alive()?.GetComponent<CharacterState>());

    internal override SceneObject? Guarded => campers == null ? null : Camp.Alive()?.Object;

    public override void ShowHealth(CharacterState unit)
    {
        base.ShowHealth(unit);
        if (unit == Camp)
            Screen.view?.SetCampHealth(unit.hpPercent);
    }

    /// <summary>Who comes back does so at their post.</summary>
    public override void HeroReborn(int index)
    {
        var before = mCurHero.ElementAtOrDefault(index);
        base.HeroReborn(index);
        if (mCurHero.ElementAtOrDefault(index) is { } back && back != before)
            back.Object.Position = PostOf(index);
    }

    public override void UIShowResult()
    {
        Screen.Exit();
        base.UIShowResult();
    }

    protected override BasePlayerAI MindOf(CharacterState hero)
    {
        var mind = hero.Object.GetOrAddComponent<TDHeroAI>();
        mind.bornPosition = PostOf(mCurHero.IndexOf(hero));
        return mind;
    }

    protected override void HeroDeadHandle(CharacterState dead)
    {
        base.HeroDeadHandle(dead);
        IconOf(dead).Alive()?.HeroDead(ReturnSeconds);
    }

    protected override void OnFixedStep()
    {
        base.OnFixedStep();
        alarm.Look(this);
        LookAfterFireside();
        if (Beckons != null)
            Screen.view?.HideLines();
    }

    /// <summary>The player has to choose first, unless somebody is there already.</summary>
    protected override bool IsWaiting => base.IsWaiting || newSkillNode is null && monsterList.Count == 0;

    protected override void OnFrame()
    {
        base.OnFrame();
        KeepPace(mCurHero);
        if (!hasAsked && !isTaskDialoging && instance == this)
        {
            hasAsked = true;
            var own = CharacterManager.IsSteered ? OwnHelp : null;
            if (own is { } wood && !GameLibrary.autoMode && HasFire)
            {
                OpenOnFire(wood);
            }
            else
            {
                Screen.Enter(isAsked: own is null);
                if (own is { } help)
                    CallLater(() => TakeOwn(help), Soon);
            }
        }

        // Waves follow each other without a pause: whoever has waited may come back in the middle of one.
        if (UIManyPeople.instance.Alive() is { IsCanReborn: false } strip)
            strip.IsCanReborn = true;
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
        {
            instance = null;
            Screen.OnChooseSkillOver = null;
            Screen.Exit();
        }

        base.OnDestroyed();
    }

    /// <summary>A held attack leads nobody up one of the ways: there they would stand alone. Who has gone there by themselves fights as anywhere, and so does everybody at a small camp.</summary>
    public override bool LeadsAway(CharacterState hero, CharacterState foe)
    {
        const float edge = 7, outside = 1.5f;
        if (campers != null)
            return base.LeadsAway(hero, foe);
        var middle = PostOf(0);
        var court = Defended.Select(unit => BattleUtil.V3ToV2Dis(unit.Object.Position, middle) + 1).Append(edge).Max();
        return BattleUtil.V3ToV2Dis(foe.Object.Position, middle) > court && BattleUtil.V3ToV2Dis(hero.Object.Position, middle) < court + outside;
    }

    /// <summary>As the player sees them.</summary>
    private static string NameOf(CharacterState unit)
    {
        if (instance.Alive()?.Camp.Alive() is not { } camp || unit == camp || Camera.Main is not { } camera)
            return TI18N.GetLang("CampStruck");
        var right = Vector3.Transform(Vector3.UnitX, camera.Object.Rotation);
        return TI18N.GetLang(Vector3.Dot(unit.Object.Position - camp.Object.Position, right) > 0 ? "RightTowerStruck" : "LeftTowerStruck");
    }

    private Vector3 PostOf(int index) =>
        index >= 0 && index < heroPosList.Length ? heroPosList[index] : CharacterManager.GetOrCreate().Object.Position;

    private void CreateTowns()
    {
        foreach (var row in buildingConfig)
        {
            if (CreateBuilding(row, Object).Alive()?.GetComponent<CharacterState>() is not { } unit)
                continue;
            if (row.type == 4)
                (Camp, campID) = (unit, row.modelID);
            else if (Tower1 == null)
                Tower1 = unit;
            else if (Tower2 == null)
                Tower2 = unit;
            if (row.type != 4)
                towerID = row.modelID;
            towerlvl[unit] = row.modellvl;
        }
    }

    private void InitTower(CharacterState? unit, int id)
    {
        if (unit == null)
            return;
        var level = towerlvl[unit];
        unit.InitData(new MonsterData(id, (int)level) { groupIndex = CharacterManager.playerGroupIndex, lvlRate = level, state = Modestatus.Tower });
        if (!StoryRules.IsFirstTwo)
            (unit.Force, unit.DamagePercent) = ((TowerForce, TowerForce), TowerHurt);
        unit.GetComponent<Tower_AI>()?.InitTowerAI();
        unit.AddHpBar(false);
        unit.OnHit += alarm.Hear;
        AddCs(unit);
        unit.Object.Layer = BuildingLayer;
    }

    /// <summary>The camp was hit.</summary>
    private void ShowBloodScreen()
    {
        if (campers == null)
            GuardCamp();
        Warn(HalfHealth, ref less50ShowBlood);
        Warn(LowHealth, ref less20ShowBlood);
    }

    /// <summary>Its towers see to it, as long as one of them stands.</summary>
    private void GuardCamp()
    {
        var isGuarded = Defended.Any(unit => unit != Camp && !unit.isDie);
        if (isGuarded)
            Camp!.Hp(-GuardedHealing, HUDType.Cure, false, null, false);
        Camp!.DamagePercent = isGuarded ? GuardedDamage : 1;
    }

    private void Warn(float share, ref bool isDone)
    {
        if (isDone || Camp!.hpPercent >= share)
            return;
        isDone = true;
        if (SceneUIManager.instance.Alive()?.gamePrompt.Alive() is { } prompt)
            prompt.SwitchBloodScreen(true, true, (int)SceneType.TD);
        Screen.view?.ShowSaveCamp();
    }
}
