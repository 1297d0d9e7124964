using Harbour.Engine;

namespace Harbour.Game;

// Pictures that many panels choose alike, and folders of sounds in the player's language.
public partial class GameLibrary
{
    public static string Resource_Music => ChangeLanguage.GetSoundPath("Sound/BGM/");

    public static string Resource_Sound => ChangeLanguage.GetSoundPath("Sound/");

    public static string Resource_UISound => ChangeLanguage.GetSoundPath("Sound/UI/");

    public static string Resource_GuideSound => ChangeLanguage.GetSoundPath("Sound/Guide/");

    public static string Resource_DungenSound => ChangeLanguage.GetSoundPath("Sound/dungen/");

    /// <summary>All skills by id.</summary>
    public static OrderedDictionary<long, SkillNode>? skillNodeList => QvDataNodeTable<SkillNode>.GetSingleton().DataNodeList;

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
