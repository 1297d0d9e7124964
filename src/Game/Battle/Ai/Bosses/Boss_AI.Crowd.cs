using Harbour.Engine;

namespace Harbour.Game;

// In some levels nobody stands in the way to the guest: his people come in the midst of his fight, when his first trick is over (CrowdActs.InTheMidst).
public partial class Boss_AI
{
    private bool hasCalledHisPeople;

    /// <summary>He has been outwitted, and nobody has come yet: they are the answer to that.</summary>
    private bool MayCallHisPeople => !hasCalledHisPeople && TimesOutwitted > 0 && MayTurn && StoryRules.IsEarlyOrdinary;

    private void CallHisPeople()
    {
        hasCalledHisPeople = true;
        if (CrowdActs.InTheMidst(GameLibrary.dungeonId) is not { } people || part is not { } now
            || SceneBaseManager.instance.Alive()?.spwanList.Find(place => Tables.Row<MonsterAttrNode>(place.spawnQueue)?.icon_name == people.Who) is not { spawnQueue: var who })
            return;
        EndRest();
        turn = new LetsThemPlay(this, thisCs, now, people.Act, who, people.Count, people.Calls);
        turn.Begin();
    }
}
