using System.Numerics;
using System.Text.RegularExpressions;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>A text with emotions in it: each code such as "{12}" makes room for its picture, which stands in the line.</summary>
public partial class SymbolsLabel : Label
{
    private const string SpriteObject = "(clone)emotion_sprite";
    private const int FramesPerSecond = 3;

    /// <summary>The kind of those that name a channel: nothing may touch their text.</summary>
    private const int Badge = 1;

    /// <summary>A channel's badge is wider than its name by this much.</summary>
    private const float CaptionRoom = 24;

    /// <summary>Where the pictures are; without it they are found by their name alone.</summary>
    public Atlas? mAtlas;

    private readonly List<EmotionData> m_spriteList = [];
    private string tempText = "";

    /// <summary>Setting it puts the pictures in; reading gives the text with room for them.</summary>
    public string faceText
    {
        get => Text;
        set
        {
            if (value == tempText)
                return;
            tempText = value;
            ShowEmotionLabel();
        }
    }

    /// <summary>Sets the text anew.</summary>
    public void ShowEmotionLabel()
    {
        foreach (var old in m_spriteList)
        {
            if (old.go != null)
                old.go.DestroyNow();
        }

        m_spriteList.Clear();
        Text = tempText;
        for (var code = Code().Match(Text); code.Success; code = Code().Match(Text, code.Index + 1))
        {
            var emotion = new EmotionData(code.Value, InfoType.Face, FontSize);
            if (!emotion.isHaveID)
                continue;
            if (ChannelText(emotion.sprite_name) is not 0 and var key)
                emotion.spriteWidth = MathF.Max(emotion.spriteWidth, Measure($"[b]{TI18N.GetLang(key)}[/b]").X + CaptionRoom);
            MakeRoom(emotion, code.Index);
        }

        var places = CharacterPositions();
        var lines = places.Select(p => p.Position.Y).Distinct().ToList();
        foreach (var emotion in m_spriteList)
        {
            var at = PlaceOf(places, emotion);
            emotion.line_index = lines.IndexOf(at.Y);
            emotion.pos = new Vector3(at, 0);
            emotion.go = MakeSprite(emotion);
        }
    }

    /// <summary>In an interface that is turned round, texts at the left stand at the right.</summary>
    public void CoverPivot()
    {
        if (Mirroring.CoverUIByHorizontally && Align is TextAlign.Left or TextAlign.Right)
            Align = Align == TextAlign.Left ? TextAlign.Right : TextAlign.Left;
    }

    protected override void OnStarted()
    {
        base.OnStarted();
        if (DataDefine.languageType == LanguageType.english)
            Spacing = new Vector2(0, Spacing.Y);
    }

    /// <summary>Blanks take the code's place. Those that a line's end would part begin a new line.</summary>
    private void MakeRoom(EmotionData emotion, int start)
    {
        var blanks = emotion.nodeType == Badge
            ? (int)MathF.Ceiling(emotion.spriteWidth / BlankWidth())
            : BlanksFor(emotion.spriteWidth / Math.Max(1, FontSize));
        var (before, after) = (Text[..start], Text[(start + emotion.chatContent.Length)..]);

        // What follows may hold further codes, which are longer than their pictures: a point stands for it.
        Text = before + new string(' ', blanks) + ".";
        var places = CharacterPositions();
        var (from, to) = (PlaceOf(places, start), PlaceOf(places, start + blanks));

        // Blanks at a line's end may stick out instead of wrapping.
        if (start > 0 && (from.Y != to.Y || to.X > LocalStart.X + Width + 1))
        {
            before += "\n";
            start++;
        }

        Text = before + new string(' ', blanks) + after;
        (emotion.start_index, emotion.end_index) = (start, start + blanks);
        m_spriteList.Add(emotion);
    }

    /// <summary>Blanks at an end may not count, so a point stands behind them.</summary>
    private float BlankWidth() => Math.Max(1, (Measure("          .").X - Measure(".").X) / 10);

    private static int BlanksFor(float letters) =>
        Math.Max(0, (int)MathF.Ceiling(letters / 2 + 3 * MathF.Truncate(letters) + letters % 2));

    private static Vector2 PlaceOf(List<CharacterPosition> places, int index)
    {
        var found = places.FindIndex(p => p.Index == index);
        return places.Count == 0 ? Vector2.Zero : places[Math.Max(0, found)].Position;
    }

    /// <summary>The left end of a picture's blanks, which in a text that runs to the left is where the last one stands.</summary>
    private Vector2 PlaceOf(List<CharacterPosition> places, EmotionData emotion)
    {
        var first = PlaceOf(places, emotion.start_index);
        var across = places.Where(p => p.Index >= emotion.start_index && p.Index < emotion.end_index && p.Position.Y == first.Y)
            .Select(static p => p.Position.X).ToList();
        return across.Count == 0 ? first : first with { X = IsMirrored ? across.Max() : across.Min() };
    }

    private SceneObject MakeSprite(EmotionData emotion)
    {
        var made = new SceneObject(SpriteObject, Object)
        {
            LocalPosition = emotion.pos,
            LocalScale = new Vector3(1 / Object.LocalScale.X),
        };
        var sprite = made.AddComponent<Sprite>();
        (sprite.Atlas, sprite.SpriteName, sprite.Pivot, sprite.Depth) =
            (mAtlas, emotion.sprite_name, IsMirrored ? Pivot.Right : Pivot.Left, Depth + 1);
        sprite.Resize((int)emotion.spriteWidth, (int)emotion.spriteHigh);
        if (emotion.facelenth > 0)
        {
            var animation = made.AddComponent<SymbolAnimation>();
            animation.Rate = FramesPerSecond;
            animation.SetSpriteList(emotion.sprite_name, emotion.facelenth);
        }

        if (ChannelText(emotion.sprite_name) is not 0 and var key)
        {
            sprite.Kind = SpriteKind.Sliced;
            AddCaption(sprite, TI18N.GetLang(key));
        }

        return made;
    }

    private void AddCaption(Sprite on, string text)
    {
        var caption = new SceneObject("Label",
            on.Object) { LocalPosition = new Vector3(on.LocalStart.X + on.Width / 2, 0, 0) }.AddComponent<Label>();
        (caption.Overflow, caption.Face, caption.FontSize, caption.Depth) = (Overflow.Free, Face.Strong, FontSize, on.Depth + 1);
        caption.Text = text;
    }

    /// <summary>Tags of chat channels say their name.</summary>
    private static int ChannelText(string spriteName) => spriteName switch
    {
        "duiwudi" => 102304,
        "gerendi" => 102305,
        "gonghuidi" => 102306,
        "labadi" => 102307,
        "shijiedi" => 102308,
        "siliaodi" => 102309,
        "xitongdi" => 102310,
        _ => 0,
    };

    [GeneratedRegex(@"\{[0-9]+\}")]
    private static partial Regex Code();
}

/// <summary>Plays the pictures of an emotion.</summary>
public sealed class SymbolAnimation : FrameAnimation
{
    /// <summary>The pictures are called like the first, with 1, 2 ... behind it.</summary>
    public void SetSpriteList(string name, int lenth)
    {
        KeepsSize = true;
        SetFrames(Enumerable.Range(0, lenth + 1).Select(i => i == 0 ? name : name + i).Order(StringComparer.Ordinal));
    }
}
