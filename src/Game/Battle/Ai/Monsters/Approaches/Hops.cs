using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Comes in hops, to one side and to the other, and the last one is where the hero stood.</summary>
internal sealed class Hops : Approach
{
    private const float Length = 1.7f, Aside = 0.7f, Wide = 0.75f, High = 1.1f;
    private const int Most = 3;

    /// <summary>When the first one lands, how long after it each of the others, and how long each is in the air.</summary>
    private const float First = 1.15f, Between = 0.5f, Flies = 0.36f;

    private readonly Vector3[] places;
    private readonly EffectBossWarn[] marks;
    private Vector3 from;
    private int next;

    public Hops(CharacterState unit, CharacterState hero)
        : base(unit, hero)
    {
        from = unit.Object.Position;
        var way = BattleUtil.Flat(hero.Object.Position - from);
        places = new Vector3[Math.Clamp((int)MathF.Round(way.Length() / Length), 1, Most)];
        marks = new EffectBossWarn[places.Length];
        var aside = Vector3.Normalize(Maths.RightOf(way)) * Aside;
        for (var i = 0; i < places.Length; i++)
        {
            places[i] = from + way * ((i + 1f) / places.Length) + (i == places.Length - 1 ? Vector3.Zero : i % 2 == 0 ? aside : -aside);
            marks[i] = Mark(Circle, places[i], Lands(i), 0, new Vector2(Wide));
            marks[i].Flies = Flies;
        }
    }

    public override bool Play()
    {
        var gone = 1 - (Lands(next) - Since) / Flies;
        if (gone <= 0)
        {
            Unit.pm!.RotateTo(places[next]);
            return false;
        }

        GoTo(Vector3.Lerp(from, places[next], Math.Min(1, gone)));
        Pose(Maths.Arc(default, default, High, Math.Min(1, gone)).Y);
        if (gone < 1)
            return false;
        Rolling.Dust(places[next]);
        Land(marks[next]);
        from = Unit.Object.Position;
        return ++next == places.Length;
    }

    private static float Lands(int hop) => First + hop * Between;
}
