/*
 * Holds the common kit of tones, poses, clips, a piece and a theme, and a plan of one place that
 * uses them. BookWith makes a new book for each call, so tests cannot disturb one another.
 */
namespace Harbour.Pack.Tests;

/// <summary>The least that units and places are made of.</summary>
internal static class Samples
{
    private const string Kit = """
        palette
          main=#4060c0 grass=#3f8048 stone=#8d8aa3

        pose stand
          handr .25,-.88,.12 handl .25,-.88,.12

        pose run
          like stand footl 0,.1,.72 footr 0,.42,-.62

        pose swing
          like own
          more handr 0,.5,.5 turn 10,0,0

        pose swing-up
          like own
          more handr 0,1,-.5 turn 0,-40,0

        clip beast-blow
          key own at 0; swing-up at .3; swing at .6 snap

        clip beast-die
          key own at 0; swing at .4

        piece post-p
          root box stone at 0,.5,0 size .3,1,.3

        theme meadow
          floor grass grass grass
          slabs stone stone way 0,2
          strew post-p per 20 out 1,6
        """;

    /// <summary>
    /// Tests replace parts of this text, such as meadow or the vertical angle; a change in its
    /// spelling or spacing makes those replacements do nothing.
    /// </summary>
    public const string Plan = """
        {"scene": "Meadow", "id": 3, "theme": "meadow", "camera": {"flatAngle": 270, "verticalAngle": 42, "disToPlayer": 5.6},
        "outline": [[0, 0], [6, 0], [6, 10], [0, 10]], "start": {"at": [3, 0, 2], "turn": 0}, "route": [[3, 0, 2], [3, 0, 8]],
        "objects": [{"name": "post", "at": [1, 0, 9], "turn": 90}]}
        """;

    public static DescriptionBook BookWith(string unit = "")
    {
        var book = new DescriptionBook();
        book.Add("kit.txt", Kit);
        // The unit has its own file, so mistakes in it are counted from its first line. It stays
        // empty for tests of places.
        book.Add("unit.txt", unit);
        return book;
    }
}
