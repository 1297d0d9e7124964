/*
 * Fills the envelope tip from the table row and the list of takers, then hands that list to the
 * rows below. Show first works out the player's own share, since sound, effect, counting and
 * wording depend on it. It then writes currency, completeness and luck into each taker, and
 * RedPackPeopleItem draws its row from those fields, so they must be set before the list gets its
 * data.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What was in an envelope, and who has taken how much. The chat bar shows it, and the guild's envelopes do.</summary>
internal static class RedPackTip
{
    private const int SharesTaken = 102393, NothingLeft = 102271, PlayersShare = 102272;

    /// <param name="isFresh">The player has just opened it.</param>
    public static void Show(SceneObject tip, RedPackInfo envelope, bool isFresh)
    {
        // Without a row, or with fewer than two values in red_packet, the tip stays as it was.
        if (Tables.Row<RedPackNode>(envelope.tId) is not { red_packet: [var thing, var all, ..] } row)
            return;
        var own = envelope.infos.Find(static taker => taker.playerid == playerData.GetInstance().selfData.playerId);
        // Who isn't among the takers got nothing, so there is no effect, sound or counting up, and
        // the amount below is 0.
        isFresh &= own != null;
        tip.Find("hongbaohuode_ef")!.Active = false;
        tip.Active = true;
        GUIManager.Instance.Set2Top(tip);
        tip.Find("hongbaohuode_ef")!.Active = isFresh;
        if (isFresh)
            AudioController.Instance.PlayUISound("coins", false, true);

        var currency = GameLibrary.ReturnWhichIcon(thing);
        IconPrefabView.Draw(new ItemData(thing).Node, Part<Sprite>("ItemIcon"), Part<Sprite>("AwardFrame"));
        if (currency is 1 or 2)
            Part<Sprite>("icon2").SpriteName = currency == 2 ? "zuanshi" : "jinbi";
        // Sets the label to 0 first, so that the fresh amount has somewhere to count up from.
        if (isFresh)
            CountUp.Show(Part<Label>("Xcount"), 0, false, Times);
        CountUp.Show(Part<Label>("Xcount"), own?.getnum ?? 0, isFresh, Times);
        Part<Label>("None").Text = TI18N.GetLang(own == null ? NothingLeft : PlayersShare);
        Part<Label>("RedCount").Text = string.Create(CultureInfo.InvariantCulture,
            $"{envelope.infos.Count}/{row.number}{TI18N.GetLang(SharesTaken)}");
        // Shares of 30 and 20 from an envelope of 100 give 50 against 100.
        Part<Label>("all").Text =
            $"{SocietyTexts.Count(envelope.infos.Sum(static taker => taker.getnum))}/{SocietyTexts.Count(all)}";

        var luckiest = Luckiest(envelope.infos);
        // Luck is compared by reference; getall holds only once there are as many takers as
        // shares.
        foreach (var taker in envelope.infos)
            (taker.icontype, taker.getall, taker.isLuckiest) = (currency, envelope.infos.Count == row.number, taker == luckiest);
        var list = Part<GUISingleMultList>("MemberList/MultList");
        list.InSize(envelope.infos.Count, 1);
        // True sorts before false and the sort is stable: the player comes first, the others keep
        // their order.
        list.Info([.. envelope.infos.OrderByDescending(taker => taker == own)]);

        T Part<T>(string path) where T : Component => tip.Find<T>(path);
    }

    /// <summary>Who has got most; of several whoever was first.</summary>
    public static GetRedPackPeopleInfo? Luckiest(IEnumerable<GetRedPackPeopleInfo> takers) =>
        takers.OrderByDescending(static taker => taker.getnum).ThenBy(static taker => taker.getTime)
            .ThenByDescending(static taker => taker.index).FirstOrDefault();

    private static string Times(long number) => $"X{SocietyTexts.Count(number)}";
}

/// <summary>Somebody who has taken their share.</summary>
public sealed class RedPackPeopleItem : GUISingleItemList
{
    private const int Best = 102394;

    private static readonly Colour Own = new(0.67f, 0.08f, 0), Other = new(0.19f, 0.23f, 0.26f);

    private GetRedPackPeopleInfo? taker;

    /// <summary>
    /// Anything that isn't a taker becomes null, and ShowHandler then leaves the row untouched.
    /// </summary>
    public override void Info(object? obj) => taker = obj as GetRedPackPeopleInfo;

    protected override void ShowHandler()
    {
        if (taker is null)
            return;
        var (who, mark) = (Object.Find<Label>("Who"), Object.Find("ItemIcon")!);
        (who.Text, who.Colour) = (ChatText.Name(taker.name),
            taker.playerid == playerData.GetInstance().selfData.playerId ? Own : Other);
        // While shares are left somebody may still get more, so the mark waits for getall.
        mark.Active = taker is { getall: true, isLuckiest: true };
        mark.Find<Label>("nice").Text = TI18N.GetLang(Best);
        Object.Find<Label>("count").Text = SocietyTexts.Count(taker.getnum);
        Object.Find<Sprite>("icon2").SpriteName = taker.icontype == 2 ? "zuanshi" : "jinbi";
    }
}
