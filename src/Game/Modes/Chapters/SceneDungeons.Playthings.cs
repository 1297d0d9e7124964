using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What stands in a level to be used in its fights.
public partial class SceneDungeons
{
    private const float LookPeriod = 0.4f, InPicture = 8;

    private readonly List<Plaything> playthings = [];

    /// <summary>First to the player's own hero, if they lie there. Until the player has pushed one of them, the arrow leads to those near a fight.</summary>
    public override SceneObject? Beckons
    {
        get
        {
            if (CharacterManager.Steered is not { } hero)
                return null;
            if (sign != null)
                return sign;
            if (GuestCalls != null || GuestTakesBlows)
                return GuestCalls;
            if (crowd is { IsOver: false, Beckons: { } call })
                return call;
            if (triesAgain && Dare is { } again)
                return again;
            if (crowd is { IsOver: false, IsSeen: false })
                return null; // first one looks at them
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

    /// <summary>The guest is there, and wants to be met by it.</summary>
    public override SceneObject? Dare => GuestCalls is { } call && playthings.Exists(thing => thing.Alive()?.Object == call) ? call : Wants(Feats.Visit) && GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false, Invisible: false } guest
        ? playthings.Find(thing => thing.Alive()?.Reaches(guest.Object.Position) == true).Alive()?.Object : null;

    private protected override bool HasThingNear => Steered is { } hero && playthings.Exists(thing => thing != null && BattleUtil.ReachPos(thing.Object.Position, hero.Object.Position, InPicture));

    internal override Plaything Put(PlaythingNode row)
    {
        var made = Plaything.Put(Object, row);
        playthings.Add(made);
        return made;
    }

    internal override void NoteUse(Vector3 place)
    {
        if (crowd is { IsOver: false })
            crowd.Use(place);
    }

    internal override SceneObject? ThingFor(Vector3 place) => playthings.Find(thing => thing.Alive()?.Reaches(place) == true).Alive()?.Object;

    private void PutPlaythings()
    {
        foreach (var row in RowsOf<PlaythingNode>(static row => row.level == GameLibrary.dungeonId))
            Put(row);
        if (playthings.Count > 0)
            CallEvery(TellOfThem, LookPeriod, LookPeriod);
    }

    private void TellOfThem()
    {
        if (isTaskDialoging || sign != null || GuestCalls != null || crowd is { IsOver: false } || IsCrowdDue || Beckons is null)
            return;
        CancelCalls(TellOfThem);
        if (playthings[0].Tip is { Length: > 0 } tip)
            CharacterManager.GetOrCreate().ShowTip(tip, () => playthings.TrueForAll(static thing => thing == null || thing.IsNew));
    }
}
