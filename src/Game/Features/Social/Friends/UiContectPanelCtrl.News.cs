/*
 * Fills the news tab. Opening it only asks the server for messages; CreateBaiXiaoSheng takes the
 * answer, groups it by the player concerned, and fills the list of followed people and the news
 * beside it. The groups are kept in BaiXiaoShengInfoDic, so touching a person later needs no new
 * request. Both ways end in ShowNews, which replaces the rows shown before.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What is new of those whom the player follows.
public sealed partial class UiContectPanelCtrl
{
    private const int NoNews = 102277;

    private static readonly Vector3 EmptyNews = new(300, 50, 0);

    public SceneObject baiXiaoShengPrefab;
    public Grid baiXiaoShengGrid;
    public ScrollView baiXiaoShengScrollView;

    /// <summary>News by who they are about.</summary>
    [NotContent] public Dictionary<long, List<BaiXiaoShengInfo>> BaiXiaoShengInfoDic = [];

    public void CreateBaiXiaoSheng(List<BaiXiaoShengInfo> infos)
    {
        // The answer can come after the player has changed tabs. It is dropped then, because
        // rightGrid also serves the recent talks.
        if (currIndex != NewsTab)
            return;
        FerrowUtil.HideItem(rightGrid);
        BaiXiaoShengInfoDic = infos.GroupBy(static info => info.destId)
            .ToDictionary(static group => group.Key, static group => group.ToList());
        CreateItem(FriendState.BaiXiaoSheng, rightGrid);
        ShowNews(infos);
    }

    private void OnBaiXiaoShengBtnClick()
    {
        OpenTab(NewsTab);
        FerrowUtil.HideItem(rightGrid);
        Sender.GetAttentionMessageList();
    }

    /// <summary>
    /// A person without news gives an empty list, which hides the scroll view and shows the NoNews
    /// text.
    /// </summary>
    private void ShowNewsOf(long id) => ShowNews(BaiXiaoShengInfoDic.GetValueOrDefault(id) ?? []);

    /// <summary>The newest first.</summary>
    private void ShowNews(List<BaiXiaoShengInfo> infos)
    {
        FerrowUtil.HideItem(baiXiaoShengGrid);
        baiXiaoShengScrollView.Object.Active = infos.Count > 0;
        Host.ShowOrHideNoneTip(infos.Count == 0 ? TI18N.GetLang(NoNews) : "", infos.Count == 0 ? EmptyNews : Host.nonePos);
        foreach (var info in infos.OrderByDescending(static info => info.timestamp))
            UIFriendPanelMgr.FreeRow(baiXiaoShengPrefab, baiXiaoShengGrid)
                .GetComponentBelow<BaiXiaoShengItemView>(withInactive: true)!.Show(info);
        baiXiaoShengGrid.LayOutLater();
        // The conversation uses the same routine field, so whichever list was filled last is the
        // one that gets scrolled.
        StopRoutine(scrolling);
        scrolling = StartRoutine(Settle(baiXiaoShengScrollView, atEnd: false));
    }
}
