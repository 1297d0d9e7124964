using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>They have all run into each other, and wait in line to be patched up. Whoever gives the first-aid box a push has it slide along the whole line, and everybody is next.</summary>
internal sealed class WaitsInLine : CrowdAct
{
    private const string Chest = "gw_047";
    private const float Reads = 1, Gap = 0.66f, Hops = 0.05f, HopPace = 7;

    /// <summary>So fast it slides, so near it meets them, so far it goes on behind the last, and so long it lies there.</summary>
    private const float Slides = 6, Meets = 0.8f, Beyond = 0.8f, Spins = 1.6f, Lies = 2.4f, Aside = 0.5f;

    private const float SaysEvery = 2.4f;

    private readonly List<CharacterState> line = [];
    private CharacterState box = null!;
    private Vector3 middle, way;
    private float pushedAt = float.MaxValue, stopsAt = float.MaxValue, gone, saidAt;
    private int said;

    public override SceneObject? Beckons => IsSeen && !IsDecided ? Beside(box) : null;

    protected override bool IsDecided => pushedAt < float.MaxValue;

    protected override string Tip => "PushTheBox";

    protected override int Least => 3;

    private float Half => line.Count * Gap / 2;

    protected override void Begin()
    {
        box = Crowd.FirstOrDefault(static one => one.GetMobaName() == Chest) ?? Crowd[0];
        line.AddRange(Crowd.Where(one => one != box));
        (middle, way) = RowAt(Half);
    }

    protected override void Play(CharacterState hero)
    {
        if (box == null || box.isDie)
        {
            End();
            return;
        }

        if (IsDecided)
        {
            Slide(hero);
            return;
        }

        Station(box, middle - way * Half);
        box.pm?.RotateTo(middle);
        line.RemoveAll(static one => one == null || one.isDie);
        for (var n = 0; n < line.Count; n++)
        {
            Station(line[n], middle + way * ((n + 1) * Gap - Half));
            line[n].pm?.RotateTo(box.Object.Position);
            Lean(line[n], way, 0.0005f, Hops * Math.Max(0, MathF.Sin(Time.Seconds * HopPace + n)));
        }

        if (Since < Reads / 2 || Time.Seconds < saidAt + SaysEvery)
            return;
        saidAt = Time.Seconds;
        if (said++ % 2 == 0)
            Say(line[0], "HurtsToFly", SaysEvery);
        else
            Say(box, "NextPlease", 1.5f);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        if (IsDecided || Since < Reads)
            return;
        if (one == box)
        {
            pushedAt = Time.Seconds;
            FightSounds.Tell("rush", box);
            ThirdCamera.instance.Alive()?.DoShake(1);
            Say(box, "NextNextNext");
        }
        else if (Time.Seconds > saidAt + 1)
        {
            saidAt = Time.Seconds;
            Say(one, "ThereIsALine");
        }
    }

    protected override void OnEnd()
    {
        foreach (var one in Crowd)
            Lean(one, way, 0);
    }

    private void Slide(CharacterState hero)
    {
        if (stopsAt < float.MaxValue)
        {
            if (Time.Seconds > stopsAt + Lies)
                End();
            return;
        }

        var step = Slides * Time.Delta;
        gone += step;
        Station(box, box.Object.Position + way);
        box.pm?.FastMove(way * step, false);
        var far = line.Count * Gap + Beyond;
        foreach (var skin in box.GetSkins())
            skin.Alive()?.Roll(way, Spins * gone / Math.Max(1, far) + 0.0005f, ThirdCamera.HeightOf(box.Object) / 2, 0.1f);
        for (var n = 0; n < line.Count; n++)
        {
            var one = line[n];
            if (one == null || one.isDie || !Crowd.Contains(one) || (n + 1) * Gap > gone + Meets)
                continue;
            line[n] = null!;
            LetGo(one);
            Rolling.Strike(one, hero, Rolling.Bowled, one.Object.Position - way * Aside + Maths.RightOf(way) * (n % 2 == 0 ? Aside : -Aside));
        }

        if (gone < far)
            return;
        stopsAt = Time.Seconds;
        Daze(box, hero);
        Toppled.Begin(box, way, Lies);
        Say(box, "IsThereADoctor", 2.5f);
    }
}
