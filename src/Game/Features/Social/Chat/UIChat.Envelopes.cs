/*
 * Keeps the envelope button in step with SocietyManager's RedPackIdList and opens the envelope at
 * its front. A touch asks the server for it and for its contents, ReceiveData answers with
 * RefreshTipPanel, and a touch on the mask closes the tip and counts again.
 */
using Harbour.Engine;

namespace Harbour.Game;

// The guild's envelopes: how many wait, and what was in the one that the player has opened.
public sealed partial class UIChat
{
    public Label redpackCount;
    public RedPackInfo? redpackinfo = new();
    public SceneObject Tip;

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
        // The button must be known by now, which is why Init assigns it before it calls
        // FindEnvelope.
        redpackCount = redpackBtn.Object.Find<Label>("count");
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
        MessageController.Instance.Send(MessageID.union_get_redpacket_req, new JsonMap { ["id"] = id },
            C2SMessageType.ActiveWait);
        MessageController.Instance.Send(MessageID.union_query_redpacket_info_req, new JsonMap { ["id"] = id },
            C2SMessageType.ActiveWait);
        // The id leaves the list without waiting for a reply, so the next touch takes the next
        // envelope.
        waiting.RemoveAt(0);
    }

    private void RefreshTipPanel()
    {
        if (redpackinfo is { } envelope)
            RedPackTip.Show(Tip, envelope, isFresh: true);
    }
}
