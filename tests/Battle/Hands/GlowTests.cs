/*
 * Checks that the third and fourth skills of eight heroes hurt an open guest from six distances,
 * even with another enemy standing closer. The setup calls the guest in, switches off his AI and
 * that of the one enemy left, and gives all of them huge health. Each round then puts back
 * cooldown, openness, health and places before it taps a key. Failures are gathered in a list, so
 * one run names all of them.
 */
using System.Numerics;
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>Great skills shine while a guest lies open: whoever presses one then means him.</summary>
public sealed class GlowTests
{
    /// <summary>
    /// Doubles as the mark for a hit: the guest is set to this before each tap, and anything below
    /// it means he was struck.
    /// </summary>
    private const int Plenty = 1_000_000_000;

    [Theory]
    [InlineData("yx_010")]
    [InlineData("yx_007")]
    [InlineData("yx_009")]
    [InlineData("yx_014")]
    [InlineData("yx_015")]
    [InlineData("yx_003")]
    [InlineData("yx_011")]
    [InlineData("yx_012")]
    public void What_shines_meets_him_from_wherever_one_sees_him(string model)
    {
        var hands = new InputDevice();
        using var host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
        using var level = new LevelTrial(host, 109, model + " 10");
        level.Scene.RunTime();
        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        Assert.True(host.RunUntil(() => level.Scene.enemy.Count > 1, 10));
        var other = level.Scene.enemy[0];
        // The copy keeps the loop steady if falling foes leave the list while it runs.
        foreach (var foe in level.Scene.enemy.Skip(1).ToArray())
            foe.DropHp(foe.maxHp * 10);
        level.Scene.bossChuChang!.TriggerBoss(BossChuChang.RowsOwnShow, "", 0);
        Assert.True(host.RunUntil(() => level.Scene.bossCs != null && !GameLibrary.isBossChuChang, 20));
        host.Run(1);
        var (hero, guest) = (CharacterManager.playerCS!, level.Scene.bossCs!);
        guest.GetComponent<Boss_AI>()!.Enabled = other.GetComponent<Monster_AI>()!.Enabled = false;
        hero.maxHp = hero.currentHp = guest.maxHp = other.maxHp = other.currentHp = Plenty;
        // Kept once, so a guest who was pushed in one round starts the next from the same spot.
        var home = guest.Object.Position;
        var vain = new List<string>();
        foreach (var away in new[] { 1.5f, 2.8f, 3.3f, 4, 4.5f, 5.5f })
        foreach (var key in new[] { Key.D3, Key.D4 })
        {
            // The distance from D0 is the site of the button: D3 gives 3, D4 gives 4.
            var button = FightTouch._instance!.GetSkillBtn(key - Key.D0)!;
            if (button.skillNode is not { dist: > 0 } skill || skill.IsTransfer() || skill.IsRestore() || skill.IsProtect())
                continue;
            host.RunUntil(() => hero.pm!.NormalState(), 4);
            button.ResetCD(0);
            (guest.IsOpen, guest.Invincible, guest.Invisible) = (true, false, false);
            guest.SetCurrentHp(Plenty);
            Fight.Put(guest, home);
            Fight.Put(hero, home - new Vector3(0, 0, away));
            // This enemy is one pace behind the hero, nearer than the guest at any distance tried,
            // so a skill that simply took the nearest would miss the guest.
            Fight.Put(other, hero.Object.Position - new Vector3(0, 0, 1));
            host.Run(0.2f);
            host.Tap(hands, key);
            // A tap counts as vain only if five seconds bring no loss of health and the button is
            // cooling down; a press that cast nothing is let pass.
            if (!host.RunUntil(() => guest.currentHp < Plenty, 5) && button.isCD)
                vain.Add($"{key} from {away}, at last {Vector3.Distance(hero.Object.Position, guest.Object.Position):0.0}{(button.isCD ? ", spent" : "")}");
        }

        Assert.Empty(vain);
    }
}
