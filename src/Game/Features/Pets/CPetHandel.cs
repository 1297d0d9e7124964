/*
 * Takes the server's replies about pets and carries them into the one shared PetModel, and now and
 * then opens a panel or shows a tip. RegistAllHandle ties message ids to handler methods. A
 * typical handler asks Succeeded first, then reads packet.data through the small helpers (Text,
 * Int, Map, Things), finds the pet by its instance id and changes that object in place. Read is
 * the common way from a pet's map to a PetInfo, both for new pets (NewPet) and for known ones
 * (Refresh). Lead is the common way to name a leader, and it keeps the pet's own flag and the
 * model's main pet fields together.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about pets and mounts.</summary>
public sealed partial class CPetHandel(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>
    /// Language keys for OnPets_awake_ret: NoBetter is the tip when the result is not taken over,
    /// PetPower the caption of the change in fight score.
    /// </summary>
    private const string NoBetter = "CW_CW_051";
    private const string PetPower = "CW_CW_052";

    private static PetModel Model => PetModel.Instance;

    /// <summary>
    /// Binds message ids to their handlers. A handler added to this class needs its own line here,
    /// since nothing else in this method finds it by name.
    /// </summary>
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.pet_query_list_ret, HaveMountOrPetResult);
        RegistHandle(MessageID.pet_change_status_ret, ChangeMountOrPetStateResult);
        RegistHandle(MessageID.pet_update_mounts_list_ret, UpdateMountInfoResult);
        RegistHandle(MessageID.pet_set_defend_status_ret, UseMountOrPetResult);
        RegistHandle(MessageID.mount_vail_defend_status_ret, UnUseMountResult);
        RegistHandle(MessageID.pets_query_list_ret, OnPets_query_list_ret);
        RegistHandle(MessageID.pets_cookie_ui_ret, OnPets_cookie_ui_ret);
        RegistHandle(MessageID.pets_buy_cookie_ret, OnPets_buy_cookie_ret);
        RegistHandle(MessageID.pets_common_info_ret, OnPets_common_info_ret);
        RegistHandle(MessageID.pets_modify_name_ret, OnPets_modify_name_ret);
        RegistHandle(MessageID.pets_perch_on_ret, OnPets_perch_on_ret);
        RegistHandle(MessageID.pets_perch_off_ret, OnPets_perch_off_ret);
        RegistHandle(MessageID.pets_perch_leader_ret, OnPets_perch_leader_ret);
        RegistHandle(MessageID.pets_lock_ret, OnPets_lock_ret);
        RegistHandle(MessageID.pets_eat_exp_ret, OnPets_eat_exp_ret);
        RegistHandle(MessageID.pets_bron_ret, OnPets_bron_ret);
        RegistHandle(MessageID.pets_resolve_ret, OnPets_resolve_ret);
        RegistHandle(MessageID.pets_awake_ret, OnPets_awake_ret);
        RegistHandle(MessageID.pets_train_up_ret, Pets_train_up_ret);
        RegistHandle(MessageID.pets_train_reborn_ret, Pets_train_reborn_ret);
        RegistHandle(MessageID.pets_train_upstar_ret, Pets_train_upstar_ret);
        RegistHandle(MessageID.pets_equipment_ret, Pets_equipment_ret);
        RegistHandle(MessageID.pets_star_info_ret, Pets_star_info_ret);
        RegistHandle(MessageID.pets_train_save_ret, Pets_train_save_ret);
        RegistHandle(MessageID.pets_resolve_preview_ret, Pets_resolve_preview_ret);
    }

    /// <summary>Takes over what the server told of a pet. Learned things that it left out stay.</summary>
    public void GetPetInfo(JsonMap? map, ref PetInfo info) => Read(map, info);

    /// <summary>
    /// Overwrites the pet from the map. A number that the map leaves out becomes 0 and skills
    /// become null, so the map must describe the whole pet: one with just a new level would wipe
    /// the talents and the fight score. Passive skills are the exception and stay when they are
    /// left out. A null map changes nothing.
    /// </summary>
    private static void Read(JsonMap? map, PetInfo info)
    {
        if (map == null)
            return;
        info.petId = AscertainUtil.TryGetLong(map, "petId", 0);
        info.serverId = AscertainUtil.TryGetString(map, "petInstanceId", "");
        info.Name = AscertainUtil.TryGetString(map, "name", "");
        info.lv = AscertainUtil.TryGetShort(map, "lv", 0);
        info.renameNum = AscertainUtil.TryGetByte(map, "renameNum", 0);
        // The server tells flags as numbers, and 1 alone means yes. A missing flag reads as 0 and
        // so as no.
        info.isLock = Int("lockStatus") == 1;
        info.isPerch = Int("perchStatus") == 1;
        info.isTeam = Int("teamLeader") == 1;
        info.skills = AscertainUtil.TryGetLongArr(map, "petSkill", null);
        info.star = AscertainUtil.TryGetByte(map, "star", 0);
        info.trainNum = AscertainUtil.TryGetShort(map, "trainNum", 0);
        (info.currExp, info.expPool, info.fightScore) = (Int("exp"), Int("expPool"), Int("fightScore"));
        (info.hpTalent, info.hp, info.hpExt) = (Int("hpTalent"), Int("hp"), Int("hpExt"));
        (info.attackTalent, info.attack, info.attackExt) = (Int("attackTalent"), Int("attack"), Int("attackExt"));
        (info.magicTalent, info.magic, info.magicExt) = (Int("magicTalent"), Int("magic"), Int("magicExt"));
        (info.armorTalent, info.armor, info.armorExt) = (Int("armorTalent"), Int("armor"), Int("armorExt"));
        (info.magicResistTalent, info.magicResist, info.magicResistExt) =
            (Int("magicResistTalent"), Int("magicResist"), Int("magicResistExt"));
        // A missing or unreadable list keeps the skills already learned, while a list that is
        // there replaces them whole, even when it is empty. Each id becomes its own ItemData.
        if (map.ContainsKey("passivity") && AscertainUtil.TryGetLongArr(map, "passivity", null) is { } learned)
            info.passivitySkills = [.. learned.Select(static id => new ItemData(id))];

        // Hides the class's own Int inside this method, so that the calls above read from this
        // pet's map and not from the top of the packet.
        int Int(string key) => AscertainUtil.TryGetInt(map, key, 0);
    }

    /// <summary>
    /// Gives a pet that is not in the model until the caller puts it there. A null map gives a
    /// PetInfo with its starting values, not null.
    /// </summary>
    private static PetInfo NewPet(JsonMap? map)
    {
        var pet = new PetInfo();
        Read(map, pet);
        return pet;
    }

    private static string Text(CReadPacket packet, string key) => AscertainUtil.TryGetString(packet.data, key, "");

    private static int Int(CReadPacket packet, string key) => AscertainUtil.TryGetInt(packet.data, key, 0);

    /// <summary>
    /// Needs packet.data, so call it after Succeeded or a null check. A missing key or a value that
    /// is not a map gives null, which Read and Refresh accept.
    /// </summary>
    private static JsonMap? Map(CReadPacket packet, string key) => packet.data!.GetValueOrDefault(key) as JsonMap;

    /// <summary>A list's objects; null when there is no list. An empty one says nothing of what it would hold.</summary>
    private static JsonMap[]? Maps(CReadPacket packet, string key) => packet.data!.GetValueOrDefault(key) switch
    {
        JsonMap[] maps => maps,
        Array { Length: 0 } => [],
        _ => null,
    };

    /// <summary>Things and their counts.</summary>
    private static List<ItemData>? Things(CReadPacket packet, string list, string id, string count) =>
        Maps(packet, list)?.Select(told =>
            new ItemData(AscertainUtil.TryGetLong(told, id, 0)) { Count = AscertainUtil.TryGetInt(told, count, 0) }).ToList();

    /// <summary>
    /// Looks for the id at the top of the packet, whereas Refresh takes it from the nested pet map.
    /// Null means that the model has no such pet, and callers then skip the change.
    /// </summary>
    private static PetInfo? PetOf(CReadPacket packet) => Model.Find(Text(packet, "petInstanceId"));

    /// <summary>The pet that a reply describes, brought up to date.</summary>
    private static PetInfo? Refresh(CReadPacket packet)
    {
        // Changes the PetInfo that the model already holds, so whoever keeps a reference to it
        // sees the new values. A pet that is unknown to the model is not added, and the caller
        // gets null.
        var map = Map(packet, "pet");
        var pet = map == null ? null : Model.Find(AscertainUtil.TryGetString(map, "petInstanceId", ""));
        if (pet != null)
            Read(map, pet);
        return pet;
    }

    /// <summary>
    /// Opens the reward panel when at least one thing came. The whole list is handed over as a
    /// single argument, so the panel gets one list and not one argument per thing.
    /// </summary>
    private static void ShowGifts(CReadPacket packet)
    {
        if (Things(packet, "consumables", "itemId", "val") is { Count: > 0 } things)
            Control.ShowGUI(UIPanelID.UITaskRewardPanel, [things]);
    }

    private static bool OnPets_query_list_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // An empty list clears the pets, but a reply without a list keeps the old ones. The pets
        // are built anew, so a PetInfo taken from the former list is no longer the one that later
        // replies change.
        if (Maps(packet, "pets") is { } pets)
            Model.petInfos = [.. pets.Select(NewPet)];
        // Set even when the reply had no list: the question has been answered either way.
        Model.isAreadGetPetList = true;
        return true;
    }

    /// <summary>
    /// Appends the told pet to the list, so the pets already there keep their objects.
    /// </summary>
    private static bool OnPets_bron_ret(CReadPacket packet)
    {
        if (packet.data != null)
            Model.petInfos.Add(NewPet(Map(packet, "pet")));
        return false;
    }

    private static bool OnPets_common_info_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Both arrays fall back to null when the reply lacks them, so readers must be ready for
        // that.
        Model.awakenItemIDs = AscertainUtil.TryGetIntArr(packet.data, "itemIds", null);
        Model.awakenItemNum = AscertainUtil.TryGetIntArr(packet.data, "itemVals", null);
        (Model.foodGreen, Model.foodBlud, Model.foodPurple) =
            (Int(packet, "foodGreen"), Int(packet, "foodBlud"), Int(packet, "foodPurple"));
        return true;
    }

    private static bool OnPets_eat_exp_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // This is the new stock and not the amount eaten: with 10 in stock and num 7, the counter
        // becomes 7. itemType picks which of the three counters takes it, and another type leaves
        // all three alone.
        var count = Int(packet, "num");
        switch (Int(packet, "itemType"))
        {
            case 1: Model.foodGreen = count; break;
            case 2: Model.foodBlud = count; break;
            case 3: Model.foodPurple = count; break;
        }

        // The fed pet comes along with its new level and experience, and is updated in place.
        Refresh(packet);
        return true;
    }

    private static bool OnPets_lock_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (PetOf(packet) is { } pet)
            pet.isLock = Text(packet, "lockStatus") == "1";
        return true;
    }

    private static bool OnPets_modify_name_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var (id, name) = (Text(packet, "petInstanceId"), Text(packet, "newName"));
        // The returned value is not used. The call stands before the comparison because that reads
        // mainServerID.
        Model.GetMainServerID();
        // An unset leader id must not count as a match, hence the first test. For the leader the
        // name is kept a second time in the model, and the companion walking with the player
        // carries it too. All of these have to change together with the pet in the list.
        if (!string.IsNullOrEmpty(Model.mainServerID) && Model.mainServerID == id)
        {
            Model.mainPetName = name;
            // The player, its pet or the pet's Pet_AI may be absent, for instance when no
            // companion is out. The name in the model is enough then.
            if (CharacterManager.playerCS.Alive()?.pet.Alive()?.GetComponent<Pet_AI>() is { } companion)
                companion.ChangePetName(name);
        }

        if (Model.Find(id) is { } pet)
            (pet.Name, pet.renameNum) = (name, AscertainUtil.TryGetByte(packet.data, "renameNum", 0));
        return true;
    }

    /// <summary>
    /// Makes the pet the leader, in its own flag and in the model's main pet fields. It does not
    /// take the flag from a former leader, which is up to the caller. With null, when the reply
    /// names no pet that the model knows, the present leader stays.
    /// </summary>
    private static void Lead(PetInfo? pet)
    {
        if (pet == null)
            return;
        pet.isTeam = true;
        (Model.mainServerID, Model.mainPetName) = (pet.serverId, pet.Name);
        Model.mainPetID = pet.petId;
    }

    private static bool OnPets_perch_on_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (PetOf(packet) is { } pet)
            pet.isPerch = true;
        // The reply names the leader separately, since the pet sent out need not be the one that
        // leads.
        Lead(Model.Find(Text(packet, "leaderInsId")));
        return true;
    }

    private static bool OnPets_perch_off_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (PetOf(packet) is { } pet)
        {
            // The main pet is cleared before Lead runs below. If the reply names a new leader,
            // Lead fills the id in again; if not, it stays 0. The other way round, the new
            // leader's id would be lost.
            if (pet.isTeam)
                Model.mainPetID = 0;
            (pet.isPerch, pet.isTeam) = (false, false);
            CharacterManager.playerCS.Alive()?.HidePet();
        }

        Lead(Model.Find(Text(packet, "leaderInsId")));
        return true;
    }

    private static bool OnPets_perch_leader_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Lead(Model.Find(Text(packet, "leaderInsId")));
        if (Model.Find(Text(packet, "oldLeaderInsId")) is { } old)
            old.isTeam = false;
        return true;
    }

    /// <summary>A pet has awoken, or would have become worse and stays as it was. The player sees both.</summary>
    private static bool OnPets_awake_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The old state is read into a separate object. Refresh overwrites the model's pet in
        // place, so a reference to that pet could not serve as the "before" side of the
        // comparison.
        var before = NewPet(Map(packet, "oldPet"));
        var isBetter = Int(packet, "isUp") == 1;
        // When the pet got better, the model's own pet is updated and shown. If it is not in the
        // model, or the result was worse, a separate object is built just for showing, and so a
        // worse result never reaches the model here.
        var after = (isBetter ? Refresh(packet) : null) ?? NewPet(Map(packet, "pet"));
        if (!isBetter)
            Control.Tip(FerrowUtil.GetLanguageConfigValue(NoBetter));
        // A page that is already open is filled again instead of being opened a second time.
        if (UIPetItemDesCtrl.instacnce.Alive() is { } page)
            page.ReFresh(before, after);
        else
            Control.ShowGUI(UIPanelID.UIPetItemDes, [before, after]);
        // Tells the change in fight score, say from 1200 to 1350. A result that was not taken over
        // changed nothing, so it is left out.
        if (isBetter)
            FightTipModel.Instance.InitUI(before.fightScore, after.fightScore, FerrowUtil.GetLanguageConfigValue(PetPower));
        return true;
    }

    /// <summary>
    /// Without the key the former preview stays and the reply counts as not handled. If the key is
    /// there but holds no list, the preview becomes an empty list and not null.
    /// </summary>
    private static bool Pets_resolve_preview_ret(CReadPacket packet)
    {
        if (!Succeeded(packet) || !packet.data!.ContainsKey("consumables"))
            return false;
        Model.consumables = Things(packet, "consumables", "itemId", "val") ?? [];
        return true;
    }

    private static bool OnPets_resolve_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The pet is taken out of the model before the gifts are shown, so the reward panel opens
        // over a list that no longer has it.
        if (PetOf(packet) is { } pet)
            Model.petInfos.Remove(pet);
        ShowGifts(packet);
        return true;
    }
}
