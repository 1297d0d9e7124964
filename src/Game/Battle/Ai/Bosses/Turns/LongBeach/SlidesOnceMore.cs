using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The Last to Leave has one way left to get all of it clean: on his own back, once, and then there and back. Where he has come through the floor shines, and there he lies.</summary>
internal sealed class SlidesOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>Each way lies a hair over the last one, and all of them a little over the floor.</summary>
    private const float OverFloor = 0.09f, OverLast = 0.004f, Thin = 0.06f, SpreadSeconds = 0.35f, StaysSeconds = 6;

    private const string Slips = "slips";

    private readonly List<SceneObject> ways = [];
    private bool isSliding;

    protected override string Spent => Slips;

    /// <summary>There and back is one joke: nobody falls half-way.</summary>
    public override float LeftByBlows => MathF.Max(base.LeftByBlows, Mind.MarksFor > 0 ? GuestHealth.LastBreath : 0);

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        foreach (var lane in exchange.marks)
        {
            AsItShows(lane, seconds =>
            {
                var (from, ahead) = (Guest.Object.Position, Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Guest.Object.Position)));
                Mind.CallLater(() => Wipe(from, ahead), seconds);
            });
        }
    }

    protected override void Threaten(CharacterState hero)
    {
        if (isSliding == Mind.IsOnTheWay)
            return;
        isSliding = !isSliding;
        if (!isSliding)
            return;
        Pose(Slips, isQuick: true);
        FightSounds.Tell(Slips, Guest);
    }

    public override void End()
    {
        base.End();
        ways.ForEach(static way => way.Destroy(StaysSeconds));
    }

    private void Wipe(Vector3 from, float ahead)
    {
        if (IsOver)
            return;
        var way = Show("clean_way", from + Vector3.UnitY * (OverFloor + OverLast * ways.Count));
        way.Angles = new Vector3(0, ahead, 0);
        GrowTween.Begin(way, new Vector3(1, Thin, 0.1f), new Vector3(1, Thin, 1), SpreadSeconds);
        ways.Add(way);
    }
}
