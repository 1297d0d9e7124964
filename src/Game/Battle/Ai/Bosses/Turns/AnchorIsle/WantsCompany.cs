using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She has been in the water, and now everybody has to: she comes to push one in. But she has no brakes, and whoever stands behind the pool sees her go in herself, where one can splash her with all one has. She climbs out on the side
/// on which one stands, and aims anew. At last she doesn't want to get out any more, and there is room for one more: nobody has beaten her.
/// </summary>
internal sealed class WantsCompany(Boss_AI mind, CharacterState guest, BossActNode act) : WholeFight(mind, guest, act)
{
    /// <summary>She stands so far from the middle of the pool, and whoever is behind it stands so far on the other side.</summary>
    private const float Off = 3, Behind = 2.3f;

    /// <summary>So long she takes aim, rolls back a little for it, and comes; so near to the middle of the pool she is in it.</summary>
    private const float Aims = 2.6f, Rocks = 0.14f, RockSeconds = 0.5f, Pace = 5.5f, Furthest = 6, Falls = 1.4f;

    /// <summary>Whom she meets first is in the water so soon, and it costs them so much of all health, more each time.</summary>
    private const float Bumps = 0.75f, SlideSeconds = 0.35f, Costs = 0.08f;

    /// <summary>So often she goes in, and aims so much shorter each time; so much of her health is left for the end.</summary>
    private const int Dives = 2;
    private const float Sooner = 0.5f, Sliver = 0.03f;

    /// <summary>So long one can splash her each time, and so much of her health that takes at most.</summary>
    private const float Splashes = 3.4f, BySplashes = 0.16f, BetweenSplashes = 0.3f;

    /// <summary>Once one has heard that she stays, so near to the middle of the pool one is in it, too. She makes room, and everybody enjoys it for so long.</summary>
    private const float Hears = 1.2f, InPool = 1.1f, MakesRoom = 0.45f, Together = 2.2f;

    /// <summary>Where the hero and friends sit in the pool, from its middle: to the right, and into the picture.</summary>
    private static readonly (float Right, float Into)[] Seats = [(-0.45f, -0.65f), (0.5f, -0.65f), (0.95f, 0.1f), (-0.95f, 0.1f)];

    private const float HopSeconds = 0.55f, HopHigh = 1.1f, DiveSeconds = 0.5f, DiveHigh = 0.7f, WordsSeconds = 1.8f, RingSize = 2, RoundPool = 4.8f;
    /// <summary>So soon whoever jumps in is in the water.</summary>
    private const float HopsIn = 0.35f;

    private const string Splash = "Effect/Prefabs/Monster/drenched";

    /// <summary>Where she climbs out, in degrees from the player's hero: beside them, and never on their head.</summary>
    private static readonly float[] Beside = [40, -40, 75, -75, 110, -110, 180];

    /// <summary>A way that goes no deeper into the picture than this leads from one side of it to the other.</summary>
    private const float Across = 0.6f;

    private SceneObject ring = null!;
    private Vector3 pool, from, way, slides;
    private float aimsFrom, slidUntil, doveAt, splashedAt, joinedAt;
    private int dives;
    private bool isWet;

    private bool StaysIn => dives == Dives && isWet;

    protected override string? Tip => joinedAt > 0 ? "" : StaysIn ? "TurnJumpIn" : Guest.IsOpen ? "TurnSplash" : doveAt > 0 ? "" : "TurnWantsCompany";

    public override bool LooksAway => doveAt == 0 && Time.Seconds > aimsFrom + Aims - dives * Sooner;

    protected override bool IsDone => joinedAt > 0 && Time.Seconds > joinedAt + Together;

    protected override bool IsContent => true;

    /// <summary>Whoever has jumped in sits there, and not beside her.</summary>
    public override bool Carries(SceneObject who) => joinedAt > 0;

    public override SceneObject? Beckons => joinedAt > 0 || doveAt > 0 && !StaysIn ? null : ring;

    /// <summary>The place behind the pool is seen with her, or one wouldn't know where to go.</summary>
    public override Vector3? ReachesTo => doveAt == 0 ? ring.Position : null;

    public override void Begin()
    {
        base.Begin();
        pool = Mind.Left.FirstOrDefault()?.Position ?? Middle;
        from = Guest.Object.Position;
        Mind.PutUp(from);
        Say("SheWantsCompany", WordsSeconds);
        ring = Show(Signs.Thing, pool, RingSize);
        ClimbOut();
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (joinedAt > 0)
        {
            Mind.Roll(Maths.RightOf(IntoPicture), 0.03f * MathF.Sin(Since * 6) + 0.0001f);
            Sit(hero);
            return;
        }

        if (doveAt > 0)
        {
            Dive(hero);
            return;
        }

        if (Time.Seconds < slidUntil)
            hero.pm!.FastMove(slides * (Time.Delta / SlideSeconds), false);
        var aimed = Time.Seconds - aimsFrom;
        if (aimed < 0)
            Fling(from, pool - way * Off, HopHigh, 0, 1 + aimed / HopSeconds);
        else if (aimed < Aims - dives * Sooner)
            Aim(hero, aimed);
        else
            Rush(hero);
    }

    public override void End()
    {
        ring.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Mind.MiddleOfFloor));
        base.End();
    }

    /// <summary>On the side on which the player's hero is: whoever has got behind the pool once has to do it anew.</summary>
    private void ClimbOut()
    {
        var hero = Way(pool, CharacterManager.Steered?.Object.Position ?? Mind.MiddleOfFloor, HerosSide);
        way = -hero;
        // Across the picture first: where one of them is behind the other they are one odd body.
        foreach (var side in Beside.Select(degrees => Vector3.Transform(hero, Maths.Turn(degrees, Vector3.UnitY))).OrderBy(side => Math.Abs(Vector3.Dot(side, IntoPicture)) > Across))
        {
            if (!IsFree(pool + side * Off) || !IsFree(pool - side * Behind))
                continue;
            way = -side;
            break;
        }

        (isWet, doveAt, from, aimsFrom) = (false, 0, Guest.Object.Position, Time.Seconds + HopSeconds);
        Call(pool + way * Behind, RingSize);

        bool IsFree(Vector3 place) => Navigation.Nearest(place, out _, 0.3f) && !Navigation.Ray(pool, place, out _, Navigation.WalkMask);
    }

    /// <summary>Here somebody is wanted.</summary>
    private void Call(Vector3 place, float wide) => (ring.Position, ring.LocalScale, ring.Active) = (place, new Vector3(wide, 1, wide), true);

    /// <summary>In she goes, and out again; but for the last time.</summary>
    private void Dive(CharacterState hero)
    {
        var gone = (Time.Seconds - doveAt) / DiveSeconds;
        if (gone < 1 || !isWet)
            Fling(from, pool, DiveHigh, 0, Math.Min(1, gone));
        if (gone < 1)
            return;
        if (!isWet)
        {
            GetWet();
            return;
        }

        if (StaysIn)
        {
            if (Time.Seconds > doveAt + DiveSeconds + Hears && Between(hero.Object.Position, pool) < InPool)
                JumpIn(hero);
        }
        else if (!Guest.IsOpen)
        {
            ClimbOut();
            Say("SheMissesAgain", WordsSeconds);
        }
    }

    private void GetWet()
    {
        isWet = true;
        dives++;
        Bang.At(pool, dives + 1, Splash);
        FightSounds.Tell("gear-boat", Guest);
        Cost(Math.Max(0, Guest.hpPercent - Sliver) / (Dives - dives + 1), null);
        FaceUs();
        Pose("victory");
        Say(dives < Dives ? "RoomForTwo" : "SheStaysIn", Splashes);
        if (dives == Dives)
            Call(pool, RoundPool);
        else
            LieOpen(Splashes, BySplashes, "victory", isFeast: true);
    }

    /// <summary>Whatever one strikes with, what arrives is water.</summary>
    protected override void Struck(CharacterState hero)
    {
        if (!Guest.IsOpen || Time.Seconds < splashedAt + BetweenSplashes)
            return;
        splashedAt = Time.Seconds;
        EffectPool.Instance.Show(Splash, pool, WordsSeconds);
        FightSounds.Tell("gear-boat", Guest);
    }

    /// <summary>There is room for two, and then for everybody.</summary>
    private void JumpIn(CharacterState hero)
    {
        joinedAt = Time.Seconds;
        ring.Active = false;
        Mind.PutUp(pool + IntoPicture * MakesRoom);
        FaceUs();
        Pose("victory");
        Say("SheHasCompany", Together);
        Mind.CallLater(() =>
        {
            Bang.At(pool, 4, Splash);
            FightSounds.Tell("gear-boat", Guest);
            FightSounds.Say("big-one");
        }, HopsIn);
        var all = Friends.Prepend(hero).Select(static one => (One: one, From: one.Object.Position)).ToArray();
        foreach (var (one, _) in all)
            Rest(one, true);
        Sit(hero);
        foreach (var (one, from) in all)
            one.HopFrom(from);
    }

    /// <summary>They stay there, whoever wants to go where, and look at the player.</summary>
    private void Sit(CharacterState hero)
    {
        var (into, n) = (IntoPicture, 0);
        foreach (var one in Friends.Prepend(hero))
        {
            var (right, deep) = Seats[n++ % Seats.Length];
            one.pm!.FastMove(BattleUtil.Flat(pool + Maths.RightOf(into) * right + into * deep - one.Object.Position), false);
            one.Object.LookAt(one.Object.Position - into);
            Repeat(one.Object, "victory");
        }
    }

    /// <summary>She looks at whom she means, and the place behind the pool is the one across from her.</summary>
    private void Aim(CharacterState hero, float aimed)
    {
        if (from != default)
            (from, Guest.Object.Position) = (default, pool - way * Off);
        way = Way(Guest.Object.Position, hero.Object.Position, Guest.Object.Forward);
        Guest.Object.LookAt(Guest.Object.Position + way);
        Guest.Object.Position += way * (Rocks * MathF.Cos(aimed / RockSeconds * MathF.Tau) * MathF.Tau * Time.Delta / RockSeconds);
        ring.Position = Ground(pool + Vector3.Normalize(BattleUtil.Flat(pool - Guest.Object.Position)) * Behind, 1, pool);
        Repeat(Guest.Object, "run");
    }

    private void Rush(CharacterState hero)
    {
        var here = Guest.Object.Position;
        var step = way * (Pace * Time.Delta);
        if (Between(here, pool) < Falls)
        {
            (doveAt, from, ring.Active) = (Time.Seconds, here, false);
            FightSounds.Say("big-one");
            return;
        }

        if (Between(here, hero.Object.Position) < Bumps)
        {
            (slides, slidUntil) = (BattleUtil.Flat(pool - hero.Object.Position), Time.Seconds + SlideSeconds);
            Slip(hero, Costs);
            EffectPool.Instance.Show(Splash, pool, WordsSeconds);
            Say("SheShares", WordsSeconds);
            aimsFrom = Time.Seconds;
        }
        else if (Time.Seconds > aimsFrom + Aims + Furthest / Pace || Navigation.Ray(here, here + step, out _, Navigation.WalkMask))
        {
            aimsFrom = Time.Seconds;
        }
        else
        {
            Guest.Object.Position += step;
        }
    }
}
