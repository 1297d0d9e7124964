using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// All of Officer Gull's fight is one inspection. He swoops along a marked lane, and whoever still stands on it loses a skill, button and all: he wears them like medals. Blows knock them out
/// of him again. No two charges are the same: next he tries out what he has taken, on whoever it belongs to, and then he flies back, too. Whoever has stepped aside sees him run aground, and then each blow brings something to light, most of it chips. Last he takes his own health bar, so that nobody can beat him: that is struck out of him, too.
/// </summary>
internal sealed class Confiscates(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>He takes aim for so long, longer if he has just leapt away from whoever was after him, and the lane ends so far behind whom he means.</summary>
    private const float AimSeconds = 1.6f, AimsAfterLeap = 2.2f, LaneHalf = 0.8f, Overshoots = 1.6f, AtEdge = 0.4f, Floor = 3.2f, FlySeconds = 0.38f, Hops = 0.35f;

    /// <summary>He strikes with the player's own skill so often, each time where they stand then, and it is there after so long. It reaches so far, and in the end it bites him.</summary>
    private const int Bolts = 3;
    private const float BoltsApart = 1, BoltSeconds = 1, BoltWide = 1.05f, BoltShows = 1.5f, PressesIt = 0.9f, Bitten = 0.35f;

    /// <summary>For the way back he takes aim for so long.</summary>
    private const float AimsBack = 1.5f;

    /// <summary>He needs so much room for it, and leaps to the other side of his floor if there is none, or if somebody has gone on for whoever he has struck down and is so far away that nobody sees him.</summary>
    private const float RunUp = 2.8f, TooFar = 4.8f, FarSide = 1.9f, LeapSeconds = 0.75f;

    /// <summary>So long he shows off what he has got, or lies there.</summary>
    private const float ShowsOff = 3, First = 3, LiesThere = 3.1f, Grabs = 0.12f;

    /// <summary>For so long nothing loosens it: one has to see it on him first.</summary>
    private const float Keeps = 1;

    /// <summary>So long the line still speaks of buttons as the last of them flies home: that is its tick.</summary>
    private const float FliesHome = 0.3f;

    /// <summary>So many blows one thing holds on; a skill is worth as many. One blow a moment counts, whoever strikes with what. His bar holds on longer, and twice as long while he is on his feet.</summary>
    private const int HoldsOn = 4;
    private const float BetweenBlows = 0.35f, BarHoldsOn = 6, OnHisFeet = 0.5f, BarRocks = 0.12f, RockSeconds = 0.3f;

    /// <summary>What it costs him: to run aground because one has stepped aside, a thing that is knocked out of him, a blow while he lies there, and one that finds nothing. From so little on he takes his bar, or once he has swooped so often.</summary>
    private const float FallCosts = 0.07f, ThingCosts = 0.025f, SpillCosts = 0.025f, BlowCosts = 0.003f, TakesBarAt = 0.5f, KeepsForBar = 0.34f;
    private const int Swoops = 4;

    /// <summary>So often he runs somebody over with it before he falls over it himself.</summary>
    private const int WearsHimOut = 3;

    /// <summary>What it costs the hero, of all health.</summary>
    private const float Bumps = 0.14f;

    /// <summary>The bar flies up so high, comes down on him, and lies there while one strikes it empty: so much of it is left for that, and he holds out a little longer.</summary>
    private const float BarHigh = 2.2f, BarSeconds = 0.8f, BarLies = 3.2f, OnHead = 0.25f, BarHangs = 0.3f, ForBlows = GuestHealth.BeforeStand, HoldsOut = 3.5f;

    private const float WordsSeconds = 1.9f, BarWords = 2.3f, Lies = 6.5f, ChipFlies = 1.9f, ChipSize = 0.7f;

    /// <summary>Where he wears what he has taken, seen from his middle, as shares of his height.</summary>
    private static readonly (float Right, float Up)[] Medals = [(0, 0.5f), (0.24f, 0.42f), (-0.24f, 0.42f), (0, 0.25f)];

    /// <summary>What he says as he runs aground, one after the other.</summary>
    private static readonly int[] Grounded = [3, 7, 8];

    /// <summary>The same as he takes something.</summary>
    private static readonly int[] Taken = [0, 1, 9];

    private readonly string[] words = TI18N.GetLang("ConfiscatesWords").Split('|');
    private readonly List<EffectBossWarn> pressed = [];
    private SceneObject? inspection;
    private EffectBossWarn? lane;
    private Vector3 from, to, letGo;
    private float until, flewAt = -1, struckAt, letGoAt, aims, keepsUntil, returnedAt = float.MinValue;
    private int worn, most, shaken, carried, taken, grounded, swoops, bolts;
    private float boltsAt = -1, barShaken;
    private bool isAiming, hasRoom, isAground, hasMissed, wantsBar, hasBar, fliesBack;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    public override bool ShowsFace => !LooksAway;

    /// <summary>He takes aim along his runway, and flies beak first.</summary>
    public override bool LooksAway => isAiming || flewAt >= 0;

    protected override float Waits => 90;

    protected override string? Tip =>
        hasBar ? "TurnHisOwnBar" : isAground ? "TurnNowYou" : boltsAt >= 0 && HasToBeSeen || worn == 0 && Since > returnedAt + FliesHome ? "" : null;

    public override float? OpenLeft => isAground ? Math.Clamp((until - Since) / LiesThere, 0, 1) : null;

    /// <summary>How loose it is what he has on: all of it only as the last button leaves him.</summary>
    public override (float Done, int All) Progress => Guest.IsOpen ? default : hasBar ? (Math.Min(1, barShaken / BarHoldsOn), 1) : Tip == null && most > 0 ? (1 - (worn - Math.Min(shaken, HoldsOn - 1) / (float)HoldsOn) / most, 1) : default;

    /// <summary>Next isn't a charge, but what he has taken.</summary>
    private bool TriesOutNext => swoops % 3 == 1 && !hasBar;

    /// <summary>First one sees what he has taken, and what it does.</summary>
    private bool HasToBeSeen => !isAground && !hasBar && (Since < keepsUntil || boltsAt >= 0 && Since < boltsAt + BoltSeconds);

    public override bool TakesBlows => hasBar;

    protected override bool IsDone => letGoAt > 0 && Since > letGoAt + BarSeconds;

    /// <summary>They have nothing to declare.</summary>
    public override string[] Along => ["no", "shrug", "span", "wonder"];

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        inspection = Goal(Middle);
        lane = inspection.AddComponent<EffectBossWarn>();
        Grab();
        until = First;
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero || letGoAt > 0)
            return;
        if (flewAt >= 0)
            Fly(hero);
        else if (boltsAt >= 0)
            TryOut(hero);
        else if (Since >= until && !isAiming && !(isAground && IsMetInTime(until)))
            Aim(hero);
        else if (isAiming && Since > until + aims - FlySeconds)
            TakeOff();
        else if (!isAground)
            Guest.Object.FaceTo(hero.Object.Position);
    }

    public override void End()
    {
        base.End();
        inspection.Alive()?.Destroy();
        while (worn > 0)
            Return();
        Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, 1, Middle));
        if (!IsDone)
        {
            GameLibrary.bossBlood.Alive()?.GiveBack();
            return;
        }

        Mind.CallLater(static () => GameLibrary.bossBlood.Alive()?.GiveBack(), BarLies);
        Mind.Outwit("outwitted", Lies, forBlows: ForBlows);
        Mind.Health.HoldOut(HoldsOut);
        Mind.Speak(words[6], WordsSeconds);
    }

    /// <summary>Off it one is safe, and he has to fly along it all the same.</summary>
    private void Aim(CharacterState hero)
    {
        if (AISkillHandler.GetNode(RedLane) is not { } row)
            return;
        if (isAground)
        {
            GetUp();
            GatherHimself();
            return;
        }

        if (!hasBar && (Guest.hpPercent < TakesBarAt || swoops >= Swoops))
        {
            if (wantsBar || Mind.HasJustHadStage)
            {
                TakeBar();
                until = Since + BarWords;
                return;
            }

            wantsBar = true;
            GatherHimself();
            return;
        }

        if (Between(Guest.Object.Position, hero.Object.Position) is < RunUp or > TooFar && !hasRoom)
        {
            Mind.LeapTo(Ground(Middle + Way(hero.Object.Position, Middle, IntoPicture) * FarSide, 1, Middle), 1);
            (hasRoom, until) = (true, Since + LeapSeconds);
            if (!TriesOutNext)
                Mind.Speak(words[10], WordsSeconds);
            return;
        }

        if (TriesOutNext && (worn > 0 || Grab()))
        {
            swoops++;
            (boltsAt, bolts, hasMissed, hasRoom) = (Since + PressesIt, 0, true, false);
            Guest.Object.FaceTo(hero.Object.Position);
            Pose("attack");
            Mind.Speak(words[11], WordsSeconds);
            return;
        }

        fliesBack = swoops % 3 == 2;
        TakeAim(row, hero, hasRoom ? AimsAfterLeap : AimSeconds);
    }

    /// <summary>For a moment there is nobody but him; what he does next comes then.</summary>
    private void GatherHimself()
    {
        Mind.TakeStage();
        until = Since + Boss_AI.StageSeconds;
    }

    private void GetUp()
    {
        isAground = false;
        Mind.Lie(Vector3.UnitZ, 0);
        if (barShaken >= 1)
            Mind.Speak(words[4], WordsSeconds); // it hangs by a thread
    }

    private void TakeAim(SkillNode row, CharacterState hero, float seconds)
    {
        aims = seconds;
        (isAiming, hasRoom, from, until, bolts) = (true, false, Guest.Object.Position, Since, 0);
        var way = Way(from, hero.Object.Position, Guest.Object.Forward);
        var past = hero.Object.Position + way * Overshoots;
        to = Ground(Between(past, Middle) > Floor ? hero.Object.Position + way * AtEdge : past, Overshoots, Middle);
        Guest.Object.FaceTo(to);
        Pose("flaps");
        FightSounds.Tell("gear-hook", Guest);
        var far = Math.Max(Between(from, to), Between(from, hero.Object.Position) + Overshoots); // also where he stops at the floor's edge the red lies beyond them
        lane!.Init(row, Guest, from, aims, Maths.Bearing(to - from), mark => Swoop(hero, mark.Meets(hero)), new Vector2(LaneHalf, far));
    }

    private void Swoop(CharacterState hero, bool isThere)
    {
        if (!isAiming || letGoAt > 0)
            return;
        (isAiming, hasMissed) = (false, !isThere || hero != CharacterManager.Steered);
    }

    /// <summary>He is there when the red says so.</summary>
    private void TakeOff()
    {
        flewAt = Since;
        swoops++;
        FightSounds.Tell("slips", Guest);
    }

    private void Fly(CharacterState hero)
    {
        var gone = Math.Min(1, (Since - flewAt) / FlySeconds);
        Guest.Object.Position = Maths.Arc(from, to, Hops, gone);
        if (gone < 1 || isAiming && Since < until + aims + Grabs)
            return;
        if (isAiming)
            Swoop(hero, isThere: false); // something has broken it off
        flewAt = -1;
        Mind.Move(to);
        ThirdCamera.Shake(1);
        if (hasMissed && fliesBack && AISkillHandler.GetNode(RedLane) is { } row)
        {
            fliesBack = false;
            swoops--; // both ways are one charge
            Mind.Speak(words[13], WordsSeconds);
            TakeAim(row, hero, AimsBack);
            return;
        }

        if (hasMissed)
        {
            Charge(FallCosts);
            RunAground(Vector3.Normalize(BattleUtil.Flat(to - from)), words[Grounded[grounded++ % Grounded.Length]]);
            return;
        }

        Hurt(hero, hero.maxHp * Bumps);
        Rolling.Dust(hero.Object.Position);
        if (hasBar && ++carried % WearsHimOut == 0) // it is heavier than he is: whoever is run over again and again gets at him all the same
            RunAground(Vector3.Normalize(BattleUtil.Flat(to - from)), words[Grounded[grounded++ % Grounded.Length]]);
        else
            ShowOff();
    }

    private void RunAground(Vector3 way, string says)
    {
        (isAground, until) = (true, Since + LiesThere);
        Mind.Lie(way, 0.25f);
        Mind.Speak(says, WordsSeconds);
    }

    private void ShowOff()
    {
        until = Since + ShowsOff;
        Mind.Speak(words[Grab() ? Taken[taken++ % Taken.Length] : 2], WordsSeconds);
        Pose("victory");
    }

    /// <summary>He has found out what the button is for, and presses it: the player's own skill comes down on them, wherever they run. In the end there is too much of it, or somebody has struck it out of him.</summary>
    private void TryOut(CharacterState hero)
    {
        Guest.Object.FaceTo(hero.Object.Position);
        if (worn == 0)
        {
            boltsAt = -1;
            RunAground(Way(hero.Object.Position, Guest.Object.Position, IntoPicture), words[4]);
            return;
        }

        var own = "Effect/Prefabs/Heros/" + hero.GetMobaName() + "/skill" + FightTouch._instance.Alive()?.TakenSkill();
        if (bolts < Bolts && Since > boltsAt + bolts * BoltsApart)
        {
            bolts++;
            Pose("attack", isQuick: true);
            var place = hero.Object.Position;
            var bolt = Goal(place).AddComponent<EffectBossWarn>();
            pressed.Add(bolt);
            bolt.Init(AISkillHandler.GetNode(RedCircle)!, Guest, place, BoltSeconds, size: new Vector2(BoltWide), lands: mark =>
            {
                pressed.Remove(mark);
                EffectPool.Instance.Show(own, place, BoltShows);
                ThirdCamera.Shake(1);
                if (hasMissed && hero == CharacterManager.Steered && mark.Meets(hero))
                {
                    hasMissed = false;
                    Hurt(hero, hero.maxHp * Bumps);
                }

                Mind.CallLater(() => mark.Object.Alive()?.Destroy(), BoltShows);
            });
        }

        if (hasMissed && Since < boltsAt + (Bolts - 1) * BoltsApart + BoltSeconds + Bitten)
            return;
        boltsAt = -1;
        if (!hasMissed)
        {
            // One has met them, and he has what he wants: no red stays that wouldn't hurt.
            foreach (var bolt in pressed)
            {
                bolt.Cancel();
                bolt.Object.Destroy();
            }

            pressed.Clear();
            ShowOff();
            return;
        }

        EffectPool.Instance.Show(own, Guest.Object.Position, BoltShows);
        Charge(FallCosts);
        ThirdCamera.Shake(2);
        RunAground(Way(hero.Object.Position, Guest.Object.Position, IntoPicture), words[12]);
    }

    /// <summary>Pinned on, beside the others.</summary>
    private bool Grab()
    {
        var (right, up) = Medals[Math.Min(worn, Medals.Length - 1)];
        if (FightTouch._instance.Alive()?.Take(() => On(right, up)) != true)
            return false;
        (worn, shaken, keepsUntil) = (worn + 1, 0, Since + Keeps);
        most = worn;
        return true;
    }

    private Vector3 On(float right, float up)
    {
        var tall = ThirdCamera.HeightOf(Guest.Object);
        return isAground ? Guest.Object.Position + (Maths.RightOf(IntoPicture) * (right + up - 0.4f) + Vector3.UnitY * 0.3f) * tall
            : Guest.Object.Position + (Maths.RightOf(IntoPicture) * right + Vector3.UnitY * up) * tall;
    }

    private void Return()
    {
        (worn, shaken, returnedAt) = (worn - 1, 0, Since);
        FightTouch._instance.Alive()?.GiveBack();
    }

    private void TakeBar()
    {
        hasBar = true;
        Pose("victory");
        GameLibrary.bossBlood.Alive()?.Take(() => Bar);
        Mind.Speak(words[5], BarWords);
    }

    /// <summary>Where he has his bar, or it him.</summary>
    private Vector3 Bar
    {
        get
        {
            if (letGoAt == 0)
                return On(BarRocks * MathF.Sin(Since * 40) * Math.Max(0, 1 - (Since - struckAt) / RockSeconds), BarHangs);
            var head = Guest.GetComponent<ModelRenderer>().Alive() is { } body ? body.DrawnAt(Bone.Head).Translation : Guest.Object.Position;
            return Maths.Arc(letGo, head + Vector3.UnitY * OnHead, BarHigh, Math.Min(1, (Since - letGoAt) / BarSeconds));
        }
    }

    protected override void Struck(CharacterState hero)
    {
        if (Since < struckAt + BetweenBlows || flewAt >= 0 || letGoAt > 0)
            return;
        struckAt = Since;
        FightSounds.Tell("bump", Guest);
        if (HasToBeSeen)
            return;
        shaken += hero.mCurSkillStatus >= SkillStatus.skill1 || isAground ? HoldsOn : 1;
        FightTouch._instance.Alive()?.Loosen(Math.Min(1, shaken / (float)HoldsOn));
        if (isAground)
            Spill(hero);
        if (hasBar)
        {
            barShaken += (hero.mCurSkillStatus >= SkillStatus.skill1 ? 2 : 1) * (isAground ? 1 : OnHisFeet);
            GameLibrary.bossBlood.Alive()?.Loosen(barShaken / BarHoldsOn);
            if (barShaken < BarHoldsOn)
                return;
            (letGo, letGoAt, isAiming) = (Bar, Since, false);
            lane!.Cancel();
            return;
        }

        if (!LosesOne())
            Charge(isAground ? SpillCosts : BlowCosts);

        if (isAground && Guest.hpPercent < TakesBarAt)
            until = Math.Min(until, Since + 0.5f);
    }

    /// <summary>What he wears, once it has been shaken loose.</summary>
    private bool LosesOne()
    {
        if (worn == 0 || shaken < HoldsOn)
            return false;
        Return();
        Charge(ThingCosts + (isAground ? SpillCosts : 0));
        if (!isAground)
            Mind.Speak(words[4], WordsSeconds);
        return true;
    }

    /// <summary>Never his end: that is his bar's.</summary>
    private void Charge(float share) => Cost(Math.Min(share * CharacterState.Vigour, Math.Max(0, Guest.hpPercent - KeepsForBar)), HUDType.DamagePlayer);

    /// <summary>He has eaten whatever else he has ever confiscated.</summary>
    private void Spill(CharacterState attacker)
    {
        var chip = Show("great_chip", Guest.Object.Position + Vector3.UnitY * 0.4f, ChipSize);
        var away = Maths.Towards(Chance.Range(0, 360), ChipFlies);
        Flung.Begin(chip, Guest.Object.Position + away, ChipSize / 4);
        FightSounds.Tell("item", attacker);
    }
}
