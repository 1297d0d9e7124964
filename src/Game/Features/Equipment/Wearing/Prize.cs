using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The best of what a victory has brought, large: what it is, and a sentence about it.</summary>
public sealed class Prize : GearRow
{
    private const string Heads = "UIHeroHead";

    public Label title;

    public void Show(GearFind find)
    {
        Show(find.Piece, find.Hero);
        title.Text = TI18N.GetLang("PrizeFound");
        var better = GearFinds.InFights(find.Piece.Node, find.Hero).Tell(find.Hero);
        gain.Text = (better.Length > 0 ? $"[F0C878]{better}[-]\n" : "") + find.Piece.Node.describe;
    }

    /// <summary>Something that nobody wears.</summary>
    private void Show(string kind, string? atlas, string? picture, string name, string words)
    {
        headFrame.Object.Active = head.Object.Active = worn.Active = false;
        (icon.Atlas, icon.SpriteName) = (ResourceManager.Instance.GetUIAtlas(atlas), picture ?? "");
        (title.Text, thing.Text, gain.Text) = (kind, name, words);
        Object.Active = true;
    }

    /// <summary>Somebody who comes along from now on, else the hero, who has grown and shows it in the next fight. False when there is nothing.</summary>
    internal bool ShowNews(IEnumerable<long> won)
    {
        var leader = GearFinds.Team.FirstOrDefault();
        if (won.Select(static id => new ItemData(id)).FirstOrDefault(static thing => thing.Node.types == (int)ItemType.HeroCard) is { } joins)
            Show(TI18N.GetLang("PrizeHero"), Heads, joins.Node.icon_name, joins.Name, joins.Node.describe ?? "");
        else if (leader is { settlementPreLevel: > 0 and var before } && leader.lvl > before)
        {
            Show(TI18N.GetLang("PrizeStronger"), Heads, leader.heroSkin?.iconName, leader.node?.name() ?? "", TI18N.GetLang(Debut.AwaitGrown(leader)));
        }
        else
        {
            return false;
        }

        return true;
    }
}

// Where there is nothing to wear, something else is worth a look.
public partial class UITheBattle
{
    private partial void ShowPrize(IEnumerable<long> won)
    {
        if (StoryWay.IsOn && head.Find("Prize") is { } place && place.GetComponent<Prize>()!.ShowNews(won))
            place.LocalPosition -= Vector3.UnitY * RoomOfMissed;
    }
}
