using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Foes take turns in the first two chapters while somebody steers: two step forward together, the others wait in a ring with gaps and threaten (Monster_AI.Company).
public abstract partial class HeroTeamScene
{
    /// <summary>So many strike the player's hero at once, in the third chapter one more. A friend has one at a time.</summary>
    private static int Together => StoryRules.WavesPress ? 3 : 2;

    /// <summary>Between two turns, and how near somebody is who can have one. Whoever has just had theirs waits as if they were so much further away.</summary>
    private const float Breath = 0.55f, ShortBreath = 0.42f, InTheLine = 4.5f, HadOne = 3, Recently = 5;

    /// <summary>The ring lies where one sees it: so many degrees to either side of the way into the picture. Between two of it is so much room; who finds none stands behind them.</summary>
    private const float Arc = 115, FriendsArc = 80, Gap = 36, SecondRow = 1.1f;

    private readonly Dictionary<CharacterState, float> nextTurns = [];
    private readonly List<Monster_AI> line = [];

    internal bool HasCompany => StoryRules.IsEarlyOrdinary && CharacterManager.IsSteered && !BattleKind.Running.HasWard && !isDungeonsEnd;

    private float nextThreat;

    /// <summary>One at a time threatens whoever steers, while nothing else does.</summary>
    internal bool MayThreaten => Time.Seconds > nextThreat && EffectBossWarn.IsFreeToAim;

    internal void NoteThreat(float next) => nextThreat = next;

    private void ShareTurns()
    {
        if (!HasCompany)
            return;
        foreach (var hero in mCurHero)
        {
            line.Clear();
            foreach (var foe in enemy)
            {
                if (foe.IsStanding() && foe.attackTarget == hero && foe.GetComponent<Monster_AI>() is { } mind)
                    line.Add(mind);
            }

            ShareRing(hero);
            line.RemoveAll(mind => !BattleUtil.ReachPos(mind.Object.Position, hero.Object.Position, InTheLine));
            if (line.Exists(static mind => mind.HasTurn))
                nextTurns[hero] = Time.Seconds + (StoryRules.WavesPress ? ShortBreath : Breath);
            if (Time.Seconds < nextTurns.GetValueOrDefault(hero))
                continue;
            foreach (var mind in line.OrderBy(mind => BattleUtil.V3ToV2Dis(mind.Object.Position, hero.Object.Position) + (Time.Seconds < mind.HadTurn + Recently ? HadOne : 0)).Take(hero == Steered ? Together : 1))
                mind.TakeTurn();
        }
    }

    /// <summary>Each keeps the side on which they stand, and moves on only as far as the next one needs room. Friends have theirs on the side away from the player's hero.</summary>
    private void ShareRing(CharacterState hero)
    {
        if (line.Count == 0)
            return;
        var ahead = Maths.Bearing(ThirdCamera.Into);
        var arc = Arc;
        if (hero != Steered && Steered.Alive() is { } own)
            (ahead, arc) = (Maths.Bearing(hero.Object.Position - own.Object.Position), FriendsArc);
        var ring = line.ConvertAll(mind => (Mind: mind, Angle: Math.Clamp(Maths.DeltaAngle(ahead, Maths.Bearing(mind.Object.Position - hero.Object.Position)), -arc, arc)));
        ring.Sort(static (one, other) => one.Angle.CompareTo(other.Angle));
        var rows = ring.Count * Gap > 2 * arc + Gap ? 2 : 1;
        var gap = Math.Min(Gap, 2 * arc / Math.Max(1, ring.Count - 1));
        var (last, pushed) = (float.NegativeInfinity, 0f);
        for (var i = 0; i < ring.Count; i++)
        {
            last = Math.Max(ring[i].Angle, last + gap);
            pushed += last - ring[i].Angle;
            ring[i] = (ring[i].Mind, last);
        }

        // All give way to both sides alike, as far as the ring goes.
        var (first, shift) = (ring[0].Angle, -pushed / ring.Count);
        shift = Math.Clamp(shift, -arc - first, Math.Max(-arc - first, arc - last));
        for (var i = 0; i < ring.Count; i++)
            ring[i].Mind.Post = (ahead + ring[i].Angle + shift, i % rows * SecondRow);
    }
}
