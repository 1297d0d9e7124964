using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Whose wet boots are these? On Anchor Isle their prints lead from one fight to the next, always a little ahead.</summary>
internal static class WetPrints
{
    /// <summary>Where somebody fights nobody could tell them from the others'.</summary>
    private const float Step = 0.7f, Aside = 0.18f, FromFights = 2.6f, OverGround = 0.03f, Lost = 1;

    /// <param name="way">From where the heroes begin to where the guest waits.</param>
    public static void Lay(SceneObject parent, Vector3[] way, IReadOnlyCollection<Vector3> fights)
    {
        var (left, isLeft) = (Step, false);
        foreach (var (from, to) in way.Zip(way.Skip(1)))
        {
            var (length, ahead) = (Vector3.Distance(from, to), Vector3.Normalize(to - from));
            for (; left < length; left += Step, isLeft = !isLeft)
            {
                var place = from + ahead * left + Maths.RightOf(ahead) * (isLeft ? -Aside : Aside);
                if (!fights.Any(fight => BattleUtil.ReachPos(fight, place, FromFights)) && Navigation.Nearest(place, out var ground, Lost))
                    Print(parent, ground, ahead);
            }

            left -= length;
        }
    }

    private static void Print(SceneObject parent, Vector3 place, Vector3 ahead)
    {
        var print = new SceneObject("Print", parent) { Position = place + Vector3.UnitY * OverGround };
        var looks = print.AddComponent<ModelRenderer>();
        (looks.Model, looks.CastsShadow) = (Resources.Load<Model>("models/wet_print"), false);
        print.LookAt(print.Position + ahead);
    }
}
