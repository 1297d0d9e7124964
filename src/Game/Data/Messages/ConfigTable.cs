using ProtoBuf;

namespace PB_Datas;

/// <summary>A row of a game-design table that comes as a protobuf message.</summary>
public abstract class ConfigRow : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; }
}

/// <summary>A whole game-design table as the config bundle holds it.</summary>
public abstract class ConfigTable<TRow> : Extensible where TRow : ConfigRow
{
    [ProtoMember(1)] public string tname { get; set; } = "";
    [ProtoMember(2)] public List<TRow> tlist { get; } = [];
}
