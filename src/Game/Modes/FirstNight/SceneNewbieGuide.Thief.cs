using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The thief takes more than one hero: three are called against him, one after another, and he feels each of them. The last of him is the player's.
public partial class SceneNewbieGuide
{
    private const int Calls = 3, Itches = 3, BangsBy = 4;
    private const int Flees = 42;

    private const float AutoCallSeconds = 1.5f, LateCallSeconds = 7, PoseSeconds = 2.5f, PosesFor = 1.2f, BetweenCalls = 2, LastWord = 2.6f, LostPatience = 12, ItchSeconds = 1.1f, Itch = 0.1f;

    /// <summary>Who is too quick for the trick calls for help all the same.</summary>
    private const float TrickSeconds = 2.2f, AskAgain = 0.5f;

    /// <summary>On auto one blow takes no more than this of what the thief can lose before the next call.</summary>
    private const float MostOfBlow = 0.2f, StrongestBlow = 200;

    /// <summary>In the player's hands he has about so much left before each call, and after the last. Painted he is there longest.</summary>
    private static readonly float[] Lowest = [0.8f, 0.65f, 0.35f, 0.22f];

    /// <summary>That lasts for so many plain blows, and what is left after the last call for so many. Whoever strikes on before they call takes this part of a plain one at least with each: his bar never stands still.</summary>
    private const int Blows = 20, LastBlows = 4;

    private const float AtLeast = 0.5f;

    /// <summary>He has so many times his health then: a bar with fewer pieces couldn't show it.</summary>
    private const float Finer = 60;

    private static readonly TOUCH_KEY[] CallKeys = [TOUCH_KEY.Summon1, TOUCH_KEY.Summon2, TOUCH_KEY.Summon3];

    /// <summary>The call that is taught; -1 before the first, and <see cref="Calls"/> when all are known.</summary>
    private int call = -1;

    /// <summary>How many have been called: what they do hurts him at once.</summary>
    private int answered;

    /// <summary>All have helped: the rest of the thief is the player's.</summary>
    private bool isTheirs;

    /// <summary>His nose has been scratched: he goes on with twice the zeal, to his end.</summary>
    private bool isGrateful;

    private int itches;
    private float itchesFrom, speaksUntil;

    /// <summary>He leaps out from between the coats beside the street, right before the hero, and counts his hats.</summary>
    private static void LeapIn(CharacterState thief)
    {
        const float aside = 3.6f, far = 1.6f, lands = 0.7f, seconds = 2, before = 2.2f;
        if (thief.isDie || ThirdCamera.instance.Alive() is not { IntoPicture: var into } camera || thief.GetComponent<ModelRenderer>() is not { } body)
            return;
        if (CharacterManager.Steered is { } hero && thief.pm is { } motion && Navigation.Nearest(hero.Object.Position + into * before, out var place, before, Navigation.WalkMask))
        {
            motion.nav.Enabled = false;
            thief.Object.Position = place;
            motion.nav.Enabled = true;
        }

        var mind = thief.GetComponent<BasePlayerAI>();
        mind.Alive()?.FallSilent(); // one hears him where one sees him
        body.Hop(thief.Object.Position + Maths.RightOf(into) * aside + into * far, lands);
        thief.CallLater(() =>
        {
            EffectPool.Instance.Show("Effect/Prefabs/Monster/Boss/" + thief.GetMobaName(), thief.Object.Position, seconds);
            Rolling.Dust(thief.Object.Position);
            camera.DoShake(2);
            body.Act("enters");
            mind.Alive()?.Speak();
        }, lands);
    }

    /// <summary>No blow throws him up to the walls, behind which there is nothing to see, nor in among those who wait further on.</summary>
    private void KeepOnStreet()
    {
        const float wide = 1.1f, far = 3;
        if (elite is not [{ isDie: false } thief, ..] || spwanList.Find(static place => place.Object.Tag == "Boss") is not { } door)
            return;
        var middle = MiddleOf(TrickWave);
        var ahead = Vector3.Normalize(BattleUtil.Flat(door.Object.Position - middle));
        var (off, aside) = (BattleUtil.Flat(thief.Object.Position - middle), Maths.RightOf(ahead));
        var (right, on) = (Vector3.Dot(off, aside), Vector3.Dot(off, ahead));
        if (Math.Abs(right) > wide || on > far)
            thief.pm?.FastMove(aside * (Math.Clamp(right, -wide, wide) - right) + ahead * (Math.Min(on, far) - on), false);
    }

    /// <summary>Nobody is led on before the thief has said his last word.</summary>
    internal override bool IsGuestOnHisWay => elite.Count > 0 && (Time.Seconds < speaksUntil || elite.Exists(static thief => thief.IsStanding()));

    private void AskForHelp()
    {
        if (call < 0 && elite.Count > 0 && !isFirstHatDue && !IsBlind)
            NextCall();
    }

    /// <summary>Nobody calls for help against somebody at the other end of the street.</summary>
    private void AskOnceNear()
    {
        if (elite.Exists(IsNear))
            AskForHelp();
        if (call < 0 && elite.Count > 0)
            CallLater(AskOnceNear, AskAgain);
    }

    private void NextCall()
    {
        call++;
        if (isDungeonsEnd || elite is not [{ isDie: false }, ..])
            return;
        if (call == Calls && CharacterManager.IsSteered)
        {
            BeginLast();
            return;
        }

        if (call == Calls || FightTouch._instance == null)
        {
            CallLater(EndTrick, LastWord);
            return;
        }

        elite.ForEach(Endure);
        Hint(FirstCall + call, CallKeys[call]);
        CallLater(CallByItself, AutoCallSeconds);
    }

    /// <summary>Nobody has to beat on a thief who can't fall because they haven't found the button. But whoever plays has had time to read of it, and red ground takes none of that. The button may not be ready: again until it is.</summary>
    private void CallByItself()
    {
        if (guideIndex < FirstCall || FightTouch._instance.Alive() is not { } controls)
            return;
        CallLater(CallByItself, AutoCallSeconds);
        if (GameLibrary.autoMode || hint is not { Shown: < LateCallSeconds })
            controls.InvokeSummon(guideIndex);
    }

    /// <summary>On auto the thief feels every blow, but he doesn't fall before all three have been called.</summary>
    private void Endure(CharacterState thief) => thief.Paced = Math.Max(thief.currentHp - thief.maxHp * (Calls - answered) / (Calls + 1f), 0) * MostOfBlow / StrongestBlow;

    /// <summary>His bar answers each blow of whoever steers, and its number says by how much, whomever they still have to call.</summary>
    private sealed class ThiefHealth(SceneNewbieGuide night) : HealthRule
    {
        public override (int Costs, int Says)? Bite(SkillNode blow, CharacterState? by, int wanted)
        {
            if (!CharacterManager.IsSteered || night.elite is not [{ isDie: false } thief, ..])
                return null;
            var costs = night.CostOf(GuestHealth.WeightOf(blow), thief);
            return (costs, costs);
        }
    }

    /// <param name="weight">As many plain blows it is worth.</param>
    private int CostOf(int weight, CharacterState thief)
    {
        var (from, to) = (answered == 0 ? 1 : Lowest[answered - 1], isTheirs ? LeftForHats : Lowest[answered]);
        var plain = isTheirs ? (Lowest[Calls] - LeftForHats) / LastBlows : (from - to) / Blows;
        var most = plain * weight * (IsBlind ? OpenTakes : 1);
        return isTheirs && thief.hpPercent < Math.Min(LeftForHats + most * 1.5f, Lowest[Calls]) ? thief.currentHp
            : Math.Min((thief.currentHp - (int)(LeftForHats * thief.maxHp)) / 2, Math.Max(1, (int)(Math.Clamp((thief.hpPercent - to) / 2, plain * AtLeast, most) * thief.maxHp)));
    }

    /// <summary>Who is painted has to hold still, and minds.</summary>
    private void Pose()
    {
        if (elite is not [{ isDie: false } guest, ..])
            return;
        if (guest.GetComponent<ModelRenderer>() is { Stone: 0 }) // the brush has missed him
            SkillBuffManager.GetInst().AddBuffs(0, (long)SkillBuffType.Petrified, HintSeconds, guest, player, null, 1, true);
        TakeOffHats(); // whoever paints wants to see him
        CatchHat();
        FightWords.Say(guest.Object, TI18N.GetLang("ThiefPoses"), PoseSeconds);
        itchesFrom = Time.Seconds + PoseSeconds / 2;
        guest.OnHit += Scratch;
    }

    /// <summary>Painted as he is he can't scratch himself. The player's blows do, and the last of them cracks the paint: he is grateful, and has hats for it.</summary>
    private void Scratch(CharacterState thief)
    {
        if (call < 1 || itches == Itches || Time.Seconds < itchesFrom || thief.isDie)
            return;
        FightWords.Say(thief.Object, TI18N.GetLang("ThiefItches" + itches++), ItchSeconds);
        thief.GetComponent<ModelRenderer>().Alive()?.Shake(thief.Object.Right * Itch, 0.001f, Itch);
        itchesFrom = Time.Seconds + ItchSeconds;
        if (itches == Itches && CharacterManager.IsSteered)
            thief.CallLater(() => Thaw(thief), ItchSeconds);
    }

    private void Thaw(CharacterState thief)
    {
        var buffs = SkillBuffManager.GetInst();
        buffs.Strip(thief, buffs.GetSkillBuffListByCs(thief).FindAll(static buff => buff is BF_Petrified));
        Rolling.Dust(thief.Object.Position);
        FightSounds.Tell("bowled", thief);
        FightWords.Say(thief.Object, TI18N.GetLang("ThiefThaws"), ItchSeconds);
        isGrateful = true;
    }

    /// <summary>Whoever has come to help has gone again.</summary>
    private void BeginLast()
    {
        if (player?.Summon.Alive() is { Object.ActiveInTree: true })
        {
            CallLater(BeginLast, AskAgain / 2);
            return;
        }

        isTheirs = true;
        Hint(Strike, TOUCH_KEY.Attack, TI18N.GetLang("ThiefIsYours")); // they know the key by now
        CallLater(EndTrick, LostPatience);
    }

    /// <summary>The thief stays in the picture until he has said it.</summary>
    private void SayLast(CharacterState thief)
    {
        speaksUntil = Time.Seconds + LastWord;
        thief.SetCurrentHp(0);
        TakeOffHats();
        CatchHat();
        if (CharacterManager.IsSteered)
        {
            Bang.At(thief.Object.Position, BangsBy);
            Bang.Shed(thief.Object);
        }

        alone = LostSeconds - LastWord; // nobody is sent on while he speaks, and at once when he has
        FightWords.Say(thief.Object, TI18N.GetLang("ThiefFalls"), LastWord);
        CallLater(() =>
        {
            if (GameLibrary.bossBlood.Alive() is { } bar && bar.Boss == thief)
                bar.HideBlood();
        }, LastWord);
    }

    /// <summary>Whoever steers sees what he falls by: nobody has struck him for long, so his own hats come down over his eyes, one after the other.</summary>
    private void EndTrick()
    {
        foreach (var guest in elite.Where(static guest => guest.IsStanding()))
        {
            if (CharacterManager.IsSteered)
            {
                SendBack(HatOf(guest), guest);
                CallLater(EndTrick, HatReturns + HatBlinds);
            }
            else
            {
                guest.HandleDieLogic(null, false);
            }
        }
    }

    private void EndCalls()
    {
        CancelCalls(NextCall);
        call = Calls;
        Hint(null);
        BuriedPointMgr.BuriedPointCall(ModuleType.Guide, ModuleInstructType.Guide_AchieveElite, true);
    }
}
