using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Something that the foes of a wave do together, and one thing that whoever steers can do about it. Then, or when it has taken too long, they fight like anybody. Nobody does so on auto.
/// </summary>
internal abstract partial class CrowdAct : Trick, IDeed
{
    /// <summary>From here one sees what they are up to.</summary>
    private const float InSight = 8, AllInSight = 5;

    /// <summary>Their first word is seen before the line that says what to do: the other way round it would wait until the joke is over.</summary>
    private const float HintAfter = 0.5f;

    /// <summary>So long it takes to read that line, and to look up.</summary>
    private const float ReadsHint = 2.5f;

    /// <summary>Whoever has read it and only stands before them so long has them lose patience, and fight.</summary>
    protected virtual float Patience => 4;

    /// <summary>Until then nobody falls, whoever strikes them.</summary>
    private const float Keeps = 0.55f;

    private readonly List<CharacterState> crowd = [];
    private CharacterState? early;
    private Vector3 stood;
    private bool haveDanced, isInPicture;
    private float seenAt = float.MaxValue, decidedAt = float.MaxValue, busyAt, lasts;

    /// <summary>Where the arrow leads, until whoever steers has done it.</summary>
    public SceneObject? Beckons => IsSeen && !IsDecided && !IsOver && !IsGettingEven ? Goal : null;

    /// <summary>Whom the line that says what to do names: a blow near them is for them, whoever else stands nearer.</summary>
    public virtual CharacterState? Named => Beckons.Alive()?.GetComponent<CharacterState>();

    /// <summary>The same, if it isn't one of them.</summary>
    public SceneObject? Errand => Beckons is { } goal && goal != beside && goal.GetComponent<CharacterState>() == null ? goal : null;

    /// <summary>The same, where any blow moves it: one that begins a step or two before it takes its hero there.</summary>
    public virtual SceneObject? ToStrike => null;

    /// <summary>Whence somebody who joins in from afar comes at whoever steers; else from where he waits.</summary>
    public virtual Vector3? ComesFrom => null;

    /// <summary>He would come in vain: whoever steers isn't yet where he is to come at them.</summary>
    public virtual bool AwaitsHero => false;

    public bool IsOver { get; private set; }

    /// <summary>Whoever steers has just done it, and one wants to see what has come of it.</summary>
    public bool IsAnsweredNow => !IsOver && IsAnswered;

    /// <summary>What whoever steers has done to them is just about to land, or has just landed: they are what one looks at.</summary>
    public virtual bool IsLanding => IsAnsweredNow;

    /// <summary>One has only just seen them, and not yet what they are up to.</summary>
    public bool IsNew => Since < HintAfter;

    /// <summary>They are still up to it, and nobody has done anything about it.</summary>
    public bool AwaitsAnswerOf(CharacterState foe) => !IsOver && !IsDecided && !AreBack && crowd.Contains(foe);

    /// <summary>What whoever steers has done to them goes on, and they lie about, hang or totter there.</summary>
    public bool LeavesLying(CharacterState foe) => !IsOver && IsDecided && !AreBack && crowd.Contains(foe);

    /// <summary>Over, and whoever steers has had the better of them.</summary>
    public bool IsWon => IsOver && IsDecided;

    /// <summary>Those who are still up, in their order.</summary>
    protected IReadOnlyList<CharacterState> Crowd => crowd;

    /// <summary>Whoever steers is near enough to see it.</summary>
    public bool IsSeen => seenAt < Time.Seconds;

    /// <summary>Seconds since then.</summary>
    protected float Since => IsSeen ? Time.Seconds - seenAt : 0;

    /// <summary>Whoever steers has done it: now it goes on by itself, however long it takes.</summary>
    protected bool IsDecided => decidedAt < float.MaxValue;

    /// <summary>They are here once more, and come for whoever it was. Now they have time, and it lasts until the last of them has had enough.</summary>
    protected bool AreBack { get; private set; }

    /// <summary>They have had the joke, and now they leap at whoever plays.</summary>
    internal bool IsGettingEven => AreBack && GetsEven != Revenge.None;

    /// <summary>Seconds since it was decided.</summary>
    protected float Gone => IsDecided ? Time.Seconds - decidedAt : 0;

    /// <summary>Where one looks: also after the last of them has left.</summary>
    public virtual Vector3 Place => crowd.Count > 0 ? Middle : stood;

    /// <summary>Somebody among them has his moment, whoever of them is left.</summary>
    public virtual SceneObject? Shows => null;

    /// <summary>Whoever steers flies, or is about to, and will be there in a moment: no picture could catch up with them.</summary>
    public virtual Vector3? FliesTo => null;

    /// <summary>So much room it needs above the ground.</summary>
    public virtual float RoomAbove => 1.5f;

    /// <summary>Somebody is exactly where they are, and nobody makes room for them: one sees them inside something.</summary>
    public virtual bool Holds(SceneObject one) => false;

    /// <summary>What they are about goes on there: friends stand elsewhere.</summary>
    public virtual bool Needs(Vector3 place) => false;

    /// <summary>They have words of their own for whoever is bowled over, which say whether it counts.</summary>
    public virtual bool TellsOfFalls => false;

    /// <summary>While they carry the player's heroes these go as fast as that.</summary>
    public virtual float? HeroesPace => null;

    /// <summary>Whoever steers has done what the tip says.</summary>
    protected virtual bool IsAnswered => IsDecided;

    /// <summary>They want it once more: what the tip says isn't done before that.</summary>
    protected virtual bool WantMore => false;

    /// <summary>They have done it in the way that the tip says: else it goes without a tick.</summary>
    protected virtual bool IsAsTold => true;

    /// <summary>The key of what the player is told; nothing where their own words say it.</summary>
    protected abstract string? Tip { get; }

    /// <summary>That they leap, and what to do about it, is said up to 1-3: from then on red ground says it.</summary>
    private string? Now => !IsGettingEven ? Tip : GetsEven == Revenge.Charges ? null : crowd.Count == 0 || Stuck.Any() ? "StrikeTheStuck" : StoryRules.MustLead ? null : "LetThemMiss";

    public string? Asks => Now is { } tip && IsSeen && Since > HintAfter && (crowd.Count > 0 || AreBack) ? Word(tip) : null;

    /// <summary>Until it is done they go on; once they are back they come for whoever it was. A blow is what everybody tries: where that does nothing one is told at once.</summary>
    public bool IsPatient => Insists && !AreBack && TakesBlows;

    bool IDeed.IsSigned => Now == "StrikeTheStuck";

    bool IDeed.IsAboutRed => SaysWayOut(Now);

    bool IDeed.NeedsRed => NeedsRed(Now);

    /// <summary>Others do the same elsewhere, and have words of their own for it: their keys end in that. What has none is said as everywhere.</summary>
    public string Own { get; init; } = "";

    public virtual (float Done, int All) Progress => default;

    /// <summary>What comes and goes with red ground counts nothing.</summary>
    (float Done, int All) IDeed.Progress => NeedsRed(Now) ? default : Progress;

    /// <summary>A thing of the place that has been touched is at it: one has done what the line asks for, and is asked again only if it has met nobody.</summary>
    bool IDeed.IsDone => Progress is { All: > 0 } whole && whole.Done >= whole.All || Errand.Alive()?.GetComponent<Plaything>() is { IsBusy: true };

    /// <summary>What the tip says can be done just now.</summary>
    public virtual bool Works => true;

    public bool HasPassed => IsOver;

    /// <summary>Once it is decided they have something more in mind: nobody falls before that, whatever strikes them.</summary>
    protected virtual bool ComesBack => GetsEven != Revenge.None;

    /// <summary>With fewer there is nothing to do together.</summary>
    protected virtual int Least => 2;

    /// <summary>More of them would be a heap: then so many come, and bear as much as all.</summary>
    public virtual int AtMost => int.MaxValue;

    /// <summary>The answer is a place, or a way: one gets there on one's own feet.</summary>
    protected virtual bool TakesFeet => false;

    /// <summary>A plain blow at one of them is what the tip asks for.</summary>
    protected virtual bool TakesBlows => !TakesFeet && Tip != null;

    /// <summary>The line says so just now.</summary>
    internal bool AsksForBlows => IsSeen && !IsOver && !IsDecided && TakesBlows;

    /// <summary>From here one sees all of them, and gets there on one's own feet.</summary>
    public bool IsLeftTo(CharacterState hero) => TakesFeet && Beckons != null && crowd.Exists(one => BattleUtil.ReachPos(one, hero, AllInSight));

    /// <summary>From when one sees them on it lasts so long at most.</summary>
    protected virtual float Longest => 15;

    /// <summary>What has become of them is worth a look for so long, before anybody else comes.</summary>
    public virtual float Lingers => 0;

    /// <summary>Whoever hasn't found out by then is rid of them; elsewhere they fight like anybody.</summary>
    protected virtual bool GoesHomeInTheEnd => Insists && !StoryRules.MustLead;

    /// <summary>So long one sees them before a blow changes anything; one that came sooner counts then.</summary>
    protected virtual float Reads => 1.5f;

    /// <summary>What the arrow leads to: mostly whoever is next.</summary>
    protected virtual SceneObject? Goal => Beside(Nearest(Crowd));

    public void Begin(IEnumerable<CharacterState> foes)
    {
        crowd.AddRange(foes);
        foreach (var one in crowd)
        {
            one.Keeps = Keeps;
            one.OnDead += static dead => dead.Lean(Vector3.UnitZ, 0);
            one.OnBeAttack += attacker =>
            {
                if (attacker == CharacterManager.Steered && !(Insists && TakesFeet))
                    busyAt = Time.Seconds;
                if (IsOver || !IsSeen || attacker != CharacterManager.Steered)
                    return;
                if (IsDecided)
                {
                    if (!AreBack)
                        Withstand(one, attacker);
                    return;
                }

                if (AreBack && HaveHadTheirGo(attacker))
                    StruckAgain(one, attacker);
                else if (AreBack)
                    Withstand(one, attacker);
                else if (Since >= Reads)
                    Struck(one, attacker);
                else if (early == null || one == Named)
                    early = one;
            };
        }

        if (crowd.Count >= Least)
            Begin();
        else
            End();
    }

    /// <summary>Once a frame.</summary>
    public void Follow()
    {
        if (IsOver)
            return;
        if (ComesBack && (!AreBack || CharacterManager.Steered is { } steered && !HaveHadTheirGo(steered)))
            crowd.ForEach(static one => one.Keeps = MathF.Max(one.Keeps, DazeKeeps));
        if (HomeBell.IsDance)
        {
            haveDanced = true;
            return;
        }

        crowd.RemoveAll(static one => !one.IsStanding());
        if (crowd.Count > 0)
            stood = Middle;
        if (CharacterManager.Steered is not { } hero)
        {
            if (!Insists)
                GiveUp();
            return; // the next one of them takes over
        }

        if (!IsDecided && !AreBack && !GoesOn(hero))
            return;
        Tell(hero);
        StandInTheWay(hero);
        foreach (var (one, post) in posts)
            Settle(one, post.Position);
        if (haveDanced && IsGettingEven && !IsDecided)
        {
            GiveIn(hero); // nobody wants to get even who has danced
            Decide(0);
        }

        haveDanced = false;
        if (!IsDecided && Since >= Reads && early != null)
        {
            var first = early;
            early = null;
            if (crowd.Contains(first))
                Struck(first, hero);
        }

        if (IsOver)
            return;
        if (AreBack)
            ComeBackFor(hero);
        else if (!IsDecided)
            Play(hero);
        else if (Gone > lasts)
            Finish(hero);
        else
            GoOn(hero);
    }

    /// <summary>Whoever does nothing about it for too long is urged, and in the end they give up.</summary>
    private bool GoesOn(CharacterState hero)
    {
        var isTooLong = IsKeptWaiting(hero) || Since > Longest;
        if (crowd.Count < Least || isTooLong && !Insists || Since > Longest * Longer)
        {
            var left = GoesHomeInTheEnd && isTooLong ? crowd.ToArray() : [];
            GiveUp();
            SendHome(left, hero);
            return false;
        }

        if (isTooLong)
            Urge(hero);
        return true;
    }

    /// <summary>The line says what there is to do from when one sees them until it is done.</summary>
    private void Tell(CharacterState hero)
    {
        if (!IsSeen && crowd.Exists(one => BattleUtil.ReachPos(one, hero, InSight)))
            seenAt = Time.Seconds;
        if (IsAnswered && !WantMore)
            DeedLine.End(this, IsAsTold);
        else if (IsSeen && (isInPicture |= Camera.Main == null || crowd.Exists(static one => BattleUtil.IsInView(one.Object.Position))))
            DeedLine.Begin(this); // nobody reads of what they haven't seen yet
    }

    private void ComeBackFor(CharacterState hero)
    {
        if (!IsDecided)
            ComeFor(hero);
        else if (Gone > lasts)
            EndAndGoHome(hero);
    }

    /// <summary>Whoever is left has had enough.</summary>
    protected void EndAndGoHome(CharacterState hero)
    {
        var left = Insists ? crowd.ToArray() : [];
        End();
        SendHome(left, hero);
    }

    /// <summary>Nobody stays to be chopped at once the joke is over.</summary>
    private static void SendHome(CharacterState[] left, CharacterState hero)
    {
        foreach (var one in left.Where(static one => one.IsStanding() && one.GetComponent<FliesOff>() == null))
            GoesHome.Begin(one, hero);
    }

    /// <summary>Who stands there, and touches nothing.</summary>
    private bool IsKeptWaiting(CharacterState hero)
    {
        if (!StoryRules.IsEarlyOrdinary || SceneBaseManager.instance.Alive() is not { HasGuestCome: false } || Since < HintAfter + ReadsHint || SteeringKeys.Way != Vector2.Zero || hero.pm?.CheckPlayerSkillState() == true && !(Insists && TakesFeet)
            || !crowd.Exists(one => BattleUtil.ReachPos(one, hero, AllInSight)))
            busyAt = Time.Seconds;
        return Time.Seconds > busyAt + Patience;
    }

    /// <summary>Nobody has done anything about it.</summary>
    private void GiveUp()
    {
        DeedLine.End(this, isDone: false);
        End();
    }

    public void End()
    {
        if (IsOver)
            return;
        IsOver = true;
        DeedLine.End(this, IsDecided && IsAsTold);
        foreach (var one in crowd.ToArray())
            LetGo(one);
        foreach (var one in stuck.Where(static one => one.IsStanding() && one.GetComponent<FliesOff>() == null))
            one.Lean(Vector3.UnitZ, 0);
        foreach (var one in stuck)
            Opening.End(one);
        ShowMeant([]);
        stuck.Clear();
        foreach (var post in posts.Values)
            post.Destroy();
        posts.Clear();
        beside.Alive()?.Destroy();
        OnEnd();
        foreach (var thing in things)
            thing.Alive()?.Destroy();
    }

    protected virtual void Begin() { }

    /// <summary>Once a frame, until it is decided.</summary>
    protected abstract void Play(CharacterState hero);

    /// <summary>The player's own hero has met one of them, and it isn't decided yet.</summary>
    protected virtual void Struck(CharacterState one, CharacterState hero) { }

    /// <summary>Once a frame, since it is decided.</summary>
    protected virtual void GoOn(CharacterState hero) { }

    /// <summary>All that has come of it is over.</summary>
    protected virtual void Finish(CharacterState hero)
    {
        if (GetsEven != Revenge.None && crowd.Count >= Least)
            BeginToGetEven(hero);
        else
            End();
    }

    /// <summary>Once a frame since they are back, until it is decided once more: with that it is over.</summary>
    protected virtual void ComeFor(CharacterState hero)
    {
        if (GetsEven == Revenge.Charges)
            ChargeAt(hero);
        else
            LeapAt(hero);
    }

    /// <summary>The player's own hero has met one of them since they are back.</summary>
    protected virtual void StruckAgain(CharacterState one, CharacterState hero) => SendOffForGood(one, hero);

    protected virtual void OnEnd() { }

    /// <summary>Whoever steers has done it, and so long it takes until they fight like anybody.</summary>
    protected void Decide(float seconds)
    {
        (decidedAt, lasts) = (Time.Seconds, seconds);
        foreach (var one in crowd)
            one.GetComponent<Monster_AI>().Alive()?.FallSilent(); // what they came to say would hide what they say now
    }

    /// <summary>They want it once more.</summary>
    protected void Repeat() => (decidedAt, busyAt) = (float.MaxValue, Time.Seconds);

    /// <summary>What has come of it is over, and they don't leave it at that.</summary>
    protected void ComeBack()
    {
        Repeat();
        (AreBack, haveAimed) = (true, false);
    }
}
