using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Moves a unit over the ground, and plays what it does.</summary>
public partial class PlayerMotion : PlayerAnimator
{
    private const int WallMask = 1 << 12;
    private const float ReportSeconds = 0.5f;
    private const float LargeBody = 0.3f;

    /// <summary>Whoever gets no further than this share of a step runs against something.</summary>
    private const float HeldUp = 0.3f;

    /// <summary>The unit is sent to places; without it, it is steered by directions.</summary>
    public bool isAutoMode;

    /// <summary>When whoever is steered last ended a charge of their own before its time: what is left of the movement holds nobody.</summary>
    internal float StoppedAt { get; set; } = float.MinValue;

    private readonly NavigationPath path = new();
    private float tempTime;

    /// <summary>A step of the way: to a place in auto mode, else in a direction. Called as long as the unit shall move.</summary>
    /// <param name="isSkip">Walks through the place instead of stopping at it.</param>
    public void Move(Vector3 v, bool isSkip) => Move(v, isSkip, isAutoMode);

    /// <summary>A step towards a place by whoever is steered by hand: straight on, or around a pond or a wall that lies between.</summary>
    internal void ComeTo(Vector3 place)
    {
        var isBlocked = nav.IsOnSurface && nav.Ray(place, out _);
        if (!isBlocked)
            RotateTo(place); // nobody runs backwards
        Move(isBlocked ? place : place - Object.Position, false, isBlocked);
    }

    private void Move(Vector3 v, bool isSkip, bool isToPlace)
    {
        if (GameLibrary.isBossChuChang || cs.isDie || GetCurrentHash() == init_Hash || !HasState(run_Hash) || isWaitingRideMsg)
            return;
        if (!CanMoveState())
        {
            GameDebug.Log("停止寻路--------------------", DebugLevel.None);
            Stop(true);
            return;
        }

        nav.Enabled = true;
        nav.AreaMask = moveAreaMask;
        NoteSettingOff();
        Run();
        if (!nav.IsOnSurface)
            return;
        nav.Speed = Pace;
        if (isToPlace)
            WalkTo(v, isSkip);
        else
            WalkOn(v, Time.Delta * Pace);
        Report();
    }

    /// <summary>A step by hand. Who walks straight at something narrow, such as a tower or a heap of crates, takes the short way around it; at a wall one stands.</summary>
    private void WalkOn(Vector3 way, float step)
    {
        const float aims = 0.15f;
        if (nav.HasPath)
            nav.ResetPath();
        if (way == Vector3.Zero)
            return;
        way = Vector3.Normalize(way);
        var before = Walker.Position;
        nav.Move(way * step);
        var moved = BattleUtil.Flat(Walker.Position - before);
        if (cs == CharacterManager.Steered && moved.Length() is var far && far > step * aims && far < step)
            nav.Move(moved * (step / far - 1)); // along a slanting edge one doesn't creep
        if (Vector3.Dot(Walker.Position - before, way) <= step * HeldUp)
            StepAround(before, way, step);
    }

    /// <summary>A step of a skill that carries its caster along. Whoever steers isn't held up by a fire or a tower that stands in its way.</summary>
    internal void Charge(Vector3 step, bool ignoreTerrain)
    {
        var before = Object.Position;
        FastMove(step, ignoreTerrain);
        if (cs != CharacterManager.Steered || !StoryRules.IsStory || step == Vector3.Zero || Vector3.Distance(before, Object.Position) > step.Length() * HeldUp)
            return;
        nav.Enabled = true;
        if (nav.IsOnSurface)
            StepAround(before, Vector3.Normalize(step), step.Length());
    }

    /// <summary>Beyond what is narrow the ground goes on, and the way there isn't much longer.</summary>
    private void StepAround(Vector3 before, Vector3 way, float step)
    {
        const float detour = 1.8f, near = 0.4f, at = 0.01f;
        foreach (var beyond in (ReadOnlySpan<float>)[1.2f, 2, 3])
        {
            if (!Navigation.Nearest(before + way * beyond, out var there, near, nav.AreaMask) || !nav.FindPath(there, path) || path.State != PathState.Complete || path.Length > beyond + detour)
                continue;
            var corner = path.Corners.FirstOrDefault(corner => !BattleUtil.ReachPos(Walker.Position, corner, at), there);
            nav.Move(Vector3.Normalize(BattleUtil.Flat(corner - Walker.Position)) * step);
            return;
        }
    }

    /// <summary>Nobody is steered into an enemy as large as a hero or larger: the way leads along his side.</summary>
    internal Vector3 AroundLargeOnes(Vector3 way)
    {
        if (SceneBaseManager.instance.Alive() is not { } scene)
            return way;
        way = Vector3.Normalize(way);
        foreach (var unit in scene.enemy)
        {
            if (!unit.IsStanding() || Girth(unit) is var body && body < LargeBody || SceneBaseManager.IsCarried(Object))
                continue;
            var there = (unit.Object.Position - Object.Position) with { Y = 0 };
            var far = there.Length();
            if (far < 0.01f || far > body + nav.Radius || Vector3.Dot(way, there) <= 0)
                continue;
            var side = Maths.RightOf(there) / far;
            way = Vector3.Dot(way, side) < 0 ? -side : side;
        }

        return way;
    }

    /// <summary>The radius that one sees; for the rules large guests are as narrow as anybody.</summary>
    internal static float Girth(CharacterState unit)
    {
        const float large = 1.6f, share = 0.3f, most = 1;
        var height = ThirdCamera.HeightOf(unit.Object);
        return Math.Max(GameLibrary.GetExtendDis(unit), height < large ? 0 : Math.Min(height * share, most));
    }

    /// <summary>Whoever is steered by hand, and has leapt into a boss or was stepped on by him, comes out on this side: nobody sees a hero in there.</summary>
    private void StepOut()
    {
        const float pace = 3;
        if (isAutoMode || cs == null || cs != CharacterManager.playerCS || cs.isDie || GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } boss
            || GetCurrentState() is SkillStatus.skill1 or SkillStatus.skill2 or SkillStatus.skill3 or SkillStatus.skill4
            || ThirdCamera.instance.Alive() is not { } camera)
            return;
        var far = ((Object.Position - boss.Object.Position) with { Y = 0 }).Length();
        var step = -camera.IntoPicture * (pace * Time.Delta);
        if (far < Girth(boss) && !SceneBaseManager.IsCarried(Object))
            Glide(step);
    }

    public void Approaching(Vector3 targetPos, float stopDistance)
    {
        if (CanMoveState())
            Move(targetPos, false);
        else
            Stop(false);
    }

    public void Stop(bool ischangeState)
    {
        PlayRunMusic(false);
        if (nav.HasPath)
        {
            nav.Enabled = false;
            nav.Enabled = true;
        }
        else
        {
            nav.IsStopped = true;
        }

        Prepare(ischangeState);
    }

    public override void Hit()
    {
        if (cs.isDie || GameLibrary.isMoba)
            return;
        base.Hit();
        Stop(true);
    }

    public void RotateTo(Vector3 v)
    {
        if (CanMoveState())
            Walker.FaceTo(v);
    }

    public void Rotation(Vector3 v) => Object.LocalAngles = v;

    /// <summary>Puts the unit elsewhere in one step, as spells and blows do. Then its agent sleeps until it moves again.</summary>
    public void FastMove(Vector3 v, bool ignoreTerrain)
    {
        if (cs.isDie)
            return;
        nav.Enabled = true;
        if (!nav.IsOnSurface)
            return;
        nav.AreaMask = ignoreTerrain ? skillAreaMask : moveAreaMask;
        if (ignoreTerrain && cs.IsSpellBoundToTarget)
        {
            nav.FindPath(Object.Position + v, path);
            if (path.State != PathState.Complete)
            {
                nav.Enabled = false;
                Object.Position += v;
                return;
            }
        }

        NormalFastMove(v);
    }

    /// <summary>A thing that has been put there and that no map knows of: one goes round it, not through it.</summary>
    public void GoRound(Vector3 place, float wide)
    {
        const float clearly = 0.3f;
        var off = BattleUtil.Flat(Object.Position - place);
        if (off.Length() is not (> 0.01f and var far) || far >= wide)
            return;
        var (away, side) = (off / far, Maths.RightOf(off / far));
        Glide((away + (Vector3.Dot(Object.Forward, side) < -clearly ? -side : side)) * (wide - far));
    }

    /// <summary>A step that nobody has walked: a blow takes them to whom they strike, or something pushes them aside. For whoever steers it ends at the rim of marked ground.</summary>
    public void Glide(Vector3 step)
    {
        if (!CharacterManager.IsHeldAtRim(cs, step))
            FastMove(step, false);
    }

    /// <summary>The entry of a unit that has just been placed.</summary>
    public void PlayInitAnimator()
    {
        Init();
        if (cs.emission != null)
            cs.emission.PlayInitEffect();
    }

    /// <summary>What the unit's movement says that it is doing.</summary>
    public SkillStatus GetCurrentState() => StateName() switch
    {
        "Attack1" => SkillStatus.attack1,
        "Attack2" => SkillStatus.attack2,
        "Attack3" => SkillStatus.attack3,
        "Skill1" or "Skill102" => SkillStatus.skill1,
        "Skill2" or "Skill202" => SkillStatus.skill2,
        "Skill3" or "Skill302" => SkillStatus.skill3,
        "Skill4" or "Skill402" => SkillStatus.skill4,
        "Prepare" => SkillStatus.prepare,
        "Run" => SkillStatus.run,
        "Hit" => SkillStatus.hit,
        "Gather" => SkillStatus.gather,
        _ => SkillStatus.idle,
    };

    /// <summary>The unit is striking or casting.</summary>
    public bool CheckPlayerSkillState() =>
        StateName() is "Attack1" or "Attack2" or "Attack3" or "Skill1" or "Skill2" or "Skill202" or "Skill3" or "Skill4";

    public bool CheckPlayerPrePareState() => StateName() == "Prepare";

    private void WalkTo(Vector3 place, bool isSkip)
    {
        nav.IsStopped = false;
        var way = place - nav.Object.Position;
        if (isSkip && way != Vector3.Zero)
            place += Vector3.Normalize(way) * 0.1f;
        else if (!isSkip)
            nav.StoppingDistance = 0.1f;
        nav.SetDestination(place);
        if (cs == CharacterManager.playerCS)
            CharacterManager.HeroMoved?.Invoke();
    }

    /// <summary>Lands where an edge of the ground stops the unit; stays where it is when a wall stands at the goal.</summary>
    private void NormalFastMove(Vector3 v)
    {
        var target = Object.Position + v;
        var landing = nav.Ray(target, out var hit) ? hit.Position : target;
        if (Physics.CheckSphere(target, nav.Radius / 2, WallMask))
            return;
        nav.Enabled = false;
        Object.Position = landing;
    }

    /// <summary>Others learn where the player is.</summary>
    private void Report()
    {
        tempTime += Time.Delta;
        if (tempTime <= ReportSeconds)
            return;
        tempTime = 0;
        if (cs == CharacterManager.playerCS)
            ClientSendDataMgr.GetSingle().GetWalkSend().SendSelfPos();
    }
}
