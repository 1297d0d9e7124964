using Harbour.Engine;

namespace Harbour.Game;

// Some waves do something together, while somebody steers (Battle/Scene/Crowds).
public partial class SceneDungeons
{
    private CrowdAct? crowd;
    private int crowdsWave;

    /// <summary>Whom one would have to run after goes home at once.</summary>
    private const float InReach = 4.5f;

    /// <summary>The guest has called them, and lets them play.</summary>
    private bool isGuestsCrowd;

    /// <summary>Each of those who come bears so many times as much as its row says.</summary>
    private float crowdBears = 1;

    /// <summary>Nor does anybody run off while a wave still comes.</summary>
    internal override bool HasCrowdAct => crowd is { IsOver: false } || crowdsWave != indexSpawn;

    internal override CrowdAct? Sight => crowd is { IsOver: false } ? crowd : null;

    private protected override bool Carries(SceneObject who) => Sight?.Holds(who) == true;

    private protected override float? HeroesPace => crowd is { IsOver: false, HeroesPace: { } pace } ? pace : base.HeroesPace;

    /// <summary>Those who come now will do something together: that is what one should look at.</summary>
    private bool IsCrowdDue => crowdsWave != indexSpawn && StoryRules.IsEarlyOrdinary && CrowdActs.Of(GameLibrary.dungeonId, indexSpawn) is not null;

    /// <summary>One comes upon them all at once, and nobody else is there.</summary>
    private void LetStand(SpawnMonster[] places, CrowdAct act, string crowds)
    {
        var all = places.Where(place => LooksOf(place) is { } looks && crowds.Contains(looks, StringComparison.Ordinal)).ToArray();
        var come = all.OrderBy(one => all.Count(other => LooksOf(other) == LooksOf(one))).Take(act.AtMost).ToArray(); // who is the only one of a kind has a part of their own
        crowdBears = come.Length == 0 ? 1 : (float)all.Length / come.Length;
        foreach (var place in places)
        {
            place.isThere = true;
            if (come.Contains(place))
                place.StartSpawn();
            else
                place.StayEmpty();
        }
    }

    private static string? LooksOf(SpawnMonster place) => Tables.Row<MonsterAttrNode>(place.spawnQueue)?.icon_name;

    internal override void LetPlay(CrowdAct act, IEnumerable<CharacterState> who)
    {
        (crowd, isGuestsCrowd) = (act, true);
        act.Begin(who);
    }

    protected override bool StaysEmpty(SpawnMonster place) => Steered is not null && IsLeftOut(place.distance);

    private void LeaveOut()
    {
        for (; Steered is not null && IsLeftOut(indexSpawn); indexSpawn++)
        {
            foreach (var place in spwanList.Where(place => place.distance == indexSpawn))
                place.StayEmpty();
        }
    }

    /// <summary>A joke is over once everybody has laughed: whoever is near may bowl them over, and nobody has to.</summary>
    private void LetPlay(CrowdAct act)
    {
        act.Follow();
        if (!act.IsWon || crowdsWave != indexSpawn || !StoryRules.IsPlayed || Steered is not { } hero)
            return; // who belongs to the next wave has only just come
        (beatenWave, beatenAt) = (indexSpawn, Time.Seconds);
        if (CharacterManager.Taught != 0)
            return; // they are what the new skill is for
        foreach (var foe in enemy.Where(foe => foe.IsStanding() && foe.state == Modestatus.Monster && !IsRunner(foe) && !BattleUtil.ReachPos(foe, hero, InReach)).ToArray())
            SendHome(foe, hero);
    }

    private void FollowCrowd()
    {
        if (isDungeonsEnd || HasGuestCome && !isGuestsCrowd)
            crowd?.End();
        else if (crowd is { IsOver: false })
            LetPlay(crowd);
        if (crowdsWave == indexSpawn || isTaskDialoging || !StoryRules.IsEarlyOrdinary || CharacterManager.Steered is null)
            return;
        var due = CrowdActs.Of(GameLibrary.dungeonId, indexSpawn);
        var who = due is null ? [] : enemy.FindAll(foe => foe.IsStanding() && !IsRunner(foe) && due.Value.Who.Contains(foe.GetMobaName(), StringComparison.Ordinal) && foe.GetComponent<Drum>() == null);
        if (isStartedCor || due is not null && spwanList.Exists(place => place.distance == indexSpawn && !place.spawnOver))
        {
            who.ForEach(static foe => foe.GetComponent<Monster_AI>()?.StartEscape(foe.Object)); // who is there first waits for the others
            return;
        }

        crowdsWave = indexSpawn;
        crowd?.End();
        crowd = due?.Act;
        who.ForEach(static foe => foe.GetComponent<Monster_AI>()?.StartEscape(null));
        if (crowdBears > 1)
            who.ForEach(foe => foe.ScaleHealth(crowdBears));
        crowdBears = 1;
        crowd?.Begin(who);
    }
}
