using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Crabs stand on each other's shoulders, two in one coat, and hope to pass for gentlemen. Whoever knocks at a coat has both of them tumble out.</summary>
internal sealed class WearsOneCoat : CrowdAct
{
    private const float Gap = 1.5f, Stroll = 0.5f, StrollPace = 0.9f, Sways = 7, SwayPace = 3.5f, Lifted = 0.2f;
    private const float Apart = 0.3f, FliesHigh = 0.9f, FliesSeconds = 0.7f, Far = 1.6f, LiesSeconds = 2.5f, Between = 0.6f, SaysEvery = 3.5f, Answers = 0.9f;

    private readonly List<(CharacterState Legs, CharacterState Head, SceneObject Coat)> gentlemen = [];
    private Vector3 middle, way;
    private float nextAt;
    private int coats;

    protected override SceneObject? Goal => Beside(Nearest(gentlemen.Select(static one => one.Legs)));

    protected override string Tip => "KnockAtTheCoat";

    public override (float Done, int All) Progress => (coats - gentlemen.Count, coats);

    protected override void Begin()
    {
        middle = Middle;
        way = Maths.RightOf(Ahead);
        for (var n = 0; n + 1 < Crowd.Count; n += 2)
        {
            gentlemen.Add((Crowd[n], Crowd[n + 1], Show("long_coat", Crowd[n].Object.Position)));
            Hide(Crowd[n + 1], true);
        }

        coats = gentlemen.Count;
        if (Crowd.Count % 2 == 1)
            LetGo(Crowd[^1]);
    }

    protected override void Play(CharacterState hero)
    {
        if (gentlemen.Count == 0)
        {
            End();
            return;
        }

        for (var n = 0; n < gentlemen.Count; n++)
        {
            var (legs, head, coat) = gentlemen[n];
            var place = middle + way * ((n - (gentlemen.Count - 1) / 2f) * Gap + Stroll * MathF.Sin(Time.Seconds * StrollPace + n));
            Station(legs, place);
            Station(head, place);
            legs.pm?.RotateTo(hero.Object.Position);
            coat.Position = ThirdCamera.FootOf(legs.Object) + Vector3.UnitY * Lifted;
            coat.LookAt(coat.Position + BattleUtil.Flat(hero.Object.Position - coat.Position));
            coat.LocalAngles = coat.LocalAngles with { Z = Sways * MathF.Sin(Time.Seconds * SwayPace + n * 2) };
        }

        if (Speaks(SaysEvery))
            Say(gentlemen[Spoken % gentlemen.Count].Legs, Spoken == 0 ? "OneAdult" : "NeverSeenHim");
    }

    protected override void Struck(CharacterState one, CharacterState hero)
    {
        var n = gentlemen.FindIndex(other => other.Legs == one);
        // One coat after the other, however wide the blow: each of them is a joke.
        if (n < 0 || Time.Seconds < nextAt)
            return;
        nextAt = Time.Seconds + Between;
        var (legs, head, coat) = gentlemen[n];
        gentlemen.RemoveAt(n);
        var place = legs.Object.Position;
        Drop(coat, place - Ahead * Far);
        Reveal(head, place);
        foreach (var (crab, side) in new[] { (legs, way), (head, -way) })
        {
            LetGo(crab);
            Rolling.Strike(crab, hero, Rolling.Bowled, crab.Object.Position - side - Ahead * Apart);
        }

        FightSounds.Tell("open", one);
        ThirdCamera.instance.Alive()?.DoShake(1);
        Say(head, "StandStill", 2);
        // The others have a word for it, but not at once.
        SpeakSoon(SaysEvery, Answers);
    }

    protected override void OnEnd()
    {
        foreach (var (legs, head, coat) in gentlemen)
        {
            if (head != null)
                Reveal(head, head.Object.Position);
            Drop(coat, coat.Position);
        }

        gentlemen.Clear();
    }

    private void Drop(SceneObject coat, Vector3 place)
    {
        Tossed.Begin(coat, () => place, FliesHigh, FliesSeconds, 0.75f);
        Leave(coat, FliesSeconds + LiesSeconds);
    }

    private static void Reveal(CharacterState head, Vector3 place)
    {
        Hide(head, false);
        if (Navigation.Nearest(place, out var ground, 1))
            head.Object.Position = ground;
        foreach (var skin in head.GetSkins())
            skin.Alive()?.Emerge();
    }
}
