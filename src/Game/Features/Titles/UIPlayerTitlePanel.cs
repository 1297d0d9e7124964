/*
 * Shows the titles in tabs, previews what each gives and lets the player put one on or take it
 * off. The panel sorts the title table into tabs, and each PlayerTitleItem draws one row from the
 * player's role data. Clicking an icon only previews a title through the panel's Instance; the
 * buttons send a request, and the display changes when CTitleHandle has handled the reply and
 * calls RefreshPanel. The selected row and tab live in Global, shared by the panel and its rows.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The titles that there are: how each is earned, what it gives, and which one the player wears.</summary>
public sealed class UIPlayerTitlePanel : GUIBase
{
    private const int Growth = 0, Combat = 1, TopUp = 2;

    /// <summary>
    /// Set in Init, so that the rows and CTitleHandle can reach the panel. They go through Instance
    /// and must expect null.
    /// </summary>
    private static UIPlayerTitlePanel? instance;

    private readonly List<(Label Label, int Text, Func<TitleNode, int> Bonus)> bonuses = [];
    private GUISingleMultList titleMultList;
    private GUISingleCheckBoxGroup checkBoxs;
    private ScrollView titleScrollView;
    private Label promptLabel, playerTitleName;
    private SceneObject titleAttributeT, nottitleDes, bonusHint;
    private Grid grid;

    /// <summary>All titles, then those of each kind. No kind fills the last tab.</summary>
    private TitleNode[][] tabs = [[], [], [], [], []];

    /// <summary>The page on the screen.</summary>
    public static UIPlayerTitlePanel? Instance => instance.Alive();

    private static Roledata Role => playerData.GetInstance().selfData;

    public override UIPanelID GetUIKey() => UIPanelID.UIPlayerTitlePanel;

    public void ShowPrompt(string s)
    {
        promptLabel.Object.Active = true;
        promptLabel.Text = s;
        // The tweens are replayed at each call, so that a prompt coming right after another is
        // animated too.
        foreach (var tween in promptLabel.Object.GetComponents<Tween>())
            tween.Replay();
    }

    public void SetPlayerTitleName(string name) => playerTitleName.Text = name;

    /// <summary>Tells what a title gives.</summary>
    public void SetTitleAttribute(int id)
    {
        (titleAttributeT.Active, bonusHint.Active) = (id != 0, id == 0);
        // Without a row the labels keep their old texts. For 0, no title, that doesn't show, as
        // the hint has already taken the place of the bonuses.
        if (Tables.Row<TitleNode>(id) is not { } title)
            return;
        foreach (var (label, text, bonus) in bonuses)
        {
            // Only bonuses above zero are listed; a power of 5 ends in a green +5.
            label.Object.Active = bonus(title) > 0;
            label.Text = $"{TI18N.GetLang(text)}[00ff00]+{bonus(title)}[-]";
        }

        // The layout comes last, when it is settled which labels show.
        grid.LayOut();
    }

    /// <summary>The player wears another title.</summary>
    public void RefreshPanel()
    {
        // The tabs are rebuilt first, since another worn title changes their order. Unlike
        // ShowHandler, which goes back to the first tab, this keeps the open one.
        InitTitleData();
        ShowWorn();
        checkBoxs.setMaskState(Global.selectTitleTypeIndex);
        OnTitleClick(Global.selectTitleTypeIndex, true);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        checkBoxs = Find<GUISingleCheckBoxGroup>("CheckBoxs");
        titleScrollView = Find<ScrollView>("ScrollView");
        titleMultList = Find<GUISingleMultList>("ScrollView/MultList");
        promptLabel = Find<Label>("PromptLabel");
        playerTitleName = Find<Label>("PlayerTitleName");
        titleAttributeT = Object.Find("TitileAttribute")!;
        grid = Find<Grid>("TitileAttribute/Grid");
        nottitleDes = Object.Find("NotTitleDes")!;
        bonusHint = Object.Find("BonusHint")!;
        FindBonuses();
        Find<GUISingleButton>("BackBtn").onClick = OnBackClick;
        checkBoxs.onClick = OnTitleClick;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        InitTitleData();
        checkBoxs.setMaskState(0);
        OnTitleClick(0, true);
        // Replaces a preview that may be left from an earlier visit with the title really worn.
        ShowWorn();
    }

    private T Find<T>(string path) where T : Component => Object.Find<T>(path);

    private void FindBonuses()
    {
        ReadOnlySpan<(string Name, Func<TitleNode, int> Bonus)> all =
        [
            ("powerLabel", static title => title.power), ("intelligenceLabel", static title => title.intelligence),
            ("agilityLabel", static title => title.agility), ("hpLabel", static title => title.hp),
            ("attackLabel", static title => title.attack),
            ("armorLabel", static title => title.armor), ("magic_resistLabel", static title => title.magicresist),
            ("criticalLabel", static title => title.critical), ("dodgeLabel", static title => title.dodge),
            ("hitratioLabel", static title => title.hitratio), ("armorpenetrationLabel", static title => title.armorpenetration),
            ("magicpenetrationLabel", static title => title.magic_penetration),
            ("suckbloodLabel", static title => title.suck_blood),
            ("tenacityLabel", static title => title.tenacity), ("mspeed", static title => title.movementspeed),
            ("aspeed", static title => title.attackspeed), ("fanwei", static title => title.strikingdistance),
        ];
        // Each label's text number is this one plus its place in the list: powerLabel gets 100798,
        // fanwei, the seventeenth, 100814. The order above must therefore follow the language
        // table, and a new entry in the middle would shift all later texts. The count is taken
        // before the entry is added, and bonuses must be empty at the start.
        const int FirstText = 100798;
        foreach (var (name, bonus) in all)
            bonuses.Add((Find<Label>("TitileAttribute/Grid/" + name), FirstText + bonuses.Count, bonus));
    }

    /// <summary>The worn title comes first, then those that the player has, then the others.</summary>
    private void InitTitleData()
    {
        // The sort is stable, so titles of the same rank stay in table order. The tabs below are
        // filtered from the sorted array and keep that order as well.
        var all = Tables.Rows<TitleNode>()
            .OrderBy(static title =>
                title.titleid == Role.playerTitleId ? 0 : Role.playerTitleDic.ContainsKey(title.titleid) ? 1 : 2).ToArray();
        TitleNode[] Of(int type) => [.. all.Where(title => title.type == type)];
        // The places must match the check boxes, whose index picks the tab. A title of a type
        // other than these three appears only in the first tab.
        tabs = [all, Of(Growth), Of(Combat), Of(TopUp), []];
    }

    private void OnTitleClick(int index, bool boo)
    {
        // Only a tab being switched on fills the list. The row selection is then dropped, because
        // a row number means another title in another tab.
        if (!boo)
            return;
        (Global.selectTitleIndex, Global.selectTitleTypeIndex) = (-1, index);
        if (index < 0 || index >= tabs.Length)
            return;
        // An empty tab, such as the last one, shows the note instead of rows.
        nottitleDes.Active = tabs[index].Length == 0;
        titleMultList.InSize(tabs[index].Length, 1);
        titleMultList.Info(tabs[index]);
        titleScrollView.ResetPosition();
    }

    private void ShowWorn()
    {
        SetPlayerTitleName(Role.playerTitleName);
        SetTitleAttribute(Role.playerTitleId);
    }

    private void OnBackClick()
    {
        // Global outlives the panel, so the selection is cleared on leaving.
        Global.selectTitleIndex = -1;
        SetMainHeroName.Instance.Alive()?.RefreshTitleName();
        Control.Show(UIPanelID.UIRoleInfo);
        Control.HideGUI(GetUIKey());
    }
}

/// <summary>A title in the list.</summary>
public sealed class PlayerTitleItem : GUISingleItemList
{
    /// <summary>
    /// These go out as oprType and must agree with the numbers that CTitleHandle compares in the
    /// reply.
    /// </summary>
    private const int PutOn = 1, TakeOff = 2;
    private const int ForGood = 100797;

    /// <summary>Words around the two digits of year, month, day and hour.</summary>
    private const int FirstWord = 100792;
    /// <summary>
    /// Where each pair starts in the text. The word after a pair is found by the pair's place here,
    /// so texts 100793 to 100796 follow the four pairs in turn.
    /// </summary>
    private static readonly int[] Digits = [0, 2, 4, 8];

    private static readonly Colour Faded = new(0.65f, 0.65f, 0.65f);

    private Label titleName, pathWay, usefullLife;
    private GUISingleButton putonBtn, getoffBtn;
    private SceneObject noNactivetedT, onPlayerBody, xuanzhong;
    private TitleNode? titleNode;

    public override void Info(object? obj)
    {
        base.Info(obj);
        if (obj is not TitleNode title)
            return;
        titleNode = title;
        var role = playerData.GetInstance().selfData;
        // The end is only set when the title is held, so it is used only behind isHeld.
        var (isHeld, isWorn) = (role.playerTitleDic.TryGetValue(title.titleid, out var end), role.playerTitleId == title.titleid);
        (pathWay.Text, titleName.Text) = (title.des, title.titlename);
        titleName.Colour = isHeld ? Colour.White : Faded;
        usefullLife.Text = isHeld ? SubstringTime(end!) : "";
        usefullLife.Object.Active = isHeld;
        noNactivetedT.Active = !isHeld;
        // A held title offers exactly one button, taking off when worn and putting on otherwise; a
        // title not held offers neither.
        onPlayerBody.Active = getoffBtn.Object.Active = isHeld && isWorn;
        putonBtn.Object.Active = isHeld && !isWorn;
    }

    /// <summary>Until when a title lasts: an end that isn't a number of digits never comes.</summary>
    internal static string SubstringTime(string str)
    {
        // A minus sign is enough to fail this test, so "-1" lasts for good. An empty text passes
        // it and comes out empty below.
        if (!str.All(char.IsAsciiDigit))
            return TI18N.GetLang(ForGood);
        // The last pair starts at 8, so ten digits are the least that can be cut; a shorter number
        // gives an empty text.
        return str.Length < 10 ? "" : TI18N.GetLang(FirstWord)
            + string.Concat(Digits.Select((at, word) =>
                str.Substring(at, 2) + FerrowUtil.Bent(TI18N.GetLang(FirstWord + word + 1), 1)));
    }

    protected override void InitItem()
    {
        base.InitItem();
        titleName = Object.Find<Label>("TitleName");
        pathWay = Object.Find<Label>("Pathway");
        usefullLife = Object.Find<Label>("Usefullife");
        putonBtn = Object.Find<GUISingleButton>("PutonBtn");
        getoffBtn = Object.Find<GUISingleButton>("GetoffBtn");
        noNactivetedT = Object.Find("Nonactivated")!;
        onPlayerBody = Object.Find("OnPlayerBody")!;
        xuanzhong = Object.Find("Xuanzhong")!;
        Object.Find<GUISingleButton>("Icon").onClick = OnIconClick;
        putonBtn.onClick = () => Send(PutOn);
        getoffBtn.onClick = () => Send(TakeOff);
    }

    /// <summary>
    /// Comparing in every frame lets a row lose its mark when another is clicked or the selection
    /// is reset to -1, without anyone telling it.
    /// </summary>
    protected override void OnFrame() => xuanzhong.Active = index == Global.selectTitleIndex;

    /// <summary>Shows what the title would give.</summary>
    private void OnIconClick()
    {
        // Nothing is sent and the role data stays as it is; the next ShowWorn puts the worn title
        // back.
        Global.selectTitleIndex = index;
        if (titleNode == null || UIPlayerTitlePanel.Instance is not { } panel)
            return;
        panel.SetPlayerTitleName(titleNode.titlename);
        panel.SetTitleAttribute(titleNode.titleid);
    }

    /// <summary>
    /// Changes nothing on the row itself. The buttons and the worn mark follow only when the
    /// server's reply has led to RefreshPanel, which fills the rows again.
    /// </summary>
    private void Send(int what)
    {
        if (titleNode != null)
            ClientSendDataMgr.GetSingle().GetTitleSend().SendChangeTitleState(C2SMessageType.ActiveWait, titleNode.titleid, what);
    }
}
