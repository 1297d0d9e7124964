using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Two of them have the rope now. They run to both sides of the player's hero and swing it: who stays on the red is out. Who steps aside sees it take them along into the sea. After each time they are out of breath: who strikes one of them then is done with them, too.
internal sealed partial class PullsARope
{
    /// <summary>They stand so far to both sides, or nearer on one of them where a fence is, but no nearer than this, have so long to get there, and it comes round for so long before it is down. Then they stand there for so long.</summary>
    private const float SkipsFrom = 2.4f, Closest = 1.2f, GetThere = 1.1f, SwingSeconds = 1.4f, Pants = 1.1f;

    /// <summary>It goes round so often, so wide. All the ground below it is red: who only runs on at one of them is still in it.</summary>
    private const float Rounds = 2.5f, Bows = 1.7f, SkipWide = 0.75f, RedFrom = SkipsFrom + 0.4f;

    /// <summary>What it costs, and how often they want to see that.</summary>
    private const float SkipCosts = 0.28f;
    private const int MostSkips = 4;

    private Tether? skips;
    private Vector3 skipWay;
    private float aside, swingsAt, swingsUntil;
    private int swings;

    protected override bool ComesBack => Insists;

    private bool IsSwinging => Time.Seconds < swingsUntil;

    protected override void Finish(CharacterState hero)
    {
        if (!Insists || Crowd.Count < 2)
        {
            End();
            return;
        }

        ComeBack();
        foreach (var other in Crowd.Skip(2).ToArray())
            Dismiss(other, hero);
        foreach (var one in Crowd)
            one.Invincible = true; // first one sees what they are up to
        skips = new Tether(SceneBaseManager.instance!.Object, "tug_rope", Stretches);
        swingsAt = Time.Seconds + GetThere;
        Say(Crowd[0], "SkipNow", GetThere + SwingSeconds);
    }

    protected override void ComeFor(CharacterState hero)
    {
        if (Crowd.Count < 2 || swings == MostSkips && Time.Seconds > swingsAt)
        {
            Decide(0);
            return;
        }

        var (one, other) = (Crowd[0], Crowd[1]);
        if (!IsSwinging && Time.Seconds > swingsUntil + Pants)
            StandAround(one, other, hero.Object.Position);
        one.pm?.RotateTo(other.Object.Position);
        other.pm?.RotateTo(one.Object.Position);
        var gone = IsSwinging ? 1 - (swingsUntil - Time.Seconds) / SwingSeconds : 0;
        var turn = MathF.Tau * Rounds * gone * gone; // faster and faster, and down on the ground as the red ends
        skips!.Bow(Tether.InHands(one.Object), Tether.InHands(other.Object), (Vector3.Cross(skipWay, Vector3.UnitY) * MathF.Sin(turn) - Vector3.UnitY * MathF.Cos(turn)) * Bows, middle.Y);
        if (!IsSwinging && swings < MostSkips && Time.Seconds > swingsAt && EffectBossWarn.MayAim)
            Swing(one, other, hero);
    }

    /// <summary>Across the picture, where one sees both: who has a fence behind them stands nearer to the hero, and the other further off.</summary>
    private void StandAround(CharacterState one, CharacterState other, Vector3 here)
    {
        var (into, right) = (ThirdCamera.Into, Maths.RightOf(ThirdCamera.Into));
        skipWay = Slants.SelectMany(slant => new[] { right + into * slant, right - into * slant }).Prepend(right).Select(Vector3.Normalize)
            .MaxBy(way => Math.Min(Free(way) + Free(-way), 2 * SkipsFrom) + Math.Min(Math.Min(Free(way), Free(-way)), Closest));
        if (Vector3.Dot(other.Object.Position - one.Object.Position, skipWay) < 0)
            skipWay = -skipWay; // nobody has to run through the hero
        aside = Math.Max(0, SkipsFrom - Free(-skipWay)) - Math.Max(0, SkipsFrom - Free(skipWay));
        Station(one, here + skipWay * (aside - SkipsFrom));
        Station(other, here + skipWay * (aside + SkipsFrom));

        float Free(Vector3 way) => Navigation.Ray(here, here + way * 2 * SkipsFrom, out var edge) ? BattleUtil.V3ToV2Dis(edge.Position, here) : 2 * SkipsFrom;
    }

    private void Swing(CharacterState one, CharacterState other, CharacterState hero)
    {
        swings++;
        (swingsUntil, swingsAt) = (Time.Seconds + SwingSeconds, Time.Seconds + SwingSeconds + Pants + GetThere);
        FightSounds.Tell("haul", one);
        AimAt(hero, one, hero.Object.Position + skipWay * (aside - RedFrom), SwingSeconds, isMet =>
        {
            foreach (var friend in Crowd)
                friend.Invincible = false;
            if (isMet)
                Say(one, "SkipOut", 1.4f);
            else
                TripOver(one, other, hero);
        }, new Vector2(SkipWide, 2 * RedFrom), Maths.Bearing(skipWay), SkipCosts).Together = [one, other];
    }

    /// <summary>With nobody in it the rope takes along who holds it.</summary>
    private void TripOver(CharacterState one, CharacterState other, CharacterState hero)
    {
        if (!one.IsStanding() || !other.IsStanding())
            return;
        Bang.At((one.Object.Position + other.Object.Position) / 2, 2);
        skips!.LetGo();
        skips = null;
        Decide(Ends);
        Say(one, "SkipOurselves", 1.4f);
        SendOff(one, hero, skipWay);
        SendOff(other, hero, -skipWay);
    }

    /// <summary>Who has had the rope over their heads may send them off all the same.</summary>
    protected override void StruckAgain(CharacterState one, CharacterState hero)
    {
        if (!IsSwinging && IsNewBlow())
            SendOff(one, hero, one.Object.Position - hero.Object.Position);
    }
}
