using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Who lives beside the fights of a walk: gulls that fly up when a hard blow lands near them, and people of the town who start at it, and cheer when a ground is won or a
/// guest is out of breath. One only sees them.
/// </summary>
internal sealed class Bystanders : Component
{
    /// <summary>Where they are, in degrees from the way into the picture: in its upper corners, where nothing is shown and few fight.</summary>
    private static readonly float[] Watch = [-50, 56], Sit = [-36, -30, 34, 41];

    /// <summary>Whoever would stand there in a rock or a fence goes so many degrees further.</summary>
    private static readonly float[] Beside = [0, 6, -6, 12, -12, 18, -18, 24];

    /// <summary>In turn. They have little to say in the story, so that nobody is seen twice.</summary>
    private static readonly string[] Folk = ["person-121", "person-123", "person-131", "person-118", "person-125", "person-138"];

    private static readonly string[] Cheers = ["hurray", "claps", "jig", "wave"];

    /// <summary>They stand where the ground ends, however wide it is: who stands in the ring seems to fight.</summary>
    private const float Furthest = 14, Beyond = 0.2f, Height = 0.66f, GullHeight = 0.9f, GullWide = 0.7f, Wide = 0.16f;

    /// <summary>Who is further from the hero than this isn't in any picture.</summary>
    private const float Seen = 5.5f;

    /// <summary>From so near one feels a blow, and foes belong to a ground.</summary>
    private const float Near = 3.2f, Ground = 3.5f;

    /// <summary>Where the fight comes nearer than this nobody stays, or one would take them for a foe: they hop so far out of its way, in the first of these directions that is free, in degrees.</summary>
    private const float Room = 0.95f, Hops = 1.3f;
    private static readonly float[] OutOfTheWay = [0, 30, -30, 60, -60, 90, -90];

    /// <summary>Nobody stands so near to the way from one ground to the next: it is the player's.</summary>
    private const float WayWide = 0.9f;

    private const float FlySeconds = 2.5f, LookPeriod = 0.1f, Turns = 0.13f;

    private sealed record Corner(Vector3 Middle, SceneObject All, List<ModelRenderer> People, List<ShyGull> Gulls)
    {
        public bool IsFought { get; set; }
    }

    private readonly List<Corner> corners = [];
    private bool wasOpen;

    /// <summary>A hard blow has landed there.</summary>
    public static void Feel(Vector3 place)
    {
        LooseThings.Feel(place);
        if (SceneBaseManager.instance.Alive()?.GetComponent<Bystanders>().Alive() is not { } all)
            return;
        foreach (var corner in all.corners.Where(static corner => corner.All.Active))
        {
            foreach (var gull in corner.Gulls.Where(gull => IsNear(gull.Object)))
                gull.Startle(Looks.Range(FlySeconds, 2 * FlySeconds));
            foreach (var body in corner.People.Where(body => IsNear(body.Object) && !body.IsActing))
                body.Act("startle");
        }

        bool IsNear(SceneObject one) => BattleUtil.ReachPos(one.Position, place, Near);
    }

    /// <summary>Something has come off there.</summary>
    public static void Applaud()
    {
        Benches.Answer(isRight: true);
        if (SceneBaseManager.instance.Alive()?.GetComponent<Bystanders>().Alive() is not { } all)
            return;
        foreach (var corner in all.corners.Where(static corner => corner.All.Active))
            all.Cheer(corner);
    }

    protected override void OnStarted() => CallEvery(Look, 0, LookPeriod);

    private void Look()
    {
        if (ThirdCamera.instance.Alive() is not { } camera || CharacterManager.playerCS.Alive() is not { } hero || SceneBaseManager.instance.Alive() is not { } scene)
            return;
        if (scene.sceneType is not (SceneType.KM or SceneType.ES))
            return; // a camp has people of its own, and foes come from all sides
        if (corners.Count == 0)
            Settle(camera.IntoPicture);

        // Talks and victories are about others.
        var isFight = !UIFubenTaskDialogue.IsOpen && !scene.isDungeonsEnd && !EffectBase.IsFightOver && scene.bossCs.Alive() is not { isDie: true };
        var isOpen = scene.bossCs.Alive() is { isDie: false, IsOpen: true };
        foreach (var corner in corners)
        {
            corner.All.Active = isFight && BattleUtil.ReachPos(corner.Middle, hero.Object.Position, Seen);
            if (!corner.All.Active)
                continue;
            var isFought = scene.enemy.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(corner.Middle, foe.Object.Position, Ground));
            if (corner.IsFought && !isFought || isOpen && !wasOpen)
                Cheer(corner);
            corner.IsFought = isFought;
            foreach (var body in corner.People)
            {
                body.Gaze = hero.Object.Position + Vector3.UnitY * Height;
                if (scene.agents.Find(unit => unit.IsStanding() && BattleUtil.ReachPos(unit.Object.Position, body.Object.Position, Room)) is { } unit)
                    MakeWay(body, unit.Object.Position);
            }
        }

        wasOpen = isOpen;
    }

    private static void MakeWay(ModelRenderer body, Vector3 before)
    {
        var (from, way) = (body.Object.Position, BattleUtil.Flat(body.Object.Position - before));
        if (body.IsHopping || way == default)
            return;
        var places = OutOfTheWay.Select(turn => from + Vector3.Transform(Vector3.Normalize(way), Maths.Turn(turn, Vector3.UnitY)) * Hops);
        var to = places.FirstOrDefault(static place => Scenery.Current.IsFree(place, Wide), from);
        if (to == from)
            return;
        body.Object.Position = to;
        body.Hop(from);
    }

    private void Cheer(Corner corner)
    {
        foreach (var (i, body) in corner.People.Index())
        {
            var how = Cheers[Looks.Range(0, Cheers.Length)];
            CallLater(() => body.Alive()?.Act(how), i * Turns);
        }
    }

    private void Settle(Vector3 into)
    {
        if (World.FindComponent<PlaceRenderer>().Alive()?.Place.Alive() is not { } place)
            return;
        Spot[] grounds = [.. place.Spots.Where(static spot => spot.Name == "fight")];
        foreach (var (i, spot) in grounds.Index())
        {
            var corner = new Corner(spot.Position, new SceneObject("Bystanders", Object), [], []);
            corners.Add(corner);
            for (var k = 0; k < Watch.Length && (i < grounds.Length - 1 || !Benches.IsIn(place)); k++) // there they sit
            {
                if (Resources.Load<Model>("models/" + Folk[(i * Watch.Length + k) % Folk.Length]) is not { } looks)
                    continue;
                var body = Stand(corner, "Watcher", Watch[k]).AddComponent<ModelRenderer>();
                (body.Model, body.Object.LocalScale, body.Tone) = (looks, new Vector3(Height / looks.Plain.High.Y), ThirdCamera.BystandersTone);
                body.Object.FaceTo(spot.Position);
                body.Play("idle");
                corner.People.Add(body);
            }

            foreach (var turn in Sit)
            {
                var gull = Stand(corner, "Gull", turn);
                gull.Rotation = Maths.Turn(turn * 7, Vector3.UnitY);
                var flies = gull.AddComponent<ShyGull>();
                (flies.High, flies.Wide) = (GullHeight, GullWide);
                corner.Gulls.Add(flies);
            }
        }

        SceneObject Stand(Corner corner, string name, float turn)
        {
            var places = Beside.Select(aside => At(corner.Middle, Vector3.Transform(into, Maths.Turn(turn + aside, Vector3.UnitY)))).ToArray();
            return new SceneObject(name, corner.All) { Position = Array.Find(places, place => Scenery.Current.IsFree(place, Wide) && !IsOnTheWay(place)) is var free && free != default ? free : places[0] };
        }

        bool IsOnTheWay(Vector3 at)
        {
            for (var i = 1; i < grounds.Length; i++)
            {
                var (from, way) = (grounds[i - 1].Position, grounds[i].Position - grounds[i - 1].Position);
                if (BattleUtil.ReachPos(from + way * Math.Clamp(Vector3.Dot(at - from, way) / way.LengthSquared(), 0, 1), at, WayWide))
                    return true;
            }

            return false;
        }

        static Vector3 At(Vector3 middle, Vector3 way)
        {
            Navigation.Ray(middle, middle + way * Furthest, out var edge);
            return middle + way * ((edge.IsBlocked ? edge.Distance : Furthest) + Beyond);
        }
    }
}
