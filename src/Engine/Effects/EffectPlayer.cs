using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Plays an effect from its beginning whenever its object is shown. Under a unit it plays on that unit; code may name who casts
/// and who is struck. Without them everything happens where the object is.
/// </summary>
public sealed class EffectPlayer : Component, IPlaysEffect
{
    /// <summary>Paces to one unit of the descriptions.</summary>
    private const float Pace = 1 / 2.125f;

    /// <summary>Height of a hero's chin: other builds are measured by it.</summary>
    private const float HeroChin = 0.56f;

    private const float ChestHeight = 0.7f;

    /// <summary>Half as wide is somebody large.</summary>
    private const float Large = 0.6f;

    /// <summary>So far an object may tremble and still stand.</summary>
    private const float Moved = 0.05f;

    /// <summary>How soon what flies is where the rules have it, and how far from a hand it may begin to be thrown by it.</summary>
    private const float LeavesHand = 0.14f, NearHand = 0.6f;

    private static readonly float[] Full = [1];

    private readonly Trace path = new();
    private ModelRenderer? above;
    private SceneObject? parent;
    private Vector3 start;
    private Vector3? foretold;

    /// <summary>From where the rules let it fly to the hand that one sees.</summary>
    private Vector3? toHand;

    /// <summary>How far one of the player's side was seen turned as it began: it stays where it struck, wherever they look next.</summary>
    private float? turned;
    private float until;

    /// <summary>Its age in the last step.</summary>
    private float was;

    [Content]
    public Effect? Effect { get; set; }

    /// <summary>Multiplies all lengths, beside the object's own scale.</summary>
    [Content]
    public float Size { get; set; } = 1;

    /// <summary>Seconds of the effect in one of the game.</summary>
    [Content]
    public float Speed { get; set; } = 1;

    /// <summary>It goes on while the world holds its breath for it: until it is put back.</summary>
    public bool InRealTime { get; set; }

    /// <summary>Takes the place of the effect's own colours; its alpha fades all of it.</summary>
    public Colour? Tint { get; set; }

    /// <summary>The tint of ground that was red a moment ago, and hurts nobody any more.</summary>
    public static readonly Colour Free = new(0, 1, 0, 1);

    /// <summary>Whose doing it is, until it goes back to the pool.</summary>
    public EffectSide Side { get; set; }

    /// <summary>How clearly all of it is seen, until it goes back to the pool.</summary>
    public float Strength { get; set; } = 1;

    /// <summary>What is left of the time that it tells, as a share, until it goes back to the pool.</summary>
    public float Left { get; set; } = 1;

    /// <summary>Who casts it: flashes start at the weapon.</summary>
    public ModelRenderer? Caster { get; set; }

    /// <summary>Who is struck, or the point that is aimed at.</summary>
    public SceneObject? Target { get; set; }

    /// <summary>Where on somebody large it lands, seen from their foot, until it goes back to the pool; else in their middle.</summary>
    public Vector3? Spot { get; set; }

    /// <summary>So far from its object it is seen, until it goes back to the pool: whom it strikes there is drawn aside.</summary>
    public Vector3 Aside { get; set; }

    /// <summary>It shows which ground is struck, and points there, whichever way its striker is seen to turn.</summary>
    public bool IsAimed { get; set; }

    /// <summary>Seconds since it began.</summary>
    public float Age { get; private set; }

    public bool IsLooping => Effect != null && Effect.Loop > 0;

    /// <summary>Something of it can still be seen, or will be.</summary>
    public bool IsPlaying => Effect != null && IsActiveAndEnabled
        && (foretold is not null && until == float.MaxValue || Age < (IsLooping || until < float.MaxValue ? until + Effect.Length : Effect.Length));

    /// <summary>The game moves it: its effect says so, or the object has left the place where it began.</summary>
    public bool IsCarried => Effect == null || Effect.IsCarried || Target == null
        || IsMoved;

    public Vector3 Ahead
    {
        get
        {
            // Who is struck usually faces the striker.
            var way = Caster != null && Target != null ? Target.Position - Caster.Object.Position
                : Effect != null && Effect.IsOnStruck && Above is { } struck ? -struck.Object.Forward : Object.Forward;
            way.Y = 0;
            if (!IsMark && !IsAimed && !IsMoved && Unit is { } striker)
            {
                turned = IsLooping || Side == EffectSide.Any ? striker.Turned : turned ?? striker.Turned;
                way = Vector3.Transform(way, Maths.Turn(turned.Value, Vector3.UnitY));
            }

            return way.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(way);
        }
    }

    Effect? IPlaysEffect.Shown => IsPlaying ? Effect : null;

    float IPlaysEffect.Age => Seen;

    float IPlaysEffect.Until => until;

    int IPlaysEffect.Layer => Object.Layer;

    bool IEffectStage.IsFlat => false;

    float IEffectStage.Size => Length / Pace;

    /// <summary>A large body would hide what bursts behind it.</summary>
    float IEffectStage.Before => Target.Alive()?.GetComponent<ModelRenderer>() is { Model: { } struck } body && struck.Girth * body.Object.WorldScale.X < Large ? -0.7f : 0.55f;

    /// <summary>An object without height is a mark on the ground: its width and length count in paces.</summary>
    Vector2 IEffectStage.Spread =>
        IsMark ? Flat(foretold ?? Object.WorldScale) / Pace : Vector2.One;

    float IEffectStage.Floor => MathF.Min(At(EffectAnchor.Ground, Age).Y, At(EffectAnchor.Floor, Age).Y);

    /// <summary>What is left of its way from the last step to this one, in the picture that is being drawn.</summary>
    internal float Behind { get; set; }

    /// <summary>The second at which it is drawn.</summary>
    private float Seen => Maths.Lerp(Age, was, Behind);

    /// <summary>Begins anew.</summary>
    public void Play()
    {
        (Age, was, until, toHand, turned) = (0, 0, float.MaxValue, null, null);
        start = Object.Position;
        path.Clear();
        path.Add(Age, Object.Position);
    }

    /// <summary>Warns of a blow: the outline stands at once where it will land, and the filling is full when it does (<see cref="Land"/>).</summary>
    /// <param name="scale">What the object's scale is in the end; until then it may grow.</param>
    /// <param name="seconds">Until the blow lands.</param>
    public void Foretell(Vector3 scale, float seconds)
    {
        foretold = scale;
        Speed = Effect == null ? 1 : Effect.Length / MathF.Max(0.01f, seconds);
        Play();
    }

    /// <summary>The blow that it has warned of lands now: it flashes, and is gone.</summary>
    public void Land()
    {
        Speed = 1;
        Stop();
    }

    /// <summary>Nothing new begins; what flies about ends by itself.</summary>
    public void Stop() => until = MathF.Min(until, Age);

    /// <summary>Nothing of it is left.</summary>
    public void Clear() => (Age, until) = (float.MaxValue, float.MinValue);

    /// <summary>Moves it on by hand: while the game is paused.</summary>
    public void Advance(float seconds)
    {
        (was, Age) = (Age, Age + seconds * Speed);
        path.Add(Age, Object.Position);
    }

    public Vector3 At(EffectAnchor anchor, float time) => Behind == 0 ? PlaceOf(anchor, time) : PlaceOf(anchor, time) + Lag(anchor);

    /// <summary>Between two steps it is where one sees those whom it is on. What follows its own way is there by its age.</summary>
    private Vector3 Lag(EffectAnchor anchor) => anchor switch
    {
        EffectAnchor.Flight or EffectAnchor.Flight2 or EffectAnchor.Flight3 => default,
        EffectAnchor.Slide when IsMoved => default,
        EffectAnchor.Weapon when Unit is { Model: { IsLeftHanded: false } } unit => unit.Lag(Bone.HandR),
        EffectAnchor.Hand when Unit is { } unit => unit.Lag(Bone.HandR),
        EffectAnchor.Weapon or EffectAnchor.Left when Unit is { } unit => unit.Lag(Bone.HandL),
        EffectAnchor.Ground or EffectAnchor.Chest or EffectAnchor.Head or EffectAnchor.Slide when Unit is { } unit && Object.WorldScale.Y != 0 => unit.Lag(),
        EffectAnchor.Floor or EffectAnchor.Target or EffectAnchor.Second or EffectAnchor.Third or EffectAnchor.Crown or EffectAnchor.Sky
            when (Target == null ? Above : Target.GetComponent<ModelRenderer>()) is { } struck => struck.Lag(),
        _ => path.PlaceAt(Seen) - path.PlaceAt(Age) is var lag && Between.IsElsewhere(default, lag) ? default : lag,
    };

    private Vector3 PlaceOf(EffectAnchor anchor, float time) => anchor switch
    {
        EffectAnchor.Ground => Foot(Unit),
        EffectAnchor.Chest => Over(Unit, 0.85f),
        EffectAnchor.Head => Over(Unit, 1.9f),
        EffectAnchor.Weapon => Weapon(0.8f),
        EffectAnchor.Hand => Hand(Bone.HandR, 0),
        EffectAnchor.Left => Hand(Bone.HandL, 0),
        EffectAnchor.Floor => OnTarget(0),
        EffectAnchor.Target or EffectAnchor.Second or EffectAnchor.Third => OnTarget(ChestHeight),
        EffectAnchor.Crown => OverHead(OnTarget(1.6f)),
        EffectAnchor.Sky => OnTarget(6) - Ahead * (0.8f * Length),
        EffectAnchor.Slide => IsMoved ? path.PlaceAt(time) : Foot(Unit) + Ahead * ((0.4f + Reach * ShareOfWay(time)) * Length),
        EffectAnchor.Flight or EffectAnchor.Flight2 or EffectAnchor.Flight3 => OnItsWay(time),
        _ => Here,
    };

    /// <summary>What is played smaller is drawn by less of the blade, towards its tip.</summary>
    public (Vector3 Low, Vector3 High) BladeAt(float time)
    {
        if (Unit is not { } unit)
            return (Object.Position, Object.Position);
        var (low, high) = unit.BladeAt(Time.Seconds - (Age - time) / MathF.Max(Speed, 0.01f));
        return (Vector3.Lerp(high, low, MathF.Min(Size, 1)), high);
    }

    /// <summary>Colours the bodies that it plays on, in this picture.</summary>
    internal void Dye()
    {
        if (Effect == null || !Effect.HasDye || !IsPlaying)
            return;
        var time = IsLooping ? Age % Effect.Loop : Age;
        foreach (var layer in Effect.Layers)
        {
            if (layer.Kind != EffectKind.Dye || time < layer.Start || time >= layer.End || layer.Start > until)
                continue;
            var unit = layer.Anchor <= EffectAnchor.Head ? Unit : Target == null ? Above : Target.GetComponent<ModelRenderer>();
            if (unit != null)
                unit.Dye(layer.Colour, layer.Curve(EffectKey.Alpha, (time - layer.Start) / layer.Last, Full));
        }
    }

    protected internal override void OnEnabled()
    {
        Scenery.Current.Effects.Add(this);
        Play();
    }

    protected internal override void OnDisabled()
    {
        Scenery.Current.Effects.Remove(this);
        if (foretold is not null)
            (foretold, Speed) = (null, 1);
    }

    protected internal override void OnReturnedToPool() => (Side, Strength, Left, Size, Spot, Aside, InRealTime) = (EffectSide.Any, 1, 1, 1, null, default, false);

    protected internal override void OnLateFrame() => Advance(InRealTime ? Time.RealDelta : Time.Delta);

    /// <summary>Who casts.</summary>
    private ModelRenderer? Unit => Caster.Alive() ?? Above;

    /// <summary>The unit that it hangs under.</summary>
    private ModelRenderer? Above
    {
        get
        {
            if (!ReferenceEquals(parent, Object.Parent))
                (parent, above) = (Object.Parent, Object.GetComponentAbove<ModelRenderer>());
            return above.Alive();
        }
    }

    /// <summary>Where its object is; under a unit that is drawn aside, it comes along.</summary>
    private Vector3 Here => Object.Position + (Above is { } unit ? unit.Beside : Aside);

    /// <summary>One unit of the descriptions in the world.</summary>
    private float Length => Pace * Size * (IsMark ? 1 : Object.WorldScale.Y);

    private bool IsMark => Object.WorldScale.Y == 0 || (Effect != null && Effect.IsMark);

    private bool IsMoved => Vector3.DistanceSquared(Object.Position, start) > Moved * Moved;

    private static Vector2 Flat(Vector3 size) => new(size.X, size.Z);

    private float Reach => Effect == null ? 0 : Effect.Reach;

    private float ShareOfWay(float time) => Effect != null && Effect.Flight > 0 ? Math.Clamp(time / Effect.Flight, 0, 1) : 1;

    /// <summary>A mark without height lies where its object is, also when that hangs under a unit.</summary>
    private Vector3 Foot(ModelRenderer? unit) => unit == null || Object.WorldScale.Y == 0 ? Here : unit.Object.Position + unit.Beside;

    /// <summary>A height of the standard hero on a unit of any build, and as high in the air as one sees it.</summary>
    private Vector3 Over(ModelRenderer? unit, float height)
    {
        if (unit == null || unit.Model == null)
        {
            var own = Effect != null && Effect.IsOnGround ? 0 : ChestHeight;
            return Here + new Vector3(0, (height - own) * Length, 0);
        }

        var build = MathF.Max(0.3f, unit.Model.Skeleton.Joints[(int)Bone.Head].Y / HeroChin);
        return unit.Foot + new Vector3(0, height * Pace * build * unit.Object.WorldScale.Y + (height > 0 ? unit.Hovers : 0), 0);
    }

    /// <summary>A place on what the right hand holds, or the grip of a bow: the hand that draws it is empty, and soon behind the back.</summary>
    private Vector3 Weapon(float along) =>
        Unit?.Model is { IsLeftHanded: true } ? Hand(Bone.HandL, 0) : Hand(Bone.HandR, along);

    private Vector3 Hand(Bone hand, float along) => Unit is { } unit
        ? Vector3.Transform(new Vector3(0, along * Pace, 0), unit.SeenAt(hand)) + unit.Aside
        : Object.Position + (Vector3.UnitY + Ahead * 0.4f) * Length;

    private Vector3 OnTarget(float height)
    {
        if (Target == null)
            return Over(Above, height);
        if (Spot is { } spot && Target.GetComponent<ModelRenderer>() is { } large)
            return large.Foot + large.Thrown + (height > 0 ? spot + new Vector3(0, (height - ChestHeight) * Length + large.Hovers, 0) : spot with { Y = 0 });
        return Target.GetComponent<ModelRenderer>() is { } unit
            ? Over(unit, height)
            : Target.Position + new Vector3(0, height * Length, 0);
    }

    /// <summary>Whoever bows, leans or lies takes along what stands over their head. Nothing stands in anybody's face, however high their lid or hat is.</summary>
    private Vector3 OverHead(Vector3 place)
    {
        var unit = Target == null ? Above : Target.GetComponent<ModelRenderer>();
        if (unit == null || unit.SeenHead is not { } head || unit.Model == null)
            return place;
        if (!ReferenceEquals(crown.Of, unit.Model))
            crown = (unit.Model, unit.Model.TopOfHead(unit.Worn));
        var tall = unit.Object.WorldScale.Y;
        var lower = MathF.Min(0, head.Y - unit.Foot.Y - unit.Model.Skeleton.Joints[(int)Bone.Head].Y * tall);
        return new Vector3(head.X, MathF.Max(place.Y + lower, head.Y + crown.High * tall), head.Z);
    }

    private (Model? Of, float High) crown;

    /// <summary>What the game moves begins where the rules have the hand: it is first seen at the one that is drawn, and soon on its way.</summary>
    private Vector3 FromHand(float time)
    {
        if (time >= LeavesHand || Caster == null)
            return default;
        if (toHand is null)
        {
            var way = Weapon(0.7f) - start;
            toHand = way.Length() < NearHand ? way : default(Vector3);
        }

        return toHand.Value * (1 - Math.Max(0, time) / LeavesHand);
    }

    /// <summary>What the game moves is where its object is; the rest flies from the hand to the target.</summary>
    private Vector3 OnItsWay(float time)
    {
        var share = ShareOfWay(time);
        var rise = new Vector3(0, Effect == null ? 0 : Effect.Arc * 4 * share * (1 - share) * Length, 0);
        if (IsCarried)
            return path.PlaceAt(time) + rise + FromHand(time);
        return Vector3.Lerp(Weapon(0.7f), OnTarget(ChestHeight), share) + rise;
    }
}
