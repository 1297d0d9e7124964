using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A pot of tea behind a tower: heals the first hero who needs it, and takes a while to brew again.</summary>
public sealed class MobaAddLife : Component, ITriggerListener
{
    private const float Share = 0.2f;

    /// <summary>Seconds until it is ready.</summary>
    public float refreshTime;
    public SceneObject? showEffect;

    /// <summary>It is ready.</summary>
    public bool isShowing { get; private set; }

    void ITriggerListener.OnTriggerStay(Collider other)
    {
        if (!isShowing || other.GetComponent<CharacterState>() is not { Invincible: false, isDie: false } unit
            || !BattleUtil.IsHeroTarget(unit)
            || unit.currentHp >= unit.maxHp)
            return;
        unit.Hp(-(int)MathF.Ceiling(Share * unit.maxHp), HUDType.Cure, unit.state == Modestatus.Player, null, false);
        Init();
    }

    /// <summary>Begins to brew.</summary>
    public void Init()
    {
        Show(false);
        CallLater(Ready, refreshTime);
    }

    public void Show(bool isShown)
    {
        isShowing = isShown;
        if (showEffect != null)
            showEffect.Active = isShown;
        if (GetComponent<Collider>() is { } body)
            body.Enabled = isShown;
    }

    protected override void OnStarted()
    {
        if (!GameLibrary.CheckSceneType(SceneType.TD))
            Init();
        if (Object.GetComponentAbove<CharacterState>() is { } tower)
            tower.OnDead += _ => End();
    }

    /// <summary>With its tower goes the tea.</summary>
    private void End()
    {
        CancelCalls();
        Show(false);
    }

    private void Ready() => Show(true);
}
