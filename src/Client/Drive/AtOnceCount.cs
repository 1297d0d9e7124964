using System.Globalization;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// How much there is to read or to follow at the same moment, wherever it stands: words of all kinds, numbers, arrows, golden rings and red ground. What is always there, as buttons and bars are, isn't counted.
/// </summary>
internal sealed class AtOnceCount
{
    /// <summary>Nobody reads what has faded more than this.</summary>
    private const float Faint = 0.3f;

    /// <summary>One person follows so many things.</summary>
    private const int Enough = 2;

    /// <summary>So many of the fullest moments are told, if they took so long.</summary>
    private const int Told = 6;
    private const float Worth = 0.3f;

    private static readonly string[] Rings = ["ring_gold", "sign_stand", "sign_stand_wide", "sign_closing"];

    private readonly Dictionary<string, float> crowded = [];
    private readonly List<string> now = [];
    private readonly Effect? open = Resources.Load<SceneObject>("Effect/Prefabs/Team/open")?.GetComponent<EffectPlayer>()?.Effect;
    private float lookedAt, seconds, signs, most;

    /// <summary>Once a frame in which somebody steers.</summary>
    public void Look(CharacterState hero)
    {
        var passed = Math.Clamp(Time.RealSeconds - lookedAt, 0, 0.1f);
        lookedAt = Time.RealSeconds;
        now.Clear();
        Add("order", World.FindComponents<DeedLine>().Any(static line => IsSeen(line.plate)));
        Add("call", World.FindComponents<MomentCall>().Any(static call => IsSeen(call.plate)));
        Add("hint", World.FindComponents<FightWords>().Any(static line => IsSeen(line.plate)));
        Add("star news", World.FindComponents<StarNews>().Any(static news => IsSeen(news.plate)));
        Add("bubble", World.FindComponents<FightBubble>().Any(static line => IsSeen(line.plate)));
        foreach (var text in World.FindComponents<HUDText>())
        {
            foreach (var label in text.Object.Children.Select(static part => part.GetComponent<Label>()).OfType<Label>().Where(IsSeen))
                Add(label.Text.Any(char.IsDigit) ? "number" : "word", true);
        }

        Add("strike", World.FindComponents<EffectPlayer>().Any(player => player.Effect == open && open != null && player is { Strength: > Faint, Size: > Faint, IsActiveAndEnabled: true, Object.ActiveInTree: true }));
        Add("way", World.FindComponents<ArrowSetting>().Any(static arrow => arrow.IsShown));
        Add("ring", World.FindComponents<ModelRenderer>().Any(static ring => ring is { IsActiveAndEnabled: true, Object.ActiveInTree: true } && Rings.Contains(ring.Object.Name)));
        Add("red", EffectBossWarn.Awaits(hero));
        (seconds, signs, most) = (seconds + passed, signs + now.Count * passed, Math.Max(most, now.Count));
        if (now.Count <= Enough)
            return;
        var all = string.Join("+", now);
        crowded[all] = crowded.GetValueOrDefault(all) + passed;

        void Add(string what, bool isThere)
        {
            if (isThere)
                now.Add(what);
        }
    }

    private static bool IsSeen(Widget? plate) => plate != null && plate.Object.ActiveInTree && plate.Alpha > Faint;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"at once: {signs / Math.Max(seconds, 1):0.00} signs, at most {most:0}, more than two {crowded.Values.Sum() / Math.Max(seconds, 1):P0}{string.Concat(crowded.Where(static one => one.Value > Worth).OrderByDescending(static one => one.Value).Take(Told).Select(static one => string.Create(CultureInfo.InvariantCulture, $" ({one.Key} {one.Value:0.0})")))}");
}
