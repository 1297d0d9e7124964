using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// At a third of his bar he takes a breath, says one thing, and then he comes, two or three times, with what his fight has taught. Whoever gets out of his way finds him open right there: one blow takes a piece of
/// what is left, and throws him back. Whoever is hit, or misses that moment, meets the same once more. After the last of it he has nothing left, and the player's next blow is his end.
/// His own trick comes back in it, turned round: a class of its own for whoever has one.
/// </summary>
internal class TakesHisStand(Boss_AI mind, CharacterState guest, BossActNode act) : BossTurn(mind, guest, act)
{
    /// <summary>Before he does it again he is only pleased with himself for so long: whom he has hit has time for two blows. From one place to another he leaps in this time.</summary>
    private const float Laughs = 1.7f, Lands = 0.35f;

    /// <summary>What hits within so many seconds of its end has hit with the end of it.</summary>
    private const float AtTheEnd = 1.2f, Settles = 0.1f;

    /// <summary>So long he lies open for one blow, and for the last.</summary>
    private const float OpenSeconds = 2.6f, LastSeconds = 6;

    /// <summary>Of what an exchange is worth so much can go before he comes for it, and so much before he lies open: each blow is felt, and the one that ends it most of all. With so little of his bar left of it, it is struck off.</summary>
    private const float GoesBefore = 0.4f, GoesMeanwhile = 0.6f, GoesAtLast = 0.8f, Nearly = 0.002f;

    /// <summary>One sees for so long what he is about before a blow can break it off.</summary>
    private const float AtLeast = 1;

    /// <summary>One reads what is red for so long at least, and has stood right for so long: whoever turns back at once has left it all the same.</summary>
    private const float Reads = 0.8f, Stands = 0.1f;

    /// <summary>He draws himself up for it.</summary>
    private const float Grows = 1.15f;

    /// <summary>Whoever has missed so many has seen enough of it.</summary>
    private const int Most = 3;

    /// <summary>An exchange is worth this share of all his health at least: of whom a dance has left little there are fewer.</summary>
    private const float WorthSeeing = 0.05f;

    private readonly Queue<BossActNode> exchanges = new(act.Exchanges);
    private float each;

    /// <summary>So many exchanges there are in this stand.</summary>
    protected int All { get; private set; } = act.Exchanges.Length;

    private float layAt, laidAt, askedAt, wrongAt;
    private int missed;
    private bool hasRoom;
    private Does does;

    /// <summary>Whoever has fallen to it was hit, though somebody else goes on.</summary>
    private CharacterState? comesFor;

    /// <summary>Whoever is down to his last breath comes no more: empty is over. What he has begun he ends.</summary>
    protected bool HasShownAll => exchanges.Count == 0 || does == Does.Waits && !EndsWithBlow && Guest.hpPercent < GuestHealth.LastBreath + Nearly;

    protected override bool IsDone => HasShownAll;

    protected override float Longest => CharacterManager.IsSteered ? float.MaxValue : 0;

    /// <summary>What is left of his bar shows how many exchanges are still to come: each is worth the same piece of it. Before he comes for it next to all of it stays: nobody falls without his last word.
    /// Only whoever has him dance may strike off one that they haven't seen, but never the last. A blow that sets off his end leaves something for that: his bar isn't empty before he is down.</summary>
    public override float LeftByBlows => GuestHealth.LastBreath + each * (exchanges.Count - (Mind.IsDancing && exchanges.Count > 1 ? 1 : does == Does.Waits || does == Does.Comes && IsForTheEnd ? GoesBefore
        : does == Does.Comes ? GoesMeanwhile : does == Does.LiesOpen && EndsWithBlow && exchanges.Count == 1 ? GoesAtLast : 1));

    /// <summary>Most of what an exchange is worth is for the blow after it: none before that breaks off what he is about.</summary>
    protected virtual bool IsForTheEnd => false;

    /// <summary>He lies open for one blow, which is worth what is left of this piece.</summary>
    internal float IsWorth => does == Does.LiesOpen && Guest.IsOpen ? MathF.Max(Nearly, (Guest.hpPercent - LeftByBlows) * OfBlow) : 0;

    /// <summary>So much of that the blow takes itself; what it does to him takes the rest, down to <see cref="LeftAfter"/>.</summary>
    protected virtual float OfBlow => 1;

    /// <summary>What the exchanges that are still to come are worth.</summary>
    protected float LeftAfter => GuestHealth.LastBreath + each * exchanges.Count;

    /// <summary>What he comes with next, or has come with; nothing while he lies open for it.</summary>
    protected BossActNode? Next => does is Does.Waits or Does.Comes && exchanges.TryPeek(out var next) ? next : null;

    private bool IsStruckOff => !IsForTheEnd && Guest.hpPercent <= LeftByBlows + Nearly;

    public override bool IsThere => true;

    /// <summary>Whom he means he looks at, however far he leans back for it.</summary>
    public override SceneObject? HasAnEyeOn => does == Does.Comes && Mind.LandsAt == null ? CharacterManager.Steered?.Object : base.HasAnEyeOn;

    public override bool ShowsFace => does == Does.Waits;

    public override void Begin()
    {
        base.Begin();
        var left = MathF.Max(0, Guest.hpPercent - GuestHealth.LastBreath);
        while (exchanges.Count > 1 && left < exchanges.Count * WorthSeeing)
            exchanges.Dequeue();
        (All, each) = (exchanges.Count, left / exchanges.Count);
        Wait(Breath);
        FaceUs();
        Mind.Grow(Grows);
        Pose("victory");
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        switch (does)
        {
            case Does.Waits:
                Await(hero);
                break;
            case Does.Comes when hero.MarkedAt > laidAt && Engine.Time.Seconds > hero.MarkedAt + Settles && Mind is { MarksFor: > 0, IsOnTheWay: false }:
                Mind.Fizzle(); // whom he has hit once meets nothing more of it: they have a moment to get up
                Mind.EndMarks();
                Judge(hero);
                break;
            case Does.Comes when !IsDown || IsOnItsWayBack:
                if (Mind.LandsAt == null && !IsOnItsWayBack)
                    Guest.Object.FaceTo(hero.Object.Position);
                Threaten(hero);
                break;
            case Does.Comes when HasMetHim:
                exchanges.Dequeue();
                Wait(Laughs);
                break;
            case Does.Comes:
                Judge(hero);
                break;
            case Does.LiesOpen when !Guest.IsOpen:
                Again();
                break;
            case Does.IsStruck:
                GoOn(hero);
                break;
        }
    }

    /// <summary>He comes once one has looked at him, and has room for it.</summary>
    private void Await(CharacterState hero)
    {
        if (Since < layAt || !EffectBossWarn.IsFreeToAim || !EffectBossWarn.HasBreath || Camera.Main != null && !BattleUtil.IsInView(Guest.Object.Position))
            return;
        if (missed >= Most)
        {
            TireOut();
            return;
        }

        var next = exchanges.Peek();
        if (!hasRoom && next.marks.Any(static mark => mark.IsLane))
        {
            hasRoom = true;
            if (Mind.TakesRoom(hero, next.rolls > 0))
            {
                layAt = Since + Lands;
                return;
            }
        }

        (does, laidAt, hasRoom) = (Does.Comes, Engine.Time.Seconds, false);
        comesFor = hero;
        Come(hero, next);
        askedAt = wrongAt = Since;
    }

    /// <summary>All of it is down: has it met them?</summary>
    private void Judge(CharacterState hero)
    {
        Settle();
        var isWon = exchanges.Count > 1 && IsStruckOff;
        if (hero != comesFor || HasHit(hero))
            Again(isWon);
        else if (Boss_AI.HasOnlyStriker && !isWon)
            ComeFor(hero);
        else if (exchanges.Count == 1 && !EndsWithBlow)
            exchanges.Dequeue();
        else
            Open();
    }

    /// <summary>They haven't got out of its way, and meet the same once more.</summary>
    protected virtual bool HasHit(CharacterState hero) => hero.MarkedAt >= Engine.Time.Seconds - Settles - AtTheEnd;

    /// <summary>The blow that the last of it is worth is his end, and looks like it, also for whoever has missed too many: he lies open for it once more.</summary>
    protected virtual bool EndsWithBlow => false;

    /// <summary>Whoever has done it knows it.</summary>
    protected override string? Tip => Guest.IsOpen ? null : exchanges.Count == 0 || exchanges.Count < All && missed == 0 ? "" : Order;

    /// <summary>What there is to do about what he comes with, in the words of his own game.</summary>
    protected virtual string Order => "TurnLetItMiss";

    /// <summary>One looks at him for so long before he comes for the first time.</summary>
    protected virtual float Breath => 1;

    /// <summary>Whom a blow has thrown back comes again so soon: whoever has done as they were told sees that it was right, and isn't on red ground for it.</summary>
    protected virtual float Recovers => 1.4f;

    /// <summary>How he looks as one can strike him.</summary>
    protected virtual string Spent => "spent";

    /// <summary>He begins.</summary>
    protected virtual void Come(CharacterState hero, BossActNode exchange) => Mind.LayMarks(exchange);

    /// <summary>Until all that he has marked is down; asked in each picture.</summary>
    protected virtual void Threaten(CharacterState hero) { }

    /// <summary>Nobody has to wait for his mark: it comes down as soon as whoever steers stands where they were told to.</summary>
    protected void LandOnceLeft(CharacterState hero)
    {
        if (EffectBossWarn.Shown.FirstOrDefault(red => red.IsBy(Guest)) is not { IsSeen: true } asked || asked.Meets(hero))
        {
            wrongAt = Since;
        }
        else if (Since > Math.Max(askedAt + Reads, wrongAt + Stands))
        {
            Mind.EndMarks();
            asked.Land();
        }
    }

    /// <summary>It is down.</summary>
    protected virtual void Settle() { }

    /// <summary>All that he has marked has struck.</summary>
    protected virtual bool IsDown => Mind.MarksFor <= -Settles;

    /// <summary>The player has sent it back, and it isn't there yet.</summary>
    protected virtual bool IsOnItsWayBack => false;

    /// <summary>What he came with has met himself: that was the answer, and has taken this piece of his bar.</summary>
    protected virtual bool HasMetHim => false;

    /// <summary>One blow has met him as he lay open, and throws him back.</summary>
    protected virtual void GiveWay(CharacterState hero) => Mind.ThrowBack(hero);

    /// <summary>What belongs to one of his marks happens as that shows, unless a blow has broken off what he was about.</summary>
    protected void AsItShows(BossActNode.Mark mark, Action<float> what)
    {
        var laid = laidAt;
        Mind.CallLater(() =>
        {
            if (does == Does.Comes && laid == laidAt && !IsOver && !Guest.isDie && AISkillHandler.GetNode(mark.Blow) is { } blow)
                what(blow.warn_time);
        }, mark.After);
    }

    /// <summary>He was wrong: one blow takes what this exchange is worth.</summary>
    protected virtual void Open()
    {
        does = Does.LiesOpen;
        Mind.LieOpen(Spent, OpenSeconds, LeftByBlows);
    }

    /// <summary>The blow that takes the last of his piece breaks off what he is about: nobody strikes at a bar that doesn't move. A run is seen to its end, and whom he has hit meanwhile meets all of it.</summary>
    protected override void Struck(CharacterState hero)
    {
        if (does == Does.LiesOpen && Guest.IsOpen)
            does = Does.IsStruck;
        if (does == Does.Comes && IsStruckOff && !Mind.IsDancing && !Mind.IsOnTheWay && Engine.Time.Seconds > laidAt + AtLeast && hero.MarkedAt < laidAt)
            StrikeOff(hero);
    }

    /// <summary>What they have struck off in his dance he no longer comes with.</summary>
    public override void GoOnAfterDance()
    {
        if (does is Does.Waits or Does.Comes && exchanges.Count > 1 && Guest is { isDie: false } && Guest.hpPercent <= GuestHealth.LastBreath + each * (exchanges.Count - 1) + Nearly && CharacterManager.Steered is { isDie: false } hero)
            StrikeOff(hero);
    }

    private void StrikeOff(CharacterState hero)
    {
        Mind.Fizzle();
        Mind.EndMarks();
        Settle();
        Mind.Break(Wreck.Limp);
        does = Does.LiesOpen;
        Mind.Lose(MathF.Max(0, Guest.hpPercent - LeftByBlows), hero);
        GoOn(hero);
    }

    private void GoOn(CharacterState hero)
    {
        exchanges.Dequeue();
        GiveWay(hero);
        Wait(Recovers);
    }

    /// <summary>Nobody gets through it who only stands beside him and strikes: it comes down where they are.</summary>
    private void ComeFor(CharacterState hero)
    {
        missed = 0;
        ComeBackAt(hero, hero.maxHp * HeroTeamScene.Bite);
        Again();
    }

    /// <param name="isWon">They have struck his piece off all the same, and meet what comes next.</param>
    private void Again(bool isWon = false)
    {
        if (isWon)
        {
            exchanges.Dequeue();
        }
        else
        {
            missed++;
        }

        Wait(Laughs);
        Mind.LeapBack();
        Pose("laugh");
    }

    /// <summary>He has laughed so much that he is out of breath: one sees that before he can be struck for the last time.</summary>
    private void TireOut()
    {
        var mayEndIt = EndsWithBlow && missed == Most;
        while (exchanges.Count > (mayEndIt ? 1 : 0))
            exchanges.Dequeue();
        if (mayEndIt)
            Open();
    }

    /// <summary>Nobody does anything about how it ends: he comes again.</summary>
    protected void ComeAgain()
    {
        missed = 0;
        exchanges.Enqueue(Act.Exchanges[^1]);
        Again();
    }

    private void Wait(float seconds) => (does, layAt) = (Does.Waits, Since + seconds);

    public override void End()
    {
        base.End();
        Settle();
        Mind.Grow(1, stays: true);
        Mind.Fizzle();
        if (IsDone)
            GiveAll();
    }

    /// <summary>Nothing of his is left.</summary>
    protected virtual void GiveAll() => Mind.GiveAll(Spent, LastSeconds);

    private enum Does
    {
        Waits,
        Comes,
        LiesOpen,
        IsStruck,
    }
}
