using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A spark from the hero makes it ready sooner.
public sealed partial class SkillBtnCD
{
    private const float SparkFlies = 0.4f;

    /// <summary>Flies to it from the hero.</summary>
    public SceneObject? Spark;

    private CharacterState? wokenBy;
    private float sparkAt, sooner;

    internal void Wake(float seconds, CharacterState by)
    {
        (wokenBy, sparkAt, sooner) = (by, Time.Seconds, seconds);
        SetActive(Spark, true);
        FlySpark();
    }

    private void FlySpark()
    {
        if (wokenBy.Alive() is not { } hero)
            return;
        var gone = Math.Clamp((Time.Seconds - sparkAt) / SparkFlies, 0, 1);
        if (Spark != null)
            Spark.Position = Vector3.Lerp(BattleUtil.WorldToScreenPoint(hero.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(hero.Object) / 2)), Object.Position, gone * gone) with { Z = Object.Position.Z };
        if (gone < 1)
            return;
        wokenBy = null;
        SetActive(Spark, false);
        Object.AddComponent<NewButton>();
        ResetCD(sooner);
    }
}
