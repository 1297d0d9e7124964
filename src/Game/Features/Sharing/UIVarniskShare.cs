/*
 * Shows the player's hero, power, name and server on a welfare page, along with the gift for
 * sharing. Init fills the texts and subscribes to WelfareModel, whose events redraw the tips and
 * the gift. The friend button starts FBShareFriend, which strips the page, takes and shares a
 * picture through ShotScreenMgr, and puts the page back. The hero's model is made on showing and
 * removed on hiding or destruction. RewardCells, at the end, fills a grid with gifts.
 */
using System.Collections;
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A page of the welfare pages for players of one publisher: shows their hero to friends, which earns a gift a day.
/// </summary>
public sealed class UIVarniskShare : GUIBase
{
    /// <summary>The publisher needs a moment with each picture.</summary>
    private const float PauseSeconds = 1.5f;

    public Label FightLable;
    public Label PlayeNameLable;
    public Label SelectedServerLable;
    public Label ShareTipsLable;
    public Label RewardsTipsLable;
    public Label ShareSuccessTip;
    public GUISingleButton FBShareSelfBtn;
    public GUISingleButton FBShareFriendBtn;

    /// <summary>Turns the hero.</summary>
    public SpinWithMouse HeroControl;

    /// <summary>Pattern and place of the gifts.</summary>
    public SceneObject rewarditem;
    public Layout gridParent;

    /// <summary>Only the picture says which game it is of.</summary>
    public SceneObject titleBg;

    /// <summary>What the picture does without.</summary>
    public SceneObject BGandLine;

    private bool hasHero;

    private static WelfareModel Welfare => WelfareModel.Instance;

    private static UIWelfareViewModel? Pages => Control.GetUI<UIWelfareViewModel>(UIPanelID.UIWelfare);

    public override UIPanelID GetUIKey() => UIPanelID.UIVarniskShare;

    protected override void Init()
    {
        var player = playerData.GetInstance().selfData;
        FightLable.Text = Text("UI_FX_A_0001") + FerrowUtil.Amount(player.FightLv);
        PlayeNameLable.Text = Label.Escape(player.playeName);
        SelectedServerLable.Text = Text("UI_FX_A_0002") + Global.SelectedServer?.name;
        FBShareFriendBtn.text = Text("UI_FX_A_0004");
        FBShareSelfBtn.text = Text("UI_FX_A_0005");
        ShareTipsLable.Text = Text("UI_FX_A_0006");
        ShareSuccessTip.Text = TI18N.GetLang("110524");
        FBShareSelfBtn.onClick = static () => SDKMgr.Instance.Alive()?.Comment();
        FBShareFriendBtn.onClick = () => StartRoutine(FBShareFriend());
        // The model holds on to these handlers, so OnDoDestroy has to take them off, or it would
        // go on calling a destroyed page.
        Welfare.UpdateTips += InitTips;
        Welfare.UpdateRewards += InitShareRewards;
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        InitTips();
        InitShareRewards();
        ShowHero();
    }

    protected override void HideHandler()
    {
        base.HideHandler();
        HideHero();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        HideHero();
        Welfare.UpdateTips -= InitTips;
        Welfare.UpdateRewards -= InitShareRewards;
    }

    private static string Text(string key) => FerrowUtil.GetLanguageConfigValue(key);

    private void InitTips()
    {
        RewardsTipsLable.Text = Text(Welfare.issharetoday ? "UI_FX_A_0006" : "UI_FX_A_0003");
        ShareTipsLable.Object.Active = !Welfare.issharetoday;
        FBShareFriendBtn.Object.Active = !Welfare.issharetoday;
        ShareSuccessTip.Object.Active = Welfare.issharetoday;
    }

    /// <summary>The gifts take turns: each day of sharing leads to the next.</summary>
    private void InitShareRewards()
    {
        // Keys are expected to run from 1 to the count: with 7 rows, a sharecount of 6 gives row
        // 7, and 7 gives row 1 again. An empty table or a missing row passes null, which leaves
        // the grid without gifts.
        var gifts = QvDataNodeTable<ShareRewardsNode>.GetSingleton().DataNodeList;
        RewardCells.Fill(gridParent, rewarditem,
            gifts is { Count: > 0 } ? gifts.GetValueOrDefault(Welfare.sharecount % gifts.Count + 1)?.rewards : null);
    }

    private void ShowHero()
    {
        // Showing can come twice without hiding in between; the earlier model goes first.
        HideHero();
        if (playerData.GetInstance().GetHeroDataByID(GameLibrary.mainPlayer)?.heroSkin is not { } skin
            || HeroPosEmbattle.Make().Alive() is not { } stage)
            return;
        // Set before the asynchronous call, so that a page hidden while the model loads still asks
        // for its removal.
        hasHero = true;
        stage.CreatModelFromModelNodeByIDAsync(skin.iconName + "_show", skin.model, PosType.TitlePos, ModelDataType.FBShare,
            HeroControl, null);
    }

    private void HideHero()
    {
        // Only a model that this page asked for is removed. OnDoDestroy may call this after
        // HideHandler did; the second call then does nothing.
        if (hasHero)
            HeroPosEmbattle.instance.Alive()?.DestryModel();
        hasHero = false;
    }

    private IEnumerator FBShareFriend()
    {
        Pages.Alive()?.HideUIForFBShare();
        ShowForPicture(true);
        // The hidden parts must be gone from a drawn frame before Shot reads the screen.
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        ShotScreenMgr.Instance.Shot();
        // Real seconds pass even while game time stands still. With the wait after sharing, the
        // page stays stripped for about 3 seconds.
        yield return Wait.RealSeconds(PauseSeconds);
        ShotScreenMgr.Instance.Share(ShareChannel.FaceBook);
        yield return Wait.RealSeconds(PauseSeconds);
        Pages.Alive()?.ShowUIFBShareSuccess();
        ShowForPicture(false);
        // ShowForPicture(false) turns on both the button and the success tip; this must follow it,
        // to hide the one that doesn't fit issharetoday.
        InitTips();
    }

    private void ShowForPicture(bool isPicture)
    {
        titleBg.Active = isPicture;
        foreach (var part in (SceneObject[])[FBShareFriendBtn.Object, ShareSuccessTip.Object, BGandLine])
            part.Active = !isPicture;
    }
}

/// <summary>Shows gifts in cells.</summary>
internal static class RewardCells
{
    /// <summary>Each line is an item and its count. Cells are used again; those that are left over hide.</summary>
    public static void Fill(Layout grid, SceneObject pattern, long[,]? rewards)
    {
        // Runs for null rewards too, so a missing gift clears the cells of the one before.
        FerrowUtil.HideItem(grid);
        for (var i = 0; i < (rewards?.GetLength(0) ?? 0); i++)
        {
            // A line of 1001 and 5 becomes item 1001 with a count of 5.
            var item = new ItemData(rewards![i, 0]) { Count = (int)rewards[i, 1] };
            FerrowUtil.CreateIconItem(grid, pattern, item, SovereignWelfareTipPosType.None, false);
        }
    }
}
