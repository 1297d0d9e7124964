using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Boots with nobody in them march in before a guest who calls out to them. Once he has another word for them one of the two salutes, and they march on.</summary>
internal sealed class OnParade : Component
{
    public const string Boot = "wet_boot";

    /// <summary>They pass close before his feet, as any nearer to the eye the words would lie on them, and halt under his eyes.</summary>
    private const float Size = 1.05f, Apart = 0.22f, BeforeGuest = 0.5f, PastGuest = 1.02f;

    /// <summary>They come from so far away, and are gone as far behind him.</summary>
    private const float Far = 4.5f;

    private const float Step = 0.36f, StepSeconds = 0.15f, High = 0.2f;

    /// <summary>A hand would be at a forehead: so high the boot goes, so far it leans, and so long it stays there, once he has said who they are.</summary>
    private const float Forehead = 0.7f, Leans = 50, Waits = 0.7f, Lifts = 0.18f, Salutes = 1.5f;

    private readonly SceneObject[] boots = new SceneObject[2];
    private Vector3 start, way, into;
    private float begun, saluted = float.PositiveInfinity, left = float.PositiveInfinity;
    private bool hasStamped;

    public static OnParade Begin(ModelRenderer guest, Vector3 into)
    {
        var made = new SceneObject(nameof(OnParade), guest.Object.Parent).AddComponent<OnParade>();
        var right = Maths.RightOf(into);
        (made.way, made.into, made.begun) = (Vector3.Dot(guest.Eyes.Way, right) < 0 ? -right : right, into, Time.RealSeconds);
        made.start = guest.Foot - into * BeforeGuest + made.way * (PastGuest - Far);
        for (var n = 0; n < made.boots.Length; n++)
            made.boots[n] = new SceneObject("Boot", made.Object) { LocalScale = new Vector3(Size) }.LookLike(Boot);
        made.OnLateFrame();
        return made;
    }

    public void Salute() => saluted = MathF.Min(saluted, Time.RealSeconds + Waits);

    /// <summary>Nobody speaks to them any more.</summary>
    public void GoOn() => left = MathF.Min(left, Time.RealSeconds);

    protected override void OnLateFrame()
    {
        var now = Time.RealSeconds;
        if (now > saluted + Salutes)
            GoOn();
        var hasLeft = now > left;
        var (since, from) = hasLeft ? (now - left, Far) : (now - begun, 0);
        if (hasLeft && since > Far / Step * StepSeconds)
        {
            Object.Destroy();
            return;
        }

        for (var n = 0; n < boots.Length; n++)
        {
            var (walked, lift) = Walk(since / StepSeconds, n);
            boots[n].Position = start + way * (from + walked) + into * (n * Apart) + Vector3.UnitY * lift;
            boots[n].Rotation = Maths.LookRotation(way, Vector3.UnitY);
        }

        if (!hasLeft && now > saluted)
            Lift(now - saluted);
    }

    /// <summary>Left, right, left: each makes two steps at once while the other stands, and both halt side by side.</summary>
    private static (float Walked, float Lift) Walk(float steps, int boot)
    {
        var own = (steps + boot) / 2;
        var (done, share) = ((int)own, Math.Min(1, (own - (int)own) * 2));
        var (back, ahead) = (Place(done), Place(done + 1));
        return (Maths.Lerp(back, ahead, share), back == ahead ? 0 : High * MathF.Sin(MathF.PI * share));

        float Place(int times) => Math.Clamp((2 * times - boot) * Step, 0, Far);
    }

    private void Lift(float since)
    {
        var up = Maths.Smooth(Math.Min(1, since / Lifts)) * (1 - Maths.Smooth(Math.Clamp((since - Salutes + 2 * Lifts) / Lifts, 0, 1)));
        boots[0].Position += Vector3.UnitY * (Forehead * up);
        boots[0].Rotation *= Maths.Turn(-Leans * up, Vector3.UnitX);
        if (hasStamped || since < Salutes - Lifts)
            return;
        hasStamped = true;
        Rolling.Dust(boots[0].Position);
    }
}
