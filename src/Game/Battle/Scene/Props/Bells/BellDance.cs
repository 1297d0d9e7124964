using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A woken bell only hums, but nobody can keep still who hears it: guests and crowds when it helps the player (<see cref="HomeBell"/>), the first guest after it has woken as he comes,
/// and people on the square.
/// </summary>
public sealed class BellDance : Component
{
    /// <summary>A few steps that everybody in the harbour knows, if they are built for them. All others hop from one foot to the other.</summary>
    public const string Steps = "jig";

    internal const string Hum = "Sound/Bells/hum-";
    private const string Notes = "Effect/Prefabs/Gear/band";
    private const float Step = 0.39f, NoteSeconds = 2;
    private const int Round = 5;

    /// <summary>How high he hops, and how far to the side, as shares of his height.</summary>
    private const float High = 0.11f, Aside = 0.13f;

    /// <summary>Where nobody can do anything else all of them do it: so many times as high, and with their whole bodies.</summary>
    private const float InEarnest = 1.8f;

    /// <summary>Then they are so many times as large, guests less so, and stretch and squat with each step: one sees at a glance who dances.</summary>
    private const float Swells = 1.4f, GuestSwells = 1.12f, Squats = 0.14f;

    /// <summary>Nobody becomes taller than this, and all make room for each other: so much, in their widths, and so fast.</summary>
    private const float Tallest = 1.2f, Elbows = 1.6f, MakesRoom = 3;

    /// <summary>Each round begins with a turn about himself; then he sways so many degrees to each side.</summary>
    private const float Sways = 32;

    private float begun, until;
    private int step;
    private bool isHeard, isInEarnest;
    private float looked;
    private CharacterState? foe;
    private ModelRenderer[] skins = [];

    /// <param name="isHeard">Of many who dance to one bell one hears it once, and sees notes at one.</param>
    /// <param name="isInEarnest">They have to, and do nothing else.</param>
    public static void Begin(SceneObject guest, float seconds, bool isHeard = true, bool isInEarnest = false)
    {
        var made = guest.GetOrAddComponent<BellDance>();
        if (made.until < Time.Seconds)
            (made.begun, made.step, made.looked) = (Time.Seconds, 0, guest.Angles.Y);
        (made.until, made.isHeard, made.isInEarnest, made.foe) = (Time.Seconds + seconds, isHeard, isInEarnest, guest.GetComponent<CharacterState>());
        made.skins = isInEarnest ? [.. guest.GetComponentsBelow<ModelRenderer>()] : [];
    }

    /// <summary>How far round he is seen after so many seconds.</summary>
    public static float Turned(float since)
    {
        var (at, whole) = ((since / Step) % Round, 360f);
        return at < 2 ? whole * at / 2 : Sways * MathF.Sin(at * MathF.PI);
    }

    protected override void OnFrame()
    {
        if (Time.Seconds >= until || GetComponent<CharacterState>() is { isDie: true })
        {
            Destroy();
            return;
        }

        if (isInEarnest)
            DanceInEarnest(Time.Seconds - begun);
        if (Time.Seconds >= begun + step * Step)
            TakeStep();
    }

    protected override void OnDestroyed()
    {
        foreach (var skin in skins)
            skin.Alive()?.Shape = null;
    }

    /// <summary>Whoever lies there is on their feet at once.</summary>
    private void DanceInEarnest(float since)
    {
        const float fast = 6;
        Object.Angles = Object.Angles with { Y = looked + Turned(since) };
        foe.Alive()?.Lean(Vector3.UnitZ, 0);
        MakeRoom();
        var size = Maths.Lerp(1, foe.Alive()?.state == Modestatus.Boss ? GuestSwells : Math.Clamp(Tallest / ThirdCamera.HeightOf(Object), 1, Swells), Math.Min(1, Math.Min(since, until - Time.Seconds) * fast));
        var beat = 1 + Squats * MathF.Sin(since / Step * MathF.Tau);
        foreach (var skin in skins)
            skin.Alive()?.Shape = Matrix4x4.CreateScale(size / beat, size * beat, size / beat);
    }

    /// <summary>However close they stood, each is seen to dance.</summary>
    private void MakeRoom()
    {
        if (foe.Alive() is not { state: not Modestatus.Boss, pm: { } feet } own || SceneBaseManager.instance.Alive() is not { } scene)
            return;
        var way = Vector3.Zero;
        foreach (var other in scene.enemy)
        {
            if (other == own || !other.IsStanding() || BattleUtil.Flat(Object.Position - other.Object.Position) is var off && off.Length() is var far && (far < 0.01f || far > Elbows * (Bodies.GirthOf(own) + Bodies.GirthOf(other))))
                continue;
            way += off / far;
        }

        if (way.Length() > 0.1f)
            feet.FastMove(Vector3.Normalize(way) * (MakesRoom * Time.Delta), false);
    }

    private void TakeStep()
    {
        if (step % Round == 0)
        {
            GetComponent<ModelRenderer>().Alive()?.Act(Steps);
            if (isHeard)
                ShowNotes(); // of many rings one sees none
        }

        if (isHeard && step % 2 == 0)
            AudioController.Instance.PlayUISound(Hum + (step / 2 % Math.Max(1, StoryRules.BellsAwake) + 1), false, false);
        var tall = ThirdCamera.HeightOf(Object) * (isInEarnest ? InEarnest : 1);
        foreach (var skin in Object.GetComponentsBelow<ModelRenderer>())
            skin.Shake(Object.Right * (tall * (step % 2 == 0 ? Aside : -Aside)), 0.001f, tall * High);
        step++;
    }

    /// <summary>Whoever sees him sees them: his entrance has a camera of its own.</summary>
    private void ShowNotes()
    {
        if (Resources.Load<SceneObject>(Notes)?.Copy(Object.Parent) is not { } notes)
            return;
        notes.Position = Object.Position;
        foreach (var part in notes.GetComponentsBelow<EffectPlayer>(withInactive: true))
            part.Object.Layer = Object.Layer;
        notes.Destroy(NoteSeconds);
    }
}
