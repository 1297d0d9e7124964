using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A platform of a level: it takes along the player's hero who steps on it, and lets go at the end of its movement.
/// </summary>
public sealed class flyMove : Component, ITriggerListener
{
    private CharacterState? player;

    /// <summary>Nobody is taken along.</summary>
    [Content] public bool returnpos { get; set; }

    /// <summary>Its movement has ended.</summary>
    public void onStopFly()
    {
        if (player == null)
            return;
        player.Object.SetParent(CharacterManager.GetOrCreate().Object);
        player.pm!.nav.Enabled = true;
        player.pm.SetControlSwitch(false);
        player = null;
    }

    void ITriggerListener.OnTriggerEnter(Collider other)
    {
        if (returnpos || player != null || other.Object.Tag != "Player"
            || other.GetComponent<CharacterState>() is not { pm: { } motion } unit)
            return;
        player = unit;
        unit.Object.SetParent(Object);
        motion.nav.Enabled = false;
        motion.SetControlSwitch(true);
        if (GetComponent<Animator>() is { } movement)
            movement.Enabled = true;
        if (GetComponent<SphereCollider>() is { } body)
            body.Enabled = false;
    }
}
