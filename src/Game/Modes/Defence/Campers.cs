using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who sits around what is defended. They look where something is struck, run round to the other side from whoever comes near, and cheer whoever helps. With the last wave they have had
/// enough: whose tower still stands gets up and fights for their place with what they have in their hands.
/// </summary>
internal sealed class Campers : Component
{
    private const float Round = 2f, Widest = 2.5f, Tall = 1.05f, Pace = 2.4f, Afraid = 1.9f, Flees = 1.3f, Calls = 4, Close = 0.1f, Behind = 0.7f;

    /// <summary>They stand behind the fire and at its sides: before it lies the place that is still free.</summary>
    private const float From = -28, To = 208;

    /// <summary>Who has got up goes so far for a foe, strikes from so near, and then has to get their breath back.</summary>
    private const float Dares = 6, Arm = 0.75f, Breath = 2.4f, Charge = 3.4f;

    /// <summary>A guest who is out of breath gets what is left of the supper.</summary>
    private const float ThrowsFrom = 6, ThrowsEach = 1.1f;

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
            body.Model = looks;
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

    /// <summary>Each in turn; first those who sit at the fire.</summary>
    public ModelRenderer? Hungry(int turn) => all.Count == 0 ? null : all.OrderBy(static one => one.IsPosted).ElementAt(turn % all.Count).Body;

    /// <summary>The hero has come in time, or a wave is over.</summary>
    public void Cheer() => React("hurray");

    /// <summary>Whoever is nearest to each of these places works there from now on.</summary>
    public void Post(IEnumerable<Vector3> places)
    {
        foreach (var place in places)
        {
            if (all.Where(static one => !one.IsPosted).MinBy(one => Vector3.Distance(one.Seat, place)) is { } next)
                (next.Seat, next.IsPosted) = (place, true);
        }
    }

    /// <summary>They have had enough. One of them says so.</summary>
    /// <param name="isFree">Whether there is still something on that side for which they would get up.</param>
    public void Rise(Predicate<Vector3> isFree, string words, float seconds)
    {
        foreach (var one in all)
            one.IsUp = isFree(one.Seat);
        if (all.Find(static one => one.IsUp) is not { } first)
            return;
        React("hurray");
        FightWords.Say(first.Body.Object, words, seconds);
    }

    /// <summary>The first of them calls out.</summary>
    public void Call(string words, float seconds)
    {
        if (all.Count > 0)
            FightWords.Say(all[0].Body.Object, words, seconds);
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
            if (isOver)
                one.MakeWay();
            else if (one.IsUp && Fights(one))
                continue;
            var place = one.Seat;
            foreach (var foe in BattleUtil.FoesNear(one.Seat, Afraid))
            {
                var away = BattleUtil.Flat(one.Seat - foe.Object.Position);
                place += away / Math.Max(away.Length(), Close) * Flees;
            }

            var fromFire = BattleUtil.Flat(place - Object.Position);
            one.Walk(one.IsPosted ? place : Object.Position + fromFire / Math.Max(fromFire.Length(), Close) * Math.Clamp(fromFire.Length(), Round, Widest), struck.Alive()?.Position ?? Object.Position, struck != null);
            one.Body.Gaze = (struck.Alive() ?? CharacterManager.playerCS.Alive()?.Object)?.Position + Vector3.UnitY;
        }

        // They don't wait in silence.
        if (struck == null || Time.Seconds < calledAt || all.Count == 0)
            return;
        calledAt = Time.Seconds + Calls;
        turn++;
        all[turn % all.Count].Body.Act(turn % 2 == 0 ? "shout" : "point", at: struck.Position);
    }

    /// <summary>Somebody who has got up runs at the nearest small foe, or throws something at the guest.</summary>
    private bool Fights(Camper one)
    {
        if (CharacterManager.Steered is not { } hero)
            return false;
        var here = one.Body.Object.Position;
        var isReady = Time.Seconds >= one.ReadyAt;
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { isDie: false, IsOpen: true } guest && BattleUtil.ReachPos(guest.Object.Position, here, ThrowsFrom))
        {
            if (isReady)
            {
                one.ReadyAt = Time.Seconds + ThrowsEach + ThrowsEach * Looks.Value;
                Leftovers.Throw(here, guest);
            }

            return false;
        }

        if (BattleUtil.FoesNear(Object.Position, Dares).Where(static foe => !BattleUtil.IsBoss(foe.CharData)).MinBy(foe => BattleUtil.V3ToV2Dis(foe.Object.Position, here)) is not { } foe)
            return false;
        var there = foe.Object.Position;
        if (isReady && BattleUtil.ReachPos(there, here, Arm))
        {
            one.ReadyAt = Time.Seconds + Breath;
            Rolling.Strike(foe, hero, Rolling.Bowled, here);
            Rolling.Dust(there);
        }

        one.Walk(isReady ? there - Vector3.Normalize(BattleUtil.Flat(there - here) + new Vector3(Close, 0, 0)) * (Arm / 2) : here, there, isWorried: false, Charge);
        return true;
    }

    private sealed class Camper(ModelRenderer body, Vector3 seat)
    {
        private string? doing;

        public ModelRenderer Body => body;

        public Vector3 Seat { get; set; } = seat;

        /// <summary>They work somewhere else than at the fire.</summary>
        public bool IsPosted { get; set; }

        /// <summary>They fight.</summary>
        public bool IsUp { get; set; }

        public float ReadyAt { get; set; }

        /// <summary>Nobody stands before those who talk or cheer.</summary>
        public void MakeWay()
        {
            if (ThirdCamera.instance.Alive() is { } camera && CharacterManager.player is { } hero && Vector3.Dot(body.Object.Position - hero.Position, camera.IntoPicture) < Behind)
                body.Object.Active = false;
        }

        /// <summary>Goes to a place, and looks at something there.</summary>
        public void Walk(Vector3 place, Vector3 sees, bool isWorried, float pace = Pace)
        {
            var way = BattleUtil.Flat(place - body.Object.Position);
            var isOnTheWay = way.Length() > pace * Time.Delta + Close;
            if (isOnTheWay)
                body.Object.Position += Vector3.Normalize(way) * (pace * Time.Delta);
            body.Object.LookAt(isOnTheWay ? body.Object.Position + way : sees with { Y = body.Object.Position.Y });
            var does = isOnTheWay ? "run" : isWorried ? "idle" : "work";
            if (does != doing)
                body.Play(doing = does);
        }
    }
}
