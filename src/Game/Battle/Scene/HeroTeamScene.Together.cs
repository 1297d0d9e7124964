using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the first two chapters friends of a player who steers open chances, and say so: whoever can holds foes down. The player's
// skill on whom they hold, or on several at once, sets all of the team off together. On auto everybody fights for themselves.
public abstract partial class HeroTeamScene
{
    /// <summary>Seconds of fighting until somebody is held down, and from one chance to the next.</summary>
    private const float UntilHeld = 1.5f, BetweenHolds = 9;

    /// <summary>Those are held who stand so near to whom the friend has struck, not further than this from the player's hero, and who bear so much together, of what the hero does.</summary>
    private const float Bunch = 1.5f, InReach = 3.5f, Lasting = 0.3f;

    /// <summary>Row with what holds them down.</summary>
    private const long HeldDown = 306000028;

    private const float CallSeconds = 1.8f, HeldSeconds = 2.6f, WaveSeconds = 1;
    private const string HeldSign = "Effect/Prefabs/Team/held", TogetherSign = "Effect/Prefabs/Team/together";

    /// <summary>A player hears so often that now is the moment, once a level.</summary>
    private const int Calls = 5;

    private float nextHold;
    private bool hasCalled;
    private List<CharacterState> held = [];
    private SceneObject? heldSign;

    /// <summary>Friends keep their skills until the player's own sets them off.</summary>
    internal static bool WaitsForLead => StoryRules.IsEarly && CharacterManager.IsSteered;

    private bool HasTeamwork => WaitsForLead && AreTogether && mCurHero.Count >= Pair && !isDungeonsEnd && !isTaskDialoging;

    /// <summary>Somebody in the team needs a healer.</summary>
    internal bool IsAnybodyHurt => mCurHero.Exists(static hero => !hero.isDie && hero.hpPercent < 0.6f);

    /// <summary>They are on their way to something: friends hold them once they are there.</summary>
    internal void HoldLater(float seconds) => (nextHold, gatheredUntil) = (Math.Max(nextHold, Time.Seconds + seconds), Time.Seconds + seconds + HeldSeconds);

    private float gatheredUntil;

    /// <summary>Foes stand together for whoever steers, and wait for their skill: nothing else is asked for there.</summary>
    protected bool AreGathered => Time.Seconds < gatheredUntil;

    private void LookForCalls()
    {
        if (heldSign != null && held.TrueForAll(static foe => !foe.IsStanding()))
            LetGo();
        if (breakoffAttack <= 0)
            nextHold = Math.Max(nextHold, Time.Seconds + UntilHeld);
    }

    /// <summary>A friend has struck somebody: now and then that holds them, and whoever stands beside them. Not while the player is asked for something else, nor as long as a crowd is up to something: it would be gone the next moment.</summary>
    private void HoldDown(CharacterState foe, CharacterState? attacker)
    {
        if (Time.Seconds < nextHold || !HasTeamwork || DeedLine.IsShown || Sight != null || attacker == null || attacker == Steered || attacker.isDie || foe.isDie || BattleUtil.IsBoss(foe.CharData)
            || !mCurHero.Contains(attacker) || !BattleUtil.ReachPos(foe, Steered!, InReach))
            return;
        var bunch = enemy.FindAll(other => other.IsStanding() && !BattleUtil.IsBoss(other.CharData) && BattleUtil.ReachPos(other, foe, Bunch));
        if (bunch.Sum(static one => one.currentHp) < Lasting * Steered!.maxHp)
            return;
        (nextHold, gatheredUntil) = (Time.Seconds + BetweenHolds, Time.Seconds + HeldSeconds);
        foreach (var one in bunch)
        {
            one.AddStatesOf(HeldDown, attacker);
            SkillBuffManager.GetInst().GetSkillBuffListByCs(one).FindAll(static state => state.skillId == HeldDown).ForEach(static state => state.RemoveBuffEffect()); // the ring says it for all of them
        }

        (held, heldSign) = (bunch, EffectPool.Instance.Show(HeldSign, bunch.Aggregate(Vector3.Zero, static (sum, one) => sum + one.Object.Position) / bunch.Count, HeldSeconds));
        if (hasCalled || !IsHeldForSkill() || !FirstTimes.IsNew("FriendHolds", Calls))
            return;
        hasCalled = true;
        FightSounds.Tell("open", foe);
        FightWords.Say(attacker.Object, FirstTimes.Another("FriendHolds"), CallSeconds, IsHeldForSkill);
    }

    /// <summary>Somebody whom a friend holds is in reach, and a great skill is ready for them. Whoever stands on red ground has something else to do first.</summary>
    private bool IsHeldForSkill() => heldSign != null && FightTouch.HasGreatSkill && Steered is { isDie: false } hero && !EffectBossWarn.Awaits(hero)
        && held.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(foe, hero, InReach));

    /// <summary>The player has struck when it counted: all fall in.</summary>
    private void FallIn(CharacterState foe)
    {
        nextHold = Math.Max(nextHold, Time.Seconds + BetweenHolds);
        LetGo();
        ForCompanions(friend => friend.JoinIn(foe));
        EffectPool.Instance.Show(TogetherSign, foe.Object.Position, WaveSeconds);
        ThirdCamera.Shake(1);
    }

    private void LetGo()
    {
        heldSign.Alive()?.Active = false;
        heldSign = null;
    }
}
