/*
 * Leads the player through the end of a fight between line-ups, one click at a time. Where places
 * count, RefreshUI shows a banner; its click opens the damage page after a win or goes straight to
 * the settlement after a loss, and the confirm button there leaves. Expedition and Friends start
 * on the damage page, and the next click leaves. The stored result and scene type steer each step.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The end of a fight between two saved line-ups: won or lost, who dealt what, and where places count, those.</summary>
public sealed class UIArenaWinPanel : TeamResult
{
    private const string Best = "101843";
    private const int WonText = 101841, LostText = 101842;
    private static readonly SceneType[] WithoutPlaces = [SceneType.Expedition, SceneType.Friends];

    /// <summary>Where the own row stands, beside an opponent and alone.</summary>
    private static readonly System.Numerics.Vector3 Beside = new(48.6f, 162, 0), Alone = new(48.6f, 90, 0);

    public SceneObject maskBtn, damageMaskBtn, Settlement, winGo, loseGo;
    public Sprite winSprite;
    public ArenaItem mHero, dHero;
    public GUISingleButton ConfirmBtn, replayAgain, replayBack;
    public Label HistoryRank, receive, highest, clickBackLabel, clickGoonLabel;

    private SceneObject DamagePanel => Object.Find("InjuryStatistics")!;

    private bool HasPlaces => !WithoutPlaces.Contains(mCurSceneType);

    public void RefreshUI(bool isWin, List<ArenaPlayer> damageHeroList, SceneType type)
    {
        (this.isWin, this.damageHeroList, mCurSceneType) = (isWin, damageHeroList, type);
        Notices.Of(maskBtn).Click = _ => OnMaskBtnClick();
        Notices.Of(damageMaskBtn).Click = _ => OnDamageBtnClick();
        ConfirmBtn.onClick = OnConfirmBtnClick;
        // Relies on mCurSceneType having been set above. Returning here also means that these
        // fights are not reported to the SDK.
        if (!HasPlaces)
        {
            ShowDamage();
            return;
        }

        winSprite.SpriteName = isWin ? "shenglibiao" : "shibaibiao";
        winSprite.Object.Parent!.Active = true;
        winSprite.Object.Find("Sprite")!.Active = isWin;
        if (isWin)
            SDKMgr.Instance.Alive()?.FinishLevel(TI18N.GetLang(WonText));
        else
            SDKMgr.Instance.Alive()?.FailLevel(TI18N.GetLang(LostText));
    }

    private void ShowDamage()
    {
        DamagePanel.Active = true;
        DamagePanel.Find<Sprite>("Win").SpriteName = isWin ? "shengli" : "shibai";
        RefreshDamage();
    }

    private void OnMaskBtnClick()
    {
        winSprite.Object.Parent!.Active = false;
        // After a loss the damage page is skipped. OnDamageBtnClick can be called all the same, as
        // it merely switches that page off.
        if (isWin)
            ShowDamage();
        else
            OnDamageBtnClick();
    }

    private void OnDamageBtnClick()
    {
        if (!HasPlaces)
        {
            OnConfirmBtnClick();
            return;
        }

        DamagePanel.Active = false;
        Settlement.Active = ConfirmBtn.Object.Active = true;
        (winGo.Active, loseGo.Active, HistoryRank.Object.Active) = (isWin, !isWin, isWin);
        // Shown only while the present place is a smaller number than the best one held: 8 against
        // 12 shows it, 12 against 12 does not.
        highest.Object.Active = Global.mrk < Global.maxRk;
        HistoryRank.Text = Text(Global.maxRk) + TI18N.GetLang(Best);
        receive.Text = Text(Global.diamond);
        // After a loss the opponent's row is not filled, so the own one stands 72 lower, at 90
        // instead of 162.
        mHero.Object.LocalPosition = isWin ? Beside : Alone;
        mHero.ShowPlayer(isWin);
        if (isWin)
            dHero.ShowOpponent(true);
    }

    private static void OnConfirmBtnClick()
    {
        ForgetPlaces();
        // Opponents are forgotten after either result, unlike on the duel page, which keeps them
        // after a defeat.
        Global.arenaHero = [];
        TeamFightScene.Leave();
    }

    private static string Text(int number) => FerrowUtil.Amount(number);
}
