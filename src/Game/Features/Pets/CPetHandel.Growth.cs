/*
 * Takes the server's answers about pet training, skills, eggs and mounts, and writes them into
 * Model, the pet concerned or MountAndPetNodeData. Training builds on ReadStars, which loads the
 * stars of one pet; Pets_train_save_ret later updates them in place. The mount handlers keep
 * goMountID and currentMountID and have Rider get on or off to match.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Trainings, skills, eggs and mounts.
public sealed partial class CPetHandel
{
    /// <summary>How messages number the two kinds: the other way round than <see cref="MountAndPet"/>.</summary>
    private const int WirePet = 1;
    private const int WireMount = 2;

    private static MountAndPetNodeData Mounts => MountAndPetNodeData.Instance;

    /// <summary>
    /// Null while the player has no character; the mount ids are then stored without any riding.
    /// </summary>
    private static PlayerMotion? Rider => CharacterManager.playerCS.Alive()?.pm;

    private static bool ReadStars(CReadPacket packet)
    {
        if (Maps(packet, "stars") is not { } stars)
            return false;
        // Only the pet of this message has stars afterwards; those of others are dropped. A
        // message without "stars" has returned above and clears nothing.
        Model.petTrainDetailInfos.Clear();
        var known = Model.petTrainDetailInfos[Text(packet, "petInstanceId")] = [];
        foreach (var told in stars)
        {
            var star = new PetTrainDetailInfo();
            // Read comes before star.Star is used as the key. Of two entries with the same star,
            // the later one stays.
            star.Read(told);
            known[star.Star] = star;
        }

        return true;
    }

    private static bool Pets_star_info_ret(CReadPacket packet) => Succeeded(packet) && ReadStars(packet);

    private static bool Pets_train_reborn_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The result is left aside: an answer without stars still updates the pet and shows the
        // gifts.
        ReadStars(packet);
        if (PetOf(packet) is { } pet)
            Read(Map(packet, "pet"), pet);
        ShowGifts(packet);
        return true;
    }

    private static bool Pets_train_up_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Model.TrainScoreInt = Int(packet, "trainScore");
        Model.trainArray = AscertainUtil.TryGetIntArr(packet.data, "attr", null) ?? [];
        return true;
    }

    private static bool Pets_train_save_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Touches a star only if ReadStars has loaded it for this very pet. When the last list was
        // of another pet, the lookup fails and just the pet is updated.
        if (Map(packet, "starInfo") is { } told
            && Model.petTrainDetailInfos.TryGetValue(Text(packet, "petInstanceId"), out var stars)
            && stars.TryGetValue(AscertainUtil.TryGetInt(told, "star", 0), out var star))
            star.Read(told);
        if (PetOf(packet) is { } pet)
            Read(Map(packet, "pet"), pet);
        return true;
    }

    private static bool Pets_train_upstar_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (PetOf(packet) is { } pet)
            pet.star = Int(packet, "star");
        return true;
    }

    private static bool Pets_equipment_ret(CReadPacket packet)
    {
        if (!Succeeded(packet) || PetOf(packet) is not { } pet)
            return false;
        // The new skill takes the old one's place: with ids 11, 12, 13, an old id of 12 and a new
        // one of 40, the list becomes 11, 40, 13 and skillIndex 1. An old id that isn't found
        // changes nothing.
        var old = AscertainUtil.TryGetLong(packet.data, "oldSkillId", 0);
        var place = pet.passivitySkills.FindIndex(skill => skill.Id == old);
        if (place < 0)
            return false;
        Model.skillIndex = place;
        pet.passivitySkills[place] = new ItemData(AscertainUtil.TryGetLong(packet.data, "newSkillId", 0));
        return true;
    }

    private static void ReadEggs(CReadPacket packet)
    {
        // The "glod" spelling is the message's own key. An absent key gives 0, so both answers
        // that are read here have to carry the full set, or known counts are lost.
        Model.goldCountdown = AscertainUtil.TryGetLong(packet.data, "glodFreeBuyTime", 0);
        Model.diamondCountdown = AscertainUtil.TryGetLong(packet.data, "diamondFreeBuyTime", 0);
        Model.goldCount = AscertainUtil.TryGetByte(packet.data, "glodFreeBuyNum", 0);
        Model.goldMaxCount = AscertainUtil.TryGetByte(packet.data, "glodFreeBuyMaxNum", 0);
        Model.diamondCount = AscertainUtil.TryGetByte(packet.data, "diamondFreeBuyNum", 0);
        Model.diamondMaxCount = AscertainUtil.TryGetByte(packet.data, "diamondFreeBuyMaxNum", 0);
        Model.refreshDay = Text(packet, "refreshDay");
    }

    private static bool OnPets_cookie_ui_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        ReadEggs(packet);
        return true;
    }

    private static bool OnPets_buy_cookie_ret(CReadPacket packet)
    {
        // Stands before the Succeeded check, which may return and leave isShow as it was.
        if (AscertainUtil.TryGetInt(packet.data, "ret", 0) != 0)
            Model.isShow = false;
        if (!Succeeded(packet))
            return false;
        ReadEggs(packet);
        if (Things(packet, "items", "id", "at") is not { Count: > 0 } things)
            return true;

        // The first isn't always the same kind of thing.
        var other = Chance.Range(0, things.Count);
        (things[0], things[other]) = (things[other], things[0]);
        // Only the order has changed: A, B, C with other at 2 becomes C, B, A. An answer without
        // things has returned above, so the earlier list stays.
        Model.summonItemList = things;
        return true;
    }

    private static void Own(JsonMap told)
    {
        var id = AscertainUtil.TryGetLong(told, "id", 0);
        Mounts.haveMountlist[id] = new ShoucangData { id = id };
    }

    private static bool HaveMountOrPetResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (Maps(packet, "item") is not { } owned || Int(packet, "types") != WireMount)
            return true;
        // The answer is the full list of mounts, so those it doesn't name go;
        // UpdateMountInfoResult only adds.
        Mounts.haveMountlist.Clear();
        Array.ForEach(owned, Own);
        return true;
    }

    private static bool UpdateMountInfoResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Array.ForEach(Maps(packet, "item") ?? [], Own);
        return true;
    }

    private static bool ChangeMountOrPetStateResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var (id, isOn) = (AscertainUtil.TryGetLong(packet.data, "petId", 0), Int(packet, "status") == 1);
        // Status 1 is on and 0 is off; any other number changes nothing.
        if (!isOn && Int(packet, "status") != 0)
            return true;
        switch (Int(packet, "types"))
        {
            case WireMount:
                // Set before Ride, which takes it as an argument: on with id 7 rides 7, off passes
                // 0. currentMountID keeps its value here, unlike in UseMountOrPetResult.
                Mounts.goMountID = isOn ? id : 0;
                Rider?.Ride(isOn, Mounts.goMountID, true);
                break;
            case WirePet:
                Model.mainPetID = isOn ? id : 0;
                break;
        }

        return true;
    }

    private static bool UseMountOrPetResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var id = AscertainUtil.TryGetLong(packet.data, "petId", 0);
        if (Int(packet, "types") == WirePet)
            Model.mainPetID = id;
        if (Int(packet, "types") != WireMount)
            return true;
        Mounts.currentMountID = Mounts.goMountID = id;
        if (Rider is not { isRiding: true } rider)
            return true;
        // Someone already riding gets off the old mount before getting on the new one. A player on
        // foot has returned above with just the ids set.
        rider.Ride(false, 0, true);
        rider.Ride(true, id, false);
        return true;
    }

    private static bool UnUseMountResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        Rider?.Ride(false, 0, true);
        // Both ids go back to 0 even when there is no Rider.
        Mounts.currentMountID = Mounts.goMountID = 0;
        return true;
    }
}
