using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nobody is run through.
public partial class PlayerMotion
{
    /// <summary>What somebody needs beside others, who are no wider than that; so fast they are kept off, and slip past.</summary>
    private const float LeastRoom = 0.16f, MostRoom = 0.3f, Widest = 0.6f, Gives = 4, Slips = 1.2f;

    /// <summary>Whoever comes too near to somebody goes round them. False when they aren't too near.</summary>
    internal bool GoRound(ModelRenderer other)
    {
        if (other.Presence <= 0 || other.Model.Alive() is not { } looks)
            return false;
        var own = GetComponent<ModelRenderer>() is { } body ? Math.Clamp(Bodies.GirthOf(body), LeastRoom, MostRoom) : LeastRoom;
        var (off, room) = ((Walker.Position - other.Object.Position) with { Y = 0 }, Math.Min(looks.Girth * other.Object.WorldScale.X, Widest) + own);
        if (off.LengthSquared() >= room * room)
            return false;
        var (far, away) = (off.Length(), off.LengthSquared() < 1e-6f ? -Walker.Forward : Vector3.Normalize(off));
        var aside = Maths.RightOf(away);
        var isBound = Vector3.Dot(Walker.Forward, away) < 0 && (nav.HasPath || cs == CharacterManager.playerCS && SteeringKeys.Way != Vector2.Zero);
        nav.Move(away * Math.Min(room - far, Gives * Time.Delta) + aside * (isBound ? (Vector3.Dot(aside, Walker.Forward) < 0 ? -1 : 1) * Slips * Time.Delta : 0));
        return true;
    }
}
