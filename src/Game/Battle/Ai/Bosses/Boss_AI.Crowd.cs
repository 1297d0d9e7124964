using Harbour.Engine;

namespace Harbour.Game;

// In some levels nobody stands in the way to the guest: his people come in the midst of his fight, when his first trick is over (CrowdActs.InTheMidst).
public partial class Boss_AI
{
    private bool hasCalledHisPeople;

    /// <summary>His first trick is over, and nobody has come yet.</summary>
    private bool MayCallHisPeople => !hasCalledHisPeople && hasTricked && MayTurn && StoryRules.IsEarlyOrdinary;

    private void CallHisPeople()
    {
        hasCalledHisPeople = true;
        if (CrowdActs.InTheMidst(GameLibrary.dungeonId) is not { } people || part is not { } now)
            return;
        EndRest();
        turn = new LetsThemPlay(this, thisCs, now, people.Act, people.Who, people.Count, people.Calls);
        turn.Begin();
    }
}
