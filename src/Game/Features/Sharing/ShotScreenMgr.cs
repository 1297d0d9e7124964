using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Where a picture can be shown to others. The numbers are the publisher's.</summary>
public enum ShareChannel { WeixinHaoyou, WeixinPengyouquan, QQHaoyou, Weibo, Baocunbendi, FaceBook }

/// <summary>Where in the game the picture comes from.</summary>
public enum SharePage { Major, Dungeon, NewHero }

/// <summary>Takes pictures of the player's hero, and hands them to the publisher to be shared.</summary>
public sealed class ShotScreenMgr : Singleton<ShotScreenMgr>
{
    private const float PortraitView = 72;
    private const float PortraitShadows = 6;
    private static readonly Vector3 PortraitPlace = new(0.2f, 0.74f, 1);
    private static readonly Vector3 PortraitAngles = new(18, 178, 0);

    private readonly MementoCaretaker caretaker = new();
    private float usualShadows;

    /// <summary>There is a picture to share. A failed one leaves none: the one before it isn't meant.</summary>
    private bool hasPicture;

    /// <summary>The last picture; each takes the place of the one before.</summary>
    public static string File => Global.pathDir + "ShotScreen.png";

    /// <summary>Puts the main camera before the player's hero. Only where a camera follows them.</summary>
    public void SaveCameraMemento()
    {
        if (Camera.Main is not { } camera || camera.GetComponent<ThirdCamera>() is not { } follower
            || CharacterManager.playerCS == null)
            return;
        caretaker.SaveCameraMemento(new CameraMemento(follower, camera.FieldOfView, camera.Object.Parent));
        follower.Enabled = false;
        camera.Object.SetParent(CharacterManager.playerCS.Object, Keep.Nothing);
        (camera.Object.LocalPosition, camera.Object.LocalAngles) = (PortraitPlace, PortraitAngles);
        camera.FieldOfView = PortraitView;
        (usualShadows, camera.ShadowSpan) = (camera.ShadowSpan, PortraitShadows);
    }

    public void RecoverCameraMemento()
    {
        if (caretaker.GetCameraMemento() is not { } before)
            return;
        caretaker.SaveCameraMemento(null);
        if (before.ThirdCameraData == null || before.ThirdCameraData.GetComponent<Camera>() is not { } camera)
            return;
        camera.Object.SetParent(before.MainCameraParent, Keep.World);
        (camera.FieldOfView, camera.ShadowSpan) = (before.MainCameraFieldView, usualShadows);
        before.ThirdCameraData.Enabled = true;
        before.ThirdCameraData.Jump();
    }

    /// <summary>What the screen shows, when called at a frame's end; null when that can't be had.</summary>
    public Texture? Shot()
    {
        hasPicture = false;
        try
        {
            var picture = Texture.OfScreen();
            picture.Save(File);
            hasPicture = true;
            return picture;
        }
        catch (IOException fault)
        {
            Log.Error("ScreenCaptrueError:" + fault.Message);
            return null;
        }
    }

    /// <summary>Lets the player show the last picture. On this machine it is a file already.</summary>
    public void Share(ShareChannel shareChannel)
    {
        if (hasPicture && shareChannel != ShareChannel.Baocunbendi && SDKMgr.Instance.Alive() is { } publisher)
            publisher.Share((int)shareChannel, File);
    }
}
