using Harbour.Engine;

namespace Harbour.Game;

// How a match ends.
public abstract partial class SceneMobaBase
{
    private const int ResultAfter = 3, LongestMatch = 300;
    private const int Music = 1, VictorySong = 10013, DefeatSong = 10007;

    public bool IsOver { get; private set; }

    /// <summary>The player's side has won.</summary>
    public bool IsWon { get; private set; }

    /// <summary>
    /// Whoever has felled a base sees it. After five minutes both may stand: then the picture stays with the hero.
    /// </summary>
    protected void ShowResult(bool isWon)
    {
        if (IsOver)
            return;
        (IsOver, IsWon) = (true, isWon);
        SceneUIManager.instance.Alive()?.pnReborn.Alive()?.HideRevornCD();
        MobaStatic.Instance.Alive()?.StopCD();
        if (ThirdCamera.instance.Alive() is { } camera && (isWon ? CampRed : CampBlue) is { isDie: true } fallen)
            camera._MainPlayer = fallen.Object;
        if (!isDungeons)
            CallLater(ShowMatchResult, ResultAfter);
        else if (isWon)
            DungeonOverHandle(null);
        else
            WinCondition(false, false);
        DisableComponents();
    }

    /// <summary>Nobody waits for ever: whose buildings have lost less has won the match.</summary>
    private void EndInTime()
    {
        if (this != null)
            ShowResult(LeftOf(Blue) > LeftOf(Red));
    }

    private float LeftOf(uint side) => TowerList.Sum(tower =>
        tower != null && tower.GetComponent<CharacterState>() is { isDie: false } unit && unit.groupIndex == side
        ? unit.hpPercent : 0);

    /// <summary>The server hears of it before the player decides where to go.</summary>
    private void ShowMatchResult()
    {
        if (GameLibrary.isNetworkVersion)
            ClientSendDataMgr.GetSingle().GetMobaSend().SendMobaResult(IsWon ? 1 : 2);
        GameLibrary.isMobaFinish = true;
        SceneUIManager.instance.Alive()?.HideUI();
        // Who has lost looks at the match first, then at what might help.
        if (IsWon || SceneUIManager.instance.Alive()?.ShowMatch(this, Open) != true)
            Open();
        AudioController.Instance.PlayMusic(IsWon ? VictorySong : DefeatSong, Music, null, null, false);

        void Open() => CityWays.Open(UIPanelID.UITheBattlePanel, true, IsWon);
    }
}
