using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Bathing Machine Four has a last bath in him: it shoots out along his marks, to all sides, and each blow that throws him back gets some of it out of him, too.</summary>
internal sealed class ShowersOnceMore(Boss_AI mind, CharacterState guest, BossActNode act) : TakesHisStand(mind, guest, act)
{
    /// <summary>It comes out so high, in shares of his height; one sees it trickle, and then all of it, from so long before it strikes until so long after: it is gone before he comes himself.</summary>
    private const float Hole = 0.4f, Trickle = 0.35f, Halfway = 0.45f, Before = 0.2f, After = 0.12f, SplashSeconds = 1;
    private const string Splash = "Effect/Prefabs/Monster/overboard";

    private readonly List<(Jet Jet, Vector3 Way, float Since, float Drips)> jets = [];

    protected override string Order => Next?.marks.Any(static mark => mark.Comes == 0) == false ? base.Order : "TurnLetDrip";

    protected override void Come(CharacterState hero, BossActNode exchange)
    {
        base.Come(hero, exchange);
        var ahead = Maths.Bearing(BattleUtil.Flat(hero.Object.Position - Guest.Object.Position));
        foreach (var lane in exchange.marks.Where(static mark => mark.Comes == 0))
            AsItShows(lane, seconds => jets.Add((new Jet(() => Show("bath_drop", Guest.Object.Position)), Maths.Towards(ahead + lane.Turn + lane.Yaw, lane.Long), Since, seconds)));
    }

    protected override void Threaten(CharacterState hero)
    {
        var mouth = Guest.Object.Position + Vector3.UnitY * (ThirdCamera.HeightOf(Guest.Object) * Hole);
        foreach (var (jet, way, since, drips) in jets)
        {
            var (gone, left) = ((Since - since) / drips, since + drips - Since);
            if (left > -After)
                jet.Flow(mouth, Guest.Object.Position + way * (left > Before ? Halfway * gone : 1), left > Before ? Trickle : 1);
        }
    }

    protected override void Settle()
    {
        jets.ForEach(static one => one.Jet.Clear());
        jets.Clear();
    }

    protected override void GiveWay(CharacterState hero)
    {
        EffectPool.Instance.Show(Splash, Guest.Object.Position, SplashSeconds);
        FightSounds.Tell("steam", Guest);
        base.GiveWay(hero);
    }
}
