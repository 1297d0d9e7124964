using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The last of a crowd has lost heart, and is off before anybody has to run after it. The white flag over its head says so from behind, too.</summary>
internal sealed class GoesHome : Component
{
    private const int Ways = 12;
    private const float Seconds = 1.4f, Leaves = 0.2f, Pace = 3, Slower = 0.25f, Far = 5, WordsSeconds = 1.4f;

    /// <summary>It waves so far, in degrees, and so fast, and leans back: one looks from above. Where there is no ground left nobody stands about: who gets on slower than this share of their pace is gone.</summary>
    private const float Waves = 16, WavesFast = 14, Leans = 40, Slowest = 0.3f;

    private CharacterState unit = null!;
    private Vector3 way;
    private float until, pace;
    private SceneObject? flag;
    private bool isLeaving;

    public static void Begin(CharacterState unit, CharacterState hero)
    {
        if (unit.GetComponent<GoesHome>() is { Enabled: true })
            return;
        var (made, from) = (unit.Object.GetOrAddComponent<GoesHome>(), unit.Object.Position);
        var away = BattleUtil.Flat(from - hero.Object.Position) is var off && off.Length() > 0.1f ? Vector3.Normalize(off) : unit.Object.Forward;
        // Away from the hero, as far as there is ground, and rather not out at the picture's lower edge: one sees the flag, and reads the last word.
        var to = Enumerable.Range(0, Ways).Select(n => Vector3.Transform(away, Maths.Turn(360f * n / Ways, Vector3.UnitY)))
            .MaxBy(way => (Navigation.Ray(from, from + way * Far, out var edge) ? BattleUtil.V3ToV2Dis(edge.Position, from) : Far) + (Vector3.Dot(way, away) + 2 * Math.Min(0, Vector3.Dot(way, ThirdCamera.Into))) * Far / 2);
        (made.unit, made.way, made.pace, made.until, made.isLeaving, made.Enabled) = (unit, to, Pace * (Slower + Knack.Of(unit).High), Time.Seconds + Seconds, false, true);
        Lofted.SetOutOfReach(unit, true);
        made.flag = new SceneObject("Flag", unit.Object.Parent).LookLike("white_flag");
        made.Wave();
        unit.GetComponent<Monster_AI>()?.StartEscape(unit.Object);
        if (TI18N.GetLang("GoesHome_" + unit.GetMobaName()) is { Length: > 0 } words && FirstTimes.IsNew("GoesHome_" + unit.GetMobaName()))
            FightWords.Say(unit.Object, words, WordsSeconds, () => made.Enabled); // nothing is left hanging in the air
    }

    /// <summary>It has gone already, as one has seen.</summary>
    public static void AtOnce(CharacterState unit)
    {
        var made = unit.Object.GetOrAddComponent<GoesHome>();
        (made.unit, made.way, made.until, made.Enabled) = (unit, default, 0, true);
        Lofted.SetOutOfReach(unit, true);
        GameLibrary.SetCsInvisible(unit, true);
    }

    protected override void OnFrame()
    {
        if (!unit.isDie && way != default)
        {
            var from = Object.Position;
            unit.pm?.RotateTo(from + way);
            unit.pm?.FastMove(way * (pace * Time.Delta), false);
            if (BattleUtil.V3ToV2Dis(Object.Position, from) < Slowest * pace * Time.Delta)
                until = Math.Min(until, Time.Seconds + Leaves);
            Wave();
        }

        if (!isLeaving && Time.Seconds > until - Leaves)
        {
            isLeaving = true;
            unit.Leave(Leaves);
        }

        if (Time.Seconds < until && !unit.isDie)
            return;
        Enabled = false;
        flag.Alive()?.Destroy();
        if (way != default)
            Rolling.Dust(Object.Position);
        GameLibrary.SetCsInvisible(unit, true);
        unit.HandleDieLogic(null, false);
    }

    private void Wave()
    {
        if (flag.Alive() is not { } white)
            return;
        white.Position = Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(Object);
        white.Angles = new Vector3(Leans, Maths.Bearing(ThirdCamera.Into), Waves * MathF.Sin(Time.Seconds * WavesFast));
    }

    protected override void OnReturnedToPool()
    {
        flag.Alive()?.Destroy();
        Lofted.SetOutOfReach(unit, false);
        GameLibrary.SetCsInvisible(unit, false);
        unit.GetComponent<Monster_AI>()?.StartEscape(null);
        Destroy();
    }
}
