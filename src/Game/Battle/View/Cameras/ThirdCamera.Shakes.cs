using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A blow is felt as one jolt, and as the same share of the picture however near it is: a push one way, or, where something heavy comes down, a shake.
public sealed partial class ThirdCamera
{
    private const float Away = 0.005f, Tilt = 0.001f;

    /// <summary>Strength and seconds of each kind, from 1 on.</summary>
    private static readonly (float Strength, float Seconds)[] Kinds =
        [(1, 0.15f), (2, 0.2f), (3, 0.22f), (4, 0.24f), (5, 0.26f), (10, 0.26f), (20, 0.26f), (30, 0.26f)];

    /// <summary>How much a shake tilts the camera, for each component of its rotation.</summary>
    public float rateX = 2, rateY, rateZ, rateW;

    /// <summary>How soon the picture is back after a push.</summary>
    private const float PushSeconds = 0.18f;

    /// <summary>However heavy the blow, it goes no further than this, as a share of its height.</summary>
    private const float MostPushed = 0.025f;

    /// <summary>A shake that is weaker than this adds nothing to a push: the two would pull the picture to and fro.</summary>
    private const float Heavy = 5;

    /// <summary>So far from its own place the eye is drawn. The spring knows nothing of it, and goes on from there.</summary>
    private Vector3 shaken;

    private Vector3 push;
    private float pushedAt = float.MinValue;
    private float intensity, decay;
    private bool shaking;

    /// <summary>The same, if there is a picture.</summary>
    public static void Shake(int type) => instance.Alive()?.DoShake(type);

    /// <summary>Shakes the picture by one of eight strengths; other numbers do nothing.</summary>
    public void DoShake(int type, float fDelay = 0)
    {
        if (type < 1 || type > Kinds.Length)
            return;
        var (strength, seconds) = Kinds[type - 1];
        StartRoutine(WaitShake(strength, seconds, fDelay));
    }

    /// <summary>Shakes it now. A shake on top of another replaces its strength.</summary>
    public void DoShake1(float intesityArg, float lastTime)
    {
        if (intesityArg >= Heavy || Time.RealSeconds >= pushedAt + PushSeconds)
            (intensity, decay, shaking) = (intesityArg, intesityArg / lastTime, true);
    }

    /// <summary>A blow takes the picture along, so far at once; then it comes back. The strongest counts.</summary>
    /// <param name="nearer">So much nearer it is, too.</param>
    public void Push(Vector3 way, float nearer = 0)
    {
        way = Maths.MoveTowards(Vector3.Zero, way + Object.Forward * nearer, MostPushed * 2 * HalfHeight * (_distanceToPlayer + back));
        if (way.LengthSquared() > Pushed.LengthSquared())
            (push, pushedAt, shaking) = (way, Time.RealSeconds, shaking && intensity >= Heavy);
    }

    private Vector3 Pushed
    {
        get
        {
            var left = Math.Clamp(1 - (Time.RealSeconds - pushedAt) / PushSeconds, 0, 1);
            return push * (left * left);
        }
    }

    private IEnumerator WaitShake(float intesityArg, float lastTime, float fDelay)
    {
        yield return Wait.Seconds(fDelay);
        DoShake1(intesityArg, lastTime);
    }

    private void Shake()
    {
        if (Time.Delta > 0)
            shaken = Pushed + Shaking();
        Object.Position += shaken;
    }

    private Vector3 Shaking()
    {
        shaking &= intensity > 0;
        if (!shaking)
            return Vector3.Zero;
        var away = Looks.InBall() * intensity * Away;
        var calm = Object.Rotation; // it looks at the hero anew in each frame, perhaps at another picture
        Object.Rotation = new Quaternion(calm.X + Tilted(rateX), calm.Y + Tilted(rateY), calm.Z + Tilted(rateZ), calm.W + Tilted(rateW));
        intensity -= decay * PictureDelta; // no longer than ever while time goes slowly
        return away;
    }

    /// <summary>Through a longer lens the same tilt would throw the picture further.</summary>
    private float Tilted(float rate) => rate == 0 ? 0 : Looks.Range(-intensity, intensity) * Tilt * rate * (usualLens > 0 ? MathF.Min(1, m_Camera!.FieldOfView / usualLens) : 1);
}
