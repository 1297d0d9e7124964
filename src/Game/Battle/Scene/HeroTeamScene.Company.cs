using Harbour.Engine;

namespace Harbour.Game;

// Foes take turns in the first two chapters while somebody steers: two or three step forward together, the others wait in line and threaten (Monster_AI.Company).
public abstract partial class HeroTeamScene
{
    /// <summary>So many strike the player's hero at once, of a crowd one more. A friend has one at a time.</summary>
    private const int Together = 2, CrowdFrom = 6;

    /// <summary>Between two turns, and how near somebody is who can have one. Whoever has just had theirs waits as if they were so much further away.</summary>
    private const float Breath = 0.7f, InTheLine = 4.5f, HadOne = 3, Recently = 5;

    private readonly Dictionary<CharacterState, float> nextTurns = [];
    private readonly List<Monster_AI> line = [];

    internal bool HasCompany => StoryRules.IsEarlyOrdinary && CharacterManager.IsSteered && !BattleKind.Running.HasWard && !isDungeonsEnd;

    private void ShareTurns()
    {
        if (!HasCompany)
            return;
        foreach (var hero in mCurHero)
        {
            line.Clear();
            foreach (var foe in enemy)
            {
                if (foe != null && !foe.isDie && foe.attackTarget == hero && BattleUtil.ReachPos(foe, hero, InTheLine) && foe.GetComponent<Monster_AI>() is { } mind)
                    line.Add(mind);
            }

            if (line.Exists(static mind => mind.HasTurn))
                nextTurns[hero] = Time.Seconds + Breath;
            if (Time.Seconds < nextTurns.GetValueOrDefault(hero))
                continue;
            var many = hero != Steered ? 1 : Together + (line.Count >= CrowdFrom ? 1 : 0);
            foreach (var mind in line.OrderBy(mind => BattleUtil.V3ToV2Dis(mind.Object.Position, hero.Object.Position) + (Time.Seconds < mind.HadTurn + Recently ? HadOne : 0)).Take(many))
                mind.TakeTurn();
        }
    }
}
