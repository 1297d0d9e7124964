using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A talk is a picture of its own: those who talk, from nearer and lower, beside the speaker's portrait and above the words, and nobody before them.
public sealed partial class ThirdCamera
{
    /// <summary>The middle of the room for them, and half its size, as shares of half the picture: below lie the words, to the left the speaker's portrait.</summary>
    private static readonly Vector2 TalkCentre = new(0.14f, 0.14f), TalkHalf = new(0.5f, 0.46f);

    /// <summary>The same where the speaker stands there, or nobody has begun yet: they need no portrait.</summary>
    private static readonly Vector2 SeenCentre = new(0, 0.17f), SeenHalf = new(0.8f, 0.6f);

    /// <summary>One looks from no higher and no nearer than this, at a speaker without a portrait from nearer.</summary>
    private const float TalkHeight = 36, TalkNear = 3.6f, SeenHeight = 18, SeenNear = 2.4f, TalkFurthest = 11;

    /// <summary>Who lies there may reach beyond that room, but for so much.</summary>
    private const float Widest = 0.35f;

    /// <summary>Who is further away is heard, not seen.</summary>
    internal const float Earshot = 7.5f;

    /// <summary>Who has been calmed sits or lies, and is so much lower. Who stands so far before those who talk is in the way.</summary>
    private const float Lying = 0.55f, Before = 0.3f;

    /// <summary>Nobody who talks in a fight turns further away from the player than this, and nobody who speaks, anywhere, further away from the eye: one sees three quarters of their face. So many degrees a second they open up.</summary>
    private const float FurthestTurned = 40, ThreeQuarters = 26, OpensUp = 260;

    /// <summary>Somebody large stands in the middle and only turns their head: of most of them one would see a back.</summary>
    private const float LargeTurned = 12;

    private readonly List<SceneObject> talkers = [];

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
        KeepEyesSeen();
        if (talkers.Count == 0)
        {
            isStarSeen = false;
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
            if ((!IsAmongPeople || isStarSeen && star.Alive()?.Object == talker) && talker.GetComponent<ModelRenderer>() is { } body && !IsLying(talker) && !turned.Contains(body))
                turned.Add(body);
        }

        for (var i = turned.Count - 1; i >= 0; i--)
        {
            if (turned[i].Alive() is not { } body)
            {
                turned.RemoveAt(i);
                continue;
            }

            var isTalking = talkers.Contains(body.Object) && (!IsAmongPeople || isStarSeen && star == body);
            var goal = isTalking ? TurnTowardsPlayer(body.Object) : 0;
            body.Turned = CutsToTalk || Time.Frame <= cutUntil ? goal : Maths.MoveTowards(body.Turned, goal, OpensUp * Time.RealDelta);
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
        var isStar = star.Alive()?.Object == talker;
        if (isStar && starsPartner.Alive() is { } meant)
            others = meant.Foot - FootOf(talker);
        isStar &= isStarSeen;
        var here = Maths.Bearing(isStar ? -starsPicture.Forward : -IntoPicture);
        var most = IsLarge(talker) ? LargeTurned : isStar || IsPairSeen ? ThreeQuarters : FurthestTurned;
        var away = others with { Y = 0 } == Vector3.Zero ? 0 : Math.Clamp(Shortest(Maths.Bearing(others) - here), -most, most);
        return talker.GetComponent<ModelRenderer>()!.TurnTowards(Maths.Towards(here + away));

        static float Shortest(float degrees) => MathF.IEEERemainder(degrees, 360);
    }

    /// <summary>Where one looks to see somebody: at the middle of who lies there.</summary>
    private Vector3 PlaceOf(SceneObject talker) => IsLying(talker) ? Bodies.RoomOf(talker, IntoPicture).Middle : FootOf(talker);

    private static bool IsLying(SceneObject talker) =>
        talker.GetComponent<CharacterState>() is { isDie: true } unit && !SceneBaseManager.HasRisen(unit);

    /// <summary>The middle of those who talk.</summary>
    private Vector3 TalkMiddle()
    {
        if (isStarSeen && star.Alive() is { } alone)
            return alone.Foot;
        var sum = Vector3.Zero;
        foreach (var talker in talkers)
            sum += PlaceOf(talker);
        return sum / talkers.Count;
    }

    /// <summary>Who only happens to stand before those who talk isn't in the picture.</summary>
    private bool IsBeforeTalkers(SceneObject unit) =>
        HidesStar(unit) || talkers.Count > 0 && !talkers.Contains(unit) && Vector3.Dot(FootOf(unit), IntoPicture) < talkDepth - Before;
}
