using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player's own page: profile, main hero, settings and gift codes, each under a tab.</summary>
[PerAccount]
public sealed class UIRoleSettingPanel : GUIBase
{
    private const int CloseMusic = 11001;
    private const int TabMusic = 11003;

    /// <summary>The panel on the screen.</summary>
    [OutlivesAccount] public static UIRoleSettingPanel? instace;

    public GUISingleButton closeBtn;
    public GUISingleCheckBoxGroup checkBoxs;

    /// <summary>The view for gift codes lies in this panel; the other tabs have panels of their own.</summary>
    public SceneObject ActivationCodePanel;

    private static readonly UIPanelID[] _panles = [UIPanelID.UIRoleInfo, UIPanelID.MainHeroSetting, UIPanelID.SystemSetting];

    /// <summary>The tab that was open last; the page opens there again.</summary>
    private static int _index;

    /// <summary>Tabs that were visited, with their panels.</summary>
    private readonly Dictionary<int, UIPanelID> panleDic = [];

    public override UIPanelID GetUIKey() => UIPanelID.UIRoleSettingPanel;

    /// <summary>Shows the chosen tab's panel in place of the others.</summary>
    public void Refreshed()
    {
        ActivationCodePanel.Active = false;
        HidePages();
        if (panleDic.TryAdd(_index, _panles[_index]))
        {
            Game.SetParent(Object);
            Control.ShowGUI(_panles[_index]);
        }
        else
        {
            Control.Show(_panles[_index]);
        }
    }

    protected override void SetUI(object?[]? uiParams)
    {
        base.SetUI(uiParams);
        if (uiParams is [int tab, ..])
            _index = tab;
    }

    protected override void Init()
    {
        base.Init();
        instace = this;
        IsFullScreenUI = true;
        closeBtn.onClick = OnCloseBtnClick;
        checkBoxs.onClick = OnCheckBoxsClick;
        Control.CreatPrefab(UIPanelID.UIMoney, Object, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
        ShowOrHideModel.ShowEvent?.Invoke(false);
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        checkBoxs.DefauleIndex = _index;
    }

    protected override void OnRelease()
    {
        base.OnRelease();
        foreach (var page in _panles)
            Control.HideGUI(page);
        panleDic.Clear();
        if (!HaveOtherFullScreenUI())
            ShowOrHideModel.ShowEvent?.Invoke(true);
    }

    private static void HidePages()
    {
        foreach (var page in _panles)
            Control.Hide(page);
    }

    private void OnCheckBoxsClick(int index, bool isOn)
    {
        _index = index;
        SublineTaskManager.Instance.DestroyAllGuideHand();
        if (!isOn)
            return;
        AudioController.Instance.PlayMusic(TabMusic, 0, null, null, false);
        if (index < _panles.Length)
        {
            Refreshed();
            return;
        }

        HidePages();
        ActivationCodePanel.Active = true;
    }

    private void OnCloseBtnClick()
    {
        BuriedPointMgr.BuriedPointCall(ModuleType.MainInterface, ModuleInstructType.RoleSettingCli, true);
        SublineTaskManager.Instance.Leave();
        Control.HideGUI(GetUIKey());
        AudioController.Instance.PlayMusic(CloseMusic, 0, null, null, false);
    }
}
