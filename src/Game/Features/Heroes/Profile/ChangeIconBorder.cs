using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>Lets the player choose the frame around their portrait. Closing the panel keeps the choice.</summary>
public sealed class ChangeIconBorder : GUIBase
{
    private const int Columns = 4;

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
        if (PortraitFrames.SpriteOf(Player.iconFrameData.iconFrame_id) != null)
            keyList = [.. PortraitFrames.All];
        Global.seletIndex = Math.Max(0, keyList.FindIndex(static frame => frame.icon_id == Player.iconFrameData.iconFrame_id));
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        if (GameLibrary.GetDefaultHeroSkin(DatasManager.Instance.GetData<HeroPbData>(Player.iconData.icon_id)) is { } skin)
        {
            roleIcon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
            roleIcon.spriteName = skin.iconName;
        }

        if (UIRole.Instance is { } strip)
            roleIconBorder.spriteName = strip.roleIconBorder.spriteName;
        goodsMultList.InSize(keyList.Count, Columns);
        goodsMultList.Info([.. keyList]);
    }

    private void OnCloseBtnClick()
    {
        Control.HideGUI(GetUIKey());
        ClientSendDataMgr.GetSingle().GetRoleSend().SendIcon();
    }
}

/// <summary>The frames that a portrait can have.</summary>
internal static class PortraitFrames
{
    /// <summary>Up to here the table's rows are portraits.</summary>
    private const int LastPortrait = 20000;

    public static IEnumerable<RoleIconAttrNode> All =>
        QvDataNodeTable<RoleIconAttrNode>.GetSingleton().DataNodeList?.Values.Where(static row =>
            row.icon_id > LastPortrait) ?? [];

    /// <summary>The sprite of a frame; null when there is no such frame.</summary>
    public static string? SpriteOf(long frame) => Tables.Row<RoleIconAttrNode>(frame)?.icon_name;
}
