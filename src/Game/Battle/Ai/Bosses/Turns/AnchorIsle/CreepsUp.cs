using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She has been surprised from behind, and now she does it herself: she tiptoes up behind the player's hero. Whoever turns round sees a rock. It was never there before, and it says ow.
/// </summary>
internal sealed class CreepsUp(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Blows = 3;

    /// <summary>So far behind somebody's back she begins, but no further from the middle of her floor; so fast she comes, and so near she has surprised them.</summary>
    private const float Far = 3, OfFloor = 3.4f, Pace = 0.75f, Near = 1.25f;

    /// <summary>So long she is on her way there, and so long one sees her behind one before anything comes of one's look; more than this of it has to go her way, unless one bumps into her.</summary>
    private const float Hops = 0.45f, Reads = 1.1f, Sees = 0.3f, Bumps = 0.6f, Still = 0.4f;

    /// <summary>A rock needs a moment for what it says.</summary>
    private const float BetweenBlows = 0.75f;

    /// <summary>What it costs to be surprised, of what one has left.</summary>
    private const float Costs = 0.12f;

    /// <summary>The last blow sends her rolling, so far.</summary>
    private const float RollSeconds = 0.8f, Rolls = 2, High = 0.35f, DazedSeconds = 5, WordsSeconds = 1.8f;

    private static readonly float[] Aside = [0, 35, -35, 70, -70, 110, -110, 180];

    private readonly string[] words = TI18N.GetLang("RockWords").Split('|');
    private Vector3 place, was, from, to;
    private float creepsSince, struckAt, rolledAt;
    private int blows;
    private bool isSeen, isRock;

    public override bool IsThere => true;

    protected override string Tip => isRock ? "TurnHitTheRock" : "TurnBehindYou";

    public override (float Done, int All) Progress => isRock ? (blows, Blows) : default;

    public override bool ShowsFace => !isRock;

    public override bool LooksAway => isRock;

    protected override float Waits => 18;

    protected override bool IsDone => rolledAt > 0 && Time.Seconds > rolledAt + RollSeconds;

    public override SceneObject? Beckons => isRock ? null : Guest.Object;

    public override void Begin()
    {
        base.Begin();
        Guest.OnBeAttack += Strike;
        if (CharacterManager.Steered is { } hero)
            GetBehind(hero);
        SayOnceSeen();
    }

    public override void Play()
    {
        if (rolledAt > 0)
        {
            Fling(from, to, High, 1, Math.Min(1, (Time.Seconds - rolledAt) / RollSeconds));
            return;
        }

        StandBack();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = hero.Object.Position;
        var (step, way) = (BattleUtil.Flat(here - was), Vector3.Normalize(BattleUtil.Flat(place - here)));
        was = here;
        var looks = step.Length() > Still * Time.Delta ? Vector3.Normalize(step) : hero.Object.Forward;
        if (isRock)
            return;
        isSeen |= Time.Seconds > creepsSince + Hops && (Vector3.Dot(looks, way) > Sees || Between(here, place) < Bumps);
        if (Time.Seconds < creepsSince + Reads)
            Creep(here);
        else if (isSeen)
            BeARock();
        else if (Between(here, place) < Near)
            Surprise(hero);
        else
            Creep(here);
    }

    public override void End()
    {
        base.End();
        Guest.OnBeAttack -= Strike;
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

    /// <summary>Beyond them, where the player sees both: the hero looks at us, and has no idea.</summary>
    private void GetBehind(CharacterState hero)
    {
        var here = was = hero.Object.Position;
        place = Mind.MiddleOfFloor;
        foreach (var turn in Aside)
        {
            var there = here + Vector3.Transform(IntoPicture, Maths.Turn(turn, Vector3.UnitY)) * Far;
            if (Between(there, Mind.MiddleOfFloor) > OfFloor || !Navigation.Nearest(there, out var ground, 0.5f) || Navigation.Ray(here, ground, out _, Navigation.WalkMask))
                continue;
            place = ground;
            break;
        }

        Mind.PutUp(place);
        Guest.Object.LookAt(here with { Y = place.Y });
        hero.pm!.RotateTo(here * 2 - place);
        (creepsSince, isSeen) = (Time.Seconds, false);
    }

    private void Creep(Vector3 hero)
    {
        if (Between(hero, place) > Near)
            place = Maths.MoveTowards(place, hero with { Y = place.Y }, Pace * Time.Delta);
        Guest.Object.Position = place;
        Guest.Object.LookAt(hero with { Y = place.Y });
        if (Guest.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act("run");
    }

    /// <summary>From behind she looks like one.</summary>
    private void BeARock()
    {
        isRock = true;
        struckAt = Time.Seconds;
        Guest.GetComponent<ModelRenderer>().Alive()?.StopActing();
        Guest.Object.LookAt(place + IntoPicture);
        Rolling.Dust(place);
        FightSounds.Tell("held", Guest);
        Mind.Speak(words[0], WordsSeconds);
    }

    private void Surprise(CharacterState hero)
    {
        Mind.Speak(words[^1], WordsSeconds);
        Hurt(hero, hero.currentHp * Costs);
        FightSounds.Tell("bowled", hero);
        ThirdCamera.instance.Alive()?.DoShake(2);
        GetBehind(hero);
    }

    private void Strike(CharacterState attacker)
    {
        if (attacker != CharacterManager.Steered || !isRock || rolledAt > 0 || Time.Seconds < struckAt + BetweenBlows)
            return;
        struckAt = Time.Seconds;
        Rolling.Dust(place);
        ThirdCamera.instance.Alive()?.DoShake(++blows);
        FightSounds.Tell("bump", Guest);
        Mind.Speak(words[blows], WordsSeconds);
        if (blows < Blows)
        {
            Pose("stagger");
            return;
        }

        var way = BattleUtil.Flat(place - attacker.Object.Position);
        (rolledAt, from) = (Time.Seconds, place);
        to = Ground(place + (way.Length() > 0.1f ? Vector3.Normalize(way) : IntoPicture) * Rolls, 1, place);
        FightSounds.Say("big-one");
    }
}
