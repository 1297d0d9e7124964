using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Friends and small foes step aside (Bodies). What can't, since it is large, rolls or flies past, has a round opening while it is right before the hero: one sees them, the ground at their feet, and who comes for them.
public sealed partial class ThirdCamera
{
    /// <summary>So much ground around the hero's feet is seen there, and an opening that would be smaller than this isn't made.</summary>
    private const float OpenGround = 0.8f, LeastOpening = 0.3f;

    /// <summary>So quickly it opens; what stands nearer to the hero than the first has them in it or beside it, and from beyond the second nothing hides them.</summary>
    private const float OpensIn = 0.12f, StandsBefore = 0.35f, HidesFrom = 7;

    private readonly List<ModelRenderer> near = [];

    private void OpenUp(SceneObject player, bool isPlaying)
    {
        if (m_Camera == null)
            return;
        var most = 0f;
        near.Clear();
        if (isPlaying && CharacterManager.Steered?.Object == player && player.GetComponent<ModelRenderer>() is { } hero)
        {
            ModelRenderer.FindNear(hero.Foot, HidesFrom, near);
            foreach (var body in near)
            {
                var room = StaysBefore(body, hero) ? RoomFor(hero.Foot, body) : 0;
                body.Opens = room > LeastOpening;
                most = body.Opens ? Math.Max(most, room) : most;
            }
        }

        m_Camera.Opening = new Vector4(FootOf(player), Math.Min(most, m_Camera.Opening.W + OpenGround * Time.RealDelta / OpensIn));
    }

    /// <summary>It may hide them, and nobody draws it aside. What a joke has made of somebody is seen whole.</summary>
    private static bool StaysBefore(ModelRenderer body, ModelRenderer hero)
    {
        if (!body.IsActiveAndEnabled || !body.CastsShadow || body.Presence < 1 || body.BrokenFor > 0 || body.Object.IsBelow(hero.Object) || Vector3.Dot(BattleUtil.Flat(body.Foot - hero.Foot), Into) > -StandsBefore)
            return false;
        return body.GetComponent<CharacterState>().Alive() is { } unit ? IsLarge(unit.Object) || unit.isDie || unit.GetComponent<FliesOff>() != null : !body.ComesFirst;
    }

    /// <summary>How wide a piece of ground around there its trunk hides from side to side and down to its feet, as one sees it: an opening never takes a bite out of who stands beside the hero.</summary>
    private float RoomFor(Vector3 place, ModelRenderer body)
    {
        if (body.Model.Alive() is not { } looks)
            return 0;
        var (eye, forward, size) = (Object.Position, Object.Forward, body.Object.WorldScale.Y);
        var (tall, girth) = (looks.Plain.High.Y * size, Math.Max(looks.Girth, looks.Roof) * size);
        var middle = body.Foot + body.Thrown + Vector3.UnitY * (body.High + tall / 2) - eye;
        var (deep, far) = (Vector3.Dot(middle, forward), Vector3.Dot(place - eye, forward));
        if (deep <= 0 || deep > far)
            return 0;
        var (larger, steep) = (far / deep, Math.Max(-forward.Y, 0.3f));
        var off = middle * larger - (place - eye);
        var (half, up) = (larger * (tall / 2 * MathF.Sqrt(1 - steep * steep) + girth * steep), Vector3.Dot(off, Object.Up));
        return up + half < 0 ? 0 : Math.Min(OpenGround, Math.Min(girth * larger - Math.Abs(Vector3.Dot(off, Object.Right)), (half - up) / steep));
    }
}
