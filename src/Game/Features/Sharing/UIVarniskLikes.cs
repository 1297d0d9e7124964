using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A page of the welfare pages for players of one publisher: what everybody gets once enough players like the game's page there.
/// </summary>
public sealed class UIVarniskLikes : GUIBase
{
    public GUISingleMultList rewardwrap;
    public Label ReceiveRewardTips;
    public Label LikesNumLable;
    public GUISingleButton LikesBtn;

    public override UIPanelID GetUIKey() => UIPanelID.UIVarniskLikes;

    protected override void Init()
    {
        ReceiveRewardTips.Text = FerrowUtil.GetLanguageConfigValue("UI_DZ_B_0003");
        // The publisher doesn't tell how many there are.
        LikesNumLable.Text = "0" + FerrowUtil.GetLanguageConfigValue("UI_DZ_B_0004");
        LikesBtn.onClick = static () => SDKMgr.Instance.Alive()?.FBLike();
    }

    protected override void OnLoadData() => Show();

    protected override void ShowHandler()
    {
        base.ShowHandler();
        var gifts = QvDataNodeTable<LikeRewardsNode>.GetSingleton().DataNodeList?.Values.ToArray<object>() ?? [];
        rewardwrap.InSize(gifts.Length, 1);
        rewardwrap.Info(gifts);
    }
}

/// <summary>How many likes a gift needs, and the gift. It can't be claimed here.</summary>
public sealed class UILikesItem : GUISingleItemList
{
    public Label TipsLable;
    public Label NumberLable;
    public GUISingleButton ReceiveBtn;
    public SceneObject rewarditem;
    public Layout rewards;

    public override void Info(object? obj)
    {
        if (obj is not LikeRewardsNode row)
            return;
        NumberLable.Text = FerrowUtil.Amount(row.id);
        RewardCells.Fill(rewards, rewarditem, row.rewards);
    }

    protected override void InitItem()
    {
        TipsLable.Text = FerrowUtil.GetLanguageConfigValue("UI_DZ_B_0002");
        ReceiveBtn.text = FerrowUtil.GetLanguageConfigValue("UI_DZ_B_0005");
        ReceiveBtn.SetState(ButtonState.Gray);
    }
}
