using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// All who wanted to fly have flown. The boots show where it goes, and then the player's hero and all friends are shot to where the guest waits.
internal sealed partial class QueuesForTheCannon
{
    /// <summary>So long after the last shot somebody asks, the cannon turns to the guest, the boots come and leap in, and are gone. Then one may follow.</summary>
    private const float Notices = 0.5f, Aims = 0.6f, AimSeconds = 0.7f, BootsCome = 0.8f, BootsLeap = 1.4f, BootsFly = 2, MayBoard = 3, MayStrike = 4;

    /// <summary>Where the boots stand before they leap, and where they fly.</summary>
    private const float BootsBeside = 1.4f, BootsApart = 0.3f, LeapSeconds = 0.5f, LeapHigh = 1.1f;

    /// <summary>A ring around it shows where one gets in, so large, and the last of them stands so far beside it; whoever runs into it gets in, too. It takes so long, and is fired a moment later. One sees them fly all the way; after a share of it somebody calls after them.</summary>
    private const float BesideIt = 1.7f, RingSize = 2.8f, OverGround = 0.05f, Boards = 1.2f, Strikes = 4, BoardSeconds = 0.4f, FiresAfter = 1.1f, WaitsFrom = 0.3f, FarOff = 17, HighUp = 5, FlySeconds = 1.3f, RideSeconds = 2.6f, Somersaults = 2;

    /// <summary>One comes down so far before him, and friends, who are shot so much later one after the other, so far to both sides.</summary>
    private const float BeforeHim = 4, FriendsAfter = 0.3f, FriendsBeside = 1.5f;

    private readonly SceneObject[] boots = new SceneObject[2];
    private SceneObject? entry;
    private CharacterState? rider;

    /// <summary>Nobody is left behind.</summary>
    private readonly List<(CharacterState One, Vector3 From, Vector3 To)> friends = [];

    private Vector3 from, landing, asks;
    private float boardedAt;
    private int told;

    /// <summary>The picture is ahead of the flight by this share of it.</summary>
    private const float SeenAhead = 0.2f;

    public override Vector3? FliesTo => rider == null ? null : Maths.Arc(cannon.Muzzle, landing, HighUp, Math.Clamp((Time.Seconds - boardedAt - FiresAfter) / RideSeconds + SeenAhead, SeenAhead, 1));

    private static BossChuChang? Entrance => SceneBaseManager.instance.Alive()?.bossChuChang.Alive();

    /// <summary>One after the other: somebody asks, boots come, leap in and are off, and then one may follow them.</summary>
    private void LetFollow(CharacterState hero)
    {
        var since = Time.Seconds - emptyAt;
        var last = Crowd[0];
        if (entry != null && rider == null)
            Station(last, asks); // nobody seems to sit in it
        last.pm?.RotateTo(rider != null || since > Notices ? hero.Object.Position : place + Points);
        if (since > Aims && since < Aims + AimSeconds)
            cannon.Way = Vector3.Normalize(Vector3.Lerp(Points, ahead, Math.Min(1, 6 * Time.Delta)) + Maths.RightOf(ahead) * 0.001f);
        if (Told(0, since > Notices))
            Say(last, "AndMe", 1.4f);
        if (Told(1, since > BootsCome))
            Come();
        if (Told(2, since > BootsLeap))
            Array.ForEach(boots, boot => Tossed.Begin(boot, () => cannon.Muzzle, LeapHigh, LeapSeconds, 1));
        if (Told(3, since > BootsFly))
            ShootBoots(hero);
        if (entry == null)
            return;
        if (rider == null && since > MayBoard && WantsIn(hero))
            Board(hero);
        if (rider != null)
            Ride(rider, last);
    }

    /// <summary>It is the player who gets in, once they have read that they can: nobody is shot off because they happen to stand there, or still strike. Whoever goes on striking the cannon wants to go off, too.</summary>
    private bool WantsIn(CharacterState hero) => InOwnTime(FightTouch.PressedAt) > emptyAt + MayStrike && BattleUtil.ReachPos(hero.Object.Position, place, Strikes)
        || InOwnTime(CharacterManager.SteppedAt) > emptyAt + BootsFly && BattleUtil.ReachPos(hero.Object.Position, place, RingSize / 2)
        || EasyTouchMove.instance.Alive() is { isPress: true } && BattleUtil.ReachPos(hero.Object.Position, place, Boards);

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
            boot.Position = cannon.Muzzle;
            Tossed.Begin(boot, () => place + ahead * FarOff, HighUp, FlySeconds, Somersaults, () => boot.Active = false);
        }

        var friend = SceneBaseManager.Friends.FirstOrDefault() ?? hero;
        FightWords.Say(friend.Object, TI18N.GetLang("WetBoots_" + GameLibrary.dungeonId), 2);
        var side = Maths.RightOf(ahead);
        asks = place + side * (Vector3.Dot(hero.Object.Position - place, side) < 0 ? BesideIt : -BesideIt);
        entry = Show(Signs.Thing, place + Vector3.UnitY * OverGround, RingSize);
    }

    private void Board(CharacterState hero)
    {
        (rider, from, boardedAt) = (hero, hero.Object.Position, Time.Seconds);
        var goal = Entrance?.bossobj.Alive() is { } guest ? guest.Position - ahead * BeforeHim : place + ahead * FarOff;
        landing = Navigation.Nearest(goal, out var ground, BeforeHim, Navigation.WalkMask) ? ground : from;
        (entry!.Active, cannon.IsBoarded) = (false, true);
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
            hero.Pose(Points, Raised * share, share * (cannon.Reach.High + Looks - ThirdCamera.HeightOf(hero.Object) / 2) + Maths.Thrown(share) * JumpsHigh);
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
        foreach (var friend in SceneBaseManager.Friends.ToArray())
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
}
