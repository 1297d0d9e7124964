using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// What more attributes mean in a fight, in percent: how much harder a hero hits, and how much longer they last.
/// </summary>
public readonly record struct FightGain(int Harder, int Longer)
{
    /// <summary>Who hits or lasts so many percent more notices it.</summary>
    private const int Felt = 4;

    public bool IsFelt => Math.Max(Harder, Longer) >= Felt;

    /// <summary>What a hero gains by something that changes their attributes.</summary>
    /// <param name="hero">Somebody who is on the List.</param>
    /// <param name="grow">Adds to the attributes, by their index.</param>
    public static FightGain Of(HeroData hero, Action<float[]> grow)
    {
        var now = Copy(hero);
        return Between(now, Copy(now, grow));
    }

    /// <summary>What the next level brings, or several.</summary>
    public static FightGain OfLevel(HeroData hero, int levels = 1) => Of(hero, attributes => AddLevels(hero, levels, attributes));

    /// <summary>What the next grade brings; nothing at the highest.</summary>
    public static FightGain OfGrade(HeroData hero) => Of(hero, attributes => AddGrade(hero, hero.grade, attributes));

    /// <summary>What the next star brings: every level that the hero has counts for more.</summary>
    public static FightGain OfStar(HeroData hero) => Of(hero, attributes =>
    {
        AddLevels(hero, -hero.lvl, attributes);
        AddLevels(hero, hero.lvl, attributes, stars: 1);
    });

    /// <summary>What heroes gain together by other attributes.</summary>
    public static FightGain OfTeam(IEnumerable<(HeroData Hero, float[] Attributes)> team)
    {
        var (harder, longer, before) = (0f, 0f, (Strength: 0f, Endurance: 0f));
        foreach (var (hero, attributes) in team)
        {
            var after = hero.Apart();
            after.finalAttrs = attributes;
            (harder, longer) = (harder + after.Strength, longer + after.Endurance);
            before = (before.Strength + hero.Strength, before.Endurance + hero.Endurance);
        }

        return new(Percent(before.Strength, harder), Percent(before.Endurance, longer));
    }

    internal static void AddGrade(HeroData hero, int from, float[] attributes)
    {
        if (playerData.GetHeroAttriNode(hero.id, from) is not { next_grade: not 0 } now
            || playerData.GetHeroAttriNode(hero.id, from + 1) is not { } next)
            return;
        for (var i = 0; i < Math.Min(attributes.Length, next.base_Propers.Length); i++)
            attributes[i] += next.base_Propers[i] - now.base_Propers[i];
    }

    internal static void AddLevels(HeroData hero, int levels, float[] attributes, int stars = 0)
    {
        foreach (var (i, type) in new[] { AttrType.hp, AttrType.attack, AttrType.magic, AttrType.armor,
            AttrType.magic_resist }.Index())
            attributes[(int)type] += levels * (hero.node?.GetStarGrowUpRate(i, hero.star + stars) ?? 0);
    }

    private static HeroData Copy(HeroData hero, Action<float[]>? grow = null)
    {
        var copy = hero.Apart();
        grow?.Invoke(copy.finalAttrs);
        return copy;
    }

    private static FightGain Between(HeroData before, HeroData after) =>
        new(Percent(before.Strength, after.Strength), Percent(before.Endurance, after.Endurance));

    /// <summary>The larger gain in one line; nothing when the fight stays as it is.</summary>
    public string Tell(HeroData hero) => Harder >= Longer ? TellHarder(hero) : TellLonger(hero);

    /// <summary>In one line, where one knows of whom it speaks, and only what one notices.</summary>
    public string TellBoth() => string.Join(TI18N.GetLang("GainsApart"), new[] { ("TeamHarder", Harder), ("TeamLonger", Longer) }
        .Where(static gain => gain.Item2 >= Felt).Select(static gain => string.Format(TI18N.GetLang(gain.Item1), gain.Item2)));

    public string TellHarder(HeroData hero) => Line("HitsHarder", hero, Harder);

    public string TellLonger(HeroData hero) => Line("LastsLonger", hero, Longer);

    private static string Line(string text, HeroData hero, int percent) =>
        percent <= 0 ? "" : IsPlayer(hero) ? string.Format(TI18N.GetLang("You" + text), percent) : string.Format(TI18N.GetLang(text), hero.node?.name(), percent);

    /// <summary>In the first evenings the player is whoever they steer, and hardly knows that hero's name.</summary>
    internal static bool IsPlayer(HeroData hero) => UI_Setting.IsQuiet && GearFinds.Team.FirstOrDefault()?.id == hero.id;

    /// <summary>Whatever is more at all is told as one percent.</summary>
    private static int Percent(float before, float after) =>
        before <= 0 || after <= before ? 0 : Math.Max(1, (int)MathF.Round((after / before - 1) * 100));
}

/// <summary>The two gains with their pictures, on pages where a hero grows.</summary>
public sealed class FightGainView : Component
{
    public Label harder, longer;

    public void Show(HeroData hero, FightGain gain)
    {
        Show(harder, gain.TellHarder(hero));
        Show(longer, gain.TellLonger(hero));
        Object.GetComponent<Layout>()?.LayOut();
    }

    private static void Show(Label label, string words)
    {
        label.Text = words;
        label.Object.Parent!.Active = words.Length > 0;
    }
}
