using ProtoBuf;

namespace PB_StageDatas;

/// <summary>The scripted content of one stage, as the map editor saves it.</summary>
[ProtoContract]
public class MapEditConfigData : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int ID { get; set; }
    [ProtoMember(2)] public List<CameraFollowInfo> CamInfo { get; } = [];
    [ProtoMember(3)] public PlayerPlaceInfo? PlayerData { get; set; }
    [ProtoMember(4)] public List<MonsterGroupInfo> monsterDatas { get; } = [];
    [ProtoMember(5)] public List<SurveyedAreaInfo> surveyedAreaDatas { get; } = [];
    [ProtoMember(6)] public List<TimmerInfo> TimmerDatas { get; } = [];
    [ProtoMember(7)] public List<TriggerInfo> triggerDatas { get; } = [];
    [ProtoMember(8)] public List<ValueInfo> valueDatas { get; } = [];
    [ProtoMember(9)] public List<PointInfo> pointDatas { get; } = [];
    [ProtoMember(10)] public List<TowerPlaceInfo> towerDatas { get; } = [];
    [ProtoMember(11)] public List<CameraPathData> cinemaDatas { get; } = [];
    [ProtoMember(12)] public List<PathInfo> pathDatas { get; } = [];
    [ProtoMember(13)] public int autoPathFindingPathId { get; set; }
    [ProtoMember(14)] public List<StarValueInfo> starValues { get; } = [];
    [ProtoMember(15)] public List<DoorInfo> doors { get; } = [];
    [ProtoMember(16)] public List<ClientCharacterPlaceInfo> clientCharacters { get; } = [];
    [ProtoMember(17)] public List<StageStarDesInfo> starDess { get; } = [];
    [ProtoMember(18)] public List<MoveDirectionGuidData> directionGuidDatas { get; } = [];
    [ProtoMember(19)] public List<ArmyGridPlaceInfo> armys { get; } = [];
    [ProtoMember(20)] public List<WorldPointInfo> worldPointDatas { get; } = [];
    [ProtoMember(21)] public List<PointInfoArray> pointArray { get; } = [];
    [ProtoMember(22)] public List<MonsterGroupArray> monsterGroupArray { get; } = [];
    [ProtoMember(23)] public List<ObstacleInfo> obstacles { get; } = [];
    [ProtoMember(24)] public List<FloatValueInfo> floatValues { get; } = [];
    [ProtoMember(25)] public List<BoolValueInfo> boolValues { get; } = [];
}

/// <summary>A named point. In the lists of paths and point sets only its id counts.</summary>
[ProtoContract]
public class PointInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3)] public MP_Vector3? position { get; set; }
    [ProtoMember(4)] public MP_Vector3? rotation { get; set; }
    [ProtoMember(5)] public float speed { get; set; }
    [ProtoMember(6)] public float stayTime { get; set; }
    [ProtoMember(7)] public int weight { get; set; } = 10;
}

/// <summary>A way through points.</summary>
[ProtoContract]
public class PathInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3, IsRequired = true)] public int pathType { get; set; } // a LOOP_TYPE
    [ProtoMember(4)] public List<PointInfo> points { get; } = [];
    [ProtoMember(5)] public bool isAutoPathFindingPath { get; set; }
}

/// <summary>Points to choose from.</summary>
[ProtoContract]
public class PointInfoArray : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3)] public List<PointInfo> points { get; } = [];
}

/// <summary>Monster groups to choose from.</summary>
[ProtoContract]
public class MonsterGroupArray : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string name { get; set; } = "";
    [ProtoMember(3)] public List<int> groupIds { get; } = [];
}

/// <summary>A whole number that triggers test and change.</summary>
[ProtoContract]
public class ValueInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3, IsRequired = true)] public int type { get; set; }
    [ProtoMember(4, IsRequired = true)] public int defaultValue { get; set; }
    [ProtoMember(5)] public int maxValue { get; set; } // told with each change; no limit
}

/// <summary>A number that triggers test and change.</summary>
[ProtoContract]
public class FloatValueInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3, IsRequired = true)] public float defaultValue { get; set; }
    [ProtoMember(4)] public float maxValue { get; set; } // told with each change; no limit
}

/// <summary>A flag that triggers test and change.</summary>
[ProtoContract]
public class BoolValueInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3, IsRequired = true)] public bool defaultValue { get; set; }
}

/// <summary>A timer that an action starts.</summary>
[ProtoContract]
public class TimmerInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3, IsRequired = true)] public float time { get; set; } // seconds, also before the first time
    [ProtoMember(4, IsRequired = true)] public int repeatType { get; set; } // a TIMMER_REPEAT_TYPE
    [ProtoMember(5, IsRequired = true)] public int repeatTimes { get; set; }
}

/// <summary>A zone that reports who enters it: a circle, or a square given by its corners.</summary>
[ProtoContract]
public class SurveyedAreaInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public string? name { get; set; }
    [ProtoMember(3, IsRequired = true)] public int type { get; set; } // a SURVEYED_AREA_TYPE
    [ProtoMember(4)] public MP_Vector3? position { get; set; }
    [ProtoMember(5, IsRequired = true)] public float radius { get; set; }
    [ProtoMember(6)] public MP_Vector3? pointLeftTop { get; set; }
    [ProtoMember(7)] public MP_Vector3? pointRightTop { get; set; }
    [ProtoMember(8)] public MP_Vector3? pointLeftBottom { get; set; }
    [ProtoMember(9)] public MP_Vector3? pointRightBottom { get; set; }
    [ProtoMember(10)] public int funId { get; set; }
}

/// <summary>A door that opens and closes during the stage.</summary>
[ProtoContract]
public class DoorInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2, IsRequired = true)] public int state { get; set; } // 1: shown
    [ProtoMember(3)] public MP_Vector3? position { get; set; }
    [ProtoMember(4)] public MP_Vector3? rotation { get; set; }
    [ProtoMember(5)] public MP_Vector3? scale { get; set; }
    [ProtoMember(6, IsRequired = true)] public int flag { get; set; }
    [ProtoMember(7)] public string name { get; set; } = "";
    [ProtoMember(8)] public string modelName { get; set; } = ""; // a model among the scene effects
}

/// <summary>An obstacle that an action puts in the way.</summary>
[ProtoContract]
public class ObstacleInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2)] public int type { get; set; }
    [ProtoMember(3)] public string name { get; set; } = "";
    [ProtoMember(4)] public MP_Vector3? pos { get; set; }
    [ProtoMember(5)] public MP_Vector3? rot { get; set; }
    [ProtoMember(6)] public MP_Vector3? colliderSize { get; set; } // what it blocks for walkers
    [ProtoMember(7)] public MP_Vector3? modelSize { get; set; }
}

/// <summary>A position, a size, a scale or angles in degrees.</summary>
[ProtoContract]
public class MP_Vector3 : Extensible
{
    [ProtoMember(1, IsRequired = true)] public float x { get; set; }
    [ProtoMember(2, IsRequired = true)] public float y { get; set; }
    [ProtoMember(3, IsRequired = true)] public float z { get; set; }
}

/// <summary>Names one object of the stage.</summary>
[ProtoContract]
public class TriggerTargetInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2, IsRequired = true)] public int type { get; set; } // a TriggerTargetType
}
