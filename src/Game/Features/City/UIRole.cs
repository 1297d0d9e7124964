using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who the player is and what they own: portrait, name, level, power, currencies, and the buttons that belong to them. On field
/// maps it shows the health of the player's unit too.
/// </summary>
public sealed partial class UIRole : GUIBase
{
    private static UIRole? instance;

    public GUISingleSprite roleIcon;

    /// <summary>The frame around the portrait.</summary>
    public GUISingleSprite roleIconBorder;
    public GUISingleButton rideIcon;
    public GUISingleButton petIcon;
    public GUISingleButton strengthenBtn;

    /// <summary>Leads to all pets and mounts.</summary>
    public GUISingleButton shoucangBtn;
    public GUISingleButton shareBtn;
    public GUISingleLabel levelTxt;
    public GUISingleLabel nameTxt;
    public GUISingleLabel vipLv;
    public Label RoleName;
    public Label FightTxt;
    public Label couponsCount;
    public Label diamondCount;
    public Label goldCount;

    /// <summary>Energy.</summary>
    public Label tiliCount;

    /// <summary>Those of the strip's red points that the server knows.</summary>
    public List<RedPoint> RedPointList = [];

    /// <summary>Whose events the strip listens to: after a log-out there is another.</summary>
    private playerData player;

    /// <summary>The strip on the screen.</summary>
    public static UIRole? Instance => instance.Alive();

    private static bool IsFieldMap => SceneManage.Instance.SceneID is EnumSceneID.LGhuangyuan or EnumSceneID.Shiguangsenlin_YW;

    public override UIPanelID GetUIKey() => UIPanelID.UIRole;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        switch (messageID)
        {
            case MessageID.login_change_name_ret:
                player.selfData.changeCount = 1;
                player.SaveUserInfo();
                break;
            case MessageID.common_player_levelup_notify:
                levelTxt.text = $"{player.selfData.level}";
                break;
            case MessageID.common_change_hero_skin_ret:
                SetMainHeroLevel();
                break;
        }
    }

    /// <summary>Shows another of the player's heroes as their portrait; 0 changes nothing.</summary>
    public void RefreshIconId(int id)
    {
        if (id == 0)
            return;
        player.iconData.icon_id = id;
        ChangeHeroHeadIcon(player.GetHeroDataByID(id)?.id ?? 0);
    }

    /// <summary>0 is the main hero, who is the player's also before the list of heroes has come.</summary>
    public void ChangeHeroHeadIcon(long heroid)
    {
        var isMain = heroid == 0 || heroid == GameLibrary.mainPlayer;
        var hero = isMain ? player.FindOrNewHeroDataById(GameLibrary.mainPlayer) : player.GetHeroDataByID(heroid);
        if (hero?.heroSkin is not { } skin)
            return;
        roleIcon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
        roleIcon.spriteName = skin.iconName;
    }

    public void OpenChangeNamePanel(bool isOpen)
    {
        if (isOpen)
            CityWays.OpenBeside(UIPanelID.ChangeName);
        else
            Control.HideGUI(UIPanelID.UIRoleInfo);
    }

    protected override void Init()
    {
        base.Init();
        instance = this;
        CharacterManager.HeroMoved = static () => Instance?.CancelRide();
        player = playerData.GetInstance();
        InitButtons();
        RedPointControl.Instance.InitLocalRedPointData(RedPointList, EnumMainRedPoint.RD_City, EnumRedPointLayer.Layer1, -1);
        RedPointManager.Instance.RefreshRedPointEvent += RefreshSeverData;
        if (IsFieldMap || Global.isFightGuide)
            HideHealthMarks();
        player.ChangelvAndExpEvent += UpdataLV;
        if (!GameLibrary.IsMajorScene())
            return;
        player.UpdateRoleVipAction += UpdateVip;
        player.ChangeMoneyEvent += UpdateMoney;
        player.ChangeActionPoint += UpdateActionPoint;
        player.ChangeActionPointCeiling += UpdateActionPointCeiling;
        player.selfData.updataFight += UpdataFighting;
        foreach (var label in new[] { diamondCount, goldCount, tiliCount })
            Swell(label);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        SetUnlocSystemBtnShow();
        RedPointControl.Instance.SetServerRedPointData(RedPointList);
        var role = player.selfData;
        nameTxt.text = Label.Escape(role.playeName);
        levelTxt.text = $"{role.level}";
        vipLv.text = $"{role.vip}";
        if (Object.Find("VipIcon") is { } crown && GameLibrary.IsMajorScene())
            crown.Active = vipLv.Object.Active = !UI_Setting.IsQuiet; // so early a number there would only ask what it is for
        FightTxt.Text = FerrowUtil.Amount(role.FightLv);
        SetMainHeroLevel();
        if (PortraitFrames.SpriteOf(player.iconFrameData.iconFrame_id) is { } frame)
            roleIconBorder.spriteName = frame;
        goldCount.Text = FerrowUtil.ToFomatMomey(player.baginfo.gold);
        diamondCount.Text = FerrowUtil.ToFomatMomey(player.baginfo.diamond);
        couponsCount.Text = "0";
        if (Tables.Row<PlayerLevelUpNode>(role.level) is { } level)
            ShowEnergy(player.baginfo.strength, level.maxPower);
        player.ChangeActionPointCeilingHandler();
    }

    /// <summary>The strip is part of a screen and keeps its place there.</summary>
    protected override void SetDepthToTop()
    {
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        RedPointManager.Instance.RefreshRedPointEvent -= RefreshSeverData;
        if (player is null)
            return;
        player.ChangelvAndExpEvent -= UpdataLV;
        player.UpdateRoleVipAction -= UpdateVip;
        player.ChangeMoneyEvent -= UpdateMoney;
        player.ChangeActionPoint -= UpdateActionPoint;
        player.ChangeActionPointCeiling -= UpdateActionPointCeiling;
        player.selfData.updataFight -= UpdataFighting;
    }

    /// <summary>Lets a number grow and shrink again whenever its tween is played.</summary>
    private static void Swell(Label label)
    {
        if (label.GetComponent<GrowTween>() is not { } tween)
            return;
        tween.Finished = () =>
        {
            if (tween.Share > 0)
                tween.PlayReverse();
        };
    }

    private static void Show(Label label, string text)
    {
        label.Text = text;
        if (label.GetComponent<GrowTween>() is { } tween)
            tween.PlayForward();
    }

    /// <summary>The portrait: in town and on field maps the main hero, in battles the first of the line-up.</summary>
    private void SetMainHeroLevel()
    {
        var isAtPeace = GameLibrary.IsMajorScene() || IsFieldMap || SceneBaseManager.instance == null;
        var team = GameLibrary.isNetworkVersion && !isAtPeace ? Global.Heros((int)SceneType.NONE)
            : !GameLibrary.isNetworkVersion && GameLibrary.CheckSceneType(SceneType.PVP3) ? Global.challengeTeam
            : [];
        RefreshIconId(unchecked((int)(team.ElementAtOrDefault(0)?.id ?? GameLibrary.mainPlayer)));
    }

    private void ShowEnergy(int count, int most) =>
        tiliCount.Text = count > most ? $"[5eaeff]{count}[-]/{most}" : $"{count}/{most}";

    private void UpdataLV(int level, int exp)
    {
        levelTxt.text = $"{level}";
        if (GameLibrary.IsMajorScene())
            player.ChangeActionPointCeilingHandler();
    }

    private void UpdateVip(int level, int exp) => vipLv.text = $"{level}";

    private void UpdateMoney(MoneyType type, long amount)
    {
        if (type == MoneyType.Diamond)
            Show(diamondCount, FerrowUtil.ToFomatMomey(amount));
        else if (type == MoneyType.Gold)
            Show(goldCount, FerrowUtil.ToFomatMomey(amount));
    }

    private void UpdateActionPoint(ActionPointType type, int count)
    {
        if (type != ActionPointType.Energy)
            return;
        ShowEnergy(count, player.actionData.maxEnergyCount);
        Show(tiliCount, tiliCount.Text);
    }

    private void UpdateActionPointCeiling() => ShowEnergy(player.baginfo.strength, player.actionData.maxEnergyCount);

    private void UpdataFighting(int power) => FightTxt.Text = FerrowUtil.Amount(power);

    private void RefreshSeverData(int id) => RedPointControl.Instance.SetServerRedPointData(RedPointList);
}
