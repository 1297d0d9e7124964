using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Sailors have found a circus cannon, and queue up to be shot into the sea. Each blow fires whoever looks out of it. Then the others can't wait and climb in all at once, but for one: he is
/// forgotten, and jumps after them.
/// </summary>
internal sealed class QueuesForTheCannon : CrowdAct
{
    private const int Shots = 3;

    private const float Tall = 1.5f, Size = 1.35f, ThisSide = 2;

    /// <summary>Where its muzzle is, as shares of its length and height, how far it is raised as a share of a turn, and how far a sailor looks out.</summary>
    private const float Out = 0.65f, High = 0.8f, Raised = 0.13f, Looks = 0.1f;

    /// <summary>The queue begins there, and leads on along the way.</summary>
    private const float First = 1.2f, Gap = 0.7f, Aside = 0.25f;

    /// <summary>So long it takes to climb in, and the next one after so long. Who has to share leans out to one side.</summary>
    private const float Climbs = 0.4f, Next = 0.12f, JumpsHigh = 0.9f, Crowded = 0.07f;

    /// <summary>It jumps back with each shot, and swells while it is overfull.</summary>
    private const float Recoils = 0.45f, RecoilSeconds = 0.35f, Swells = 0.08f, SwellPace = 22;

    private const float FliesHigh = 1.3f, Fan = 0.3f, SaysEvery = 2.6f;

    /// <summary>After the last shot somebody looks after them for so long, asks, and jumps.</summary>
    private const float Notices = 0.9f, Jumps = 2.2f, Ends = 3.6f;

    private readonly List<(CharacterState One, Vector3 From, float At)> loaded = [];
    private SceneObject cannon = null!;
    private Vector3 place, ahead, way;
    private float firedAt = float.MinValue, far, high;
    private int shots;
    private bool isLit, hasAsked, hasJumped;

    public override Vector3 Place => place + way;

    public override float RoomAbove => 3;

    public override (float Done, int All) Progress => (shots, Shots);

    public override int AtMost => 7;

    protected override string Tip => "FireTheCannon";

    protected override float Reads => 0.9f;

    protected override SceneObject? Goal => loaded.Count > 0 ? Beside(loaded[0].One.Alive()) : null;

    public override bool Holds(SceneObject one) => loaded.Exists(other => other.One.Object == one);

    private IEnumerable<CharacterState> Queue => Crowd.Where(one => !loaded.Exists(other => other.One == one));

    private bool IsLoaded => loaded.Count > 0 && Time.Seconds > loaded[^1].At + Climbs;

    protected override void Begin()
    {
        (ahead, place) = (Ahead, Middle);
        (place, way) = (place - ahead * ThisSide, Maths.RightOf(ahead));
        Grow(Crowd, Tall);
        WearColours();
        cannon = Show("sailor_cannon", place, Size);
        cannon.LookAt(place + way);
        if (cannon.GetComponent<ModelRenderer>()?.Model.Alive() is { Plain.High: var size })
            (far, high) = (Out * Size * size.Z, High * Size * size.Y);
        Load([Crowd[0]], -Climbs);
        foreach (var (n, one) in Queue.Index())
        {
            Put(one, InQueue(n));
            Lofted.SetOutOfReach(one, true);
        }
    }

    protected override void Play(CharacterState hero)
    {
        Recoil();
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

    protected override void GoOn(CharacterState hero)
    {
        Recoil();
        if (Crowd.Count == 0 || hasJumped)
            return;
        var last = Crowd[0];
        last.pm?.RotateTo(Gone > Notices ? hero.Object.Position : place + way);
        if (!hasAsked && Gone > Notices)
        {
            hasAsked = true;
            Say(last, "AndMe", 1.2f);
        }

        if (Gone < Jumps)
            return;
        hasJumped = true;
        Say(last, "WaitForMe", 1.5f);
        SendOff(last, hero, way);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
        {
            Lofted.SetOutOfReach(one, false);
            Lean(one, way, 0);
        }
    }

    private void Fire(CharacterState hero)
    {
        (isLit, firedAt) = (false, Time.Seconds);
        var muzzle = place + way * far + Vector3.UnitY * high;
        Rolling.Dust(muzzle);
        FightSounds.Tell("cannon", hero);
        ThirdCamera.instance.Alive()?.DoShake(++shots == Shots ? 3 : 2);
        foreach (var (n, (one, _, _)) in loaded.ToArray().Index())
            SendOff(one, hero, way + ahead * (Fan * (n - (loaded.Count - 1) / 2f)), FliesHigh + n * Fan, high - ThirdCamera.HeightOf(one.Object) / 2, Raised);
        Say(loaded[0].One, "Flies" + shots, 1.2f);
        loaded.Clear();
        if (shots == Shots || Crowd.Count < 2)
            Decide(Ends);
        else
            Load(shots == Shots - 1 ? [.. Crowd.SkipLast(1)] : [Crowd[0]], 0.25f);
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
        var at = Vector3.Lerp(from, place + way * far, share);
        Put(one, at);
        one.Object.Position = at;
        one.pm?.RotateTo(hero.Object.Position);
        var lean = loaded.Count > 1 ? (n - (loaded.Count - 1) / 2f) * Crowded : 0;
        Pose(one, way, (Raised + lean) * share + 0.0001f, share * (high + Looks - ThirdCamera.HeightOf(one.Object) / 2) + 4 * share * (1 - share) * JumpsHigh);
    }

    private void Recoil()
    {
        var back = Math.Clamp(1 - (Time.Seconds - firedAt) / RecoilSeconds, 0, 1);
        cannon.Position = place - way * (Recoils * back);
        cannon.LocalScale = new Vector3(Size * (1 + (loaded.Count > 1 && IsLoaded ? Swells * MathF.Abs(MathF.Sin(Time.Seconds * SwellPace)) : 0)));
    }

    private Vector3 InQueue(int n) => place + ahead * (First + n * Gap) - way * (n % 2 == 0 ? Aside : -Aside);
}
