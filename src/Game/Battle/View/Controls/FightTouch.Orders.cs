using Harbour.Engine;

namespace Harbour.Game;

// Orders beside the fight: auto, pause, stars, all on one, all to me.
public sealed partial class FightTouch
{
    /// <summary>The battle is paused by its button.</summary>
    public bool GameStop { get; set; }

    /// <summary>Lets the heroes fight by themselves, or no longer. Who has fallen does so once they are back.</summary>
    public void OnAutoClick()
    {
        Note(ModuleInstructType.CombatBtn);
        CancelTp();
        if (!Enabled)
            return;
        var isAuto = CharacterManager.playerCS.Alive() is { isDie: false, pm: { } motion } ? motion.isAutoMode : GameLibrary.autoMode;
        FightSounds.Say(isAuto ? "auto-off" : "auto-on");
        CharacterManager.GetOrCreate().SwitchAutoMode(!isAuto);
    }

    /// <summary>Shows whether the heroes fight by themselves: then the button is golden.</summary>
    public void ShowAuto(bool isAuto)
    {
        autoBattle.Alive()?.Sprite.SpriteName = isAuto ? "attack-frame" : "touch-plate";
        if (autoBattleEffect != null)
            autoBattleEffect.Active = isAuto;
    }

    public void OnPauseBtnClick()
    {
        Note(ModuleInstructType.CombatBtn);
        GameStop = true;
        Control.ShowGUI(UIPanelID.UIPause, []);
    }

    public void OnShareBtnClick() => Control.ShowGUI(UIPanelID.UISharePanel, EnumOpenUIType.Fullscreen, false, []);

    /// <summary>Tells what the stars are given for, as long as the button is held, and then long enough to read it. Another touch is enough of it.</summary>
    public void OnStarDis(SceneObject go, bool state)
    {
        const float reading = 4;
        if (SceneBaseManager.instance == null || starprompt == null)
            return;
        if (!state)
        {
            CallLaterInRealTime(HideStars, reading);
            return;
        }

        Note(ModuleInstructType.CombatBtn);
        CancelCalls(HideStars);
        Show(starprompt, !starprompt.Object.Active);
    }

    private void HideStars() => Show(starprompt, false);

    /// <summary>All on whom the hero fights.</summary>
    public void OnSetFireClick() => Order(setFireBtn, "UI_battle_jihuo_effect", isSetFire: true);

    /// <summary>All to the hero.</summary>
    public void OnClumpClick() => Order(clumpBtn, "UI_battle_jihe_effect", isSetFire: false);

    public void OnOverBtnClick() => SceneBaseManager.instance.Alive()?.WinCondition(true, false);

    private void BindOrders()
    {
        Bind(autoBattle, OnAutoClick);
        Bind(pauseBtn, OnPauseBtnClick);
        Bind(shareBtn, OnShareBtnClick);
        Bind(setFireBtn, OnSetFireClick);
        Bind(clumpBtn, OnClumpClick);
        Bind(bellBtn, OnBellClick);
        if (Global.isOverBtn)
        {
            Bind(overBtn, OnOverBtnClick);
            Show(overBtn, true);
        }

        if (tpBtn != null)
            tpBtn.onItemClick = OnTp;
        if (getStarDisBtn != null)
            Notices.Of(getStarDisBtn.Object).Press += OnStarDis;
        if (starprompt != null)
            starprompt.RefreshDesUI(Tables.Row<SceneNode>(GameLibrary.dungeonId));
    }

    private static void Bind(GUISingleButton? button, GUISingleButton.VoidSingleButton click)
    {
        if (button != null)
            button.onClick = click;
    }

    private static void Order(GUISingleButton? button, string effect, bool isSetFire)
    {
        if (button.Alive()?.Object.Find(effect) is { } shown)
        {
            shown.Active = false;
            shown.Active = true;
        }

        SceneBaseManager.instance.Alive()?.SetFireOrClumpHandler(isSetFire);
    }
}
