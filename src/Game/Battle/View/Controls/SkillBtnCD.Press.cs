using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What the finger does with the button: a tap uses it, a drag aims, a long hold without either explains the skill.
public sealed partial class SkillBtnCD
{
    private const float HoldSeconds = 1.5f;

    private static readonly Vector3 InfoPlace = new(200, -60, 0);

    /// <summary>Pressed with true, let go with false.</summary>
    [NotContent] public OnPressDele? onPressed;
    [NotContent] public OnDragedEvent? OnDraging;

    private CDTimer.CD? skillinfoCd;
    private bool showSkillInfo;

    /// <param name="pos">Where the finger is on the screen.</param>
    public delegate void OnPressDele(SkillBtnCD skillBtn, int id, bool b, bool fromKeyboard, Vector2 pos);

    public delegate void OnDragedEvent(SkillBtnCD skillBtn, Vector2 pos);

    /// <summary>Switched off it tells nothing.</summary>
    public bool IsEnabled { get; set; } = true;

    /// <summary>It was pressed, and what it does is still to come: it stays down until then, however it shines.</summary>
    public bool IsOrdered
    {
        get;
        internal set
        {
            if (field == value)
                return;
            field = value;
            Sink(value);
        }
    }

    public override void Sink(bool isDown)
    {
        if (isDown || !IsOrdered)
            base.Sink(isDown);
    }

    /// <summary>Hides what the skill does.</summary>
    public void HideSkill()
    {
        showSkillInfo = false;
        if (FightTouch._instance.Alive()?.SkillInfoPanel is { } panel && panel != null)
            panel.Active = false;
    }

    protected override void OnPressed(bool pressed)
    {
        Sink(pressed);
        if (!IsEnabled)
        {
            if (pressed)
                FightTouch._instance.Alive()?.KeepForLater(this);
            return;
        }

        if (pressed && skillNode is not null && SceneManage.Instance.SceneID != EnumSceneID.Xinshou)
            skillinfoCd = CDTimer.GetInstance().AddCD(HoldSeconds, (_, _) => ShowSkill());
        onPressed?.Invoke(this, index, pressed, false, Input.Pointer);
    }

    protected override void OnCancelled()
    {
        Sink(false);
        StopHold();
        if (showSkillInfo)
            HideSkill();
    }

    protected override void OnDragedBegin(Vector2 pt)
    {
        StopHold();
        if (showSkillInfo)
            HideSkill();
    }

    protected override void OnDragging(Vector2 pt)
    {
        if (IsEnabled)
            OnDraging?.Invoke(this, pt);
    }

    /// <summary>Who has only read what the skill does doesn't cast it.</summary>
    protected override void OnDragedEnd(Vector2 pt)
    {
        StopHold();
        if (FightTouch._instance.Alive() is { } controls)
            controls.IsShowSkillPanel = showSkillInfo;
        if (showSkillInfo)
            HideSkill();
    }

    private void StopHold()
    {
        if (skillinfoCd is not null)
            CDTimer.GetInstance().RemoveCD(skillinfoCd);
        skillinfoCd = null;
    }

    private void ShowSkill()
    {
        skillinfoCd = null;
        if (FightTouch._instance.Alive() is not { } controls || skillNode is not { } skill || !isPressed)
            return;
        showSkillInfo = true;
        if (controls.MakeSkillInfo() is not { } info)
            return;
        BuriedPointMgr.BuriedPointCall(ModuleType.Level, ModuleInstructType.CombatBtn, true);
        var hero = CharacterManager.playerCS.Alive()?.CharData;
        info.SetData(skill.skill_name, hero?.skill.GetValueOrDefault(skill.skill_id) ?? 0, skill.GetSkillDes(hero, true),
            NumberText.Of(skill.cooling), skill.types, GameLibrary.CheckBuffTags(0, skill));
        info.Object.LocalPosition = Object.LocalPosition + InfoPlace;
        info.Object.Active = true;
    }
}
