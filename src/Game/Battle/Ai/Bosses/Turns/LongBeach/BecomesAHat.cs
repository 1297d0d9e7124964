using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Forty hats, and none is his: so he is one himself. He sits on the head of whoever plays, wherever they run. Each press of the key shakes him, and a skill more, until he flies off and all
/// his hats come down on him. Whoever only holds the key suits him well.
/// </summary>
internal sealed class BecomesAHat(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    /// <summary>So many presses he holds on; a skill is as good as some of them.</summary>
    private const int HoldsOn = 12, Skill = 4;

    /// <summary>All of them together cost him this part of what he has left: one sees in his bar that they do something.</summary>
    private const float Costs = 0.25f;

    /// <summary>Between two that count; and whoever holds the key for so long is told.</summary>
    private const float Apart = 0.12f, Holds = 1;

    /// <summary>He has landed there; and one sees him sit before he can fall.</summary>
    private const float Lands = 0.3f, Begins = 1.1f;

    /// <summary>Where he sits, seen from where that head begins and however it is bent: in their hair.</summary>
    private static readonly Vector3 OnHead = new(0, 0.2f, 0);

    /// <summary>No larger than a hat may be.</summary>
    private const float HatsSize = 0.6f;

    /// <summary>He sways more with each blow, and most just after it.</summary>
    private const float Sways = 0.012f, Looser = 0.035f, Jolt = 0.05f, JoltSeconds = 0.4f, SwayPace = 7;

    private const float FlySeconds = 0.85f, Far = 2.2f, High = 1.6f, Somersaults = 1.5f, OnHisHead = 0.5f, LiesSeconds = 6.5f;

    /// <summary>So many hats come down around him, one after the other.</summary>
    private const int Hats = 9;
    private const float BetweenHats = 0.09f, Beside = 1.15f, HatSize = 0.62f;

    /// <summary>Whoever wears him so long without a word gets one more hat, and then the next: hats go on hats. What that costs, of all health.</summary>
    private const float Patient = 3.2f, NextHat = 2.6f, HatCosts = 0.1f;

    private const float WordsSeconds = 1.9f;

    private readonly string[] words = TI18N.GetLang("BecomesAHatWords").Split('|');
    private Vector3 from, to;
    private float joltedAt = float.MinValue, pressedAt = FightTouch.PressedAt, flewAt, hatAt = Patient;
    private int shaken, said;

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    public override bool IsUp => true;

    public override bool ShowsFace => flewAt == 0;

    public override bool Carries(SceneObject who) => flewAt == 0 && (who == Guest.Object || who == CharacterManager.Steered.Alive()?.Object);

    public override bool? WantsBlow => Since > Begins;

    protected override string Tip => "TurnBecomesAHat";

    public override bool Works => Since > Begins;

    public override (float Done, int All) Progress => (Math.Min(1, shaken / (float)HoldsOn), 1);

    protected override float Longest => CharacterManager.IsSteered ? 14 : 0;

    protected override bool IsDone => flewAt > 0 && Since >= flewAt + FlySeconds;

    /// <summary>It doesn't suit one at all.</summary>
    public override string[] Along => ["laugh", "point", "laugh", "wonder"];

    public override void Begin()
    {
        base.Begin();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Mind.PutUp(HeadOf(hero));
        Mind.Grow(HatsSize, stays: true);
        Sit(() =>
        {
            if (hero != null)
                Guest.Object.Position = HeadOf(hero);
        });
        hero.SetHpBarEnable(false); // it would lie across his face
        FightSounds.Tell("bump", Guest);
    }

    public override void Play()
    {
        if (flewAt > 0)
        {
            Fling(from, to, High, Somersaults, Math.Min(1, (Since - flewAt) / FlySeconds));
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Guest.Object.Position = HeadOf(hero);
        FaceUs();
        var jolt = Jolt * Math.Max(0, 1 - (Since - joltedAt) / JoltSeconds);
        Mind.Roll(Maths.RightOf(IntoPicture), (Sways + Looser * shaken / HoldsOn + jolt) * MathF.Sin(Since * SwayPace) + 0.001f);
        if (said == 0 && Since > Lands)
            Mind.Speak(words[said++], WordsSeconds);
        if (Since > hatAt)
        {
            hatAt = Since + NextHat;
            ComeBackAt(hero, hero.maxHp * HatCosts, "gw_287", HatSize);
            Say("HatsGoOnHats", WordsSeconds);
        }

        var isSkill = StrikesAnew(hero) && hero.mCurSkillStatus >= SkillStatus.skill1;
        if (Since < Begins || Since < joltedAt + Apart || !isSkill && FightTouch.PressedAt == pressedAt)
            return;
        pressedAt = FightTouch.PressedAt;
        Shake(isSkill ? Skill : 1, hero);
    }

    public override void End()
    {
        base.End();
        Sit(null);
        if (!Guest.isDie)
            Mind.Grow(1, stays: true);
        CharacterManager.Steered?.SetHpBarEnable(true);
        Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, Far, Middle));
        if (!IsDone)
        {
            if (!CharacterManager.IsSteered)
                return;
            Mind.Speak(words[^1], WordsSeconds);
            Mind.Gloat(WordsSeconds);
            return;
        }

        for (var n = 0; n < Hats; n++)
        {
            var place = Guest.Object.Position + Maths.Towards(n * 140, Beside + n % 3 * 0.35f);
            Mind.CallLater(() => Falling.Begin(Guest.Object.Parent!, "gw_287", HatSize, place), n * BetweenHats);
        }

        Say("HatTrick", 2 * WordsSeconds);
        Mind.Outwit(null, LiesSeconds, Vector3.Normalize(BattleUtil.Flat(to - from)), OnHisHead);
    }

    /// <summary>Whoever sits there lies over that head, as a hat does.</summary>
    private void Sit(Action? how)
    {
        var body = Guest.GetComponent<ModelRenderer>()!;
        (body.Sits, body.ComesFirst) = (how, how != null);
    }

    private static Vector3 HeadOf(CharacterState hero) =>
        hero.GetComponent<ModelRenderer>() is { } body ? Vector3.Transform(OnHead, body.DrawnAt(Bone.Head)) : hero.Object.Position;

    private void Shake(int strength, CharacterState hero)
    {
        shaken += strength;
        (joltedAt, hatAt) = (Since, Since + Patient);
        CostPlainly(Guest.hpPercent * Costs * strength / HoldsOn);
        FightSounds.Tell("bump", Guest);
        ThirdCamera.Shake(1);
        if (shaken < HoldsOn)
        {
            if (said < 3 && shaken >= HoldsOn / 3 * said)
                Mind.Speak(words[said++], WordsSeconds);
            return;
        }

        flewAt = Since;
        Sit(null);
        from = Guest.Object.Position;
        var off = BattleUtil.Flat(Mind.MiddleOfFloor - hero.Object.Position);
        to = Ground(hero.Object.Position + (off.Length() > 1 ? Vector3.Normalize(off) : HerosSide) * Far, Far, Middle);
        Mind.Speak(words[3], WordsSeconds);
        FightSounds.Tell("critical", hero);
        Bang.HoldFrame();
    }
}
