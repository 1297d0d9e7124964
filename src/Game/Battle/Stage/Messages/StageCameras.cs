using ProtoBuf;

namespace PB_StageDatas;

/// <summary>How a camera follows its target.</summary>
[ProtoContract]
public class CameraFollowInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int id { get; set; }
    [ProtoMember(2, IsRequired = true)] public float height { get; set; }
    [ProtoMember(3, IsRequired = true)] public float distance { get; set; }
    [ProtoMember(4, IsRequired = true)] public float rotationY { get; set; }
    [ProtoMember(5)] public MP_Vector3? targetPos { get; set; }
    [ProtoMember(6, IsRequired = true)] public float fov { get; set; }
    [ProtoMember(7)] public float near { get; set; }
    [ProtoMember(8)] public float far { get; set; }
    [ProtoMember(9)] public float fadeTime { get; set; }
    [ProtoMember(10)] public float dragFov { get; set; }
    [ProtoMember(11)] public float autoHeight { get; set; }
    [ProtoMember(12)] public bool applyTargetPos { get; set; }
    [ProtoMember(13)] public float shiftSpeedFactor { get; set; } = 5;
}

/// <summary>The way of a camera in a film scene, with everything that changes along it.</summary>
[ProtoContract]
public class CameraPathData : Extensible
{
    [ProtoMember(1)] public float transformX { get; set; }
    [ProtoMember(2)] public float transformY { get; set; }
    [ProtoMember(3)] public float transformZ { get; set; }
    [ProtoMember(4)] public int interpolation { get; set; }
    [ProtoMember(5)] public string nextPathName { get; set; } = "";
    [ProtoMember(6)] public bool looped { get; set; }
    [ProtoMember(7)] public CameraPathAnimator? pathAnimator { get; set; }
    [ProtoMember(8)] public List<Point> controlPoint { get; } = [];
    [ProtoMember(9)] public OrientationList? orientationList { get; set; }
    [ProtoMember(10)] public TiltList? tiltList { get; set; }
    [ProtoMember(11)] public EventList? eventList { get; set; }
    [ProtoMember(12)] public FovList? fovList { get; set; }
    [ProtoMember(13)] public SpeedList? speedList { get; set; }
    [ProtoMember(14)] public DelayList? delayList { get; set; }
    [ProtoMember(15)] public string name { get; set; } = "";
    [ProtoMember(16)] public int id { get; set; }
    [ProtoMember(17)] public float fadeTime { get; set; }
}

/// <summary>What moves along a camera path, and how.</summary>
[ProtoContract]
public class CameraPathAnimator : Extensible
{
    [ProtoMember(1)] public string cameraName { get; set; } = "";
    [ProtoMember(2)] public string orientationTargetName { get; set; } = "";
    [ProtoMember(3)] public bool animateSceneObjectInEditor { get; set; }
    [ProtoMember(4)] public bool playOnStart { get; set; }
    [ProtoMember(5)] public int animationMode { get; set; }
    [ProtoMember(6)] public int orientationMode { get; set; }
    [ProtoMember(7)] public bool normalised { get; set; }
    [ProtoMember(8)] public float pathSpeed { get; set; }
    [ProtoMember(9)] public bool isBackGround { get; set; }
    [ProtoMember(10)] public float time { get; set; }
    [ProtoMember(11)] public bool isCameraAnimator { get; set; }
    [ProtoMember(12)] public string CameraAniamtorPath { get; set; } = "";
    [ProtoMember(13)] public bool isCameraAniamtor { get; set; }
    [ProtoMember(14)] public string MainCameraAniamtorPath { get; set; } = "";
}

/// <summary>A control point of a camera path.</summary>
[ProtoContract]
public class Point : Extensible
{
    [ProtoMember(1)] public string customName { get; set; } = "";
    [ProtoMember(2)] public int index { get; set; }
    [ProtoMember(3)] public float percentage { get; set; }
    [ProtoMember(4)] public float normalisedPercentage { get; set; }
    [ProtoMember(5)] public float positionX { get; set; }
    [ProtoMember(6)] public float positionY { get; set; }
    [ProtoMember(7)] public float positionZ { get; set; }
    [ProtoMember(8)] public bool splitControlPoints { get; set; }
    [ProtoMember(9)] public float forwardControlPointX { get; set; }
    [ProtoMember(10)] public float forwardControlPointY { get; set; }
    [ProtoMember(11)] public float forwardControlPointZ { get; set; }
    [ProtoMember(12)] public float backwardControlPointX { get; set; }
    [ProtoMember(13)] public float backwardControlPointY { get; set; }
    [ProtoMember(14)] public float backwardControlPointZ { get; set; }
}

/// <summary>The place on a camera path where a value applies.</summary>
[ProtoContract]
public class PathPoint : Extensible
{
    [ProtoMember(1)] public int positionModes { get; set; }
    [ProtoMember(2)] public string customName { get; set; } = "";
    [ProtoMember(3)] public float percent { get; set; }
    [ProtoMember(4)] public float animationPercentage { get; set; }
    [ProtoMember(5)] public int pointIndex { get; set; }
    [ProtoMember(6)] public int index { get; set; }
    [ProtoMember(7)] public int cpointA_Index { get; set; }
    [ProtoMember(8)] public int cpointB_Index { get; set; }
    [ProtoMember(9)] public float curvePercentage { get; set; }
    [ProtoMember(10)] public float worldPositionX { get; set; }
    [ProtoMember(11)] public float worldPositionY { get; set; }
    [ProtoMember(12)] public float worldPositionZ { get; set; }
    [ProtoMember(13)] public bool lockPoint { get; set; }
}

/// <summary>Where the camera looks along its path.</summary>
[ProtoContract]
public class OrientationList : Extensible
{
    [ProtoMember(1)] public List<OrientationData> list { get; } = [];
}

/// <summary>A direction at one place of a camera path.</summary>
[ProtoContract]
public class OrientationData : Extensible
{
    [ProtoMember(1)] public PathPoint? list { get; set; }
    [ProtoMember(2)] public float rotationX { get; set; }
    [ProtoMember(3)] public float rotationY { get; set; }
    [ProtoMember(4)] public float rotationZ { get; set; }
    [ProtoMember(5)] public float rotationW { get; set; }
    [ProtoMember(6)] public string lookAtObjName { get; set; } = "";
}

/// <summary>How the camera tilts along its path.</summary>
[ProtoContract]
public class TiltList : Extensible
{
    [ProtoMember(1)] public List<TiltData> list { get; } = [];
}

/// <summary>The tilt at one place of a camera path.</summary>
[ProtoContract]
public class TiltData : Extensible
{
    [ProtoMember(1)] public PathPoint? list { get; set; }
    [ProtoMember(2)] public float tilt { get; set; }
}

/// <summary>How the field of view changes along a camera path.</summary>
[ProtoContract]
public class FovList : Extensible
{
    [ProtoMember(1)] public List<FovData> list { get; } = [];
}

/// <summary>The field of view at one place of a camera path.</summary>
[ProtoContract]
public class FovData : Extensible
{
    [ProtoMember(1)] public PathPoint? list { get; set; }
    [ProtoMember(2)] public float fov { get; set; }
}

/// <summary>How the speed changes along a camera path.</summary>
[ProtoContract]
public class SpeedList : Extensible
{
    [ProtoMember(1)] public List<SpeedData> list { get; } = [];
}

/// <summary>The speed at one place of a camera path.</summary>
[ProtoContract]
public class SpeedData : Extensible
{
    [ProtoMember(1)] public PathPoint? list { get; set; }
    [ProtoMember(2)] public float speed { get; set; }
}

/// <summary>Where the camera rests on its path.</summary>
[ProtoContract]
public class DelayList : Extensible
{
    [ProtoMember(1)] public List<DelayData> delayList { get; } = [];
}

/// <summary>A rest at one place of a camera path.</summary>
[ProtoContract]
public class DelayData : Extensible
{
    [ProtoMember(1)] public PathPoint? list { get; set; }
    [ProtoMember(2)] public float time { get; set; }
    [ProtoMember(3)] public float introStartEasePercentage { get; set; }
    [ProtoMember(4)] public float outroEndEasePercentage { get; set; }
    [ProtoMember(5)] public List<AnimationCurve> animationCurve { get; } = [];
}

/// <summary>A key of an easing curve.</summary>
[ProtoContract]
public class AnimationCurve : Extensible
{
    [ProtoMember(1)] public string name { get; set; } = "";
    [ProtoMember(2)] public float inTangent { get; set; }
    [ProtoMember(3)] public float outTangent { get; set; }
    [ProtoMember(4)] public float time { get; set; }
    [ProtoMember(5)] public float value { get; set; }
}

/// <summary>What happens along a camera path.</summary>
[ProtoContract]
public class EventList : Extensible
{
    [ProtoMember(1)] public List<EventData> list { get; } = [];
}

/// <summary>What happens at one place of a camera path: triggers, actions and a call.</summary>
[ProtoContract]
public class EventData : Extensible
{
    [ProtoMember(1)] public PathPoint? list { get; set; }
    [ProtoMember(2)] public int type { get; set; }
    [ProtoMember(3)] public List<CPD_TriggerData> triggerData { get; } = [];
    [ProtoMember(4)] public List<ActionData> actionData { get; } = [];
    [ProtoMember(5)] public string targetName { get; set; } = "";
    [ProtoMember(6)] public string methodName { get; set; } = "";
    [ProtoMember(7)] public string methodArgument { get; set; } = "";
    [ProtoMember(8)] public int argumentType { get; set; }
}

/// <summary>A trigger that a camera path sets off.</summary>
[ProtoContract]
public class CPD_TriggerData : Extensible
{
    [ProtoMember(1)] public int triggerID { get; set; }
    [ProtoMember(2)] public float triggerTime { get; set; }
}

/// <summary>An action that a camera path runs.</summary>
[ProtoContract]
public class ActionData : Extensible
{
    [ProtoMember(1)] public int actionID { get; set; }
    [ProtoMember(2)] public List<string> actionParam { get; } = [];
    [ProtoMember(3)] public float actionTime { get; set; }
}

/// <summary>How far beside its target a camera looks.</summary>
[ProtoContract]
public class CameraTargetOffsetInfo : Extensible
{
    [ProtoMember(1, IsRequired = true)] public int type { get; set; }
    [ProtoMember(2)] public MP_Vector3? offset { get; set; }
}
