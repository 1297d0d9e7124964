namespace Harbour.Server;

/// <summary>Makes things by drawings and out of pieces, and breaks gear down.</summary>
internal sealed class Forge : Feature
{
    private const int GearDrawing = 22;
    private const int StoneDrawing = 21;

    // What opens them.
    private const int GearFunction = 72;
    private const int StoneFunction = 73;

    public override void Answer(Answers on)
    {
        on.Message(Ask.ForgeGear, static call => ForgeBy(call, GearDrawing, "equipment", "equipId"));
        on.Message(Ask.ForgeStone, static call => ForgeBy(call, StoneDrawing, "enchant", "targetId"));
        on.Message(Ask.MakeMaterial, MakeMaterial);
        on.Message(Ask.BreakDown, BreakDown);
    }

    /// <summary>A drawing is used up, with gold, what the thing is forged from, and materials.</summary>
    private static void ForgeBy(Call call, int kind, string table, string targetKey)
    {
        if (!Functions.IsOpen(call, kind == GearDrawing ? GearFunction : StoneFunction))
            throw new Refusal("locked");
        var (drawing, target) = (call.Asked.Int("dwgId"), call.Asked.Int(targetKey));
        var row = call.Tables.Row<Drawing>("drawing", drawing);
        if (row.Types != kind || row.CorrespondId != target)
            throw new Refusal("wrong_choice");
        var recipe = call.Tables.Row<Recipe>(table, target);
        if (recipe.SynCondition is not [_, var origin, .. var materials])
            throw new Refusal("not_possible");
        call.Ledger.Pay(drawing, 1);
        call.Ledger.Pay(Thing.Gold, recipe.SynCost);
        call.Ledger.Pay(materials);
        var wearer = kind == GearDrawing ? call.Asked.Int("whereId") : 0;
        if (wearer != 0)
        {
            Reforge(call, wearer, (int)origin[0], target, recipe);
            return;
        }

        if (!call.Ledger.HasRoom(target, 1))
            throw new Refusal("stack_full");
        call.Ledger.Pay([origin]);
        call.Ledger.Give(target, 1);
    }

    /// <summary>Forges what a hero wears. They go on wearing it, unless it has become too much for them.</summary>
    private static void Reforge(Call call, int wearer, int origin, int target, Recipe recipe)
    {
        var place = Gear.WhereWorn(call, wearer, origin);
        var isForThem = Heroes.Of(call, wearer).Hero.Level >= recipe.BreakLv;
        place.Worn = isForThem ? target : 0;
        if (!isForThem)
            call.Ledger.Give(target, 1);
        Gear.Tell(call, wearer);
    }

    /// <summary>Pieces become a material that a drawing asks for.</summary>
    private static void MakeMaterial(Call call)
    {
        var (material, count) = (call.Asked.Int("materialsId"), call.Asked.Long("maxCount"));
        var recipe = call.Tables.Rows<Recipe>("material").GetValueOrDefault(material)
            ?? call.Tables.Row<Recipe>("enchant", material);
        if (recipe.SynCondition is not [[var piece, var needed], ..] || needed <= 0)
            throw new Refusal("not_possible");
        if (count is <= 0 or > int.MaxValue)
            throw new Refusal("wrong_amount");
        if (!call.Ledger.HasRoom(material, count))
            throw new Refusal("stack_full");
        call.Ledger.Pay((int)piece, needed * count);
        call.Ledger.Pay(Thing.Gold, recipe.SynCost * count);
        call.Ledger.Give(material, count);
        call.Reply["itemId"] = material;
        call.Reply["pos"] = call.Asked.Int("posId");
    }

    private static void BreakDown(Call call)
    {
        var found = new OrderedDictionary<int, long>();
        foreach (var (thing, count) in call.Asked.Pairs("list"))
        {
            var gear = call.Tables.Row<Breakable>("equipment", thing);
            var row = call.Tables.Row<Remains>("equipment_breakdown", gear.DisassembleId);
            if (count <= 0)
                throw new Refusal("wrong_amount");
            call.Ledger.Pay((int)thing, count);
            for (var i = 0L; i < count; i++)
            {
                foreach (var (part, number) in row.Draw(call.Server.Chance))
                    found[part] = found.GetValueOrDefault(part) + number;
            }
        }

        if (found.Count == 0)
            throw new Refusal("nothing_to_do");
        if (found.Any(part => !call.Ledger.HasRoom(part.Key, part.Value)))
            throw new Refusal("stack_full");
        var list = new Body();
        foreach (var (part, number) in found)
        {
            call.Ledger.Give(part, number);
            list[$"{part}"] = number;
        }

        call.Reply["list"] = list;
    }

    /// <param name="CorrespondId">What it shows how to make.</param>
    private sealed record Drawing(int Types, int CorrespondId);

    /// <param name="SynCondition">
    /// Things and counts: the pieces that become it without a drawing; then, for a drawing, what it is forged from, and
    /// materials.
    /// </param>
    /// <param name="BreakLv">The hero's level that it takes to wear it.</param>
    private sealed record Recipe(long SynCost, long[][]? SynCondition, int BreakLv);

    private sealed record Breakable(int DisassembleId);

    /// <summary>Gear leaves so many of these parts, each as likely as its weight says, in a number between two.</summary>
    private sealed record Remains(int ItemsNum, int[] Items, int[] ItemProb, int[][] NumSection)
    {
        public IEnumerable<(int Part, int Number)> Draw(Random chance)
        {
            var left = Enumerable.Range(0, Items.Length).ToList();
            for (var drawn = 0; drawn < ItemsNum && left.Count > 0; drawn++)
            {
                var ticket = chance.Next(left.Sum(at => ItemProb[at]));
                var place = left.Find(at => (ticket -= ItemProb[at]) < 0);
                left.Remove(place);
                yield return (Items[place], chance.Next(NumSection[place][0], NumSection[place][1] + 1));
            }
        }
    }
}
