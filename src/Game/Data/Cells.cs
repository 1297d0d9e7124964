using System.Numerics;

namespace Harbour.Game;

/// <summary>A cell that a row needs and can't use; the message names the column.</summary>
public sealed class BadCellException(string column, string reason) : Exception($"column \"{column}\" {reason}");

/// <summary>
/// The cells of one table row by column. Plain reads need the column and a fitting value, or the row fails. Reads that are
/// given an <c>absent</c> value take it when the row lacks the column. Try reads log what is wrong and take the default.
/// </summary>
public readonly struct Cells(object? row)
{
    private readonly JsonMap cells = row as JsonMap ?? throw new FormatException("the row is no JSON object");

    /// <summary>The cell as it stands.</summary>
    public object? this[string column] =>
        cells.TryGetValue(column, out var value) ? value : throw new BadCellException(column, "is missing");

    /// <summary>Rows of some tables may be empty: none, or an object without columns.</summary>
    public static bool None(object? row) => row is null or JsonMap { Count: 0 };

    public bool Has(string column) => cells.ContainsKey(column);

    /// <summary>The column is there and holds a value.</summary>
    public bool Given(string column) => Find(column) != null;

    /// <summary>The cell as it stands, or none.</summary>
    public object? Find(string column) => cells.GetValueOrDefault(column);

    public byte Byte(string column) => Number<byte>(column);

    public short Short(string column) => Number<short>(column);

    public int Int(string column) => Number<int>(column);

    public uint UInt(string column) => Number<uint>(column);

    public long Long(string column) => Number<long>(column);

    public float Float(string column) => Number<float>(column);

    public string Text(string column) => Json.TextOf(this[column] ?? throw new BadCellException(column, "is null"));

    /// <summary>The text in the player's language that the cell names.</summary>
    public string Lang(string column) => FerrowUtil.GetLanguageConfigValue(Text(column));

    public byte Byte(string column, byte absent) => Has(column) ? Byte(column) : absent;

    public short Short(string column, short absent) => Has(column) ? Short(column) : absent;

    public int Int(string column, int absent) => Has(column) ? Int(column) : absent;

    public long Long(string column, long absent) => Has(column) ? Long(column) : absent;

    public float Float(string column, float absent) => Has(column) ? Float(column) : absent;

    public string? Text(string column, string? absent) => Has(column) ? Text(column) : absent;

    public string? Lang(string column, string? absent) => Has(column) ? Lang(column) : absent;

    public byte TryByte(string column, byte otherwise = 0) => AscertainUtil.TryGetByte(cells, column, otherwise);

    public short TryShort(string column, short otherwise = 0) => AscertainUtil.TryGetShort(cells, column, otherwise);

    public int TryInt(string column, int otherwise = 0) => AscertainUtil.TryGetInt(cells, column, otherwise);

    public long TryLong(string column, long otherwise = 0) => AscertainUtil.TryGetLong(cells, column, otherwise);

    public float TryFloat(string column, float otherwise = 0) => AscertainUtil.TryGetFloat(cells, column, otherwise);

    public string TryText(string column) => AscertainUtil.TryGetString(cells, column, "");

    public string TryLang(string column) => FerrowUtil.GetLanguageConfigValue(TryText(column));

    public int TryIntIfThere(string column) => Has(column) ? TryInt(column) : 0;

    public float TryFloatIfThere(string column, float absent = 0) => Has(column) ? TryFloat(column) : absent;

    public string? TryTextIfThere(string column) => Has(column) ? TryText(column) : null;

    public int[]? TryIntsIfThere(string column) => Has(column) ? TryInts(column) : null;

    public int[]? TryInts(string column) => AscertainUtil.TryGetIntArr(cells, column, null);

    public long[]? TryLongs(string column) => AscertainUtil.TryGetLongArr(cells, column, null);

    public int[]?[]? TryIntLists(string column) => AscertainUtil.TryGetTwoIntArray(cells, column, null);

    public int[,]? TryIntGrid(string column) => AscertainUtil.TryGetTwoDimensionIntArr(cells, column, null);

    public double[]? TryDoubles(string column, double[]? otherwise = null) =>
        AscertainUtil.TryGetDoubleArr(cells, column, otherwise);

    public Vector3 TryVector(string column) => AscertainUtil.TryGetToVector3(cells, column, Vector3.Zero);

    /// <summary>A number of any kind, rounded (halves to even); none gives 0.</summary>
    public int ToInt(string column) => (int)Rounded(column, int.MinValue, int.MaxValue);

    /// <summary>A number of any kind; none gives 0.</summary>
    public float ToFloat(string column) => this[column] == null ? 0 : Float(column);

    /// <summary>A value of any kind; none gives an empty text.</summary>
    public string ToText(string column) => Json.TextOf(this[column]);

    public string ToLang(string column) => FerrowUtil.GetLanguageConfigValue(ToText(column));

    public int ToInt(string column, int absent) => Has(column) ? ToInt(column) : absent;

    public string? ToText(string column, string? absent) => Has(column) ? ToText(column) : absent;

    public string? ToLang(string column, string? absent) => Has(column) ? ToLang(column) : absent;

    /// <summary>A whole number that isn't written as a text or a fraction.</summary>
    public int PlainInt(string column) => Typed<int>(column, "is no whole number");

    public int[] Ints(string column) => Typed<int[]>(column, "is no list of whole numbers");

    public double[] Doubles(string column) => Typed<double[]>(column, "is no list of fractions");

    /// <summary>A list of whole numbers, widened.</summary>
    public long[] Longs(string column) => Array.ConvertAll(Ints(column), static i => (long)i);

    /// <summary>Numbers of any spelling; a value that is no list gives null.</summary>
    public T[]? Numbers<T>(string column) where T : struct, INumber<T> => Numbers<T>(column, this[column]);

    /// <summary>The same for a value within the cell.</summary>
    public T[]? Numbers<T>(string column, object? value) where T : struct, INumber<T>
    {
        try
        {
            return Json.Numbers<T>(value);
        }
        catch (FormatException e)
        {
            throw new BadCellException(column, "holds a bad number: " + e.Message);
        }
    }

    public T[]? NumbersIfThere<T>(string column) where T : struct, INumber<T> => Has(column) ? Numbers<T>(column) : null;

    /// <summary>The list of plain values or of lists that the cell must be.</summary>
    public object?[] Values(string column) =>
        Json.Values(this[column]) ?? throw new BadCellException(column, "is no list of values");

    /// <summary>The lists of whole numbers in a list; entries of another kind are none.</summary>
    public int[]?[] IntLists(string column) => Array.ConvertAll(Values(column), static v => v as int[]);

    /// <summary>The lists of whole numbers in a list that holds nothing else.</summary>
    public int[][] FullLists(string column) => Array.ConvertAll(Values(column), value => FullList(column, value));

    /// <summary>Lists of whole numbers such as [item, count] as a table; short ones are filled up with 0.</summary>
    public long[,] Grid(string column, int width = 2, bool skipOthers = false)
    {
        var lists = skipOthers ? IntLists(column) : FullLists(column);
        var grid = new long[lists.Length, width];
        for (var row = 0; row < lists.Length; row++)
        {
            var list = lists[row] ?? [];
            if (list.Length > width)
                throw new BadCellException(column, $"holds an entry of more than {width} numbers");
            for (var i = 0; i < list.Length; i++)
                grid[row, i] = list[i];
        }

        return grid;
    }

    /// <summary>As <see cref="Grid"/> with two columns of plain ints.</summary>
    public int[,] IntGrid(string column)
    {
        var wide = Grid(column);
        var grid = new int[wide.GetLength(0), 2];
        for (var row = 0; row < wide.GetLength(0); row++)
            (grid[row, 0], grid[row, 1]) = ((int)wide[row, 0], (int)wide[row, 1]);
        return grid;
    }

    /// <summary>A place or size [x, y, z] in numbers of any spelling; no list or an empty one gives zeros.</summary>
    public Vector3 Vector(string column) => Vector(column, this[column]);

    public Vector3[] Vectors(string column) => Array.ConvertAll(Values(column), value => Vector(column, value));

    /// <summary>A value of the column that must be a place.</summary>
    public static Vector3 FullVector(string column, object? value) =>
        value is Array { Length: >= 3 } list && Json.TryNumber<float>(list.GetValue(0), out var x)
        && Json.TryNumber<float>(list.GetValue(1), out var y) && Json.TryNumber<float>(list.GetValue(2), out var z)
            ? new Vector3(x, y, z)
            : throw new BadCellException(column, "holds a place that isn't three numbers");

    private static Vector3 Vector(string column, object? value) =>
        value is Array { Length: > 0 } ? FullVector(column, value) : Vector3.Zero;

    private static int[] FullList(string column, object? value) =>
        value as int[] ?? throw new BadCellException(column, "holds an entry that is no list of whole numbers");

    private T Number<T>(string column) where T : struct, INumber<T>
    {
        var value = this[column];
        return Json.TryNumber<T>(value, out var number)
            ? number
            : throw new BadCellException(column, $"holds \"{Json.TextOf(value)}\", which is no {typeof(T).Name}");
    }

    private T Typed<T>(string column, string otherwise) =>
        this[column] is T value ? value : throw new BadCellException(column, otherwise);

    private double Rounded(string column, double least, double most)
    {
        if (this[column] is not { } value)
            return 0;
        var number = value is double fraction ? Math.Round(fraction, MidpointRounding.ToEven) : Number<int>(column);
        return number >= least && number <= most
            ? number
            : throw new BadCellException(column, $"holds {Json.TextOf(number)}, which is out of range");
    }
}
