using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// How a match stands: both sides' score, its time, and what the own hero has done. A touch opens the list of all heroes.
/// </summary>
public sealed class MobaStatic : Component
{
    private const string Board = "MobaStatInfo";

    public static MobaStatic? Instance;

    public Label LaBlueScore = null!, LaRedScore = null!, LaTime = null!, LaKill = null!, LaAid = null!, LaDeath = null!,
        LaMorale = null!;

    /// <summary>Glows when the hero's morale has changed.</summary>
    public SceneObject? LaMoraleEffect;

    private CDTimer.CD? cd;
    private int? morale;
    private SceneObject? board;

    public void Refresh(CharacterData hero, int blueScore, int redScore)
    {
        (LaBlueScore.Text, LaRedScore.Text) = (Words(blueScore), Words(redScore));
        (LaKill.Text, LaAid.Text, LaDeath.Text) =
            (Words(hero.mobaKillCount), Words(hero.mobaAidCount), Words(hero.mobaDeathCount));
        LaMorale.Text = Words(hero.mobaMorale) + "%";
        if (LaMoraleEffect != null && morale is not null && morale != hero.mobaMorale)
        {
            LaMoraleEffect.Active = false;
            LaMoraleEffect.Active = true;
        }

        morale = hero.mobaMorale;
    }

    /// <summary>Counts the seconds from now on.</summary>
    public void StartCD(int total) => cd = CDTimer.GetInstance().AddCD(1, RefreshCDLabel, total, isCountDown: false);

    /// <summary>Lets the clock rest while people talk, or go on.</summary>
    public void PauseCD(bool isRun)
    {
        if (cd is not null)
            cd.IsRun = isRun;
    }

    public void StopCD()
    {
        CDTimer.GetInstance().RemoveCD(cd);
        cd = null;
    }

    public void RefreshCDLabel(int elapsed, long id)
    {
        if (this != null)
            LaTime.Text = CDTimer.FormatToMMSS(elapsed);
    }

    public void OnClick()
    {
        if (board == null)
            board = Resource.CreatPrefabs(Board, SceneUIManager.instance.Alive()?.Object, default, null);
        if (board == null)
            return;
        // the fight's own signs stay where they are
        board.GetOrAddComponent<Panel>().IsMirrored = Mirroring.CoverUIByHorizontally;
        board.Active = true;
        GUIManager.Instance.Set2Top(board);
    }

    protected override void OnCreated() => Instance = this;

    protected override void OnStarted()
    {
        RefreshCDLabel(0, 0);
        StartCD(int.MaxValue);
    }

    private static string Words(int number) => number.ToString(CultureInfo.InvariantCulture);
}
