/*
 * Keeps a gull where it stood at the start and flies it in a circle while the hero is near or a
 * startle lasts. Each frame moves one share, from 0 for sitting to 1 for full flight, and place
 * and wings follow from it. The place is worked out anew from the stored home, so errors don't add
 * up.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A gull that sits about until the hero comes near. Then it circles above its place until nobody is there.</summary>
public sealed class ShyGull : Component
{
    private const float Near = 1.9f, Far = 3.6f;
    private const float RiseSeconds = 1.6f, FallSeconds = 2.4f, RoundSeconds = 5, WingSeconds = 0.13f;

    /// <summary>How high it flies, and how wide its circle is.</summary>
    public float High = 2.4f, Wide = 2.2f;

    private float flownUntil;
    private Vector3 home;
    private Quaternion turn;
    private bool isUp;
    private float rise;
    private float way;
    private ModelRenderer? body;
    private Model? sitting, wingsUp, wingsDown;

    /// <summary>Something startles it, and it stays in the air for so long.</summary>
    public void Startle(float seconds) => flownUntil = Time.Seconds + seconds;

    protected override void OnStarted()
    {
        (home, turn) = (Object.Position, Object.Rotation);
        (sitting, wingsUp, wingsDown) = (Resources.Load<Model>("models/gull"), Resources.Load<Model>("models/gull-up"), Resources.Load<Model>("models/gull-down"));
        body = Object.GetOrAddComponent<ModelRenderer>();
        body.Model = sitting;
    }

    protected override void OnFrame()
    {
        var hero = ThirdCamera.instance.Alive()?._MainPlayer;
        var far = hero == null ? float.MaxValue : Vector3.Distance(hero.Position with { Y = home.Y }, home);
        // Two distances stop it from dithering: with the hero 3 away, a sitting gull stays down
        // and a flying one stays up.
        isUp = far < (isUp ? Far : Near) || Time.Seconds < flownUntil;
        if (!isUp && rise == 0)
            return;
        rise = Math.Clamp(rise + Time.Delta / (isUp ? RiseSeconds : -FallSeconds), 0, 1);
        if (rise == 0)
        {
            (Object.Position, Object.Rotation, way) = (home, turn, 0);
            Show(sitting);
            return;
        }

        way += Time.Delta / RoundSeconds;
        var share = Maths.Smooth(rise);
        var (sin, cos) = MathF.SinCos(way * MathF.Tau);
        // With 1 - cos the round begins at home and reaches 2 * Wide from it; as the share shrinks
        // to 0, it lands at home from wherever it is.
        var next = home + Vector3.Transform(new Vector3(1 - cos, 0, sin) * Wide, turn) * share + new Vector3(0, High * share, 0);
        // This needs the old position, so it comes before the move; a step of almost nothing gives
        // no direction to look in.
        if (Vector3.DistanceSquared(next, Object.Position) > 1e-8f)
            Object.LookAt(next + (next - Object.Position) with { Y = 0 });
        Object.Position = next;

        // High above it mostly glides.
        var isBeating = rise < 1 || way % 1 < 0.3f;
        Show(isBeating && Time.Seconds % (2 * WingSeconds) < WingSeconds ? wingsDown : wingsUp);
    }

    private void Show(Model? model)
    {
        if (body != null)
            body.Model = model;
    }
}
