using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Guests of earlier levels leap onto a floor, one after the other, and stand to both sides of somebody, with their faces to the player. One only sees and hears them.</summary>
internal sealed class OldGuests : Component
{
    private const float ComesFrom = 3, Least = 1.05f, Most = 1.45f;

    /// <summary>Between two of them, and how long and how high each leaps.</summary>
    private const float Period = 0.2f, LeapSeconds = 0.6f, High = 1.6f;

    /// <summary>The first two stand so far to the left and to the right of whom they have come to, each further one so much further, and every other one behind.</summary>
    private const float First = 1.35f, Apart = 0.68f, Behind = 0.95f;

    /// <summary>Whoever jumps into something turns over so often, and is so small by then; and so long one flies out of it.</summary>
    private const float Over = 1, Small = 0.5f, HomeSeconds = 0.8f, HomeTurns = 2;

    private readonly List<One> all = [];

    /// <summary>How somebody looks from the day on when they came home: what somebody gave them they wear.</summary>
    public static Model? LooksAtHome(string unit) => unit.Length == 0 ? null : Resources.Load<Model>("models/" + NameAtHome(unit));

    /// <summary>The same as the name of a model: "home_gw_005" once Forty Hats has a hat of his own.</summary>
    public static string NameAtHome(string unit) => Resources.Exists("models/home_" + unit) ? "home_" + unit : unit;

    /// <summary>What is left of somebody's height since then: 1 for most.</summary>
    public static float Shrunk(string unit) =>
        LooksAtHome(unit) is { } now && Resources.Load<Model>("models/" + unit) is { } before ? Math.Min(1, now.Plain.High.Y / before.Plain.High.Y) : 1;

    /// <param name="place">Where he stands to whom they come.</param>
    /// <param name="into">Away from the player.</param>
    public static OldGuests Gather(SceneObject parent, Vector3 place, Vector3 into, IEnumerable<string> names)
    {
        var made = new SceneObject("Old guests", parent).AddComponent<OldGuests>();
        var who = names.Distinct().ToArray();
        for (var i = 0; i < who.Length; i++)
        {
            if (LooksAtHome(who[i]) is not { } looks)
                continue;
            var aside = Maths.RightOf(into) * ((First + i / 2 * Apart) * (i % 2 == 0 ? 1 : -1));
            var own = place + aside + into * (i / 2 % 2 * Behind);
            var size = Math.Clamp(looks.Plain.High.Y, Least, Most) / looks.Plain.High.Y;
            var body = new SceneObject(who[i], made.Object) { Position = own, Active = false, LocalScale = new Vector3(size) }.AddComponent<ModelRenderer>();
            (body.Model, body.Peace) = (looks, 1);
            body.Object.LookAt(own - into);
            var one = new One(who[i], body, own, size, body.Object.Angles);
            one.Fly(own + aside + into * ComesFrom, () => own, i * Period, LeapSeconds, High, 0, (size, size), () => Land(one));
            made.all.Add(one);
        }

        return made;
    }

    public void Speak(string name, string words, float seconds)
    {
        if (Find(name) is { } one)
            FightWords.Say(one.Body.Object, words, seconds);
    }

    /// <summary>So long after they have been called somebody stands there.</summary>
    public float Comes(string name) => all.FindIndex(one => one.Name == name) * Period + LeapSeconds;

    /// <summary>Somebody jumps onto somebody's head, or into it, and looks out there, for all to see.</summary>
    /// <param name="at">Seen from the head.</param>
    /// <param name="leans">In degrees, to the side.</param>
    public void Jump(string name, ModelRenderer bearer, Vector3 at, float leans, Action lands)
    {
        if (Find(name) is not { } one)
        {
            lands();
            return;
        }

        one.Seat = (bearer, at, leans);
        Board(one, lands);
    }

    /// <summary>Whoever has come out again is back where they were.</summary>
    public void JumpBack() => all.FindAll(static one => one is { Seat: not null, IsAboard: false } && one.Body.Alive() != null).ForEach(static one => Board(one, static () => { }));

    private static void Board(One one, Action lands)
    {
        var (bearer, at, leans) = one.Seat!.Value;
        one.IsDancing = false;
        FightSounds.Tell("spring", CharacterManager.playerCS);
        one.Fly(one.Body.Object.Position, () => Vector3.Transform(at, bearer.DrawnAt(Bone.Head)), 0, LeapSeconds, High, Over, (one.Size, one.Size * Small), () =>
        {
            one.Body.Object.SetParent(bearer.Object); // and is part of him from now on
            Stuck.On(bearer, Bone.Head, one.Body.Object, at, new Vector3(0, 0, leans), isLoaded: true);
            one.IsAboard = true;
            lands();
        });
    }

    /// <summary>Whoever has jumped comes out again, and all cheer, or dance.</summary>
    public void FlyHome(Vector3 from, Action<Vector3> lands, bool isDance = false)
    {
        foreach (var one in all)
        {
            one.IsDancing = isDance;
            if (!one.IsAboard || one.Body.Alive() == null)
            {
                Cheer(one);
                continue;
            }

            one.IsAboard = false;
            one.Body.GetComponent<Stuck>().Alive()?.Destroy();
            one.Body.Object.SetParent(Object);
            one.Fly(from, () => one.Place, 0, HomeSeconds, 1.3f * High, HomeTurns, (one.Size * Small, one.Size), () =>
            {
                Land(one);
                lands(one.Place);
            });
        }
    }

    protected override void OnFrame() => all.ForEach(static one => one.Move());

    private One? Find(string name) => all.Find(one => one.Name == name && one.Body.Alive() != null);

    private static void Land(One one)
    {
        Rolling.Dust(one.Place);
        FightSounds.Tell("gear-band", CharacterManager.playerCS);
        Cheer(one);
    }

    private static void Cheer(One one)
    {
        if (one.Body.Alive() != null && !one.Body.Act("hurray"))
            one.Body.Act("victory");
    }

    private sealed class One(string name, ModelRenderer body, Vector3 place, float size, Vector3 angles)
    {
        private Func<Vector3> to = () => place;
        private Action? lands;
        private Vector3 from;
        private (float From, float To) sizes;
        private float begins, seconds, high, turns;

        public string Name => name;

        public ModelRenderer Body => body;

        /// <summary>Where they stand.</summary>
        public Vector3 Place => place;

        public float Size => size;

        public bool IsAboard { get; set; }

        public bool IsDancing { get; set; }

        /// <summary>Where they look out of somebody.</summary>
        public (ModelRenderer Bearer, Vector3 At, float Leans)? Seat { get; set; }

        public void Fly(Vector3 start, Func<Vector3> goal, float after, float takes, float up, float over, (float From, float To) tall, Action then) =>
            (from, to, begins, seconds, high, turns, sizes, lands) = (start, goal, Time.Seconds + after, takes, up, over, tall, then);

        public void Move()
        {
            if (body.Alive() == null)
                return;
            body.Gaze = CharacterManager.playerCS.Alive()?.Object.Position + Vector3.UnitY;
            if (lands == null && IsDancing && !body.IsActing)
                Cheer(this);
            if (lands == null || Time.Seconds < begins)
                return;
            var share = Math.Min(1, (Time.Seconds - begins) / seconds);
            body.Object.Active = true;
            body.Object.Position = Maths.Arc(from, to(), high, share);
            body.Object.LocalScale = new Vector3(Maths.Lerp(sizes.From, sizes.To, share));
            body.Object.Angles = angles + new Vector3(360 * turns * (share < 1 || turns < 1 ? share : 0), 0, 0);
            if (share < 1)
                return;
            (var then, lands) = (lands, null);
            then();
        }
    }
}
