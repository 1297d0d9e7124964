using System.Numerics;

namespace Harbour.Engine;

/// <summary>
/// Shows a unit. It plays one clip over and over until somebody else writes its <see cref="Pose"/>; the bones follow from the
/// pose whenever they are needed.
/// </summary>
public sealed partial class ModelRenderer : Component
{
    /// <summary>Where the blade of the usual weapon begins and ends, seen from the hand.</summary>
    private const float BladeStart = 0.14f, BladeEnd = 0.54f;

    /// <summary>Dyes are lighter than stone: who wears one is still in the fight.</summary>
    private const float DyeLight = 1.6f;

    /// <summary>Whoever runs moves their legs as if so many of their lengths passed in a second, at least (against a wall) and at most (when put elsewhere).</summary>
    private const float SlowestRun = 0.7f, FastestRun = 16;

    /// <summary>So much taller is whoever speaks without a mouth, at the loudest of a word.</summary>
    private const float Swells = 0.07f;

    /// <summary>Longer than anybody stands still after a blow.</summary>
    private const float LongAgo = 0.6f;

    /// <summary>Whoever has halted in a blow isn't at once where they would be by now: they catch up in so long.</summary>
    private const float CatchesUp = 0.1f;

    /// <summary>How long somebody grows who appears, and how long they take to become see-through, or solid.</summary>
    private const float Emerges = 0.42f, Fades = 0.2f;

    private static readonly Vector3 StoneTone = new(0.97f, 0.95f, 1.08f);

    private Pose? look, halted;
    private float haltedAt = float.NegativeInfinity;
    private bool isHalted;
    private readonly Trace bladeLow = new();
    private readonly Trace bladeHigh = new();
    private Model? model;
    private DrawItem? item;
    private PoseClip? clip;
    private float clipStart;
    private IPoser? poser;
    private float shownAt;
    private Vector3 ranTo;
    private float ranAt;
    private Vector4 dye;
    private float blinksAt;
    private float emergedAt = float.NegativeInfinity, leavesAt = float.PositiveInfinity;
    private float leaves, solidAt;
    private Jolt jolt;
    private Sway sway;
    private Ease ease;
    private Slack slack;
    private Lilt lilt;
    private Footing footing;
    private Gait gait;
    private Plant plant;
    private Manner? manner;
    private Flare flare;
    private Topple topple;
    private Hop hop;
    private Toss toss;
    private WindUp windUp;
    private Broken broken;
    private (Vector3 Axis, float Turns) rolled;
    private Model? born;
    private Passings.Arrival? arrival;

    [Content]
    public Model? Model
    {
        get => model;
        set
        {
            if (ReferenceEquals(model, value))
                return;
            var hasOtherLook = item is not null; // the same thing goes on
            Hide();
            model = value;
            if (model == null)
                return;
            Pose.CopyFrom(model.Stance);
            solvedVersion = -1;
            if (poser is null)
                Play("idle");
            if (Object is not null && IsActiveAndEnabled)
                Show(hasOtherLook);
        }
    }

    /// <summary>How the unit stands now. Written by its clip, or by an animation after <see cref="StopClip"/>.</summary>
    public Pose Pose { get; } = new();

    /// <summary>Multiplies all colours; alpha makes the unit see-through, 0 hides it.</summary>
    [Content]
    public Colour Tint { get; set; } = Colour.White;

    /// <summary>Below 1 it is see-through besides its tint: it hides somebody who matters more.</summary>
    public float Presence { get; set; } = 1;

    /// <summary>Light that is added, alpha its strength: the blink of who is struck.</summary>
    public Colour Flash { get; set; } = Colour.Clear;

    /// <summary>How strongly whoever is struck lights up. One sees the first moment of it, and not each in a hail of blows.</summary>
    public float Blink
    {
        get => flare.Strength;
        set => flare.Set(value, Time.Seconds);
    }

    /// <summary>Whoever must be seen is drawn over bodies that would hide them, with a line of this colour around them.</summary>
    public Colour Outline { get; set; } = Colour.Clear;

    /// <summary>Nobody hides them, not even others who must be seen. What comes first without an outline is on top: a hat on its head, water around whoever is in it.</summary>
    public bool ComesFirst { get; set; }

    /// <summary>A thin line is drawn around them, also where nobody hides them.</summary>
    public bool StandsOut { get; set; }

    /// <summary>A thin line of this colour sets it off from the ground, the thinner the lower alpha is.</summary>
    public Colour Contour { get; set; } = Colour.Clear;

    /// <summary>Only who comes first shows through it: one wants to see it as well.</summary>
    public bool MayHide { get; set; }

    /// <summary>It stands between the eye and <see cref="Camera.Opening"/>, and is open there.</summary>
    public bool Opens { get; set; }

    /// <summary>How far dyes colour it: below 1 it stays itself, whatever states it has.</summary>
    public float TakesDye { get; set; } = 1;

    /// <summary>All its colours lean to this one, as far as alpha says, while no state dyes it more. Dark ones get lighter.</summary>
    public Colour Tone { get; set; } = Colour.Clear;

    /// <summary>Above 1 more light falls on it than on others.</summary>
    public float Lit { get; set; } = 1;

    /// <summary>It stands in the light of a stage, as <see cref="DrawItem.IsOutOfShade"/>: one must find it at once, also beside somebody large.</summary>
    public bool IsOutOfShade { get; set; }

    /// <summary>Boards, stones and what is painted on them lie this high on the ground that is walked on: feet stand on them, not in them.</summary>
    private const float Paving = 0.07f;

    /// <summary>Leans with each change of its pace.</summary>
    public bool HasWeight { get; set; }

    /// <summary>A thing that drops where nobody needs it any more, and lies there until nobody looks.</summary>
    public Stuff? Lies { get; set; }

    /// <summary>It is one of the <see cref="LooseBodies"/>, and in nobody's way.</summary>
    public bool IsLoose { get; set; }

    /// <summary>By this share its movements are drawn smaller: somebody else's are the ones to follow.</summary>
    public float Restraint { get; set; }

    /// <summary>From 0 to 1, how far its mouth is open as it speaks; whoever has none swells and shrinks with their words.</summary>
    public float Speech { get; set; }

    /// <summary>How it bears itself as it talks or listens, over all that it does: degrees down, degrees aside, and from -1 to 1 how much weight is on its left foot.</summary>
    public Vector3 Bears
    {
        get => lilt.Goal;
        set => lilt.Goal = value;
    }

    /// <summary>Its body beats a word: above 0 it nods, below 0 it starts back.</summary>
    public void Beat(float force) => lilt.Beat(force);

    /// <summary>Its eyes shut for a moment, as they do before they look elsewhere.</summary>
    public void ShutEyes() => lilt.Blink(Time.RealSeconds);

    /// <summary>What its face shows, whatever it does; by default only what belongs to that.</summary>
    public Mien Mien { get; set; }

    /// <summary>Whoever talks has put away what they hold: their hands are free for their words.</summary>
    public bool HasHandsFree { get; set; }

    private const float PutsAway = 0.25f;
    private float freed, freedAt, hangs;

    /// <summary>From 0 to 1, how far whoever was fought has made peace: their brows lift, and they smile (<see cref="Model.KindFace"/>).</summary>
    public float Peace { get; set; }

    private Manner Manners => manner ??= new Manner { Apart = blinksAt };

    /// <summary>What the unit turns its head to; null is straight ahead.</summary>
    public Vector3? Gaze
    {
        get => manner?.Gaze;
        set
        {
            if (value is not null || manner is not null)
                Manners.Gaze = value;
        }
    }

    /// <summary>A clip of how the unit stands while it attends to something, in place of what it does by itself; null is as ever. Only the picture shows it.</summary>
    public string? Bearing
    {
        get => manner?.Bearing?.Name;
        set
        {
            var clip = value is null ? null : model.Alive()?.Clip(value);
            if (clip is not null || manner is not null)
                Manners.Bearing = clip;
        }
    }

    /// <summary>A moment of a clip that is drawn in place of what it does, until it plays something else. Only the picture shows it.</summary>
    public (PoseClip Clip, float Time)? Staged
    {
        get;
        set
        {
            if (field is null != value is null)
                (sway, flare, jolt) = (default, default, default); // the picture is another one: nobody is seen to turn there, or struck by what was before
            field = value;
        }
    }

    /// <summary>For so many seconds somebody has been at rest in what is <see cref="Staged"/>: they get their breath back.</summary>
    public float Rested { get; set; }

    /// <summary>How much of a turn one has still to see, in radians.</summary>
    public float LeftToTurn => sway.LeftToTurn;

    /// <summary>Where its eyes are, about.</summary>
    public Vector3 Face => PlaceOf(Bone.Head).Translation + Aside;

    /// <summary>1 turns the unit to stone.</summary>
    [Content]
    public float Stone { get; set; }

    /// <summary>From this height of the model on it is stone, below it isn't; null is all of it.</summary>
    public float? StoneFrom { get; set; }

    /// <summary>Which of <see cref="Model.Weapons"/> is in hand.</summary>
    public int Weapon { get; set; }

    /// <summary>Which of <see cref="Model.Things"/> it has on, the newest first.</summary>
    public int[] Worn { get; set; } = [];

    /// <summary>The newest thing that it has on swells and shines, again and again, until that is over: one sees at once what it is, and where.</summary>
    public bool IsProud
    {
        get => proudSince is not null;
        set => proudSince = value ? Time.RealSeconds : null;
    }

    private float? proudSince;

    [Content]
    public bool CastsShadow { get; set; } = true;

    /// <summary>So far from its object it is drawn, with all effects on it: the object stands where nobody should be seen.</summary>
    public Vector3 Aside { get; set; }

    /// <summary>Degrees by which it is drawn turned: who talks opens up towards the player.</summary>
    public float Turned { get; set; }

    /// <summary>Degrees by which it is drawn leaning back: whose face is on their body looks up with all of it.</summary>
    public float Leans { get; set; }

    /// <summary>How it is drawn out of shape, over all that it does: its own height is that of its model. Null is as it is.</summary>
    public Matrix4x4? Shape { get; set; }

    /// <summary>Puts it in its place as it is drawn, once all others are where one sees them: what sits on somebody touches them, however they move.</summary>
    public Action? Sits { get; set; }

    /// <summary>How often it is turned over just now: see <see cref="Roll"/>.</summary>
    public float TurnedOver => rolled.Turns;

    private Matrix4x4 TurnedPlace => Turned == 0 && Leans == 0 ? Object.Matrix
        : Matrix4x4.CreateRotationX(-Leans * Maths.Radians) * Matrix4x4.CreateFromQuaternion(Maths.Turn(Turned, Vector3.UnitY)) * Object.Matrix;

    /// <summary>Where one sees it stand.</summary>
    public Vector3 Foot => Object.Position + Aside;

    /// <summary>How far blows have thrown it back just now, as one sees it.</summary>
    public Vector3 Thrown { get; private set; }

    /// <summary>How fast it goes over the ground, as one sees it, and where.</summary>
    public Vector3 Pace => sway.Pace;

    /// <summary>Where its last blow throws it.</summary>
    public Vector3 Lying => Foot + jolt.Fallen;

    /// <summary>Writes the pose whenever the bones are needed, in place of a clip.</summary>
    internal IPoser? Poser
    {
        get => poser;
        set => (poser, clip, solvedVersion) = (value, null, -1);
    }

    /// <summary>All that are shown within a distance of a place.</summary>
    public static void FindNear(Vector3 place, float far, List<ModelRenderer> into)
    {
        into.Clear();
        foreach (var body in Scenery.Current.Models)
        {
            if (Vector3.DistanceSquared(body.Foot, place) < far * far)
                into.Add(body);
        }
    }

    /// <summary>Plays a clip from its start. False when the unit has none of that name.</summary>
    public bool Play(string name)
    {
        if (model.Alive()?.Clip(name) is not { } found)
            return false;
        (clip, clipStart, poser, Staged) = (found, Time.Seconds, null, null);
        return true;
    }

    /// <summary>Makes a gesture once, over whatever it is doing. False when the unit has none of that name.</summary>
    /// <param name="isQuick">Sudden, and from the hips up: the feet go on with what they do.</param>
    /// <param name="at">What it points at.</param>
    /// <param name="hold">So many seconds longer it lasts: it stays in the pose that it ends with.</param>
    /// <param name="share">Below 1 it is a small one.</param>
    /// <param name="bends">Below 1 trunk and head do only so much of it: one sees the face.</param>
    public bool Act(string name, bool isQuick = false, Vector3? at = null, float hold = 0, float share = 1, float bends = 1)
    {
        if (model.Alive()?.Clip(name) is not { } found)
            return false;
        Manners.Act(found, Time.RealSeconds, isQuick, at, hold, share, bends);
        return true;
    }

    /// <summary>Does something at once, with all of the body, over whatever it is about: a kick is a kick.</summary>
    /// <param name="isLeap">Both feet are off the ground, however far it goes.</param>
    public void Do(string deed, bool isLeap = false)
    {
        if (model.Alive()?.Clip(deed) is { } found)
            Manners.Act(found, Time.RealSeconds, quick: !isLeap, whole: true);
    }

    /// <summary>Makes a gesture for as long as this is asked in each picture: one that loops without a break, any other again once it has ended.</summary>
    public void Keep(string name, bool isQuick = false)
    {
        if (model.Alive()?.Clip(name) is { Loops: true } found)
            Manners.Keep(found, Time.RealSeconds, isQuick);
        else if (!IsActing)
            Act(name, isQuick);
    }

    /// <summary>Its own feet carry it off, from the first step on.</summary>
    public bool IsOnTheRun => poser is { IsRunning: true };

    /// <summary>A gesture is being made.</summary>
    public bool IsActing => manner?.IsActing(Time.RealSeconds) == true;

    /// <summary>Breaks a gesture off: any, or only the one of that name.</summary>
    public void StopActing(string? only = null) => manner?.Rest(Time.RealSeconds, only);

    /// <summary>Leaves the pose to others.</summary>
    public void StopClip() => clip = null;

    /// <summary>Both ends of the weapon at a second not long ago, as far as it was drawn.</summary>
    internal (Vector3 Low, Vector3 High) BladeAt(float second)
    {
        var shoulders = SeenAt(Bone.Chest).Translation + Aside;
        return (bladeLow.PlaceAt(second, shoulders), bladeHigh.PlaceAt(second, shoulders));
    }

    /// <summary>A blow arrives: the picture of the unit halts, and is thrown that far. Without a way it only halts, as whoever strikes.</summary>
    /// <param name="halt">For how long it halts.</param>
    /// <param name="up">How high it is thrown.</param>
    /// <returns>How long it takes until it stands on the ground again.</returns>
    public float Shake(Vector3 way, float halt = Jolt.Still, float up = 0)
    {
        jolt.Begin(way, Time.Seconds, halt, up);
        return halt + Jolt.HopOf(up);
    }

    /// <summary>A blow arrives at somebody heavy: he slides back that far, leaning, and comes back step by step.</summary>
    /// <param name="flat">By this share it presses him flat.</param>
    /// <returns>How long it takes until he has slid back.</returns>
    public float Stagger(Vector3 way, float halt, float flat, float up = 0)
    {
        jolt.Begin(way, Time.Seconds, halt, up, flat);
        return halt + Jolt.Slide;
    }

    /// <summary>How he answers the blow by which he has begun to stagger.</summary>
    /// <param name="swing">Where the weapon goes.</param>
    /// <param name="weight">To that of a plain blow.</param>
    /// <param name="pace">How fast he swings back.</param>
    public void Answer(Answer how, Vector3 way, Vector3 swing, float weight, float pace)
    {
        const float clear = 0.1f;
        var aside = Vector3.Cross(swing, way).Y; // what is struck in front goes along with the blade
        isLeft = MathF.Abs(aside) > clear ? aside > 0 : !isLeft;
        jolt.Reply(how, isLeft ? 1 : -1, weight, pace);
    }

    /// <summary>Where the end of the weapon in the right hand has gone in the last moment.</summary>
    public Vector3 Swing => BladeAt(Time.Seconds).High - BladeAt(Time.Seconds - Moment).High;
    private const float Moment = 0.05f;
    private bool isLeft;

    /// <summary>The ground throws it up where it stands: it comes down on its feet.</summary>
    /// <returns>How long it takes until then.</returns>
    public float Toss(Vector3 way, float halt)
    {
        jolt.Begin(default, Time.Seconds, halt);
        return toss.Begin(way, Time.Seconds, halt, (model.Alive()?.Plain.High.Y ?? 1) * Object.LocalScale.Y);
    }

    /// <summary>It gathers for a blow: asked for in each picture, until that falls.</summary>
    /// <param name="way">To where it falls.</param>
    /// <param name="lands">When, in <see cref="Time.Seconds"/>.</param>
    /// <param name="isSmall">It is one of many: it grows a little, and goes deeper and deeper, so that one finds it among them.</param>
    public void WindUp(Blow blow, Vector3 way, float lands, bool isSmall = false) => windUp.Hold(blow, way, lands, Time.Seconds, isSmall);

    /// <summary>What has landed on it breaks it: for so long one sees that outline, and nothing else that it does.</summary>
    public void Break(Wreck how, float seconds)
    {
        isLeft = !isLeft;
        broken.Begin(how, Camera.Main is { } eye ? eye.Object.Position - Object.Position : default, isLeft, seconds, Time.Seconds);
    }

    /// <summary>So long it stays <see cref="Break">broken</see>.</summary>
    public float BrokenFor => broken.Left(Time.Seconds);

    /// <summary>A bright line stands around the unit for so long: it was struck.</summary>
    public void Rim(float seconds) => flare.Rim(seconds, Time.Seconds);

    /// <summary>It comes out of the ground, or of a splash: small, then a little too tall, and then itself.</summary>
    public void Emerge() => emergedAt = Time.Seconds;

    /// <summary>It is about to be gone: it shrinks into the ground for so long, until it is shown anew.</summary>
    public void Sink(float seconds) => (leavesAt, leaves) = (Time.Seconds, seconds);

    /// <summary>It is there to be seen, and hasn't shrunk away: words, numbers and bars belong to such a body.</summary>
    public bool IsSeen => item is not null && Time.Seconds < leavesAt + leaves / 2;

    /// <summary>How solid it is seen, from 0 to 1: nobody pales from one picture to the next.</summary>
    public float Solid { get; private set; } = 1;

    /// <summary>The last blow throws the picture of the unit so far; there it stays until it is shown anew.</summary>
    /// <param name="wait">So long it still stands, struck: others fall first.</param>
    /// <returns>How long it takes until it touches the ground.</returns>
    public float Throw(Vector3 way, float wait = 0, Downfall how = default) =>
        jolt.Throw(way, Time.Seconds, wait, how, (model.Alive()?.Plain.High.Y ?? 1) * Object.LocalScale.Y);

    /// <summary>It flies, and comes down again: from now on it is seen turned head over heels, until the next call. Whoever is put so at once is seen to fall there, or to get up.</summary>
    /// <param name="way">Where it flies.</param>
    /// <param name="turns">How often it has turned over; 0 stands upright.</param>
    /// <param name="middle">The height around which it turns.</param>
    /// <param name="high">How high above its place it is.</param>
    /// <param name="falls">It comes down there now, with its weight.</param>
    /// <returns>How long it takes until it touches the ground.</returns>
    public float Roll(Vector3 way, float turns, float middle, float high, bool falls = false)
    {
        var axis = Maths.RightOf(way);
        rolled = turns == 0 ? default : (axis.LengthSquared() > 0 ? Vector3.Normalize(axis) : Vector3.UnitX, turns);
        topple.Put(rolled.Axis, turns * MathF.Tau, middle, high, falls, Time.Seconds);
        return topple.Lands;
    }

    /// <summary>It has just been put elsewhere: one sees it leap there.</summary>
    /// <param name="from">Where it stood.</param>
    /// <param name="seconds">Until it lands, if something else lands with it.</param>
    public void Hop(Vector3 from, float? seconds = null) => hop.Begin(from + hop.AwayAt(Time.Seconds) - Object.Position, Time.Seconds, seconds);

    /// <summary>How high the leap goes that one sees just now.</summary>
    public float HopsUp => hop.HighAt(Time.Seconds);

    /// <summary>One sees it leap.</summary>
    public bool IsHopping => hop.AwayAt(Time.Seconds) != default;

    /// <summary>So far beside its place one sees it drawn just now, over the ground, also while it leaps or glides on: what belongs to it, as a ring or a bar, goes along.</summary>
    public Vector3 Beside => Aside + sway.Behind + hop.AwayAt(Time.Seconds) with { Y = 0 };

    /// <summary>It is there at once.</summary>
    public void Stay() => hop = default;

    /// <summary>What <see cref="Turned"/> would have to be for its face to be seen from there, also while it is rolled over.</summary>
    /// <param name="way">From it to whoever looks.</param>
    public float TurnTowards(Vector3 way)
    {
        if (rolled.Turns != 0)
            way = Vector3.Transform(way, Quaternion.CreateFromAxisAngle(rolled.Axis, -rolled.Turns * MathF.Tau));
        return MathF.IEEERemainder(Maths.Bearing(way) - Maths.Bearing(Object.Forward), 360);
    }

    /// <summary>How high above its place it flies just now, as one sees it.</summary>
    public float High => topple.HighAt(Time.Seconds) + toss.HighAt(Time.Seconds);

    /// <summary>A dye takes the place of a tone the more of it there is: nobody changes colour at once.</summary>
    private static Vector4 Mixed(Colour tone, Vector4 dye) => dye.W <= 0 ? tone.ToVector() : dye.W >= tone.A ? dye : Vector4.Lerp(tone.ToVector(), dye, dye.W / tone.A) with { W = tone.A };

    /// <summary>Colours the body in the next picture; the strongest colour holds.</summary>
    public void Dye(Vector3 colour, float share)
    {
        share *= TakesDye;
        if (share > dye.W)
            dye = new Vector4(colour * DyeLight, share);
    }

    internal void Update()
    {
        if (item is null || model == null)
            return;
        Solid = HasWeight && Time.Seconds - solidAt is >= 0 and < LongAgo and var passed ? Maths.MoveTowards(Solid, Tint.A, passed / Fades) : Tint.A;
        solidAt = Time.Seconds;
        (item.Layer, item.Tint, item.Flash, item.CastsShadow) = (Object.Layer, new Colour(Tint.R * Lit, Tint.G * Lit, Tint.B * Lit, Solid * Presence), flare.Over(Flash, Time.Seconds), CastsShadow);
        (item.Outline, item.ComesFirst, item.StandsOut, item.Contour, item.MayHide, item.Opens, item.IsOutOfShade) = (Outline.A > 0 ? flare.Around(Outline, Time.Seconds) : Outline, ComesFirst, StandsOut, flare.Around(Contour, Time.Seconds), MayHide, Opens && Outline.A == 0, IsOutOfShade);
        item.Trim = Peace > 0 && model.KindFace is { } kind ? kind : model.Trim(Weapon);
        item.Dress(model, Worn);
        item.Pride = proudSince is { } since ? PrideAt(Time.RealSeconds - since) : 0;
        item.Dye = Stone > 0 ? new Vector4(StoneTone, Stone) : Mixed(Tone, dye);
        if (StoneFrom is { } height)
            item.DyeFrom = height;
        dye = default;
        if (poser is not { HasLook: true })
            Solve(model); // else only who asks for the rules' bones needs them
        var place = TurnedPlace;
        place.Translation += Aside;
        var halts = jolt.IsStill(Time.Seconds, shownAt) && Time.Seconds - shownAt is >= 0 and <= LongAgo;
        if (HasWeight)
            place = sway.Move(place, model.Plain.High.Y * Object.LocalScale.Y, Time.Seconds, IsHopping, halts);
        // Whoever stands still keeps the pose of the last picture, if there was one just now.
        if (!halts)
        {
            shownAt = Time.Seconds;
            if (isHalted)
                (halted ??= new Pose()).CopyFrom(look!);
            isHalted = false;
            var seen = PoseSeen(model, place);
            if ((Time.Seconds - haltedAt) / CatchesUp is >= 0 and < 1 and var caught)
                seen.Approach(halted!, 1 - Maths.Smooth(caught));
            model.Skeleton.Solve(seen, shown);
            manner?.Look(shown, place);
        }
        else
        {
            (isHalted, haltedAt) = (true, Time.Seconds);
        }

        // A face answers at once, also while the body still halts. Who has made peace hops for joy, and nothing hurts them.
        var (hurts, mien) = (BrokenFor > 0 ? 0 : jolt.Wince(Time.Seconds) * (1 - Peace), broken.Face(windUp.Face(Mien, Time.Seconds), Time.Seconds));
        var face = Vector3.Lerp(look![Track.Face], Countenance.Hurt, hurts);
        face.X = Maths.Lerp(face.X, 1, MathF.Max(Countenance.Blink(Time.RealSeconds, blinksAt), lilt.Shut(Time.RealSeconds)));
        model.Skeleton.Face.Put(face + new Vector3(0, 0, Speech), shown, Peace, mien with { Lifts = mien.Lifts + lilt.Brows, Share = mien.Share * (1 - hurts) });

        if (Speech > 0 && !model.Skeleton.Face.HasMouth && item.Trim != model.KindFace)
            place = Matrix4x4.CreateScale(1 - Speech * Swells / 2, 1 + Speech * Swells, 1 - Speech * Swells / 2) * place;
        if ((Time.Seconds - emergedAt) / Emerges is >= 0 and < 1 and var grown)
            place = Grown(grown) * place;
        if (arrival is { Size: < 1 and var size })
            place = Matrix4x4.CreateScale(size) * place;
        if (Time.Seconds >= leavesAt)
            place = Matrix4x4.CreateScale(MathF.Max(0.01f, 1 - Maths.Smooth(MathF.Min(1, (Time.Seconds - leavesAt) / leaves)))) * place;
        if (Staged is not null || !HasWeight)
            (topple, hop, toss, windUp, broken) = (topple.Settled, default, default, default, default);
        place = windUp.Move(place, model.Plain.High.Y * Object.LocalScale.Y, Time.Seconds);
        var ground = place.Translation;
        place = toss.Move(topple.Move(place, Time.Seconds), shown[(int)Bone.Chest].Translation, Time.Seconds);
        place = broken.Move(place, ground, rolled.Turns != 0, model.Plain.High.Y * Object.LocalScale.Y, Time.Seconds);
        if (Shape is { } shape)
            place = shape * place;
        place = hop.Move(place, Time.Seconds);
        place.Translation += HasWeight ? Vector3.UnitY * Paving : default;
        drawn = jolt.Move(place, Time.Seconds);
        Thrown = drawn.Translation - place.Translation;
        item.Place(shown, drawn, Object.Position.Y + Paving);
        var hand = shown[(int)Bone.HandR] * place; // trails follow the blade that one sees
        bladeLow.Add(Time.Seconds, Vector3.Transform(new Vector3(0, BladeStart, 0), hand));
        bladeHigh.Add(Time.Seconds, Vector3.Transform(new Vector3(0, BladeEnd, 0), hand));
    }

    /// <summary>Large at first, then it only winks.</summary>
    private static float PrideAt(float seconds)
    {
        const float swells = 0.45f, each = 1.6f, wink = 0.4f;
        var share = seconds % each / swells;
        return share >= 1 ? 0 : MathF.Sin(share * MathF.PI) * (seconds < each ? 1 : wink);
    }

    /// <summary>Tall and thin as it leaps up, then flat for a moment.</summary>
    private static Matrix4x4 Grown(float share)
    {
        var (size, tall) = (1 - MathF.Pow(1 - share, 3), 1 + 0.35f * MathF.Sin(share * MathF.Tau) * (1 - share));
        return Matrix4x4.CreateScale(size / MathF.Sqrt(tall), size * tall, size / MathF.Sqrt(tall));
    }

    /// <summary>How it is drawn: what it does, gestures, and what follows from its weight.</summary>
    private Pose PoseSeen(Model of, Matrix4x4 place)
    {
        var seen = look ??= new Pose();
        if (Staged is var (staged, at))
        {
            staged.Sample(at, seen);
            if (Rested > 0)
                Manner.Pant(seen, Rested);
        }
        else if (poser is { HasLook: true })
        {
            RunOn(poser, place.Translation, of.Skeleton.Stride * Object.LocalScale.Y);
            poser.WriteLook(seen);
        }
        else
        {
            seen.CopyFrom(Pose);
        }

        if (Restraint > 0)
            seen.Approach(of.Stance, Restraint);
        if (HasWeight && Staged is null)
            gait.Stand(seen, of, place * Matrix4x4.CreateTranslation(jolt.Away(Time.Seconds)), !IsOnTheRun && rolled.Turns == 0 && seen[Track.Spin] == default && BrokenFor <= 0 && !toss.Flies(Time.Seconds), poser is not { IsWaiting: true }, Time.Seconds);
        if (HasWeight && of.Steps)
            ease.Stand(seen, poser is { IsWaiting: true }, Gaze is not null, blinksAt, Time.Seconds);
        if (manner is not null)
            manner.IsRunning = IsOnTheRun;
        if (manner?.Over(seen, place, Time.RealSeconds) is { } acting && acting != seen)
            seen.CopyFrom(acting);
        lilt.Stand(seen, of.Steps && HasWeight, Time.RealSeconds);
        freed = Maths.MoveTowards(freed, HasHandsFree && of.CanFreeHands ? 1 : 0, (Time.RealSeconds - freedAt) / PutsAway);
        hangs = Maths.MoveTowards(hangs, IsOnTheRun ? 0 : 1, (Time.RealSeconds - freedAt) / PutsAway); // whoever runs swings their arms
        freedAt = Time.RealSeconds;
        if (freed > 0)
            Manner.Free(seen, of.Clip("attend")?.Keys[0].Pose ?? of.Stance, freed, hangs);
        if (!HasWeight)
            return seen;
        sway.Twist(seen, Gaze is not null);
        if (of.Steps)
            plant.Stand(seen, of.Skeleton, place, -sway.LeftToTurn, IsOnTheRun, Time.Seconds);
        windUp.Bend(seen, of.Steps, Time.Seconds);
        broken.Bend(seen, of.Stance, of.Steps, Time.Seconds);
        jolt.Bend(seen, place, Time.Seconds);
        slack.Follow(seen, shown[(int)Bone.Chest], place, of.Plain.High.Y, Time.Seconds);
        if (of.Steps)
            footing.Stand(seen, of.Skeleton, place, seen[Track.Spin] != default || toss.Flies(Time.Seconds) || BrokenFor > 0 || IsOnTheRun || gait.Share > 0, Time.Seconds);
        return seen;
    }

    /// <summary>Tells how far it went since the last picture, in lengths of its legs.</summary>
    private void RunOn(IPoser who, Vector3 foot, float leg)
    {
        var seconds = Time.Seconds - ranAt;
        var way = ((foot - ranTo) with { Y = 0 }).Length();
        (ranAt, ranTo) = (Time.Seconds, foot);
        if (seconds is > 0 and < LongAgo)
            who.Run(Math.Clamp(way / MathF.Max(leg, 0.01f), SlowestRun * seconds, FastestRun * seconds), seconds);
    }

    /// <summary>It doesn't grow: it goes on for something that looked the same, or the picture cuts to it.</summary>
    public void IsThereAtOnce() => arrival = null;

    protected internal override void OnEnabled() => Show();

    protected internal override void OnTakenFromPool() => born = model;

    /// <summary>Whoever was seen as somebody else in a fight is themselves again for the next one.</summary>
    protected internal override void OnReturnedToPool() => Model = born;

    protected internal override void OnDisabled()
    {
        const float lately = 0.2f, clear = 0.5f;
        var (gone, wasSeen) = (item, Time.Seconds - solidAt is >= 0 and < lately && Solid * Presence > clear);
        Hide();
        if (gone is not null && wasSeen)
            Scenery.Current.Passings.Leave(model!, gone, shown, drawn, Lies);
        (Aside, Turned, Leans, TakesDye, Lit, IsOutOfShade, Restraint, Contour, Tone, Speech, Staged, Rested, rolled, topple) = (default, 0, 0, 1, 1, false, 0, Colour.Clear, Colour.Clear, 0, null, 0, default, default);
        (hop, toss, windUp, broken, leavesAt) = (default, default, default, default, float.PositiveInfinity);
    }

    private void Show(bool hasOtherLook = false)
    {
        if (model == null || item is not null)
            return;
        arrival = hasOtherLook ? null : Scenery.Current.Passings.Arrive(model, this);
        bladeLow.Clear();
        bladeHigh.Clear();
        (jolt, sway, ease, slack, lilt, footing, gait, plant, manner, shownAt, haltedAt, isHalted) = (default, default, default, default, default, default, default, default, null, float.NegativeInfinity, float.NegativeInfinity, false);
        item = new DrawItem(model);
        Scenery.Current.Items.Add(item);
        Scenery.Current.Models.Add(this);
        blinksAt = Scenery.Current.Models.Count * 0.37f % 1;
    }

    private void Hide()
    {
        if (item is null)
            return;
        Scenery.Current.Items.Remove(item);
        Scenery.Current.Models.Remove(this);
        item = null;
    }
}
