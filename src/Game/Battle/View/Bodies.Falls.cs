using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where hero and guest are seen at his last blow (LastBlow).
public sealed partial class Bodies
{
    /// <summary>Whoever is tall takes so much room to each side, as a share of their height, however narrow they are.</summary>
    private const float Broad = 0.2f;

    /// <summary>The hero is seen beside the guest whom they have beaten, at the left, or else their shield would hide them, unless there is no ground.</summary>
    /// <param name="reach">So far from the hero his side is.</param>
    /// <param name="nearer">So much nearer to the player, as a share of the way.</param>
    /// <returns>The way from the hero to him.</returns>
    public Vector3 StandForFall(CharacterState hero, CharacterState guest, Vector3 intoPicture, float reach, float nearer)
    {
        if (guest.GetComponent<ModelRenderer>() is not { } body)
            return guest.Object.Position - hero.Object.Position;
        (leap, settle) = (0, null); // the picture changes with them
        var side = -Maths.RightOf(intoPicture);
        var far = Math.Max(GirthOf(body), ThirdCamera.HeightOf(guest.Object) * Broad) + reach;
        var place = At(side);
        if (Navigation.Surface is { } ground && !ground.Contains(place) && ground.Contains(At(-side)))
            place = At(-side);
        (cheering[guest.Object], cheering[hero.Object]) = (body.Foot, place);
        return Vector3.Normalize((body.Foot - place) with { Y = 0 });

        Vector3 At(Vector3 way) => body.Foot + (way - intoPicture * nearer) * far;
    }
}
