using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

public sealed partial class CharacterManager
{
    private const int BelowAllScreens = -10;
    private const float NameHalf = 60;

    /// <summary>From the middle of a name to its ends and to the caption of a button above it, in points of the screen.</summary>
    private static readonly Vector2[] NameRoom =
    [
        new(-NameHalf, 0), new(-30, 0), new(0, 0), new(30, 0), new(NameHalf, 0), new(-56, 42), new(-28, 42), new(0, 42), new(28, 42), new(56, 42),
    ];

    private SceneObject? heads;

    /// <summary>Where names and words over heads lie on the screen: below all panels.</summary>
    public SceneObject? UIControl
    {
        get
        {
            if (heads == null && UiRoot.Current.Alive() is { } root)
            {
                heads = new SceneObject("Heads", root.Object) { Layer = UiRoot.Layer };
                heads.AddComponent<Panel>().Depth = BelowAllScreens;
            }

            return heads;
        }
    }

    /// <summary>Whether a button of the screen lies where a name would stand, or its caption right above.</summary>
    /// <param name="above">A name of two lines reaches so much higher.</param>
    /// <param name="half">From the middle of a long name to its ends.</param>
    internal static bool IsHeadCovered(Vector3 place, float above = 0, float half = 0)
    {
        var point = ScreenSpace.FromWorld(place);
        Span<Vector2> points = stackalloc Vector2[2 * NameRoom.Length];
        for (var i = 0; i < NameRoom.Length; i++)
        {
            points[i] = point + NameRoom[i] * new Vector2(Math.Max(1, half / NameHalf), 1);
            points[NameRoom.Length + i] = points[i] + new Vector2(0, above);
        }

        return TouchRouter.IsTaken(above > 0 ? points : points[..NameRoom.Length]);
    }

    /// <summary>Makes a name or a bubble that is then placed over somebody's head.</summary>
    internal static SceneObject? MakeHead(string template, string name)
    {
        if (GetOrCreate().UIControl is not { } heads || ResourceManager.Instance.LoadPrefab(template) is not { } loaded)
            return null;
        var made = loaded.Copy(heads);
        made.Name = name;
        return made;
    }

    protected override void OnDestroyed()
    {
        if (heads != null)
            heads.Destroy();
    }
}
