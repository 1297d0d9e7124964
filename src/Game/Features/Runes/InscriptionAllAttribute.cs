/*
 * Adds up the attributes and levels of the runes mounted on the current page and shows them as two
 * matching columns. Refresh reads the sites from the shared InscriptionModel each time the panel
 * is shown and each time a reply to taking runes out arrives. The buttons either ask for
 * confirmation and send the request to empty the page, or give this panel's place to the rune bag.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What all runes of the page give together. From here all can be taken out, or more put in.</summary>
public sealed class InscriptionAllAttribute : GUIBase
{
    private const int TakeAllOut = 100285;

    public GUISingleButton onekeyRemove;
    public GUISingleButton inscriptionBagBtn;
    public GUISingleLabel level;
    public GUISingleLabel des;
    public GUISingleLabel attributeLabel;
    public GUISingleLabel attributeNameLabel;

    /// <summary>
    /// Keeps the order in which attributes are first met, which becomes the order of the lines.
    /// </summary>
    private readonly OrderedDictionary<AttrType, float> m_dic = [];

    private static InscriptionModel Model => InscriptionModel.Instance;

    protected override uint[] HearsOf => [MessageID.runes_unmount_ret];

    public override UIPanelID GetUIKey() => UIPanelID.InscriptionAllAttribute;

    public override void ReceiveData(uint messageID) => Refresh();

    protected override void InitComponent(bool isFindChild) => base.InitComponent(true);

    protected override void Init()
    {
        onekeyRemove.onClick = static () => HintBox.Instance.InitUI(TI18N.GetLang(TakeAllOut), RemoveAll, null, "确认", "取消");
        inscriptionBagBtn.onClick = OnAddRunes;
    }

    protected override void ShowHandler() => Refresh();

    private static void RemoveAll()
    {
        // With a PageId of 0 there is no page to empty, and nothing is sent.
        if (Model.PageId != 0)
            RunePanels.Send(MessageID.runes_unmount_req, new JsonMap { ["arg1"] = 1, ["arg2"] = Model.PageId });
    }

    private void OnAddRunes()
    {
        // The parent is taken before this panel is hidden, so that the bag opens in the same
        // place.
        var parent = Object.Parent;
        Hide();
        Control.HideGUI(GetUIKey());
        RunePanels.Open(UIPanelID.InscriptionAttributeBag, parent);
    }

    private void Refresh()
    {
        // Only a positive Id is a rune; other values are states of a site without one.
        var mounted = Model.m_InscriptionDataList.Where(static site => site.Id > 0).ToList();
        des.Object.Active = mounted.Count == 0;
        attributeLabel.Object.Active = attributeNameLabel.Object.Active = mounted.Count > 0;
        CountUp.Show(level.Label!, mounted.Sum(static site => site.Level), isCounting: true);
        AddUp(mounted);
        // Names and values go into separate labels, so both are built from this one list to keep
        // line n of each about the same attribute.
        var lines = m_dic.Select(static sum => (
            Name: HeroAttributeData.Instance.GetHeroAttribute((int)sum.Key),
            Value: HeroAttributeData.Instance.AttributeShowHandle(sum.Value, sum.Key))).ToList();
        attributeNameLabel.text = string.Concat(lines.Select(static line => $"[ffe3ca]{line.Name}[-]\n"));
        attributeLabel.text = string.Concat(lines.Select(static line => $"[2dd740]+{line.Value}[-]\n"));
    }

    private void AddUp(List<InscriptionData> mounted)
    {
        m_dic.Clear();
        // The position in propertylist is the AttrType. Two runes with 3 and 4 at position 2 give
        // 7 for that type; zero and negative values get no line.
        foreach (var (index, value) in mounted.SelectMany(static site => (site.Node.propertylist ?? []).Index()))
        {
            if (value > 0)
                m_dic[(AttrType)index] = m_dic.GetValueOrDefault((AttrType)index) + value;
        }
    }
}
