/*
 * Lists the portrait frames and lets the player put one on. Init collects the frames and finds the
 * worn one, and ShowHandler draws the preview and the list. A click in GoodsBorderIcon writes the
 * choice to playerData and to the portraits on the screen, and closing the panel sends it to the
 * server. Panel and items share Global.seletIndex, the place of the chosen frame in keyList.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Lets the player choose the frame around their portrait. Closing the panel keeps the choice.</summary>
public sealed class ChangeIconBorder : GUIBase
{
    private const int Columns = 4;

    /// <summary>
    /// Lets the list's items reach the preview. It is read through Alive(), since the field isn't
    /// cleared here when the panel goes.
    /// </summary>
    public static ChangeIconBorder? _instance;

    public GUISingleMultList goodsMultList;
    public GUISingleButton closeBtn;
    public GUISingleSprite roleIcon;
    public GUISingleSprite roleIconBorder;

    /// <summary>The frames to choose from.</summary>
    public List<RoleIconAttrNode> keyList = [];

    private static playerData Player => playerData.GetInstance();

    public override UIPanelID GetUIKey() => UIPanelID.ChangeIconBorder;

    protected override void Init()
    {
        base.Init();
        _instance = this;
        closeBtn.onClick = OnCloseBtnClick;
        goodsMultList.ScrollView = Object.Find("GoodsListScrollView")!;
        // The list is filled when the table knows the frame now worn; otherwise keyList stays
        // empty.
        if (GoodsBorderIcon.SpriteOf(Player.iconFrameData.iconFrame_id) != null)
            keyList = [.. GoodsBorderIcon.Frames];
        // FindIndex gives -1 when the worn frame isn't in the list, and Max turns that into 0, the
        // first item.
        Global.seletIndex = Math.Max(0, keyList.FindIndex(static frame => frame.icon_id == Player.iconFrameData.iconFrame_id));
    }

    protected override void OnLoadData()
    {
        base.OnLoadData();
        SetDepthToTop();
        Show();
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        // The portrait's id is looked up as a hero's id, and the picture is that hero's default
        // skin. Without one the portrait stays as it is.
        if (GameLibrary.GetDefaultHeroSkin(DatasManager.Instance.GetData<HeroPbData>(Player.iconData.icon_id)) is { } skin)
        {
            roleIcon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
            roleIcon.spriteName = skin.iconName;
        }

        // Copies the frame from the strip on the main screen, so the preview starts with what is
        // shown there.
        if (UIRole.Instance is { } strip)
            roleIconBorder.spriteName = strip.roleIconBorder.spriteName;
        goodsMultList.InSize(keyList.Count, Columns);
        goodsMultList.Info([.. keyList]);
    }

    private void OnCloseBtnClick()
    {
        Control.HideGUI(GetUIKey());
        // SendIcon is given no frame here, so the choice must already be in playerData, where
        // OnIconClick puts it. It is sent once per closing, however many frames were tried.
        ClientSendDataMgr.GetSingle().GetRoleSend().SendIcon();
    }
}

/// <summary>A portrait frame to choose; it is worn at once.</summary>
public sealed class GoodsBorderIcon : GUISingleItemList
{
    /// <summary>Up to here the table's rows are portraits.</summary>
    private const int LastPortrait = 20000;

    public GUISingleButton icon;

    /// <summary>Marks the frame that is worn.</summary>
    public SceneObject xuanZhongIcon;

    /// <summary>
    /// Null until Info has been given a row; until then a click does nothing.
    /// </summary>
    private RoleIconAttrNode? item;

    /// <summary>All frames of the game.</summary>
    internal static IEnumerable<RoleIconAttrNode> Frames =>
        QvDataNodeTable<RoleIconAttrNode>.GetSingleton().DataNodeList?.Values.Where(static row => row.icon_id > LastPortrait) ?? [];

    public override void Info(object? obj)
    {
        if (obj is not RoleIconAttrNode row)
            return;
        item = row;
        icon.spriteName = row.icon_name;
    }

    /// <summary>The sprite of a frame; null when there is no such frame.</summary>
    internal static string? SpriteOf(long frame) =>
        QvDataNodeTable<RoleIconAttrNode>.GetSingleton().FindDataByType(frame)?.icon_name;

    protected override void InitItem()
    {
        xuanZhongIcon = Object.Find("XuanZhongIcon")!;
        icon.onClick = OnIconClick;
    }

    /// <summary>
    /// Compared on each update, so a click that moves seletIndex clears the old mark and sets the
    /// new one without the items knowing of each other.
    /// </summary>
    protected override void OnUpdate(float deltaTime) => xuanZhongIcon.Active = index == Global.seletIndex;

    private void OnIconClick()
    {
        if (item == null)
            return;
        Global.seletIndex = index;
        // Stored at once, ahead of the server, which hears of it when the panel closes.
        playerData.GetInstance().iconFrameData.iconFrame_id = item.icon_id;
        // The preview, the main strip and the role page may each be absent; the loop changes those
        // that exist.
        foreach (var border in new[]
            { ChangeIconBorder._instance.Alive()?.roleIconBorder, UIRole.Instance?.roleIconBorder, UIRoleInfo.Instance?.playerIconBorder })
        {
            if (border != null)
                border.spriteName = item.icon_name;
        }
    }
}
