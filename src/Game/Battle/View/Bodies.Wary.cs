using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// Friends see what comes. Whoever runs, flies or rolls at them finds them a step aside, in time. For the rules they stand where they stood.
public sealed partial class Bodies
{
    /// <summary>So many seconds ahead they see it, from such a pace on, up to so high over the ground; faster than that nothing is but what was put there.</summary>
    private const float Foresees = 0.6f, Rushes = 2.5f, OverHeads = 1.2f, Puts = 25;

    /// <summary>They leave it so much room, stay there for so long after it, and go no further aside than this.</summary>
    private const float PassesBy = 0.3f, StaysAside = 0.7f, MostAside = 2.2f;

    /// <summary>What rushes past just now: where it is, how fast it goes, and how far to each side it reaches.</summary>
    private readonly List<(Vector3 At, Vector3 Pace, float Room)> coming = [];

    private readonly List<ModelRenderer> around = [];
    private readonly Dictionary<ModelRenderer, Vector3> wasAt = [];
    private readonly Dictionary<ModelRenderer, (Vector3 Way, float Until)> wary = [];

    private void LookOut()
    {
        if (Time.Delta <= 0)
            return;
        coming.Clear();
        if (friends.Count < 2 || !CharacterManager.IsSteered)
        {
            wasAt.Clear();
            return;
        }

        ModelRenderer.FindNear(friends[0].Foot, ThingsNear, around);
        var swung = Guest?.GetComponent<Boss_AI>().Alive() is { Turn.GoesRound: > 0 } ? Guest.Object : null; // they duck under him
        around.RemoveAll(body => friends.Contains(body) || body.Object == swung || !IsInTheWay(body));
        foreach (var body in around)
        {
            if (wasAt.TryGetValue(body, out var before) && BattleUtil.Flat(body.Foot - before) / Time.Delta is var pace && pace.Length() is > Rushes and < Puts)
                coming.Add((body.Foot, pace, Math.Max(GirthOf(body), HalfOf(body))));
        }

        wasAt.Clear();
        foreach (var body in around)
            wasAt[body] = body.Foot;

        // Ordinary foes run about all the time, and friends fight them.
        static bool IsInTheWay(ModelRenderer body) =>
            body.IsActiveAndEnabled && body.CastsShadow && body.Presence >= 1 && body.Model.Alive() is { } looks && looks.Plain.High.Y * body.Object.LocalScale.Y > Knee && GirthOf(body) > LeastThing
            && body.GetComponent<Stuck>() == null && body.GetComponent<CharacterState>().Alive() is not { state: not Modestatus.Boss }
            && body.Foot.Y - (Navigation.Surface?.HeightAt(body.Foot) ?? body.Foot.Y) < OverHeads;
    }

    /// <summary>Where nothing runs into them.</summary>
    private Vector3 OutOfTheWay(ModelRenderer unit, Vector3 place)
    {
        if (friends.IndexOf(unit) <= 0)
            return place;
        var own = GirthOf(unit);
        foreach (var (at, pace, reaches) in coming)
        {
            var (way, room, ahead) = (BattleUtil.Flat(place - at), reaches + own + PassesBy, Vector3.Normalize(pace));
            var (far, side) = (Vector3.Dot(way, ahead), Vector3.Dot(way, Maths.RightOf(ahead)));
            if (far < -room || far > pace.Length() * Foresees + room || Math.Abs(side) >= room)
                continue;
            var aside = Maths.RightOf(ahead) * ((side < 0 ? -room : room) - side);
            if (Navigation.Surface?.Contains(place + aside) == false)
                aside = Maths.RightOf(ahead) * ((side < 0 ? room : -room) - side);
            if (aside.Length() > MostAside)
                continue;
            if (!wary.TryGetValue(unit, out var before) || before.Until < Time.Seconds)
                unit.Act(Dodges, isQuick: true);
            wary[unit] = (aside, Time.Seconds + StaysAside);
        }

        if (wary.TryGetValue(unit, out var steps) && Time.Seconds < steps.Until)
            place += steps.Way;
        return place;
    }
}
