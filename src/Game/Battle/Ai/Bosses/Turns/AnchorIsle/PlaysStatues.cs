using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He mustn't sneeze, so nobody must move. As long as he counts, with his back to the player, they run; when he looks they stand still, or he sneezes them away.
/// Whoever gets to him three times tickles it out of him, and it takes him along.
/// </summary>
internal sealed class PlaysStatues(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Tickles = 3;

    /// <summary>How long he counts and looks, and how soon after that one has to stand.</summary>
    private const float Counts = 0.95f, Looks = 1.1f, Grace = 0.45f;

    /// <summary>Who goes further than this while he looks has moved; so far they are blown back, and so much of their health it costs.</summary>
    private const float Still = 0.3f, BlownBack = 2.4f, BlowSeconds = 0.45f, Costs = 0.08f;

    /// <summary>He waits so far from the hero, but no further than this from the middle of his floor, and hops there.</summary>
    private const float Away = 4.8f, Room = 3.4f, Touch = 1, HopSeconds = 0.45f, HopHigh = 1.4f;

    /// <summary>The sneeze takes him up so high, for so long, and turns him over so often: he comes down on his head.</summary>
    private const float High = 4.5f, FlightSeconds = 1.5f, Turns = 3.5f, OnHisHead = 5;

    private const float Swells = 0.16f, Reddens = 0.45f, WordsSeconds = 1.1f;

    private static readonly Vector3 Hot = new(1, 0.15f, 0.05f);

    private readonly Vector3 size = guest.Object.LocalScale;
    private float since = Time.Seconds + HopSeconds, blownAt = float.MinValue, flewAt = float.MaxValue;
    private bool isLooking, hasCaught;

    /// <summary>He has just hopped, and looks at once.</summary>
    private bool isBack;
    private SceneObject? stare;
    private Vector3? stood;
    private Vector3 from, to, blow;
    private int tickled;

    /// <summary>Whoever moves now is seen.</summary>
    public override bool IsWatching => isLooking && !hasCaught;

    public override SceneObject? Beckons => flewAt < float.MaxValue ? null : Guest.Object;

    protected override float Waits => 22;

    protected override bool IsDone => Time.Seconds > flewAt + FlightSeconds;

    public override void Begin()
    {
        base.Begin();
        Guest.pm!.nav.Enabled = false;
        Hop();
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var now = Time.Seconds;
        if (flewAt < float.MaxValue)
        {
            var gone = (now - flewAt) / FlightSeconds;
            Mind.Roll(Vector3.UnitZ, Turns * gone, 4 * High * gone * (1 - gone));
            return;
        }

        Redden();
        if (now < blownAt + BlowSeconds)
            hero.pm!.FastMove(blow * (Time.FixedDelta / BlowSeconds), false);
        if (now < since)
        {
            var gone = 1 - (since - now) / HopSeconds;
            Guest.Object.Position = Maths.Arc(from, to, HopHigh, gone);
            return;
        }

        Guest.Object.Position = to;
        var toHero = BattleUtil.Flat(hero.Object.Position - to);
        Guest.Object.LookAt(to + (isLooking ? toHero : -toHero));
        stare.Alive()?.LookAt(to + toHero);
        if (isLooking)
            Watch(hero, now - since);
        else if (isBack || now > since + Counts)
            Look();
        else if (toHero.Length() < Touch)
            Tickle(hero);
    }

    public override void End()
    {
        base.End();
        Blink();
        Guest.Object.LocalScale = size;
        Mind.Move(to);
        if (!IsDone)
        {
            Say("StatueWon", 2 * WordsSeconds);
            return;
        }

        Mind.Outwit("kicks", OnHisHead, Vector3.UnitZ, 0.5f);
    }

    private void Look()
    {
        (isLooking, hasCaught, isBack, stood, since) = (true, false, false, null, Time.Seconds);
        Say("StatueLooks", WordsSeconds);
        FightSounds.Tell("held", Guest);
        stare = Show("hard_look", to);
    }

    private void Count()
    {
        Blink();
        (isLooking, since) = (false, Time.Seconds);
        Say("StatueCounts", WordsSeconds);
    }

    private void Watch(CharacterState hero, float looked)
    {
        if (looked > Looks)
            Count();
        else if (looked > Grace && !hasCaught && Vector3.Distance(hero.Object.Position, stood ??= hero.Object.Position) > Still)
            Catch(hero);
    }

    private void Blink()
    {
        stare.Alive()?.Destroy();
        stare = null;
    }

    /// <summary>Somebody has moved, and that tickles.</summary>
    private void Catch(CharacterState hero)
    {
        Blink();
        (hasCaught, blownAt) = (true, Time.Seconds);
        blow = Vector3.Normalize(BattleUtil.Flat(hero.Object.Position - to)) * BlownBack;
        Sneeze(1);
        Hurt(hero, Math.Min(hero.currentHp - 1, Costs * hero.maxHp));
        Say("StatueSaw", WordsSeconds);
        (SceneBaseManager.instance.Alive() as HeroTeamScene)?.NoteSlip();
    }

    private void Tickle(CharacterState hero)
    {
        Blink();
        tickled++;
        Say("Tickled" + tickled, WordsSeconds);
        FightSounds.Tell("critical", Guest);
        if (tickled < Tickles)
        {
            Hop();
            return;
        }

        flewAt = Time.Seconds;
        Sneeze(3);
        (blownAt, blow) = (Time.Seconds, Vector3.Zero);
        hero.Object.LookAt(to with { Y = hero.Object.Position.Y });
    }

    private void Sneeze(int shake)
    {
        EffectPool.Instance.Show($"Effect/Prefabs/monster/{Guest.GetMobaName()}/act", to, 2);
        AudioController.Instance.PlayMusic(0, 4, Guest.GetMobaName() + "/Boom", Guest, true);
        ThirdCamera.instance.Alive()?.DoShake(shake);
    }

    /// <summary>Over the hero's head to the other side, where he goes on counting.</summary>
    private void Hop()
    {
        var hero = CharacterManager.Steered?.Object.Position ?? Middle;
        var floor = Mind.MiddleOfFloor;
        var way = BattleUtil.Flat(floor - hero);
        var place = hero + (way.Length() > 0.1f ? Vector3.Normalize(way) : Guest.Object.Forward) * Away;
        if (Vector3.Distance(place, floor) is > Room and var far)
            place = floor + (place - floor) * (Room / far);
        (from, to) = (Guest.Object.Position, Ground(place, 1, floor));
        (isLooking, hasCaught, isBack, since) = (false, false, true, Time.Seconds + HopSeconds);
        if (tickled == 0)
            return;
        Mind.CallLater(() => Rolling.Dust(to), HopSeconds);
    }

    /// <summary>Each time there is more of the sneeze in him.</summary>
    private void Redden()
    {
        var held = tickled + (isLooking ? 0.5f : 0);
        Guest.Object.LocalScale = size * (1 + Swells * held * (1 + 0.15f * MathF.Sin(Time.Seconds * 30)));
        Dye(Hot, Reddens * held);
    }
}
