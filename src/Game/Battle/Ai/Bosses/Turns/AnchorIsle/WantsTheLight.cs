using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// The player's hero has taken some of the lamp's light, and he can't help flying at it, straight on, whatever stands between them. That should be the lamp itself: whoever keeps
/// behind it has him bump into it, and the third time he holds on to it, and is happy. So do some moths, who have come one after the other: so that is what he is like.
/// </summary>
internal sealed class WantsTheLight(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Bumps = 3, Dots = 8;
    private const string Light = "stolen_light", Moth = "little_moth";

    /// <summary>He waits so far from the lamp, on the hero's side of it, and so far aside in degrees.</summary>
    private const float Far = 3.3f, Aside = 35;

    /// <summary>So far to either side of what lies straight behind the lamp one wouldn't see him bump into it, in degrees.</summary>
    private const float Hidden = 75;

    /// <summary>How long he gazes before he flies, how long he flies, and how long what he bumped into hurts.</summary>
    private const float Gazes = 1.9f, Flies = 0.45f, Reels = 0.9f;

    /// <summary>The lamp is so wide; whoever wants to be behind it stands so far from its middle.</summary>
    private const float Lamp = 0.75f, Behind = 1.7f, BeforeLamp = 0.8f;

    /// <summary>What it costs to be flown into, of all health.</summary>
    private const float Costs = 0.08f;

    private const float High = 0.9f, DotSize = 0.6f, WordsSeconds = 1.6f, InLamp = 5;

    /// <summary>After each bump so many moths have come. They fly round him, so wide and so fast, and at last all of them sit on the lamp, beside each other.</summary>
    private static readonly int[] Moths = [0, 1, 3, 5];
    private const float MothSize = 1.6f, Seated = 0.95f, Comes = 1.6f, Wide = 1.1f, RoundSeconds = 2.4f, SettleSeconds = 1.3f, SeesThem = 1.2f;

    /// <summary>Where they sit, seen from whoever looks on, so far from its middle and so high; he holds on so far beside it.</summary>
    private const float Apart = 48, Shade = 0.55f, Top = 1.55f, Under = 0.28f, Beside = 0.85f;

    private static readonly Vector3 Glow = new(1, 0.85f, 0.3f);

    private readonly List<SceneObject> dots = [], moths = [];
    private SceneObject goal = null!, carried = null!;
    private Vector3 from, to;
    private float since;
    private int bumps;
    private bool flies, willBump;

    public override SceneObject? Beckons => IsStuck ? null : goal.Alive();

    protected override string Tip => "TurnBehindLamp";

    public override bool ShowsFace => true;

    public override (float Done, int All) Progress => (bumps, Bumps);

    protected override float Waits => 18;

    protected override bool IsDone => IsStuck && Time.Seconds > since + SettleSeconds;

    private bool IsStuck => bumps == Bumps;

    public override void Begin()
    {
        base.Begin();
        Middle = Mind.Place;
        (from, since) = (to = Guest.Object.Position, Time.Seconds);
        Mind.PutUp(from);
        goal = Goal(Middle);
        carried = Show(Light, from, 2);
        for (var n = 0; n < Dots; n++)
            dots.Add(Show(Light, from, DotSize));
        NextPlace();
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        var (now, place) = (Time.Seconds - since, hero.Object.Position);
        if (IsStuck)
        {
            Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, to, Math.Min(1, 6 * Time.Delta));
            Guest.Object.LookAt(Middle with { Y = Guest.Object.Position.Y });
        }
        else if (!flies)
        {
            Guest.Object.Position = Vector3.Lerp(from, to, Maths.Smooth(Math.Clamp(now / Reels, 0, 1)));
            Guest.Object.LookAt(place with { Y = Guest.Object.Position.Y });
            if (now > Reels + Gazes)
                Fly(place);
        }
        else
        {
            Guest.Object.Position = Vector3.Lerp(from, to, Math.Min(1, now / Flies));
            if (now > Flies)
                Arrive(hero);
        }

        Draw(place);
    }

    public override void End()
    {
        base.End();
        goal.Destroy();
        carried.Destroy();
        dots.ForEach(static dot => dot.Destroy());
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        Mind.Left.AddRange(moths);
        if (!IsDone)
            return;
        Mind.Outwit("laugh", InLamp, Middle - Guest.Object.Position, 0.2f);
        Mind.CallLater(() => Say("MothsCome", 2 * WordsSeconds), SeesThem);
    }

    /// <summary>The lamp stands between them.</summary>
    private bool IsBehind(Vector3 place)
    {
        var (way, lamp) = (BattleUtil.Flat(place - Guest.Object.Position), BattleUtil.Flat(Middle - Guest.Object.Position));
        var share = Vector3.Dot(lamp, way) / Math.Max(way.LengthSquared(), 0.01f);
        return share is > 0 and < 1 && (lamp - way * share).Length() < Lamp && Between(place, Middle) > Lamp;
    }

    private void Fly(Vector3 place)
    {
        (flies, willBump, since, from) = (true, IsBehind(place), Time.Seconds, Guest.Object.Position);
        to = willBump ? Middle + Vector3.Normalize(BattleUtil.Flat(from - Middle)) * BeforeLamp : place;
        Pose("startle");
    }

    private void Arrive(CharacterState hero)
    {
        Rolling.Dust(to);
        if (willBump)
        {
            bumps++;
            FightSounds.Tell("shield-breaks", Guest);
            ThirdCamera.instance.Alive()?.DoShake(bumps);
            Say("LampBumped" + bumps, WordsSeconds);
            while (moths.Count < Moths[bumps])
                moths.Add(Show(Moth, Guest.Object.Position + Vector3.Transform(Vector3.UnitZ * (Comes * Wide), Maths.Turn(moths.Count * 137, Vector3.UnitY)), MothSize));
        }
        else if (BattleUtil.ReachPos(hero.Object.Position, to, 1))
        {
            Hurt(hero, Math.Min(hero.currentHp - 1, Costs * hero.maxHp));
            Say("LightHugged", WordsSeconds);
        }

        if (!IsStuck)
        {
            NextPlace();
            return;
        }

        since = Time.Seconds;
        to = Ground(Middle - HerosSide * Beside, 1, to); // where one sees him
        foreach (var light in dots.Prepend(carried))
            light.Active = false;
    }

    /// <summary>Where nothing is between him and the light: whoever wants the lamp there has to run.</summary>
    private void NextPlace()
    {
        var way = BattleUtil.Flat((CharacterManager.Steered?.Object.Position ?? Guest.Object.Position) - Middle);
        var turn = Maths.Bearing(way) + (bumps % 2 == 0 ? Aside : -Aside);
        var behind = Maths.Bearing(IntoPicture);
        if (MathF.IEEERemainder(turn - behind, 360) is var off && MathF.Abs(off) < Hidden)
            turn = behind + MathF.CopySign(Hidden, off);
        (flies, since, from, to) = (false, Time.Seconds, Guest.Object.Position, Around(turn, Far));
    }

    /// <summary>It can't leave him alone either.</summary>
    private void Flutter(SceneObject moth, int n)
    {
        var (turn, beat) = (Time.Seconds * 360 / RoundSeconds + n * 137, Time.Seconds * 21 + n * 2);
        var place = Guest.Object.Position + Vector3.Transform(Vector3.UnitZ * Wide, Maths.Turn(turn, Vector3.UnitY)) + Vector3.UnitY * (High * (1 + 0.4f * MathF.Sin(beat / 9)));
        moth.LookAt(place);
        moth.Position = Vector3.Lerp(moth.Position, place, Math.Min(1, 8 * Time.Delta));
        moth.LocalScale = new Vector3(MothSize * (0.7f + 0.3f * MathF.Sin(beat)), MothSize, MothSize);
    }

    private void Settle(SceneObject moth, int n)
    {
        var way = Vector3.Transform(-IntoPicture, Maths.Turn(Apart * (n - (moths.Count - 1) / 2f), Vector3.UnitY));
        moth.Position = Vector3.Lerp(moth.Position, Middle + way * Shade + Vector3.UnitY * (Top - n % 2 * Under), Math.Min(1, 5 * Time.Delta));
        moth.LookAt(moth.Position + Vector3.UnitY - way * 0.3f);
        moth.LocalScale = new Vector3(Seated);
    }

    /// <summary>What draws him, and the way he will take: straight at it.</summary>
    private void Draw(Vector3 hero)
    {
        var (here, light) = (Guest.Object.Position + Vector3.UnitY * High, hero + Vector3.UnitY * 2 * High);
        carried.Position = light;
        var size = DotSize * (IsBehind(hero) ? 1.6f : 1);
        for (var n = 0; n < Dots; n++)
        {
            dots[n].Position = Vector3.Lerp(light, here, (n + Time.Seconds * 2 % 1) / Dots);
            dots[n].LocalScale = new Vector3(size);
        }

        var way = BattleUtil.Flat(Middle - to);
        if (!flies && way.Length() > 0.1f)
            goal.Position = Middle + Vector3.Normalize(way) * Behind;
        Dye(Glow, 0.25f * bumps);
        for (var n = 0; n < moths.Count; n++)
        {
            if (IsStuck)
                Settle(moths[n], n);
            else
                Flutter(moths[n], n);
        }
    }
}
