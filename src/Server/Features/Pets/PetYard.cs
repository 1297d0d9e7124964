namespace Harbour.Server;

/// <summary>A pet as its player has raised it. Lists of five go by health, attack, magic, armour and magic resistance.</summary>
internal sealed class Pet
{
    /// <summary>Its row in the table of pets.</summary>
    public int Kind { get; set; }

    /// <summary>What the player calls it; "" for the name it came with.</summary>
    public string GivenName { get; set; } = "";

    public int Renames { get; set; }

    public int Level { get; set; } = 1;

    /// <summary>Gathered since the last level. A pet that can't grow further keeps more than the next one takes.</summary>
    public int Experience { get; set; }

    public int Star { get; set; } = 1;

    public bool IsLocked { get; set; }

    /// <summary>It is in the team.</summary>
    public bool IsPerched { get; set; }

    /// <summary>What a thousand levels add.</summary>
    public int[] Talents { get; set; } = [];

    /// <summary>Things that it has learned. Each star after the first opens one more.</summary>
    public int[] Skills { get; set; } = [];

    /// <summary>What was kept of the trainings of each star.</summary>
    public Dictionary<int, Training> Trainings { get; set; } = [];

    /// <summary>
    /// A training that is neither kept nor given up yet: its star, the attribute's place and by how much that grows.
    /// </summary>
    public int[] Result { get; set; } = [];

    public IEnumerable<int> OpenSkills => Skills.Take(Star - 1);

    public Training TrainingOf(int star) => Trainings.GetValueOrDefault(star) ?? new Training();

    public int Trained(int attribute) => Trainings.Values.Sum(training => training.Gains[attribute]);
}

/// <summary>The trainings of one star that were kept.</summary>
internal sealed class Training
{
    public int Count { get; set; }

    public int[] Gains { get; set; } = new int[PetRow.Attributes];
}

/// <summary>What a kind of pet is like.</summary>
internal sealed record PetRow(int Grade, string Name, int PetSkill)
{
    public const int Attributes = 5;

    /// <summary>Where its attributes stand among those of heroes.</summary>
    public static readonly int[] Places = [0, 2, 3, 4, 5];

    private static readonly string[] Columns =
    [
        "hpBase", "attackBase", "magicBase", "armorBase", "magicResistBase",
        "hpGrowthRateLimit", "attackGrowthRateLimit", "magicGrowthRateLimit", "armorGrowthRateLimit",
        "magicResistGrowthRateLimit",
    ];

    public static PetRow Of(Tables tables, Pet pet) => tables.Row<PetRow>("pet", pet.Kind);

    /// <summary>The best talents that its kind can have.</summary>
    public static double[] Limits(Tables tables, Pet pet) => tables.Numbers("pet", Columns)[pet.Kind][Attributes..];

    /// <summary>An attribute without what trainings add.</summary>
    public static int Plain(Tables tables, Pet pet, int attribute) =>
        (int)(tables.Numbers("pet", Columns)[pet.Kind][attribute] + pet.Level * pet.Talents[attribute] / 1000);

    public static int Power(Tables tables, Pet pet)
    {
        var weights = tables.Numbers("afc", HeroStrength.Names).GetValueOrDefault(1);
        return weights == null ? 0 : (int)Math.Round(Enumerable.Range(0, Attributes)
            .Sum(attribute => weights[Places[attribute]] * (Plain(tables, pet, attribute) + pet.Trained(attribute))));
    }
}

/// <summary>The pets of a player, by the text with which the game names each of them.</summary>
internal sealed class PetYard : ISaved
{
    /// <summary>Worst and best talents of a pet that hatches, as shares of the best that there are.</summary>
    private const double Worst = 0.6;
    private const double Best = 0.85;

    private static readonly string[] AttributeNames = ["hp", "attack", "magic", "armor", "magicResist"];

    public static string Name => "pets";

    public OrderedDictionary<string, Pet> Kept { get; set; } = [];

    /// <summary>Who walks with the player; "" for nobody.</summary>
    public string Leader { get; set; } = "";

    public int LastNumber { get; set; }

    /// <summary>One of the player's pets, or a refusal.</summary>
    public static (string Id, Pet Pet) Asked(Call call)
    {
        var id = call.Asked.Text("petInstanceId");
        return (id, call.Of<PetYard>().Kept.GetValueOrDefault(id) ?? throw new Refusal("pet_missing"));
    }

    /// <summary>Pets join the player.</summary>
    public static void Welcome(Turn turn, int thing, long count)
    {
        var kind = turn.Tables.Row<Egg>("item", thing).TargetId;
        for (; count > 0; count--)
        {
            var yard = turn.Of<PetYard>();
            var pet = new Pet { Kind = kind, Skills =
                [.. turn.Tables.Rows<Knowledge>("server_pets").GetValueOrDefault(kind)?.Passives ?? []] };
            pet.Talents = DrawTalents(turn, pet, Worst, Best);
            var id = $"{++yard.LastNumber}";
            yard.Kept.Add(id, pet);
            turn.Tell(Say.PetBorn, new Body { ["ret"] = 0, ["pet"] = Describe(turn, id) });
        }
    }

    public static int[] DrawTalents(Turn turn, Pet pet, double worst, double best) =>
        [.. PetRow.Limits(turn.Tables, pet)
            .Select(limit => (int)(limit * (worst + (best - worst) * turn.Server.Chance.NextDouble())))];

    /// <summary>How the game learns of a pet.</summary>
    public static Body Describe(Turn turn, string id)
    {
        var (yard, tables) = (turn.Of<PetYard>(), turn.Tables);
        var pet = yard.Kept[id];
        var (row, needed) = (PetRow.Of(tables, pet), Pets.Needed(tables, pet.Level));
        var told = new Body
        {
            ["petId"] = pet.Kind, ["petInstanceId"] = id, ["name"] = pet.GivenName.Length > 0 ? pet.GivenName : row.Name,
            ["lv"] = pet.Level, ["renameNum"] = Math.Min(pet.Renames, byte.MaxValue), ["exp"] = Math.Min(pet.Experience, needed),
            ["expPool"] = Math.Max(0, pet.Experience - needed), ["lockStatus"] = pet.IsLocked ? 1 : 0,
            ["perchStatus"] = pet.IsPerched ? 1 : 0, ["teamLeader"] = id == yard.Leader ? 1 : 0,
            ["petSkill"] = new[] { row.PetSkill },
            ["passivity"] = pet.Skills, ["fightScore"] = PetRow.Power(tables, pet), ["star"] = pet.Star,
            ["trainNum"] = pet.Trainings.Values.Sum(static training => training.Count),
        };
        foreach (var (attribute, name) in AttributeNames.Index())
        {
            told[name] = PetRow.Plain(tables, pet, attribute);
            told[name + "Ext"] = pet.Trained(attribute);
            told[name + "Talent"] = pet.Talents[attribute];
        }

        return told;
    }

    private sealed record Egg(int TargetId);

    private sealed record Knowledge(int[] Passives);
}
