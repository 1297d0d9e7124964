/*
 * Answers the game's requests about a player's pets: listing, feeding, naming, locking, the team
 * with its leader, and hatching. The state lives in PetYard; this class holds only constants and
 * fixed tables. Handlers find the pet through PetYard.Asked, check the request, change the pet or
 * the yard, then fill the reply. Strengthen adds what the team lends to a hero's attributes, and
 * changes to the team are told through TellPower or TellTeamsPower. CanGrow, HasRoomInTeam and
 * HasFreeEgg repeat conditions of Grow, Perch and Hatch, so a rule changed in one place must
 * change in the other.
 */
namespace Harbour.Server;

/// <summary>Pets: who they are, what they eat, who is in the team and leads it, and the eggs out of which they come.</summary>
internal sealed class Pets : Feature
{
    /// <summary>What players can name, lock and feed without losing sight.</summary>
    private const int Most = 200;
    /// <summary>
    /// Compared with the trimmed name's Length, so it counts UTF-16 units: a character outside the
    /// basic plane takes two.
    /// </summary>
    private const int LongestName = 14;
    private const int AlarmClock = 124003200;

    /// <summary>The eggs by their kind, as the game numbers them: draws of one and of ten.</summary>
    private static readonly Dictionary<int, (int One, int Ten)> Eggs = new() { [1] = (11, 12), [2] = (9, 10) };

    /// <summary>
    /// The order matters: Supplies reports the three by their index, and Feed answers with index +
    /// 1 as the item's type.
    /// </summary>
    private static readonly int[] Food = [127000100, 127000200, 127000300];

    /// <summary>
    /// The number under which Functions.IsOpen is asked; until it is open, the three hints below
    /// stay false.
    /// </summary>
    private const int Function = 64;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Pets, static call =>
        {
            // Experience held back by the account's level turns into levels here, before the pets
            // are described, so the list shows them as grown as the account now allows.
            var yard = call.Of<PetYard>();
            foreach (var pet in yard.Kept.Values)
                Grow(call, pet);
            call.Reply["pets"] = yard.Kept.Keys.Select(id => PetYard.Describe(call, id)).ToArray();
        });
        on.Message(Ask.PetSupplies, static call => call.Reply.Add(Supplies(call)));
        on.Message(Ask.FeedPet, Feed);
        on.Message(Ask.LockPet, static call =>
        {
            // The request names no wanted state: each one flips the lock, and the reply tells
            // which way it went.
            var (id, pet) = PetYard.Asked(call);
            pet.IsLocked = !pet.IsLocked;
            (call.Reply["petInstanceId"], call.Reply["lockStatus"]) = (id, pet.IsLocked ? 1 : 0);
        });
        on.Message(Ask.RenamePet, Rename);
        on.Message(Ask.PerchPet, Perch);
        on.Message(Ask.UnperchPet, Unperch);
        on.Message(Ask.LeadingPet, Lead);
        on.Message(Ask.Eggs, static call => call.Reply.Add(FreeEggs(call)));
        on.Message(Ask.HatchPets, Hatch);
    }

    public override void Login(Turn turn, Body record)
    {
        // Without a leader, or when the leader's id is no longer among the pets kept, the record
        // gets 0 and an empty name.
        var yard = turn.Of<PetYard>();
        var leader = yard.Kept.GetValueOrDefault(yard.Leader);
        record["petId"] = 0;
        record["PetIdVal"] = leader?.Kind ?? 0;
        record["PetNameVal"] = leader == null ? "" : leader.GivenName.Length > 0 ? leader.GivenName
            : PetRow.Of(turn.Tables, leader).Name;
    }

    /// <summary>Each pet of the team lends every hero a tenth of its strength, and all that its open skills give.</summary>
    public override void Strengthen(Turn turn, int hero, double[] attributes)
    {
        // Rows are looked up by the skill's number. A skill without a row yields null, which
        // OfType drops, so it adds nothing.
        var effects = turn.Tables.Numbers("server_effects", HeroStrength.Names);
        foreach (var pet in Team(turn))
        {
            // Places turns a pet's attribute into a hero's: the second, attack, goes to place 2,
            // not 1. Dividing by 10.0 keeps the fraction, so 125 plain and 10 trained lend 13.5.
            foreach (var (attribute, place) in PetRow.Places.Index())
                attributes[place] += (PetRow.Plain(turn.Tables, pet, attribute) + pet.Trained(attribute)) / 10.0;
            foreach (var effect in pet.OpenSkills.Select(skill => effects.GetValueOrDefault(skill)).OfType<double[]>())
            {
                for (var i = 0; i < attributes.Length; i++)
                    attributes[i] += effect[i];
            }
        }
    }

    /// <summary>Experience that a level takes.</summary>
    public static int Needed(Tables tables, int level) => tables.Rows<PetLevel>("petLevelUp").GetValueOrDefault(level)?.Exp ?? 0;

    public static Body Supplies(Turn turn) => new()
    {
        ["ret"] = 0, ["itemIds"] = new[] { AlarmClock }, ["itemVals"] = new[] { (int)turn.Ledger.Count(AlarmClock) },
        ["foodGreen"] = turn.Ledger.Count(Food[0]), ["foodBlud"] = turn.Ledger.Count(Food[1]),
        ["foodPurple"] = turn.Ledger.Count(Food[2]),
    };

    /// <summary>A pet of the team has changed, and the heroes with it.</summary>
    public static void TellPower(Call call, Pet pet)
    {
        // A pet outside the team lends nothing in Strengthen, so the heroes' power stays as it
        // was.
        if (pet.IsPerched)
            TellTeamsPower(call);
    }

    /// <summary>
    /// The power is worked out at this call, although the message goes out later. Callers must
    /// therefore have finished their change to the pet or the team.
    /// </summary>
    private static void TellTeamsPower(Call call) => call.TellAfterwards(Say.HeroPower, Heroes.Power(call, call.Of<Role>().Hero));

    /// <summary>There is food for another level of a pet of the team, or what it takes to train it.</summary>
    public static bool CanGrow(Turn turn)
    {
        if (!Functions.IsOpen(turn, Function))
            return false;
        // Experience that all the food in the bag would give together. Each pet is then weighed
        // against the whole sum, since one that can grow is enough.
        var food = Food.Sum(food => turn.Ledger.Count(food) * turn.Tables.Row<Nutrition>("item", food).PetExp);
        // The level test is the one in Grow. Without food the second half is false even for a pet
        // with enough experience, because nothing could be fed to it.
        return Team(turn).Any(pet => PetGrowth.CanTrain(turn, pet)
            || (food > 0 && pet.Level < turn.Ledger.Level && Needed(turn.Tables, pet.Level) is > 0 and var needed
                && pet.Experience + food >= needed));
    }

    /// <summary>Somebody who isn't in the team would fit in.</summary>
    public static bool HasRoomInTeam(Turn turn)
    {
        // A pet of the team finds its own kind there, so comparing kinds leaves out both the
        // members and their doubles, as Perch does.
        var team = Team(turn).ToList();
        return Functions.IsOpen(turn, Function) && team.Count < Places(turn)
            && turn.Of<PetYard>().Kept.Values.Any(pet => !team.Exists(mate => mate.Kind == pet.Kind));
    }

    /// <summary>
    /// Looks at the single draws only, since Hatch refuses a free draw of ten.
    /// </summary>
    public static bool HasFreeEgg(Turn turn) =>
        Functions.IsOpen(turn, Function) && Eggs.Values.Any(egg => Draws.Free(turn, egg.One) is { Wait: 0, Left: > 0 });

    /// <summary>
    /// Evaluated anew at each enumeration, in the order in which the yard keeps its pets. Take a
    /// list before changing IsPerched if the old team is still needed.
    /// </summary>
    private static IEnumerable<Pet> Team(Turn turn) => turn.Of<PetYard>().Kept.Values.Where(static pet => pet.IsPerched);

    /// <summary>
    /// Counts the rows that the account's level has reached: with unlock levels 1, 10 and 20, an
    /// account of level 12 has two places.
    /// </summary>
    private static int Places(Turn turn) =>
        turn.Tables.Rows<Place>("petPositionUnlock").Values.Count(place => place.UnlockLevel <= turn.Ledger.Level);

    /// <summary>Gathered experience becomes levels, as far as the account has come.</summary>
    private static void Grow(Turn turn, Pet pet)
    {
        // Needed gives 0 for a level without a row. Demanding more than 0 stops the loop there;
        // otherwise a pet would rise for nothing up to the account's level.
        while (pet.Level < turn.Ledger.Level && Needed(turn.Tables, pet.Level) is > 0 and var needed && pet.Experience >= needed)
        {
            pet.Experience -= needed;
            pet.Level++;
        }
    }

    /// <summary>A pet eats no more than fills the levels that it can have.</summary>
    private static void Feed(Call call)
    {
        // Example: a pet of level 3 with 30 experience, an account of level 4, and levels that
        // take 100 and 150. Room is 100 + 150 - 30 = 220, so food worth 50 is limited to 5 pieces.
        // The pet then has 280, rises to level 4 and keeps 180.
        var ((id, pet), food) = (PetYard.Asked(call), call.Asked.Int("itemId"));
        var kind = Array.IndexOf(Food, food);
        if (kind < 0)
            throw new Refusal("wrong_choice");
        var room = -pet.Experience;
        // The account's own level is included: a pet can't rise beyond it, but may fill up the
        // experience for it.
        for (var level = pet.Level; level <= call.Ledger.Level; level++)
            room += Needed(call.Tables, level);
        if (room <= 0)
            throw new Refusal("pet_top_level");
        var each = call.Tables.Row<Nutrition>("item", food).PetExp;
        // Rounded up, so the last piece may overshoot and its surplus stays with the pet. PetExp
        // must be above 0, as it divides here.
        var count = Math.Min(call.Asked.Int("num"), (room + each - 1) / each);
        // Room is positive by now, so this catches a requested number of 0 or less before anything
        // is paid.
        if (count <= 0)
            throw new Refusal("wrong_amount");
        call.Ledger.Pay(food, count);
        pet.Experience += count * each;
        Grow(call, pet);
        call.Reply["itemType"] = kind + 1;
        call.Reply["num"] = call.Ledger.Count(food);
        call.Reply["pet"] = PetYard.Describe(call, id);
        TellPower(call, pet);
    }

    private static void Rename(Call call)
    {
        // Trimmed before the length is checked, so a name of nothing but spaces is too short.
        var ((id, pet), name) = (PetYard.Asked(call), call.Asked.Text("petName").Trim());
        if (name.Length == 0)
            throw new Refusal("name_too_short");
        if (name.Length > LongestName)
            throw new Refusal("name_too_long");
        Players.CheckWords(call, name);
        pet.GivenName = name;
        pet.Renames++;
        (call.Reply["petInstanceId"], call.Reply["newName"], call.Reply["renameNum"]) =
            (id, name, Math.Min(pet.Renames, byte.MaxValue));
    }

    private static void Perch(Call call)
    {
        var ((id, pet), yard) = (PetYard.Asked(call), call.Of<PetYard>());
        // The list is made before the pet joins, so it holds only the others.
        var team = Team(call).ToList();
        if (pet.IsPerched)
            throw new Refusal("in_use");
        if (team.Exists(one => one.Kind == pet.Kind))
            throw new Refusal("wrong_choice");
        if (team.Count >= Places(call))
            throw new Refusal("full");
        pet.IsPerched = true;
        // The first pet to enter a team without a leader leads it.
        if (yard.Leader.Length == 0)
            yard.Leader = id;
        (call.Reply["petInstanceId"], call.Reply["leaderInsId"]) = (id, yard.Leader);
        TellPower(call, pet);
    }

    /// <summary>When the leader leaves the team, the next one leads.</summary>
    private static void Unperch(Call call)
    {
        var ((id, pet), yard) = (PetYard.Asked(call), call.Of<PetYard>());
        if (!pet.IsPerched)
            throw new Refusal("nothing_to_do");
        pet.IsPerched = false;
        // TellPower would stay silent here, as the pet is no longer perched.
        TellTeamsPower(call);
        // The next leader is the first perched pet in the yard's order. With none left, the
        // default pair has a null key, which becomes "".
        if (yard.Leader == id)
            yard.Leader = yard.Kept.FirstOrDefault(static one => one.Value.IsPerched).Key ?? "";
        (call.Reply["petInstanceId"], call.Reply["leaderInsId"]) = (id, yard.Leader);
    }

    private static void Lead(Call call)
    {
        var ((id, pet), yard) = (PetYard.Asked(call), call.Of<PetYard>());
        if (!pet.IsPerched)
            throw new Refusal("wrong_choice");
        if (id == yard.Leader)
            throw new Refusal("nothing_to_do");
        (call.Reply["leaderInsId"], call.Reply["oldLeaderInsId"]) = (id, yard.Leader);
        // Comes after the reply, which still needs the old leader's id.
        yard.Leader = id;
    }

    private static void Hatch(Call call)
    {
        var (kind, count, isFree) = (call.Asked.Int("coinType"), call.Asked.Int("num"), call.Asked.Int("free") == 1);
        // Allows one egg, free or paid, or ten paid ones; any other number is refused, also
        // negative ones.
        if (!Eggs.TryGetValue(kind, out var eggs) || (count != 1 && (count != 10 || isFree)))
            throw new Refusal("wrong_choice");
        // Checked before drawing, as if each egg brought a pet: with 195 pets, ten eggs are
        // refused but one is not.
        if (call.Of<PetYard>().Kept.Count + count > Most)
            throw new Refusal("pet_yard_full");
        var things = Draws.Make(call, count == 1 ? eggs.One : eggs.Ten, isFree);
        // Read after the draw, so the reply carries the free eggs as they stand now.
        call.Reply.Add(FreeEggs(call));
        call.Reply["items"] = things.Select(static thing => new Body { ["id"] = thing.Thing, ["at"] = thing.Count }).ToArray();
    }

    private static Body FreeEggs(Turn turn)
    {
        // Kind 1 fills the "glod" fields and kind 2 the "diamond" ones, both from their single
        // draws.
        var (near, far) = (Draws.Free(turn, Eggs[1].One), Draws.Free(turn, Eggs[2].One));
        return new Body
        {
            ["glodFreeBuyTime"] = near.Wait, ["glodFreeBuyNum"] = near.Left, ["glodFreeBuyMaxNum"] = near.Most,
            ["diamondFreeBuyTime"] = far.Wait, ["diamondFreeBuyNum"] = far.Left, ["diamondFreeBuyMaxNum"] = far.Most,
            ["refreshDay"] = $"{turn.Date:yyyy-MM-dd}",
        };
    }

    private sealed record PetLevel(int Exp);

    private sealed record Nutrition(int PetExp);

    private sealed record Place(int UnlockLevel);
}
