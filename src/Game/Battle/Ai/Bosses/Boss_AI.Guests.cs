using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Those whom a boss calls to its side.
public partial class Boss_AI
{
    private const int SummonMonsterID = 202000500, Places = 3, Draws = 50;
    internal const float BetweenGuests = 0.2f;
    private const float FromBoss = 1, Apart = 0.5f, PlaceSeconds = 3;
    private const string PlaceName = "SummonMonster", Arrival = "shuaxin";

    private readonly List<CharacterState> sumMonster = [];
    private readonly List<SpawnMonster> _smlist = [];
    private int sumIndex, guestId;
    private float guestLevel, guestHealth;
    private Func<int, Vector3>? guestPlace;
    private Action<CharacterState>? guestCame;

    /// <summary>Three guests come one after the other, each at a place of its own around the boss.</summary>
    public void SummonMonster() => Summon(SummonMonsterID, Places, 1);

    /// <param name="health">The least that each has, as a share of the boss's.</param>
    /// <param name="place">Where each comes; beside the boss if nothing is said.</param>
    /// <param name="came">Hears of each.</param>
    internal void Summon(int monster, int count, float level, float health = 0, Func<int, Vector3>? place = null, Action<CharacterState>? came = null, float apart = BetweenGuests)
    {
        _smlist.Clear();
        (guestPlace, guestCame) = (place, came);
        (guestId, guestLevel, guestHealth) = (monster, level, health);
        for (var i = 0; i < count; i++)
            _smlist.Add(new SceneObject(PlaceName, Object.Parent).AddComponent<SpawnMonster>());
        sumIndex = 0;
        CancelCalls(CreatMonster);
        CallEvery(CreatMonster, 0, apart);
    }

    private void CreatMonster()
    {
        var place = _smlist[sumIndex];
        place.Object.Position = guestPlace is { } where ? where(sumIndex) : RandomPos(place);
        place.OnCreatMonster += Welcome;
        place.PropCreatMonster(guestId, guestLevel, 1, 1, Arrival);
        if (++sumIndex == _smlist.Count)
            CancelCalls(CreatMonster);
    }

    /// <summary>A point beside the boss where no other guest comes.</summary>
    private Vector3 RandomPos(SpawnMonster place)
    {
        var point = Object.Position;
        for (var i = 0; i < Draws; i++)
        {
            point = Object.Position + Maths.Towards(Chance.Range(0, 360), FromBoss);
            if (!_smlist.Take(sumIndex).Any(other => other != place && Vector3.Distance(other.Object.Position, point) < Apart))
                break;
        }

        return point;
    }

    private void Welcome(SceneObject guest, CharacterData data)
    {
        if (guest.GetComponent<CharacterState>() is not { } unit)
            return;
        if (thisCs.maxHp * guestHealth - unit.maxHp is > 0 and var missing)
        {
            Formula.AddAttrWith(ref data.buffAttrs, AttrType.hp, missing / Formula.GetCorrectValue(AttrType.hp));
            unit.InitMaxHp();
        }

        unit.SetAttackTargetTo(targetCs);
        sumMonster.Add(unit);
        unit.OnDead += Leave;
        guestCame?.Invoke(unit);
    }

    private void Leave(CharacterState guest)
    {
        sumMonster.Remove(guest);
        if (guest.Object.Parent is { Name: PlaceName } place && place.GetComponent<SpawnMonster>() is { } spawn)
            spawn.CallLater(place.Destroy, PlaceSeconds);
    }

    /// <summary>Without the boss its guests have nothing to do here.</summary>
    private void EndGuests(CharacterState boss)
    {
        CancelCalls(CreatMonster);
        foreach (var guest in sumMonster.ToArray())
        {
            if (guest != null && guest.GetComponent<Monster_AI>() is { } mind)
                mind.StopMonsterAI();
        }
    }
}
