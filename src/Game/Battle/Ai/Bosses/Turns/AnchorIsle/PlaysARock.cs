using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She has been surprised, and now she surprises whoever steers: she leaps to their side, and is a rock. It was never there before, it says ow, and after that it steals away on two small feet.
/// </summary>
internal sealed class PlaysARock(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Blows = 3;

    /// <summary>So far from the hero she comes down, but no further from the middle of her floor: there all of her is on it, and in the picture.</summary>
    private const float Far = 2.1f, OfFloor = 2.2f, Nearer = 0.5f;

    /// <summary>She is down so soon.</summary>
    private const float Hops = 0.5f;

    /// <summary>A rock needs a moment for what it says. Then it goes so far, so fast.</summary>
    private const float BetweenBlows = 1.1f, Steals = 0.55f, Steps = 1.7f, Pace = 2.1f;

    /// <summary>Whoever strikes no rock for so long is surprised by it, and that costs so much of what they have left.</summary>
    private const float Waiting = 5, Costs = 0.12f;

    /// <summary>The last blow sends her rolling, so far.</summary>
    private const float RollSeconds = 0.8f, Rolls = 1.7f, High = 0.35f, DazedSeconds = 5, WordsSeconds = 1.8f;

    private static readonly float[] Aside = [0, 35, -35, 70, -70, 125, -125, 180];

    private readonly string[] words = TI18N.GetLang("RockWords").Split('|');
    private Vector3 place, goes, from, to;
    private float landedAt, struckAt, rolledAt;
    private int blows;

    public override bool IsThere => true;

    protected override string Tip => "TurnHitTheRock";

    public override (float Done, int All) Progress => (blows, Blows);

    public override bool LooksAway => true;

    protected override float Waits => 18;

    protected override bool IsDone => rolledAt > 0 && Time.Seconds > rolledAt + RollSeconds;

    public override void Begin()
    {
        base.Begin();
        Guest.OnBeAttack += Strike;
        Guest.StaysPut = true; // a rock isn't driven off by blows: it walks
        place = Mind.MiddleOfFloor;
        if (CharacterManager.Steered is { } hero)
            LeapTo(hero);
    }

    public override void Play()
    {
        if (rolledAt > 0)
        {
            Fling(from, to, High, 1, Math.Min(1, (Time.Seconds - rolledAt) / RollSeconds));
            return;
        }

        StandBack();
        if (CharacterManager.Steered is { isDie: false } hero && Time.Seconds > Math.Max(struckAt, landedAt) + Waiting)
            Surprise(hero);
        else if (blows > 0 && Time.Seconds > struckAt + Steals)
            StealAway();
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Strike;
        Guest.StaysPut = false;
        ComeBack();
        Mind.Move(Guest.Object.Position);
        if (!IsDone)
        {
            Boast("ClassIsOver", WordsSeconds);
            return;
        }

        Rolling.Dust(Guest.Object.Position);
        Mind.Outwit("outwitted", DazedSeconds);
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
        if (Guest.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act("run");
    }

    private void Surprise(CharacterState hero)
    {
        Mind.Speak(words[^1], WordsSeconds);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.instance.Alive()?.DoShake(2);
        LeapTo(hero);
    }

    private void Strike(CharacterState attacker)
    {
        if (attacker != CharacterManager.Steered || rolledAt > 0 || Time.Seconds < Math.Max(struckAt, landedAt) + BetweenBlows)
            return;
        blows++;
        struckAt = Time.Seconds;
        Rolling.Dust(place);
        ThirdCamera.instance.Alive()?.DoShake(blows);
        FightSounds.Tell("bump", Guest);
        Mind.Speak(words[blows], WordsSeconds);
        var way = BattleUtil.Flat(place - attacker.Object.Position);
        way -= IntoPicture * Math.Min(0, Vector3.Dot(way, IntoPicture)); // never towards whoever looks on: there she would be out of the picture
        way = way.Length() > 0.1f ? Vector3.Normalize(way) : IntoPicture;
        if (blows < Blows)
        {
            Pose("stagger");
            goes = Free(place, way, Steps);
            return;
        }

        (rolledAt, from) = (Time.Seconds, place);
        to = Free(place, way, Rolls);
        FightSounds.Say("big-one");
    }
}
