using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The controls of a battle: attack, skills, summons and what else lies under the right thumb.</summary>
public abstract partial class FightTouch : GUIBase
{
    public static FightTouch? _instance;

    /// <summary>The player may attack and cast.</summary>
    public static new bool Enabled = true;

    public AttackBtn? attack;
    public SkillBtnCD? skillRestore;

    public override UIPanelID GetUIKey() => UIPanelID.none;

    /// <summary>Lets the heroes fight by themselves, or no longer.</summary>
    public void OnAutoClick() => NotYet.Built("FightTouch.OnAutoClick");

    /// <summary>The button that shows the skill of a place.</summary>
    public SkillBtnCD? GetSkillBtn(int site) => NotYet.Built<SkillBtnCD?>("FightTouch.GetSkillBtn", null);

    public SkillBtnCD? GetSkillBtnBySkillId(long sid) => NotYet.Built<SkillBtnCD?>("FightTouch.GetSkillBtnBySkillId", null);

    /// <summary>Shows whether the heroes fight by themselves.</summary>
    public void ShowAuto(bool isAuto) => NotYet.Built("FightTouch.ShowAuto");

    /// <summary>A skill that had to wait was cast: 1 as a whole, 2 with a further segment to come.</summary>
    public void OnReleased(int index, int result) => NotYet.Built("FightTouch.OnReleased");

    public SkillJoystick? GetSkillJoystick(int index) => NotYet.Built<SkillJoystick?>("FightTouch.GetSkillJoystick", null);

    /// <summary>Locks or frees the skills, and the attack if asked.</summary>
    public void ChangeAllCDTo(bool b, bool canContainAtkBtn) => NotYet.Built("FightTouch.ChangeAllCDTo");

    /// <summary>Frees or locks the attack.</summary>
    public void ChangeAttackBtnState(bool b) => NotYet.Built("FightTouch.ChangeAttackBtnState");

    /// <summary>Casts the skill of a button.</summary>
    public void OnSkill(int index) => NotYet.Built("FightTouch.OnSkill");

    /// <summary>Seconds left on restore and skills.</summary>
    public float[] GetPlayerSkillCd() => NotYet.Built("FightTouch.GetPlayerSkillCd", new float[5]);

    /// <summary>Shows another hero's skills.</summary>
    public void ChangeSkill(CharacterState mCs, int heroIndex, float[]? skillCd) => NotYet.Built("FightTouch.ChangeSkill");
}

/// <summary>Strikes for as long as it is held.</summary>
public abstract partial class AttackBtn : Component;

/// <summary>Casts a skill and shows when it is ready again.</summary>
public abstract partial class SkillBtnCD : Component
{
    public SkillNode? skillNode;
    public int index;

    public bool isCD => CD > 0;

    /// <summary>Seconds until it is ready.</summary>
    public float CD { get; private set; }

    public void SetCd(float cdCfg) => NotYet.Built("SkillBtnCD.SetCd");

    public void StartCd() => NotYet.Built("SkillBtnCD.StartCd");
}
