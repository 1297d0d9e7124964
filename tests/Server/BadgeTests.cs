/*
 * Keeps the picture of badges that a game would build from the server's messages, and checks when
 * each one lights and goes out. The first test runs a table of cases: bring makes something wait,
 * Ping fetches the news, isLit reads the picture, settle deals with the matter, and after another
 * Ping the badge must be dark. The picture is the dictionary known, which Hear alone fills, so it
 * is only as fresh as the last Hear. The other tests cover a pet's food, and news that arrives
 * with the answer to another request.
 */
using System.Text.Json.Nodes;
using Harbour.Tests;

namespace Harbour.Server.Tests;

/// <summary>What a game knows of badges and red points: each comes when something waits, and is gone once that is done.</summary>
public sealed class BadgeTests() : TownTests(new Town(pack: TestPack.Folder))
{
    private readonly Dictionary<string, JsonNode?> known = [];

    [Fact]
    public void Each_lights_when_something_waits_and_goes_out_with_it()
    {
        Ok(Ask.Badges);
        Hear();
        (string What, Func<bool> IsLit, Action Bring, Action Settle)[] badges =
        [
            ("stamp", () => (long)Of("70100")["signin_date"]! == 0, Nothing, () => Ok(Ask.Stamp)),
            ("meal", () => (int)Of("70200")["conf_id"]! == 0, Nothing, () => Ok(Ask.Eat)),
            ("login gift", () => Of("70300") is JsonArray, Nothing, () => Ok(Ask.TakeLoginGift, """{"id":1}""")),
            ("market", () => (long)Of("80000")["time"]! == 0, Nothing, () => See(80000)),
            ("level gifts", () => Of("70400") is JsonArray, () => Do(static turn => turn.Ledger.Give(Thing.AccountExperience, 60000)), TakeLevelGifts),
            ("bell", () => Count("90000", "gold_time") == 0 && Count("90000", "gold_val") < Count("90000", "gold_max_val"), Nothing, () => Ok(Ask.Ring, """{"arg1":0,"arg2":1,"arg3":1}""")),
            ("stage", () => IsPoint(17000000) && IsPoint(17010000), Nothing, () => Do(static turn => { turn.Of<StageRecord>().Day = turn.Today; turn.Of<StageRecord>().Fought = 5; })),
            ("supplies", () => IsPoint(19000000) && IsPoint(19010100), Nothing, () => Do(static turn =>
            {
                // Marks nine tries as used today at each of the ids 30100 to 30500, so that none
                // is left without playing a round.
                for (var way = 1; way <= 5; way++)
                    turn.Of<Progress>().TriesAt(30000 + 100 * way, turn.Today).Used = 9;
            })),

            ("lighthouse", () => IsPoint(19020000) && IsPoint(19020300) && IsPoint(19020400) && IsPoint(19020500), () => Do(static turn => turn.Of<Climb>().Floor = 10), () =>
            {
                // Reaching floor 10 brings both rent and a gift, so both must be taken before the
                // points go out.
                Ok(Ask.CollectRent);
                Ok(Ask.TakeFloorGift, """{"arg1":10}""");
            }),
            ("breakwater", () => IsPoint(19020000) && IsPoint(19020200), () => Do(static turn => turn.Of<Watch>().Best = 5), () => Ok(Ask.TakeWavePresent, """{"arg1":5}""")),
            ("achievements", () => Of("50000")["data"] is JsonArray, Nothing, TakeAchievements),
            ("elite levels", () => IsPoint(14020000), () => Do(static turn =>
            {
                // Gives the ordinary levels of the first two chapters two stars of three, without
                // a fight. The points go out once the game says it has seen them.
                foreach (var level in Story.Chapters(turn.Tables).Take(2).SelectMany(static chapter => chapter.Row.Page(LevelRow.Ordinary)))
                    turn.Of<Progress>().Stars[level] = [1, 1, 0];
            }), () => peer.Connection.Send(Peer.Frame(Ask.SeenElite, "{}"))),

            ("gear of those who fight together", () => Of("160000") is JsonArray heroes && (int)heroes[0]! != 0, () => Do(static turn =>
            {
                // One line-up is emptied and the other gets all heroes, so the badge has to come
                // from miniFightHero; emptying that one settles it.
                var lineUps = turn.Of<Roster>().LineUps;
                (lineUps["fightHero"], lineUps["miniFightHero"]) = ([], [.. turn.Of<Roster>().Heroes.Keys]);
                foreach (var weapon in new[] { 101011100, 101011200, 101011300 })
                    turn.Ledger.Give(weapon, 1);
            }), () => Do(static turn => turn.Of<Roster>().LineUps["miniFightHero"] = [])),

            // The others bring some.
            ("letters", () => Count("250000", "normal") + Count("250000", "attach") > 0, Nothing, EmptyLetters),
            ("new thing", () => Of("130000")["add"] is JsonArray, () => Do(static turn => turn.Ledger.Give(102010100, 1)), () => See(130000)),
        ];
        // All cases share one player and run in the order of the table. What one leaves behind,
        // such as experience or things, stays for the next, so moving a case can change another.
        foreach (var (what, isLit, bring, settle) in badges)
        {
            bring();
            Ping();
            Assert.True(isLit(), what + " waits");
            settle();
            Ping();
            Assert.False(isLit(), what + " is done");
        }

        // The next one who asks learns the same, also after a restart.
        Reconnect();
        // Without this, old values would hide a function that the full answer fails to name; now
        // reading such a function throws.
        known.Clear();
        Ok(Ask.Badges);
        Hear();
        Assert.All(badges, badge => Assert.False(badge.IsLit(), badge.What + " came back"));

        // Nothing new, nothing said.
        Ping();
        Assert.DoesNotContain(peer.Heard, static message => message.Id is Say.Badges or Say.RedFlag);

        town.Clock.Now += TimeSpan.FromDays(1);
        Ping();
        // The first two entries are the stamp and the meal. They and the stage light again because
        // what settled them counted only for the day before.
        Assert.True(badges[0].IsLit() && badges[1].IsLit() && IsPoint(17000000));
    }

    [Fact]
    public void A_pet_that_has_eaten_enough_for_the_next_level_only_waits_for_food_that_is_there()
    {
        Do(static turn =>
        {
            turn.Ledger.Give(Thing.AccountExperience, 60000);
            PetYard.Welcome(turn, 116000100, 1);
            // The experience is set far beyond need, so the food alone decides: one piece lights
            // the point, and paying that piece away puts it out although the experience stays.
            var pet = turn.Of<PetYard>().Kept.Values.First();
            (pet.IsPerched, pet.Experience) = (true, 1_000_000);
            turn.Ledger.Give(127000100, 1);
        });
        Ok(Ask.Badges);
        Ping();
        Assert.True(IsPoint(15010000));
        Do(static turn => turn.Ledger.Pay(127000100, 1));
        Ping();
        Assert.False(IsPoint(15010000));
    }

    [Fact]
    public void The_notebook_and_the_gifts_for_settling_in_go_on_without_being_asked()
    {
        Assert.DoesNotContain(Ok(Ask.UnlockTasks)["data"]!.AsArray(), static function => (int)function!["state"]! == 1);
        Do(static turn =>
        {
            // Sets deeds 1 to 59 to 1000 behind the server's back, without any request that would
            // report them.
            for (var deed = 1; deed < 60; deed++)
                turn.Of<Deeds>()[deed] = 1000;
        });
        // The stamp has nothing to do with the tasks; it only gives the server an occasion to send
        // what has changed.
        Ok(Ask.Stamp);
        Assert.Contains(Heard(Say.UnlockTasks)["data"]!.AsArray(), static function => (int)function!["state"]! == 1);
        Assert.Equal(1, (int)Heard(Say.SettlingGifts)["pass1"]!);

        // Takes the newest message of that kind and throws if there was none, so a missing message
        // fails the test.
        JsonNode Heard(int message) => peer.Heard.Last(heard => heard.Id == message).Body;
    }

    private static void Nothing()
    {
    }

    private void Ping()
    {
        // Takes in what the step before has brought, then what the ping brings, so that newer
        // values overwrite older ones.
        Hear();
        Ok(Ask.Ping);
        Hear();
    }

    /// <summary>Takes messages as the game does: what they don't name stays as it was.</summary>
    private void Hear()
    {
        foreach (var (id, body) in peer.Heard)
        {
            if (id == Say.Badges)
            {
                // Overwrites only the functions named here. A red flag goes into the same
                // dictionary, with its number turned into text as the key.
                foreach (var (function, value) in body["info"]!.AsObject())
                    known[function] = value;
            }
            else if (id == Say.RedFlag)
            {
                known[$"{body["label_id"]}"] = body["label_change"];
            }
        }
    }

    /// <summary>
    /// Throws for a function that was never named. A value of JSON null comes back as null, which
    /// the cases that test for an array read as dark.
    /// </summary>
    private JsonNode Of(string function) => known[function]!;

    private long Count(string function, string what) => (long)Of(function)[what]!;

    private bool IsPoint(int id) => (int)Of($"{id}") > 0;

    /// <summary>
    /// Sent as a bare frame without reading an answer; the next Ping picks up the effect.
    /// </summary>
    private void See(int function) => peer.Connection.Send(Peer.Frame(Ask.SeenBadge, $$"""{"funcId":{{function}},"id":0}"""));

    private void EmptyLetters()
    {
        foreach (var letter in Ok(Ask.Letters, """{"arg1":0}""")["mail"]!.AsArray())
        {
            Ok(Ask.ReadLetter, $$"""{"arg1":{{letter!["idx"]}}}""");
            // The answer is left unchecked, so a letter with nothing to take can go through the
            // same loop.
            peer.Ask(Ask.EmptyLetter, $$"""{"arg1":{{letter["idx"]}}}""");
        }
    }

    private void TakeLevelGifts()
    {
        foreach (var gift in Of("70400").AsArray().ToArray())
            Ok(Ask.TakeLevelGift, $$"""{"id":{{gift}}}""");
    }

    private void TakeAchievements()
    {
        // Takes the first one reached, then pings for a fresh list, and so on until no entry is
        // left. Rewards that only come up along the way are taken too.
        for (; Of("50000")["data"] is JsonArray { Count: > 0 } reached; Ping())
            Ok(Ask.AchievementReward, $$"""{"arg1":{{reached[0]}}}""");
    }
}
