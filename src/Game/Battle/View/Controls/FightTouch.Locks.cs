using Harbour.Engine;

namespace Harbour.Game;

// Buttons that can't be used for a while, and those that a lesson shows one by one.
public sealed partial class FightTouch
{
    private bool allSkillCD;
    private bool isLock;

    /// <summary>Locks or frees the skills, and the attack if asked.</summary>
    public void ChangeAllCDTo(bool b, bool canContainAtkBtn)
    {
        if (allSkillCD == b)
            return;
        allSkillCD = b;
        for (var i = 0; i < Skills; i++)
            Enable(skillBtns[i], !b);
        if (b)
            EndAiming();
        if (canContainAtkBtn && attack != null)
            attack.Enabled = !b;
    }

    public void ChangeAttackBtnState(bool b)
    {
        if (attack != null)
            attack.IsEnabled = b;
    }

    /// <summary>Locks everything, and shows it.</summary>
    public void SetAllBtnLockStatus(bool isLock)
    {
        this.isLock = isLock;
        ChangeAllCDTo(isLock, true);
        Show(autoBattle, !isLock);
        autoPauseInfoGrid.Alive()?.LayOutLater();
        SetBtnLockStatus(attack, isLock);
        foreach (var button in skillBtns)
            SetBtnLockStatus(button, isLock);
        if (skillRestore != null)
            skillRestore.Object.LocalScale = isLock ? System.Numerics.Vector3.Zero : System.Numerics.Vector3.One;
    }

    /// <summary>Shows the lock on the skills.</summary>
    public void SetSkillBtnLockStatus(bool isLock)
    {
        for (var i = 0; i < Skills; i++)
            SetBtnLockStatus(skillBtns[i], isLock);
        if (isLock)
            EndAiming();
    }

    public void SetBtnLockStatus(Component? btn, bool isLock)
    {
        if (btn == null)
            return;
        if (btn.Object.Find("Lock") is { } mark)
            mark.Active = isLock;
        else
            GameDebug.Log($"Can not find lock.{btn.Name}", DebugLevel.None);
    }

    /// <summary>Lets the player choose who fights, with true, or not. The other buttons have no touch area that could be switched.</summary>
    public void SetFightBtnStatus(bool isLock)
    {
        if (autoBattle.Alive()?.GetComponent<HitArea>() is { } area)
            area.Enabled = isLock;
    }

    /// <summary>Lets the buttons shine when they are ready, or not.</summary>
    public void SetSkillEffect(bool isShow)
    {
        foreach (var button in skillBtns)
        {
            if (button != null)
                button.isShowEffect = isShow;
        }
    }

    /// <summary>A lesson begins with an empty screen.</summary>
    public void HideAllFightBtn()
    {
        HideAllBtn(Object.Find("FightTouch"));
        HideAllBtn(Object.Find("Btn"));
    }

    public void HideAllBtn(SceneObject? touch)
    {
        foreach (var button in touch.Alive()?.Children ?? [])
            button.Active = false;
    }

    /// <summary>A lesson brings a button: the one at which it then points, if any.</summary>
    public SceneObject? ShowFightBtn(TOUCH_KEY key)
    {
        if (!Global.isFightGuide)
            return null;
        switch (key)
        {
            case TOUCH_KEY.Attack:
                return Bring(attack);
            case TOUCH_KEY.Skill1:
                BringSticks();
                return Bring(skill1);
            case TOUCH_KEY.Skill2:
                Show(skill2, true);
                return null;
            case TOUCH_KEY.Skill3:
                Show(skill3, true);
                return null;
            case TOUCH_KEY.Skill4:
                Show(skill1, true);
                Show(skill2, true);
                Show(skill3, true);
                BringSticks();
                return Bring(skill4);
            default:
                return SummonOf(key) is > 0 and var index ? Bring(GetSummonSlot(index)) : null;
        }
    }

    /// <summary>A lesson sets how long a call then takes.</summary>
    public void HideSummonHero(TOUCH_KEY key)
    {
        if (SummonOf(key) is > 0 and var index && GetSummonSlot(index) is { } button && button != null)
            button.SetCd(ShownSummonSeconds);
    }

    private static void Enable(SkillBtnCD? button, bool isEnabled)
    {
        if (button != null)
            button.IsEnabled = isEnabled;
    }

    private static SceneObject? Bring(Component? button)
    {
        Show(button, true);
        return button.Alive()?.Object;
    }

    private void BringSticks()
    {
        if (skillJoystickParent != null)
            skillJoystickParent.Active = true;
    }

    private void EndAiming()
    {
        for (var i = 0; i < Skills; i++)
            StickOf(skillBtns[i]).Alive()?.ForceHideAllSkill();
        attack.Alive()?.attackJoystick.Alive()?.ForceHideAllAttack();
    }
}
