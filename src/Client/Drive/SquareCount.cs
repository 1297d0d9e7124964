using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>For how long people in town are seen standing in each other, and who stands where nobody can: in a lamp, a bench or a wall.</summary>
internal sealed class SquareCount
{
    /// <summary>Who is nearer to somebody than this share of both bodies stands in them, and who stands for good with more than this share of their own over the edge of the ground in a thing.</summary>
    private const float In = 0.75f, Share = 0.5f, Sight = 12;

    private readonly Dictionary<string, float> within = [];
    private readonly List<ModelRenderer> near = [];

    public void Look()
    {
        if (CharacterManager.playerCS.Alive() is not { } hero)
            return;
        ModelRenderer.FindNear(hero.Object.Position, Sight, near);
        near.RemoveAll(static body => !IsSomebody(body));
        foreach (var (i, body) in near.Index())
        {
            if (body.GetComponent<NPCMotion>() != null && Navigation.Surface is { } ground && ground.Off(new(body.Foot.X, body.Foot.Z)) > -Bodies.GirthOf(body) * Share)
                Count($"{Name(body)} in a thing");
            foreach (var other in near.Take(i))
            {
                if (BattleUtil.Flat(other.Foot - body.Foot).Length() < (Bodies.GirthOf(other) + Bodies.GirthOf(body)) * In)
                    Count(string.Join(" in ", new[] { Name(body), Name(other) }.Order(StringComparer.Ordinal)));
            }
        }
    }

    private static bool IsSomebody(ModelRenderer body) =>
        body is { IsActiveAndEnabled: true, Presence: > 0.5f } && (body.GetComponent<CharacterState>() != null || body.GetComponent<NPCMotion>() != null);

    private static string Name(ModelRenderer body) => body.Object.Tag == "Player" ? "hero" : $"{body.Object.Name} ({body.Model.Alive()?.Name})";

    private void Count(string what) => within[what] = within.GetValueOrDefault(what) + Time.Delta;

    public override string ToString() => within.Count == 0 ? "nobody stands in anybody" : string.Join('\n', within.OrderByDescending(static one => one.Value).Select(static one => $"{one.Value:0.0} s {one.Key}"));
}
