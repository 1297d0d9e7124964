using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Anchors have dug themselves in like carrots, in a row, with leaves on their heads. One sees little of them: who comes out is larger than whoever pulls. All hang on one chain, but that is
/// only seen when it gets tight, so all of them fly out, one after another, and land on their heads in a heap. The last one on it has the largest leaves, and holds: that is the guest of the level.
/// Then they want to do that, too: they dig themselves in once more, and their leaves go round whoever has pulled them out, who is the carrot now. One after another digs for them, and who steps aside has it come up at once, on its head, where a blow sends it off.
/// Whoever has met them, or was left alone, dives back and has another go. After the first of them all who are left come up together.
/// Then nobody hangs on his chain any more, and he who never lets go climbs out of his hole.
/// </summary>
internal sealed class GrowsInABed : CrowdAct
{
    private const int Fewest = 3, Stretches = 3;

    /// <summary>How much of them is in the ground, and from where on their leaves grow, as shares of their height.</summary>
    private const float Deep = 0.52f, Crown = 0.74f;

    /// <summary>The row bends around whoever comes. Where they land there is so much room in its middle: one sees who stands behind them.</summary>
    private const float Gap = 1.3f, Bends = 0.05f, Heap = 0.85f, Room = 1.6f, Tall = 2.2f;

    private const float Wriggles = 0.04f, WrigglePace = 9, HoleSize = 0.8f, Slack = 0.12f;

    /// <summary>Each pulls out the next after so long; so high they fly, and so long they stand on their heads.</summary>
    private const float Next = 0.2f, FreeAfter = 0.35f, High = 1.6f, FlySeconds = 0.85f, Turns = 1.5f, StandsSeconds = 1.1f, Costs = 0.4f;

    /// <summary>On their heads they totter by so much of a turn, so fast, and kick.</summary>
    private const float Totters = 0.035f, TotterPace = 7;

    /// <summary>So long they take to go into the ground again, head first: up for this share of it, by so much of their height, and then down. Then so soon their leaves grow.</summary>
    private const float SinkSeconds = 0.85f, Leaps = 0.45f, LeapsHigh = 0.35f, Sprouts = 0.3f;

    /// <summary>Whoever stands on its head is a nail: each blow drives it in by so much of its height, so fast.</summary>
    private const float Drives = 0.45f, DrivePace = 5;

    /// <summary>They speak to whoever is so near to him that one sees them.</summary>
    private const float Heard = 9, SaysEvery = 3.6f, LeafSize = 1.5f;

    /// <summary>He stands so far behind them and is so large; so much of him is in the ground, and is pulled out of it before he has them all fall over.</summary>
    private const string Guest = "gw_020", HisLeaves = "carrot_top";
    private const float HisPlace = 2.6f, HisSize = 3.2f, HisDepth = 0.62f, Gives = 0.3f, HisLeavesSize = 2.1f, TugPace = 14;

    /// <summary>In the ground they go so fast, around the hero at that distance. Then one of them comes up under their feet after so long, and the next a little later.</summary>
    private const float Swims = 6, Circles = 2.2f, CirclePace = 1.1f, BetweenThem = 0.35f, AfterCatch = 0.9f, Wide = 0.95f, Wait = 0.6f;

    /// <summary>Nobody can strike them there: at each swing they duck, so deep and so long.</summary>
    private const float Ducks = 0.9f, DuckSeconds = 0.6f;

    /// <summary>So long whoever has missed stands on its head, so much of it in the ground.</summary>
    private const float StandsOut = 2.4f, StuckDeep = 0.2f;

    /// <summary>After the first all come up at once, around the hero: the red ground is so wide then, and lies there so much longer.</summary>
    private const float Together = 1.05f, WideOfAll = 1.8f, LongerForAll = 0.6f;

    /// <summary>He says so, then he is out with a leap, so far beside his hole, and stands there for a moment.</summary>
    private const float Says = 0.7f, OutSeconds = 0.7f, OutHigh = 0.6f, OffHole = 1.9f, StandsThere = 0.4f, HolesStay = 40;
    private static readonly Colour Carrot = new(1.35f, 0.95f, 0.55f);

    private readonly List<Plant> bed = [];
    private readonly List<Tether> chains = [];
    private readonly List<SceneObject> holes = [];
    private SceneObject guest = null!, leaves = null!;
    private Tether? lastChain;
    private Vector3 his;
    private float tall, tuggedAt = float.MaxValue, sinksAt = float.MaxValue, digsAt;

    /// <summary>Who comes up under the hero's feet, and who has missed and stands on its head.</summary>
    private CharacterState[] diggers = [], stuckOnes = [];
    private EffectBossWarn? red;
    private float standsUntil;
    private int hunters;
    private bool isLeaving;

    protected override string? Tip => !AreBack ? "PullOneOut" : red != null ? "CarrotsHunt" : null;

    /// <summary>Each counts once it has been sent off.</summary>
    public override (float Done, int All) Progress => AreBack ? (hunters - Crowd.Count, hunters) : default;

    protected override bool ComesBack => true;

    protected override SceneObject? Goal => AreBack ? null : base.Goal;

    protected override int Least => Fewest;

    public override int AtMost => 5;

    public override float RoomAbove => 2.6f;

    public override float Lingers => isLeaving ? Says + OutSeconds + StandsThere : 1.4f;

    public override SceneObject? Shows => isLeaving ? guest : null;

    /// <summary>Each is seen in its own hole.</summary>
    public override bool Holds(SceneObject one) => bed.Exists(carrot => carrot.One.Alive()?.Object == one);

    protected override void Begin()
    {
        var (middle, ahead) = (Middle, Ahead);
        Grow(Crowd, Tall);
        foreach (var (n, one) in Crowd.Index())
        {
            var aside = n - (Crowd.Count - 1) / 2f;
            Put(one, middle + Maths.RightOf(ahead) * (aside * Gap) - ahead * (aside * aside * Bends));
            var lands = middle + Maths.RightOf(ahead) * (aside * Gap * Heap + (aside < 0 ? -Room : Room)) + ahead * (n % 2 * Gap);
            bed.Add(new Plant(one, Show("dug_hole", one.Object.Position, HoleSize), Show("carrot_top", one.Object.Position, LeafSize), Navigation.Nearest(lands, out var ground, 1) ? ground : one.Object.Position));
            foreach (var skin in one.GetSkins())
                skin.Tint = Carrot;
        }

        his = Navigation.Nearest(middle + ahead * HisPlace, out var behind, 1) ? behind : middle;
        holes.AddRange(bed.Select(static carrot => carrot.Hole).Append(Show("dug_hole", his, HoleSize * HisLeavesSize)));
        (guest, leaves) = (ShowGuest(Guest, his, HisSize), Show(HisLeaves, his, LeafSize * HisLeavesSize));
        guest.LookAt(his - ahead);
        guest.GetComponent<ModelRenderer>()!.Tint = Carrot;
        tall = ThirdCamera.HeightOf(guest);
        Sink(0);
    }

    protected override void Play(CharacterState hero)
    {
        GoOn(hero);
        if (BattleUtil.ReachPos(hero.Object.Position, his, Heard) && Speaks(SaysEvery))
            Say(Crowd[Crowd.Count / 4], Spoken == 0 ? "WereCarrots" : "StillCarrots");
    }

    protected override void GoOn(CharacterState hero)
    {
        foreach (var carrot in bed)
        {
            if (Crowd.Contains(carrot.One))
                Stand(carrot, carrot.One, hero);
        }

        // whoever has been pulled out hangs on nobody any more: chains cross no faces
        for (var n = 0; n < chains.Count; n++)
        {
            if (IsFree(bed[n]) && IsFree(bed[n + 1]))
                chains[n].LetGo();
        }

        static bool IsFree(Plant carrot) => !carrot.One.IsStanding() || Time.Seconds > carrot.PulledAt + FreeAfter;
        if (Time.Seconds > tuggedAt)
            Hold();
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var first = bed.FindIndex(carrot => carrot.One == one);
        for (var n = 1; n < bed.Count; n++)
        {
            chains.Add(new Tether(SceneBaseManager.instance!.Object, "chain_links", Stretches));
            chains[^1].Span(Tether.InRing(bed[n - 1].One.Object), Tether.InRing(bed[n].One.Object), Slack, his.Y);
        }

        for (var n = 0; n < bed.Count; n++)
            bed[n].PulledAt = Time.Seconds + Math.Abs(n - first) * Next;
        var stands = Math.Max(first, bed.Count - 1 - first) * Next + FlySeconds + StandsSeconds;
        sinksAt = Time.Seconds + stands;
        Decide(stands + SinkSeconds);
        FightSounds.Tell("haul", one);
        Say(one, "NotCarrots", 1.3f);
        lastChain = new Tether(SceneBaseManager.instance!.Object, "chain_links", Stretches);
        tuggedAt = Time.Seconds + bed.Count / 2 * Next;
    }

    protected override void StruckMeanwhile(CharacterState one, CharacterState hero)
    {
        if (Time.Seconds > sinksAt || bed.Find(carrot => carrot.One == one) is not { } nail)
            return;
        nail.Driven += Drives; // in the air, too: it comes down the deeper
        if (nail is { HasLanded: true, Driven: > Drives })
            Hide(one, true);
        Rolling.Dust(one.Object.Position);
        FightSounds.Tell("bump", one);
    }

    protected override void Finish(CharacterState hero)
    {
        ComeBack();
        hunters = Crowd.Count;
        digsAt = Time.Seconds + Wait;
        DropChains();
        FightWords.Say(guest, TI18N.GetLang("CarrotsTurn"), 2);
        foreach (var carrot in bed.Where(carrot => Crowd.Contains(carrot.One)))
        {
            Rolling.Dust(carrot.One.Object.Position);
            Hide(carrot.One, true);
            Sprout(carrot.Leaves);
        }
    }

    private static void Sprout(SceneObject leaves)
    {
        leaves.Active = true;
        GrowTween.Begin(leaves, Vector3.Zero, new Vector3(LeafSize), Sprouts);
    }

    /// <summary>One sees only leaves, and then red ground.</summary>
    protected override void ComeFor(CharacterState hero)
    {
        foreach (var (n, carrot) in bed.Index().Where(carrot => Crowd.Contains(carrot.Item.One)))
        {
            var place = hero.Object.Position + Around(Time.Seconds * CirclePace + n * MathF.Tau / bed.Count) * Circles;
            if (!diggers.Contains(carrot.One))
                Put(carrot.One, stuckOnes.Contains(carrot.One) ? carrot.One.Object.Position : Maths.MoveTowards(carrot.One.Object.Position, place, Swims * Time.Delta));
            var ducks = Math.Clamp(1 - (Time.Seconds - FightTouch.SwungAt) / DuckSeconds, 0, 1);
            carrot.Leaves.Position = carrot.One.Object.Position + Vector3.UnitY * (Wriggles * MathF.Sin(Time.Seconds * WrigglePace + n) - Ducks * MathF.Sin(ducks * MathF.PI));
        }

        if (stuckOnes.Length > 0)
        {
            foreach (var one in stuckOnes)
                one.Pose(one.Object.Forward, 0.5f + Wriggles * MathF.Sin(Time.Seconds * WrigglePace), -StuckDeep * ThirdCamera.HeightOf(one.Object));
            if (Time.Seconds > standsUntil)
            {
                Array.ForEach(stuckOnes, DiveBack);
                (stuckOnes, digsAt) = ([], Time.Seconds + AfterCatch);
            }
        }

        if (red.Alive() is { HasBeenLeft: true } left)
            left.Land(); // they have lost whom they dig for, and come up to look
        if (diggers.Length > 0 || stuckOnes.Length > 0 || Time.Seconds < digsAt)
            return;
        if (Nearest(Crowd, hero) is not { } next)
        {
            LeaveHisHole();
            return;
        }

        var here = hero.Object.Position;
        var areAll = Crowd.Count < hunters && Crowd.Count > 1;
        diggers = areAll ? [.. Crowd] : [next];
        for (var n = 0; n < diggers.Length; n++)
            Put(diggers[n], areAll ? here + Around(n * MathF.Tau / diggers.Length) * Together : here);
        if (areAll)
            FightWords.Say(guest, TI18N.GetLang("CarrotsAll"), 2);
        red = AimAt(hero, next, here, RedFor + (areAll ? LongerForAll : 0), isMet => ComeUp(hero, isMet), new Vector2(areAll ? WideOfAll : Wide));
        red.Outlives = true; // the others dig on
    }

    /// <summary>Whoever has found nobody stands there on its head.</summary>
    private void ComeUp(CharacterState hero, bool isMet)
    {
        var came = diggers.Where(static one => one.IsStanding()).ToArray();
        (diggers, digsAt) = ([], Time.Seconds + (isMet ? AfterCatch : BetweenThem));
        ThirdCamera.Shake(came.Length > 1 ? 2 : 1);
        foreach (var one in came)
        {
            Rolling.Dust(one.Object.Position);
            bed.Find(carrot => carrot.One == one)!.Leaves.Active = false;
            Hide(one, false);
            if (isMet)
                DiveBack(one);
        }

        if (isMet)
        {
            FightWords.Say(guest, TI18N.GetLang("CarrotCaught"), 2);
            return;
        }

        (stuckOnes, standsUntil) = (came, Time.Seconds + StandsOut);
    }

    private void DiveBack(CharacterState one)
    {
        var (leaves, deep) = (bed.Find(carrot => carrot.One == one)!.Leaves, ThirdCamera.HeightOf(one.Object));
        Lofted.Begin(one, default, 2 * deep, FlySeconds, 0.5f, () =>
        {
            if (IsOver)
                return;
            Hide(one, true);
            Sprout(leaves);
        }, -deep, -deep);
    }

    /// <summary>It flies off, and so does whom it meets of those who have come up with it.</summary>
    protected override void StruckAgain(CharacterState one, CharacterState hero)
    {
        if (!stuckOnes.Contains(one))
            return;
        var way = Way(hero.Object.Position, one.Object.Position, Ahead);
        CharacterState[] all = [one, .. OnTheWay(one, way).Intersect(stuckOnes)];
        foreach (var other in all)
        {
            Rolling.Dust(other.Object.Position);
            SendOff(other, hero, way);
        }

        (stuckOnes, digsAt) = ([.. stuckOnes.Except(all)], Time.Seconds + BetweenThem);
        ThirdCamera.Shake(all.Length);
    }

    /// <summary>Nobody is left who could hang on him. He doesn't do it in silence, and the holes stay behind.</summary>
    private void LeaveHisHole()
    {
        isLeaving = true;
        Decide(Lingers);
        FightWords.Say(guest, TI18N.GetLang("AnchorLetsGo"), Says + OutSeconds + StandsThere);
        guest.GetComponent<ModelRenderer>()!.CallLater(() =>
        {
            var (right, into, off) = (Maths.RightOf(ThirdCamera.Into), ThirdCamera.Into, CharacterManager.Steered is { } hero ? hero.Object.Position - his : default);
            var aside = right * (Vector3.Dot(off, right) > 0 ? -1 : 1) + into * MathF.Sign(Vector3.Dot(off, into)); // beside whoever plays, where the picture is
            var beside = Navigation.Nearest(his + Vector3.Normalize(aside) * OffHole, out var ground, 1) ? ground : his;
            Rolling.Dust(his);
            ThirdCamera.Shake(2);
            FightSounds.Tell("spring", CharacterManager.Steered);
            Tossed.Begin(guest, () => beside, OutHigh, OutSeconds, 0, () =>
            {
                Rolling.Dust(beside);
                ThirdCamera.Shake(1);
            });
        }, Says);
    }

    protected override void OnEnd()
    {
        DropChains();
        holes.ForEach(hole => Leave(hole, HolesStay));
        if (isLeaving)
            LetRunAhead(guest, 0);
        foreach (var carrot in bed)
        {
            if (carrot.One.Alive() is not { isDie: false } one || one.GetComponent<FliesOff>() != null)
                continue;
            one.Pose(one.Object.Forward, 0, 0);
            if (AreBack)
                Hide(one, false);
        }
    }

    /// <summary>All of them pull at him, and he gives a little. Then he has had enough.</summary>
    private void Hold()
    {
        var share = Math.Min(1, (Time.Seconds - tuggedAt) / FlySeconds);
        Sink(Gives * share * (1 + Wriggles * MathF.Sin(Time.Seconds * TugPace)));
        if (share < 1)
            lastChain?.Span(Tether.InRing(bed[^1].One.Object), Tether.InRing(guest), 0, his.Y);
        if (share < 1 || !leaves.Active)
            return;
        leaves.Active = false;
        lastChain?.LetGo();
        lastChain = null;
        Rolling.Dust(his);
        FightSounds.Tell("bump", Crowd[0]);
        ThirdCamera.Shake(2);
        FightWords.Say(guest, TI18N.GetLang("LastCarrotHolds"), 3);
    }

    /// <param name="out">So much of him has come out, as a share of his height.</param>
    private void Sink(float @out)
    {
        guest.Position = his + Vector3.UnitY * (tall * (@out - HisDepth));
        leaves.Position = guest.Position + Vector3.UnitY * (tall * Crown);
    }

    private void DropChains()
    {
        lastChain?.LetGo();
        lastChain = null;
        chains.ForEach(static chain => chain.LetGo());
        chains.Clear();
    }

    private void Stand(Plant carrot, CharacterState one, CharacterState hero)
    {
        var (tall, gone) = (ThirdCamera.HeightOf(one.Object), Math.Clamp((Time.Seconds - carrot.PulledAt) / FlySeconds, 0, 1));
        var high = gone == 0 ? Wriggles * MathF.Sin(Time.Seconds * WrigglePace + carrot.Hole.Position.X * 9) - Deep * tall : Maths.Thrown(gone) * High - Deep * tall * (1 - gone);
        carrot.Sunk = Maths.MoveTowards(carrot.Sunk, carrot.Driven, DrivePace * Time.Delta);
        high -= carrot.Sunk * tall;
        var dived = Math.Clamp((Time.Seconds - sinksAt) / SinkSeconds, 0, 1);
        var leaps = carrot.Driven > 0 ? 0 : LeapsHigh;
        high += tall * (dived < Leaps ? leaps * MathF.Sin(dived / Leaps * MathF.PI / 2) : Maths.Lerp(leaps, -1, MathF.Pow((dived - Leaps) / (1 - Leaps), 2)));
        var totters = gone == 1 && dived == 0 ? Totters * MathF.Sin((Time.Seconds - carrot.PulledAt) * TotterPace) : 0;
        one.Pose(one.Object.Forward, 1 + Turns * gone + totters, high);
        if (gone > 0)
            one.GetComponent<ModelRenderer>().Alive()?.Keep("headlong");
        carrot.Leaves.Position = one.Object.Position + Vector3.UnitY * (high + tall * Crown);
        if (gone == 0)
        {
            one.pm?.RotateTo(hero.Object.Position);
            return;
        }

        if (!carrot.IsOut)
        {
            carrot.IsOut = true;
            carrot.Leaves.Active = false;
            Rolling.Dust(one.Object.Position);
            FightSounds.Tell("spring", one);
            Daze(one, hero, Costs);
        }

        Put(one, Vector3.Lerp(carrot.Hole.Position, carrot.Lands, gone)); // nobody draws them before whom they were tied to
        if (gone == 1 && !carrot.HasLanded)
        {
            carrot.HasLanded = true;
            Rolling.Dust(one.Object.Position);
            ThirdCamera.Shake(1);
        }
    }

    private sealed class Plant(CharacterState one, SceneObject hole, SceneObject leaves, Vector3 lands)
    {
        public CharacterState One => one;

        public SceneObject Hole => hole;

        public SceneObject Leaves => leaves;

        public Vector3 Lands => lands;

        public float PulledAt { get; set; } = float.MaxValue;

        /// <summary>So much of its height has been driven in, and is seen to be.</summary>
        public float Driven { get; set; }

        public float Sunk { get; set; }

        public bool IsOut { get; set; }

        public bool HasLanded { get; set; }
    }
}
