using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who sits around what is looked after. They run round to the other side from whoever comes near, cheer whoever helps, and have a word about each wave.
/// </summary>
internal sealed class Campers : Component
{
    private const float Round = 2f, Widest = 2.5f, Tall = 1.05f, Pace = 2.4f, Afraid = 1.9f, Flees = 1.3f, Calls = 4, Close = 0.1f, Behind = 0.7f, Room = 1.5f;

    /// <summary>They stand behind the fire and at its sides: before it lies the place that is still free.</summary>
    private const float From = -28, To = 208;

    /// <summary>While the guest is at his own trick whoever sits behind the fire stands back, so far to each side: what it is about hangs there, and hides nobody's face.</summary>
    private const float StandsBack = 3, BackAside = 1.1f;

    /// <summary>The fire lights them: they are as quiet as all who look on, but not grey.</summary>
    private static readonly Colour AtFire = new(1.15f, 0.92f, 0.74f, 0.16f);

    private readonly List<Camper> all = [];
    private float calledAt;
    private int turn;
    private SceneObject? struck;

    public static Campers Gather(SceneObject fire, IReadOnlyList<string> who)
    {
        var made = new SceneObject("Campers", fire.Parent) { Position = fire.Position }.AddComponent<Campers>();
        for (var i = 0; i < who.Count; i++)
        {
            if (Resources.Load<Model>("models/" + who[i]) is not { } looks)
                continue;
            var (sin, cos) = MathF.SinCos((From + (To - From) * i / Math.Max(1, who.Count - 1)) * Maths.Radians);
            var seat = fire.Position + new Vector3(cos, 0, sin) * Round;
            var body = new SceneObject(who[i], made.Object) { Position = seat, LocalScale = new Vector3(Tall / looks.Plain.High.Y) }.AddComponent<ModelRenderer>();
            (body.Model, body.Peace) = (looks, 1);
            body.Object.LookAt(fire.Position);
            made.all.Add(new Camper(body, seat));
        }

        return made;
    }

    /// <summary>Somebody needs help there; nobody any more.</summary>
    public void Watch(SceneObject? what)
    {
        if (what != null && what != struck && all.Count > 0)
            React("startle");
        struck = what;
    }

    /// <summary>Each in turn.</summary>
    public ModelRenderer? Hungry(int turn) => all.Count == 0 ? null : all[turn % all.Count].Body;

    /// <summary>The hero has come in time, or a wave is over.</summary>
    public void Cheer() => React("hurray");

    /// <summary>Whoever is nearest to the player's hero calls out: they stay in the picture for as long as one reads it.</summary>
    public void Call(string words, float seconds)
    {
        var hero = CharacterManager.playerCS.Alive()?.Object.Position ?? Object.Position;
        if (all.MinBy(one => BattleUtil.V3ToV2Dis(one.Body.Object.Position, hero)) is { } near)
            FightWords.Say(near.Body.Object, words, seconds);
    }

    private void React(string act)
    {
        foreach (var one in all)
            one.Body.Act(act);
    }

    protected override void OnFrame()
    {
        var isOver = SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false, isFinish: false };
        foreach (var one in all)
        {
            one.Body.Tone = isOver ? default : AtFire;
            if (isOver)
                one.MakeWay();
            var place = one.Seat;
            foreach (var foe in BattleUtil.FoesNear(one.Seat, Afraid))
            {
                var away = BattleUtil.Flat(one.Seat - foe.Object.Position);
                place += away / Math.Max(away.Length(), Close) * Flees;
            }

            var (fromFire, seat) = (BattleUtil.Flat(place - Object.Position), one.Seat - Object.Position);
            var goal = SceneBaseManager.GuestIsAtTrick && seat.Z > Round / 2 ? new Vector3(MathF.Sign(seat.X) * BackAside, 0, StandsBack)
                : fromFire / Math.Max(fromFire.Length(), Close) * Math.Clamp(fromFire.Length(), Round, Widest);
            one.Walk(MakeRoom(Object.Position + goal), struck.Alive()?.Position ?? Object.Position, struck != null);
            one.Body.Gaze = SceneBaseManager.instance.Alive()?.Awaited ?? (struck.Alive() ?? CharacterManager.playerCS.Alive()?.Object)?.Position + Vector3.UnitY;
        }

        // They don't wait in silence.
        if (struck == null || Time.Seconds < calledAt || all.Count == 0)
            return;
        calledAt = Time.Seconds + Calls;
        turn++;
        all[turn % all.Count].Body.Act(turn % 2 == 0 ? "shout" : "point", at: struck.Position);
    }

    /// <summary>Nobody stands where whoever plays is, or is called to.</summary>
    private static Vector3 MakeRoom(Vector3 place)
    {
        foreach (var taken in new[] { SceneBaseManager.instance.Alive()?.Beckons.Alive(), CharacterManager.Steered.Alive()?.Object })
        {
            if (taken != null && BattleUtil.Flat(place - taken.Position) is var away && away.Length() < Room)
                place += (away.Length() > Close ? Vector3.Normalize(away) : Vector3.UnitX) * (Room - away.Length());
        }

        return place;
    }

    private sealed class Camper(ModelRenderer body, Vector3 seat)
    {
        private string? doing;

        public ModelRenderer Body => body;

        public Vector3 Seat => seat;

        /// <summary>Nobody stands before whom the last blow meets, or among those who talk and cheer.</summary>
        public void MakeWay()
        {
            if (UIFubenTaskDialogue.IsOpen || SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } || ThirdCamera.instance.Alive() is { } camera && CharacterManager.player is { } hero && Vector3.Dot(body.Object.Position - hero.Position, camera.IntoPicture) < Behind)
                body.Object.Active = false;
        }

        /// <summary>Goes to a place, and looks at something there.</summary>
        public void Walk(Vector3 place, Vector3 sees, bool isWorried)
        {
            var way = BattleUtil.Flat(place - body.Object.Position);
            var isOnTheWay = way.Length() > Pace * Time.Delta + Close;
            if (isOnTheWay)
                body.Object.Position += Vector3.Normalize(way) * (Pace * Time.Delta);
            body.Object.LookAt(isOnTheWay ? body.Object.Position + way : sees with { Y = body.Object.Position.Y });
            var does = isOnTheWay ? "run" : isWorried ? "idle" : "work";
            if (does != doing)
                body.Play(doing = does);
        }
    }
}
