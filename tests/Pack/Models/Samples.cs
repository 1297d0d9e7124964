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

        pose hurt
          like stand turn -12,24,0

        pose down
          like stand turn -84,0,0

        pose victory
          like stand handr .4,.9,.15

        clip strike
          key stand at 0; hurt at .3; stand at .6 snap

        piece post-p
          root box stone at 0,.5,0 size .3,1,.3

        theme meadow
          floor grass grass grass
          slabs stone stone way 0,2
          strew post-p per 20 out 1,6
        """;

    public const string Plan = """
        {"scene": "Meadow", "id": 3, "theme": "meadow", "camera": {"flatAngle": 270, "verticalAngle": 42, "disToPlayer": 5.6},
        "outline": [[0, 0], [6, 0], [6, 10], [0, 10]], "start": {"at": [3, 0, 2], "turn": 0}, "route": [[3, 0, 2], [3, 0, 8]],
        "objects": [{"name": "post", "at": [1, 0, 9], "turn": 90}]}
        """;

    public static DescriptionBook BookWith(string unit = "")
    {
        var book = new DescriptionBook();
        book.Add("kit.txt", Kit);
        book.Add("unit.txt", unit);
        return book;
    }
}
