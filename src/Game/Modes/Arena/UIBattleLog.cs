/*
 * Lists the player's recent duels and lets each be watched again or shared in chat. UIBattleLog
 * asks the server for the records when it loads, and the answer makes ShowHandler read
 * playerRankData again and pass one BattleLogData to each row. UIBattleLogItem turns such a record
 * into texts, arrows and buttons. Its replay goes to ReplaySystem, while sharing sends only the
 * fight's number.
 */
using System.Globalization;
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>The player's last fights on the Gladiators' Stage.</summary>
public sealed class UIBattleLog : GUIBase
{
    private const int Most = 20;

    public GUISingleButton backBtn;
    public SceneObject battleLogtip;

    private GUISingleMultList goodsMultList = null!;

    protected override uint[] HearsOf => [MessageID.pve_arena_fight_record_ret];

    public override UIPanelID GetUIKey() => UIPanelID.UIBattleLog;

    public override void ReceiveData(uint messageID)
    {
        base.ReceiveData(messageID);
        // The panel listens for a single message, so its number needs no check. Showing everything
        // again is enough, since the list is read from playerRankData.
        ShowHandler();
    }

    protected override void Init()
    {
        base.Init();
        backBtn.onClick = () => Control.HideGUI(GetUIKey());
    }

    protected override void OnLoadData()
    {
        MessageController.Instance.Send(MessageID.pve_arena_fight_record_req, new JsonMap { ["arg1"] = Most, ["arg2"] = 0 },
            C2SMessageType.ActiveWait);
    }

    protected override void ShowHandler()
    {
        base.ShowHandler();
        goodsMultList = Object.Find<GUISingleMultList>("ScrollView/GoodsMultList");
        var fights = playerData.GetInstance().playerRankData.battleLogList;
        // The hint also shows before the answer arrives if no earlier records are held.
        battleLogtip.Active = fights.Count == 0;
        goodsMultList.InSize(fights.Count, 1);
        goodsMultList.Info([.. fights]);
    }
}

/// <summary>One fight: against whom, when, and what it did to the place.</summary>
public sealed class UIBattleLogItem : GUISingleItemList
{
    private const int Attacked = 1;

    public GUISingleLabel isStateLab, lvLab, nameLab, timeLab;

    public override void Info(object? obj)
    {
        if (obj is not BattleLogData fight)
            return;
        (timeLab.text, lvLab.text) = (TimeConversion(fight.timeDes), fight.lv.ToString(CultureInfo.InvariantCulture));
        // The name is another player's and may contain square brackets, which labels read as
        // colour codes, as in the lobby's countdown.
        nameLab.text = Label.Escape(fight.targetName);
        // The sign is left to the arrow: -5 is written as 5, and 0 becomes "---" with no arrow at
        // all.
        isStateLab.text = fight.rankingUp == 0 ? "---" : Math.Abs(fight.rankingUp).ToString(CultureInfo.InvariantCulture);
        // With an unknown hero id or without a default skin, the icon is left untouched.
        if (DatasManager.Instance.GetData<HeroPbData>(fight.iconId) is { } hero
            && GameLibrary.GetDefaultHeroSkin(hero) is { } skin)
        {
            var icon = SpriteOf("IconSp");
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        }

        var (tag, isAttack) = (SpriteOf("IsAttackTagSp"), fight.isAttack == Attacked);
        tag.SpriteName = isAttack ? "huangjiaobiao" : "lanjiaobiao";
        tag.Object.Find<Label>("Label").Text = TI18N.GetLang(isAttack ? 100512 : 100513);
        var arrow = SpriteOf("IsUpStateSp");
        arrow.Object.Active = fight.rankingUp != 0;
        // The sign alone does not decide: +5 after an attack gives "lvjiantou 1", while +5 after
        // being attacked gives "hongjiantou", like any negative number.
        arrow.SpriteName = fight.rankingUp > 0 && isAttack ? "lvjiantou 1" : "hongjiantou";
        SpriteOf("IsWinSp").SpriteName = fight.win == 1 ? "shengli" : "shibai";

        // Without a record there is nothing to watch.
        Object.Find("Replay")!.Active = fight.recordUrl.Length > 0;
        Button("Replay").onClick = () => ReplaySystem.Watch(this, fight);

        // Duels among friends have no number by which others could ask for them.
        var choice = Object.Find("SharePop")!;
        Object.Find("Share")!.Active = fight.id != 0;
        // The same button opens and closes the choice of channels.
        Button("Share").onClick = () => choice.Active = !choice.Active;
        Button("SharePop/ShareToWorld").onClick = () => Share(ChatType.WorldChat);
        Button("SharePop/ShareToUnion").onClick = () => Share(ChatType.SocietyChat);

        GUISingleButton Button(string path) => Object.Find<GUISingleButton>(path);

        void Share(ChatType channel)
        {
            const int toAll = 100514, toGuild = 100515, noGuild = 100516;
            choice.Active = false;
            // World chat needs nothing; guild chat needs a guild. Without one nothing is sent, and
            // the tip says so instead of confirming.
            var canHear = channel != ChatType.SocietyChat || SocietyManager.Single().isJoinSociety;
            if (canHear)
                UIChatPanel.Send(channel, $"{fight.id}", isFight: true);
            var tip = !canHear ? noGuild : channel == ChatType.SocietyChat ? toGuild : toAll;
            Control.Tip(TI18N.GetLang(tip));
        }
    }

    private Sprite SpriteOf(string part) => Object.Find<Sprite>(part);
}
