/*
 * Applies the server's answers about named sets of gear to EquipPreinstallModel and then refreshes
 * whichever views are alive. Listing answers replace whole lists, while putting on and taking off
 * change one place of one set. Those two also move pieces in and out of the model's stock through
 * Take and Return, and update the heroes through the Wear helper shared with the other handlers.
 * Data is written before the views are called.
 */
using Harbour.Engine;

namespace Harbour.Game;

// Named sets of gear.
public sealed partial class EquipHandle
{
    private static EquipPreinstallModel Presets => EquipPreinstallModel.Instance;

    /// <summary>
    /// Looks for the index field, not the position in the list; null when no set has it.
    /// </summary>
    private static EquipPreinstallItem? PresetOf(int index) => Presets.equipPreinstallList.Find(preset => preset.index == index);

    private static bool New_equip_preset_item_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var (index, name) = (packet.GetInt("itmIdx"), AscertainUtil.TryGetString(packet.data, "nm", ""));
        // A set that is not in the list changes nothing, yet the answer counts as handled.
        if (PresetOf(index) is not { } preset)
            return true;
        preset.name = name;
        PreinstallModel.instance.Alive()?.RefreshPreinstallName(index, name);
        return true;
    }

    private static bool New_equip_preset_list_ret(CReadPacket packet)
    {
        if (!Succeeded(packet) || !packet.data!.ContainsKey("lst"))
            return false;
        // The list is replaced as a whole and sorted by index before either view builds itself
        // from it.
        Presets.equipPreinstallList = [.. Maps(packet.data, "lst").Select(ReadPreset).OrderBy(static preset => preset.index)];
        PreinstallUseModel.instance.Alive()?.InitPreinstallList();
        PreinstallModel.instance.Alive()?.InitPreinstallList();
        return true;
    }

    private static EquipPreinstallItem ReadPreset(JsonMap told)
    {
        var preset = new EquipPreinstallItem
        {
            index = AscertainUtil.TryGetInt(told, "index", 0), name = AscertainUtil.TryGetString(told, "name", ""),
            heroID = AscertainUtil.TryGetInt(told, "heroId", 0),
        };
        foreach (var piece in Maps(told, "equipsInfo"))
        {
            // Only places that a new set already has are filled; a piece for another index is
            // skipped, and one without an index is looked up under 0.
            if (!preset.equipSite.TryGetValue(AscertainUtil.TryGetInt(piece, "index", 0), out var place))
                continue;
            place.EquipId = AscertainUtil.TryGetInt(piece, "eId", 0);
            place.heroId = AscertainUtil.TryGetInt(piece, "heroId", 0);
        }

        return preset;
    }

    /// <summary>What could go into the sets.</summary>
    private static bool New_equip_preset_equip_list_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // Without a list both the stock and the isAreadyRequest mark stay as they were.
        if (!packet.data!.TryGetValue("lst", out var list))
            return true;
        (Presets.bagItems, Presets.isAreadyRequest) = (EquipBagModel.Read(list, isCountOfAll: false), true);
        PreinstallModel.instance.Alive()?.AllEquipList();
        return true;
    }

    private static bool New_equip_preset_take_off_equipt_ret(CReadPacket packet)
    {
        if (!Succeeded(packet) || PresetOf(packet.GetInt("presetItemId")) is not { } preset)
            return false;
        var (hero, site) = (AscertainUtil.TryGetLong(packet.data, "heroId", 0), packet.GetInt("equiptPosId"));

        // The server writes this key with a blank at its end.
        Presets.Return(packet.GetInt("equiptId "), hero, preset);
        // The hero's own place is emptied only when the piece came from the hero this set belongs
        // to. An id of 0 finds no hero.
        if (hero == preset.heroID && HeroOf(hero) is { } wearer)
            Wear(wearer, site, 0);
        Put(preset, site, 0);
        return true;
    }

    private static bool New_equip_preset_put_on_equipt_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (PresetOf(packet.GetInt("presetItemId")) is not { } preset)
            return true;
        var (site, piece, before) = (packet.GetInt("equiptPosId"), packet.GetInt("newEquiptId"), packet.GetInt("oldEquiptId"));
        var from = AscertainUtil.TryGetLong(packet.data, "newHeroId", 0);
        // Above 0 means that the place held a piece, which goes back to the stock before the new
        // one is taken out.
        if (before > 0)
            Presets.Return(before, AscertainUtil.TryGetLong(packet.data, "equiptHeroId", 0), preset);
        Presets.Take(piece, from);
        if (HeroOf(preset.heroID) is { } hero)
        {
            // The former wearer is emptied first. If that is the same hero, doing it after the
            // next Wear would wipe out the piece just put on.
            if (HeroOf(from) is { } former)
                Wear(former, site, 0);
            Wear(hero, site, piece);
        }

        Put(preset, site, piece);
        return true;
    }

    private static void Put(EquipPreinstallItem preset, int site, long piece)
    {
        // When the set lacks this place nothing is stored, but the view is still called.
        if (preset.equipSite.TryGetValue(site, out var place))
            place.EquipId = piece;
        PreinstallModel.instance.Alive()?.RefreshEquipmentSite(place);
    }
}
