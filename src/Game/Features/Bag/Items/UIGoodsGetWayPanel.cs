/*
 * Tells where an item can be found, either in one sentence or as a list of ways. SetUI stores the
 * item's id and the panel to return to; ShowHandler looks up the row, and ShowItem chooses between
 * getWayDes and ListWays. If the chapters aren't known yet, OnLoadData draws what it can,
 * registers for two kinds of reply and asks for them. ReceiveData then asks for the stars in two
 * requests and redraws once both are answered. OnDoDestroy takes the registrations back.
 * UIGoodsGetWayCtrl stands apart and only translates a label.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where a thing can be found, with a way to each place.</summary>
public sealed class UIGoodsGetWayPanel : GUIBase
{
    /// <summary>Sources up to this one are told in a sentence; those up to the next are features of the game.</summary>
    private const int LastSentence = 2;
    private const int LastFeature = 100;
    private const float ShrinkSeconds = 0.2f;

    private static UIGoodsGetWayPanel? instance;

    public GUISingleSprite goods;
    public GUISingleSprite icon;
    public GUISingleSprite back;
    public GUISingleSprite debris;
    public GUISingleLabel count;
    public GUISingleLabel title;
    public GUISingleLabel goodsName;
    public GUISingleLabel des;
    public GUISingleButton closeBtn;
    public GrowTween objTweenScale;

    private SceneObject scrollView;
    private GUISingleMultList multList;
    private long itemID;
    private GradeType gradeType = GradeType.Blue;
    private List<string> fubenIDList = [];

    /// <summary>Where the player returns after a level, and what that panel is opened with.</summary>
    private UIPanelID fromPanel = (UIPanelID)(-1);
    private object?[]? fromPanelParams = [];

    /// <summary>The stars of levels come in two replies: the first is there.</summary>
    private bool isShow;

    /// <summary>
    /// The field isn't cleared when the panel goes; Alive keeps a destroyed panel from being handed
    /// out.
    /// </summary>
    public static UIGoodsGetWayPanel? Instance => instance.Alive();

    /// <summary>What is looked for.</summary>
    public long Item => itemID;

    public override UIPanelID GetUIKey() => UIPanelID.UIGoodsGetWayPanel;

    /// <summary>The sentence for a source that is no list of places.</summary>
    public static string getWayDes(int code) => code switch
    {
        >= 0 and <= 3 => TI18N.GetLang(100760 + code),
        >= 4 and <= 41 => TI18N.GetLang(110260 + code),
        _ => "",
    };

    /// <summary>The server hasn't listed the chapters yet.</summary>
    public static bool CheckMapData() => playerData.GetInstance().worldMap is not { Count: > 0 };

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        if (messageID == MessageID.pve_worldmap_list_ret)
        {
            // Sent only after the chapter reply, because the request carries worldMap.
            AskForStars(1);
            AskForStars(2);
        }
        else if (messageID == MessageID.pve_dungeon_list_ret)
        {
            // isShow starts false, so the first reply only flips it. The second redraws and flips
            // it back, ready for another pair.
            if (isShow)
                Show();
            isShow = !isShow;
        }
    }

    protected override void OnLoad()
    {
        instance = this;
        base.OnLoad();

        // In front of models that stand on the page.
        Object.LocalPosition = new Vector3(0, 0, -600);
        Ask(MessageID.pve_eventdungeon_list_req, []);
    }

    /// <summary>The item's id; then on request the panel to return to after a level, and its parameters.</summary>
    protected override void SetUI(object?[]? uiParams)
    {
        // Going through text lets the id come as a number or a string. A missing or null id keeps
        // the earlier one.
        if (uiParams is [{ } id, ..])
            itemID = FerrowUtil.StringToLong(Convert.ToString(id, System.Globalization.CultureInfo.InvariantCulture));
        // The pattern needs at least three parameters, the third null or an array. With only an id
        // and a panel nothing matches, and the earlier return panel stays.
        if (uiParams is [_, UIPanelID panel, null or object?[], ..])
            (fromPanel, fromPanelParams) = (panel, uiParams[2] as object?[]);
        base.SetUI(null);
    }

    protected override void Init()
    {
        scrollView = objTweenScale.Object.Find("ScrollView")!;
        multList = scrollView.Find<GUISingleMultList>("MultList");
        title.text = FerrowUtil.GetLanguageConfigValue("UIGoodsGetWayPanelLC" + "Title");
        back.onClick += OnBackClick;
        closeBtn.onClick += OnBackClick;
    }

    protected override void OnLoadData()
    {
        Show();
        // True means the chapters are still missing. When they are there, the drawing above is
        // enough and nothing is requested.
        if (!CheckMapData())
            return;
        // Registered before the request goes out, so that the panel is already listening when the
        // reply comes.
        MessageController.Instance.RegistMessageID(MessageID.pve_worldmap_list_ret, GetUIKey());
        MessageController.Instance.RegistMessageID(MessageID.pve_dungeon_list_ret, GetUIKey());
        Ask(MessageID.pve_worldmap_list_req, []);
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        // This also runs when OnLoadData returned early and had registered nothing.
        MessageController.Instance.RemoveKey(MessageID.pve_worldmap_list_ret, GetUIKey());
        MessageController.Instance.RemoveKey(MessageID.pve_dungeon_list_ret, GetUIKey());
    }

    protected override void ShowHandler()
    {
        debris.Object.Active = false;
        // An id the library doesn't know leaves the page without any drawing of an item.
        if (GameLibrary.Instance().ItemStateList.TryGetValue(itemID, out var row))
            ShowItem(row);
    }

    private static void Ask(uint message, JsonMap values) =>
        MessageController.Instance.Send(message, values, C2SMessageType.ActiveWait);

    private static void AskForStars(int kind) =>
        Ask(MessageID.pve_dungeon_list_req, new JsonMap { ["arg1"] = playerData.GetInstance().worldMap, ["arg2"] = kind });

    private void ShowItem(ItemNodeState row)
    {
        var whole = ItemLook.Whole(row);
        gradeType = (GradeType)row.grade;
        ItemData.SetAngleMarking(debris.Sprite, row.types);
        (icon.uiAtlas, icon.spriteName) = (ResourceManager.Instance.GetUIAtlas(whole.icon_atlas ?? ""), whole.icon_name ?? "");
        goods.spriteName = ItemData.GetFrameByGradeType(gradeType);
        goodsName.text = GoodsDataOperation.Instance.JointNameColour(whole.name, gradeType, 0);

        var sources = row.drop_fb;
        // The first source decides. No list gives sentence 0, text 100760; [2, 500] gives sentence
        // 2, text 100762; [5, 500] becomes a list. An empty array doesn't match the pattern, so it
        // takes the list branch with no entries, and sources[0] is never read from it.
        var isSentence = sources == null || sources is [<= LastSentence, ..];
        scrollView.Active = !isSentence;
        des.Object.Active = isSentence;
        if (isSentence)
            des.text = getWayDes(sources?[0] ?? 0);
        else
            ListWays(sources!);
    }

    private void ListWays(int[] sources)
    {
        var levels = QvDataNodeTable<SceneNode>.GetSingleton();
        // Sources 3 to 100 pass by number alone; others need a row in the level table. Of [3, 100,
        // 101] the first two stay, and 101 only if FindDataByType finds it.
        fubenIDList = [.. sources.Where(id => id is > LastSentence and <= LastFeature || levels.FindDataByType(id) != null)
            .Select(id => $"{id}")];
        multList.InSize(fubenIDList.Count, 1);
        // Every entry also gets the return panel and its parameters, because they are needed
        // wherever a way is followed.
        multList.Info([.. fubenIDList.Select(id => new object?[] { id, fromPanel, fromPanelParams })]);
        scrollView.GetComponent<ScrollView>()?.ResetPosition();
    }

    private void OnBackClick()
    {
        if (objTweenScale != null)
            objTweenScale.PlayReverse();
        // Hiding waits as long as the shrinking is given, 0.2 seconds; hiding at once would cut
        // the tween off. The delay runs even without a tween.
        Tick.AddDelayCallback(ShrinkSeconds, () => Control.HideGUI(GetUIKey()));
    }
}

/// <summary>Names the mark of an open place.</summary>
public sealed class UIGoodsGetWayCtrl : Component
{
    public Label? Label;

    protected override void OnCreated()
    {
        // Each step of the search may end in null, and then nothing is translated.
        Label = Object.FindDeep("OpenSprite")?.Find("Open")?.GetComponent<Label>();
        if (Label != null)
            FerrowUtil.ToLocalization(Label, "UIGoodsGetWayLC");
    }
}
