using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The nine bells over the square: grey while they sleep, golden and swinging once awake. Whoever comes home from a victory sees what it did.</summary>
internal sealed class TownBells : Component
{
    private const string Frame = "models/town_bells", Bell = "models/town_bell";

    /// <summary>Their beam stands behind the fountain. It rises towards its middle.</summary>
    private const float X = 32, Z = 36.4f, Height = 3.52f, Falls = 0.0155f, Apart = 1.08f;

    /// <summary>The masts stand a little deeper than the ground: higher up the bells would hang behind the player's money.</summary>
    private const float Sunk = 0.3f;

    /// <summary>Units are drawn smaller than they are written, and the bells are large.</summary>
    private const float AsWritten = 1 / 0.47f, Large = 1.85f;

    /// <summary>Where one looks at them from, and at what.</summary>
    private static readonly Vector3 Eye = new(32, 3.1f, 26.2f), Seen = new(32, 2.35f, Z);

    private const float LookPeriod = 0.05f;

    /// <summary>How far one that is awake swings, in degrees, and how long that takes; one that has just woken a little trembles.</summary>
    private const float Swing = 13, SwingSeconds = 2.6f, Tremble = 9, TrembleSeconds = 0.35f, WakesIn = 1.1f;

    private readonly List<ModelRenderer> bells = [];
    private float newsAt = float.NegativeInfinity;

    public static TownBells? Instance { get; private set; }

    /// <summary>Hangs them up, once the town is there.</summary>
    public static void HangUp()
    {
        if (GameLibrary.IsMajorScene() && Instance.Alive() is null)
            new SceneObject(nameof(TownBells)).AddComponent<TownBells>();
    }

    /// <summary>The camera looks at them, and one sees the last victory wake one.</summary>
    public void Show(Camera camera)
    {
        var ground = Object.Position.Y;
        camera.Object.Position = Eye + new Vector3(0, ground, 0);
        camera.Object.LookAt(Seen + new Vector3(0, ground, 0));
        if (float.IsNegativeInfinity(newsAt))
            newsAt = Time.RealSeconds;
    }

    /// <summary>The news is told.</summary>
    public void Rest()
    {
        newsAt = float.NegativeInfinity;
        Bells.See();
    }

    protected override void OnCreated()
    {
        Instance = this;
        Object.Position = CreatePeople.OnGround(new Vector3(X, 0, Z)) - new Vector3(0, Sunk, 0);
        if (Resources.Load<Model>(Frame) is { } frame)
        {
            var beam = new SceneObject("Beam");
            beam.SetParent(Object, Keep.Nothing);
            beam.LocalScale = new Vector3(AsWritten);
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
        }

        CallEvery(Look, 0, LookPeriod);
    }

    protected override void OnFrame()
    {
        var age = Time.RealSeconds - newsAt;
        for (var i = 0; i < bells.Count; i++)
        {
            var (before, now) = i < Bells.Count ? (Bells.ShareOf(i + 1, isBefore: true), Bells.ShareOf(i + 1)) : (1, 1);
            var share = before + (now - before) * Math.Clamp(age / WakesIn, 0, 1);
            bells[i].Stone = 1 - share;
            var swing = share == 1 ? Swing * Wave(SwingSeconds, i) : 0;
            if (now > before && age >= 0 && share < 1)
                swing += Tremble * Wave(TrembleSeconds, 0);
            bells[i].Object.LocalRotation = Maths.Turn(swing, Vector3.UnitX);
        }
    }

    private static float Wave(float seconds, int place) => MathF.Sin(Time.RealSeconds / seconds * MathF.Tau + place);

    private void Look()
    {
        if (Bells.HasNews && !Global.IsCloseBranchGuide && CheckSubline.IsFree && Control.GetUIObject(UIPanelID.UIBells) == null)
            Control.ShowGUI(UIPanelID.UIBells, EnumOpenUIType.HalfOrChild, false, null);
    }
}
