using System.Globalization;
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>All that there is to read in a fight: what, where, from when to when, and whose head or which marked ground it lay on. The times are those in the names of a film's pictures.</summary>
internal sealed class WordCount
{
    /// <summary>Half of what a small body takes of the picture, and what is worth telling.</summary>
    private const float HalfBody = 24, Worth = 0.2f;

    private readonly Dictionary<string, Reading> reads = [];
    private float lookedAt;

    /// <summary>Time passes.</summary>
    public void Look()
    {
        var (passed, now) = (Time.RealSeconds - lookedAt, new List<(string Place, string Text, Widget Plate)>());
        lookedAt = Time.RealSeconds;
        foreach (var line in World.FindComponents<DeedLine>())
            now.Add((ScreenSpace.FromWorld(line.plate.Object.Position).Y > Input.ScreenHeight / 2f ? "to do, above" : "to do", line.words.Text, line.plate));
        foreach (var line in World.FindComponents<FightWords>())
            now.Add(("to know", line.words.Text, line.plate));
        foreach (var line in World.FindComponents<FightBubble>())
            now.Add(("said", line.words.Text, line.plate));
        now.RemoveAll(static line => !line.Plate.Object.ActiveInTree);
        foreach (var (place, text, plate) in now)
        {
            if (reads.TryGetValue(place, out var last) && last.Text != text)
                Tell(place);
            if (!reads.TryGetValue(place, out var read))
                reads.Add(place, read = new Reading(text, Time.RealSeconds));
            foreach (var thing in Under(plate))
                read.Over[thing] = read.Over.GetValueOrDefault(thing) + passed;
        }

        foreach (var place in reads.Keys.Where(place => !now.Exists(line => line.Place == place)).ToArray())
            Tell(place);
    }

    private void Tell(string place)
    {
        if (!reads.Remove(place, out var read))
            return;
        var over = string.Join(", ", read.Over.Where(static one => one.Value > Worth).Select(static one => string.Create(CultureInfo.InvariantCulture, $"{one.Key} {one.Value:0.0} s")));
        Console.WriteLine(string.Create(CultureInfo.InvariantCulture, $"{(int)(read.Since * 100):000000} {place} {Time.RealSeconds - read.Since:0.0} s: {read.Text.ReplaceLineEndings(" ")}{(over == "" ? "" : $" [over {over}]")}"));
    }

    private static IEnumerable<string> Under(Widget plate)
    {
        if (Camera.Main is not { } camera)
            yield break;
        var corners = new Vector3[4];
        plate.WorldCorners(corners);
        var places = corners.Select(static corner => ScreenSpace.FromWorld(corner)).ToArray();
        var (low, high) = (places.Aggregate(Vector2.Min), places.Aggregate(Vector2.Max));
        if (low.X < 0 || low.Y < 0 || high.X > Input.ScreenWidth || high.Y > Input.ScreenHeight)
            yield return "the edge";
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is { } boss && IsOn(boss))
            yield return "the guest's face";
        if (CharacterManager.playerCS.Alive() is { } hero && IsOn(hero))
            yield return "the hero's face";
        if (EffectBossWarn.Shown.Any(mark => mark.IsSeen && CharacterManager.playerCS.Alive() is { } one && mark.Threatens(one) && Holds(camera.ToScreen(mark.Middle.From), 0)))
            yield return "marked ground";

        bool IsOn(CharacterState one) => one.GetComponent<ModelRenderer>() is { Object.ActiveInTree: true } body && Holds(camera.ToScreen(body.Eyes.At), HalfBody / 2);

        bool Holds(Vector3 at, float half) => at.X + half > low.X && at.X - half < high.X && at.Y + half > low.Y && at.Y - half < high.Y;
    }

    private sealed record Reading(string Text, float Since)
    {
        public Dictionary<string, float> Over { get; } = [];
    }
}
