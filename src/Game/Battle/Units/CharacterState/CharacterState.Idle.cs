/*
 * One countdown, set by StartIdleFun and run down by IdleUpdateFun, switches a unit between
 * waiting and looking around, and the same update turns the player's own unit to face a postcard
 * camera.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the main city, whoever stands about looks around now and then.
public sealed partial class CharacterState
{
    private const int ShortestIdle = 5, LongestIdle = 9;
    private const float DegreesASecond = 240;

    private float cdIdle;
    private bool isLookingAround;

    /// <summary>
    /// A negative idle01Time keeps a unit out of this, as does a missing motion or animator.
    /// </summary>
    private bool IdlesInCity => GameLibrary.IsMajorScene() && pm is { idle01Time: >= 0 } motion && motion.ani != null;

    public void StartIdleFun()
    {
        if (!IdlesInCity)
            return;
        pm!.ani!.ResetTrigger("Idle01");
        cdIdle = IdleSeconds();
    }

    public void IdleUpdateFun(float ct)
    {
        const float due = 0.00001f;
        TurnToPlayer();
        // Outside the city the first test already decides, so cdIdle isn't counted down there.
        if (!IdlesInCity || (cdIdle -= ct) > due)
            return;
        isLookingAround = !isLookingAround;
        cdIdle = isLookingAround ? pm!.idle01Time : IdleSeconds();
        if (isLookingAround)
            pm!.ani!.SetTrigger("Idle01");
    }

    /// <summary>Whoever stands about shows their face.</summary>
    private void TurnToPlayer()
    {
        // At 240 degrees a second a half turn takes 0.75 seconds, whatever the frame rate.
        if (this == CharacterManager.playerCS && pm.Alive()?.Walker is { } walker && ThirdCamera.instance.Alive() is { IsPostcard: true } camera)
            walker.Angles = new Vector3(0, Maths.TurnTowards(walker.Angles.Y, Maths.Bearing(-camera.IntoPicture), DegreesASecond * Time.Delta), 0);
    }

    private static int IdleSeconds() => Looks.Range(ShortestIdle, LongestIdle + 1);
}
