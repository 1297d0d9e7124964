/*
 * Lists the free runes that can replace the one in the selected site. Loading asks the server for
 * the runes of the current page, and the reply shows the panel again with the list from the shared
 * model. A touched row sends a change request, and the reply to that leaves the site.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Other runes for the selected site. A touch puts one in place of the present one.</summary>
public sealed class InscriptionSelectBag : GUIBase
{
    public GUISingleButton backBtn;
    public GUISingleSprite icon;
    public GUISingleLabel attributeLabel;
    public GUISingleLabel attributeNameLabel;

    private readonly RuneRows rows = new("Prefab/UIPanel/InscriptionAttributeBagItem",
        InscriptionAttributeBagItem.Instance.InitUI);
    private List<InscriptionData> _itemlist = [];

    private static InscriptionModel Model => InscriptionModel.Instance;

    protected override uint[] HearsOf => [MessageID.runes_current_page_info_ret, MessageID.runes_change_ret];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionSelectBag;

    public override void ReceiveData(uint messageID)
    {
        // HearsOf names two messages, so whatever is not the page's list is the reply to a change.
        if (messageID == MessageID.runes_current_page_info_ret)
            Show();
        else
            RunePanels.LeaveSite(this);
    }

    protected override void Init()
    {
        rows.Find(Object);
        backBtn.onClick = () => RunePanels.LeaveSite(this);
    }

    protected override void OnLoadData() => RunePanels.AskForFreeRunes();

    protected override void ShowHandler()
    {
        if (Model.selectInscriptionData is not { } site)
            return;
        ItemLook.DrawIcon(icon.Sprite, site);
        RunePanels.ShowColumns(site, attributeNameLabel, attributeLabel);
        if (Model.m_minBagDataList.Count == 0)
            return;
        // A candidate has the site's colour, at least one free copy and another Id, highest level
        // first. Free runes of levels 1, 3 and 2 are listed as 3, 2, 1.
        _itemlist = [.. Model.m_minBagDataList.Where(rune =>
            rune.Colour == site.Colour && rune.IsNotAssemble > 0 && rune.Id != site.Id)
            .OrderByDescending(static rune => rune.Level)];
        rows.Show(_itemlist, OnRowClick);
    }

    /// <summary>
    /// RuneRows keeps for each row the handler it was made with, so the index must be looked up in
    /// the present _itemlist, which is the list the rows were last filled from.
    /// </summary>
    private void OnRowClick(int index)
    {
        if (Model.selectInscriptionData is not { } site)
            return;
        RunePanels.Send(MessageID.runes_change_req, new JsonMap
        {
            ["arg1"] = site.Id, ["arg2"] = _itemlist[index].Id, ["arg3"] = site.Index, ["arg4"] = Model.PageId,
        });
    }
}
