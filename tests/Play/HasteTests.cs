using System.Numerics;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Play.Tests;

/// <summary>A player who taps, drags and types wherever something takes it, faster than anybody reads.</summary>
public sealed class HasteTests : Journey
{
    private const int Deeds = 500;

    private static readonly string[] Words = ["-1", "[ff0000]Red[-]", "عمر الميناء", "😀👩‍👩‍👧🎉", new('W', 200), "a'; DROP TABLE x;--", "{0}{9}", "\t\n"];

    /// <summary>What the names of objects say that lead out of panels and battles, and from the login into the city.</summary>
    private static readonly string[] WaysOut =
        ["Close", "Back", "Sure", "Cancel", "Mask", "Veil", "Confirm", "BreakBtn", "ThirdLogin", "StartGame", "Server(Clone)", "Pause", "QuitBattle", "MobaBG", "goodstips", "safeReborn"];

    private readonly Random luck = new(1);
    private readonly List<string> faults = [];
    private readonly Queue<string> last = [];
    private readonly Dictionary<string, int> taps = [];

    protected override EngineRoom[] MoreRooms => EngineRoom.ForUnits;

    [Fact]
    public void Who_touches_everything_at_once_breaks_nothing_and_finds_the_way_back()
    {
        Log.Written += Hear;
        try
        {
            Begin();
            Play(Newcomer);
            Server.Do(playerData.GetInstance().selfData.playerId, static turn => turn.Ledger.Give(
                [[114000100, 1_000_000], [114000200, 500], [114000300, 9000], [114000400, 50_000], [105010100, 8], [106001500, 40], [107002000, 1]]));
            for (var i = 0; i < Deeds && faults.Count == 0; i++)
                Act();
            Assert.True(faults.Count == 0, $"{string.Join('\n', faults)}\nafter\n{string.Join('\n', last)}");
            Assert.True(FindsCity(), $"There is no way back to the city after\n{string.Join('\n', last)}");
        }
        finally
        {
            Log.Written -= Hear;
        }
    }

    private void Act()
    {
        var all = Touchable();
        var deed = luck.Next(16);
        if (deed == 0)
            Hold(Enum.GetValues<Key>()[luck.Next(Enum.GetValues<Key>().Length)]);
        else if (deed == 1 || all.Count == 0)
            Touch(new Vector2(luck.Next(Input.ScreenWidth), luck.Next(Input.ScreenHeight)), Vector2.Zero);
        else if (deed == 2)
            Touch(all[luck.Next(all.Count)].Point, new Vector2(luck.Next(-1200, 1200), luck.Next(-1200, 1200)));
        else
            Tap(Enumerable.Range(0, 4).Select(_ => all[luck.Next(all.Count)]).MinBy(at => taps.GetValueOrDefault(at.Target.Name)));
        Host.Run(luck.Next(3) * 0.3f);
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
            Hands.Type(Words[luck.Next(Words.Length)]);
    }

    private void Hold(Key key)
    {
        Note($"key {key}");
        Hands.Press(key);
        Host.Run(1);
        Hands.Release(key);
    }

    private void Touch(Vector2 at, Vector2 way)
    {
        if (way != Vector2.Zero)
            Note($"drag from {at} by {way}");
        Hands.MovePointer(at);
        Host.Frame();
        Hands.Press();
        Host.Frame();
        Hands.MovePointer(at + way);
        Host.Frame();
        Hands.Release();
        Host.Frame();
    }

    private bool FindsCity()
    {
        for (var i = 0; i < 60; i++)
        {
            Host.Run(0.5f);
            var all = Touchable();
            if (all.Exists(static at => at.Target.Name == "RoleIconBorder"))
                return true;
            all.RemoveAll(static at => !Array.Exists(WaysOut, way => at.Target.Name.Contains(way, StringComparison.OrdinalIgnoreCase)));
            if (all.Count > 0)
                Tap(all[luck.Next(all.Count)]);
        }

        return false;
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
        if (last.Count > 12)
            last.Dequeue();
    }

    private void Hear(LogLine line)
    {
        var isServersFault = line.Message.Contains("Exception", StringComparison.Ordinal);
        if (line.Kind is LogKind.Error or LogKind.Assertion or LogKind.Exception || isServersFault)
            faults.Add($"{line.Message}\n{line.Stack}");
    }
}
