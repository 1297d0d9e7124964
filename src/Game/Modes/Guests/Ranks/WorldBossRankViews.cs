/*
 * Shows the ranking of a guest's helpers and, for one of them, the two teams behind the result.
 * UIWorldBossRankCall owns the list panel and passes the rows to its scroll list, whose entries
 * are drawn by WorldBossRankItem. A tap on an entry asks the server for details, and the answer is
 * written into UIWroldBossRankDetailCall. Each panel copies its prefab once in the constructor and
 * can then be filled repeatedly, until a click destroys its object.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The page of the best helpers, a tab for each guest.</summary>
public sealed class UIWorldBossRankCall
{
    public readonly SceneObject gameObject;

    private readonly GUISingleCheckBoxGroup checkBoxs;
    private readonly AdvenceListContent rankscrollContent;
    private readonly SceneObject notrank, headers;

    public UIWorldBossRankCall(SceneObject root, Action<int> choose)
    {
        gameObject = ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/UIWorldBossRankPanel")!.Copy(root);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
        GUIManager.Instance.Set2Top(gameObject);
        checkBoxs = gameObject.Find<GUISingleCheckBoxGroup>("CheckBoxs");
        rankscrollContent = gameObject.Find<AdvenceListContent>("ListContent/RankListScrollView/GoodsMultList");
        (notrank, headers) = (gameObject.Find("NotRank")!, gameObject.Find("Headers")!);
        checkBoxs.onClick = (tab, isSelected) =>
        {
            // Only the tab that becomes selected asks for a list; the one that loses its mark must
            // not send a request too.
            if (isSelected)
                choose(tab);
        };
        Notices.Of(gameObject.Find("BackBtn")!).Click = _ => gameObject.Destroy();
    }

    public void SetRankItemData(List<WorldBossRankData> rows, int tab)
    {
        // Sets the mark from the tab that was asked for, so that it agrees with the rows shown
        // below it.
        checkBoxs.setMaskState(tab);
        (notrank.Active, headers.Active) = (rows.Count == 0, rows.Count > 0);
        rankscrollContent.setData([.. rows]);
    }
}

/// <summary>A place in the list of the best helpers. A tap tells how they did it.</summary>
public sealed class WorldBossRankItem : BaseListItem
{
    public SceneObject leveRankSp, leveRankBg, rankItem;
    public Label leveRankLab, playerNameLab, damage;
    /// <summary>
    /// This array and the icon, frame, corner and count arrays belong together by index. Its length
    /// drives the loop, so the others need at least as many entries.
    /// </summary>
    public SceneObject[] itemArr;
    public Sprite[] itemiconArr, qualityframeArr, desbrisArr;
    public Label[] itemcountArr;

    public override void OnSetItemData(int index, object obj)
    {
        base.OnSetItemData(index, obj);
        // Anything but a WorldBossRankData leaves the entry as it was.
        if (obj is not WorldBossRankData data)
            return;
        (leveRankSp.Active, leveRankBg.Active) = (false, false);
        (leveRankLab.Text, playerNameLab.Text, damage.Text) =
            (FerrowUtil.Amount(index + 1), data.name, UIDungeonHeroIcon.GetDamageValueStr(data.totalDamage));
        // The handler is assigned anew with every filling, so an entry that is filled again asks
        // about the helper it shows now. The request carries the rank told by the server, while
        // the label shows the position in the list plus one.
        Notices.Of(rankItem).Click = _ =>
            UIWorldBossRankMgr.SendGetRankDetailInfo(data.currentBossId, data.playerId, data.currentRank);
        for (var i = 0; i < itemArr.Length; i++)
        {
            // Cells without a reward are hidden: with two rewards and four cells, cells 2 and 3 go
            // dark.
            var thing = data.rewardGoodsList.ElementAtOrDefault(i);
            itemArr[i].Active = thing is not null;
            if (thing is null)
                continue;
            IconPrefabView.Draw(thing.Node, itemiconArr[i], qualityframeArr[i]);
            itemcountArr[i].Text = FerrowUtil.Amount(thing.Count);
            ItemData.ShowCorner(desbrisArr[i], DataHelp.CheckCorner(thing.Node.types));
        }
    }
}

/// <summary>How one helper did it: two teams, the stronger first.</summary>
public sealed class UIWroldBossRankDetailCall
{
    public readonly SceneObject gameObject;

    public UIWroldBossRankDetailCall(SceneObject root)
    {
        gameObject = ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/WorldBossDetailPanel")!.Copy(root);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
        GUIManager.Instance.Set2Top(gameObject);
        Notices.Of(gameObject.Find("Mask")!).Click = _ => gameObject.Destroy();
    }

    /// <summary>
    /// Expects the stronger team as the first one; the order is settled before the call, not here.
    /// </summary>
    public void SetRankDetailData(WorldBossRankData helper)
    {
        Write("name", helper.name);
        Write("rank", FerrowUtil.Amount(helper.currentRank));
        Write("society", helper.unionName);
        // A helper without a guild has an empty unionName, and then the caption would stand alone.
        gameObject.Find("GuildCaption")!.Active = helper.unionName.Length > 0;
        Write("totalDamage", UIDungeonHeroIcon.GetDamageValueStr(helper.totalDamage));
        Write("onedamage", UIDungeonHeroIcon.GetDamageValueStr(helper.oneDamage));
        Write("twodamage", UIDungeonHeroIcon.GetDamageValueStr(helper.twoDamage));
        CreteHeroItem("HeroGrid1", helper.oneDamageHeroList);
        CreteHeroItem("HeroGrid2", helper.twoDamageHeroList);
    }

    private void Write(string label, string text) => gameObject.Find<Label>(label).Text = text;

    private void CreteHeroItem(string name, List<RankHeroList> heroes)
    {
        var grid = gameObject.Find<Grid>(name);
        // The children are copied to an array first, because destroying them may change the
        // collection that is being walked. Without this clearing, a second filling would add to
        // the old heroes.
        foreach (var old in grid.Object.Children.ToArray())
            old.Destroy();
        var pattern = ResourceManager.Instance.LoadPrefab("Prefab/UIPanel/HeroGeneralItem")!;
        foreach (var (at, hero) in heroes.Index())
        {
            var row = pattern.Copy(grid.Object);
            (row.Name, row.Active) = ($"{at}", true);
            row.GetComponent<Sprite>()!.SpriteName = ItemData.GetFrameByGradeType(hero.iconIdFrame);
            var icon = row.Find<Sprite>("Icon");
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"),
                new HeroData(hero.iconId1).heroSkin?.iconName ?? "");
            row.Find<Label>("lvl").Text = FerrowUtil.Amount(hero.lv);
            // Stars count from 0, so a hero with 3 stars lights the signs 0, 1 and 2 and the rest
            // are switched off.
            foreach (var (star, sign) in row.Find("StarGrid")!.Children.Index())
                sign.Active = star < hero.star;
        }

        // Has to come after the loop, when all the rows are in the grid.
        grid.LayOut();
    }
}
