using Harbour.Engine;

namespace Harbour.Game;

// The first ones of the night are asleep, in one bed in the middle of the street. On auto they come as everybody does.
public partial class SceneNewbieGuide
{
    private CrowdAct? sleepers;

    /// <summary>They take the first wave's place.</summary>
    protected virtual bool HasSleepers => CharacterManager.IsSteered;

    internal override CrowdAct? Sight => sleepers is { IsOver: false } ? sleepers : null;

    private protected override bool Carries(SceneObject who) => Sight?.Holds(who) == true;

    protected override void OnFrame()
    {
        base.OnFrame();
        if (sleepers is null && isWalking && indexSpawn == 1 && enemy.Count == count)
        {
            sleepers = new SharesABed();
            sleepers.Begin(enemy.ToArray());
        }

        sleepers?.Follow();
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
