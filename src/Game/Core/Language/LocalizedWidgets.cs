using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Gives the label on its object a text with a number, and that text's layout.</summary>
public sealed class LocalizationLabel : Component
{
    public int key;

    protected override void OnCreated()
    {
        if (DataDefine.languageType == LanguageType.chinese || GetComponent<Label>() is not { } label)
            return;
        FerrowUtil.ToLocalTin18(label, key);
        FerrowUtil.SetLabelConfig(label, key);
    }
}

/// <summary>Lays the label on its object out as the player's language wants it.</summary>
public sealed class LocalizationSetLabel : Component
{
    public string key = "";

    protected override void OnCreated()
    {
        if (GetComponent<Label>() is { } label)
            FerrowUtil.SetLabelConfig(label, key);
    }
}

/// <summary>Shows the picture on its object with text in the player's language.</summary>
public sealed class LocalizationSprite : Component
{
    public LanguageAtlasType languageAtlasType = LanguageAtlasType.BattleTextEnglish;

    protected override void OnCreated() => FerrowUtil.SetLocalizationAtlas(GetComponent<Sprite>(), languageAtlasType, "");
}
