using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Nobody is elsewhere from one picture to the next: whoever is put there, or has somebody large under their feet, is seen to leap.
public sealed partial class Bodies
{
    /// <summary>Nobody steps so far in one picture. Who goes on as fast as that flies, or charges; and who is further away has gone where one doesn't look.</summary>
    private const float Put = 0.4f, GoesOn = 0.5f, FarAway = 6;

    /// <summary>Longer than a picture stands: they weren't seen meanwhile.</summary>
    private const float Unseen = 0.12f;

    /// <summary>Where everybody was seen last, how far that was from where they were before, and since when they leap.</summary>
    private readonly Dictionary<ModelRenderer, (Vector3 Foot, float Step, float At, float LeaptAt)> stood = [];

    private void LeapThere(ModelRenderer unit)
    {
        var isKnown = stood.TryGetValue(unit, out var was) && Time.Seconds - was.At < Unseen;
        if (isKnown && Time.Seconds == was.At)
            return; // all stand still
        var step = isKnown ? BattleUtil.Flat(unit.Foot - was.Foot).Length() : 0;
        var isNewPicture = isCut || ThirdCamera.instance.Alive() is { IsCut: true };
        var leaps = step is > Put and < FarAway && was.Step < step * GoesOn && !isNewPicture && !unit.IsHopping && unit.High < Put && !SceneBaseManager.IsCarried(unit.Object);
        if (leaps)
            unit.Hop(was.Foot - unit.Aside);
        else if (isNewPicture && Time.Seconds - was.LeaptAt < Unseen)
            unit.Stay();
        stood[unit] = (unit.Foot, step, Time.Seconds, leaps ? Time.Seconds : was.LeaptAt);
    }
}
