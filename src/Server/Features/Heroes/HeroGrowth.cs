namespace Harbour.Server;

/// <summary>What players raise of their heroes: levels, stars, grades, passive skills, and what they wear.</summary>
internal sealed class HeroGrowth : Feature
{
    public const int TopStar = 6;
    private const int AsManyAsPossible = 2;

    /// <summary>The game's button promises no more at once.</summary>
    private const int MostLevels = 10;
    private const int LevelsOfPassive = 1000;

    public override void Answer(Answers on)
    {
        on.Message(Ask.HeroLevel, RaiseLevel);
        on.Message(Ask.HeroStar, RaiseStar);
        on.Message(Ask.HeroGrade, RaiseGrade);
        on.Message(Ask.HeroPassive, RaisePassive);
        on.Message(Ask.WearOutfit, static call =>
        {
            var (id, hero) = Heroes.Of(call, call.Asked.Int("arg1"));
            var outfit = call.Asked.Int("arg2");
            if (!hero.Outfits.Contains(outfit))
                throw new Refusal("not_yours");
            Wear(call, id, hero, outfit);
        });
        on.Message(Ask.BuyOutfit, BuyOutfit);
    }

    /// <summary>Passive skills and the outfit.</summary>
    public override void Strengthen(Turn turn, int hero, double[] attributes)
    {
        var (tables, grown) = (turn.Tables, turn.Of<Roster>().Heroes[hero]);
        foreach (var passive in HeroRow.Of(tables, hero).Passives(grown.Star))
        {
            foreach (var pair in PassiveRow(tables, passive,
                grown.Passives.GetValueOrDefault(passive, 1))?.PassiveAttrAttributes ?? [])
                attributes[(int)pair[0]] += pair[1];
        }

        if (tables.Rows<Outfit>("SkinData").GetValueOrDefault(grown.Outfit) is { Property: > 0 } outfit)
            attributes[outfit.Type] += outfit.Property;
    }

    public static RarityCosts Costs(Tables tables, HeroRow hero) => tables.Row<RarityCosts>("upgradeRarityConsume", hero.Rarity);

    /// <summary>Experience that a hero's level takes.</summary>
    public static int Needed(Tables tables, int level) =>
        tables.Rows<HeroLevel>("heroLevelUp").GetValueOrDefault(level)?.Exp ?? 0;

    public static Passive? PassiveRow(Tables tables, int passive, int level) =>
        tables.Rows<Passive>("heroPassiveAttr_level").GetValueOrDefault(passive * LevelsOfPassive + level);

    /// <summary>
    /// Heroes learn from a fight. Whoever has gained a level is stronger, and so is the player: the game is told. Returns what
    /// was lost on those who can't learn more.
    /// </summary>
    public static long Learn(Turn turn, int[] team, int experience)
    {
        var heroes = turn.Of<Roster>().Heroes;
        int[] known = [.. team.Where(heroes.ContainsKey)];
        var before = known.Sum(id => heroes[id].Level);
        var lost = known.Sum(id => Learn(turn, heroes[id], experience));
        if (known.Sum(id => heroes[id].Level) > before)
            turn.Tell(Say.HeroPower, Heroes.Power(turn, known[0]));
        return lost;
    }

    /// <summary>A hero never outgrows the account.</summary>
    private static long Learn(Turn turn, Hero hero, int experience)
    {
        var limit = turn.Tables.Row<AccountLevel>("playerLevelUp", turn.Ledger.Level).HeroLvLimit;
        if (hero.Level >= limit)
            return experience;
        hero.Experience += experience;
        while (hero.Level < limit && Needed(turn.Tables, hero.Level) is > 0 and var needed && hero.Experience >= needed)
        {
            hero.Experience -= needed;
            hero.Level++;
        }

        if (hero.Level >= limit)
            hero.Experience = Math.Min(hero.Experience, Needed(turn.Tables, hero.Level));
        return 0;
    }

    /// <summary>Gathered experience fills up what the hero's levels still need.</summary>
    private static void RaiseLevel(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("arg1"));
        var limit = call.Tables.Row<AccountLevel>("playerLevelUp", call.Ledger.Level).HeroLvLimit;
        if (hero.Level >= limit)
            throw new Refusal("hero_level_capped");
        var most = call.Asked.Int("arg2") == AsManyAsPossible ? Math.Min(limit, hero.Level + MostLevels) : hero.Level + 1;
        do
        {
            call.Ledger.Pay(Thing.HeroExperience, Missing(call, hero));
            hero.Level++;
            hero.Experience = 0;
        }
        while (hero.Level < most && call.Ledger.Count(Thing.HeroExperience) >= Missing(call, hero));

        call.Reply["heroId"] = id;
        call.Reply["level"] = hero.Level;
        call.Reply["exps"] = hero.Experience;
        call.Reply["fc"] = HeroStrength.Of(call, id).Power;
        call.Reply["expsPool"] = call.Ledger.Count(Thing.HeroExperience);
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, id));
    }

    private static int Missing(Turn turn, Hero hero) => Math.Max(0, Needed(turn.Tables, hero.Level) - hero.Experience);

    /// <summary>Whether some hero can have another star now.</summary>
    public static bool CanRaiseStar(Turn turn) => turn.Of<Roster>().Heroes.Any(hero => hero.Value.Star < TopStar
        && HeroRow.Of(turn.Tables, hero.Key) is var row
        && turn.Ledger.Count(row.SoulGem) >= Costs(turn.Tables, row).StoneNumStar[hero.Value.Star]);

    /// <summary>The tokens of all heroes who can have another star, the strongest first.</summary>
    public static IEnumerable<int> WantTokens(Turn turn) =>
        turn.Of<Roster>().Heroes.Where(static hero => hero.Value.Star < TopStar)
        .OrderByDescending(hero => HeroStrength.Of(turn, hero.Key).Power)
        .Select(hero => HeroRow.Of(turn.Tables, hero.Key).SoulGem);

    /// <summary>The grade to which a hero can rise, and the level that it takes; null at the top.</summary>
    public static (int Grade, int Level)? GradeAfter(Tables tables, int id, Hero hero)
    {
        var grades = tables.Rows<Grade>("HeroAttrData");
        return grades.GetValueOrDefault(id + hero.Grade) is { } grade && grades.GetValueOrDefault(grade.NextGrade) is { } next
            ? (grade.NextGrade - id, next.BreakLv)
            : null;
    }

    /// <summary>The highest grade that a hero can have at a level.</summary>
    public static int TopGrade(Tables tables, int id, int level)
    {
        var top = new Hero();
        while (GradeAfter(tables, id, top) is var (grade, needed) && needed <= level)
            top.Grade = grade;
        return top.Grade;
    }

    /// <summary>Whether some hero can be promoted now.</summary>
    public static bool CanRaiseGrade(Turn turn)
    {
        var grades = turn.Tables.Rows<Grade>("HeroAttrData");
        return turn.Of<Roster>().Heroes.Any(hero => grades.GetValueOrDefault(hero.Key + hero.Value.Grade) is { } grade
            && grades.GetValueOrDefault(grade.NextGrade) is { } next && hero.Value.Level >= next.BreakLv
            && (next.BreakItem ?? []).All(thing => turn.Ledger.Count((int)thing[0]) >= thing[1]));
    }

    private static void RaiseStar(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("arg1"));
        if (hero.Star >= TopStar)
            throw new Refusal("hero_top_star");
        if (call.Asked.Int("arg2") != hero.Star + 1)
            throw new Refusal("wrong_choice");
        var row = HeroRow.Of(call.Tables, id);
        var costs = Costs(call.Tables, row);
        call.Ledger.Pay(Thing.Gold, costs.GoldNumStar[hero.Star]);
        call.Ledger.Pay(row.SoulGem, costs.StoneNumStar[hero.Star]);
        hero.Star++;
        call.Reply["heroId"] = id;
        call.Reply["star"] = hero.Star;
        call.Reply["fate"] = row.Destiny(hero);
        call.Reply["fc"] = HeroStrength.Of(call, id).Power;
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, id));
    }

    private static void RaiseGrade(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("heroid"));
        var grades = call.Tables.Rows<Grade>("HeroAttrData");
        if (grades.GetValueOrDefault(id + hero.Grade) is not { } grade
            || grades.GetValueOrDefault(grade.NextGrade) is not { } next)
            throw new Refusal("hero_top_grade");
        if (hero.Level < next.BreakLv)
            throw new Refusal("hero_level_low");
        call.Ledger.Pay(next.BreakItem ?? []);
        call.Ledger.Pay(Thing.Gold, next.BreakGold);
        hero.Grade = grade.NextGrade - id;
        call.Reply["heroid"] = id;
        call.Reply["grade"] = hero.Grade;
        call.Reply["fate"] = HeroRow.Of(call.Tables, id).Destiny(hero);
        call.Reply["fight"] = (int)HeroStrength.Of(call, id).Power;
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, id));
    }

    private static void RaisePassive(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("heroId"));
        var passive = call.Asked.Int("passiveAttrId");
        if (!HeroRow.Of(call.Tables, id).Passives(hero.Star).Contains(passive))
            throw new Refusal("locked");
        var level = hero.Passives.GetValueOrDefault(passive, 1);
        if (level >= hero.Level || PassiveRow(call.Tables, passive, level + 1) == null)
            throw new Refusal("skill_capped");
        call.Ledger.Pay(PassiveRow(call.Tables, passive, level)?.UpgradeExpend ?? []);
        hero.Passives[passive] = level + 1;
        call.Reply["passiveAttrId"] = passive;
        call.Reply["level"] = level + 1;
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, id));
    }

    /// <summary>The game names what the mall sells, not the outfit.</summary>
    private static void BuyOutfit(Call call)
    {
        var (id, hero) = Heroes.Of(call, call.Asked.Int("arg1"));
        var (goods, outfits) = (call.Asked.Int("arg4"), call.Tables.Rows<Outfit>("SkinData"));
        var outfit = (HeroRow.Of(call.Tables, id).SkinId ?? [])
            .FirstOrDefault(outfit => goods != 0 && outfits.GetValueOrDefault(outfit)?.CommodityId == goods);
        if (outfit == 0 || outfits[outfit].Price is not [not 0, var price])
            throw new Refusal("not_found");
        AddOutfit(call, outfit);
        call.Ledger.Pay(Thing.RedDiamonds, price);
        Wear(call, id, hero, outfit);
    }

    /// <summary>Whose outfit it is, and how the player has raised them: not at all when they aren't there.</summary>
    public static (int Id, Hero? Hero) WearerOf(Turn turn, int outfit)
    {
        var id = turn.Tables.Row<Outfit>("SkinData", outfit).HeroId;
        return (id, turn.Of<Roster>().Heroes.GetValueOrDefault(id));
    }

    /// <summary>A hero gets another outfit.</summary>
    public static (int Id, Hero Hero) AddOutfit(Turn turn, int outfit)
    {
        var (id, hero) = WearerOf(turn, outfit);
        if (hero == null)
            throw new Refusal("hero_missing");
        if (hero.Outfits.Contains(outfit))
            throw new Refusal("outfit_known");
        hero.Outfits.Add(outfit);
        return (id, hero);
    }

    public static void Wear(Call call, int id, Hero hero, int outfit)
    {
        hero.Outfit = outfit;
        call.Reply["heroId"] = id;
        call.Reply["skinId"] = outfit;
        call.TellAfterwards(Say.HeroPower, Heroes.Power(call, id));
    }

    /// <summary>
    /// Tokens for a hero of a rarity: to call it, for one drawn twice, and with gold for each star, by the star before.
    /// </summary>
    internal sealed record RarityCosts(int CallStoneNum, int ConvertStoneNum, int[] StoneNumStar, long[] GoldNumStar);

    /// <summary>
    /// What a passive skill gives at a level, in pairs of an attribute's place and by how much it grows, and what the next level
    /// costs.
    /// </summary>
    internal sealed record Passive(double[][]? PassiveAttrAttributes, long[][]? UpgradeExpend);

    private sealed record HeroLevel(int Exp);

    private sealed record AccountLevel(int HeroLvLimit);

    private sealed record Grade(int NextGrade, int BreakLv, int BreakGold, long[][]? BreakItem);

    private sealed record Outfit(int HeroId, int CommodityId, int[]? Price, int Type, double Property);
}
