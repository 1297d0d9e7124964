using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Sailors have found a circus cannon, and queue up to be shot into the sea. Each blow fires whoever looks out of it. Then the others can't wait and climb in all at once, but for one, who is
/// forgotten. A pair of wet boots takes his turn, and flies to where the guest is: whoever climbs in is shot after them.
/// </summary>
internal sealed class QueuesForTheCannon : CrowdAct
{
    private const int Shots = 3;

    private const float Tall = 1.5f, ThisSide = 2;

    /// <summary>How far it is raised as a share of a turn, and how far a sailor looks out.</summary>
    private const float Raised = 0.13f, Looks = 0.1f;

    /// <summary>The queue begins there, and leads on along the way.</summary>
    private const float First = 1.2f, Gap = 0.7f, Aside = 0.25f;

    /// <summary>So long it takes to climb in, and the next one after so long. Who has to share leans out to one side.</summary>
    private const float Climbs = 0.4f, Next = 0.12f, JumpsHigh = 0.9f, Crowded = 0.07f;

    private const float FliesHigh = 1.3f, Fan = 0.3f, SaysEvery = 2.6f;

    /// <summary>So long after the last shot somebody asks, the cannon turns to the guest, the boots come and leap in, and are gone. Then one may follow.</summary>
    private const float Notices = 0.8f, Aims = 1, AimSeconds = 0.7f, BootsCome = 1.1f, BootsLeap = 1.8f, BootsFly = 2.6f, MayBoard = 3.5f;

    /// <summary>Where the boots stand before they leap, and where they fly.</summary>
    private const float BootsBeside = 1.4f, BootsApart = 0.3f, LeapSeconds = 0.5f, LeapHigh = 1.1f;

    /// <summary>So near one gets in, which takes so long, and is fired a moment later. One sees them fly all the way; after a share of it somebody calls after them.</summary>
    private const float Boards = 1.35f, BoardSeconds = 0.4f, FiresAfter = 1.1f, WaitsFrom = 0.3f, FarOff = 17, HighUp = 5, FlySeconds = 1.3f, RideSeconds = 2.6f, Somersaults = 2;

    /// <summary>One comes down so far before him, and friends, who are shot so much later one after the other, so far to both sides.</summary>
    private const float BeforeHim = 4, FriendsAfter = 0.3f, FriendsBeside = 1.5f;

    /// <summary>Who can't go through it, up to there.</summary>
    private const float Wide = 0.7f;

    /// <summary>While there is only something to see nobody is kept waiting, and whoever has climbed in is shot. Who doesn't want to may walk.</summary>
    private const float MayWait = 9, MayWalk = 70;

    private readonly List<(CharacterState One, Vector3 From, float At)> loaded = [];
    private SailorCannon cannon = null!;
    private readonly SceneObject[] boots = new SceneObject[2];
    private SceneObject? entry;
    private CharacterState? rider;

    /// <summary>Nobody is left behind.</summary>
    private readonly List<(CharacterState One, Vector3 From, Vector3 To)> friends = [];

    /// <summary>To the guest.</summary>
    private Vector3 ahead;
    private Vector3 place, from, landing;
    private float emptyAt = float.MaxValue, boardedAt;
    private int shots, told;
    private bool isLit;

    public override Vector3 Place => place + Points;

    public override float RoomAbove => 3;

    public override (float Done, int All) Progress => IsEmpty ? default : (shots, Shots);

    public override int AtMost => 7;

    protected override string? Tip => !IsEmpty ? "FireTheCannon" : entry != null ? "ClimbIntoTheCannon" : null;

    protected override bool IsAnswered => rider != null;

    protected override float Longest => rider != null ? float.MaxValue : IsEmpty ? MayWalk : 40;

    protected override float Patience => rider != null ? float.MaxValue : IsEmpty ? MayWait : base.Patience;

    protected override int Least => IsEmpty ? 1 : 2;

    protected override float Reads => 0.9f;

    protected override SceneObject? Goal => loaded.Count > 0 ? Beside(loaded[0].One.Alive()) : rider == null ? entry : null;

    public override bool Holds(SceneObject one) => one == rider.Alive()?.Object || loaded.Exists(other => other.One.Object == one);

    /// <summary>All who wanted to fly have flown.</summary>
    private bool IsEmpty => emptyAt < float.MaxValue;

    private static BossChuChang? Entrance => SceneBaseManager.instance.Alive()?.bossChuChang.Alive();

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
        ShowBehind(hero);
        if (rider == null)
            hero.pm!.GoRound(place, Wide);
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

    /// <summary>Whoever stands in it or behind it is seen through it.</summary>
    private void ShowBehind(CharacterState hero)
    {
        const float thin = 0.6f, pace = 3, deep = 1.2f, wide = 1.1f;
        if (cannon.GetComponent<ModelRenderer>() is not { } body)
            return;
        var off = hero.Object.Position - place;
        var isHidden = !IsEmpty && Vector3.Dot(off, ahead) is > -0.3f and < deep && Math.Abs(Vector3.Dot(off, Maths.RightOf(ahead))) < wide;
        body.Presence = Maths.MoveTowards(body.Presence, isHidden ? thin : 1, pace * Time.Delta);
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

    /// <summary>One after the other: somebody asks, boots come, leap in and are off, and then one may follow them.</summary>
    private void LetFollow(CharacterState hero)
    {
        var since = Time.Seconds - emptyAt;
        var last = Crowd[0];
        last.pm?.RotateTo(rider != null || since > Notices ? hero.Object.Position : place + Points);
        if (since > Aims && since < Aims + AimSeconds)
            cannon.Way = Vector3.Normalize(Vector3.Lerp(Points, ahead, Math.Min(1, 6 * Time.Delta)) + Maths.RightOf(ahead) * 0.001f);
        if (Told(0, since > Notices))
            Say(last, "AndMe", 1.4f);
        if (Told(1, since > BootsCome))
            Come();
        if (Told(2, since > BootsLeap))
            Array.ForEach(boots, boot => Tossed.Begin(boot, () => cannon.Muzzle, LeapHigh, LeapSeconds, 1, () => boot.Active = false));
        if (Told(3, since > BootsFly))
            ShootBoots(hero);
        if (entry == null)
            return;
        if (rider == null && since > MayBoard && BattleUtil.ReachPos(hero.Object.Position, entry.Position, Boards))
            Board(hero);
        if (rider != null)
            Ride(rider, last);
    }

    /// <summary>In their order, each once.</summary>
    private bool Told(int n, bool isTime)
    {
        if (told != n || !isTime)
            return false;
        told++;
        return true;
    }

    /// <summary>They stand before the cannon, side by side, with nobody in them.</summary>
    private void Come()
    {
        for (var n = 0; n < boots.Length; n++)
        {
            boots[n] = Show("wet_boot", place + ahead * BootsBeside + Maths.RightOf(ahead) * (BootsBeside / 2 + n * BootsApart));
            boots[n].LookAt(boots[n].Position + ahead);
        }

        Rolling.Dust(boots[0].Position);
        FightSounds.Tell("spring", Crowd[0]);
    }

    /// <summary>They show where it goes, and a friend nearly gets hold of them.</summary>
    private void ShootBoots(CharacterState hero)
    {
        cannon.Bang(hero, shots == Shots ? 3 : 2);
        foreach (var boot in boots)
        {
            (boot.Active, boot.Position) = (true, cannon.Muzzle);
            Tossed.Begin(boot, () => place + ahead * FarOff, HighUp, FlySeconds, Somersaults, () => boot.Active = false);
        }

        var friend = SceneBaseManager.instance!.players.Find(other => other.IsStanding() && other != hero) ?? hero;
        FightWords.Say(friend.Object, TI18N.GetLang("WetBoots_" + GameLibrary.dungeonId), 2);
        entry = Show("ring_gold", place + Points * cannon.Reach.Far, Boards);
    }

    private void Board(CharacterState hero)
    {
        (rider, from, boardedAt) = (hero, hero.Object.Position, Time.Seconds);
        var goal = Entrance?.bossobj.Alive() is { } guest ? guest.Position - ahead * BeforeHim : place + ahead * FarOff;
        landing = Navigation.Nearest(goal, out var ground, BeforeHim, Navigation.WalkMask) ? ground : from;
        entry!.Active = false;
        hero.pm!.nav.Enabled = false;
        FightSounds.Tell("haul", hero);
        Say(Crowd[0], "LightsTheFuse", FiresAfter + 0.5f);
    }

    /// <summary>Into the muzzle, and off to where the guest waits.</summary>
    private void Ride(CharacterState hero, CharacterState last)
    {
        var since = Time.Seconds - boardedAt;
        if (since < FiresAfter)
        {
            var share = Math.Min(1, since / BoardSeconds);
            hero.Object.Position = Vector3.Lerp(from, place + Points * cannon.Reach.Far, share);
            hero.Pose(Points, Raised * share, share * (cannon.Reach.High + Looks - ThirdCamera.HeightOf(hero.Object) / 2) + 4 * share * (1 - share) * JumpsHigh);
            return;
        }

        if (Told(4, true))
        {
            cannon.Bang(hero, shots == Shots ? 3 : 2);
            TakeFriends(hero);
        }

        var gone = Math.Min(1, (since - FiresAfter) / RideSeconds);
        hero.Object.Position = Maths.Arc(cannon.Muzzle, landing, HighUp, gone);
        hero.Pose(ahead, Raised + Somersaults * gone, 0);
        foreach (var (n, (friend, start, to)) in friends.Index())
        {
            var later = (n + 1) * FriendsAfter;
            var flown = Math.Clamp((since - FiresAfter - later) / (RideSeconds - later), 0, 1);
            friend.Object.Position = flown == 0 ? start : Maths.Arc(cannon.Muzzle, to, HighUp, flown);
            friend.Pose(ahead, flown == 0 ? 0 : Raised + Somersaults * flown, 0);
        }

        if (Told(5, gone > WaitsFrom))
            Say(last, "WaitForMe", 1.5f);
        if (gone < 1)
            return;
        hero.pm!.nav.Enabled = true;
        friends.ForEach(static one => Land(one.One, one.To));
        friends.Clear();
        Rolling.Dust(hero.Object.Position);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.Shake(2);
        Lofted.SetOutOfReach(last, false);
        SendOff(last, hero, ahead);
        Entrance?.Await();
        End();
    }

    private void TakeFriends(CharacterState hero)
    {
        foreach (var friend in SceneBaseManager.instance!.players.Where(other => other.IsStanding() && other != hero).ToArray())
        {
            var aside = Maths.RightOf(ahead) * (friends.Count % 2 == 0 ? FriendsBeside : -FriendsBeside);
            friends.Add((friend, friend.Object.Position, Navigation.Nearest(landing + aside, out var ground, 1, Navigation.WalkMask) ? ground : landing));
            friend.GetComponent<BasePlayerAI>().Alive()?.Enabled = false;
            friend.pm!.nav.Enabled = false;
        }
    }

    private static void Land(CharacterState friend, Vector3 place)
    {
        if (friend.Alive() == null)
            return;
        friend.Lean(Vector3.UnitZ, 0);
        friend.Object.Position = place;
        friend.pm!.nav.Enabled = true;
        friend.GetComponent<BasePlayerAI>().Alive()?.Enabled = true;
        Rolling.Dust(place);
    }

    private void Fire(CharacterState hero)
    {
        isLit = false;
        shots++;
        cannon.Bang(hero, shots == Shots ? 3 : 2);
        foreach (var (n, (one, _, _)) in loaded.ToArray().Index())
            SendOff(one, hero, Points + ahead * (Fan * (n - (loaded.Count - 1) / 2f)), FliesHigh + n * Fan, cannon.Reach.High - ThirdCamera.HeightOf(one.Object) / 2, Raised);
        Say(loaded[0].One, "Flies" + shots, 1.2f);
        loaded.Clear();
        if (shots == Shots || Crowd.Count < 2)
            emptyAt = Time.Seconds;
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
        var at = Vector3.Lerp(from, place + Points * cannon.Reach.Far, share);
        Put(one, at);
        one.Object.Position = at;
        one.pm?.RotateTo(hero.Object.Position);
        var lean = loaded.Count > 1 ? (n - (loaded.Count - 1) / 2f) * Crowded : 0;
        one.Pose(Points, (Raised + lean) * share, share * (cannon.Reach.High + Looks - ThirdCamera.HeightOf(one.Object) / 2) + 4 * share * (1 - share) * JumpsHigh);
    }

    private Vector3 InQueue(int n) => place + ahead * (First + n * Gap) - Points * (n % 2 == 0 ? Aside : -Aside);
}
