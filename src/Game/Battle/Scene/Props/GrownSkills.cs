using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// In the second chapter the four skills grow, each in a way of its own that every hero has: the first can be used twice in a row, the second patches everybody up,
/// the third throws whom it meets into the air, and with the great one friends use theirs. All of it is for the player's hand.
/// </summary>
internal sealed class GrownSkills(HeroTeamScene scene)
{
    /// <summary>After its first use, the first skill can follow itself for so long.</summary>
    public const float AgainSeconds = 4;
    private const int Mends = 2, Throws = 3, Calls = 4;

    private const float Share = 0.08f, CallSeconds = 2;

    /// <summary>The row that says what it does to whom it throws.</summary>
    private const long Thrown = 306000027;

    private readonly HashSet<CharacterState> thrown = [], joined = [];
    private float callsUntil;

    public static bool Has(int site) => BattleKind.Knows(BattleKind.Gather + site);

    /// <summary>The player has used a skill.</summary>
    public void OnCast(int site)
    {
        if (CharacterManager.Steered is not { } hero || site < Mends || !Has(site))
            return;
        if (site == Mends)
        {
            foreach (var friend in scene.mCurHero.Where(static friend => !friend.isDie && friend.Object.ActiveInTree))
                friend.Hp(-(int)(friend.maxHp * Share), HUDType.Cure, true, hero, false);
        }
        else if (site == Throws)
        {
            thrown.Clear();
        }
        else
        {
            joined.Clear();
            callsUntil = Time.Seconds + CallSeconds;
        }
    }

    /// <summary>A blow of somebody's has met a foe.</summary>
    public void OnBlow(CharacterState foe, CharacterState? attacker)
    {
        if (foe.LastBlow is { site: Throws } && CharacterManager.Steered is { } hero && hero == attacker && !BattleUtil.IsBoss(foe.CharData) && thrown.Add(foe) && Has(Throws))
            foe.AddStatesOf(Thrown, hero);
    }

    /// <summary>Friends who are called use their great skill as soon as they can.</summary>
    public void Look()
    {
        if (Time.Seconds > callsUntil || CharacterManager.Steered is not { } hero)
            return;
        foreach (var friend in scene.mCurHero)
        {
            if (friend != hero && !friend.isDie && friend.Object.ActiveInTree && !joined.Contains(friend) && Joins(friend, hero))
                joined.Add(friend);
        }
    }

    private static bool Joins(CharacterState friend, CharacterState hero)
    {
        if (friend.GetComponent<AISkillHandler>() is not { } mind || mind.skillsCDOver.Find(static skill => skill.site == Calls) is not { } great)
            return false;
        if (friend.attackTarget == null && hero.attackTarget != null)
            friend.SetAttackTargetTo(hero.attackTarget);
        if (great.dist > 0 && (friend.attackTarget.Alive() is not { } target
            || Vector3.Distance(friend.Object.Position, target.Object.Position) > GameLibrary.GetSkillDistBySkillAndTarget(friend, great)))
            return false;
        if (mind.CanSkill())
            return mind.UseSkill(great);
        if (mind.CanSkillAfterBlow())
            mind.Hurry();
        return false;
    }
}
