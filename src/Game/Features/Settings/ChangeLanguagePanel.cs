using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Lets the player choose one of the six languages. Another one leads back to the login, where all is read anew.
/// </summary>
public sealed class ChangeLanguagePanel : GUIBase
{
    public static ChangeLanguagePanel? Instance;

    public GUISingleButton comfrimBtn = null!;
    public GUISingleButton closeBtn = null!;

    /// <summary>A box for each language, in the order of <see cref="LanguageType"/>.</summary>
    public GUISingleCheckBoxGroup grid = null!;

    /// <summary>The mark of each box.</summary>
    public List<Sprite> selectSprite = [];

    public LanguageType NewlanguageType;
    public LanguageType LodlanguageType;

    public override UIPanelID GetUIKey() => UIPanelID.ChangeLanguagePanel;

    /// <summary>Shows the panel again after it was closed.</summary>
    public void ShowPanel() => Object.Active = true;

    protected override void OnLoad()
    {
        base.OnLoad();
        Instance = this;
    }

    protected override void Init()
    {
        base.Init();
        comfrimBtn.onClick = OnComfrimBtnClick;
        closeBtn.onClick = Close;
        grid.onClick = OnClick;
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        LodlanguageType = DataDefine.languageType;
        Choose(LodlanguageType);
        SetDepthToTop();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        Instance = null;
    }

    private void OnClick(int index, bool boo) => Choose((LanguageType)index);

    private void Choose(LanguageType language)
    {
        NewlanguageType = language;
        for (var i = 0; i < selectSprite.Count; i++)
            selectSprite[i].Object.Active = i == (int)language;
    }

    private void Close()
    {
        NewlanguageType = LodlanguageType;
        Hide();
    }

    private void OnComfrimBtnClick()
    {
        if (NewlanguageType == LodlanguageType)
        {
            Hide();
            return;
        }

        ChangeLanguage.isInit = true;
        DataDefine.languageType = NewlanguageType;
        ChangeLanguage.IOWriteLanguage(((int)NewlanguageType).ToString(CultureInfo.InvariantCulture));
        if (Game.Instance is { } game)
            game.ReLogin();

        // What is open still speaks the old language.
        GUIManager.Instance.CloseAllUI();
        SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
        SDKMgr.Instance.Alive()?.LogOut();
    }
}
