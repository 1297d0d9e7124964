using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He holds on to whoever steers, and won't let go: wherever they run, he comes along on his heels, and swings round behind them. Loose links lie about; each that he is
/// swung into holds on to him, too, and with the last he is a chain. But a chain has an end: ClosesTheRing.
/// </summary>
internal sealed class HoldsOn(Boss_AI mind, CharacterState guest, BossActNode act) : ComesInTow(mind, guest, act)
{
    private const int Loose = 3;

    /// <summary>How far the links lie from the middle of his floor, and how near he has to come to one.</summary>
    private const float Far = 3, Catches = 1.15f, Further = 2.4f;

    private const float Stands = 0.62f, RingSize = 1.7f, OverGround = 0.05f, WordsSeconds = 1.6f, Whole = 3.5f, Wide = 0.95f;

    private readonly List<SceneObject> loose = [];
    private SceneObject goal = null!;

    public override SceneObject? Beckons => goal.Alive();

    public override (float Done, int All) Progress => (line.Count, Loose);

    protected override float Waits => 18;

    protected override bool IsDone => line.Count == Loose;

    public override void Begin()
    {
        base.Begin();
        var hero = CharacterManager.Steered?.Object.Position ?? Middle;
        var first = Maths.Bearing(Middle - hero);
        Middle = Mind.MiddleOfFloor;
        for (var n = 0; n < Loose; n++)
        {
            var place = Around(first + 60 + n * 360f / Loose, Far);
            loose.Add(Show(LinkModel, place + Vector3.UnitY * Stands, Stands));
            Show(Ring, place + Vector3.UnitY * OverGround, RingSize).SetParent(loose[n]);
        }

        goal = Goal(Middle);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Tow(hero.Object.Position);
        if (loose.Find(link => BattleUtil.ReachPos(Guest.Object.Position, link.Position with { Y = Guest.Object.Position.Y }, Catches)) is { } met)
            Catch(met);
        if (loose.MinBy(link => Vector3.DistanceSquared(link.Position, hero.Object.Position)) is { } next)
            goal.Position = Past(next.Position with { Y = hero.Object.Position.Y }, Guest.Object.Position);
    }

    public override void End()
    {
        base.End();
        goal.Destroy();
        loose.ForEach(static link => link.Destroy());
        if (!IsDone)
        {
            line.ForEach(static link => link.Destroy());
            return;
        }

        for (var n = 0; n < Loose; n++)
        {
            var turn = n * 360f / Loose;
            line[n].Position = Guest.Object.Position + Vector3.Transform(Vector3.UnitZ * Wide, Maths.Turn(turn, Vector3.UnitY)) + Vector3.UnitY * Stands;
            line[n].Angles = new Vector3(0, turn + 90, 0);
        }

        Mind.Outwit("blush", Whole);
        Mind.Left.AddRange(line);
    }

    private void Catch(SceneObject link)
    {
        loose.Remove(link);
        line.Add(link);
        link.LocalScale = new Vector3(Hangs);
        link.Children.First().Destroy();
        Rolling.Dust(link.Position);
        FightSounds.Tell("shield-breaks", Guest);
        ThirdCamera.instance.Alive()?.DoShake(line.Count);
        Say("LinkCaught" + line.Count, WordsSeconds);
    }

    /// <summary>So far past a link one has to run for him to come through it.</summary>
    private static Vector3 Past(Vector3 link, Vector3 from) =>
        BattleUtil.Flat(link - from) is var way && way.Length() > 0.1f ? Ground(link + Vector3.Normalize(way) * Further, 1, link) : link;
}
