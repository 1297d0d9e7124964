using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The score of a fight over a point: points, clock, how far each side has got with it, and who holds it.</summary>
public partial class UITowerPoint : Component
{
    /// <summary>Who has more has won; the score shows no more.</summary>
    public const int PointsToWin = 100;

    private const int WholeTime = 300;
    private const int Nobody = 101871, RedTakes = 101872, RedHolds = 101873, BlueTakes = 101874, BlueHolds = 101875;

    public static UITowerPoint? mInstance;

    private Label timeLB = null!, blueScore = null!, redScore = null!, occupation = null!;
    private Sprite blueSP = null!, redSP = null!, currPositionSP = null!;
    private CDTimer.CD? cd;
    private int occuState;
    private (int Blue, int Red) shownScores = (-1, -1);

    public int currBlueScore { get; private set; }

    public int currRedScore { get; private set; }

    /// <summary>How much of the bar each side has.</summary>
    public float BlueShare => blueSP.Fill;

    public float RedShare => redSP.Fill;

    /// <summary>1: the player's side holds the point, -1: the other, 0: nobody. A change is announced.</summary>
    public int OccuState
    {
        get => occuState;
        set
        {
            if (value == occuState)
                return;
            occuState = value;
            ShowHolder();
            if (value != 0 && SceneUIManager.instance.Alive() is { } screen)
                screen.FadeChubingCDLabel(TI18N.GetLang(value == 1 ? BlueTakes : RedTakes));
        }
    }

    /// <summary>The clock has run out.</summary>
    public bool IsTimeUp => cd is { CountLeft: <= 0 };

    public void InitTotalUI()
    {
        (blueSP.Fill, redSP.Fill) = (0.5f, 0.5f);
        ShowHolder();
        ShowScores();
        StartCD(WholeTime);
    }

    public void StartCD(int total)
    {
        RefreshCDLabel(total, 0);
        cd = CDTimer.GetInstance().AddCD(1, RefreshCDLabel, total);
    }

    /// <summary>Lets the clock rest while people talk, or go on.</summary>
    public void StopCD(bool isRun)
    {
        if (cd is not null)
            cd.IsRun = isRun;
    }

    public void RefreshCDLabel(int count, long id)
    {
        if (this != null)
            timeLB.Text = CDTimer.FormatToMMSS(count);
    }

    public void RefreshBlueUI(int blueScore) => currBlueScore += blueScore;

    public void RefreshRedUI(int redScore) => currRedScore += redScore;

    /// <summary>Moves the bar towards the player's side, or away from it, by shares of the whole.</summary>
    public void Push(float towardsBlue)
    {
        blueSP.Fill += towardsBlue;
        redSP.Fill -= towardsBlue;
        var width = (int)blueSP.Width;
        currPositionSP.Object.LocalPosition = currPositionSP.Object.LocalPosition with { X = blueSP.Fill * width - width / 2 };
        currPositionSP.Object.Active = blueSP.Fill is > 0 and < 1;
    }

    protected override void OnCreated()
    {
        mInstance = this;
        T Part<T>(string path) where T : Component => Object.Find<T>(path);
        (timeLB, blueScore, redScore) = (Part<Label>("Di_BG/Time"), Part<Label>("Di_BG/Curr_Blue"),
            Part<Label>("Di_BG/Curr_Red"));
        (blueSP, redSP) = (Part<Sprite>("Di_BG/TiShiTiao/Slider_Blue"), Part<Sprite>("Di_BG/TiShiTiao/Slider_Red"));
        (currPositionSP, occupation) = (Part<Sprite>("Di_BG/TiShiTiao/Point"), Part<Label>("Occupation/Name"));
    }

    protected override void OnStarted() => InitTotalUI();

    protected override void OnFrame() => ShowScores();

    /// <summary>As long as nobody holds the point there is no sign.</summary>
    private void ShowHolder()
    {
        occupation.Text = TI18N.GetLang(occuState switch { 1 => BlueHolds, -1 => RedHolds, _ => Nobody });
        occupation.Object.Parent!.Active = occuState != 0;
    }

    private void ShowScores()
    {
        if (shownScores == (currBlueScore, currRedScore))
            return;
        shownScores = (currBlueScore, currRedScore);
        blueScore.Text = "[79cbff]" + Shown(currBlueScore) + "[-]";
        redScore.Text = "[ff3f25]" + Shown(currRedScore) + "[-]";

        static string Shown(int score) => Math.Min(score, PointsToWin).ToString(CultureInfo.InvariantCulture);
    }
}
