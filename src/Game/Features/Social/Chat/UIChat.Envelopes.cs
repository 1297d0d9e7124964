using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// The guild's envelopes: how many wait, and what was in the one that the player has opened.
public sealed partial class UIChat
{
    private const int SharesTaken = 102393, NothingLeft = 102271, PlayersShare = 102272;

    public Label redpackCount;
    public RedPackInfo? redpackinfo = new();
    public SceneObject Tip;

    /// <summary>The largest share, when it was taken, and by whom: the rows mark them.</summary>
    public int maxValue;
    public long earlyValue;
    public int peopleindex;

    /// <summary>Shows how many envelopes wait.</summary>
    public void showRedPack()
    {
        var waiting = SocietyManager.Single().RedPackIdList.Count;
        redpackBtn.Object.Active = waiting > 0;
        if (waiting > 0)
            redpackCount.Text = $"{waiting}";
    }

    private void FindEnvelope()
    {
        Tip = Object.Find("Tip")!;
        redpackCount = redpackBtn.Object.Find("count")!.GetComponent<Label>()!;
        redpackBtn.onClick = OnClickRedPack;
        Notices.Of(Tip.Find("mask")!).Click = _ =>
        {
            Tip.Active = false;
            showRedPack();
        };
    }

    private static void OnClickRedPack()
    {
        if (SocietyManager.Single().RedPackIdList is not [var id, ..] waiting)
            return;
        MessageController.Instance.Send(MessageID.union_get_redpacket_req, new JsonMap { ["id"] = id }, C2SMessageType.ActiveWait);
        MessageController.Instance.Send(MessageID.union_query_redpacket_info_req, new JsonMap { ["id"] = id }, C2SMessageType.ActiveWait);
        waiting.RemoveAt(0);
    }

    private void RefreshTipPanel()
    {
        if (redpackinfo is not { } envelope || QvDataNodeTable<RedPackNode>.GetSingleton().FindDataByType(envelope.tId) is not { red_packet: [var thing, var all, ..] } row)
            return;
        Tip.Active = true;
        var item = new ItemData(thing);
        var (icon, currency) = (Part<Sprite>("ItemIcon"), GameLibrary.ReturnWhichIcon(thing));
        Part<Sprite>("AwardFrame").SpriteName = ItemData.GetFrameByGradeType(item.GradeTYPE);
        (icon.Atlas, icon.SpriteName) = (item.UiAtlas, item.IconName);
        if (currency is 1 or 2)
            Part<Sprite>("icon2").SpriteName = currency == 2 ? "zuanshi" : "jinbi";

        var takers = envelope.infos;
        (maxValue, earlyValue) = (0, takers.FirstOrDefault()?.getTime ?? 0);
        foreach (var (index, taker) in takers.Index())
        {
            taker.icontype = currency;
            taker.getall = takers.Count == row.number;
            if (taker.getnum < maxValue)
                continue;
            maxValue = taker.getnum;
            if (earlyValue >= taker.getTime)
                (peopleindex, earlyValue) = (index, taker.getTime);
        }

        var own = takers.Find(static taker => taker.playerid == playerData.GetInstance().selfData.playerId);
        Part<Label>("Xcount").Text = $"X{own?.getnum ?? 0}";
        Part<Label>("None").Text = TI18N.GetLang(own == null ? NothingLeft : PlayersShare);
        Part<Label>("RedCount").Text = string.Create(CultureInfo.InvariantCulture, $"{takers.Count}/{row.number}{TI18N.GetLang(SharesTaken)}");
        Part<Label>("all").Text = $"{takers.Sum(static taker => taker.getnum)}/{all}";
        var list = Part<GUISingleMultList>("MemberList/MultList");
        list.InSize(takers.Count, 1);
        list.Info([.. takers.OrderByDescending(taker => taker == own)]);

        T Part<T>(string path) where T : Component => Tip.Find(path)!.GetComponent<T>()!;
    }
}
