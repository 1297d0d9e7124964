using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What makes it ready sooner sends it a spark: one sees the deed that has earned it.
public sealed partial class SkillBtnCD
{
    private const float SparkFlies = 0.4f;

    /// <summary>Flies to it from the hero.</summary>
    public SceneObject? Spark;

    private CharacterState? wokenBy;
    private float sparkAt, sooner;

    /// <summary>It is ready so much sooner once the spark has come.</summary>
    internal void Wake(float seconds, CharacterState by) => LetFly(seconds, by);

    private void LetFly(float seconds, CharacterState by)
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
        if (cd <= 0)
            Finish();
        else if (sooner > 0)
            Take(sooner);
    }
}
