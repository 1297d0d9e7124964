/*
 * Shows how a fight at a gate ended and leads back to the map or off to the city. The loot comes
 * by another way than the result: Take stores it and RefreshUI shows the panel, in either order,
 * and both call ShowFound, so the list is right whichever comes last. GoOn notes whether the fight
 * was won and reloads the map, which then burns the gate.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The end of a fight at a gate: both captains, or ways to grow stronger; and if asked, who hit how hard.</summary>
public sealed class UIExpeditionWinPanel : TeamResult
{
    private const int WonText = 101846, LostText = 101847;

    public SceneObject maskBtn, damageMaskBtn, damagePanel, winPanel, lossPanel, effect;
    public GUISingleButton confirmBtn, damageInfoBtn, heroBtn, equipBtn, shopBtn, altarBtn;
    public ArenaItem mHeroWin, dHeroWin;
    public Label winIcon, lossIcon;

    /// <summary>What lay behind the gate.</summary>
    public GUISingleMultList found;

    private static UIExpeditionWinPanel? shown;
    private static object[] brought = [];

    /// <summary>The server has told what the victory has brought, before the result is shown or a little later.</summary>
    public static void Take(IReadOnlyList<ItemData> things)
    {
        // Replaces the whole list, with an empty one too. If no panel is alive yet, the things
        // wait here for RefreshUI.
        brought = [.. things];
        shown.Alive()?.ShowFound();
    }

    public void RefreshUI(bool isWin, List<ArenaPlayer> damageHeroList, SceneType type)
    {
        // Set first, so that loot told later finds this panel.
        shown = this;
        ShowFound();
        (this.isWin, this.damageHeroList, mCurSceneType) = (isWin, damageHeroList, type);
        damageInfoBtn.onClick = () =>
        {
            damagePanel.Active = true;
            RefreshDamage();
        };
        Notices.Of(damageMaskBtn).Click = _ => damagePanel.Active = false;
        (winPanel.Active, lossPanel.Active) = (isWin, !isWin);
        if (isWin)
        {
            SDKMgr.Instance.Alive()?.FinishLevel(TI18N.GetLang(WonText));
            ShowWinPanel();
        }
        else
        {
            SDKMgr.Instance.Alive()?.FailLevel(TI18N.GetLang(LostText));
            ShowLossPanel();
        }
    }

    private static string Say(string words, int count) =>
        string.Format(CultureInfo.InvariantCulture, TI18N.GetLang(words), count);

    private void ShowFound()
    {
        found.InSize(brought.Length, brought.Length);
        found.Info(brought);
    }

    private void ShowWinPanel()
    {
        effect.Active = true;
        var deeds = new List<string>();
        // The index counts from 0, so beating gate 4 makes five gates behind the player.
        if (Global.ExpeEnemy is { } beaten)
            deeds.Add(Say("GatesBehind", beaten.enemyIndex + 1));
        // The pattern fails both for null and for 0, so without a scene or a splash there is no
        // line.
        if (SceneExpedition.instance.Alive()?.InkSplashed is > 0 and var splashed)
            deeds.Add(Say("InkSplashed", splashed));
        // Counts the heroes no longer standing: two of five down gives 2. Only then does the
        // heading change as well.
        if (SceneExpedition.instance.Alive()?.mCurHero.Count(static hero => !hero.IsStanding()) is > 0 and var fallen)
        {
            winIcon.Text = TI18N.GetLang("ThroughTheGate");
            deeds.Add(Say("FallenBeyondChart", fallen));
        }

        winPanel.Find<Label>("Deeds").Text = string.Join("  ·  ", deeds);

        mHeroWin.ShowPlayer(false);
        // This is the opponent noted when the line-up was confirmed. Without one, his side stays
        // as it is.
        if (Global.ExpeEnemy is { } opponent)
            dHeroWin.RefreshUI(opponent.enemyIcon, opponent.enemyLevel, opponent.enemyName, "", false);
        confirmBtn.onClick = GoOn;
    }

    private void ShowLossPanel()
    {
        Notices.Of(maskBtn).Click = _ => GoOn();
        heroBtn.onClick = static () => GoTo(UIPanelID.UIHeroList);
        equipBtn.onClick = static () => GoTo(UIPanelID.EquipDevelop);
        shopBtn.onClick = static () => GoTo(UIPanelID.InscriptionAssemblePanel);
        altarBtn.onClick = static () => GoTo(UIPanelID.UILottery);
    }

    /// <summary>Back to the map, which is shown over the court.</summary>
    private void GoOn()
    {
        Object.Active = false;
        (Global.mCurSceneType, UIExpeditionMgr.isWin) = (SceneType.NONE, isWin);
        UIExpeditionMgr.Instance.LoadData();
    }

    /// <summary>The city opens that panel once it is there.</summary>
    private static void GoTo(UIPanelID panel)
    {
        TeamFightScene.Leave();
        // UIExpeditionMgr.GoHome sets this to null, so a call to it after this line would lose the
        // chosen panel.
        Global.backPanelParameter = [panel];
    }
}
