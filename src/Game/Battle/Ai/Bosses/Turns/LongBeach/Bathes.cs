using System.Collections;
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Somebody is in there, and has a bath. Its plug hangs out at one side: whoever pulls it has the water drive the whole hut across the beach, like a balloon. The second time the hut runs
/// away with its plug behind it, and the water lifts it up, from where it sees the sea.
/// </summary>
internal sealed class Bathes(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Links = 6;

    /// <summary>The hole in the wall, in shares of the hut's height; how far from the hut its chain ends, and how near one has to come to that.</summary>
    private const float Wall = 0.25f, Hole = 0.2f, Long = 2, Near = 0.8f, OverGround = 0.06f, RingSize = 1.6f, Hands = 0.55f;

    /// <summary>One sees it pulled, and then it flies.</summary>
    private const float PullSeconds = 0.45f, PlugFlies = 0.5f, PlugHigh = 1.3f;

    /// <summary>The hut flees so fast at first, and tires. It keeps to the far side of its floor.</summary>
    private const float Flees = 6, Tires = 0.5f, Slowest = 2, Round = 2.2f, Opposite = 150, Turns = 5;

    /// <summary>The water drives it so long, so fast at first and at the end, and round itself; it comes back from the rim.</summary>
    private const float DriveSeconds = 2.3f, Fast = 6.8f, Slow = 2.5f, Spins = 420, Rim = 2.7f, Washes = 1.3f;

    /// <summary>Or it lifts it so high: up, to and fro up there, and down.</summary>
    private const float RiseSeconds = 0.5f, StaySeconds = 1.8f, FallSeconds = 0.3f, High = 2.3f, Sways = 0.12f, SwayPace = 5, Foams = 1.45f;

    private const float JetLong = 1.9f, Pulse = 0.15f, PulsePace = 23, SplashEvery = 0.25f, SplashSeconds = 1;
    private const float WordsSeconds = 2.2f, DizzySeconds = 3.5f, LiesSeconds = 6.5f, ProudSeconds = 2;

    private const int Pulled = 0, Up = 1, Quiet = 2;
    private const string Splash = "Effect/Prefabs/Monster/overboard";

    private static readonly Vector3 BeforeWindow = new(0, 0.84f, 0.52f);

    private readonly string[] words = TI18N.GetLang("BathesWords").Split('|');
    private SceneObject? shutters;
    private SceneObject end = null!, ring = null!, plug = null!, jet = null!;
    private Tether chain = null!;
    private Vector3 heading, plugFrom;
    private float heldAt, openedAt, nextSplash;

    public override SceneObject? Beckons => heldAt == 0 ? end : null;

    /// <summary>There is nothing to strike: nobody runs from the plug to the hut.</summary>
    public override bool TakesBlows => true;

    public override bool IsUp => IsEncore && openedAt > 0;

    protected override float Waits => 16;

    protected override float Glance => 0; // one catches it at once or not at all

    protected override bool IsDone => openedAt > 0 && Time.Seconds >= openedAt + (IsEncore ? RiseSeconds + StaySeconds + FallSeconds : DriveSeconds);

    private float Height => ThirdCamera.HeightOf(Guest.Object);

    /// <summary>Where the water comes out.</summary>
    private Vector3 Mouth => Guest.Object.Position - heading * (Height * Wall) + Vector3.UnitY * (Height * Hole);

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.MiddleOfFloor;
        heading = IsEncore ? HerosSide : -HerosSide;
        Mind.Move(IsEncore ? Ground(Middle - heading * Round, 1, Middle) : Middle);
        Guest.Object.LookAt(Middle - IntoPicture);
        shutters = PutOn("hut_shutters", Bone.Chest, BeforeWindow);
        end = Goal(Guest.Object.Position - heading * Long);
        ring = Show("ring_gold", end.Position, RingSize);
        plug = Show("bath_plug", Mouth);
        jet = Show("bath_jet", Mouth);
        jet.Active = false;
        chain = new Tether(Guest.Object.Parent!, "chain_links", Links);
        FightSounds.Tell("bump", Guest);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (openedAt > 0)
        {
            FlyPlug(hero);
            if (IsEncore)
                Lift();
            else
                Drive(hero);
            return;
        }

        if (heldAt == 0)
        {
            if (IsEncore)
                Flee(hero);
            if (BattleUtil.ReachPos(hero.Object.Position, end.Position, Near))
                Hold(hero);
        }
        else if (Time.Seconds > heldAt + PullSeconds)
        {
            Open();
        }

        (plug.Position, ring.Position) = (Mouth, end.Position + Vector3.UnitY * OverGround);
        chain.Span(Mouth, heldAt > 0 ? hero.Object.Position + Vector3.UnitY * Hands : end.Position, heldAt > 0 ? 0 : Hands / 2, Middle.Y);
    }

    public override void End()
    {
        base.End();
        chain.LetGo();
        foreach (var thing in (SceneObject[])[end, ring, plug, jet])
            thing.Destroy();
        shutters.Alive()?.Destroy();
        Mind.Move(Guest.Object.Position with { Y = Middle.Y });
        if (!IsDone)
        {
            Mind.Speak(words[Quiet], WordsSeconds);
            Mind.Gloat(ProudSeconds);
            return;
        }

        FightSounds.Tell("slips", Guest);
        if (IsEncore)
            Mind.StartRoutine(EmptyOut());
        else
            Say("HutAshore", 2 * WordsSeconds);
        Mind.Outwit(IsEncore ? "tips" : null, IsEncore ? LiesSeconds : DizzySeconds);
    }

    /// <summary>It has learned from the first time: off it goes, and the chain comes along.</summary>
    private void Flee(CharacterState hero)
    {
        var here = Guest.Object.Position;
        var goal = Middle + Vector3.Transform(Vector3.UnitZ * Round, Maths.Turn(Maths.Bearing(hero.Object.Position - Middle) + Opposite, Vector3.UnitY));
        var way = BattleUtil.Flat(goal - here);
        if (way.Length() > 0.3f)
            heading = Vector3.Normalize(Vector3.Lerp(heading, Vector3.Normalize(way), Math.Min(1, Turns * Time.Delta)));
        Guest.Object.LookAt(here + heading);
        Guest.pm?.FastMove(heading * (Math.Max(Slowest, Flees - Tires * Since) * Time.Delta), false);
        var chained = BattleUtil.Flat(end.Position - Guest.Object.Position);
        if (chained.Length() > Long)
            end.Position = Guest.Object.Position + Vector3.Normalize(chained) * Long;
    }

    private void Hold(CharacterState hero)
    {
        heldAt = Time.Seconds;
        ring.Active = false;
        FightSounds.Tell("haul", Guest);
        Pose("startle");
        if (BattleUtil.Flat(Guest.Object.Position - hero.Object.Position) is var way && way.Length() > 0.1f)
            heading = Vector3.Normalize(way);
    }

    private void Open()
    {
        (openedAt, plugFrom) = (Time.Seconds, plug.Position);
        chain.LetGo();
        jet.Active = true;
        Middle = Middle with { Y = Guest.Object.Position.Y };
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(2);
        Mind.Speak(words[IsEncore ? Up : Pulled], WordsSeconds);
        if (IsEncore)
            Mind.PutUp(Guest.Object.Position);
    }

    /// <summary>To whoever has pulled it.</summary>
    private void FlyPlug(CharacterState hero) =>
        plug.Position = Maths.Arc(plugFrom, hero.Object.Position + hero.Object.Forward * Hands, PlugHigh, Math.Min(1, (Time.Seconds - openedAt) / PlugFlies));

    /// <summary>Off it shoots, and back from the rim, and whoever is in its way is washed off.</summary>
    private void Drive(CharacterState hero)
    {
        var gone = (Time.Seconds - openedAt) / DriveSeconds;
        var here = Guest.Object.Position;
        var step = heading * (Maths.Lerp(Fast, Slow, gone) * Time.Delta);
        var off = BattleUtil.Flat(here - Middle);
        var isOut = off.Length() > Rim && Vector3.Dot(off, heading) > 0;
        if (isOut || Navigation.Ray(here, here + step + heading, out _, Navigation.WalkMask))
        {
            // Never straight back: it would come the same way again.
            heading = Vector3.Transform(-Vector3.Normalize(off.LengthSquared() > 0.01f ? off : heading), Maths.Turn(35, Vector3.UnitY));
            Rolling.Dust(here);
            FightSounds.Tell("bump", Guest);
            ThirdCamera.instance.Alive()?.DoShake(1);
        }
        else
        {
            Guest.pm?.FastMove(step, false);
        }

        Guest.Object.Angles = new Vector3(0, Guest.Object.Angles.Y + Spins * (1 - gone) * Time.Delta, 0);
        Spout(Mouth, -heading, JetLong * (1.2f - gone));
        foreach (var foe in BattleUtil.FoesNear(here, Washes).Where(static foe => !BattleUtil.IsBoss(foe.CharData)).ToArray())
            foe.Hp(foe.currentHp, HUDType.DamagePlayer, true, hero, false);
    }

    private void Lift()
    {
        var since = Time.Seconds - openedAt;
        var high = since < RiseSeconds + StaySeconds ? High * Maths.Smooth(Math.Min(1, since / RiseSeconds)) : High * (1 - MathF.Pow(Math.Min(1, (since - RiseSeconds - StaySeconds) / FallSeconds), 2));
        var sway = new Vector3(MathF.Sin(since * SwayPace), MathF.Sin(since * SwayPace * 1.7f), 0) * (Sways * Math.Min(1, since));
        var foot = Guest.Object.Position with { Y = Middle.Y };
        Guest.Object.Position = foot + Vector3.UnitY * Math.Max(0, high + sway.Y);
        Guest.Object.LookAt(Guest.Object.Position - IntoPicture);
        Mind.Roll(Maths.RightOf(IntoPicture), sway.X / 4 + 0.001f);
        Spout(foot, Vector3.UnitY, Math.Max(0.1f, high * Foams));
    }

    private void Spout(Vector3 mouth, Vector3 way, float far)
    {
        jet.Position = mouth;
        jet.Rotation = way.Y > 0.9f ? Maths.Turn(-90, Vector3.UnitX) : Maths.Turn(Maths.Bearing(way), Vector3.UnitY);
        var pulse = 1 + Pulse * MathF.Sin(Time.Seconds * PulsePace);
        jet.LocalScale = new Vector3(pulse, pulse, far);
        if (Time.Seconds < nextSplash)
            return;
        nextSplash = Time.Seconds + SplashEvery;
        EffectPool.Instance.Show(Splash, mouth with { Y = Middle.Y }, SplashSeconds);
    }

    /// <summary>All that was in there lies on the beach.</summary>
    private IEnumerator EmptyOut()
    {
        if (Guest.GetComponent<ModelRenderer>() is not { } body || ThirdCamera.instance.Alive() is not { } camera)
            yield break;
        var spill = new Spill(body, Guest.Object.Forward, camera.IntoPicture);
        for (var since = 0f; since < LiesSeconds && !Guest.isDie; since += Time.Delta)
        {
            spill.Draw(since);
            yield return null;
        }

        spill.End();
    }
}
