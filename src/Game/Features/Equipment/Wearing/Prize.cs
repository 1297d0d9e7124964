using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>The best of what a victory has brought, large: what it is, and a sentence about it.</summary>
public sealed class Prize : GearRow
{
    private const string Heads = "UIHeroHead";

    /// <summary>On the way to the next fight fewer percent are no news: what one sees there is.</summary>
    private const int News = 10;

    public Label title, thing;

    public void Show(GearFind find)
    {
        Show(find.Piece, find.Hero);
        title.Text = TI18N.GetLang("PrizeFound");
        thing.Text = GoodsDataOperation.Instance.JointEquipNameColour(find.Piece.Name, find.Piece.GradeTYPE);
        var does = GearFinds.InFights(find.Piece.Node, find.Hero);
        if (GearChoice.IsChosen(find.Piece.Node))
        {
            gain.Text = $"[F0C878]{GearDeeds.Describe(find.Piece.Node)}[-]\n{find.Piece.Node.describe}";
            return;
        }

        var better = StoryWay.IsOn && Math.Max(does.Harder, does.Longer) < News ? string.Format(TI18N.GetLang("PrizeWatchWho"), find.Hero.node?.name()) : does.Tell(find.Hero);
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

    /// <summary>The level's page has named it for the first victory, and here it is.</summary>
    internal static bool IsPromised(long thing) => GameLibrary.receiveGoods?.ContainsKey(thing) != false && Tables.Row<SceneNode>(GameLibrary.dungeonId) is { first_prize: > 0 and var prize }
        && new ItemData(thing).Node.types == (int)ItemType.Equip && UISceneEntry.DropsOf(prize).Contains((int)thing);

    /// <summary>Somebody who comes along from now on, else the hero, who has grown and shows it in the next fight. False when there is nothing.</summary>
    internal bool ShowNews(IEnumerable<long> won)
    {
        var leader = GearFinds.Team.FirstOrDefault();
        var isGrown = leader is { settlementPreLevel: > 0 and var before } && leader.lvl > before;
        if (won.Select(static id => new ItemData(id)).FirstOrDefault(static thing => thing.Node.types == (int)ItemType.HeroCard) is { } joins)
            Show(TI18N.GetLang("PrizeHero"), Heads, joins.Node.icon_name, joins.Name, PrizeAhead.TraitsOf(joins));
        else if (won.Where(static id => IsPromised(id) || GearChoice.IsChosen(new ItemData(id).Node)).Select(static id => new ItemData(id)).FirstOrDefault() is { } promised)
        {
            Show(TI18N.GetLang("PrizeFound"), null, null, promised.Name, promised.Node.describe ?? "");
            ItemLook.DrawIcon(icon, promised);
            frame.SpriteName = ItemData.GetFrameByGradeType(promised.GradeTYPE);
            if (isGrown)
                Debut.AwaitGrown(leader!);
        }
        else if (isGrown)
        {
            Show(TI18N.GetLang("PrizeStronger"), Heads, leader!.heroSkin?.iconName, leader.node?.name() ?? "", TI18N.GetLang(Debut.AwaitGrown(leader)));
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
        if (!StoryWay.IsOn || head.Find("Prize") is not { } place || !place.GetComponent<Prize>()!.ShowNews(won))
            return;
        place.LocalPosition -= Vector3.UnitY * RoomOfMissed;
        Admire(hasPrize: true);
    }
}
