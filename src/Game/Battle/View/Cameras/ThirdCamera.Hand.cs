using Harbour.Engine;

namespace Harbour.Game;

// How the player turns the camera and comes nearer, where the place allows it.
public sealed partial class ThirdCamera
{
    private const float WheelPace = -1.5f, KeyPace = 3, FollowPace = 0.5f;

    /// <summary>Left of this share of the screen is the stick.</summary>
    private const float StickShare = 0.32f;

    private static readonly EnumSceneID[] Free = [EnumSceneID.UI_MajorCity01, EnumSceneID.LGhuangyuan, EnumSceneID.Shiguangsenlin_YW];

    /// <summary>The field of view that the player has chosen, in degrees. It holds for the next places, too.</summary>
    public static float scale = 44;

    /// <summary>The player can neither turn it with the pointer nor zoom; the arrow keys still turn it.</summary>
    public bool IsCameraLock = true;

    public float minScale = 30, maxScale = 50, scaleFactor = 20;

    /// <summary>How fast the pointer and the keys turn it.</summary>
    public float RotSpeed = 5, sensitivity1 = 5;

    private float lastScale = 50;
    private float lastPointer;
    private bool mouseRot;

    private void BeginZoom()
    {
        if (m_Camera == null)
            return;
        if (GameLibrary.IsMajorScene())
            m_Camera.FieldOfView = scale;
        lastScale = m_Camera.FieldOfView;
        IsCameraLock = !Free.Contains(SceneManage.Instance.SceneID)
            && (QvDataNodeTable<SceneNode>.GetSingleton().FindDataByType(GameLibrary.dungeonId)?.canRotateCamera ?? true);
    }

    private void UpdateCameraScale()
    {
        if (IsCameraLock || m_Camera == null)
            return;
        if (Input.Wheel != 0 && !TouchRouter.IsOverWidget)
            scale = Math.Clamp(scale + Input.Wheel * scaleFactor * WheelPace, minScale, maxScale);
        if (mouseRot)
        {
            _flatAngle -= (Input.Pointer.X - lastPointer) * RotSpeed * Time.Delta;
            mouseRot = Input.IsPointerHeld;
        }
        else
        {
            mouseRot = Input.PointerWentDown && !TouchRouter.IsOverWidget && !TouchManager.InFightTouch
                && Input.Pointer.X >= Input.ScreenWidth * StickShare;
        }

        lastPointer = Input.Pointer.X;
        if (lastScale != scale)
            m_Camera.FieldOfView = lastScale = Maths.Lerp(lastScale, scale, Time.FixedDelta * scaleFactor * FollowPace);
    }

    private void TurnByKeys()
    {
        if (TextInput.Focused != null)
            return;
        var way = (Input.IsHeld(Key.Right) ? 1 : 0) - (Input.IsHeld(Key.Left) ? 1 : 0);
        _flatAngle += way * sensitivity1 * KeyPace * Time.Delta;
    }
}
