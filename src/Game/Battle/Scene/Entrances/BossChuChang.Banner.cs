using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What lies over the picture during a boss's entrance: dark bars and its name. Everything else of the screen is hidden.
public partial class BossChuChang
{
    private const string Bars = "Prefab/public/BossMaskUI", NamePlate = "Prefab/public/BossShowUI";
    private const int ShowLayer = 14, BossMusic = 10000, PathSound = 3;
    private const float SlideSeconds = 0.5f, OpenAfter = 2.5f, BarSeconds = 1;

    /// <summary>How far the name slides in, and where it stands, as shares of the screen: on the lower bar. Then it creeps on.</summary>
    private const float SlideFrom = -0.5f, SlideTo = -0.02f, Height = -0.405f, Creep = 24;

    private SceneObject? banner, m_BossMaskUI;
    private UiCamera? mUICameras;
    private int usualMask;

    /// <summary>Hides the battle's screen, and plays the boss's music.</summary>
    private void SetUICameraDepthAndCullingMask()
    {
        AudioController.Instance.PlayMusic(BossMusic, 1, null, null, true);
        if (mUICameras != null || UiRoot.Current.Alive()?.Camera is not { } camera)
            return;
        (mUICameras, usualMask) = (camera, camera.LayerMask);
        camera.LayerMask = 1 << ShowLayer;
    }

    /// <summary>The bars close in and the name slides past.</summary>
    private void AddBossName()
    {
        AudioController.Instance.PlayMusic(0, PathSound, GameLibrary.Resource_Sound + "BOSS/BossName", null, true);
        if (mUICameras != null)
            LoadBossMask(); // below the name
        if (mUICameras == null || Make(NamePlate) is not { } made)
        {
            CallLater(EndBanner, BossAniTime);
            return;
        }

        banner = made;
        PlayBars(backwards: false);
        banner.GetComponentBelow<Label>()!.Text = bossName;
        var (wide, high) = (Input.ScreenWidth * UiRoot.CurrentHeight / Input.ScreenHeight, UiRoot.CurrentHeight);
        banner.LocalPosition = new Vector3(SlideFrom * wide, Height * high, 0);
        Move(banner, new Vector3((SlideTo - SlideFrom) * wide, 0, 0), SlideSeconds, Even, () =>
        {
            CallLater(PlayReverse, m_BossTime != 0 ? MathF.Max(0, m_BossTime - 1) : OpenAfter);
            Move(banner, new Vector3(Creep, 0, 0), IsQuick ? QuickRush + BossAniTime : BossAniTime, EaseIn, EndBanner);
        });
    }

    private void LoadBossMask() => m_BossMaskUI = Make(Bars);

    /// <summary>The bars open.</summary>
    private void PlayReverse()
    {
        PlayBars(backwards: true);
        CallLater(DestoryMaskUI, BarSeconds);
    }

    private void DestoryMaskUI()
    {
        if (m_BossMaskUI != null)
            m_BossMaskUI.Destroy();
    }

    /// <summary>The battle's screen, its music and all cooldowns come back.</summary>
    private void EndBanner()
    {
        CancelCalls(AddBossName);
        CancelCalls(EndBanner);
        if (mUICameras != null)
            AudioController.Instance.PlayBgMusic();
        if (holdsCooldowns)
            CDTimer.GetInstance().CDRunOrStop(true);
        holdsCooldowns = false;
        ClearScreen(keepsBars: IsCallDue(nameof(DestoryMaskUI)));
    }

    private void ClearScreen(bool keepsBars = false)
    {
        if (banner != null)
            banner.Destroy();
        if (!keepsBars)
            DestoryMaskUI();
        if (mUICameras != null)
            mUICameras.LayerMask = usualMask;
        mUICameras = null;
    }

    private void PlayBars(bool backwards)
    {
        if (m_BossMaskUI == null)
            return;
        foreach (var bar in m_BossMaskUI.GetComponentsBelow<MoveTween>())
        {
            bar.FollowsGameTime = true;
            bar.Play(backwards);
        }
    }

    private static SceneObject? Make(string path) =>
        UiRoot.Current.Alive() is { } root ? ResourceManager.Instance.LoadPrefab(path)?.Copy(root.Object) : null;
}
