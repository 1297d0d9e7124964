/*
 * Plays the game at random and writes down what breaks. For each seed, Wild starts a session, lets
 * Bless hand out goods, runs Act step by step and finally has Compare hold the game's counts
 * against the server's. Hear turns log lines into faults while deeds keeps the latest actions, and
 * Tell writes both to the report. The choices of Act, Tap, GoHome and Bless are drawn from luck,
 * which is made anew from the seed, so an extra draw anywhere changes the rest of that run.
 */
using System.Numerics;
using Harbour.Engine;
using Harbour.Game;
using Oremond;

namespace Harbour.Play.Tests;

/// <summary>A player who taps, drags and types wherever something takes it, faster than anybody reads.</summary>
public sealed class MonkeyTests : Journey
{
    /// <summary>
    /// Input that tends to upset text fields: nothing at all, a number too large for a long,
    /// markup, right-to-left script, joined emoji, 200 wide letters, quotes, format marks and line
    /// breaks.
    /// </summary>
    private static readonly string[] Words =
        ["", "7", "-1", "99999999999999999999", "[ff0000]Red[-]", "[url=x]", "عمر الميناء", "😀👩‍👩‍👧🎉", new('W', 200), "a'; DROP TABLE x;--", "{0}{9}", "\t \n", "銀港", "%s\\n"];

    /// <summary>What leads out of a panel.</summary>
    private static readonly string[] WaysOut = ["Close", "Back", "Ensure", "Sure", "Cancel", "Mask", "Confirm", "ThirdLogin", "StartGame"];

    private readonly List<string> faults = [];
    private readonly Queue<string> deeds = new();
    private readonly Dictionary<string, int> taps = [];
    /// <summary>
    /// Counts "request" log lines by their full text, for the list at the end of the report.
    /// </summary>
    private readonly Dictionary<string, int> refusals = [];
    private Random luck = new(1);

    protected override EngineRoom[] MoreRooms => [new PhysicsRoom(), new NavigationRoom(), new AnimationRoom()];

    /// <summary>
    /// Asserts nothing: findings go to the report file. SEED, SEEDS and STEPS set the first seed,
    /// the number of seeds and the steps for each; without them it is one run of 1000 steps with
    /// seed 1.
    /// </summary>
    [Fact]
    public void Wild()
    {
        Log.Printing = false;
        Log.Written += Hear;
        var from = int.Parse(Environment.GetEnvironmentVariable("SEED") ?? "1");
        var count = int.Parse(Environment.GetEnvironmentVariable("SEEDS") ?? "1");
        var steps = int.Parse(Environment.GetEnvironmentVariable("STEPS") ?? "1000");
        // AutoFlush keeps what was written so far on disk if the run dies midway.
        using var report = new StreamWriter(Environment.GetEnvironmentVariable("REPORT") ?? "/tmp/monkey.txt") { AutoFlush = true };
        for (var seed = from; seed < from + count; seed++)
        {
            luck = new Random(seed);
            report.WriteLine($"== seed {seed}");
            Begin();
            try
            {
                // The first seed starts as a newcomer; later seeds use the script for coming back.
                // A start that fails is reported, and the run goes on from wherever the game
                // stands.
                Play(seed == from ? Newcomer : Return);
            }
            catch (Exception e) { report.WriteLine("START " + e.Message); }
            Bless(seed);
            for (var i = 0; i < steps; i++)
            {
                try { Act(); }
                catch (Exception e) { faults.Add("MONKEY " + e); }
                Tell();
                // True after steps 250, 500 and so on. If the city can't be reached from there,
                // the player is stuck: the report lists what could still be touched, and this seed
                // ends early.
                if (i % 250 == 249 && !GoHome())
                {
                    report.WriteLine($"DEAD END at {i}: touchable: {string.Join(", ", Touchable().Select(t => PathOf(t.Target)))}\n   after {string.Join("\n   ", deeds)}");
                    Tell();
                    break;
                }
            }

            Compare();
            Tell();
            End();
            Tell();
        }

        report.WriteLine("== taps");
        foreach (var (path, n) in taps.OrderBy(t => t.Key))
            report.WriteLine($"{n,5} {path}");
        foreach (var (path, n) in refusals.OrderBy(t => t.Key))
            report.WriteLine($"{n,5} {path}");
        // Log.Written is static and would otherwise keep calling this test after it ends.
        Log.Written -= Hear;

        // Called after each step, so that a fault is written beside the deeds that led to it.
        // Clearing the list keeps it from being reported twice.
        void Tell()
        {
            if (faults.Count == 0)
                return;
            report.WriteLine($"FAULT {string.Join("\n  & ", faults)}\n   after {string.Join("\n   ", deeds)}");
            faults.Clear();
        }
    }

    private void Bless(int seed)
    {
        var player = playerData.GetInstance().selfData.playerId;
        // Without a player there is nobody to give to, and seeds divisible by 3 get nothing, so
        // seeds 3 and 6 play with only what the game itself gives.
        if (player == 0 || seed % 3 == 0)
            return;
        Server.Do(player, turn =>
        {
            turn.Ledger.Give([[114000300, 200 * luck.Next(1000)], [114000100, luck.Next(2000000000)], [114000200, luck.Next(100000)], [114000400, luck.Next(3000000)]]);
            foreach (var item in QvDataNodeTable<ItemNode>.GetSingleton().DataNodeList!.Keys)
            {
                // About one item in four is given, in amounts from 1 to 199, as the upper bound is
                // left out.
                if (luck.Next(4) == 0)
                    turn.Ledger.Give((int)item, luck.Next(1, 200));
            }
        });
        Host.Run(1);
    }

    private void Compare()
    {
        var own = playerData.GetInstance();
        if (own.selfData.playerId == 0)
            return;
        // Lets answers still on their way arrive, as they would show up as differences.
        Host.Run(1);
        Server.Do(own.selfData.playerId, turn =>
        {
            Same("gold", own.baginfo.gold, turn.Ledger.Count(114000100));
            Same("diamonds", own.baginfo.diamond, turn.Ledger.Count(114000200));
            Same("level", own.selfData.level, turn.Ledger.Level);
            // The whole-number division leaves the leading digits of the id: 114000100 gives 114
            // and is skipped here, while gold and diamonds are compared by name above.
            foreach (var item in QvDataNodeTable<ItemNode>.GetSingleton().DataNodeList!.Keys.Where(k => k / 1000000 is not 114 and not 107))
                Same($"{item}", GoodsDataOperation.Instance.GetItemCountById((int)item), turn.Ledger.Count((int)item));
        });

        void Same(string what, long here, long there)
        {
            if (here != there)
                faults.Add($"DIFFERS {what}: game {here}, server {there}");
        }
    }

    /// <summary>Taps what leads out until the city can be touched.</summary>
    private bool GoHome()
    {
        // Sixty tries of half a second each, plus the frames that the taps take.
        for (var i = 0; i < 60; i++)
        {
            Host.Run(0.5f);
            var all = Touchable();
            if (all.Exists(static t => t.Target.Name == "RoleIconBorder") && World.Current.SceneName == "UI_MajorCity01")
                return true;
            var ways = all.Where(static t => WaysOut.Any(w => t.Target.Name.Contains(w, StringComparison.OrdinalIgnoreCase))).ToList();
            // With no known way out, each third try taps anything touchable, while the tries
            // between give a slow panel time to change.
            if (ways.Count == 0 && i % 3 == 0)
                ways = all;
            if (ways.Count > 0)
                Tap(ways[luck.Next(ways.Count)], 1);
        }

        return false;
    }

    private void Act()
    {
        var all = Touchable();
        // Numbers 5 to 19 reach the default, so about three steps in four are taps. A 2 or 3 with
        // nothing to drag ends up there too.
        switch (luck.Next(20))
        {
            case 0:
                var key = Enum.GetValues<Key>()[luck.Next(Enum.GetValues<Key>().Length)];
                Note($"key {key}");
                Hands.Press(key);
                Host.Run(luck.Next(20) / 10f);
                Hands.Release(key);
                break;
            case 1:
                var point = new Vector2(luck.Next(1280), luck.Next(720));
                Note($"touch {point}");
                Touch(point, point);
                break;
            case 2 or 3 when all.Count > 0:
                var start = all[luck.Next(all.Count)];
                // Half of the drags are cut to a fifth, at most 240 in each direction instead of
                // 1200. The end may lie outside the screen.
                var way = new Vector2(luck.Next(-1200, 1200), luck.Next(-1200, 1200)) * (luck.Next(2) == 0 ? 1 : 0.2f);
                Note($"drag {PathOf(start.Target)} {way}");
                Touch(start.Point, start.Point + way);
                break;
            // Each guard draws its own number, so cutting the line comes up about once in 600
            // steps, and the two cases below only slightly less often. Otherwise a 4 just turns
            // the wheel.
            case 4 when luck.Next(30) == 0:
                Note("line cut");
                Line.Dispose();
                break;
            case 4 when luck.Next(30) == 0:
                Note("logs out");
                Game.Game.Instance!.ReLogin();
                SceneManage.Instance.ChangeScene(EnumSceneID.UI_Login, 0, false, null, null);
                break;
            case 4 when luck.Next(30) == 0:
                Note("other account");
                SDKMgr.Instance!.SwitchAccount($"desktop|secret{luck.Next(3)}|somebody{luck.Next(3)}");
                break;
            case 4:
                Hands.Turn(luck.Next(-30, 30));
                Host.Frame();
                break;
            default:
                if (all.Count == 0)
                {
                    Host.Run(0.5f);
                    break;
                }

                // What was rarely touched comes first.
                var some = Enumerable.Range(0, 4).Select(_ => all[luck.Next(all.Count)]).MinBy(t => taps.GetValueOrDefault(PathOf(t.Target)));
                // One tap in twelve becomes a burst of 30 and two in twelve a double tap. Since
                // the least tapped of four random picks is chosen, rare targets get their turn.
                Tap(some, luck.Next(12) switch { 0 => 30, 1 or 2 => 2, _ => 1 });
                break;
        }

        Host.Run(luck.Next(3) switch { 0 => 0, 1 => 0.1f, _ => 0.7f });
    }

    private void Tap((SceneObject Target, Vector2 Point) at, int times)
    {
        var path = PathOf(at.Target);
        Note($"tap {path} x{times}");
        taps[path] = taps.GetValueOrDefault(path) + 1;
        // Fetched before the touches, which may close the panel that holds it.
        var field = at.Target.GetComponent<TextInput>();
        for (; times > 0; times--)
            Touch(at.Point, at.Point);
        if (field != null)
        {
            var word = Words[luck.Next(Words.Length)];
            Note($"type {word}");
            Hands.Type(word);
            Host.Frame();
        }
    }

    /// <summary>
    /// Each change gets its own frame, so the game sees the pointer arrive, press and lift
    /// separately. A drag moves in five equal parts: a way of 100 passes 20, 40, 60 and 80. When
    /// both points are equal, the loop is skipped and it is a plain tap.
    /// </summary>
    private void Touch(Vector2 from, Vector2 to)
    {
        Hands.MovePointer(from);
        Host.Frame();
        Hands.Press();
        Host.Frame();
        for (var i = 1; i <= 5 && to != from; i++)
        {
            Hands.MovePointer(from + (to - from) * (i / 5f));
            Host.Frame();
        }

        Hands.Release();
        Host.Frame();
    }

    private static List<(SceneObject Target, Vector2 Point)> Touchable()
    {
        var found = new List<(SceneObject, Vector2)>();
        foreach (var area in World.FindComponents<HitArea>().Where(static a => a.Object.ActiveInTree))
        {
            var (start, size) = area.Box();
            var point = ScreenSpace.FromWorld(area.Object.ToWorld(new Vector3(start + size / 2, 0)));
            // An area counts only if its middle is on the 1280 by 720 screen and a touch there
            // would really reach it, which leaves out whatever lies under another panel.
            if (point.X is > 0 and < 1280 && point.Y is > 0 and < 720 && TouchRouter.Find(point) == area.Object)
                found.Add((area.Object, point));
        }

        return found;
    }

    private static string PathOf(SceneObject at)
    {
        var names = new List<string>();
        // Takes at most five names from the object upward, then turns them round. Numbered objects
        // become #, so Grid/0/Buy and Grid/7/Buy share one path and one tap count.
        for (var o = at; o != null && names.Count < 5; o = o.Parent)
            names.Add(int.TryParse(o.Name, out _) ? "#" : o.Name);
        names.Reverse();
        return string.Join('/', names);
    }

    private void Note(string deed)
    {
        deeds.Enqueue(deed);
        // Keeps the last twelve deeds, dropping the oldest.
        if (deeds.Count > 12)
            deeds.Dequeue();
    }

    private void Hear(LogLine line)
    {
        // These lines are left out entirely, even when they are errors.
        if (line.Message.StartsWith("Not built yet", StringComparison.Ordinal) || line.Message.Contains("at \"scene/"))
            return;
        // Counting doesn't end the check: a request line that isn't plain information is also
        // listed as a fault below.
        if (line.Message.StartsWith("request ", StringComparison.Ordinal) && !line.Message.Contains("Exception"))
            refusals[line.Message] = refusals.GetValueOrDefault(line.Message) + 1;
        if (line.Kind != LogKind.Info || line.Message.Contains("Exception"))
            faults.Add($"{line.Kind} {line.Message}\n{line.Stack}");
    }
}
