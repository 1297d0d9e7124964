using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// A talk is a picture of its own: those who talk, from nearer and lower, beside the speaker's portrait and above the words, and nobody before them.
public sealed partial class ThirdCamera
{
    /// <summary>The middle of the room for them, and half its size, as shares of half the picture: below lie the words, to the left the speaker's portrait.</summary>
    private static readonly Vector2 BesidePortrait = new(0.14f, 0.14f), TalkHalf = new(0.5f, 0.46f);

    /// <summary>The same while whoever speaks is in the picture, and no portrait is needed.</summary>
    private static readonly Vector2 WithoutPortrait = new(0, 0.24f), WholeHalf = new(0.66f, 0.5f);

    /// <summary>One looks from no higher and no nearer than this.</summary>
    private const float TalkHeight = 36, TalkNear = 3.6f, TalkClose = 2.9f, TalkFurthest = 11;

    /// <summary>Nobody who talks turns further away from the player than this; so many degrees a second they open up.</summary>
    private const float FurthestTurned = 50, OpensUp = 260;

    /// <summary>Who lies there may reach beyond that room, but for so much.</summary>
    private const float Widest = 0.35f;

    /// <summary>Who is further away is heard, not seen.</summary>
    internal const float Earshot = 7.5f;

    /// <summary>Who has been calmed sits or lies, and is so much lower. Who stands so far before those who talk is in the way.</summary>
    private const float Lying = 0.55f, Before = 0.3f;

    private readonly List<SceneObject> talkers = [];
    private readonly List<ModelRenderer> turned = [];

    /// <summary>How deep in the picture the nearest of them stands.</summary>
    private float talkDepth;

    /// <summary>Those who talk in a fight, beside the player's hero; where nobody is named, it is the boss.</summary>
    internal IReadOnlyList<SceneObject> Partners { get; set; } = [];

    /// <summary>What the player's hero lights or mends, seen like somebody they talk to.</summary>
    internal SceneObject? Work { get; set; }

    /// <summary>Those who will talk have just taken their places.</summary>
    internal bool CutsToTalk { get; set; }

    private void FindTalkers(SceneObject player)
    {
        talkers.Clear();
        if (Control.GetUIObject(UIPanelID.UIFubenTaskDialogue) != null)
        {
            talkers.Add(player);
            foreach (var partner in Partners)
                Add(partner);
            if (Partners.Count == 0)
                Add(GameLibrary.bossBlood.Alive()?.Boss.Alive()?.Object);
        }
        else if (SceneBaseManager.instance == null && Control.GetUIObject(UIPanelID.UIDialogue) != null)
        {
            talkers.Add(player);
            Add(Speaker());
        }
        else if (SceneBaseManager.instance == null && Control.GetUIObject(UIPanelID.UIWaBaoPanel) != null && Work.Alive() is { } work && work != player)
        {
            talkers.Add(player);
            Add(work);
        }

        if (talkers.Count > 0)
            Add(Company.Speaking.Alive()?.Object);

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
            return false;
        if (CutsToTalk)
            Cut();
        CutsToTalk = false;
        talkDepth = float.MaxValue;
        Vector3 low = new(float.MaxValue), high = new(float.MinValue);
        foreach (var talker in talkers)
        {
            var foot = PlaceOf(talker);
            talkDepth = Math.Min(talkDepth, Vector3.Dot(foot, IntoPicture));
            low = Vector3.Min(low, foot);
            high = Vector3.Max(high, foot + new Vector3(0, HeightOf(talker) * (IsLying(talker) ? Lying : 1), 0));
        }

        var above = Math.Min(TalkHeight - _angle, 0);
        var up = (_angle + above) * Maths.Radians;
        var (middle, forward) = ((low + high) / 2, IntoPicture * MathF.Cos(up) - Vector3.UnitY * MathF.Sin(up));
        var right = Vector3.Cross(Vector3.UnitY, IntoPicture);
        var top = Vector3.Cross(forward, right);
        var half = new Vector2(HalfHeight * Input.ScreenWidth / Input.ScreenHeight, HalfHeight);
        var (centre, size) = Company.Speaking == null ? (BesidePortrait, TalkHalf) : (WithoutPortrait, WholeHalf);
        var far = Company.Speaking == null ? TalkNear : TalkClose;
        foreach (var talker in talkers)
        {
            var (foot, wide) = (PlaceOf(talker) - middle, IsLying(talker) ? Math.Min(HeightOf(talker) / 3, Widest) : HeightOf(talker) / 3);
            var near = -Vector3.Dot(foot, forward);
            far = Math.Max(far, near + (Math.Abs(Vector3.Dot(foot, right)) + wide) / (half.X * size.X));
            far = Math.Max(far, near + (high.Y - low.Y) / 2 * MathF.Cos(up) / (half.Y * size.Y));
            far = Math.Max(far, near + Math.Abs(Vector3.Dot(foot, top)) / (half.Y * size.Y));
        }

        far = Math.Min(far, TalkFurthest);
        var seen = middle - right * (centre.X * half.X * far) - top * (centre.Y * half.Y * far);
        Go(seen - player.Position - new Vector3(0, _heightOfSet, 0), far - _distanceToPlayer, above, RoomSeconds);
        return true;
    }

    /// <summary>As on a stage, nobody talks with their back to the player. For the rules they stand as they stood.</summary>
    private void OpenUp()
    {
        foreach (var talker in talkers)
        {
            if (talker.GetComponent<ModelRenderer>() is { } body && !IsLying(talker) && !turned.Contains(body))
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

    /// <summary>By how much somebody is turned to look at the others, but no further away from the player than that.</summary>
    private float TurnTowardsPlayer(SceneObject talker)
    {
        var others = Vector3.Zero;
        foreach (var other in talkers)
            others += other == talker ? Vector3.Zero : PlaceOf(other) - FootOf(talker);
        var here = Yaw(-IntoPicture);
        var away = others with { Y = 0 } == Vector3.Zero ? 0 : Math.Clamp(Shortest(Yaw(others) - here), -FurthestTurned, FurthestTurned);
        return Shortest(here + away - Yaw(talker.Forward));

        static float Yaw(Vector3 way) => MathF.Atan2(way.X, way.Z) / Maths.Radians;

        static float Shortest(float degrees) => MathF.IEEERemainder(degrees, 360);
    }

    /// <summary>Where one looks to see somebody: at the middle of who lies there.</summary>
    private Vector3 PlaceOf(SceneObject talker) => IsLying(talker) ? Bodies.RoomOf(talker, IntoPicture).Middle : FootOf(talker);

    private static bool IsLying(SceneObject talker) => talker.GetComponent<CharacterState>() is { isDie: true };

    /// <summary>The middle of those who talk.</summary>
    private Vector3 TalkMiddle()
    {
        var sum = Vector3.Zero;
        foreach (var talker in talkers)
            sum += PlaceOf(talker);
        return sum / talkers.Count;
    }

    /// <summary>Who only happens to stand before those who talk isn't in the picture.</summary>
    private bool IsBeforeTalkers(SceneObject unit) =>
        talkers.Count > 0 && !talkers.Contains(unit) && Vector3.Dot(FootOf(unit), IntoPicture) < talkDepth - Before;
}
