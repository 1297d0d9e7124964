using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Ants carry off a melon, all of them under it, and nobody knows who steers. Whoever trips one up has it come down on the others; even then they don't let go.</summary>
/// <param name="load">What they carry; its middle is its origin.</param>
internal sealed class CarriesAMelon(string load = "great_melon", float size = 1.25f) : CrowdAct
{
    /// <summary>They stand in rows of three, and go to and fro.</summary>
    private const int Row = 3;
    private const float Larger = 1.33f, Gap = 0.56f, Sway = 1.3f, Pace = 0.8f, Follows = 5;

    private const float Held = 0.8f, Rocks = 7, RockPace = 8, Bob = 0.05f, FallSeconds = 0.22f, Lies = 2.3f;
    private const float RollsAway = 5, RollSeconds = 1.5f, SaysEvery = 4.5f, Costs = 0.75f;

    private SceneObject melon = null!;
    private Vector3 middle, ahead, way;
    private float thick;

    public override float RoomAbove => 2;

    protected override string Tip => "TripOneUp";

    protected override int Least => Row;

    protected override void Begin()
    {
        (middle, ahead, way) = (Nearer, Ahead, Maths.RightOf(Ahead));
        Grow(Crowd, Larger);
        for (var n = 0; n < Crowd.Count; n++)
            Put(Crowd[n], middle + InRanks(n, Row, Gap, ahead));
        melon = Show(load, middle, size);
        thick = ThirdCamera.HeightOf(melon);
        melon.Position += Vector3.UnitY * (thick + Top);
        melon.LookAt(melon.Position + ahead);
    }

    /// <summary>So high they hold it.</summary>
    private float Top => Crowd.Count == 0 ? 0 : Held * Crowd.Max(static one => ThirdCamera.HeightOf(one.Object));

    protected override void Play(CharacterState hero)
    {
        var at = middle + way * (Sway * MathF.Sin(Time.Seconds * Pace));
        for (var n = 0; n < Crowd.Count; n++)
            Station(Crowd[n], at + InRanks(n, Row, Gap, ahead));
        var under = Crowd.Aggregate(Vector3.Zero, static (sum, one) => sum + ThirdCamera.FootOf(one.Object)) / Crowd.Count;
        melon.Position = Vector3.Lerp(melon.Position, under + Vector3.UnitY * (thick + Top + Bob * MathF.Sin(Time.Seconds * RockPace * 2)), Math.Min(1, Follows * Time.Delta));
        melon.LocalAngles = melon.LocalAngles with { Z = Rocks * MathF.Sin(Time.Seconds * RockPace) };
        if (!Speaks(SaysEvery))
            return;
        Say(Crowd[0], "WhoSteers", 1.6f, melon);
        Answer(Crowd[^1], "YouSteer", 1.6f, melon);
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        Decide(FallSeconds + Lies);
        var place = melon.Position with { Y = one.Object.Position.Y + thick };
        Tossed.Begin(melon, () => place, 0, FallSeconds, 0, () => Land(one, hero));
    }

    private void Land(CharacterState one, CharacterState hero)
    {
        ThirdCamera.Shake(2);
        Rolling.Dust(melon.Position - Vector3.UnitY * thick);
        FightSounds.Tell("bowled", one);
        foreach (var other in Crowd.ToArray())
        {
            Daze(other, hero, Costs);
            Squashed.Begin(other, Lies);
        }

        Say(Crowd.Count > 0 ? Crowd[^1] : null, "UnderTheMelon", 2.5f);
        var away = melon.Position + way * RollsAway;
        Tossed.Begin(melon, () => away, 0, RollSeconds, 1, () => melon.Destroy());
    }
}
