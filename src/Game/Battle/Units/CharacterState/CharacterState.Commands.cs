using System.Numerics;
using BattleCore;
using Harbour.Engine;
using PB_StageDatas;

namespace Harbour.Game;

// What others tell the unit to do, and whom it is after.
public sealed partial class CharacterState
{
    /// <summary>How the stage's data placed the monster.</summary>
    [NotContent] public MonsterPlaceInfo? monsterInfo;

    /// <summary>The group that the stage placed the monster with.</summary>
    [NotContent] public MonsterGroup? monsterGroup;

    private const int UnitSound = 4;

    /// <summary>Skills of several segments that are under way, by the skill's place.</summary>
    private readonly Dictionary<int, int> mCurFreedSkill = [];

    /// <summary>Whom the unit is after.</summary>
    public CharacterState? attackTarget { get; set; }

    /// <summary>How far it sees targets.</summary>
    public float TargetRange => GameLibrary.CheckSceneType(SceneType.PVP3) ? 100 : (CharData?.attrNode?.field_distance ?? 0) * (CharData?.sight ?? 1);

    /// <summary>How far its plain blows reach.</summary>
    public float AttackRange => CharData?.attrNode?.skills is [{ } first, ..] ? first.dist : 0;

    /// <summary>It strikes from afar.</summary>
    public bool IsShooter => AttackRange >= 1.5f;

    public override void StopMove() => pm?.Stop(true);

    /// <summary>Turns on another unit, or on none, and tells the battle so. Who is taunted can't choose.</summary>
    public void SetAttackTargetTo(CharacterState? target)
    {
        if (ridicule || target == attackTarget)
            return;
        attackTarget = target;
        ReplayElementBase.Recorded(this)?.OnTargetChanged(target);
        if (target == null)
        {
            EntityExitBattleStateEvent.GetPtr().Set(GetID()).Raise(GetID());
            return;
        }

        EditorEvent_EnterBattleState.GetPtr().Set(EditorID, target.EditorID).Raise(EditorID);
        EntityEnterBattleStateEvent.GetPtr().Set(GetID()).Raise(GetID());
    }

    /// <summary>Turns to its target.</summary>
    public void SetForward()
    {
        if (SceneBaseManager.GuestsThingFor(this) is { } thing)
        {
            Object.FaceTo(thing);
            return;
        }

        var target = Plaything.ShotAtBy(this) ?? (CharacterManager.WhoLeaves(this) ?? attackTarget.Alive() ?? CharacterManager.TurnsTo(this))?.Object;
        if (target == null || target == Object)
            return;
        var way = target.Position - Object.Position;
        Object.Forward = way == Vector3.Zero ? target.Forward : way;
        Object.LocalAngles = new Vector3(0, Object.LocalAngles.Y, 0);
    }

    /// <summary>Turns to its target if the skill wants one. Bosses turn only for skills that can't do without.</summary>
    public void AttackSetForward(SkillNode skillNode)
    {
        if (skillNode.target == TargetState.Need && !(skillNode.site == 4 && mCurMobalId == MobaObjectID.HeroHuoqiang))
            SetForward();
    }

    /// <summary>The moment of a movement in which a blow or skill goes off: "attack1", "skill2".</summary>
    public void Attack(string key)
    {
        mCurSkillNode = EffectEmission.GetSkillNodeByKey(key, this);
        if (mCurSkillNode is null)
        {
            GameDebug.LogError($"_____技能有问题{key}{heroId}", DebugLevel.Message);
            return;
        }

        attack?.Attack(AttackOccasion.Animator, mCurSkillNode, key);
        OnAttact?.Invoke(this);
    }

    /// <summary>The moment in which the weapon flashes.</summary>
    public void QuartzAction(string key)
    {
        if (!CanShowDeeds())
            return;
        if (emission != null)
            emission.PlaySpellEffect(key);
        LastAttack = attackTarget;
    }

    /// <summary>The moment in which the weapon arrives.</summary>
    public void HitAction(string key)
    {
        if (!CanShowDeeds() || EffectEmission.GetSkillNodeByKey(key, this) is not { } skill)
            return;
        HitActionDelegate?.Invoke(skill.skill_id);
        if (IsMainHero && skill.site == 4)
            ThirdCamera.instance.Alive()?.LetGo();
        if (emission != null)
            emission.HitAction(skill, attackTarget.Alive()?.Object);
    }

    /// <summary>The moment that shakes the camera: of the player's hero and of bosses.</summary>
    public void ShakeAction(int count)
    {
        if (Enabled && (IsMainHero || state == Modestatus.Boss) && !GameLibrary.VRMode && ThirdCamera.instance.Alive() is { } camera
            && BattleUtil.IsInView(Object.Position))
            camera.DoShake(count);
    }

    /// <summary>A movement has ended: the unit stands upright.</summary>
    public void EndAction()
    {
        if (CanShowDeeds())
            Object.LocalAngles = new Vector3(0, Object.LocalAngles.Y, 0);
    }

    /// <summary>It leaves the ground at 0 and lands at 1.</summary>
    public void JumpDelegate(int index)
    {
        if (index == 0)
            JumpStartDelegate?.Invoke();
        else if (index == 1)
            JumpOverDelegate?.Invoke();
    }

    /// <summary>The moment in which it is elsewhere.</summary>
    public void FlashMove()
    {
        if (CanShowDeeds())
            BlinkDelegate?.Invoke();
    }

    /// <summary>One of the unit's own sounds.</summary>
    public void PlayMusic(string s)
    {
        if (s.Length == 0 || CharData is HeroData { heroSkin: null })
            return;
        var sound = CharData is HeroData hero ? $"{GameLibrary.Resource_Sound}{hero.heroSkin!.path}/{s}" : $"{GetMobaName()}/{s}";
        AudioController.Instance.PlayMusic(0, UnitSound, sound, this, true);
    }

    /// <summary>Walks to a place until it is within reach.</summary>
    public void ApproachTo(Vector3 targetPos, float atkRange)
    {
        pm?.Approaching(targetPos, 0);
        if (atkRange > Vector3.Distance(Object.Position, targetPos))
            pm?.Stop(true);
    }

    /// <summary>The skills that it can cast, without its plain blow.</summary>
    public List<long> GetSkills()
    {
        var found = new List<long>();
        foreach (var id in CharData?.attrNode?.skill_id ?? [])
        {
            if (GameLibrary.skillNodeList?.GetValueOrDefault(id) is not { } row)
            {
                GameDebug.LogError($"技能表没有此id{id}", DebugLevel.Exception);
                continue;
            }

            if (row.site == 0 || row.IsPartSkill())
                continue;
            if (CharData!.attrNode is HeroAttrNode)
                row.castOrder = GetCastIndexBySite(row.site);
            found.Add(id);
        }

        return found;
    }

    /// <summary>A skill of several segments goes on: the second is the first to be noted.</summary>
    public void SaveMultiSegmentSkill(int index) => mCurFreedSkill[index] = mCurFreedSkill.GetValueOrDefault(index, 1) + 1;

    /// <summary>The segment that comes next; 0 before the first.</summary>
    public int GetMultiSegmentSkill(int index) => mCurFreedSkill.GetValueOrDefault(index);

    public void ClearMultiSegmentSkill(int index) => mCurFreedSkill.Remove(index);

    /// <summary>The server says that whom it stands for has died.</summary>
    public void SetDead()
    {
        isDie = true;
        pm?.Die();
    }

    /// <summary>The server says that whom it stands for is back.</summary>
    public void SetBorn(int hp)
    {
        isDie = false;
        InitHp(hp);
        RefreshHpBar();
        pm?.DieToPrepare();
    }

    /// <summary>Refused: a unit's movements decide what it does.</summary>
    public bool ChangeStatusTo(STATUS next) => false;

    private void OnTap(Vector3 point)
    {
        if (CharacterManager.instance.Alive() is { } hub)
            hub.Lock(this);
    }

    /// <summary>In the town and at the login units only show their movements.</summary>
    private bool CanShowDeeds() => IsActiveAndEnabled && !GameLibrary.IsMajorOrLogin();
}
