using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The fight with a guest of the whole town. The server knows how tired it is; each blow of the player's is told to it, and so
/// are those of the neighbours. Company comes when the guest weakens, and again and again for what the player does; as long as it
/// is there the guest is harder to hurt.
/// </summary>
public sealed class SceneChalangeBoss : GuestScene
{
    private const int Nod = 20100;
    private const int UsualSeconds = 180;
    private const int FirstWave = 60, SecondWave = 20, WavePart = 6;
    private const long Armour = 401001200, Force = 401000100, Silence = 401002100;
    private const float ArmourOfOne = 0.05f, ForceOfOne = 10, LastsSeconds = 300;

    /// <summary>So many saplings hush Grandfather Nod.</summary>
    private const int addSilenceMaxCount = 2;

    public static new SceneChalangeBoss? instance;

    private readonly List<WorldBossConfigNode> refeshWBConfig = [];
    private SceneNode? level;
    private float hpCount;
    private bool firstLess60 = true, firstLess20 = true;

    /// <summary>The player went home before the end.</summary>
    public bool IsGivenUp { get; private set; }

    /// <summary>Living company of the guest.</summary>
    public int GetMinTreeMonsterCount() => enemy.Count(static unit => !BattleUtil.IsBoss(unit.CharData));

    public override void StartCD()
    {
        SecondsLeft = Tables.Row<SceneNode>(GameLibrary.dungeonId)?.time_limit is > 0 and var limit ? (int)limit : UsualSeconds;
        BeginCountdown();
    }

    protected override SceneType OwnType => SceneType.WorldBoss;

    public override void InitScene()
    {
        (instance, UIChallengeBossPanelMgr.isInBossScene) = (this, true);
        level = Tables.Row<SceneNode>(GameLibrary.dungeonId);
        var rows = Tables.Rows<WorldBossConfigNode>()
            .Where(row => row.sceneid == level?.SceneId).ToArray();
        var places = rows.Where(static row => row.type == 1).Select(static row => (row.modelPos, row.modelRot)).ToArray();
        // The one who is steered stands in the middle.
        CreateTeam(places is [var left, var middle, .. var others] ? [middle, left, .. others] : places);
        base.InitScene();
        EventManager.Instance.AddListener<Evt_WorldBossSyncHp>(OnSyncBossHp);
        refeshWBConfig.AddRange(rows.Where(static row => row is { type: 0, isrefresh: 1 }));
        foreach (var row in rows.Where(static row => row is { type: 0, isrefresh: 0 }))
            Invite(row);
        if (bossCs == null)
            return;
        bossCs.OnHit += BeAttacked;
        Tell(0);
    }

    /// <summary>Whoever gives up gets nothing; otherwise everything that was done counts, however it ended.</summary>
    public override void WinCondition(bool isWin, bool isBackMajor)
    {
        if (isDungeonsEnd)
            return;
        IsGivenUp = isBackMajor;
        Stop(isWin);
        if (level is not null && GameLibrary.isNetworkVersion)
            ChallengeBossResultMgr.Instance().SendInfo(level.SceneId, isBackMajor ? 0 : 1, GetAllDamage(),
                isBackMajor ? null : playerData.GetHeroList(Global.worldBossFightTeam));
        if (isBackMajor)
        {
            UIChallengeBossPanelMgr.isInBossScene = false;
            Global.backPanelParameter = [UIPanelID.UIExpeditionEnterPanel, 2];
            GoHome();
        }
    }

    protected override void RecordDamage(CharacterState cs, CharacterState? attackCs, float damage)
    {
        base.RecordDamage(cs, attackCs, damage);
        if (cs != bossCs)
            return;
        Tell((int)damage);
        hpCount += damage;
        if (MathF.Floor(100 * hpCount / Math.Max(1, cs.maxHp)) < WavePart || isDungeonsEnd)
            return;
        hpCount = 0;
        if (refeshWBConfig is [var first, ..])
            CreateMonster(first);
    }

    protected override void OnDestroyed()
    {
        EventManager.Instance.RemoveListener<Evt_WorldBossSyncHp>(OnSyncBossHp);
        if (instance == this)
            instance = null;
        base.OnDestroyed();
    }

    private CharacterState? Invite(WorldBossConfigNode row) =>
        Invite(row.modelPos, place => place.PropCreatMonster((int)row.monsterID, row.levlel, 1, 1, ""));

    private void Tell(int damage)
    {
        if (level is not null && GameLibrary.isNetworkVersion)
            WorldBossBattleHandle.Instance.SendSyncHpInfo(level.bigmap_id, damage);
    }

    /// <summary>The server's count, in which the neighbours have their part.</summary>
    private void OnSyncBossHp(Evt_WorldBossSyncHp e)
    {
        if (bossCs.IsStanding())
            bossCs.SetCurrentHp(e.Hp);
    }

    /// <summary>Two waves of company: when the guest is tired, and when it can hardly stand.</summary>
    private void BeAttacked(CharacterState cs)
    {
        var left = (int)MathF.Floor(100f * cs.currentHp / Math.Max(1, cs.maxHp));
        if (left is > SecondWave and < FirstWave && firstLess60)
            firstLess60 = false;
        else if (left < SecondWave && firstLess20)
            firstLess20 = false;
        else
            return;
        foreach (var row in refeshWBConfig)
            CreateMonster(row);
    }

    private void CreateMonster(WorldBossConfigNode row)
    {
        if (Invite(row) is not { } guest)
            return;
        guest.OnDead += _ => ModifyAttributeForBoss();
        ModifyAttributeForBoss();
    }

    /// <summary>
    /// Each of its company makes the guest tougher and stronger. Grandfather Nod keeps quiet before his saplings.
    /// </summary>
    private void ModifyAttributeForBoss()
    {
        if (!bossCs.IsStanding() || isDungeonsEnd)
            return;
        var company = GetMinTreeMonsterCount();
        var armour = Formula.GetAttr(bossCs.CharData?.attrNode?.base_Propers, AttrType.armor);
        Give(Armour, armour * ArmourOfOne * company);
        Give(Force, ForceOfOne * company);
        if (level?.bigmap_id == Nod)
            Give(Silence, company >= addSilenceMaxCount ? 1 : 0);
    }

    /// <summary>A buff that the guest has would only last longer: it makes way for one of the new strength.</summary>
    private void Give(long buff, float strength)
    {
        var buffs = SkillBuffManager.GetInst();
        if (buffs.CharBuffs.TryGetValue(bossCs!, out var known))
            buffs.Strip(bossCs!, known.FindAll(one => one.id == buff));
        if (strength > 0)
            buffs.AddBuffs(strength, buff, LastsSeconds, bossCs!, null, null, 1, true);
    }
}
