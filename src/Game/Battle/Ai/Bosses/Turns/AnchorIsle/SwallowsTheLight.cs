using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Light can't be caught, so he has swallowed it. Now he shines himself, and moths are after him as he was after the lamp. He flees from them behind whoever plays, from one side to the other, and comes at them there. A ring closes at their feet:
/// who strikes as it has sends him back the way he came, into all of them. Who doesn't has him on their head: he leaps off it, and the next time a moth takes them for the lamp.
/// </summary>
internal sealed class SwallowsTheLight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Stops = 2;
    internal const string Light = "stolen_light";
    private const string Moth = "little_moth";

    /// <summary>So long one sees what he has done; then he comes, and so soon; each time faster by such a share, and more slowly for whom he has got past.</summary>
    private const float Gulps = 1.3f, ComesIn = 1.5f, Faster = 0.08f, Slower = 0.25f;

    /// <summary>He goes round whoever plays so far from them, and over such a share of his way in to their weapon. Where another of them goes on, he is there so fast.</summary>
    private const float Far = 1.9f, Bends = 0.5f, Follows = 9;

    /// <summary>His way leads behind them, from so many degrees on one side to as many on the other.</summary>
    private const float Half = 90;

    /// <summary>Nobody is led away from the lamp: whoever is further from it than this has him between it and them.</summary>
    private const float Strayed = 2.2f;

    /// <summary>The lamp is in his way, wherever one stands: from so near he is over it, so high.</summary>
    private const float NearLamp = 1.3f, OverLamp = 1.6f;

    /// <summary>He is slower as he arrives: such a share of his way goes at one pace.</summary>
    private const float Steady = 0.6f;

    /// <summary>Who strikes so soon before he is there meets him, or a moment later, and from so much earlier on that is too soon; whom he has got past has so much longer. The rings meet in the middle of that, and who reads "now" strikes as they do.</summary>
    private const float Window = 0.5f, Late = 0.15f, Hasty = 0.35f, Wider = 0.2f, Closes = 0.15f, Reads = 0.45f;

    /// <summary>The blow lands so soon at the latest, and meets him so far before them; he gets there no faster than this.</summary>
    private const float SwungBy = 0.3f, AtWeapon = 1.1f, Fastest = 9;

    /// <summary>The blow sends him back where they come from, so far from whoever has struck and a little to their side, so high and with so many turns; there he lies, beside the lamp if it is there, and they run into him.</summary>
    private const float FliesFar = 2, Sideways = 0.5f, BesideLamp = 1.3f, FliesHigh = 1.3f, FlightSeconds = 0.45f, Tumbles = 1;

    /// <summary>He leaps off the head of whom he gets past, and comes down so far behind them. There he laughs for as long as this, and until they stand on free ground.</summary>
    private const float HopSeconds = 0.4f, HopsHigh = 2, Lands = 1.5f, Laughs = 0.5f;

    /// <summary>They run into him one after the other, each of them for so much of all health. Then he gets up, and flees the other way round.</summary>
    private const float NextBump = 0.1f, Costs = 0.0105f, Marvels = 0.9f;

    /// <summary>What a moth costs who has let him past, of all health. After so many times he looks round at them, and falls by himself.</summary>
    private const float Strays = 0.06f;
    private const int Patience = 4;

    /// <summary>The light shines before him, so high and so large, and at last flies back to the lamp.</summary>
    private const float OverGround = 0.1f, High = 0.9f, Belly = 1.1f, Before = 0.6f, Shines = 2.4f, LightSeconds = 0.35f, FliesSeconds = 0.6f, LampHigh = 1.7f;

    private const float WordsSeconds = 1.6f, InLamp = 5, SettleSeconds = 1.2f, SeesWho = 0.9f, OutSeconds = 0.5f, OutHigh = 1.1f;

    /// <summary>So many moths are after him, after each stop; one so many degrees behind the other, and at last all of them sit on the lamp, beside each other.</summary>
    private static readonly int[] Moths = [5, 9, 9];
    private const float MothSize = 2.1f, Seated = 0.95f, Comes = 6, First = 24, Next = 9, Wavers = 0.45f;

    /// <summary>Where they sit, seen from whoever looks on, so far from its middle and so high.</summary>
    private const float Apart = 40, Shade = 0.55f, Top = 1.55f, Under = 0.28f;

    /// <summary>He brings it back himself, and ends so far beside the lamp: on their way to it, or so many degrees round it from them, where it is in nobody's way.</summary>
    private const float Beside = 1.5f, Round = 65;

    /// <summary>It is the only light there is: it falls so far around him.</summary>
    private const float LightsFar = 5.5f, Bright = 7;

    /// <summary>Those who have run into him go round his head so far from it and so high above it, so often a second.</summary>
    private const float AroundHim = 1.55f, AboveHim = 1.05f, Rounds = 0.35f;

    private static readonly Colour Warm = new(1, 0.68f, 0.3f);

    private static readonly Vector3 Glow = new(1, 0.85f, 0.3f), Night = new(0.1f, 0.09f, 0.2f);

    private readonly List<SceneObject> moths = [];
    private enum Does { Gulps, Comes, IsMet, Hops, Waits, Lies, GivesBack }

    private Does does;
    private SceneObject belly = null!;
    private ClosingRing ring = null!;
    private LampLight shine = null!;
    private CharacterState? lamp;
    private Vector3 from, to;
    private float toGo = 1, begins, meets, pressedAt, ringsUntil;

    /// <summary>Behind whom he plays past: into the picture, or to the lamp for whoever has strayed from it, but never under the buttons. From which side of them he comes then: from the right, or -1.</summary>
    private Vector3 behind;
    private float side;
    private int stops, bumps, past;
    private bool isHelped, isTooSoon;

    protected override string Tip => does is Does.Comes or Does.IsMet ? "TurnServes" : "";

    protected override string? Cry => does != Does.Comes ? null : FightTouch.HeldFor > 1 ? "LetGoOfIt" : isTooSoon ? "CallTooSoon" : past > 0 && WantsBlow == true && meets - Time.Seconds < Closes + Reads ? "CallNow" : null;

    public override bool? WantsBlow => does == Does.Comes && !isTooSoon && meets - Time.Seconds < MetFrom;

    /// <summary>Nothing rings while he comes: whoever strikes sees whether it was too soon.</summary>
    public override bool IsInVain(CharacterState hero) => false;

    public override Vector3? BlowsAt(CharacterState hero) => Guest.Object.Position;

    public override float? GoesRound => does is Does.Lies or Does.GivesBack ? null : Far;

    /// <summary>One sees who sits there now.</summary>
    public override Vector3? ReachesTo => IsOut ? Middle : null;

    public override bool IsWonAtLast => true;

    public override bool ShowsFace => true;

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    public override (float Done, int All) Progress => (stops, Stops);

    protected override float Waits => 60;

    protected override bool IsDone => IsOut && Time.Seconds > begins + SettleSeconds;

    public override bool IsAnswered => IsDone && !isHelped;

    /// <summary>It has come up again.</summary>
    private bool IsOut => does == Does.GivesBack;

    private float MetFrom => past > 0 ? Window + Wider : Window;

    private int After => Moths[Math.Max(0, stops - 1)];

    public override bool GivesSkillsBack => true;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        lamp = ChasesLight.LampAt(Middle);
        belly = Show(Light, Middle + Vector3.UnitY * LampHigh, Shines);
        shine = belly.AddComponent<LampLight>();
        (shine.Colour, shine.Reach) = (Warm, LightsFar);
        ring = ShowClosing(Middle);
        (begins, from) = (Time.Seconds, Guest.Object.Position);
        if (CharacterManager.Steered is { } hero)
            ChooseWay(hero);
        to = (CharacterManager.Steered.Alive()?.Object ?? Guest.Object).Position + Ways(1);
        Mind.PutUp(from);
        FightSounds.Tell("flare-up", Guest);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var since = Time.Seconds - begins;
        switch (does)
        {
            case Does.Gulps:
                Fling(from, to, OutHigh, 0, Math.Min(1, since / FliesSeconds));
                FaceUs();
                if (since > Gulps)
                    Come(hero);
                break;
            case Does.Comes:
                Watch(hero);
                if (does == Does.Comes)
                    Run(hero);
                break;
            case Does.IsMet:
                MeetWeapon(hero);
                break;
            case Does.Hops when since < Late && FightTouch.SwungAt != pressedAt && !isTooSoon:
                RunIntoIt(hero);
                break;
            case Does.Hops:
                Fling(from, to, HopsHigh, 1, Math.Min(1, since / HopSeconds));
                if (since > HopSeconds)
                    GetPast(hero);
                break;
            case Does.Waits:
                Guest.Object.FaceTo(hero.Object.Position);
                if (since > Laughs && EffectBossWarn.IsFreeToAim)
                    Come(hero);
                break;
            case Does.Lies:
                Lie(hero, since);
                break;
            case Does.GivesBack:
                Fling(from, to, OutHigh, 0, Math.Min(1, since / OutSeconds));
                FaceUs();
                break;
        }

        Draw(hero);
    }

    public override void GoOnAfterDance() => pressedAt = FightTouch.SwungAt;

    public override void End()
    {
        base.End();
        ring.End();
        belly.Destroy();
        Mind.Move(Ground(Guest.Object.Position with { Y = Middle.Y }, 2, Middle));
        Mind.Left.AddRange(moths);
        if (!IsDone)
            return;
        Mind.LieLow("laugh", InLamp, Middle - Guest.Object.Position, 0.2f);
    }

    private void ChooseWay(CharacterState hero)
    {
        var home = BattleUtil.Flat(Middle - hero.Object.Position);
        behind = home.Length() <= Strayed ? IntoPicture : Vector3.Dot(home, IntoPicture) > 0 ? Vector3.Normalize(home) : Maths.RightOf(IntoPicture) * (Vector3.Dot(home, Maths.RightOf(IntoPicture)) < 0 ? -1 : 1);
        side = SideOf(hero);
    }

    private float SideOf(CharacterState hero) => Vector3.Dot(Guest.Object.Position - hero.Object.Position, Maths.RightOf(behind)) < 0 ? -1 : 1;

    /// <summary>Where he is, seen from them, with so much of his way before him: from one side behind them to the other, and there in to their weapon.</summary>
    /// <param name="after">So many degrees after him, and never before the hero's face. Whoever has not set off yet waits at the side.</param>
    private Vector3 Ways(float share, float after = 0, float aside = 0)
    {
        var degrees = Half * (2 * share - 1) + after;
        var waits = Math.Max(0, degrees - Half) * Maths.Radians * Far;
        return Maths.Towards(Maths.Bearing(behind) + side * Math.Min(Half, degrees), Maths.Lerp(AtWeapon, Far, after > 0 ? 1 : Maths.Smooth(share / Bends)) + waits + aside);
    }

    private void Come(CharacterState hero)
    {
        ChooseWay(hero);
        (does, begins, toGo, isTooSoon, ringsUntil, pressedAt) = (Does.Comes, Time.Seconds, 1, false, float.MaxValue, FightTouch.SwungAt);
        meets = begins + ComesIn * (1 - Faster * stops + (past > 0 ? Slower : 0));
    }

    private void Run(CharacterState hero)
    {
        var left = Math.Clamp((meets - Time.Seconds) / (meets - begins), 0, 1);
        toGo = Steady * left + (1 - Steady) * left * left;
        var place = Maths.MoveTowards(Guest.Object.Position with { Y = Middle.Y }, (hero.Object.Position + Ways(toGo)) with { Y = Middle.Y }, Follows * Time.Delta);
        place.Y += OverLamp * Maths.Smooth((NearLamp - Between(place, Middle)) / NearLamp * 2);
        if (place != Guest.Object.Position)
            Guest.Object.FaceTo(place + (place - Guest.Object.Position));
        Guest.Object.Position = place;
        if (!isTooSoon) // else it stays where it was: one sees by how much
            ring.Close((1 - left) / (1 - Closes));
        if (left > 0)
            return;
        (does, begins, from) = (Does.Hops, Time.Seconds, place);
        to = Ground(hero.Object.Position + Vector3.Normalize(BattleUtil.Flat(hero.Object.Position - place)) * Lands, 1, place);
        Bang.Flatten(hero);
        FightSounds.Tell("bump", Guest);
    }

    /// <summary>A blow or a skill counts when its key goes down.</summary>
    private void Watch(CharacterState hero)
    {
        var left = meets - Time.Seconds;
        if (FightTouch.SwungAt == pressedAt)
            return;
        pressedAt = FightTouch.SwungAt;
        if (isTooSoon || left > MetFrom + Hasty)
            return;
        isTooSoon = left > MetFrom;
        if (isTooSoon)
            ringsUntil = Time.Seconds + Signs.ShowsTooSoon;
        else
            RunIntoIt(hero);
    }

    private void RunIntoIt(CharacterState hero)
    {
        (does, begins, from) = (Does.IsMet, Time.Seconds, Guest.Object.Position);
        meets = begins + MathF.Max(hero.LandsWithin(SwungBy), (Between(from, hero.Object.Position) - AtWeapon) / Fastest);
    }

    /// <summary>He runs into it as it lands, however early that was.</summary>
    private void MeetWeapon(CharacterState hero)
    {
        var off = Vector3.Normalize(BattleUtil.Flat(from - hero.Object.Position) + new Vector3(0, 0, 0.01f));
        Guest.Object.Position = Vector3.Lerp(from, hero.Object.Position + off * AtWeapon, Math.Clamp((Time.Seconds - begins) / MathF.Max(0.01f, meets - begins), 0, 1));
        hero.Object.FaceTo(Guest.Object.Position);
        if (Time.Seconds < meets)
            return;
        Bang.SendBack(hero, Guest.Object.Position + Vector3.UnitY * High, 4);
        Fall(hero);
    }

    private void Fall(CharacterState hero)
    {
        (does, begins, from) = (Does.Lies, Time.Seconds, Guest.Object.Position);
        to = hero.Object.Position + Vector3.Normalize(Maths.RightOf(behind) * (SideOf(hero) * Sideways) + behind) * FliesFar;
        if (BattleUtil.Flat(to - Middle) is var beside && beside.Length() < BesideLamp)
            to = Middle + Vector3.Normalize(beside - IntoPicture) * BesideLamp; // before it
        to = Ground(to, 1, from);
        (stops, bumps, past) = (stops + 1, 0, 0);
        FightSounds.Tell("slips", Guest);
        Mind.Break(Wreck.Splat, FlightSeconds + NextBump * After);
    }

    /// <summary>They can't brake.</summary>
    private void Lie(CharacterState hero, float since)
    {
        Fling(from, to, FliesHigh, Tumbles, Math.Min(1, since / FlightSeconds));
        while (bumps < After && since > FlightSeconds + bumps * NextBump)
        {
            if (bumps++ == 0)
                Bang.At(to + Vector3.UnitY * High, 2);
            CostPlainly(isHelped ? Costs / 2 : Costs);
            FightSounds.Tell("bump", Guest);
            ThirdCamera.Shake(1);
            Rolling.Dust(Guest.Object.Position);
            if (bumps == After)
                Say("LightHiccup" + stops, WordsSeconds);
        }

        if (since < FlightSeconds + NextBump * After + Marvels)
            return;
        Mind.Roll(Vector3.UnitZ, 0);
        if (stops < Stops)
        {
            Come(hero);
            Say("LightGains", WordsSeconds);
            return;
        }

        var way = BattleUtil.Flat(hero.Object.Position - Middle);
        var place = way.Length() > 2 * Beside ? Middle + Vector3.Normalize(way) * Beside
            : new[] { -Round, Round }.Select(degrees => Middle + Maths.Towards(Maths.Bearing(way) + degrees, Beside)).MinBy(static place => Vector3.Dot(place, IntoPicture));
        (does, begins, from, to) = (Does.GivesBack, Time.Seconds, Guest.Object.Position, Ground(place, 1, Guest.Object.Position));
        Bang.HoldFrame();
        FightSounds.Tell("flare-up", Guest);
        Mind.CallLater(() => Say("MothsCome", 2 * WordsSeconds), SeesWho); // before he can be struck, or his last words would come over it
    }

    private void GetPast(CharacterState hero)
    {
        if (++past > Patience)
        {
            isHelped = true;
            Fall(hero);
            return;
        }

        if (past > 1)
            ComeBackAt(hero, Strays * hero.maxHp, Moth, MothSize);
        (does, begins) = (Does.Waits, Time.Seconds);
        Pose("laugh");
    }

    /// <summary>What shines in him, and who is after it.</summary>
    private void Draw(CharacterState hero)
    {
        var (inHim, inLamp) = (Guest.Object.Position + Vector3.UnitY * Belly - IntoPicture * Before, Middle + Vector3.UnitY * LampHigh);
        belly.Position = IsOut ? Maths.Arc(inHim, inLamp, 1, Math.Min(1, (Time.Seconds - begins) / LightSeconds)) : Vector3.Lerp(inLamp, inHim, Math.Min(1, Since / LightSeconds));
        belly.LocalScale = new Vector3(Shines * (1 + 0.15f * MathF.Sin(Time.Seconds * 9)));
        shine.Strength = Bright * (1 + 0.1f * MathF.Sin(Time.Seconds * 9));
        if (!IsOut || Time.Seconds < begins + LightSeconds)
        {
            ThirdCamera.LetNightFall(1, Maths.Bearing(BattleUtil.Flat(belly.Position - hero.Object.Position)));
            Dye(Glow, 0.45f);
            lamp.Alive()?.Dye(Night, 0.7f);
        }

        ring.IsSeen = does is Does.Comes && Time.Seconds < ringsUntil && !EffectBossWarn.Awaits(hero);
        ring.GoTo(hero.Object.Position + Vector3.UnitY * OverGround);
        while (moths.Count < Moths[does == Does.Lies ? stops - 1 : stops] && Since > Gulps / 2)
            moths.Add(Show(Moth, hero.Object.Position + Ways(1, aside: Comes) + Vector3.UnitY * High, MothSize));
        for (var n = 0; n < moths.Count; n++)
        {
            if (IsOut)
                Settle(moths[n], n);
            else
                Flutter(moths[n], n, hero);
        }
    }

    /// <summary>They can't help it.</summary>
    private void Flutter(SceneObject moth, int n, CharacterState hero)
    {
        var beat = Time.Seconds * 21 + n * 2;
        var place = hero.Object.Position + Ways(toGo, First + n * Next, Wavers * MathF.Sin(beat / 5 + n)) + Vector3.UnitY * (High * (1.1f + 0.5f * MathF.Sin(beat / 9 + n)));
        if (does == Does.Lies && n < bumps)
        {
            // All around his face, which is what one wants to see.
            var (up, aside) = MathF.SinCos((n / (float)Moths[^1] + Time.Seconds * Rounds) * MathF.Tau);
            place = Guest.Object.Position + Maths.RightOf(IntoPicture) * (aside * AroundHim) + Vector3.UnitY * (High + up * AboveHim);
        }

        moth.LookAt(Guest.Object.Position + Vector3.UnitY * High);
        moth.Position = Vector3.Lerp(moth.Position, place, Math.Min(1, (does == Does.Lies ? 14 : 5) * Time.Delta));
        moth.LocalScale = new Vector3(MothSize * (0.7f + 0.3f * MathF.Sin(beat)), MothSize, MothSize);
    }

    private void Settle(SceneObject moth, int n)
    {
        var side = Vector3.Transform(-IntoPicture, Maths.Turn(Apart * (n - (moths.Count - 1) / 2f), Vector3.UnitY));
        moth.Position = Vector3.Lerp(moth.Position, Middle + side * Shade + Vector3.UnitY * (Top - n % 2 * Under), Math.Min(1, 5 * Time.Delta));
        moth.LookAt(moth.Position + Vector3.UnitY - side * 0.3f);
        moth.LocalScale = new Vector3(Seated);
    }
}
