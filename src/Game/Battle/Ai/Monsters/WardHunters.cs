/*
 * Monsters that differ in how they choose a target and when they use skills. Two of them remember
 * in isPlayer that TurnOnPlayer accepted an attacker; GetAttackTarget then returns the player's
 * hero while he lives and otherwise searches the scene's friendly units. ToEscape_AI makes no such
 * search and takes the player directly.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Hunts the escorted cart, until the player's hero strikes it: from then on it hunts only that hero.</summary>
public partial class EscoerMonster_AI : Monster_AI
{
    public bool IsElite;
    private bool isPlayer;

    public override CharacterState? GetAttackTarget(float radius)
    {
        if (isPlayer && CharacterManager.PlayerAlive)
            return CharacterManager.playerCS;
        var wards = SceneBaseManager.instance.Alive()?.friendly;
        // The first search leaves out units tagged Player. Only if it finds nobody does the second
        // one admit them.
        return NearestFoe(wards, Anywhere, static unit => unit.Object.Tag != "Player") is { } ward ? ward : NearestFoe(wards);
    }

    protected override void OnStart()
    {
        base.OnStart();
        // The |= evaluates its right side each time, so TurnOnPlayer runs on every attack, also
        // after isPlayer is set. Once true, the flag stays true.
        thisCs.OnBeAttack += attacker => isPlayer |= TurnOnPlayer(attacker);
    }
}

/// <summary>Chases the player who flees.</summary>
public partial class ToEscape_AI : Monster_AI
{
    protected override float Beat => Time.Delta;

    protected override void OnFixedUpdate()
    {
        if (thisCs.Rificule)
            return;
        // A target that still counts as a foe is kept; the player is looked up again only when it
        // no longer does.
        if (!IsFoe(targetCs))
            TakeTarget(CharacterManager.PlayerAlive ? CharacterManager.playerCS : null);
        if (targetCs != null)
            CastOrStrike();
        else
            aiSkillHandler.Stand(true);
    }
}

/// <summary>Marches on what the player defends. Who stands in its way is fought first, unless it came for the towers alone.</summary>
public partial class TDMonsterAI : Monster_AI
{
    private const float InTheWay = 2;

    private TDMonsterAttackType attackType;
    private bool isPlayer;

    public void SetAttackType(TDMonsterAttackType type) => attackType = type;

    public override CharacterState? GetAttackTarget(float radius)
    {
        var defenders = SceneBaseManager.instance.Alive()?.friendly;
        if (attackType == TDMonsterAttackType.OnlyTower)
            return NearestFoe(defenders, Anywhere, static unit => unit.state == Modestatus.Tower);
        if (isPlayer && CharacterManager.PlayerAlive)
            return CharacterManager.playerCS;
        // A unit at distance 1.5 that is no tower is chosen before a tower at 1. With no such unit
        // within InTheWay, towers and others compete alike.
        return NearestFoe(defenders, InTheWay, static unit => unit.state != Modestatus.Tower) is { } blocker ? blocker : NearestFoe(defenders);
    }

    /// <summary>
    /// The type is read at each attack, so a later SetAttackType still counts. For types other than
    /// Normal the &amp;&amp; skips TurnOnPlayer altogether.
    /// </summary>
    protected override void OnStart() =>
        thisCs.OnBeAttack += attacker => isPlayer |= attackType == TDMonsterAttackType.Normal && TurnOnPlayer(attacker);

    protected override void OnFixedUpdate()
    {
        // Asked before the turn check, so the monster is told to stand on every step while this is
        // set.
        if (GameLibrary.isBossChuChang)
        {
            aiSkillHandler.Stand(true);
            return;
        }

        if (!IsItsTurn)
            return;
        // Chosen anew on each turn, so somebody who steps in the way replaces the tower it was
        // attacking.
        TakeTarget(GetAttackTarget(thisCs.TargetRange));
        if (targetCs == null)
            PathFinding();
        else if (thisCs.hpPercent <= 0.5f)
            CastOrStrike();
        else
            aiSkillHandler.NormalAttack();
    }
}
