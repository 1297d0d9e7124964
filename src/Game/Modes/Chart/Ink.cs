/*
 * Drops a blot where the player's hero stands, first four seconds after the component is created,
 * then at least nine seconds apart. OnFixedStep picks the captain and starts the warning; Fall
 * runs when it lands, pays back foes near the middle if the steered hero got out, then strikes the
 * heroes still covered.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

/// <summary>
/// Beyond the chart somebody is still drawing: now and then ink falls where the player's hero stands, and the other side's
/// captain says when. Who steps aside finds the captain off guard, as the blot's row says, and has it splash over whoever was
/// after them.
/// </summary>
public sealed class Ink : Component
{
    private const long Blot = 306000001, InInk = 306000016;
    private const float First = 4, Every = 9, LookSeconds = 2, Blotted = 2.5f, Share = 0.06f;
    private const int Splash = 4;
    private const string Moth = "boss_012";

    private EffectBossWarn mark;
    private float next;

    protected override void OnCreated()
    {
        mark = Object.AddComponent<EffectBossWarn>();
        next = Time.Seconds + First;
    }

    protected override void OnFixedStep()
    {
        // The time moves on only once all of these are found, so a blot that is due waits for a
        // standing foe instead of being skipped. Captain is whoever stands with the greatest full
        // health, chosen anew for each blot.
        if (Time.Seconds < next || SceneBaseManager.instance.Alive() is not { isDungeonsEnd: false } scene
            || CharacterManager.playerCS.Alive() is not { isDie: false } hero
            || AISkillHandler.GetNode(Blot) is not { } blot
            || scene.enemy.Where(static unit => unit.IsStanding()).MaxBy(static unit => unit.maxHp) is not { } captain)
            return;
        next = Time.Seconds + Every;
        mark.Init(blot, captain, hero.Object.Position, lands: fallen => Fall(blot, captain, scene.friendly, scene.enemy, fallen));
    }

    private static void Fall(SkillNode blot, CharacterState captain, List<CharacterState> heroes, List<CharacterState> foes,
        EffectBossWarn mark)
    {
        EffectPool.Instance.Show("Effect/Prefabs/monster/ink/act", mark.Middle.From, LookSeconds);
        AudioController.Instance.PlayMusic(0, Splash, Moth + "/Boom", captain, true);
        CharacterData? worth = null;
        GameLibrary.SetSkillDamageCharaData(ref worth, blot, captain);
        worth!.skill_Damage = blot.GetSkillBattleValue(captain.CharData!);
        // In auto mode stepping out earns nothing.
        if (!GameLibrary.autoMode && CharacterManager.Steered is { } dodger && !mark.Covers(dodger.Object.Position))
        {
            foreach (var foe in foes.Where(foe =>
                foe.IsStanding() && Vector3.Distance(foe.Object.Position, mark.Middle.From) < Blotted).ToArray())
            {
                SceneExpedition.instance.Alive()?.InkSplashed += 1;
                foe.AddStatesOf(InInk, dodger);
                // A share of the foe's full health, whatever is left of it: 600 of 10000.
                foe.Hp((int)(foe.maxHp * Share), HUDType.DamagePlayer, true, dodger, false);
            }
        }

        // Copied before anybody is struck, so that a hero who falls can't disturb the loop.
        foreach (var hero in heroes.Where(hero => hero.IsStanding() && mark.Covers(hero.Object.Position)).ToArray())
            hero.HitBy(blot, captain, worth, false, true);
    }
}
