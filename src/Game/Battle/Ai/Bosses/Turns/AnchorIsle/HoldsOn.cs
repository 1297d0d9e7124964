using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// He holds on to whoever steers, and won't let go: wherever they run, he comes along on his belly, and swings round behind them. Loose links lie about; each that he is
/// swung into holds on to him, too, and with the last the chain is whole. He has waited for that so long that he forgets the fight.
/// </summary>
internal sealed class HoldsOn(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    private const int Loose = 3, Chained = 7;
    private const string Link = "loose_link", Ring = "ring_gold";

    /// <summary>How far the links lie from the middle of his floor, and how near he has to come to one.</summary>
    private const float Far = 3, Catches = 1.15f, Further = 2.4f;

    /// <summary>The chain between him and the hero, how much of his way he keeps in a second, and how far he gets in one at most.</summary>
    private const float Length = 1.7f, Keeps = 0.35f, Fastest = 9;

    /// <summary>Links as they stand, as they hang on to him, and in the chain.</summary>
    private const float Stands = 0.62f, Hangs = 0.5f, Small = 0.22f, InTow = 0.85f, Hand = 0.7f, Sags = 0.35f, RingSize = 1.7f, OverGround = 0.05f;

    private const float WordsSeconds = 1.6f, Whole = 5, Wide = 0.95f, HintAfter = 4;

    private readonly List<SceneObject> loose = [], caught = [], chain = [];
    private SceneObject goal = null!;
    private Vector3 before;

    public override SceneObject? Beckons => goal.Alive();

    protected override float Waits => 18;

    protected override bool IsDone => caught.Count == Loose;

    public override void Begin()
    {
        base.Begin();
        Mind.PutUp(before = Middle);
        var hero = CharacterManager.Steered?.Object.Position ?? Middle;
        var first = Maths.Bearing(Middle - hero);
        Middle = Mind.MiddleOfFloor;
        for (var n = 0; n < Loose; n++)
        {
            var place = Around(first + 60 + n * 360f / Loose, Far);
            loose.Add(Show(Link, place + Vector3.UnitY * Stands, Stands));
            Show(Ring, place + Vector3.UnitY * OverGround, RingSize).SetParent(loose[n]);
        }

        for (var n = 0; n < Chained; n++)
            chain.Add(Show(Link, Middle, Small));
        goal = Goal(Middle);
    }

    public override void Play()
    {
        if (CharacterManager.Steered is not { isDie: false } hero)
            return;
        Follow(hero.Object.Position);
        Draw(hero.Object.Position);
        if (loose.Find(link => BattleUtil.ReachPos(Guest.Object.Position, link.Position with { Y = Guest.Object.Position.Y }, Catches)) is { } met)
            Catch(met);
        else if (Since > HintAfter && caught.Count == 0)
            Hint("TurnHoldsOn");
        if (loose.MinBy(link => Vector3.DistanceSquared(link.Position, hero.Object.Position)) is { } next)
            goal.Position = Past(next.Position with { Y = hero.Object.Position.Y }, Guest.Object.Position);
    }

    public override void End()
    {
        base.End();
        goal.Destroy();
        foreach (var link in (SceneObject[])[.. loose, .. chain])
            link.Destroy();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
        if (!IsDone)
        {
            caught.ForEach(static link => link.Destroy());
            return;
        }

        for (var n = 0; n < Loose; n++)
        {
            var turn = n * 360f / Loose;
            caught[n].Position = Guest.Object.Position + Vector3.Transform(Vector3.UnitZ * Wide, Maths.Turn(turn, Vector3.UnitY)) + Vector3.UnitY * Stands;
            caught[n].Angles = new Vector3(0, turn + 90, 0);
            caught[n].Destroy(Whole);
        }

        Mind.Outwit("blush", Whole);
    }

    /// <summary>On, as he was going, and never further away than the chain is long.</summary>
    private void Follow(Vector3 hero)
    {
        var here = Guest.Object.Position;
        var step = (here - before) * MathF.Pow(Keeps, Time.FixedDelta);
        var place = (here + step) with { Y = hero.Y };
        var way = BattleUtil.Flat(place - hero);
        if (way.Length() is var far && far > Length)
            place = hero + way * (Length / far);
        if (Vector3.Distance(place, here) is var gone && gone > Fastest * Time.FixedDelta)
            place = here + (place - here) * (Fastest * Time.FixedDelta / gone);
        before = here;
        Guest.Object.Position = Ground(place, 1, here);
        if (far > 0.1f)
            Guest.Object.LookAt(hero with { Y = Guest.Object.Position.Y });
        Mind.Lie(-way, 0.25f);
    }

    /// <summary>The chain between their hands, and those who have come along.</summary>
    private void Draw(Vector3 hero)
    {
        var (from, to) = (Guest.Object.Position + Vector3.UnitY * Hand / 2, hero + Vector3.UnitY * Hand);
        for (var n = 0; n < Chained; n++)
        {
            var share = (n + 0.5f) / Chained;
            chain[n].Position = Maths.Arc(from, to, -Sags * Math.Max(0, 1 - Vector3.Distance(from, to) / Length), share);
            chain[n].LookAt(to);
            chain[n].Angles += new Vector3(0, 0, n % 2 * 90);
        }

        var last = Guest.Object.Position;
        foreach (var link in caught)
        {
            var place = link.Position with { Y = last.Y };
            if (Vector3.Distance(place, last) is var far && far > InTow)
                place = last + (place - last) * (InTow / far);
            link.Position = place + Vector3.UnitY * Hangs;
            link.LookAt(last + Vector3.UnitY * Hangs);
            last = place;
        }
    }

    private void Catch(SceneObject link)
    {
        loose.Remove(link);
        caught.Add(link);
        link.LocalScale = new Vector3(Hangs);
        link.Children.First().Destroy();
        Rolling.Dust(link.Position);
        FightSounds.Tell("shield-breaks", Guest);
        ThirdCamera.instance.Alive()?.DoShake(caught.Count);
        Say("LinkCaught" + caught.Count, WordsSeconds);
    }

    /// <summary>So far past a link one has to run for him to come through it.</summary>
    private static Vector3 Past(Vector3 link, Vector3 from) =>
        BattleUtil.Flat(link - from) is var way && way.Length() > 0.1f ? Ground(link + Vector3.Normalize(way) * Further, 1, link) : link;
}
