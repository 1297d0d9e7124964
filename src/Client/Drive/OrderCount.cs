using System.Globalization;
using System.Text.RegularExpressions;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// For how long an order asks for something that can't be done, or needn't be any more. It holds what one reads against what one sees, and knows nothing of the conditions by which orders come and go: blows while the guest is beyond them
/// or nobody is there, a step off red ground for who stands on none. Also which orders are too long for a glance.
/// </summary>
internal sealed partial class OrderCount
{
    /// <summary>Nobody sees sooner that it is wrong, and nobody reads more words than this while they fight.</summary>
    private const float Glance = 0.3f;
    private const int MostWords = 6;

    /// <summary>Whom one can strike is so near at most: the key leads there.</summary>
    private const float Near = 9;

    private readonly Dictionary<string, float> wrong = [];
    private readonly HashSet<string> lengthy = [];
    private string? now;
    private float since;

    /// <param name="words">What stands in the corner without a tick; nothing while nothing does.</param>
    public void Look(string? words, CharacterState hero, SceneBaseManager scene, bool isOnRed, float passed)
    {
        words = words?.ReplaceLineEndings(" ");
        if (words != null && Word().Count(words) > MostWords)
            lengthy.Add(words);
        var fault = words == null ? null
            : StepsOff().IsMatch(words) ? isOnRed ? null : "no red"
            : !Strikes().IsMatch(words) ? null
            : !HomeBell.IsDance && !SceneBaseManager.GuestTakesBlows && SceneBaseManager.GuestBeyondBlows(hero) != null ? "in vain"
            : scene.Beckons != null || scene.enemy.Exists(foe => foe.IsStanding() && BattleUtil.ReachPos(foe, hero, Near)) ? null : "nobody there";
        fault = fault == null ? null : $"{words}: {fault}";
        since = fault == now ? since + passed : 0;
        now = fault;
        if (fault != null && since > Glance)
            wrong[fault] = wrong.GetValueOrDefault(fault) + passed;
    }

    public override string ToString() => string.Create(CultureInfo.InvariantCulture, $"untrue orders {wrong.Values.Sum():0.0} s{string.Concat(wrong.OrderByDescending(static one => one.Value).Select(static one => string.Create(CultureInfo.InvariantCulture, $" ({one.Key} {one.Value:0.0})")))}")
        + (lengthy.Count == 0 ? "" : $", too long: {string.Join(" | ", lengthy)}");

    [GeneratedRegex("step aside|step off|off the red|dodge", RegexOptions.IgnoreCase)]
    private static partial Regex StepsOff();

    /// <summary>Keys and numbers are seen, not read.</summary>
    [GeneratedRegex(@"\p{L}[\p{L}'’-]+")]
    private static partial Regex Word();

    [GeneratedRegex(@"^(?!Let ).*\b(strike|hit|knock|swing)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Strikes();
}
