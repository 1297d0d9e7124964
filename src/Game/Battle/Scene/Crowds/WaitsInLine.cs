using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They have all run into each other, and wait in line to be patched up. Whoever gives the first-aid box a push has it slide along the whole line, and everybody is next. Who strikes one of those who wait has them all push forward, until the first bumps into the box.</summary>
internal sealed class WaitsInLine : CrowdAct
{
    private const string Chest = "gw_047";
    private const float Larger = 1.4f, LargeBox = 1.5f, Gap = 0.72f, Hops = 0.05f, HopPace = 7;

    /// <summary>So fast it slides, so near it meets them, so far it goes on behind the last, and so long it lies there.</summary>
    private const float Slides = 6, Meets = 0.8f, Beyond = 0.8f, Lies = 1.8f, Aside = 0.5f;

    /// <summary>It leans back so far as it sets off, and rattles.</summary>
    private const float LeansBack = 0.05f, Rattles = 0.02f, RattlePace = 30;

    private const float SaysEvery = 2.4f, Costs = 0.7f;

    /// <summary>A push goes from one to the next in so long, and each leans on them so far.</summary>
    private const float Next = 0.09f, Leans = 0.09f, LeanSeconds = 0.25f;

    private readonly List<CharacterState> line = [];
    private CharacterState box = null!;
    private Vector3 middle, way;
    private float gone;
    private bool hasStopped;
    private float shovedAt = float.MaxValue;
    private int shoved;

    protected override SceneObject? Goal => Beside(box);

    /// <summary>Whoever stands at one of them strikes that one: it does as well.</summary>
    public override CharacterState? Named => IsGettingEven ? base.Named : Beckons != null && CharacterManager.Steered is { } hero && !line.Exists(one => one.IsStanding() && BattleUtil.ReachPos(one, hero, hero.AttackRange + GameLibrary.GetExtendDis(one))) ? box : null;

    protected override string Tip => "PushTheBox";

    protected override int Least => 3;

    private float Half => line.Count * Gap / 2;

    protected override void Begin()
    {
        box = Crowd.FirstOrDefault(static one => one.GetMobaName() == Chest) ?? Crowd[0];
        line.AddRange(Crowd.Where(one => one != box));
        (middle, way) = RowAt(Half, isNear: true);
        Grow(line, Larger);
        Grow([box], LargeBox);
        Put(box, middle - way * Half);
        for (var n = 0; n < line.Count; n++)
            Put(line[n], middle + way * ((n + 1) * Gap - Half));
    }

    protected override void Play(CharacterState hero)
    {
        if (!box.IsStanding())
        {
            End();
            return;
        }

        Station(box, middle - way * Half);
        box.pm?.RotateTo(middle);
        line.RemoveAll(static one => !one.IsStanding());
        for (var n = 0; n < line.Count; n++)
        {
            Station(line[n], middle + way * ((n + 1) * Gap - Half));
            line[n].pm?.RotateTo(box.Object.Position);
            var share = (Time.Seconds - shovedAt - (shoved - n) * Next) / LeanSeconds;
            line[n].Lean(-way, share is > 0 and < 1 ? Leans * MathF.Sin(share * MathF.PI) : 0, Hops * Math.Max(0, MathF.Sin(Time.Seconds * HopPace + n)));
        }

        if (Since >= Reads && Time.Seconds > shovedAt + (shoved + 1) * Next)
        {
            Struck(box, hero);
            return;
        }

        if (!Speaks(SaysEvery))
            return;
        if (Spoken % 2 == 0)
            Say(line[0], "HurtsToFly", SaysEvery);
        else
            Say(box, "NextPlease", 1.5f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (one == box)
        {
            Decide((line.Count * Gap + Beyond) / Slides + Lies);
            box.Keeps = 1; // it is on its way, and no further blow sends it off that
            hero.Does("pushes", box.Object);
            FightSounds.Tell("rush", box);
            Rolling.Dust(box.Object.Position);
            ThirdCamera.Shake(1);
            Say(box, "NextNextNext");
        }
        else if (shovedAt == float.MaxValue && line.Contains(one))
        {
            (shovedAt, shoved) = (Time.Seconds, line.IndexOf(one));
            FightSounds.Tell("bump", one);
            Say(one, "ThereIsALine");
        }
    }

    protected override void GoOn(CharacterState hero)
    {
        if (hasStopped || !box.IsStanding())
            return;
        var step = Slides * Time.Delta;
        gone += step;
        Station(box, box.Object.Position + way);
        box.pm?.FastMove(way * step, false);
        var far = line.Count * Gap + Beyond;
        box.Lean(-way, LeansBack + Rattles * MathF.Sin(Time.Seconds * RattlePace));
        for (var n = 0; n < line.Count; n++)
        {
            var one = line[n];
            if (!one.IsStanding() || !Crowd.Contains(one) || (n + 1) * Gap > gone + Meets)
                continue;
            line[n] = null!;
            LetGo(one);
            Rolling.Strike(one, hero, Rolling.Bowled, one.Object.Position - way * Aside + Maths.RightOf(way) * (n % 2 == 0 ? Aside : -Aside));
        }

        if (gone < far)
            return;
        hasStopped = true;
        Daze(box, hero, Costs);
        Toppled.Begin(box, way, Lies);
        Say(box, "IsThereADoctor", 2.5f);
    }

    /// <summary>It has had enough patients for today, and stays where it lies.</summary>
    protected override void Finish(CharacterState hero)
    {
        if (box.IsStanding())
            Calm(box, hero);
        base.Finish(hero);
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            one.Lean(way, 0);
    }
}
