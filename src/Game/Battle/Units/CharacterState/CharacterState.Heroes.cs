using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What single heroes do differently: each rule asks first whether it is the unit's.
public sealed partial class CharacterState
{
    private const long AnselsStun = 301002906, PetrasBlast = 301003606, AugustinsUmbrella = 301002504, UmbrellaCloses = 3010025041;

    /// <summary>Ansel's and Petra's blows do more than once in four times.</summary>
    private const float OnceInFour = 0.25f;
    private const float BlastReach = 0.8f, BlastSeconds = 2;

    /// <summary>The next skill is stronger.</summary>
    public bool isStrengthenSkill;

    /// <summary>The next strike of one hero's third skill is worth what he has gathered.</summary>
    public bool isHitPassive;
    public float mPassiveValue;

    /// <summary>Petra's blows may explode.</summary>
    public bool isHuoqiangSkill3Passivity;

    /// <summary>The light with which Ansel skips a blow.</summary>
    private SceneObject? buffGo;

    /// <summary>What Ulla's lost health adds to her strength and speed now.</summary>
    private float addedAttack, addedSpeed;

    /// <summary>One hero's special hit gives a wait back to the player's buttons.</summary>
    public void ResetBtnCD(CharacterState cs)
    {
        if (cs.IsMainHero && SceneBaseManager.instance != null && !GameLibrary.CheckSceneArena())
            FightTouch._instance.Alive()?.ResetBtnCD();
    }

    /// <summary>Which cast in its usual order a skill's place has, counted from the last; 0 for none.</summary>
    public int GetCastIndexBySite(int site)
    {
        var order = (CharData?.attrNode as HeroAttrNode)?.heroNode?.skillOrder?.value;
        var at = order is null ? -1 : order.IndexOf(site);
        return at < 0 ? 0 : order!.Count - at;
    }

    /// <summary>Augustin's umbrella closes by itself, and its button waits again.</summary>
    public void SetSiwangqishiSkill102()
    {
        var rows = GameLibrary.skillNodeList;
        if (rows?.GetValueOrDefault(UmbrellaCloses) is { } closing)
            attack?.Attack(AttackOccasion.Natural, closing, null);
        if (!IsMainHero || rows?.GetValueOrDefault(AugustinsUmbrella) is not { } umbrella || mCurSkillNode is null
            || FightTouch._instance.Alive()?.GetSkillBtn(mCurSkillNode.site) is not { } button)
            return;
        button.SetCd(umbrella.cooling);
        button.StartCd();
    }

    /// <summary>Nettie's kettle has sung long enough.</summary>
    public void SetYMS4State() => pm?.SetSkillAnimator(402);

    /// <summary>Siskin leaps out of sight, and strikes her target a second later.</summary>
    public void SetYinciS4Pos()
    {
        const float seconds = 1;
        var mark = attackTarget != null && emission != null ? emission.ResYinciS4Effect(attackTarget.Object) : null;
        var agent = GetComponent<NavigationAgent>();
        if (attackTarget.IsStanding() && pm != null && agent != null)
        {
            agent.Enabled = false;
            Object.Position = attackTarget.Object.Position with { Y = Object.Position.Y };
        }

        pm?.ReachTarget(false);
        var buffs = SkillBuffManager.GetInst();
        buffs.AddBuffs(0, (long)SkillBuffType.Invincible, seconds, this, this, mCurSkillNode, 1, true);
        buffs.AddBuffs(0, (long)SkillBuffType.Invisible, seconds, this, this, mCurSkillNode, 1, true);
        CDTimer.GetInstance().AddCD(seconds, (_, _) =>
        {
            EffectPool.Instance.Despawn(mark, true);
            if (this == null || isDie)
                return;
            if (agent != null)
                agent.Enabled = true;
            pm?.ReachTarget(true);
            if (emission != null)
                emission.PlayAttackEffect("skill4", attackTarget.Alive()?.Object, null);
        });
    }

    /// <summary>Fenno dashes on through his target, and turns back to it.</summary>
    public IEnumerator SetJSS1Offset(CharacterState target, float time)
    {
        const float speed = 3;
        Face(target);
        pm?.FastMove(Vector3.Normalize(Object.Forward) * time * speed, true);
        yield return Wait.Seconds(time);
        Face(target);
    }

    /// <summary>Rufina's blows in a row make her faster: up to three, each a bit more.</summary>
    private void QuickenByBlow(SkillNode blow, CharacterData worth)
    {
        const int most = 3;
        if (pm is not { } motion || blow.add_state is not [var id, ..])
            return;
        var manager = SkillBuffManager.GetInst();
        var present = manager.GetSkillBuffByCsAndBuffType(this, id);
        motion.mCurAttackTime = present is null ? 1 : Math.Min(most, motion.mCurAttackTime + 1);
        var value = (worth.buff_Damage?.ElementAtOrDefault(0) ?? 0) * motion.mCurAttackTime;
        if (present is not null && present.baseValue < value)
            manager.RemoveCalculateCurTargetProp(this, present);
        manager.AddBuffs(value, id, blow.buff_add_time?.ElementAtOrDefault(0) ?? 0, this, this, blow, worth.lvl, true);
    }

    private void Face(CharacterState target)
    {
        if (target != null)
            Object.FaceTo(target.Object.Position);
    }

    private void AddHeroPassives()
    {
        if (GameLibrary.CheckNeedDeadPassive(mCurMobalId))
            OnDead += DeadPassive;
        if (mCurMobalId != MobaObjectID.None && GameLibrary.CheckSceneMoba())
            OnDead += DeadEffect;
    }

    /// <summary>Nettie's kettle bursts as she falls.</summary>
    private static void DeadPassive(CharacterState cs)
    {
        if (GameLibrary.IsMajorOrYwScene())
            return;
        cs.ResetBtnCD(cs);
        cs.Attack("skill402");
    }

    /// <summary>In matches a fallen hero leaves with a flash.</summary>
    private static void DeadEffect(CharacterState cs)
    {
        if (EffectPool.Instance.Spawn("Effect/Prefabs/Hit/Die", cs.Object.Position, cs.Object.Rotation) is { } flash)
        {
            flash.Active = true;
            EffectPool.Instance.Despawn(flash, 2, true);
        }

        if (cs.redCircle != null)
            cs.redCircle.Active = false;
    }

    /// <summary>A hero whose hits are stronger once in a while.</summary>
    private float StrengthOf(SkillNode skill, CharacterState? attacker) =>
        Cheer.WorthOf(skill, this, attacker) * (attacker.Alive() is { mCurMobalId: MobaObjectID.HeroLanpang, isStrengthenSkill: true } && skill.site == 2 ? 1.5f : 1);

    /// <summary>Skills that help and still show a hit.</summary>
    private static bool ShowsHelp(SkillNode skill, CharacterState? attacker) => attacker != null && (attacker.mCurMobalId, skill.site)
        is (MobaObjectID.HeroShengqi or MobaObjectID.HeroMori, 4) or (MobaObjectID.HeroBaihu or MobaObjectID.HeroShenling, 2);

    /// <summary>What a blow does beyond its damage: Ansel's stun and hurt more, Petra's explode.</summary>
    private float AttackExtraHurt(SkillNode skill, CharacterState attacker, CharacterData worth)
    {
        if (skill.site != 0 || attacker == null)
            return 0;
        if (attacker.mCurMobalId == MobaObjectID.HeroXukong && attacker.isXukongSkill3Passivity && Chance.Value <= OnceInFour)
        {
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Dizzy, 1, this, null, null, 1, true);
            return GameLibrary.skillNodeList?.GetValueOrDefault(AnselsStun)?.GetSkillBattleValue(worth) ?? 0;
        }

        if (attacker.mCurMobalId == MobaObjectID.HeroHuoqiang && attacker.isHuoqiangSkill3Passivity && Chance.Value <= OnceInFour)
            Explode(skill, attacker, worth);
        return 0;
    }

    /// <summary>Hits those around the unit, but not the unit again.</summary>
    private void Explode(SkillNode blow, CharacterState attacker, CharacterData worth)
    {
        if (GameLibrary.skillNodeList?.GetValueOrDefault(PetrasBlast) is not { } row)
            return;
        ShowBlast(attacker, "skill3_1");
        ShowBlast(attacker, "skill3_2");
        var around = new List<Collider>();
        Physics.OverlapSphere(Object.Position, BlastReach, GameLibrary.GetAllLayer, around);
        foreach (var body in around)
        {
            if (body != null && body.GetComponent<CharacterState>() is { } other && other != this && GameLibrary.CheckHitCondition(blow, attacker, other))
                other.HitBy(row, attacker, worth, false, true);
        }
    }

    private void ShowBlast(CharacterState attacker, string name)
    {
        if (attacker.emission == null
            || BattleUtil.AddEffectTo(attacker.emission.GetEffectResourceRoot() + name, emissionPoint.Alive() ?? Object, name, null, attacker) is not { } blast)
            return;
        blast.SetParent(EffectManager.EffectNip);
        blast.Active = true;
        EffectPool.Instance.Despawn(blast, BlastSeconds, true);
    }

    /// <summary>A stun or push while Nettie's kettle sings starts the bang.</summary>
    private void CheckSkillInterrupt(List<SkillBuff> added)
    {
        if (mCurMobalId != MobaObjectID.HeroYingmo || mEffectPos == null
            || !added.Exists(static buff => buff.node is { type: BuffType.control or BuffType.translate }))
            return;
        ResetBtnCD(this);
        pm?.SetSkillAnimator(402);
    }

    /// <summary>The less health Ulla has, the harder and faster she strikes: up to two fifths more.</summary>
    private void CheckHeroSelfBuff()
    {
        const float half = 0.5f, most = 0.4f;
        if (mCurMobalId != MobaObjectID.HeroJunTuan || currentHp <= 0 || CharData is not { } data)
            return;
        var more = Math.Clamp(half - hpPercent, 0, most);
        Raise(AttrType.attack, ref addedAttack);
        Raise(AttrType.attack_speed, ref addedSpeed);

        void Raise(AttrType type, ref float added)
        {
            var next = Formula.GetAttr(data.battleInitAttrs, type) * more;
            Formula.AddAttrWith(ref data.buffAttrs, type, next - added);
            added = next;
        }
    }

    /// <summary>Ansel skips one blow in four.</summary>
    private bool CheckXukongSkill3State()
    {
        if (mCurMobalId != MobaObjectID.HeroXukong || Chance.Value > OnceInFour)
            return false;
        AddStrengthEffect();
        return true;
    }

    private void AddStrengthEffect()
    {
        if (buffGo == null)
        {
            if (emission == null || (buffGo = EffectPool.Instance.Spawn(emission.GetEffectResourceRoot() + "skill3_buff2")) == null)
                return;
            buffGo.SetParent(mHitPoint.Alive() ?? Object);
            (buffGo.LocalPosition, buffGo.LocalAngles, buffGo.LocalScale) = (new Vector3(0, -0.35f, 0), Vector3.Zero, Vector3.One);
        }

        buffGo.Active = false;
        buffGo.Active = true;
    }

    /// <summary>Augustin declines to fall, if his fourth skill is ready: by himself, or by the player's button.</summary>
    private bool CheckShiwangqishiS3State()
    {
        if (mCurMobalId != MobaObjectID.HeroSiwangqishi)
            return false;
        var mind = GetComponent<BasePlayerAI>();
        var isSteered = IsMainHero && !GameLibrary.CheckSceneArena() && mind != null && !mind.Enabled;
        return isSteered ? FightTouch._instance.Alive()?.OnSkill(4) == true : mind != null && CastsByItself(mind, 4);
    }

    private static bool CastsByItself(BasePlayerAI mind, int site)
    {
        if (mind.aiSkillHandler.skillsCDOver.Find(skill => skill.site == site) is not { } ready)
            return false;
        mind.aiSkillHandler.ForcedUseSkill(ready);
        return true;
    }
}
