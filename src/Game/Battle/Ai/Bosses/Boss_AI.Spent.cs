using Harbour.Engine;

namespace Harbour.Game;

// His great blow has missed: that is the moment to strike him, and all of him says so.
public partial class Boss_AI
{
    private const int FirstLevel = 100;

    /// <summary>The movement, and how long it takes.</summary>
    private const string Breathless = "spent";
    private const float RestSeconds = 3;

    /// <summary>A mark that has struck the player's hero so shortly before is the one that has opened him.</summary>
    private const float JustNow = 0.4f;

    private bool isResting, mayRest;
    private float restsUntil;

    /// <summary>
    /// Whoever has lured a great blow out of him and wasn't there finds him out of breath: he neither walks nor strikes nor marks the ground, unless he begins
    /// another act. Auto has nothing of it.
    /// </summary>
    private void GetBreath()
    {
        var isMarking = IsWarning || marks.Exists(static mark => !mark.IsFree);
        if (isMarking || IsAway || !thisCs.IsOpen || CharacterManager.Steered is not { } hero || GameLibrary.dungeonId is <= FirstLevel or >= AfterStory)
        {
            mayRest = true;
            EndRest();
            return;
        }

        mayRest &= Time.Seconds > hero.MarkedAt + JustNow;
        if (isResting && Time.Seconds >= restsUntil)
            EndRest();
        if (!mayRest)
            return;
        (isResting, mayRest, restsUntil) = (true, false, Time.Seconds + RestSeconds);
        GetComponent<ModelRenderer>().Alive()?.Act(Breathless);
        FightSounds.Tell("open", thisCs);
    }

    private void EndRest()
    {
        if (!isResting)
            return;
        isResting = false;
        GetComponent<ModelRenderer>().Alive()?.StopActing(Breathless);
    }
}
