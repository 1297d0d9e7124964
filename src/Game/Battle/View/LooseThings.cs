using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What stands about on a place's floor and gives way: whoever runs or is thrown into it, a blow beside it, and red ground that comes down send it flying. It falls, rolls and
/// stays where it lies. One only sees it: it is in nobody's way. <c>level_loose.py</c> in the balance says what stands where.
/// </summary>
internal sealed class LooseThings : Component
{
    private const string Mark = "loose ";

    /// <summary>Further from the hero than this nothing is looked after.</summary>
    private const float Seen = 9;

    /// <summary>How fast what is hit flies: by a body that runs, by a blade, by what comes down near it; and how much of that goes up.</summary>
    private const float ByBody = 1.25f, Fastest = 5, ByBlade = 3.4f, ByBurst = 3, Up = 0.6f, Hops = 0.7f;

    /// <summary>Who hardly moves only shoves it aside; a blade reaches so far, this long after the blow began.</summary>
    private const float Runs = 0.9f, Shoves = 1.1f, Arm = 0.95f, SwingFrom = 0.12f, SwingTo = 0.4f, Burst = 1.8f;

    private const float Falls = 13, Bounces = 0.38f, LeastBounce = 1.3f, Slides = 4.5f, Lays = 12, Spins = 11, Rests = 0.06f, Thin = 0.45f, Again = 0.3f, BetweenSounds = 0.12f;

    /// <summary>What stands further off only rattles: from so far away, so much later with each pace, so high and so long; what stands on others does so higher.</summary>
    private const float Quake = 4.5f, Spreads = 0.03f, Rattles = 0.05f, Higher = 0.5f, RattleSeconds = 0.2f;

    /// <summary>Boards and tiles lie so high over the ground on which one walks.</summary>
    private const float Floor = 0.05f;

    /// <summary>What stands so near above something stands on it.</summary>
    private const float Stacked = 0.3f;

    /// <summary>So many pieces fall out of something, this wide, and fly so much less far than it, up to so many degrees to the side.</summary>
    private const int Pieces = 2;
    private const float Piece = 0.22f, Slower = 0.4f, Strays = 50;

    private readonly List<Thing> things = [], spilt = [];
    private readonly Dictionary<CharacterState, Vector3> before = [];
    private float heardAt;

    /// <param name="spills">What is in it falls out when it is first knocked over.</param>
    private sealed class Thing(SceneObject body, Vector3 low, Vector3 high, string sound, string? spills = null)
    {
        private readonly Vector3 middle = (low + high) / 2, halves = (high - low) / 2;
        private Vector3 rests;
        private float rattlesAt = float.MinValue;

        public string Sound => sound;

        public string? Spills { get; set; } = spills;

        public Vector3 Speed { get; set; }

        public Vector3 Spin { get; set; }

        public float HitAt { get; set; } = float.MinValue;

        public bool IsStill { get; set; } = true;

        public Vector3 Middle
        {
            get => body.Position + Vector3.Transform(middle, body.Rotation);
            set => body.Position = value - Vector3.Transform(middle, body.Rotation);
        }

        public float Wide => (halves.X + halves.Z) / 2;

        /// <summary>From its middle down to the floor, as it is turned now.</summary>
        public float Low => MathF.Abs(Along(Vector3.UnitX).Y) * halves.X + MathF.Abs(Along(Vector3.UnitY).Y) * halves.Y + MathF.Abs(Along(Vector3.UnitZ).Y) * halves.Z;

        /// <summary>Turned about its middle.</summary>
        public void Turn(Quaternion by) => (body.Rotation, Middle) = (Quaternion.Normalize(Quaternion.Concatenate(body.Rotation, by)), Middle);

        /// <summary>On the nearest of its sides, a little more each moment; what is thin falls flat.</summary>
        /// <returns>It lies there.</returns>
        public bool Lay(float share)
        {
            (Vector3 Axis, float Half)[] sides = [(Vector3.UnitX, halves.X), (Vector3.UnitY, halves.Y), (Vector3.UnitZ, halves.Z)];
            var flat = sides.MinBy(static one => one.Half);
            var side = Along(flat.Half < Thin * sides.Max(static one => one.Half) ? flat.Axis : sides.MaxBy(one => MathF.Abs(Along(one.Axis).Y)).Axis);
            var axis = Vector3.Cross(side.Y < 0 ? -side : side, Vector3.UnitY);
            var far = axis.Length();
            if (far < 0.01f)
                return true;
            Turn(Quaternion.CreateFromAxisAngle(axis / far, MathF.Asin(Math.Min(1, far)) * share));
            return false;
        }

        /// <summary>The ground shakes under it.</summary>
        /// <param name="after">So much later.</param>
        public void Rattle(float after)
        {
            if (Time.Seconds > rattlesAt + RattleSeconds)
                (rests, rattlesAt) = (body.Position, Time.Seconds + after);
        }

        /// <summary>It hops as it stands, and comes down where it was.</summary>
        public void Stand()
        {
            var share = (Time.Seconds - rattlesAt) / RattleSeconds;
            if (share is > 0 and < 1 + Rests)
                body.Position = rests + Vector3.UnitY * (Maths.Thrown(Math.Min(1, share)) * (Rattles + Higher * (rests.Y - Floor) * Rattles));
        }

        private Vector3 Along(Vector3 own) => Vector3.Transform(own, body.Rotation);
    }

    private static List<Thing> All => SceneBaseManager.instance.Alive()?.GetComponent<LooseThings>().Alive()?.things ?? [];

    /// <summary>It belongs to what gives way: nobody goes round it.</summary>
    public static bool Has(SceneObject thing) => thing.Name.StartsWith(Mark, StringComparison.Ordinal);

    /// <summary>Something has come down there.</summary>
    public static void Feel(Vector3 place)
    {
        Blast(at => BattleUtil.ReachPos(at, place, Burst), place);
        foreach (var thing in All.Where(thing => thing.IsStill && BattleUtil.ReachPos(thing.Middle, place, Quake)))
            thing.Rattle(Vector3.Distance(thing.Middle, place) * Spreads);
    }

    /// <summary>Red ground has: it sweeps off all that stood on it.</summary>
    public static void Feel(EffectBossWarn mark) => Blast(at => mark.Covers(at), mark.Middle.From + mark.Middle.Way / 2);

    private static void Blast(Predicate<Vector3> isMet, Vector3 from)
    {
        if (SceneBaseManager.instance.Alive()?.GetComponent<LooseThings>().Alive() is not { } all)
            return;
        foreach (var thing in all.things.Where(thing => isMet(thing.Middle)))
            all.Hit(thing, thing.Middle - from, ByBurst, null);
    }

    protected override void OnStarted()
    {
        foreach (var spot in World.FindComponent<PlaceRenderer>().Alive()?.Place.Alive()?.Spots ?? [])
        {
            if (!spot.Name.StartsWith(Mark, StringComparison.Ordinal) || spot.Name.Split(' ') is not [_, var looks, var sound, .. var spills])
                continue;
            var body = new SceneObject(spot.Name, Object) { Position = spot.Position + Vector3.UnitY * Floor, Rotation = Maths.Turn(spot.Turn, Vector3.UnitY), LocalScale = new Vector3(spot.Size) }.LookLike(looks);
            if (body.GetComponent<ModelRenderer>()!.Model.Alive() is { } model)
                things.Add(new Thing(body, model.Plain.Low * spot.Size, model.Plain.High * spot.Size, sound, spills.FirstOrDefault()));
        }

        Enabled = things.Count > 0;
    }

    protected override void OnFrame()
    {
        if (Time.Delta <= 0 || SceneBaseManager.instance.Alive() is not { } scene || CharacterManager.playerCS.Alive() is not { } hero || !things.Exists(thing => BattleUtil.ReachPos(thing.Middle, hero.Object.Position, Seen)))
            return;
        things.AddRange(spilt);
        spilt.Clear();
        foreach (var unit in scene.agents)
        {
            if (unit.Alive() is { isDie: false } && unit.GetComponent<ModelRenderer>() is { } body)
                Meet(unit, body);
        }

        if (Time.Seconds - hero.LastCast.At is > SwingFrom and < SwingTo)
            Swing(hero);
        foreach (var thing in things)
        {
            if (thing.IsStill)
                thing.Stand();
            else
                Move(thing);
        }
    }

    private void Meet(CharacterState unit, ModelRenderer body)
    {
        var place = body.Foot + body.Thrown;
        var pace = before.TryGetValue(unit, out var last) ? BattleUtil.Flat(place - last) / Time.Delta : default;
        before[unit] = place;
        var girth = (body.Model.Alive()?.Girth ?? 0) * unit.Object.LocalScale.X;
        foreach (var thing in things)
        {
            var off = thing.Middle - place;
            if (BattleUtil.Flat(off).Length() > girth + thing.Wide || off.Y > ThirdCamera.HeightOf(unit.Object))
                continue;
            if (pace.Length() > Runs && Time.Seconds > thing.HitAt + Again)
                Hit(thing, BattleUtil.Flat(off) + pace, Math.Min(Fastest, pace.Length() * ByBody), unit);
            else if (thing.IsStill || thing.Speed.Length() < Shoves)
                (thing.Speed, thing.IsStill) = (Way(off) * Shoves, false);
        }
    }

    /// <summary>A blade takes along what is before it.</summary>
    private void Swing(CharacterState hero)
    {
        foreach (var thing in things)
        {
            var off = BattleUtil.Flat(thing.Middle - hero.Object.Position);
            if (thing.HitAt < hero.LastCast.At && off.Length() < Arm + thing.Wide && Vector3.Dot(off, hero.Object.Forward) > 0)
                Hit(thing, off, ByBlade, hero);
        }
    }

    private void Hit(Thing thing, Vector3 way, float fast, CharacterState? by)
    {
        if (Time.Seconds < thing.HitAt + Again)
            return;
        thing.HitAt = Time.Seconds;
        way = Way(way);
        var aside = Vector3.Transform(way, Maths.Turn(Looks.Range(-25f, 25f), Vector3.UnitY));
        thing.Speed = aside * fast + Vector3.UnitY * (fast * Up + Hops);
        thing.Spin = Maths.RightOf(aside) * Math.Min(Spins, fast / Math.Max(0.1f, thing.Low)) + Vector3.UnitY * Looks.Range(-3f, 3f);
        thing.IsStill = false;
        Tell(thing, by);
        Spill(thing, way, fast);
        foreach (var other in things)
        {
            if (other.IsStill && other.Middle.Y > thing.Middle.Y && BattleUtil.ReachPos(other.Middle, thing.Middle, Stacked))
                Hit(other, way, fast * Looks.Range(0.5f, 0.8f), by);
        }
    }

    private void Spill(Thing thing, Vector3 way, float fast)
    {
        if (thing.Spills is not { } looks || Resources.Load<Model>("models/" + looks) is not { } model)
            return;
        thing.Spills = null;
        var (low, high) = (model.Plain.Low, model.Plain.High);
        var size = Piece / Math.Max(high.Y - low.Y, Math.Max(high.X - low.X, high.Z - low.Z));
        for (var n = 0; n < Pieces; n++)
        {
            var body = new SceneObject(Mark + looks, Object) { Rotation = Maths.Turn(Looks.Range(0f, 360f), Vector3.UnitY), LocalScale = new Vector3(size) }.LookLike(looks);
            var to = Vector3.Transform(way, Maths.Turn(Looks.Range(-Strays, Strays), Vector3.UnitY)) * (fast * Looks.Range(Slower, 1));
            spilt.Add(new Thing(body, low * size, high * size, thing.Sound) { Middle = thing.Middle, Speed = to + Vector3.UnitY * (fast * Up + Hops), Spin = Maths.RightOf(to) * Spins / fast, HitAt = Time.Seconds, IsStill = false });
        }
    }

    private void Move(Thing thing)
    {
        var (at, speed) = (thing.Middle, thing.Speed - Vector3.UnitY * (Falls * Time.Delta));
        var ground = at with { Y = Navigation.Surface?.HeightAt(at) ?? 0 };
        if (BattleUtil.Flat(speed) is var flat && flat.LengthSquared() > 0 && Navigation.Ray(ground, ground + flat * Time.Delta + Vector3.Normalize(flat) * thing.Wide, out var edge) && Vector3.Dot(flat, edge.Normal) is < 0 and var against)
            speed -= (1 + Bounces) * against * edge.Normal;
        thing.Turn(Quaternion.CreateFromAxisAngle(thing.Spin.LengthSquared() > 0 ? Vector3.Normalize(thing.Spin) : Vector3.UnitY, thing.Spin.Length() * Time.Delta));
        var to = at + speed * Time.Delta;
        if (to.Y <= ground.Y + Floor + thing.Low)
        {
            if (speed.Y < -LeastBounce)
            {
                (speed, thing.Spin) = (speed with { Y = -speed.Y * Bounces }, thing.Spin * Bounces);
                Tell(thing, null);
            }
            else
            {
                (speed, thing.Spin) = (BattleUtil.Flat(speed) * MathF.Exp(-Slides * Time.Delta), default);
                thing.IsStill = thing.Lay(1 - MathF.Exp(-Lays * Time.Delta)) && speed.Length() < Rests;
            }

            to.Y = ground.Y + Floor + thing.Low;
        }

        (thing.Middle, thing.Speed) = (to, speed);
    }

    private static Vector3 Way(Vector3 off) => BattleUtil.Flat(off) is var flat && flat.LengthSquared() > 0.0001f ? Vector3.Normalize(flat) : Vector3.UnitX;

    private void Tell(Thing thing, CharacterState? by)
    {
        if (Time.Seconds - heardAt is >= 0 and < BetweenSounds)
            return;
        heardAt = Time.Seconds;
        FightSounds.Tell("knocked-" + thing.Sound, by == null ? CharacterManager.playerCS : by);
    }
}
