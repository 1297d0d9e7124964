using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Sailors have found a circus cannon, and queue up to be shot into the sea. Each blow fires whoever looks out of it, and his luggage stays behind. Then the others can't wait and climb in all at once, but for one, who is
/// forgotten. A pair of wet boots takes his turn, and flies to where the guest is: whoever climbs in is shot after them.
/// </summary>
internal sealed partial class QueuesForTheCannon : CrowdAct
{
    private const int Shots = 3;

    private const float Tall = 1.5f, ThisSide = 2;

    /// <summary>How far it is raised as a share of a turn, and how far a sailor looks out.</summary>
    private const float Raised = 0.13f, Looks = 0.1f;

    /// <summary>The queue begins there, and leads on along the way, two and two: nobody is hidden by who stands before them.</summary>
    private const float First = 1.2f, Gap = 0.8f, Aside = 0.6f;

    /// <summary>So long it takes to climb in, and the next one after so long. Who has to share leans out to one side.</summary>
    private const float Climbs = 0.4f, Next = 0.12f, JumpsHigh = 0.9f, Crowded = 0.07f;

    private const float FliesHigh = 1.3f, Fan = 0.3f, SaysEvery = 2.6f;

    /// <summary>While there is only something to see nobody is kept waiting, and whoever has climbed in is shot. Who doesn't want to may walk.</summary>
    private const float MayWait = 9, MayWalk = 70;

    private readonly List<(CharacterState One, Vector3 From, float At)> loaded = [];
    private SailorCannon cannon = null!;

    /// <summary>To the guest.</summary>
    private Vector3 ahead;

    private Vector3 place;
    private float emptyAt = float.MaxValue;
    private int shots;
    private bool isLit;

    public override Vector3 Place => place + Points;

    public override float RoomAbove => 3;

    public override (float Done, int All) Progress => IsEmpty ? default : (shots, Shots);

    public override int AtMost => 7;

    protected override string? Tip => !IsEmpty ? "FireTheCannon" : entry != null ? "ClimbIntoTheCannon" : null;

    protected override bool IsOptional => IsEmpty;

    protected override bool TakesFeet => IsEmpty;

    protected override bool IsAnswered => rider != null;

    protected override float Longest => rider != null ? float.MaxValue : IsEmpty ? MayWalk : 40;

    protected override float Patience => rider != null ? float.MaxValue : IsEmpty ? MayWait : base.Patience;

    protected override int Least => IsEmpty ? 1 : 2;

    protected override float Reads => 0.9f;

    protected override SceneObject? Goal => loaded.Count > 0 ? Beside(loaded[0].One.Alive()) : rider == null ? entry : null;

    public override bool Holds(SceneObject one) => one == rider.Alive()?.Object || loaded.Exists(other => other.One.Object == one);

    /// <summary>All who wanted to fly have flown.</summary>
    private bool IsEmpty => emptyAt < float.MaxValue;

    /// <summary>Where it points.</summary>
    private Vector3 Points => cannon.Way;

    private IEnumerable<CharacterState> Queue => Crowd.Where(one => !loaded.Exists(other => other.One == one));

    private bool IsLoaded => loaded.Count > 0 && Time.Seconds > loaded[^1].At + Climbs;

    protected override void Begin()
    {
        (ahead, place) = (Ahead, Middle);
        place -= ahead * ThisSide;
        Grow(Crowd, Tall);
        WearColours();
        cannon = SailorCannon.Begin(Show("sailor_cannon", place), Maths.RightOf(ahead));
        Load([Crowd[0]], -Climbs);
        foreach (var (n, one) in Queue.Index())
        {
            Put(one, InQueue(n));
            Lofted.SetOutOfReach(one, true);
        }
    }

    protected override void Play(CharacterState hero)
    {
        cannon.IsOverfull = loaded.Count > 1 && IsLoaded;
        if (IsEmpty)
        {
            LetFollow(hero);
            return;
        }

        foreach (var (n, (one, from, at)) in loaded.Index())
            Climb(n, one, from, Math.Clamp((Time.Seconds - at) / Climbs, 0, 1), hero);
        foreach (var (n, one) in Queue.Index())
        {
            Station(one, InQueue(n));
            one.pm?.RotateTo(place);
        }

        if (isLit && IsLoaded)
            Fire(hero);
        else if (IsLoaded && Speaks(SaysEvery))
            Say(loaded[^1].One, loaded.Count > 1 ? "AllAtOnce" : "ReadyToFly" + Spoken % 2, 1.6f);
    }

    protected override void Struck(CharacterState one, CharacterState hero) => isLit = true;

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
        {
            Lofted.SetOutOfReach(one, false);
            one.Lean(Points, 0);
        }

        foreach (var (friend, start, _) in friends)
            Land(friend, start);
        if (rider.Alive() is not { } hero)
            return;
        hero.Lean(Points, 0);
        if (hero.pm is not { } motion || motion.nav.Enabled)
            return;
        hero.Object.Position = from; // nobody has come for whom one would have landed
        motion.nav.Enabled = true;
    }

    private void Fire(CharacterState hero)
    {
        isLit = false;
        shots++;
        cannon.Bang(hero, shots == Shots ? 3 : 2);
        foreach (var (n, (one, _, _)) in loaded.ToArray().Index())
            SendOff(one, hero, Points + ahead * (Fan * (n - (loaded.Count - 1) / 2f)), FliesHigh + n * Fan, cannon.Reach.High - ThirdCamera.HeightOf(one.Object) / 2, Raised);
        Say(loaded[0].One, "Flies" + shots, 1.2f);
        LeaveLuggage(hero, loaded[0].One);
        loaded.Clear();
        if (shots == Shots || Crowd.Count < 2)
            emptyAt = Time.Seconds;
        else
            Load(shots == Shots - 1 ? [.. Crowd.SkipLast(1)] : [Crowd[0]], 0.25f);
    }

    /// <summary>His suitcase can't keep up, and comes down on whoever has fired him.</summary>
    private void LeaveLuggage(CharacterState hero, CharacterState one)
    {
        const float wide = 1.1f, large = 1.3f;
        if (!EffectBossWarn.MayAim)
            return;
        var mark = AimAt(hero, one, hero.Object.Position, RedFor, static _ => { }, new Vector2(wide));
        mark.Outlives = true;
        Falling.Over(mark, SceneBaseManager.instance!.Object, "suitcase", large);
    }

    private void Load(CharacterState[] some, float after)
    {
        foreach (var (n, one) in some.Index())
        {
            loaded.Add((one, one.Object.Position, Time.Seconds + after + n * Next));
            Lofted.SetOutOfReach(one, false);
        }
    }

    /// <summary>From the queue into the muzzle, where one sees half of them.</summary>
    private void Climb(int n, CharacterState one, Vector3 from, float share, CharacterState hero)
    {
        var at = Vector3.Lerp(from, place + Points * cannon.Reach.Far, share);
        Put(one, at);
        one.Object.Position = at;
        one.pm?.RotateTo(hero.Object.Position);
        var lean = loaded.Count > 1 ? (n - (loaded.Count - 1) / 2f) * Crowded : 0;
        one.Pose(Points, (Raised + lean) * share, share * (cannon.Reach.High + Looks - ThirdCamera.HeightOf(one.Object) / 2) + Maths.Thrown(share) * JumpsHigh);
    }

    private Vector3 InQueue(int n) => place + ahead * (First + n * Gap) - Points * (n % 2 == 0 ? Aside : -Aside);
}
