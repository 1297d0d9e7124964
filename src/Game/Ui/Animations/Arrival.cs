using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Lets things arrive one after another: each jumps up in its place, on a note of the sound that rewards have.</summary>
internal sealed class Arrival : Component
{
    /// <summary>The time between two notes.</summary>
    private const float Pause = 0.085f;
    private const float Seconds = 0.25f;
    private const float Smallest = 0.01f;
    private const float Overshoot = 1.7f;

    private SceneObject[] things = [];
    private Vector3[] places = [];
    private Vector3? source;
    private float passed;

    /// <summary>Begins with everything hidden. The list keeps what it needs for it.</summary>
    /// <param name="source">Where in the world they come from; without it they jump up in their places.</param>
    public static void Play(SceneObject list, IEnumerable<SceneObject>? things, Vector3? source = null)
    {
        var arrival = list.GetOrAddComponent<Arrival>();
        arrival.OnDisabled(); // whoever still flies is in their place before it is noted
        (arrival.things, arrival.passed, arrival.Enabled) = ([.. things ?? []], 0, true);
        arrival.source = source;
        arrival.places = [.. arrival.things.Select(static thing => thing.LocalPosition)];
        arrival.Show();
        if (arrival.things.Length > 0)
            AudioController.Instance.PlayUISound("reward", false, true);
    }

    protected override void OnFrame()
    {
        passed += Time.RealDelta;
        Show();
        if (passed > things.Length * Pause + Seconds)
            Enabled = false;
    }

    protected override void OnDisabled()
    {
        passed = float.MaxValue;
        Show();
    }

    private void Show()
    {
        for (var i = 0; i < things.Length; i++)
        {
            if (things[i] == null)
                continue;
            var share = (passed - i * Pause) / Seconds;
            things[i].LocalScale = Vector3.One * SizeAt(share);
            if (source is { } from)
                things[i].LocalPosition = Vector3.Lerp(things[i].Parent!.ToLocal(from), places[i], SizeAt(share));
        }
    }

    /// <summary>Grows a little too large, then settles.</summary>
    private static float SizeAt(float share)
    {
        var left = Math.Clamp(share, 0, 1) - 1;
        return Math.Max(Smallest, 1 + (Overshoot + 1) * left * left * left + Overshoot * left * left);
    }
}
