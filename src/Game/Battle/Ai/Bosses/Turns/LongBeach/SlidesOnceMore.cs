using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The Last to Leave has one way left to get all of it clean: on his own back. Where he has come through the floor shines, and there he lies.</summary>
internal sealed class SlidesOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>Each way lies a hair over the last one, and all of them a little over the floor.</summary>
    private const float OverFloor = 0.09f, OverLast = 0.004f, Thin = 0.06f, SpreadSeconds = 0.45f, StaysSeconds = 6;

    /// <summary>So long it is as it was made; where he lies it is clean, too.</summary>
    private const float Long = 4.4f, HisOwn = 0.4f;

    private const string Slips = "slips";

    private readonly List<SceneObject> ways = [];
    private bool isSliding;

    protected override string Spent => Slips;

    protected override string Order => "TurnLetSlide";

    protected override void Threaten(CharacterState hero)
    {
        if (isSliding == Mind.IsOnTheWay)
            return;
        isSliding = !isSliding;
        if (!isSliding)
            return;
        Pose(Slips, isQuick: true);
        FightSounds.Tell(Slips, Guest);
        Wipe(Guest.Object.Position, Mind.LandsAt ?? Guest.Object.Position);
    }

    public override void End()
    {
        base.End();
        ways.ForEach(static way => way.Destroy(StaysSeconds));
    }

    private void Wipe(Vector3 from, Vector3 to)
    {
        var way = Show("clean_way", from + Vector3.UnitY * (OverFloor + OverLast * ways.Count));
        way.Angles = new Vector3(0, Maths.Bearing(to - from), 0);
        var size = new Vector3(1, Thin, (Vector3.Distance(from, to) + HisOwn) / Long);
        GrowTween.Begin(way, size with { Z = 0.1f }, size, SpreadSeconds);
        ways.Add(way);
    }
}
