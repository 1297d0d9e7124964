using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What stands about on a place's floor and gives way: whoever runs or is thrown into it, a blow beside it, and red ground that comes down send it flying, and what is in it falls out.
/// It stays where it lies (<see cref="LooseBodies"/>). One only sees it: it is in nobody's way. <c>level_loose.py</c> in the balance says what stands where.
/// </summary>
internal sealed class LooseThings : Component
{
    private const string Mark = "loose ";

    /// <summary>How fast a light thing flies from a blade, and from what comes down near it.</summary>
    private const float ByBlade = 6, ByBurst = 6;

    /// <summary>A blade reaches so far, this long after the blow began; what comes down so far around it.</summary>
    private const float Arm = 0.95f, SwingFrom = 0.12f, SwingTo = 0.4f, Burst = 1.8f;

    /// <summary>What stands further off only rattles: from so far away, so much later with each pace, so high and so long; what stands on others does so higher.</summary>
    private const float Quake = 4.5f, Spreads = 0.03f, Rattles = 0.05f, Higher = 0.5f, RattleSeconds = 0.2f;

    /// <summary>What strikes the ground slower than this isn't heard, nor is more than one at once.</summary>
    private const float Loud = 1.3f, BetweenSounds = 0.12f;

    /// <summary>So many pieces fall out of something, this wide, and fly so fast.</summary>
    private const int Pieces = 2;
    private const float Piece = 0.22f, PieceFlies = 4;

    private readonly List<Thing> things = [];
    private float heardAt;

    /// <param name="Spills">What is in it falls out when it is first knocked over.</param>
    private sealed record Thing(SceneObject Object, LooseBody Body, string Stuff, string? Spills)
    {
        public string? Spills { get; set; } = Spills;

        public float RattlesAt { get; set; } = float.MinValue;

        public float KnockedAt { get; set; } = float.MinValue;
    }

    private static LooseThings? Here => SceneBaseManager.instance.Alive()?.GetComponent<LooseThings>().Alive();

    /// <summary>Something has come down there.</summary>
    public static void Feel(Vector3 place)
    {
        Blast(at => BattleUtil.ReachPos(at, place, Burst), place);
        foreach (var thing in Here?.things ?? [])
        {
            if (BattleUtil.ReachPos(thing.Body.Middle, place, Quake) && Time.Seconds > thing.RattlesAt + RattleSeconds)
                thing.RattlesAt = Time.Seconds + Vector3.Distance(thing.Body.Middle, place) * Spreads;
        }
    }

    /// <summary>Red ground has: it sweeps off all that stood on it.</summary>
    public static void Feel(EffectBossWarn mark) => Blast(at => mark.Covers(at), mark.Middle.From + mark.Middle.Way / 2);

    private static void Blast(Predicate<Vector3> isMet, Vector3 from)
    {
        foreach (var thing in Here?.things ?? [])
        {
            if (isMet(thing.Body.Middle))
                LooseBodies.Current.Knock(thing.Body, thing.Body.Middle - from, ByBurst);
        }
    }

    /// <summary>It flies off that way, as a thing of its kind does, lies there, and is gone after so long.</summary>
    /// <param name="fast">How fast a light thing would.</param>
    public static void Throw(Model looks, Vector3 from, float size, Vector3 way, float fast, float seconds)
    {
        if (Here is not { } here || here.Put(looks.Name, from, Looks.Range(0f, 360f), size, "soft") is not { } body)
            return;
        var seen = here.things[^1].Object;
        seen.GetComponent<ModelRenderer>()!.Lies = null;
        seen.Destroy(seconds);
        LooseBodies.Current.Knock(body, way, fast);
    }

    /// <summary>Somebody loses it: it flies off that way, and lies there for whoever runs into it.</summary>
    /// <param name="spills">What falls out of it then.</param>
    public static void Lose(string looks, Vector3 from, float size, Vector3 way, float fast, string spills)
    {
        if (Here is not { } here || here.Put(looks, from, Looks.Range(0f, 360f), size, "wood", spills) is not { } body)
            return;
        LooseBodies.Current.Knock(body, way, fast);
        here.things[^1].KnockedAt = body.KnockedAt;
    }

    protected override void OnStarted()
    {
        foreach (var spot in World.FindComponent<PlaceRenderer>().Alive()?.Place.Alive()?.Spots ?? [])
        {
            if (spot.Name.StartsWith(Mark, StringComparison.Ordinal) && spot.Name.Split(' ') is [_, var looks, var stuff, .. var spills])
                Put(looks, spot.Position + Vector3.UnitY * LooseBodies.Boards, spot.Turn, spot.Size, stuff, spills.FirstOrDefault())?.Rest();
        }
    }

    protected override void OnFrame()
    {
        LooseBodies.Current.Update();
        for (var i = things.Count - 1; i >= 0; i--)
        {
            if (things[i].Object.Alive() != null)
            {
                Show(things[i]);
                continue;
            }

            LooseBodies.Current.Remove(things[i].Body);
            things.RemoveAt(i);
        }

        if (CharacterManager.playerCS.Alive() is { } hero && Time.Seconds - hero.LastCast.At is > SwingFrom and < SwingTo)
            Swing(hero);
    }

    protected override void OnDestroyed()
    {
        foreach (var thing in things)
            LooseBodies.Current.Remove(thing.Body);
    }

    private LooseBody? Put(string looks, Vector3 at, float turn, float size, string stuff, string? spills = null)
    {
        var seen = new SceneObject(Mark + looks, Object) { LocalScale = new Vector3(size) }.LookLike(looks);
        var renderer = seen.GetComponent<ModelRenderer>()!;
        renderer.IsLoose = true;
        if (renderer.Model.Alive() is not { } model)
            return null;
        var thing = new Thing(seen, new LooseBody(model, at, turn, size, Stuff.Named(stuff)), stuff, spills);
        LooseBodies.Current.Add(thing.Body);
        things.Add(thing);
        Show(thing);
        return thing.Body;
    }

    /// <summary>Where it is now. Where the ground shakes it hops as it stands, and comes down where it was.</summary>
    private void Show(Thing thing)
    {
        var (body, hops) = (thing.Body, Math.Clamp((Time.Seconds - thing.RattlesAt) / RattleSeconds, 0, 1));
        (thing.Object.Position, thing.Object.Rotation) = (body.Foot + Vector3.UnitY * (body.IsStill ? Maths.Thrown(hops) * Rattles * (1 + Higher * body.Foot.Y) : 0), body.Turned);
        var isKnocked = body.KnockedAt > thing.KnockedAt;
        thing.KnockedAt = body.KnockedAt;
        if (isKnocked || body.Struck > Loud)
            Tell(thing);
        if (!isKnocked || thing.Spills is not { } looks)
            return;
        thing.Spills = null;
        for (var n = 0; n < Pieces; n++)
            Spill(looks, thing);
    }

    private void Spill(string looks, Thing from)
    {
        if (Resources.Load<Model>("models/" + looks) is not { } model)
            return;
        var wide = model.Plain.High - model.Plain.Low;
        if (Put(looks, from.Body.Middle, Looks.Range(0f, 360f), Piece / Math.Max(wide.Y, Math.Max(wide.X, wide.Z)), from.Stuff) is { } piece)
            LooseBodies.Current.Knock(piece, from.Body.Speed, PieceFlies);
    }

    /// <summary>A blade takes along what is before it.</summary>
    private void Swing(CharacterState hero)
    {
        foreach (var thing in things)
        {
            var off = BattleUtil.Flat(thing.Body.Middle - hero.Object.Position);
            if (thing.Body.KnockedAt < hero.LastCast.At && off.Length() < Arm + thing.Body.Size && Vector3.Dot(off, hero.Object.Forward) > 0)
                LooseBodies.Current.Knock(thing.Body, off, ByBlade);
        }
    }

    private void Tell(Thing thing)
    {
        if (Time.Seconds - heardAt is >= 0 and < BetweenSounds)
            return;
        heardAt = Time.Seconds;
        FightSounds.Tell("knocked-" + thing.Stuff, CharacterManager.playerCS);
    }
}
