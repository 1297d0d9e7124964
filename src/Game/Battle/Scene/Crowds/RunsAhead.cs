using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The guest of the level was among a crowd, or waits half-way where there would be only ground. He doesn't let himself be passed: he runs ahead to where he wants to be met, always a little faster than whoever comes after him, and stands there until he comes in.</summary>
internal sealed class RunsAhead : Component
{
    /// <summary>So fast he is, and faster with somebody right behind him; who comes so near sends him off at once.</summary>
    private const float Pace = 4.2f, Fastest = 6, Near = 3.2f, There = 0.4f;

    /// <summary>Who waits half-way has a word for whoever comes so near, and is off after that.</summary>
    private const float Greets = 5.8f, GreetSeconds = 2.4f, IsOff = 1.5f;

    /// <summary>So many degrees a second he turns, and so soon he is as fast as that: one sees him come round before he is gone.</summary>
    private const float Turns = 620, SpeedsUp = 0.35f;

    /// <summary>What he has helped himself to is piled on his head: each piece so large and so high, and the higher the further it sways. On the way he loses one after the other.</summary>
    private const float Size = 0.62f, High = 0.32f, Sways = 0.05f, SwayPace = 8, LosesEvery = 0.7f, Aside = 1.3f, Ahead = 3;
    private const int Pieces = 4;

    /// <summary>They fly so fast, all at once if somebody comes so near; they lie there, and whoever runs into one sees what was packed.</summary>
    private const float Flies = 2, Bumps = 1.9f;
    private const string Packed = "fresh_socks";

    private readonly NavigationPath path = new();
    private readonly List<SceneObject> pile = [];
    private float leavesAt, leftAt, losesAt;
    private int corner;
    private string? says;

    /// <summary>Who waits on the way, or is off just now: whoever comes near has him in the picture.</summary>
    public static SceneObject? OnTheWay { get; private set; }

    /// <summary>He doesn't stand there any more.</summary>
    public bool HasLeft => corner > 0;

    /// <summary>He stands somewhere on the way.</summary>
    /// <param name="carries">What he has on his head, several of them.</param>
    public static RunsAhead Await(SceneObject guest, string says, string? carries = null)
    {
        var made = guest.AddComponent<RunsAhead>();
        (made.leavesAt, made.says, OnTheWay) = (float.MaxValue, says, guest);
        for (var n = 0; carries != null && n < Pieces; n++)
            made.pile.Add(new SceneObject(carries, guest) { Angles = new Vector3(0, n * 50, 0), LocalScale = new Vector3(Size) }.LookLike(carries));
        return made;
    }

    /// <param name="waits">Before he is off.</param>
    public static void Begin(SceneObject guest, float waits) => guest.AddComponent<RunsAhead>().leavesAt = Time.Seconds + waits;

    private void Balance()
    {
        var (top, aside) = (ThirdCamera.HeightOf(Object), Maths.RightOf(Object.Forward) * MathF.Sin(Time.Seconds * SwayPace));
        for (var n = 0; n < pile.Count; n++)
            pile[n].Position = Object.Position + Vector3.UnitY * (top + n * High) + aside * (n * n * Sways);
    }

    private void Lose()
    {
        losesAt = Time.Seconds + LosesEvery;
        if (pile.Count == 0)
            return;
        var piece = pile[^1];
        pile.Remove(piece);
        var place = piece.Position;
        LooseThings.Lose(piece.Name, place, Size * Object.WorldScale.X, Object.Forward * Ahead + Maths.RightOf(Object.Forward) * (pile.Count % 2 == 0 ? Aside : -Aside), Flies, Packed);
        piece.Destroy();
        FightSounds.Tell("bump", CharacterManager.Steered);
    }

    protected override void OnFrame()
    {
        if (SceneBaseManager.instance.Alive() is not { HasGuestCome: false, isDungeonsEnd: false } || CharacterManager.Steered is not { } hero)
        {
            Object.Destroy(); // he is there himself, or nobody looks
            return;
        }

        Balance();
        var far = BattleUtil.V3ToV2Dis(Object.Position, hero.Object.Position);
        if (says != null && far < Greets)
        {
            FightWords.Say(Object, says, GreetSeconds);
            (says, leavesAt) = (null, Time.Seconds + IsOff);
        }

        while (pile.Count > 0 && far < Bumps)
            Lose();
        if (!HasLeft && Waits(far))
            return;
        if (corner < path.Corners.Count && HasLeft)
            Run(far);
        else if (!SetOff())
            TurnTo(hero.Object.Position);
    }

    /// <summary>Whoever comes near sends him off, but he says his word first.</summary>
    private bool Waits(float far) => Time.Seconds < leavesAt && (far > Near || leavesAt < float.MaxValue && Time.Seconds < leavesAt - IsOff / 2);

    /// <summary>Where a gate on his way is still shut he stands before it, and goes on as it opens.</summary>
    private bool SetOff()
    {
        var here = Object.Position;
        if (HasLeft && path.State != PathState.Partial || CharacterManager.GetOrCreate().autos is not [.., var hall] || !Navigation.Nearest(here, out var from, 2)
            || !Navigation.FindPath(from, hall.Position, Navigation.WalkMask, path) || path.Corners.Count < 2 || HasLeft && BattleUtil.V3ToV2Dis(here, path.Corners[^1]) < Near)
        {
            corner = path.Corners.Count;
            return false;
        }

        (corner, leftAt, losesAt, OnTheWay) = (Onwards(here, hall.Position), Time.Seconds, Time.Seconds + LosesEvery, Object);
        Object.GetComponent<ModelRenderer>().Alive()?.Play("run");
        return true;
    }

    private void Run(float far)
    {
        if (Time.Seconds > losesAt)
            Lose();
        var to = path.Corners[corner];
        var next = Object.Position = Maths.MoveTowards(Object.Position, to, Maths.Lerp(Fastest, Pace, Math.Clamp(far / Near - 1, 0, 1)) * Math.Min(1, (Time.Seconds - leftAt) / SpeedsUp) * Time.Delta);
        if (BattleUtil.V3ToV2Dis(next, to) > There)
            TurnTo(to);
        else if (++corner == path.Corners.Count)
            Object.GetComponent<ModelRenderer>().Alive()?.Play("idle");
    }

    private void TurnTo(Vector3 place) =>
        Object.Angles = new Vector3(0, Maths.TurnTowards(Object.Angles.Y, Maths.Bearing(place - Object.Position), Turns * Time.Delta), 0);

    /// <summary>The first corner of his way. Before a gate that is still shut it may begin with a step back, which he leaves out.</summary>
    private int Onwards(Vector3 here, Vector3 hall)
    {
        var first = 1;
        while (path.State == PathState.Partial && first < path.Corners.Count - 1 && Vector3.Distance(path.Corners[first], hall) > Vector3.Distance(here, hall))
            first++;
        return first;
    }
}
