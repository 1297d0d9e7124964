using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Kinds of pictures that carry text.</summary>
public enum LanguageAtlasType { EnglishAtlas, BattleTextEnglish }

/// <summary>Functions that the whole game shares.</summary>
public static partial class FerrowUtil
{
    /// <summary>
    /// The text of a key as it is stored in the player's language; "0", "#" and the empty key stand for themselves.
    /// </summary>
    public static string GetLanguageConfigValue(string? key) => key is "0" or "#" or "" ? key : LanguageMgr.Find(key) ?? "";

    /// <summary>Gives a label its own text: that of the class name followed by the label's name.</summary>
    public static void ToLocalization(Label label, string className)
    {
        var key = className + label.Name;
        label.Key = key;
        label.Text = TI18N.GetLang(key);
        if (LanguageMgr.Instance.GetLabelConfig(key) is not null)
            SetLabelConfig(label, key);
    }

    public static void ToLocalTin18(Label? label, int key)
    {
        if (label != null)
            label.Text = TI18N.GetLang(key);
    }

    /// <summary>
    /// Lays a label out as the player's language wants it. Templates are made for Chinese, which changes nothing.
    /// </summary>
    public static void SetLabelConfig(Label label, string key)
    {
        if (DataDefine.languageType == LanguageType.chinese || LanguageMgr.Instance.GetLabelConfig(key) is not { } layout)
            return;
        (label.FontSize, label.Overflow, label.Align) = (layout.fontSize, layout.overflow, layout.alignment);
        if (layout.spacingX != 0)
            label.Spacing = label.Spacing with { X = layout.spacingX };
        label.Resize(layout.sizeX, layout.sizeY);
        label.Object.LocalPosition = label.Object.LocalPosition with { X = layout.posX, Y = layout.posY };
    }

    public static void SetLabelConfig(Label label, int key) => SetLabelConfig(label, key.ToString(CultureInfo.InvariantCulture));

    /// <summary>Shows a picture that carries text in the player's language.</summary>
    public static void SetLocalizationAtlas(Sprite? sprite, LanguageAtlasType type, string spriteName)
    {
        if (sprite == null || DataDefine.IsChinese)
            return;
        if (spriteName.Length > 0)
            sprite.SpriteName = spriteName;
        sprite.Atlas = type == LanguageAtlasType.EnglishAtlas ? GetLanguageAtlasByLanguage() : GetBattleAtlasByLanguage();
    }

    public static Atlas? GetLanguageAtlasByLanguage() => DataDefine.languageType switch
    {
        LanguageType.english => LanguageMgr.Instance.EnglishAtlas,
        LanguageType.arabic => LanguageMgr.Instance.ArabicAtlas,
        LanguageType.polish => LanguageMgr.Instance.PolishAtlas,
        _ => null,
    };

    public static Atlas? GetBattleAtlasByLanguage() => DataDefine.languageType switch
    {
        LanguageType.english => LanguageMgr.Instance.BattleTextEnglish,
        LanguageType.arabic => LanguageMgr.Instance.BattleTextArabic,
        LanguageType.polish => LanguageMgr.Instance.BattleTextPolish,
        _ => null,
    };

    public static void SetLocalizationTexture(Picture? picture, string path)
    {
        if (picture != null && DataDefine.languageType != LanguageType.chinese)
            picture.Texture = ResourceManager.Instance.GetTexture2D(path);
    }
}
