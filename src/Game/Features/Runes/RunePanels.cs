using System.Text;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What the panels of the rune screen share: how they open inside each other, and how they tell what runes give.
/// </summary>
internal static class RunePanels
{
    private static InscriptionModel Model => InscriptionModel.Instance;

    /// <summary>Shows a panel inside another one, made when it isn't there yet.</summary>
    public static void Open(UIPanelID panel, SceneObject? parent)
    {
        if (Control.GetUIObject(panel) != null)
        {
            Control.Show(panel);
            return;
        }

        Game.SetParent(parent);
        Control.ShowGUI(panel);
    }

    public static void Send(uint request, JsonMap values) =>
        MessageController.Instance.Send(request, values, C2SMessageType.ActiveWait);

    public static void Sound(string name) => AudioController.Instance.PlayUISound(name, false, true);

    /// <summary>Asks for the runes that the current page could use.</summary>
    public static void AskForFreeRunes()
    {
        if (Model.PageId != 0)
            Send(MessageID.runes_current_page_info_req, new JsonMap { ["arg1"] = Model.PageId });
    }

    /// <summary>Leaves the chosen site: all runes together stand beside the page again.</summary>
    public static void LeaveSite(GUIBase panel)
    {
        var parent = panel.Object.Parent;
        panel.Hide();
        Model.Deselect();
        Open(UIPanelID.InscriptionAllAttribute, parent);
    }

    /// <summary>What a rune gives: each attribute's name, and its value as players read it.</summary>
    public static IEnumerable<(string Name, string Value)> Gifts(ItemData rune) => Gifts(rune.Node.propertylist);

    public static IEnumerable<(string Name, string Value)> Gifts(float[]? attributes)
    {
        var texts = HeroAttributeData.Instance;
        return (attributes ?? []).Index().Where(static gift => gift.Item > 0)
            .Select(gift => (texts.GetHeroAttribute(gift.Index),
                "+" + texts.AttributeShowHandle(gift.Item, (AttrType)gift.Index)));
    }

    /// <summary>A line for each attribute, its value in green.</summary>
    public static string Lines(ItemData rune)
    {
        var text = new StringBuilder();
        foreach (var (name, value) in Gifts(rune))
            text.Append("[ffe3ca]").Append(name).Append(" [-][18FF52FF]").Append(value).Append("[-]\n");
        return text.ToString();
    }

    /// <summary>The same in as few lines as they need: where one ends, no attribute is torn apart.</summary>
    public static string Flowing(ItemData rune) =>
        Lines(rune).TrimEnd('\n').Replace(' ', '\u00A0').Replace("\n", "  ", StringComparison.Ordinal);

    /// <summary>Names in one column, values in another.</summary>
    public static void ShowColumns(ItemData rune, GUISingleLabel names, GUISingleLabel values)
    {
        names.text = string.Concat(Gifts(rune).Select(static gift => gift.Name + "\n"));
        values.text = string.Concat(Gifts(rune).Select(static gift => gift.Value + "\n"));
    }
}
