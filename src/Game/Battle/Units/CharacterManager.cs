using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's side of the world: whom the player controls, and how commands reach them.</summary>
public sealed partial class CharacterManager : Component
{
    /// <summary>Long enough to read a line in the middle of a fight.</summary>
    private const float TipSeconds = 3.5f;

    public static CharacterManager? instance;

    /// <summary>The unit that the player controls.</summary>
    public static CharacterState? playerCS;

    /// <summary>The player has given the hero an order: whoever was leading them stops.</summary>
    public static Action? OrderGiven;

    /// <summary>The hero moves or strikes: this is no moment to get on a mount.</summary>
    public static Action? HeroMoved;

    public static SceneObject? player => playerCS.Alive()?.Object;

    public static bool PlayerAlive => playerCS.IsStanding();

    /// <summary>The hero is in the player's own hands, not on auto.</summary>
    public static bool IsSteered => Steered is not null;

    /// <summary>The hero in the player's own hands; none on auto.</summary>
    public static CharacterState? Steered => playerCS.Alive() is { isDie: false, pm.isAutoMode: false } hero ? hero : null;

    public static CharacterManager GetOrCreate() => instance.Alive() ?? new SceneObject("Character").AddComponent<CharacterManager>();

    /// <summary>The unit that stands for a key on the shared maps, the player's own among them.</summary>
    public static CharacterState? UnitOf(long key) => key == playerData.GetInstance().selfData.keyId
        ? playerCS.Alive()
        : playerData.GetInstance().NearRIarr.GetValueOrDefault(key)?.RoleObj.Alive()?.GetComponent<CharacterState>();

    /// <summary>Before a long way the hero gets on the mount that the player has chosen.</summary>
    public static void CheckPlayerCanRide()
    {
        if (playerCS.Alive()?.pm is not { isRiding: false } motion || MountAndPetNodeData.Instance.currentMountID is not (> 0 and var mount) || !motion.CanRide())
            return;
        ClientSendDataMgr.GetSingle().GetPetSend().SendChangeMountOrPetState(C2SMessageType.ActiveWait, 2, mount, 1);
        motion.Ride(true, mount, false);
    }

    /// <summary>A step of the player's unit: a direction, or a place in auto mode.</summary>
    public void PlayerMove(Vector3 v)
    {
        if (PlayerAlive)
            playerCS!.pm?.Move(v, false);
    }

    public void PlayerStop()
    {
        if (PlayerAlive)
            playerCS!.pm?.Stop(true);
    }

    /// <summary>Tells the player something: in a fight where hints stand, else as a short message.</summary>
    /// <param name="holds">Whether it is still true: else it goes.</param>
    /// <param name="isAnswer">It tells why something that the player has pressed can't be done: that doesn't wait.</param>
    public void ShowTip(string str, Func<bool>? holds = null, bool isAnswer = false)
    {
        if (!isAnswer && holds is not null && StoryRules.IsStory && SceneUIManager.instance.Alive() is { Deeds: not null })
        {
            DeedLine.Begin(new ShortDeed(str, 2 * TipSeconds, holds));
            return;
        }

        if ((isAnswer ? FightWords.Warn(str, TipSeconds, holds) : FightWords.Ask(str, TipSeconds, holds)) is null)
            Control.Tip(str);
    }

    protected override void OnCreated() => instance = this;
}
