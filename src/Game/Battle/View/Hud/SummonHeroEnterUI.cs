using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Announces a called hero: the fight holds its breath while their picture and skill fly in.</summary>
public sealed class SummonHeroEnterUI : Component
{
    private const string Picture = "UI_zhaohuan_yx/tiaofu/tiaofu1", SkillName = "Texture/Texture/SkillName";
    private const float Moment = 0.1f;

    /// <summary>Seconds of real time that it takes in all.</summary>
    public float m_TimeResumeDelayTime;

    /// <summary>Somebody is being announced.</summary>
    public static bool IsShown => shown.Alive() is { rest: not null };

    private static SummonHeroEnterUI? shown;

    private IDisposable? rest;
    private Action? onFinish;
    private float left;

    public void PlaySummonUIEffect(string heroTexPath, string skillName, Action onFinish)
    {
        Finish(); // the one before doesn't get lost
        (this.onFinish, left) = (onFinish, m_TimeResumeDelayTime);
        if (Resources.Load<Texture>(heroTexPath) is { } picture)
            Object.Find<Picture>(Picture).Texture = picture;
        Object.Find<Label>(SkillName).Text = skillName;
        Headlines.Take(Object, Moment); // the fight rests: until it goes on, nobody else says anything
        (rest, shown) = (Time.Pause(), this);
        foreach (var part in Object.GetComponentsBelow<Tween>(withInactive: true))
            part.Replay();

        Object.Active = true;
        AudioController.Instance.PlayUISound("hero-joins", false, true);
    }

    protected override void OnFrame()
    {
        if ((left -= Time.RealDelta) > 0)
            return;
        Object.Active = false;
        Finish();
    }

    /// <summary>However it goes, time goes on.</summary>
    protected override void OnDisabled() => Resume();

    private void Finish()
    {
        Resume();
        var next = onFinish;
        onFinish = null;
        next?.Invoke();
    }

    private void Resume()
    {
        rest?.Dispose();
        rest = null;
    }
}
