/*
 * Checks that keys meant for the hero do nothing while a panel or a choice of cards lies over the
 * fight, and that the same keys pick a card when cards are offered. The constructor starts a host
 * around one input device, and each case opens its own level on that host. Keys go in through the
 * device, frames are run, and the outcome is read from the hero's place, the cooldown of the skill
 * buttons or the chosen card.
 */
using Harbour.Client;
using Harbour.Engine;
using Harbour.Game;

namespace Harbour.Battle.Tests;

/// <summary>While something lies over the fight and waits for an answer, keys are for that alone.</summary>
public sealed class CoverTests : IDisposable
{
    /// <summary>
    /// The order matters: the camp case cuts this row with [3..^1], which leaves D4, Q and Space. A
    /// new key that also chooses a card must stay outside that slice.
    /// </summary>
    private static readonly Key[] Deeds = [Key.D1, Key.D2, Key.D3, Key.D4, Key.Q, Key.Space, Key.Pad2];

    /// <summary>What may lie there: its level, how it comes, and how it goes.</summary>
    private static readonly Dictionary<string, (int Level, Action Open, Action Close)> Covers = new()
    {
        ["nothing"] = (101, static () => { }, static () => { }),
        ["pause"] = (101, static () => Control.ShowGUI(UIPanelID.UIPause, EnumOpenUIType.HalfOrChild, false, null), static () => Control.HideGUI(UIPanelID.UIPause)),
        ["question"] = (101, static () => Control.ShowGUI(UIPanelID.UIPopUp, EnumOpenUIType.HalfOrChild, false, null), static () => Control.HideGUI(UIPanelID.UIPopUp)),
        ["end of a wave"] = (101, static () =>
        {
            UIEndlessTrialBattleMgr.Instance.Enter();
            UIEndlessTrialBattleMgr.Instance.ShowTheEndUI(1, 1, 10);
        }, static () => UIEndlessTrialBattleMgr.Instance.Exit()),
        ["camp"] = (313, static () => { }, static () => UITowerDefenceBattleMgr.Instance.OnClickHeroAttackUp(new SceneObject("Button"))),
    };

    private readonly InputDevice hands = new();
    private readonly Host host;

    public CoverTests()
    {
        host = TestGame.Start([hands, new TouchRouter(), .. EngineRoom.ForUnits]);
        UiRoot.Make();
    }

    public void Dispose() => host.Dispose();

    [Theory]
    [InlineData("nothing", true)]
    [InlineData("pause", false)]
    [InlineData("question", false)]
    [InlineData("end of a wave", false)]
    [InlineData("camp", false)]
    public void What_lies_over_a_fight_has_the_keys_for_itself(string cover, bool isFree)
    {
        var (number, open, close) = Covers[cover];
        using var level = new LevelTrial(host, number, "yx_010 9, yx_007 9");
        host.Run(0.5f);
        open();
        host.Run(0.3f);
        var (hero, controls) = (CharacterManager.playerCS!, FightTouch._instance!);
        // Read after the cover is open and just before W goes down, so only steps from this press
        // can make a difference.
        var place = hero.Object.Position;
        hands.Press(Key.W);
        host.Run(0.3f);
        hands.Release(Key.W);
        host.Run(0.2f);
        Assert.Equal(isFree, place != hero.Object.Position);
        Array.ForEach(cover == "camp" ? Deeds[3..^1] : Deeds, key => host.Tap(hands, key)); // there the first three choose
        close();
        // Running on after the cover is gone also catches a press that was merely kept back and
        // cast later.
        host.Run(0.5f);
        Assert.Equal(isFree, Enumerable.Range(1, 4).Any(site => controls.GetSkillBtn(site)!.isCD));
    }

    [Theory]
    [InlineData(Key.D1, TDNewSkillType.TowerImmunity)]
    [InlineData(Key.D2, TDNewSkillType.MonstersDizziness)]
    [InlineData(Key.Pad3, TDNewSkillType.HeroAttackUp)]
    public void A_key_chooses_the_card_on_which_it_is_written_and_casts_nothing(Key key, TDNewSkillType help)
    {
        using var level = new LevelTrial(host, 313, "yx_010 9, yx_007 9");
        var scene = SceneTowerDefence.instance!;
        host.Run(0.5f);
        // No card may be chosen beforehand, or the check after the tap would prove nothing about
        // the key.
        Assert.Null(scene.newSkillNode);
        host.Tap(hands, key);
        Assert.Equal(help, scene.newSkillNode?.newSkillType);
        host.Run(0.5f);
        Assert.DoesNotContain(Enumerable.Range(1, 4), site => FightTouch._instance!.GetSkillBtn(site)!.isCD);
    }
}
