using System.Globalization;
using System.Numerics;
using System.Text;
using Raylib_cs;

namespace Harbour.Engine;

/// <summary>
/// Portraits and other pictures of units. The pack only says which ones there are and where they lie; each is drawn when a
/// widget first shows it, and kept. Without a window they have a size and stay empty.
/// </summary>
public sealed class UnitSheet : PaintedTexture
{
    /// <summary>Sheets of atlases lie there.</summary>
    public const string Folder = "Units/";

    /// <summary>The word with which its files begin. The size follows, then a line for each picture, parted by tabs.</summary>
    private const string Mark = "units";

    private readonly UnitShot[] shots;
    private readonly bool[] isWanted;
    private readonly bool[] isDrawn;
    private RenderTexture? canvas;
    private int waiting;

    public UnitSheet(int width, int height, IEnumerable<UnitShot> shots) : base(width, height)
    {
        this.shots = [.. shots];
        isWanted = new bool[this.shots.Length];
        isDrawn = new bool[this.shots.Length];
    }

    public IReadOnlyList<UnitShot> Shots => shots;

    /// <summary>Pictures that are shown and not drawn yet.</summary>
    public int Waiting => waiting;

    /// <summary>Nothing of it was drawn yet.</summary>
    public bool IsEmpty => !Array.Exists(isDrawn, static one => one);

    public static bool IsSheet(ReadOnlySpan<byte> file) => file.StartsWith("units\t"u8);

    public static new UnitSheet Read(byte[] file, string path)
    {
        var lines = Encoding.UTF8.GetString(file).Split('\n', StringSplitOptions.RemoveEmptyEntries);
        if (lines[0].Split('\t') is not [Mark, var width, var height])
            throw new InvalidDataException("it isn't a sheet of units");
        return new UnitSheet(Number(width), Number(height), lines.Skip(1).Select(ReadShot));

        static int Number(string text) => int.Parse(text, CultureInfo.InvariantCulture);

        static UnitShot ReadShot(string line) =>
            line.Split('\t') is [var unit, var kind, var x, var y, var wide, var tall, var place]
            ? new UnitShot(unit, Enum.Parse<ShotKind>(kind), Number(x), Number(y), Number(wide), Number(tall), place)
            : throw new InvalidDataException($"\"{line}\" isn't a picture of a unit");
    }

    public byte[] Write()
    {
        var text = new StringBuilder(string.Create(CultureInfo.InvariantCulture, $"{Mark}\t{Width}\t{Height}\n"));
        foreach (var s in shots)
            text.Append(CultureInfo.InvariantCulture, $"{s.Unit}\t{s.Kind}\t{s.X}\t{s.Y}\t{s.Width}\t{s.Height}\t{s.Place}\n");
        return Encoding.UTF8.GetBytes(text.ToString());
    }

    public override uint Upload() => Destroyed ? 0 : Canvas().Upload();

    /// <summary>
    /// Gives up its pictures, once nothing shows them any more: the next widget that does has them drawn again.
    /// </summary>
    public void Rest()
    {
        canvas.Alive()?.Free();
        canvas = null;
        Array.Clear(isWanted);
        Array.Clear(isDrawn);
        waiting = 0;
    }

    internal override void Want(Vector2 start, Vector2 size)
    {
        var (low, high) = (start * new Vector2(Width, Height), (start + size) * new Vector2(Width, Height));
        for (var i = 0; i < shots.Length; i++)
        {
            var shot = shots[i];
            var isShown = shot.X < high.X && shot.Y < high.Y && shot.X + shot.Width > low.X && shot.Y + shot.Height > low.Y;
            if (isWanted[i] || !isShown)
                continue;
            isWanted[i] = true;
            waiting++;
        }
    }

    internal override void Paint(TexturePainter with)
    {
        for (var i = 0; waiting > 0 && i < shots.Length; i++)
        {
            if (!isWanted[i] || isDrawn[i])
                continue;
            var shot = shots[i];
            if (!with.TakeTurn(shot))
                return;
            using var cost = FrameCost.Of("picture", shot.Unit);
            (isDrawn[i], waiting) = (true, waiting - 1);
            with.Take(shot, Canvas());
        }
    }

    protected internal override void Free()
    {
        canvas.Alive()?.Free();
        canvas = null;
        base.Free();
    }

    /// <summary>Empty where nothing was drawn yet.</summary>
    private RenderTexture Canvas()
    {
        if (canvas != null)
            return canvas;
        canvas = new RenderTexture(Width, Height, hasDepth: false);
        Rlgl.EnableFramebuffer(canvas.Buffer);
        Rlgl.ClearColor(0, 0, 0, 0);
        Rlgl.ClearScreenBuffers();
        Rlgl.DisableFramebuffer();
        return canvas;
    }
}
