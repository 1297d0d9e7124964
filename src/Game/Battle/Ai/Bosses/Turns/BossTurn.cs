using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What turns a guest's fight round: nobody can fight him meanwhile, because there is something else to do. It comes from who he is, and afterwards he is
/// another one: the rows of his acts say how. It begins, plays in each picture until it is over, and ends. What a turn is made with is in BossTurn.Tools.cs.
/// </summary>
internal abstract partial class BossTurn(Boss_AI mind, CharacterState guest, BossActNode act) : Trick, IDeed
{
    private const float Half = 0.5f;

    private float begun, patience;

    protected Boss_AI Mind => mind;

    protected CharacterState Guest => guest;

    /// <summary>The row that began it: its marks are laid when the turn says so.</summary>
    public BossActNode Act => act;

    /// <summary>Where he stood as it began.</summary>
    protected Vector3 Middle { get; set; }

    protected float Since => Time.Seconds - begun;

    public bool IsOver => IsDone || Since > Longest && !(IsPouncing && CharacterManager.IsSteered);

    protected abstract bool IsDone { get; }

    /// <summary>The player has found the answer.</summary>
    public virtual bool IsAnswered => IsDone;

    /// <summary>Whoever finds the answer so soon has it at a glance, and catches him off guard (<see cref="Boss_AI.Outwit"/>).</summary>
    protected virtual float Glance => patience * Half;

    public bool IsAtAGlance => Since < Glance;

    /// <summary>It is what his level is about: whoever answers it has the third star, and whoever misses it meets it once more.</summary>
    public virtual bool IsTrick => false;

    /// <summary>It comes again, and the star is for who gets through to the last of it.</summary>
    public virtual bool IsWonAtLast => false;

    /// <summary>Whoever misses it meets it once more, though no star hangs on it.</summary>
    public virtual bool ComesAgain => false;

    /// <summary>So soon, if his acts don't bring it back anyway.</summary>
    public virtual float OnceMore => 5;

    /// <summary>Who doesn't find out what to do waits no longer than this.</summary>
    protected virtual float Longest => 24;

    /// <summary>The key of what the player is told to do, for as long as it is true. Without one the third star's words say it.</summary>
    protected virtual string? Tip => null;

    /// <summary>The key of what counts at this very moment.</summary>
    protected virtual string? Cry => null;

    public string? CallsOut => Cry is { } cry ? TI18N.GetLang(cry) : null;

    public string? Asks => mind.HasStage ? null : Tip is { } tip ? TI18N.GetLang(tip) : guest.IsOpen ? TI18N.GetLang("TurnNowYou") : IsTrick ? Battle?.TrickWords : null;

    public virtual bool Works => true;

    /// <summary>He doesn't rest, and for a moment the player's own blows count all the same: so much of it is left, as a share. One sees it run out over him.</summary>
    public virtual float? OpenLeft => null;

    /// <summary>Over whom there is a sign to strike.</summary>
    public virtual SceneObject? StrikesAt => OpenLeft > 0 ? guest.Object : null;

    /// <summary>The line asks for nothing but blows: how far one is with his game waits.</summary>
    private bool AsksToStrike => (OpenLeft != null || guest.IsOpen) && (Tip ?? "TurnNowYou") is "TurnNowYou" or "TurnSplash";

    bool IDeed.IsSigned => AsksToStrike && Tip != "TurnSplash"; // that it is water nobody sees before

    float IDeed.DoneAt => AsksToStrike ? CharacterManager.Steered?.MetAt ?? 0 : IsFelt ? Mind.FeltAt : 0;

    (float Done, int All) IDeed.Progress => AsksToStrike || NeedsRed(Tip) ? default : Progress;

    bool IDeed.IsDone => Progress is { All: > 0 } whole && whole.Done >= whole.All;

    public virtual bool IsAboutRed => SaysWayOut(Tip);

    /// <inheritdoc cref="IDeed.OffRed"/>
    public virtual string? OffRed => null;

    bool IDeed.NeedsRed => NeedsRed(Tip);

    public virtual (float Done, int All) Progress => default;

    public bool HasPassed => mind == null || !mind.IsAbout(this);

    protected static HeroTeamScene? Battle => SceneBaseManager.instance.Alive() as HeroTeamScene;

    /// <summary>Nothing flies off him as something lands on him: it would hide him, or look like what he throws.</summary>
    public virtual bool KeepsHisThings => false;

    /// <summary>One can strike him meanwhile, but it costs him next to nothing.</summary>
    public virtual bool IsThere => false;

    /// <summary>He stands there where one sees him: whoever has him dance can strike him, whatever he is about.</summary>
    public virtual bool IsAtHand => IsThere || StoryRules.GuestsAreBold;

    /// <summary>Plain blows leave him so much meanwhile: the rest is for what there is to do.</summary>
    public virtual float LeftByBlows => 0;

    /// <summary>What the player does to him here costs him health (<see cref="Cost"/>).</summary>
    public virtual bool IsFelt => false;

    /// <summary>Whoever may strike him while he dances in the midst of it leaves him so much of his health.</summary>
    public virtual float LeftInDance => LeftByBlows;

    /// <summary>The key of what helps in his game while he has to dance; nothing of its own where any blow does, and empty where his game is just that.</summary>
    public virtual string? InDance => null;

    /// <summary>Who plays along with him dances, too.</summary>
    public virtual void BeginDance() { }

    /// <summary>Whoever has used the dance well is ahead in his game: it goes on where they are.</summary>
    public virtual void GoOnAfterDance() { }

    /// <summary>He is up where the picture has to look for him.</summary>
    public virtual bool IsUp => false;

    /// <summary>From there he comes to the ground for a dance, where one can strike him.</summary>
    public virtual bool ComesDownToDance => false;

    /// <summary>A thing stands there in his place: that is him, and belongs in the picture as he does.</summary>
    public virtual bool IsSeenAsThing => false;

    /// <summary>What he carries stands so high above him, and is to be seen.</summary>
    public virtual float RoomAbove => 0;

    /// <summary>So far to each side of him there is something to see.</summary>
    public virtual float RoomBeside => 0;

    /// <summary>One goes by how these look: all of them are in the picture, whole, wherever one stands, and no words lie on them.</summary>
    public virtual IEnumerable<SceneObject> Watched => [];

    /// <summary>What he has an eye on himself while he waits: he looks there, and at the player in between.</summary>
    public virtual SceneObject? HasAnEyeOn => Watched.FirstOrDefault() ?? (IsGuess || IsUp || !IsAtHand || Beckons == Guest.Object ? null : Beckons);

    /// <summary>Who plays along: they are in the picture with him, wherever they stand.</summary>
    public virtual IEnumerable<SceneObject> Company => [];

    /// <summary>What he is about goes on up to there, on one side of him only.</summary>
    public virtual Vector3? ReachesTo => null;

    /// <summary>What stands on his floor matters: it is seen, also where it is nearer than the hero.</summary>
    public virtual bool NeedsThePlace => false;

    /// <summary>His face tells how he likes it, wherever he runs.</summary>
    public virtual bool ShowsFace => false;

    /// <summary>That one doesn't see his face is the joke, or he goes straight on and can't look about.</summary>
    public virtual bool LooksAway => false;

    /// <summary>They stand on his back, or are himself under them.</summary>
    public virtual bool Carries(SceneObject who) => false;

    /// <summary>At what they pull, if they do.</summary>
    public virtual Vector3? PulledBy(SceneObject who) => null;

    /// <summary>How far from the player's hero he goes round them, if he does: the picture stays with them, not with him.</summary>
    public virtual float? GoesRound => null;

    /// <summary>Around what he flies, how far from it, if he does: all of his way is in the picture, which stands still, and he comes and goes.</summary>
    public virtual (Vector3 Middle, float Far)? Circles => null;

    /// <summary>He comes and goes there, but never out of the picture: it gives way to him at its rim, and stands still otherwise.</summary>
    public virtual bool StaysInSight => false;

    /// <summary>Where the arrow leads meanwhile, and what shines there if it is a thing of the place.</summary>
    public virtual SceneObject? Beckons => null;

    /// <summary>What friends do who look on, one after the other: they are in it, too. Nothing of their own where they only cheer.</summary>
    public virtual string[]? Along => null;

    /// <summary>That is for the player to find out: no arrow leads there, and no friend points.</summary>
    public virtual bool IsGuess => false;

    /// <summary>So many times as fast as in a fight heroes go meanwhile; without it they run, as wherever nobody can be fought.</summary>
    public virtual float? HeroesPace => null;

    /// <summary>Whoever plays hangs on something of his: nothing is thrown after them.</summary>
    public virtual bool HoldsHero => false;

    /// <summary>It is all about where one stands: blows get nobody any further, and whoever holds the key is reminded of what does.</summary>
    public virtual bool TakesFeet => false;

    /// <summary>Whoever plays strikes something that he does, where they stand.</summary>
    public virtual bool TakesBlows => false;

    /// <summary>To what a blow takes whoever steers, if they stand a step or two before it; nothing once a blow counts from there.</summary>
    public virtual SceneObject? ToStrike => null;

    /// <summary>Where that is, for a hero who strikes now: they turn to it.</summary>
    public virtual Vector3? BlowsAt(CharacterState hero) => null;

    /// <summary>The same for their skills, also where no blow does anything.</summary>
    public virtual bool TakesSkills => TakesBlows;

    /// <summary>A friend who is called does something in his game, too: they needn't wait until he can be struck.</summary>
    public virtual bool TakesCalled => false;

    /// <summary>A blow counts at its own moment only: now, or not yet. Nothing where any will do.</summary>
    public virtual bool? WantsBlow => null;

    /// <summary>A plain blow of theirs that begins now does nothing: it rings on him.</summary>
    public virtual bool IsInVain(CharacterState hero) => !TakesBlows || WantsBlow == false;

    /// <summary>It is what there is to do at this moment: the attack key shines.</summary>
    public virtual bool AsksForBlow(CharacterState hero) => WantsBlow != false && !IsInVain(hero);

    /// <summary>No skill does anything here: whoever tries one has it back.</summary>
    public virtual bool GivesSkillsBack => false;

    /// <summary>Where he walks meanwhile.</summary>
    public virtual Vector3? GoesTo => null;

    /// <summary>Whoever moves or strikes now has it go wrong.</summary>
    public virtual bool IsWatching => false;

    /// <summary>He hears every step: one goes on tiptoe.</summary>
    public virtual bool IsCreptUpOn => false;

    /// <summary>What comes after it at once, if it has been answered.</summary>
    internal virtual BossTurn? Then => null;

    /// <summary>What comes down meanwhile comes from him, and one sees him gather for it.</summary>
    internal virtual bool IsHisRed => true;

    /// <summary>He has what he wants: there is nothing left to press, and one looks at that.</summary>
    internal virtual bool IsHisEnd => false;

    /// <summary>For so long he marks nothing after it.</summary>
    public virtual float Calm => 0;

    public virtual void Begin()
    {
        (begun, patience, Middle) = (Time.Seconds, Longest, guest.Object.Position);
        guest.SetOutOfReach(!IsThere);
        FightTouch.OfferAgain();
        guest.OnBeAttack += Feel;
        DeedLine.Begin(this);
    }

    public virtual void Play() { }

    public virtual void End()
    {
        guest.OnBeAttack -= Feel;
        guest.SetOutOfReach(false);
        mind.Roll(Vector3.UnitZ, 0);
        reach.Alive()?.Object.Destroy();
        SendAway();
    }

    /// <summary>Something of his has struck him.</summary>
    public virtual void Meet() { }

    /// <summary>From where they stand no blow does anything, and the answer is a few steps ahead: who holds both keys walks.</summary>
    public virtual bool WantsSteps(CharacterState hero) => false;

    /// <summary>None can harm him, but from where they stand a blow counts in his game: it doesn't ring.</summary>
    public virtual bool CountsFor(CharacterState hero) => false;

    /// <summary>From where they stand all blows and skills meet something that he holds before himself, and take nothing from him.</summary>
    public virtual bool FendsOff(CharacterState hero) => false;

    /// <summary>A blow or a skill of the player's own hero has met him.</summary>
    protected virtual void Struck(CharacterState hero) { }

    private void Feel(CharacterState attacker)
    {
        if (attacker == CharacterManager.Steered)
            Struck(attacker);
    }
}
