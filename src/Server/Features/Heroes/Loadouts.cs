/*
 * Lists the player's gear sets and renames them. Only the names are saved: the gear is read afresh
 * from the hero who stands at the same index among the current fighters. A changed line-up can
 * therefore put another hero's gear under an old name.
 */
using System.Globalization;

namespace Harbour.Server;

/// <summary>Named sets of gear: what those who fight wear, one set each. The player names them.</summary>
internal sealed class Loadouts : Feature
{
    private const int Places = 6;
    private const int LongestName = 12;

    public override void Answer(Answers on)
    {
        on.Message(Ask.Loadouts, static call =>
        {
            var roster = call.Of<Roster>();
            // Union keeps the first order and drops repeats; the filter drops the 0 of empty
            // places, so later heroes move up. With [12, 0, 15] and [15, 20] the sets go to 12, 15
            // and 20.
            var fighters = roster.LineUps.GetValueOrDefault("fightHero", [])
                .Union(roster.LineUps.GetValueOrDefault("miniFightHero", [])).Where(roster.Heroes.ContainsKey).ToArray();
            call.Reply["lst"] = call.Of<Named>().Names.Select((name, index) =>
            {
                var hero = fighters.ElementAtOrDefault(index);
                return new Body
                {
                    ["index"] = index + 1, ["name"] = name, ["heroId"] = hero,
                    ["equipsInfo"] = Enumerable.Range(1, Places)
                        .Select(place =>
                            new Body { ["index"] = place, ["eId"] = hero == 0 ? 0 : roster.Heroes[hero].Places[place - 1].Worn,
                                ["heroId"] = hero }).ToArray(),
                };
            }).ToArray();
        });
        on.Message(Ask.NameLoadout, static call =>
        {
            var (index, name, names) = (call.Asked.Int("itemIdx"), call.Asked.Text("newName").Trim(), call.Of<Named>().Names);
            if (index < 1 || index > names.Length)
                throw new Refusal("wrong_choice");
            if (name.Length == 0)
                throw new Refusal("name_too_short");
            // Counts text elements, not chars, so a letter with a combining accent counts once.
            if (new StringInfo(name).LengthInTextElements > LongestName)
                throw new Refusal("name_too_long");
            names[index - 1] = name;
            (call.Reply["itmIdx"], call.Reply["nm"]) = (index, name);
        });
    }

    private sealed class Named : ISaved
    {
        public static string Name => "loadouts";

        /// <summary>
        /// The length sets how many sets are listed and which indexes can be renamed.
        /// </summary>
        public string[] Names { get; set; } = ["1", "2", "3", "4", "5"];
    }
}
