using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What drifts through the air around each fight: petals, embers, letters. Some places have their own (Effect/Air/PLACE in content/effects/paths.tsv). One only sees it.</summary>
internal sealed class Air : Component
{
    /// <summary>Further away than this none of it is in the picture.</summary>
    private const float Seen = 9, LookPeriod = 0.5f;

    /// <summary>It has been drifting for as long when one comes.</summary>
    private const float Since = 30;

    private readonly List<SceneObject> fights = [];

    protected override void OnStarted()
    {
        var path = "Effect/Air/" + World.Current.SceneName;
        if (Resources.Exists(path))
            CallEvery(() => Look(path), 0, LookPeriod);
    }

    private void Look(string path)
    {
        if (CharacterManager.playerCS.Alive() is not { } hero)
            return;
        if (fights.Count == 0)
            Settle(path);
        foreach (var fight in fights)
        {
            var isNear = BattleUtil.ReachPos(fight.Position, hero.Object.Position, Seen);
            if (isNear == fight.Active)
                continue;
            fight.Active = isNear;
            if (isNear)
                fight.GetComponent<EffectPlayer>().Alive()?.Advance(Since);
        }
    }

    private void Settle(string path)
    {
        if (World.FindComponent<PlaceRenderer>().Alive()?.Place.Alive() is not { } place || Resources.Load<SceneObject>(path) is not { } drift)
            return;
        foreach (var spot in place.Spots.Where(static spot => spot.Name == "fight"))
        {
            var around = drift.Copy(Object);
            (around.Position, around.Active) = (spot.Position, false);
            fights.Add(around);
        }
    }
}
