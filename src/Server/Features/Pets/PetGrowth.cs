namespace Harbour.Server;

/// <summary>
/// What makes a pet better than it came: trainings, stars, awakening, other skills. And what it leaves when it goes.
/// </summary>
internal sealed class PetGrowth : Feature
{
    private const int TopStar = 5;

    /// <summary>Whoever awakens can become as good as its kind allows.</summary>
    private const double WorstAwake = 0.6;
    private const int Boot = 124003100;
    private const int SeaLettuce = 127000100;
    private const int Skill = 126;

    /// <summary>
    /// The game's grades of a training, by the share that was drawn of what it can bring. The best one is perfect.
    /// </summary>
    private static readonly double[] Grades = [0.4, 0.7, 1];

    public override void Answer(Answers on)
    {
        on.Message(Ask.PetTrainings, static call => TellTrainings(call, PetYard.Asked(call)));
        on.Message(Ask.TrainPet, Train);
        on.Message(Ask.KeepPetTraining, Keep);
        on.Message(Ask.PetTrainingAnew, BeginAnew);
        on.Message(Ask.PetStar, AddStar);
        on.Message(Ask.PetSkill, Learn);
        on.Message(Ask.AwakenPet, Awaken);
        on.Message(Ask.WhatPetLeaves, static call =>
        {
            var (_, pet) = PetYard.Asked(call);
            call.Reply["consumables"] = Tell(Legacy(call, pet, call.Asked.Int("petSkillId")));
        });
        on.Message(Ask.FreePet, SetFree);
    }

    /// <summary>Whether there is another training, or a star, for which the bag has enough.</summary>
    public static bool CanTrain(Turn turn, Pet pet)
    {
        var row = turn.Tables.Row<StarRow>("petStarUp", pet.Kind + pet.Star);
        return pet.TrainingOf(pet.Star).Count < row.FosterTimes
            ? row.FosterExpend.All(cost => turn.Ledger.Count((int)cost[0]) >= cost[1])
            : pet.Star < TopStar;
    }

    private static Body[] Tell(IEnumerable<long[]> things) =>
        [.. things.Select(static thing => new Body { ["itemId"] = thing[0], ["val"] = thing[1] })];

    private static void TellTrainings(Call call, (string Id, Pet Pet) asked)
    {
        call.Reply["petInstanceId"] = asked.Id;
        call.Reply["stars"] = Enumerable.Range(1, asked.Pet.Star).Select(star => Describe(asked.Pet, star)).ToArray();
    }

    private static Body Describe(Pet pet, int star)
    {
        var training = pet.TrainingOf(star);
        return new Body
        {
            ["star"] = star, ["trainNum"] = training.Count, ["hp"] = training.Gains[0], ["attack"] = training.Gains[1],
            ["magic"] = training.Gains[2], ["armor"] = training.Gains[3], ["magicResist"] = training.Gains[4],
        };
    }

    /// <summary>The pet and one of the stars that it has.</summary>
    private static (string Id, Pet Pet, int Star, StarRow Row) AskedStar(Call call)
    {
        var ((id, pet), star) = (PetYard.Asked(call), call.Asked.Int("star"));
        if (star < 1 || star > pet.Star)
            throw new Refusal("wrong_choice");
        return (id, pet, star, call.Tables.Row<StarRow>("petStarUp", pet.Kind + star));
    }

    /// <summary>One attribute grows a little, if the player keeps it. The next training takes its place.</summary>
    private static void Train(Call call)
    {
        var (_, pet, star, row) = AskedStar(call);
        if (pet.TrainingOf(star).Count >= row.FosterTimes)
            throw new Refusal("top_reached");
        call.Ledger.Pay(row.FosterExpend);
        var attribute = call.Server.Chance.Next(PetRow.Attributes);
        var (least, most) = (row.FosterAttr[attribute][1], row.FosterAttr[attribute][2]);
        var gain = call.Server.Chance.Next(least, most + 1);
        pet.Result = [star, attribute, gain];
        var share = most == least ? 1 : (gain - least) / (double)(most - least);
        call.Reply["trainScore"] = 1 + Grades.Count(grade => share >= grade);
        call.Reply["attr"] = Enumerable.Range(0, PetRow.Attributes).Select(place => place == attribute ? gain : 0).ToArray();
    }

    private static void Keep(Call call)
    {
        var (id, pet, star, row) = AskedStar(call);
        if (pet.Result is not [var trained, var attribute, var gain] || trained != star
            || pet.TrainingOf(star).Count >= row.FosterTimes)
            throw new Refusal("nothing_to_do");
        var training = pet.TrainingOf(star);
        training.Count++;
        training.Gains[attribute] += gain;
        pet.Trainings[star] = training;
        pet.Result = [];
        call.Reply["petInstanceId"] = id;
        call.Reply["starInfo"] = Describe(pet, star);
        call.Reply["pet"] = PetYard.Describe(call, id);
        Pets.TellPower(call, pet);
    }

    /// <summary>Half of what a star's trainings have cost comes back.</summary>
    private static void BeginAnew(Call call)
    {
        var (id, pet, star, row) = AskedStar(call);
        if (pet.TrainingOf(star).Count is not (> 0 and var count))
            throw new Refusal("nothing_to_do");
        call.Ledger.Pay(AwakeningOf(call, pet).PetRebirthExpend.Take(1));
        var back = row.FosterExpend.Select(cost => new[] { cost[0], cost[1] * count / 2 }).Where(static thing => thing[1] > 0)
            .ToList();
        call.Ledger.Give(back);
        pet.Trainings.Remove(star);
        pet.Result = [];
        TellTrainings(call, (id, pet));
        call.Reply["pet"] = PetYard.Describe(call, id);
        call.Reply["consumables"] = Tell(back);
        Pets.TellPower(call, pet);
    }

    private static void AddStar(Call call)
    {
        var (id, pet, star, row) = AskedStar(call);
        if (pet.Star >= TopStar)
            throw new Refusal("top_reached");
        if (star != pet.Star || pet.TrainingOf(star).Count < row.FosterTimes)
            throw new Refusal("not_finished");
        pet.Star++;
        pet.Result = [];
        (call.Reply["petInstanceId"], call.Reply["star"]) = (id, pet.Star);
        Pets.TellPower(call, pet);
    }

    /// <summary>A skill out of the bag takes the place of an open one. A pet knows one of each kind.</summary>
    private static void Learn(Call call)
    {
        var ((id, pet), old, skill) = (PetYard.Asked(call), call.Asked.Int("oldSkillId"), call.Asked.Int("newSkillId"));
        var place = Array.IndexOf([.. pet.OpenSkills], old);
        var skills = call.Tables.Rows<SkillRow>("item_petPassivity");
        if (place < 0 || old == skill || Thing.KindOf(skill) != Skill || !skills.TryGetValue(skill, out var row)
            || pet.Skills.Where((_, at) => at != place)
                .Any(known => skills.GetValueOrDefault(known)?.PassivityType == row.PassivityType))
            throw new Refusal("wrong_choice");
        call.Ledger.Pay(skill, 1);
        pet.Skills[place] = skill;
        (call.Reply["petInstanceId"], call.Reply["oldSkillId"], call.Reply["newSkillId"]) = (id, old, skill);
        Pets.TellPower(call, pet);
    }

    /// <summary>Talents are drawn anew; the pet only keeps better ones.</summary>
    private static void Awaken(Call call)
    {
        var (id, pet) = PetYard.Asked(call);
        call.Ledger.Pay(AwakeningOf(call, pet).PetAwakenExpend.Take(1));
        var (before, talents, power) = (PetYard.Describe(call, id), pet.Talents, PetRow.Power(call.Tables, pet));
        pet.Talents = PetYard.DrawTalents(call, pet, WorstAwake, 1);
        var isBetter = PetRow.Power(call.Tables, pet) > power;
        (call.Reply["oldPet"], call.Reply["pet"], call.Reply["isUp"]) = (before, PetYard.Describe(call, id), isBetter ? 1 : 0);
        if (!isBetter)
            pet.Talents = talents;
        call.TellAfterwards(Say.PetSupplies, Pets.Supplies(call));
        Pets.TellPower(call, pet);
    }

    private static void SetFree(Call call)
    {
        var ((id, pet), yard) = (PetYard.Asked(call), call.Of<PetYard>());
        if (pet.IsLocked)
            throw new Refusal("pet_locked");
        if (pet.IsPerched)
            throw new Refusal("pet_out");
        if (yard.Kept.Count == 1)
            throw new Refusal("not_possible");
        var costs = AwakeningOf(call, pet).PetResolveExpend;
        call.Ledger.Pay([costs[Math.Clamp(pet.Star, 1, costs.Length) - 1]]);
        var legacy = Legacy(call, pet, call.Asked.Int("petSkillId")).ToList();
        call.Ledger.Give(legacy);
        yard.Kept.Remove(id);
        (call.Reply["petInstanceId"], call.Reply["consumables"]) = (id, Tell(legacy));
    }

    /// <summary>Boots for the pet and half of those that it was trained with, half of what it has eaten, and one skill.</summary>
    private static IEnumerable<long[]> Legacy(Turn turn, Pet pet, int skill)
    {
        if (skill != 0 && !pet.OpenSkills.Contains(skill))
            throw new Refusal("wrong_choice");
        var trained = pet.Trainings.Sum(star =>
            star.Value.Count * turn.Tables.Row<StarRow>("petStarUp", pet.Kind + star.Key).FosterExpend[0][1]);
        yield return [Boot, (2 * PetRow.Of(turn.Tables, pet).Grade) + (trained / 2)];
        var eaten = pet.Experience + Enumerable.Range(1, pet.Level - 1).Sum(level => Pets.Needed(turn.Tables, level));
        if (eaten / 2 / turn.Tables.Row<Meal>("item", SeaLettuce).PetExp is > 0 and var leaves)
            yield return [SeaLettuce, leaves];
        if (skill != 0)
            yield return [skill, 1];
    }

    private static Awakening AwakeningOf(Turn turn, Pet pet) =>
        turn.Tables.Row<Awakening>("petAwaken", PetRow.Of(turn.Tables, pet).Grade);

    /// <summary>What trainings of a star cost and bring: for each attribute its number, the least and the most.</summary>
    private sealed record StarRow(int FosterTimes, long[][] FosterExpend, int[][] FosterAttr);

    /// <summary>Costs by a pet's grade; those of setting it free by its star.</summary>
    private sealed record Awakening(long[][] PetAwakenExpend, long[][] PetRebirthExpend, long[][] PetResolveExpend);

    private sealed record SkillRow(int PassivityType);

    private sealed record Meal(int PetExp);
}
