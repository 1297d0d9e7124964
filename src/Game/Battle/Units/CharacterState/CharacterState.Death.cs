using System.Collections;
using System.Numerics;
using BattleCore;
using Harbour.Engine;

namespace Harbour.Game;

// The unit's end: it falls, counts as dead, and leaves nothing behind.
public sealed partial class CharacterState
{
    private const float DeadSeconds = 1, SinkSeconds = 1, SinkSpeed = 0.3f, Shrinks = 0.4f, HeroSeconds = 2;
    private const float BarSeconds = 0.3f, NumberSeconds = 1;

    /// <summary>Seconds for which one lies there whom the server took from a shared map.</summary>
    private const float GoneSeconds = 2.45f;

    /// <summary>Who stands there for longer than this after its end goes cold and grey: nobody should go on striking it.</summary>
    private const float StandsLong = 5, Cold = 0.8f;

    /// <summary>In dungeons plain monsters are sometimes thrown back as they fall.</summary>
    private const float ThrowChance = 0.3f, ThrowStep = 0.2f;
    private const int ThrowSteps = 6, PlainMonster = 2;

    /// <summary>Monsters that do something else than sink: their movement, and seconds until they go.</summary>
    private static readonly Dictionary<string, (int Skill, float Seconds)> LastDeeds = new() { ["gw_042"] = (1, 2), ["gw_296"] = (2, 10) };

    /// <summary>Is too old to fall over: he sits down, dazed, with his face to whoever watches.</summary>
    private const string SitsDown = "boss_038";

    /// <summary>One of those that dies like everybody else, and those that don't fall.</summary>
    private const long DiesPlainly = 202029600;
    private static readonly long[] DontFall = [202029601, 205029600];

    /// <summary>What bursts as it falls does so after so many seconds, and reaches so far.</summary>
    private const float BurstsAfter = 0.5f, BurstReach = 1.9f;

    private const string LeavesAnother = "gw_006";
    private const float OpenSeconds = 1;

    /// <summary>Nobody comes out of this one any more.</summary>
    private bool isLast;

    /// <summary>Its end has begun: nothing reaches it any more, though it doesn't count as dead yet.</summary>
    private bool isDying;

    /// <summary>Its end begins. It falls, counts as dead a moment later, and leaves.</summary>
    /// <param name="isStopSink">The body doesn't sink.</param>
    public void HandleDieLogic(CharacterState? attacker, bool isStopSink)
    {
        if (isDie || isDying)
            return;
        isDying = true;
        StartRoutine(Fall(attacker, isStopSink));
    }

    /// <summary>The server says that this one of a shared map has died.</summary>
    public void DeleteMonster()
    {
        DeleteHpAndHud(BarSeconds, NumberSeconds);
        CallLater(Leave, GoneSeconds);
    }

    /// <summary>Stops or wakes what thinks for the unit.</summary>
    public void DisableScripts(bool enable)
    {
        if (GetComponent<BasePlayerAI>() is { } mind)
            mind.Enabled = enable;
        if (GetComponent<BullockCarts>() is { } cart)
            cart.Enabled = enable;
    }

    /// <summary>Nobody meets it or walks around it any more.</summary>
    public void DisableComponents()
    {
        if (pm is not { isRiding: true })
        {
            if (cc is { } capsule)
                capsule.Enabled = false;
            if (GetComponent<NavigationAgent>() is { } agent)
                agent.Enabled = false;
        }

        DisableScripts(false);
    }

    /// <summary>Leaves nothing of a battle in the unit's record. Its buffs have to be gone before.</summary>
    public void ClearBattleData()
    {
        if (CharData is { } data)
            Array.Clear(data.buffAttrs);
    }

    private IEnumerator Fall(CharacterState? attacker, bool isStopSink)
    {
        if (!isNetworking && Array.IndexOf(DontFall, CharData?.id ?? 0) < 0 && GetComponent<Boss_AI>() is not { StaysDown: true } && GetComponent<FliesOff>() == null)
        {
            pm?.Die();
            ThrowDown(attacker);
        }

        if (CharData?.attrNode?.types == PlainMonster && SceneManage.Instance.SceneType == EnumSceneType.Dungeons && Chance.Value <= ThrowChance)
            yield return KnockBack();
        var seconds = DeadSeconds;
        if (CharData?.id != DiesPlainly && LastDeeds.TryGetValue(GetMobaName(), out var last))
        {
            pm?.SetSkillAnimator(last.Skill);
            (seconds, isStopSink) = (last.Seconds, true);
            if (StoryRules.IsEarlyOrdinary && CharacterManager.Steered is { } hero)
                CallLater(() => BurstAmongFoes(hero), BurstsAfter);
        }

        isDie = true;
        GetComponent<ModelRenderer>().Alive()?.Contour = Colour.Clear; // nobody's foe any more
        EditorEvent_EnityDied.GetPtr().Set(EditorID, GetID()).Raise(EditorID);
        EntityDieEvent.GetPtr().Set(GetID(), attacker.Alive()?.GetID() ?? 0).Raise(GetID());
        ReplayElementBase.Recorded(this)?.OnDeath(attacker);
        DeleteHpAndHud(BarSeconds, NumberSeconds);
        if (BattleUtil.IsHeroTarget(this))
            CallLater(SetHeroDeathEffect, HeroSeconds);
        else if (!isNetworking && state != Modestatus.Tower)
            StartRoutine(HandleBodySinking(seconds, SinkSeconds, isStopSink));
        OnDead?.Invoke(this);
        if (attacker != null && attacker.IsMainHero && !attacker.isDie)
            OnFuWangDead?.Invoke(attacker);
        DisableComponents();
        SkillBuffManager.GetInst().ClearBuffsFrom(this);
        if (GetMobaName() == LeavesAnother && !isLast && CharData is MonsterData data)
            Open(data, Object.Parent, Object.Position);
    }

    /// <summary>While somebody steers it throws its own, too, and one sets off the next.</summary>
    private void BurstAmongFoes(CharacterState hero)
    {
        foreach (var foe in BattleUtil.FoesNear(Object.Position, BurstReach).Where(foe => foe != this).ToArray())
            Rolling.Strike(foe, hero, Rolling.Bowled, Object.Position);
    }

    /// <summary>Another of its kind was in it, and takes its place a second later.</summary>
    private static void Open(MonsterData outer, SceneObject? parent, Vector3 place) => CDTimer.GetInstance().AddCD(OpenSeconds, (_, _) =>
    {
        var data = new MonsterData(outer.id, outer.lvl) { groupIndex = outer.groupIndex, lvlRate = outer.lvlRate, state = Modestatus.Monster };
        if (parent == null || SceneBaseManager.instance.Alive()?.CreateBattleMonster(data, parent, true) is not { } inner)
            return;
        inner.isLast = true;
        inner.Object.Position = place;
        if (inner.GetComponent<BasePlayerAI>() == null)
            inner.Object.AddComponent<Monster_AI>();
        Resource.CreateByPool("shuaxin2", parent, inner.Object.LocalPosition, "Effect/Prefabs/NPC/shuaxin/");
    });

    private IEnumerator KnockBack()
    {
        for (var i = 0; i < ThrowSteps; i++)
        {
            yield return Wait.FixedStep;
            Object.Position -= Vector3.Normalize(Object.Forward) * ThrowStep;
        }
    }

    private IEnumerator HandleBodySinking(float dieTime, float sinkTime, bool isStopSinking)
    {
        if (dieTime > StandsLong)
            SetCold(Cold);
        yield return Wait.Seconds(dieTime);
        while (SceneBaseManager.instance.Alive()?.Keeps(this) == true)
            yield return null;
        var isGoing = false;
        for (var left = sinkTime; left > 0; left -= Time.Delta)
        {
            if (!isGoing && left <= Shrinks)
            {
                isGoing = true;
                Leave(Shrinks);
            }

            if (!isStopSinking)
                Object.Position -= new Vector3(0, SinkSpeed * Time.Delta, 0);
            yield return null;
        }

        if (dieTime > StandsLong)
            SetCold(0); // the next of its kind may get this body
        EffectPool.Instance.Despawn(Object, true);
    }

    private void SetCold(float share)
    {
        foreach (var skin in GetSkins())
        {
            if (skin != null)
                skin.Stone = share;
        }
    }

    private void Leave() => EffectPool.Instance.Despawn(Object, true);
}
