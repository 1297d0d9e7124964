using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Now Forty Hats guesses. One of his hats comes down over the player's hero, and others beside them: first he leaps on a wrong one, and finds a duck. From then on he comes down on theirs, and whoever has run out
/// from under him by then has him wrong once more. Each time he lies open, and their blow knocks a hat onto his own head.
/// </summary>
internal sealed class GuessesOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    private const string Hat = "gw_287";

    /// <summary>So large they are, so far from the hero, to both sides of the way to the middle of his floor, and so high one sees feet below the one that walks.</summary>
    private const float Size = 1.35f, Beside = 2.3f, Apart = 55, OverFeet = 0.22f;

    /// <summary>One has time to see which is which; then he leaps.</summary>
    private const float Begins = 0.9f, LeapSeconds = 0.9f, High = 2, Wide = 1.15f;

    /// <summary>On theirs he comes down so much sooner than in a round: whoever has left it doesn't have to wait for him.</summary>
    private const float Sooner = 0.2f, JustGone = 0.3f;

    /// <summary>Whoever walks wobbles.</summary>
    private const float Wobbles = 7, WobblePace = 14;

    private const float Costs = 0.1f, ThingSize = 0.85f, ThingFlies = 1.3f, ThingHigh = 1.2f, ThingSeconds = 0.5f, ThingLies = 2, FliesTo = 0.4f, OnHead = 0.5f, Higher = 0.28f, WordsSeconds = 1.6f;

    private static readonly string[] Others = ["rubber_duck", "wet_boot", "beach_ball"];

    private readonly List<SceneObject> hats = [];
    private SceneObject? worn;
    private CharacterState? under;
    private EffectBossWarn? red;

    /// <summary>What he comes with when only one is left.</summary>
    private BossActNode? last;
    private float guessesAt;
    private int guessed, strikes;

    /// <summary>He has just come down on a wrong one.</summary>
    private bool isWrong;

    /// <summary>He is in the air, on his way to theirs.</summary>
    private bool isOnTheirs;

    /// <summary>When theirs has gone.</summary>
    private float goneAt = float.MinValue;

    protected override string Order => "TurnLetGuess";

    /// <summary>Nobody strikes their way past a guess.</summary>
    protected override bool IsForTheEnd => true;

    /// <summary>Until he has guessed wrong blows glance off, and one hears and sees that.</summary>
    public override bool FendsOff(CharacterState hero) => worn != null && !Mind.IsDancing;

    /// <summary>One sees at once what is under it.</summary>
    protected override bool IsDown => base.IsDown || isOnTheirs && !Mind.IsOnTheWay;

    /// <summary>He is still at the wrong one.</summary>
    protected override bool IsOnItsWayBack => last != null;

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        (last, guessesAt) = (exchange, Since + Begins);
        var inwards = Maths.Bearing(Way(hero.Object.Position, Mind.MiddleOfFloor, IntoPicture));
        for (var n = 0; n <= strikes; n++)
        {
            hats.Add(Show(Hat, Ground(hero.Object.Position + Maths.Towards(inwards + (n % 2 == 0 ? Apart : -Apart), Beside), 1, Middle), Size));
            Rolling.Dust(hats[n].Position);
        }

        Wear(hero);
        FightSounds.Tell("bump", Guest);
    }

    protected override void Threaten(CharacterState hero)
    {
        if (isWrong)
        {
            Settle();
            Open();
            return;
        }

        isOnTheirs = last == null && Mind.IsOnTheWay;
        if (last is not { } theirs || Since < guessesAt || red.Alive() is { IsFree: false })
            return;
        if (guessed == 0)
        {
            Guess(hats[0], hero);
            return;
        }

        last = null;
        Mind.LayMarks(theirs, longer: -Sooner);
    }

    /// <summary>Whatever he has found, nobody is a hat any more.</summary>
    protected override void Settle()
    {
        (last, isWrong, isOnTheirs) = (null, false, false);
        red.Alive()?.Cancel();
        hats.ForEach(static hat => hat.Destroy());
        hats.Clear();
        if (worn.Alive() is not { } hat)
            return;
        (worn, goneAt) = (null, Since);
        Reveal(under, true);
        hat.GetComponent<ModelRenderer>()!.Sits = null;
        hat.Destroy();
    }

    public override void End()
    {
        Settle();
        base.End();
    }

    /// <summary>Theirs was the last one, and they aren't under it any more.</summary>
    protected override void GiveAll()
    {
        if (Since < goneAt + JustGone)
            Find();
        base.GiveAll();
    }

    /// <summary>He was wrong, be it another hat or theirs, which they have left.</summary>
    protected override void Open()
    {
        Find();
        base.Open();
    }

    /// <summary>One more for him.</summary>
    protected override void GiveWay(CharacterState hero)
    {
        var hat = Show(Hat, hero.Object.Position, OnHead);
        var atop = Higher * strikes++;
        Tossed.Begin(hat, () => Guest.GetComponent<ModelRenderer>()!.DrawnAt(Bone.Head).Translation, ThingHigh, FliesTo, 1, () => Stuck.Atop(Guest, hat, atop));
        base.GiveWay(hero);
    }

    /// <summary>Nothing of whoever is under it sticks out.</summary>
    private static void Reveal(CharacterState? hero, bool isSeen)
    {
        foreach (var part in hero.Alive()?.Object.GetComponentsBelow<ModelRenderer>() ?? [])
            part.Presence = isSeen ? 1 : 0;
    }

    /// <summary>It stands over them, and goes where they go.</summary>
    private void Wear(CharacterState hero)
    {
        if (hero.GetComponent<ModelRenderer>() is not { } body)
            return;
        worn = Show(Hat, hero.Object.Position, Size);
        Reveal(under = hero, false);
        var (hat, looks) = (worn, worn.GetComponent<ModelRenderer>()!);
        looks.ComesFirst = true;
        looks.Sits = () =>
        {
            if (body == null)
                return;
            hat.Position = body.Foot + Vector3.UnitY * OverFeet;
            hat.Angles = new Vector3(0, 0, hero.mCurSkillStatus == SkillStatus.run ? Wobbles * MathF.Sin(Since * WobblePace) : 0);
        };
    }

    private void Guess(SceneObject hat, CharacterState hero)
    {
        red = red.Alive() ?? Goal(Middle).AddComponent<EffectBossWarn>();
        red.Init(AISkillHandler.GetNode(RedCircle)!, Guest, hat.Position, LeapSeconds, size: new Vector2(Wide), lands: mark =>
        {
            if (hat == null)
                return;
            if (!hero.isDie && mark.Meets(hero))
                Hurt(hero, hero.maxHp * Costs);
            isWrong = true;
        });
        Mind.ComeAlong(High, 0, hat.Position, LeapSeconds);
    }

    /// <summary>There is something under it, and it isn't them.</summary>
    private void Find()
    {
        var place = Guest.Object.Position;
        var thing = Show(Others[guessed % Others.Length], place, ThingSize);
        var to = Ground(place + HerosSide * ThingFlies, 1, place);
        Tossed.Begin(thing, () => to, ThingHigh, ThingSeconds, 1);
        thing.Destroy(ThingLies);
        Rolling.Dust(place);
        FightSounds.Tell("bump", Guest);
        Say("GuessesOnceMore", guessed++, WordsSeconds, atOnce: true); // the next blow may be his end
    }
}
