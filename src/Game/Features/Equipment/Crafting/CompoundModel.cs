/*
 * Handles the server's answers about combining. OnCreated ties four message types to their
 * handlers, and OnDestroyed drops them again by type. Two handlers write the player's settings
 * into CompoundSettingInfo; the other two turn the outcome of a single or a one-go combining into
 * rewards, a tip or an error. Both of these ask for the bag before they look at the code and for
 * the gear at the end. Rewards pass through the Show routine, which waits a little and splits long
 * lists into pages.
 */
using System.Collections;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows what came of combining, and keeps what the player lets the workshop combine in one go.</summary>
public sealed class CompoundModel : Component
{
    /// <summary>
    /// The item id under which returned gold is shown as a stack among the rewards.
    /// </summary>
    private const long Gold = 114000100;
    private const int PageSize = 10;
    private const float RewardDelay = 0.5f;
    private const float PageSeconds = 3;

    // What the server says beside its own codes.
    private const int Lost = -1;
    private const int Refused = 5;

    // How the rewards are shown.
    private const int Plain = 0;
    private const int Won = 1;
    private const int Failed = 2;

    /// <summary>
    /// OnCreated and OnDestroyed both walk this table, so a pair that is added here is also removed
    /// again.
    /// </summary>
    private static readonly (MessageMediatType About, Act<CCompoundHandle.CompoundMsg> Listener)[] Choices =
    [
        (MessageMediatType.new_equip_composite_set_info_ret, ReadChoices),
        (MessageMediatType.new_equip_composite_set_ret, OnSaved),
    ];

    protected override void OnCreated()
    {
        foreach (var (about, listener) in Choices)
            MessageMediator.AddListener(about, listener);
        MessageMediator.AddListener<CCompoundHandle.CompoundMsg>(MessageMediatType.new_equip_composite_item_ret, OnCombined);
        MessageMediator.AddListener<CCompoundHandle.CompoundMsg>(MessageMediatType.new_equip_composite_one_key_ret,
            OnAllCombined);
    }

    protected override void OnDestroyed()
    {
        foreach (var (about, _) in Choices)
            MessageMediator.RemoveAllListener(about);
        MessageMediator.RemoveAllListener(MessageMediatType.new_equip_composite_item_ret);
        MessageMediator.RemoveAllListener(MessageMediatType.new_equip_composite_one_key_ret);
    }

    private static void ReadChoices(CCompoundHandle.CompoundMsg msg)
    {
        // With any code but 0 the settings stay as they were.
        if (msg.packet.GetInt("ret") == 0)
            TakeChoices(msg, "param1", "param2");
    }

    private static void OnSaved(CCompoundHandle.CompoundMsg msg)
    {
        // Has to leave here, because whatever is not gear gets the tips for materials further
        // down.
        if (msg.type == CompoundType.CompoundDebris)
            return;
        var isGear = msg.type == CompoundType.CompoundEquip;
        if (msg.packet.GetInt("ret") != 0)
        {
            Control.Tip(TI18N.GetLang(isGear ? 101335 : 101337));
            return;
        }

        // For gear the fields are named prm1 and prm2 in this answer, but param1 and param2 in the
        // one that ReadChoices gets.
        TakeChoices(msg, "prm1", "prm2");
        Control.Tip(TI18N.GetLang(isGear ? 101334 : 101336));
    }

    /// <summary>Without a list of colours there are none.</summary>
    private static void TakeChoices(CCompoundHandle.CompoundMsg msg, string kept, string colours)
    {
        if (msg.type == CompoundType.CompoundMaterial)
        {
            CompoundSettingInfo.compoundMaterialSetIndex = ColoursIn(msg.packet, "param1");
        }
        else if (msg.type == CompoundType.CompoundEquip && msg.packet.data!.ContainsKey(kept))
        {
            // Reached when the answer holds the kept field; without it both gear settings keep
            // their old values.
            CompoundSettingInfo.compoundEquipSaveIndex = msg.packet.GetInt(kept);
            CompoundSettingInfo.compoundEquipSetIndex = ColoursIn(msg.packet, colours);
        }
    }

    /// <summary>
    /// A missing field, or a value that is not an int array, gives a new empty list. The packet's
    /// data itself must not be null.
    /// </summary>
    private static List<int> ColoursIn(CReadPacket packet, string key) => [.. packet.data!.GetValueOrDefault(key) as int[] ?? []];

    private static ItemData Stack(long id, long count) => new(id) { Count = FerrowUtil.LongToInt(count) };

    /// <summary>
    /// Returns a list so that callers can count it or spread it into the rewards: 500 gives one
    /// stack of 500, while 0 or a missing field gives an empty list.
    /// </summary>
    private static List<ItemData> GoldBack(CReadPacket packet) =>
        AscertainUtil.TryGetLong(packet.data, "restore_gold", 0) is var gold and > 0 ? [Stack(Gold, gold)] : [];

    private void OnCombined(CCompoundHandle.CompoundMsg msg)
    {
        // The page may be closed by the time the answer comes, so each use checks Alive. The
        // rewards and tips do not depend on it.
        var page = CompoundCtrl.Instance;
        var code = msg.packet.GetInt("ret");
        Workshop.AskForBag();
        switch (code)
        {
            case 0:
                var made = Stack(AscertainUtil.TryGetLong(msg.packet.data, "nId", 0), msg.packet.GetInt("nCnt"));
                page.Alive()?.CompoundWin(true);
                page.Alive()?.CreateItem(made, 0);
                // The page gets the item with the count nCnt; the reward shows the same item with
                // a count of 1, followed by the gold that came back, if there is any.
                ShowRewards([Stack(made.Id, 1), .. GoldBack(msg.packet)], Won);
                break;
            case Lost:
                page.Alive()?.CompoundWin(true);
                // A loss that returns gold is shown as a reward marked Failed, with its sound; a
                // loss without gold ends in a tip.
                if (GoldBack(msg.packet) is not { Count: > 0 } gold)
                {
                    Control.Tip(101332);
                    break;
                }

                AudioController.Instance.PlayUISound("forge-fails", false, true);
                ShowRewards(gold, Failed);
                break;
            case Refused:
                // False is passed for a refusal alone; a loss passes true, just as a win does.
                page.Alive()?.CompoundWin(false);
                Control.Tip(101333);
                break;
            default:
                ServerErrorCode.ShowServerErrorTip(code);
                break;
        }

        // Whatever happened, the list shows what is left.
        Workshop.AskForGear();
    }

    private void OnAllCombined(CCompoundHandle.CompoundMsg msg)
    {
        var code = msg.packet.GetInt("ret");
        var gold = GoldBack(msg.packet);
        Workshop.AskForBag();
        if (code is not (0 or Lost))
        {
            ServerErrorCode.ShowServerErrorTip(code);
        }
        else if (code == Lost && gold.Count == 0)
        {
            Control.Tip(101331);
        }
        else
        {
            // After a loss the answer may hold no list. It then counts as empty, and the returned
            // gold is shown by itself.
            var made = msg.packet.data!.GetValueOrDefault("lst") as JsonMap[] ?? [];
            ShowRewards(
                [.. made.Select(static item =>
                    Stack(AscertainUtil.TryGetLong(item, "id", 0), AscertainUtil.TryGetInt(item, "num", 0))), .. gold],
                Plain);
        }

        Workshop.AskForGear();
    }

    /// <summary>
    /// Started as a routine, so the handler goes on and asks for the gear before the rewards
    /// appear.
    /// </summary>
    private void ShowRewards(List<ItemData> items, int result) => StartRoutine(Show(items, result));

    private static IEnumerator Show(List<ItemData> items, int result)
    {
        yield return Wait.Seconds(RewardDelay);
        if (items.Count <= PageSize)
        {
            FerrowUtil.ShowReward(items, result);
            yield break;
        }

        // Up to 10 stacks were shown at once above; 23 come as pages of 10, 10 and 3, with a wait
        // of 3 seconds after each.
        foreach (var page in items.Chunk(PageSize))
        {
            // The page before has to go before the next one is shown; on the first round this
            // clears a reward panel left from earlier.
            Control.HideGUI(UIPanelID.UITaskRewardPanel);
            FerrowUtil.ShowReward([.. page], result);
            yield return Wait.Seconds(PageSeconds);
        }
    }
}
