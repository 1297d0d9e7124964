using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// How a blow looks: bodies halt and give way, and the last one throws them. One sees it; the rules don't.
public sealed partial class CharacterState
{
    /// <summary>How far a blow throws a body of usual height, and the player's own hero, who feels a guest's. Whoever strikes from nearer than the reach has met it with the weapon.</summary>
    private const float Throw = 0.5f, HeroThrow = 0.1f, SwingThrow = 0.35f, UsualHeight = 1.3f, ArmsReach = 2;

    /// <summary>How high a blow throws somebody for each weight above a plain one's. Small ones hop at each blow of the player's own hero, and fly further: at their size one would hardly see it.</summary>
    private const float Up = 0.34f, Hop = 0.4f, Smallest = 0.6f;

    /// <summary>A guest is too heavy to fly: for each weight a blow drives him back so far, and no further than this.</summary>
    private const float Drives = 0.42f, MostDriven = 1, DrivenByShots = 0.3f;

    /// <summary>Wherever he stands, lies or sits, and whatever he is about, it presses him flat by this share for each weight, and at most; friends' blows hardly do. So much longer than anybody else he halts there, and the hero with him.</summary>
    private const float Presses = 0.24f, MostPressed = 0.4f, HaltsOnGuest = 1.5f;

    /// <summary>Who lies where a joke has left them isn't thrown out of it.</summary>
    internal bool StaysPut { get; set; }

    /// <summary>So much of it they are thrown all the same: a guest more, and he bounces so high for each weight above a plain blow's, as he has nothing to stand on.</summary>
    private const float Quivers = 0.2f, GuestQuivers = 0.6f, Bounces = 0.16f;

    /// <summary>How far the last blow throws somebody: anybody's, and a usual one of the player's own hero. One follows whom one has struck.</summary>
    private const float LastThrow = 1.15f, OwnLastThrow = 1.9f;

    /// <summary>So much of the last flight of a wave is slow.</summary>
    internal const float LastOfWave = 0.2f;

    /// <summary>For how much longer than the halt a bright line stands around whoever the player's own hero strikes, and around the hero when they are struck.</summary>
    private const float RimAfter = 0.05f;

    /// <summary>
    /// How much one sees of friends' blows, of a plain one, of a plain critical one, of the last in a row, of a skill, of a great skill, and how much more of any on somebody who is open.
    /// Plain ones are quiet, so that the end of a row is an event.
    /// </summary>
    private const float OfFriends = 0.22f, Plain = 0.7f, Lucky = 1.1f, Last = 1.9f, Hard = 1.8f, Great = 2.8f, OnOpen = 1.2f, OffGuard = 1.6f;

    /// <summary>At a guest one sees what has come of a blow, and not which of the row it was: so much of one that comes at the right moment, at least.</summary>
    private const float AtMoment = 1.25f;

    /// <summary>How much less or more one sees of a blow that counts for little or much here, at most.</summary>
    private const float Feeble = 0.75f, Fuller = 1.35f;
    private float lastWorth = 1;

    /// <summary>What one sees of a skill's next strike on the same body, if it comes so soon.</summary>
    private const float Again = 0.5f, Beats = 1.3f;
    private SkillNode? beat;
    private float beatAt;

    /// <summary>How long a plain blow halts both bodies, and the longest that any does; whoever strikes swings on after so long.</summary>
    internal const float Halt = 0.07f;
    private const float LongestHalt = 0.2f, GoesOn = 0.1f;

    /// <summary>Whom one blow meets together fly one after another, so much later each, at most so much: one sees bodies, not a heap.</summary>
    private const float Next = 0.035f, LastOfAll = 0.18f;
    private float metAt = float.NegativeInfinity;
    private int met;

    /// <summary>How far the player's own hard blows push the picture along, in paces.</summary>
    private const float Push = 0.05f, MarkPush = 0.12f;

    /// <summary>How much nearer the picture jumps with a hard blow and with a great skill, for a moment.</summary>
    private const float Kick = 0.12f, GreatKick = 0.22f;

    /// <summary>How far the player's own hard blows bend the grass, and how strongly, for each weight.</summary>
    private const float Gust = 1.9f, GustBends = 0.42f;

    private const string OpenHit = "Effect/Prefabs/Hit/Shards";

    /// <summary>A weapon flies back from somebody.</summary>
    internal const string Blocked = "Effect/Prefabs/Hit/Blocked";
    private const float FlashOver = 0.8f;

    /// <summary>Of all whom one blow meets, one shows that it was more, or less, than a plain one.</summary>
    private const float OneBlow = 0.05f;
    private float toldMoreAt = float.NegativeInfinity;

    /// <summary>How soon the next stroke of a skill may leave another trace on the ground.</summary>
    private const float BetweenTraces = 0.25f;
    private float leftTraceAt = float.NegativeInfinity;

    /// <summary>So long somebody large doesn't reel again, and anybody stands firm after they have reeled or flinched.</summary>
    private const float Steady = 2.4f, Reels = 0.9f, Firm = 0.6f;
    private float steadyUntil, reelsAgainAt;

    /// <summary>A guest's trunk does only so much of it: one looks from above, and is to see his face, not his hat.</summary>
    private const float ShowsFace = 0.3f;
    private const string Thrown = "fly";

    /// <summary>So long before they land they stretch their feet out for the ground.</summary>
    private const float FeetFirst = 0.14f;
    private float landsAt = float.NegativeInfinity;

    /// <summary>Marked ground has thrown them up, and one sees them fly: whatever they begin meanwhile is seen once they have landed.</summary>
    public bool IsThrownOff => Time.Seconds < landsAt;

    /// <summary>When whoever falls lies there, and how strongly the picture shakes when a boss does.</summary>
    private const float FallSeconds = 0.4f;
    private const int HeavyFall = 6, Puffs = 6;
    private const float LandingDust = 0.7f, HeelsDust = 1;
    private const float Large = 1.3f;
    private const string FallEffect = "Effect/Prefabs/Monster/fall";

    /// <summary>For the rules whoever holds a beam is ready for other things long before their movement ends.</summary>
    internal bool IsAtGreatSkill => mCurSkillStatus == SkillStatus.skill4 || GetComponent<Animator>().Alive()?.Current().Is(AnimatorHelper.skill04) == true;

    /// <summary>Whose health lies on top of the screen: one reads in their body what comes next, so they only pale.</summary>
    internal bool IsWatched => state == Modestatus.Boss || GameLibrary.bossBlood.Alive() is { } bar && bar.Boss == this;

    /// <summary>How much one sees of a blow on this unit.</summary>
    private float WeightOf(CharacterState attacker, SkillNode blow, bool isCritical)
    {
        if (EffectBase.SideOf(attacker) == EffectSide.Friend) // while the player's hero strikes it is their blow that one sees land; otherwise something follows from a friend's, too
            return IsWatched && CharacterManager.playerCS.Alive() is not { mCurSkillStatus: >= SkillStatus.attack1 and <= SkillStatus.skill4 } ? Plain : OfFriends;
        var weight = (blow.site >= Cheer.FirstGreatSkill ? Great : blow.site != 0 ? Hard : blow.IsLastOfRow ? Last : isCritical ? Lucky : Plain) * Math.Clamp(lastWorth, Feeble, Fuller);
        if (!attacker.IsMainHero)
            return weight;
        if (OwnHealth != null)
            weight = Grade == BlowGrade.Great ? Math.Max(weight, AtMoment) : blow.site == 0 ? Math.Min(weight, blow.IsLastOfRow ? Lucky : Plain) : weight;
        return Grade == BlowGrade.Great ? weight * (IsOffGuard ? OffGuard : OnOpen) : weight;
    }

    /// <summary>Both bodies halt where the weapon arrives, and whoever is struck is thrown back a little. A hard blow of the player's own hero moves the picture, too.</summary>
    private void ShakeBy(CharacterState attacker, SkillNode blow, bool isCritical)
    {
        if (IsWastedBy(attacker))
        {
            Rebound(attacker!);
            return;
        }

        if (attacker == null || state == Modestatus.Tower || IsThrownOff || SceneBaseManager.IsCarried(attacker.Object) && SceneBaseManager.IsCarried(Object))
            return; // nobody throws those off on whose back they stand
        var way = BattleUtil.Flat(Object.Position - attacker.Object.Position);
        var far = way.Length();
        if (far < 0.01f)
            return;
        way /= far;
        var weight = Math.Min(WeightOf(attacker, blow, isCritical), IsAgain(blow) ? Again : float.MaxValue);
        var halt = weight <= Again ? 0 : Math.Min(Halt * weight * (IsWatched && attacker.IsMainHero ? HaltsOnGuest : 1), LongestHalt);
        if (IsMainHero)
        {
            ShakeHero(attacker, blow, way, halt);
            return;
        }

        var isOwn = attacker.IsMainHero;
        var isSmall = isOwn && state == Modestatus.Monster;
        var size = Math.Max(isSmall ? Smallest : 1, ThirdCamera.HeightOf(Object) / UsualHeight);
        var (thrown, up) = IsWatched ? DrivenBy(weight, isOwn, far >= ArmsReach * size) : ThrownBy(way, weight, size, isSmall);
        var wait = weight > Again && !IsWatched ? attacker.WaitsForOthers() : 0;
        var (lands, flies) = (0f, IsWatched ? default : Bodies.WithinPicture(this, way * (thrown / size)));
        foreach (var skin in skins)
            lands = (IsWatched ? skin.Alive()?.Stagger(way * thrown, halt, Math.Min(Presses * (isOwn ? weight : OfFriends), MostPressed), up) : skin.Alive()?.Shake(flies, halt + wait, up)) ?? lands;
        if (IsWatched && isOwn && weight > Again && !Floats)
            Answer(attacker, blow, way, weight);
        if (weight >= Hard && state == Modestatus.Boss && !IsOpen)
            Stagger();
        else if (state != Modestatus.Boss ? !IsFriendsHelp(attacker) : attacker.IsMainHero && !IsOpen)
            Recoil("flinch");
        if (!attacker.IsMainHero)
            return;
        if (wait == 0 || attacker.attackTarget == this)
            Rim(halt + wait);
        TellOf(attacker, blow, way, weight);
        if (weight > Lucky && state == Modestatus.Monster || weight > Again && IsWatched && !StaysPut)
            CallLater(Land, lands);
        if (far >= ArmsReach * size || attacker.IsThrownOff)
            return;
        foreach (var skin in attacker.skins)
            skin.Alive()?.Shake(Vector3.Zero, Math.Min(halt, GoesOn));
    }

    /// <summary>So far and so high a blow throws somebody, at usual height.</summary>
    private (float Far, float Up) ThrownBy(Vector3 way, float weight, float size, bool isSmall)
    {
        var far = Throw * weight;
        if (Navigation.Surface != null && Navigation.Ray(Object.Position, Object.Position + way * (far / size), out var edge))
            far = Math.Min(far, BattleUtil.V3ToV2Dis(Object.Position, edge.Position) * size); // nobody comes back from over the sea: they bounce off its rim
        return StaysPut ? (far * Quivers, 0) : (far, Math.Max(isSmall && weight > Again ? Hop : 0, weight - 1) * Up / size);
    }

    /// <summary>So far it drives a guest, and so high he bounces.</summary>
    /// <param name="isShot">The next shots fly to where he stands: nobody goes after him.</param>
    private (float Far, float Up) DrivenBy(float weight, bool isOwn, bool isShot)
    {
        var far = Math.Min(Drives * weight, MostDriven) * (isShot ? DrivenByShots : 1);
        if (Floats)
            return (0, isOwn ? weight * Bounces : 0);
        if (GetComponent<Boss_AI>().Alive() is { HoldsHisGround: true })
            return (0, 0);
        return !StaysPut ? (far, 0) : isOwn ? (far * GuestQuivers, Math.Max(0, weight - 1) * Bounces) : (far * Quivers, 0);
    }

    /// <summary>A guest right over his place bobs there, and isn't swung off it.</summary>
    private bool Floats => StaysPut && IsWatched && SceneBaseManager.IsCarried(Object);

    /// <summary>How slowly the largest guests swing back from a blow.</summary>
    private const float Slowest = 0.6f;

    /// <summary>One sees each blow of a row arrive at a guest, and that it is another one, whatever he is about.</summary>
    private void Answer(CharacterState hero, SkillNode blow, Vector3 way, float weight)
    {
        var how = blow.site != 0 || blow.IsLastOfRow ? Engine.Answer.Tips : blow.spell_motion == "attack2" ? Engine.Answer.Sinks : Engine.Answer.Turns;
        var swing = hero.GetComponent<ModelRenderer>().Alive()?.Swing ?? default;
        var pace = Math.Clamp(MathF.Sqrt(UsualHeight / ThirdCamera.HeightOf(Object)), Slowest, 1);
        foreach (var skin in skins)
            skin.Alive()?.Answer(how, way, swing, weight / Plain, pace);
    }

    /// <summary>So much longer whom its blow meets now stands there, struck, than the first whom it has met.</summary>
    private float WaitsForOthers()
    {
        if (Time.Seconds - metAt is < 0 or >= OneBlow)
            (metAt, met) = (Time.Seconds, 0);
        return Math.Min(met++ * Next, LastOfAll);
    }

    /// <summary>Whom one steers stays where one has put them, on their own arrow: marked ground throws them straight up, unless they brace themselves for their great skill.</summary>
    private void ShakeHero(CharacterState attacker, SkillNode blow, Vector3 way, float halt)
    {
        if (blow.alertedType != 0 && !IsAtGreatSkill)
        {
            BowlOver(way);
            return;
        }

        var isSwing = attacker.GetComponent<Boss_AI>() is { IsSwinging: true };
        halt = isSwing ? Halt * Hard : halt;
        var thrown = (isSwing ? SwingThrow : HeroThrow) / Math.Max(1, ThirdCamera.HeightOf(Object) / UsualHeight);
        foreach (var skin in skins)
            skin.Alive()?.Shake(way * thrown, halt);
        if (!IsFriendsHelp(attacker))
            Recoil("flinch");
        if (isSwing)
            ThirdCamera.instance.Alive()?.Push(way * MarkPush, Kick);
        Rim(halt);
    }

    /// <summary>Marked ground, or whatever a guest's own game has done to them, presses the player's hero flat and throws them up.</summary>
    /// <param name="way">Away from what did it.</param>
    /// <param name="flat">So long they are pressed down: what is large is seen to be heavy.</param>
    internal void BowlOver(Vector3 way, float flat = Halt)
    {
        if (IsThrownOff || mLogicStateController is { State: LogicStateController.EBattleState.EHitFly })
            return;
        var lands = 0f;
        foreach (var skin in skins)
            lands = skin.Alive()?.Toss(way, flat) ?? lands;
        ThrowOff(lands);
        ThirdCamera.instance.Alive()?.Push(way * MarkPush, Kick);
        Rim(flat);
    }

    private void Rim(float halt)
    {
        foreach (var skin in skins)
            skin.Alive()?.Rim(halt + RimAfter);
    }

    /// <summary>A friend strikes whom the player's hero fights: they flash and flinch for the hero's blows, so that one sees which landed.</summary>
    private bool IsFriendsHelp(CharacterState? attacker) =>
        EffectBase.SideOf(attacker) == EffectSide.Friend && (IsWatched || CharacterManager.playerCS.Alive()?.attackTarget == this);

    /// <summary>A skill that strikes somebody again and again is felt the first time: later beats only tick.</summary>
    private bool IsAgain(SkillNode blow)
    {
        var isAgain = blow.site != 0 && blow == beat && Time.Seconds - beatAt is >= 0 and < Beats;
        (beat, beatAt) = (blow, Time.Seconds);
        return isAgain;
    }

    /// <summary>What a blow of the player's own hero does besides: to the picture, the ground, and the grass.</summary>
    private void TellOf(CharacterState hero, SkillNode blow, Vector3 way, float weight)
    {
        if (Grade == BlowGrade.Great)
            FlashOverHit(OpenHit, hero);
        if (weight <= Lucky)
            return;
        ThirdCamera.instance.Alive()?.Push(way * (Push * weight), weight >= Great ? GreatKick : Kick);
        Scenery.Current.Blast(Object.Position, Gust * weight, GustBends * weight);
        Bystanders.Feel(Object.Position);
        if (blow.site == 0 || Time.Seconds - hero.leftTraceAt is >= 0 and < BetweenTraces)
            return;
        hero.leftTraceAt = Time.Seconds;
        hero.emission.Alive()?.LeaveTrace(Object.Position);
    }

    /// <summary>What the player's hero has sent at them arrives, and bursts on them as the skill that sent it.</summary>
    internal void FeelFrom(CharacterState hero)
    {
        if (hero.mCurSkillNode is not { } blow)
            return;
        ShowHit(blow, hero);
        ShakeBy(hero, blow, isCritical: false);
    }

    /// <summary>A blow of the player's hero has met them, and nothing could harm them.</summary>
    public event Action<CharacterState>? Glanced;

    /// <summary>Nothing can harm them now, but they feel that the player's hero has struck them.</summary>
    private void GlanceOff(CharacterState? attacker, SkillNode blow)
    {
        if (isDie || isDying || UIFubenTaskDialogue.IsOpen || state is not (Modestatus.Monster or Modestatus.Boss) || attacker.Alive() is not { IsMainHero: true } hero || hero.groupIndex == groupIndex
            || GetComponent<ModelRenderer>() is { Enabled: false }) // nobody strikes what they don't see
            return;
        Glanced?.Invoke(hero);
        var turn = GetComponent<Boss_AI>()?.Turn;
        if (turn?.CountsFor(hero) == true || blow.site != 0 && !SceneBaseManager.GuestTakesBlows && SceneBaseManager.GuestTakesSkills)
        {
            Grade = BlowGrade.Great; // it is the answer to his game
            ShowHit(blow, hero);
            ShakeBy(hero, blow, isCritical: false);
        }
        else if (turn is { TakesBlows: true } && !turn.IsInVain(hero))
        {
            Grade = BlowGrade.Good;
            Scratch(hero, blow, isSeen: true); // it was for something else, which is on its way to him
        }
        else
        {
            RingNow(hero, blow);
        }
    }

    /// <summary>In a guest's own game a blow counts from when it begins: one sees and hears what it does as the weapon arrives.</summary>
    internal void AsItLands(CharacterState? hero, Action shown)
    {
        if (hero.Alive() is { IsMainHero: true, mCurSkillStatus: >= SkillStatus.attack1 and < SkillStatus.skill1, animatorSystem.LandsIn: > 0 and var wait })
            CallLater(shown, wait);
        else
            shown();
    }

    /// <summary>In so many seconds the blow under way lands, or the one that is about to begin.</summary>
    internal float LandsWithin(float most) => animatorSystem.Alive() is { LandsIn: > 0 and var soon } ? MathF.Min(soon, most) : most;

    /// <summary>What they do is seen as what it is: they kick a ball, and push who is in their way.</summary>
    /// <param name="at">Whoever stands further away from it does it with what they shoot.</param>
    internal void Does(string deed, SceneObject? at = null)
    {
        if (!IsMainHero || at != null && BattleUtil.V3ToV2Dis(at.Position, Object.Position) > ArmsReach)
            return;
        foreach (var skin in skins)
            skin.Alive()?.Do(deed);
    }

    /// <summary>Somebody has braced himself: the player's blow rings, and no number rises. A guest loses a little all the same.</summary>
    internal void Ring(CharacterState? attacker) => AsItLands(attacker, () => RingNow(attacker, attacker.Alive()?.mCurSkillNode));

    private void RingNow(CharacterState? attacker, SkillNode? blow)
    {
        if (attacker.Alive() is not { IsMainHero: true } hero)
            return;
        Grade = BlowGrade.Wasted;
        if (!FendsOff(hero))
            Scratch(hero, blow, isSeen: false);
        if (hero == CharacterManager.Steered)
            PointElsewhere();
        Rebound(hero);
    }

    /// <summary>They stand like a rock, and it is the weapon that gives way.</summary>
    private void Rebound(CharacterState hero)
    {
        if (!hero.IsShooter && hero.mCurSkillStatus < SkillStatus.skill1)
            hero.Does("rebounds");
        FightSounds.Tell("shrugged", this);
        FlashOverHit(Blocked, hero);
    }

    /// <summary>A guest in his own game has something between himself and whoever steers: their blow rings on that.</summary>
    private bool FendsOff(CharacterState? attacker) =>
        OwnHealth != null && attacker.Alive() is { } hero && hero == CharacterManager.Steered && GetComponent<Boss_AI>()?.Turn?.FendsOff(hero) == true;

    /// <summary>However little it can harm a guest, a blow of whoever steers takes something from his bar.</summary>
    /// <param name="isSeen">A number says how much. None does where there is something else to do: whoever reads one goes on striking.</param>
    private void Scratch(CharacterState hero, SkillNode? blow, bool isSeen)
    {
        if (OwnHealth == null || !StoryRules.IsPlayed || hero != CharacterManager.Steered)
            return;
        var isHidden = Invisible;
        (Invisible, arriving) = (false, blow);
        Hp(0, HUDType.DamagePlayer, isSeen, hero, false);
        Invisible = isHidden;
    }

    /// <summary>A blow hardly counts now: what there is to do instead leaps to the eye.</summary>
    internal void PointElsewhere()
    {
        if (!DeedLine.Remind() && HasToBeDodged)
            DeedLine.Begin(new ShortDeed(TI18N.GetLang("OnGuard"), ReadsWhy, () => this.Alive() is { HasToBeDodged: true, isDie: false }, isAboutRed: true));
    }

    /// <summary>Nobody is told to step aside from nothing.</summary>
    private bool HasToBeDodged
    {
        get
        {
            foreach (var mark in EffectBossWarn.Shown)
            {
                if (!mark.IsFree)
                    return IsOnGuard;
            }

            return false;
        }
    }

    /// <summary>Why is said until it isn't so.</summary>
    private const float ReadsWhy = 12;

    /// <summary>Something more than the blow's own sparks.</summary>
    private void FlashOverHit(string path, CharacterState attacker)
    {
        if (Time.Seconds - attacker.toldMoreAt is >= 0 and < OneBlow)
            return;
        attacker.toldMoreAt = Time.Seconds;
        var place = mHitPoint.Alive() ?? Object;
        if (BattleUtil.AddEffectTo(path, place, "", null, null) is not { } flash)
            return;
        flash.SetParent(place);
        EffectEmission.SetLooksOfHit(flash, this, attacker);
        EffectPool.Instance.Despawn(flash, FlashOver, true);
    }

    /// <summary>A hard blow makes somebody large reel, now and then, and never while they wind up: that is what one watches them for.</summary>
    private void Stagger()
    {
        if (Time.Seconds < reelsAgainAt)
        {
            Recoil("flinch");
            return;
        }

        steadyUntil = 0; // more than the flinch that came before it
        if (Give("stagger", Reels, isQuick: false))
            reelsAgainAt = Time.Seconds + Steady;
    }

    /// <summary>Marked ground throws the player's hero off their feet, whatever they were doing: until they land one sees nothing else of them.</summary>
    private void ThrowOff(float lands)
    {
        if (isDie)
            return;
        landsAt = Time.Seconds + lands;
        foreach (var skin in skins)
            skin.Alive()?.Act(Thrown);
        CallLater(FindFeet, lands - FeetFirst);
        CallLater(Land, lands);
    }

    private void FindFeet()
    {
        foreach (var skin in skins)
            skin.Alive()?.StopActing(Thrown);
    }

    /// <summary>A blow is felt, or slipped: the body gives way at once, while the feet stand or run on.</summary>
    private void Recoil(string how) => Give(how, Firm, isQuick: true);

    private bool Give(string how, float pause, bool isQuick)
    {
        if (Time.Seconds < steadyUntil || GetComponent<Animator>().Alive()?.Current().State?.Name is not ("Idle" or "Prepare" or "Run"))
            return false;
        steadyUntil = Time.Seconds + pause;
        foreach (var skin in skins)
            skin.Alive()?.Act(how, isQuick, bends: IsWatched ? ShowsFace : 1);
        return true;
    }

    /// <summary>He is heard as he lies there: nobody throws him out of the picture.</summary>
    [NotContent] public bool FallsWhereHeStands;

    /// <summary>
    /// The last blow ends it for a plain foe (<see cref="Downfall"/>), away from whoever gave it, but into no wall. One sees it; the rules don't.
    /// </summary>
    private void ThrowDown(CharacterState? attacker)
    {
        if (state is not (Modestatus.Monster or Modestatus.Boss) || LastDeeds.ContainsKey(GetMobaName()))
            return;
        if (GetMobaName() == SitsDown)
            StartRoutine(FaceTheCamera());
        if (attacker == null || state == Modestatus.Boss || GetComponent<Boss_AI>() != null)
        {
            CallLater(Thud, FallSeconds); // a guest has something left to say
            return;
        }

        var wait = SceneBaseManager.instance.Alive()?.GetComponent<Bodies>().Alive()?.TakeTurnToFall() ?? 0;
        if (FallsWhereHeStands)
        {
            CallLater(Thud, FallSeconds + wait);
            return;
        }

        var (way, how, isOver) = FallBy(attacker);
        var lands = FallSeconds + wait;
        foreach (var skin in skins)
        {
            if (skin == null)
                continue;
            skin.Contour = Colour.Clear; // nobody need watch them any more
            lands = skin.Throw(way, wait, how);
        }

        CallLater(() => ActEnd(how, lands - wait), wait);
        // The last of a wave: one sees one's best blow land. Where a camp is held the next ones are on their way.
        if (attacker.IsMainHero && attacker == CharacterManager.Steered && !GameLibrary.CheckSceneType(SceneType.TD) && SceneBaseManager.instance.Alive()?.enemy.Exists(other => other != this && other.IsStanding()) == false)
            CallLater(static () => Bang.HoldFrame(LastOfWave), wait);
        CallLater(isOver ? Splash : Thud, lands);
    }

    /// <summary>Where the last blow throws a plain foe, what becomes of them, and whether that is over the edge.</summary>
    private (Vector3 Way, Downfall How, bool IsOver) FallBy(CharacterState attacker)
    {
        var way = Flung ?? (Object.Position - attacker.Object.Position) with { Y = 0 };
        if (way.Length() < 0.01f)
            way = -Object.Forward;
        var (height, isOwn) = (ThirdCamera.HeightOf(Object), attacker.IsMainHero);
        var far = !isOwn ? LastThrow : OwnLastThrow * (LastBlow == null ? 1 : MathF.Sqrt(WeightOf(attacker, LastBlow, false)));
        way = Vector3.Normalize(way) * (far / Math.Max(1, height / UsualHeight));
        var aimed = isOwn ? Tumble.OnLastBlow(this, attacker, way) : way;
        var isFree = aimed == way && OverTheEdge(way) == null;
        var how = isFree ? HowItEnds(attacker, height) : Downfall.Bowled;
        way = how == Downfall.Bowled ? aimed : how == Downfall.Fled ? Vector3.Normalize(way) * Flees : way * Drops;
        if (isFree && isOwn)
            way = Bodies.WithinPicture(this, way);
        if (OverTheEdge(way) is { } over)
            return (over, how, true);
        return (Navigation.Ray(Object.Position, Object.Position + way, out var wall) ? (wall.Position - Object.Position) with { Y = 0 } : way, how, false);
    }

    /// <summary>The picture goes round to the winners after a fight, and still shows his face.</summary>
    private IEnumerator FaceTheCamera()
    {
        foreach (var skin in skins.Where(static skin => skin != null))
            skin!.Contour = Colour.Clear;
        while (ThirdCamera.instance.Alive() is { } camera)
        {
            Object.FaceTo(camera.Object.Position);
            yield return null;
        }
    }

    /// <summary>Foes leap out of the splash in which they come; a guest has an entrance of his own.</summary>
    internal void Emerge()
    {
        if (state != Modestatus.Monster)
            return;
        foreach (var skin in skins)
            skin.Alive()?.Emerge();
    }

    /// <summary>The body meets the ground; of a large one the picture shakes.</summary>
    internal void Thud()
    {
        if (GetComponent<ModelRenderer>() is not { } body)
            return;
        var size = Math.Clamp(ThirdCamera.HeightOf(Object) / UsualHeight, 0.6f, 2);
        Dust(body.Lying, size);
        // What rises below a large body wouldn't be seen.
        for (var i = 0; size > Large && i < Puffs; i++)
            Dust(body.Lying + Maths.Towards(360f * i / Puffs, size), size);
        if (state == Modestatus.Boss)
            ThirdCamera.Shake(HeavyFall);
    }

    /// <summary>Somebody whom a hard blow has thrown up is back on the ground, or digs in his heels.</summary>
    private void Land()
    {
        if (!isDie && GetComponent<ModelRenderer>() is { } body)
            Dust(body.Foot + body.Thrown, IsWatched ? HeelsDust : LandingDust);
    }

    private static void Dust(Vector3 place, float size)
    {
        if (EffectPool.Instance.Spawn(FallEffect, place, Quaternion.Identity, EffectManager.EffectNip) is not { } dust)
            return;
        dust.LocalScale = new Vector3(size);
        EffectPool.Instance.Despawn(dust, 1, true);
    }
}
