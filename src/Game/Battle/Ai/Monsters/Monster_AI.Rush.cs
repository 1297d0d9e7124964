using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Friends hold foes off from a player who strikes from afar. So now and then one of them comes for her: he glares, a red lane shows his way, and he runs along it past everybody. One steps
// out of it, and he falls over his own feet; or a skill stops him before.
public partial class Monster_AI
{
    /// <summary>Row of a lane on the ground; how wide it is, and how far beyond the hero it goes.</summary>
    private const long RushLane = 306000003;
    private const float LaneWidth = 0.6f, Beyond = 1.2f;

    /// <summary>How long he glares, how fast he then runs, and how far he draws back before.</summary>
    private const float GlaresFor = 1.5f, RushPace = 9, DrawsBack = 0.8f;

    /// <summary>What it costs whom he meets, as a share of all health, before 1-4 less: whoever stands in their midst pays enough there.</summary>
    private const float RushCosts = 0.22f, FirstRushCosts = 0.1f, CostsInMidst = 0.08f;

    private const float RushWordsSeconds = 1.6f;

    private Vector3 rushWay;
    private float rushesAt, rushLeft;
    private bool hasMet;

    /// <summary>He minds nobody but the hero whom he runs at.</summary>
    internal bool IsRushing => rushLeft > 0;

    internal void RushAt(CharacterState hero)
    {
        TakeTarget(hero);
        var way = BattleUtil.Flat(hero.Object.Position - Object.Position);
        (rushLeft, rushesAt, hasMet) = (way.Length() + Beyond, Time.Seconds + GlaresFor, false);
        rushWay = Vector3.Normalize(way);
        thisCs.pm?.Stop(true);
        thisCs.Object.GetOrAddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RushLane)!, thisCs, Object.Position, GlaresFor,
            Maths.Bearing(rushWay), mark => Tumble.OnMark(thisCs, mark), new Vector2(LaneWidth, rushLeft));
        if (hero.IsShooter && FirstTimes.IsNew(nameof(RushAt) + thisCs.GetMobaName()))
            FightWords.Say(Object, TI18N.GetLang("ComesForYou_" + thisCs.GetMobaName()) is { Length: > 0 } own ? own : TI18N.GetLang("ComesForYou"), RushWordsSeconds);
    }

    /// <summary>Once a frame. Tells whether he has no time for anything else.</summary>
    private bool FollowRush()
    {
        if (!IsRushing)
            return false;
        if (thisCs.isDie || thisCs.pm is not { } motion || !GameLibrary.CanControlSwitch(motion) || !IsInCompany)
        {
            rushLeft = 0;
            return false;
        }

        foreach (var skin in thisCs.GetSkins())
            skin.Alive()?.Dye(Hot, 0.5f);
        if (Time.Seconds < rushesAt)
        {
            motion.RotateTo(Object.Position + rushWay);
            motion.FastMove(-rushWay * (DrawsBack / GlaresFor * Time.Delta), false);
            return true;
        }

        var step = Math.Min(rushLeft, RushPace * Time.Delta);
        rushLeft -= step;
        motion.FastMove(rushWay * step, false);
        if (!hasMet && CharacterManager.Steered is { isDie: false } hero && BattleUtil.ReachPos(thisCs, hero, LaneWidth))
            Meet(hero);
        if (rushLeft <= 0 && !hasMet)
            thisCs.AddStatesOf(HasMissed, thisCs);
        return IsRushing;
    }

    private void Meet(CharacterState hero)
    {
        hasMet = true;
        var row = AISkillHandler.GetNode(RushLane)!;
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, row, thisCs);
        hero.HitForAtLeast((int)((!hero.IsShooter ? CostsInMidst : StoryRules.MustLead ? RushCosts : FirstRushCosts) * hero.maxHp), row, thisCs, worth!);
    }

    /// <summary>A skill of whom he comes for stops him, and leaves him stunned.</summary>
    private void StopRush(CharacterState attacker)
    {
        if (!IsRushing || attacker != CharacterManager.Steered || thisCs.LastBlow is not { site: > 0 })
            return;
        rushLeft = 0;
        thisCs.AddStatesOf(HasMissed, attacker);
    }
}
