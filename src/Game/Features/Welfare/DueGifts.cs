/*
 * Collects the waiting presents into a queue and claims them one by one. Take first asks for the
 * login, level and stamp states, and for the festival's if it is on, because Due and OfFestival
 * read those answers to build the queue. Next then sends one request at a time, calls itself again
 * from the reply or the refusal, and shows the summed things once the queue is empty. Each gift's
 * Taken callback writes the new state back into the shared data that the panels read.
 */
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Every present that waits, taken by one press and shown together: stamps and their chests, login, levels, minutes played, a
/// meal, settling in, and what the festival owes.
/// </summary>
internal static class DueGifts
{
    private const long Energy = 114001100;
    private const int FestivalTabs = 3;

    private static readonly string[] Badges =
        [RedDotEnum.Red_Welfare_Gift_NonLeaf, RedDotEnum.Red_Welfare_Sign_NonLeaf, RedDotEnum.Red_Welfare_Energy_NonLeaf,
            RedDotEnum.Red_Welfare_Level_NonLeaf];

    /// <summary>
    /// &amp;&amp; binds before ||, so the badges count only when the red dot manager is set up,
    /// while the online timer and the newcomer gifts are checked without it.
    /// </summary>
    public static bool Wait => GameRedDot.RedDotMgr is { IsSetUp: true } dots
        && (Array.Exists(Badges, badge => dots.GetValue(badge) > 0)
            || IsFestival && dots.GetValue(RedDotEnum.Red_Carnival_Root_NonLeaf) > 0)
        || IsTimeUp || NewPlayerWelfarePanelModul.RewardDataDetails.Exists(static gift => gift.state == GiftState.Waits);

    private static bool IsFestival => UI_Setting.GetInstance() is { isFestival: true };

    private static bool IsTimeUp => !OnlineData.IsOver && OnlineData.Instance.GetCountDown() == 0;

    /// <summary>Asks what waits, then for one thing after the other. What the server refuses stays where it is.</summary>
    /// <param name="done">Follows in any case, also when no answer comes.</param>
    public static void Take(Action done) => StartWelfareModel.Ask((_, login) =>
        RewardClaim.Ask(MessageID.common_level_reward_list_req, [], levels => Stamps.Ask(() =>
        {
            // OfFestival reads CurrentDay and Goals, so the festival has to be asked before Begin.
            // If that is refused, done runs and nothing is claimed.
            if (IsFestival)
                CarnivalManager.Ask(1, Begin, done);
            else
                Begin();

            // The spreads run both iterators to their end here, so the whole queue is fixed before
            // the first claim changes any state.
            void Begin() => Next(new([.. Due(login, GiftStates.Read(levels)), .. IsFestival ? OfFestival() : []]), [], done);
        }, done), done), done);

    private static void Next(Queue<Gift> left, List<ItemData> got, Action done)
    {
        if (!left.TryDequeue(out var gift))
        {
            // If every claim was refused or nothing waited, no reward window is opened.
            if (got.Count > 0)
                RewardClaim.Show(got);
            done();
            return;
        }

        RewardClaim.Ask(gift.Request, gift.Values, reply =>
        {
            // Taken must run before Things is read, because the festival's token gift fills its
            // list from the reply.
            gift.Taken?.Invoke(reply);
            foreach (var thing in gift.Things)
            {
                // Equal ids are merged into the first entry: 50 and then 30 of one thing are shown
                // as 80.
                if (got.Find(known => known.Id == thing.Id) is { } known)
                    known.Count += thing.Count;
                else
                    got.Add(thing);
            }

            // A refused claim takes the other callback, which goes on without adding the gift's
            // things.
            Next(left, got, done);
        }, () => Next(left, got, done));
    }

    private static IEnumerable<Gift> Due(Dictionary<int, GiftState> login, Dictionary<int, GiftState> levels)
    {
        // Rows count from 0 but login days from 1, so row 0 is looked up under key 1.
        var days = StartWelfareModel.Rows.Where((_, day) => login.GetValueOrDefault(day + 1, GiftState.NotYet) == GiftState.Waits)
            .ToArray();
        // One request covers all waiting login days, so their things are joined into a single
        // gift.
        if (days.Length > 0)
            yield return new(MessageID.common_newbie_reward_req, [],
                [.. days.SelectMany(static row => RewardClaim.Things(row.goodsItem))]);
        var stamps = playerData.GetInstance().singnData.SignInfo!;
        if (!stamps.IsSignedToday)
        {
            // The stamp's gift is picked with the count before signing: after 4 stamps it is
            // Rows[4], the fifth. The count rises only when the reply comes.
            yield return new(MessageID.common_everyday_sign_req, [], [Stamps.GiftOf(Stamps.Rows[stamps.SignCount])], reply =>
            {
                stamps.Date = AscertainUtil.TryGetInt(reply, "sign_date", stamps.Date);
                stamps.SignCount++;
            });
        }

        // The queue is built before today's stamp is claimed, so that stamp is counted in advance:
        // 4 stamps and not signed today asks for the chests of 5. Chests are numbered from 1,
        // their status list from 0.
        foreach (var (chest, thing) in Stamps.Chests(stamps.SignCount + (stamps.IsSignedToday ? 0 : 1)))
            yield return new(MessageID.common_everyday_sign_reward_req, new JsonMap { ["arg1"] = chest }, [thing],
                _ => stamps.AccumSignStatusList[chest - 1] = true);
        foreach (var row in Tables.Rows<LevelRewardNode>())
        {
            if (levels.GetValueOrDefault(row.id, GiftState.NotYet) == GiftState.Waits)
                yield return new(MessageID.common_get_level_reward_req, new JsonMap { ["id"] = row.id },
                    UpgradeGiftBagItem.Things(row));
        }

        if (IsTimeUp)
            yield return new(MessageID.common_draw_online_reward_req, [],
                OnlineData.Things(OnlineData.Gifts[OnlineData.currRewardId]), OnlineData.Take);
        if (UIGetEnergyPanel.Served is { } meal)
            yield return new(MessageID.common_timeing_dining_req, [], RewardClaim.Things(new[,] { { Energy, (long)meal.power } }),
                UIGetEnergyPanel.NoteEaten);
        foreach (var gift in NewPlayerWelfarePanelModul.RewardDataDetails.Where(static gift => gift.state == GiftState.Waits))
            yield return new(MessageID.common_noob_66_award_req, new JsonMap { ["id"] = gift.id }, gift.Things,
                _ => gift.state = GiftState.Taken);
    }

    private static IEnumerable<Gift> OfFestival()
    {
        // With CurrentDay 3 this goes through days 0 to 2 and tabs 0 to 2 of each. The goal marked
        // as done is the object held in CarnivalManager.Goals, so the panel sees the change too.
        foreach (var (row, goal) in Enumerable.Range(0, CarnivalManager.CurrentDay)
            .SelectMany(static day =>
                Enumerable.Range(0, FestivalTabs).SelectMany(tab => CarnivalManager.GetWhichDayAndTabData(day, tab)))
            .Where(static target => target.Info.state == CarnivalRewardState.Reward))
            yield return new(MessageID.carnival_detail_reward_req, new JsonMap { ["id"] = row.ID }, Loots.Things(row.reward),
                _ => goal.state = CarnivalRewardState.RewardDone);
        // The amount is known only from the reply, so the gift is queued with an empty list that
        // its Taken callback fills before Next adds it up.
        List<ItemData> tokens = [];
        if (GameRedDot.RedDotMgr?.GetValue(RedDotEnum.Red_Carnival_TargetReward_Leaf) > 0)
            yield return new(MessageID.carnival_target_reward_req, [], tokens,
                reply => tokens.AddRange(AllRewardObjCtrl.Things(reply)));
    }

    private sealed record Gift(uint Request, JsonMap Values, List<ItemData> Things, Action<JsonMap>? Taken = null);
}
