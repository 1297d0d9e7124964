using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a unit is doing.</summary>
public enum SkillStatus { idle, attack1, attack2, attack3, attack4, skill1, skill2, skill3, skill4, run, hit, prepare, gather }

/// <summary>Plays a unit's movements, knows what it may do now, and lets it be heard.</summary>
public abstract partial class MonsterAnimator : Component
{
    private const int UnitSound = 4;
    private const float StepSeconds = 0.5f;
    private const float VoiceSeconds = 20;

    /// <summary>The parameter that tells the last movement that was asked for by its index.</summary>
    public static string CURRENT_ANIMATION = "ANIMATION_STATE";

    public Animator? ani;

    /// <summary>Where the unit may walk, and where spells may carry it.</summary>
    public int moveAreaMask = Navigation.WalkMask;
    public int skillAreaMask = Navigation.AllAreas;

    public bool isRiding;

    /// <summary>The server was asked for a mount, or to take it away.</summary>
    public bool isWaitingRideMsg;
    public Animator? mountAni;

    public bool canMove = true, canAttack = true, canSkill = true;

    /// <summary>Raised and lowered in pairs by whatever keeps the unit from moving, striking, casting or obeying.</summary>
    public int canMoveSwitch, canAttackSwitch, canSkillSwitch, canControlSwitch;

    /// <summary>In this frame its mind wants to do something else: what is played ends as soon as it has gone far enough.</summary>
    internal bool isHurried;

    /// <summary>The skill that is played leaves the feet free.</summary>
    internal bool mayWalkInSkill;

    public float mRunDlgRatio = 0.5f, mAttackDlgRatio = 0.3f, mSkillDlgRatio = 0.1f;

    /// <summary>Length of the clip "Idle01" in seconds, -1 without one.</summary>
    public float idle01Time = -1;

    protected NavigationAgent? _nav;
    protected int gather_Hash, attack_Hash, run_Hash, prepare_Hash, init_Hash, fly_Hash, enter_Hash, control;

    private CharacterState? _cs;
    private bool isMove = true;
    private float mMoveTime = StepSeconds;
    private float mRandomDlgTime = VoiceSeconds;
    private int mHitCount, mAttackCount, mSkillCount;

    public CharacterState cs
    {
        get
        {
            if (_cs == null)
                _cs = Object.GetOrAddComponent<CharacterState>();
            return _cs;
        }
    }

    public NavigationAgent nav
    {
        get
        {
            if (_nav == null)
                _nav = Object.GetOrAddComponent<NavigationAgent>();
            return _nav;
        }
    }

    private bool IsPlayer => CharacterManager.playerCS.Alive() is { } player && player == cs;

    /// <summary>Nothing has taken the unit out of its driver's hands: no stun, no leap.</summary>
    internal bool IsControlFree => canControlSwitch == 0;

    /// <summary>The first clip of a name: 0 without a machine, -1 when it has no such clip.</summary>
    public static float GetClipLength(Animator? ani, string? clip)
    {
        if (ani == null || string.IsNullOrEmpty(clip) || ani.Machine is not { Clips.Count: > 0 } machine)
            return 0;
        return machine.Clips.FirstOrDefault(c => c.Name == clip)?.Length ?? -1;
    }

    public bool CanMoveState() => canMove && canMoveSwitch < 1 && IsControlFree && (mayWalkInSkill || IsAtEase());

    /// <summary>Who is taunted strikes even without control.</summary>
    public bool CanAttackState() => canAttack && canAttackSwitch < 1 && (cs.ridicule || IsControlFree)
        && (IsAtEase() || cs.mCurSkillStatus is >= SkillStatus.attack1 and <= SkillStatus.attack4);

    public bool CanSkillState() => canSkill && canSkillSwitch < 1 && IsControlFree && IsAtEase();

    public bool NormalState() => CanMoveState() && CanAttackState() && CanSkillState();

    /// <summary>Takes the unit out of its driver's hands, or gives it back.</summary>
    public void SetControlSwitch(bool b)
    {
        canControlSwitch += b ? 1 : -1;
        ShowLocks();
    }

    /// <summary>Covers the player's buttons that do nothing now, and frees the others.</summary>
    public void ShowLocks()
    {
        if (!IsPlayer || GameLibrary.CheckSceneType(SceneType.ES) || FightTouch._instance.Alive() is not { } controls)
            return;
        controls.ChangeAllCDTo(!IsControlFree || !canSkill, false);
        controls.ChangeAttackBtnState(canAttack && (IsControlFree || cs.ridicule));
    }

    public virtual void Gather() => SetIfKnown(gather_Hash, "Gather", 1);

    public virtual void EndGather() => SetIfKnown(gather_Hash, "Gather", 0);

    public virtual void Run()
    {
        if (ani == null)
            return;
        if (GetCurrentHash() == prepare_Hash)
            ani.SetInt("Prepare", 0);
        if (isRiding && mountAni != null)
        {
            mountAni.SetBool("isRun", true);
            ani.SetBool("isRiding", true);
        }

        ani.Speed = cs.animSpeed;
        ani.SetInt("Attack", 0);
        if (GameLibrary.IsMajorScene())
            ani.ResetTrigger("Idle01");
        ani.SetInt("Speed", isRiding && mountAni != null ? 0 : 1);
        cs.BattleStateMessageFun("messageEnterRun");
    }

    public virtual void DieToPrepare()
    {
        if (!HasMachine())
            return;
        ani!.SetInt("Speed", 0);
        ani.SetInt("Attack", 0);
        ani.SetInt("Prepare", 1);
        ani.SetTrigger("reborn");
        cs.BattleStateMessageFun("messageEnterIdle");
    }

    /// <summary>Back to the stance: ready to fight, at ease in the main city.</summary>
    public virtual void Prepare(bool isChangeIdle)
    {
        if (!HasMachine())
            return;
        ani!.SetInt("Speed", 0);
        ani.SetInt("Attack", 0);
        ani.SetInt("Prepare", GameLibrary.IsMajorScene() ? 0 : 1);
        if (isRiding && mountAni != null)
            mountAni.SetBool("isRun", false);
        if (isChangeIdle)
            cs.BattleStateMessageFun("messageEnterIdle");
    }

    public virtual void Die()
    {
        if (ani != null)
            ani.ResetTrigger("Hit");
        PlayOnce("Die");
        if (cs.CharData is HeroData hero)
            Play(hero.node?.sex == 1 ? "die" : "die1");
        if (cs.emission != null)
            cs.emission.PlayDieEffect();
    }

    public virtual void Hit() => PlayOnce("Hit");

    public virtual void Init()
    {
        if (HasState(init_Hash))
            PlayOnce("Init");
    }

    public void KnockDown() => PlayOnce("Down");

    public virtual void HangIn() => PlayOnce("HangIn");

    public virtual void CanNotControl()
    {
        SetControlSwitch(true);
        SetIfKnown(control, "Control", 1);
        if (ani != null)
            ani.SetTrigger("Hit");
    }

    public virtual void CanControl()
    {
        SetControlSwitch(false);
        if (ani != null)
            ani.ResetTrigger("Hit");
        SetIfKnown(control, "Control", 0);
    }

    public virtual void HitFly()
    {
        if (ani == null)
            return;
        ani.ResetTrigger("Hit");
        SetIfKnown(control, "Control", 0);
        if (HasState(fly_Hash))
            ani.SetTrigger("Fly");
    }

    public virtual void Enter()
    {
        if (HasState(enter_Hash))
            ani!.SetTrigger("Enter");
    }

    /// <summary>Breaks off whatever is played.</summary>
    public virtual void ForceChangePrepare()
    {
        SetIfKnown(control, "Control", 1);
        StartRoutine(Release());

        System.Collections.IEnumerator Release()
        {
            yield return Wait.FrameEnd;
            SetIfKnown(control, "Control", 0);
            cs.BattleStateMessageFun("messageEnterIdle");
        }
    }

    public virtual void ReachTarget(bool b) => SetIfKnown(Animator.Hash("Base.ReachTarget"), "ReachTarget", b ? 1 : 0);

    public void MonsterAttack()
    {
        if (!HasMachine() || !CanAttackState())
            return;
        ani!.Speed = cs.animSpeed;
        ani.SetInt("Speed", 0);
        ani.SetInt("Prepare", 0);
        ani.SetInt("Attack", 1);
    }

    public void AddHitCount() => Raise(ref mHitCount, "messageEnterHit");

    public void SubHitCount() => Lower(ref mHitCount);

    public void AddAttackCount() => Raise(ref mAttackCount, "messageEnterAttack");

    public void SubAttackCount() => Lower(ref mAttackCount);

    public void AddSkillCount() => Raise(ref mSkillCount, "messageEnterSkill");

    public void SubSkillCount() => Lower(ref mSkillCount);

    /// <summary>Steps are heard every half second while the player's unit runs.</summary>
    public void PlayRunMusic(bool b)
    {
        isMove = b;
        if (!b)
            mMoveTime = StepSeconds;
        if (!b || mMoveTime > 0 || !IsPlayer)
            return;
        Play(cs.GetMobaName() + (GameLibrary.IsMajorScene() ? "/run" : "/run1"));
        mMoveTime = StepSeconds;
    }

    /// <summary>The player's unit says something now and then.</summary>
    public void RandomPlayDialogMusic(float mRandom)
    {
        if (mRandomDlgTime > 0 || !IsPlayer || mRandom <= Looks.Value)
            return;
        Play($"{cs.GetMobaName()}/dlg{Looks.Range(0, cs.mAmountDlg) + 1}");
        mRandomDlgTime = VoiceSeconds;
    }

    /// <summary>The player's hero is heard casting.</summary>
    public void PlaySkillMusic(string key)
    {
        if (IsPlayer)
            cs.PlayMusic(key);
    }

    /// <summary>The full path's hash of what is played, 0 without a machine.</summary>
    protected int GetCurrentHash() => ani == null ? 0 : ani.Current().Hash;

    public bool HasState(int hash) => ani != null && ani.HasState(0, hash);

    protected override void OnCreated()
    {
        ani = GetComponent<Animator>();
        gather_Hash = Animator.Hash("Base.Gather");
        attack_Hash = Animator.Hash("Base.Attack");
        run_Hash = Animator.Hash("Base.Run");
        prepare_Hash = Animator.Hash("Base.Prepare");
        init_Hash = Animator.Hash("Base.Init");
        fly_Hash = Animator.Hash("Base.Fly");
        enter_Hash = Animator.Hash("Base.Enter");
        control = Animator.Hash("Base.Control");
        idle01Time = GetClipLength(ani, "Idle01");
    }

    /// <summary>Off and on again, the agent takes its place on the ground.</summary>
    protected override void OnStarted()
    {
        var wasOn = nav.Enabled;
        nav.Enabled = false;
        nav.Enabled = true;
        nav.Enabled = wasOn;
    }

    protected override void OnFrame()
    {
        if (isMove)
            mMoveTime -= Time.Delta;
        mRandomDlgTime -= Time.Delta;
    }

    protected override void OnReturnedToPool()
    {
        CancelCalls();
        (isRiding, isWaitingRideMsg) = (false, false);
        if (_nav != null)
            _nav.Destroy();
        Destroy();
    }

    protected override void OnDestroyed()
    {
        if (_nav != null)
            _nav.Destroy();
    }

    private bool IsAtEase() => cs.mCurSkillStatus is SkillStatus.prepare or SkillStatus.run or SkillStatus.idle;

    private bool HasMachine()
    {
        if (ani == null)
            GameDebug.Log("MonsterAnimator ani is null! ", DebugLevel.None);
        return ani != null;
    }

    private void SetIfKnown(int state, string parameter, int value)
    {
        if (HasState(state))
            ani!.SetInt(parameter, value);
    }

    private void PlayOnce(string trigger)
    {
        if (ani == null)
            return;
        ani.Speed = cs.animSpeed;
        ani.SetTrigger(trigger);
    }

    private void Play(string sound) => AudioController.Instance.PlayMusic(0, UnitSound, sound, cs, true);

    private void Raise(ref int count, string message)
    {
        if (count == 0)
            cs.BattleStateMessageFun(message);
        count++;
    }

    private void Lower(ref int count)
    {
        if (count == 1)
            cs.BattleStateMessageFun("messageEnterIdle");
        count--;
    }
}
