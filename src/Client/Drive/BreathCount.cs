using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>How long whoever steers is free to strike a guest between two of his reds: they stand on their feet, nothing of his is red, and he is there to be struck. Which of these moments were too short, and what stood there to do.</summary>
internal sealed class BreathCount
{
    /// <summary>Two blows, for somebody who needs a moment to see it. What comes again so soon belongs to the same red.</summary>
    private const float TwoBlows = 1.3f, SameRed = 0.25f;

    private readonly List<(float Free, float At, string What)> breaths = [];
    private float free, clear;
    private string does = "", order = "";
    private bool isRed = true;

    /// <summary>Once a frame.</summary>
    public void Look(CharacterState hero)
    {
        if (GameLibrary.bossBlood.Alive()?.Boss.Alive() is not { isDie: false } guest || guest.GetComponent<Boss_AI>() is not { } mind || GameLibrary.isBossChuChang || UIFubenTaskDialogue.IsOpen)
        {
            (free, clear, isRed) = (0, 0, false);
            return;
        }

        var wasRed = isRed;
        isRed = EffectBossWarn.Shown.Any(mark => mark.IsSeen && mark.Threatens(hero) && mark.IsOfBoss);
        if (isRed)
        {
            if (!wasRed && clear > SameRed && does != "")
                breaths.Add((free, Time.RealSeconds, $"{does} > {mind.Does}{(order == "" ? "" : $" \"{order}\"")}"));
            (free, clear, does) = (0, 0, mind.Does);
            return;
        }

        clear += Time.Delta;
        if (GameLibrary.CanControlSwitch(hero.pm) && SceneBaseManager.GuestBeyondBlows(hero) == null)
            free += Time.Delta;
        order = World.FindComponents<DeedLine>().Where(static line => line.plate.Object.ActiveInTree && line.plate.Alpha > 0.1f).Select(static line => line.words.Text.ReplaceLineEndings(" ")).FirstOrDefault("");
    }

    public override string ToString()
    {
        var few = breaths.Where(static one => one.Free < TwoBlows).ToArray();
        return string.Create(CultureInfo.InvariantCulture, $"between two of his reds {(breaths.Count == 0 ? 0 : breaths.Select(static one => one.Free).Order().ElementAt(breaths.Count / 2)):0.0} s to strike in the middle of {breaths.Count}, too short {few.Length}")
            + string.Concat(few.Select(static one => string.Create(CultureInfo.InvariantCulture, $" ({one.Free:0.0} s at {(int)(one.At * 100):000000}: {one.What})")));
    }
}
