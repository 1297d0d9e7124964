/*
 * Turns calls about pets, mounts and eggs into server messages, each with its own message ID and a
 * map of named values where it needs any. The methods that send return nothing, so a caller can't
 * read an answer from them. Requests about a single pet go through Ask, which fixes the waiting
 * mode, while the two for mounts or pets let the caller choose it. Hatching goes straight to
 * MessageController with a callback that clears PetModel's isShow.
 */
namespace Harbour.Game;

/// <summary>Asks the server about pets and mounts.</summary>
public sealed class CPetSend(ClientSendDataMgr mgr) : CSendBase(mgr)
{
    /// <summary>Asks what the player has: pets (1) or mounts (2).</summary>
    public void SendGetHaveMountOrPetList(C2SMessageType c2sType, int type) =>
        PackNormalKvpAndSend(MessageID.pet_query_list_req, new JsonMap { ["arg1"] = type }, c2sType);

    /// <summary>Calls a pet (1) or mount (2) with state 1, and sends it away with 0.</summary>
    public void SendChangeMountOrPetState(C2SMessageType c2sType, int type, long id, int state) =>
        PackNormalKvpAndSend(MessageID.pet_change_status_req, new JsonMap { ["arg1"] = type, ["arg2"] = id, ["arg3"] = state },
            c2sType);

    public void SendGetPetList() => NormalSend(MessageID.pets_query_list_req, C2SMessageType.ActiveWait);

    /// <summary>Asks when the next free eggs come.</summary>
    public void SendGetPetFodderList() => NormalSend(MessageID.pets_cookie_ui_req, C2SMessageType.ActiveWait);

    /// <summary>Hatches eggs of the harbour (1) or from afar (2), one or ten.</summary>
    public void SendGetPetFodder(byte coinType, byte num, byte free) =>
        MessageController.Instance.Send(MessageID.pets_buy_cookie_req,
            new JsonMap { ["coinType"] = coinType, ["num"] = num, ["free"] = free },
            static () => PetModel.Instance.isShow = false);

    public void SendGetCommonValue() => NormalSend(MessageID.pets_common_info_req, C2SMessageType.ActiveWait);

    /// <summary>
    /// Carries only the ID and no wanted state, so the caller can't say here whether to lock or
    /// unlock.
    /// </summary>
    public void SendLock(string petInstanceId) => Ask(MessageID.pets_lock_req, Of(petInstanceId));

    public void SendChangeName(string petInstanceId, string newName) =>
        Ask(MessageID.pets_modify_name_req, new JsonMap { ["petInstanceId"] = petInstanceId, ["petName"] = newName });

    public void SendUp(string petInstanceId) => Ask(MessageID.pets_perch_on_req, Of(petInstanceId));

    /// <summary>
    /// Has the same values as SendUp; only the message ID tells the server which is meant.
    /// </summary>
    public void SendDown(string petInstanceId) => Ask(MessageID.pets_perch_off_req, Of(petInstanceId));

    public void SendSetTeamLeader(string petInstanceId) => Ask(MessageID.pets_perch_leader_req, Of(petInstanceId));

    public void SendEat(string petInstanceId, long itemId, int num) =>
        Ask(MessageID.pets_eat_exp_req, new JsonMap { ["petInstanceId"] = petInstanceId, ["itemId"] = itemId, ["num"] = num });

    public void SendPets_resolve_req(string petInstanceId, long petSkillId) =>
        Ask(MessageID.pets_resolve_req, new JsonMap { ["petInstanceId"] = petInstanceId, ["petSkillId"] = petSkillId });

    public void SendPets_awake_req(string petInstanceId) => Ask(MessageID.pets_awake_req, Of(petInstanceId));

    /// <summary>
    /// Builds a new map each time, so no two requests share one.
    /// </summary>
    private static JsonMap Of(string petInstanceId) => new() { ["petInstanceId"] = petInstanceId };

    /// <summary>
    /// Changing the mode here affects each request about a single pet, but not those that call
    /// NormalSend.
    /// </summary>
    private void Ask(uint message, JsonMap values) => PackNormalKvpAndSend(message, values, C2SMessageType.ActiveWait);
}

public sealed partial class ClientSendDataMgr
{
    /// <summary>
    /// This Of belongs to the manager and picks the sender by type; it is unrelated to the map
    /// builder above.
    /// </summary>
    public CPetSend GetPetSend() => Of<CPetSend>();
}
