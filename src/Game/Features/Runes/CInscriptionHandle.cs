/*
 * Turns the server's replies about runes and rune pages into changes of the shared
 * InscriptionModel. RegistAllHandle ties each message to one handler, which checks the result,
 * reads the reply through the small helpers at the end and writes to the model. m_BagDataList
 * holds all runes of the player, m_minBagDataList the copies that the current page can still use,
 * and m_InscriptionDataList the sites of that page. A handler returns false for a refused reply
 * and true for one that was accepted, even if it changed nothing.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about runes, their pages and the carving of new ones.</summary>
public sealed partial class CInscriptionHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>What the server calls a page that the player never named: the number of a text.</summary>
    private const int BeforePageNames = 101677;

    private static InscriptionModel Model => InscriptionModel.Instance;

    /// <summary>
    /// A message without a line here reaches no handler of this class, so a new reply needs both
    /// its method and its registration.
    /// </summary>
    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.runes_equipped_list_ret, InitInscriptionAssemblePanelData);
        RegistHandle(MessageID.runes_backpack_list_ret, InitInscriptionBagData);
        RegistHandle(MessageID.runes_buy_ret, Runes_buy_retData);
        RegistHandle(MessageID.runes_sell_ret, Runes_sell_ret);
        RegistHandle(MessageID.runes_edit_page_ret, Runes_edit_page_ret);
        RegistHandle(MessageID.runes_mount_ret, Runes_mount_ret);
        RegistHandle(MessageID.runes_unmount_ret, Runes_unmount_ret);
        RegistHandle(MessageID.runes_change_ret, Runes_change_ret);
        RegistHandle(MessageID.runes_page_list_ret, Runes_page_list_ret);
        RegistHandle(MessageID.runes_change_page_ret, Runes_change_page_ret);
        RegistHandle(MessageID.runes_unlock_site_ret, Runes_unlock_site_ret);
        RegistHandle(MessageID.runes_create_page_ret, Runes_create_page_ret);
        RegistHandle(MessageID.runes_current_page_info_ret, Runes_current_page_info_ret);
        RegistHandle(MessageID.runes_page_hero_use_ret, Runes_HeroUseRune_ret);
        RegistHandle(MessageID.common_lucky_runes_info_ret, Common_lucky_runes_info_ret);
        RegistHandle(MessageID.common_lucky_runes_ret, Common_lucky_runes_ret);
    }

    /// <summary>The current page and its sites.</summary>
    private static bool InitInscriptionAssemblePanelData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // An accepted reply without a page is no failure: the sites and the current page stay as
        // they were.
        if (packet.data!.GetValueOrDefault("item") is not JsonMap { Count: > 0 } page)
            return true;
        var (id, name) = (AscertainUtil.TryGetInt(page, "id", 0), NameOf(page));
        // Without "pg" the old sites are kept. With "pg" they are cleared first, so a value that
        // is not a map leaves the page without sites.
        if (page.TryGetValue("pg", out var sites))
        {
            Model.m_InscriptionDataList.Clear();
            if (sites is JsonMap codes)
                Model.SetSites(codes);
        }

        // Both an id and a name are needed to replace the current page. Level and Types are not
        // read here and so start at their defaults.
        if (id != 0 && name.Length > 0)
            Model.currentInscriptionData = new InscriptionData { Id = id, Name = name };
        return true;
    }

    /// <summary>All of the player's runes.</summary>
    private static bool InitInscriptionBagData(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The catalogue is filled first because the reply only brings counts, which are then
        // written to the entries by rune id.
        InscriptionModel.FillCatalogue(Model.m_BagDataList);
        foreach (var told in Maps(packet.data, "list"))
            InscriptionModel.SetCopies(Model.m_BagDataList, IdOf(told, "itemId"), told, "amount", "eamount");
        return true;
    }

    /// <summary>The player's runes as the current page could use them.</summary>
    private static bool Runes_current_page_info_ret(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The same two steps as for the whole bag, but on the list of free copies and with
        // SetCopies' own default keys.
        InscriptionModel.FillCatalogue(Model.m_minBagDataList);
        foreach (var told in Maps(packet.data, "list"))
            SetFree(IdOf(told, "id"), told);
        return true;
    }

    /// <summary>A site was paid for; the server says which ones can be bought next.</summary>
    private static bool Runes_unlock_site_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        // Each key carries the number of one site, and the key decides the state which that site
        // takes. For example "bsite" = 4 makes site 4 empty and ready for a rune.
        foreach (var (key, code) in new[] { ("bsite", SiteCode.Empty), ("lsite", SiteCode.OpensByLevel),
            ("msite", SiteCode.ForSale) })
            SetSite(AscertainUtil.TryGetInt(packet.data, key, 0), code);
        return true;
    }

    private static bool Runes_mount_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        var rune = IdOf(packet.data!, "id");
        // Positive codes are runes, while the other site states come from SiteCode, so an id of 0
        // or less must not be written to a site.
        if (rune <= 0)
            return false;
        Tell(Mounted, rune);
        SetFree(rune, packet.data!);
        SetSite(AscertainUtil.TryGetInt(packet.data, "site", 0), rune);
        return true;
    }

    private static bool Runes_unmount_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        // The default is -1 because 0 already means one rune; a reply without "tp" thus matches
        // neither branch and changes nothing.
        var kind = AscertainUtil.TryGetInt(packet.data, "tp", -1);
        if (kind == OneRune && IdOf(packet.data!, "id") is > 0 and var rune)
        {
            Tell(TakenOut, rune);
            SetFree(rune, packet.data!);
            SetSite(AscertainUtil.TryGetInt(packet.data, "site", 0), SiteCode.Empty);
        }
        else if (kind == WholePage)
        {
            // For a whole page the reply is read as a list of runes, without site numbers. Sites
            // are therefore found by the rune they hold: if rune 7 sits in sites 3 and 5, one
            // entry for it empties both.
            foreach (var told in Maps(packet.data, "list").Where(static told => IdOf(told, "id") > 0))
            {
                SetFree(IdOf(told, "id"), told);
                foreach (var site in Model.m_InscriptionDataList.Where(site => site.Id == IdOf(told, "id")))
                    site.SetSite(SiteCode.Empty);
            }
        }

        return true;
    }

    /// <summary>One rune took the place of another.</summary>
    private static bool Runes_change_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        var site = AscertainUtil.TryGetInt(packet.data, "site", 0);
        // The old rune goes out before the new one comes in. Both steps write to the same site, so
        // in the reverse order the site would end up empty.
        if (packet.data!.GetValueOrDefault("curt") is JsonMap { Count: > 0 } old)
        {
            SetFree(IdOf(old, "crid"), old);
            SetSite(site, SiteCode.Empty);
        }

        if (packet.data!.GetValueOrDefault("newt") is JsonMap { Count: > 0 } next)
        {
            SetFree(IdOf(next, "nwid"), next);
            SetSite(site, IdOf(next, "nwid"));
        }

        return true;
    }

    private static bool Runes_page_list_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        // An empty or missing list counts as success and keeps the pages already known.
        if (packet.data!.GetValueOrDefault("list") is not Array { Length: > 0 })
            return true;
        Model.datalist.Clear();
        // Pages are kept in order of their id, whatever order the server sends.
        Model.datalist.AddRange(Maps(packet.data, "list").Select(static told => PageOf(told, "st"))
            .OrderBy(static page => page.Id));
        return true;
    }

    /// <summary>A page was paid for.</summary>
    private static bool Runes_create_page_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        // This reply carries the page's state under "sp", where the list and the renaming use
        // "st".
        Model.RefreshData(PageOf(packet.data!, "sp"));
        return true;
    }

    /// <summary>A page has another name.</summary>
    private static bool Runes_edit_page_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        var page = PageOf(packet.data!, "st");
        // The page may be held twice, as the current one and in the list, so both places are
        // brought up to date.
        if (Model.PageId == page.Id)
            Model.currentInscriptionData = page;
        if (Model.datalist.Count > 0)
            Model.RefreshData(page);
        return true;
    }

    private static bool Runes_change_page_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        // The free copies were counted for the page just left. The assemble panel asks for the new
        // page after this message, and then for its free runes.
        Model.m_minBagDataList.Clear();
        return true;
    }

    /// <summary>A hero uses another page.</summary>
    private static bool Runes_HeroUseRune_ret(CReadPacket packet)
    {
        if (!WasDone(packet))
            return false;
        // A hero that the player data does not know is passed over, and the reply still counts as
        // handled.
        if (playerData.GetInstance().GetHeroDataByID(IdOf(packet.data!, "hId")) is { } hero)
            hero.runeId = AscertainUtil.TryGetInt(packet.data, "rId", 0);
        return true;
    }

    // Where the player reads nothing of a refusal: the screen stays as it is.
    private static bool WasDone(CReadPacket packet) => packet.data != null && AscertainUtil.TryGetInt(packet.data, "ret", 0) == 0;

    /// <summary>
    /// A missing key, a value that is not an array and entries that are not maps or are empty all
    /// yield nothing, so callers can loop without checks.
    /// </summary>
    private static IEnumerable<JsonMap> Maps(JsonMap? told, string key) =>
        (told?.GetValueOrDefault(key) as Array)?.OfType<JsonMap>().Where(static map => map.Count > 0) ?? [];

    /// <summary>
    /// A missing id becomes 0, which callers take for no rune.
    /// </summary>
    private static long IdOf(JsonMap told, string key) => AscertainUtil.TryGetLong(told, key, 0);

    /// <summary>
    /// Writes how many copies of a rune the current page can still use.
    /// </summary>
    private static void SetFree(long rune, JsonMap told) => InscriptionModel.SetCopies(Model.m_minBagDataList, rune, told);

    /// <summary>
    /// The code is either a rune's id or one of the SiteCode states. A number for which the model
    /// finds no site is ignored.
    /// </summary>
    private static void SetSite(int number, long code) => Model.SiteOf(number)?.SetSite(code);

    /// <summary>
    /// The key of the state is a parameter because replies name it differently.
    /// </summary>
    private static InscriptionData PageOf(JsonMap told, string state) => new()
    {
        Id = IdOf(told, "id"),
        Name = NameOf(told),
        Level = AscertainUtil.TryGetInt(told, "lv", 0),
        Types = AscertainUtil.TryGetInt(told, state, 0),
    };

    /// <summary>A page that was never named is called as the player's language calls it.</summary>
    private static string NameOf(JsonMap page)
    {
        var name = AscertainUtil.TryGetString(page, "nm", "");
        // For a page never named, the server sends the number of a text as its name: page id plus
        // the base. Page 2 gives 2 + 101677 = 101679, so the name "101679" is replaced by text
        // 101679, while any other name is shown as it is.
        var text = IdOf(page, "id") + BeforePageNames;
        return name == text.ToString(CultureInfo.InvariantCulture) ? TI18N.GetLang((int)text) : name;
    }
}
