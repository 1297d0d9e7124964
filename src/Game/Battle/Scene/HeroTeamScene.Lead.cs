using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// In the story friends follow a lead: what their player does decides how much they do.
public abstract partial class HeroTeamScene
{
    /// <summary>What friends' blows count beside a player who steers: in the first chapter, in the second, and later.</summary>
    private const float Help = 0.5f, MoreHelp = 0.75f, Led = 1.25f;

    /// <summary>Beside somebody who has only struck on one spot for so many seconds of fighting they are little more than company, and that hero's own hands grow heavy.</summary>
    private const float LeadSeconds = 8, Company = 0.15f, Heavy = 80, HeavySeconds = 1, BeforeFoes = 4;

    /// <summary>In the first three levels striking is enough; other kinds of battle have their own rules.</summary>
    private const int FirstToLead = 107, FirstChapters = 300, AfterStory = 10000;

    /// <summary>The skills with which a player uses a boss's tender spot, and the row that says what it gives the team.</summary>
    private const int FirstGreatSkill = 3, Cheers = 306000004;

    private float unledTime, heavyAt;
    private bool isLed = true;

    /// <summary>The player uses a skill.</summary>
    public void NoteLead() => unledTime = 0;

    /// <summary>The player walks: that counts before a foe.</summary>
    public void NoteStep()
    {
        if (IsBeforeFoes)
            NoteLead();
    }

    private bool IsBeforeFoes => Steered.Alive() is { } hero && enemy.Exists(foe => foe != null && !foe.isDie && BattleUtil.ReachPos(hero.Object.Position, foe.Object.Position, BeforeFoes));

    public override void AddCs(CharacterState cs)
    {
        base.AddCs(cs);
        if (GameLibrary.dungeonId < AfterStory && cs.groupIndex != CharacterManager.playerGroupIndex && BattleUtil.IsBoss(cs.CharData))
            cs.OnDamageBy += LookForChance;
    }

    private void ShareForce(bool isAuto)
    {
        var help = isAuto ? 1 : HelpIn(GameLibrary.dungeonId);
        foreach (var hero in mCurHero)
            hero.Force = hero == Steered ? (1, 1) : (help, help);
    }

    /// <summary>In the ordinary levels of the first two chapters friends help, and whom the player steers wins.</summary>
    private float HelpIn(int level) => level switch
    {
        >= AfterStory => 1,
        >= FirstToLead when !isLed => Company,
        > FirstChapters => Led,
        _ when level % 2 == 0 => 1,
        > 100 and < 120 => Help,
        > 200 and < 220 => MoreHelp,
        _ => 1,
    };

    private void LookForLead()
    {
        if (GameLibrary.autoMode)
            NoteLead();
        else if (SteeringKeys.Way != Vector2.Zero)
            NoteStep();
        else if (IsBeforeFoes)
            unledTime += Time.Delta;
        if (isLed != unledTime < LeadSeconds)
        {
            isLed = !isLed;
            ShareForce(!CharacterManager.IsSteered);
        }

        if (isLed || !CharacterManager.IsSteered || GameLibrary.dungeonId is < FirstToLead or >= AfterStory || Time.Seconds < heavyAt + HeavySeconds / 2)
            return;
        heavyAt = Time.Seconds;
        SkillBuffManager.GetInst().AddBuffs(Heavy, (long)SkillBuffType.ReduceAtkSpeed, HeavySeconds, Steered!, null, null, 0, false);
    }

    /// <summary>A great skill that the player has kept for a boss's tender spot cheers everybody on.</summary>
    private void LookForChance(CharacterState boss, CharacterState? attacker)
    {
        if (boss.DamagePercent <= 1 || boss.LastBlow is not { site: >= FirstGreatSkill } || attacker.Alive() is not { } hero || hero != Steered || !CharacterManager.IsSteered
            || AISkillHandler.GetNode(Cheers) is not { add_state: [var cheer, ..] } row)
            return;
        var (buffs, strength) = (SkillBuffManager.GetInst(), row.GetBuffBattleValue(0, hero.CharData!));
        foreach (var friend in mCurHero.Where(static friend => !friend.isDie))
        {
            if (buffs.GetSkillBuffByCsAndBuffType(friend, cheer) is { } weaker && weaker.baseValue < strength)
                buffs.RemoveBuffFrom(weaker, friend); // a pet's, which would only last longer
            buffs.AddBuffs(strength, cheer, row.buff_add_time![0], friend, null, null, 0, false);
        }
    }
}
