/*
 * Fills the card of one fighter with face, level, name and place. ShowPlayer and ShowOpponent
 * gather these for their side and hand them to RefreshUI. Both places come from Global.mrk and
 * Global.drk, so the settlement must be stored there first.
 */
using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Somebody who fought, and the place that they have now.</summary>
public sealed class ArenaItem : Component
{
    public Sprite pIcon, arrow;
    public Label pLevel, pName, pRank;
    public Label? noChangeRankLabel;

    public void RefreshUI(string icon, int lvl, string name, string rank, bool isShowArr)
    {
        Object.Active = true;
        (pIcon.Atlas, pIcon.SpriteName) = (ResourceManager.Instance.GetUIAtlas("UIHeroHead"), icon);
        (pLevel.Text, pName.Text, pRank.Text) = (lvl.ToString(CultureInfo.InvariantCulture), Label.Escape(name), rank);
        // Arrow and place go together. Where the card has the other label, it stands in for them
        // when they are hidden.
        arrow.Object.Active = pRank.Object.Active = isShowArr;
        if (noChangeRankLabel == null)
            return;
        noChangeRankLabel.Object.Active = !isShowArr;
        noChangeRankLabel.Text = TI18N.GetLang("JDC_JS_PM_001");
    }

    /// <summary>The player, with the face of their main hero.</summary>
    public void ShowPlayer(bool isShowArr)
    {
        var player = playerData.GetInstance();
        // Without data for the main hero the card stays as it was.
        if (player.GetHeroDataByID(GameLibrary.mainPlayer) is { } hero)
            RefreshUI(hero.heroSkin?.iconName ?? "", player.selfData.level, player.selfData.playeName, PlaceText(Global.mrk),
                isShowArr);
    }

    public void ShowOpponent(bool isShowArr)
    {
        if (Global.EnemyArenahero is not { } opponent)
            return;
        // A face number that isn't in the table gets a random portrait, such as yx_003.
        var face = Tables.Row<RoleIconAttrNode>(Global.dPhoto)?.icon_name ?? $"yx_00{Looks.Range(1, 10)}";
        RefreshUI(face, opponent.lvl, opponent.nm, PlaceText(Global.drk), isShowArr);
        arrow.SpriteName = "hongjiantou"; // they have gone down
    }

    private static string PlaceText(int place) => place.ToString(CultureInfo.InvariantCulture);
}
