using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What a bell that has woken at home gives to whoever woke it: it only hums, but no guest of the story can keep still when he hears that. He dances at the end of his
/// entrance, and on into his fight, where one may strike him meanwhile (<see cref="Boss_AI"/>).
/// </summary>
public sealed class BellDance : Component
{
    /// <summary>A few steps that everybody in the harbour knows, if they are built for them. All others hop from one foot to the other.</summary>
    public const string Steps = "jig";

    private const string Hum = "Sound/Bells/hum-", Notes = "Effect/Prefabs/Gear/band";
    private const float Step = 0.39f, NoteSeconds = 2;
    private const int Round = 5;

    /// <summary>How high he hops, and how far to the side, as shares of his height.</summary>
    private const float High = 0.11f, Aside = 0.13f;

    /// <summary>Each round begins with a turn about himself; then he sways so many degrees to each side.</summary>
    private const float Sways = 32;

    private float begun, until;
    private int step;

    public static void Begin(SceneObject guest, float seconds)
    {
        var made = guest.GetOrAddComponent<BellDance>();
        if (made.until < Time.Seconds)
            (made.begun, made.step) = (Time.Seconds, 0);
        made.until = Time.Seconds + seconds;
    }

    /// <summary>How far round he is seen after so many seconds.</summary>
    public static float Turned(float since)
    {
        var (at, whole) = ((since / Step) % Round, 360f);
        return at < 2 ? whole * at / 2 : Sways * MathF.Sin(at * MathF.PI);
    }

    protected override void OnFrame()
    {
        if (Time.Seconds >= until)
            Destroy();
        else if (Time.Seconds >= begun + step * Step)
            TakeStep();
    }

    private void TakeStep()
    {
        if (step % Round == 0)
        {
            GetComponent<ModelRenderer>().Alive()?.Act(Steps);
            ShowNotes();
        }

        if (step % 2 == 0)
            AudioController.Instance.PlayUISound(Hum + (step / 2 % StoryRules.BellsAwake + 1), false, false);
        var tall = ThirdCamera.HeightOf(Object);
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
