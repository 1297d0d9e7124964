using System.Numerics;

namespace Harbour.Game;

// Who is near the player.
public sealed partial class playerData
{
    /// <summary>The other players shown in town, by their unit's key.</summary>
    public readonly OrderedDictionary<long, RoleInfo> NearRIarr = [];

    /// <summary>Players nearby as the server lists them, by player id.</summary>
    public readonly OrderedDictionary<uint, Roledata> nearList = [];
    public bool isInitNearList;

    /// <summary>Takes over the server's list of players nearby; the latest word about a player counts.</summary>
    public void CreateNearList(object?[] data)
    {
        foreach (var entry in data.OfType<JsonMap>())
        {
            var role = new Roledata
            {
                playerId = AscertainUtil.TryGetUint(entry, "playerId", 0),
                heroId = AscertainUtil.TryGetUint(entry, "heroId", 0),
                pos = Vector("map"),
                rotation = Vector("dir"),
            };
            nearList[role.playerId] = role;

            Vector3 Vector(string key) => new(Number(key + "X"), Number(key + "Y"), Number(key + "Z"));
            int Number(string key) => AscertainUtil.TryGetInt(entry, key, 0);
        }

        isInitNearList = true;
    }
}
