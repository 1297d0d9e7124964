using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Says that something large is coming.</summary>
public sealed class BossWarning : Component
{
    public void ShowWarning(float time)
    {
        if (GetComponent<FadeTween>() is not { } fade)
            return;
        Headlines.Take(Object, time);
        Object.Active = true;
        FightSounds.Say("big-one");
        fade.PlayForward();
        CallLater(fade.PlayReverse, time);
    }
}

/// <summary>The red corners of low health: they beat as long as they are shown.</summary>
public sealed class BloodScreen : Component
{
    public static BloodScreen? Instance { get; private set; }

    protected override void OnCreated() => Instance = this;

    protected override void OnEnabled() => GetComponent<FadeTween>()?.PlayForward();
}
