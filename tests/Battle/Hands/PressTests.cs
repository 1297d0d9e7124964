using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>What is pressed happens: at once, or a little later while its button shines.</summary>
public sealed class PressTests : IDisposable
{
    private const float Near = 1.2f, Far = 6, Gone = 500;

    private static readonly Key[] Commands = [Key.Space, Key.D1, Key.D2, Key.D3, Key.D4];

    private readonly InputDevice hands = new();
    private readonly Host host;
    private int blows;

    public PressTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    private static CharacterState Hero => CharacterManager.playerCS!;

    private static FightTouch Controls => FightTouch._instance!;

    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_015")]
    [InlineData("yx_014")]
    [InlineData("yx_003")]
    [InlineData("yx_009")]
    [InlineData("yx_011")]
    public void Of_two_commands_none_is_lost(string model)
    {
        using var level = new LevelTrial(host, 101, model + " 10");
        host.Run(0.5f);
        var foe = level.Scene.enemy[0];
        foe.GetComponent<Monster_AI>()!.Enabled = false;
        Hero.maxHp = Hero.currentHp = 1_000_000_000;
        PlayerAttackState.onEnterAction += Count;
        var (lost, home) = (new List<string>(), Hero.Object.Position);
        foreach (var away in new[] { Near, Far })
        foreach (var first in Commands)
        foreach (var next in Commands)
        foreach (var moment in new[] { 0.04f, 0.3f, 0.7f, 1.2f })
        {
            if (first == next && first != Key.Space)
                continue;
            foreach (var other in level.Scene.enemy)
                Fight.Put(other, Hero.Object.Position + new Vector3(Gone, 0, 0));
            host.Run(0.2f);
            host.RunUntil(static () => Hero.pm!.NormalState(), 5);
            Fight.Put(Hero, home);
            for (var i = 1; i <= 4; i++)
                Controls.GetSkillBtn(i)!.ResetCD(0);
            host.Run(0.1f);
            foe.maxHp = foe.currentHp = 1_000_000_000;
            Fight.Put(foe, Hero.Object.Position + new Vector3(0, 0, away));
            host.Run(0.1f);
            blows = 0;
            Tap(first);
            host.Run(moment);
            var before = (blows, IsDone(first, 0));
            Tap(next);
            var unseen = 0;
            for (var frame = 0; frame < 200 && !(IsDone(next, before.blows) && IsDone(first, 0)); frame++)
            {
                if (!IsDone(next, before.blows) && !Shines(next))
                    unseen++;
                host.Frame();
            }

            var (isFirst, isNext) = (IsDone(first, 0), IsDone(next, before.blows));
            if (!isFirst || !isNext || unseen > 2)
                lost.Add($"{(away == Near ? "near" : "far")} {first} {next} {moment}: {(isFirst ? "" : "first ")}{(isNext ? "" : "next ")}unseen {unseen} far {Vector3.Distance(Hero.Object.Position, foe.Object.Position):0.0} went {Vector3.Distance(Hero.Object.Position, home):0.0}");
        }

        PlayerAttackState.onEnterAction -= Count;
        Assert.Empty(lost);
    }

    private static bool Shines(Key key) => key == Key.Space ? Controls.attack!.Effect!.Active : Controls.GetSkillBtn(key - Key.D0)!.Waits!.Active;

    private bool IsDone(Key key, int before) => key == Key.Space ? blows > before
        : Controls.GetSkillBtn(key - Key.D0) is { } button && (button.isCD || button.skillCDSprite!.Object.Active);

    private void Count(Animator animator, StateInfo state)
    {
        if (animator.Object == Hero.Object)
            blows++;
    }

    private void Tap(Key key)
    {
        hands.Press(key);
        host.Frame();
        hands.Release(key);
        host.Frame();
    }
}
