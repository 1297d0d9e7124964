using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Lesson three. She has been surprised twice, and now she hides: three rocks come down, and one of them is she. It has two feet, and can't keep them still. It says ow, and all of them go up once more. She learns, too: the second time she tiptoes off while nobody is near, and tells everybody that rocks don't say ow.
internal sealed partial class TurnsHerBack
{
    /// <summary>Where they lie from the middle of her floor, to the right and into the picture.</summary>
    private static readonly (float Right, float Into)[] Rocks = [(-2, 0), (0, 0.9f), (2, 0)];

    /// <summary>They come down from so high, and from so near one is at a rock; from further away a blow leaps there. One that fell with them means nobody.</summary>
    private const float DropHigh = 5, DropSeconds = 0.6f, AtRock = 1.95f, Far = 6, Reads = 0.7f;

    /// <summary>One sees her leap up there first, so fast, while whoever stands in the way hops back.</summary>
    private const float LeapsUp = 0.35f;

    /// <summary>So far before her rock her feet are: whoever goes to them means her. Nobody is inside a rock.</summary>
    private const float ToFeet = 1, Round = 1.15f;

    /// <summary>Whoever plays looks at them from so far before the middle, as from their seat: nobody has a rock in their back.</summary>
    private const float BeforeRocks = 1.9f;

    /// <summary>A rock needs a moment for what it says before it hides again, and can't keep still for so long, every so often, from when she has landed on.</summary>
    private const float SaysOw = 1.6f, WhileSheSays = 0.05f, Fidgets = 0.75f, FidgetsEvery = 1.7f;

    /// <summary>Whoever strikes no rock for so long, or takes no step in class, is surprised by her. A real one brings down only their homework, and she giggles.</summary>
    private const float Patience = 7, RealCosts = 0.06f, RealFlies = 2, GigglesFor = 2;

    /// <summary>The others, and she: one sees the difference at any time.</summary>
    private const string Plain = "models/plain_rock", Shy = "models/shy_rock";

    /// <summary>So far she gets on tiptoe, and so fast, while nobody is near enough to strike.</summary>
    private const float Sneaks = 1.5f, SneakPace = 0.55f;

    private readonly string[] words = TI18N.GetLang("RockWords").Split('|');
    private readonly List<SceneObject> rocks = [];
    private Model? own;
    private SceneObject? meant;
    private Vector3 place;
    private float landedAt, struckAt, sneaked;
    private int blows, hers = -1;
    private bool isHidden, hasLanded;

    public override bool IsGuess => isHidden;

    public override bool Works => !IsRock || isHidden && hasLanded && MayStrike;

    /// <summary>One sees all of them, and nobody pays twice for one press.</summary>
    private bool MayStrike => Time.Seconds > Math.Max(landedAt + Reads, struckAt + ComesBackIn);

    public override bool TakesBlows => isHidden || IsBehindHer;

    /// <summary>One sees all of them, whichever is she, down to their feet.</summary>
    public override IEnumerable<SceneObject> Company => isHidden ? rocks : [];

    private void BecomeRock()
    {
        Guest.StaysPut = true; // a rock isn't driven off by blows
        Guest.pm!.nav.Enabled = false;
        Hide();
    }

    private void PlayRock()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (!isHidden)
        {
            if (!Guest.IsOpen && Time.Seconds > struckAt + SaysOw)
                Hide();
            return;
        }

        StandBack();
        var down = Math.Clamp((Time.Seconds - landedAt) / DropSeconds + 1, 0, 1);
        foreach (var rock in rocks.Append(Guest.Object))
            hero.pm!.GoRound(rock.Position, Round * down);
        Guest.GetComponent<ModelRenderer>()!.Enabled = down > 0; // until then one sees her leap
        var up = Vector3.UnitY * (DropHigh * (1 - down));
        Guest.Object.Position = place + up;
        foreach (var rock in rocks)
            rock.Position = rock.Position with { Y = place.Y + up.Y };
        if (up != default)
            return;
        if (!hasLanded)
            Land();
        Fidget(hero);
        meant = MeantOf(rocks.Append(Guest.Object).Where(rock => FarFrom(rock, hero) < Far), hero, ToFeet + Round / 4, rock => FarFrom(rock, hero));
        ShowMeant(rocks.Append(Guest.Object), meant);

        if (StrikesAnew(hero) && meant != null && MayStrike)
            Strike(meant, hero);
        else if (Time.Seconds > Math.Max(struckAt, landedAt) + Patience)
        {
            struckAt = Time.Seconds;
            Surprise(hero);
        }
    }

    public override Vector3? BlowsAt(CharacterState hero) => isHidden && hasLanded ? meant.Alive()?.Position : null;

    private void Surprise(CharacterState hero)
    {
        Mind.Speak(words[4], WordsSeconds);
        SlipMarked(hero, "homework", HatSize);
    }

    /// <summary>What gives her away.</summary>
    private void Fidget(CharacterState hero)
    {
        var sneaks = blows > 0 && sneaked < Sneaks && FarFrom(Guest.Object, hero) > AtRock;
        if (sneaks)
        {
            sneaked += SneakPace * Time.Delta;
            place += IntoPicture * (SneakPace * Time.Delta);
            Guest.Object.Position = place;
        }

        if (sneaks || (Time.Seconds - landedAt) % FidgetsEvery < Fidgets)
            Repeat(Guest.Object, "run");
        else
            Guest.GetComponent<ModelRenderer>()!.StopActing("run");
    }

    /// <summary>From its middle, or from before it, where feet are: whoever stands there is at it, whichever way they look.</summary>
    private float FarFrom(SceneObject rock, CharacterState hero) =>
        Math.Min(Between(rock.Position, hero.Object.Position), Between(rock.Position - IntoPicture * ToFeet, hero.Object.Position));

    /// <summary>All come down at once, with their backs to everybody: nobody sees which is which.</summary>
    private void Hide()
    {
        (isHidden, hasLanded, landedAt) = (true, false, Time.Seconds + LeapsUp + DropSeconds);
        Guest.SetOutOfReach(true);
        hers = hers < 0 ? Chance.Range(0, Rocks.Length) : (hers + Chance.Range(1, Rocks.Length)) % Rocks.Length; // never where she was found
        var body = Guest.GetComponent<ModelRenderer>()!;
        body.StopActing();
        if (own == null)
            own = body.Model;
        LeapUp(own);
        body.Enabled = false;
        body.Model = Resources.Load<Model>(Shy);
        for (var n = 0; n < Rocks.Length; n++)
        {
            var there = Beyond(Rocks[n].Into, Rocks[n].Right);
            if (n == hers)
            {
                place = there;
                Rolling.Dust(Guest.Object.Position);
                Guest.Object.Position = place + Vector3.UnitY * DropHigh;
                Guest.Object.LookAt(Guest.Object.Position + IntoPicture);
                continue;
            }

            var rock = new SceneObject("Rock", Guest.Object.Parent) { Position = there + Vector3.UnitY * DropHigh, LocalScale = Guest.Object.LocalScale };
            rock.AddComponent<ModelRenderer>().Model = Resources.Load<Model>(Plain);
            rock.LookAt(rock.Position + IntoPicture);
            rocks.Add(rock);
        }

        if (CharacterManager.Steered is { isDie: false } hero && Vector3.Dot(hero.Object.Position - Mind.MiddleOfFloor, IntoPicture) > -BeforeRocks)
        {
            hero.pm!.Stop(true);
            HopTo(hero, Beyond(-BeforeRocks));
        }

        FightSounds.Tell("held", Guest);
    }

    private void LeapUp(Model? looks)
    {
        var from = Guest.Object.Position;
        var leaps = new SceneObject("Leaps", Guest.Object.Parent) { Position = from, LocalScale = Guest.Object.LocalScale };
        leaps.AddComponent<ModelRenderer>().Model = looks;
        leaps.LookAt(from + Guest.Object.Forward);
        Tossed.Begin(leaps, () => from + Vector3.UnitY * (1.5f * DropHigh), 0, LeapsUp, 0, leaps.Destroy);
    }

    private void Land()
    {
        hasLanded = true;
        ThirdCamera.Shake(2);
        foreach (var rock in rocks.Append(Guest.Object))
            Rolling.Dust(rock.Position);
        FightSounds.Tell("bump", Guest);
        Mind.Speak(words[2 * blows], WordsSeconds);
    }

    private void Strike(SceneObject rock, CharacterState hero)
    {
        if (FarFrom(rock, hero) > AtRock)
            HopTo(hero, Maths.MoveTowards(rock.Position, hero.Object.Position, AtRock - ToFeet / 2));
        if (rock == Guest.Object)
        {
            Find(hero);
            return;
        }

        struckAt = Time.Seconds;
        rocks.Remove(rock);
        Rolling.Dust(rock.Position);
        Flung.Begin(rock, rock.Position + Way(hero.Object.Position, rock.Position, IntoPicture) * RealFlies, rock.LocalScale.X / 2);
        FightSounds.Tell("blocked", hero);
        Mind.Speak(words[5], GigglesFor); // and one hears where she is
        ComeBackAt(hero, hero.maxHp * RealCosts, "homework", HatSize);
    }

    private void Find(CharacterState hero)
    {
        Gain(Blows - blows++);
        (isHidden, struckAt) = (false, Time.Seconds);
        Guest.SetOutOfReach(false);
        Guest.Object.Position = place;
        ClearRocks();
        ThirdCamera.Shake(blows);
        FightSounds.Tell("bump", Guest);
        Mind.Speak(words[2 * blows - 1], WordsSeconds);
        ComeBack();
        if (blows < Blows)
        {
            LieOpen(SaysOw, WhileSheSays, "stagger");
            return;
        }

        reportAt = Time.Seconds;
        Guest.Object.LookAt(place - IntoPicture);
        Mind.CallLater(Report, WordsSeconds); // whoever stands beside her goes on striking meanwhile
    }

    private void ClearRocks()
    {
        var body = Guest.GetComponent<ModelRenderer>()!;
        (body.Outline, body.StandsOut, body.Enabled) = (Colour.Clear, false, true);
        if (own != null)
            body.Model = own;
        foreach (var rock in rocks)
        {
            Rolling.Dust(rock.Position);
            rock.Alive()?.Destroy();
        }

        rocks.Clear();
        meant = null;
    }

    protected override void Struck(CharacterState hero)
    {
        if (isHidden && hasLanded && meant == Guest.Object && Time.Seconds > struckAt + Reads) // a blow is for one rock
            Find(hero);
        else if (IsBehindHer)
            Frighten(hero);
    }
}
