using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Client;

/// <summary>
/// A player who taps, drags and types wherever something takes it, faster than anybody reads, two things at once, and over a bad line. The first fault
/// that this brings ends the script, with what was done before it; so does a place without a way back to the city.
/// </summary>
internal sealed class Haste(Driver driver, InputDevice hands, int seed)
{
    /// <summary>So many deeds are told with a fault.</summary>
    private const int Remembered = 15;
    private const int MostWays = 90;

    private static readonly string[] Words = ["-1", "[ff0000]Red[-]", "عمر الميناء", "😀👩‍👩‍👧🎉", new('W', 200), "a'; DROP TABLE x;--", "{0}{9}", "\t\n"];

    /// <summary>What the names of objects say that lead out of panels and battles, and from the login into the city.</summary>
    private static readonly string[] WaysOut =
        ["Close", "Back", "Sure", "Cancel", "Mask", "Veil", "Confirm", "BreakBtn", "ThirdLogin", "StartGame", "Server(Clone)", "Pause", "QuitBattle", "MobaBG", "goodstips", "safeReborn", "OKBtn"];

    private readonly Random luck = new(seed);
    private readonly List<string> faults = [];
    private readonly Queue<string> last = [];
    private readonly Dictionary<string, int> taps = [];

    /// <summary>Does so many things, and goes home.</summary>
    public void Act(int deeds)
    {
        Log.Written += Hear;
        try
        {
            for (var done = 0; done < deeds; done++)
            {
                Act();
                if (faults.Count > 0)
                    throw new DriveException($"after {done + 1} deeds {string.Join('\n', faults)}\nafter\n{string.Join('\n', last)}");
            }

            GoHome();
        }
        finally
        {
            Log.Written -= Hear;
        }
    }

    private void Act()
    {
        var all = Touchable();
        var deed = luck.Next(20);
        if (deed == 0)
            Hold(Enum.GetValues<Key>()[luck.Next(Enum.GetValues<Key>().Length)]);
        else if (deed == 1 || all.Count == 0)
            Touch(new Vector2(luck.Next(Input.ScreenWidth), luck.Next(Input.ScreenHeight)), Vector2.Zero);
        else if (deed == 2)
            Touch(all[luck.Next(all.Count)].Point, new Vector2(luck.Next(-1200, 1200), luck.Next(-1200, 1200)));
        else if (deed == 3)
            Together(all[luck.Next(all.Count)], all[luck.Next(all.Count)]);
        else if (deed == 4 && luck.Next(6) == 0)
            Disconnect();
        else
            Tap(Enumerable.Range(0, 4).Select(_ => all[luck.Next(all.Count)]).MinBy(at => taps.GetValueOrDefault(at.Target.Name)));
        driver.Pass(luck.Next(3) * 0.3f);
    }

    /// <summary>Once, twice, or until the finger hurts; fields get words that nobody expects.</summary>
    private void Tap((SceneObject Target, Vector2 Point) at)
    {
        var (name, isField) = (at.Target.Name, at.Target.GetComponent<TextInput>() != null);
        taps[name] = taps.GetValueOrDefault(name) + 1;
        Note($"tap {at.Target}");
        for (var times = luck.Next(12) switch { 0 => 30, 1 or 2 => 2, _ => 1 }; times > 0; times--)
            Touch(at.Point, Vector2.Zero);
        if (isField)
            hands.Type(Words[luck.Next(Words.Length)]);
    }

    /// <summary>Two things and Escape before the game looks again.</summary>
    private void Together((SceneObject Target, Vector2 Point) one, (SceneObject Target, Vector2 Point) other)
    {
        Note($"at once {one.Target} and {other.Target}");
        foreach (var point in new[] { one.Point, other.Point })
        {
            hands.MovePointer(point);
            hands.Press();
            hands.Release();
        }

        if (luck.Next(2) == 0)
        {
            hands.Press(Key.Escape);
            hands.Release(Key.Escape);
        }

        driver.Pass(0);
    }

    private void Disconnect()
    {
        var seconds = luck.Next(1, 12);
        Note($"no connection for {seconds} s");
        driver.Auditor?.Disconnect(seconds);
    }

    private void Hold(Key key)
    {
        Note($"key {key}");
        driver.Hold(key, 1);
    }

    private void Touch(Vector2 at, Vector2 way)
    {
        if (way != Vector2.Zero)
            Note($"drag from {at} by {way}");
        hands.MovePointer(at);
        driver.Pass(0);
        hands.Press();
        driver.Pass(0);
        hands.MovePointer(at + way);
        driver.Pass(0);
        hands.Release();
        driver.Pass(0);
    }

    private void GoHome()
    {
        for (var i = 0; i < MostWays; i++)
        {
            driver.Pass(0.5f);
            var all = Touchable();
            if (all.Exists(static at => at.Target.Name == "RoleIconBorder"))
                return;
            all.RemoveAll(static at => !Array.Exists(WaysOut, way => at.Target.Name.Contains(way, StringComparison.OrdinalIgnoreCase)));
            if (all.Count > 0)
                Tap(all[luck.Next(all.Count)]);
            else
                Touch(new Vector2(Input.ScreenWidth / 2f, 2), Vector2.Zero); // beside a small page, which closes it
        }

        throw new DriveException($"there is no way back to the city after\n{string.Join('\n', last)}\nWhat can be touched: {string.Join(", ", Touchable().ConvertAll(static at => at.Target.ToString()))}");
    }

    private static List<(SceneObject Target, Vector2 Point)> Touchable() =>
    [
        .. World.FindComponents<HitArea>().Select(static area => (area.Object, MiddleOf(area)))
            .Where(static at => TouchRouter.Find(at.Item2) == at.Object),
    ];

    private static Vector2 MiddleOf(HitArea area)
    {
        var (start, size) = area.Box();
        return ScreenSpace.FromLocal(start + size / 2, area.Object);
    }

    private void Note(string deed)
    {
        last.Enqueue(deed);
        if (last.Count > Remembered)
            last.Dequeue();
    }

    private void Hear(LogLine line)
    {
        var isServersFault = line.Message.Contains("Exception", StringComparison.Ordinal);
        if (line.Kind is LogKind.Error or LogKind.Assertion or LogKind.Exception || isServersFault)
            faults.Add($"{line.Message}\n{line.Stack}");
    }
}
