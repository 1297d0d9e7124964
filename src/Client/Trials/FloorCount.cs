using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// Whether what hurts the steered hero was red on the floor before: each blow that took more than a share of all health, whose it was, and for how long one saw
/// a mark under the hero, how deep in it they stood, and how long it lay there at all.
/// </summary>
internal sealed class FloorCount(float least)
{
    /// <summary>What comes within so many seconds is one blow; a mark may have gone so long before it.</summary>
    private const float OneBlow = 0.15f, Before = 0.5f, Step = 0.1f, Beside = 0.1f;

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
                seen = (mark.Number, Time.Seconds, 0, 0, 0, mark.Lands);
            if (mark.Lies(now.Object.Position, Beside))
                seen = seen with { Under = seen.Last < Time.Seconds - Before ? Time.Seconds : seen.Under, Last = Time.Seconds, Deep = Deep(mark, now) };
            marks[mark] = seen;
        }
    }

    private static float Deep(EffectBossWarn mark, CharacterState now)
    {
        var deep = 0f;
        while (deep < 5 && mark.Lies(now.Object.Position, -deep - Step))
            deep += Step;
        return deep;
    }

    private void Strike(CharacterState struck, CharacterState? by)
    {
        if (struck != hero)
            return;
        var lost = (float)(health - struck.currentHp) / struck.maxHp;
        health = struck.currentHp;
        if (blow.At == 0)
        {
            var floor = marks.Values.Where(static mark => mark.Last > Time.Seconds - Before).OrderBy(static mark => mark.Under).FirstOrDefault();
            var deed = by.Alive()?.GetComponent<Boss_AI>() is { } mind ? mind.Does : by.Alive()?.mCurSkillStatus.ToString();
            blow = (Time.Seconds, 0, $"{by.Alive()?.GetMobaName()} {deed}", floor.Number == 0 ? "NOTHING RED"
                : string.Create(CultureInfo.InvariantCulture, $"red for {Time.Seconds - floor.Shown:0.0} s, under them {Time.Seconds - floor.Under:0.0} s until {Time.Seconds - floor.Last:0.00} s before, {floor.Deep:0.0} deep, {floor.Lands - Time.Seconds:0.0} s too soon"));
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
