using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What the guide through the town says, with who says it.</summary>
public sealed class NextGuidePanel : Component
{
    /// <summary>Steps whose row isn't their key without its last two digits.</summary>
    private static readonly Dictionary<int, int> Rows = new()
    {
        [906] = 8, [919] = 9, [1092] = 10, [1204] = 11, [1219] = 12, [1331] = 13, [1919] = 73, [2269] = 22, [2319] = 23,
        [2471] = 24, [2697] = 26,
        [2719] = 27, [2871] = 28, [2919] = 29, [3019] = 30, [3219] = 32, [3938] = 39, [4031] = 40, [4101] = 75, [4119] = 41,
        [4297] = 42, [4397] = 43,
        [4419] = 44, [4531] = 45, [4638] = 46, [4731] = 47, [4897] = 48, [4997] = 49, [25110] = 25, [33120] = 33, [34120] = 34,
        [35120] = 35,
        [36120] = 36, [37120] = 37, [38120] = 38, [92101] = 74,
    };

    private const float PageOpens = 0.5f;

    /// <summary>The last words ask for nothing: once they can have been read, the guide is over.</summary>
    private const int Farewell = 4101;
    private const float FarewellSeconds = 3.5f;

    private static NextGuidePanel? single;

    private bool hasWords;

    public SceneObject content, GuideDialogWin, GuideModel;
    public Label GuideDialogWinLabel;
    [NotContent] public bool isInit;

    public static NextGuidePanel? Single() => single.Alive();

    /// <summary>
    /// The way onwards begins in the menu: whoever still looks at the map, at what a chapter has brought or at today's gifts is
    /// told later.
    /// </summary>
    private static bool IsEarly => playerData.GetInstance().guideData.uId == UIGuidePanel.OnwardsInMenu
        && (!CheckSubline.IsFree || ShowTipMgr.Instance.HasMore);

    /// <summary>Shows the step that the guide has come to, or nothing.</summary>
    public void Init()
    {
        var key = playerData.GetInstance().guideData.uId;
        if (key == 0 || !GameLibrary.IsMajorScene())
        {
            content.Active = false;
            return;
        }

        if (GuideManager.CheckuIdIsOver(key))
            return;
        Init(Rows.GetValueOrDefault(key));
        UIGuidePanel.Single()?.InitGuide();
        CallLater(Raise, PageOpens);
        if (key == Farewell)
            CallLater(SayFarewell, FarewellSeconds);
    }

    /// <summary>Shows a row of words.</summary>
    public void Init(int guideId)
    {
        content.Active = true;
        GUIManager.Instance.Set2Top(content);
        if (Tables.Row<GuideNode>(guideId) is not { } row)
            return;
        hasWords = row.guide_content != "0";
        GuideDialogWin.Active = hasWords && !IsEarly;
        GuideDialogWinLabel.Text = row.guide_content.Replace("|", "");
        GuideDialogWin.LocalPosition = new Vector3(row.dialogPos, 0);

        // Who speaks stands at the other end of the words.
        var isRight = row.orientations == 1;
        GuideDialogWinLabel.Object.LocalPosition = new Vector3(isRight ? -234 : -173, 0, 0);
        GuideModel.LocalPosition = isRight ? new Vector3(409, 46, 0) : new Vector3(-449, row.orientations == 3 ? -30 : 46, 0);
        GuideModel.LocalAngles = new Vector3(0, isRight ? 0 : 180, 0);
    }

    public void Close() => content.Active = false;

    /// <summary>The words stay above the page that the last step has opened.</summary>
    private void Raise()
    {
        if (content.Active)
            GUIManager.Instance.Set2Top(content);
    }

    private static void SayFarewell()
    {
        if (playerData.GetInstance().guideData.uId == Farewell)
            GuideManager.Single().End();
    }

    protected override void OnCreated() => single = this;

    protected override void OnFrame() => GuideDialogWin.Active = hasWords && !IsEarly;

    protected override void OnStarted()
    {
        if (isInit || Global.isFightGuide)
            return;
        isInit = true;
        Init();
    }
}

/// <summary>The hand on what the guide through the town waits for.</summary>
public sealed class UIGuidePanel : GUIBase
{
    internal const int OnwardsInMenu = 1919;

    private const int OnwardsOnMap = 92101;
    private const float LookPeriod = 0.3f;

    private static UIGuidePanel? single;

    public SceneObject? EffectButton;

    private SceneObject? go;

    public static UIGuidePanel? Single() => single.Alive();

    public override UIPanelID GetUIKey() => UIPanelID.UIGuidePanel;

    /// <summary>Puts the hand on the step's control as soon as that is there.</summary>
    public void InitGuide()
    {
        var key = playerData.GetInstance().guideData.uId;
        go = key switch
        {
            OnwardsInMenu => UI_Setting.GetInstance()?.ectypeBtn.Object,
            OnwardsOnMap => GuideTargets.NextLevel(),
            _ => null,
        };
        if (go == null || !go.ActiveInTree || EffectButton == null || EffectButton.Parent == go
            || GuideManager.CheckuIdIsOver(key))
            return;
        EffectButton.SetParent(go, Keep.Local);
        (EffectButton.LocalPosition, EffectButton.LocalScale, EffectButton.Active) = (Vector3.Zero, Vector3.One, true);
    }

    /// <summary>Takes the hand back. False when it has gone with what it lay on.</summary>
    public bool Rest()
    {
        if (EffectButton == null)
            return false;
        EffectButton.SetParent(Object, Keep.Local);
        EffectButton.Active = false;
        return true;
    }

    protected override void Init()
    {
        single = this;
        base.Init();
        Rest();
        CallEvery(InitGuide, LookPeriod, LookPeriod);
    }
}
