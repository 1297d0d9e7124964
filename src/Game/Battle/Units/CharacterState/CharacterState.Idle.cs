using Harbour.Engine;

namespace Harbour.Game;

// In the main city, whoever stands about looks around now and then.
public sealed partial class CharacterState
{
    private const int ShortestIdle = 5, LongestIdle = 9;

    private float cdIdle;
    private bool isLookingAround;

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
        if (!IdlesInCity || (cdIdle -= ct) > due)
            return;
        isLookingAround = !isLookingAround;
        cdIdle = isLookingAround ? pm!.idle01Time : IdleSeconds();
        if (isLookingAround)
            pm!.ani!.SetTrigger("Idle01");
    }

    private static int IdleSeconds() => Looks.Range(ShortestIdle, LongestIdle + 1);
}
