using ProtoBuf;

namespace CustomDataType;

/// <summary>An array of whole numbers that can be absent.</summary>
[ProtoContract]
public class intArray2 : Extensible
{
    [ProtoMember(1)] public List<int> value { get; } = [];
}

/// <summary>An array of ids that can be absent.</summary>
[ProtoContract]
public class longArray2 : Extensible
{
    [ProtoMember(1)] public List<long> value { get; } = [];
}

/// <summary>An array of numbers that can be absent.</summary>
[ProtoContract]
public class floatArray2 : Extensible
{
    [ProtoMember(1)] public List<float> value { get; } = [];
}

/// <summary>An array of texts that can be absent.</summary>
[ProtoContract]
public class stringArray2 : Extensible
{
    [ProtoMember(1)] public List<string> value { get; } = [];
}

/// <summary>An array of flags that can be absent.</summary>
[ProtoContract]
public class boolArray2 : Extensible
{
    [ProtoMember(1)] public List<bool> value { get; } = [];
}

/// <summary>A moment, in parts and as text.</summary>
[ProtoContract]
public class dateTime : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int year { get; set; }
    [ProtoMember(2, IsRequired = true)] public int month { get; set; }
    [ProtoMember(3, IsRequired = true)] public int day { get; set; }
    [ProtoMember(4, IsRequired = true)] public int hour { get; set; }
    [ProtoMember(5, IsRequired = true)] public int minute { get; set; }
    [ProtoMember(6, IsRequired = true)] public int second { get; set; }
    [ProtoMember(7, IsRequired = true)] public string DateString { get; set; } = "";
}
