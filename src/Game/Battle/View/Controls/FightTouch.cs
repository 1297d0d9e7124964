using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The controls of a battle: attack, skills, calls, healing and orders. This file has its widgets and how a battle begins; what the
/// buttons do lies beside it.
/// </summary>
public sealed partial class FightTouch : GUIBase
{
    private const float RestoreSeconds = 30;
    private const int FirstSeatLock = 83;

    public static FightTouch? _instance;

    /// <summary>The player may attack and cast.</summary>
    public static new bool Enabled = true;

    public AttackBtn? attack;

    /// <summary>Heals the hero while nobody fights.</summary>
    public SkillBtnCD? skillRestore;
    public SkillBtnCD? skill1, skill2, skill3, skill4;

    /// <summary>Call the other heroes of the line-up for a moment.</summary>
    public SkillBtnCD? summon1, summon2, summon3;

    /// <summary>Belongs to battles for a tower, which fill it.</summary>
    public SkillBtnCD? tdNewSkill;
    public SkillJoystick? skillJoystick1, skillJoystick2, skillJoystick3, skillJoystick4;
    public SceneObject? skillJoystickParent;

    /// <summary>Letting go there takes a skill back.</summary>
    public SceneObject? skillJoystickCancelGo;
    public Grid? autoPauseInfoGrid;
    public GUISingleButton? autoBattle, getStarDisBtn, pauseBtn, mapBtn, shareBtn, tpBtn, setFireBtn, clumpBtn, bellBtn;

    /// <summary>For developers: end the battle as won.</summary>
    public GUISingleButton? overBtn, arenaWinBtn;

    /// <summary>Shown while the heroes fight by themselves.</summary>
    public SceneObject? autoBattleEffect;
    public SceneObject? mobaStatic;

    /// <summary>Tells what the stars are given for.</summary>
    public UIPromptTip? starprompt;

    /// <summary>The buttons are ready: a scene may change them now.</summary>
    [NotContent] public OnInitFightTouch? OnInit;

    /// <summary>The player used a button.</summary>
    [NotContent] public OnTouchFightTouch? OnTouchBtn;

    private static readonly Vector3 OverPlace = new(480, 230, 0), PromptPlace = new(391, 230, 0);

    private SkillBtnCD?[] skillBtns = [];
    private SceneObject? notInAFight;

    /// <summary>The place in the line-up of the hero whose skills are shown.</summary>
    private int _heroIndex;

    public delegate void OnInitFightTouch();

    public delegate void OnTouchFightTouch(TOUCH_KEY key);

    /// <summary>What a skill does, as long as its button is held. It is made when it is first needed.</summary>
    public SceneObject? SkillInfoPanel { get; private set; }

    /// <summary>The button that was just let go only told what its skill does.</summary>
    public bool IsShowSkillPanel { get; set; }

    public override UIPanelID GetUIKey() => UIPanelID.none;

    /// <summary>A finger holds one of the buttons.</summary>
    public bool InToutching() =>
        attack.Alive() is { isPressed: true } || Array.Exists(skillBtns, static button => button.Alive() is { isPressed: true });

    public SkillDesPanel? MakeSkillInfo()
    {
        if (SkillInfoPanel == null)
            SkillInfoPanel = Resource.CreatPrefabs("SkillDescribePanel", Object, Vector3.Zero, null);
        return SkillInfoPanel.Alive()?.GetComponent<SkillDesPanel>();
    }

    /// <summary>Tells listeners that the player used something that stands for a key.</summary>
    public void FightTouchDelegate(TOUCH_KEY key) => OnTouchBtn?.Invoke(key);

    protected override void OnCreated()
    {
        base.OnCreated();
        _instance = this;
        skillBtns = [skill1, skill2, skill3, skill4, summon1, summon2, summon3, skillRestore];
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return;
        scene.eventEntry += static () => Note(ModuleInstructType.Level_EntryCombat);
        scene.eventEnd += static () => Note(ModuleInstructType.Level_OverCombat);
    }

    /// <summary>It has its place among the parts of the battle's screen.</summary>
    protected override void SetDepthToTop()
    {
    }

    protected override void Init()
    {
        if (overBtn != null)
            overBtn.Object.LocalPosition = OverPlace;
        if (starprompt != null)
            starprompt.Object.LocalPosition = PromptPlace;
        Show(progress, false);
        if (attack != null)
            attack.OnLongPress += OnAttack;
        HideUnlearnt();
        for (var i = 1; i <= Skills; i++)
            InitSkillBtnState(skillBtns[i - 1], i, 0, false, 0, true);
        ShowWeapon(0);
        for (var i = FirstSummon; i < FirstSummon + Summons; i++)
            InitSummonBtnState(GetSummonSlot(i), i);
        if (skillRestore != null)
        {
            skillRestore.onPressed = OnRestore;
            skillRestore.SetCd(RestoreSeconds);
            notInAFight = skillRestore.CantUseSprite.Alive()?.Object.Find("Fight");
        }

        ShowForScene();
        BindOrders();
        if (CharacterManager.playerCS.Alive() is { } hero)
            hero.OnDead += _ => CancelRiding();
        OnInit?.Invoke();
        LockSeats();
        if (autoPauseInfoGrid != null)
            autoPauseInfoGrid.LayOutLater();
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        if (attack != null)
            attack.OnLongPress -= OnAttack;
    }

    /// <summary>What the player sees of the buttons depends on the place.</summary>
    private void ShowForScene()
    {
        switch (World.Current.SceneName)
        {
            case GameLibrary.LGhuangyuan or GameLibrary.Shiguangsenlin_YW:
                Show(autoBattle, false);
                Show(getStarDisBtn, false);
                Show(mapBtn, true);
                HideCalls();
                break;
            case GameLibrary.TeamBoss:
                HideCalls();
                break;
            case GameLibrary.PVP_Zuidui:
                Show(autoBattle, false);
                Show(skillRestore, false);
                HideCalls();
                break;
            case GameLibrary.PVE_Expetion or GameLibrary.Expetion_Normal or GameLibrary.Expetion_Hard or GameLibrary.Expetion_Nightmare:
                Show(getStarDisBtn, false);
                Show(skillRestore, false);
                Show(autoBattle, true);
                Show(pauseBtn, true);
                HideCalls();
                break;
        }

        if (GameLibrary.CheckSceneType(SceneType.Dungeons_MB1))
            Show(getStarDisBtn, true);
        if (Global.isFightGuide || !BattleKind.Running.TakesOrders || !IsTeam || World.Current.SceneName == GameLibrary.TeamBoss)
            return; // nobody is there who would obey
        Show(setFireBtn, BattleKind.Knows(BattleKind.Focus));
        Show(clumpBtn, BattleKind.Knows(BattleKind.Gather));
    }

    /// <summary>Who stands at a place of the line-up that is open can be called; for all others there is no button yet.</summary>
    private void LockSeats()
    {
        var open = Summons - GameLibrary.GetEmbattleLockNum();
        for (var i = 0; i < Summons; i++)
        {
            if (GetSummonSlot(FirstSummon + i).Alive()?._jiesuoSprite is not { } closed || closed == null)
                return;
            var mark = closed.Object;
            if (mark.GetComponentBelow<Label>(withInactive: true) is { } label)
                label.Text = CityWays.OpensAt(FirstSeatLock + i);
            mark.Active = i >= open && SceneBaseManager.instance.Alive() is not { IsLesson: true };
            if (mark.Active || !Global.isFightGuide && HeroToCall(FirstSummon + i) is null)
                Show(GetSummonSlot(FirstSummon + i), false);
        }
    }

    private void HideCalls()
    {
        Show(summon1, false);
        Show(summon2, false);
        Show(summon3, false);
    }

    private static void Show(Component? shown, bool isShown)
    {
        if (shown != null)
            shown.Object.Active = isShown;
    }

    private static void Note(ModuleInstructType what, string? more = null) => BuriedPointMgr.BuriedPointCall(ModuleType.Level, what, true, more);
}
