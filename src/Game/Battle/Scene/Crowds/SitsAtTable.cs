using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Guests sit at a laid table and have waited for an hour. Before it stands the tea trolley: whoever runs into that sends it down the whole table, and dinner leaves with everybody.</summary>
internal sealed class SitsAtTable : CrowdAct
{
    private const float Gap = 0.85f, Aside = 0.62f, FromTrolley = 1.5f, SaysEvery = 4;

    /// <summary>It has set out, and so long it takes until everybody has got off.</summary>
    private const float Moved = 0.15f, Leaves = 2.6f;

    private const float Length = 3.9f, StaysFor = 0.25f;

    private SceneObject table = null!;
    private SceneObject? trolley;
    private Vector3 from, way;

    protected override SceneObject? Goal => trolley.Alive() ?? base.Goal;

    protected override string Tip => "DinnerLeaves";

    protected override int Least => 3;

    protected override void Begin()
    {
        trolley = Toy?.Object;
        var middle = Middle;
        from = trolley.Alive()?.Position ?? middle - Ahead * (FromTrolley + Length / 2);
        way = Way(from, middle, Ahead);
        table = Show("low_table", from + way * (FromTrolley + Length / 2));
        table.LookAt(table.Position + way);
    }

    protected override void Play(CharacterState hero)
    {
        if (trolley != null && !BattleUtil.ReachPos(trolley.Position, from, Moved))
        {
            Decide(Leaves);
            foreach (var one in Crowd.ToArray())
            {
                LetGo(one);
                one.Keeps = StaysFor; // one sees all of them go first
            }

            return;
        }

        for (var n = 0; n < Crowd.Count; n++)
        {
            var seat = from + way * (FromTrolley + (n / 2 + 0.5f) * Gap);
            Station(Crowd[n], seat + Maths.RightOf(way) * (n % 2 == 0 ? Aside : -Aside));
            Crowd[n].pm?.RotateTo(seat);
        }

        if (Speaks(SaysEvery))
            Say(Crowd[^1], "WaiterPlease");
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        // Whoever is struck has finished; the others eat on.
        LetGo(one);
        Toppled.Begin(one, Way(hero.Object.Position, one.Object.Position, way), 1.5f);
        if (Speaks(1.5f))
            Say(one, "HeroInMySoup", 2.5f);
    }

    protected override void GoOn(CharacterState hero)
    {
        if (trolley != null)
            table.Position += (trolley.Position - from) with { Y = 0 };
        from = trolley.Alive()?.Position ?? from;
    }

    protected override void Finish(CharacterState hero)
    {
        Say(Crowd.Count > 0 ? Crowd[0] : null, "SeparateBills", 2.5f);
        End();
    }
}
