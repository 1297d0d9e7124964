/*
 * Switches between posing and the finished picture by turning entries of groups on and off. Init
 * moves the panel to its own layer, limits the UI camera to that layer, and has ShotScreenMgr put
 * the main camera before the hero. OnDoDestroy ends the pause and gives both cameras back.
 * TakePicture clears the screen of buttons, takes the shot and shows it beside the channels.
 */
using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The player poses for a picture, takes it, and shows it to others.</summary>
public sealed class UISharePanel : GUIBase
{
    private const string OwnLayer = "Share";

    /// <summary>The way back; what the picture says; the picture with its channels; the button that takes it.</summary>
    public SceneObject[] groups = [];
    public GUISingleButton backBtn;
    public GUISingleButton photoBtn;
    public Label playerLabel;
    public Picture picture;
    public GrowTween tweenS;
    public MoveTween tweenP;

    private IDisposable? pause;
    private ShareState state;

    public enum ShareState { Ready, Shot }

    public override UIPanelID GetUIKey() => UIPanelID.UISharePanel;

    /// <summary>A message above this panel, which hides all others; false when it isn't open.</summary>
    public static bool Tell(int text)
    {
        if (Control.GetUIObject(UIPanelID.UISharePanel) is not { ActiveInTree: true })
            return false;
        Control.ShowGUI(UIPanelID.UITooltips, [TI18N.GetLang(text), "1", System.Numerics.Vector3.Zero, OwnLayer]);
        return true;
    }

    protected override void Init()
    {
        Object.SetLayerOfTree(Layers.Find(OwnLayer));
        // In the major city time runs on and pause stays null, which OnDoDestroy allows for.
        if (SceneManage.Instance.SceneID != EnumSceneID.UI_MajorCity01)
            pause = Time.Pause();
        playerLabel.Text = Global.SelectedServer is { } server ? $"{server.name}    {Label.Escape(server.playerName)}" : "";
        ShowOnlyThis(true);
        backBtn.onClick = OnBack;
        photoBtn.onClick = () => StartRoutine(TakePicture());
        foreach (var channel in Enum.GetValues<ShareChannel>())
        {
            // Buttons are found by the enum member's name, so renaming a ShareChannel member
            // unlinks its button. A channel without one is skipped.
            if (groups[2].Find(channel.ToString()) is { } button)
                button.GetComponent<GUISingleButton>()!.onClick = () => ShotScreenMgr.Instance.Share(channel);
        }

        ShotScreenMgr.Instance.SaveCameraMemento();
        BeReady();
    }

    protected override void OnDoDestroy()
    {
        base.OnDoDestroy();
        pause?.Dispose();
        ShowOnlyThis(false);
        ShotScreenMgr.Instance.RecoverCameraMemento();
    }

    private static void ShowOnlyThis(bool isOnly)
    {
        // -1 has all bits set, so the camera draws every layer again.
        if (UiRoot.Current is { Camera: { } camera })
            camera.LayerMask = isOnly ? Layers.Mask(OwnLayer) : -1;
    }

    private void OnBack()
    {
        // After a shot, back leads to posing again; the panel closes only from Ready.
        if (state == ShareState.Shot)
        {
            BeReady();
            return;
        }

        Control.HideGUI(true);
        Control.HideGUI(GetUIKey());
        Control.PlayBGmByClose(GetUIKey());
    }

    private void BeReady()
    {
        state = ShareState.Ready;
        ShowGroups(0, 3);
    }

    private IEnumerator TakePicture()
    {
        ShowGroups(1);
        // Shot reads the screen at a frame's end, and a frame without the buttons must be drawn
        // first.
        yield return Wait.FrameEnd;
        yield return Wait.FrameEnd;
        picture.Texture = ShotScreenMgr.Instance.Shot();
        state = ShareState.Shot;
        ShowGroups(0, 2);
        foreach (var tween in (Tween[])[tweenS, tweenP])
            tween.Replay();
    }

    /// <summary>
    /// Groups that aren't named are hidden: of four, ShowGroups(0, 2) turns off 1 and 3.
    /// </summary>
    private void ShowGroups(params int[] shown)
    {
        for (var i = 0; i < groups.Length; i++)
            groups[i].Active = shown.Contains(i);
    }
}
