using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Whether what hurts the steered hero was red on the floor before: each blow that took more than a share of all health, whose it was, and for how long one saw
/// a mark under the hero, how deep in it they stood, and how long it lay there at all. At last how many marks were laid under them, which of those left less time than one needs to see them and
/// to walk, and which came before one had caught one's breath after the last, and which lie where one is sent to.
/// </summary>
internal sealed class FloorCount(float least)
{
    /// <summary>What comes within so many seconds is one blow; a mark may have gone so long before it.</summary>
    private const float OneBlow = 0.15f, Before = 0.5f, Beside = 0.1f;

    /// <summary>Less nobody notices; what goes along with whoever hurts by touching lies there for longer than this.</summary>
    private const float Late = 0.15f, LongAfter = 10;

    /// <summary>What is laid within so many seconds is one mark. One needs so long to see it and to decide, then walks; and has so much time from one to the next.</summary>
    private const float OneMark = 0.15f, Decides = 0.5f, Breath = 0.75f;

    private readonly Dictionary<string, int> hasty = [];
    private readonly Dictionary<string, (float Given, float Needs, float Way)> tightest = [];
    private (float Shown, float Lands) aimed = (float.MinValue, float.MinValue);
    private int laid;

    private readonly Dictionary<EffectBossWarn, (int Number, float Shown, float Under, float Last, float Deep, float Lands)> marks = [];
    private readonly HashSet<CharacterState> known = [];
    private CharacterState? hero;
    private (float At, float Health, string By, string Floor) blow;
    private int health;

    public List<string> Lines { get; } = [];

    /// <summary>Once a frame.</summary>
    public void Look()
    {
        if (CharacterManager.playerCS.Alive() is not { } now)
            return;
        if (known.Add(now))
            now.OnDamageBy += Strike;
        if (blow.At > 0 && Time.Seconds > blow.At + OneBlow)
            Tell();
        (hero, health) = (now, now.currentHp);
        foreach (var mark in EffectBossWarn.Shown)
        {
            if (!mark.IsSeen || !mark.Threatens(now))
                continue;
            var seen = marks.GetValueOrDefault(mark);
            if (seen.Number != mark.Number)
            {
                seen = (mark.Number, Time.Seconds, 0, 0, 0, mark.Lands);
                Measure(mark, now);
                if (mark.Covers(now.Object.Position))
                    Aim(mark);
            }

            if (mark.Lies(now.Object.Position, Beside))
                seen = seen with { Under = seen.Last < Time.Seconds - Before ? Time.Seconds : seen.Under, Last = Time.Seconds, Deep = mark.DepthAt(now.Object.Position) };
            marks[mark] = seen;
        }
    }

    /// <summary>How much time is left to whoever has seen it, and leaves its middle by the shortest way.</summary>
    private void Measure(EffectBossWarn mark, CharacterState now)
    {
        var by = Maker(mark);
        var (given, needs) = (mark.Lands - Time.Seconds + mark.Foretold, mark.WayOut / (now.moveSpeed * now.Haste));
        if (!tightest.TryGetValue(by, out var known) || given - needs < known.Given - known.Needs)
            tightest[by] = (given, needs, mark.WayOut);
    }

    private static string Maker(EffectBossWarn mark) =>
        SceneBaseManager.instance!.enemy.Find(mark.IsBy) is not { } one ? "?" : one.GetComponent<Boss_AI>() is { } mind ? $"guest at {mind.Does}" : one.GetMobaName();

    /// <summary>It has just been laid under the hero.</summary>
    private void Aim(EffectBossWarn mark)
    {
        if (Time.Seconds < aimed.Shown + OneMark)
            return;
        laid++;
        var by = Maker(mark);
        var needs = Decides + mark.DepthAt(hero!.Object.Position) / (hero.moveSpeed * hero.Haste);
        if (mark.Lands + mark.Foretold < Time.Seconds + needs)
            Add(string.Create(CultureInfo.InvariantCulture, $"{by} for {mark.Lands - Time.Seconds:0.0} s where one needs {needs:0.0}"));
        if (SceneBaseManager.instance!.Beckons.Alive() is { } goal && mark.Covers(goal.Position))
            Add($"{by} where one is wanted");
        if (Time.Seconds < aimed.Lands + Breath)
            Add($"{by} at once");
        aimed = (Time.Seconds, mark.Lands < Time.Seconds + LongAfter ? mark.Lands : Time.Seconds);

        void Add(string what) => hasty[what] = hasty.GetValueOrDefault(what) + 1;
    }

    public override string ToString() => $"{GameLibrary.dungeonId}: {laid} marks under the hero{string.Concat(hasty.Select(static one => $", {one.Key} {one.Value}"))}"
        + string.Concat(tightest.OrderBy(static one => one.Value.Given - one.Value.Needs).Take(4).Select(static one => string.Create(CultureInfo.InvariantCulture, $"\n  {one.Key}: {one.Value.Given:0.00} s for {one.Value.Way:0.00} paces, which take {one.Value.Needs:0.00}")));

    private void Strike(CharacterState struck, CharacterState? by)
    {
        if (struck != hero)
            return;
        var lost = (float)(health - struck.currentHp) / struck.maxHp;
        health = struck.currentHp;
        if (blow.At == 0)
        {
            var floor = marks.Values.Where(static mark => mark.Last > Time.Seconds - Before).DefaultIfEmpty().MinBy(static mark => MathF.Abs(mark.Lands - Time.Seconds));
            var deed = by.Alive()?.GetComponent<Boss_AI>() is { } mind ? mind.Does : by.Alive()?.mCurSkillStatus.ToString();
            blow = (Time.Seconds, 0, $"{by.Alive()?.GetMobaName()} {deed} ({struck.LastBlow?.skill_id})", floor.Number == 0 ? "NOTHING RED"
                : string.Create(CultureInfo.InvariantCulture, $"red for {Time.Seconds - floor.Shown:0.0} s, under them for {Time.Seconds - floor.Under:0.0} s{(Time.Seconds > floor.Last + Late ? $" but no more for {Time.Seconds - floor.Last:0.0} s" : "")}, {floor.Deep:0.0} deep{(floor.Lands - Time.Seconds is > Late and < LongAfter and var soon ? $", {soon:0.0} s too soon" : "")}"));
        }

        blow.Health += lost;
    }

    private void Tell()
    {
        if (blow.Health >= least)
            Lines.Add(string.Create(CultureInfo.InvariantCulture, $"{GameLibrary.dungeonId} at {SceneBaseManager.instance.Alive()?.battleTime} s: {100 * blow.Health:0}% by {blow.By}: {blow.Floor}"));
        blow = default;
    }
}
