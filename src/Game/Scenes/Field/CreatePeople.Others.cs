using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Those whom the server leads: foes and other players. Each has a record among the near ones, and a unit that stands for it.
public sealed partial class CreatePeople
{
    private const float EliteSize = 1.3f;
    private const int FoeKind = 1, EliteKind = 6;
    private const float FarthestGround = 20;

    /// <summary>Nobody comes nearer to who talks; between them and the camera nobody stands, either.</summary>
    internal const float RoomToTalk = 4;
    private const float BeforeTalk = 10;

    private static OrderedDictionary<long, RoleInfo> Near => playerData.GetInstance().NearRIarr;

    /// <summary>The ground under a place; the place itself where there is none.</summary>
    public static Vector3 OnGround(Vector3 place)
    {
        for (var radius = 0.5f; radius < FarthestGround; radius *= 2)
        {
            if (Navigation.Nearest(place, out var ground, radius))
                return ground;
        }

        return place;
    }

    /// <summary>Shows somebody of whom the server has told.</summary>
    public void CreatOtherObject(RoleInfo role)
    {
        if (role.accID != 0)
            CreateOtherPlayer(role);
        else if (role.type is FoeKind or EliteKind)
            CreateMonster(role);
    }

    /// <summary>Somebody has gone out of sight.</summary>
    public void DeleteOtherObject(long key)
    {
        if (Near.Remove(key, out var role))
            Remove(role);
    }

    public void MoveOtherObject(long key, Vector3 place)
    {
        if (Follower(key) is { } follower)
            follower.SetTargetPos(OnGround(place));
    }

    /// <summary>So much health is left to somebody: perhaps the player.</summary>
    public void ChangeOtherHp(long key, int hp)
    {
        if (CharacterManager.UnitOf(key) is { } unit)
            unit.ChangeHp(hp, HUDType.DamageEnemy, true);
    }

    /// <summary>Turns somebody who doesn't walk.</summary>
    /// <param name="angles">In degrees.</param>
    public void SetOtherPlayerOrientation(long key, Vector3 angles)
    {
        if (Follower(key) is { } follower)
            follower.SetRot(angles);
    }

    /// <summary>Somebody strikes somebody.</summary>
    /// <param name="skill">The button that another player has pressed; below the first skill's it is a plain blow.</param>
    public void MonsterAttack(long attacker, long target, int skill)
    {
        if (CharacterManager.UnitOf(target) is { } victim && Follower(attacker) is { } follower)
            follower.Strike(victim, skill);
    }

    /// <summary>Somebody has fallen, and leaves.</summary>
    public void OtherObjectDead(long key)
    {
        if (CharacterManager.UnitOf(key) is not { isDie: false } unit)
            return;
        Near.Remove(key);
        unit.SetCurrentHp(0);
        unit.SetDead();
        unit.OnDead?.Invoke(unit);
        unit.DisableComponents();
        unit.DeleteMonster();
    }

    /// <summary>Other players who stand about where people talk are out of the picture until those are done.</summary>
    public static void MakeRoom(bool isTalking)
    {
        foreach (var role in Near.Values)
        {
            if (role.accID == 0 || role.RoleObj.Alive() is not { } body
                || body.GetComponent<CharacterState>()?.pm.Alive() is not { } motion)
                continue;
            motion.Walker.Active = body.Active = !isTalking || CharacterManager.player.Alive() is not { } hero
                || !IsInTheWay(body.Position - hero.Position);
        }
    }

    private static bool IsInTheWay(Vector3 way) => way.Length() < RoomToTalk
        || way.Length() < BeforeTalk && ThirdCamera.instance.Alive() is { } camera && Vector3.Dot(way, camera.IntoPicture) < 0;

    private static OtherPlayer? Follower(long key) => Near.GetValueOrDefault(key)?.RoleObj.Alive()?.GetComponent<OtherPlayer>();

    private void CreateMonster(RoleInfo role)
    {
        var data = new MonsterData(role.typeid, role.level) { lvlRate = role.level, state = Modestatus.Monster };
        if (data.attrNode is null || SceneBaseManager.instance.Alive() is not { } scene
            || scene.CreateBattleMonster(data, Object, false) is not { } unit)
            return;
        if (role.type == EliteKind)
            unit.Object.LocalScale *= EliteSize;
        Put(unit, role);
    }
}
