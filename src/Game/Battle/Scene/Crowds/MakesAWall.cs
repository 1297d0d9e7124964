using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A free kick: they make a wall behind the ball, hop, and keep between it and wherever it could go. Whoever sends the ball has it send them off, one after the other, and the gull gives the goal.</summary>
internal sealed class MakesAWall : CrowdAct
{
    private const string Gull = "gw_003";

    /// <summary>So far behind the ball they stand, and so close to each other; the gull stands beside them. Whoever stands over the ball doesn't turn them.</summary>
    private const float Behind = 2, Larger = 1.4f, Gap = 0.72f, RefereeApart = 1, OverTheBall = 0.7f;

    /// <summary>A ball that has met nobody is thrown back from so far off.</summary>
    private const float Lost = 4, Flies = 0.8f, High = 1.8f;

    private const float Hops = 0.16f, HopPace = 8, Ripples = 0.12f, Watches = 1.4f, SaysEvery = 3;

    private readonly List<CharacterState> wall = [];
    private CharacterState? referee;
    private Plaything? ball;
    private Vector3 way, spot, lost;
    private float flownSince = float.MinValue;

    protected override SceneObject? Goal => ball.Alive()?.Object;

    public override SceneObject? ToStrike => IsDecided ? null : Goal;

    protected override bool TakesFeet => true;

    protected override string Tip => "BallAtTheWall";

    protected override int Least => 3;

    protected override void Begin()
    {
        referee = Crowd.FirstOrDefault(static one => one.GetMobaName() == Gull);
        wall.AddRange(Crowd.Where(one => one != referee));
        (ball, way) = (Toy, Ahead);
        if (ball == null)
        {
            End();
            return;
        }

        (spot, ball.MeantFor) = (ball.Object.Position, wall[wall.Count / 2]);
        Grow(Crowd, Larger);
        for (var n = 0; n < wall.Count; n++)
            Put(wall[n], PlaceOf(n));
    }

    protected override void Play(CharacterState hero)
    {
        wall.RemoveAll(static one => !one.IsStanding());
        if (ball == null || wall.Count == 0)
        {
            End();
            return;
        }

        if (ball.IsRolling && wall.Find(static one => !GameLibrary.CanControlSwitch(one.pm)) is { } first)
        {
            Fall(first, hero);
            return;
        }

        if (IsThrownBack(ball.Object) || ball.IsRolling)
            return;
        var place = ball.Object.Position;
        ball.MeantFor = wall[wall.Count / 2];
        if (!BattleUtil.ReachPos(place, hero.Object.Position, OverTheBall))
            way = Way(hero.Object.Position, place, way);
        for (var n = 0; n < wall.Count; n++)
        {
            Station(wall[n], PlaceOf(n));
            wall[n].pm?.RotateTo(place);
            wall[n].Lean(way, 0, Hops * Math.Max(0, MathF.Sin(Time.Seconds * HopPace + n)));
        }

        if (referee.Alive() is { isDie: false } gull)
        {
            Station(gull, place + way * Behind / 2 + Maths.RightOf(way) * (wall.Count / 2f * Gap + RefereeApart));
            gull.pm?.RotateTo(place);
        }

        if (Speaks(SaysEvery))
            Say(referee.Alive() ?? wall[0], "FreeKick", 2.4f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (Speaks(1))
            Say(one, "ThatIsAFoul", 1.8f);
    }

    protected override void OnEnd()
    {
        if (ball != null)
            ball.MeantFor = null;
        foreach (var one in wall)
        {
            if (one != null && one.GetComponent<Toppled>() is not { Enabled: true })
                one.Lean(way, 0);
        }
    }

    private bool IsThrownBack(SceneObject off)
    {
        if (!BattleUtil.ReachPos(off.Position, spot, Lost) && Time.Seconds > flownSince + Flies)
        {
            off.GetComponent<Rolling>().Alive()?.Destroy();
            (lost, flownSince) = (off.Position, Time.Seconds);
        }

        var gone = (Time.Seconds - flownSince) / Flies;
        if (gone > 1)
            return false;
        off.Position = gone < 1 - Time.Delta / Flies ? Maths.Arc(lost, spot, High, gone) : spot;
        return true;
    }

    private Vector3 PlaceOf(int n) => ball!.Object.Position + way * Behind + Maths.RightOf(way) * ((n - (wall.Count - 1) / 2f) * Gap);

    /// <summary>Whoever stands beside the first flies after them, and so on to both ends.</summary>
    private void Fall(CharacterState first, CharacterState hero)
    {
        Decide(Watches);
        ThirdCamera.Shake(2);
        foreach (var (n, one) in wall.Index())
        {
            one.CallLater(() =>
            {
                if (!IsOver && !one.isDie)
                    SendOff(one, hero, way);
            }, Math.Abs(n - wall.IndexOf(first)) * Ripples);
        }

        Say(referee.Alive() ?? first, "Goal", 2.2f);
    }
}
