/*
 * Shows the rune of the selected site and offers to remove or change it. Removal is a request to
 * the server: the panel stays as it is until the reply reaches ReceiveData, which moves on to the
 * list for an empty site. Changing moves on at once, and going back deselects the site through
 * RunePanels.LeaveSite.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The rune in the selected site: it can be taken out or changed.</summary>
public sealed class InscriptionSelect : GUIBase
{
    public GUISingleButton changeBtn;
    public GUISingleButton removeBtn;
    public GUISingleButton backBtn;
    public GUISingleSprite icon;
    public GUISingleLabel name;
    public GUISingleLabel attributeLabel;
    public GUISingleLabel attributeNameLabel;

    private static InscriptionModel Model => InscriptionModel.Instance;

    protected override uint[] HearsOf => [MessageID.runes_unmount_ret];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionSelect;

    /// <summary>The site is empty now: the player can fill it.</summary>
    public override void ReceiveData(uint messageID)
    {
        // A reply can arrive after the player has left the site or hidden the panel; then no other
        // panel may open.
        if (Model.selectInscriptionData != null && IsShow())
            GoOn(UIPanelID.InscriptionAttributeBag);
    }

    public void ClosePanle() => Hide();

    protected override void Init()
    {
        removeBtn.onClick = OnRemove;
        changeBtn.onClick = () => GoOn(UIPanelID.InscriptionSelectBag);
        backBtn.onClick = () => RunePanels.LeaveSite(this);
    }

    protected override void ShowHandler()
    {
        if (Model.selectInscriptionData is not { Id: > 0 } site)
            return;
        ItemLook.DrawIcon(icon.Sprite, site);
        name.text = site.Name;
        RunePanels.ShowColumns(site, attributeNameLabel, attributeLabel);
    }

    private static void OnRemove()
    {
        // Without a page or a selected site the request would have nothing to name.
        if (Model.PageId == 0 || Model.selectInscriptionData is not { } site)
            return;
        RunePanels.Send(MessageID.runes_unmount_req,
            new JsonMap { ["arg1"] = 0, ["arg2"] = Model.PageId, ["arg3"] = site.Index, ["arg4"] = site.Id });
    }

    private void GoOn(UIPanelID panel)
    {
        ClosePanle();
        // The next panel goes under this one's parent, beside it, because a child of a hidden
        // panel would not be seen.
        if (Object.Parent is { } parent)
            RunePanels.Open(panel, parent);
    }
}
