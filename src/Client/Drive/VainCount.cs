using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>When the player went on striking and nobody lost anything by it, nor left: the one thing that nobody forgives a fight.</summary>
internal sealed class VainCount
{
    /// <summary>So many blows for at least so many seconds, of which less than this share of anybody's health came.</summary>
    private const int Blows = 3;
    private const float Long = 2, Moves = 0.003f, Pause = 1.5f, Together = 0.1f;

    private readonly List<string> stretches = [];
    private readonly Dictionary<CharacterState, float> shares = [];
    private float from, last, all;
    private int blows, skills;
    private string? at;

    /// <summary>Once a frame.</summary>
    public void Look(SceneBaseManager scene)
    {
        foreach (var foe in scene.enemy.Where(static foe => foe != null && foe.state is Modestatus.Monster or Modestatus.Boss))
        {
            var now = foe.isDie || foe.GetComponent<FliesOff>() is { Enabled: true } ? 0 : foe.hpPercent;
            if (shares.TryAdd(foe, now))
                foe.OnBeAttack += by => Note(scene, foe, by);
            if (shares[foe] - now >= Moves)
                End();
            if (shares[foe] - now >= Moves || now > shares[foe])
                shares[foe] = now;
        }
    }

    /// <param name="start">When the fight began.</param>
    public string Tell(float start)
    {
        End();
        return stretches.Count == 0 ? "no blow was in vain" : string.Create(CultureInfo.InvariantCulture, $"struck in vain for {all:0} s: {string.Join(", ", stretches)} (the fight began at {start:0})");
    }

    private void End()
    {
        if (blows >= Blows && last - from >= Long)
        {
            all += last - from;
            stretches.Add(string.Create(CultureInfo.InvariantCulture, $"{last - from:0.0} s from {from:0} on at {at}{(skills > 0 ? $" with {skills} skills" : "")}"));
        }

        (blows, skills) = (0, 0);
    }

    private void Note(SceneBaseManager scene, CharacterState foe, CharacterState by)
    {
        if (by != CharacterManager.Steered)
            return;
        if (Time.Seconds > last + Pause)
            End(); // they had something else to do
        if (blows > 0 && Time.Seconds < last + Together)
            return;
        if (blows++ == 0)
            (from, at) = (Time.Seconds, foe.GetComponent<Boss_AI>() is { } mind ? string.Create(CultureInfo.InvariantCulture, $"{mind.Does} ({foe.hpPercent:P0})") : scene.CrowdDoes ?? "foes");
        skills += by.mCurSkillStatus >= SkillStatus.skill1 ? 1 : 0;
        last = Time.Seconds;
    }
}
