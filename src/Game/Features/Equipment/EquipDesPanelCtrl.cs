/*
 * Fills a small panel with the name, level, place and properties of one item and lays out its
 * lower part to fit the text. Show writes the upper labels, then ShowSet picks between the text of
 * a set, a deed or a blank and stacks the last two labels beneath the properties. That order
 * matters, because the positions are measured from text already written. OnCreated leads the close
 * buttons to Close, which hides the panel and passes it on to UIgoodstips.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a piece of equipment is and gives, in short. A tap beside it closes it.</summary>
public sealed class EquipDesPanelCtrl : Component
{
    private const int Attributes = 101402;
    private const int WholeSet = 101403;
    private const int PlaceLayout = 120039;
    /// <summary>
    /// A row whose _describe2 is this text counts as having no set, just like one where it is null.
    /// </summary>
    private const string NoSet = "0";
    private const float GapAbove = 16;
    private const float TitleHeight = 32;

    public GUISingleButton closeBtn;
    public GUISingleButton leftCloseBtn;
    public GUISingleButton rightCloseBtn;
    public GUISingleButton upCloseBtn;
    public GUISingleButton downCloseBtn;

    /// <summary>Closes it instead where there is more room.</summary>
    public SceneObject closeBtnSObj;

    public Sprite icon;
    public Sprite iconFrame;
    public Label nameLabel;
    public Label lv;
    public Label part;
    public Label inComon;
    public Label hp;
    public Label armor;
    public Label titleLabel;
    public Label titleLabel1;
    public Sprite back;

    /// <summary>Places it and tells about a piece.</summary>
    /// <param name="isMaxClose">1 for the other close button, 0 for the usual one.</param>
    public void Show(ItemData? data, byte isMaxClose, Vector3 pos)
    {
        // The parent is moved, not the panel itself. This comes before the null check, so without
        // an item the panel still moves but keeps its old texts and visibility.
        Object.Parent!.LocalPosition = pos;
        if (data is null)
            return;
        // Just one of the two buttons is shown; a value above 1 leaves both as they were.
        if (isMaxClose <= 1)
            (closeBtn.Object.Active, closeBtnSObj.Active) = (isMaxClose == 0, isMaxClose == 1);
        var row = data.Node;
        nameLabel.Text = row.name ?? "";
        nameLabel.Colour = FerrowUtil.GetRGBAColorByGrade(row.grade, 0);
        (icon.Atlas, icon.SpriteName) = (data.UiAtlas, row.icon_name ?? "");
        iconFrame.SpriteName = data.GradIconName;
        lv.Text = FerrowUtil.Amount(row.props_lv);
        part.Text = EquipBagModel.Instance.GetInfo(row.place);
        FerrowUtil.SetLabelConfig(part, PlaceLayout);
        inComon.Text = DataHelp.CheckLimit(row.profession_limit);
        titleLabel.Text = TI18N.GetLang(Attributes);
        hp.Text = DataHelp.GetEquipSiteArr(row.propertylist, false);
        ShowSet(row);
        Object.Active = true;
    }

    protected override void OnCreated()
    {
        foreach (var button in new[] { closeBtn, leftCloseBtn, rightCloseBtn, upCloseBtn, downCloseBtn })
            button.onClick = Close;
        Notices.Of(closeBtnSObj).Click = _ => Close();
    }

    private void ShowSet(ItemNodeState row)
    {
        // Both the text and the list of ids are needed, since the title below reads the length of
        // suit_id.
        var hasSet = row._describe2 is not (null or NoSet) && row.suit_id != null;
        var deed = GearChoice.IsChosen(row) ? $"[F0C878]{GearDeeds.Describe(row)}[-]" : null;
        // The total is one more than the ids listed: three ids give "(0/4)". The first number is
        // fixed text, not a count of what is worn.
        titleLabel1.Text = hasSet ? $"{TI18N.GetLang(WholeSet)}(0/{row.suit_id!.Length + 1})" : " ";
        armor.Text = hasSet ? $"[bbbbbb]{row._describe2}\n{row._describe3}\n{row._describe4}[-]" : deed ?? " ";
        // hp must have its text by now, as its lower edge sets where the title starts.
        Put(titleLabel1, ItemLook.Bottom(hp) - GapAbove);
        // With hp ending at -100 the title stands at -116 and armor at -148. A deed brings no
        // height for a title, so armor then starts at -116 itself.
        Put(armor, titleLabel1.Object.LocalPosition.Y - (deed == null ? TitleHeight : 0));
        // The background reaches down to armor only when that holds a text; otherwise it ends at
        // hp.
        ItemLook.Fit(back, hasSet || deed != null ? armor : hp);
    }

    private static void Put(Label label, float top) => label.Object.LocalPosition = label.Object.LocalPosition with { Y = top };

    private void Close()
    {
        Object.Active = false;
        UIgoodstips.Instances.Alive()?.Hided(Object);
    }
}
