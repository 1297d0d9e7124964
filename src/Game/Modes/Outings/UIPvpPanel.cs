/*
 * Prepares the page's five buttons when it starts: two are bound to outings, and three get the
 * prompt from UIPvePanel.Announce. ShowLeft later passes the two bound buttons to their outings
 * again, so its pairs must match those in OnStarted.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The hub's page of what one does with others, and of the expedition.</summary>
public sealed class UIPvpPanel : Component
{
    private const int GuestRow = 40202;
    /// <summary>
    /// A key into the language table, since this name, unlike the team guest's, is not read from a
    /// level row.
    /// </summary>
    private const string ExpeditionName = "ZXRW_tn_0020";

    public GUISingleButton expeditionBtn, expeBtn, teamBossBtn, powerBtn, throneBtn;
    public Label expeditionName, btnName, teamName, btn2Name, btn3Name;
    public Label expeditionDesc, btnDesc, teamDesc, btn2Desc, btn3Desc;
    public SceneObject expeditionLock, btnLock, teamLock, btn2Lock, btn3Lock;
    public MoveTween[] tweeners = [];
    public FadeTween[] tweenAlpha = [];

    /// <summary>The server has told what is left today.</summary>
    public void ShowLeft()
    {
        Outings.Expedition.ShowLeft(expeditionBtn);
        Outings.TeamGuest.ShowLeft(teamBossBtn);
    }

    protected override void OnStarted()
    {
        expeditionName.Text = FerrowUtil.GetLanguageConfigValue(ExpeditionName);
        Outings.Expedition.Bind(expeditionBtn, expeditionLock);
        teamName.Text = UIPvePanel.NameOf(GuestRow);
        Outings.TeamGuest.Bind(teamBossBtn, teamLock);
        // Cover names run one behind the labels' pattern: powerBtn goes with btn2Lock and
        // throneBtn with btn3Lock.
        foreach (var (button, cover) in (ReadOnlySpan<(GUISingleButton, SceneObject)>)[(expeBtn, btnLock), (powerBtn, btn2Lock),
            (throneBtn, btn3Lock)])
            UIPvePanel.Announce(button, cover);
    }
}
