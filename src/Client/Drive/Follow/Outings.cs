using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// What there is to do besides the story, a few times a day each: duels, courts, supplies, the lighthouse, the breakwater, large guests and
/// bounties. Each begins a fight; the follower sees it through.
/// </summary>
internal sealed class Outings(Driver driver, Follower follower, Presents presents) : Errand(driver, follower)
{
    private const string Duels = "Ways/ArenaABtn", Roads = "Ways/EnchantBtn", Trials = "BtnTypePanel/PVEBtn", SetOff = "UITreasurePanel/ChallengeBtn";
    private const string Guests = "PvePanel/godsWardBtn", Guest = "UIChallengeBossPanel/ScrollView/MultList/", Visit = "UIChallengeBossPanel/Bottom/BattleBtn";
    private const int BreathSeconds = 125;

    internal static readonly Outing[] All =
    [
        new("Gladiators' Stage", 8, 5, Duels, "UIPvP/AbattoirBtn", "UIAbattiorList/OtherPlayer/PlayerHero3/Btn"),
        new("Sand Courts", 17, 3, Duels, "UIPvP/ArenaBtn", "UIArenaModePanel/SoloBtn"),
        new("Payday Parade", 13, 2, Roads, "SuppliesPanel/WelfareActivity_Gold", SetOff),
        new("Toll Road", 92, 2, Roads, "SuppliesPanel/WelfareActivity_Drug", SetOff),
        new("Heavy Goods", 16, 2, Roads, "SuppliesPanel/WelfareActivity_DarkCanyou", SetOff),
        new("Quick Goods", 93, 2, Roads, "SuppliesPanel/WelfareActivity_SnowLand", SetOff),
        new("The Files", 16, 2, Roads, "SuppliesPanel/WelfareActivity_Wetlands", SetOff),
        new("Grandfather Nod", 48, 2, Roads, Trials, Guests, Guest + "0", Visit),
        new("The Sleeping Island", 48, 2, Roads, Trials, Guests, Guest + "1", Visit),
        new("Aunt Boreas", 48, 2, Roads, Trials, Guests, Guest + "2", Visit),
        new("Lighthouse, presents", 40, 1, Roads, Trials, "PvePanel/throneBtn"),
        new("Lighthouse", 40, 3, Roads, Trials, "PvePanel/throneBtn", "RightAnchor/Tween/battleBtn"),
        new("Endless Breakwater", 47, 1, Roads, Trials, "PvePanel/endlessTrial", "Embattle/EmbattleBtn", "Info/ChallengeBtn"),
        new("Endless Breakwater, presents", 47, 1, Roads, Trials, "PvePanel/endlessTrial"),
    ];

    private readonly Dictionary<Outing, int> gone = [];
    private int day;
    private float rested;

    /// <summary>Goes to the next place that has something left for today. False when there is none.</summary>
    public bool Go()
    {
        if (day != Time.UtcNow.DayOfYear)
        {
            gone.Clear();
            (day, rested) = (Time.UtcNow.DayOfYear, 0);
        }

        var open = All.Where(outing => FunctionOpenMng.GetInstance().GetFunctionOpen(outing.Function) && gone.GetValueOrDefault(outing) < outing.Tries).ToArray();
        if (open.Length == 0)
            return false;

        // Gladiators catch their breath between two fights; somebody else has time meanwhile.
        var next = open.FirstOrDefault(outing => outing != All[0] || Time.RealSeconds >= rested);
        if (next is null)
        {
            Driver.Pass(rested - Time.RealSeconds);
            return true;
        }

        gone[next] = gone.GetValueOrDefault(next) + 1;
        if (next == All[0])
            rested = Time.RealSeconds + BreathSeconds;
        foreach (var step in next.Way)
        {
            if (Tap(step))
            {
                Driver.Pass(ReadingSeconds);
                Follower.ChooseTeam();
                continue;
            }

            Console.WriteLine($"       {next.Name}: {step} can't be reached");
            gone[next] = next.Tries;
            Follower.GoHome();
            return true;
        }

        Console.WriteLine($"       goes to {next.Name}");
        if (next.IsForPresents)
        {
            Driver.Pass(1);
            presents.TakeHere();
            Follower.GoHome();
            return true;
        }

        Follower.IsOut = true;
        Driver.Pass(1);
        return true;
    }
}

/// <param name="Function">What has to be open for it.</param>
/// <param name="Way">What one presses from the town to the fight.</param>
internal sealed record Outing(string Name, int Function, int Tries, params string[] Way)
{
    /// <summary>Nobody fights: the page gives something.</summary>
    public bool IsForPresents => Name.EndsWith("presents", StringComparison.Ordinal);
}
