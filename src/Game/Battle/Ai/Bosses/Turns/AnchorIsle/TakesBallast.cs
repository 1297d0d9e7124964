using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// A stone doesn't mind magnets, and whoever wakes one hears it: only anchors come. But all that he rolls over sticks to him. Whoever stands by an anchor and steps aside in time has him
/// gather it; with three on him he begins to say it once more.
/// </summary>
internal sealed class TakesBallast(Boss_AI mind, CharacterState guest, BossActNode act) : GathersIron(mind, guest, act)
{
    /// <summary>As <see cref="GathersIron.Stand"/> has them, the magnet being on the right; its place, and how large it is.</summary>
    private static readonly Vector2[] Places = [new(-0.9f, -1.9f), new(1.8f, -1.2f), new(-0.7f, 1.4f)];
    private static readonly Vector2 MagnetPlace = new(1.3f, 3.1f);
    private const float MagnetSize = 1.2f;

    /// <summary>He waits for the hero to be so near an anchor, but not for ever, and picks up what is so near to him.</summary>
    private const float Begins = 1.6f, Near = 1, Patience = 4.5f, Catches = 1.5f, Grows = 0.08f;

    /// <summary>How near one has to come to the magnet; then he holds out for so long, flies, and is stuck so far from its middle.</summary>
    private const float Trembles = 0.015f, Touch = 1.2f, Resists = 0.9f, Flies = 0.4f, Beside = 2.05f, High = 0.5f, HangsSeconds = 4, MoreTime = 10;

    private SceneObject magnet = null!;
    private Vector3 from, to;
    private int side;
    private float pulledAt, triedAt;

    protected override string? Tip => triedAt == 0 ? "TurnWakeMagnet" : IsFull ? "TurnMagnet" : null;

    public override (float Done, int All) Progress => triedAt == 0 || IsFull ? default : (Aboard, Places.Length);

    /// <summary>Longer for whoever has begun, and nobody is interrupted while he rolls.</summary>
    protected override float Waits => IsRolling ? float.MaxValue : 24 + MoreTime * Aboard;

    protected override float Glance => 15;

    protected override bool IsDone => pulledAt > 0 && Time.Seconds > pulledAt + Resists + Flies;

    public override SceneObject? Beckons => pulledAt > 0 ? null : Ring;

    public override bool ShowsFace => base.ShowsFace && pulledAt == 0;

    private bool IsFull => triedAt > 0 && Loose.Count == 0;

    public override void Begin()
    {
        base.Begin();
        side = Vector3.Dot(HerosSide, Maths.RightOf(IntoPicture)) > 0 ? -1 : 1;
        magnet = Show("anchor_magnet", Beyond(MagnetPlace.X, MagnetPlace.Y * side), MagnetSize);
        Lead(magnet);
    }

    public override void Play()
    {
        magnet.LookAt(Guest.Object.Position with { Y = magnet.Position.Y }); // it has an eye on him from the start
        if (pulledAt > 0)
        {
            Fly();
            return;
        }

        base.Play();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var here = hero.Object.Position;
        if (triedAt == 0)
        {
            if (Between(here, magnet.Position) < Touch)
                Try(hero);
            return;
        }

        if (triedAt + Resists - Time.Seconds is > 0 and var left)
        {
            Mind.Roll(magnet.Position - Guest.Object.Position, Trembles * left * MathF.Sin(Time.Seconds * 40));
            return;
        }

        if (IsRolling && Loose.Find(anchor => Between(anchor.Object.Position, Guest.Object.Position) < Catches) is { } met)
            Gather(met);
        Lead(IsFull ? magnet : Nearest(here).Object);
        if (IsFull)
        {
            if (!IsRolling && Between(here, magnet.Position) < Touch)
                Pull(hero);
        }
        else if (MayRoll() && Time.Seconds > triedAt + Begins && (Between(Nearest(here).Object.Position, here) < Near || MayRoll(Patience)))
        {
            RollOn();
        }
    }

    public override void End()
    {
        base.End();
        if (!IsDone)
        {
            Leave();
            Boast("BallastAboard", WordsSeconds);
            return;
        }

        Rolling.Dust(Guest.Object.Position);
        FaceUs();
        Say("BallastMinds", 2 * WordsSeconds);
        Mind.Outwit("outwitted", HangsSeconds, magnet.Position - Guest.Object.Position, 0.12f);
        Mind.AfterRest(Leave);
    }

    /// <summary>It pulls with all it has, and he only says so. All the iron of the isle comes instead.</summary>
    private void Try(CharacterState hero)
    {
        triedAt = Time.Seconds;
        Stand(Places.Select(place => place with { Y = place.Y * side }));
        FightSounds.Tell("haul", hero);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Say("BallastStays", WordsSeconds);
    }

    private void Gather(ModelRenderer anchor)
    {
        Stick(anchor);
        Mind.Grow(1 + Grows * Aboard);
        Say("BallastTaken" + Aboard, WordsSeconds);
    }

    private void Pull(CharacterState hero)
    {
        (pulledAt, from) = (Time.Seconds, Guest.Object.Position);
        to = magnet.Position + Vector3.Normalize(BattleUtil.Flat(from - magnet.Position)) * Beside;
        Mind.PutUp(from);
        Ring.Active = false;
        FightSounds.Tell("haul", hero);
        FightSounds.Say("big-one");
        Say("BallastPulled", Resists + Flies);
    }

    /// <summary>He holds out a little, then all the iron on him goes, and he with it.</summary>
    private void Fly()
    {
        var gone = Time.Seconds - pulledAt - Resists;
        if (gone < 0)
            Mind.Roll(to - from, 0.05f + 0.02f * MathF.Sin(Time.Seconds * 40));
        else
            Fling(from, to, High, 1.12f, Math.Min(1, gone / Flies * gone / Flies));
    }

    private void Leave()
    {
        magnet.Alive()?.Destroy();
        LetGo();
    }
}
