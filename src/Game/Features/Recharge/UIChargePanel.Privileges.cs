/*
 * Fills the privileges side of the bank for one VIP level at a time. The field next holds that
 * level; Turn and ShowVIPInfo set it within 1 and LastLevel, and ShowLevel then redraws texts,
 * hero, gift, arrows and claim button from its table row. A claim goes to the server with next,
 * and UIChargeMgr calls ReceiveVIPRewardSuccess once the reply has been taken in.
 */
using Harbour.Engine;

namespace Harbour.Game;

// What each VIP level brings: its privileges, a hero, and a gift that is taken once.
public sealed partial class UIChargePanel
{
    /// <summary>
    /// The mark in a text template that a number replaces.
    /// </summary>
    private const string Value = "&W";

    /// <summary>How far behind the value's mark a template may have its "%": a colour ends between them.</summary>
    private const int ToPercent = 5;

    /// <summary>The level that is shown.</summary>
    private int next = 1;

    /// <summary>
    /// The gift of the level last drawn by ShowLevel, kept so that it can be shown when the claim
    /// succeeds.
    /// </summary>
    private List<ItemData> gift = [];

    /// <summary>
    /// At least 1, even with an empty table, because Math.Clamp throws when its upper bound lies
    /// below the lower one.
    /// </summary>
    private static int LastLevel => Math.Max(1, Levels.Select(static level => (int)level.id).DefaultIfEmpty(1).Max());

    /// <summary>The gift is the player's.</summary>
    public void ReceiveVIPRewardSuccess()
    {
        RewardClaim.Show(gift);
        ShowLevel();
    }

    private void ShowGuiZuTeQuan()
    {
        ShowSide(isPrivileges: true);
        ShowLevel();
    }

    private void Turn(int by)
    {
        next = Math.Clamp(next + by, 1, LastLevel);
        ShowLevel();
    }

    private void ShowLevel()
    {
        // A level without a row leaves the page as it was.
        if (Tables.Row<VipNode>(next) is not { } level)
            return;
        Text("NobleList/NobleLevelLB", TI18N.GetLang(101638) + next + TI18N.GetLang(101639));
        Text("NobleList/NobleScrollView/ListLabel", $"{level.info}\n{Privileges(level)}".Trim('\n'));
        Get<ScrollView>("NobleList/NobleScrollView").ResetPosition();
        Find("NobleList/LeftArrowBtn").Active = next > 1;
        Find("NobleList/RightArrowBtn").Active = next < LastLevel;
        // Each arrow's dot covers all levels on its side, not just the neighbour. At level 1 the
        // range 1 to 0 is empty, so the left dot stays off.
        Find("NobleList/LeftArrowBtn/RedDot").Active = IsGiftWaiting(1, next - 1);
        Find("NobleList/RightArrowBtn/RedDot").Active = IsGiftWaiting(next + 1, LastLevel);

        Text("RewardList/RewardHeroLevelLB",
            TI18N.GetLang("UI_VIP_TY_001").Replace(Value, $"{level.heroRewardLevel}", StringComparison.Ordinal));
        Text("RewardList/RewardHeroNameLB", level.heroRewardName);
        Text("RewardList/RewardHeroDesLB", level.heroRewardDes);
        Get<Picture>("RewardList/RewardHeroTexture").Texture = ResourceManager.Instance.GetTexture2D(level.original_painting);
        Find("RewardList/RewardHeroStarsGroup").Active = level.heroRewardStar > 0;
        // With 4 stars, star1 to star4 are lit, and the last two are dark.
        for (var star = 1; star <= 6; star++)
            Find($"RewardList/RewardHeroStarsGroup/star{star}/star").Active = star <= level.heroRewardStar;

        gift = RewardClaim.Things(level.gift);
        FirstChargeRewardItem.Fill(Get<Grid>("RewardList/RewardScroll/RewardGrid"), gift);
        Get<ScrollView>("RewardList/RewardScroll").ResetPosition();
        ShowClaim();
    }

    private void ShowClaim()
    {
        // Taken gifts are marked with 1 under the level's number as text; a missing entry counts
        // as not taken.
        var (button, isTaken) = (Get<GUISingleButton>("RewardList/ReceiveRewardBtn"),
            Role.hasReceiveVIPReward.GetValueOrDefault($"{next}") == 1);
        var isMine = Role.vip >= next;
        // Three cases: the level isn't reached, the gift is taken, or it can be claimed. Only the
        // last enables the button and shows the dot.
        button.text = !isMine ? $"V{next}{TI18N.GetLang(101646)}" : TI18N.GetLang(isTaken ? 101647 : 101648);
        button.state = isMine && !isTaken ? ButtonState.Normal : ButtonState.Disabled;
        Find("RewardList/ReceiveRewardBtn/redDot").Active = isMine && !isTaken;
    }

    /// <summary>Whether one of the levels has a gift that the player can take.</summary>
    private static bool IsGiftWaiting(int from, int to) => Enumerable.Range(from, Math.Max(0, to - from + 1)).Any(static level =>
        level <= Role.vip && Role.hasReceiveVIPReward.GetValueOrDefault($"{level}") != 1);

    private void OnReceiveRewardBtnClick() => ClientSendDataMgr.GetSingle().GetRechargeSend().SendReceiveRewardInfo(next);

    /// <summary>Functions that the level opens, then what it allows.</summary>
    private static string Privileges(VipNode level)
    {
        var functions = (level.open_system ?? []).Select(static id => Tables.Row<UnLockFunctionNode>(id)?.info + "\n");
        // A code in upgrade_vipsys is a position in this sorted list, counted from 1, and also the
        // case number in Of. Both must stay in step when an effect is added. Codes outside the
        // list, or with a value of 0, are left out.
        var effects = Tables.Rows<VIPEffectNode>().OrderBy(static effect => effect.id).ToArray();
        var allowed = (level.upgrade_vipsys ?? []).Where(code => code >= 1 && code <= effects.Length && Of(level, code) > 0)
            .Select(code => Put(effects[code - 1].info, Of(level, code)));
        return string.Concat(functions.Concat(allowed));
    }

    /// <summary>
    /// Where "%" stands five characters after the start of the mark, the value is a fraction:
    /// "&amp;W[-]%" with 0.15 becomes "15[-]%". Otherwise the number goes in as it is.
    /// </summary>
    private static string Put(string template, float value)
    {
        var at = template.IndexOf(Value, StringComparison.Ordinal);
        var isPercent = at >= 0 && template.ElementAtOrDefault(at + ToPercent) == '%';
        return template.Replace(Value, NumberText.Of(isPercent ? MathF.Round(value * 100, 2) : value), StringComparison.Ordinal);
    }

    /// <summary>
    /// An unknown code gives 0, which Privileges takes as nothing to list.
    /// </summary>
    private static float Of(VipNode level, int code) => code switch
    {
        1 => level.sweep,
        2 => level.buy_power,
        3 => level.gold_pointing,
        4 => level.reset_elite,
        5 => level.abattoir_ticket,
        6 => level.retroactive_limit,
        7 => level.friend_limit,
        8 => level.horn,
        9 => level.proving,
        10 => level.medicament_road,
        11 => level.gold_road,
        12 => level.Soulbox_refresh,
        _ => 0,
    };
}
