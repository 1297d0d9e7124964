using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Lesson three. She has been surprised twice, and now she surprises whoever steers: she leaps to their side, and is a rock. It was never there before, it says ow, and steals away on two small feet.
internal sealed partial class TurnsHerBack
{
    /// <summary>So far from the hero she comes down, but no further from the middle of her floor: there all of her is on it, and in the picture.</summary>
    private const float Far = 2.1f, OfFloor = 2.2f, Nearer = 0.5f, Hops = 0.5f;

    /// <summary>A rock needs a moment for what it says. Then it goes so far, so fast.</summary>
    private const float BetweenBlows = 1.1f, Steals = 0.55f, Steps = 1.7f, Pace = 2.1f;

    /// <summary>Whoever strikes no rock for so long is surprised by it.</summary>
    private const float Patience = 5;

    private static readonly float[] Aside = [0, 35, -35, 70, -70, 125, -125, 180];

    private readonly string[] words = TI18N.GetLang("RockWords").Split('|');
    private Vector3 place, goes;
    private float landedAt, struckAt;
    private int blows;

    private void BecomeRock()
    {
        (Guest.Invincible, Guest.Invisible, Guest.StaysPut) = (false, false, true); // a rock isn't driven off by blows: it walks
        place = goes = Middle;
        ComeBack();
        if (CharacterManager.Steered is { } hero)
            LeapTo(hero);
    }

    private void PlayRock()
    {
        if (CharacterManager.Steered is { isDie: false } hero && Time.Seconds > Math.Max(struckAt, landedAt) + Patience)
        {
            Mind.Speak(words[^1], WordsSeconds);
            SlipMarked(hero, "homework", HatSize);
            LeapTo(hero);
        }
        else if (blows > 0 && Time.Seconds > struckAt + Steals)
        {
            StealAway();
        }
    }

    /// <summary>Beyond them, where the player sees both, and with her back to everybody: so she looks like a rock.</summary>
    private void LeapTo(CharacterState hero)
    {
        place = goes = Free(hero.Object.Position, IntoPicture, Far);
        landedAt = Time.Seconds;
        Mind.PutUp(place);
        Guest.Object.LookAt(place + IntoPicture);
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing();
        FightSounds.Tell("held", Guest);
        Mind.CallLater(Land, Hops);
    }

    private void Land()
    {
        Rolling.Dust(place);
        if (blows == 0 && !IsOver)
            Mind.Speak(words[0], WordsSeconds);
    }

    /// <summary>So far from there one can stand on her floor, as nearly as possible in that direction, but hardly nearer to whoever looks on than its middle: there she would fill the picture.</summary>
    private Vector3 Free(Vector3 here, Vector3 way, float far)
    {
        foreach (var turn in Aside)
        {
            var there = here + Vector3.Transform(way, Maths.Turn(turn, Vector3.UnitY)) * far;
            if (Between(there, Mind.MiddleOfFloor) < OfFloor && Vector3.Dot(there - Mind.MiddleOfFloor, IntoPicture) > -Nearer && Navigation.Nearest(there, out var ground, 0.5f) && !Navigation.Ray(here, ground, out _, Navigation.WalkMask))
                return ground;
        }

        return Mind.MiddleOfFloor;
    }

    private void StealAway()
    {
        if (Between(place, goes) < 0.05f)
            return;
        Guest.Object.Position = place = Maths.MoveTowards(place, goes, Pace * Time.Delta);
        Guest.Object.LookAt(place + IntoPicture);
        Repeat(Guest.Object, "run");
    }

    protected override void Struck(CharacterState hero)
    {
        if (!IsRock || blows == Blows || Time.Seconds < landedAt + BetweenBlows || !IsNewBlow(BetweenBlows))
            return;
        Gain(Blows - blows++);
        struckAt = Time.Seconds;
        Rolling.Dust(place);
        ThirdCamera.Shake(blows);
        FightSounds.Tell("bump", Guest);
        Mind.Speak(words[blows], WordsSeconds);
        if (blows == Blows)
        {
            reportAt = Time.Seconds;
            Guest.Object.LookAt(place - IntoPicture);
            Mind.CallLater(Report, WordsSeconds); // whoever stands beside her goes on striking meanwhile
            return;
        }

        var way = BattleUtil.Flat(place - hero.Object.Position);
        way -= IntoPicture * Math.Min(0, Vector3.Dot(way, IntoPicture)); // never towards whoever looks on: there she would be out of the picture
        Pose("stagger");
        goes = Free(place, way.Length() > 0.1f ? Vector3.Normalize(way) : IntoPicture, Steps);
    }
}
