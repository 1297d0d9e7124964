using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Feet obey at once, whatever the hands are at.</summary>
public sealed class StepTests : IDisposable
{
    private const int NobodyFlies = 319;
    private const long RedCircle = 306000041;

    private readonly InputDevice hands = new();
    private readonly Host host;
    private Vector3 home;

    public StepTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    /// <summary>Whoever is at a blow, in the row's beginning, midst or end, and holds the key or not.</summary>
    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_015")]
    [InlineData("yx_014")]
    [InlineData("yx_013")]
    [InlineData("yx_009")]
    public void A_push_of_the_stick_breaks_off_a_blow(string model)
    {
        const float atOnce = 0.31f; // as the next blow sets in; else a third of that
        using var level = Enter(model);
        var late = new List<string>();
        foreach (var isHeld in new[] { false, true })
        foreach (var moment in new[] { 0.05f, 0.15f, 0.3f, 0.5f, 0.8f, 1.1f, 1.4f })
        {
            Begin(level);
            hands.Press(Key.Space);
            host.Frame();
            if (!isHeld)
                hands.Release(Key.Space);
            host.Run(moment);
            if (StepsIn() is var seconds and > atOnce)
                late.Add($"{moment} s after {(isHeld ? "a hold" : "a tap")} it took {seconds:0.00} s in {Hero.mCurSkillStatus}");
            hands.Release(Key.Space);
        }

        Assert.Empty(late);
    }

    /// <summary>With the attack key held a direction is a step, also half at whom one strikes. Only where that foe stands in the way one strikes on, and doesn't stand there with both keys held.</summary>
    [Theory]
    [InlineData(1, 1, true)]
    [InlineData(0, 1.8f, true)]
    [InlineData(0, 0.6f, false)]
    public void Who_holds_both_keys_steps_or_strikes(float aside, float ahead, bool steps)
    {
        const float atOnce = 0.15f, row = 2;
        using var level = Enter("yx_010");
        Begin(level);
        var foe = level.Scene.enemy[0];
        Fight.Put(foe, home + Vector3.Transform(new Vector3(aside, 0, ahead), Maths.Turn(EasyTouchMove.Up, Vector3.UnitY)));
        hands.Press(Key.Space);
        host.Run(0.1f);
        var (from, before) = (Hero.Object.Position, foe.currentHp);
        hands.Press(Key.W);
        Assert.Equal(steps, host.RunUntil(() => Vector3.Distance(Hero.Object.Position, from) > 0.05f, atOnce));
        host.Run(row);
        Assert.True(steps || foe.currentHp < before);
        hands.Release(Key.W);
        hands.Release(Key.Space);
    }

    /// <summary>Nobody stops half a step before the place to which they are sent, or is kept from it by a held attack key. Who goes elsewhere, or is too far away, walks as far as they walk.</summary>
    [Theory]
    [InlineData(false, 1.3f, Key.A, true)]
    [InlineData(true, 1.3f, Key.A, true)]
    [InlineData(true, 1.3f, Key.D, false)]
    [InlineData(false, 4, Key.A, false)]
    public void A_step_towards_the_ring_ends_in_it(bool isStriking, float far, Key way, bool isIn)
    {
        const float tap = 0.1f, settles = 0.8f, size = 1.6f, edge = 0.37f;
        using var level = Enter("yx_010");
        Begin(level);
        var ring = Signs.Stand(level.Scene.Object, home + Vector3.Transform(new Vector3(-far, 0, 0), Maths.Turn(EasyTouchMove.Up, Vector3.UnitY)), size);
        if (isStriking)
            hands.Press(Key.Space);
        host.Run(0.4f);
        hands.Press(way);
        host.Run(tap);
        hands.Release(way);
        host.Run(settles);
        Assert.Equal(isIn, BattleUtil.ReachPos(Hero.Object.Position, ring.Position, edge));
        hands.Release(Key.Space);
    }

    /// <summary>One sees at once that a key was heard: the first step is a leap, also out of a blow, and so is the way to whom a press is for.</summary>
    [Fact]
    public void The_first_step_and_the_way_to_a_foe_are_leaps()
    {
        const float soon = 0.35f, far = 3, arrives = 0.9f;
        using var level = Enter("yx_010");
        foreach (var isStriking in new[] { false, true })
        {
            Begin(level);
            if (isStriking)
                host.Tap(hands, Key.Space);
            host.Run(0.1f);
            Assert.InRange(StepsIn(0.8f), 0, soon);
        }

        Begin(level);
        var foe = level.Scene.enemy[0];
        Fight.Put(foe, home + new Vector3(0, 0, far));
        hands.Press(Key.Space);
        Assert.True(host.RunUntil(() => foe.currentHp < foe.maxHp, arrives));
        hands.Release(Key.Space);
    }

    /// <summary>Hands that were turned to stone in the midst of a blow are as good as ever afterwards.</summary>
    [Fact]
    public void Who_was_stone_while_striking_strikes_again()
    {
        const float isStone = 0.5f, row = 2, away = 2.5f;
        using var level = Enter("yx_010");
        foreach (var moment in new[] { 0.3f, 0.4f, 0.5f, 0.6f })
        {
            Begin(level);
            var foe = level.Scene.enemy[0];
            Fight.Put(foe, home + new Vector3(0, 0, 1));
            hands.Press(Key.Space);
            host.Run(moment);
            Fight.Put(foe, home + new Vector3(0, 0, away));
            host.Frame();
            SkillBuffManager.GetInst().AddBuffs(1, (long)SkillBuffType.Petrified, isStone, Hero, null, null, 1, false);
            host.Run(2 * isStone);
            var before = foe.currentHp;
            host.Run(row);
            Assert.True(foe.currentHp < before, $"turned to stone {moment} s after the key");
            hands.Release(Key.Space);
        }
    }

    /// <summary>What was under way there and hadn't gone off yet isn't spent.</summary>
    [Theory]
    [InlineData("yx_010", Key.D3, true)]
    [InlineData("yx_010", Key.D1, true)]
    [InlineData("yx_013", Key.D4, false)]
    public void On_red_ground_a_step_goes_before_a_skill(string model, Key key, bool isEarly)
    {
        const float atOnce = 0.21f, early = 0.04f, late = 1.2f;
        using var level = Enter(model);
        Begin(level);
        Hero.Object.AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedCircle)!, level.Scene.enemy[0], Hero.Object.Position, 9, size: new Vector2(3));
        host.Tap(hands, key);
        host.Run(isEarly ? early : late);
        Assert.True(Hero.mCurSkillStatus >= SkillStatus.skill1);
        Assert.InRange(StepsIn(), 0, atOnce);
        host.Run(0.1f);
        Assert.Equal(!isEarly, FightTouch._instance!.GetSkillBtn(key - Key.D0)!.isCD);
    }

    /// <summary>The keys turn her beam, but nobody nails her down: the next skill follows after a second.</summary>
    [Fact]
    public void A_beam_ends_with_the_next_skill()
    {
        using var level = Enter("yx_014");
        Begin(level);
        host.Tap(hands, Key.D4);
        host.Run(0.3f);
        host.Tap(hands, Key.D3);
        Assert.True(host.RunUntil(static () => Hero.mCurSkillStatus == SkillStatus.skill3, 1.5f));
    }

    /// <summary>What a red sign asks for has been done by nobody who stood still, was hit, or had the red vanish under them.</summary>
    [Theory]
    [InlineData(true, false, true)]
    [InlineData(true, true, false)]
    [InlineData(false, true, false)]
    [InlineData(false, false, false)]
    public void Only_who_leaves_red_ground_unhurt_is_praised_for_it(bool steps, bool isHit, bool isTicked)
    {
        using var level = Enter("yx_010");
        Begin(level);
        FirstTimes.Learn("OffTheRed"); // who still learns that is called off it at their hero, and reads nothing in the corner
        var asked = new OffTheRed();
        Hero.Object.AddComponent<EffectBossWarn>().Init(AISkillHandler.GetNode(RedCircle)!, level.Scene.enemy[0], Hero.Object.Position, 2, size: new Vector2(1), lands: _ => Hero.currentHp -= isHit ? Hero.maxHp / 10 : 0);
        DeedLine.Begin(asked);
        host.Run(0.8f);
        var line = World.FindComponents<DeedLine>().Single();
        Assert.Equal((true, 1, asked.Asks), (line.plate.Object.Active, line.plate.Alpha, line.words.Text));
        if (steps)
            hands.Press(Key.A);
        host.Run(0.6f);
        hands.Release(Key.A);
        host.Run(0.8f);
        Assert.Equal(isTicked, line.plate.Object.Active && line.sign is { SpriteName: "check", Object.Active: true });
    }

    private sealed class OffTheRed : IDeed
    {
        public string Asks => "Off the red!";

        public bool IsAboutRed => true;

        public bool NeedsRed => true;
    }

    /// <summary>Whoever runs against a crate, from any side and however far off its middle, is past it soon.</summary>
    [Fact]
    public void Nobody_is_caught_on_a_crate()
    {
        const int crates = 215, far = 30;
        const float before = 1.6f, most = 0.9f, aside = 0.3f, seconds = 1.6f, past = 0.5f;
        using var level = new LevelTrial(host, crates, "yx_010 10");
        host.Run(0.5f);
        foreach (var foe in level.Scene.enemy.ToArray())
            Fight.Put(foe, Hero.Object.Position + new Vector3(500, 0, 0));
        Hero.maxHp = Hero.currentHp = 1_000_000_000;
        home = Hero.Object.Position;
        Key[][] ways = [[Key.W], [Key.W, Key.D], [Key.D], [Key.D, Key.S], [Key.S], [Key.S, Key.A], [Key.A], [Key.A, Key.W]];
        var things = new List<Vector3>();
        for (var x = -far; x <= far; x++)
        for (var z = -far; z <= far; z++)
        {
            var place = home + new Vector3(x, 0, z) * 0.5f;
            if (!Navigation.Nearest(place, out _, 0.1f) && Enumerable.Range(0, 8).All(n => Navigation.Nearest(place + Maths.Towards(n * 45) * before, out _, 0.1f)) && things.TrueForAll(other => Vector3.Distance(other, place) > before))
                things.Add(place);
        }

        Assert.NotEmpty(things);
        var caught = new List<string>();
        foreach (var thing in things)
        {
            foreach (var (n, keys) in ways.Index())
            {
                var way = Maths.Towards(EasyTouchMove.Up + n * 45);
                for (var off = -most; off <= most; off += aside)
                {
                    if (!Navigation.Nearest(thing - way * before + Maths.RightOf(way) * off, out var from, 0.1f))
                        continue;
                    Fight.Put(Hero, from);
                    host.Run(0.1f);
                    Array.ForEach(keys, hands.Press);
                    host.Run(seconds);
                    Array.ForEach(keys, hands.Release);
                    if (Vector3.Dot(Hero.Object.Position - thing, way) < past)
                        caught.Add($"{string.Join("+", keys)} {off:0.0} aside of {thing - home}");
                    host.Run(0.2f);
                }
            }
        }

        Assert.Empty(caught);
    }

    private static CharacterState Hero => CharacterManager.playerCS!;

    private float StepsIn(float step = 0.05f)
    {
        var (from, at) = (Hero.Object.Position, Time.Seconds);
        hands.Press(Key.A);
        host.RunUntil(() => Vector3.Distance(Hero.Object.Position, from) > step, 3);
        hands.Release(Key.A);
        return Time.Seconds - at;
    }

    private LevelTrial Enter(string model)
    {
        var level = new LevelTrial(host, NobodyFlies, model + " 10");
        host.Run(0.5f);
        level.Scene.enemy[0].GetComponent<Monster_AI>()!.Enabled = false;
        Hero.maxHp = Hero.currentHp = 1_000_000_000;
        home = Hero.Object.Position;
        return level;
    }

    /// <summary>The hero stands at ease, with one foe before them.</summary>
    private void Begin(LevelTrial level)
    {
        foreach (var other in level.Scene.enemy)
            Fight.Put(other, home + new Vector3(500, 0, 0));
        host.RunUntil(static () => Hero.pm!.NormalState(), 5);
        host.Run(1.2f); // another row
        Fight.Put(Hero, home);
        var foe = level.Scene.enemy[0];
        foe.maxHp = foe.currentHp = 1_000_000_000;
        Fight.Put(foe, home + new Vector3(0, 0, 1));
        host.Run(0.1f);
    }
}
