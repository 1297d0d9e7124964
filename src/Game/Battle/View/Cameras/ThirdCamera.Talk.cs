using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A talk is a picture of its own: those who talk, from nearer and lower, beside the speaker's portrait and above the words, and nobody before them.
public sealed partial class ThirdCamera
{
    /// <summary>The middle of the room for them, and half its size, as shares of half the picture: below lie the words, to the left the speaker's portrait.</summary>
    private static readonly Vector2 TalkCentre = new(0.14f, 0.14f), TalkHalf = new(0.5f, 0.46f);

    /// <summary>The same where the speaker stands there, or nobody has begun yet: they need no portrait.</summary>
    private static readonly Vector2 SeenCentre = new(0, 0.16f), SeenHalf = new(0.7f, 0.56f);

    /// <summary>One looks from no higher and no nearer than this, at a speaker without a portrait from nearer.</summary>
    private const float TalkHeight = 36, TalkNear = 3.6f, SeenHeight = 18, SeenNear = 2.4f, TalkFurthest = 11;

    /// <summary>Who lies there may reach beyond that room, but for so much.</summary>
    private const float Widest = 0.35f;

    /// <summary>Who is further away is heard, not seen.</summary>
    internal const float Earshot = 7.5f;

    /// <summary>Who has been calmed sits or lies, and is so much lower. Who stands so far before those who talk is in the way.</summary>
    private const float Lying = 0.55f, Before = 0.3f;

    /// <summary>Nobody who talks in a fight turns further away from the player than this; so many degrees a second they open up.</summary>
    private const float FurthestTurned = 50, OpensUp = 260;

    /// <summary>Somebody large stands in the middle and only turns their head: of most of them one would see a back.</summary>
    private const float LargeTurned = 12;

    /// <summary>Whoever speaks is seen alone from so near that they are as high as this share of the picture, the more so the quieter the line; feet may be behind the words.</summary>
    private const float StarsHeight = 0.78f, QuietHeight = 1.1f, NearestStar = 1.3f;

    /// <summary>Whoever goes on is seen from a little further away, with room for whom they talk to.</summary>
    private const float GoesOnHeight = 0.6f, GoesOnAside = 0.34f;

    /// <summary>Half a face and half a body, in heights. Who stands no further behind the speaker than this share of the way is cut by an edge, not seen beyond them.</summary>
    private const float HalfFace = 0.36f, HalfBody = 0.5f, BesideStar = 1.45f;

    /// <summary>So high is a hero's chin, in heights.</summary>
    private const float Chin = 0.5f;

    /// <summary>Their eyes are at this height of the picture, from -1 to 1; they stand a little aside: there is room before their eyes.</summary>
    private const float EyesUp = 0.26f, BesideMiddle = 0.16f;

    /// <summary>Between these heights of the picture, and so far aside, is the whole head with what is on it: lower lie the words.</summary>
    private const float HeadsTop = 0.9f, WordsTop = -0.5f, HeadsSide = 0.8f;

    /// <summary>Where our eyes are, as a share of our height; who is taller than this isn't seen from nearer still.</summary>
    private const float EyesOfUs = 0.77f, Tall = 1.1f;

    /// <summary>One looks at them from no higher than this, and from the side of whom they talk to, by so many degrees.</summary>
    private const float StarsAngle = 12, FromPartner = 20;

    /// <summary>Slowly it comes nearer by this share.</summary>
    private const float ComesNearer = 0.09f, NearerSeconds = 5, GlideSeconds = 0.9f;

    /// <summary>A talk begins with a look at all of them, so long.</summary>
    private const float AroundStar = 0.5f, InOnesFace = 0.5f, Overview = 1.1f;

    /// <summary>Of somebody wide one sees so much less from near, in heights a width.</summary>
    private const float WidthCounts = 0.62f;

    private readonly List<SceneObject> talkers = [];

    /// <summary>Who speaks to a guest who has been calmed, and the guest: what one does for the other is seen in one picture.</summary>
    private SceneObject[] pair = [];

    private bool IsPairSeen => pair.Length > 0 && Time.RealSeconds > starSince && Array.TrueForAll(pair, talkers.Contains);

    /// <summary>Beside a guest who is so many times as tall one wouldn't see the speaker's face.</summary>
    private const float TallestInPair = 2.3f;

    /// <summary>Whom a line shows alone, beside whom they stand, since when, and as how quiet a one.</summary>
    private ModelRenderer? star, starsPartner;
    private Sight? starsSight;
    private float starSince;
    private bool isQuiet, goesOn;

    /// <summary>The picture of who speaks, from its nearest, and whose faces its edges would cut: they aren't in it.</summary>
    private (Vector3 Eye, Vector3 Forward, float Far) starsPicture;
    private readonly List<SceneObject> cropped = [];

    /// <summary>By how many degrees one looks from the side.</summary>
    private float pan, panPace;
    private float? starsPan;
    private readonly List<ModelRenderer> turned = [];

    /// <summary>How deep in the picture the nearest of them stands.</summary>
    private float talkDepth;

    /// <summary>Those who talk beside the player's hero: in a fight, where nobody is named, it is the boss, in town those who have come over.</summary>
    internal IReadOnlyList<SceneObject> Partners { get; set; } = [];

    /// <summary>What the player's hero lights or mends, seen like somebody they talk to.</summary>
    internal SceneObject? Work { get; set; }

    /// <summary>Those who will talk have just taken their places.</summary>
    internal bool CutsToTalk { get; set; }

    /// <summary>In town or on an open map: nobody fights for a level.</summary>
    internal static bool IsAmongPeople => SceneBaseManager.instance == null || IsOnOpenMap;

    /// <summary>Another line begins. Whoever speaks is large: who answers from near, and whoever goes on from a little further away, every other time.</summary>
    internal void Listen(ModelRenderer? speaker, ModelRenderer? partner, bool isFirst, bool isQuiet)
    {
        var isSame = !isFirst && speaker == star;
        CutsToTalk |= speaker != null && !isSame;
        goesOn = isSame && !isQuiet && !goesOn;
        (star, starsPartner, this.isQuiet) = (speaker, partner, isQuiet);
        var risen = speaker != null && partner != null && partner == SceneBaseManager.instance.Alive()?.Risen ? partner : null;
        var isInReach = risen != null && IsInReach(speaker!, risen);
        pair = risen != null && !isInReach && HeightOf(risen.Object) < HeightOf(speaker!.Object) * TallestInPair ? [speaker.Object, risen.Object] : [];
        starSince = Time.RealSeconds + (isFirst && !isPraising ? Overview : 0);
        starsPan = null;
        cropped.Clear();
        if (isInReach)
            cropped.Add(risen!.Object);
    }

    /// <summary>A guest's arm would be before the speaker's face: one sees the speaker alone.</summary>
    private bool IsInReach(ModelRenderer speaker, ModelRenderer guest)
    {
        const float shoulder = 0.5f, tall = 1.3f; // an arm held out, and some room
        var way = (speaker.Foot - guest.Foot) with { Y = 0 };
        return way.Length() is > 0.01f and var far && guest.Reach(guest.Foot, way / far, shoulder, tall, IntoPicture) > far - shoulder;
    }

    /// <summary>Looks at who speaks.</summary>
    /// <returns>Whether they are to be seen alone now.</returns>
    private bool LookAtStar(SceneObject player)
    {
        var (age, wasSeen) = (Time.RealSeconds - starSince, starsSight is not null);
        starsSight = null;
        if (pair.Length > 0 || star.Alive() is not { } body || age < 0 || !talkers.Contains(body.Object) || IsLying(body.Object))
            return false;
        if (body.Model.Alive() is not { } model)
            return false;
        var (half, scale) = (HalfHeight, body.Object.LocalScale.Y);
        var (height, eyes, width) = (model.Plain.High.Y * scale, model.EyeHeight * scale, (model.Plain.High.X - model.Plain.Low.X) * scale);
        var size = Math.Max((height + eyes / EyesOfUs) / 2, width * WidthCounts);
        var far = Math.Max(NearestStar, size / (2 * half * (isQuiet && height < Tall ? QuietHeight : goesOn ? GoesOnHeight : StarsHeight)));
        // A snout comes nearer than its feet, to the side as soon as somebody turns their head.
        var (low, high) = (model.Head.Low * scale, model.Head.High * scale);
        high.Y = MathF.Max(MathF.Max(high.Y, model.HeightWith(body.Worn) * scale), WornUpTo(body));
        var aside = MathF.Max(MathF.Max(high.X, -low.X), high.Z * MathF.Sin(FurthestTurned * Maths.Radians));
        var room = high.Z + MathF.Max((high.Y - low.Y) / (HeadsTop - WordsTop), aside / (HeadsSide * Input.ScreenWidth / Input.ScreenHeight)) / half;
        var nearest = MathF.Max(far * (1 - ComesNearer), room);
        far = MathF.Max(far, nearest * (1 + ComesNearer));
        far = Maths.Lerp(far, nearest, Math.Clamp(age / NearerSeconds, 0, 1));
        var right = Maths.RightOf(IntoPicture);
        var side = starsPartner.Alive() is { } partner ? MathF.Sign(Vector3.Dot(partner.Foot - body.Foot, right)) : 0;
        if (!wasSeen || starsPan is null)
            starsPan = FreeWay(body.Foot + Vector3.UnitY * eyes, far, side * FromPartner);
        if (starsPan is not { } around)
            return false;
        if (!wasSeen)
            Cut(); // on the way there one would pass others, and see them go
        var above = Math.Min(StarsAngle - _angle, 0);
        var front = half * (far - high.Z);
        var middle = Math.Clamp(eyes - EyesUp * half * far, high.Y - HeadsTop * front, MathF.Max(low.Y - WordsTop * front, high.Y - HeadsTop * front));
        var seen = body.Foot + Vector3.UnitY * middle + right * (side * (goesOn ? GoesOnAside : BesideMiddle) * half * far);
        starsSight = new Sight(Object.Position, body.Object, eyes, AroundStar);
        var forward = Vector3.Transform(IntoPicture, Maths.Turn(-around, Vector3.UnitY));
        starsPicture = (seen - forward * nearest, forward, nearest);
        GoAround(around);
        Go(seen - player.Position - new Vector3(0, _heightOfSet, 0), far - _distanceToPlayer, above, GlideSeconds);
        return true;
    }

    /// <summary>What a fight has left on somebody's head is what they talk about: it reaches so far above their feet, and is in the picture.</summary>
    private float WornUpTo(ModelRenderer body) =>
        Stuck.WornBy(body).Select(thing => thing.Fill(Maths.RightOf(IntoPicture), IntoPicture).High.Y - body.Foot.Y).DefaultIfEmpty().Max();

    /// <summary>From which side nothing stands between the picture and somebody's eyes: the wanted one, from straight ahead, or the other one; null where a wall is all the way.</summary>
    private float? FreeWay(Vector3 eyes, float far, float wanted)
    {
        foreach (var side in (ReadOnlySpan<float>)[wanted, 0, -wanted])
        {
            if (Scenery.Current.Reach(eyes, Vector3.Transform(-IntoPicture * (far + BeforeWalls), Maths.Turn(-side, Vector3.UnitY))) >= 1)
                return side;
        }

        return null;
    }

    private void GoAround(float degrees) => (pan, panPace) = Time.Frame <= cutUntil ? (degrees, 0) : (Maths.SmoothDamp(pan, degrees, ref panPace, GlideSeconds, Time.Delta), panPace);

    private void FindTalkers(SceneObject player)
    {
        talkers.Clear();
        if (Control.GetUIObject(UIPanelID.UIFubenTaskDialogue) != null)
        {
            talkers.Add(player);
            foreach (var partner in Partners)
                Add(partner);
            for (var i = 0; isPraising && i < winners.Length; i++)
                Add(winners[i].Alive()?.Object);
            if (Partners.Count == 0 && !isPraising)
                Add(GameLibrary.bossBlood.Alive()?.Boss.Alive()?.Object);
            Add(Company.Speaking.Alive()?.Object);
        }
        else if (IsAmongPeople && Control.GetUIObject(UIPanelID.UIDialogue) != null)
        {
            talkers.Add(player);
            Add(Speaker());
            foreach (var partner in Partners)
                Add(partner);
            Add(Company.Speaking.Alive()?.Object);
        }
        else if (IsAmongPeople && Control.GetUIObject(UIPanelID.UIWaBaoPanel) != null && Work.Alive() is { } work && work != player)
        {
            talkers.Add(player);
            Add(work);
        }

        void Add(SceneObject? partner)
        {
            if (partner != null && partner.ActiveInTree && !talkers.Contains(partner) && Vector3.Distance(FootOf(partner), FootOf(player)) < Earshot)
                talkers.Add(partner);
        }
    }

    /// <returns>Whether anybody talks.</returns>
    private bool LookAtTalkers(SceneObject player)
    {
        FindTalkers(player);
        OpenUp();
        if (talkers.Count == 0)
        {
            starsSight = null;
            GoAround(0);
            return false;
        }

        fallen = null;
        if (CutsToTalk)
            Cut();
        CutsToTalk = false;
        talkDepth = float.MaxValue;
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        IReadOnlyList<SceneObject> seen = IsPairSeen ? pair : talkers;
        foreach (var talker in seen)
        {
            var foot = PlaceOf(talker);
            talkDepth = Math.Min(talkDepth, Vector3.Dot(foot, IntoPicture));
            low = Vector3.Min(low, foot);
            high = Vector3.Max(high, foot + new Vector3(0, Math.Max(HeightOf(talker) * (IsLying(talker) ? Lying : 1), talker.GetComponent<ModelRenderer>() is { } body ? WornUpTo(body) : 0), 0));
        }

        if (LookAtStar(player))
            return true;
        GoAround(0);
        var (centre, room, nearest, height) = Company.IsSpeakerSeen || !Company.IsTalking ? (SeenCentre, SeenHalf, SeenNear, SeenHeight) : (TalkCentre, TalkHalf, TalkNear, TalkHeight);
        var above = Math.Min(height - _angle, 0);
        var up = (_angle + above) * Maths.Radians;
        var (middle, forward) = ((low + high) / 2, IntoPicture * MathF.Cos(up) - Vector3.UnitY * MathF.Sin(up));
        var right = Maths.RightOf(IntoPicture);
        var top = Vector3.Cross(forward, right);
        var half = new Vector2(HalfHeight * Input.ScreenWidth / Input.ScreenHeight, HalfHeight);
        var far = nearest;
        foreach (var talker in seen)
        {
            var (foot, wide) = (PlaceOf(talker) - middle, IsLying(talker) ? Math.Min(HeightOf(talker) / 3, Widest) : HeightOf(talker) / 3);
            var near = -Vector3.Dot(foot, forward);
            far = Math.Max(far, near + (Math.Abs(Vector3.Dot(foot, right)) + wide) / (half.X * room.X));
            far = Math.Max(far, near + (high.Y - low.Y) / 2 * MathF.Cos(up) / (half.Y * room.Y));
            far = Math.Max(far, near + Math.Abs(Vector3.Dot(foot, top)) / (half.Y * room.Y));
        }

        far = Math.Min(far, TalkFurthest);
        var there = middle - right * (centre.X * half.X * far) - top * (centre.Y * half.Y * far);
        Go(there - player.Position - new Vector3(0, _heightOfSet, 0), far - _distanceToPlayer, above, RoomSeconds);
        return true;
    }

    /// <summary>Somebody opens up towards the player, or turns back.</summary>
    internal bool Turns(ModelRenderer body) => turned.Contains(body);

    /// <summary>As on a stage, nobody talks with their back to the player. For the rules of the fight they stand as they stood.</summary>
    private void OpenUp()
    {
        foreach (var talker in talkers)
        {
            if (!IsAmongPeople && talker.GetComponent<ModelRenderer>() is { } body && !IsLying(talker) && !turned.Contains(body))
                turned.Add(body);
        }

        for (var i = turned.Count - 1; i >= 0; i--)
        {
            if (turned[i].Alive() is not { } body)
            {
                turned.RemoveAt(i);
                continue;
            }

            var isTalking = talkers.Contains(body.Object);
            var goal = isTalking ? TurnTowardsPlayer(body.Object) : 0;
            body.Turned = CutsToTalk ? goal : Maths.MoveTowards(body.Turned, goal, OpensUp * Time.RealDelta);
            if (!isTalking && body.Turned == 0)
                turned.RemoveAt(i);
        }
    }

    /// <summary>By how much somebody is turned to look at whom they speak to, or at the others, but no further away from the player than that.</summary>
    private float TurnTowardsPlayer(SceneObject talker)
    {
        var others = Vector3.Zero;
        foreach (var other in talkers)
            others += other == talker ? Vector3.Zero : PlaceOf(other) - FootOf(talker);
        if (star.Alive()?.Object == talker && starsPartner.Alive() is { } meant)
            others = meant.Foot - FootOf(talker);
        var here = Maths.Bearing(-IntoPicture);
        var most = IsLarge(talker) ? LargeTurned : FurthestTurned;
        var away = others with { Y = 0 } == Vector3.Zero ? 0 : Math.Clamp(Shortest(Maths.Bearing(others) - here), -most, most);
        return Shortest(here + away - Maths.Bearing(talker.Forward));

        static float Shortest(float degrees) => MathF.IEEERemainder(degrees, 360);
    }

    /// <summary>Where one looks to see somebody: at the middle of who lies there.</summary>
    private Vector3 PlaceOf(SceneObject talker) => IsLying(talker) ? Bodies.RoomOf(talker, IntoPicture).Middle : FootOf(talker);

    private static bool IsLying(SceneObject talker) =>
        talker.GetComponent<CharacterState>() is { isDie: true } unit && !SceneBaseManager.HasRisen(unit);

    /// <summary>The middle of those who talk.</summary>
    private Vector3 TalkMiddle()
    {
        if (starsSight is not null && star.Alive() is { } alone)
            return alone.Foot;
        var sum = Vector3.Zero;
        foreach (var talker in talkers)
            sum += PlaceOf(talker);
        return sum / talkers.Count;
    }

    /// <summary>Who only happens to stand before those who talk isn't in the picture.</summary>
    private bool IsBeforeTalkers(SceneObject unit) =>
        HidesStar(unit) || talkers.Count > 0 && !talkers.Contains(unit) && Vector3.Dot(FootOf(unit), IntoPicture) < talkDepth - Before;

    /// <summary>Somebody stands before who speaks, or so near that one would see little but their back, or half in the picture.</summary>
    private bool HidesStar(SceneObject unit) => HidesPair(unit) || starsSight is { } sight && star.Alive() is { } body && unit != body.Object
        && (IsCropped(unit) || sight.IsHiddenBy(unit) || Vector3.Dot(FootOf(unit) - Object.Position, Object.Forward) < Vector3.Dot(body.Foot - Object.Position, Object.Forward) * InOnesFace);

    /// <summary>Who stands before the two who talk to each other isn't in their picture, not even the player's hero.</summary>
    private bool HidesPair(SceneObject unit) => IsPairSeen && !pair.Contains(unit)
        && Array.Exists(pair, one => new Sight(Object.Position, one, HeightOf(one) * EyesOfUs, AroundStar).IsHiddenBy(unit));

    /// <summary>An edge of the picture or the words would cut somebody's face, or only an arm of theirs would reach in. It stays so for the whole line.</summary>
    private bool IsCropped(SceneObject unit)
    {
        if (cropped.Contains(unit))
            return true;
        var (way, height) = (FootOf(unit) - starsPicture.Eye, HeightOf(unit));
        var deep = Vector3.Dot(way, starsPicture.Forward);
        var beyondEdge = Math.Abs(Vector3.Dot(way, Maths.RightOf(starsPicture.Forward))) - deep * HalfHeight * Input.ScreenWidth / Input.ScreenHeight;
        var chin = way.Y + height * Chin - Math.Max(starsPicture.Far - deep, 0) * MathF.Tan(StarsAngle * Maths.Radians);
        var isBehindWords = deep > 0 && chin < WordsTop * HalfHeight * deep;
        if (deep > starsPicture.Far * BesideStar || beyondEdge > height * HalfBody || beyondEdge < -height * HalfFace && !isBehindWords)
            return false;
        cropped.Add(unit);
        return true;
    }
}
