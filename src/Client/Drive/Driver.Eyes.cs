using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

// What a player sees: things by their names, what they say, and where they can be touched.
public sealed partial class Driver
{
    private const string Clone = "(Clone)";

    private static readonly Dictionary<string, List<SceneObject>> byName = [];
    private static (int Frame, World? World) seen;

    /// <summary>
    /// An active object by its path. The first name is that of a panel or any object; instances answer to their template's
    /// name too.
    /// </summary>
    internal static SceneObject? Find(string path)
    {
        var names = path.Split('/');
        if (seen.Frame != Time.Frame || seen.World != World.Current)
            LookAround();
        return byName.GetValueOrDefault(WithoutClone(names[0]).ToString())?.Where(static at => at != null && at.ActiveInTree).Select(at => Follow(at, 1)).FirstOrDefault(static found => found is not null);

        SceneObject? Follow(SceneObject at, int step) => step == names.Length
            ? at
            : at.Children.Where(c => c.Active && IsCalled(c, names[step])).Select(c => Follow(c, step + 1)).FirstOrDefault(f => f is not null);
    }

    /// <summary>What carries a red point that shines, by its path.</summary>
    /// <param name="withFaded">Also those that wait until others are out.</param>
    internal static IEnumerable<string> RedPoints(bool withFaded = false) => Find("UI Root")!.GetComponentsBelow<RedPoint>().Where(point => withFaded || point.GetComponent<Widget>() is not { IsVisible: false })
        .Select(static point => string.Join('/', Above(point.Object.Name == "RedDot" ? point.Object.Parent! : point.Object).TakeWhile(static at => at.Name != "UI Root").Select(static at => WithoutClone(at.Name).ToString()).Reverse())
            + (point.Object.GetComponentBelow<Label>() is { } count ? $" ({count.Text})" : "")).Order();

    private static IEnumerable<SceneObject> Above(SceneObject at)
    {
        for (var above = at; above != null; above = above.Parent)
            yield return above;
    }

    /// <summary>One looks for many things at a time: all that is there is noted once a frame.</summary>
    private static void LookAround()
    {
        foreach (var things in byName.Values)
            things.Clear();
        seen = (Time.Frame, World.Current);
        foreach (var root in World.Current.Roots.Concat(World.Current.KeptRoots))
            Note(root);

        static void Note(SceneObject at)
        {
            if (!at.Active)
                return;
            var names = byName.GetAlternateLookup<ReadOnlySpan<char>>();
            var name = WithoutClone(at.Name);
            if (!names.TryGetValue(name, out var things))
                names[name] = things = [];
            things.Add(at);
            foreach (var child in at.Children)
                Note(child);
        }
    }

    private static ReadOnlySpan<char> WithoutClone(string name) => name.EndsWith(Clone, StringComparison.Ordinal) ? name.AsSpan(0, name.Length - Clone.Length) : name;

    private static bool IsCalled(SceneObject at, string name) => name == "*"
        || (at.Name.StartsWith(name, StringComparison.Ordinal) && (at.Name.Length == name.Length || at.Name.AsSpan(name.Length) is Clone));

    /// <summary>Scripts know what the game says in English. In another language they are content with any words there.</summary>
    private static bool Says(string text, string words) => text.Contains(words, StringComparison.Ordinal)
        || (DataDefine.languageType != LanguageType.english && words.Any(char.IsAsciiLetter) && text.Any(char.IsLetter));

    internal static string Read(string path) => Find(path) is not { } found ? "" : string.Join('\n', found.GetComponentsBelow<Label>().Select(l => l.Text));

    /// <summary>Somebody or something in the world, if the camera sees them and no widget lies before them.</summary>
    private static Vector2? PointInWorld(SceneObject target)
    {
        if (Camera.Main is not { } camera || !BattleUtil.IsInView(target.Position))
            return null;
        var seen = camera.ToScreen(target.Position + new Vector3(0, 0.4f, 0));
        var point = new Vector2(seen.X, seen.Y);
        return TouchRouter.Find(point) == null ? point : null;
    }

    internal static Vector2? FreePoint(string path) => Find(path) is { } target ? FreePoint(target) : null;

    internal static Vector2? FreePoint(SceneObject target)
    {
        if (TownDrawer.Hides(target) || TouchRouter.IsSpared(target))
            return null;
        // The controls of battles look for their fingers themselves.
        if (target.GetComponent<TouchBtn>() != null || target.GetComponent<EasyTouch>() != null)
            return TouchRouter.Find(Middle(target)) == null ? Middle(target) : null;
        if (target.GetComponent<Collider>() is { } body && body != null)
            return PointInWorld(target);
        var area = target.GetComponentBelow<HitArea>();
        var (start, size) = area?.Box() ?? default;
        foreach (var (x, y) in new[] { (0.5f, 0.5f), (0.2f, 0.5f), (0.8f, 0.5f), (0.5f, 0.2f), (0.5f, 0.8f) })
        {
            var point = area is null
                ? Middle(target)
                : ScreenSpace.FromWorld(area.Object.ToWorld(new Vector3(start + size * new Vector2(x, y), 0)));
            if (TouchRouter.Find(point) is { } hit && hit.IsBelow(target))
                return point;
        }

        return null;
    }

    private static Vector2 Middle(SceneObject target) => ScreenSpace.FromWorld(target.Position);
}
