using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>The stretches in which whoever steers has an empty road before them: nobody in the picture but friends, and nothing to go for.</summary>
internal sealed class RoadCount
{
    /// <summary>Longer ones are told of.</summary>
    private const float Long = 2;

    private readonly List<(float From, float Long, bool IsLast)> stretches = [];
    private float from = Time.Seconds, seenAt = Time.Seconds;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        seenAt = Time.Seconds;
        if (scene is not SceneDungeons || !scene.IsRoadEmpty || scene.LostNearby(hero.Object.Position) != null)
            End();
    }

    /// <param name="start">When the fight began.</param>
    public string Tell(float start)
    {
        End();
        return "empty road " + (stretches.Count == 0 ? "never" : string.Join(", ", stretches.Select(time => string.Create(CultureInfo.InvariantCulture, $"{time.Long:0.0} s from {time.From - start:0} s on{(time.IsLast ? " before the guest" : "")}"))));
    }

    private void End()
    {
        if (seenAt - from > Long)
            stretches.Add((from, seenAt - from, GameLibrary.isBossChuChang));
        from = seenAt;
    }
}
