/*
 * Keeps the player's mailData in step with the server. RegistAllHandle ties message ids to
 * handlers; those for answers return false if Succeeded refuses the packet, and otherwise change
 * the shared box, where a letter that isn't held counts as handled. GetMailListResult builds
 * letters through Read, merges them by id and updates the counters, while the others mark, empty
 * or remove letters already there. A notice of new mail adds no letter itself: with the mail panel
 * open it leads to a request for the newest ones.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Takes the server's messages about the mail box.</summary>
public sealed class CMailHandle(CHandleMgr? mgr) : CHandleBase(mgr)
{
    /// <summary>
    /// The values of "type" in the batch answer, where they choose between emptying the listed
    /// letters and removing them.
    /// </summary>
    public const int TakeAll = 1, DeleteAll = 2;

    private static MailData Mails => playerData.GetInstance().mailData;

    public override void RegistAllHandle()
    {
        RegistHandle(MessageID.common_player_mail_list_ret, GetMailListResult);
        RegistHandle(MessageID.common_read_mail_ret, SingleMailInfoResult);
        RegistHandle(MessageID.common_distill_mail_item_ret, SingleMailGoodsResult);
        RegistHandle(MessageID.common_delete_mail_ret, DeleteSingleMailResult);
        RegistHandle(MessageID.common_new_mail_count_ret, NewMailCountResult);
        RegistHandle(MessageID.common_have_new_mail_notify, HaveNewMailResulet);
        RegistHandle(MessageID.common_change_mail_newf_ret, BatchChangeMailStateResult);
    }

    /// <summary>Unread letters come first, then those with something inside, then the newest.</summary>
    public static void SortMailList() =>
        Mails.mailItemList = [.. Mails.mailItemList.OrderByDescending(static mail => mail.NewMailFlag)
        .ThenByDescending(static mail => mail.IsHaveGetGoods).ThenByDescending(static mail => mail.Id)];

    private static bool GetMailListResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var (box, data) = (Mails, packet.data);
        box.MaxCount = AscertainUtil.TryGetInt(data, "maxCount", 0);
        // An answer without letters is still a success: the limit has been taken over, and the
        // counts stay as they were.
        if (Json.Values(data?.GetValueOrDefault("mail")) is not { } mails)
            return true;
        // Has to be read before the loop adds letters, or the first load would not be recognised.
        Global.isFirstInitMailData = box.mailItemList.Count == 0;
        // No id can exceed long.MaxValue, so the first load keeps the order in which the server
        // sent it. Later, with 50 as the newest id, a page of 30 to 40 is just added at the end,
        // while a letter 51 causes a sort.
        var newest = box.mailItemList.Count == 0 ? long.MaxValue : box.mailItemList.Max(static mail => mail.Id);
        foreach (var mail in mails.OfType<JsonMap>().Select(Read))
        {
            // Falls to the lowest id received, with 0 meaning not set yet: ids 9, 7, 8 leave 9, 7,
            // 7. Letters already held count too, because this comes before the check for
            // duplicates.
            if (box.NextReqMailId == 0 || box.NextReqMailId > mail.Id)
                box.NextReqMailId = mail.Id;
            // A letter sent again keeps the copy in the box and isn't counted as unread a second
            // time.
            if (box.Find(mail.Id) != null)
                continue;
            box.mailItemList.Add(mail);
            box.UnReadMailCount += mail.NewMailFlag == 1 ? 1 : 0;
        }

        // The server's total is preferred, as the box may hold only the pages loaded so far.
        box.CurrentCount = data!.ContainsKey("count") ? AscertainUtil.TryGetInt(data, "count", 0) : box.mailItemList.Count;
        if (box.mailItemList.Any(mail => mail.Id > newest))
            SortMailList();
        return true;
    }

    private static MailItemData Read(JsonMap data)
    {
        var mail = new MailItemData
        {
            Id = AscertainUtil.TryGetLong(data, "idx", 0), NiceName = Words("tt"), Title = Words("tit"), Content = Words("c"),
            MainType = AscertainUtil.TryGetString(data, "mt", ""), Type = AscertainUtil.TryGetString(data, "st", ""),
            IsHaveGetGoods = AscertainUtil.TryGetInt(data, "dit", 0), NewMailFlag = AscertainUtil.TryGetInt(data, "nf", 0),
            CreatTime = AscertainUtil.TryGetLong(data, "ct", 0), EndTime = AscertainUtil.TryGetLong(data, "ot", 0),
        };
        // Placeholders can be filled only now, since Words may first have replaced a language key
        // by the real text.
        if (data.GetValueOrDefault("param") is Array values)
            mail.Content = Fill(mail.Content, values);
        AddMoney("gold", MailGoodsType.GoldType);
        AddMoney("diamond", MailGoodsType.DiamomdType);
        foreach (var thing in Json.Values(data.GetValueOrDefault("item"))?.OfType<JsonMap>() ?? [])
        {
            var inside = new MailAccessoryData { Type = MailGoodsType.ItemType, Id = AscertainUtil.TryGetInt(thing, "id", 0),
                Count = AscertainUtil.TryGetLong(thing, "at", 0) };
            // A thing that the item table doesn't know is still listed with its id and count, but
            // without item type and atlas.
            if (GameLibrary.Instance().ItemStateList.TryGetValue(inside.Id, out var row))
                (inside.ItemType, inside.UiAtlas) = (row.types, ResourceManager.Instance.GetUIAtlas(row.icon_atlas));
            mail.accessoryDataList.Add(inside);
        }

        // Comes last, so that it applies to the attachments gathered above; only a flag of 1 keeps
        // them.
        if (mail.IsHaveGetGoods != 1)
            mail.Empty();
        return mail;

        string Words(string key)
        {
            var text = AscertainUtil.TryGetString(data, key, "");
            // The text is tried as a key of the language table first. If that gives nothing, the
            // server's text is shown as it came.
            return FerrowUtil.GetLanguageConfigValue(text) is { Length: > 0 } known ? known : text;
        }

        void AddMoney(string key, MailGoodsType type)
        {
            // A missing, zero or negative amount adds no attachment.
            if (AscertainUtil.TryGetInt(data, key, 0) is not (> 0 and var much))
                return;
            mail.accessoryDataList.Add(new MailAccessoryData
            {
                Type = type, Gold = type == MailGoodsType.GoldType ? much : 0,
                Diamond = type == MailGoodsType.DiamomdType ? much : 0, GradeType = GradeType.Green,
                UiAtlas = ResourceManager.Instance.GetUIAtlas("Prop"),
            });
        }
    }

    /// <summary>
    /// Puts values into a letter's text. A number is a place's, where there is one. A text that asks for more than there is stays
    /// as it is.
    /// </summary>
    private static string Fill(string content, Array values)
    {
        try
        {
            // Values go in by position: "{0}: {1}" with the id of a place named Bay and the text
            // Ann gives "Bay: Ann". With only one value, {1} has nothing to take, Format throws,
            // and the letter keeps its raw text.
            return string.Format(CultureInfo.InvariantCulture, content, [.. values.Cast<object?>().Select(Name)]);
        }
        catch (FormatException)
        {
            return content;
        }

        static object Name(object? value)
        {
            // A number becomes a name only if the map table has a named row for it. Everything
            // else goes through Label.Escape, so that it is shown as plain text in a label.
            var text = Json.TextOf(value);
            return int.TryParse(text, CultureInfo.InvariantCulture, out var map) && Tables.Row<MapNode>(map)?.MapName is { } name
                ? name
                : Label.Escape(text);
        }
    }

    private static bool SingleMailInfoResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        if (packet.data?.GetValueOrDefault("mail") is not JsonMap read
            || Mails.Find(AscertainUtil.TryGetLong(read, "idx", 0)) is not { } mail)
            return true;
        mail.NewMailFlag = 0;
        // Reached only when the letter was found, so an answer about an unknown letter leaves the
        // counter alone.
        Mails.UnReadMailCount--;
        return true;
    }

    private static bool SingleMailGoodsResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The letter itself stays in the list; only what was inside is taken out.
        Mails.Find(packet.GetLong("mail_id"))?.Empty();
        return true;
    }

    private static bool DeleteSingleMailResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        var id = packet.GetLong("mail_id");
        // The total falls only if a letter was really removed, so a repeated answer doesn't lower
        // it twice.
        if (Mails.mailItemList.RemoveAll(mail => mail.Id == id) > 0)
            Mails.CurrentCount--;
        return true;
    }

    private static bool NewMailCountResult(CReadPacket packet)
    {
        if (!Succeeded(packet))
            return false;
        // The server's number replaces the one counted while loading lists; without the key the
        // old number stays.
        if (packet.data!.ContainsKey("count"))
            Mails.UnReadMailCount = packet.GetInt("count");
        return true;
    }

    /// <summary>Whoever has the letters before them sees the new one among them.</summary>
    private static bool HaveNewMailResulet(CReadPacket packet)
    {
        // With the panel closed nothing is fetched.
        if (UIMailPanel.Instance != null)
            ClientSendDataMgr.GetSingle().GetMailSend().SendGetNewestMails(C2SMessageType.Active);
        return true;
    }

    private static bool BatchChangeMailStateResult(CReadPacket packet)
    {
        GameDebug.Log("BatchChangeMailStateResult", DebugLevel.None);
        if (!Succeeded(packet))
            return false;
        if (!packet.data!.ContainsKey("type"))
            return true;
        var type = packet.GetInt("type");
        // Read before the ids, because an answer without ids returns early and its new total would
        // be lost.
        if (type == DeleteAll && packet.data.ContainsKey("count"))
            Mails.CurrentCount = packet.GetInt("count");

        // An empty list is left out.
        if (packet.data.GetValueOrDefault("ids") is not string[] ids)
            return true;
        // Ids of letters that aren't held drop out through OfType. The copy finishes all lookups
        // before the first letter is removed from the list they search.
        foreach (var mail in ids.Select(static id => Mails.Find(FerrowUtil.StringToLong(id))).OfType<MailItemData>().ToArray())
        {
            if (type == DeleteAll)
            {
                Mails.mailItemList.Remove(mail);
            }
            else if (type == TakeAll)
            {
                mail.NewMailFlag = 0;
                mail.Empty();
            }
        }

        return true;
    }
}
