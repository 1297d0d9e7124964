using System.Globalization;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>A button is bright exactly when pressing it does something now, a skill whenever it has recharged and whom it flies to is there, and a press on any other is answered: whole fights are played, and all skills, friends and bells pressed in turn, whatever goes on.</summary>
public sealed class ReadyTests : IDisposable
{
    /// <summary>One presses so often, and by then sees what has become of it.</summary>
    private const float Every = 1.3f, Shows = 1.2f;

    private static readonly Key[] Keys = [Key.D3, Key.Q, Key.D4, Key.D1, Key.E, Key.D2, Key.B];

    private readonly InputDevice hands = new();
    private readonly Host host;
    private readonly List<string> wrong = [];
    private Press? press;
    private float nextPress;
    private int pressed;

    public ReadyTests() => host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);

    public void Dispose() => host.Dispose();

    private static FightTouch Controls => FightTouch._instance!;

    [Theory]
    [InlineData(103, "yx_010, yx_009, yx_007")]
    [InlineData(111, "yx_010, yx_009, yx_007")]
    [InlineData(119, "yx_010, yx_009, yx_007")]
    [InlineData(109, "yx_010, yx_009, yx_007")]
    [InlineData(117, "yx_010, yx_009, yx_007")]
    [InlineData(201, "yx_010, yx_009, yx_007")]
    [InlineData(205, "yx_010, yx_009, yx_007")]
    [InlineData(213, "yx_010, yx_009, yx_007")]
    [InlineData(117, "yx_007, yx_009, yx_010")]
    [InlineData(205, "yx_007, yx_009, yx_010")]
    [InlineData(119, "yx_009, yx_007, yx_010")]
    public void What_looks_ready_is_ready(int number, string team)
    {
        using var level = new LevelTrial(host, number, team + ", yx_012, yx_030");
        new Steering(new Driver(new InputDevice(), Look, null), hands).Fight(150, isTold: false); // it walks and strikes: other buttons are pressed here
        Assert.True(pressed > Keys.Length);
        Assert.Empty(wrong);
    }

    private void Look()
    {
        host.Frame();
        if (press is { } made)
            Judge(made);
        else if (Time.Seconds >= nextPress && CharacterManager.playerCS.Alive() is { isDie: false } && SceneBaseManager.instance.Alive() is { isDungeonsEnd: false } && Time.Scale != 0
            && !UIFubenTaskDialogue.IsOpen && !GameLibrary.isBossChuChang && Controls.attack!.GetComponent<Widget>()!.Alpha == 1)
            Begin(Keys[pressed % Keys.Length]);
    }

    private void Begin(Key key)
    {
        if (ButtonOf(key) is not { ActiveInTree: true } || SkillOf(key) is { isCD: true })
        {
            pressed++;
            return;
        }

        var (isBright, at) = (IsBright(key), Time.Seconds);
        hands.Press(key);
        host.Frame();
        var isDone = IsDone(new(key, at, isBright)); // the next blow may follow in the next frame
        hands.Release(key);
        host.Frame();
        pressed++;
        if (isDone && isBright)
        {
            nextPress = Time.Seconds + Every;
            return;
        }

        if (isBright == IsBright(key) || SkillOf(key) is { isCD: true }) // else somebody has just come or gone
            press = new(key, at, isBright) { WasKept = SkillOf(key) is { IsOrdered: true }, HasBegun = SkillOf(key) is { isCD: true } };
    }

    private void Judge(Press made)
    {
        var (isDone, isRefused, isKept) = (IsDone(made), ButtonOf(made.Key)?.GetComponent<Refusal>() != null, SkillOf(made.Key) is { IsOrdered: true });
        made.WasKept |= isKept; // until the hero had their hands free, one ran elsewhere, or a guest began something
        made.HasBegun |= SkillOf(made.Key) is { isCD: true };
        if (!isDone && made.HasBegun && SkillOf(made.Key) is { isCD: false })
        {
            (press, nextPress) = (null, Time.Seconds + Every); // a hit has broken it off, and it is ready again
            return;
        }

        if (!isDone && !isRefused && (isKept || Time.Seconds < made.At + Shows))
            return;
        if (isDone ? !made.IsBright && !made.WasKept : !isRefused || made.IsBright && !made.WasKept)
            wrong.Add(string.Create(CultureInfo.InvariantCulture, $"{made.At:0.0} {made.Key}: {(made.IsBright ? "bright" : "grey")}, {(isDone ? "done" : isRefused ? "refused" : "no answer")} after {Time.Seconds - made.At:0.00} s, {GameLibrary.bossBlood.Alive()?.Boss.Alive()?.GetComponent<Boss_AI>()?.Does ?? SceneBaseManager.instance!.CrowdDoes}"));
        (press, nextPress) = (null, Time.Seconds + Every);
    }

    private static SkillBtnCD? SkillOf(Key key) => key switch
    {
        Key.Q => Controls.summon1,
        Key.E => Controls.summon2,
        Key.B => null,
        _ => Controls.GetSkillBtn(key - Key.D0),
    };

    private static SceneObject? ButtonOf(Key key) => key == Key.B ? Controls.bellBtn.Alive()?.Object : SkillOf(key).Alive()?.Object;

    private static bool IsBright(Key key) => !(key == Key.B ? Controls.bellBtn!.Object.Find<Sprite>("Icon")! : SkillOf(key)!.IconSprite).Grey;

    private static bool IsDone(Press made) => made.Key switch
    {
        Key.B => HomeBell.IsDance,
        Key.Q or Key.E => SkillOf(made.Key) is { isCD: true },
        _ => CharacterManager.playerCS.Alive()?.LastCast is { Skill: { site: var site } } cast && site == made.Key - Key.D0 && cast.At >= made.At,
    };

    private sealed record Press(Key Key, float At, bool IsBright)
    {
        public bool WasKept { get; set; }
        public bool HasBegun { get; set; }
    }
}
