using Harbour.Engine;

namespace Harbour.Game;

// How rare a hero is.
public partial class GameLibrary
{
    /// <summary>The most stars a hero can have.</summary>
    public const int HeroStar = 6;

    /// <summary>Shows how rare a hero is by the frame around them.</summary>
    public static void ChangeHeroRarityIcon(Sprite sprite, HeroData? hero)
    {
        if (hero is null)
            return;
        sprite.SpriteName = hero.node?.rarity switch
        {
            2 => "skuang",
            3 => "sskuang",
            4 => "ssskuang",
            5 => "XSkuang",
            _ => "Akuang",
        };
    }

    public static void ChangeHeroRarityIcon(GUISingleSprite sprite, HeroData? hero) => ChangeHeroRarityIcon(sprite.Sprite, hero);
}
