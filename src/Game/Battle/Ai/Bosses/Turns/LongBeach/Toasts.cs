using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// His whole fight is a rhythm. He holds bread over the fire: white, golden, black. Whoever strikes while it is golden sends it to the hungry people around the fire, or onto his own head, and
/// that is what his health goes by. First one slice at a time, then two, then a whole loaf in a row, and then a single one for everybody, as large as a bed. What burns falls into the fire that
/// one looks after, and the last of it flies at whoever let it burn; whoever strikes white bread all the time has it in their face. Nothing goes on by itself: what was missed comes again, and only that, and once he is inside
/// his own sandwich the rest of his bar is for the player's blows.
/// </summary>
internal sealed partial class Toasts(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>What he holds out at once: how large, how long it stays golden, and of each slice how far aside and how long it takes until then.</summary>
    private sealed record Batch(float Size, float Golden, params (float Aside, float Brown)[] Slices);

    /// <summary>What comes after each other.</summary>
    private sealed record Round(params Batch[] Batches)
    {
        public int Slices => Batches.Sum(static batch => batch.Slices.Length);
    }

    private static readonly Round[] Rounds =
    [
        new(new Batch(Large, 1.3f, (0, 1.4f)), new Batch(Large, 0.9f, (0, 0.9f))),
        new(new Batch(Middling, 0.9f, (-0.55f, 1), (0.55f, 1.9f))),
        new(new Batch(Small, 0.85f, (-0.9f, 1), (-0.45f, 1.55f), (0, 2.1f), (0.45f, 2.65f), (0.9f, 3.2f))),
        new(new Batch(Greatest, 1, (0, 1.6f)), new Batch(Greatest, 0.85f, (0, 1.1f))),
    ];

    private const float Large = 1.4f, Middling = 1.15f, Small = 0.72f, Greatest = 2.7f;

    /// <summary>Until it is golden it has no more than this of that colour. So quickly it burns, and so long one sees it black before it flies. A blow may begin a little too soon or too late, one blow is one blow, and a new slice has to be seen before any is too early.</summary>
    private const float Pale = 0.45f, Burns = 0.15f, Black = 0.4f, Soon = 0.2f, Late = 0.12f, OneBlow = 0.35f, IsNew = 0.45f, Begins = 0.9f, Pause = 0.6f, BetweenRounds = 1.5f;

    /// <summary>Whoever has pressed for so long holds the key.</summary>
    private const float Holds = 0.4f;

    /// <summary>He waits so long for whoever isn't at the fire yet.</summary>
    private const float WaitsForGuests = 3.5f;

    /// <summary>It flies once the butter has reached it that each blow sends: so long that takes, so fast, from so high, and it stays on this side of it.</summary>
    private const float Swing = 0.12f, ShotPace = 14, Hand = 0.8f, ButterHigh = 0.35f, InFront = 0.14f;

    /// <summary>Whoever has missed the same so often has so much more time for it, and everybody around the fire calls out. More than two at once are a row.</summary>
    private const int Helped = 2, Pair = 2;
    private const float Longer = 1.7f;

    /// <summary>The fire is between him and whoever plays, with the bread over it: they come to it before he begins. Friends wait at its sides, above the buttons.</summary>
    private const float Beside = 2, Behind = 0.7f, HerosBehind = 0.6f, FriendsAside = 1.9f, FriendsBefore = 1.2f;

    /// <summary>Whoever has stepped off the red comes back the shortest way, as near to the fire as this.</summary>
    private const float BackAt = 2.2f;

    /// <summary>How high the bread is, and how much higher a row of it, so that nobody hides it who runs along; and from where one reaches it with anything: it hangs over the fire, and looks as if it were behind it, so that some go there. The great one lies back, so that one sees all of it.</summary>
    private const float High = 1.5f, OverHeads = 0.55f, Reach = 3.6f, Sees = 15, LiesBack = 68;

    private const float FliesSeconds = 0.6f, FliesHigh = 1.1f, UpSeconds = 0.9f, UpHigh = 1, Spins = 900, Pops = 1.25f, OnFaceSize = 0.85f, Bitten = 0.5f, Mouth = 0.7f, EatsSeconds = 2.4f;

    /// <summary>Whoever strikes white bread so often has it in their face: it costs them this share of what is left, and lies there so long.</summary>
    private const int Patience = 3;
    private const float Slaps = 0.1f, SlapSeconds = 1.6f;

    /// <summary>So much longer bread takes where a fork comes down first, and what that costs whoever stays.</summary>
    private const float Forks = 0.7f, Pricks = 0.1f;

    /// <summary>So much of his health is left for the player's own blows, once he is a sandwich.</summary>
    private const float ForBlows = GuestHealth.BeforeStand;

    private const float WordsSeconds = 1.7f, BlindSeconds = 7, GloatSeconds = 2, HatHigh = 0.1f;

    /// <summary>What he wears reaches so far above his head.</summary>
    private const float HatsHigh = 0.9f;

    /// <summary>To one side of him there is bread, and so far beyond the fire.</summary>
    public override Vector3? ReachesTo => end;

    /// <summary>Of all rounds together: what is done stays done.</summary>
    public override (float Done, int All) Progress => (hasLanded || IsOut ? AllSlices : Rounds.Take(round).Sum(static one => one.Slices) + given, AllSlices);

    private static readonly int AllSlices = Rounds.Sum(static one => one.Slices);

    internal const string Slice = "toast_slice";
    private const string Fork = "toasting_fork", Buttered = "toast_hat", Butter = "butter_pat";

    /// <summary>What he says: too soon, too late, as the first and the last slice of a round leave him, if there is nothing left but coal, as the great one is turned over, and flies, before
    /// each round but the first, and to whom he gives it raw.</summary>
    private const int TooSoon = 0, TooLate = 1, Taken = 2, Last = 4, Coal = 5, TurnsOver = 6, NotAgain = 7, NextRound = 7, Raw = 11;

    private static readonly Colour White = Colour.White, Done = new(1, 0.7f, 0.26f), Burnt = new(0.09f, 0.07f, 0.08f), Shine = new(1, 0.8f, 0.15f);

    /// <summary>Now is the moment for it.</summary>
    internal static void Gild(SceneObject bread)
    {
        if (bread.GetComponent<ModelRenderer>() is { } looks)
            (looks.Tint, looks.Outline) = (Done, Shine);
    }

    private readonly string[] words = TI18N.GetLang("ToastsWords").Split('|');
    private readonly List<Bread> breads = [];
    private readonly List<Flight> flights = [];
    private readonly List<SceneObject> hats = [];

    /// <summary>Where they hung that were missed just now, and before that.</summary>
    private readonly List<float> missed = [];
    private float[] again = [];
    private CharacterState[] hungry = [];
    private SceneObject post = null!;
    private Vector3 end;
    private Vector3? struck;
    private float greatAside, nextAt = Begins, struckAt, pressedAt = FightTouch.PressedAt;
    private int round, batch, given, tooSoon, fed, misses, burnt, stoked;
    private bool hasLanded;

    public override bool TakesBlows => true;

    /// <summary>Whoever is further from the fire keeps theirs.</summary>
    public override bool TakesSkills => CharacterManager.Steered is { } hero && IsNear(hero);

    public override bool IsFelt => true;

    public override IEnumerable<SceneObject> Watched => breads.Select(static bread => bread.Thing);

    /// <summary>They count as one blow on the bread, and no more.</summary>
    public override bool GivesSkillsBack => true;

    /// <summary>What he holds out hangs higher than his prongs.</summary>
    public override float RoomAbove => HatsHigh;

    public override bool IsWatching => Beckons == null && !IsNow;

    /// <summary>Until the blow is over it stays with the slice that it was for.</summary>
    public override Vector3? BlowsAt(CharacterState hero) => Since < struckAt + OneBlow ? struck : breads.Count > 0 && IsNear(hero) ? SeenAt(NextFor(hero)) : null;

    /// <summary>Each slice wants a press of its own.</summary>
    public override bool? WantsBlow => IsNow ? true : null;

    public override bool IsInVain(CharacterState hero) => breads.Count == 0;

    public override bool AsksForBlow(CharacterState hero) => IsNow && IsNear(hero);

    protected override string? Cry => misses > 0 && FightTouch.HeldFor > Holds && breads.Count > 0 ? "LetGoOfIt" : IsNow && Beckons == null ? "CallNow" : null;

    public override bool IsAtHand => true;

    public override float LeftInDance => ForBlows;

    /// <summary>Whoever isn't at the fire has a place there, on the shortest way.</summary>
    public override SceneObject? Beckons => CharacterManager.Steered is { } hero && !IsNear(hero) ? post : null;

    protected override float Waits => 90;

    protected override float Glance => 0; // it is all he has

    protected override bool IsDone => hasLanded;

    private bool IsNow => breads.Exists(static bread => bread.IsGolden);

    public override SceneObject? ToStrike => Beckons;

    private bool IsNear(CharacterState hero) => Between(hero.Object.Position, Middle) <= Reach;

    private bool IsHelped => misses >= Helped;

    private float Golden => Now.Batches[batch].Golden * (IsHelped ? Longer : 1);

    private Round Now => Rounds[Math.Min(round, Rounds.Length - 1)];

    private bool IsLoaf => Now.Batches[batch].Slices.Length > Pair;

    private bool IsGreat => round == Rounds.Length - 1;

    private bool IsOut => round == Rounds.Length;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        var (way, aside) = (IntoPicture, HerosSide);
        end = Middle + aside * Beside;
        Mind.PutUp(Middle - aside * Beside + way * Behind);
        Guest.Object.FaceTo(Middle - way * Beside); // and we see his face
        post = ShowRing(Middle);
        post.Active = false;
        Stare(true);
    }

    public override void Play()
    {
        SeatFriends();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        foreach (var flight in flights.ToArray()) // one may lead to the next
        {
            if (flight.Go())
                flights.Remove(flight);
        }

        if (!post.Active && Beckons != null)
            post.Position = Ground(Middle + Way(Middle, hero.Object.Position, IntoPicture) * BackAt, 1, Middle) with { Y = post.Position.Y };
        post.Active = Beckons != null;
        var isSkill = StrikesAnew(hero) && hero.mCurSkillStatus >= SkillStatus.skill1;
        var isBlow = Since > struckAt + OneBlow && (isSkill || FightTouch.PressedAt != pressedAt);
        if (isBlow)
            pressedAt = FightTouch.PressedAt;
        if (isBlow && breads.Count == 0 && flights.Count == 0)
            Guest.Ring(hero); // he himself only rings
        if (breads.Count == 0)
        {
            if (!IsOut && Since > nextAt && (!IsGreat || flights.Count == 0) && (Beckons == null || Since > nextAt + WaitsForGuests))
                HoldOut(hero);
            return;
        }

        foreach (var bread in breads.ToArray())
        {
            if (Brown(bread))
                Burn(hero, bread);
        }

        if (isBlow && breads.Count > 0 && IsNear(hero))
            Strike(hero, isSkill);
        if (breads.Count == 0)
            GoOn();
    }

    public override void End()
    {
        base.End();
        Stare(false);
        ComeBack();
        post.Destroy();
        breads.ForEach(static bread => bread.Clear());
        flights.ForEach(static flight => flight.Thing.Alive()?.Destroy());
        Mind.Move(Ground(Guest.Object.Position, Beside, Middle));
        if (hasLanded)
        {
            Mind.Wears = HatsHigh;
            Mind.LieLow("spent", BlindSeconds, Vector3.UnitZ, 0);
            FightTouch._instance.Alive()?.OfferAll();
            Mind.AfterRest(() =>
            {
                if (!Guest.isDie)
                    TakeOffHats(); // else he is seen with them to the end
            });
            return;
        }

        TakeOffHats();
        Mind.Speak(words[Coal], WordsSeconds);
        Mind.Gloat(GloatSeconds);
    }

    /// <summary>What was pressed while he danced was for him.</summary>
    public override void GoOnAfterDance() => pressedAt = FightTouch.PressedAt;

    private void TakeOffHats()
    {
        hats.ForEach(static hat => hat.Alive()?.Destroy());
        Mind.Wears = 0;
    }

    private void SeatFriends()
    {
        var aside = Maths.RightOf(IntoPicture) * FriendsAside;
        foreach (var friend in Friends)
        {
            Await(friend, Middle + aside - IntoPicture * FriendsBefore, does: null);
            aside = -aside;
        }
    }

    /// <summary>Everybody who came with him is hungry, too, and thinks of nothing else.</summary>
    private void Stare(bool isHungry)
    {
        hungry = [.. BattleUtil.FoesNear(Middle, Sees).Where(static foe => !BattleUtil.IsBoss(foe.CharData))];
        foreach (var foe in hungry)
        {
            foe.DisableScripts(!isHungry);
            if (!isHungry)
                continue;
            foe.pm?.Stop(true);
            foe.Object.FaceTo(Middle);
        }
    }

    /// <summary>All around the fire live with the bread, friend and foe.</summary>
    private void Gasp(string how)
    {
        foreach (var foe in hungry)
            foe.Alive()?.GetComponent<ModelRenderer>()?.Act(how);
        foreach (var friend in Friends)
            friend.GetComponent<ModelRenderer>()?.Act(how);
        for (var i = 0; i < Patience; i++)
            SceneBaseManager.instance.Alive()?.Hungry(i)?.Act(how);
    }

    private void GoOn()
    {
        nextAt = Math.Max(nextAt, Since + Pause);
        again = IsLoaf && missed.Count <= Pair ? [] : [.. missed]; // after a whole loaf nobody wants a single slice
        missed.Clear();
        if (again.Length > 0)
        {
            misses++;
            return;
        }

        misses = 0;
        if (round > 0 && !IsGreat)
            CallForMore();
        if (++batch < Now.Batches.Length)
            return;
        (round, batch, given, nextAt) = (round + 1, 0, IsGreat ? given : 0, Math.Max(nextAt, Since + BetweenRounds));
        if (!IsOut)
            Mind.CallLater(() =>
            {
                if (!IsOver)
                    Mind.Speak(words[NextRound + round], WordsSeconds);
            }, Pause);
    }
}
