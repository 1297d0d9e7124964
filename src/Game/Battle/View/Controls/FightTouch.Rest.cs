using Harbour.Engine;

namespace Harbour.Game;

// A fight is to be seen, not its buttons: what has to wait is pale, and what can't be used now isn't there.
public sealed partial class FightTouch
{
    /// <summary>While nobody may fight all buttons step back; else only those that wait, and what frames them.</summary>
    private const float Locked = 0.28f, Waiting = 0.75f, WaitingFrame = 0.4f, OrderFrame = 0.8f;

    private const float FadeSeconds = 0.25f;

    /// <summary>Nobody has struck for so long: the way to the next fight has begun, or healing is near.</summary>
    private const float QuietFor = 2.5f;

    /// <summary>It comes to blows, and the player looks at nothing else.</summary>
    internal static bool IsInTheThick => QuietIn > CharacterState.SecondsOfFight - QuietFor;

    /// <summary>The last foe has fallen: there is nothing left to press, and one looks at that.</summary>
    internal static bool IsDecided => SceneBaseManager.instance.Alive() is { isFinish: true } scene && !scene.enemy.Exists(static foe => foe != null && !foe.isDie);

    private void ShowRest()
    {
        var sockets = Object.Find("Sockets").Alive()?.Children;
        Fade(attack, isLock ? Locked : 1);
        for (var i = 0; i < skillBtns.Length; i++)
        {
            if (skillBtns[i].Alive() is not { } button)
                continue;
            var waits = button.isCD || !button.IsEnabled;
            Fade(button, isLock ? Locked : button == skillRestore ? HealingShows : waits ? Waiting : 1);
            if (i < Skills && sockets?.ElementAtOrDefault(i)?.GetComponent<Widget>() is { } socket)
                Fade(socket, isLock ? Locked : waits ? WaitingFrame : 1);
        }

        if (GetComponent<Panel>() is { } panel && !BattleKind.Running.IsWatched)
            panel.Alpha = Maths.MoveTowards(panel.Alpha, IsDecided ? 0 : 1, Time.RealDelta / FadeSeconds);
        Fade(getStarDisBtn, IsInTheThick ? 0 : 1);
        Fade(setFireBtn, OrderFrame);
        Fade(clumpBtn, OrderFrame);
    }

    /// <summary>Healing is for the wounded, and for after the fight.</summary>
    private float HealingShows => healsLater != null ? 1
        : IsInTheThick || CharacterManager.playerCS.Alive() is not { } hero || hero.currentHp >= hero.maxHp ? 0
        : skillRestore!.isCD ? Waiting : 1;

    private static void Fade(Component? shown, float goal)
    {
        if (shown.Alive()?.GetComponent<Widget>() is { } widget && widget.Alpha != goal)
            widget.Alpha = Maths.MoveTowards(widget.Alpha, goal, Time.RealDelta / FadeSeconds);
    }
}
