using System.Globalization;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A fight of three heroes with one large guest, who sees them wherever they are. What everybody does to it is noted, and who
/// falls learns what struck them.
/// </summary>
public abstract class GuestScene : HeroTeamScene
{
    private const float WholeRoom = 100;
    private const string Arrival = "BOSS/Boss_";
    private const int UnitSound = 4;

    /// <summary>Pattern of the places from which the guest and its company come.</summary>
    public SpawnMonster? Spawan;

    /// <summary>What each unit did to the guest and its company, by the number of its row.</summary>
    [NotContent] public Dictionary<long, float> damageList = [];

    public float GetAllDamage() => damageList.Values.Sum();

    /// <summary>
    /// A great skill that the player has kept for the tender spot counts so many times, and is told as a whole. Nobody cheers for
    /// it.
    /// </summary>
    private const float FullHit = 5.5f;

    /// <summary>After so many seconds without another stroke such a skill is over.</summary>
    private const float HitSeconds = 0.7f;
    private const int HitShake = 3;
    private float fullHit;

    protected override bool IsCheeredOn => false;

    public override float WorthOf(CharacterState struck, CharacterState? attacker, SkillNode blow) =>
        struck == bossCs && struck.DamagePercent > 1 && blow.site >= Cheer.FirstGreatSkill && attacker != null
        && attacker == CharacterManager.Steered ? FullHit : 1;

    protected override float SecondsUntilReturn => 1;

    /// <summary>Whoever wants to call a friend back has to keep everybody out of reach for a moment.</summary>
    protected override bool IsQuiet => mCurHero.TrueForAll(static hero => hero.isDie || hero.inBattleTimer <= 0);

    protected override BasePlayerAI MindOf(CharacterState hero) => hero.Object.GetOrAddComponent<Player_WorldBossAI>();

    /// <summary>All heroes fight together, or one at a time.</summary>
    protected virtual DungeonHeroFightType FightType => DungeonHeroFightType.Three;

    /// <summary>Brings the heroes to their places, in the order of the line-up. Those who wait have none.</summary>
    protected void CreateTeam(IReadOnlyList<(Vector3 Place, float Turn)> places)
    {
        (Global.isFB, Global.heroFightType) = (true, FightType);
        CreateTeam();
        foreach (var (hero, (place, turn)) in mCurHero.Take(AreTogether ? mCurHero.Count : 1).Zip(places))
            (hero.Object.Position, hero.Object.Angles) = (place, new Vector3(0, turn, 0));
    }

    /// <summary>Somebody comes to fight at once.</summary>
    protected CharacterState? Invite(Vector3 place, Action<SpawnMonster> make)
    {
        var spot = Spawan != null ? Spawan.Object.Copy(Object).GetComponent<SpawnMonster>()!
            : new SceneObject("Spawn", Object).AddComponent<SpawnMonster>();
        spot.Object.LocalPosition = place;
        spwanList.Add(spot);
        spot.OnCreatMonster += (made, data) =>
        {
            data.sight = WholeRoom;
            var unit = made.GetComponent<CharacterState>()!;
            if (made.GetComponent<BasePlayerAI>() is { } mind)
                mind.targetCs = player;
            if (BattleUtil.IsBoss(data))
            {
                bossCs = unit;
                unit.OnDead += BossOverHandle;
                AudioController.Instance.PlayMusic(0, UnitSound, Arrival + unit.GetMobaName(), player, false);
            }

            // Whoever is caught unawares loses more than the blow is worth.
            unit.OnAttackDmg += (struck, attacker, damage) => RecordDamage(struck, attacker, damage * struck.DamagePercent);
        };
        make(spot);
        return spot.thismCs;
    }

    /// <summary>The server has told how the guest is. Its health only ever gets less here.</summary>
    protected void Lower(double left)
    {
        if (bossCs == null || bossCs.CharData is not { } data || bossCs.isDie || data.finalAttrs[0] <= left
            || bossCs.currentHp <= left)
            return;
        data.finalAttrs[0] = (float)left;
        bossCs.openj((int)left);
        if (GameLibrary.bossBlood.Alive() is { } bar)
            bar.RefreshBlood((int)left, true);
    }

    /// <summary>Everybody stands still, for good.</summary>
    protected void Stop(bool isWin)
    {
        (isDungeonsEnd, isFinish, this.isWin) = (true, true, isWin);
        StopCountdown();
        BossSummonMonsterDead();
        if (isWin)
            PlayersPlayVictoryMov();
        StopTime();
        DisableComponents();
    }

    /// <summary>The guest has fallen asleep.</summary>
    protected virtual void BossOverHandle(CharacterState bCs) => WinCondition(true, false);

    protected virtual void RecordDamage(CharacterState cs, CharacterState? attackCs, float damage)
    {
        if (attackCs.Alive()?.CharData is { } attacker)
            damageList[attacker.id] = damageList.GetValueOrDefault(attacker.id) + damage;
        PlayerToBossDamage.instance.Alive()?.SetPlayerToBossDamageValue((long)damage);
        if (cs.LastBlow is not { } blow || WorthOf(cs, attackCs, blow) == 1)
            return;
        if (fullHit == 0)
            ThirdCamera.Shake(HitShake);
        fullHit += damage;
        CancelCalls(TellFullHit);
        CallLater(TellFullHit, HitSeconds);
    }

    private void TellFullHit()
    {
        CharacterManager.GetOrCreate().ShowTip(string.Format(CultureInfo.InvariantCulture, TI18N.GetLang("FullHit"),
            FerrowUtil.Amount((long)fullHit)));
        fullHit = 0;
    }

    /// <summary>Tells it at once: the others are still fighting.</summary>
    protected override string Explain(CharacterState dead)
    {
        var words = base.Explain(dead);
        if (GetMCurHeroNotDieCount() > 0)
            CharacterManager.GetOrCreate().ShowTip(words);
        return words;
    }
}
