using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// His whole fight is a rhythm. He holds bread over the fire: white, golden, black. Whoever strikes while it is golden sends it to the hungry people around the fire, or onto his own head, and
/// that is what his health goes by. First one slice at a time, then two, then a whole loaf in a row, and then a single one for everybody, as large as a bed. What burns falls into the fire that
/// one looks after, and he blames whoever let it burn; whoever strikes white bread all the time has it in their face. Nothing goes on by itself: what was missed comes again, and only that, and once he is inside
/// his own sandwich the rest of his bar is for the player's blows.
/// </summary>
internal sealed class Toasts(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>What he holds out at once: how large, and of each slice how far aside and how long it takes until it is golden.</summary>
    private sealed record Batch(float Size, params (float Aside, float Brown)[] Slices);

    /// <summary>How long they stay golden, and what comes after each other.</summary>
    private sealed record Round(float Golden, params Batch[] Batches)
    {
        public int Slices => Batches.Sum(static batch => batch.Slices.Length);
    }

    private static readonly Round[] Rounds =
    [
        new(1.2f, new Batch(Large, (0, 1.4f)), new Batch(Large, (0, 0.9f))),
        new(1.4f, new Batch(Middling, (-0.55f, 1), (0.55f, 1.9f)), new Batch(Middling, (0.55f, 0.8f), (-0.55f, 1.4f))),
        new(0.85f, new Batch(Small, (-0.9f, 1), (-0.45f, 1.55f), (0, 2.1f), (0.45f, 2.65f), (0.9f, 3.2f))),
        new(1.2f, new Batch(Greatest, (0, 1.6f)), new Batch(Greatest, (0, 1.1f))),
    ];

    private const float Large = 1.4f, Middling = 1.15f, Small = 0.72f, Greatest = 2.7f;

    /// <summary>Until it is golden it has no more than this of that colour. So long it burns before it falls. A blow may begin a little too soon, one blow is one blow, and a new slice has to be seen before any is too early.</summary>
    private const float Pale = 0.45f, Burns = 0.25f, Black = 0.35f, Soon = 0.2f, OneBlow = 0.35f, IsNew = 0.45f, Begins = 0.9f, Pause = 0.6f, BetweenRounds = 1.5f;

    /// <summary>Whoever has pressed for so long holds the key.</summary>
    private const float Holds = 0.4f;

    /// <summary>He waits so long for whoever isn't at the fire yet.</summary>
    private const float WaitsForGuests = 3.5f;

    /// <summary>It flies once the butter has reached it that each blow sends: so long that takes, so fast, from so high, and it stays on this side of it.</summary>
    private const float Swing = 0.12f, ShotPace = 14, Hand = 0.8f, ButterHigh = 0.35f, InFront = 0.14f;

    /// <summary>Whoever has missed the same so often has so much more time for it, and everybody around the fire calls out.</summary>
    private const int Helped = 2, Pair = 2;
    private const float Longer = 1.7f;

    /// <summary>Each slice of a row that falls into the fire takes so much of it, and one for which somebody is to blame again; so long it is on its way.</summary>
    private const float Smothers = 0.04f, SmothersAgain = 0.12f, FallsSeconds = 0.3f;

    /// <summary>Each slice that is sent home gives it back so much.</summary>
    private const float Kindles = 0.03f;

    /// <summary>What burns costs whoever plays this share of all health, and each time so much more, up to that.</summary>
    private const float Blamed = 0.06f, MoreBlamed = 0.03f, MostBlamed = 0.18f;

    /// <summary>The bread is between him and whoever plays. So far they stand beside the fire and behind it, right where it comes; friends wait at its sides, above the buttons.</summary>
    private const float Beside = 2, Behind = 0.7f, HerosAside = 1.35f, HerosBehind = 0.6f, FriendsAside = 1.9f, FriendsBefore = 1.2f;

    /// <summary>How high the bread is, and how much higher a row of it, so that nobody hides it who runs along; and from where one reaches it with anything: it hangs over the fire, and looks as if it were behind it, so that some go there. The great one lies back, so that one sees all of it.</summary>
    private const float High = 1.5f, OverHeads = 0.55f, Reach = 3.6f, Sees = 15, LiesBack = 68;

    private const float FliesSeconds = 0.6f, FliesHigh = 1.1f, UpSeconds = 0.9f, UpHigh = 1, Spins = 900, Pops = 1.25f, OnFaceSize = 0.85f, Bitten = 0.5f, Mouth = 0.7f, EatsSeconds = 2.4f;

    /// <summary>What is so large turns over slowly, and ends around his neck.</summary>
    private const float TurnsOverSeconds = 0.8f, TurnsOverHigh = 1.4f, GreatUpSeconds = 1.2f, GreatUpHigh = 1.3f, Collar = 0.62f, CollarSize = 2;

    /// <summary>Whoever strikes white bread so often has it in their face: it costs them this share of what is left, and lies there so long.</summary>
    private const int Patience = 3;
    private const float Slaps = 0.1f, SlapSeconds = 1.6f;

    /// <summary>What lands on them is as large as a wardrobe: so long it presses them flat, and for so long what was burnt leaves them black.</summary>
    private const float Flattens = 0.26f, SootSeconds = 2.6f;

    /// <summary>White bread gives way so far.</summary>
    private const float Gives = 0.3f;

    /// <summary>So much of his health is left for the player's own blows, once he is a sandwich.</summary>
    private const float ForBlows = 0.25f;

    private const float WordsSeconds = 1.7f, BlindSeconds = 7, GloatSeconds = 2, HatHigh = 0.1f;

    /// <summary>What he wears reaches so far above his head.</summary>
    private const float HatsHigh = 0.9f;

    /// <summary>Whoever catches a slice leaps so far towards the fire for it.</summary>
    private const float Catches = 0.7f;

    /// <summary>To one side of him there is bread, and so far beyond the fire.</summary>
    public override Vector3? ReachesTo => end;

    /// <summary>How many slices there are at his present game, and how many one has had.</summary>
    /// <summary>Of all rounds together: what is done stays done.</summary>
    public override (float Done, int All) Progress => (hasLanded || IsOut ? AllSlices : Rounds.Take(round).Sum(static one => one.Slices) + given, AllSlices);

    private static readonly int AllSlices = Rounds.Sum(static one => one.Slices);

    private const float ButterSize = 2.4f;

    /// <summary>Whoever has stepped off the red has so long to come back before the first slice is golden.</summary>
    private const float Returns = 0.6f;

    /// <summary>A friend draws back for so long before the wood flies.</summary>
    private const float DrawsBack = 0.35f, LogSize = 0.5f, SparksSeconds = 1;

    private const string Wood = "driftwood", Sparks = "Effect/Prefabs/Hit/Critical";

    private const string Slice = "toast_slice", Buttered = "toast_hat", Butter = "butter_pat";

    /// <summary>What he says: too soon, too late, as the first and the last slice of a round leave him, if there is nothing left but coal, as the great one is turned over, and flies, before
    /// each round but the first, and to whom he gives it raw.</summary>
    private const int TooSoon = 0, TooLate = 1, Taken = 2, Last = 4, Coal = 5, TurnsOver = 6, NotAgain = 7, NextRound = 7, Raw = 11;

    private static readonly Colour White = Colour.White, Done = new(1, 0.7f, 0.26f), Burnt = new(0.16f, 0.12f, 0.13f), Shine = new(1, 0.8f, 0.15f);

    /// <summary>On his prongs, over his eyes, one on top of the other, on whose face it lands, and where one eats it.</summary>
    private static readonly Vector3 OnHead = new(0, 0.6f, 0.04f), AroundNeck = new(0, -0.28f, 0), OnFace = new(0, 0.15f, 0.3f), AtMouth = new(0, -0.05f, 0.42f);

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
    private bool hasLanded, hasCome;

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
    public override bool? WantsBlow => IsNow ? !(FightTouch.IsPressing && FightTouch.PressedAt == pressedAt) : null;

    public override bool IsInVain(CharacterState hero) => breads.Count == 0;

    public override bool IsHeldInVain => FightTouch.HeldFor > Holds && breads.Count > 0;

    protected override string? Cry => IsNow && (round == 0 || IsGreat || IsHelped) ? "CallNow" : null; // a row is quicker than one reads

    public override bool IsAtHand => true;

    public override float LeftInDance => ForBlows;

    /// <summary>First whoever plays comes to the fire by themselves.</summary>
    public override SceneObject? Beckons => CharacterManager.Steered is { } hero && (!hasCome || !IsNear(hero)) ? post : null;

    protected override float Waits => 90;

    protected override float Glance => 0; // it is all he has

    protected override bool IsDone => hasLanded;

    private bool IsNow => breads.Exists(static bread => bread.IsGolden);

    private bool IsNear(CharacterState hero) => Between(hero.Object.Position, Middle) <= Reach;

    private bool IsHelped => misses >= Helped;

    private float Golden => IsHelped ? Now.Golden * Longer : Now.Golden;

    private Round Now => Rounds[Math.Min(round, Rounds.Length - 1)];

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
        post = ShowRing(Ground(Middle + aside * HerosAside + way * HerosBehind, 1, Middle));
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

        hasCome |= IsNear(hero);
        post.Active = Beckons != null;
        var isSkill = StrikesAnew(hero) && hero.mCurSkillStatus >= SkillStatus.skill1;
        var isBlow = Since > struckAt + OneBlow && (isSkill || FightTouch.PressedAt != pressedAt); // a held key has struck once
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

    /// <summary>Of what was missed only that comes again. A row always begins where the hero stands: they run along it, and the next time back.</summary>
    private void HoldOut(CharacterState hero)
    {
        var (size, slices) = Now.Batches[batch];
        if (again.Length > 0 || slices.Length > Pair)
        {
            var side = SideOf(hero) < 0 ? 1 : -1;
            slices = [.. (again.Length > 0 ? again : slices.Select(static slice => slice.Aside)).OrderBy(aside => aside * side).Zip(slices, static (aside, slice) => (aside, slice.Brown))];
        }

        var (left, right) = RoomFor(hero, slices);
        foreach (var (aside, brown) in slices)
        {
            var place = Middle + Vector3.UnitY * (IsGreat ? High : High + OverHeads) + Maths.RightOf(IntoPicture) * (slices.Length == 1 ? BesideHero(hero, aside) : aside < SideOf(hero) ? aside - left : aside + right);
            var fork = Show("toasting_fork", place, Math.Min(size, Large));
            fork.LookAt(place - IntoPicture);
            var bread = new Bread(Show(Slice, place, size), fork, size, aside, Since + brown, brown);
            bread.Thing.Rotation = IsGreat ? fork.Rotation * Maths.Turn(-LiesBack, Vector3.UnitX) : fork.Rotation;
            breads.Add(bread);
        }

        (tooSoon, hasCome) = (0, true);
        Pose("exclaim");
        Gasp("wait");
        Stoke();
        FightSounds.Tell("silenced", Guest);
    }

    /// <summary>While it is white a friend throws wood on the fire, each in turn.</summary>
    private void Stoke()
    {
        if (Friends.ToArray() is not { Length: > 0 } friends || friends[stoked++ % friends.Length] is not { } friend || !friend.IsStanding())
            return;
        friend.Object.FaceTo(Middle);
        friend.GetComponent<ModelRenderer>()?.Act("heaves");
        Mind.CallLater(() =>
        {
            if (IsOver || !friend.IsStanding())
                return;
            var from = friend.Object.Position + Vector3.UnitY * Hand;
            var log = Show(Wood, from, LogSize);
            flights.Add(new(log, FliesSeconds, gone => (log.Position, log.Angles) = (Maths.Arc(from, Middle, FliesHigh, gone), new Vector3(Spins * gone / 2, 0, 90)), () =>
            {
                log.Destroy();
                EffectPool.Instance.Show(Sparks, Middle, SparksSeconds);
                FightSounds.Tell("steam", Guest);
            }));
        }, DrawsBack);
    }

    /// <summary>Its colour is all there is to see: a single one hangs where the hero doesn't hide it, nor stands in it. The great one is only turned over, and comes down where it was.</summary>
    private float BesideHero(CharacterState hero, float aside)
    {
        const float free = 1.1f, ofGreat = 1.75f;
        if (IsGreat && batch > 0)
            return greatAside;
        var stands = SideOf(hero);
        var room = IsGreat ? ofGreat : free;
        return greatAside = Math.Abs(stands - aside) >= room ? aside : stands + (stands < 0 ? room : -room);
    }

    /// <summary>Whoever stands further back is seen where a row hangs: it opens for them, by so much to each side.</summary>
    private (float Left, float Right) RoomFor(CharacterState hero, (float Aside, float Brown)[] slices)
    {
        const float free = 0.5f, atRow = HerosBehind + 0.25f;
        if (Vector3.Dot(hero.Object.Position - Middle, IntoPicture) < atRow)
            return default;
        var stands = SideOf(hero);
        return (Lacks(slices.Where(slice => slice.Aside < stands)), Lacks(slices.Where(slice => slice.Aside >= stands)));

        float Lacks(IEnumerable<(float Aside, float Brown)> there) => there.Select(slice => free - Math.Abs(slice.Aside - stands)).Append(0).Max();
    }

    private float SideOf(CharacterState hero) => Vector3.Dot(hero.Object.Position - Middle, Maths.RightOf(IntoPicture));

    /// <summary>True once it is nothing but coal.</summary>
    private bool Brown(Bread bread)
    {
        var over = Since - bread.GoldenAt;
        var looks = bread.Thing.GetComponent<ModelRenderer>()!;
        looks.Tint = over < 0 ? Colour.Lerp(White, Done, MathF.Pow(Math.Max(0, 1 + over / bread.Takes), 2) * Pale) : Colour.Lerp(Done, Burnt, Math.Clamp((over - Golden) / Burns, 0, 1));
        var isGolden = over >= 0 && over < Golden;
        if (isGolden != bread.IsGolden)
        {
            bread.IsGolden = isGolden;
            looks.Outline = isGolden ? Shine : Colour.Clear;
            bread.Thing.LocalScale = new Vector3(isGolden && !IsGreat ? Pops * bread.Size : bread.Size);
            FightSounds.Tell(isGolden ? "bells" : "steam", Guest);
            if (!isGolden)
                Rolling.Dust(bread.Thing.Position);
            Gasp(isGolden ? "exclaim" : "startle");
        }

        return over > Golden + Black;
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

    /// <summary>It falls into the fire, which is none the better for it. The last of what he holds out he throws at whoever he blames: until then their eyes are on the others.</summary>
    private void Burn(CharacterState hero, Bread bread)
    {
        Remove(bread);
        missed.Add(bread.Aside);
        Mind.Judge(false);
        Rolling.Dust(bread.Thing.Position);
        if (breads.Count > 0)
        {
            Drop(bread.Thing, Smothers);
            return;
        }

        Pose("laugh");
        Blame(hero, bread.Thing, hero.maxHp * Math.Min(MostBlamed, Blamed + MoreBlamed * burnt++), TooLate);
    }

    /// <summary>One sees it go, and what it costs.</summary>
    private void Drop(SceneObject bread, float smothers)
    {
        var from = bread.Position;
        flights.Add(new(bread, FallsSeconds, gone => bread.Position = Vector3.Lerp(from, Middle, gone * gone), () =>
        {
            bread.Destroy();
            Rolling.Dust(Middle);
            FightSounds.Tell("steam", Guest);
            SceneBaseManager.instance.Alive()?.Smother(smothers);
        }));
    }

    /// <summary>First it comes at them, the next time it falls into the fire that they look after, and so on: whoever never gets it right loses that.</summary>
    private void Blame(CharacterState hero, SceneObject bread, float costs, int word)
    {
        var isForFire = misses % 2 == 1;
        Mind.Speak(words[isForFire ? Coal : word], WordsSeconds);
        if (isForFire)
            Drop(bread, SmothersAgain);
        else
            ThrowAt(hero, bread, costs, isBurnt: word == TooLate);
    }

    private void ThrowAt(CharacterState hero, SceneObject bread, float costs, bool isBurnt)
    {
        var from = bread.Position;
        var to = hero.Object.Position + Vector3.UnitY * ThirdCamera.HeightOf(hero.Object);
        flights.Add(new(bread, ComesBackIn, gone =>
        {
            bread.Position = Maths.Arc(from, to, FliesHigh, gone);
            bread.Angles = new Vector3(Spins * gone, 0, 0);
        }, static () => { }));
        ComeDown(hero, costs, ends: isMet =>
        {
            if (!isMet)
            {
                bread.Alive()?.Destroy();
                return;
            }

            PutOnFace(hero, bread);
            if (isBurnt)
                Soot.On(hero, SootSeconds);
        });
    }

    /// <summary>Off the red, and back in time: nothing is held out before it has come down.</summary>
    private void ComeDown(CharacterState hero, float costs, string? thing = null, float size = 1, Action<bool>? ends = null)
    {
        nextAt = Since + ComesBackIn + Pause;
        ComeBackAt(hero, costs, thing, size, ends, Flattens);
    }

    private void PutOnFace(CharacterState hero, SceneObject bread)
    {
        if (bread == null)
            return;
        bread.LocalScale = new Vector3(OnFaceSize);
        Stuck.On(hero, Bone.Head, bread, OnFace);
        bread.Destroy(SlapSeconds);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.Shake(1);
    }

    private void Strike(CharacterState hero, bool isSkill)
    {
        struckAt = Since;
        var next = NextFor(hero);
        struck = SeenAt(next);
        if (Since > next.GoldenAt - Soon)
        {
            tooSoon = 0;
            LeapAt(hero, next);
            Give(hero, next);
            if (isSkill)
                breads.Where(static bread => bread.IsGolden).ToList().ForEach(bread => Give(hero, bread)); // a skill reaches all of them
        }
        else
        {
            next.Thing.GetComponent<ModelRenderer>().Alive()?.Shake(IntoPicture * Gives, up: Gives); // it is soft yet: the blow has met it, and nothing more
            if (!isSkill && !hero.attackTarget.IsStanding() && Since > next.GoldenAt - next.Takes + IsNew) // else it was meant for somebody, or was only a leap
                TooEarly(hero, next);
        }
    }

    /// <summary>Nobody fells bread from across the fire: whoever has no bow leaps to where their weapon meets it.</summary>
    private static void LeapAt(CharacterState hero, Bread bread)
    {
        const float arm = 1.15f, least = 0.25f;
        var way = BattleUtil.Flat(bread.Thing.Position - hero.Object.Position);
        if (!hero.IsShooter && way.Length() - arm is > least and var far)
            HopTo(hero, hero.Object.Position + Vector3.Normalize(way) * far);
    }

    /// <summary>What hangs high is seen further back than it is: whoever turned to the fire below it would strike away from it.</summary>
    private Vector3 SeenAt(Bread bread)
    {
        const float back = 0.9f;
        return bread.Thing.Position + IntoPicture * ((bread.Thing.Position.Y - Middle.Y - Hand) * back);
    }

    /// <summary>Of several golden ones that to which the hero has turned.</summary>
    private Bread NextFor(CharacterState hero) =>
        breads.Where(static bread => bread.IsGolden).MaxBy(bread => Vector3.Dot(hero.Object.Forward, Vector3.Normalize(BattleUtil.Flat(SeenAt(bread) - hero.Object.Position)))) ?? breads.MinBy(static bread => bread.GoldenAt)!;

    /// <summary>It is cold again, and has to begin anew, with all that come after it; until he has had enough.</summary>
    private void TooEarly(CharacterState hero, Bread next)
    {
        var late = Since + next.Takes - next.GoldenAt;
        breads.ForEach(bread => bread.GoldenAt += late);
        Mind.Judge(false);
        FightSounds.Tell("blocked", Guest);
        if (++tooSoon < Patience)
        {
            Mind.Speak(words[TooSoon], WordsSeconds);
            return;
        }

        missed.AddRange(breads.Select(static bread => bread.Aside));
        breads.Where(bread => bread != next).ToList().ForEach(bread =>
        {
            Remove(bread);
            bread.Thing.Destroy();
        });
        Remove(next);
        Blame(hero, next.Thing, hero.currentHp * Slaps, Raw);
        Pose("laugh");
        Gasp("laugh");
    }

    private void Remove(Bread bread)
    {
        bread.Fork.Destroy();
        breads.Remove(bread);
    }

    private void Give(CharacterState hero, Bread bread)
    {
        hero.Object.FaceTo(SeenAt(bread));
        Remove(bread);
        given++;
        SceneBaseManager.instance.Alive()?.Kindle(Kindles);
        var isLast = breads.Count == 0 && batch == Now.Batches.Length - 1 && missed.Count == 0;
        var left = 1 + breads.Count + missed.Count + Now.Batches.Skip(batch + 1).Sum(static later => later.Slices.Length) + Rounds.Skip(round + 1).Sum(static later => later.Slices);
        var word = IsGreat ? isLast ? NotAgain : TurnsOver : isLast ? Last : given == 1 && breads.Count == 0 ? Taken + round % 2 : -1;
        var meets = Swing + Between(hero.Object.Position, bread.Thing.Position) / ShotPace;
        SendButter(hero, bread.Thing, meets);
        flights.Add(new(bread.Thing, meets, static _ => { }, () => Meet(hero, bread, left, word, isLast)));
    }

    /// <summary>One sees what a blow from beside the fire does to bread above it.</summary>
    private void SendButter(CharacterState hero, SceneObject bread, float seconds)
    {
        var from = hero.Object.Position + Vector3.UnitY * Hand;
        var butter = Show(Butter, from);
        flights.Add(new(butter, seconds, gone =>
        {
            butter.Position = Maths.Arc(from, bread.Position - IntoPicture * InFront, ButterHigh, gone);
            butter.Rotation = bread.Rotation;
        }, () =>
        {
            butter.SetParent(bread);
            (butter.LocalPosition, butter.LocalRotation, butter.LocalScale) = (Vector3.UnitZ * InFront, Quaternion.Identity, Vector3.One);
        }));
    }

    private void Meet(CharacterState hero, Bread bread, int left, int word, bool isLast)
    {
        var looks = bread.Thing.GetComponent<ModelRenderer>()!;
        (looks.Tint, looks.Outline) = (Done, Colour.Clear);
        bread.Thing.LocalScale = new Vector3(bread.Size);
        Mind.Feel(Math.Max(0, Guest.hpPercent - ForBlows) / left, HUDType.Crit);
        if (word >= 0)
            Mind.Speak(words[word], WordsSeconds);
        else
            Mind.Hush(); // what he said of another slice would lie over this one
        Throw(bread.Thing, isLast);
        Guest.GetComponent<ModelRenderer>()?.Act("startle");
        Rolling.Dust(bread.Thing.Position);
        FightSounds.Tell("critical", hero);
        ThirdCamera.Shake(1);
        if (isLast && IsGreat)
            Bang.HoldFrame();
    }

    /// <summary>To somebody who is hungry, or up and onto his own head. The great one is only turned over first.</summary>
    private void Throw(SceneObject bread, bool isLast)
    {
        var (from, turned) = (bread.Position, bread.Rotation);
        if (isLast)
        {
            var (seconds, high, neck) = IsGreat ? (GreatUpSeconds, GreatUpHigh, Collar) : (UpSeconds, UpHigh, 1);
            flights.Add(new(bread, seconds, gone => Turn(MathF.Min(1, gone / Bang.Hangs), Bang.Slam(from, Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * neck), high, gone)), () => Land(bread)));
            return;
        }

        if (IsGreat)
        {
            flights.Add(new(bread, TurnsOverSeconds, gone =>
            {
                Turn(gone, Maths.Arc(from, from, TurnsOverHigh, gone));
                if (gone > 0.5f)
                    bread.GetComponent<ModelRenderer>()!.Tint = White; // its other side, which he holds out next
            }, bread.Destroy));
            return;
        }

        // Friends are hungry, too, and can't wait: they leap for it.
        var friend = ++fed % 2 == 1 ? Friends.ElementAtOrDefault(fed / 2 % 2) : null;
        var eater = friend != null ? friend.GetComponent<ModelRenderer>() : SceneBaseManager.instance.Alive()?.Hungry(fed);
        if (friend != null)
            Mind.CallLater(() =>
            {
                if (friend.IsStanding())
                    HopTo(friend, friend.Object.Position + Vector3.Normalize(BattleUtil.Flat(Middle - friend.Object.Position)) * Catches);
            }, FliesSeconds / 2);
        flights.Add(new(bread, FliesSeconds, gone => Turn(gone, Maths.Arc(from, (eater.Alive()?.Object.Position ?? Middle + IntoPicture) + Vector3.UnitY * Mouth, FliesHigh, gone)), () =>
        {
            bread.Destroy();
            if (eater.Alive() is { } happy)
                Feed(happy);
        }));

        void Turn(float gone, Vector3 place)
        {
            bread.Position = place;
            if (Greatest <= bread.LocalScale.X)
                bread.Rotation = turned * Maths.Turn(360 * gone, Vector3.UnitX) * Maths.Turn(180 * gone, Vector3.UnitY);
            else
                bread.Angles = new Vector3(Spins * gone, Spins * gone / 3, 0);
        }
    }

    /// <summary>Butter side down, and on top of what he wears already.</summary>
    private void Land(SceneObject bread)
    {
        var isGreat = bread.LocalScale.X >= Greatest;
        bread.Destroy();
        var hat = Show(Buttered, Guest.Object.Position, isGreat ? CollarSize : Guest.Object.LocalScale.X);
        if (Guest.GetComponent<ModelRenderer>() is { } body)
        {
            hat.SetParent(body.Object, Keep.World); // his last picture shows it, too
            Stuck.On(body, Bone.Chest, hat, isGreat ? AroundNeck : OnHead + Vector3.UnitY * (HatHigh * hats.Count));
        }

        hats.Add(hat);
        FightSounds.Tell("gear-hook", Guest);
        Mind.Crash(isGreat ? 5 : 2);
        Bang.Flatten(Guest);
        Pose("stagger");
        hasLanded = isGreat;
    }

    private void GoOn()
    {
        nextAt = Math.Max(nextAt, Since + Pause);
        again = [.. missed];
        missed.Clear();
        if (again.Length > 0)
        {
            misses++;
            return;
        }

        misses = 0;
        if (round > 0 && !IsGreat)
            Pelt();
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

    /// <summary>Somebody around the fire can't wait, and throws their butter at whoever serves: first one hears it, and sees the slice fly.</summary>
    private void Pelt()
    {
        nextAt = Since + FliesSeconds + Pause;
        var first = Now.Batches[Math.Min(batch + 1, Now.Batches.Length - 1)].Slices.Min(static slice => slice.Brown);
        if (SceneBaseManager.instance.Alive()?.Hungry(given) is { } calls)
            FightWords.Say(calls.Object, TI18N.GetLang("HungryThrows"), WordsSeconds);
        Mind.CallLater(() =>
        {
            if (!IsOver && CharacterManager.Steered is { isDie: false } hero)
            {
                ComeDown(hero, hero.maxHp * Blamed, Butter, ButterSize);
                nextAt = Since + Math.Max(0, ComesBackIn + Returns - first); // meanwhile the next is held out already, and is white
            }
        }, FliesSeconds);
    }

    private void Feed(ModelRenderer happy)
    {
        happy.Act("eats");
        FightSounds.Tell("gear-hook", Guest);
        var held = Show(Slice, happy.Object.Position, Bitten);
        held.GetComponent<ModelRenderer>()!.Tint = Done;
        Stuck.On(happy, Bone.Head, held, AtMouth); // whatever their hands hold
        held.Destroy(EatsSeconds); // and gone
    }

    /// <summary>A slice on its fork.</summary>
    private sealed class Bread(SceneObject thing, SceneObject fork, float size, float aside, float goldenAt, float takes)
    {
        public SceneObject Thing => thing;

        public SceneObject Fork => fork;

        public float Size => size;

        public float Aside => aside;

        public float Takes => takes;

        public float GoldenAt { get; set; } = goldenAt;

        public bool IsGolden { get; set; }

        public void Clear()
        {
            thing.Alive()?.Destroy();
            fork.Alive()?.Destroy();
        }
    }

    /// <summary>A slice in the air.</summary>
    private sealed class Flight(SceneObject thing, float seconds, Action<float> moves, Action lands)
    {
        private readonly float begun = Time.Seconds;

        public SceneObject Thing => thing;

        /// <summary>True once it is there.</summary>
        public bool Go()
        {
            var gone = Math.Min(1, (Time.Seconds - begun) / seconds);
            moves(gone);
            if (gone < 1)
                return false;
            lands();
            return true;
        }
    }
}
