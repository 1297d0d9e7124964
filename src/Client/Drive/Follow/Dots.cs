namespace Harbour.Client;

/// <summary>Does what the red dots of the town ask for until they are out. One that still shines then promises what nobody can have.</summary>
internal sealed class Dots(Driver driver, Follower follower) : Errand(driver, follower)
{
    private const string Town = "MajorCityDefaultPanle/";

    /// <summary>What is done earns something new, and neighbours write.</summary>
    private const int MostRounds = 14;

    /// <summary>Fights wait there.</summary>
    private static readonly string[] Roads = ["UISetting/Drawer/Ways/ArenaABtn", "UISetting/Drawer/Ways/EnchantBtn"];

    public void PutOut()
    {
        var chores = new Chores(Driver, Follower);
        Follower.GoHome();
        var shining = InTown();
        for (var rounds = 0; rounds < MostRounds && shining.Except(Roads).Any(); rounds++)
        {
            Console.WriteLine($"       shining: {string.Join(", ", shining)}");
            chores.LookAfterAll();
            shining = InTown();
        }

        var faults = new List<string>();
        foreach (var door in shining)
        {
            string[] within = Tap(door) ? Within() : [];
            Console.WriteLine($"       {door} leads to {string.Join(", ", within)}");
            if (within.Length == 0 || !Roads.Contains(door))
                faults.Add(door);
            Follower.GoHome();
        }

        if (faults.Count > 0)
            throw new DriveException($"nothing puts out {string.Join(", ", faults)}");
    }

    private string[] Within()
    {
        Driver.Pass(2);
        return [.. Driver.RedPoints(withFaded: true).Where(static dot => !dot.StartsWith(Town, StringComparison.Ordinal))];
    }

    /// <summary>Also those that wait until others are out.</summary>
    private static string[] InTown() => [.. Driver.RedPoints(withFaded: true).Where(static dot => dot.StartsWith(Town, StringComparison.Ordinal)).Select(static dot => dot[Town.Length..].Split(" (")[0])];
}
