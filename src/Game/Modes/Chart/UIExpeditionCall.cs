/*
 * Shows the expedition map from a copied prefab. It keeps no progress of its own but the page:
 * gates, winds and waiting events are read from Global and UIExpeditionMgr at each layout. The
 * constructor builds the panel and wires its buttons to the given IExpeditionCall; SetUI must
 * follow, to lay out the page and work off what waits. Without a UI root or prefab gameObject
 * stays null, and the public methods then show nothing.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The map of an expedition: two pages of eight gates, of which one sees those that are passed and the next. From here the player
/// fights, opens chests, chooses a wind, or turns back.
/// </summary>
public sealed class UIExpeditionCall
{
    private const string Template = "Prefab/UIPanel/UIExpeditionCall", Burning = "Effect/Prefabs/UI/UI_yuanzheng_ranshao";
    private const string Closed = "yuanzheng_box3", Open = "yuanzheng_box3open", Help = "zhuzhan";
    private const string ShownPage = "dangqianye", OtherPage = "fanye";
    private const int GatesOfPage = 8, FlameSize = 200;

    private readonly SceneObject? gameObject;
    private readonly SceneObject[] gates = [];
    private int page;

    public UIExpeditionCall(IExpeditionCall calls)
    {
        if (Game.UiRoot is not { } root || ResourceManager.Instance.LoadPrefab(Template) is not { } template)
            return;
        gameObject = template.Copy();
        FerrowUtil.SetParent(gameObject, root);
        // A gate's place on the page is its position among these children. The prefab must hold
        // eight of them in the order of play, because ShowGates and Burn pick them by number %
        // GatesOfPage.
        gates = [.. gameObject.Find("PanelItems")!.Children];
        // Each turn of the loop has its own press, so every lambda keeps the action of its own
        // button.
        foreach (var (path, press) in (ReadOnlySpan<(string, Action)>)
        [
            ("BtnShop", calls.OnShopBtn), ("BtnBack", calls.OnBackBtn), ("BtnOver", calls.OnResetBtn),
            ("PrePage", calls.OnPreBtn), ("NexPage", calls.OnNexBtn), ("RuleBtn", calls.OnRuleBtn),
        ])
            Part<GUISingleButton>("Panel_Button/" + path).onClick = () => press();
        Part<GUISingleButton>("WishDes").onClick = () => ShowBuffDes(false, null);
        Part<Label>("LeftTimes/LabelParent").Text = UIExpeditionMgr.TimesLeft;
        page = PageOfNext;
        GUIManager.Instance.Set2Top(gameObject);
        Control.CreatPrefab(UIPanelID.UIMoney, gameObject, [MoneyType.PVEcion, MoneyType.Gold, MoneyType.Diamond]);
        GUIManager.Instance.CheckTransCover(gameObject.GetComponent<Panel>());
    }

    /// <summary>
    /// Gates count from 0: 7 is the last of the first page, 8 the first of the second. An
    /// expedition with all 16 gates passed still gives page 1.
    /// </summary>
    private static int PageOfNext => Global.expeditionChallengeEnemy >= GatesOfPage ? 1 : 0;

    public bool IsOpen => gameObject != null && gameObject.ActiveInTree;

    /// <summary>
    /// Lays out the page, and goes on to what waits: a wind to choose, the gate that burns behind the player, the end.
    /// </summary>
    public void SetUI()
    {
        if (gameObject == null)
            return;
        ShowGates();
        ShowBuffItem();
        if (Global.buffFlag == 1)
        {
            // Cleared before the panel opens, because SetUI runs again at each turn of the page
            // and would otherwise open it once more.
            Global.buffFlag = 0;
            Control.CreatPrefab(UIPanelID.UIBlessingPanel, gameObject, null);
        }

        if (UIExpeditionMgr.isWin)
        {
            UIExpeditionMgr.isWin = false;
            // expeditionChallengeEnemy already points at the next gate, so the one just won is one
            // lower.
            Burn(Global.expeditionChallengeEnemy - 1);
        }

        if (Global.expeditionChallengeState != 1)
            return;
        // With -1 the end counts as handled. If it stayed 1, each later layout would ask the
        // server to end the expedition again.
        Global.expeditionChallengeState = -1;
        UIExpeditionMgr.Instance.EnsureReset();
    }

    /// <summary>Lays out the page.</summary>
    public void ShowGates()
    {
        if (gameObject == null)
            return;
        var next = Global.expeditionChallengeEnemy;
        foreach (var (place, gate) in gates.Index())
        {
            var number = page * GatesOfPage + place;
            // Passed gates and the next one are shown, later ones hidden. With next at 10, page 1
            // shows places 0 to 2, which are gates 8 to 10.
            gate.Active = number <= next && Global.expeditionEnmey[number] != null;
            if (gate.Active)
                ShowGate(gate, Global.expeditionEnmey[number]!, number == next);
        }

        var here = gameObject.Find("Here")!;
        // The marker appears only on the page that holds the next gate, and not once next has run
        // past the last gate. For next 10 it stands at place 2 of page 1.
        here.Active = next / GatesOfPage == page && next < Global.expeditionEnmey.Length;
        if (here.Active)
            here.Position = gates[next % GatesOfPage].Position;
        gameObject.Find("Panel_Button/PrePage")!.Active = page == 1;
        gameObject.Find("Panel_Button/NexPage")!.Active = page == 0;
        // The button is visible on the first page from the start, but stays disabled until gate 8
        // has been reached.
        Part<GUISingleButton>("Panel_Button/NexPage").SetState(next >= GatesOfPage ? ButtonState.Normal : ButtonState.Disabled);
        Part<Sprite>("Panel_Button/fanye/1").SpriteName = page == 0 ? ShownPage : OtherPage;
        Part<Sprite>("Panel_Button/fanye/2").SpriteName = page == 1 ? ShownPage : OtherPage;
    }

    public void TurnToNext() => TurnTo(PageOfNext);

    public void TurnTo(int page)
    {
        // The second page is refused while the next gate is still on the first, whatever the
        // button's state.
        if (page == 1 && Global.expeditionChallengeEnemy < GatesOfPage)
            return;
        this.page = page;
        // A full SetUI and not just ShowGates, so turning the page also triggers an end that is
        // still waiting. OnRewardsSeen relies on this.
        SetUI();
    }

    /// <summary>Who stands at the gate, and with whom.</summary>
    public void ShowOpponent(ExpeditionEnmey opponent)
    {
        if (gameObject.Alive()?.Find("UIExpeditionEnemyInfo") is not { } panel)
            return;
        panel.Active = true;
        GUIManager.Instance.Set2Top(panel);
        panel.GetComponent<UIExpeditionEnemy>()!.ShowEnmeyInfo(opponent);
    }

    /// <summary>The winds that blow for the player.</summary>
    public void ShowBuffItem()
    {
        if (gameObject == null)
            return;
        var winds = WindItem.Of(Global.curBuff);
        var list = Part<GUISingleMultList>("Wish/BuffScroll View/MultList");
        list.InSize(winds.Length, winds.Length);
        list.Info(winds);
    }

    /// <summary>Tells what a wind does, or no longer.</summary>
    public void ShowBuffDes(bool isPass, ItemData? item)
    {
        if (gameObject == null)
            return;
        // The text changes only when an item is given; hiding with null leaves the old words in
        // the hidden panel.
        gameObject.Find("WishDes")!.Active = isPass;
        if (item != null)
            (Part<Label>("WishDes/Name").Text, Part<Label>("WishDes/Des").Text) = (item.Name, item.Describe);
    }

    /// <summary>Everybody is home again.</summary>
    public void ShowEnd(string effect, string title)
    {
        if (gameObject == null)
            return;
        var end = gameObject.Find("End")!;
        end.Active = true;
        GUIManager.Instance.Set2Top(end);
        (Part<EffectView>("End/Effect").Effect, Part<Label>("End/title").Text) = (effect, title);
    }

    public void CloseUI()
    {
        if (gameObject != null)
            gameObject.Destroy();
    }

    /// <summary>Only the next gate can be pressed.</summary>
    private static void ShowGate(SceneObject gate, ExpeditionEnmey who, bool isNext)
    {
        var (sprite, face, rocking) = (gate.GetComponent<Sprite>()!, gate.Children[0], gate.GetComponent<TurnTween>()!);
        // An opponent is drawn and pressed on the child object, a chest or friend on the gate
        // itself, so one of the two sprites is always switched off.
        var isOpponent = who.type == ExpeditionEnmey.Opponent;
        (face.Active, sprite.Enabled, rocking.Enabled) = (isOpponent, !isOpponent, isNext && who.type == ExpeditionEnmey.Chest);
        gate.GetComponent<HitArea>()!.Enabled = isNext && !isOpponent;
        face.GetComponent<HitArea>()!.Enabled = isNext;
        // The server counts gates from 1: index 4 is sent as 5.
        var number = who.enemyIndex + 1;
        if (isOpponent)
        {
            var head = face.GetComponent<Sprite>()!;
            (head.Atlas, head.SpriteName) = (who.enemyAtls, who.enemyIcon);
            head.SetEnabled(isNext);
            Notices.Of(face).Click = _ => UIExpeditionMgr.Ask(MessageID.pve_expedition_ready_fight_req, "arg1", number);
            return;
        }

        // A friend looks the same before and after. A chest is closed while it is next and open
        // once passed.
        sprite.SpriteName = who.type == ExpeditionEnmey.Friend ? Help : isNext ? Closed : Open;
        // Only the next chest rocks. The others are set upright again, since the tween may have
        // stopped at a slant.
        if (rocking.Enabled)
            rocking.PlayForward();
        else
            gate.LocalAngles = default;
        Notices.Of(gate).Click = _ =>
        {
            if (who.type == ExpeditionEnmey.Friend)
                CityWays.OpenBeside(UIPanelID.UIFriendHelpPanel);
            else
                UIExpeditionMgr.Ask(MessageID.pve_expedition_box_reward_req, "arg1", number);
        };
    }

    private void Burn(int passed)
    {
        // Only a gate on the shown page can burn: 10 is place 2 of page 1. The number is -1 while
        // no gate has been passed.
        if (passed < 0 || passed / GatesOfPage != page)
            return;
        var flames = new SceneObject("Burning", gates[passed % GatesOfPage]).AddComponent<EffectView>();
        flames.Resize(FlameSize, FlameSize);
        flames.Effect = Burning;
    }

    /// <summary>
    /// Callers must have made sure that gameObject is not null.
    /// </summary>
    private T Part<T>(string path) where T : Component => gameObject!.Find<T>(path);
}
