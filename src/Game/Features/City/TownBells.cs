using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The nine bells over the square. Each is of grey stone, and golden from its rim upwards as far as it has woken. Those that are awake hum their tune
/// each full hour; it lacks its last note until the tenth hangs there.
/// </summary>
internal sealed class TownBells : Component
{
    private const string Frame = "models/town_bells", Bell = "models/town_bell", Hum = "Sound/Bells/hum-", Ringing = "Sound/Bells/ring-";

    /// <summary>Their beam stands behind the fountain. It rises towards its middle.</summary>
    private const float X = 32, Z = 36.4f, Height = 3.52f, Falls = 0.0155f, Apart = 1.08f;

    /// <summary>The masts stand a little deeper than the ground: higher up the bells would hang behind the player's money.</summary>
    private const float Sunk = 0.3f;

    /// <summary>Half the thickness of the beam, and a little.</summary>
    private const float Beam = 0.16f;

    private const float LookPeriod = 0.05f;

    /// <summary>Units are drawn smaller than they are written, and the bells are large.</summary>
    private const float Written = 0.47f, Large = 1.85f;

    /// <summary>How far below its hook a bell's rim and its crown are, in its model.</summary>
    private const float Rim = -1.01f * Written, Crown = -0.12f * Written;

    /// <summary>How long a bell takes to swing to and fro, and until it rests again.</summary>
    private const float SwingSeconds = 1.9f, RestsIn = 5;

    /// <summary>The wind rocks those that are awake.</summary>
    private const float Rocks = 2.5f, RockSeconds = 4.2f;

    private const float Stroke = 30, NoteSeconds = 0.45f;

    /// <summary>A chapter's guests gild its rim: one still sees at once that it sleeps. The rest of the grey falls off when it wakes.</summary>
    private const float Asleep = 0.36f;

    /// <summary>Gulls like a bell that hums: besides the first two, one sits on the beam for each. When a bell swings they fly up.</summary>
    private const int FirstGulls = 2;
    private const float Startled = 5;

    private readonly List<ModelRenderer> bells = [];
    private readonly List<(float At, float Degrees)> strokes = [];
    private readonly List<ShyGull> gulls = [];
    private int hour;
    private bool isSeen;

    public static TownBells? Instance { get; private set; }

    public bool IsHung => bells.Count > 0;

    /// <summary>How much of the last news one has seen, from 0 to 1.</summary>
    public float Told { get; set; }

    /// <summary>Hangs them up, once the town is there.</summary>
    public static void HangUp()
    {
        if (GameLibrary.IsMajorScene() && Instance.Alive() is null)
            new SceneObject(nameof(TownBells)).AddComponent<TownBells>();
    }

    /// <summary>The middle of a bell, counted from 1.</summary>
    public Vector3 PlaceOf(int bell) => bells[Math.Clamp(bell, 1, bells.Count) - 1].Object.Position + new Vector3(0, (Rim + Crown) / 2 * Large, 0);

    /// <summary>Somebody pulls its rope, or it stirs by itself.</summary>
    public void Pull(int bell, float degrees = Stroke) => strokes[bell - 1] = (Time.RealSeconds, degrees);

    /// <summary>One after the other they hum, or ring, what they have of their tune.</summary>
    /// <returns>How long that takes.</returns>
    public float Play()
    {
        var notes = 0;
        for (var bell = 1; bell <= bells.Count; bell++)
        {
            if (Bells.ShareOf(bell) < 1)
                continue;
            var next = bell;
            CallLaterInRealTime(() => Sound(next), notes++ * NoteSeconds);
        }

        return notes * NoteSeconds;
    }

    /// <summary>A bell swings, and one hears its note.</summary>
    public void Sound(int bell)
    {
        Pull(bell);
        foreach (var gull in gulls)
            gull.Startle(Startled);
        AudioController.Instance.PlayUISound((Bells.Ring ? Ringing : Hum) + bell, true, false);
    }

    protected override void OnCreated()
    {
        (Instance, hour) = (this, Time.Now.Hour);
        Object.Position = CreatePeople.OnGround(new Vector3(X, 0, Z)) - new Vector3(0, Sunk, 0);
        if (Resources.Load<Model>(Frame) is { } frame)
        {
            var beam = new SceneObject("Beam");
            beam.SetParent(Object, Keep.Nothing);
            beam.LocalScale = new Vector3(1 / Written);
            beam.AddComponent<ModelRenderer>().Model = frame;
        }

        var count = Bells.Count + (Bells.Ring ? 1 : 0);
        for (var i = 0; i < count && Resources.Load<Model>(Bell) is { } looks; i++)
        {
            var aside = (i - (count - 1) / 2f) * Apart;
            var bell = new SceneObject("Bell" + (i + 1));
            bell.SetParent(Object, Keep.Nothing);
            (bell.LocalPosition, bell.LocalScale) = (new Vector3(aside, Height - Falls * aside * aside, 0), new Vector3(Large));
            bells.Add(bell.AddComponent<ModelRenderer>());
            bells[i].Model = looks;
            strokes.Add((float.NegativeInfinity, 0));
        }

        for (var i = 0; i < Math.Min(FirstGulls + Bells.Awake, count - 1); i++)
        {
            var aside = ((i * 5 + 1) % (count - 1) + 0.5f - (count - 1) / 2f) * Apart; // between two bells, here and there
            var gull = new SceneObject("Gull");
            gull.SetParent(Object, Keep.Nothing);
            (gull.LocalPosition, gull.LocalRotation) = (new Vector3(aside, Height + Beam - Falls * aside * aside, 0), Maths.Turn(i * 140, Vector3.UnitY));
            gulls.Add(gull.AddComponent<ShyGull>());
        }

        Chatter.Gather(Object);
        CallEvery(Look, 0, LookPeriod);
    }

    protected override void OnFrame()
    {
        if (!isSeen && Bells.HasNews && !Bells.IsNewlyAwake /* their photograph comes first */ && !Global.IsCloseBranchGuide && Control.GetUIObject(UIPanelID.UIBells) == null)
            isSeen = Homecoming.Await();
        for (var i = 0; i < bells.Count; i++)
        {
            var (before, now) = (Bells.ShareOf(i + 1, isBefore: true), Bells.ShareOf(i + 1));
            var share = float.Lerp(Golden(before), Golden(now), Told);
            bells[i].Stone = share < 1 ? 1 : 0;
            bells[i].StoneFrom = float.Lerp(Rim, Crown, share);
            var (age, degrees) = (Time.RealSeconds - strokes[i].At, strokes[i].Degrees);
            var swing = degrees * MathF.Exp(-age / RestsIn * 3) * MathF.Sin(age / SwingSeconds * MathF.Tau);
            var rocks = share == 1 ? Rocks * MathF.Sin(Time.RealSeconds / RockSeconds * MathF.Tau + i) : 0;
            bells[i].Object.LocalRotation = Maths.Turn(float.IsFinite(age) ? swing + rocks : rocks, Vector3.UnitX);
        }
    }

    private static float Golden(float share) => share < 1 ? share * Asleep : 1;

    private void Look()
    {
        if (Bells.HasNews && !Global.IsCloseBranchGuide && CheckSubline.IsFree && Control.GetUIObject(UIPanelID.UIBells) == null)
            Control.ShowGUI(UIPanelID.UIBells);
        if (Time.Now.Hour == hour)
            return;
        hour = Time.Now.Hour;
        Play();
    }
}
