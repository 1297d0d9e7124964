using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Says who has been called, with their picture and skill, while they are already at it: the fight goes on.</summary>
public sealed class SummonHeroEnterUI : Component
{
    private const string Picture = "UI_zhaohuan_yx/tiaofu/tiaofu1", SkillName = "Texture/Texture/SkillName";

    /// <summary>Seconds that it stands there.</summary>
    public float m_Seconds;

    private float left;

    public void PlaySummonUIEffect(string heroTexPath, string skillName)
    {
        left = m_Seconds;
        if (Resources.Load<Texture>(heroTexPath) is { } picture)
            Object.Find<Picture>(Picture).Texture = picture;
        Object.Find<Label>(SkillName).Text = skillName;
        foreach (var part in Object.GetComponentsBelow<Tween>(withInactive: true))
            part.Replay();

        Object.Active = true;
        AudioController.Instance.PlayUISound("hero-joins", false, true);
    }

    protected override void OnFrame() => Object.Active = (left -= Time.Delta) > 0;
}
