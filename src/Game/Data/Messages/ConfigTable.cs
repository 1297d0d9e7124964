using ProtoBuf;

namespace PB_Datas;

/// <summary>A row of a game-design table that comes as a protobuf message. Its id is always field 1.</summary>
public abstract class ConfigRow : Extensible
{
    public int ID { get; set; }
}

/// <summary>A whole game-design table as the config bundle holds it.</summary>
public abstract class ConfigTable<TRow> : Extensible where TRow : ConfigRow
{
    public string tname { get; set; } = "";
    public List<TRow> tlist { get; } = [];
}
