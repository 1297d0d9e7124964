using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Forty Hats leaps under one of four, and they change places before one's eyes. Whoever stands at a hat and strikes has made a guess. Under each wrong one there is something else, which
/// flies into their face, and he laughs so much that his own hat shakes. Whoever finds him at the first guess has to do it again, faster; until then he reels, and is there to be struck. For auto there is <see cref="Hides"/>.
/// The last guest of the chapter has learnt it from him: <see cref="HidesUnderACup"/>.
/// </summary>
internal class HidesUnderAHat(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    /// <summary>The row lies across the picture, so far beyond the middle, and at most so far to the side on which the player's hero is: one sees all of it at once.</summary>
    private const float Apart = 1.75f, Far = 0.6f, Nearer = 1.6f, HatSize = 1.35f;

    /// <summary>Friends stand beyond the row's ends and before it: so nobody is among the hats, or hides which is which.</summary>
    private const float Ends = 3.3f, Before = 1.9f;

    /// <summary>He has leapt there, and all of him is gone.</summary>
    private const float LeapsHigh = 1.6f, Lands = 0.95f;

    /// <summary>Two neighbours change places so often, never the same two at once again, each time faster, and pass each other so far apart. Between two of them one's eye has a moment.</summary>
    private const int Swaps = 4;
    private const float FirstSwap = 0.85f, Faster = 0.07f, Passes = 0.8f, Rests = 0.12f;

    /// <summary>Found at once, he reels for so long, which is time for two skills, while his hat turns over in the air. Then they change places so fast.</summary>
    private const float SeenSeconds = 4.2f, HatHigh = 3, HatTurns = 6, HopsHigh = 0.5f, HopSeconds = 0.5f, SecondSwap = 0.68f;

    /// <summary>That costs him so much of his health, and blows meanwhile so much more at most. He is up again just before he leaps.</summary>
    private const float FindCosts = 0.08f, OpensBy = 0.2f, IsUpAgain = Boss_AI.StageSeconds + 0.1f;

    /// <summary>Whoever stands so near to a hat means that, whichever way they look, and still does until another is so much nearer. Further off nobody has chosen yet.</summary>
    private const float AtHat = 2.2f, Stays = 0.2f;

    /// <summary>So tall the one stands that a blow would lift, and so quickly; all others duck. Before a blow from further off all of them do for so long; and they bow once one may guess.</summary>
    private const float Stretches = 16, DuckSeconds = 0.45f;
    private static readonly Vector3 Tall = new(1.1f, 1.5f, 1.1f), Low = new(1.1f, 0.5f, 1.1f);

    /// <summary>So much room a hat takes: nobody stands in one.</summary>
    private const float HatRoom = 0.85f;

    /// <summary>So fast whoever stands in their row gets out of it.</summary>
    private const float Leaves = 4;

    /// <summary>So long before they change places his words are gone: they would hang at another hat. His own can't keep still for so long, while he laughs.</summary>
    private const float StillsBefore = 0.3f, LaughSeconds = 2.2f, ShakePace = 26, Shakes = 0.12f;

    private const float Costs = 0.1f, Dearer = 0.05f, ThingSize = 0.85f, HatFlies = 2.6f, WordsSeconds = 2, Astonished = 5, Begins = 0.9f;

    /// <summary>Who has needed more than one guess hasn't outwitted him: he only staggers for so long.</summary>
    private const float Staggers = 3;

    /// <summary>What was under a wrong one comes down so soon: until then nobody can guess again, but the order stays where it is.</summary>
    private const float ComesDown = 1.1f;

    /// <summary>Whoever guesses nothing for so long is asked by a hat, and then by the next one.</summary>
    private const float Patient = 4.5f, AsksAgain = 3.5f;

    private static readonly string[] Others = ["rubber_duck", "wet_boot", "beach_ball"];

    private string[] words = [];

    private readonly List<SceneObject> hats = [];
    private SceneObject his = null!;
    private SceneObject? meant, voice;
    private (SceneObject One, SceneObject Other, Vector3 From, Vector3 To, float Since, float Lasts)? swap;
    private float laughsUntil, ducksUntil, waits, asksAt, lands = Lands, pressedAt = FightTouch.PressedAt;
    private int swaps, pair, wrong;
    private bool isGone, isFound, isAgain;

    /// <summary>So far to the side the row's middle lies.</summary>
    protected float Aside { get; private set; }

    protected virtual string Cover => "gw_287";

    /// <summary>So far beyond the middle the row lies, and at most so far to the side.</summary>
    protected virtual float Row => Far;

    protected virtual float MostAside => Nearer;

    /// <summary>What he says when he is found, and after each wrong guess.</summary>
    protected virtual string Words => "GuessWords";

    protected virtual string TipToWatch => "TurnWatchTheHat";

    protected virtual string? TipToStrike => null;

    /// <summary>Whoever finds him at once has to do it again.</summary>
    protected virtual bool HidesTwice => true;

    public override bool TakesBlows => true;

    public override bool IsFelt => true;

    /// <summary>What comes too late for him, or only lifts a hat, isn't lost.</summary>
    public override bool GivesSkillsBack => !Mind.IsLyingOpen;

    public override bool LooksAway => true;

    public override float RoomBeside => Apart * 2;

    public override IEnumerable<SceneObject> Watched => isGone ? hats : [];

    /// <summary>They guess along, and don't know either.</summary>
    public override string[] Along => ["ponder", "count", "shrug", "wonder"];

    protected override float Waits => isAgain ? 36 : 22;

    /// <summary>He has had a second round to get over it.</summary>
    protected override float Glance => 0;

    protected override bool IsDone => isFound;

    /// <summary>Whichever is next.</summary>
    public override SceneObject? Beckons => MayGuess && meant == null ? hats.MinBy(hat => Between(hat.Position, CharacterManager.Steered.Alive()?.Object.Position ?? Middle)) : null;

    public override Vector3? BlowsAt(CharacterState hero) => meant.Alive()?.Position;

    public override bool IsGuess => true;

    protected override string? Tip => Guest.IsOpen ? null : swaps < Swaps || swap != null ? TipToWatch : TipToStrike;

    public override bool Works => !Guest.IsOpen;

    /// <summary>Each guess is a press of its own: a blow that still follows from the last one lifts no hat.</summary>
    private bool IsOldPress => FightTouch.PressedAt == pressedAt;

    /// <summary>Nor does a key that is still held after a wrong one lift the next by itself: whoever means that walks to it, or presses anew.</summary>
    private bool IsMeant => wrong == 0 || FightTouch.HeldFor < Engine.Time.Seconds - pressedAt || EasyTouchMove.instance.Alive()?.SteppedAt > pressedAt;

    public override bool? WantsBlow => MayGuess ? true : null;

    /// <summary>While they change places one looks on.</summary>
    public override bool IsInVain(CharacterState hero) => !MayGuess;

    private bool MayGuess => swaps == Swaps && swap == null && Since > waits;

    public override void Begin()
    {
        base.Begin();
        words = TI18N.GetLang(Words).Split('|');
        LookWhereHeroIs();
        for (var n = 0; n <= Others.Length; n++)
            hats.Add(Show(Cover, PlaceOf(n), HatSize));
        his = hats[Chance.Range(1, Others.Length)];
        Mind.LeapTo(his.Position, LeapsHigh);
    }

    public override void Play()
    {
        if (!Guest.IsOpen)
        {
            StandBack(Row - Before, Ends, Aside);
            MakeRoom();
        }

        if (Since < lands)
            return;
        if (!isGone)
        {
            isGone = true;
            GameLibrary.SetCsInvisible(Guest, true);
            Guest.Object.Position = Beyond(Row, Aside); // the picture keeps all four in it, and friends who look at him give nothing away
            FightSounds.Tell("bump", Guest);
            Rolling.Dust(his.Position);
            waits = laughsUntil = Since + Begins; // one sees which it is by how it shakes
        }

        SpeakFromUnderIt();
        Shake();
        if (Since < waits)
            return;
        if (swaps < Swaps || swap != null)
        {
            pressedAt = FightTouch.PressedAt;
            Swap();
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Mean(hats.Where(hat => FarFrom(hat) < AtHat).MinBy(hat => FarFrom(hat) - (hat == meant ? Stays : 0)));
        asksAt = asksAt == 0 ? Since + Patient : asksAt;
        if (StrikesAnew(hero) && (hero.mCurSkillStatus >= SkillStatus.skill1 ? hero.mCurSkillNode is { } skill && !skill.IsProtect() && !skill.IsRestore() : !IsOldPress && IsMeant))
            Guess(hero);
        else if (Since > asksAt)
            Ask(hero);

        float FarFrom(SceneObject hat) => Between(hat.Position, hero.Object.Position);
    }

    public override void End()
    {
        base.End();
        ComeBack();
        AppearUnder(his);
        SpeakAt(null);
        foreach (var hat in hats.Where(hat => !isFound || hat != his))
            hat.Destroy();
        if (!isFound)
        {
            Boast("NeverFound", WordsSeconds);
            return;
        }

        ComeOut();
        Mind.Speak(wrong > 0 ? words[1] : HidesTwice ? TI18N.GetLang("GuessedTwice") : words[0], WordsSeconds);
        if (wrong == 0 && HidesTwice)
        {
            Mind.Outwit(null, Astonished);
            return;
        }

        Cost(FindCosts);
        Mind.LieLow("stagger", wrong == 0 ? Astonished : Staggers, Vector3.UnitZ, 0, sharesUp: true);
    }

    /// <summary>There he has been all the time: nobody sees him come from anywhere.</summary>
    private void AppearUnder(SceneObject hat)
    {
        Guest.Object.Position = Ground(hat.Position with { Y = Middle.Y }, 1, Middle);
        GameLibrary.SetCsInvisible(Guest, false);
        Mind.Move(Guest.Object.Position);
        if (FightBubble.Standing is { } line && (line.Speaker == Guest.Object || line.Speaker == hat))
            line.End(); // he has laughed too soon
    }

    /// <summary>The right one is off him, and he is seen where it stood.</summary>
    protected virtual void ComeOut()
    {
    }

    private void LookWhereHeroIs()
    {
        Aside = CharacterManager.Steered is { } hero ? Math.Clamp(Vector3.Dot(hero.Object.Position - Middle, Maths.RightOf(IntoPicture)), -MostAside, MostAside) : 0;
    }

    private Vector3 PlaceOf(int n) => Beyond(Row, Aside + (n - Others.Length / 2f) * Apart);

    /// <summary>What he says hangs at his own hat while one knows which that is, and nowhere once they change places. Once one may guess it is heard from elsewhere.</summary>
    private void SpeakFromUnderIt()
    {
        if (FightBubble.Standing is not { } line || line.Speaker != Guest.Object && line.Speaker != his)
            return;
        if (voice != null)
            line.Speaker = voice;
        else if (Since < Math.Max(waits - StillsBefore, laughsUntil))
            line.Speaker = his;
        else if (line.Speaker == his)
            line.End();
    }

    /// <summary>After a wrong guess he is heard from where that one stood, and before one from the middle of the row.</summary>
    private void SpeakAt(Vector3? place)
    {
        voice.Alive()?.Destroy();
        voice = place is { } from ? Goal(from + Vector3.UnitY) : null;
    }

    /// <summary>While they change places nobody stands at them: hats would carry them along, and which one they mean they show by a step.</summary>
    private void MakeRoom()
    {
        if (CharacterManager.Steered is not { pm: { } legs } hero)
            return;
        foreach (var hat in hats)
            legs.GoRound(hat.Position, HatRoom);
        if (swaps == Swaps && swap == null)
            return;
        var row = Beyond(Row, Aside);
        var (off, half) = (BattleUtil.Flat(hero.Object.Position - row), Apart * Others.Length / 2 + AtHat);
        var (deep, along) = (Vector3.Dot(off, IntoPicture), Vector3.Dot(off, Maths.RightOf(IntoPicture)));
        var step = IntoPicture * (Math.Min(AtHat - Math.Abs(deep), Leaves * Time.Delta) * (deep > 0 ? 1 : -1));
        if (Math.Abs(deep) < AtHat && Math.Abs(along) < half)
            legs.Glide(step);
    }

    /// <summary>One passes before the other, in an arc.</summary>
    private void Swap()
    {
        if (swap is not var (one, other, from, to, since, lasts))
        {
            var row = hats.OrderBy(hat => Vector3.Dot(hat.Position, Maths.RightOf(IntoPicture))).ToList();
            var pairs = Enumerable.Range(0, row.Count - 1).Where(n => swaps == 0 ? row[n] == his || row[n + 1] == his : n != pair).ToList();
            pair = pairs[Chance.Range(0, pairs.Count)];
            swap = (row[pair], row[pair + 1], row[pair].Position, row[pair + 1].Position, Since, (isAgain ? SecondSwap : FirstSwap) - Faster * swaps);
            swaps++;
            FightSounds.Tell("slips", Guest);
            return;
        }

        var gone = Math.Min(1, (Since - since) / lasts);
        var aside = IntoPicture * (Passes * MathF.Sin(gone * MathF.PI));
        one.Position = Vector3.Lerp(from, to, Maths.Smooth(gone)) - aside;
        other.Position = Vector3.Lerp(to, from, Maths.Smooth(gone)) + aside;
        if (gone < 1)
            return;
        (swap, waits) = (null, Since + Rests);
        if (swaps < Swaps)
            return;
        ducksUntil = waits;
        FightSounds.Tell("bump", Guest);
    }

    /// <summary>His own shakes while he laughs, and the one that is meant stands up tall.</summary>
    private void Shake()
    {
        foreach (var hat in hats)
        {
            hat.LocalScale = hat == his && Since < laughsUntil ? HatSize * new Vector3(1 + Shakes * MathF.Sin(Since * ShakePace), 1 - Shakes * MathF.Sin(Since * ShakePace), 1)
                : Vector3.Lerp(hat.LocalScale, HatSize * (hat == meant ? Tall : meant != null || Since < ducksUntil ? Low : Vector3.One), 1 - MathF.Exp(-Stretches * Time.Delta));
        }
    }

    private void Mean(SceneObject? hat) => ShowMeant(hats, meant = hat);

    private void Ask(CharacterState hero)
    {
        asksAt = Since + AsksAgain;
        SpeakAt(Beyond(Row, Aside));
        ComeBackAt(hero, hero.maxHp * Costs, Cover, ThingSize);
        Say("GuessOrWearIt", WordsSeconds);
    }

    /// <summary>A blow lifts the hat at which one stands. From further off it is no guess yet: all of them duck, and what there is to do leaps to the eye.</summary>
    private void Guess(CharacterState hero)
    {
        pressedAt = FightTouch.PressedAt;
        if (meant.Alive() is { } hat)
        {
            Lift(hat, hero);
            return;
        }

        ducksUntil = Since + DuckSeconds;
        DeedLine.Remind();
    }

    private void Lift(SceneObject hat, CharacterState hero)
    {
        Mean(null);
        if (hat == his && wrong == 0 && !isAgain && HidesTwice)
        {
            HideAgain(hat, hero);
            return;
        }

        Flung.Begin(hat, hat.Position + Way(hero.Object.Position, hat.Position, IntoPicture) * HatFlies, HatSize / 2);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.Shake(1);
        if (hat == his)
        {
            isFound = true;
            return;
        }

        hats.Remove(hat);
        SpeakAt(hat.Position);
        Mind.Judge(false);
        ComeBackAt(hero, hero.maxHp * (Costs + Dearer * wrong), Others[wrong], ThingSize);
        Mind.Speak(words[2 + wrong++], WordsSeconds);
        (laughsUntil, waits, asksAt) = (Since + LaughSeconds, Since + ComesDown, Since + ComesDown + Patient);
    }

    /// <summary>One sees him for a moment, and under which one he leaps.</summary>
    private void HideAgain(SceneObject hat, CharacterState hero)
    {
        (isAgain, isGone, swaps, asksAt, lands) = (true, false, 0, 0, Since + SeenSeconds + Lands);
        SpeakAt(null);
        var found = his;
        ComeBack();
        AppearUnder(found);
        LookWhereHeroIs();
        foreach (var (n, one) in hats.OrderBy(one => Vector3.Dot(one.Position, Maths.RightOf(IntoPicture))).Index())
        {
            var place = PlaceOf(n);
            if (one == found)
                Tossed.Begin(one, () => place, HatHigh, SeenSeconds + Lands, HatTurns);
            else
                Tossed.Begin(one, () => place, HopsHigh, HopSeconds);
        }

        DeedLine.End(this, isDone: true);
        Cost(FindCosts);
        Mind.LieOpen("stagger", SeenSeconds - IsUpAgain, Guest.hpPercent - OpensBy * CharacterState.Vigour);
        Mind.Speak(words[0], WordsSeconds);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.Shake(1);
        his = hats[(hats.IndexOf(found) + Chance.Range(1, hats.Count)) % hats.Count];
        Mind.CallLater(() =>
        {
            if (IsOver)
                return;
            DeedLine.Begin(this);
            Mind.LeapTo(his.Position, LeapsHigh);
        }, SeenSeconds);
    }
}
