using Harbour.Engine;

namespace Harbour.Game;

// Where the player is on the shared maps, and whom they strike there.
public sealed partial class WalkSend
{
    private const double LeastPause = 0.2;

    private double lastSendTime;

    /// <summary>The shared map on which the player stands; none between maps and in battles.</summary>
    private static MapInfoNode? Map =>
        Tables.Row<MapInfoNode>(playerData.GetInstance().selfData.mapID) is { } map
        && map.MapName == World.Current.SceneName ? map : null;

    /// <summary>Where the player stands now. Who asks too often isn't heard.</summary>
    public void SendSelfPos()
    {
        if (Time.RealSeconds - lastSendTime < LeastPause || Map is not { } map
            || CharacterManager.playerCS.Alive()?.pm.Alive()?.Walker is not { } walker)
            return;
        lastSendTime = Time.RealSeconds;
        var (role, place, turn) = (playerData.GetInstance().selfData, walker.Position, walker.Angles);
        Send(MessageID.player_walk, C2SMessageType.Walk, new JsonMap
        {
            ["ky"] = role.keyId, ["ai"] = role.accountId, ["px"] = place.X - map.Xmin, ["py"] = place.Y,
            ["pz"] = place.Z - map.Zmin,
            ["ox"] = turn.X, ["oy"] = turn.Y, ["oz"] = turn.Z,
        });
    }

    /// <summary>The player's hero strikes somebody; 0 for nobody.</summary>
    public void SendAttack(uint targetKeyId, int skillIndex)
    {
        if (Map is null || CharacterManager.player is not { } hero)
            return;
        var (place, turn) = (hero.Position, hero.Rotation);
        var message = new JsonMap
        {
            ["tk"] = targetKeyId, ["sd"] = skillIndex, ["sx"] = place.X, ["sy"] = place.Y, ["sz"] = place.Z, ["dx"] = turn.X,
            ["dy"] = turn.Y, ["dz"] = turn.Z,
        };
        if ((targetKeyId == 0 ? hero : CharacterManager.UnitOf(targetKeyId)?.Object) is { } target)
            (message["tx"], message["ty"], message["tz"]) = (target.Position.X, target.Position.Y, target.Position.Z);
        Send(MessageID.s_player_attack_req, C2SMessageType.Walk, message);
    }

    /// <summary>The player's unit, or their guest, has struck somebody whose health the server keeps.</summary>
    public void SendHp(uint attackKeyId, uint targetKeyId, int damageHp, long skillID, float baseVal)
    {
        if (GameLibrary.CheckSceneNeedSync())
            Send(MessageID.s_lose_blood_req, C2SMessageType.Walk,
                new JsonMap { ["sk"] = (long)attackKeyId, ["tk"] = (long)targetKeyId, ["hp"] = damageHp, ["sd"] = skillID,
                    ["bv"] = baseVal });
    }

    /// <summary>The player's hero rests, and will have healed this much.</summary>
    public void SendRestoreHp(int hp) => Send(MessageID.player_heal_req, C2SMessageType.Walk, new JsonMap { ["arg1"] = hp });

    /// <summary>A fallen player wants to stand again: 1 after the wait, 2 before its end.</summary>
    public void SendPlayerRevive(long attackKeyId, long targetKeyId, int reviewtype, int hp) =>
        Send(MessageID.s_player_revive_req, C2SMessageType.Walk,
            new JsonMap { ["sk"] = attackKeyId, ["tk"] = targetKeyId, ["rt"] = reviewtype, ["hp"] = hp });

    /// <summary>The player has arrived on a map: others may see them.</summary>
    public void SendInitializePosInfo()
    {
        if (!GameLibrary.serverInit)
            return;
        var role = playerData.GetInstance().selfData;
        Send(MessageID.player_load_scene_finished, C2SMessageType.Walk,
            new JsonMap { ["ai"] = role.accountId, ["ky"] = role.keyId, ["si"] = role.mapID });
    }
}
