using Harbour.Engine;

namespace Harbour.Game;

// A fight is to be seen, not its buttons: what has to wait is pale, and what can't be used, or what one has never wanted, isn't there.
public sealed partial class FightTouch
{
    /// <summary>While nobody may fight one runs, and sees where to; else only what waits steps back, and what frames it.</summary>
    private const float Locked = 0, Waiting = 0.75f, WaitingFrame = 0.4f, OrderFrame = 0.8f;

    private const float FadeSeconds = 0.25f;

    /// <summary>What isn't needed as a fight begins was never there: it doesn't fade out.</summary>
    private bool hasBegun;

    /// <summary>What was needed a moment ago is still there, so that nothing flickers.</summary>
    private const float Lingers = 3;

    /// <summary>Friends so far away don't fight beside the hero.</summary>
    private const float FarOff = 7;

    private float focusUntil, gatherUntil;

    /// <summary>Nobody has struck for so long: the way to the next fight has begun, or healing is near.</summary>
    private const float QuietFor = 2.5f;

    /// <summary>It comes to blows, and the player looks at nothing else.</summary>
    internal static bool IsInTheThick => QuietIn > CharacterState.SecondsOfFight - QuietFor;

    /// <summary>The last foe has fallen: there is nothing left to press, and one looks at that. Stragglers who come later count only when they are near.</summary>
    internal static bool IsDecided => _instance.Alive() is { isDecided: true };

    private bool isDecided;

    private bool LooksDecided() => SceneBaseManager.instance.Alive() is { isFinish: true } scene && !scene.enemy.Exists(foe => foe.IsStanding()
        && (!isDecided || CharacterManager.playerCS.Alive() is { } hero && BattleUtil.ReachPos(foe.Object.Position, hero.Object.Position, FarOff)));

    private void ShowRest()
    {
        isDecided = LooksDecided() || SceneBaseManager.GuestHasAllHeWants;
        var sockets = Object.Find("Sockets").Alive()?.Children;
        Fade(attack, isLock ? Locked : 1);
        for (var i = 0; i < skillBtns.Length; i++)
        {
            if (skillBtns[i].Alive() is not { } button)
                continue;
            var waits = button.isCD && !button.IsComing || IsOff(button);
            Fade(button, isLock ? Locked : button == skillRestore ? HealingShows : waits ? Waiting : 1);
            if (i < Skills && sockets?.ElementAtOrDefault(i)?.GetComponent<Widget>() is { } socket)
                Fade(socket, isLock ? Locked : waits ? WaitingFrame : 1);
        }

        if (GetComponent<Panel>() is { } panel && !BattleKind.Running.IsWatched)
            panel.Alpha = Maths.MoveTowards(panel.Alpha, IsDecided ? 0 : 1, Time.RealDelta / FadeSeconds);
        ShowOrders();
        ShowBell();
        CloseRanks();
        hasBegun = true;
    }

    /// <summary>"Focus" is for when there is a choice, and "Gather" for when friends are in danger or far off: so long, and a moment longer.
    /// In the first two chapters friends know by themselves: there one sees the two only if one uses them. Their keys always work. While a bell is heard its picture stands there.</summary>
    private void ShowOrders()
    {
        if (SceneBaseManager.instance.Alive() is not { } scene || CharacterManager.playerCS.Alive() is not { } hero)
            return;
        var foes = scene.enemy.Count(static foe => foe.IsStanding());
        var strayed = scene is HeroTeamScene team && team.mCurHero.Exists(friend => friend != hero && !friend.isDie && friend.Object.ActiveInTree
            && (!BattleUtil.ReachPos(friend.Object.Position, hero.Object.Position, FarOff) || EffectBossWarn.IsMarkedFor(friend, friend.Object.Position)));
        Need(ref focusUntil, foes > 1);
        Need(ref gatherUntil, foes > 0 && strayed);
        Fade(setFireBtn, Time.Seconds < focusUntil && IsWanted(setFireBtn) ? OrderFrame : 0);
        Fade(clumpBtn, Time.Seconds < gatherUntil && IsWanted(clumpBtn) ? OrderFrame : 0);

        static bool IsWanted(Component? button) => !HomeBell.IsDance && (!StoryRules.IsFirstTwo || button != null && KeyBadge.IsUsed(button.Object));

        static void Need(ref float until, bool isNeeded)
        {
            if (isNeeded)
                until = Time.Seconds + Lingers;
        }
    }

    /// <summary>There is a moment for it in the midst of the fight: the button is there, and one is told.</summary>
    private bool OffersHealing => !isLock && skillRestore.Alive() is { Object.ActiveInTree: true } && CharacterManager.Steered is { HasBreather: true } hero && hero.canRestore();

    /// <summary>Healing is for the wounded. Whoever steers sees it for as long as they are, also while it has to wait: nobody looks for it when they need it.</summary>
    private float HealingShows => OffersHealing ? 1
        : IsInTheThick && !CharacterManager.IsSteered || CharacterManager.playerCS.Alive() is not { } hero || hero.currentHp >= hero.maxHp ? 0
        : skillRestore!.isCD || !hero.MayRest ? Waiting : 1;

    private void Fade(Component? shown, float goal)
    {
        if (shown.Alive()?.GetComponent<Widget>() is { } widget && widget.Alpha != goal)
            widget.Alpha = hasBegun ? Maths.MoveTowards(widget.Alpha, goal, Time.RealDelta / FadeSeconds) : goal;
    }
}
