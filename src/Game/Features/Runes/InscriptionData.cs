namespace Harbour.Game;

/// <summary>What the list of rune pages is for: to choose the page that is edited, or the one that a hero uses.</summary>
public enum Inspector { Compile = 0, Use = 1 }

/// <summary>
/// A rune with its copies, a site of a rune page, or a whole page. A site's id is that of its rune, or one of the codes in
/// <see cref="SiteCode"/>.
/// </summary>
public sealed class InscriptionData : ItemData
{
    /// <summary>A site's number, from 1.</summary>
    public int Index { get; set; }

    /// <summary>Copies that are mounted.</summary>
    public int IsAssemble { get; set; }

    /// <summary>Copies that are free.</summary>
    public int IsNotAssemble { get; set; }

    /// <summary>1 red, 2 blue, 3 green, 4 yellow. Sites take runes of their colour.</summary>
    public int Colour { get; set; }

    /// <summary>What its page list is for.</summary>
    public Inspector Intype { get; set; }

    public int Level { get; set; }

    /// <summary>A page that was paid for.</summary>
    internal bool IsOpenPage => Types != 0;

    /// <summary>Takes over how many copies there are, as far as the server tells.</summary>
    internal void SetCopies(JsonMap told, string free, string mounted)
    {
        IsNotAssemble = AscertainUtil.TryGetInt(told, free, IsNotAssemble);
        IsAssemble = AscertainUtil.TryGetInt(told, mounted, IsAssemble);
        Count = IsAssemble + IsNotAssemble;
    }

    /// <summary>Takes a rune in, or becomes empty or locked. Without a new rune its looks stay as they are.</summary>
    internal void SetSite(long code)
    {
        Id = code;
        if (code <= 0 || GameLibrary.Instance().ItemStateList.GetValueOrDefault(code) is not { } row)
            return;
        (IconName, Name, Level) = (row.icon_name ?? "", row.name ?? "", row.props_lv);
    }
}

/// <summary>What a site is while no rune is in it.</summary>
internal static class SiteCode
{
    public const int Empty = 0;

    /// <summary>Opens at a level, or before that for diamonds.</summary>
    public const int OpensByLevel = -1;

    /// <summary>Opens for diamonds.</summary>
    public const int ForSale = -2;

    /// <summary>Opens at a level only.</summary>
    public const int Locked = -3;
}
