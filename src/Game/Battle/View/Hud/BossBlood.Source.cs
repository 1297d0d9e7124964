using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// What takes from his bar without a blow of the player's own is seen where it happens: how much it was stands there, and flies into the bar, which leaps as it arrives.
public partial class BossBlood
{
    /// <summary>It is read first, below what it comes from, and is so much smaller as it arrives.</summary>
    private const float Stands = 0.2f, Flies = 0.35f, Small = 0.6f, Sinks = 0.4f;

    private const float Leaps = 1.1f, LeapSeconds = 0.2f;

    /// <summary>What goes on and on is told so often, and all of it.</summary>
    private const float Between = 0.16f;
    internal const float OfFriends = 0.5f;

    /// <summary>What flies there.</summary>
    public SceneObject? Spark;

    private readonly List<(SceneObject Spark, Vector3 From, float At)> sparks = [];
    private float toldAt = float.MinValue, untold;

    /// <param name="from">In the world.</param>
    /// <param name="lost">How much health.</param>
    /// <param name="every">No more often than that; what comes sooner is told with the next.</param>
    internal static void Feel(Vector3 from, float lost, float every = Between)
    {
        if (GameLibrary.bossBlood.Alive() is not { Spark: { } spark, taken: null } bar || !IsShown || lost <= 0)
            return;
        bar.untold += lost;
        if (Time.Seconds < bar.toldAt + every)
            return;
        var made = spark.Copy(bar.Object);
        made.Find<Label>("Amount").Text = FerrowUtil.Amount((long)bar.untold);
        (bar.toldAt, bar.untold) = (Time.Seconds, 0);
        bar.sparks.Add((made, from, Time.Seconds));
        bar.FlySparks();
        made.Active = true;
    }

    private void FlySparks()
    {
        if (FgShow.Alive()?.Fore.Alive() is not { } full)
            return;
        for (var i = sparks.Count - 1; i >= 0; i--)
        {
            var (spark, from, at) = sparks[i];
            var gone = Math.Clamp((Time.Seconds - at - Stands) / Flies, 0, 1);
            var end = full.Object.ToWorld(new Vector3(full.LocalStart + new Vector2(full.Width, full.Height / 2), 0));
            var begins = BattleUtil.WorldToScreenPoint(from - Vector3.UnitY * (Sinks * Math.Min(1, (Time.Seconds - at) / Stands)));
            spark.Position = Vector3.Lerp(begins, end, gone * gone) with { Z = Object.Position.Z };
            spark.LocalScale = new Vector3(Maths.Lerp(1, Small, gone));
            if (gone < 1)
                continue;
            sparks.RemoveAt(i);
            spark.Destroy();
            if (taken == null)
                GrowTween.Begin(goRoot!, new Vector3(Leaps), Vector3.One, LeapSeconds);
        }
    }
}
