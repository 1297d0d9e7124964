using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A match between two sides, each with a base behind its towers. Whoever loses their base has lost. Creeps march, the fallen
/// come back after a while that grows. Who beat whom, and what that does, lies beside this file.
/// </summary>
public abstract partial class SceneMobaBase : SceneBaseManager
{
    protected const uint Blue = 1, Red = 0;

    /// <summary>The kind of rows that place towers.</summary>
    protected const int Tower = 3;

    private const int FirstWait = 12, RopesSeconds = 5, LastSeconds = 2;
    private const float SecondsBetweenCalls = 5;
    private const string Effects = "Effect/Prefabs/Item/";

    public static new SceneMobaBase? instance;

    public CharacterState? CampRed, CampBlue, TowerRed, TowerBlue;
    public SceneObject? HomeRed, HomeBlue;

    /// <summary>Hold the heroes back at first.</summary>
    public SceneObject? BlockRed, BlockBlue;

    /// <summary>Where heroes begin: the player's side, then the other, where both stand in one list.</summary>
    public SceneObject[] matesPos = [];

    [NotContent] public List<Tower_AI> TowerList = [];
    [NotContent] public List<CharacterState?> herosRed = [], herosBlue = [];
    [NotContent] public List<CharacterData> herosDataRed = [], herosDataBlue = [];

    /// <summary>The place within the side of the hero whom the player steers.</summary>
    [NotContent] public int mControPlayert;

    /// <summary>The level and strength of the player's first hero: the match measures its monsters by them.</summary>
    [NotContent] public int matchingLevel;
    [NotContent] public float matchingCombat;

    /// <summary>Seconds for which a fallen hero is away.</summary>
    [NotContent] public int RebornCD = FirstWait;
    [NotContent] public int ScoreRed, ScoreBlue;

    private float nextCall;

    /// <summary>It is a level of the story.</summary>
    public bool isDungeons { get; protected set; }

    /// <summary>A second is added to the time for which the fallen are away: every so often, so many times.</summary>
    protected virtual (int Every, int Times) WaitGrows => (20, 30);

    public override void InitScene()
    {
        instance = this;
        GameLibrary.isMoba = true;
        CDTimer.GetInstance().AddCD(WaitGrows.Every, (_, _) => RebornCD++, WaitGrows.Times);
        CDTimer.GetInstance().AddCD(RopesSeconds - LastSeconds,
            static (_, _) => SceneUIManager.instance.Alive()?.TellStart(LastSeconds));
        CDTimer.GetInstance().AddCD(RopesSeconds, (_, _) =>
        {
            LowerRopes(BlockBlue, BlockRed);
            SceneUIManager.instance.Alive()?.TellStart(0);
        });
        if (!isDungeons)
            CDTimer.GetInstance().AddCD(LongestMatch, (_, _) => EndInTime());
        PrepareRecall();
        base.InitScene();
        RefreshInfo();
        TellGoal();
    }

    /// <summary>Shows how the match stands.</summary>
    public void RefreshInfo()
    {
        if (herosDataBlue.ElementAtOrDefault(mControPlayert) is { } hero && herosDataRed.Count > 0)
            MobaStatic.Instance.Alive()?.Refresh(hero, ScoreBlue, ScoreRed);
    }

    protected override void OnLateFrame()
    {
        base.OnLateFrame();
        KeepNamesApart();
    }

    protected override void HoldClock(bool isHeld)
    {
        base.HoldClock(isHeld);
        MobaStatic.Instance.Alive()?.PauseCD(!isHeld);
    }

    protected override void OnDestroyed()
    {
        if (instance == this)
            instance = null;
        GameLibrary.isMoba = false;
        foreach (var data in herosDataBlue.Concat(herosDataRed))
            data.ForgetMatch();
        base.OnDestroyed();
    }

    /// <summary>A building of the match: it helps heroes of its side, and its end is news.</summary>
    protected void AddTower(CharacterState? tower)
    {
        if (tower == null)
            return;
        var mind = tower.GetComponent<Tower_AI>()!;
        mind.baseAttack = Formula.GetNewSingleAttribute(tower.CharData,
            AttrType.attack) / Formula.GetCorrectValue(AttrType.attack);
        TowerList.Add(mind);
        tower.OnDead += ChangeMorale;
        tower.OnDead += CheckIfHero;
        if (tower.groupIndex == Blue)
            tower.OnDamageBy += CallForHelp;
        MobaMiniMap.instance.Alive()?.AddMapIconByType(tower);
    }

    /// <summary>A building of the player's side is under attack.</summary>
    private void CallForHelp(CharacterState tower, CharacterState? attacker)
    {
        if (Time.Seconds < nextCall)
            return;
        nextCall = Time.Seconds + SecondsBetweenCalls;
        FightSounds.Say("tower-struck");
    }

    /// <summary>A base can't be hurt while its tower stands.</summary>
    protected static void Guard(CharacterState? camp, CharacterState? tower)
    {
        if (camp == null || tower == null)
            return;
        camp.Invincible = true;
        tower.OnDead += _ => camp.Invincible = false;
    }

    /// <summary>What every hero of a match has, whichever side they are on.</summary>
    protected void PrepareHero(CharacterState hero)
    {
        const float pace = 0.75f;
        hero.AddHpBar(true);
        NameBar(hero);
        hero.moveInitSpeed *= pace;
        hero.moveSpeed = hero.moveInitSpeed;
        hero.OnHelp += TowerHelp;
        hero.OnDamageBy += NoteAttacker;
        if (!isDungeons && hero.groupIndex == Red)
            hero.OnDamageBy += LookForChance;
        hero.OnDead += OnHeroDead;
        hero.OnDead += ChangeMorale;
        MobaMiniMap.instance.Alive()?.AddMapIconByType(hero);
    }

    /// <summary>The company wears its side's colour, and its end counts a little.</summary>
    protected void Welcome(SceneObject made, uint side)
    {
        Dye(made, side);
        var unit = made.GetComponent<CharacterState>()!;
        unit.priority = MobaAIPlayerPriority.Monster;
        unit.OnDead += ChangeMorale;
        MobaMiniMap.instance.Alive()?.AddMapIconByType(unit);
    }

    private void PrepareRecall()
    {
        if (FightTouch._instance.Alive() is not { } controls || HomeBlue == null)
            return;
        controls.TpPosition = HomeBlue.Position;
        (controls.tpEffect1, controls.tpEffect2) = (Make("HuiCheng_01"), Make("HuiCheng_02"));

        SceneObject? Make(string name)
        {
            var effect = Resource.CreatPrefabs(name, Object, default, Effects);
            if (effect != null)
                effect.Active = false;
            return effect;
        }
    }

    /// <summary>Towers nearby turn on whoever attacks a hero of their side.</summary>
    private void TowerHelp(CharacterState victim, CharacterState? attacker, MobaAIPlayerPriority priority)
    {
        if (victim == null || attacker == null)
            return;
        foreach (var tower in TowerList)
        {
            if (tower == null || tower.GetComponent<CharacterState>() is not { isDie: false } unit
                || unit.groupIndex != victim.groupIndex
                || !BattleUtil.ReachPos(unit, victim, unit.AttackRange) || !BattleUtil.ReachPos(unit, attacker, unit.AttackRange))
                continue;
            if (tower.enemyHeroAttackingMyHero == null || tower.enemyHeroAttackingMyHero.priority < attacker.priority)
                tower.enemyHeroAttackingMyHero = attacker;
        }
    }
}
