/*
 * Holds a version as four whole numbers, reads it from dotted text and puts versions in order.
 * Comparing goes part by part, while stepping and subtracting go through decimalValue, which packs
 * the parts into one number in base 1000. Both agree only as long as each part stays from 0 to
 * 999, which nothing here enforces.
 */
namespace Harbour.Game;

/// <summary>A version of four parts, each below 1000.</summary>
public sealed class GameVersion : IEquatable<GameVersion>
{
    public const int MAX_VALUE = 1000;

    public int main;
    public int sub;
    public int tiny;
    public int little;

    public GameVersion()
    {
    }

    public GameVersion(int main, int sub, int tiny, int little) =>
        (this.main, this.sub, this.tiny, this.little) = (main, sub, tiny, little);

    public GameVersion(string text) => Parse(text);

    /// <summary>The version as one number.</summary>
    public double decimalValue
    {
        get => ((main * (double)MAX_VALUE + sub) * MAX_VALUE + tiny) * MAX_VALUE + little;
        set
        {
            // Any fraction is cut off, then the parts are taken from the lowest up: 1002000003
            // leaves little 3, tiny 0, sub 2, main 1.
            var number = (long)value;
            little = (int)(number % MAX_VALUE);
            tiny = (int)(number / MAX_VALUE % MAX_VALUE);
            sub = (int)(number / MAX_VALUE / MAX_VALUE % MAX_VALUE);
            main = (int)(number / MAX_VALUE / MAX_VALUE / MAX_VALUE);
        }
    }

    public static bool operator >(GameVersion a, GameVersion b) => a.Compare(b) > 0;

    public static bool operator <(GameVersion a, GameVersion b) => a.Compare(b) < 0;

    public static GameVersion operator ++(GameVersion a) => new() { decimalValue = a.decimalValue + 1 };

    public static GameVersion operator --(GameVersion a) => new() { decimalValue = a.decimalValue - 1 };

    public static double operator -(GameVersion a, GameVersion b) => a.decimalValue - b.decimalValue;

    public static GameVersion Create(string text) => new(text);

    /// <summary>
    /// Reads the program's and the resources' version from two lines such as "program=1.2.0.0". False when a line has no "="
    /// or more lines follow.
    /// </summary>
    public static bool ParseVersion(string content, out GameVersion programVersion, out GameVersion resourceVersion)
    {
        var lines = content.Split('\n', StringSplitOptions.TrimEntries);
        // A single & reads the second line even if the first fails, so both out values are set.
        var whole = Read(0, out programVersion) & Read(1, out resourceVersion);
        // An empty third line passes, such as the one after a closing line break.
        return whole && (lines.Length < 3 || lines[2].Length == 0);

        bool Read(int line, out GameVersion version)
        {
            var fields = line < lines.Length ? lines[line].Split('=') : [];
            version = new GameVersion(fields.Length > 1 ? fields[1] : "");
            return fields.Length > 1;
        }
    }

    /// <summary>Takes over the parts that the text has; what is no number becomes 0.</summary>
    public void Parse(string text)
    {
        var parts = text.Split('.');
        main = FerrowUtil.StringToInt(parts[0]);
        if (parts.Length > 1)
            sub = FerrowUtil.StringToInt(parts[1]);
        if (parts.Length > 2)
            tiny = FerrowUtil.StringToInt(parts[2]);
        if (parts.Length > 3)
            little = FerrowUtil.StringToInt(parts[3]);
    }

    public void Copy(GameVersion other) => (main, sub, tiny, little) = (other.main, other.sub, other.tiny, other.little);

    /// <summary>
    /// Only Equals compares the parts; == isn't overloaded and still compares references.
    /// </summary>
    public bool Equals(GameVersion? other) => other is not null && Compare(other) == 0;

    public override bool Equals(object? other) => Equals(other as GameVersion);

    /// <summary>
    /// The fields can change, so a version mustn't be altered while it is a key in a hash table.
    /// </summary>
    public override int GetHashCode() => HashCode.Combine(main, sub, tiny, little);

    public override string ToString() => $"{main}.{sub}.{tiny}.{little}";

    private int Compare(GameVersion other) =>
        (main, sub, tiny, little).CompareTo((other.main, other.sub, other.tiny, other.little));
}
