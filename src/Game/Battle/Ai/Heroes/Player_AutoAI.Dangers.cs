using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Ground that a foe's warning marks: the hero leaves it after a moment, not every time. Beside a player who steers all watch out; on auto
// they seldom heed a boss in the story from its third chapter on; other kinds of battle may say how often (`CareOnAuto`).
public partial class Player_AutoAI
{
    /// <summary>How often a warning is heeded, and the seconds until it was seen.</summary>
    private const float Heeds = 0.75f, HeedsOnAuto = 0.25f, HeedsAtFirst = 0.95f, SoonSeen = 0.15f, LateSeen = 0.4f;

    /// <summary>Where it looks for safe ground: so many ways, in steps of so many paces.</summary>
    private const int Ways = 12, Steps = 14;
    private const float Pace = 0.25f, Clear = 0.1f;

    /// <summary>A blow takes so long to be over.</summary>
    private const float AfterBlow = 0.2f;

    /// <summary>The warning that it has seen, by its number; whether it cares, and where it goes.</summary>
    private EffectBossWarn? warning;
    private int warningNumber;
    private bool heedsWarning;
    private float unseenTime;
    private Vector3? refuge;

    /// <summary>How often it heeds such a warning.</summary>
    private float CareFor(EffectBossWarn mark) => !CharacterManager.PlayerAlive || thisCs.groupIndex != CharacterManager.playerGroupIndex ? Heeds
        : HeroTeamScene.WaitsForLead ? Heeds
        : CharacterManager.IsSteered ? 1
        : StoryRules.IsEarly ? HeedsAtFirst
        : !mark.IsOfBoss || StoryRules.IsLaterOrdinary ? Heeds
        : StoryRules.IsStory ? HeedsOnAuto
        : BattleKind.Running.CareOnAuto ?? Heeds;

    /// <summary>Steps out of ground on which a foe's blow will come down, and stays out until it has. True while it does.</summary>
    protected bool LeavesDanger()
    {
        if (warning == null || warning.Number != warningNumber || Time.Seconds > warning.Lands + AfterBlow || IsNextMarked())
            LookForWarnings();
        if (warning == null || !heedsWarning || (unseenTime -= Time.Delta) > 0 || thisCs.mCurSkillStatus is >= SkillStatus.skill1 and <= SkillStatus.skill4)
            return false;
        if (warning.Covers(Object.Position, Clear / 2))
            return Flee(warning.Lands - Time.Seconds);
        if (targetCs == null || BattleUtil.ReachPos(thisCs, targetCs, thisCs.AttackRange + GameLibrary.GetExtendDis(targetCs)))
            return false;
        aiSkillHandler.Stand(true);
        return true;
    }

    /// <summary>It is out of one marked ground, and the next is being marked where it stands.</summary>
    private bool IsNextMarked() => !warning!.Covers(Object.Position, Clear) && IsMarked(Object.Position, 0);

    private void LookForWarnings()
    {
        (warning, refuge) = (null, null);
        foreach (var shown in EffectBossWarn.Shown)
        {
            if (!shown.Threatens(thisCs) || !shown.Covers(Object.Position))
                continue;
            (warning, warningNumber) = (shown, shown.Number);
            heedsWarning = Chance.Value < CareFor(shown);
            unseenTime = Chance.Range(SoonSeen, LateSeen);
            return;
        }
    }

    /// <summary>Who can't make it any more doesn't set out.</summary>
    private bool Flee(float seconds)
    {
        if (refuge is not { } place || IsMarked(place))
        {
            refuge = place = FindSafety();
            heedsWarning = place != Object.Position && DistanceTo(place) < seconds * thisCs.moveSpeed;
        }

        if (heedsWarning)
            aiSkillHandler.WalkTo(place);
        return heedsWarning;
    }

    /// <summary>The nearest ground without a warning; of equally near places the one from which it strikes best.</summary>
    private Vector3 FindSafety()
    {
        var here = Object.Position;
        for (var step = 1; step <= Steps; step++)
        {
            var (best, least) = (here, float.MaxValue);
            for (var way = 0; way < Ways; way++)
            {
                var (sine, cosine) = MathF.SinCos(way * MathF.Tau / Ways);
                var place = here + new Vector3(sine, 0, cosine) * (step * Pace);
                if (IsMarked(place) || thisCs.pm!.nav.Ray(place, out _))
                    continue;
                var worth = targetCs == null ? 0 : MathF.Abs(Vector3.Distance(place, targetCs.Object.Position) - thisCs.AttackRange);
                if (worth < least)
                    (best, least) = (place, worth);
            }

            if (least < float.MaxValue)
                return best;
        }

        return here;
    }

    private bool IsMarked(Vector3 place, float margin = Clear) => EffectBossWarn.IsMarkedFor(thisCs, place, margin);
}
