using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The gate at the end of a run. It shuts behind the hero who has come through.</summary>
public sealed partial class ToEscapeTrigger : Component, ITriggerListener
{
    /// <summary>The hero is through.</summary>
    [NotContent] public Action? OnExitT;

    private BoxCollider? boxCol;
    private SceneObject? effect;
    private NavigationObstacle? navObs;

    protected override void OnStarted()
    {
        (boxCol, effect, navObs) = (GetComponent<BoxCollider>(), Object.Find("Particle System"),
            GetComponent<NavigationObstacle>());
        Shut(false);
    }

    /// <summary>Who turns back on the threshold hasn't come through: the gate stays open.</summary>
    void ITriggerListener.OnTriggerExit(Collider other)
    {
        if (other.Object.Tag != "Player" || boxCol == null || !boxCol.IsTrigger || Object.ToLocal(other.Object.Position).Z <= 0)
            return;
        OnExitT?.Invoke();
        Shut(true);
        if (FightTouch._instance.Alive() is { } controls)
            controls.SetAllBtnLockStatus(false);
    }

    private void Shut(bool isShut)
    {
        if (boxCol != null)
            boxCol.IsTrigger = !isShut;
        if (effect != null)
            effect.Active = isShut;
        if (navObs != null)
            navObs.Enabled = isShut;
    }
}
