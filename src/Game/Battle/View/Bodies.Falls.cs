using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Where hero and guest are seen at his last blow (LastBlow).
public sealed partial class Bodies
{
    /// <summary>The hero is seen at the left of the guest whom they have beaten, unless there is no ground: there their shield hides nothing, and there they stay to the last picture.</summary>
    /// <param name="far">So far beside him.</param>
    /// <param name="nearer">So much nearer to the player.</param>
    /// <returns>Where the hero stands.</returns>
    public Vector3 StandForFall(CharacterState hero, CharacterState guest, Vector3 intoPicture, float far, float nearer)
    {
        (leap, settle) = (0, null); // the picture changes with them
        var (foot, side) = (ThirdCamera.FootOf(guest.Object), -Maths.RightOf(intoPicture));
        var place = At(side);
        if (Navigation.Surface is { } ground && !ground.Contains(place) && ground.Contains(At(-side)))
            place = At(-side);
        (cheering[guest.Object], cheering[hero.Object]) = (foot, place);
        return place;

        Vector3 At(Vector3 way) => foot + way * far - intoPicture * nearer;
    }

    /// <summary>Whoever leaps at him is seen there, above the ground.</summary>
    public void LeapForFall(CharacterState hero, Vector3 place) => cheering[hero.Object] = place;
}
