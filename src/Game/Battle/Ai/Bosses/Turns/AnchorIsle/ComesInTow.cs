using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>He holds on to whoever steers, by a chain, and comes along on his heels, leaning back, wherever they run. Whoever holds on to him comes along, too, one behind the other.</summary>
internal abstract class ComesInTow(Boss_AI mind, CharacterState guest, BossActNode act) : Riddle(mind, guest, act)
{
    protected const string LinkModel = "loose_link", Ring = "ring_gold";
    private const int Chained = 7;

    /// <summary>The chain between him and the hero, how much of his way he keeps in a second, how far he gets in one at most, and how far he leans back: one sees all of him.</summary>
    private const float Length = 1.7f, Keeps = 0.35f, Fastest = 9, LeansBack = 0.09f;

    /// <summary>His heels rattle over the ground: how far that rocks him at his fastest, how often in a second, and how often they raise dust.</summary>
    private const float Rattles = 0.036f, Often = 2.8f, Dusty = 0.22f, Drags = 0.25f;

    /// <summary>Links as they hang on to him, and in the chain.</summary>
    protected const float Hangs = 0.5f;
    protected const float Hand = 0.7f;
    private const float Small = 0.22f, InTow = 0.85f, Sags = 0.35f, Joins = 14;

    /// <summary>Links and people behind him.</summary>
    protected readonly List<SceneObject> line = [];
    private readonly List<SceneObject> chain = [];
    private Vector3 before;
    private float dustAt;

    public override void Begin()
    {
        base.Begin();
        Mind.PutUp(before = Guest.Object.Position);
        for (var n = 0; n < Chained; n++)
            chain.Add(Show(LinkModel, before, Small));
    }

    public override void End()
    {
        base.End();
        LetGo();
        Mind.Move(Ground(Guest.Object.Position, 2, Middle));
    }

    protected void Tow(Vector3 hero)
    {
        Follow(hero);
        Draw(hero);
        var last = Guest.Object.Position;
        foreach (var one in line)
        {
            var place = one.Position with { Y = last.Y };
            if (Vector3.Distance(place, last) is var far && far > InTow)
                place = last + (place - last) * (InTow / far);
            Put(one, place, last);
            last = place;
        }
    }

    /// <summary>Somebody who holds on comes there, and looks at the next one.</summary>
    protected static void Put(SceneObject one, Vector3 place, Vector3 next)
    {
        if (one.GetComponent<CharacterState>().Alive() is not { } friend)
        {
            one.Position = place + Vector3.UnitY * Hangs;
            one.LookAt(next with { Y = one.Position.Y });
            return;
        }

        one.Position = Ground(Vector3.Lerp(one.Position, place, Math.Min(1, Joins * Time.FixedDelta)), 1, one.Position); // nothing that stands about holds them up
        if (friend == CharacterManager.Steered)
            return;
        one.LookAt(next with { Y = one.Position.Y });
        if (one.GetComponent<ModelRenderer>() is { IsActing: false } body)
            body.Act("span");
    }

    protected void LetGo()
    {
        chain.ForEach(static link => link.Destroy());
        chain.Clear();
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
        var pace = Math.Min(1, Vector3.Distance(Guest.Object.Position, here) / (Fastest * Drags * Time.FixedDelta));
        Mind.Lie(way, LeansBack + Rattles * pace * MathF.Sin(Since * Often * MathF.Tau));
        if (pace < 1 || Since < dustAt)
            return;
        dustAt = Since + Dusty;
        Rolling.Dust(Guest.Object.Position);
    }

    /// <summary>The chain between their hands.</summary>
    private void Draw(Vector3 hero)
    {
        var (from, to) = (Guest.Object.Position + Vector3.UnitY * Hand / 2, hero + Vector3.UnitY * Hand);
        for (var n = 0; n < chain.Count; n++)
        {
            var share = (n + 0.5f) / Chained;
            chain[n].Position = Maths.Arc(from, to, -Sags * Math.Max(0, 1 - Vector3.Distance(from, to) / Length), share);
            chain[n].LookAt(to);
            chain[n].Angles += new Vector3(0, 0, n % 2 * 90);
        }
    }
}
