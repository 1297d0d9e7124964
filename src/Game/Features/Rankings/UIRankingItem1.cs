/*
 * Draws one player's result in a ranking row, and serves both the scrolling list and the player's
 * own row below it. Show sets the place through ShowPlace and the columns through ShowScore, which
 * picks them by the list's type. ShowSelf builds on Show, then overwrites name, portrait and tip
 * from the player's own data. Clicks go by the info kept from the last drawing, and likes are
 * passed to UIRankingPanelCtrl, which changes the numbers and calls Refresh.
 */
using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A row of a ranking list, or the player's own below it.</summary>
public sealed class UIRankingItem1 : Component
{
    public Label rankLevel, playerName, commonThridLabel, commonForthLabel, commonFifthLabel, commonSixthLabel;
    public Sprite? rankBg;
    public Sprite rankSprite, playerIcon, playerIconFrame, praiseFaseSprite;
    public SceneObject topThreeObject, forthObject, fifthObject, praiseBtn;
    public SceneObject? playerSelfOnListTip, playerSelfNotOnListTip;

    [NotContent] public UIRankingInfo? info;

    private const string NoGuild = "100675";
    private const string NoneLeft = "100816";
    private const string NoPlace = "100817";
    private const string Unranked = "100818";

    private const string Power = "CW_TJ_002";

    private const string Plain = "neirongkuang1";

    /// <summary>What the first three look like.</summary>
    private static readonly (string Back, Colour Name)[] Best =
    [
        ("neirongkuang1_1st", Colour.FromBytes(0xFF, 0xBC, 0x17)), ("neirongkuang1_2st", Colour.FromBytes(0xC3, 0x7C, 0xFF)),
        ("neirongkuang1_3st", Colour.FromBytes(0x3E, 0x9D, 0xFF)),
    ];

    /// <summary>
    /// How far the name is raised when the power line is shown with it.
    /// </summary>
    private const float AbovePower = 14;

    /// <summary>Where the last column stands when a like follows it.</summary>
    private Vector3 besideLike;
    /// <summary>
    /// Kept so that Refresh can repeat Show in the same mode.
    /// </summary>
    private bool isNotSelf;

    private static Roledata Self => playerData.GetInstance().selfData;

    public void Show(UIRankingInfo? info, bool isNotSelf)
    {
        // Without info the row stays exactly as it was, hidden or showing its earlier player.
        if (info == null)
        {
            GameDebug.Log("数据有误", DebugLevel.None);
            return;
        }

        (this.info, this.isNotSelf) = (info, isNotSelf);
        Object.Active = true;
        // The player's own row gets its portrait in ShowSelf, from the local data.
        if (isNotSelf)
            ShowPortrait(info.heroId, info.heroSkinId);
        ShowPlace(info);
        ShowScore(info);
    }

    /// <param name="noneTipLabel">Says why the player has no place.</param>
    public void ShowSelf(UIRankingInfo? info, Label noneTipLabel)
    {
        if (info != null)
        {
            Show(info, false);
        }
        else
        {
            // With no kept info, a click on the row or its like button does nothing, and Praise
            // finds no own entry to raise.
            this.info = null;
            // A blank info has ranking 0, which hides the badge and empties the place. ShowScore
            // isn't called for it, because its type 0 is BattleOfTheGods, which has no columns
            // there.
            ShowPlace(new UIRankingInfo());
            ClearScore();
            commonThridLabel.Text = GuildOr(SocietyManager.Single().societyName);
        }

        var isRanked = info is { ranking: > 0 };
        topThreeObject.Active = info is { ranking: > 0 and <= 3 };
        noneTipLabel.Object.Active = !isRanked;
        // No info gives the Unranked text, info with ranking 0 gives NoPlace, and a ranking of 12
        // hides the label.
        noneTipLabel.Text = isRanked ? " " : TI18N.GetLang(info == null ? Unranked : NoPlace);
        ShowPortrait((int)Self.heroId, Self.playerSkinId);
        // Set again after Show or ShowPlace, as the blank info above leaves the name empty.
        playerName.Text = Label.Escape(Self.playeName);
        playerName.Colour = info is { ranking: > 0 and var place } && place <= Best.Length ? Best[place - 1].Name : Colour.White;
    }

    public void OnShowPlayerInfoEvent()
    {
        if (info != null)
            CityWays.OpenBeside(UIPanelID.FriendItemInfoTips, info.playerId);
    }

    public void OnPraiseEvent()
    {
        // Praise returns false just when no likes are left, and that is what the tip tells;
        // without a panel nothing happens.
        if (info != null && UIRankingPanelCtrl.Instance is { } panel && !panel.Praise(info))
            Control.Tip(TI18N.GetLang(NoneLeft));
    }

    /// <summary>Shows the same player anew.</summary>
    internal void Refresh() => Show(info, isNotSelf);

    protected override void OnCreated()
    {
        // Must be read before ShowScore first moves the label: after a list without likes the
        // position would be zero, and the column would no longer return beside the like button.
        besideLike = commonForthLabel.Object.LocalPosition;
        Notices.Of(Object).Click = _ => OnShowPlayerInfoEvent();
        Notices.Of(praiseBtn).Click = _ => OnPraiseEvent();
    }

    private static string GuildOr(string guild) => guild.Length > 0 ? Label.Escape(guild) : TI18N.GetLang(NoGuild);

    private static string Number(int value) => FerrowUtil.Amount(value);

    private void ShowPortrait(int hero, long skin)
    {
        // An unknown hero leaves the earlier portrait and frame in place.
        if (DatasManager.Instance.GetData<HeroPbData>(hero) is not { } row)
            return;
        playerIconFrame.SpriteName = FerrowUtil.GetHeroFrameNameByHeroNode(row);
        FerrowUtil.GetIconAtlasBySindId(playerIcon, skin);
    }

    private void ShowPlace(UIRankingInfo info)
    {
        // Places 1 to 3 get a badge, a background and a coloured name: place 2 uses sprite "2" and
        // Best[1]. Place 0 means unranked, and the lower bound keeps it from reading Best[-1].
        var isBest = info.ranking > 0 && info.ranking <= Best.Length;
        topThreeObject.Active = rankSprite.Object.Active = isBest;
        rankLevel.Object.Active = !isBest;
        // Place 0 is written as a blank, not as the number 0.
        rankLevel.Text = info.ranking > 0 ? Number(info.ranking) : " ";
        if (isBest)
            rankSprite.SpriteName = info.ranking.ToString(CultureInfo.InvariantCulture);
        if (rankBg != null)
            rankBg.SpriteName = isBest ? Best[info.ranking - 1].Back : Plain;
        playerName.Colour = isBest ? Best[info.ranking - 1].Name : Colour.White;
        playerName.Text = Label.Escape(info.playerName);
    }

    private void ClearScore()
    {
        commonThridLabel.Text = commonForthLabel.Text = commonFifthLabel.Text = commonSixthLabel.Text = "";
        praiseFaseSprite.Object.Active = praiseBtn.Active = false;
    }

    /// <summary>What the last two columns say differs from list to list.</summary>
    private void ShowScore(UIRankingInfo info)
    {
        // Clearing first means that a type without columns leaves no text or like sign from the
        // row's earlier player.
        ClearScore();
        // The guild is the third column of several lists. The switch gives the third text, the
        // fourth text and whether the list takes likes; a new list needs a case here, or its rows
        // show no score.
        var guild = GuildOr(info.societyName);
        (string Third, string Forth, bool IsLiked)? columns = (RankingTabBtnType)info.currType switch
        {
            RankingTabBtnType.Arena => (guild, Number(info.popularity), true),
            RankingTabBtnType.Qualifying => (GradeOf(info), Number(info.popularity), true),
            RankingTabBtnType.SkinCount => (Number(info.skinCount), Number(info.popularity), true),
            RankingTabBtnType.Pet => (Number(info.petCount), Number(info.popularity), true),
            RankingTabBtnType.Mount => (Number(info.mountCount), Number(info.popularity), true),
            RankingTabBtnType.Level => (guild, Number(info.teamLevel), false),
            RankingTabBtnType.HeroInjury => (guild, Number(info.injuryCount), false),
            RankingTabBtnType.HeroStars => (guild, Number(info.heroStartsCount), false),
            RankingTabBtnType.AdventureStar => (guild, Number(info.riskStarsCount), false),
            RankingTabBtnType.CorruptAncientTrees or RankingTabBtnType.CavalryCommander or RankingTabBtnType.ConfusedBelievers
                or RankingTabBtnType.Activity_Gold => (guild, Number(info.damageCount), false),
            RankingTabBtnType.IceTower => (Number(info.currentDepth), info.clearanceTime, false),
            RankingTabBtnType.EndlessPractice => (Number(info.clearanceCount), info.clearanceTime, false),
            RankingTabBtnType.Achievement => (Number(info.achievementLevel), Number(info.achievementExp), false),
            _ => null,
        };
        if (columns is not { } shown)
        {
            GameDebug.Log("回复的消息有误", DebugLevel.None);
            return;
        }

        (commonThridLabel.Text, commonForthLabel.Text) = (shown.Third, shown.Forth);
        // On a list with likes the number is right-aligned at its first position, leaving room for
        // the button; otherwise it is centred at the origin.
        commonForthLabel.Align = shown.IsLiked ? TextAlign.Right : TextAlign.Centre;
        commonForthLabel.Object.LocalPosition = shown.IsLiked ? besideLike : Vector3.Zero;
        commonFifthLabel.Text = info.currType == (int)RankingTabBtnType.Arena
            ? FerrowUtil.GetLanguageConfigValue(Power) + Number(info.strength) : "";
        // Depends on the fifth label set just above: on the Arena list the name moves to Y 14, on
        // the others to 0, with X and Z kept. Resetting to 0 matters because rows are reused.
        playerName.Object.LocalPosition =
            playerName.Object.LocalPosition with { Y = commonFifthLabel.Text.Length > 0 ? AbovePower : 0 };
        // On a list with likes either the button or the "liked" sign is shown, not both; on other
        // lists neither is.
        praiseBtn.Active = shown.IsLiked && !info.isPraise;
        praiseFaseSprite.Object.Active = shown.IsLiked && info.isPraise;
    }

    /// <summary>
    /// A missing row or a row without a name gives a blank.
    /// </summary>
    private static string GradeOf(UIRankingInfo info) =>
        Tables.Row<GrandNode>(info.grade) is { levelname: { } name } ? name : " ";
}
