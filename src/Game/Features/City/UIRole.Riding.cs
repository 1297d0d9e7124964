/*
 * Gets the player on and off a mount by way of a short progress bar. OnRideClick checks what
 * stands in the way, then GetOnOrOff dismounts, breaks off or starts the bar; StartRide fills it
 * step by step and asks the server at the end. CancelRide stops the bar, and is also called when
 * the hero moves.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Getting on a mount takes a moment, in which the player must neither move nor fight.
public sealed partial class UIRole
{
    private const int MountKind = 2;
    private const float Period = 0.005f;
    private const float Step = 0.01f;
    private const float Full = 0.99f;
    private const int HeroCannotRide = 100030;
    private const int HeroFights = 100031;
    private const int HeroIsDead = 100032;

    /// <summary>How far the player is with getting on.</summary>
    public Slider rideBar;

    /// <summary>
    /// True while the bar fills, from the first StartRide call on. Being mounted is a different
    /// state, held in PlayerMotion.isRiding.
    /// </summary>
    private bool riding;

    private static CharacterState? Unit => CharacterManager.playerCS.Alive();

    private static PlayerMotion? Motion => Unit is { } unit ? unit.GetComponent<PlayerMotion>() : null;

    /// <summary>The player has moved or struck: no getting on now.</summary>
    public void CancelRide()
    {
        riding = false;
        rideBar.Object.Active = false;
        CancelCalls(StartRide);
    }

    /// <summary>Ends getting on, and gets the player off.</summary>
    public void CancelRiding()
    {
        if (riding)
            CancelRide();
        // Checked apart from the bar, so a player who is already mounted is taken off as well.
        if (Motion is { isRiding: true } motion)
            Ask(motion, 0);
    }

    private static void Ask(PlayerMotion motion, int state)
    {
        // Marks the request as pending before it goes out. State 1 asks to get on, 0 to get off.
        motion.isWaitingRideMsg = true;
        ClientSendDataMgr.GetSingle().GetPetSend()
            .SendChangeMountOrPetState(C2SMessageType.ActiveWait, MountKind, MountAndPetNodeData.Instance.currentMountID, state);
    }

    /// <summary>Why the player can't ride now: the number of a text, 0 when they can.</summary>
    private static int Hindrance(CharacterState unit, PlayerMotion? motion) =>
        unit.isPlaySkillEffect || motion != null && motion.CheckPlayerSkillState() ? HeroFights : unit.isDie ? HeroIsDead : 0;

    private void OnRideClick()
    {
        if (!CityWays.Enter(Mounts))
            return;
        ClientSendDataMgr.GetSingle().GetPetSend().SendGetHaveMountOrPetList(C2SMessageType.ActiveWait, MountKind);
        if (Unit is not { } unit)
            return;
        var hero = unit.CharData as HeroData ?? player.FindOrNewHeroDataById(GameLibrary.mainPlayer);
        var hindrance = hero.CanRide ? 0 : HeroCannotRide;
        // No mount chosen yet: the panel opens instead, and fighting or death isn't looked at.
        if (hindrance == 0 && MountAndPetNodeData.Instance.currentMountID < 1)
        {
            Global.mountId = 1;
            CityWays.Open(UIPanelID.UIPetAndMountPanel);
            return;
        }

        // Fighting is tested before death, so a dead unit whose skill still plays gets text
        // 100031, not 100032.
        if (hindrance == 0)
            hindrance = Hindrance(unit, Motion);
        if (hindrance != 0)
            CharacterManager.GetOrCreate().ShowTip(TI18N.GetLang(hindrance));
        else if (Motion is { } motion)
            GetOnOrOff(motion);
    }

    private void GetOnOrOff(PlayerMotion motion)
    {
        if (motion.isRiding)
        {
            Ask(motion, 0);
        }
        else if (riding)
        {
            CancelRide();
        }
        else
        {
            rideBar.Object.Active = true;
            rideBar.Value = 0;
            CallEvery(StartRide, 0, Period);
        }
    }

    private void StartRide()
    {
        riding = true;
        // From 0, steps of 0.01 reach 0.99 after about 99 calls, nominally half a second at 0.005
        // s each.
        rideBar.Value += Step;
        if (rideBar.Value < Full)
            return;
        if (Motion is { } motion)
            Ask(motion, 1);
        // Ends the repeated calls; without it the request would be sent again on the next one. It
        // runs even if there is no motion to ask for.
        CancelRide();
    }
}
