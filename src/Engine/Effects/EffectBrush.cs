using System.Numerics;
using System.Runtime.InteropServices;
using static System.MathF;

namespace Harbour.Engine;

/// <summary>A corner of what effects draw, as the graphics card reads it. Its colour is multiplied by alpha.</summary>
[StructLayout(LayoutKind.Sequential)]
public record struct EffectCorner(Vector3 Position, Rgba Colour);

/// <summary>The order in which effects are drawn, for all that play at the same time.</summary>
public enum EffectPass
{
    /// <summary>Paint and shade on the ground.</summary>
    Ground,

    /// <summary>Solid things, which hide what is behind them.</summary>
    Solid,

    /// <summary>Light and small things in the air.</summary>
    Air,
}

/// <summary>
/// Draws effects at a moment, as quads of plain colour. One blend serves all: alpha tells how much a colour covers, so light has
/// little and paint all of it. It works in the lengths of the descriptions and allocates nothing once it is warm.
/// </summary>
public sealed partial class EffectBrush
{
    /// <summary>The world's paces to one unit of the descriptions.</summary>
    private const float Pace = 1 / 2.125f;

    /// <summary>Parts of a ribbon.</summary>
    private const int Steps = 16;

    /// <summary>So many seconds something is white-hot; then all keep their hue.</summary>
    private const float Peak = 0.08f;

    /// <summary>What is left of the white afterwards.</summary>
    private const float Afterglow = 0.35f;

    /// <summary>
    /// What is left of the player's own marks on the ground, of light and soot there, of the width of rims, and of what those beside them flash and throw; friends mark no ground.
    /// </summary>
    private const float OwnRim = 0.5f, OwnFilling = 0.3f, OwnLight = 0.5f, ThinRim = 0.6f, OfFriends = 0.2f, ThingsOfFriends = 0.75f,
        FlashesOfFriends = 0.45f;

    /// <summary>Friends' fire is lower: it would hide whom it burns.</summary>
    private const float FlamesOfOwn = 0.6f, FlamesOfFriends = 0.4f;

    /// <summary>The colour of friends' marks that would look like a threat.</summary>
    private static readonly Vector3 Calm = new(0.5f, 0.86f, 1);

    /// <summary>The most light that a spell gives after its peak.</summary>
    private const float SteadyLamp = 1.2f;

    private static readonly Vector3 InkTone = new(0.17f, 0.11f, 0.23f);

    /// <summary>
    /// What is left of an effect before whoever must be seen, and of the player's and of friends' own before a boss.
    /// </summary>
    private const float Veil = 0.3f, VeilOfOwn = 0.3f, VeilOfFriends = 0.08f;

    /// <summary>Half the size of the player's hero, with some room, and how wide a boss is for his height.</summary>
    private static readonly Vector2 Hero = new(0.55f, 0.8f), Boss = new(0.9f, 1);

    /// <summary>So far around the player's hero all gives way to what happens to them, and less as far again.</summary>
    private const float Spot = 1.6f;

    private EffectCorner[] corners = new EffectCorner[4096];
    private int count;
    private LightSetup light = new();
    private bool isFlat;
    private IEffectStage stage = null!;
    private float scale;
    private Vector3 eye;
    private Vector3 right;
    private Vector3 up;
    private Vector3 ahead;
    private Vector3 aside;
    private Vector3 lift;
    private float floor;
    private float cover;
    private float step;
    private float heat;
    private bool isLooping;
    private ClearSight sight, bossSight;
    private Vector3 spot;
    private float hush;

    /// <summary>Four corners a quad.</summary>
    public ReadOnlySpan<EffectCorner> Corners => corners.AsSpan(0, count);

    /// <summary>Begins a new picture.</summary>
    public void Begin(LightSetup newLight)
    {
        (light, count) = (newLight, 0);
        BeginPass();
    }

    /// <summary>Above boards and flat stones. What is painted later on the ground lies higher, or both would flicker.</summary>
    public void BeginPass() => step = 0.12f;

    /// <summary>Adds what an effect shows in one pass.</summary>
    /// <param name="effect">What plays.</param>
    /// <param name="time">Seconds since it began.</param>
    /// <param name="until">No layer begins after this second: it was stopped.</param>
    /// <param name="on">Where it plays.</param>
    /// <param name="view">Who looks.</param>
    /// <param name="pass">Which of its layers.</param>
    public void Draw(Effect effect, float time, float until, IEffectStage on, View view, EffectPass pass)
    {
        Aim(on, view);
        var isVeil = !on.IsFlat && pass == EffectPass.Air;
        sight = isVeil ? new ClearSight(view, view.Clearing, Hero, Veil) : default;
        bossSight = isVeil && on.Side != EffectSide.Any
            ? new ClearSight(view, view.Boss, Boss * view.Boss.W, on.Side == EffectSide.Own ? VeilOfOwn : VeilOfFriends)
            : default;
        isLooping = effect.Loop > 0;
        // What lasts is a sign or a state, and a thing that flies isn't light.
        (spot, hush) = (view.Clearing.AsVector3(), on.IsFlat || isLooping || pass == EffectPass.Solid ? 0 : view.Hush);
        if (!isLooping)
        {
            DrawRound(effect, time, until, pass, time);
            return;
        }

        // What lives longer than a round reaches into the next one.
        var began = Floor(time / effect.Loop) * effect.Loop;
        DrawRound(effect, time - began, until - began, pass, time);
        if (began > 0)
            DrawRound(effect, time - began + effect.Loop, until - began + effect.Loop, pass, null);
    }

    /// <summary>Adds the lamps of an effect to those of the place.</summary>
    public static void AddLamps(Effect effect, float time, IEffectStage on, List<Lamp> to)
    {
        time = effect.Loop > 0 ? time % effect.Loop : time;
        for (var i = 0; i < effect.Layers.Count; i++)
        {
            var layer = effect.Layers[i];
            if (layer.Kind != EffectKind.Light || time < layer.Start || time >= layer.End)
                continue;
            var share = (time - layer.Start) / layer.Last;
            var power = layer.Curve(EffectKey.Power, share, Usual.LampPower);
            to.Add(new Lamp(
                on.At(layer.Anchor, time) + layer.PathAt(share) * (Pace * on.Size),
                layer.Number(EffectKey.Reach, 3) * layer.Grow * Pace * on.Size,
                layer.Colour * (time - layer.Start < Peak ? power : Min(power, SteadyLamp))));
        }
    }

    /// <summary>
    /// Turns to an effect. Descriptions are mirrored: on the ground they run to the other side, on pages to the other depth.
    /// </summary>
    private void Aim(IEffectStage on, View view)
    {
        (stage, isFlat, scale) = (on, on.IsFlat, on.Size * (on.IsFlat ? 1 : Pace));
        eye = FromWorld(view.Position);
        right = FromWorld(view.Right) * scale;
        up = FromWorld(view.Up) * scale;
        ahead = isFlat ? Vector3.UnitY : FromWorld(on.Ahead) * scale;
        aside = isFlat ? Vector3.UnitX : Maths.RightOf(ahead);
        lift = isFlat ? Vector3.UnitZ : Vector3.UnitY;
        floor = on.Floor / scale;
    }

    /// <param name="round">Seconds since this round began.</param>
    /// <param name="age">Seconds since the first one did, for layers that stay; none leaves those out.</param>
    private void DrawRound(Effect effect, float round, float until, EffectPass pass, float? age)
    {
        for (var i = 0; i < effect.Layers.Count; i++)
        {
            var layer = effect.Layers[i];
            var stays = isLooping && layer.Is(EffectTrait.Stay);
            if (stays && age is null)
                continue;
            var time = stays ? age!.Value : round;
            if (time < layer.Start || (stays ? round > until : time >= layer.End || layer.Start > until)
                || layer.Kind is EffectKind.Light or EffectKind.Dye or EffectKind.Area
                || (layer.Lands && !stage.IsCarried && effect.Flight > 0 && time > effect.Flight))
                continue;
            var isSolid = layer.Kind == EffectKind.Solid;
            var own = isSolid ? EffectPass.Solid : layer.IsPaint ? EffectPass.Ground : EffectPass.Air;
            if (own != pass && !(isSolid && pass == EffectPass.Ground && !isFlat))
                continue;
            cover = layer.Number(EffectKey.Cover, UsualCover(layer.Kind));
            step += 0.004f;
            if (isSolid)
                DrawSolid(layer, time, pass == EffectPass.Ground);
            else
                DrawLayer(layer, time);
        }
    }

    /// <summary>How much a colour hides what is behind it: paint does, light doesn't.</summary>
    private static float UsualCover(EffectKind kind) => kind switch
    {
        EffectKind.Bits or EffectKind.Smoke or EffectKind.Chain or EffectKind.Solid or EffectKind.Cracks => 1,
        EffectKind.Glow => 0.15f,
        EffectKind.Shaft => 0,
        EffectKind.Dome or EffectKind.Beam => 0.5f,
        EffectKind.Ring or EffectKind.Disc or EffectKind.Lane or EffectKind.Runes => 0.8f,
        EffectKind.Ribbon or EffectKind.Slash or EffectKind.Pillar => 0.9f,
        _ => 0.65f,
    };

    private void DrawLayer(EffectLayer layer, float now)
    {
        var share = Min(1, (now - layer.Start) / layer.Last);
        heat = isFlat ? 1 : isLooping ? Afterglow : Math.Clamp(1 - (now - layer.Start - Peak) * 16, Afterglow, 1);
        var (colour, alpha) = ToneOf(layer, share);
        var at = Where(layer, now) + Turned(layer.PathAt(share));
        var size = SizeOf(layer, share);
        switch (layer.Kind)
        {
            case EffectKind.Ring:
                var rim = layer.Curve(EffectKey.Wide, share, Usual.RimWidth) * Sqrt(layer.Grow)
                    * (stage.Side == EffectSide.Any ? 1 : ThinRim);
                DrawRing(layer, at, size, rim, colour, alpha, now);
                break;
            case EffectKind.Disc:
                DrawDisc(layer, at + lift * step, 0, size, Ink(colour, alpha * layer.Number(EffectKey.Heart, 0.15f)),
                    Ink(colour, alpha * layer.Number(EffectKey.Rim, 0.55f)), now);
                break;
            case EffectKind.Lane:
                var length = layer.Curve(EffectKey.Long, share, Usual.LaneLength) * layer.Grow * stage.Spread.Y;
                DrawLane(layer, at + lift * step, size, length, colour, alpha);
                break;
            case EffectKind.Runes:
                DrawRunes(layer, at + lift * step, size, colour, alpha, now);
                break;
            case EffectKind.Cracks:
                DrawCracks(layer, at + lift * step, size * 0.8f, colour, alpha, Math.Clamp(1.5f - 2.6f * share, 0, 1));
                break;
            case EffectKind.Star:
                var spread = size / Sqrt(layer.Grow);
                DrawStar(layer, OnItsFeet(at, spread), spread, colour, alpha);
                break;
            case EffectKind.Cut:
                DrawCut(layer, at, size / Sqrt(layer.Grow), layer.Curve(EffectKey.Wide, share, Usual.CutWidth), colour, share);
                break;
            case EffectKind.Glow:
                var glow = Ink(colour, alpha * (0.3f + 0.5f * heat));
                DrawBand(at, right, up, 0, size * 0.8f, glow, glow with { W = 0 }, sides: 20);
                break;
            case EffectKind.Dome:
                DrawDome(layer, at, size, colour, alpha);
                break;
            case EffectKind.Wall:
                DrawWall(layer, at, size, colour, alpha, share);
                break;
            case EffectKind.Pillar:
                var wide = layer.Curve(EffectKey.Wide, share, Usual.PillarWidth) * layer.Grow;
                DrawPillar(at, wide, layer.Number(EffectKey.High, 6), colour, alpha);
                break;
            case EffectKind.Shaft:
                DrawShaft(layer, at, size, colour, alpha);
                break;
            case EffectKind.Beam:
                DrawThrust(at, At(layer.Towards, now), layer.Curve(EffectKey.Wide, share, Usual.BeamWidth), colour, alpha);
                break;
            case EffectKind.Bolt:
                DrawBolt(layer, at, At(layer.Towards, now), colour, alpha, now);
                break;
            case EffectKind.Chain:
                DrawChain(layer, at, At(layer.Towards, now), colour, alpha);
                break;
            case EffectKind.Ribbon:
                DrawRibbon(now, layer.Number(EffectKey.Trail, 0.14f), colour, alpha);
                break;
            case EffectKind.Tail:
                DrawTail(layer, now, colour, alpha);
                break;
            case EffectKind.Slash:
                DrawSlash(layer, at, size, colour, alpha, share);
                break;
            case EffectKind.Flames:
                DrawFlames(layer, now, colour);
                break;
            case EffectKind.Sparks:
                DrawSparks(layer, now, colour, alpha);
                break;
            case EffectKind.Bits:
                DrawBits(layer, now, colour, alpha);
                break;
            case EffectKind.Smoke:
                DrawSmoke(layer, now, colour, alpha);
                break;
        }
    }

    /// <summary>The colour that a layer has now, and how much of it: whoever shows the effect may have a say in it.</summary>
    private (Vector3 Colour, float Alpha) ToneOf(EffectLayer layer, float share)
    {
        var alpha = layer.Curve(EffectKey.Alpha, share,
            layer.Has(EffectKey.Over) || layer.Is(EffectTrait.Stay) ? Usual.SwarmAlpha : Usual.Alpha);
        var colour = layer.Colour;
        if (stage.Tint is { } tint)
            (colour, alpha) = (new Vector3(tint.R, tint.G, tint.B), alpha * tint.A);
        alpha *= stage.Strength;
        return stage.Side == EffectSide.Any ? (colour, alpha) : Friendly(layer, colour, alpha);
    }

    private float SizeOf(EffectLayer layer, float share)
    {
        var settled = 1 - (1 - share) * (1 - share); // all grows fast, then settles
        var size = layer.Curve(EffectKey.Size, layer.Is(EffectTrait.Even) ? share : settled, Usual.Size) * layer.Grow;
        if (layer.IsPaint)
            return size * (layer.Has(EffectKey.Share) ? stage.Spread.Y : stage.Spread.X); // cones are measured by their depth
        var isFlash = layer.Kind is EffectKind.Star or EffectKind.Cut or EffectKind.Slash or EffectKind.Ring or EffectKind.Glow;
        return isFlash && stage.Side == EffectSide.Friend ? size * FlashesOfFriends : size;
    }

    /// <summary>
    /// On the ground, warm colours are a foe's, and green is where one is safe: of friends one sees cool ones, and what those beside the player do only in the air, and thin.
    /// </summary>
    private (Vector3 Colour, float Alpha) Friendly(EffectLayer layer, Vector3 colour, float alpha)
    {
        const float warm = 1.4f, green = 1.15f;
        // light and shade mark nothing
        var isMark = layer.IsPaint && layer.Kind is not EffectKind.Cracks && !layer.Has(EffectKey.Cover);
        if (isMark && (colour.X > colour.Y * warm && colour.X > colour.Z || colour.Y > colour.X * green && colour.Y > colour.Z * green))
            colour = Calm;
        if (stage.Side == EffectSide.Friend)
            return (colour, isMark ? 0 : alpha * OfFriends);
        return (colour, alpha * (isMark && layer.Kind == EffectKind.Ring ? OwnRim : isMark ? OwnFilling : layer.Kind == EffectKind.Disc ? OwnLight : 1));
    }

    private static Vector4 Ink(Vector3 colour, float alpha) => new(colour, alpha);

    /// <summary>A colour on its way to white heat, from which it comes back soon.</summary>
    private Vector4 Hot(Vector3 colour, float alpha, float by = 0.75f) =>
        new(Vector3.Lerp(colour, new Vector3(1, 0.97f, 0.87f), by * heat), alpha);

    /// <summary>What stays white to its end, however thin it gets: the heart of a flash, the edge that a blade leaves.</summary>
    private static Vector3 Core(Vector3 colour, float by = 0.85f) => Vector3.Lerp(colour, new Vector3(1, 0.98f, 0.92f), by);

    /// <summary>Lightens towards sunlight or darkens towards violet, as all paint in the world does.</summary>
    private static Vector3 Shade(Vector3 colour, float by) => by >= 0
        ? Vector3.Lerp(colour, new Vector3(1, 0.95f, 0.78f), by)
        : Vector3.Lerp(colour, Vector3.Lerp(colour * 0.35f, new Vector3(0.16f, 0.10f, 0.34f), 0.45f), -by);

    /// <summary>A large flash stands on the ground rather than in it, which would cut it off straight.</summary>
    private Vector3 OnItsFeet(Vector3 at, float spread)
    {
        const float usual = 1.5f, reach = 0.8f;
        return spread < usual ? at : at with { Y = MathF.Max(at.Y, floor + spread * reach * up.Y) };
    }

    private Vector3 FromWorld(Vector3 world) => Mirrored(world) / scale;

    private Vector3 Mirrored(Vector3 way) => isFlat ? way with { Z = -way.Z } : way with { X = -way.X };

    private Vector3 At(EffectAnchor anchor, float time) => isFlat ? Vector3.Zero : FromWorld(stage.At(anchor, time));

    /// <summary>From the effect's own ways (aside, up, ahead) to the world's.</summary>
    private Vector3 Turned(Vector3 way) => isFlat ? way : aside * way.X + Vector3.UnitY * way.Y + ahead * way.Z;

    private Vector3 Where(EffectLayer layer, float time)
    {
        var at = At(layer.Anchor, time);
        return layer.IsInFront && !isFlat ? at + Vector3.Normalize(eye - at) * (layer.IsBurst ? stage.Before : 0.55f) : at;
    }

    /// <summary>Across a line, level to the eye.</summary>
    private Vector3 Beside(Vector3 from, Vector3 to) => Vector3.Normalize(Vector3.Cross(to - from, eye - from) + right * 1e-5f);

    private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector4 first, Vector4 last)
    {
        Rgba begin = Paint(first), end = first == last ? begin : Paint(last);
        Quad(a, b, c, d, begin, begin, end, end);
    }

    private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector4 ofA, Vector4 ofB, Vector4 ofC, Vector4 ofD) =>
        Quad(a, b, c, d, Paint(ofA), Paint(ofB), Paint(ofC), Paint(ofD));

    private void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Rgba ofA, Rgba ofB, Rgba ofC, Rgba ofD)
    {
        if (count + 4 > corners.Length)
            Array.Resize(ref corners, corners.Length * 2);
        Add(a, ofA);
        Add(b, ofB);
        Add(c, ofC);
        Add(d, ofD);

        void Add(Vector3 at, Rgba colour)
        {
            at = Mirrored(at) * scale;
            corners[count++] = new EffectCorner(at, Thin(colour, at));
        }
    }

    /// <summary>Paints a corner that was added just now, counted from the last, anew.</summary>
    private void Repaint(int fromLast, Vector4 ink)
    {
        ref var corner = ref corners[count - fromLast];
        corner.Colour = Thin(Paint(ink), corner.Position);
    }

    private Rgba Thin(Rgba ink, Vector3 at)
    {
        ink = bossSight.Thin(sight.Thin(ink, at), at);
        return hush <= 0 ? ink : ClearSight.Share(ink, 1 - hush * Math.Clamp(2 - Vector3.Distance(at, spot) / Spot, 0, 1));
    }

    private Rgba Paint(Vector4 ink)
    {
        ink = Vector4.Clamp(ink, Vector4.Zero, Vector4.One);
        var bytes = new Vector4(ink.X * ink.W, ink.Y * ink.W, ink.Z * ink.W, ink.W * cover) * 255 + new Vector4(0.5f);
        return new Rgba((byte)bytes.X, (byte)bytes.Y, (byte)bytes.Z, (byte)bytes.W);
    }

    /// <summary>Curves of layers that set none.</summary>
    private static class Usual
    {
        public static readonly float[] Alpha = [1, 1, 0.7f, 0];
        public static readonly float[] SwarmAlpha = [1];
        public static readonly float[] LampPower = [2.4f, 1.6f, 0];
        public static readonly float[] Size = [0.3f, 1];
        public static readonly float[] RimWidth = [0.16f, 0.04f];
        public static readonly float[] LaneLength = [3];
        public static readonly float[] PillarWidth = [0.5f, 0.3f, 0.1f];
        public static readonly float[] CutWidth = [0.085f, 0.07f, 0.015f];
        public static readonly float[] BeamWidth = [0.12f, 0.08f, 0];
        public static readonly float[] WallHeight = [0.8f, 0.5f];
        public static readonly float[] SparkSize = [0.035f, 0.03f, 0.01f];
        public static readonly float[] BitSize = [0.14f, 0.12f, 0];
        public static readonly float[] PuffSize = [0.12f, 0.34f, 0.3f, 0];
        public static readonly float[] FlameSize = [0.5f, 1, 0.8f, 0];
        public static readonly float[] SolidSize = [1];
    }
}
