/*
 * Defines one protobuf-serialized configuration row per map section, and the table type that holds
 * such rows; the member numbers identify the stored values, so properties can be renamed but not
 * renumbered.
 */
using PB_Datas;
using ProtoBuf;

namespace PB_StageDatas;

/// <summary>A section of the map.</summary>
[ProtoContract]
public class MapData : ConfigRow
{
    /// <summary>
    /// Not marked required, so a stored 0 and a missing value both read as 0.
    /// </summary>
    [ProtoMember(2)] public int mapType { get; set; }
    /// <summary>
    /// Starts as empty text, so a row without this value yields "" instead of null.
    /// </summary>
    [ProtoMember(3)] public string sectionName { get; set; } = "";
    [ProtoMember(4)] public string sceneName { get; set; } = "";
    [ProtoMember(5)] public int level { get; set; }
    [ProtoMember(6)] public int prevID { get; set; }
    [ProtoMember(7)] public int medalGet { get; set; }
    [ProtoMember(8)] public int BountyBoss { get; set; }
    [ProtoMember(9)] public string BountyIntro { get; set; } = "";
    [ProtoMember(10)] public string modelName { get; set; } = "";
    [ProtoMember(11)] public string sectionIconName { get; set; } = "";
}

/// <summary>The rows of <see cref="MapData"/>.</summary>
[ProtoContract]
public class MapDatatable : ConfigTable<MapData>;
