using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What one sees on the square after a victory. Whoever came home runs up, the bell over them stirs and sheds some of its grey, and nobody there can keep still when they hear that. Who was the last of a
/// chapter wakes it: that is a night of its own, with lights in all windows, and everybody whom one met on the way.
/// </summary>
internal sealed partial class Homecoming : Component
{
    /// <summary>Where people come together: behind the picture of a bell in the pavement, before the fountain.</summary>
    private static readonly Vector3 Middle = new(31, 0, 28.9f);

    /// <summary>The harbour master, the List, Lost Property, the forge, the shop, the rope, the inn and the post.</summary>
    private static readonly int[] Neighbours = [101, 102, 103, 104, 105, 107, 130, 125];

    private const float Row = 0.85f;

    /// <summary>When a bell stirs, and for how long it turns to gold.</summary>
    private const float Sheds = 0.8f, Wakes = 2.2f, Turns = 1.9f;

    /// <summary>So long one sees who meets on the square, then their bell, and then how they dance to it.</summary>
    private const float Meets = 1.5f, Shines = 1.2f, Dances = 1.9f;

    /// <summary>Who has seen the chapter's bell stir before sees all at once: over those who meet it hangs, and turns a little more golden. Who is in a hurry reads no more than the name.</summary>
    private const float Passing = 2.4f, Again = 3.2f, StirsInPassing = 0.3f, DancesInPassing = 0.7f;

    /// <summary>As soon as the newest is there, whoever came before them says something, and they answer: each is read for so long.</summary>
    private const float Greets = 0.8f, Speaks = 1.75f, Pause = 0.1f;
    private string[] greeting = [];
    private Model?[] greeters = [];

    /// <summary>So many of those who came home before stand to both sides of the player's hero and the newest, the smaller ones first. The others look through between them.</summary>
    private const int InFirstRow = 4, Most = 9;

    /// <summary>The newest comes to the hero's side, and both stand a step before the others: nobody is behind anybody's back. They come from one side, out of the sky, or from the other: never as whoever came before them.</summary>
    private const float FirstRow = 0.3f, HerosStep = -0.35f, NewestStep = -0.6f;
    private static readonly Vector3[] ComesFrom = [new(1.8f, 0, -0.5f), new(0, 3.2f, 0), new(-2.6f, 0, -0.5f)];
    private const float NewestTall = 0.88f;

    /// <summary>The hero and the newest will dance.</summary>
    private const float HerosElbows = 0.2f;

    /// <summary>One looks at them from so far away. The newest is nearer, and takes so much more of the picture.</summary>
    private const float Far = 3.75f, Nearer = 1.25f;

    /// <summary>When it swings, when one sees the town, when everybody cheers, and when the night is over.</summary>
    private const float Swings = 4.1f, Town = 5.7f, Cheer = 7.8f, Morning = 11, MorningSeconds = 1.6f;

    /// <summary>How fast the light runs from window to window.</summary>
    private const float LightSpeed = 7;

    private const string Effects = "Effect/Town/", Sounds = "Sound/Bells/";
    private const float EffectSeconds = 4;

    private readonly List<(float At, Action What)> deeds = [];
    private readonly List<Shot> shots = [];
    private SquareCrowd crowd = null!;
    private TownBells bells = null!;
    private ThirdCamera camera = null!;
    private LampLight? glow, lantern;
    private LightSetup day = null!;
    private LightSetup? night;
    private Vector3 bell, stage;
    private float begun, stirs, cheers;
    private bool isWhole, isEarly;

    /// <summary>Whoever comes back sees who is home at once, and nothing of the town before. If the words don't come so soon, something else is to be seen first.</summary>
    private const float Patience = 1.5f;
    private static Homecoming? early;

    /// <summary>Who is on the way sees the next thing at once: so long the picture waits for it.</summary>
    private const float Lingers = 0.9f;
    private static Homecoming? last;
    private float leftAt = float.PositiveInfinity;

    /// <summary>How long all of it takes.</summary>
    public float Length { get; private set; }

    /// <summary>From when on one may read what it was.</summary>
    public float Words => isWhole ? Cheer : 0.25f;

    /// <summary>What is said at a moment, and over whose head; nothing in between.</summary>
    public (Vector3 Over, string Words)? Speech(float age) => (age - Greets) / Speaks is >= 0 and var turn && (int)turn < greeting.Length && (turn + 1) % 1 < 1 - Pause / Speaks
        && crowd.Over(greeters[(int)turn % greeters.Length]) is { } over ? (over, greeting[(int)turn]) : null;

    /// <summary>The town is there, and the words will be in a moment.</summary>
    /// <returns>False where one can't look at it yet.</returns>
    public static bool Await()
    {
        early = Begin();
        early.Alive()?.isEarly = true;
        return early.Alive() != null;
    }

    public static Homecoming? Begin()
    {
        if (early.Alive() is { } waiting)
        {
            (early, waiting.isEarly, waiting.begun) = (null, false, Time.RealSeconds);
            return waiting;
        }

        return Make(isChest: false);
    }

    /// <summary>It has been seen. The town comes back, unless something else is about to begin: nobody needs to see it flash by between the two.</summary>
    public void Leave()
    {
        (last, leftAt) = (this, Time.RealSeconds);
        if (!StoryWay.IsOn)
            End();
    }

    private void End()
    {
        last = null;
        Object.DestroyNow();
        if (Control.GetUIObject(UIPanelID.UIDialogue) == null) // that has made room for itself
            UIDialogue.ShowTown(true);
    }

    private static Homecoming? Make(bool isChest)
    {
        last.Alive()?.End();
        if (TownBells.Instance.Alive() is not { IsHung: true } bells || ThirdCamera.instance.Alive() is not { } camera)
            return null;
        var made = new SceneObject(nameof(Homecoming)).AddComponent<Homecoming>();
        (made.bells, made.camera, made.begun, made.isWhole) = (bells, camera, Time.RealSeconds, Bells.IsNewlyAwake);
        made.Prepare(Bells.Stirred, isChest);
        return made;
    }

    protected override void OnLateFrame()
    {
        if (isEarly && Control.HasFullScreenUIActive())
            begun = Time.RealSeconds; // a photograph comes first
        var age = isEarly ? 0 : Time.RealSeconds - begun;
        if (isEarly && Time.RealSeconds - begun > Patience)
            Object.Destroy();
        if (Time.RealSeconds > leftAt + Lingers || float.IsFinite(leftAt) && (!CheckSubline.IsFree || PlayerMotion.IsSteered))
        {
            End();
            return;
        }

        for (; deeds.Count > 0 && deeds[0].At <= age; deeds.RemoveAt(0))
            deeds[0].What();
        bells.Told = Maths.Smooth((age - (isWhole ? Wakes : stirs)) / (isWhole ? Turns : Sheds));
        Film(age);
        crowd.Move(age, cheers, camera.Object.Position);
        MoveChest(age);
        if (night is null)
            return;
        Scenery.Current.Light = night.Towards(day, Maths.Smooth((age - Morning) / MorningSeconds)) with { WokenAt = bell, WokenAround = age < Swings ? 0 : (age - Swings) * LightSpeed };
        glow!.Strength = 5 * bells.Told;
        lantern!.Strength = 4 * Maths.Smooth((age - Town) / 1.2f) * (1 - Maths.Smooth((age - Morning) / MorningSeconds));
    }

    protected override void OnDestroyed()
    {
        crowd.Leave();
        if (bells != null)
            bells.Told = 0;
        if (night is not null)
            Scenery.Current.Light = day;
        if (camera != null)
        {
            camera.Enabled = true;
            camera.Cut();
        }
    }

    private void Prepare(int number, bool isChest)
    {
        (bell, stage) = (bells.PlaceOf(number > 0 ? number : (Bells.Count + 1) / 2), CreatePeople.OnGround(Middle));
        camera.Enabled = false;
        if (camera.GetComponent<Camera>() is { } eye)
        {
            (eye.Clearing, eye.Foreground) = (default, 0);
            eye.Shown.Clear();
        }

        crowd = new SquareCrowd(stage) { Seen = bell };
        day = Scenery.Current.Light;
        if (isChest)
            PrepareChest();
        else if (isWhole)
            PrepareNight(number);
        else
            PrepareArrival(number);
        deeds.Sort(static (a, b) => a.At.CompareTo(b.At));
    }

    /// <summary>Somebody comes home to those of the chapter who are there already, and the bell over them shines a little more: there are more of them each time.</summary>
    private void PrepareArrival(int number)
    {
        var home = Bells.GuestsOf(Bells.Chapter).Where(static unit => unit != Bells.Comes).Select(LooksOf).OfType<Model>().OrderBy(SquareCrowd.HeightOf).ToList();
        var isKnown = StoryWay.IsHurried || home.Count > 0;
        greeting = StoryWay.IsHurried ? [] : Bells.Greeting;
        Length = StoryWay.IsHurried ? Passing : number == 0 ? Meets : greeting.Length > 0 ? Greets + greeting.Length * Speaks : isKnown ? Again : Meets + Shines + Dances;
        var (newest, first) = (LooksOf(Bells.Comes), home.Take(InFirstRow).ToList());
        greeters = [LooksOf(Bells.Before), newest];
        var middle = (first.Count + 1) / 2;
        first.InsertRange(middle, new[] { Hero, newest }.OfType<Model>());
        var from = ComesFrom[Bells.Turn % ComesFrom.Length];
        if (from.Y > 0)
            deeds.Add((SquareCrowd.FallSeconds, () => Show("bell-dust", stage with { Z = stage.Z + NewestStep })));
        var newestTall = NewestTall * OldGuests.Shrunk(Bells.Comes); // an S stays an S
        var places = SquareCrowd.Row([.. first.Select(looks => looks == newest ? SquareCrowd.WidthOf(looks, newestTall) * Nearer : SquareCrowd.WidthOf(looks) + (looks == Hero ? HerosElbows : 0))]);
        foreach (var (i, looks) in first.Index())
        {
            if (looks == newest)
                crowd.Add(looks, At(places[i], NewestStep) + from, At(places[i], NewestStep), 0, newestTall);
            else
                Stand(looks, places[i], i == middle ? HerosStep : FirstRow);
        }

        foreach (var (i, looks) in home.Skip(InFirstRow).Take(Most - InFirstRow).Index())
        {
            var gap = i % 2 == 0 ? i / 2 : places.Length - 2 - i / 2; // the outer ones first
            Stand(looks, (places[gap] + places[gap + 1]) / 2, FirstRow + Row);
        }

        var rows = Math.Min(1, home.Count / (float)Most); // the more there are, the higher one has to stand to see them all
        var (eye, seen) = (stage + new Vector3(0.1f, 0.85f + 0.65f * rows, -Far - 0.2f * rows), stage + new Vector3(0.12f, 0.3f, 0.3f * rows)); // the words lie below their feet
        shots.Add(new(0, eye, seen));
        shots.Add(new(Meets, eye + new Vector3(0, -0.05f, 0.3f), seen));
        if (number == 0)
            return;
        if (isKnown)
        {
            stirs = StirsInPassing;
            deeds.Add((stirs, () => Stir(number, 14)));
            deeds.Add((DancesInPassing, () => crowd.Hear(number, Length)));
            return;
        }

        shots.Add(new(Meets, bell + Before(number) * 2.2f, bell));
        shots.Add(new(Meets + Shines, bell + Before(number) * 1.95f, bell));
        shots.Add(new(Meets + Shines, eye, seen));
        shots.Add(new(Length, eye + new Vector3(0, -0.05f, 0.3f), seen));
        stirs = Meets + 0.2f;
        deeds.Add((stirs, () => Stir(number, 9)));
        deeds.Add((Meets + Shines - 0.2f, () => crowd.Hear(number, Dances + 1)));

        // Whoever stands further behind stands further out: from the eye they are beside the others.
        Vector3 At(float x, float z) => stage + new Vector3(x * (1 + z / Far), 0, z);

        void Stand(Model looks, float x, float z) => crowd.Add(looks, At(x, z), At(x, z), 0);
    }

    /// <summary>The last of them is home. It is late, and everybody looks up.</summary>
    private void PrepareNight(int number)
    {
        (Length, cheers) = (Morning + MorningSeconds + 1, Cheer);
        night = World.FindComponent<DayNightCycler>().Alive()?.LightAt(DayNightCycler.TimeEnum.Night);
        glow = Lamp(bell + Before(number) * 0.9f, 7);
        lantern = Lamp(stage + new Vector3(0, 2.4f, -2.2f), 6.5f);
        Gather();

        var (wide, crowded) = (new Vector3(30.2f, 1.75f, 22.5f), Vector3.Lerp(bell, stage + new Vector3(0, 0.9f, 0), 0.6f));
        shots.Add(new(0, bell + new Vector3(0.5f, -1.9f, -3.6f), bell + new Vector3(0, -0.3f, 0)));
        shots.Add(new(Wakes, bell + Before(number) * 2.2f, bell));
        shots.Add(new(Town, bell + Before(number) * 2.6f, bell));
        shots.Add(new(Town, wide, Vector3.Lerp(bell, stage, 0.4f)));
        shots.Add(new(Cheer + 0.8f, wide + new Vector3(0.3f, -0.1f, 0.7f), crowded));
        shots.Add(new(Length, wide + new Vector3(0.4f, -0.1f, 1.1f), crowded));

        deeds.Add((0.8f, () => Stir(number, 5)));
        deeds.Add((Wakes - 0.1f, () => Stir(number, 8)));
        deeds.Add((Wakes, () => Sound("wakes")));
        deeds.Add((Swings, () => Show("bell-gleam", bell)));
        deeds.Add((Swings, () => bells.Sound(number)));
        deeds.Add((Town, () => Show("bell-wave", bell)));
        deeds.Add((Cheer - 0.2f, () => Sound("cheer")));
        deeds.Add((Cheer - 0.2f, () => Show("bell-petals", stage)));
        deeds.Add((Cheer + 0.8f, () => bells.Play()));
    }

    /// <summary>All ten of the chapter, the smaller ones before the larger ones, with the hero in their midst and neighbours at both sides.</summary>
    private void Gather()
    {
        var guests = Bells.GuestsOf(Bells.Chapter).Select(LooksOf).OfType<Model>().OrderBy(SquareCrowd.HeightOf).ToList();
        if (Hero is { } hero)
            guests.Insert(Math.Min(2, guests.Count), hero);
        // The larger half stands behind, and each of the others before a gap between two of them.
        var (smaller, behind) = (guests.Count / 2, SquareCrowd.Row([.. guests.Skip(guests.Count / 2).Select(static looks => SquareCrowd.WidthOf(looks))]));
        for (var i = 0; i < guests.Count; i++)
        {
            var place = i - smaller;
            var gap = Math.Min(i + 1, behind.Length - 1);
            Come(guests[i], i < smaller ? new Vector3((behind[gap - 1] + behind[gap]) / 2, 0, 0) : new Vector3(behind[place], 0, Row), i * 0.08f);
        }

        for (var i = 0; i < Neighbours.Length; i++)
        {
            if (LooksOf("person-" + Neighbours[i]) is { } looks)
                Come(looks, new Vector3((i % 2 == 0 ? -1 : 1) * (2.7f + i / 2 * 0.55f), 0, 0.1f + i / 2 % 2 * 0.8f), 0.5f + i * 0.1f);
        }

        void Come(Model looks, Vector3 aside, float late) =>
            crowd.Add(looks, stage + aside + new Vector3(MathF.Sign(aside.X + 0.01f) * 3.4f, 0, 0.3f), stage + aside, Town - 0.4f + late);
    }

    private LampLight Lamp(Vector3 place, float reach)
    {
        var lamp = new SceneObject("Lamp", Object) { Position = place }.AddComponent<LampLight>();
        (lamp.Colour, lamp.Reach, lamp.Strength) = (new Colour(1, 0.72f, 0.36f), reach, 0);
        return lamp;
    }

    /// <summary>The way from a bell to where nothing stands before it.</summary>
    private static Vector3 Before(int number) => Vector3.Normalize(new Vector3(number % 2 == 0 ? 0.3f : -0.3f, -0.08f, -1));

    private static Model? Hero => CharacterManager.player.Alive()?.GetComponent<ModelRenderer>()?.Model.Alive();

    private static Model? LooksOf(string unit) => OldGuests.LooksAtHome(unit);

    private void Stir(int number, float degrees)
    {
        bells.Pull(number, degrees);
        Show("bell-dust", bell);
        Sound("stirs");
    }

    private static void Sound(string name) => AudioController.Instance.PlayUISound(Sounds + name, true, false);

    private static void Show(string name, Vector3 place)
    {
        if (EffectPool.Instance.Spawn(Effects + name) is not { } effect)
            return;
        (effect.Position, effect.Rotation) = (place, Quaternion.Identity);
        EffectPool.Instance.Despawn(effect, EffectSeconds, true);
    }

    private void Film(float age)
    {
        var last = Math.Max(shots.FindLastIndex(shot => shot.At <= age), 0);
        var (from, to) = (shots[last], shots[Math.Min(last + 1, shots.Count - 1)]);
        var share = Maths.Smooth((age - from.At) / Math.Max(to.At - from.At, 0.01f));
        camera.Object.Position = Vector3.Lerp(from.Eye, to.Eye, share);
        camera.Object.LookAt(Vector3.Lerp(from.Seen, to.Seen, share));
    }

    /// <summary>Where one is at a moment, and what one looks at. Two of the same moment are a cut.</summary>
    private readonly record struct Shot(float At, Vector3 Eye, Vector3 Seen);
}
