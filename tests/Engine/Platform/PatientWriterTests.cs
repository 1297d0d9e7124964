/*
 * Checks that a writer swallows the errors of a full disk and writes on later, without sending
 * again what was lost.
 */
namespace Harbour.Engine.Tests;

public sealed class PatientWriterTests
{
    [Fact]
    public void A_full_disk_ends_nothing_and_once_there_is_room_lines_arrive()
    {
        var disk = new Disk { IsFull = true };
        var writer = new PatientWriter(disk);
        writer.WriteLine("lost");
        writer.Write('l');
        disk.IsFull = false;
        writer.WriteLine("kept {0}", 1);
        writer.Write('k');
        Assert.Equal($"kept 1{writer.NewLine}k", disk.ToString());
    }

    private sealed class Disk : StringWriter
    {
        public bool IsFull { get; set; }

        /// <summary>
        /// Only strings are refused; a lone character would get past a full disk, so the missing l
        /// shows the writer passes characters on as strings.
        /// </summary>
        public override void Write(string? value)
        {
            if (IsFull)
                throw new IOException("No space left on device");
            base.Write(value);
        }
    }
}
