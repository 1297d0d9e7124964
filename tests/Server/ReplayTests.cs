/*
 * Keeps fight records in a temporary folder and finds them again by the link Keep returns. The
 * envelope after the record is needed for keeping but is not stored, and a refused text gives an
 * empty link and leaves no file.
 */
namespace Harbour.Server.Tests;

/// <summary>Records of fights that games send.</summary>
public sealed class ReplayTests : IDisposable
{
    private const string Envelope = "####{\"filename\":\"1_2.json\"}";

    private readonly string folder = Directory.CreateTempSubdirectory().FullName;

    [Fact]
    public void What_is_kept_is_found_by_its_link_alone()
    {
        var replays = new Replays(folder);
        var link = replays.Keep("[]&{\"ty\":10}" + Envelope);
        Assert.Equal(link, Replays.Read(link));
        Assert.Equal("[]&{\"ty\":10}"u8.ToArray(), replays.Find(link["replays/".Length..]));
        foreach (var other in (string[])["", "../players.db", new string('0', 64), new string('/', 64)])
            Assert.Null(replays.Find(other));
        Assert.Empty(Replays.Read("http://elsewhere/" + link));
    }

    [Fact]
    public void Other_texts_and_too_long_ones_are_not_kept()
    {
        var replays = new Replays(folder);
        Assert.Equal("", replays.Keep("clicks" + Envelope));
        Assert.Equal("", replays.Keep("[]"));
        // Begins and ends as a proper record does, so only its length, over 1 << 20 characters,
        // can be the reason for refusing it.
        Assert.Equal("", replays.Keep("[" + new string(' ', 1 << 20) + Envelope));
        Assert.Empty(Directory.GetFiles(folder));
    }

    public void Dispose() => Directory.Delete(folder, recursive: true);
}
