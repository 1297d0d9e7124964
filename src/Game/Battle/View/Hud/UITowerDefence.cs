using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Counts waves in the attribute trials: which one it is, when the next one comes, and a large word when it does.</summary>
public sealed class UITowerDefence : Component
{
    private const int Minute = 60;

    /// <summary>The camp's health in percent, in battles that have one.</summary>
    public Label? CampHP;
    public Label? Wave, Wavetime;

    /// <summary>Moves in what says that something large comes, and out again.</summary>
    public MoveTween[] BossWarn = [];
    public GrowTween? bgScale;
    public Sprite? BossWave, WaveSprite;
    public SceneObject? WaveEffect;

    public bool isTowerDefence;

    /// <summary>Seconds that are left until the wave comes.</summary>
    public float timeWave;
    public int currentWave = 1, maxWave = 1;

    private Routine? hiding;

    public void ShowUI(bool isTowerDefence)
    {
        this.isTowerDefence = isTowerDefence;
        Object.Active = true;
        if (CampHP != null)
            CampHP.Object.Active = isTowerDefence;
    }

    /// <summary>A wave comes in so many seconds. Until then its number is still the former one's.</summary>
    public void RefreshWave(float time, int currentWave, int maxWave)
    {
        (timeWave, this.currentWave, this.maxWave) = (time, currentWave, maxWave);
        CancelCalls(UpdateTime);
        ShowNumber(Math.Max(currentWave - 1, 1));
        if (time <= 0)
            return;
        ShowClock(true);
        CallEvery(UpdateTime, 0, 1);
    }

    protected override void OnCreated() => ShowClock(false);

    private void UpdateTime()
    {
        var left = Math.Max(0, (int)timeWave);
        if (Wavetime != null)
            Wavetime.Text = $"{left / Minute:00}:{left % Minute:00}";
        if (--timeWave >= 0)
            return;
        CancelCalls(UpdateTime);
        ShowNumber(currentWave);
        ShowClock(false);
        ShowWarning(currentWave >= maxWave);
    }

    private void ShowNumber(int wave)
    {
        if (Wave != null)
            Wave.Text = $"{wave}/{maxWave}";
    }

    private void ShowClock(bool isShown)
    {
        if (Wavetime != null)
            Wavetime.Object.Active = isShown;
    }

    private void ShowWarning(bool isLast)
    {
        if (!Object.ActiveInTree || (isLast ? BossWave == null : bgScale == null))
            return; // the fight may be over
        StopRoutine(hiding);
        if (isLast)
        {
            Headlines.Take(BossWave!.Object, WaveWarnings.BossSeconds);
            BossWave.Object.Active = true;
            WaveWarnings.Play(BossWarn);
        }
        else
        {
            WaveWarnings.Play(bgScale!, WaveSprite, WaveEffect, currentWave);
        }

        hiding = StartRoutine(HideWarning(isLast));
    }

    /// <summary>Somebody large is there already, and has his name in the same place.</summary>
    private static bool IsNamed => (GameLibrary.bossBlood.Alive()?.Boss).IsStanding();

    private System.Collections.IEnumerator HideWarning(bool isLast)
    {
        if (isLast)
        {
            for (var since = Time.Seconds; Time.Seconds - since < WaveWarnings.BossSeconds && !IsNamed;)
                yield return null;
            BossWave!.Object.Active = false;
            yield break;
        }

        yield return Wait.Seconds(WaveWarnings.Seconds);
        WaveWarnings.End(bgScale!, WaveEffect);
        yield return Wait.Seconds(WaveWarnings.Seconds);
        bgScale!.Object.Active = false;
    }
}
