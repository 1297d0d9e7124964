/*
 * Plays a short swell on an object through one GrowTween, which stays on the object and is set up
 * anew by each call.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

public static partial class FerrowUtil
{
    private const float HopSize = 1.1f;
    private const float HopSeconds = 0.1f;

    /// <summary>Lets an object grow a little and come back.</summary>
    public static void BtnClickTweenScale(SceneObject? go)
    {
        if (go == null)
            return;
        var tween = go.GetOrAddComponent<GrowTween>();
        (tween.From, tween.To, tween.Seconds) = (Vector3.One, new Vector3(HopSize), HopSeconds);
        tween.Finished = () =>
        {
            // Cleared before the way back, so that its end doesn't start another.
            tween.Finished = null;
            tween.PlayReverse();
        };
        tween.PlayForward();
    }
}
