/*
 * A timed journey that puts the hero at TpPosition unless it is broken off first. OnTp starts it
 * and listens for blows on the hero, and Travel carries it on by elapsed time. A blow, a second
 * press and the end of the time all go through CancelTp, which stops listening and hides what was
 * shown.
 */
using System.Numerics;
using Harbour.Engine;

namespace Harbour.Game;

// The way back to the camp, in battles of lanes.
public sealed partial class FightTouch
{
    /// <summary>
    /// The bar is full after 0.99 × 6 = 5.94 seconds, shortly after the jump at 5.5.
    /// </summary>
    private const float FullSeconds = 6;
    private const float ArrivesAfter = 5.5f;
    private const float EndsAfter = 7;
    private const float Full = 0.99f;

    public Slider? progress;
    public SceneObject? tpEffect1, tpEffect2;
    public Vector3 TpPosition;

    private bool isTp, hasArrived;
    private float tpTimer;
    private CharacterState? traveller;

    /// <summary>Begins the way back, or ends it.</summary>
    public void OnTp(int i)
    {
        if (CharacterManager.playerCS.Alive() is not { pm: { } motion } hero || !motion.CanSkillState())
            return;
        if (isTp)
        {
            CancelTp();
            return;
        }

        CharacterManager.GetOrCreate().SwitchAutoMode(false);
        (isTp, hasArrived, tpTimer, traveller) = (true, false, 0, hero);
        hero.OnBeAttack += StopTravel;
        if (progress != null)
            progress.Value = 0;
        Show(progress, true);
        ShowAt(tpEffect1, hero.Object.Position);
    }

    public void CancelTp()
    {
        if (!isTp)
            return;
        isTp = false;
        // Taken from whoever set out, as playerCS may be another hero by now; a handler left there
        // would let blows on them end a later journey.
        if (traveller != null)
            traveller.OnBeAttack -= StopTravel;
        Show(progress, false);
        if (tpEffect1 != null)
            tpEffect1.Active = false;
        if (tpEffect2 != null)
            tpEffect2.Active = false;
    }

    private static void ShowAt(SceneObject? effect, Vector3 place)
    {
        if (effect == null)
            return;
        effect.Position = place;
        effect.Active = true;
    }

    private void StopTravel(CharacterState attacker) => CancelTp();

    /// <summary>
    /// Adds one frame's time per call and doesn't look at isTp itself.
    /// </summary>
    private void Travel()
    {
        if (traveller == null)
        {
            CancelTp();
            return;
        }

        tpTimer += Time.Delta;
        if (progress != null)
        {
            progress.Value += Time.Delta / FullSeconds;
            if (progress.Value >= Full)
                Show(progress, false);
        }

        // The timer stays above 5.5 until the end, so hasArrived keeps the jump to one.
        if (tpTimer > ArrivesAfter && !hasArrived)
        {
            hasArrived = true;
            traveller.pm!.nav.Enabled = false;
            traveller.Object.Position = TpPosition;
            traveller.pm.nav.Enabled = true;
            ShowAt(tpEffect2, TpPosition);
        }

        // Leaves tpEffect2 about 1.5 seconds; the hero stays where they arrived.
        if (tpTimer > EndsAfter)
            CancelTp();
    }
}
