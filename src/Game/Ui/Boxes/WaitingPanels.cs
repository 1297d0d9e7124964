using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a waiting panel waits for: a reply, or the connection.</summary>
public enum ReloadUse { SendMessage, Reload }

/// <summary>
/// Turns while a reply is outstanding that the player waits for. <see cref="MessageController"/> opens and hides it.
/// </summary>
public sealed class UIWaitForResponse : GUIBase
{
    private const float DegreesPerSecond = -200;

    public Tween[] tweenAlpha = [];
    public SceneObject? rotateSprit;

    public override UIPanelID GetUIKey() => UIPanelID.UIWaitForResponse;

    protected override void ShowHandler()
    {
        base.ShowHandler();
        foreach (var tween in tweenAlpha)
        {
            tween.Enabled = true;
            tween.Replay();
        }

        SetDepthToTop();
    }

    protected override void OnFrame()
    {
        if (rotateSprit != null)
            rotateSprit.LocalRotation *= Quaternion.CreateFromAxisAngle(Vector3.UnitZ,
                DegreesPerSecond * Time.RealDelta * MathF.PI / 180);
    }
}

/// <summary>
/// Takes the touches while the server is asked for something important, or while the connection is lost; for 6 seconds.
/// </summary>
public sealed class UIWaitForSever : GUIBase
{
    private const float MaxTimer = 6;

    /// <summary>Quick replies come before anything is to be seen.</summary>
    private const float DelayShowTime = 1;

    private ReloadUse reloadUse;
    private Sprite? sprite;
    private float startTime;
    private bool isShowTime;

    public static void Open(ReloadUse use)
    {
        if (Control.GetUIObject(UIPanelID.UIWaitForSever) == null)
            Control.ShowGUI(UIPanelID.UIWaitForSever, [use]);
    }

    public override UIPanelID GetUIKey() => UIPanelID.UIWaitForSever;

    protected override void SetUI(object?[]? uiParams)
    {
        reloadUse = uiParams is [ReloadUse use, ..] ? use : ReloadUse.SendMessage;
        base.SetUI(uiParams);
    }

    protected override void OnLoad()
    {
        base.OnLoad();
        if (Object.Find("Sprite") is { } found)
            sprite = found.GetComponent<Sprite>();
        ShowSprite(false);
    }

    protected override void ShowHandler()
    {
        SetDepthToTop();
        base.ShowHandler();
        (isShowTime, startTime) = (true, Time.RealSeconds);
    }

    protected override void OnFrame()
    {
        if (!isShowTime)
            return;
        var passed = Time.RealSeconds - startTime;
        ShowSprite(reloadUse == ReloadUse.Reload || passed > DelayShowTime);
        if (passed < MaxTimer)
            return;
        isShowTime = false;
        if (reloadUse == ReloadUse.Reload && !ClientNetMgr.GetSingle().IsConnect())
        {
            ClientSendDataMgr.GetSingle().GetWalkSend().Ping();
            ReloadTips.Instance.InitUI();
        }

        Control.HideGUI(GetUIKey());
    }

    private void ShowSprite(bool isShown)
    {
        if (sprite != null)
            sprite.Object.Active = isShown;
    }
}

/// <summary>Takes the touches until whoever opened it closes it.</summary>
public sealed class UIWaiting : GUIBase
{
    public override UIPanelID GetUIKey() => UIPanelID.UIWaiting;

    protected override void ShowHandler()
    {
        SetDepthToTop();
        base.ShowHandler();
    }
}
