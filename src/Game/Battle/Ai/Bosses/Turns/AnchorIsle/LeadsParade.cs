using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She marches round her floor and never looks back. Whoever falls in behind her marches along, and isn't alone for long: one after the other joins them. Then she halts, and whoever pushes
/// the last has all of them go over like dominoes, and her, too. Who did that she can't see, but she has learned from it: GoesLast.
/// </summary>
internal sealed class LeadsParade(Boss_AI mind, CharacterState guest, BossActNode act) : Parade(mind, guest, act, Crowd)
{
    private static readonly string[] Crowd = ["gw_021", "gw_022", "gw_020", "gw_052"];

    /// <summary>The circle on which she goes, how fast at first and in the end, and how far ahead she looks, in degrees.</summary>
    private const float Round = 2, Slow = 1.35f, Fast = 1.75f, Looks = 40;

    /// <summary>As long as nobody is behind her she goes slower and slower, to so much of that, within so long: a parade of one is hard to meet.</summary>
    private const float Slowest = 0.4f, Tires = 5;

    /// <summary>So many degrees lie between two of them. At her heels there is room for her hair. So near to that place one falls in, and then the next joins after so long.</summary>
    private const float Apart = 24, AtHerHeels = 1.4f, FallsInFrom = 1.2f, JoinSeconds = 0.5f;

    /// <summary>How fast heroes go, or the ring would be hard to meet; and whoever marches along.</summary>
    private const float Walks = 1.1f, Marches = 0.5f;

    /// <summary>As she halts all of them fall in, straight across the picture: she so far from its middle and into it, they behind her, so far apart. That takes so long.</summary>
    private const float Front = 2.2f, Inwards = 0.5f, AtHerBack = 1, Gap = 0.65f, FallsIn = 5, InRow = 0.8f;

    /// <summary>Each knocks over the next after so long. Who waits too long sees it happen by itself.</summary>
    private const float Next = 0.2f, Patience = 4.5f;

    private const float Reads = 1, FairAfter = 2.5f;

    private Vector3 front, ahead;
    private float joinsAt, haltedAt, pushedAt;
    private int side = 1;

    protected override string? Tip => haltedAt > 0 ? "PushTheLast" : null;

    protected override string Fallen => "ParadeFallen";

    public override (float Done, int All) Progress => pushedAt > 0 ? (1, 1) : haltedAt > 0 ? default : (Line.Count, All);

    public override bool LooksAway => true;

    public override bool TakesBlows => haltedAt > 0;

    protected override float Waits => 24;

    /// <summary>A parade takes its time, whoever marches in it: nobody gets past her round.</summary>
    protected override float Glance => 0;

    protected override bool IsDone => pushedAt > 0 && Time.Seconds > pushedAt + (Line.Count + 1) * Next;

    public override SceneObject? Beckons => pushedAt > 0 || haltedAt > 0 && IsNear(Line.Count - 1) ? null : Ring;

    public override float? HeroesPace => joinsAt > 0 && haltedAt == 0 ? Marches : Walks;

    private float Pace => joinsAt > 0 ? Maths.Lerp(Slow, Fast, (float)Line.Count / All) : Slow * Maths.Lerp(1, Slowest, Math.Clamp((Since - Reads) / Tires, 0, 1));

    public override Vector3? GoesTo => haltedAt > 0 || Since < Reads / 2 ? null : OnCircle(-Looks / Apart);

    public override void Begin()
    {
        base.Begin();
        // She sets off away from the hero, who is behind her then.
        if (CharacterManager.Steered is { } hero)
            side = Vector3.Dot(hero.Object.Position - Guest.Object.Position, Vector3.Cross(Vector3.UnitY, Guest.Object.Position - Middle)) > 0 ? -1 : 1;
        Ring.Position = OnCircle(AtHerHeels);
    }

    public override void Play()
    {
        Guest.Haste = Pace / Guest.moveSpeed;
        Ring.Position = (haltedAt > 0 ? Line[^1].Position : OnCircle(AtHerHeels)) + Vector3.UnitY * OverGround;
        if (pushedAt > 0)
        {
            // From the last one on each falls on the next.
            for (var n = Line.Count - 1; n >= 0; n--)
                Topple(n, ahead, Time.Seconds - pushedAt - (Line.Count - 1 - n) * Next, Line.Count - 1 - n);
            return;
        }

        March();
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        if (haltedAt > 0)
        {
            Guest.Object.Position = Maths.MoveTowards(Guest.Object.Position, front, FallsIn * Time.Delta);
            Guest.Object.LookAt(Guest.Object.Position + ahead);
            if (Time.Seconds > haltedAt + InRow && Strikes(hero) && IsNear(Line.Count - 1) || Time.Seconds > haltedAt + Patience)
                Push(hero);
            return;
        }

        if (joinsAt > 0)
        {
            Take(hero, Ring.Position);
            hero.Object.LookAt(Guest.Object.Position with { Y = hero.Object.Position.Y });
            if (Time.Seconds < joinsAt)
                return;
            joinsAt = Time.Seconds + JoinSeconds;
            if (Line.Count < All)
                Grow();
            else
                Halt();
        }
        else if (Since > Reads && Between(hero.Object.Position, Ring.Position) < FallsInFrom)
        {
            joinsAt = Time.Seconds + JoinSeconds / 2;
        }
        else if (Since > FairAfter)
        {
            BumpInto(hero);
        }
    }

    public override void End()
    {
        base.End();
        Guest.Haste = 1;
    }

    /// <summary>So many places behind her, as they go round.</summary>
    private Vector3 OnCircle(float places)
    {
        var way = BattleUtil.Flat(Guest.Object.Position - Middle);
        var turn = (way.Length() > 0.1f ? Maths.Bearing(way) : 0) - side * places * Apart;
        return Around(turn, Round);
    }

    private void Grow()
    {
        Join(OnCircle(Line.Count + 1 + AtHerHeels));
        if (Line.Count is 2 or 5)
            Say("ParadeGrows" + Line.Count, WordsSeconds);
    }

    /// <summary>Each goes after the one before, or stands behind them.</summary>
    private void March()
    {
        for (var n = 0; n < Line.Count; n++)
        {
            var place = haltedAt > 0 ? front - ahead * (AtHerBack + n * Gap) : OnCircle(n + 1 + AtHerHeels);
            Send(n, place, haltedAt > 0 ? Line[n].Position + ahead : OnCircle(n + AtHerHeels));
        }
    }

    private void Halt()
    {
        haltedAt = Time.Seconds;
        Mind.PutUp(Guest.Object.Position);
        ahead = -HerosSide; // whoever steers has the last one before them, and she is at the other end
        front = Beyond(Inwards) + ahead * Front;
        Say("ParadeHalts", WordsSeconds);
        Stand();
    }

    private void Push(CharacterState hero)
    {
        pushedAt = Time.Seconds;
        Ring.Active = false;
        hero.Object.LookAt(Line[^1].Position with { Y = hero.Object.Position.Y });
        FightSounds.Tell("critical", hero);
        Boss_AI.HoldBreath();
    }
}
