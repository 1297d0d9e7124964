using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A trap of a level. It waits, works for a while, rests, and works again; whoever walks in while it works gets its buffs until
/// they leave. Its looks are its children, its body lies on the object itself.
/// </summary>
public abstract class TrapBaseScript : Component
{
    private const int HitShake = 3;

    private readonly List<SkillBuff> _buffs = [];
    private (long Id, float Seconds)[] _addState = [];
    private float _Cd, _DuringTime, _DelayTime, time;
    private ColliderDetect? _cd;
    private bool isFirst;

    /// <summary>Whom it holds now.</summary>
    protected List<CharacterState> _Mcs { get; } = [];

    /// <summary>Strength of its buffs, or how much of their health it costs those whom it hurts, in percent.</summary>
    protected float _buffValue { get; private set; }

    protected bool isRuning { get; private set; }

    /// <summary>What is heard when it has caught a hero.</summary>
    public string Signal { get; set; } = "";

    /// <summary>Makes the trap of a kind; none for kinds that don't exist.</summary>
    public static TrapBaseScript? Make(int kind, SceneObject trap) => kind switch
    {
        1 => trap.AddComponent<SandTrap>(),
        2 => trap.AddComponent<LuoshiTrap>(),
        3 => trap.AddComponent<NujianTrap>(),
        _ => null,
    };

    /// <param name="addstate">Buffs with their seconds.</param>
    /// <param name="cd">Seconds of rest; 0 to work a single time.</param>
    /// <param name="duringtime">Seconds of work; 0 to work for good.</param>
    /// <param name="delayTime">Seconds before it first works.</param>
    public void Init(ColliderDetect body, (long Id, float Seconds)[] addstate, float cd, float duringtime, float buffValue,
        float delayTime)
    {
        (_cd, _addState, _Cd, _DuringTime, _buffValue, _DelayTime) = (body, addstate, cd, duringtime, buffValue, delayTime);
        (body.onTriggerEnterEvent, body.onTriggerExitEvent) = (OnTrapEnter, OnTrapExit);
        ShowOrHideChild(false);
    }

    /// <summary>Somebody has walked in while it works.</summary>
    protected virtual void TrigerEventEnter(CharacterState unit) { }

    protected virtual void TrigerEventExit(CharacterState unit) { }

    /// <summary>It works again after a rest, or rests.</summary>
    protected virtual void OnPhase(bool works) { }

    protected void ShowOrHideChild(bool isShown)
    {
        foreach (var look in Object.Children)
            look.Active = isShown;
    }

    /// <summary>Costs a unit some of the health that it has left, in percent.</summary>
    protected void HitDamage(CharacterState cs, float value, bool isShake)
    {
        FightSounds.Tell(Signal, cs);
        cs.SkinSlish();
        cs.Hp((int)(value / 100 * cs.currentHp), HUDType.DamageEnemy, true, null, false);
        if (isShake)
            cs.ShakeAction(HitShake);
    }

    protected override void OnFrame()
    {
        if (_DelayTime >= 0)
        {
            _DelayTime -= Time.Delta;
            return;
        }

        if (!isFirst)
        {
            ShowOrHideChild(true);
            (isFirst, isRuning) = (true, true);
        }

        var length = isRuning ? _DuringTime : _Cd;
        if (length <= 0 || (time += Time.Delta) < length)
            return;
        (time, isRuning) = (0, !isRuning);
        OnPhase(isRuning);
    }

    protected override void OnDestroyed()
    {
        if (_cd != null)
            (_cd.onTriggerEnterEvent, _cd.onTriggerExitEvent) = (null, null);
    }

    private void OnTrapEnter(SceneObject other)
    {
        if (!isRuning || other.Tag != "Player" || other.GetComponent<CharacterState>() is not { isDie: false } unit)
            return;
        foreach (var (id, seconds) in _addState)
        {
            if (SkillBuffManager.GetInst().AddBuffs(_buffValue, id, seconds, unit, null, null, 1, true) is { } buff)
                _buffs.Add(buff);
        }

        if (!_Mcs.Contains(unit))
            _Mcs.Add(unit);
        TrigerEventEnter(unit);
    }

    private void OnTrapExit(SceneObject other)
    {
        if (other.Tag != "Player" || other.GetComponent<CharacterState>() is not { } unit)
            return;
        var manager = SkillBuffManager.GetInst();
        foreach (var buff in manager.GetSkillBuffListByCs(unit).FindAll(_buffs.Contains))
        {
            manager.RemoveCalculateCurTargetProp(unit, buff);
            _buffs.Remove(buff);
        }

        _Mcs.Remove(unit);
        TrigerEventExit(unit);
    }
}

/// <summary>Soft ground: draws whoever walked in towards its middle as long as it works. They get out while it rests.</summary>
public sealed class SandTrap : TrapBaseScript
{
    private const float Pull = 1.2f;

    private readonly List<CharacterState> drawn = [];
    private float speed;

    protected override void TrigerEventEnter(CharacterState unit)
    {
        FightSounds.Tell(Signal, unit);
        speed = unit.moveSpeed * Pull;
        if (!drawn.Contains(unit))
            drawn.Add(unit);
    }

    protected override void TrigerEventExit(CharacterState unit) => drawn.Remove(unit);

    protected override void OnFrame()
    {
        base.OnFrame();
        for (var i = drawn.Count - 1; i >= 0 && isRuning; i--)
        {
            if (drawn[i] == null || drawn[i].isDie)
                drawn.RemoveAt(i);
            else
                drawn[i].Object.Position = Maths.Lerp(drawn[i].Object.Position, Object.Position, speed * Time.Delta);
        }
    }
}

/// <summary>Something falls a second after each rest, and hurts those who stand below.</summary>
public sealed class LuoshiTrap : TrapBaseScript
{
    private const float FallSeconds = 1, Reach = 1;

    private readonly List<Collider> below = [];

    protected override void OnPhase(bool works)
    {
        ShowOrHideChild(works);
        if (works)
            CDTimer.GetInstance().AddCD(FallSeconds, (_, _) => GetDamageRange());
    }

    private void GetDamageRange()
    {
        if (this == null)
            return;
        Physics.OverlapSphere(Object.Position, Reach, GameLibrary.GetAllLayer, below);
        foreach (var body in below)
        {
            if (body.Object.Tag == "Player" && body.GetComponent<CharacterState>() is { isDie: false } unit)
                HitDamage(unit, _buffValue, true);
        }
    }
}

/// <summary>Darts, steam: hurts whoever walks in while it works.</summary>
public sealed class NujianTrap : TrapBaseScript
{
    protected override void OnPhase(bool works) => ShowOrHideChild(works);

    protected override void TrigerEventEnter(CharacterState unit) => HitDamage(unit, _buffValue, false);
}
