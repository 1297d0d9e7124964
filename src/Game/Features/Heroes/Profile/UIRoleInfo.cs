/*
 * Fills the player's profile from playerData, the guild and the achievements, and leads from its
 * buttons to other panels. OnLoad fetches the player's data and Init the texts and click handlers;
 * both have to be done before ShowHandler, which writes the fields anew at each showing. While the
 * profile is open, only a change of name is heard, and ReceiveData then rewrites the name alone.
 * Other values that change wait for the next showing.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>
/// Who the player is: name, level, power, heroes, privileges, guild and achievements, and the ways to change them.
/// </summary>
public sealed class UIRoleInfo : GUIBase
{
    private const int Guilds = 20;
    private const int Achievements = 77;

    private const int NoPrivileges = 100027;
    private const int Level = 101508;
    private const int Outfits = 101509;
    private const int Heroes = 101510;
    private const int Unranked = 101544;
    private const int RankLayout = 120026;
    private const int Power = 102221;
    private const int NoTitle = 100815;
    private const int TopLevel = 110109;

    public GUISingleLabel playerName;
    public GUISingleLabel attackTip;
    public GUISingleLabel playerAccount;
    public GUISingleLabel playerFightValue;
    public GUISingleLabel playerExpValue;
    public GUISingleLabel corpsLevelVaule;

    /// <summary>How many heroes the player has.</summary>
    public GUISingleLabel heroLevelLimitValue;
    public GUISingleLabel playerSkinCount;
    public GUISingleLabel nobleLvValue;
    public GUISingleLabel societyName;
    public GUISingleLabel societyPost;
    public GUISingleLabel titleName;
    public GUISingleLabel accomplishName;
    public GUISingleLabel accomplishRankLabel;
    public GUISingleSprite playerIcon;
    public GUISingleSprite playerIconBorder;
    public GUISingleProgressBar playerExpBarValue;
    public GUISingleButton changeNameBtn;
    public GUISingleButton changeIconFrameBtn;
    public GUISingleButton nobleAuthorityBtn;
    public GUISingleButton societyBtn;
    public GUISingleButton accomplishBtn;
    public GUISingleButton titleBtn;

    private static UIRoleInfo? instance;

    /// <summary>Guildmaster, deputy, member, none.</summary>
    private string[] constSocietyPost = [];

    /// <summary>
    /// Set in OnLoad; the Show methods and ReceiveData read it without a null check.
    /// </summary>
    private playerData _playerData;

    /// <summary>The profile on the screen.</summary>
    public static UIRoleInfo? Instance => instance.Alive();

    protected override uint[] HearsOf => [MessageID.login_change_name_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIRoleInfo;

    public override void ReceiveData(uint messageID)
    {
        if (messageID == MessageID.login_change_name_ret)
            ShowName();
    }

    /// <summary>The titles take the profile's place, until the player comes back.</summary>
    public void OnChangeTitleNameClick()
    {
        // The profile is put away with Hide, the call UIRoleSettingPanel uses for changing tabs
        // and undoes with Control.Show.
        CityWays.OpenBeside(UIPanelID.UIPlayerTitlePanel);
        Control.Hide(GetUIKey());
    }

    /// <summary>Outfits beyond the one that each hero comes with.</summary>
    internal static int CountSkins(IReadOnlyCollection<HeroData> heroes) =>
        Math.Max(0, heroes.Sum(static hero => hero.haveSkinIDList.Count) - heroes.Count);

    protected override void OnLoad()
    {
        base.OnLoad();
        instance = this;
        _playerData = playerData.GetInstance();
    }

    protected override void Init()
    {
        base.Init();
        // The order is fixed by ShowGuild, which picks these by index from 0 to 3; before this
        // line the array is empty and such an index would throw.
        constSocietyPost = [TI18N.GetLang(101514), TI18N.GetLang(101515), TI18N.GetLang(101516), TI18N.GetLang(101517)];
        attackTip.text = $"[bbbbbb]{TI18N.GetLang(Power)}[-]";
        changeNameBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.ChangeName);
        changeIconFrameBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.ChangeIconBorder);
        nobleAuthorityBtn.onClick = OnNobleAuthorityClick;
        societyBtn.onClick = OnSocietyClick;
        // A closed guild function leaves the button clickable, so OnSocietyClick still runs and
        // CityWays.Enter decides there.
        societyBtn.state = CityWays.IsOpen(Guilds) ? ButtonState.Normal : ButtonState.CanClickDisabled;
        accomplishBtn.onClick = OnAccomplishClick;
        titleBtn.onClick = OnChangeTitleNameClick;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        ShowName();
        ShowNumbers();
        ShowPortrait();
        ShowExperience();
        nobleLvValue.text = $"VIP {_playerData.selfData.vip}";
        ShowGuild();
        // Asked again at each showing, so that guilds opened since Init change the button.
        societyBtn.state = CityWays.IsOpen(Guilds) ? ButtonState.Normal : ButtonState.CanClickDisabled;
        // A title that is null or empty gives the text for no title.
        titleName.text = _playerData.selfData.playerTitleName is { Length: > 0 } title ? title : TI18N.GetLang(NoTitle);
        accomplishName.text = $"{UIAchieveData.jindu_level}";
        // Ranks count from 1; zero or less is shown as unranked.
        accomplishRankLabel.text = _playerData.uiAchieveData.AllServiceRanking is > 0 and var rank ? $"{rank}"
            : TI18N.GetLang(Unranked);
        accomplishRankLabel.SetLabelConfig(RankLayout);
    }

    /// <summary>
    /// The colour tag closes before the number, so the caption is grey and the count keeps the
    /// label's own colour.
    /// </summary>
    private static string Counted(int caption, int count) => $"[bbbbbb]{TI18N.GetLang(caption)}[-] {count}";

    private static void OnNobleAuthorityClick()
    {
        // The tip needs both conditions: with isShowNoRechargeTip off, the charge panel opens even
        // while isRecharge is false.
        if (!DataDefine.isRecharge && DataDefine.isShowNoRechargeTip)
        {
            Control.Tip(NoPrivileges);
            return;
        }

        var role = playerData.GetInstance().selfData;
        role.openChargeType = OpenChargePanelType.Privilege;
        UIChargeMgr.ShowChargePanel(OpenChargePanelType.Privilege, role.vip);
    }

    private static void OnSocietyClick()
    {
        // Any side task's guidance is left before the guild check, so it ends even if Enter
        // refuses.
        SublineTaskManager.Instance.Leave();
        if (CityWays.Enter(Guilds))
            CityWays.Open(SocietyManager.Single().Door);
    }

    private void OnAccomplishClick()
    {
        // With isSkipFunction on, Enter isn't called at all and the achievements open directly.
        if (!DataDefine.isSkipFunction && !CityWays.Enter(Achievements))
            return;
        CityWays.Open(UIPanelID.UIAchievePanel, 0);
    }

    /// <summary>
    /// Labels read tags in square brackets, such as the colour in Counted. The name is typed by a
    /// player, so it is escaped to appear as plain text.
    /// </summary>
    private void ShowName() => playerName.text = Label.Escape(_playerData.selfData.playeName);

    private void ShowNumbers()
    {
        var heroes = _playerData.herodataList;
        playerAccount.text = _playerData.selfData.playerIdStr;
        playerFightValue.text = FerrowUtil.Amount(_playerData.selfData.FightLv);
        corpsLevelVaule.text = Counted(Level, _playerData.selfData.level);
        // Heroes with 3, 1 and 2 outfits make 6 - 3 = 3. The count stops at 0 when the lists hold
        // fewer outfits than there are heroes.
        playerSkinCount.text = Counted(Outfits, CountSkins(heroes));
        heroLevelLimitValue.text = Counted(Heroes, heroes.Count);
    }

    private void ShowPortrait()
    {
        // The icon's row only has to exist; the picture itself comes from the main hero's skin. If
        // either is missing, the portrait stays as it was, and the frame below is set
        // independently.
        if (DatasManager.Instance.GetData<HeroPbData>(_playerData.iconData.icon_id) != null
            && _playerData.GetHeroDataByID(GameLibrary.mainPlayer)?.heroSkin is { } skin)
        {
            playerIcon.uiAtlas = ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas);
            playerIcon.spriteName = skin.iconName;
        }

        if (PortraitFrames.SpriteOf(_playerData.iconFrameData.iconFrame_id) is { } frame)
            playerIconBorder.spriteName = frame;
    }

    private void ShowExperience()
    {
        var role = _playerData.selfData;
        var levels = QvDataNodeTable<PlayerLevelUpNode>.GetSingleton();
        // A level without a row leaves both the text and the bar untouched.
        if (levels.FindDataByType(role.level) is not { } level)
            return;
        // At the top level experience is still counted, but leads nowhere.
        var isTop = levels.FindDataByType(role.level + 1) == null;
        // The top level is the one with no row after it. Below it, 300 of 1200 shows both numbers
        // and a quarter of the bar; at the top the words replace the numbers, and the bar gets
        // 1200 of 1200 and is full.
        playerExpValue.text = isTop ? TI18N.GetLang(TopLevel)
            : $"{FerrowUtil.Amount(role.exprience)} / {FerrowUtil.Amount(level.exp)}";
        playerExpBarValue.InValue(isTop ? level.exp : role.exprience, level.exp);
    }

    private void ShowGuild()
    {
        var guild = SocietyManager.Single();
        // Escaped for the same reason as the player's name.
        societyName.text = Label.Escape(guild.societyName);
        // The indexes follow the order set in Init. A status without a text of its own appears
        // under its enum name, so the label is filled in that case too.
        societyPost.text = guild.societyStatus switch
        {
            SocietyStatus.President => constSocietyPost[0],
            SocietyStatus.VicePresident => constSocietyPost[1],
            SocietyStatus.Member => constSocietyPost[2],
            SocietyStatus.Null => constSocietyPost[3],
            var other => other.ToString(),
        };
    }
}
