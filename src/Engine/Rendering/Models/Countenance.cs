using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Eyes and mouth lie on carriers of their own: so whoever has them blinks, wonders, laughs and speaks. All places are seen from
/// the bone that they belong to.
/// </summary>
/// <param name="On">A head, or whatever a thing looks out of.</param>
public sealed record Countenance(Bone On, Vector3 RightEye, Vector3 LeftEye, Vector3 Mouth)
{
    public const int Carriers = 7;

    /// <summary>The carriers: an eye on each side, what a mouth is made of, a brow on each side, the mouth of whoever will smile once there is peace, and the one that they have then for what is sad.</summary>
    public const int Right = Cape.First + Cape.Rows, Left = Right + 1, Speaks = Left + 1, RightBrow = Speaks + 1, LeftBrow = RightBrow + 1, Frowns = LeftBrow + 1, Rues = Frowns + 1;

    /// <summary>
    /// A shut eye is a line of so much of its height, an open mouth so many times higher and wider than a closed one.
    /// </summary>
    private const float Shut = 0.12f, Opens = 3, SmileOpens = 1.35f, Narrows = 0.22f;

    /// <summary>The corners of a mouth follow those of the eyes: where eyes hang by so many degrees it is a line, and a little further it is turned round.</summary>
    private const float Line = 10, Frown = 16, Flat = 0.25f, Rueful = 0.45f, Small = 0.62f, HalfTurn = 180;

    /// <summary>So small nobody sees it.</summary>
    private const float Gone = 1e-3f;

    /// <summary>Somebody blinks about each so many seconds, for so long.</summary>
    private const float Rhythm = 3.1f, Blinking = 0.17f;

    /// <summary>The look of whoever feels a blow: eyes shut tight, the mouth open.</summary>
    internal static readonly Vector3 Hurt = new(0.86f, 24, 1);

    public bool HasMouth => Mouth != default;

    /// <summary>The middle of the left brow, and by how many degrees its inner end is lower than the outer one.</summary>
    public Vector3 Brow { get; init; }

    public float Scowl { get; init; }

    /// <summary>These brows have never been unfriendly: peace changes nothing about them.</summary>
    public bool IsFriendly { get; init; }

    /// <summary>The middle of the smile of whoever has no mouth until there is peace (<see cref="Model.KindFace"/>).</summary>
    public Vector3 Smile { get; init; }

    /// <summary>The way of the left brow as peace lifts it, where going straight up it would leave a round head.</summary>
    public Vector3 Lift { get; init; }

    /// <summary>By how many degrees it leans there: X over, below 0 backwards, and Y outwards.</summary>
    public Vector3 Lean { get; init; }

    /// <summary>Brows of whoever has made peace are lifted by this share of their distance from the eye, all but level, and much lighter; hanging they would look worried.</summary>
    private const float Lifted = 0.9f, Level = 5, Shorter = 0.36f, Thinner = 0.45f;

    /// <summary>For each degree by which a smile is crooked one brow is so much higher, in distances from the eye, and the other lower; those of a calmed guest do so much less.</summary>
    private const float OneBrow = 0.02f, Calmed = 0.5f;

    /// <summary>Whoever has no mouth, not even for peace, says it all with eyes and brows: so much more of it, and lids come down so far over what is sad.</summary>
    private const float Eloquent = 2, Heavy = 0.45f;

    /// <summary>How far eyes are shut now by themselves, from 0 to 1.</summary>
    /// <param name="own">No two blink together.</param>
    public static float Blink(float now, float own)
    {
        now += own * Rhythm;
        var turn = MathF.Floor(now / Rhythm);
        var wait = (turn * 0.618f + own) % 1 * (Rhythm - 2 * Blinking);
        var age = (now - turn * Rhythm - wait) / Blinking;
        return age is > 0 and < 1 ? MathF.Min(1, 3 * (1 - MathF.Abs(2 * age - 1))) : 0;
    }

    /// <summary>Puts eyes and mouth on their bone.</summary>
    /// <param name="look">How far eyes are shut (below 0 they are wide), by how many degrees their outer corners hang, and how
    /// far the mouth is open.</param>
    /// <param name="peace">From 0, ready to fight, to 1.</param>
    /// <param name="mien">What they feel, over that look.</param>
    internal void Put(Vector3 look, Span<Matrix4x4> bones, float peace = 0, Mien mien = default)
    {
        var on = bones[(int)On];
        if (!HasMouth && Smile == default)
            mien = mien with { Hang = mien.Hang * Eloquent, BrowsHang = mien.BrowsHang * Eloquent, Shut = mien is { Smile: < 0, Shut: > 0 } ? MathF.Max(mien.Shut, Heavy) : mien.Shut };
        bones[Rues] = About(Smile, new Vector3(Gone), 0) * on;
        bones[Frowns] = peace > 0 ? About(Smile, new Vector3(MathF.Max(1 - peace, Gone)), 0) * on : on;
        PutBrows(IsFriendly ? 0 : peace, mien, bones);
        if (look == Vector3.Zero && mien.Share == 0)
        {
            bones[Right..(Speaks + 1)].Fill(on);
            return;
        }

        look = Vector3.Lerp(look, new Vector3(mien.Shut < 0 ? mien.Shut : MathF.Max(look.X, mien.Shut), mien.Hang, MathF.Max(look.Z, mien.Open)), mien.Share);
        var open = MathF.Max(1 - look.X, Shut);
        var eye = new Vector3(MathF.Sqrt(MathF.Max(open, 1)), open, 1);
        var uneven = mien.Uneven * mien.Share;
        bones[Right] = About(RightEye, eye * new Vector3(1 + uneven / 2, 1 + uneven / 2, 1), -look.Y) * on;
        bones[Left] = About(LeftEye, eye * new Vector3(1 - uneven / 2, 1 - uneven / 2, 1), look.Y) * on;
        var smile = Maths.Lerp(Math.Clamp((Line - look.Y) / (Frown - Line), -1, 1), mien.Smile, mien.Share);
        // The smile of peace has teeth above and a tongue below: turned round it would stand on its head.
        var isRueful = !HasMouth && smile < 0;
        var lips = new Vector3((1 - Narrows * look.Z) * (HasMouth || isRueful ? 1 : Maths.Lerp(Small, 1, MathF.Min(smile / Rueful, 1))),
            (1 + ((HasMouth ? Opens : SmileOpens) - 1) * look.Z) * MathF.Max(MathF.Abs(smile), Flat), 1);
        var mouth = About(HasMouth ? Mouth : Smile, lips, (smile < 0 && HasMouth ? HalfTurn : 0) + mien.Crooked * mien.Share) * on;
        (bones[Speaks], bones[Rues]) = isRueful ? (bones[Rues], mouth) : (mouth, bones[Rues]);
    }

    private void PutBrows(float peace, Mien mien, Span<Matrix4x4> bones)
    {
        var on = bones[(int)On];
        bones[RightBrow] = bones[LeftBrow] = on;
        if (Brow == default || peace == 0 && mien.Share == 0)
            return;
        var size = new Vector3(1 - Shorter * peace, 1 - Thinner * peace, 1);
        var own = mien.Share * (1 - Calmed * peace); // those have gone up already: any further, and they would leave a round head
        var (turn, far) = (MathF.Max(Scowl - Level, 0) * peace + mien.BrowsHang * own, MathF.Abs(Brow.Y - LeftEye.Y));
        var (up, more) = (far * mien.Lifts * mien.Share * (1 - peace), far * mien.Crooked * OneBrow * own);
        bones[RightBrow] = Brought(-1, -turn, up - more) * on;
        bones[LeftBrow] = Brought(1, turn, up + more) * on;

        Matrix4x4 Brought(int side, float degrees, float higher)
        {
            var mirror = new Vector3(side, 1, 1);
            var lift = Lift == default ? new Vector3(0, far * Lifted, 0) : Lift * mirror;
            var (middle, lean) = (Brow * mirror, Lean * (peace * Maths.Radians));
            return About(middle, size, degrees) * Matrix4x4.CreateTranslation(-middle) * Matrix4x4.CreateRotationX(lean.X)
                * Matrix4x4.CreateRotationY(lean.Y * MathF.Sign(middle.X)) * Matrix4x4.CreateTranslation(middle + lift * peace + new Vector3(0, higher, 0));
        }
    }

    private static Matrix4x4 About(Vector3 middle, Vector3 size, float degrees) =>
        Matrix4x4.CreateTranslation(-middle) * Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationZ(degrees * Maths.Radians)
        * Matrix4x4.CreateTranslation(middle);
}
