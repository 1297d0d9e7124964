using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The guest of the level was among a crowd, or waits half-way where there would be only ground. He doesn't let himself be passed: he runs ahead to where he wants to be met, always a little faster than whoever comes after him, and stands there until he comes in.</summary>
internal sealed class RunsAhead : Component
{
    /// <summary>So fast he is, and faster with somebody right behind him; who comes so near sends him off at once.</summary>
    private const float Pace = 4.2f, Fastest = 6, Near = 3.2f, There = 0.4f;

    /// <summary>So far a sword reaches him, and an arrow; a swing counts for so long.</summary>
    private const float Sword = 1.9f, Bow = 5, Swings = 0.5f;

    /// <summary>Who waits half-way has a word for whoever comes so near, and is off after that.</summary>
    private const float Greets = 5.8f, GreetSeconds = 2.4f, IsOff = 1.5f;

    /// <summary>What he has helped himself to is piled on his head: each piece so large and so high, and the higher the further it sways. On the way he loses one after the other.</summary>
    private const float Size = 0.62f, High = 0.32f, Sways = 0.05f, SwayPace = 8, LosesEvery = 0.7f, Aside = 1.3f, Ahead = 3;
    private const int Pieces = 4;

    /// <summary>Who has been given far too much of it lies under the heap until nobody has struck it for so long, and so wide it is.</summary>
    private const float Bears = 0.3f, FallsFor = 0.35f, LiesFor = 2.8f, Heap = 0.55f, OnBack = 0.25f;

    /// <summary>Whoever still has to walk there finds him: he waits for them so long.</summary>
    private const float Waits = 7;

    /// <summary>So many blows free him of it.</summary>
    private const int Blows = 4;

    private readonly NavigationPath path = new();
    private readonly List<SceneObject> pile = [];
    private float leavesAt, losesAt, buriedAt, struckAt, awaitedAt;
    private int corner, heap;
    private string? says;

    /// <summary>Who waits on the way, or is off just now: whoever comes near has him in the picture.</summary>
    public static SceneObject? OnTheWay { get; private set; }

    /// <summary>He doesn't stand there any more.</summary>
    public bool HasLeft => corner > 0;

    /// <summary>He waits for something, and nobody sends him off before he has all of it.</summary>
    public bool IsBusy { get; set; }

    /// <summary>Where the next piece lands.</summary>
    public Vector3 Top => Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Object) + pile.Count * High);

    /// <summary>How large such a piece is beside him.</summary>
    public float PieceSize => Size * Object.LocalScale.X;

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

    /// <summary>A new blow of theirs reaches him; each counts once.</summary>
    public bool IsStruckBy(CharacterState hero)
    {
        if (hero.LastCast.At <= struckAt || Time.Seconds > hero.LastCast.At + Swings || !IsInReach(hero))
            return false;
        struckAt = hero.LastCast.At;
        return true;
    }

    private bool IsInReach(CharacterState hero) => BattleUtil.ReachPos(Object.Position, hero.Object.Position, hero.IsShooter ? Bow : Sword);

    /// <summary>One more on his head. The last one is too much.</summary>
    public void Take(SceneObject piece, bool isLast)
    {
        piece.SetParent(Object);
        piece.LocalScale = new Vector3(Size);
        pile.Add(piece);
        if (isLast)
            CallLater(Bury, Bears);
    }

    private void Bury()
    {
        buriedAt = struckAt = Time.Seconds;
        var back = -Object.Forward;
        Object.GetComponent<ModelRenderer>().Alive()?.Roll(back, OnBack, ThirdCamera.HeightOf(Object) / 2, 0, falls: true);
        for (var n = 0; n < pile.Count; n++)
        {
            var place = Object.Position + back * (ThirdCamera.HeightOf(Object) / 4) + Maths.Towards(n * 137, Heap * (n % 3) / 2) + Vector3.UnitY * (Heap + n / 3 * High);
            Tossed.Begin(pile[n], () => place, High, FallsFor + n * FallsFor / pile.Count);
        }

        ThirdCamera.Shake(2);
        FightSounds.Tell("bump", CharacterManager.Steered);
        FightWords.Say(Object, TI18N.GetLang("Halfway_107Belt"), LiesFor);
        heap = pile.Count;
        DeedLine.Begin(new ShortDeed(TI18N.GetLang("TurnNowYou"), float.MaxValue, () => this.Alive() is { buriedAt: > 0 }, progress: () => ((heap - pile.Count) * Blows / Math.Max(1, heap), Blows)));
    }

    /// <summary>Up he gets, and all of it flies.</summary>
    private void GetUp()
    {
        (buriedAt, IsBusy, leavesAt) = (0, false, Time.Seconds + FallsFor);
        Object.GetComponent<ModelRenderer>().Alive()?.Roll(Object.Forward, 0, ThirdCamera.HeightOf(Object) / 2, 0);
        while (pile.Count > 0)
            Lose();
    }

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
        piece.SetParent(Object.Parent);
        (piece.Position, piece.LocalScale) = (place, new Vector3(Size));
        Flung.Begin(piece, Object.Position + Object.Forward * Ahead + Maths.RightOf(Object.Forward) * (pile.Count % 2 == 0 ? Aside : -Aside), High / 2);
        FightSounds.Tell("bump", CharacterManager.Steered);
    }

    /// <param name="waits">Before he is off.</param>
    public static void Begin(SceneObject guest, float waits) => guest.AddComponent<RunsAhead>().leavesAt = Time.Seconds + waits;

    protected override void OnFrame()
    {
        if (SceneBaseManager.instance.Alive() is not { HasGuestCome: false, isDungeonsEnd: false } || CharacterManager.Steered is not { } hero)
        {
            Object.Destroy(); // he is there himself, or nobody looks
            return;
        }

        if (buriedAt > 0)
        {
            if (IsStruckBy(hero))
            {
                hero.Object.FaceTo(Object.Position);
                for (var n = 0; n * Blows < heap; n++)
                    Lose(); // each blow sends a part of the heap flying
                ThirdCamera.Shake(1);
            }

            if (Time.Seconds < buriedAt + Waits && !IsInReach(hero))
                awaitedAt = Time.Seconds;
            if (Time.Seconds > Math.Max(awaitedAt, Math.Max(buriedAt, struckAt)) + LiesFor || pile.Count == 0 && Time.Seconds > struckAt + FallsFor)
                GetUp();
            return;
        }

        Balance();
        var here = Object.Position;
        var far = BattleUtil.V3ToV2Dis(here, hero.Object.Position);
        if (says != null && far < Greets)
        {
            FightWords.Say(Object, says, GreetSeconds);
            (says, leavesAt) = (null, IsBusy ? leavesAt : Time.Seconds + IsOff);
        }

        if (IsBusy || Time.Seconds < leavesAt && (far > Near || leavesAt < float.MaxValue && corner == 0 && Time.Seconds < leavesAt - IsOff / 2))
            return;
        if (corner == 0)
        {
            if (CharacterManager.GetOrCreate().autos is not [.., var hall] || !Navigation.Nearest(here, out var from, 2) || !Navigation.FindPath(from, hall.Position, Navigation.WalkMask, path) || path.Corners.Count < 2)
            {
                Enabled = false;
                return;
            }

            (corner, leavesAt, losesAt, OnTheWay) = (1, 0, Time.Seconds + LosesEvery, Object);
            Object.GetComponent<ModelRenderer>().Alive()?.Play("run");
        }

        if (corner == path.Corners.Count)
            return;
        if (Time.Seconds > losesAt)
            Lose();
        var to = path.Corners[corner];
        var next = Object.Position = Maths.MoveTowards(here, to, Maths.Lerp(Fastest, Pace, Math.Clamp(far / Near - 1, 0, 1)) * Time.Delta);
        if (BattleUtil.V3ToV2Dis(next, to) > There)
            Object.FaceTo(to with { Y = Object.Position.Y });
        else if (++corner == path.Corners.Count)
            Arrive(hero);
    }

    private void Arrive(CharacterState hero)
    {
        Object.FaceTo(hero.Object.Position with { Y = Object.Position.Y });
        Object.GetComponent<ModelRenderer>().Alive()?.Play("idle");
    }
}
