using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Something out of which more and more small ones come, as long as it isn't broken. Then those who came out are at a loss, and tender for a moment, for a player who steers.</summary>
public sealed class Nest : Component
{
    /// <summary>Rows of monsters who are one end like this; the small ones of the same kind end like that.</summary>
    private const int Carrier = 46, Small = 23;

    private const int AtOnce = 7, InAll = 12;
    private const float Begins = 1, Period = 1.5f, Woken = 7, Before = 0.7f, Spread = 50, PlaceSeconds = 3;
    private const string Arrival = "shuaxin";

    private readonly List<CharacterState> brood = [];
    private CharacterState nest = null!;
    private int came;

    public static void GiveTo(CharacterState unit, Monster_AI mind)
    {
        if (unit.CharData!.id % 100 != Carrier || unit.Object.GetComponent<Nest>() != null)
            return;
        unit.Object.AddComponent<Nest>().nest = unit;
        mind.StartEscape(unit.Object); // it only stands there
    }

    protected override void OnStarted()
    {
        nest.OnDead += Break;
        CallEvery(Send, Begins, Period);
    }

    /// <summary>Whoever takes the body from the pool next is no nest.</summary>
    protected override void OnReturnedToPool()
    {
        CancelCalls();
        nest.OnDead -= Break;
        Destroy();
    }

    private void Send()
    {
        if (nest.isDie || came == InAll)
        {
            CancelCalls();
            return;
        }

        if (brood.Count >= AtOnce || CharacterManager.playerCS.Alive() is not { isDie: false } hero || !BattleUtil.ReachPos(hero.Object.Position, Object.Position, Woken))
            return;
        var way = Vector3.Normalize((hero.Object.Position - Object.Position) with { Y = 0 } + Vector3.UnitZ * 0.01f);
        var turn = Maths.Turn((came % 3 - 1) * Spread, Vector3.UnitY);
        var place = new SceneObject("Brood", Object.Parent) { Position = Object.Position + Vector3.Transform(way, turn) * Before }.AddComponent<SpawnMonster>();
        came++;
        place.OnCreatMonster += (made, _) =>
        {
            if (made.GetComponent<CharacterState>() is not { } one)
                return;
            brood.Add(one);
            one.SetAttackTargetTo(hero);
            one.OnDead += Leave;
        };
        place.PropCreatMonster((int)(nest.CharData!.id / 100 * 100 + Small), nest.CharData.lvl, 1, 1, Arrival);

        void Leave(CharacterState gone)
        {
            gone.OnDead -= Leave;
            brood.Remove(gone);
            if (place != null)
                place.CallLater(place.Object.Destroy, PlaceSeconds);
        }
    }

    private void Break(CharacterState _)
    {
        CancelCalls();
        foreach (var one in brood)
        {
            if (one != null && !one.isDie)
                Rolling.Startle(one);
        }
    }
}
