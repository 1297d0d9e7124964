using System.Globalization;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>Shows the sprite that a text names: "icon$atlas". Null hides the object, an empty text keeps the picture.</summary>
public class KestroAltasSpriteBinding : PathBinding
{
    public string format = "{0}";

    /// <summary>Each of its characters parts the sprite's name from the atlas's.</summary>
    public string split = "$";

    public bool makePixelPerfect = true;

    private Sprite? _UiSpriteReceiver;

    public string[] MakeSpriteNames(string value) => value.Split(split.ToCharArray());

    public virtual string MakeSpriteName(string value) => SpriteValue.Format(format, value);

    protected override void OnChange()
    {
        if (_UiSpriteReceiver == null)
            _UiSpriteReceiver = GetComponent<Sprite>();
        if (SpriteValue.Read(Property) is not { } value)
        {
            if (_UiSpriteReceiver != null)
                _UiSpriteReceiver.SpriteName = "";
            Object.Active = false;
            return;
        }

        Object.Active = true;
        if (_UiSpriteReceiver == null)
            return;
        if (MakeSpriteNames(value.Length > 0 ? value : _UiSpriteReceiver.SpriteName) is [var name, var atlas, ..])
        {
            _UiSpriteReceiver.SpriteName = name;
            SpriteValue.SetAtlas(_UiSpriteReceiver, atlas);
        }

        if (makePixelPerfect)
            _UiSpriteReceiver.UseNaturalSize();
    }
}

/// <summary>
/// Shows the sprite of that name, in the widget's own size. The atlas stands at another path, or in the same text: "gem$icons".
/// Null hides the object, an empty text shows nothing.
/// </summary>
public sealed class SpriteBinding : PathBinding
{
    /// <summary>Path of the atlas's name.</summary>
    public string atlas = "";

    private DataProperty? atlasProperty;

    protected override IEnumerable<string> Paths => [Path, atlas];

    protected override void Bind()
    {
        base.Bind();
        atlasProperty = atlas.Length > 0 ? Find(atlas) : null;
        Follow(atlasProperty);
    }

    protected override void OnChange()
    {
        if (GetComponent<Sprite>() is not { } sprite || Property is null)
            return;
        var name = SpriteValue.Read(Property);
        Object.Active = name is not null;
        var dollar = name?.IndexOf('$') ?? -1;
        if (dollar >= 0)
            SpriteValue.SetAtlas(sprite, name![(dollar + 1)..]);
        else if (SpriteValue.Read(atlasProperty) is { Length: > 0 } other)
            SpriteValue.SetAtlas(sprite, other);
        sprite.SpriteName = dollar >= 0 ? name![..dollar] : name ?? "";
    }
}

/// <summary>Takes the atlas that a text names, and keeps the sprite's name.</summary>
public class KestroSpriteAtlasBinding : PathBinding
{
    public string format = "{0}";

    public virtual string MakeSpriteName(string value) => SpriteValue.Format(format, value);

    protected override void OnChange()
    {
        if (GetComponent<Sprite>() is { } sprite && SpriteValue.Read(Property) is { } value)
            SpriteValue.SetAtlas(sprite, MakeSpriteName(value));
    }
}

/// <summary>Chooses the atlas of the sprite by a number.</summary>
public sealed class KestroAtlasToggleBinding : PathBinding
{
    public Atlas[] m_Atlas = [];

    protected override void OnChange()
    {
        if (GetComponent<Sprite>() is { } sprite && Property is DataProperty<int> { Value: var index } && index >= 0
            && index < m_Atlas.Length)
            sprite.Atlas = m_Atlas[index];
    }
}

/// <summary>A button works while this is so; else it is grey.</summary>
public sealed class EnabledBinding : BoolBinding
{
    protected override void ApplyNewValue(bool value)
    {
        if (GetComponent<Sprite>() is not { } sprite)
            return;
        sprite.SetEnabled(value);
        sprite.SetBtnState(value);
    }
}

/// <summary>Greys the sprite out, and takes no touches, unless a flag says yes.</summary>
public sealed class KestroSpriteGrayBinding : PathBinding
{
    protected override void OnChange()
    {
        if (GetComponent<Sprite>() is not { } sprite)
            return;
        var isNormal = Property is DataProperty<bool> { Value: true };
        sprite.SetEnabled(isNormal);
        sprite.SetBtnState(isNormal);
    }
}

/// <summary>Lets the widget glow: 1 puts light before it, 2 also behind it, anything else takes it away.</summary>
public class KestroSpriteEffectBinding : TextBinding
{
    private readonly List<SceneObject> shown = [];

    /// <summary>Told each new text.</summary>
    public event Action<string>? OnValueChange;

    public static SceneObject? CreateAndReturnEffData(int id, Widget? widget, RenderQueueModifier.RenderType type) =>
        EffectManager.CreateSingleEffectObject(new EffectManager.EffectData { effID = id, effParPoint = widget,
            effRenderType = type });

    protected override void ApplyNewValue(string value)
    {
        OnValueChange?.Invoke(value);
        foreach (var effect in shown)
            EffectPool.Instance.Despawn(effect, true);
        shown.Clear();
        if (!int.TryParse(value, CultureInfo.InvariantCulture, out var kind) || kind is not (1 or 2))
            return;
        Add(1, RenderQueueModifier.RenderType.FRONT);
        if (kind == 2)
            Add(2, RenderQueueModifier.RenderType.BACK);
    }

    private void Add(int id, RenderQueueModifier.RenderType type)
    {
        var effect = CreateAndReturnEffData(id, GetComponent<Widget>(), type);
        if (effect != null)
            shown.Add(effect);
    }
}

/// <summary>What the bindings of sprites share.</summary>
internal static class SpriteValue
{
    /// <summary>A text, or the name of a sprite's record; null when there is neither.</summary>
    public static string? Read(DataProperty? property) => property switch
    {
        DataProperty<string> text => text.Value,
        DataProperty<AtlasSprite> sprite => sprite.Value?.Name ?? "",
        _ => null,
    };

    public static string Format(string format, string value) =>
        string.Format(CultureInfo.InvariantCulture, TextBinding.Localize(format), value);

    public static void SetAtlas(Sprite sprite, string name)
    {
        if (name.Length == 0)
            GameDebug.LogError("图片的图集默认值图集未赋值", DebugLevel.None);
        else if (ResourceManager.Instance.GetUIAtlas(name) is { } atlas)
            sprite.Atlas = atlas;
    }
}
