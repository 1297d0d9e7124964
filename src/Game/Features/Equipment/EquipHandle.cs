/*
 * Turns server messages about worn gear, strengthened or enchanted places and broken-down items
 * into changes of the player's data. RegistAllHandle ties each message to a static handler, which
 * checks the packet, changes the heroes or the bag model and then refreshes the view concerned if
 * it is alive. HeroOf, PlaceOf and Wear are the shared way to a hero's places, and the handlers
 * for presets use them too. Since views read the data when called, the change has to come first.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about worn equipment and its presets.</summary>
public sealed partial class EquipHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>Who asked for the list: the wearing view, or the workshop.</summary>
    private const int ForWearing = 1;
    /// <summary>
    /// Has to equal the number that Workshop.AskForGear sends as "type", as the answer is sorted by
    /// that key.
    /// </summary>
    private const int ForCompound = 3;

    /// <summary>
    /// TakenOff and PutOn are the values of "types" in the answer; any other value is refused.
    /// </summary>
    private const int TakenOff = 0;
    private const int PutOn = 1;
    private const string NotWorn = "LT_cd_33037";
    private const int NothingCame = 101971;

    /// <summary>
    /// Covers the handlers for presets as well; a new handler has to be entered here to be tied to
    /// its message.
    /// </summary>
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.new_equip_take_on_or_off_ret, New_equip_take_on_or_off_ret);
        RegistHandle(MessageID.new_equip_pos_enchant_ret, New_equip_pos_enchant_ret);
        RegistHandle(MessageID.new_equip_pos_stronger_ret, New_equip_pos_stronger_ret);
        RegistHandle(MessageID.new_equip_list_ret, New_equip_list_ret);
        RegistHandle(MessageID.new_equip_preset_equip_list_ret, New_equip_preset_equip_list_ret);
        RegistHandle(MessageID.new_equip_preset_list_ret, New_equip_preset_list_ret);
        RegistHandle(MessageID.new_equip_preset_item_ret, New_equip_preset_item_ret);
        RegistHandle(MessageID.new_equip_preset_put_on_equipt_ret, New_equip_preset_put_on_equipt_ret);
        RegistHandle(MessageID.new_equip_preset_take_off_equipt_ret, New_equip_preset_take_off_equipt_ret);
        RegistHandle(MessageID.item_break_down_ret, Use_Equipt_Resolve);
    }

    /// <summary>All equipment and who wears it.</summary>
    private static bool New_equip_list_ret(CReadPacket packet)
    {
        // Comes first because the lines below take packet.data as present.
        if (!Succeeded(packet))
            return false;
        // Here "cnt" includes the worn pieces: a count of 5 with heroes 7 and 9 becomes two
        // entries of one piece each and one of three that nobody wears.
        if (packet.data!.TryGetValue("lst", out var list))
            EquipBagModel.Instance.bagItems = EquipBagModel.Read(list, isCountOfAll: true);
        var type = packet.GetInt("type");
        // Listeners are told only after bagItems was replaced, so they find the new list. Other
        // types renew the list without a refresh.
        if (type == ForCompound)
        {
            MessageMediator.Dispatch(MessageMediatType.new_equip_list_ret);
            CompoundCtrl.Instance.Alive()?.OnRefreshItemFromBag();
        }
        else if (type == ForWearing)
            ReloadingModel.instance.Alive()?.InitEquipListData();
        return true;
    }

    /// <summary>Places have become stronger.</summary>
    private static bool New_equip_pos_stronger_ret(CReadPacket packet)
    {
        if (!Succeeded(packet) || HeroId(packet) == 0 || !packet.data!.ContainsKey("lst"))
            return false;
        // A hero the player's data lacks is passed over as handled, whereas a packet without a
        // hero id is refused above.
        if (HeroOf(HeroId(packet)) is not { } hero)
            return true;
        var changed = new List<EquipData>();
        foreach (var told in Maps(packet.data, "lst"))
        {
            // Places the hero lacks are left out, so the view gets only those that were really
            // changed.
            if (PlaceOf(hero, AscertainUtil.TryGetInt(told, "pos", 0)) is not { } place)
                continue;
            place.IntensifyLevel = AscertainUtil.TryGetInt(told, "clv", 0);
            changed.Add(place);
        }

        if (changed.Count > 0)
            IntensifyModel.instance.Alive()?.RefreshEquipmentSite(changed);
        return true;
    }

    /// <summary>A place has another stone.</summary>
    private static bool New_equip_pos_enchant_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (HeroOf(HeroId(packet)) is not { } hero)
            return true;
        var place = PlaceOf(hero, packet.GetInt("pos"));
        if (place != null)
            place.EnchantmentId = packet.GetInt("etp");
        // Runs even if the hero lacks the place; the view is then given null for it.
        if (EnchantmentModel.instance.Alive() is { } view)
        {
            view.RefreshEquipmentSite(place);
            view.RefreshEnchantList();
        }

        return true;
    }

    /// <summary>Something was put on, perhaps from another hero, or taken off.</summary>
    private static bool New_equip_take_on_or_off_ret(CReadPacket packet)
    {
        if (packet.GetInt("ret") != 0)
        {
            Control.Tip(FerrowUtil.GetLanguageConfigValue(NotWorn));
            return false;
        }

        var (type, site) = (packet.GetInt("types"), packet.GetInt("pos"));
        if (type is not (PutOn or TakenOff))
            return false;
        // Putting on may take the piece from another hero, whose same place is emptied. It comes
        // before the new Wear, which would be undone if both were one hero. An id of 0 means there
        // is nobody to take it from.
        if (type == PutOn && HeroOf(AscertainUtil.TryGetLong(packet.data, "unloadHeroId", 0)) is { } former)
            Wear(former, site, 0);
        if (HeroOf(HeroId(packet)) is not { } hero)
            return false;
        // The old piece must be read before Wear overwrites it. Swapping 1201 for 1305 gives
        // (1201, 1305); taking 1201 off gives (1201, 0).
        var (before, now) = (PlaceOf(hero, site)?.EquipId ?? 0, type == PutOn ? packet.GetInt("eId") : 0);
        WornGear.Choose(hero, now);
        if (ReloadingModel.instance.Alive() is { } view)
        {
            // Wear runs while the arguments are worked out, so the view already gets the place
            // with its new piece.
            view.RefreshEquipmentSite(Wear(hero, site, now), type == PutOn);
            if (type == PutOn)
                ReloadingModel.TellGain(before, now);
        }
        else
        {
            // With no view open the hero's data still has to change.
            Wear(hero, site, now);
        }

        return true;
    }

    /// <summary>Gear was broken down: shows what came of it.</summary>
    private static bool Use_Equipt_Resolve(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var found = TaskManager.Single().itemlist;
        // The list is a map from item id to count, both parsed from text. A missing map is treated
        // as empty.
        foreach (var (id, count) in packet.data!.GetValueOrDefault("list") as JsonMap ?? [])
        {
            if (GoodsDataOperation.Instance.SetItemDataByIdAndCount(FerrowUtil.StringToLong(id),
                FerrowUtil.StringToInt($"{count}"), "") is { } item)
                found.Add(item);
        }

        // Nothing to show: a prompt takes the place of the reward panel, and the resolve page is
        // not reset.
        if (found.Count == 0)
        {
            Control.ShowGUI(UIPanelID.UIPromptBox, [TI18N.GetLang(NothingCame)]);
            return true;
        }

        Control.ShowGUI(UIPanelID.UITaskRewardPanel);
        if (UIResolveModel.instances.Alive() is { } page)
        {
            // The chosen gear is cleared before the page sets itself up again, since it has just
            // been broken down.
            page.ClearResolveEquipList();
            page.ReInit();
        }

        return true;
    }

    /// <summary>
    /// Gives an empty sequence when the data or key is missing or the value is no array, and drops
    /// elements that are not maps, so callers can loop without checks.
    /// </summary>
    private static IEnumerable<JsonMap> Maps(JsonMap? data, string key) =>
        (data?.GetValueOrDefault(key) as Array)?.OfType<JsonMap>() ?? [];

    private static long HeroId(CReadPacket packet) => AscertainUtil.TryGetLong(packet.data, "ho", 0);

    /// <summary>
    /// 0 stands for nobody and gives null without a lookup.
    /// </summary>
    private static HeroData? HeroOf(long id) => id == 0 ? null : playerData.GetInstance().GetHeroDataByID(id);

    /// <summary>A hero's place, named anew; none when the hero lacks it.</summary>
    private static EquipData? PlaceOf(HeroData hero, int site)
    {
        if (!hero.equipSite.TryGetValue(site, out var place))
            return null;
        place.Site = site;
        return place;
    }

    /// <summary>
    /// A piece of 0 empties the place. Returns the changed place, or null when the hero lacks it
    /// and nothing was stored.
    /// </summary>
    private static EquipData? Wear(HeroData hero, int site, long piece)
    {
        var place = PlaceOf(hero, site);
        if (place != null)
            place.EquipId = piece;
        return place;
    }
}
