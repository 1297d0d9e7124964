namespace Harbour.Engine;

/// <summary>Where a layer of an effect plays: at who casts, at who is struck, or on the way between them.</summary>
public enum EffectAnchor
{
    Ground, Weapon, Hand, Left, Chest, Head,
    Floor, Target, Crown, Second, Third,
    Flight, Flight2, Flight3, Slide, Sky, Centre,
}

/// <summary>What a layer draws.</summary>
public enum EffectKind
{
    Ring, Disc, Lane, Runes, Cracks,
    Star, Glow, Dome, Wall, Pillar, Beam, Bolt, Chain, Ribbon, Tail, Slash,
    Flames, Sparks, Bits, Smoke, Solid, Light, Dye, Cut,

    /// <summary>Marked ground: <see cref="MarkedGround"/> draws it.</summary>
    Area,

    /// <summary>The light of a lamp that shines one way: it fills the air down to the ground.</summary>
    Shaft,
}

/// <summary>Outline of small things that fly about.</summary>
public enum BitShape { Form, Shard, Leaf, Petal, Card, Coin, Drop, Star, Feather, Note, Cross, Heart, Key, Paw, Arrow }

/// <summary>Words that change how a layer is drawn.</summary>
[Flags]
public enum EffectTrait
{
    None = 0,

    /// <summary>Faces the eye instead of lying on the ground.</summary>
    Upright = 1,

    /// <summary>Stands across the way to the target.</summary>
    Across = 2,

    Arrows = 4,

    /// <summary>A wave with foam on top.</summary>
    Crest = 8,

    /// <summary>Evenly on a circle.</summary>
    Round = 16,

    /// <summary>Towards the middle instead of away from it.</summary>
    Gather = 32,

    /// <summary>Stays with the anchor after birth.</summary>
    Follow = 64,

    /// <summary>Faces the eye instead of tumbling.</summary>
    Still = 128,

    Bright = 256,

    /// <summary>Each turned in another way.</summary>
    Mixed = 512,

    /// <summary>Grows evenly instead of fast at first: a filling that tells the time.</summary>
    Even = 1024,

    /// <summary>In an effect that plays again and again it begins once, and stays as it is at the end of its life.</summary>
    Stay = 2048,

    /// <summary>Smoke that hangs as a thin haze instead of puffs cut from one block: dust on the ground.</summary>
    Soft = 4096,

    /// <summary>They stand in a row and go out one by one as time runs out (<see cref="EffectPlayer.Left"/>).</summary>
    Counts = 8192,
}

/// <summary>Numbers that a layer may set. Several in a row are a curve over the layer's life.</summary>
public enum EffectKey
{
    Size, Wide, Alpha, High, Long, Power,
    At, Turn, Spin, Cover, Heart, Rim, Share, Hole, Dash, Points, Skip, Sides, Tall, Jag, Lean, Rough, Link, Sag, Wave,
    Trail, Tilt, Reach, Shade, Count, Spread, Over, Orbit, Out, Up, On, Fall, Swing,
}
