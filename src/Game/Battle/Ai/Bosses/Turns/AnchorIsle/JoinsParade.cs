using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// She follows whoever is ahead of her, in wide turns, for she doesn't do corners; and behind her falls in half the isle. Whoever leads her round until she comes upon the end of it shows her
/// something that she has never seen: a parade, straight ahead. She asks whether she may join, and it goes round and round.
/// </summary>
internal sealed class JoinsParade(Boss_AI mind, CharacterState guest, BossActNode act) : Parade(mind, guest, act, Crowd)
{
    private static readonly string[] Crowd = ["gw_021", "gw_022", "gw_020", "gw_052", "gw_021", "gw_022", "gw_020", "gw_052", "gw_022"];

    /// <summary>How fast she goes, how far she can turn in a second, and how far from her way a wall is.</summary>
    private const float Pace = 2, Turns = 95, Wall = 0.7f;

    /// <summary>They keep so far apart, the first of them from her, and each joins so soon after the last. Her way is kept in steps of this length.</summary>
    private const float Apart = 0.72f, First = 1.1f, JoinSeconds = 0.4f, Step = 0.06f;

    /// <summary>Whom she sees ahead of her: so near, and so straight. The first ones walk at her heels.</summary>
    private const float Sees = 1.25f, Ahead = 0.5f;
    private const int AtHerHeels = 3;

    /// <summary>Fewer than these are no parade.</summary>
    private const int Fewest = 7;

    /// <summary>All of them go round whoever has led her there, on such a ring, so many degrees a second, for so long. It has room this near to the middle of her floor.</summary>
    private const float Round = 1.9f, Rounds = 60, JoinedSeconds = 2.6f, HasRoom = 2.4f;

    private const float Reads = 0.8f, FairAfter = 2.2f, LaughsSeconds = 5;

    /// <summary>Where she has walked, the newest last.</summary>
    private readonly List<Vector3> way = [];
    private float heading, joinsAt = Reads, joinedAt;

    protected override string Tip => "TurnJoinsParade";

    public override bool LooksAway => joinedAt == 0;

    protected override float Waits => 20;

    protected override bool IsDone => joinedAt > 0 && Time.Seconds > joinedAt + JoinedSeconds;

    public override SceneObject? Beckons => joinedAt == 0 && Line.Count > AtHerHeels ? Ring : null;

    public override void Begin()
    {
        base.Begin();
        var here = Guest.Object.Position;
        Mind.PutUp(here);
        heading = Maths.Bearing((CharacterManager.Steered?.Object.Position ?? Middle) - here);
        way.Add(here);
        Ring.Active = false;
    }

    public override void Play()
    {
        if (joinedAt > 0)
        {
            GoRound();
            return;
        }

        if (CharacterManager.Steered is not { isDie: false } hero || Since < Reads)
            return;
        Follow(hero.Object.Position);
        if (Since > joinsAt && Line.Count < All)
        {
            joinsAt = Since + JoinSeconds;
            Join(Behind(First + Line.Count * Apart));
        }

        for (var n = 0; n < Line.Count; n++)
            Send(n, Behind(First + n * Apart), Behind(First + (n - 1) * Apart));
        if (Line.Count > AtHerHeels)
            (Ring.Position, Ring.Active) = (Line[^1].Position + Vector3.UnitY * OverGround, true);
        var here = Guest.Object.Position;
        if (Line.Count >= Fewest && Line.Skip(AtHerHeels).Any(one => BattleUtil.Flat(one.Position - here) is var off && off.Length() < Sees && Vector3.Dot(off, Guest.Object.Forward) > Ahead * off.Length()))
            ComeUpon();
        else if (Since > FairAfter)
            BumpInto(hero);
    }

    public override void End()
    {
        base.End();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (!IsDone)
        {
            Leave();
            Boast("ParadeAlone", WordsSeconds);
            return;
        }

        Stand();
        Mind.Outwit("laugh", LaughsSeconds);
        Mind.AfterRest(Leave);
    }

    /// <summary>Straight on, or nearly: she comes round like a ship.</summary>
    private void Follow(Vector3 goal)
    {
        var here = Guest.Object.Position;
        var most = Turns * Time.Delta;
        heading += Math.Clamp(MathF.IEEERemainder(Maths.Bearing(goal - here) - heading, 360), -most, most);
        var ahead = Vector3.Transform(Vector3.UnitZ, Maths.Turn(heading, Vector3.UnitY));
        Guest.Object.LookAt(here + ahead);
        if (Guest.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act("run");
        if (Navigation.Ray(here, here + ahead * Wall, out _, Navigation.WalkMask))
            return;
        Guest.Object.Position = here += ahead * (Pace * Time.Delta);
        while (Between(here, way[^1]) >= Step)
            way.Add(way[^1] + Vector3.Normalize(here - way[^1]) * Step);
    }

    /// <summary>Where she was so many paces ago.</summary>
    private Vector3 Behind(float far) => way[Math.Max(0, way.Count - 1 - (int)(far / Step))];

    private void ComeUpon()
    {
        joinedAt = Time.Seconds;
        Ring.Active = false;
        if (CharacterManager.Steered is { } hero && BattleUtil.Flat(hero.Object.Position - Middle) is var off && off.Length() is > 0.1f and var far)
            Middle += off * Math.Min(1, HasRoom / far);
        heading = Maths.Bearing(Guest.Object.Position - Middle);
        Say("JoinsParade", JoinedSeconds + WordsSeconds);
        FightSounds.Say("big-one");
        ThirdCamera.instance.Alive()?.DoShake(1);
    }

    /// <summary>Nobody is the first of them now, and nobody the last.</summary>
    private void GoRound()
    {
        var apart = 360f / (Line.Count + 1);
        var first = heading + (Time.Seconds - joinedAt) * Rounds;
        Guest.Object.Position = Vector3.Lerp(Guest.Object.Position, Around(first, Round), Math.Min(1, 4 * Time.Delta));
        Guest.Object.LookAt(Around(first + apart, Round) with { Y = Guest.Object.Position.Y });
        for (var n = 0; n < Line.Count; n++)
            Send(n, Around(first - (n + 1) * apart, Round), Around(first - n * apart, Round));
    }
}
