using Harbour.Engine;

namespace Harbour.Game;

// What a touch on a site does, and which site comes next.
public sealed partial class InscriptionAssemblePanel
{
    // What is asked before a site is paid for: the price and the colour stand between these. Colours follow in their order.
    private static readonly (int Begin, int Price, int End, int BeforeColours) EarlyQuestion = (100291, 100292, 100293, 100286);
    private static readonly (int Begin, int Price, int End, int BeforeColours) Question = (100300, 100301, 100302, 100295);

    private const int OpensAt = 100294;
    private const int OpensAtEnd = 100295;

    /// <summary>The site that the player is asked about; 0 for none.</summary>
    private int indexOpen;

    private void OnSiteClick(int number)
    {
        if (Model.SiteOf(number) is not { } site || !GUIManager.Instance.CheckButtonOnClick(0.3f))
            return;
        switch (site.Id)
        {
            case > 0:
                Select(site);
                ShowBeside(UIPanelID.InscriptionSelect);
                break;
            case SiteCode.Empty:
                Select(site);
                ShowBeside(UIPanelID.InscriptionAttributeBag);
                break;
            case SiteCode.Locked:
                Control.Tip(RowOf(site) is { } row
                    ? TI18N.GetLang(OpensAt) + row.opening_level + TI18N.GetLang(OpensAtEnd)
                    : "");
                break;
            case SiteCode.OpensByLevel:
                AskToOpen(site, EarlyQuestion);
                break;
            case SiteCode.ForSale:
                AskToOpen(site, Question);
                break;
        }
    }

    private void AskToOpen(InscriptionData site, (int Begin, int Price, int End, int BeforeColours) words)
    {
        indexOpen = site.Index;
        if (RowOf(site) is not { consume_diamonds: var price })
            return;
        if (playerData.GetInstance().baginfo.diamond < price)
        {
            FerrowUtil.ShowNeedDiamond(HintBox.Instance, "您的[ffbc17]钻石不足[-]，是否需要前往充值？");
            return;
        }

        if (HintBox.Instance.objPanle != null)
            return;
        var colour = site.Colour is >= 1 and <= 4 ? TI18N.GetLang(words.BeforeColours + site.Colour) : "";
        HintBox.Instance.InitUI(
            TI18N.GetLang(words.Begin) + price + TI18N.GetLang(words.Price) + colour + TI18N.GetLang(words.End),
            OpenSite, null, "确认", "取消");
    }

    private void OpenSite()
    {
        if (Model.PageId == 0 || indexOpen == 0)
            return;
        RunePanels.Send(MessageID.runes_unlock_site_req, new JsonMap { ["arg1"] = Model.PageId, ["arg2"] = indexOpen });
        Model.selectInscriptionData = Model.SiteOf(indexOpen);
        indexOpen = 0;
    }

    /// <summary>Marks a site as the one that all is about.</summary>
    private void Select(InscriptionData site)
    {
        Model.selectInscriptionData = site;
        if (Model.selectInscriptionEffect.Alive() is { } mark && site.Index <= spritesList.Count)
            FerrowUtil.SetParent(mark, spritesList[site.Index - 1].Object);
    }

    /// <summary>
    /// After a rune was put in: the next free site of its colour, else the first one for which there is a rune.
    /// </summary>
    private void SelectNext()
    {
        if (Model.selectInscriptionData is not { Colour: var colour })
            return;
        var colours = Model.m_minBagDataList.Where(static rune => rune.IsNotAssemble > 0).Select(static rune => rune.Colour)
            .ToHashSet();
        var free = Model.m_InscriptionDataList.Where(site => site.Id == SiteCode.Empty && colours.Contains(site.Colour)).ToList();
        if ((free.Find(site => site.Colour == colour) ?? free.FirstOrDefault()) is not { } next)
        {
            Model.Deselect();
            return;
        }

        Select(next);
        Control.Show(UIPanelID.InscriptionAttributeBag);
    }
}
