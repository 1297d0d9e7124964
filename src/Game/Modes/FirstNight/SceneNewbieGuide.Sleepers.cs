using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The first ones of the night are asleep, in one bed in the middle of the street, and the next ones want it. Further on neighbours wait in a line before the Doorman. On auto they come as
// everybody does.
public partial class SceneNewbieGuide
{
    private SharesABed? sleepers;
    private CrowdAct? sight;
    private DoorQueue? queue;

    protected virtual bool HasSleepers => CharacterManager.IsSteered;

    internal override CrowdAct? Sight => sight is { IsOver: false } ? sight : null;

    private protected override bool Carries(SceneObject who) => Sight?.Holds(who) == true;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (queue.Alive() is { IsLetIn: false } line && bossCs.Alive() is { } doorman && doorman.GetComponent<Boss_AI>().Alive() is { Turn: LetsThemIn { AwaitsThem: true } open })
            open.Come(line.First, line.LetIn(doorman));
        if (sleepers is null && isWalking && indexSpawn == 1 && enemy.Count == count)
            Begin(sleepers = new SharesABed(MiddleOf(CrowdWave)));
        else if (sight == sleepers && sleepers is { IsWon: true } && indexSpawn == CrowdWave && enemy.Count == count)
            Begin(new WantsTheBed(sleepers.Bed));
        sight?.Follow();
    }

    private void Begin(CrowdAct act)
    {
        sight = act;
        act.Begin(enemy.ToArray());
    }

    /// <summary>Where a wave comes from.</summary>
    private Vector3 MiddleOf(int wave)
    {
        var places = spwanList.Where(place => place.distance == wave).Select(static place => place.Object.Position).ToArray();
        return places.Aggregate(Vector3.Zero, static (sum, place) => sum + place) / Math.Max(1, places.Length);
    }

    /// <summary>Between the thief and the Doorman.</summary>
    private void LineUpNeighbours()
    {
        if (HasSleepers && spwanList.Find(static place => place.Object.Tag == "Boss") is { } door)
            queue = DoorQueue.Begin(Object, MiddleOf(TrickWave), door.Object.Position);
    }

    private void PutToBed()
    {
        if (!HasSleepers)
            return;
        foreach (var place in spwanList.Where(static place => place.distance == 1))
            place.isThere = true;
        RefreshSpawn();
    }
}
