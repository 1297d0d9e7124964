using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What stands in a level to be used in its fights.
public partial class SceneDungeons
{
    private const float LookPeriod = 0.4f;

    private readonly List<Plaything> playthings = [];

    /// <summary>First to the player's own hero, if they lie there. Until the player has pushed one of them, the arrow leads to those near a fight.</summary>
    public override SceneObject? Beckons
    {
        get
        {
            if (CharacterManager.Steered is not { } hero)
                return null;
            if (sign != null && DeedLine.Says(help))
                return sign;
            if (GuestCalls != null || GuestTakesBlows)
                return GuestCalls;
            if (crowd is { IsOver: false, Beckons: { } call })
                return call;
            if (crowd is { IsOver: false, IsSeen: false })
                return null; // first one looks at them
            if (GuestBeginsWithTrick || bossCs.Alive() is { IsOpen: true })
                return null; // now there is one thing to do: to strike him
            Plaything? worth = null;
            foreach (var thing in playthings)
            {
                if (thing == null)
                    continue;
                if (!thing.IsNew)
                    return null;
                if (worth == null && thing.IsWorth(hero))
                    worth = thing;
            }

            return worth.Alive()?.Object;
        }
    }

    /// <summary>The guest's trick asks for it.</summary>
    public override SceneObject? Dare => GuestCalls is { } call && playthings.Exists(thing => thing.Alive()?.Object == call) ? call : null;

    internal override Plaything Put(PlaythingNode row)
    {
        var made = Plaything.Put(Object, row);
        playthings.Add(made);
        return made;
    }

    private void PutPlaythings()
    {
        foreach (var row in RowsOf<PlaythingNode>(static row => row.level == GameLibrary.dungeonId))
            Put(row);
        if (playthings.Count > 0)
            CallEvery(TellOfThem, LookPeriod, LookPeriod);
    }

    /// <summary>There are still some for it who aren't about to give up: nobody is told of what comes too late.</summary>
    private bool AreWorthIt()
    {
        const int least = 2;
        const float half = 0.5f;
        return enemy.Count(static foe => foe.IsStanding() && foe.hpPercent > half) >= least;
    }

    private void TellOfThem()
    {
        if (isTaskDialoging || sign != null || GuestCalls != null || crowd is { IsOver: false } || IsCrowdDue || Beckons is not { } thing || !BattleUtil.IsInView(thing.Position) || !AreWorthIt())
            return;
        CancelCalls(TellOfThem);
        if (playthings[0].Tip is { Length: > 0 } tip)
            CharacterManager.GetOrCreate().ShowTip(tip, () => AreWorthIt() && thing.Alive() is { } there && BattleUtil.IsInView(there.Position) && playthings.TrueForAll(static one => one == null || one.IsNew));
    }
}
