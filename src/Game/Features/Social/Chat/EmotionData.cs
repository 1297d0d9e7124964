using System.Globalization;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>What a piece of a chat text is.</summary>
public enum InfoType { Text = 0, Face = 1 }

/// <summary>One emotion inside a text: which it is, and where it stands.</summary>
public sealed partial class EmotionData
{
    public int start_index;
    public int end_index;
    public string atlas_name = "";
    public string sprite_name = "";
    public float spriteWidth;
    public float spriteHigh;

    /// <summary>Further pictures of an animated emotion.</summary>
    public int facelenth;

    /// <summary>The code as it was typed.</summary>
    public string chatContent;

    public int spriteId;
    public int line_index;
    public System.Numerics.Vector3 pos;
    public SceneObject? go;
    public InfoType textType;

    /// <summary>There is such an emotion.</summary>
    public bool isHaveID;

    public float fontSize;
    public int nodeType;

    public EmotionData(string text, InfoType type, float fontSize)
    {
        (chatContent, textType, this.fontSize) = (text, type, fontSize);
        if (type != InfoType.Face)
            return;
        if (int.TryParse(GetSpriteId(text), CultureInfo.InvariantCulture, out spriteId))
            isHaveID = GetChannelLabel(spriteId);
        else
            GameDebug.LogError($"testInfo{text}---匹配出来的id{GetSpriteId(text)}", DebugLevel.None);
    }

    /// <summary>The row of a code such as "{2011}".</summary>
    public static ExpressionNode? FindFace(string code) =>
        int.TryParse(GetSpriteId(code), CultureInfo.InvariantCulture, out var id)
        ? Tables.Row<ExpressionNode>(id)
        : null;

    /// <summary>The first number in a text, or nothing.</summary>
    public static string GetSpriteId(string text) => Digits().Match(text).Value;

    public bool GetChannelLabel(int id)
    {
        if (Tables.Row<ExpressionNode>(id) is not { } row)
            return false;
        (sprite_name, atlas_name, nodeType) = (row.icon_name, row.icon_atlas, row.type);
        (spriteWidth, spriteHigh, facelenth) = (row.icon_long, row.icon_high, row.facelenth);
        return true;
    }

    [GeneratedRegex("[0-9]+")]
    private static partial Regex Digits();
}
