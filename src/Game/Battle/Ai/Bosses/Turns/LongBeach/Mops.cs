using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// His health is his clean floor: each print on it costs him some. He is after whoever walks there with his mop, faster and faster: where they are then the floor is red, and whoever runs on has left it. Whoever dawdles is mopped, too, and so are their prints. When it is too much
/// for him he runs at them, slips on what he has mopped, and lies there for their blows; the second time all friends tramp along, and the bucket comes down on his head. Where nobody walks it stays clean, and he is proud of it;
/// then a friend shows how it is done.
/// </summary>
internal sealed class Mops(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>So many steps are too many, and the second time so many for each who tramps there. One leaves a print so often, so far from the line of one's way.</summary>
    private const int TooMany = 20, Each = 8, Slips = 2;
    private const float Step = 0.55f, Aside = 0.16f;

    /// <summary>So far from its middle a print counts; one sees a little more of it.</summary>
    private const float Wide = 3.4f, Rim = 0.15f, OverFloor = 0.09f, SpreadSeconds = 0.7f, Begins = 1.1f;

    /// <summary>Friends tramp so far behind each other.</summary>
    private const float InARow = 0.9f;

    /// <summary>A print costs him so much, and a fall.</summary>
    private const float PrintCosts = 0.003f, FallCosts = 0.015f;

    /// <summary>One that counts is stamped there, from so much larger.</summary>
    private const float Stamps = 2.4f, StampSeconds = 0.25f;

    /// <summary>He stumbles so far around himself, and a skill has him do so many steps.</summary>
    private const float Stumbles = 0.7f, BetweenSkills = 0.8f;
    private const int BySkill = 4;

    /// <summary>He hurries more and more, wipes what he reaches, stretches so far for it if somebody has stood in his way for so long, and is ever more upset.</summary>
    private const float Slow = 1.3f, Fast = 2.4f, Hastier = 0.2f, Reach = 0.5f, WipeSeconds = 0.3f, Stuck = 1.6f, Stretches = 1.5f, Red = 0.5f;

    /// <summary>Who is so near is in his way: he mops there, too, and after so many steps wherever on his floor they are, sooner and sooner. That costs whom he meets so much of all health, more each time.</summary>
    private const float InHisWay = 2.4f, OnHisFloor = 8, Scrubs = 0.11f, ScrubsMore = 0.01f, AtFirst = 3, BetweenScrubs = 1.9f, AtLast = 1.4f;
    private const int Provokes = 3;

    /// <summary>Whoever leaves no print for so long has theirs mopped away, and they no longer count.</summary>
    private const float Dawdles = 2;

    /// <summary>He runs at whoever did it, for so long at most, and flies so far and so high.</summary>
    private const float RunSeconds = 0.9f, Near = 1.5f, FlightSeconds = 0.7f, Flies = 1.9f, High = 0.9f, LiesThere = 3.4f, KeepsThere = 0.68f, LiesSeconds = 6;

    private const float WordsSeconds = 2, ProudSeconds = 2.5f;

    /// <summary>If nobody has stepped there for so long a friend walks to and fro, so far from the middle.</summary>
    private const float ShowsAfter = 3.5f, Strolls = 1.7f, Strolled = 0.7f;

    /// <summary>Where one still might step, in rings around the middle.</summary>
    private const int Places = 8;

    private static readonly Vector3 Upset = new(1, 0.25f, 0.1f), OnHead = new(0, 0.04f, 0.02f);

    /// <summary>The bucket goes over his eyes.</summary>
    private const float BucketSize = 1.25f;

    private readonly List<SceneObject> prints = [];
    private readonly List<Vector3> trodden = [];
    private readonly string[] words = TI18N.GetLang("MopsWords").Split('|');
    private SceneObject floor = null!, clean = null!;
    private Vector3? last, struckFrom, to;
    private Vector3 way;
    private float wipesUntil, trodAt, ranAt, slippedAt, stumbledAt = float.MinValue;
    private int said, slips, scrubbed, strolls;
    private bool isLeft, hasLanded, hasCounted;
    private CharacterState? walker;
    private Vector3 friendsLast;
    private readonly Dictionary<CharacterState, Vector3> trampers = [];

    /// <summary>So many are too many this time.</summary>
    private int Many => slips == 0 ? TooMany : Each * (1 + trampers.Count);

    protected override string? Tip => slips > 0 && slippedAt == 0 && Friends.Any() ? "TurnAllTramp" : base.Tip;

    /// <summary>How dirty his floor is gets less only for whoever dawdles. Once it is too much for him that is done, and the second time is a floor of its own.</summary>
    public override (float Done, int All) Progress => (slippedAt > 0 ? 1 : Math.Min(1, (float)trodden.Count / Many), 1);

    /// <summary>Whoever strikes him has him stumble over his own clean floor.</summary>
    public override bool TakesBlows => ranAt == 0 && slippedAt == 0;

    /// <summary>With the last step on it he has lost, though he still comes running.</summary>
    public override bool IsAnswered => ranAt > 0;

    public override bool IsThere => true;

    public override bool IsFelt => true;

    /// <summary>They have boots, too.</summary>
    public override string[] Along => ["jig", "floor", "jig", "laugh"];

    /// <summary>Where nobody steps there is nothing to wait for.</summary>
    protected override float Waits => trodden.Count + slips == 0 ? 14 : 60;

    protected override float Glance => 0;

    protected override bool IsDone => slips == Slips && Time.Seconds > slippedAt + FlightSeconds;

    public override SceneObject? Beckons => Since > Begins && ranAt == 0 ? clean : null;

    public override Vector3? GoesTo => slippedAt > 0 || Time.Seconds < wipesUntil ? null : to;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        floor = Show("clean_floor", Middle + Vector3.UnitY * OverFloor);
        Spread();
        clean = Goal(Middle);
        Mop();
    }

    public override void Play()
    {
        Dye(Upset, Red * trodden.Count / Many);
        if (slippedAt > 0)
        {
            if (!hasLanded)
                Fly();
            else if (Mind.IsLyingOpen && CharacterManager.Steered is { isDie: false } treads)
                Tread(treads.Object.Position);
            if (slips == Slips || Time.Seconds < slippedAt + FlightSeconds || Mind.IsLyingOpen)
                return;
            if (!hasLanded)
            {
                hasLanded = true;
                Mind.Roll(way, 0); // the clip lies by itself
                Mind.LieOpen("slips", LiesThere, KeepsThere);
                trodden.Clear(); // he can't mop now: all that is trodden on anew counts
            }
            else if (CharacterManager.Steered is { isDie: false } player)
            {
                StandUp(player);
            }

            return;
        }

        if (Since < Begins || CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (ranAt > 0)
        {
            to = hero.Object.Position;
            if (Time.Seconds > ranAt + RunSeconds || BattleUtil.ReachPos(Guest.Object.Position, hero.Object.Position, Near))
                Slip(hero);
            return;
        }

        Tread(hero.Object.Position);
        if (slips == 0)
            ShowHow();
        else
            Tramp(hero);
        if (ranAt == 0)
            Wipe(hero);
    }

    protected override void Struck(CharacterState hero)
    {
        var isSkill = hero.mCurSkillStatus >= SkillStatus.skill1;
        // From one spot a blow counts once: it is a floor to walk on.
        if (!TakesBlows || Since < Begins || (isSkill ? Time.Seconds < stumbledAt + BetweenSkills : struckFrom == last))
            return;
        struckFrom = last;
        Rolling.Startle(Guest);
        FightSounds.Tell("slips", Guest);
        if (isSkill)
        {
            stumbledAt = Time.Seconds;
            EndReach();
        }

        for (var n = isSkill ? BySkill : 1; n > 0 && trodden.Count < Many - 1; n--) // the last one is the player's
        {
            var way = Maths.Towards(trodden.Count * 145, 1);
            Stamp(Guest.Object.Position with { Y = Middle.Y } + way * Stumbles, way);
        }
    }

    /// <summary>Whoever has struck him as he danced stands beside him.</summary>
    public override void GoOnAfterDance() => EndReach();

    public override void End()
    {
        base.End();
        Guest.Haste = 1;
        if (walker.Alive() is { } friend)
            Rest(friend, false);
        EndTramp();
        Dye(Upset, 0);
        clean.Destroy();
        foreach (var thing in prints.Prepend(floor))
            thing.Destroy(IsDone ? LiesSeconds : ProudSeconds);
        if (!IsDone)
        {
            Say(3);
            Mind.Gloat(ProudSeconds);
            return;
        }

        var bucket = PutOn("mop_bucket", Bone.Head, OnHead);
        bucket.LocalScale *= BucketSize;
        Mind.Left.Add(bucket);
        Say("TastesClean", WordsSeconds);
        Mind.Roll(way, 0);
        Mind.Outwit("slips", LiesSeconds);
    }

    /// <summary>All of it once more, and all together.</summary>
    private void StandUp(CharacterState hero)
    {
        (slippedAt, ranAt, hasLanded) = (0, 0, false);
        EndReach();
        Mind.Roll(Vector3.UnitZ, 0);
        foreach (var print in prints)
            print.Destroy(WipeSeconds);
        prints.Clear();
        trodden.Clear();
        var off = BattleUtil.Flat(Middle - hero.Object.Position);
        clean.Position = Ground(Middle + (off.Length() > 1 ? Vector3.Normalize(off) : IntoPicture) * (Wide * 0.7f), 1, Middle);
        Say(4);
        Mop();
        foreach (var friend in Friends)
            trampers[friend] = friend.Object.Position;
    }

    /// <summary>One behind the other they follow the hero's steps.</summary>
    private void Tramp(CharacterState hero)
    {
        var behind = hero.Object.Position;
        foreach (var (friend, before) in trampers)
        {
            if (!friend.IsStanding())
                continue;
            var here = friend.Object.Position with { Y = Middle.Y };
            Await(friend, Maths.MoveTowards(behind, here, InARow), "jig");
            behind = friend.Object.Position;
            if (Between(here, before) < Step)
                continue;
            trampers[friend] = here;
            if (Between(here, Middle) > Wide)
                continue;
            Print(here, Vector3.Normalize(BattleUtil.Flat(here - before)));
            if (trodden.Count < Many - 1)
                trodden.Add(here); // the last one is the player's
        }
    }

    private void EndTramp()
    {
        foreach (var friend in trampers.Keys)
            Rest(friend.Alive()!, false);
        trampers.Clear();
    }

    /// <summary>Whoever strikes a floor sees somebody in muddy boots walk over it. Those prints are only seen.</summary>
    private void ShowHow()
    {
        if (trodden.Count > 2 || Since < Begins + ShowsAfter || ranAt > 0)
        {
            if (walker.Alive() is { } done)
                Rest(done, false);
            walker = null;
            return;
        }

        if (!walker.IsStanding())
        {
            walker = Friends.FirstOrDefault();
            if (walker == null)
                return;
            friendsLast = walker.Object.Position;
            FightWords.Say(walker.Object, TI18N.GetLang("MuddyLikeThis"), WordsSeconds);
        }

        var goal = Ground(Middle + Maths.Towards(strolls * 145, Strolls), 1, Middle);
        Await(walker, goal, "jig");
        var here = walker.Object.Position with { Y = Middle.Y };
        if (Between(here, goal) < Strolled)
            strolls++;
        if (Between(here, friendsLast) < Step || Between(here, Middle) > Wide)
            return;
        Print(here, Vector3.Normalize(BattleUtil.Flat(here - friendsLast)));
        friendsLast = here;
    }

    private void Print(Vector3 here, Vector3 ahead)
    {
        isLeft = !isLeft;
        var print = Show("boot_print", here + Maths.RightOf(ahead) * (isLeft ? -Aside : Aside) + Vector3.UnitY * (OverFloor * 1.2f));
        print.Angles = new Vector3(0, Maths.Bearing(ahead), 0);
        prints.Add(print);
    }

    /// <summary>One that counts.</summary>
    private void Stamp(Vector3 here, Vector3 ahead)
    {
        Print(here, ahead);
        trodden.Add(here);
        GrowTween.Begin(prints[^1], new Vector3(Stamps), Vector3.One, StampSeconds);
        CostPlainly(PrintCosts);
    }

    private void Tread(Vector3 here)
    {
        here.Y = Middle.Y;
        last ??= here;
        var step = here - last.Value;
        if (step.Length() < Step || Vector3.Distance(here, Middle) > Wide)
            return;
        (last, trodAt) = (here, Time.Seconds);
        Stamp(here, Vector3.Normalize(step));
        if (slippedAt > 0)
            return;
        clean.Position = CleanestFrom(here);
        var half = trodden.Count >= Many / 2;
        if (said == 0 && trodden.Count >= 2 || said == 1 && half)
            Say(said++);
        else if (slips > 0 && half && !hasCounted)
        {
            hasCounted = true;
            Say(5);
        }

        if (trodden.Count < Many)
            return;
        ranAt = Time.Seconds;
        EndTramp();
        EndReach();
        Guest.Haste = Fast;
        Say(2);
    }

    /// <summary>Where one would love to step next: far from all steps so far, and neither far from the hero nor under their feet.</summary>
    private Vector3 CleanestFrom(Vector3 here)
    {
        var (best, most) = (Middle, float.MinValue);
        for (var n = 0; n < 2 * Places; n++)
        {
            var place = Middle + Maths.Towards(n * 360f / Places, Wide * (n < Places ? 0.8f : 0.4f));
            var worth = trodden.Min(old => Vector3.Distance(old, place)) - Vector3.Distance(here, place) / 4;
            if (worth > most && Vector3.Distance(here, place) > 2 * Step)
                (best, most) = (place, worth);
        }

        return best;
    }

    /// <summary>What lies next to him, and whoever stands there.</summary>
    private void Wipe(CharacterState hero)
    {
        Guest.Haste = Maths.Lerp(Slow, Fast, (float)trodden.Count / Many) + slips * Hastier;
        if (trodden.Count < Provokes ? HasCaught(hero, InHisWay, AtFirst) : HasCaught(hero, OnHisFloor, Maths.Lerp(BetweenScrubs, AtLast, (float)trodden.Count / Many)))
            Scrub(hero);
        var next = prints.MinBy(print => Between(print.Position, Guest.Object.Position));
        to = next == null ? hero.Object.Position : next.Position;
        if (next == null || Time.Seconds < wipesUntil || !BattleUtil.ReachPos(Guest.Object.Position, next.Position, Time.Seconds > wipesUntil + Stuck ? Stretches : Reach))
            return;
        Mop();
        next.Destroy(WipeSeconds);
        prints.Remove(next);
        if (trodden.Count > 0 && Time.Seconds > trodAt + Dawdles)
            trodden.RemoveAt(0);
    }

    private void Scrub(CharacterState hero)
    {
        Hurt(hero, hero.maxHp * (Scrubs + ScrubsMore * scrubbed++));
        Rolling.Startle(hero);
        FightSounds.Tell("slips", hero);
        Say(6);
        Mop();
    }

    private void Mop()
    {
        wipesUntil = Time.Seconds + WipeSeconds;
        Pose("mops");
    }

    private void Slip(CharacterState hero)
    {
        slippedAt = Time.Seconds;
        slips++;
        CostPlainly(FallCosts);
        way = Way(Guest.Object.Position, hero.Object.Position, Guest.Object.Forward);
        if (Between(Guest.Object.Position + way * Flies, Middle) > Wide * 0.7f && Between(Guest.Object.Position, Middle) > 1)
            way = Vector3.Normalize(BattleUtil.Flat(Middle - Guest.Object.Position)); // where one sees him
        FightSounds.Tell("slips", Guest);
    }

    /// <summary>Feet first, and over.</summary>
    private void Fly()
    {
        var share = Math.Min(1, (Time.Seconds - slippedAt) / FlightSeconds);
        Guest.pm?.FastMove(way * (Flies / FlightSeconds * Time.Delta), false);
        Mind.Roll(way, -share, Maths.Thrown(share) * High);
    }

    /// <summary>A film of water, so thin that marked ground lies over it.</summary>
    private void Spread()
    {
        const float thin = 0.06f;
        var wide = floor.GetComponent<ModelRenderer>()?.Model is { } model ? (Wide + Rim) / model.Plain.High.X : 1;
        GrowTween.Begin(floor, new Vector3(0, thin, 0), new Vector3(wide, thin, wide), SpreadSeconds);
    }

    private void Say(int line) => Mind.Speak(words[line], WordsSeconds);
}
