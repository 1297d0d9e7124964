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
    private float begun, last, left, lowest = 1, newsAt = Time.Seconds, quiet, quietFrom;
    private float fromMarks, fromBlows;
    private int marks, marksMet, hurtAt;
    private CharacterState? steered;
    private int wave;

    public List<string> Lines { get; } = [];

    /// <summary>Gets to know who has come.</summary>
    public void Look(SceneBaseManager scene, CharacterState hero)
    {
        left = hero.hpPercent;
        if (steered != hero)
        {
            if (steered != null)
                steered.OnDamageBy -= NoteHurt;
            (steered = hero).OnDamageBy += NoteHurt;
            hurtAt = hero.currentHp;
        }

        hurtAt = Math.Max(hurtAt, hero.currentHp);
        lowest = Math.Min(lowest, left);
        var known = health.Count;
        foreach (var unit in scene.agents)
        {
            if (unit.groupIndex != hero.groupIndex && !unit.isDie && health.TryAdd(unit, unit.currentHp))
                unit.OnDamageBy += Note;
        }

        var shown = EffectBossWarn.Shown.Where(mark => mark.Threatens(hero)).Sum(static mark => mark.Number + 1);
        if (known != health.Count || shown != marks)
            NoteNews();
        marks = shown;
    }

    /// <summary>Somebody has come or fallen, or ground is marked: something to answer.</summary>
    private void NoteNews()
    {
        if (Time.Seconds - newsAt > quiet)
            (quiet, quietFrom) = (Time.Seconds - newsAt, newsAt);
        newsAt = Time.Seconds;
    }

    private void NoteHurt(CharacterState hero, CharacterState? attacker)
    {
        var lost = Math.Max(0, hurtAt - hero.currentHp) / (float)hero.maxHp;
        hurtAt = hero.currentHp;
        if (hero.LastBlow is { warn_time: > 0 } && lost > 0)
            (fromMarks, marksMet) = (fromMarks + lost, marksMet + 1);
        else
            fromBlows += lost;
    }

    /// <summary>What the steered heroes lost to marked blows, and to all others.</summary>
    public string Hurt => $"lost {fromMarks:P0} to {marksMet} marked blows, {fromBlows:P0} to others";

    /// <summary>The longest time in which one could only walk or strike, and when it began.</summary>
    public string Quiet(float start)
    {
        return string.Create(CultureInfo.InvariantCulture, $"{quiet:0} s from {quietFrom - start:0} s on");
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
        if (unit.isDie)
            NoteNews();
    }
}
