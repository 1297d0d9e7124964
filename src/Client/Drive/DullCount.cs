using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>The stretches before a guest comes in which a held blow is all that is asked for: no red ground at the hero's feet, no place to go to, nothing to push, no skill to learn.</summary>
internal sealed class DullCount
{
    /// <summary>Longer ones are told of; a foe within so many paces is there to be fought.</summary>
    private const float Long = 4, Near = 5;

    private readonly List<(float From, float Long, float Walked)> stretches = [];
    private float from = Time.Seconds, seenAt = Time.Seconds, walked, all, dull;

    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        var passed = Time.Seconds - seenAt;
        seenAt = Time.Seconds;
        if (scene.HasGuestCome || UIFubenTaskDialogue.IsOpen || scene.AsksForMore)
        {
            End();
            all += scene.HasGuestCome ? 0 : passed;
            return;
        }

        (all, dull) = (all + passed, dull + passed);
        if (!scene.enemy.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(foe, hero, Near)))
            walked += passed;
    }

    /// <param name="start">When the fight began.</param>
    public string Tell(float start)
    {
        End();
        return string.Create(CultureInfo.InvariantCulture, $"nothing but blows asked for {dull:0} of {all:0} s before the guest")
            + string.Concat(stretches.Select(time => string.Create(CultureInfo.InvariantCulture, $", {time.Long:0.0} s from {time.From - start:0} s on ({time.Walked:0} on the way)")));
    }

    private void End()
    {
        if (seenAt - from > Long)
            stretches.Add((from, seenAt - from, walked));
        (from, walked) = (seenAt, 0);
    }
}
