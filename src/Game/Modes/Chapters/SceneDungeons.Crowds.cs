namespace Harbour.Game;

// Some waves do something together, while somebody steers (Battle/Scene/Crowds).
public partial class SceneDungeons
{
    private CrowdAct? crowd;
    private int crowdsWave;

    /// <summary>Nor does anybody run off while a wave still comes.</summary>
    private protected override bool HasCrowdAct => crowd is { IsOver: false } || crowdsWave != indexSpawn;

    /// <summary>Those who come now will do something together: that is what one should look at.</summary>
    private bool IsCrowdDue => crowdsWave != indexSpawn && StoryRules.IsEarlyOrdinary && CrowdActs.Of(GameLibrary.dungeonId, indexSpawn) is not null;

    private void FollowCrowd()
    {
        if (isDungeonsEnd || HasGuestCome)
            crowd?.End();
        else
            crowd?.Follow();
        if (crowdsWave == indexSpawn || isStartedCor || isTaskDialoging || !StoryRules.IsEarlyOrdinary || CharacterManager.Steered is null)
            return;
        crowdsWave = indexSpawn;
        crowd?.End();
        crowd = null;
        if (CrowdActs.Of(GameLibrary.dungeonId, indexSpawn) is not var (act, who))
            return;
        crowd = act;
        act.Begin(enemy.Where(foe => foe != null && !foe.isDie && foe.GetMobaName() == who && foe.GetComponent<Drum>() == null));
    }
}
