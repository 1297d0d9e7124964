using Harbour.Engine;

namespace Harbour.Game;

// What stands in a level to be used in its fights.
public partial class SceneDungeons
{
    private const float LookPeriod = 0.4f;

    private readonly List<Plaything> playthings = [];

    /// <summary>Until the player has pushed one of them, the arrow leads to those near a fight.</summary>
    public override SceneObject? Beckons => CharacterManager.Steered is { } hero && playthings.TrueForAll(static thing => thing == null || thing.IsNew)
        ? playthings.Find(thing => thing != null && thing.IsWorth(hero)).Alive()?.Object
        : null;

    private void PutPlaythings()
    {
        foreach (var row in RowsOf<PlaythingNode>(static row => row.level == GameLibrary.dungeonId))
            playthings.Add(Plaything.Put(Object, row));
        if (playthings.Count > 0)
            CallEvery(TellOfThem, LookPeriod, LookPeriod);
    }

    private void TellOfThem()
    {
        if (isTaskDialoging || Beckons is null)
            return;
        CancelCalls(TellOfThem);
        if (RowsOf<PlaythingNode>(static row => row.level == GameLibrary.dungeonId) is [{ tip: { Length: > 0 } tip }, ..])
            CharacterManager.GetOrCreate().ShowTip(tip);
    }
}
