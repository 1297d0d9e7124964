/*
 * Fills the panels that tell how players and guilds rank against a guest and what they get for it.
 * In WorldBossDamageRankPanel a tab stores the chosen kind in UIChallengeBossPanelMgr and requests
 * a list, and ResetData later writes the rows. WorldBossDamageRankRewardPanel only shows the
 * names, damage and items handed to it. WorldBossRankRewardPanel takes its content from the data
 * tables instead: Init must come first, as it sets the guest by which they are searched. Its
 * entries, for places and for luck, both lay out their goods through BossPresents.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A player who helps with a guest.</summary>
public sealed class PersonRandData
{
    public string name = "";
    public int skinId, heroId, damage, rank;
}

/// <summary>A guild whose members help.</summary>
public sealed class GuildRandData
{
    public int guildId;
    public string name = "", icon = "";
    public int damage, rank;
}

/// <summary>Who has done most so far: players or guilds.</summary>
public sealed class WorldBossDamageRankPanel : Component
{
    private const string Chosen = "tab-selected", Other = "tab";

    /// <summary>
    /// The number of these entries limits how many rows can be seen.
    /// </summary>
    public SceneObject[] rankItems = [];
    public SceneObject ranklistRoot, listEmptySprite;
    public Label myRankLable, myDamageLable, listEmptyLable;
    public GUISingleButton personalTab, guildTab;
    public Colour labelColocSelected, labelColocUnSelected;

    public void OnClickPerson() => Choose(UIChallengeBossPanelMgr.BossRankType.DamageRankPanel_Person);

    public void OnClickGuild() => Choose(UIChallengeBossPanelMgr.BossRankType.DamageRankPanel_Guild);

    /// <summary>
    /// Guild and player rows are both reduced to rank, name and damage, so that one Fill serves the
    /// two lists.
    /// </summary>
    public void ResetData(List<GuildRandData> rows, int myRank, int myDmg) =>
        Fill(rows.ConvertAll(static row => (row.rank, row.name, row.damage)), myRank, myDmg);

    public void ResetData(List<PersonRandData> rows, int myRank, int myDmg) =>
        Fill(rows.ConvertAll(static row => (row.rank, row.name, row.damage)), myRank, myDmg);

    protected override void OnStarted()
    {
        (personalTab.onClick, guildTab.onClick) = (OnClickPerson, OnClickGuild);
        // Only colours the tabs; no list is requested here.
        Mark(isGuild: false);
    }

    /// <summary>
    /// The kind is stored before the request goes out, because Fill reads it back to mark the tab
    /// when rows arrive. The tab itself changes at once, without waiting for the answer.
    /// </summary>
    private void Choose(UIChallengeBossPanelMgr.BossRankType kind)
    {
        UIChallengeBossPanelMgr.curBossRankType = kind;
        UIChallengeBossPanelMgr.Instance().SendRequestRankList(false);
        Mark(kind == UIChallengeBossPanelMgr.BossRankType.DamageRankPanel_Guild);
    }

    private void Mark(bool isGuild)
    {
        foreach (var (tab, isChosen) in (ReadOnlySpan<(GUISingleButton, bool)>)[(personalTab, !isGuild), (guildTab, isGuild)])
        {
            tab.spriteName = isChosen ? Chosen : Other;
            tab.Object.Find<Label>("Label").Colour = isChosen ? labelColocSelected : labelColocUnSelected;
        }
    }

    /// <summary>
    /// Writes the player's own line, then the entries. With five entries and three rows the last
    /// two entries are hidden; with seven rows the last two rows are not shown. No rows at all
    /// swaps the list for the empty sign.
    /// </summary>
    private void Fill(List<(int Rank, string Name, int Damage)> rows, int myRank, int myDmg)
    {
        Mark(UIChallengeBossPanelMgr.curBossRankType == UIChallengeBossPanelMgr.BossRankType.DamageRankPanel_Guild);
        // A rank of 0 or less means no place, and is shown as a dash.
        myRankLable.Text =
            $"{TI18N.GetLang("UI_SJ_FB_018")}{FerrowUtil.Colon}{(myRank > 0 ? myRank.ToString(CultureInfo.InvariantCulture) : "–")}";
        myDamageLable.Text = UIDungeonHeroIcon.GetDamageValueStr(myDmg);
        ranklistRoot.Active = rows.Count > 0;
        listEmptySprite.Active = rows.Count == 0;
        listEmptyLable.Text = TI18N.GetLang("UI_SJ_FB_019");
        for (var i = 0; i < rankItems.Length; i++)
        {
            rankItems[i].Active = i < rows.Count;
            if (i >= rows.Count)
                continue;
            rankItems[i].Find<Label>("Rank").Text = FerrowUtil.Amount(rows[i].Rank);
            rankItems[i].Find<Label>("Name").Text = rows[i].Name;
            rankItems[i].Find<Label>("Damag").Text = UIDungeonHeroIcon.GetDamageValueStr(rows[i].Damage);
        }
    }
}

/// <summary>The guest sleeps: who did most, and who was lucky.</summary>
public sealed class WorldBossDamageRankRewardPanel : Component
{
    public Label FirstPersonName, FirstPersonDamage, FirstPersonItemCount, FirstGuildName, FirstGuildDamage, FirstGuildItemCount;
    public Label FavoritPersonName, FavoritPersonDamage, FavoritPersonItemCount, FavoritGuildName, FavoritGuildDamage,
        FavoritGuildItemCount;
    public Sprite FirstPersonItemIcon, FirstPersonItemIconFrame, FirstGuildItemIcon, FirstGuildItemIconFrame;
    public Sprite FavoritPersonItemIcon, FavoritPersonItemIconFrame, FavoritGuildItemIcon, FavoritGuildItemIconFrame;

    public void SetFirstPerson(string name, int damage, (int Id, int Count) item) =>
        Set(FirstPersonName, FirstPersonDamage, FirstPersonItemCount, FirstPersonItemIcon, FirstPersonItemIconFrame, name,
            damage, item);

    public void SetFirstGuild(string name, int damage, (int Id, int Count) item) =>
        Set(FirstGuildName, FirstGuildDamage, FirstGuildItemCount, FirstGuildItemIcon, FirstGuildItemIconFrame, name,
            damage, item);

    public void SetFavoritPerson(string name, int damage, (int Id, int Count) item) =>
        Set(FavoritPersonName, FavoritPersonDamage, FavoritPersonItemCount, FavoritPersonItemIcon, FavoritPersonItemIconFrame,
            name, damage, item);

    public void SetFavoritGuild(string name, int damage, (int Id, int Count) item) =>
        Set(FavoritGuildName, FavoritGuildDamage, FavoritGuildItemCount, FavoritGuildItemIcon, FavoritGuildItemIconFrame, name,
            damage, item);

    /// <summary>
    /// Serves all four winners. An empty name, or a damage or count of 0, is written as a single
    /// space, which also wipes what the label held before. An item Id that ItemStateList does not
    /// know hides the icon, and nothing is drawn.
    /// </summary>
    private static void Set(Label who, Label did, Label count, Sprite icon, Sprite frame, string name, int damage,
        (int Id, int Count) item)
    {
        who.Text = name.Length > 0 ? name : " ";
        did.Text = damage > 0 ? UIDungeonHeroIcon.GetDamageValueStr(damage) : " ";
        count.Text = item.Count > 0 ? FerrowUtil.Amount(item.Count) : " ";
        var row = GameLibrary.Instance().ItemStateList.GetValueOrDefault(item.Id);
        icon.Object.Active = row is not null;
        if (row is not null)
            IconPrefabView.Draw(row, icon, frame);
    }
}

/// <summary>What each place is worth, for players and guilds, and what luck brings.</summary>
public sealed class WorldBossRankRewardPanel : Component
{
    public GUISingleButton perssonalTab, guildTab, luckeyTab, btnClose;
    public SceneObject rewardItemPrefab, luckyRewardItemPrefab;
    public Table rewardItemTable;
    public ScrollView scrollView;
    public Colour rankBtnSelectedColor, rankBtnUnSelectedColor;

    /// <summary>
    /// Alpha of the tabs that are not chosen, which leaves them almost invisible.
    /// </summary>
    private const float Dim = 0.01f;

    private int m_bossId;

    /// <summary>
    /// The guest's number has to be set before the first tab is opened, since the rows are picked
    /// by it. The panel always opens on the tab for players.
    /// </summary>
    public void Init(int bossId)
    {
        m_bossId = bossId;
        (perssonalTab.onClick, guildTab.onClick, luckeyTab.onClick, btnClose.onClick) =
            (OnPerssonalTab, OnGuildTab, OnLuckeyTab, OnCloseBtnClick);
        GUIManager.Instance.Set2Top(Object);
        OnPerssonalTab();
    }

    /// <summary>
    /// This tab and the guild tab go through the same rows and differ only in the column from which
    /// the loot is taken.
    /// </summary>
    public void OnPerssonalTab() => ShowPlaces(perssonalTab, static row => row.reward);

    public void OnGuildTab() => ShowPlaces(guildTab, static row => row.societyReward);

    public void OnLuckeyTab()
    {
        Turn(luckeyTab);
        // One row, found by the guest's number, holds all four prizes. Without it the table stays
        // empty, as Turn has already cleared it.
        if (DatasManager.Instance.GetData<WorldBossRewardPreviewData>(m_bossId) is { } lucky)
        {
            foreach (var (title, loot) in (ReadOnlySpan<(string, int)>)
            [
                ("UI_SJ_FB_030", lucky.favoritPeople), ("UI_SJ_FB_031", lucky.favoritSociety),
                ("UI_SJ_FB_026", lucky.awardDefeat), ("UI_SJ_FB_028", lucky.luckyStrike),
            ])
                luckyRewardItemPrefab.Copy(rewardItemTable.Object)
                    .GetComponent<ChallengeBossLuckyRewardItem>()!.SetReward(TI18N.GetLang(title), loot);
        }

        rewardItemTable.LayOut();
    }

    /// <summary>
    /// The panel is only hidden, not destroyed, so it can be made active again.
    /// </summary>
    public void OnCloseBtnClick() => Object.Active = false;

    /// <summary>
    /// Rows belong to the guest whose number is in their level. The place comes from the order of
    /// the IDs and not from the ID itself: rows 7, 9 and 12 become places 1, 2 and 3.
    /// </summary>
    private void ShowPlaces(GUISingleButton tab, Func<WorldBossRewardData, int> loot)
    {
        Turn(tab);
        var rows = (DatasManager.Instance.GetDatas<WorldBossRewardData>() ?? []).Where(row => row.level == m_bossId)
            .OrderBy(static row => row.ID);
        foreach (var (at, row) in rows.Index())
            rewardItemPrefab.Copy(rewardItemTable.Object)
                .GetComponent<ChallengeBossRewardItem>()!.SetReward(at + 1, loot(row), row.rankingShow);
        rewardItemTable.LayOut();
    }

    /// <summary>
    /// Runs before a tab adds its entries, or they would be lined up behind those of the previous
    /// tab. It also takes the scroll view back to its start and marks the chosen tab.
    /// </summary>
    private void Turn(GUISingleButton chosen)
    {
        foreach (var old in rewardItemTable.Object.Children.ToArray())
            old.Destroy();
        scrollView.ResetPosition();
        foreach (var (tab, caption) in (ReadOnlySpan<(GUISingleButton, string)>)[(perssonalTab, "CheckBox1"),
            (guildTab, "CheckBox2"), (luckeyTab, "CheckBox3")])
        {
            tab.Sprite.Alpha = tab == chosen ? 1 : Dim;
            Object.Find<Label>(caption).Colour = tab == chosen ? rankBtnSelectedColor : rankBtnUnSelectedColor;
        }
    }
}

/// <summary>What a place is worth.</summary>
public sealed class ChallengeBossRewardItem : Component
{
    private const int Medals = 3;

    public Table table;
    public Sprite rankImage;
    public Label rankLable;
    public SceneObject itemPrefab;

    /// <summary>
    /// Places 1 to 3 show a medal, named by the place, and from place 4 on the label takes over.
    /// The label's text is the table's own wording, so it need not be a plain number.
    /// </summary>
    public void SetReward(int rank, int rewardDropId, string rankStr)
    {
        rankImage.Object.Active = rank <= Medals;
        rankLable.Object.Active = rank > Medals;
        if (rank <= Medals)
            rankImage.SpriteName = $"medal-{rank}";
        rankLable.Text = rankStr;
        BossPresents.Fill(table, itemPrefab, rewardDropId);
    }
}

/// <summary>What luck brings.</summary>
public sealed class ChallengeBossLuckyRewardItem : Component
{
    public Table table;
    public Label titleLable;
    public SceneObject itemPrefab;

    public void SetReward(string type, int rewardDropId)
    {
        titleLable.Text = type;
        BossPresents.Fill(table, itemPrefab, rewardDropId);
    }
}

/// <summary>
/// Shared by the entries for places and for luck, so that goods look and respond alike in both.
/// </summary>
internal static class BossPresents
{
    /// <summary>Lays out the things of a row of loot.</summary>
    public static void Fill(Table table, SceneObject pattern, int loot)
    {
        // Clears the goods of an earlier call, so an entry may be filled more than once.
        foreach (var old in table.Object.Children.ToArray())
            old.Destroy();
        // An unknown row of loot counts as empty: the table is cleared and gets no cells.
        foreach (var pair in DatasManager.Instance.GetData<LootData>(loot)?.show ?? [])
        {
            // An entry needs at least an id and a count; further numbers are ignored. Entries that
            // are shorter, or whose id yields no item, are passed over and leave no blank cell.
            if (pair.value is not [var id, var count, ..]
                || GoodsDataOperation.Instance.SetItemDataByIdAndCount(id, (int)count, "") is not { } thing)
                continue;
            var cell = pattern.Copy(table.Object);
            cell.Active = true;
            IconPrefabView.Draw(thing.Node, cell.GetComponent<Sprite>()!, cell.Find<Sprite>("frame"));
            cell.Find<Label>("Label").Text = FerrowUtil.Amount(thing.Count);
            // Each pass has its own thing, so every cell opens the tip of the item it shows.
            cell.GetComponent<GUISingleButton>()!.onClick = () => ItemLook.Tip(thing);
        }

        table.LayOut();
    }
}
