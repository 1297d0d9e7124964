/*
 * Fills one chat card with a shared duel: name, level, time, result, change of rank and a replay
 * button. InitItem finds the parts and makes the card transparent; InitData makes it visible once
 * there is a BattleLogData, which it keeps for the replay button. InitItem must run first, since
 * InitData writes straight into the parts it found.
 */
using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>A shared duel as a card in the chat. It can't be seen before it is known who fought.</summary>
public sealed class UIChatAbattoirItem : GUISingleItemList
{
    private const int Attacked = 1, Defended = 2, Won = 1;
    private const int AttackText = 100558, DefenceText = 100559;

    public Sprite isWinSp, isAttackTagSp, isUpStateSp, icon;
    public Label IsStateLab, lvLab, nameLab, timeLab;
    public GUISingleLabel isAttackLab;
    public GUISingleButton replayBtn;

    public BattleLogData? btData;
    public HeroPbData? item;

    public void InitData(BattleLogData? data)
    {
        // Without data the card stays as it is: transparent if it was never filled, otherwise with
        // its former duel.
        if (data == null)
            return;
        A_Sprite!.Alpha = 1;
        btData = data;
        item = DatasManager.Instance.GetData<HeroPbData>(data.iconId);
        // Only a whole number is turned into a time; empty or other text leaves the label blank.
        timeLab.Text = int.TryParse(data.timeDes, out _) ? TimeConversion(data.timeDes) : "";
        lvLab.Text = $"{data.lv}";
        nameLab.Text = ChatText.Name(data.targetName);
        if (item != null && GameLibrary.GetDefaultHeroSkin(item) is { } skin)
            (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(skin.headIconAtlas), skin.iconName);
        // A value other than these two leaves the tag and its text as they were.
        if (data.isAttack is Attacked or Defended)
        {
            isAttackTagSp.SpriteName = data.isAttack == Attacked ? "huangjiaobiao" : "lanjiaobiao";
            isAttackLab.text = TI18N.GetLang(data.isAttack == Attacked ? AttackText : DefenceText);
        }

        // A change of 0 hides the arrow and reads "---"; a change of 3 shows the arrow and reads
        // "3".
        isUpStateSp.Object.Active = data.rankingUp != 0;
        isUpStateSp.SpriteName = data.rankingUp > 0 && data.isAttack == Attacked ? "lvjiantou 1" : "hongjiantou";
        IsStateLab.Text = data.rankingUp == 0 ? "---" : $"{data.rankingUp}";
        replayBtn.Object.Active = data.recordUrl.Length > 0;
        isWinSp.SpriteName = data.win == Won ? "shengli" : "shibai";
    }

    protected override void InitItem()
    {
        base.InitItem();
        (isWinSp, isAttackTagSp, isUpStateSp, icon) =
            (Part<Sprite>("IsWinSp"), Part<Sprite>("IsAttackTagSp"), Part<Sprite>("IsUpStateSp"), Part<Sprite>("IconSp"));
        (IsStateLab, lvLab, nameLab, timeLab) =
            (Part<Label>("IsStateLab"), Part<Label>("LvLab"), Part<Label>("NameLab"), Part<Label>("TimeLab"));
        replayBtn.onClick = OnReplayEvent;
        A_Sprite!.Alpha = 0;

        T Part<T>(string name) where T : Component => Object.Find<T>(name);
    }

    private void OnReplayEvent()
    {
        if (btData is { recordUrl.Length: > 0 } fight)
            ReplaySystem.Watch(this, fight);
    }
}
