using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Brings a hero of the line-up into the fight for one skill, beside whom its own hero is after.</summary>
public sealed class SummonHero : Component
{
    private const string LeaveEffect = "Effect/Prefabs/Item/ZhaoHuan_01";
    private const float UsualSeconds = 2, LeaveSeconds = 2, StrikesWithin = 3;
    private const float BesideTarget = 0.42f, BeforeCaller = 1.5f, CloseToCaller = 0.5f;

    /// <summary>Room between two bodies, so that nobody lands inside a large foe.</summary>
    private const float Gap = 0.3f;
    private const int FirmStand = 59;

    /// <summary>What skips ahead comes down hardest at the end of its way, this share of its reach: there the target is to stand, not before it.</summary>
    private const float LastLanding = 0.8f;

    private HeroData? curSummonHeroData;
    private HeroSkillData? summonSkillData;
    private int summonIndex;

    /// <summary>They come at once, and a strip beside the fight says who it is.</summary>
    /// <param name="index">The button that called, or -1.</param>
    public void Summon(HeroData hero, int index)
    {
        (curSummonHeroData, summonIndex) = (hero, index);
        summonSkillData = HeroAttributeData.Instance.GetSkillIconName(hero).ElementAtOrDefault(hero.summonHeroSkillIndex - 1);
        var words = SceneBaseManager.instance.Alive()?.AnnouncementOf(index) ?? $"{hero.node?.name()}: {summonSkillData?.skillName}";
        EventManager.Instance.Trigger(new Evt_PlaySummonHeroUI("Texture/SummonPaint/" + hero.heroSkin?.zhaohuanPng, words));
        ShowSummonSkillTips();
        OnSummonHero();
        if (GetComponent<CharacterState>() is { } caller && caller == CharacterManager.Steered)
            SceneBaseManager.LetGuestWait(Math.Min(SecondsOf(hero), StrikesWithin));
    }

    /// <summary>The screen counts what the guest does.</summary>
    public void ShowSummonSkillTips() =>
        EventManager.Instance.Trigger(new Evt_SummonSkillTipUIInOut(true, SecondsOf(curSummonHeroData), summonIndex));

    /// <summary>The guest stands there and casts.</summary>
    public void OnSummonHero()
    {
        if (curSummonHeroData is not { } hero || GetComponent<CharacterState>() is not { isDie: false } caller)
            return;
        var place = SceneBaseManager.instance.Alive()?.Object ?? Object.Parent;
        var model = Resource.CreatePlayerCharacter(hero, place);
        if (model != null)
            model.Position = Object.Position;
        if (BattleUtil.AddMoveComponents(model, BattleUtil.GetModelNode(hero), true) is not { } guest)
            return;
        (caller.Summon, guest.Master) = (guest, caller);
        (hero.groupIndex, hero.state) = (caller.groupIndex, Modestatus.SummonHero);
        guest.InitData(hero);
        (guest.heroId, guest.Invincible) = (hero.id, true);
        (guest.pm!.nav.Avoidance, guest.pm.nav.Priority) = (Avoidance.None, FirmStand);
        PlaceGuest(guest, caller);
        var mind = guest.Object.AddComponent<SummonHeroAI>();
        var (index, since, mayMiss) = (summonIndex, Time.Seconds, StoryRules.IsStory && caller == CharacterManager.Steered && !SceneBaseManager.GuestTakesCalled);
        var isAlone = guest.attackTarget == null; // nobody was left to fight
        (mind.OnHeroDisappear, mind.target) = (Leave, guest.attackTarget);

        void Leave(SceneObject body)
        {
            OnHeroDisappear(body);
            if (mayMiss && GameLibrary.GetCurrentSkillNodeByCs(guest, hero.summonHeroSkillIndex) is { } skill && (isAlone && !skill.IsRestore() || CharacterManager.IsOnlyForFoes(skill)) && !guest.HasMetSince(skill.site, since))
                FightTouch.OfferCall(index);
        }
    }

    /// <summary>Seconds that a called hero stays: each of their skills has its own.</summary>
    public static float SecondsOf(HeroData? hero) =>
        hero?.node?.summontime?.value?.ElementAtOrDefault(hero.summonHeroSkillIndex - 1) is > 0 and var seconds ? seconds : UsualSeconds;

    private void PlaceGuest(CharacterState guest, CharacterState caller)
    {
        var body = guest.Object;
        if (CharacterManager.CalledFor(caller) is { } target)
        {
            var distance = Math.Max(BesideTarget, GameLibrary.GetExtendDis(target) + Gap);
            if (caller == CharacterManager.Steered && GameLibrary.GetCurrentSkillNodeByCs(guest, curSummonHeroData!.summonHeroSkillIndex) is { skill_type: SkillCastType.BounceForward } skips)
                distance = Math.Max(distance, skips.dist * LastLanding);
            Stand(target.Object.Position + Vector3.Transform(new Vector3(0, 0, distance), Maths.Turn(Chance.Range(0, 360), Vector3.UnitY)));
            body.FaceTo(target.Object.Position);
            guest.SetAttackTargetTo(target);
        }
        else
        {
            Stand(Object.Position + Object.Forward * BeforeCaller);
            body.Rotation = Object.Rotation;
        }

        // These two help who stands right before them.
        if (guest.mCurMobalId is not (MobaObjectID.HeroShengqi or MobaObjectID.HeroXiaolu))
            return;
        Stand(Object.Position + Object.Forward * CloseToCaller);
        body.FaceTo(Object.Position);

        void Stand(Vector3 where)
        {
            body.Position = where;
            body.Position = BattleUtil.GetNearestNavPos(body, 1);
        }
    }

    private static void OnHeroDisappear(SceneObject guest)
    {
        if (EffectBase.IsFightOver)
            return; // one sees how the guest falls, and nobody leave
        var foot = guest.GetComponent<ModelRenderer>() is { } body ? body.Foot : guest.Position;
        if (EffectPool.Instance.Spawn(LeaveEffect, foot, Quaternion.Identity, EffectManager.EffectNip) is { } effect)
            EffectPool.Instance.Despawn(effect, LeaveSeconds, true);
    }
}
