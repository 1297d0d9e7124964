using Harbour.Engine;
using PB_Datas;

namespace Harbour.Game;

/// <summary>What the player gathers a hero's tokens for: to call them, then for each star.</summary>
public static class TokenGoal
{
    private static playerData Player => playerData.GetInstance();

    /// <summary>How many tokens the hero's next step takes; 0 when there is none, or when the item is no token.</summary>
    public static int Needed(ItemNodeState token)
    {
        if (token.types != (int)ItemType.SoulStone || DatasManager.Instance.GetData<HeroPbData>(token.target_id) is not { } hero
            || Tables.Row<UpgradeRarityConsumeNode>(hero.rarity) is not { } costs)
            return 0;
        return Player.GetHeroDataByID(hero.ID) is not { } own ? costs.call_stone_num
            : own.star < GameLibrary.HeroStar ? costs.stone_num_star?.ElementAtOrDefault(own.star) ?? 0
            : 0;
    }

    /// <summary>As the cards of heroes say it: how many there are, of how many; green once they are enough.</summary>
    public static string Short(ItemNodeState token) =>
        Needed(token) is > 0 and var needed && Player.GetItemCountById(token.props_id) is var count
        ? $"[{(count < needed ? "63c6ff" : "2dd740")}]{count}[-]/{needed}"
        : "";

    /// <summary>What tokens lead to, in place of their name: how many there are, of how many, and then who comes. Nothing for what leads to no hero.</summary>
    public static string Ahead(ItemNodeState token) =>
        Needed(token) is > 0 and var needed && DatasManager.Instance.GetData<HeroPbData>(token.target_id) is { } hero
        ? string.Format(TI18N.GetLang(Player.GetHeroDataByID(hero.ID) == null ? "TokensThenComes" : "TokensThenStar"), Math.Min(needed, Player.GetItemCountById(token.props_id)), needed, hero.name())
        : "";

    /// <summary>A line below an item's description; nothing for what leads to no hero.</summary>
    public static string Line(ItemNodeState token) => Short(token) is { Length: > 0 } count
        ? "\n" + TI18N.GetLang(Player.GetHeroDataByID(token.target_id) == null ? "TokensToCall" : "TokensToStar") + count
        : "";
}
