/*
 * Draws the lobby of the guests and answers its buttons. Show builds the view when there is none,
 * rebuilds the guest list, settles who is chosen, and then fills the rows and the chosen guest's
 * page. A click on a row changes currentData, a click on an open grade changes its sceneNode, and
 * both redraw what depends on them. SetInfo first draws a provisional bar and then asks the
 * server; the answers come back through ShowHealth and the message handlers of the same class. The
 * view, the chosen guest and the kind of ranking are static, so these steps all work on the same
 * state.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

// What the lobby shows of the guests.
public sealed partial class UIChallengeBossPanelMgr
{
    private const int HelpTopic = 5;

    /// <summary>The days of the week: in a guest's row, and on their page.</summary>
    private const int RowDays = 100067, PageDays = 100086;

    /// <summary>Where each guest lives, as a picture; their faces in the list.</summary>
    private static readonly Dictionary<int, (string Home, string Face)> Pictures = new()
    {
        [20100] = ("zs_shuwangbg", "zs_shuwang"), [20200] = ("zs_xuesebg", "zs_xuese"), [20300] = ("zs_muguangbg", "zs_muguang"),
    };

    /// <summary>
    /// Null until Show has built it and again after Close. Show and ShowHealth also test its
    /// gameObject, because the reference can outlast the object it draws on.
    /// </summary>
    private static UIChallengeBossCall? view;

    /// <summary>The percentage as the bar shows it.</summary>
    public static string GetBloodPercentText(float per) => (per * 100).ToString("N2", CultureInfo.InvariantCulture) + " %";

    /// <summary>Leaves the lobby: from a guest's home that is the way to town, where the other outings lie open.</summary>
    public void OnClickBack()
    {
        SublineTaskManager.Instance.Leave();
        if (isInBossScene)
        {
            // Cleared before the move is asked for, so a further click takes the other way and
            // only closes the lobby.
            isInBossScene = false;
            Global.backPanelParameter = [UIPanelID.UIExpeditionEnterPanel, 2];
            ClientSendDataMgr.GetSingle().GetLoginSend()
                .SendChengeScene(playerData.GetInstance().selfData.mapID, ServerMaps.City, ServerMaps.ByChoice);
            return;
        }

        Close();
    }

    private static void Close()
    {
        view?.CloseUI();
        // Forgetting the view makes the next Show build a new one and wire its buttons again.
        view = null;
    }

    private void Show()
    {
        // Buttons are wired only when a view is built; a later Show keeps the view and just
        // refreshes what it displays.
        if (view is null || view.gameObject == null)
        {
            if (UiRoot.Current == null)
                return;
            view = new UIChallengeBossCall(UiRoot.Current.Object);
            Control.CreatPrefab(UIPanelID.UIMoney, view.gameObject, [MoneyType.Energy, MoneyType.Gold, MoneyType.Diamond]);
            Notices.Of(view.Button_back).Click = _ => OnClickBack();
            view.ruleBtn.onClick = static () => CityWays.OpenBeside(UIPanelID.UIPlayerHelp, HelpTopic);
            view.battleBtn.onClick = OnBattleClick;
            // IndexOf gives -1 when nobody in the list is chosen; Max turns that into 0, the first
            // guest.
            view.rankBtn.onClick = static () =>
                UIWorldBossRankMgr.Instance().SendInfo(Math.Max(0, bsLevelDataList.IndexOf(currentData!)));
            // The scene is read at the click, so the rewards follow the grade chosen by then;
            // without a scene the panel gets 0.
            view.rewardBtn.onClick = static () =>
            {
                view!.rewardPanel.Object.Active = true;
                view.rewardPanel.Init(currentData?.sceneNode?.bigmap_id ?? 0);
            };
        }

        // Has to run before the search: it rebuilds the list and gives each entry the mapNode that
        // is compared next. The search goes by map number because a new answer from the server
        // brings new objects.
        InitData();
        var chosen = bsLevelDataList.Find(static guest => guest.mapNode!.MapId == currentData?.mapNode?.MapId);
        // The earlier choice stays unless it is missing or NotOpen, so a Dead guest remains chosen
        // even while another is Opened. Otherwise the first Opened guest is taken, then the old
        // choice, then the first in the list; an empty list leaves null.
        if (chosen is not { isOpen: not WorldBossState.NotOpen })
            chosen = bsLevelDataList.Find(static guest => guest.isOpen == WorldBossState.Opened) ?? chosen
                ?? bsLevelDataList.FirstOrDefault();
        currentData = chosen;
        // The rows come first, since ShowGuest places the frame on one of them.
        CreateItem();
        ShowGuest();
    }

    /// <summary>Everybody who comes to town, with their days.</summary>
    private void CreateItem()
    {
        // Row and list share the same index; ShowGuest relies on this to find the chosen guest's
        // row.
        view!.Fill(view.bossGrid, "ChallengeBossItem", bsLevelDataList.Count, (row, at) =>
        {
            var guest = bsLevelDataList[at];
            var isOpen = guest.isOpen == WorldBossState.Opened;
            row.Find<Picture>("Bg").Texture =
                ResourceManager.Instance.GetTexture2D(Pictures.GetValueOrDefault(guest.mapNode!.MapId, Pictures[20100]).Face);
            // Dead guests are grey too, not only those who are NotOpen.
            row.Find<Picture>("Bg").Colour = isOpen ? Colour.White : new Colour(0.5f, 0.5f, 0.5f, 1);
            row.Find<Label>("NameLabel").Text = guest.mapNode.MapName ?? "";
            row.Find<Label>("DesLabel").Text = isOpen
                ? TI18N.GetLang(100062) + guest.leftTimes + TI18N.GetLang(100063)
                : $"[cccccc]{TI18N.GetLang(100064)}{Days(guest, RowDays, 100065)}[-]";
            Notices.Of(row).Click = _ =>
            {
                // A click on the guest already chosen does nothing, which also spares the server
                // the same questions.
                if (currentData == guest)
                    return;
                currentData = guest;
                ShowGuest();
            };
        });
    }

    /// <summary>
    /// Reads is_opened as one flag per day, counted from 0, where only 1 means open. With RowDays,
    /// [1, 0, 1] joins texts 100067 and 100069; a null array gives an empty text.
    /// </summary>
    private static string Days(BossLevelData guest, int first, int separator) =>
        string.Join(TI18N.GetLang(separator),
            (guest.mapNode!.is_opened ?? []).Index().Where(static day => day.Item == 1)
                .Select(day => TI18N.GetLang(first + day.Index)));

    /// <summary>The chosen guest at home, and how hard one may try.</summary>
    private void ShowGuest()
    {
        if (view is null || currentData is not { mapNode: { } map })
            return;
        view.ShowHome(Pictures.GetValueOrDefault(map.MapId, Pictures[20100]).Home);
        // A guest outside the list has index -1, which yields no row, and the frame stays where it
        // was.
        var row = view.bossGrid.Object.Children.ElementAtOrDefault(bsLevelDataList.IndexOf(currentData));
        if (row != null)
            view.selectedFrame.Position = row.Position;
        CreatebossItem();
        SetInfo();
    }

    private void CreatebossItem()
    {
        var grades = currentData!.littleLevelData;
        view!.Fill(view.m_bossGradeGrid, "BossGradeItem", grades.Count,
            (row, at) => new BossGradeItem(row).Info(grades[at], currentData.sceneNode == grades[at].sceneNode, () =>
        {
            // A closed grade only explains itself in a tip; the choice stays as it is.
            if (grades[at].isOpen != WorldBossState.Opened)
            {
                Control.ShowGUI(UIPanelID.UITooltips, [grades[at].sceneNode.star_describe2 ?? ""]);
                return;
            }

            // The choice is kept on the guest, so it survives a look at another guest until
            // InitData sets the scene anew. The grades are redrawn to move the mark, the page
            // because its level and hint belong to the scene.
            currentData.sceneNode = grades[at].sceneNode;
            CreatebossItem();
            SetInfo();
        }));
    }

    private void SetInfo()
    {
        var (guest, scene) = (currentData!, currentData!.sceneNode);
        view!.bossName.Text = "[ffc956]" + guest.mapNode!.MapName;
        view.level.Text = TI18N.GetLang(100075) + scene?.pass_lv;
        view.time.Text = $"{TI18N.GetLang(100076)}{TI18N.GetLang(100084)}{Days(guest, PageDays, 100085)}{TI18N.GetLang(100066)}";
        view.des.Text = TI18N.GetLang(100077) + scene?.bossHint + "[-]";
        view.bossHpBar_Name.Text = guest.mapNode.MapName ?? "";
        // Back to None for each page drawn, so that the first health answer of a living guest can
        // choose the personal ranking.
        curBossRankType = BossRankType.None;
        var isHere = guest.isOpen != WorldBossState.NotOpen;
        view.count.Object.Active = isHere;
        view.count.Text = $"{TI18N.GetLang(100079)}{guest.leftTimes}/{guest.totalTimes}";
        view.battleBtn.SetState(guest.isOpen == WorldBossState.Opened && guest.leftTimes > 0 ? ButtonState.Normal
            : ButtonState.Disabled);
        // Only a first guess, empty for a Dead guest and full for others, until the server's
        // answer sets the bar.
        view.ShowBlood(guest.isOpen == WorldBossState.Dead ? 0 : 1);
        CreateRewardItemData(guest.bossRewardList);
        // A guest who isn't in town gets an empty ranking, and nothing is asked of the server.
        if (!isHere)
        {
            view.ShowRanks(true);
            view.damageRankPanel.ResetData(new List<GuildRandData>(), 0, 0);
            return;
        }

        // Health is asked before ranks: its answer moves curBossRankType away from None, and a
        // rank answer whose label differs from that type is dropped. For a Dead guest the first
        // call sends nothing and the second asks for the honours.
        SendSyncHpInfo(0);
        SendRequestRankList(false);
    }

    private static void CreateRewardItemData(List<ItemData> things) =>
        view!.Fill(view.itemGrid, "GoodGeneralItem", things.Count, (row, at) => GuestGoods.Show(row, things[at]));

    /// <summary>The bar runs to where the guest is now.</summary>
    private static void ShowHealth(int left, int most)
    {
        if (view is null || view.gameObject == null)
            return;
        // The cast comes before the division; 1 of 4 would otherwise be 0 instead of 0.25. The
        // caller keeps most at 1 or more.
        view.ShowBlood((float)left / most);
        if (left == 0)
        {
            view.ShowRanks(false);
        }
        else if (curBossRankType == BossRankType.None)
        {
            // Only while the type is None, so later health answers don't undo a change to the
            // guild ranking.
            view.ShowRanks(true);
            curBossRankType = BossRankType.DamageRankPanel_Person;
        }
    }
}
