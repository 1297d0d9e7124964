using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// How long each wave of a steered fight lasts, from the first blow until nobody is left, whose blows end it, and what health it leaves the steered hero. Whoever waits at a level's
/// end counts as a wave of one.
/// </summary>
internal sealed class WaveCount
{
    private readonly Dictionary<CharacterState, int> health = [];
    private readonly Dictionary<string, int> done = [];
    private readonly HashSet<CharacterState> struck = [];
    private float begun, last, left, lowest = 1;
    private int wave;

    public List<string> Lines { get; } = [];

    /// <summary>Gets to know who has come.</summary>
    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        left = hero.hpPercent;
        lowest = Math.Min(lowest, left);
        foreach (var unit in scene.agents)
        {
            if (unit.groupIndex != hero.groupIndex && !unit.isDie && health.TryAdd(unit, unit.currentHp))
                unit.OnDamageBy += Note;
        }
    }

    /// <summary>What has been counted since the last wave ended.</summary>
    public void End()
    {
        if (struck.Count == 0)
            return;
        var all = Math.Max(1, done.Values.Sum());
        var shares = done.OrderByDescending(static share => share.Value).Select(share => $"{share.Key} {100 * share.Value / all} %");
        Lines.Add(string.Create(CultureInfo.InvariantCulture, $"{last - begun:0.0} s, {struck.Count} foes: {string.Join(", ", shares)}; health {100 * left:0} %, at least {100 * lowest:0} %"));
        lowest = left;
        done.Clear();
        struck.Clear();
    }

    private void Note(CharacterState unit, CharacterState? attacker)
    {
        if (SceneDungeons.instance.Alive()?.indexSpawn is { } current && current != wave)
        {
            End();
            wave = current;
        }

        if (struck.Count == 0)
            begun = Time.Seconds;
        last = Time.Seconds;
        struck.Add(unit);
        var by = attacker.Alive()?.Master.Alive() ?? attacker;
        var name = by == null ? "others" : by.IsMainHero ? "steered" : by.CharData?.attrNode?.name ?? by.Name;
        done[name] = done.GetValueOrDefault(name) + Math.Max(0, health[unit] - unit.currentHp);
        health[unit] = unit.currentHp;
    }
}
