/*
 * Shows a card for one player, chosen by the id in the first UI parameter. SetUI stores that id in
 * destId, and OnLoadData asks the server about it. CFriendHandle writes the reply into the shared
 * record behind Card, and ReceiveData then shows the panel again. ShowHandler fills the parts only
 * when the record's playerId equals destId, so the card stays blank until the right reply is in.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Another player's card: who they are, and who fights for them. What friends and guilds do stays hidden until there are any.</summary>
public sealed class FriendItemInfoTips : GUIBase
{
    private const int FrontRow = 100669, BackRow = 100670, Power = 100671, Unranked = 100672, Rank = 100673, Guild = 100674, NoGuild = 100675,
        LevelBefore = 100676, LevelAfter = 100677;

    /// <summary>The room that the actions take.</summary>
    private const float Actions = 124;

    public GUISingleButton backBtn, chatBtn, findDataBtn, deleteBtn, friendePlayBtn;
    public SceneObject attentionBtn, blackBtn, applyBtn;
    public Label attentionBtnLabel, blackLabel, friendLabel, sovcityLabel, demiseBtntext, fudemiseBtntext, kickoutBtntext;
    public GUISingleSprite iconSp, iconFrameSp;
    public GUISingleLabel nameLab, unionNameLab, levelLab, fightingLab, rankLab;
    public GUISingleMultList ThreeMultList, TwoMultList;
    public RankListItemTipsHero sneakHero;

    private long destId;

    private static PlayerInfoDataTips Card => playerData.GetInstance().playerInfoDataTips;

    public override UIPanelID GetUIKey() => UIPanelID.FriendItemInfoTips;

    public override void ReceiveData(uint messageID) => Show();

    protected override void SetUI(object?[]? uiParams)
    {
        // The value goes through text, so a boxed int and a boxed long both parse. A null array, a
        // missing entry or text that isn't a number gives 0.
        destId = long.TryParse($"{uiParams?.ElementAtOrDefault(0)}", out var id) ? id : 0;
        base.SetUI(uiParams);
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
        // Card.about is read at the click, not here, so the tooltip gets the text of the record as
        // it is then.
        findDataBtn.onClick = static () => Control.ShowGUI(UIPanelID.UITooltips, EnumOpenUIType.HalfOrChild, false, [Card.about]);
        foreach (var action in (ReadOnlySpan<SceneObject>)[chatBtn.Object, deleteBtn.Object, friendePlayBtn.Object, attentionBtn, blackBtn, applyBtn])
            action.Active = false;
        // The background gives up the 124 units of the hidden buttons. Each run takes off another
        // 124, so this must happen once per background.
        Object.Find("bg")!.GetComponent<Sprite>()!.Height -= Actions;
    }

    protected override void OnLoadData()
    {
        base.OnLoadData();
        SetDepthToTop();
        // The panel signs up for the reply before it sends the request, so that an answer can't
        // come while nobody listens. OnDoDestroy undoes this.
        MessageController.Instance.RegistMessageID(MessageID.common_query_player_info_ret, GetUIKey());
        MessageController.Instance.Send(MessageID.common_query_player_info_req, new JsonMap { ["arg1"] = destId }, C2SMessageType.ActiveWait);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();

        // The last card's record isn't this player's.
        var isKnown = Card.playerId == destId;
        foreach (var part in (ReadOnlySpan<Component>)[iconSp, iconFrameSp, nameLab, unionNameLab, levelLab, fightingLab, rankLab, ThreeMultList, TwoMultList, sneakHero])
            part.Object.Active = isKnown;
        // The button needs a text to show: an empty about hides it even on a filled card.
        findDataBtn.Object.Active = isKnown && Card.about.Length > 0;
        if (!isKnown)
            return;
        FerrowUtil.GetIconAtlasBySindId(iconSp.Sprite, Card.skinId);
        iconFrameSp.spriteName = FerrowUtil.GetHeroFrameNameByHeroNode(DatasManager.Instance.GetData<PB_Datas.HeroPbData>(Card.heroId));
        // Names are free text from the server, so they are escaped lest the label read them as
        // markup; the guild's name below is treated alike.
        nameLab.text = Label.Escape(Card.name);
        levelLab.text = $"{TI18N.GetLang(LevelBefore)}{Card.lv}{TI18N.GetLang(LevelAfter)}";
        // The invariant culture keeps the grouping the same on every device: 1234567 reads
        // 1,234,567.
        fightingLab.text = TI18N.GetLang(Power) + Card.sunFight.ToString("N0", CultureInfo.InvariantCulture);
        // Rank 0 means no rank and gets its own caption instead of a number.
        rankLab.text = Card.rank == 0 ? TI18N.GetLang(Unranked) : $"{TI18N.GetLang(Rank)}{Card.rank}";
        unionNameLab.text = Card.unionName.Length > 0 ? TI18N.GetLang(Guild) + Label.Escape(Card.unionName) : TI18N.GetLang(NoGuild);
        ShowRow(ThreeMultList, FrontRow, Card.rankItemTipsOneList);
        ShowRow(TwoMultList, BackRow, Card.rankItemTipsTwoList);
        sneakHero.Info(Card.rankItemTipsSneak);
    }

    protected override void OnDoDestroy()
    {
        MessageController.Instance.RemoveKey(MessageID.common_query_player_info_ret, GetUIKey());
        base.OnDoDestroy();
    }

    private static void ShowRow(GUISingleMultList row, int caption, List<RankItemTipsData> heroes)
    {
        row.Object.Find("Label")!.GetComponent<Label>()!.Text = TI18N.GetLang(caption);
        // The row is sized to the number of heroes before it gets their data, so two heroes make
        // two cells and three make three.
        row.InSize(heroes.Count, heroes.Count);
        row.Info([.. heroes]);
    }
}
