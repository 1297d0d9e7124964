using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Attack and skills: from the finger to the hero.
public sealed partial class FightTouch
{
    private const float WalkWins = 0.25f;
    /// <summary>What hasn't begun so soon doesn't begin any more.</summary>
    internal const float BeginsWithin = 0.2f;
    private const int LastBlow = 3;

    /// <summary>A follow-up that can't follow at once.</summary>
    private const long SlowFollowUp = 3010025041;
    private const float SlowSeconds = 2.5f;

    /// <summary>Getting off takes a moment; then the skill is forgotten.</summary>
    private const float DismountSeconds = 3;
    private const float DismountCheck = 0.02f;

    private bool isPressedAttack;
    private float pressedAttackTime, pressedAttackAt;
    private bool canSkill;
    private long currentHeroId;
    private int indexOfSkillToUse;
    private float dismountUntil;

    /// <summary>The place of the button that shows a follow-up; 0 for none.</summary>
    private int MutiSkillSite;

    private static bool CanCommand => Enabled && CharacterManager.instance.Alive() is { canControl: true } && CharacterManager.PlayerAlive;

    /// <summary>The attack is held: called in every frame, and once with false when it is let go.</summary>
    public void OnAttack(bool b)
    {
        if (b && !isPressedAttack)
            pressedAttackAt = Time.Seconds;
        isPressedAttack = b;
        pressedAttackTime = b ? pressedAttackTime + Time.Delta : 0;
        if (!b)
        {
            strikesLater = CharacterManager.playerCS.Alive()?.pm is { } motion && !(HasStruck(motion) && motion.HasBlowBegun);
            if (!strikesLater)
                ReleaseAttack();
            return;
        }

        if (CanCommand)
            Strike();
    }

    private void Strike()
    {
        ShowStrike();
        var hub = CharacterManager.instance!;
        var hero = CharacterManager.playerCS!;
        var step = hero.pm?.AttackCount ?? 0;
        if (GetSkillNodeByIndex(step - 1) is not { site: 0 } blow)
            return;
        // Who holds both runs, unless it is at somebody. What was pressed last is meant, and on marked ground a step always is.
        if (SceneBaseManager.instance.Alive() is { IsGuestAtDoor: true } || hub.WantsAway(blow, pressedAttackAt)
            || pressedAttackTime > WalkWins && EasyTouchMove.instance.Alive() is { isPress: true } && !hub.WalksIntoFoe(blow))
        {
            strikesLater = false;
            TouchHandler.GetInstance().Release(TOUCH_KEY.Attack);
            return;
        }

        // Blows wait for a skill for which the hero comes near.
        if (hub.IsComingToCast)
            return;
        TouchHandler.GetInstance().Touch(TOUCH_KEY.Attack);
        OnTouchBtn?.Invoke(TOUCH_KEY.Attack);
        StopOtherWork();
        CancelRiding();
        hub.PlayerSkill(blow, Math.Min(step, LastBlow));
    }

    /// <summary>This press has had its blow, or has it in a moment.</summary>
    private bool HasStruck(PlayerMotion motion) => motion.BlowAt >= pressedAttackAt && (motion.HasBlowBegun || Time.Seconds < motion.BlowAt + BeginsWithin);

    public void OnClickSkillBtn(SkillBtnCD skillBtn, int index, bool b, bool fromKeyborad, Vector2 pos)
    {
        var hero = CharacterManager.playerCS.Alive()?.heroId ?? 0;
        var stick = StickOf(skillBtn);
        if (b)
        {
            TouchHandler.GetInstance().Clear();
            (canSkill, currentHeroId) = (CanOrder(index), hero);
            if (canSkill && stick != null)
                stick.OnJoystickPress(index, true, pos);
            if (!canSkill && !Tug(skillBtn))
                skillBtn.Refuse();
            return;
        }

        // Locked meanwhile, the stick has ended by itself; after a change of heroes the press is nobody's.
        if (!canSkill || hero != currentHeroId)
            return;
        if (stick != null)
            stick.OnJoystickPress(index, false, pos);
        if (IsShowSkillPanel && !fromKeyborad || stick != null && stick.IfCancel)
            return;
        TouchHandler.GetInstance().Touch(GetSkillStatusByIndex(index));
        if (!CanOrder(index))
            return;
        Order(index);
        CastNext();
    }

    public void OnDragSkillBtn(SkillBtnCD skillBtn, Vector2 pos) => StickOf(skillBtn).Alive()?.OnTouchDrag(pos);

    /// <summary>Whether a skill can be used now.</summary>
    public bool CanSkill(int index) => CanCommand && !allSkillCD && !IsTaken(index) && GetSkillBtn(index) is { isCD: false };

    /// <summary>Whether a press counts: one that comes a moment too early waits for it.</summary>
    private bool CanOrder(int index) => CanCommand && !allSkillCD && !IsTaken(index) && GetSkillBtn(index) is { IsSoonReady: true };

    /// <summary>Casts the skill of a button. False when it wasn't cast, or not yet.</summary>
    public bool OnSkill(int index)
    {
        if (!CanSkill(index))
            return false;
        OnTouchBtn?.Invoke(GetSkillStatusByIndex(index));
        StopOtherWork();
        if (CharacterManager.playerCS!.pm is not { isRiding: true })
            return UseSkill(index);
        (indexOfSkillToUse, dismountUntil, currentHeroId) = (index, Time.Seconds + DismountSeconds, CharacterManager.playerCS.heroId);
        CancelCalls(ContinueCheckSkill);
        CallEvery(ContinueCheckSkill, 0, DismountCheck);
        CancelRiding();
        return false;
    }

    /// <summary>Gets the hero off their mount.</summary>
    public void CancelRiding()
    {
        if (CharacterManager.playerCS.Alive()?.pm is { isRiding: true })
            ClientSendDataMgr.GetSingle().GetPetSend()
                .SendChangeMountOrPetState(C2SMessageType.ActiveWait, 2, MountAndPetNodeData.Instance.currentMountID, 0);
        else
            CharacterManager.HeroMoved?.Invoke();
    }

    /// <summary>A skill was cast: 1 as a whole, 2 with a further stroke to come. Its button waits, or shows what can follow.</summary>
    public void OnReleased(int index, int result)
    {
        if (result != 0)
            orders.Remove(index);
        if (DataDefine.isIgnoreSkillCd || CharacterManager.playerCS.Alive() is not { } hero)
            return;
        if (result == 2)
        {
            ShowFollowUp(hero, index);
            return;
        }

        if (result != 1)
            return;
        (SceneBaseManager.instance.Alive() as HeroTeamScene)?.NoteCast(index);
        if (FollowsItself(index))
            return;
        if (index == MutiSkillSite)
        {
            InitSkillBtnState(GetSkillBtn(index), index, _heroIndex, false, 0, true);
            MutiSkillSite = 0;
        }

        startCd(index);
        if (Debut.IsSkillFree(hero))
            GetSkillBtn(index).Alive()?.ResetCD(0);
    }

    public void startCd(int indexOfUI)
    {
        if (GetSkillBtn(indexOfUI).Alive() is not { } button)
            return;
        button.IsComing = IsStillToCome(indexOfUI);
        button.StartCd();
    }

    private static bool IsStillToCome(int site) => CharacterManager.playerCS.Alive()?.animatorSystem.Alive()?.IsStillToCome(site) == true;

    /// <summary>A scene begins, or a guest can't be struck any more: skills and calls that it cuts off are ready again after it. Nothing is lost that the player has just done.</summary>
    public static void OfferAgain()
    {
        const float works = 3.5f;
        if (_instance.Alive() is not { } controls || !CharacterManager.IsSteered)
            return;
        foreach (var button in controls.skillBtns)
        {
            if (button != controls.skillRestore)
                button.Alive()?.GiveBack(works);
        }
    }

    /// <summary>Nobody is asked for a skill while none is ready: the first one is, then.</summary>
    /// <param name="seconds">Those that are ready shine for so long.</param>
    public static void OfferSkill(float seconds)
    {
        const int first = 1, skills = 4;
        _instance.Alive()?.offeredUntil = Time.Seconds + seconds;
        if (_instance.Alive() is { } controls && CharacterManager.IsSteered && !Enumerable.Range(first, skills).Any(site => controls.GetSkillBtn(site).Alive() is { isCD: false, skillNode: { IsWayOut: false } }))
            controls.GetSkillBtn(first).Alive()?.GetCurSkillCD();
    }

    /// <summary>For a while the next press goes on with the skill.</summary>
    public void StartMultiSegmentSkillCd(int indexOfUI, SkillNode skillNode)
    {
        if (GetSkillBtn(indexOfUI).Alive() is not { } button)
            return;
        button.StartMultiSegmentSkillCd(indexOfUI, skillNode.cooling);
        if (skillNode.skill_id != SlowFollowUp || button.LockGo == null)
            return;
        button.LockGo.Active = true;
        StartRoutine(DelayHideLockGo(button.LockGo, SlowSeconds));
    }

    /// <summary>One hero's special hit gives a wait back.</summary>
    public void ResetBtnCD()
    {
        switch (CharacterManager.playerCS.Alive()?.mCurMobalId)
        {
            case MobaObjectID.HeroFuwang:
                GetSkillBtn(4).Alive()?.ResetCD(0);
                break;
            case MobaObjectID.HeroYingmo:
                GetSkillBtn(4).Alive()?.ResetSkillCD();
                break;
            case MobaObjectID.HeroPaipaixiong:
                GetSkillBtn(3).Alive()?.ResetCD(3);
                break;
        }
    }

    /// <summary>A command by hand ends whatever the hero did by themselves.</summary>
    private void StopOtherWork()
    {
        var hub = CharacterManager.instance!;
        hub.shouldMove = false;
        if (CharacterManager.playerCS!.pm is { isAutoMode: true } || GameLibrary.autoMode)
            hub.SwitchAutoMode(false);
        CancelTp();
        if (IsField)
            CharacterManager.HeroMoved?.Invoke();
        CharacterManager.OrderGiven?.Invoke();
    }

    private void ShowStrike()
    {
        if (attack.Alive()?.Effect is not { } effect || effect == null)
            return;
        if (pressedAttackTime <= Time.Delta)
            effect.Active = false;
        effect.Active = true;
    }

    private void ReleaseAttack()
    {
        if (isPressedAttack)
            return;
        TouchHandler.GetInstance().Release(TOUCH_KEY.Attack);
        if (attack.Alive()?.Effect is { } effect && effect != null)
            effect.Active = false;
    }

    private void ContinueCheckSkill()
    {
        if (!CanCommand || CharacterManager.playerCS!.heroId != currentHeroId || Time.Seconds > dismountUntil)
        {
            CancelCalls(ContinueCheckSkill);
            return;
        }

        if (!CheckRiding())
            return;
        CancelCalls(ContinueCheckSkill);
        UseSkill(indexOfSkillToUse);
    }

    /// <summary>The hero is off, and on their feet.</summary>
    private static bool CheckRiding() => CharacterManager.playerCS!.pm is { isRiding: false } motion
        && motion.GetCurrentState() is SkillStatus.prepare or SkillStatus.run;

    private bool UseSkill(int indexOfUI)
    {
        SceneBaseManager.instance.Alive()?.NoteSkill();
        var result = CharacterManager.instance!.PlayerSkill(SkillOf(indexOfUI), indexOfUI + LastBlow);
        OnReleased(indexOfUI, result);
        return result != 0;
    }

    /// <summary>What the next press of a skill's button casts.</summary>
    private static SkillNode? SkillOf(int index) => CharacterManager.playerCS.Alive() is { } hero && hero.GetMultiSegmentSkill(index) != 0
        ? GameLibrary.GetMultiSegmentSkillNodeByCs(hero, index)
        : GetSkillNodeByIndex((SkillsOf(PlayedHero)?.Count ?? 0) - (Skills - index) % Skills - 1);

    private void ShowFollowUp(CharacterState hero, int index)
    {
        var id = GameLibrary.GetMultiSegmentSkillId(hero, index, hero.GetMultiSegmentSkill(index));
        if (id == 0 || Tables.Row<SkillNode>(id) is not { } next || GetSkillBtn(next.site).Alive() is not { } button)
            return;
        ShowIcon(button, button.skillNode?.skill_atlas, next.skill_icon);
        button.skillNode = next;
        if (StickOf(button) is { } stick)
            stick.SkillNode = next;
        StartMultiSegmentSkillCd(index, next);
        MutiSkillSite = next.site;
    }

    private static IEnumerator DelayHideLockGo(SceneObject mark, float delay)
    {
        yield return Wait.Seconds(delay);
        if (mark != null)
            mark.Active = false;
    }
}
