using System.Globalization;
using Harbour.Engine;
using Harbour.Game;
using PB_StageDatas;

namespace BattleCore;

/// <summary>The sizes of dropped coins; further ones look like the normal size.</summary>
public enum CoinType { Big = 1, Normal = 2, Small = 3 }

/// <summary>
/// Lets the unit that caused the run drop coins. They are worth a value of the stage together, in pieces of the values that the
/// third parameter lists; how many there are of each size is left to chance.
/// </summary>
public sealed class TC_DropCoin : InstantAction
{
    /// <summary>
    /// Divides a total. The coins of the smallest value take what chance leaves over, the last one less than its value.
    /// </summary>
    internal static List<DropTypeNumber> Split(float total, float[] values)
    {
        var batches = new List<DropTypeNumber>();
        for (var i = 0; i < values.Length; i++)
        {
            if (total >= values[i])
                Take(i, SMath.Random.Range(1, (int)(total / values[i]) + 1));
        }

        var last = values.Length - 1;
        if (total >= values[last])
            Take(last, (int)(total / values[last]));
        if (total > 0)
            batches.Add(new DropTypeNumber((CoinType)(last + 1), total, 1));
        return batches;

        void Take(int index, int count)
        {
            batches.Add(new DropTypeNumber((CoinType)(index + 1), values[index], count));
            total -= values[index] * count;
        }
    }

    protected override void Do(TriggerHandlerCellInfo info, long triggerManID)
    {
        var values = Values(TextOf(info, 2));
        var value = EditorObjectManager.Instance.GetEditerObject(TargetOf(info, 1)) as StageValue;
        if (values.Length == 0 || value is null || EntityManager.Instance.GetCharacter(triggerManID).Alive() is not { } unit)
        {
            Debug.LogError($"Drop Coin Error! {triggerManID} can't drop the value {TargetOf(info, 1)} in coins of \"{TextOf(info, 2)}\"");
            return;
        }

        var purse = unit.Object.GetOrAddComponent<DropCoinBehaviour>();
        foreach (var batch in Split(Convert.ToSingle(value.GetValue(), CultureInfo.InvariantCulture), values))
            purse.DropCoin(batch.Number, batch.Count, (int)batch.Type);
    }

    /// <summary>The largest first. What is no number or worth nothing is left out.</summary>
    internal static float[] Values(string list) =>
    [
        .. list.Split(',')
            .Select(static t => float.TryParse(t, NumberStyles.Float, CultureInfo.InvariantCulture, out var worth) ? worth : 0)
            .Where(static worth => worth > 0)
            .OrderDescending(),
    ];

    /// <summary>Coins of one size, each worth the same.</summary>
    internal readonly record struct DropTypeNumber(CoinType Type, float Number, int Count);
}
